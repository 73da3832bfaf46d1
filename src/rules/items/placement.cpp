#include "rules/items/placement.h"

#include <algorithm>

#include "base/text.h"
#include "rules/fishing/bait_stats.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/items/armor.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/food_quality.h"
#include "rules/items/storage_rules.h"

static constexpr std::size_t MOST_AQUARIUM_FISH = 5;

static std::vector<Value> others_in(const Placing& p) {
    std::vector<Value> others = p.state.contents(p.inventory);
    std::erase_if(others, [&](const Value& item) { return item["uid"] == p.moved_uid; });
    return others;
}

static bool is_filled_box(const Placing& p) {
    std::string inner = p.moved.get("inner", "");
    return p.state.inventory_kind(inner) == "crate" && !p.state.contents(inner).empty();
}

// A facility leaves the floor only for a cabinet; boxes may also travel, empty.
static std::string facility_refusal(const Placing& p) {
    if (!p.in_category("facility") || p.into_any({"shop", "equipment_storage"})) return "";
    bool box = p.state.inventory_kind(p.moved.get("inner", "")) == "crate";
    if (!box || !p.into_any({"bag", "vehicle"})) return "设施和背包需要放在店内地面，不能互相套放。";
    return is_filled_box(p) ? "箱子里还有物品，请先取空，再搬到背包或车里。" : "";
}

static std::string crowding_refusal(const Placing& p) {
    if (!p.is_any({"rat", "chicken"}) || !p.into_any({"cage", "coop"})) return "";
    if (!p.moved.is_nothing() && !p.comes_from_elsewhere()) return "";
    Int limit =
        FacilityUpgrade::limit(p.state.item(p.state.inventories[p.inventory]["owner"].whole()), "population");
    Int residents = std::ranges::count_if(
        others_in(p), [](const Value& item) { return item["kind"] == "rat" || item["kind"] == "chicken"; });
    return residents < limit ? "" : format_text("这个笼子已经住满 %d 只，请安排另一个笼子。", limit);
}

namespace {

// Either a refusal with its fixed sentence, or a rule that words its own.
struct Rule {
    bool (*refuses)(const Placing&);
    const char* sentence;
    std::string (*worded)(const Placing&) = nullptr;
};

}  // namespace

