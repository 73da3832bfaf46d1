/*
 * Plans a departure on a private copy of the game state and later replays the plan on the real
 * one. Steps arrive at perform as small dictionaries; it finds the handler by name, takes the
 * state back if the handler refuses, and records the step if it succeeds. Handlers answer with an
 * empty string for success or a message for the player. The packet joins the recorded steps to the
 * items and inventories as they stood at the start, and apply compares those with the target
 * before it repeats the steps on a fresh draft and hands the result over.
 */
#include "rules/expedition/departure_loadout.h"

#include <algorithm>
#include <functional>
#include <set>

#include "base/text.h"
#include "rules/combat/combat.h"
#include "rules/combat/hand_equipment.h"
#include "rules/combat/home_equipment.h"
#include "rules/fishing/fishing_loadout.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/armor.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_rules.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/carried.h"
#include "rules/trips/vehicles.h"

namespace {

// perform refuses once this many steps are recorded, and apply turns away longer lists, so a full
// plan of exactly 512 can still be replayed.
constexpr Int MOST_STEPS = 512;
constexpr const char* CHANGED_COUNT = "物品数量已经变化。";

// A thing with an inside doesn't count, even if its definition calls it goods, so containers are
// not portable.
bool is_goods(const Value& item) {
    const ItemDefinition& thing = ItemCatalog::get_definition(item["kind"]);
    return !thing.has_inside() && thing.is_goods();
}

// Takes the larger of the present and the upgraded size for each axis, so a bag whose grid has not
// been expanded yet is still judged by its full size. A grid of 4 by 6 with an upgraded size of 5
// by 5 counts as 5 * 6 = 30.
Int capacity(const GameState& state, const Value& bag) {
    const Cell now = state.inventories[bag["inner"]]["size"].cell();
    const Cell full = FacilityUpgrade::item_capacity_size(bag);
    return std::max(now.x, full.x) * std::max(now.y, full.y);
}

// From a grid outwards, through storage of these kinds only.
bool leads_to(const GameState& state, std::string grid, std::initializer_list<std::string_view> through,
              const std::function<bool(const std::string& grid)>& is_end) {
    // Climbs from a grid to the one its owner lies in. The end is tested first, so the starting
    // grid may be the end itself, and the end need not be of a listed kind.
    for (std::set<std::string> met; !is_end(grid); grid = state.owner_of(grid)["inventory"].text()) {
        const bool leads_on = is_one_of(state.inventory_kind(grid), through);
        // The set of grids met stops the climb if containers should ever lie in a circle; a grid
        // without an owner that is not the end leads nowhere.
        if (!leads_on || state.owner_of(grid).is_nothing() || !met.insert(grid).second) return false;
    }
    return true;
}

}  // namespace

struct DepartureLoadout::Step {
    std::string_view type;
    std::string (DepartureLoadout::*take)(const Value& operation);
};
// "bag" is missing here because perform handles it itself: choosing a bag must work while no
// usable one is chosen, and these steps all need one.
const std::vector<DepartureLoadout::Step> DepartureLoadout::STEPS{
    {"preload", &DepartureLoadout::_preload},    {"rod", &DepartureLoadout::_take_rod},
    {"arrange", &DepartureLoadout::_arrange},    {"slot", &DepartureLoadout::_take_in_hand},
    {"armor", &DepartureLoadout::_change_armor}, {"move", &DepartureLoadout::_move},
    {"pack", &DepartureLoadout::_pack},
};

// The expected records are copied from the source, not from the draft, because the next call may
// enlarge bags in the draft. apply compares them with a target that has not been expanded either.
DepartureLoadout::DepartureLoadout(const GameState& source, Int preferred_bag, FieldContext here)
    : state(source),
      _here(std::move(here)),
      _expected_items(source.items()),
      _expected_inventories(source.inventories) {
    state.expand_departure_bags();
    bag_uid = _initial_bag = is_away() ? _here.bag : select_bag(state, preferred_bag);
    _settle_hands();
}

