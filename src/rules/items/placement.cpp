// Which thing may lie on which grid, and where there is room for it.
#include <algorithm>

#include "base/text.h"
#include "rules/fishing/bait_stats.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/items/armor.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"

static constexpr Int MOST_AQUARIUM_FISH = 5;
// The cells are upper left corners: a thing in the hands must start exactly at one of these two.
static const Cell LEFT_HAND{0, 0}, RIGHT_HAND{12, 0};

namespace {

// A thing and the place it is to go to.
struct Placing {
    // The record holds references to its caller's arguments, so it must not outlive the call that
    // builds it.
    const GameState& state;
    const std::string &kind, &inventory;
    Cell cell;
    bool rotated;
    Int uid;             // 0 for a new thing
    const Value& given;  // the state to judge it by; empty: its own

    // The members from here on are worked out from those above them, in the order of declaration:
    // category needs definition, location needs place, properties needs moved. Moving one up would
    // read a member that isn't set yet.
    const ItemDefinition& definition = ItemCatalog::get_definition(kind);
    const std::string& category = definition.category;
    const KeyView place = inventory;  // the same, hashed once for all rules
    const std::string& location = state.inventory_kind(place);
    const Value& moved = state.item(uid);
    const Value& properties = given.empty() ? moved["state"] : given;

    // Has to be asked before the rules, which take for granted that both the kind and the
    // inventory exist.
    bool is_possible() const { return definition.exists() && state.inventories.has(place); }
    // False for a new thing, so rules about taking something out of its place don't stop it from
    // being created there.
    bool comes_from_elsewhere() const { return !moved.is_nothing() && moved["inventory"] != inventory; }
};

// Where it holds ({}: everywhere); the only kinds that may lie there, or the case that it refuses; and what
// the player reads. Some word their refusal themselves.
class Rule {
public:
    using Names = std::initializer_list<std::string_view>;

    // Refuses each kind that isn't in the list of takes.
    Rule(Names places, Names takes, const char* refusal)
        : _places(places), _takes(takes), _refusal(refusal) {}
    // Refuses when the given test says true, so the test describes the forbidden case and not the
    // allowed one.
    Rule(Names places, bool (*refuses)(const Placing&), const char* refusal)
        : _places(places), _refuses(refuses), _refusal(refusal) {}
    Rule(Names places, std::string (*worded)(const Placing&)) : _places(places), _worded(worded) {}

    // A rule for other places lets the thing pass at once. After that a worded rule answers for
    // itself, with an empty string for consent; otherwise the test decides, or the list of kinds
    // if there is no test.
    std::string refusal(const Placing& placing) const {
        if (!_places.empty() && !_names(_places, placing.location)) return "";
        if (_worded) return _worded(placing);
        bool refused = _refuses ? _refuses(placing) : !_names(_takes, placing.kind);
        return refused ? _refusal : "";
    }

private:
    static bool _names(const std::vector<std::string_view>& names, const std::string& name) {
        return std::ranges::find(names, name) != names.end();
    }
    // Kept as vectors because the array behind an initializer list is gone after construction. The
    // views themselves aren't copies of the text, so the names must be literals or live as long as
    // the rule.
    std::vector<std::string_view> _places, _takes;
    bool (*_refuses)(const Placing&) = nullptr;
    const char* _refusal = "";
    std::string (*_worded)(const Placing&) = nullptr;
};

}  // namespace

// Leaves out the thing being moved. In an aquarium with 5 fish, one that only changes its cell
// sees 4 others and may stay, while a sixth from outside sees 5 and is refused. Records are
// counted, not the quantities in them.
static Int count_others(const Placing& p, Rule::Names kinds) {
    return std::ranges::count_if(p.state.contents(p.inventory), [&](const Value& item) {
        return item["uid"] != p.uid && is_one_of(item["kind"], kinds);
    });
}