// The first that refuses speaks, so their order matters.
static const Rule RULES[] = {
    {[](const Placing& p) { return p.properties.has("repair_owner") && !p.into("repair_bench"); },
     "哎，那是我的装备，放维修台上就好，别往别处收呀。"},
    {[](const Placing& p) { return p.into("fishing_bait_slot") && !BaitStats::supports(p.kind); },
     "鱼饵位只能放鱼饵。"},
    {[](const Placing& p) { return p.into("fishing_catch") && p.kind != "fresh_fish"; },
     "鱼获格只放钓到的鱼。"},
    {nullptr, nullptr,
     [](const Placing& p) -> std::string {
         if (!p.into("fishing_catch")) return "";
         return FishingCapacity::insertion_error(p.state, p.kind, p.properties, p.moved_uid);
     }},
    {[](const Placing& p) { return p.into("aquarium") && p.kind != "fresh_fish"; }, "鱼缸只能养钓获的鱼。"},
    {[](const Placing& p) { return p.into("aquarium") && others_in(p).size() >= MOST_AQUARIUM_FISH; },
     "鱼缸最多养5条鱼。"},
    {[](const Placing& p) {
         return p.into_any({"factory_warehouse", "factory_parcel"}) &&
                (!p.moved.get("inner", "").empty() || p.definition.has_inside() ||
                 p.in_category("facility") || p.in_category("animal") || p.in_category("crop"));
     },
     "厂库只调度普通物资，设备和容器请放在店里。"},
    {nullptr, nullptr,
     [](const Placing& p) { return StorageRules::nesting_error(p.state, p.kind, p.inventory, p.moved_uid); }},
    {[](const Placing& p) { return !StorageRules::accepts(p.state, p.inventory, p.kind); },
     "这类物品请放进对应的分类箱。"},
    {[](const Placing& p) {
         bool in_a_hand = p.cell == Cell(0, 0) || p.cell == Cell(12, 0);
         return p.into("hands") && (!p.in_category("weapon") || !in_a_hand || p.rotated);
     },
     "左右手只能各拿一件武器或盾牌。"},
    {[](const Placing& p) { return p.into("worn") && !Armor::is_armor(p.kind); }, "护甲位只能穿护甲。"},
    {nullptr, nullptr, facility_refusal},
    {[](const Placing& p) {
         return p.in_category("animal") && !p.into_any({"cage", "coop", "nursery", "shop", "bag", "vehicle"});
     },
     "请把动物放在背包、店铺或对应的笼子里。"},
    {[](const Placing& p) { return p.into("egg_bin") && p.kind != "egg"; }, "这里放鸡蛋。"},
    {[](const Placing& p) { return p.into("manure_bin") && p.kind != "manure"; }, "这里放动物粪便。"},
    {[](const Placing& p) { return p.into("feeder") && !FoodNutrition::feedable(p.kind); },
     "投食设备只能放食物。"},
    {[](const Placing& p) { return p.into("nursery") && p.kind != "rat"; }, "待安置区只用于新生幼鼠。"},
    {[](const Placing& p) {
         return (p.kind == "rat" && p.into("coop")) || (p.kind == "chicken" && p.into("cage"));
     },
     "老鼠与鸡需要分笼饲养。"},
    {[](const Placing& p) { return p.into("coop") && !p.is_any({"chicken", "feed", "grain"}); },
     "鸡笼只能放鸡和饲料。"},
    {nullptr, nullptr, crowding_refusal},
    {[](const Placing& p) {
         return p.into("pickle_jar") && !p.is_any({"veg", "cabbage", "radish", "tomato", "mushroom", "potato",
                                                   "sweet_potato", "pickling_veg", "heirloom_pickles"});
     },
     "腌菜坛只放蔬菜。"},
    {[](const Placing& p) {
         return p.into("pickle_jar") && p.comes_from_elsewhere() && !FoodQuality::usable(p.moved);
     },
     "这份还没加工好，等做好再处理吧。"},
    {[](const Placing& p) { return p.kind == "pickling_veg" && p.comes_from_elsewhere(); },
     "还没腌好，暂时不能取出。"},
    {[](const Placing& p) { return p.into("cage") && !p.is_any({"rat", "feed", "grain"}); },
     "鼠笼里只能放老鼠与饲料。"},
    {[](const Placing& p) {
         return p.into("showcase") &&
                (p.in_category("facility") || p.in_category("animal") || p.in_category("crop"));
     },
     "陈列架只摆放商品，不能放设施、活鼠或作物。"},
    {[](const Placing& p) {
         return p.into_any({"workbench", "repair_bench"}) && !p.in_category("weapon") &&
                !Armor::is_armor(p.kind) &&
                !p.is_any({"scrap", "precision_parts", "wood", "wire", "metal_waste", "metal_ingot", "fuel",
                           "cloth", "filter_membrane", "filter", "circuit_board", "precision_bearing",
                           "heat_alloy", "precision_bolt", "loose_tobacco", "aromatic_tobacco"});
     },
     "工作台存放武器和制造材料。"},
    {[](const Placing& p) {
         return p.into("processing_bench") &&
                !p.is_any({"metal_waste", "metal_ingot", "precision_parts", "scrap", "fuel", "fresh_betel"});
     },
     "加工台只存放金属、零件和燃料。"},
    {[](const Placing& p) {
         return p.into("brewery") && !p.is_any({"grain", "grape", "water", "water_500ml", "water_2l",
                                                "water_5l", "water_bucket", "fuel"});
     },
     "酿造台放谷物、葡萄、净水和燃料。"},
    {[](const Placing& p) { return p.into("boiler") && !p.is_any({"raw_water", "water", "fuel"}); },
     "锅炉只放原水和燃料。"},
    {[](const Placing& p) {
         return p.into("stove") && !p.in_category("food") && !p.is_any({"water", "raw_water", "fuel"});
     },
     "炉灶只存放配方材料与成品。"},
    {[](const Placing& p) {
         return p.into("purifier") && !p.is_any({"raw_water", "water", "filter", "longlife_filter",
                                                 "water_bucket", "water_500ml", "water_2l", "water_5l"});
     },
     "净水器只能放水瓶、滤芯和接收水桶。"},
    {[](const Placing& p) { return p.into("incubator") && !p.is_any({"egg", "fuel"}); },
     "孵蛋器请放入鸡蛋，孵化无需燃料。"},
    {[](const Placing& p) { return p.into("soil") && p.kind != "crop"; },
     "这里留给作物生长，请把种子放在储物箱。"},
    {[](const Placing& p) { return p.kind == "crop" && !p.into("soil"); }, "作物需要留在土槽里生长。"},
};