// The preferred bag wins whatever its size. Otherwise a bag must be strictly larger than the best
// so far, so the first of equals stays: of 20, 30 and 30 cells the second is taken.
Int DepartureLoadout::select_bag(const GameState& source, Int preferred) {
    Int chosen = 0, most = 0;
    for (const Value& item : source.contents("shop")) {
        if (!ItemCatalog::is_bag(item)) continue;
        if (item["uid"] == preferred) return preferred;
        if (capacity(source, item) <= most) continue;
        most = capacity(source, item);
        chosen = item["uid"].whole();
    }
    return chosen;
}

std::vector<Int> DepartureLoadout::bags() const {
    if (is_away()) return {_here.bag};
    std::vector<Int> bags;
    for (const Value& item : state.contents("shop"))
        if (ItemCatalog::is_bag(item)) bags.push_back(item["uid"].whole());
    return bags;
}

// As a fight with this bag would begin: he keeps what he holds, or takes what he held last with it.
void DepartureLoadout::_settle_hands() {
    if (bag_uid == 0) return;
    // The battle is a throwaway that Combat needs to be built; what matters is the choice it makes
    // in the state.
    Dict nobody = Combat::new_battle("homes");
    Combat(state, inventory(), nobody).choose_initial();
}

std::vector<Int> DepartureLoadout::slots() const {
    const Value& held = state.inventories[inventory()]["combat_loadout"];
    return {held[0].whole(), held[1].whole()};
}

std::string DepartureLoadout::cargo_of(const std::string& vehicle) {
    return vehicle == "walk" ? "" : Vehicles::cargo_id(vehicle);
}

// Away, a thing must lie directly in the bag, on him or in the vehicle's cargo. At home it may lie
// deeper, as long as crates, bags and showcases lead from it to the shop floor.
bool DepartureLoadout::accessible(Int uid) const {
    const Value& item = state.item(uid);
    if (item.is_nothing()) return false;
    std::string grid = item["inventory"];
    if (grid == "hands") return true;
    if (is_away()) return is_one_of(grid, {inventory(), "worn", cargo_of(_here.vehicle)});
    return leads_to(state, grid, {"crate", "bag", "showcase"},
                    [](const std::string& reached) { return reached == "shop"; });
}

bool DepartureLoadout::portable(Int uid) const { return accessible(uid) && is_goods(state.item(uid)); }

bool DepartureLoadout::storage_accessible(const std::string& location, const std::string& vehicle) const {
    return leads_to(state, location, {"crate", "equipment_storage", "showcase", "bag"},
                    [&](const std::string& grid) {
                        // cargo_of gives an empty name on foot, so the vehicle is tested before
                        // the names are compared.
                        const bool is_along = grid == inventory() || (grid == "shop" && !is_away()) ||
                                              (vehicle != "walk" && grid == cargo_of(vehicle));
                        return is_along && state.inventories.has(grid);
                    });
}

std::string DepartureLoadout::move(Int uid, bool into_bag, Int count) {
    return perform(Dict{{"type", "move"}, {"uid", uid}, {"into_bag", into_bag}, {"count", count}});
}

// The order of the checks matters. A new bag can be chosen when the present one is unusable,
// preload passes without a uid, and the looked-up step is used only after it is known to exist.
std::string DepartureLoadout::perform(const Value& operation) {
    if (_operations.size() >= MOST_STEPS) return "调整次数过多，请重新打开准备界面。";
    const Value& type = operation["type"];
    if (!type.is_text()) return "准备操作无效。";
    const auto step = std::ranges::find(STEPS, type.text(), &Step::type);
    // Handlers may change the state before a later part of them refuses, so the whole of it is
    // kept for going back. bag_uid and preload_message need no copy: they are set after the last
    // point at which their handlers can refuse.
    const GameState before = state;
    std::string refusal;
    if (type == "bag") {
        refusal = _choose_bag(operation);
    } else if (const std::vector<Int> mine = bags(); std::ranges::find(mine, bag_uid) == mine.end()) {
        refusal = "店里还没有可用的背包，备好一个再出发吧。";
    } else if (type != "preload" && !operation["uid"].is_whole()) {
        refusal = "请选择物品。";
    } else {
        refusal = step == STEPS.end() ? "未知准备操作。" : (this->*step->take)(operation);
    }
    if (refusal.empty())
        _operations.push(operation);
    else
        state.take_over(before);
    return refusal;
}

