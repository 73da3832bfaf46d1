/*
 * Turns what lies in a processing bench into a recipe's output, and gives a shop goods to try out.
 * A run is previewed and rehearsed on a copy; applying it makes the plan anew and consumes exactly
 * the materials listed there. Gifts are likewise assembled on a copy of the shop, which replaces
 * the real one only when each piece has found its place. A mark in the shop's record then keeps
 * the same gift from coming twice.
 */
#include "rules/facilities/material_processing.h"

#include "base/text.h"
#include "rules/facilities/output_storage.h"
#include "rules/facilities/production.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"

namespace MaterialProcessing {

// Level 1 allows 1 batch, level 2 allows 3, and level 3 would give 5.
Int batch_limit(const Value& bench) { return FacilityUpgrade::level(bench) * 2 - 1; }

using ItemCatalog::name_of;

// Reads count, requirements and stock from the plan, so these must be set before it is called.
static std::string summary(const StationRecipe& recipe, const Dict& plan) {
    std::string text = format_text("%s ×%d\n", recipe.name, plan["count"]);
    for (const auto& [kind, required] : plan["requirements"].dict())
        text += format_text("%s %d / %d\n", name_of(kind), plan["stock"][kind], required);
    return text + format_text("产出：%s ×%d\n仅消耗台内未留用材料，成品优先存入储物箱，其次放入店铺空格。",
                              name_of(recipe.output), plan["count"]);
}

// The materials are gone before the output is placed, and a refusal from `place` doesn't bring
// them back. Call it on a copy, or on a state for which the preview has just succeeded with the
// same plan.
static std::string execute(GameState& state, const StationRecipe& recipe, const Value& plan) {
    use_supplies(state, plan["materials"]);
    return OutputStorage::place(state, recipe.output, plan["count"].whole());
}

Dict preview(const GameState& state, Int uid, const std::string& id, Int count) {
    using Production::answer;
    Dict plan = Production::plan(uid, id, count);
    // Set at once, so that a plan refused early has the key too.
    plan.set("text", "");
    const Value& bench = state.item(uid);
    const StationRecipe* recipe = StationRecipes::find("processing_bench", id);
    if (bench["kind"] != "processing_bench" || !recipe) return answer(plan, "请选择加工台和配方。");
    const Supplies found = Production::supplies(state, uid, *recipe, count);
    plan.set("requirements", Production::requirements(*recipe, count));
    plan.set("stock", found.stock);
    if (FacilityUpgrade::level(bench) < recipe->level) return answer(plan, "需要二级加工台。", "level");
    // The summary and the list of materials are filled in only after this check, so a count
    // outside 1 to the limit gets neither.
    if (count < 1 || count > batch_limit(bench))
        return answer(plan, format_text("当前等级单次最多加工 %d 份。", batch_limit(bench)), "level");

    Production::note_station(plan, state);
    plan.set("materials", found.materials);
    plan.set("text", summary(*recipe, plan));
    if (!found.enough) return answer(plan, "台内材料还不足，把缺的材料拖进来就能开工了。");
    // The rehearsal finds out whether the output has room, which the supplies alone can't tell.
    GameState copy = state;
    return answer(plan, execute(copy, *recipe, plan));
}

// Nothing is taken from a plan shown earlier: level, count, stock and room are checked again on
// the present state. After a plan without an error the recipe is known to exist, so the pointer
// can be followed.
std::string apply(GameState& state, Int uid, const std::string& id, Int count) {
    const Dict plan = preview(state, uid, id, count);
    if (plan["error"] != "") return plan["error"];
    return execute(state, *StationRecipes::find("processing_bench", id), plan);
}

// Gifts

namespace {

// A shop in which room is made for what is given. It is taken over when all of it was placed.
class Gift {
public:
    // Members of the gift work on `state`, the copy. The real shop is touched in hand_over alone,
    // so a gift that is given up halfway leaves no trace.
    explicit Gift(GameState& shop) : state(shop), _shop(shop) {}
    GameState state;

