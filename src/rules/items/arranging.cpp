// Moving, merging, splitting and tidying what already lies somewhere.
#include <algorithm>
#include <tuple>
#include <unordered_map>

#include "base/text.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/items/storage_organization.h"
#include "rules/items/storage_rules.h"

// Gives the reason a move is refused, or an empty text when it may go ahead. It changes nothing,
// so move_item() can ask first. The refusals tied to a thing's own state come before the general
// placement_error().
std::string GameState::move_error(Int uid, const std::string& inventory, Cell cell, bool rotated) const {
    const Value& moved = item(uid);
    if (StorageRules::is_factory(inventory_kind(inventory)) ||
        StorageRules::is_factory(inventory_kind(moved["inventory"]))) {
        return "远程物资请通过工厂调度，交换包裹次日送达。";
    }
    if (moved["state"].has("factory_hold")) return "本批生产已预留，请交给员工或取消订单后再移动。";
    if (moved.is_nothing()) return "物品已经不在这里了。";
    if (moved["kind"] == "brewery" && moved["state"].has("brew_batch"))
        return "这桶还没收好，酿好领取后再搬吧。";
    if (moved["kind"] == "incubator" && moved["state"].has("incubation"))
        return "先等雏鸡孵出并安置，再搬动孵蛋器。";
    if (moved["kind"] == "crop") return "作物已扎根，请收获或拔除。";
    if (inventory_kind(inventory) == "nursery") return "待安置区不能主动存放物品。";
    // The uid goes along so that the thing's present cells do not count against it, and it can
    // shift by one cell over itself.
    return placement_error(moved["kind"], inventory, cell, rotated, uid);
}

std::string GameState::move_item(Int uid, const std::string& inventory, Cell cell, bool rotated) {
    if (std::string refusal = move_error(uid, inventory, cell, rotated); !refusal.empty()) return refusal;

    // Must come before put_at(), as it reads the inventory the thing is leaving.
    TutorialProgress::transferred(*this, item(uid)["inventory"], inventory, item(uid)["quantity"].whole());
    put_at(uid, inventory, cell, rotated);
    _begin_pickling(edit_item(uid));
    if (!is_one_of(inventory_kind(inventory), {"bag", "vehicle"}))
        edit_item(uid)["state"].erase("unload_keep");
    changed();
    return "";
}

std::string GameState::merge_error(Int source_uid, Int target_uid) const {
    const Value &source = item(source_uid), &target = item(target_uid);
    if (source["state"].has("factory_hold") || target["state"].has("factory_hold"))
        return "工厂预留原料不能合并。";
    if (source_uid == target_uid || !has_item(source_uid) || !has_item(target_uid))
        return "请选择另一份同类物品。";
    Int limit = stack_limit(source["kind"]);
    if (limit <= 1) return "物品不叠加，请放到空格。";
    if (!FoodQuality::same_stack(source, target) || !source["inner"].text().empty())
        return "只有同种、同状态的材料可以合并。";
    // One free place is enough: merge_items() moves what fits and leaves the rest in the source.
    return target["quantity"].whole() >= limit ? "这叠物品放不下，请选择空格。" : "";
}

std::string GameState::merge_items(Int source_uid, Int target_uid) {
    if (std::string refusal = merge_error(source_uid, target_uid); !refusal.empty()) return refusal;
    Edit source = edit_item(source_uid), target = edit_item(target_uid);
    const std::string destination = target["inventory"].text();
    Int room = difference(stack_limit(source["kind"]), target["quantity"].whole());
    // With a limit of 20, a source of 8 and a target of 15, room is 5 and 5 units move, leaving 3
    // in the source.
    Int amount = std::clamp<Int>(source["quantity"].whole(), 0, room);

    if (source["state"].has("unload_keep") || target["state"].has("unload_keep")) {
        // Kept units go first. If 6 of the source's 8 are kept and 5 move, all 5 count as kept and
        // 1 stays kept in the source.
        Int kept = StorageRules::kept_units(source), moved_kept = std::min(amount, kept);
        target["state"]["unload_keep"] = StorageRules::kept_units(target) + moved_kept;
        source["state"]["unload_keep"] = kept - moved_kept;
        if (inventory_kind(destination) != "bag") target["state"].erase("unload_keep");
    }
    TutorialProgress::transferred(*this, source["inventory"], destination, amount);
    StackTradeCredit::transfer(source, target, amount);
    if (source["quantity"].whole() == 0) erase_item(source_uid);
    changed();
    return "";
}