// Hands are settled again because what he held last is remembered with each bag.
std::string DepartureLoadout::_choose_bag(const Value& operation) {
    const std::vector<Int> mine = bags();
    const Value& uid = operation["uid"];
    if (!uid.is_whole() || std::ranges::find(mine, uid.whole()) == mine.end()) return "请选择店内背包。";
    bag_uid = uid.whole();
    _settle_hands();
    return "";
}

// Away, ammunition may come only from the grids he carries, and the report's word for the shop is
// replaced by one for what he has on him.
std::string DepartureLoadout::_preload(const Value& /*operation*/) {
    std::vector<std::string> allowed;
    if (is_away()) allowed = Carried::inventories(state, bag_uid, _here.vehicle);
    const ActionReport report = ShopQuickActions::prepare_ammo(state, bag_uid, allowed);
    if (!report.error.empty()) return report.error;
    preload_message = is_away() ? replaced(report.message, "店内", "随身") : report.message;
    return "";
}

// A uid of 0 skips the test of reach and goes straight to FishingLoadout. At home, what
// HomeEquipment can reach is allowed as well.
std::string DepartureLoadout::_take_rod(const Value& operation) {
    const Int rod = operation["uid"].whole();
    const bool is_in_reach = accessible(rod) || (!is_away() && HomeEquipment::accessible(state, rod));
    if (rod > 0 && !is_in_reach) return "请选择当前可携带的鱼竿。";
    return FishingLoadout::equip(state, rod, bag_uid);
}

// Away, the vehicle must be the one he came with; at home, one of his options will do.
std::string DepartureLoadout::_vehicle_error(const Value& vehicle) const {
    const bool is_mine = Vehicles::is_option(state, vehicle);
    const bool is_along = !is_away() || _here.vehicle == vehicle;
    return is_mine && is_along ? "" : "请选择本次携带的载具。";
}

// Changes nothing, so it can be asked before a drop. _arrange asks it again before it moves
// anything.
std::string DepartureLoadout::arrange_error(const Value& operation) const {
    const Value &vehicle = operation["vehicle"], &destination = operation["destination"],
                &cell = operation["cell"], &rotated = operation["rotated"];
    if (!vehicle.is_text() || !destination.is_text() || !cell.is_cell()) return "物品摆放操作无效。";
    if (std::string refusal = _vehicle_error(vehicle); !refusal.empty()) return refusal;
    const Int uid = operation["uid"].whole();
    const Value& item = state.item(uid);
    if (item.is_nothing()) return "物品已经变化。";
    // Both ends are tested, so nothing can be drawn from or put into storage that stays behind.
    if (!storage_accessible(item["inventory"], vehicle) || !storage_accessible(destination, vehicle))
        return "只能整理本次可使用的库存。";
    // The chosen bag may be shifted about the shop floor, but not put into other storage, where
    // bags() would no longer find it.
    if (uid == bag_uid && (item["inventory"] != "shop" || destination != "shop"))
        return "这是本次出发背包，请把物资装进去。";
    if (operation.has("rotated") && !rotated.is_flag()) return "物品方向无效。";
    return state.move_error(uid, destination, cell.cell(), _turned(operation));
}

// A step that names no direction keeps the one the item has.
bool DepartureLoadout::_turned(const Value& operation) const {
    return operation.get("rotated", state.item(operation["uid"].whole())["rotated"].flag());
}