    // Returns the uid of the new item, or 0 when there is no room. While no space is found, the
    // floor of the copy grows by one row and the search starts again, until its height reaches the
    // limit.
    Int place_facility(const std::string& kind, const Dict& properties = {}) {
        while (true) {
            const Cell cell = state.first_space(kind, "shop", false, 0, properties);
            if (cell != GameState::NO_CELL) return state.add_item(kind, "shop", cell, 1, properties);
            const Cell floor = state.inventories["shop"]["size"].cell();
            if (floor.y >= GameState::MOST_CELLS_A_SIDE) return 0;
            state.inventories.edit("shop")["size"] = Cell(floor.x, floor.y + 1);
        }
    }
    // One by one, so that they can be dragged one by one.
    bool supply(Int station, const Dict& goods, Int otherwise = 0, const Dict& properties = {}) {
        for (const auto& [kind, units] : goods.dict()) {
            for (Int unit = 0; unit < units.whole(); ++unit) {
                // Each unit tries the station first and then the other container, so one kind may
                // end up divided between them. The first unit that fits in neither ends the gift.
                if (!_add(kind.text(), station, properties) && !_add(kind.text(), otherwise, properties))
                    return false;
            }
        }
        return true;
    }
    // The mark is set in the copy before the takeover, so the goods and the record of them reach
    // the shop together.
    std::string hand_over(const KeyView& mark) {
        state.inventories.edit("shop")[mark] = true;
        _shop.take_over(state);
        _shop.changed();
        return "";
    }

private:
    bool _add(const KeyView& kind, Int container, const Dict& properties) {
        const std::string grid = state.inner_id(container), name(kind.text());
        const Cell cell = state.first_space(name, grid, false, 0, properties);
        return cell != GameState::NO_CELL && state.add_item(name, grid, cell, 1, properties) > 0;
    }
    GameState& _shop;
};

}  // namespace

// What was handed over, in the shop's record.
static constexpr KeyView TEST_KIT = "processing_test_kit_v1", BROKEN_GUNS = "broken_guns_test_v1";

// Returns "" both when the kit is handed over and when it was given before. A refusal sets no
// mark, so a later call tries again from the beginning.
std::string grant_test_kit(GameState& shop) {
    if (shop.inventories["shop"][TEST_KIT].flag()) return "";
    Gift gift(shop);
    // A bench that the shop already has is used; otherwise a new one is placed.
    auto first_or_new = [&](const char* kind) {
        const Int there = gift.state.first_of(kind);
        return there > 0 ? there : gift.place_facility(kind);
    };
    const Int bench = first_or_new("processing_bench"), repair = first_or_new("repair_bench");
    const Int crate = gift.place_facility("crate", Dict{{"display_name", "加工测试物资箱"}});
    if (bench == 0 || repair == 0 || crate == 0)
        return "店内空间不足，测试物资尚未发放；整理后重新进入即可。";
    // The crate must hold 12 + 6 + 20 + 4 + 4 = 46 single units, and up to 16 more that the two
    // benches have no room for. It is enlarged before anything is put in.
    gift.state.inventories.edit(gift.state.inner_id(crate))["size"] = Cell(8, 8);

    if (!gift.supply(
            crate,
            {{"metal_waste", 12}, {"fuel", 6}, {"scrap", 20}, {"metal_ingot", 4}, {"precision_parts", 4}}))
        return "测试箱空间不足，未发放物资。";
    if (!gift.supply(bench, {{"metal_waste", 6}, {"fuel", 2}, {"scrap", 4}}, crate))
        return "测试物资空间不足。";
    if (!gift.supply(repair, {{"scrap", 3}}, crate)) return "测试零件空间不足。";
    if (!gift.supply(repair, {{"pistol", 1}}, crate, {{"durability", 40}})) return "测试手枪空间不足。";
    return gift.hand_over(TEST_KIT);
}

// The guns are placed straight on the shop's floor, which may grow for them as it does for a
// bench. If one of the four finds no place, none is given.
std::string grant_broken_guns(GameState& shop) {
    if (shop.inventories["shop"][BROKEN_GUNS].flag()) return "";
    Gift gift(shop);
    for (const char* kind : {"pistol", "pistol", "shotgun", "shotgun"}) {
        if (gift.place_facility(kind, Dict{{"durability", 0}, {"loaded", 0}}) == 0)
            return "店内空间不足，测试枪尚未发放。";
    }
    return gift.hand_over(BROKEN_GUNS);
}

// Sets both marks without giving anything, after which the two grants return at once.
void withhold_test_goods(GameState& shop) {
    for (const KeyView given : {TEST_KIT, BROKEN_GUNS}) shop.inventories.edit("shop")[given] = true;
}

}  // namespace MaterialProcessing