// Takes some units off a stack and lays them in the same container as a new item. All refusals,
// including the search for a cell, come before the first change, so a refused split leaves the
// stack untouched.
std::string GameState::split_item(Int uid, Int amount) {
    const Value stack = item(uid);  // as it was before the split
    if (stack["state"].has("factory_hold")) return "工厂预留原料不能拆分，交付后剩余重量会保留。";
    if (stack.is_nothing()) return "物品已不存在。";
    if (stack_limit(stack["kind"]) <= 1 || !stack["inner"].text().empty()) return "这件物品不能拆分。";
    // From 1 to one less than the quantity, so neither part ends up empty.
    if (amount < 1 || amount >= stack["quantity"].whole()) return "拆分数量需要小于当前数量。";
    // The 0 in place of a uid means no item is overlooked: the old stack stays where it is and its
    // cells are taken.
    Cell cell = first_space(stack["kind"], stack["inventory"], stack["rotated"].flag(), 0, stack["state"]);
    if (cell == NO_CELL) return "当前容器没有空位，请先腾出位置。";

    Dict part = stack;
    part.set("uid", next_uid++);
    part.set("quantity", amount);
    part.set("x", cell.x);
    part.set("y", cell.y);
    part.set("state", StackTradeCredit::properties_for(stack, amount));
    if (stack["state"].has("unload_keep")) {
        // A stack of 10 with 4 kept, split by 6, puts all 4 kept units in the new part and leaves
        // 0 kept in the old.
        Int kept = StorageRules::kept_units(stack), moved_kept = std::min(amount, kept);
        part.edit("state")["unload_keep"] = moved_kept;
        edit_item(uid)["state"]["unload_keep"] = kept - moved_kept;
    }
    StackTradeCredit::consume(edit_item(uid), amount);
    store_item(part);
    changed();
    return "";
}

// Spends units and removes the item once none are left. It does not call changed() itself, unlike
// the moves above.
void GameState::use_up(Int uid, Int units) {
    StackTradeCredit::consume(edit_item(uid), units);
    if (item(uid)["quantity"].whole() == 0) remove_item_tree(uid);
}

// Pours younger stacks into older ones and returns how many stacks disappeared. With a limit of 10
// and stacks of 6, 7 and 4 of one kind and state, the first fills up to 10, the second is left
// with 4 and takes the last one's 4, and the result is 1.
Int GameState::merge_stacks(const std::string& inventory, bool merge_loot) {
    const Int before = _items.size();
    std::vector<Value> stacks = contents(inventory);
    // Stacks with a loot_day stay out unless merge_loot is set; protected and unstackable ones
    // stay out either way.
    std::erase_if(stacks, [&](const Value& stack) {
        bool is_fresh_loot = stack["state"].has("loot_day") && !merge_loot;
        return is_fresh_loot || StorageRules::is_protected(stack) || stack_limit(stack["kind"]) <= 1;
    });
    std::ranges::sort(stacks, {}, [](const Value& stack) { return stack["uid"].whole(); });
    for (auto target = stacks.begin(); target != stacks.end(); ++target) {
        Int uid = (*target)["uid"].whole(), limit = stack_limit((*target)["kind"]);
        for (auto later = target + 1; later != stacks.end(); ++later) {
            // The list holds copies from before the merging, so whether the target still exists
            // and how full it is must be read anew each time.
            if (!has_item(uid) || item(uid)["quantity"].whole() >= limit) break;
            if ((*later)["kind"] == (*target)["kind"]) merge_items((*later)["uid"].whole(), uid);
        }
    }
    return before - _items.size();
}