std::string DepartureLoadout::_arrange(const Value& operation) {
    if (std::string refusal = arrange_error(operation); !refusal.empty()) return refusal;
    const std::string refusal = state.move_item(operation["uid"].whole(), operation["destination"],
                                                operation["cell"].cell(), _turned(operation));
    if (refusal.empty()) _settle_hands();
    return refusal;
}

// A uid of 0 passes without the test for portable things and is left to HandEquipment.
std::string DepartureLoadout::_take_in_hand(const Value& operation) {
    const Value& index = operation["index"];
    const Int uid = operation["uid"].whole();
    if (!index.is_whole(0, 1)) return "装备位置无效。";
    if (uid > 0 && !portable(uid)) return "请选择店内或随身武器。";
    if (std::string refusal = HandEquipment::equip(state, uid, index.whole(), inventory()); !refusal.empty())
        return refusal;
    // Noted for this bag before the hands are settled, so that settling starts from the new
    // choice.
    HandEquipment::remember(state, inventory());
    _settle_hands();  // what broke in the other one doesn't count
    return "";
}

std::string DepartureLoadout::_change_armor(const Value& operation) {
    const Int uid = operation["uid"].whole();
    // What he wears is asked for separately, because at home accessible doesn't count the worn
    // grid; without this he couldn't take armour off there.
    const bool is_worn = uid > 0 && Armor::worn(state) == uid;
    if (!is_worn && !accessible(uid)) return "请选择店内护甲。";
    return Armor::toggle(state, uid, is_away() ? inventory() : "shop");
}

std::string DepartureLoadout::_move(const Value& operation) {
    const Value &into_bag = operation["into_bag"], &count = operation["count"];
    if (!into_bag.is_flag() || !count.is_whole()) return "装包数量无效。";
    const Int uid = operation["uid"].whole();
    const Value item = state.item(uid);
    if (!portable(uid)) return "这件物品不能装入随身背包。";
    if (!count.is_whole(1, item["quantity"].whole())) return CHANGED_COUNT;
    std::string destination = into_bag.flag() ? inventory() : "shop";
    // Away, unpacking leads to the vehicle's cargo instead of the shop, and on foot there is
    // nowhere to put things.
    if (!into_bag.flag() && is_away()) {
        destination = cargo_of(_here.vehicle);
        if (destination.empty()) return "现在在外面，不能把物品放回店内。";
    }
    if (item["inventory"] == destination) return "物品已经在这里。";
    // Unpacking takes from the bag or the hands and leaves things in crates where they are.
    if (!into_bag.flag() && !is_one_of(item["inventory"], {inventory(), "hands"}))
        return "只能取出当前背包里的物品。";
    return _transfer(uid, destination, count.whole());
}

std::string DepartureLoadout::_pack(const Value& operation) {
    const Value &vehicle = operation["vehicle"], &destination = operation["destination"],
                &count = operation["count"], &cell = operation["cell"];
    if (!vehicle.is_text() || !destination.is_text() || !count.is_whole()) return "物资准备清单无效。";
    if (std::string refusal = _vehicle_error(vehicle); !refusal.empty()) return refusal;
    const std::string cargo = cargo_of(vehicle);
    // The shop floor is a destination only at home. The test for an empty cargo name keeps an
    // empty destination from passing as the vehicle on foot.
    const bool is_home_floor = destination == "shop" && !is_away();
    if (destination != inventory() && (cargo.empty() || destination != cargo) && !is_home_floor)
        return "只能整理本次背包、载具和店内物资。";
    const Int uid = operation["uid"].whole();
    const Value item = state.item(uid);
    if (item.is_nothing()) return "物品已经变化。";
    if (!is_goods(item) || StorageRules::is_on_him(item)) return "这件物品不能作为物资装入。";
    // At home, cargo does not lead to the shop floor, so what is already loaded needs its own test
    // or it couldn't be unloaded.
    const bool lies_in_cargo = !cargo.empty() && item["inventory"] == cargo;
    if (!portable(uid) && !lies_in_cargo) return "只能整理当前可携带的物资。";
    if (operation.has("cell") && !cell.is_cell()) return "物资摆放位置无效。";
    if (cell.is_cell() && (cell.cell().x < 0 || cell.cell().y < 0)) return "请放在容器格子内。";
    // Within one grid a stack moves whole: 4 of 10 are refused, all 10 may go to another cell.
    if (item["inventory"] == destination && count != item["quantity"]) return "整理位置时请移动整叠物品。";
    return _transfer(uid, destination, count.whole(), cell.is_cell() ? cell.cell() : GameState::NO_CELL);
}