static bool is_facility_or_alive(const Placing& p) { return !p.definition.is_goods(); }

// A definition with an empty goes_into is out of place in any location whose rule asks this.
static bool is_out_of_place(const Placing& p) {
    const std::vector<std::string>& facilities = p.definition.goes_into;
    return std::ranges::find(facilities, p.location) == facilities.end();
}

// A facility leaves the floor only for a cabinet; boxes may also travel, empty.
static std::string facility_refusal(const Placing& p) {
    if (p.category != "facility" || is_one_of(p.location, {"shop", "equipment_storage"})) return "";
    const std::string& inner = p.moved["inner"];
    // Whatever has no crate inside is refused here, as is a crate that is to go anywhere but into
    // the bag or a vehicle.
    if (p.state.inventory_kind(inner) != "crate" || !is_one_of(p.location, {"bag", "vehicle"}))
        return "设施和背包需要放在店内地面，不能互相套放。";
    return p.state.contents(inner).empty() ? "" : "箱子里还有物品，请先取空，再搬到背包或车里。";
}

static std::string crowding_refusal(const Placing& p) {
    // An animal that already lives here may change its cell even if the cage holds more than the
    // limit. The limit is asked of the facility that owns this inventory, so an upgrade of that
    // cage counts.
    bool lives_here = !p.moved.is_nothing() && !p.comes_from_elsewhere();
    if (lives_here || !is_one_of(p.kind, {"rat", "chicken"})) return "";
    Int limit = FacilityUpgrade::limit(p.state.owner_of(p.place), "population");
    if (count_others(p, {"rat", "chicken"}) < limit) return "";
    return format_text("这个笼子已经住满 %d 只，请安排另一个笼子。", limit);
}