// Largest first; equal ones by the text of their kind, then by age.
static std::vector<Int> packing_order(const std::vector<Value>& items) {
    std::vector<std::tuple<Int, std::string_view, Int>> order;
    for (const Value& item : items) {
        Cell size = ItemCatalog::item_footprint(item);
        // The area is negated so that plain ascending order puts the largest first: 2 by 3 gives
        // -6, ahead of 2 by 2 with -4.
        order.emplace_back(-size.x * size.y, item["kind"].text(), item["uid"].whole());
    }
    std::ranges::sort(order);
    std::vector<Int> uids;
    for (const auto& [area, kind, uid] : order) uids.push_back(uid);
    return uids;
}

// Everything as far up and left as it fits, at once. False when something would find no place.
static bool repack(GameState& state, const std::string& inventory, const std::vector<Int>& order) {
    std::vector<Cell> cells;
    // The plan starts from an empty grid and is filled only with cells already given out, so
    // present positions do not count. Nothing moves until each thing has a cell, and a failure
    // leaves the container as it was.
    Occupancy planned(state.inventories[inventory]["size"].cell());
    for (Int uid : order) {
        const Value& item = state.item(uid);
        Cell cell = state.first_space(item["kind"], inventory, item["rotated"].flag(), uid, Dict(), &planned);
        if (cell == GameState::NO_CELL) return false;
        planned.mark(uid, cell, ItemCatalog::item_footprint(item));
        cells.push_back(cell);
    }
    for (std::size_t at = 0; at < order.size(); ++at) {
        state.put_at(order[at], inventory, cells[at], state.item(order[at])["rotated"].flag());
    }
    return true;
}

// Moves things one at a time to an earlier free cell, in place of a full repack. The occupancy is
// updated after each move, so later things can use the cells that came free.
static void pull_forward(GameState& state, const std::string& inventory, const std::vector<Int>& order) {
    Occupancy occupied = state.occupancy(inventory);
    for (Int uid : order) {
        const Value& item = state.item(uid);
        bool rotated = item["rotated"].flag();
        Cell now = cell_of(item), size = ItemCatalog::item_footprint(item);
        Cell cell = state.first_space(item["kind"], inventory, rotated, uid, Dict(), &occupied);
        // Rows count before columns: column 5 of row 0 is earlier than column 0 of row 1. Anything
        // not strictly earlier is left alone, so no thing is pushed back.
        if (cell == GameState::NO_CELL || std::tie(cell.y, cell.x) >= std::tie(now.y, now.x)) continue;
        occupied.release(uid, now, size);
        occupied.mark(uid, cell, size);
        state.put_at(uid, inventory, cell, rotated);
    }
}

std::string GameState::organize_inventory(const std::string& inventory, bool merge_loot) {
    if (!inventories.has(inventory)) return "找不到容器。";
    merge_stacks(inventory, merge_loot);
    const std::vector<Int> order = packing_order(contents(inventory));
    // Placing the largest first can fail even though the things fit as they lie now, hence the
    // fallback.
    if (!repack(*this, inventory, order)) pull_forward(*this, inventory, order);
    changed();
    return "";
}

std::string GameState::organize_shop() { return StorageOrganization::organize(*this); }

void GameState::toggle_lock(Int uid) {
    const Value& state = item(uid)["state"];
    if (!has_item(uid) || state.has("factory_hold") || state.has("repair_owner")) return;
    bool locked = !state["locked"].flag();
    edit_item(uid)["state"]["locked"] = locked;
    // Unlocking takes the personal mark away too.
    if (!locked) edit_item(uid)["state"].erase("personal");
    changed();
}

std::string GameState::inventory_name(const std::string& inventory) const {
    const std::string& kind = inventory_kind(inventory);
    if (inventory == "fishing_catch") return "鱼获暂存";
    if (kind == "nursery") return "待安置幼鼠";
    if (kind == "feeder") return "投食设备";
    if (kind == "egg_bin") return "鸡蛋";
    if (kind == "manure_bin") return "粪便";
    if (inventory == "promotion") return "宣传招牌";
    if (inventory == "shop") return "店内空间";
    const Value& owner = owner_of(inventory);
    if (owner.is_nothing()) return "容器";
    std::string name = owner["state"].get("display_name", ItemCatalog::name_of(owner["kind"]));
    std::string number = StorageRules::box_number(owner);
    return number.empty() ? name : name + " · " + number;
}