std::string placement_refusal(const Placing& placing) {
    for (const Rule& rule : RULES) {
        if (rule.worded) {
            if (std::string refusal = rule.worded(placing); !refusal.empty()) return refusal;
        } else if (rule.refuses(placing)) {
            return rule.sentence;
        }
    }
    return "";
}

// The state that decides the shape. A new rat lies the way add_item will lay it; a stored pelt or piece of
// meat without its mark keeps the shape of its time.
static Dict sizing_state(const std::string& kind, const Value& judged_by, bool is_new) {
    Dict state = judged_by;
    if (is_new && kind == "rat" && !state.has("rat_horizontal")) {
        state.set("rat_horizontal", true);
        state.set("body_grid", true);
    }
    if (!is_new && HuntingPelts::supports(kind) && !state.has("pelt_grid_version"))
        state.set("pelt_grid_version", 1);
    if (!is_new && kind == "meat_medium" && !state.has("medium_horizontal"))
        state.set("medium_horizontal", false);
    return state;
}

static std::string room_refusal(Cell grid, Int uid, Cell at, Cell size, const Occupancy& occupied) {
    // Subtracted, not added: a damaged save may name a cell at the end of all numbers.
    if (at.x < 0 || at.y < 0 || at.x > grid.x - size.x || at.y > grid.y - size.y)
        return GameState::OUT_OF_ROOM;
    return occupied.blocks(uid, at, size) ? GameState::OVERLAP : "";
}

std::string GameState::placement_error(const std::string& kind, const std::string& inventory, Cell cell,
                                       bool rotated, Int ignored_uid, const Value& properties,
                                       const Occupancy* occupied) const {
    const ItemDefinition& definition = ItemCatalog::get_definition(kind);
    if (!definition.exists() || !inventories.has(inventory)) return "找不到放置位置。";
    const Value& moved = item(ignored_uid);
    const Value& judged_by = properties.empty() ? moved["state"] : properties;
    std::string refusal = placement_refusal({*this, kind, definition, inventory, inventory_kind(inventory),
                                             cell, rotated, ignored_uid, moved, judged_by});
    if (!refusal.empty()) return refusal;

    Cell size = ItemCatalog::footprint(kind, rotated, sizing_state(kind, judged_by, ignored_uid == 0));
    Cell grid = inventories[inventory]["size"].cell();
    if (occupied) return room_refusal(grid, ignored_uid, cell, size, *occupied);
    return room_refusal(grid, ignored_uid, cell, size, occupancy(inventory, ignored_uid));
}

Cell GameState::first_space(const std::string& kind, const std::string& inventory, bool rotated,
                            Int ignored_uid, const Value& properties, const Occupancy* occupied) const {
    const ItemDefinition& definition = ItemCatalog::get_definition(kind);
    if (!definition.exists() || !inventories.has(inventory)) return NO_CELL;
    Occupancy own;
    if (!occupied) occupied = &(own = occupancy(inventory, ignored_uid));
    const Value& moved = item(ignored_uid);
    const Value& judged_by = properties.empty() ? moved["state"] : properties;
    Placing placing{*this,      kind,    definition,  inventory, inventory_kind(inventory),
                    Cell(0, 0), rotated, ignored_uid, moved,     judged_by};
    // Only in the player's hands does the answer depend on the cell.
    bool everywhere_alike = !placing.into("hands");
    if (everywhere_alike && !placement_refusal(placing).empty()) return NO_CELL;

    Cell size = ItemCatalog::footprint(kind, rotated, sizing_state(kind, judged_by, ignored_uid == 0));
    Cell grid = inventories[inventory]["size"].cell();
    for (Int y = 0; y <= grid.y - size.y; ++y) {
        for (Int x = 0; x <= grid.x - size.x; ++x) {
            placing.cell = Cell(x, y);
            if (occupied->blocks(ignored_uid, placing.cell, size)) continue;
            if (everywhere_alike || placement_refusal(placing).empty()) return placing.cell;
        }
    }
    return NO_CELL;
}