// The first that refuses speaks, so their order matters.
static const Rule RULES[] = {
    {{},
     [](const Placing& p) { return p.properties.has("repair_owner") && p.location != "repair_bench"; },
     StorageRules::CUSTOMERS_OWN},
    {{"fishing_bait_slot"},
     [](const Placing& p) { return !BaitStats::supports(p.kind); },
     "鱼饵位只能放鱼饵。"},
    {{"fishing_catch"}, {"fresh_fish"}, "鱼获格只放钓到的鱼。"},
    {{"fishing_catch"},
     [](const Placing& p) { return FishingCapacity::insertion_error(p.state, p.kind, p.properties, p.uid); }},
    {{"aquarium"}, {"fresh_fish"}, "鱼缸只能养钓获的鱼。"},
    {{"aquarium"},
     [](const Placing& p) { return count_others(p, {"fresh_fish"}) >= MOST_AQUARIUM_FISH; },
     "鱼缸最多养5条鱼。"},
    {{"factory_warehouse", "factory_parcel"},
     [](const Placing& p) {
         // Things can be containers by definition or by an inner inventory of their own; either is
         // enough, as is being anything but goods.
         return p.definition.has_inside() || !p.moved["inner"].text().empty() || is_facility_or_alive(p);
     },
     "厂库只调度普通物资，设备和容器请放在店里。"},
    {{}, [](const Placing& p) { return StorageRules::nesting_error(p.state, p.kind, p.place, p.uid); }},
    {{},
     [](const Placing& p) { return !StorageRules::accepts(p.state, p.place, p.kind); },
     "这类物品请放进对应的分类箱。"},
    {{"hands"},
     [](const Placing& p) {
         // This is the one rule that depends on the cell or the turn. first_space therefore
         // repeats the rules for each free cell of the hands, and asks them once for other
         // inventories. Another rule that reads the cell would need the same treatment there.
         bool in_a_hand = p.cell == LEFT_HAND || p.cell == RIGHT_HAND;
         return p.category != "weapon" || !in_a_hand || p.rotated;
     },
     "左右手只能各拿一件武器或盾牌。"},
    {{"worn"}, [](const Placing& p) { return !Armor::is_armor(p.kind); }, "护甲位只能穿护甲。"},
    {{}, facility_refusal},
    {{},
     [](const Placing& p) {
         // A first, wide limit for animals; the rules for nursery, coop and cage further down
         // narrow it by kind.
         return p.category == "animal" &&
                !is_one_of(p.location, {"cage", "coop", "nursery", "shop", "bag", "vehicle"});
     },
     "请把动物放在背包、店铺或对应的笼子里。"},
    {{"egg_bin"}, {"egg"}, "这里放鸡蛋。"},
    {{"manure_bin"}, {"manure"}, "这里放动物粪便。"},
    {{"feeder"}, [](const Placing& p) { return !FoodNutrition::feedable(p.kind); }, "投食设备只能放食物。"},
    {{"nursery"}, {"rat"}, "待安置区只用于新生幼鼠。"},
    {{"coop"}, [](const Placing& p) { return p.kind == "rat"; }, "老鼠与鸡需要分笼饲养。"},
    {{"cage"}, [](const Placing& p) { return p.kind == "chicken"; }, "老鼠与鸡需要分笼饲养。"},
    {{"coop"}, is_out_of_place, "鸡笼只能放鸡和饲料。"},
    {{"cage", "coop"}, crowding_refusal},
    {{"pickle_jar"}, is_out_of_place, "腌菜坛只放蔬菜。"},
    {{"pickle_jar"},
     [](const Placing& p) { return p.comes_from_elsewhere() && !FoodQuality::usable(p.moved); },
     "这份还没加工好，等做好再处理吧。"},
    {{},
     [](const Placing& p) { return p.kind == "pickling_veg" && p.comes_from_elsewhere(); },
     "还没腌好，暂时不能取出。"},
    {{"cage"}, is_out_of_place, "鼠笼里只能放老鼠与饲料。"},
    {{"showcase"}, is_facility_or_alive, "陈列架只摆放商品，不能放设施、活鼠或作物。"},
    {{"workbench", "repair_bench"},
     [](const Placing& p) {
         // Weapons and armour may lie on these benches even if their definitions don't name them;
         // other things need the bench in goes_into.
         return p.category != "weapon" && !Armor::is_armor(p.kind) && is_out_of_place(p);
     },
     "工作台存放武器和制造材料。"},
    {{"processing_bench"}, is_out_of_place, "加工台只存放金属、零件和燃料。"},
    {{"brewery"}, is_out_of_place, "酿造台放谷物、葡萄、净水和燃料。"},
    {{"boiler"}, is_out_of_place, "锅炉只放原水和燃料。"},
    {{"stove"},
     [](const Placing& p) { return p.category != "food" && is_out_of_place(p); },
     "炉灶只存放配方材料与成品。"},
    {{"purifier"}, is_out_of_place, "净水器只能放水瓶、滤芯和接收水桶。"},
    {{"incubator"}, is_out_of_place, "孵蛋器请放入鸡蛋，孵化无需燃料。"},
    {{"soil"}, {"crop"}, "这里留给作物生长，请把种子放在储物箱。"},
    {{},
     [](const Placing& p) { return p.kind == "crop" && p.location != "soil"; },
     "作物需要留在土槽里生长。"},
};

static std::string rule_refusal(const Placing& placing) {
    for (const Rule& rule : RULES) {
        if (std::string refusal = rule.refusal(placing); !refusal.empty()) return refusal;
    }
    return "";
}

// Both checks for room measure with this, so a cell that first_space finds also fits in
// placement_error for the same arguments. A new rat without a stored direction is measured by the
// properties it would be created with, since its direction changes the cells it covers.
static Cell size_of(const Placing& p) {
    bool is_new = p.uid == 0;
    if (is_new && p.kind == "rat" &&
        !p.properties.has("rat_horizontal")) {  // it lies as add_item will lay it
        return ItemCatalog::footprint(p.kind, p.rotated,
                                      GameState::creation_properties(p.kind, p.properties));
    }
    return ItemCatalog::footprint(p.kind, p.rotated, p.properties, !is_new);
}