std::vector<std::string> GameState::invariant_errors(const Value& among) const {
    std::vector<std::string> errors;
    std::unordered_map<std::string, Occupancy> occupied;  // by inventory
    auto occupancy_of = [&](const std::string& inventory) {
        auto [place, is_new] = occupied.try_emplace(inventory);
        // Built once per inventory, on its first item, and reused for the rest.
        if (is_new) place->second = occupancy(inventory);
        return &place->second;
    };
    for (const auto& [key, item] : among.dict()) {
        Int uid = key.whole(), quantity = item["quantity"].whole();
        const std::string &kind = item["kind"], &inventory = item["inventory"].text();
        const std::string& inner = item["inner"].text();
        std::string misplaced = placement_error(kind, inventory, cell_of(item), item["rotated"].flag(), uid,
                                                Dict(), occupancy_of(inventory));
        if (!misplaced.empty()) errors.push_back(format_text("%d: %s", uid, misplaced));
        if (inventory == "hands" && quantity != 1) errors.push_back("手持装备只能一件。");
        if (quantity < 1 || quantity > stack_limit(kind))
            errors.push_back(format_text("%d: 无效堆叠数量", uid));
        // An item with an inside and the inventory it names must point at each other.
        if (!inner.empty() && inventories[inner]["owner"] != uid)
            errors.push_back(format_text("%d: 容器归属不一致", uid));
    }
    return errors;
}

std::string GameState::discard_spoiled(Int) { return "食物不会变质，不需要清理。"; }

std::string GameState::discard_spent_filter(Int uid) {
    const Value& filter = item(uid);
    if (ItemCatalog::get_definition(filter["kind"]).filters == 0) return "请选择耗尽的滤芯。";
    // Without a recorded count a filter is taken to have 6 uses left, so it is refused here.
    if (filter["state"].get("uses", 6) != 0) return "滤芯仍可使用，请保留。";
    if (StorageRules::is_kept(filter)) return "请先取消留用。";
    erase_item(uid);
    changed();
    return "";
}

void GameState::expand_departure_bags() {
    const Dict grids = inventories;
    for (const auto& [id, grid] : grids.dict()) {
        const Value& bag = item(grid["owner"].whole());
        if (grid["kind"] != "bag" || !ItemCatalog::is_bag(bag)) continue;
        const Cell full = FacilityUpgrade::item_capacity_size(bag), now = grid["size"].cell();
        // Each side takes the larger value, so a 4 by 6 bag with a full size of 5 by 5 becomes 5
        // by 6. A bag never shrinks here, and its contents keep their cells.
        const Cell size(std::max(now.x, full.x), std::max(now.y, full.y));
        if (size != now) inventories.edit(id)["size"] = size;
    }
}

// Lets an animal grow one step if there is room for its new size. It tries the present cell, then
// another in the same container, then the shop; when all fail it returns false and the animal has
// neither moved nor grown.
bool GameState::advance_animal_growth(Int uid) {
    const Value animal = item(uid);
    const std::string& kind = animal["kind"].text();
    std::string inventory = animal["inventory"].text();
    bool rotated = animal["rotated"].flag();
    Dict grown = animal["state"];
    grown.edit()["growth"] += 1;
    const bool needs_room =
        ItemCatalog::footprint(kind, rotated, grown, true) != ItemCatalog::item_footprint(animal);
    Cell cell = cell_of(animal);
    if (needs_room && !placement_error(kind, inventory, cell, rotated, uid, grown).empty())
        cell = first_space(kind, inventory, rotated, uid, grown);
    if (cell == NO_CELL && inventory != "shop") {
        inventory = "shop";
        cell = first_space(kind, inventory, rotated, uid, grown);
    }
    if (cell == NO_CELL) return false;
    put_at(uid, inventory, cell, rotated);
    edit_item(uid)["state"]["growth"] = grown["growth"];
    return true;
}