// Shared end of _move and _pack. A given cell must fit as it is; with NO_CELL the first free spot
// is looked for, which may also turn the item.
std::string DepartureLoadout::_transfer(Int uid, const std::string& destination, Int count, Cell cell) {
    // Held by value, because it is read again after the state has changed.
    const Value item = state.item(uid);
    const std::string kind = item["kind"];
    if (count < 1 || count > item["quantity"].whole()) return CHANGED_COUNT;
    GameState::Spot spot{cell, item["rotated"].flag()};
    if (cell != GameState::NO_CELL) {
        const std::string error =
            state.placement_error(kind, destination, cell, spot.rotated, uid, item["state"]);
        if (!error.empty()) return error;
    } else {
        if (item["inventory"] == destination) return "物品已经在这里。";
        spot = state.first_spot(kind, destination, spot.rotated, uid, item["state"]);
        if (spot.cell == GameState::NO_CELL) return "这里放不下了，先取出一些物品；原物资没有移动。";
    }
    if (count == item["quantity"].whole()) {
        const std::string refusal = state.move_item(uid, destination, spot.cell, spot.rotated);
        if (!refusal.empty()) return refusal;
    } else {
        // For a part, the new stack is made first and the old one reduced afterwards, so a full
        // destination refuses before the source is touched. With 4 of 10, a stack of 4 is added
        // and then 4 are consumed from the old one.
        const Dict properties = StackTradeCredit::properties_for(item, count);
        if (state.add_item(kind, destination, spot.cell, count, properties, spot.rotated) == 0)
            return "这里放不下了，先取出一些物品；原物资没有移动。";
        StackTradeCredit::consume(state.edit_item(uid), count);
        TutorialProgress::transferred(state, item["inventory"], destination, count);
    }
    _settle_hands();
    return "";
}

// The first bag lets apply rebuild the same starting draft; the last one is there to check where
// the steps lead.
Dict DepartureLoadout::packet() const {
    return {{"initial_bag", _initial_bag},
            {"bag", bag_uid},
            {"operations", _operations},
            {"expected_items", _expected_items},
            {"expected_inventories", _expected_inventories}};
}

// The target is changed by the final take_over alone, so a refusal at any point leaves it as it
// was. Where he is comes from the caller, not from the packet.
std::string DepartureLoadout::apply(GameState& target, const Value& packet, const FieldContext& here) {
    const Value& operations = packet["operations"];
    if (!packet["initial_bag"].is_whole() || !packet["bag"].is_whole() || !operations.is_list() ||
        operations.size() > MOST_STEPS)
        return "准备清单无效。";
    using TutorialProgress::without_record;  // lessons that he takes meanwhile have nothing to do with it
    // Must come before the draft, since the steps name things by uid and mean what they should
    // only on the same stock.
    if (packet["expected_items"] != target.items() ||
        without_record(packet["expected_inventories"]) != without_record(target.inventories))
        return "店里的物资有变化，再核对一下出发清单吧。";

    DepartureLoadout draft(target, packet["initial_bag"].whole(), here);
    for (const Value& operation : operations.list())
        if (std::string refusal = draft.perform(operation); !refusal.empty()) return refusal;
    // Replaying has to end with the bag the packet names.
    if (draft.bag_uid == 0 || packet["bag"] != draft.bag_uid) return "背包已经变化。";
    if (!draft.state.invariant_errors().empty()) return "准备清单存在物品摆放冲突。";
    target.take_over(draft.state);
    return "";
}
