/*
 * Opens the popups for tending the soils: the page of one soil, the plans for water and
 * fertilizer, and the choice of seeds. A plan is a quote worked out from the game's state; the
 * popup shows it, and its answer button hands that same quote to run. When run returns false, the
 * plan is made again for the same soils and shown with a new quote. The page of the soil is where
 * things start, and sowing and harvesting come back to it.
 */
#include "screens/livestock/field_care_view.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/field_care.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trade/trading.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using FacilityButtonStyle::Role;

// When something has changed since the plan was made, `plan_again` shows it as it is now.
static void add_answer(ShopFront& front, const std::string& caption, const std::string& name,
                       const std::string& action, const Dict& quote,
                       void (*plan_again)(ShopFront& front, const List& soils)) {
    auto& answer = ShopQuickActionsView::button(
        front, front.popup.fixed_footer(), caption, name,
        [&front, action, quote, plan_again] {
            if (!front.can_act()) return;
            if (ShopQuickActionsView::run(front, action, quote)) return front.close_popup();
            // The quote carries its own soils, so the new plan covers the same ones, whether that
            // was one or all.
            plan_again(front, quote["soils"].list());
        },
        Role::primary);
    // A plan with an error still opens. The page says what is wrong, and the button is given the
    // same text.
    ShopQuickActionsView::forbid(answer, quote["error"]);
}

void ShopBulkUi::water(ShopFront& front, const List& soils) {
    const Dict quote = ShopBulkActions::water_preview(front.game.state, soils);
    // Takes a key of the quote and not a number: liters("ml") reads quote["ml"] and returns the
    // words for it.
    auto liters = [&](KeyView amount) { return LivingResources::liters(quote[amount].whole()); };
    Column& page = front.open_popup(ShopQuickActionsView::CARE, "批量补水计划");
    front.label(
        page, "先用集水桶，再用店内其他污水，不足时才用净水。留用物资、随身背包和远程厂库里的水不会动。", 15);
    // The share from the rain barrel stands in brackets after the dirty water, and is left out
    // when it is 0.
    const std::string rain =
        quote["rain_ml"].whole() > 0 ? format_text("（集水桶%s）", liters("rain_ml")) : "";
    front.label(page, format_text("本次用污水%s%s · 净水%s", liters("dirty_ml"), rain, liters("clean_ml")),
                15, "BulkWaterSources");
    const std::string& error = quote["error"];
    front.label(page,
                error.empty() ? format_text("补水%d个土槽 · 共%s\n%d个因存水不足仍未补满。", quote["filled"],
                                            liters("ml"), quote["remaining"])
                              : error,
                17, "BulkWaterSummary");
    // The function passes itself along as plan_again, so a refused plan comes back as a water
    // plan.
    add_answer(front, "确认补水", "BulkWaterConfirm", "bulk_water", quote, water);
}

void ShopBulkUi::water_one_click(ShopFront& front, const List& soils) {
    // The same quote as in the plan, but carried out without a popup to agree to. An error ends it
    // with a toast.
    if (!front.can_act()) return;
    const Dict quote = ShopBulkActions::water_preview(front.game.state, soils);
    if (const std::string& error = quote["error"]; !error.empty()) return front.toast(error);
    ShopQuickActionsView::run(front, "bulk_water", quote);
}

void ShopBulkUi::fertilizer(ShopFront& front, const List& soils) {
    const Dict quote = ShopBulkActions::fertilizer_preview(front.game.state, soils);
    Column& page = front.open_popup(ShopQuickActionsView::CARE, "批量补肥计划");
    front.label(page, "优先使用粪肥和僵尸肉，再用普通、浓缩肥料。留用物资、随身背包和厂库中的肥料保持原位。",
                15);
    for (const Value& cost : quote["costs"].list()) {
        // A cost with units is told in points of fertility, one without in pieces: units of 30
        // read as 30 points, while units of 0 and a quantity of 2 read as 2 pieces.
        const Int points = cost["units"].whole();
        front.label(page, format_text("%s：", ItemCatalog::name_of(cost["kind"])) +
                              (points > 0 ? format_text("消耗%d点肥力", points)
                                          : format_text("消耗%d份", cost["quantity"])));
    }
    const std::string& error = quote["error"];
    front.label(page, error.empty() ? format_text("本次补肥%d个土槽 · %d个仍未补满。", quote["filled"],
                                                  quote["remaining"])
                                    : error);
    // As with water, a refused plan is made again by this same function.
    add_answer(front, "确认补肥", "BulkFertilizeConfirm", "bulk_fertilize", quote, fertilizer);
}

