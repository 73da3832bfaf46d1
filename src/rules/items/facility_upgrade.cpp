/*
 * Works out what the next level of a facility costs and gives, and carries the upgrade out. Fixed
 * tables hold costs, grid sizes and limits, and the item's own state holds its level, which picks
 * the column in them. `preview` gathers the whole plan without changing the world; `apply` makes a
 * fresh plan, takes the listed materials, writes the new level and then widens the grid, in that
 * order, because `widen` reads the level from the item. The counting, planning and spending of
 * materials share one test of which stacks may be used.
 */
#include "rules/items/facility_upgrade.h"

#include <algorithm>

#include "base/mistake.h"
#include "base/text.h"
#include "rules/facilities/supplies.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/livestock.h"

namespace FacilityUpgrade {

namespace {

// Slots that a row in COSTS leaves out have a count of 0, and `requirements` skips them.
struct Material {
    std::string_view kind;
    Int count;
};
struct Cost {
    std::string_view facility;
    Material to_level_2[4], to_level_3[4];
};
// Being in this table is what makes a kind upgradable, see `has_upgrades`. At most four materials
// fit in a step.
constexpr Cost COSTS[] = {
    {"brewery",
     {{"wood", 8}, {"scrap", 6}, {"metal_ingot", 3}},
     {{"scrap", 12}, {"metal_ingot", 6}, {"precision_parts", 3}}},
    {"repair_bench",
     {{"wood", 10}, {"scrap", 10}, {"metal_ingot", 4}},
     {{"wood", 15}, {"scrap", 20}, {"metal_ingot", 10}, {"precision_parts", 5}}},
    {"workbench",
     {{"wood", 10}, {"scrap", 10}, {"metal_ingot", 4}},
     {{"wood", 15}, {"scrap", 20}, {"metal_ingot", 10}, {"precision_parts", 5}}},
    {"stove",
     {{"scrap", 8}, {"metal_ingot", 5}},
     {{"scrap", 15}, {"metal_ingot", 10}, {"precision_parts", 4}}},
    {"processing_bench",
     {{"scrap", 10}, {"metal_ingot", 6}},
     {{"scrap", 20}, {"metal_ingot", 12}, {"precision_parts", 6}}},
    {"coop", {{"wood", 10}, {"wire", 5}, {"scrap", 5}}, {{"wood", 20}, {"wire", 10}, {"metal_ingot", 6}}},
    {"cage", {{"wood", 8}, {"wire", 8}, {"scrap", 5}}, {{"wood", 15}, {"wire", 15}, {"metal_ingot", 8}}},
    {"soil", {{"wood", 8}, {"scrap", 6}}, {{"wood", 15}, {"metal_ingot", 6}, {"scrap", 10}}},
    {"purifier",
     {{"scrap", 8}, {"metal_ingot", 4}},
     {{"scrap", 15}, {"metal_ingot", 8}, {"precision_parts", 4}}},
    {"crate", {{"wood", 8}, {"scrap", 5}}, {{"wood", 15}, {"scrap", 10}, {"metal_ingot", 4}}},
    {"bag", {{"cloth", 8}, {"scrap", 4}}, {{"cloth", 15}, {"scrap", 8}, {"wire", 4}}},
    {"boiler",
     {{"scrap", 8}, {"metal_ingot", 5}},
     {{"scrap", 15}, {"metal_ingot", 10}, {"precision_parts", 4}}},
};

// By level. All other grids gain two rows a level.
struct Grid {
    // Columns and rows are indexed by level minus one: a level 2 purifier has 4 columns and 5
    // rows.
    std::string_view facility;
    Int columns[TOP_LEVEL], rows[TOP_LEVEL];
};
constexpr Grid GRIDS[] = {
    {"purifier", {3, 4, 6}, {3, 5, 6}},
    {"cage", {5, 8, 10}, {5, 8, 10}},
    {"coop", {5, 6, 8}, {5, 6, 8}},
    {"soil", {4, 6, 8}, {4, 6, 8}},
};

struct Limit {
    std::string_view key;
    Int by_level[TOP_LEVEL];
    // Regular customers help to improve one facility or another, which adds this.
    std::string_view facility, improvement;
    // Added on top of the value for the level: an improved repair bench of level 2 restores 35 +
    // 10 = 45 points.
    Int more;
};
// LIMITS has one row for a key, so the smaller numbers of a coop stand apart: at level 2 it houses
// 6 animals where the general row says 14.
constexpr Int COOP_POPULATION[] = {3, 6, 10};
constexpr Limit LIMITS[] = {
    {"population", {6, 14, 24}},
    {"feed_kcal", {20000, 40000, 60000}},
    {"drink_ml", {2000, 4000, 6000}},
    {"repair_points", {20, 35, 55}, "repair_bench", "repair", 10},
    {"batch", {3, 6, 10}, "purifier", "water", 2},
    {"soil_water", {6000, 12000, 24000}, "soil", "farm", 6000},
    {"tank_ml", {3000, 6000, 9000}},
    {"burn_units", {10, 20, 30}},
};

// Both must match, so the mark of one improvement has no effect on a facility of another kind.
bool is_improved(const Value& item, std::string_view facility, std::string_view improvement) {
    return item["kind"] == facility && item["state"]["order_mod"] == improvement;
}

// The larger of each side on its own: 5 by 8 and 6 by 6 give 6 by 8. Everything that lay inside
// either grid still fits where it is.
Cell covering(Cell a, Cell b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }

}  // namespace

bool has_upgrades(const std::string& kind) {
    return std::ranges::find(COSTS, kind, &Cost::facility) != std::end(COSTS);
}

// An item without the field is at level 1. The clamp also keeps level minus one inside the three
// columns of the tables, whatever number a save holds.
Int level(const Value& item) { return std::clamp<Int>(item["state"].get("facility_level", 1), 1, TOP_LEVEL); }

// Goes by the key and, but for the coop and the improvements, doesn't look at the kind, so the
// caller must ask for a key that suits the facility. An unknown key is reported and gives 0.
Int limit(const Value& item, const std::string& key) {
    const Int step = level(item) - 1;
    if (key == "population" && item["kind"] == "coop") return COOP_POPULATION[step];
    const Limit* row = std::ranges::find(LIMITS, key, &Limit::key);
    if (row == std::end(LIMITS)) {
        mistake("FacilityUpgrade::limit: no facility has such a limit");
        return 0;
    }
    // A level 3 purifier cleans 10 in a batch, and 12 with its improvement.
    return row->by_level[step] + (is_improved(item, row->facility, row->improvement) ? row->more : 0);
}

// Takes its numbers from `limit`, so improvements show in the text. Kinds without a sentence of
// their own, such as crates and bags, fall through to the last line.
std::string benefits(const Value& item) {
    const std::string& kind = item["kind"];
    if (Livestock::houses_animals(kind))
        return format_text("住户上限 %d 只 · 食槽 %d kcal", limit(item, "population"),
                           limit(item, "feed_kcal"));
    if (kind == "stove") return format_text("燃料仓 %d 份 · 按等级解锁食谱", limit(item, "burn_units"));
    // The limit is in millilitres and the sentence in litres: 6000 becomes 6.
    if (kind == "soil") return format_text("扩大种植空间 · 灌溉水缸 %d L", limit(item, "soil_water") / 1000);
    if (kind == "purifier")
        return format_text("每晚最多净水 %d L，仍需原水、滤芯和接收空间", limit(item, "batch"));
    if (kind == "workbench") return "解锁同级制造图纸";
    if (kind == "repair_bench")
        return format_text("维修同级装备 · 每份基础材料最多恢复 %d 点耐久", limit(item, "repair_points"));
    // The batch grows by two a level: 1, 3 and 5 portions.
    if (kind == "processing_bench")
        return format_text("单次最多加工 %d 份，材料按份数消耗", level(item) * 2 - 1);
    return "内部容量增加，已有物品位置保留";
}

// Kinds in GRIDS take their size from there. Others start from the grid in the catalogue, or from
// a single cell when they have none, and keep its width: 4 by 4 becomes 4 by 8 at level 3. A level
// out of range is clamped.
Cell capacity_size(const std::string& kind, Int level) {
    const Int step = std::clamp<Int>(level, 1, TOP_LEVEL) - 1;
    const Grid* grid = std::ranges::find(GRIDS, kind, &Grid::facility);
    if (grid != std::end(GRIDS)) return {grid->columns[step], grid->rows[step]};
    const ItemDefinition& definition = ItemCatalog::get_definition(kind);
    const Cell first = definition.has_inside() ? definition.inside : Cell(1, 1);
    return {first.x, std::min(first.y + 2 * step, GameState::MOST_CELLS_A_SIDE)};
}

// The two extra rows of a cold crate come after the growth by level, so the height has to be
// capped a second time.
Cell item_capacity_size(const Value& item, Int at_level) {
    const Cell size = capacity_size(item["kind"], at_level == 0 ? level(item) : at_level);
    if (!is_improved(item, "crate", "cold")) return size;
    return {size.x, std::min<Int>(size.y + 2, GameState::MOST_CELLS_A_SIDE)};
}

// Does nothing for an item without a grid. The size that is there goes into the new one, so a grid
// that is already larger keeps its cells, and repeating the call changes nothing.
void widen(GameState& state, Int uid) {
    const std::string inner = state.inner_id(uid);
    if (!state.inventories.has(inner)) return;
    const Cell now = state.inventories[inner]["size"].cell();
    state.inventories.edit(inner)["size"] = covering(now, item_capacity_size(state.item(uid)));
}

// Level 1 gives the materials for level 2, and level 2 those for level 3. The result is empty at
// the top level and for kinds without upgrades. `spend` would accept an empty list as paid, so a
// caller has to rule out those cases first.
Dict requirements(const std::string& kind, Int level) {
    Dict materials;
    const Cost* cost = std::ranges::find(COSTS, kind, &Cost::facility);
    if (cost == std::end(COSTS) || level >= TOP_LEVEL) return materials;
    for (const auto& [material, count] : level <= 1 ? cost->to_level_2 : cost->to_level_3) {
        if (count > 0) materials.set(material, count);
    }
    return materials;
}

// Adds up the steps below the level at catalogue prices: level 1 is worth 0, and a level 2 crate 8
// wood and 5 scrap. Levels above the top count as the top.
Int invested_material_value(const std::string& kind, Int level) {
    Int value = 0;
    for (Int step = 1; step < std::min(level, TOP_LEVEL); ++step) {
        const Dict materials = requirements(kind, step);
        for (const auto& [material, count] : materials.dict())
            value += count.whole() * ItemCatalog::get_definition(std::string(material.text())).price;
    }
    return value;
}

// Not what the player keeps, and not what lies in a bench or a vehicle.
static bool may_be_built_in(const GameState& state, const Value& stack, std::string_view material) {
    // Looks at the grid in which the stack lies directly, not at those further out.
    return stack["kind"] == material && !StorageRules::is_kept(stack) &&
           is_one_of(state.inventory_kind(stack["inventory"]), {"shop", "crate", "bag"});
}

// Uses the same test as `find_material`, so the number shown is the number that can be taken.
Int available(const GameState& state, const std::string& material) {
    Int units = 0;
    for (const auto& [uid, stack] : state.items().dict())
        if (may_be_built_in(state, stack, material)) units += stack["quantity"].whole();
    return units;
}

// Lists what to take from which stacks. False when the shop has too little.
static bool find_material(const GameState& state, std::string_view material, Int needed, List& taken) {
    // Goes through the stacks in table order: for 10 units from stacks of 6 and 7 it takes 6 and
    // then 4. Entries are added to `taken` even when it ends in false, so such a list mustn't be
    // spent.
    for (const auto& [uid, stack] : state.items().dict()) {
        if (needed == 0) break;
        if (!may_be_built_in(state, stack, material)) continue;
        const std::string& inventory = stack["inventory"];
        const Int available = stack["quantity"].whole(), quantity = std::min(needed, available);
        // The amount and place of the stack are noted too, so an earlier plan no longer equals a
        // new one when the stack has shrunk or moved.
        taken.push(
            Dict{{"uid", uid}, {"quantity", quantity}, {"available", available}, {"inventory", inventory}});
        needed -= quantity;
    }
    return needed == 0;
}

// Nothing is taken until every material has been found, so a refusal leaves the world as it was.
bool spend(GameState& state, const Value& materials) {
    List taken;
    for (const auto& [material, count] : materials.dict())
        if (!find_material(state, material.text(), count.whole(), taken)) return false;
    use_supplies(state, taken);
    return true;
}

Dict preview(const GameState& state, Int uid) {
    Dict plan{{"action", "upgrade"}, {"argument", uid}, {"error", ""}, {"materials", List()}};
    // Returns the plan as filled so far, which is why an early refusal has fewer fields.
    auto refused = [&](const char* reason) {
        plan.set("error", reason);
        return plan;
    };
    const Value& item = state.item(uid);
    const std::string& kind = item["kind"];
    if (item["state"].has("brew_batch")) return refused("先领取这批酒，再升级吧。");
    if (!has_upgrades(kind)) return refused("这件物品不能升级。");

    const Cell before = state.inventories[item["inner"]]["size"].cell();
    plan.set("item", item);
    plan.set("before_size", before);
    plan.set("level", level(item));
    if (level(item) == TOP_LEVEL) return refused("已达到最高等级。");

    // The top level was refused above, so the level asked for here exists. Taking the present size
    // into account shows the player a grid that `widen` will really produce.
    const Cell after = covering(before, item_capacity_size(item, level(item) + 1));
    const Dict needed = requirements(kind, level(item));
    List taken;
    bool enough = true;
    // `&=` and not `&&`: the search goes on after a shortage, so the plan lists what there is of
    // all the materials.
    for (const auto& [material, count] : needed.dict())
        enough &= find_material(state, material.text(), count.whole(), taken);
    plan.set("after_size", after);
    plan.set("requirements", needed);
    plan.set("materials", taken);

    // More room is all that a crate or bag gains, so it isn't sold an upgrade that adds no cell.
    // Other kinds may go on, as their level counts for more than the grid.
    if (after == before && (kind == "crate" || kind == "bag"))
        return refused("这个旧存档容器已达到最大容量，无需升级。");
    // Comes after the materials are filled in, so a facility that is stored away still shows its
    // full list.
    if (item["inventory"] != "shop") return refused(STORED_AWAY);
    return enough ? plan : refused("可用材料不足，请按清单准备。");
}

// Plans anew instead of trusting an earlier preview. A refusal returns its sentence before
// anything has changed.
std::string apply(GameState& state, Int uid) {
    const Dict plan = preview(state, uid);
    if (plan["error"] != "") return plan["error"];
    use_supplies(state, plan["materials"]);
    const Int reached = plan["level"].whole() + 1;
    // Has to come before `widen`, which would otherwise work out the grid of the old level.
    state.edit_item(uid)["state"]["facility_level"] = reached;
    widen(state, uid);
    if (state.item(uid)["kind"] == "workbench") {
        // The shop remembers the best bench it has had: with 3 unlocked, a second bench that
        // reaches 2 leaves it at 3.
        const Int unlocked = state.inventories["shop"].get("workbench_unlock", 1);
        state.inventories.edit("shop")["workbench_unlock"] = std::max(unlocked, reached);
    }
    return "";
}

// These are the kinds in GRIDS. Level 1 is left alone. `widen` edits the inventories and not the
// item table, so the loop over the items stays valid.
void expand_legacy_spaces(GameState& state) {
    for (const auto& [uid, item] : state.items().dict()) {
        if (is_one_of(item["kind"], {"cage", "coop", "soil", "purifier"}) && level(item) > 1)
            widen(state, uid.whole());
    }
}

}  // namespace FacilityUpgrade