static std::string room_refusal(const Placing& p, const Occupancy& occupied) {
    Cell size = size_of(p);
    // The border must be checked first: blocks looks only at cells inside the grid, and would let
    // a thing hang over the edge of an empty one.
    if (!occupied.contains(p.cell, size)) return GameState::OUT_OF_ROOM;
    return occupied.blocks(p.uid, p.cell, size) ? GameState::OVERLAP : "";
}

// Rules come before room, so the player hears that a thing doesn't belong here even if the place
// is also full. A caller that plans several moves passes its own occupied grid, which then
// replaces the one built from the current state. ignored_uid names the thing being moved, whose
// own cells don't block it.
std::string GameState::placement_error(const std::string& kind, const std::string& inventory, Cell cell,
                                       bool rotated, Int ignored_uid, const Value& properties,
                                       const Occupancy* occupied) const {
    const Placing placing{*this, kind, inventory, cell, rotated, ignored_uid, properties};
    if (!placing.is_possible()) return "找不到放置位置。";
    if (std::string refusal = rule_refusal(placing); !refusal.empty()) return refusal;
    return room_refusal(placing, occupied ? *occupied : occupancy(inventory, ignored_uid));
}

// Searches row by row from the top, each row from the left, and returns NO_CELL if the rules
// refuse or nothing fits.
Cell GameState::first_space(const std::string& kind, const std::string& inventory, bool rotated,
                            Int ignored_uid, const Value& properties, const Occupancy* occupied) const {
    Placing placing{*this, kind, inventory, Cell(0, 0), rotated, ignored_uid, properties};
    // Only in the player's hands does the cell make a difference to the rules.
    bool in_hands = placing.location == "hands";
    if (!placing.is_possible() || (!in_hands && !rule_refusal(placing).empty())) return NO_CELL;

    // Declared out here because occupied points at it until the end of the search.
    Occupancy own;
    if (!occupied) {
        // Everything covers a cell at least, so a box with as many things as cells needs no closer look.
        const Cell size = inventories[placing.place]["size"].cell();
        // The thing itself is taken off the count if it already lies here. With 20 others in a
        // grid of 4 by 5 the search ends without building the occupancy. A passed plan skips this
        // shortcut, as it may differ from what the state holds.
        const Int others =
            std::ssize(_places.in(inventory)) - (placing.moved["inventory"] == inventory ? 1 : 0);
        if (others >= Int{size.x} * size.y) return NO_CELL;
        occupied = &(own = occupancy(inventory, ignored_uid));
    }
    Cell size = size_of(placing), grid = occupied->size();
    // The bounds keep the whole thing inside: a width of 3 in a grid of 4 tries x = 0 and 1. If it
    // is larger than the grid, the loop doesn't run at all.
    for (placing.cell.y = 0; placing.cell.y <= grid.y - size.y; ++placing.cell.y) {
        for (placing.cell.x = 0; placing.cell.x <= grid.x - size.x; ++placing.cell.x) {
            if (occupied->blocks(ignored_uid, placing.cell, size)) continue;
            if (!in_hands || rule_refusal(placing).empty()) return placing.cell;
        }
    }
    return NO_CELL;
}

// Tries the wished direction over the whole grid before the other one. The result carries the
// direction that fitted; on failure it carries NO_CELL with the wished direction, so callers must
// look at the cell first.
GameState::Spot GameState::first_spot(const std::string& kind, const std::string& inventory, bool rotated,
                                      Int ignored_uid, const Value& properties) const {
    for (const bool turned : {rotated, !rotated}) {
        const Cell cell = first_space(kind, inventory, turned, ignored_uid, properties);
        if (cell != NO_CELL) return {cell, turned};
    }
    return {NO_CELL, rotated};
}