namespace ShopQuickActionsView {

// Protected crops aren't counted. Of 3 ripe ones with 1 protected the page shows 2, and if all 3
// are protected, the harvest button is disabled.
static Int ripe_crops(const GameState& state, Int soil) {
    return std::ranges::count_if(state.contents(state.inner_id(soil)), [](const Value& plant) {
        return plant["kind"] == "crop" && Farming::ripe(plant) && !ShopQuickActions::is_protected(plant);
    });
}

static void sow(ShopFront& front, Int uid, const Crop& crop) {
    if (!front.can_act()) return;
    // While goods are laid out in the basket, nothing is sown and a toast says why.
    if (!front.game.trading.basket.empty()) return front.toast(Trading::LAID_OUT);
    const Int sown = ShopBulkActions::sow(front.game.state, uid, crop.seed);
    // Opens the page of the soil again, so that its sowing button takes account of the cells just
    // filled.
    soil(front, uid);
    front.toast(format_text("已种下%d株%s。", sown, crop.name));
}

static void choose_seeds(ShopFront& front, Int uid) {
    Column& page = front.open_popup(CARE, "播种 · 选择种子");
    auto& choices = page.add<Grid>(2, Size{8, 8});
    for (const Crop& crop : Crops::all()) {
        const Int seeds = ShopBulkActions::seeds_at_hand(front.game.state, crop.seed);
        // Seeds of which none are at hand get no button. If that leaves the grid empty, the page
        // says so below.
        if (seeds == 0) continue;
        // The button refers to the crop and doesn't copy it, so the entries of Crops::all have to
        // stay in place while the popup is open.
        auto& choice = button(front, choices, format_text("%s ×%d", crop.name, seeds), "Sow_" + crop.species,
                              [&front, uid, &crop] { sow(front, uid, crop); });
        ThingTile::set_icon(choice, ShopArt::texture(crop.seed), {32, 32});
    }
    if (choices.children().empty()) front.label(page, "没有可用种子，或种子已留用。");
}

void soil(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    // An id that isn't a soil opens nothing and leaves the present popup as it is.
    if (state.item(uid)["kind"] != "soil") return;
    Column& page = front.open_popup(CARE, "种植批量管理");
    front.windows.make_way(uid);
    // The buttons for all soils call this at the press, so they work on what is growing then and
    // not on a list from when the page was opened.
    auto growing = [&state] { return List(ShopBulkActions::growing_soils(state)); };

    auto& this_one = page.add<Row>(10.f);
    button(front, this_one, "本槽补水", "BulkWaterCurrent",
           [&front, uid] { ShopBulkUi::water(front, List{uid}); });
    button(front, this_one, "本槽补肥", "BulkFertilizeCurrent",
           [&front, uid] { ShopBulkUi::fertilizer(front, List{uid}); });
    auto& all = page.add<Row>(10.f);
    button(front, all, "全部补水", "BulkWaterAll",
           [&front, growing] { ShopBulkUi::water(front, growing()); });
    button(front, all, "全部补肥", "BulkFertilizeAll",
           [&front, growing] { ShopBulkUi::fertilizer(front, growing()); });
    const Int ripe = ripe_crops(state, uid);
    button(front, page, format_text("收割成熟作物 · %d株", ripe), "HarvestMature", [&front, uid] {
        // After a harvest the page is built anew, since both the count of ripe crops and the room
        // for seeds may have changed.
        if (run(front, "harvest_mature", uid)) soil(front, uid);
    }).set_enabled(ripe > 0, "暂无可收割的成熟作物。");
    // Without a free cell for a crop the soil is full, and sowing is barred here, before any seed
    // is chosen.
    const bool is_full = state.first_space("crop", state.inner_id(uid)) == GameState::NO_CELL;
    auto& seeds = button(front, page, "播种", "SowSeeds", [&front, uid] { choose_seeds(front, uid); });
    if (is_full) seeds.set_enabled(false, "这个土槽已经种满了。");
}

}  // namespace ShopQuickActionsView
