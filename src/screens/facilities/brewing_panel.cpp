#include "screens/facilities/brewing_panel.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "engine/progress_bar.h"
#include "rules/facilities/brewing.h"
#include "rules/facilities/output_storage.h"
#include "rules/facilities/production.h"
#include "rules/facilities/station_actions.h"
#include "rules/guide/item_introductions.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/shop/container_management.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using FacilityButtonStyle::Role;
using ShopQuickActionsView::button;

static constexpr Size PICTURE{96, 96};

// The page comes back with what came of it.
static bool act(ShopFront& front, Int brewery, const char* action, const std::string& recipe) {
    Main& game = front.game;
    if (!front.can_act()) return false;
    const std::string refusal = game.perform([&] {
        return StationActions::blueprint_action(game.cycle, game.save_store, action, brewery, recipe);
    });
    BrewingPanel::open_recipe(front, brewery, recipe);
    if (!refusal.empty()) front.toast(refusal);
    return refusal.empty();
}

static void collect(ShopFront& front, Int brewery, const std::string& recipe) {
    const GameState& state = front.game.state;
    const Int first_new = state.next_uid;
    const Dict before = OutputStorage::quantities(state);
    if (act(front, brewery, "brew_collect", recipe))
        front.toast("收好了。\n" + OutputStorage::describe(state, first_new, before));
}

bool BrewingPanel::can_fill(const ShopFront& front, Int brewery, const std::string& recipe) {
    return Brewing::preview(front.game.state, brewery, recipe)["reason"] == "";
}

void BrewingPanel::fill(ShopFront& front, Int brewery, const std::string& recipe) {
    if (!act(front, brewery, "brew_fill", recipe)) return;
    const std::string missing = Brewing::missing(front.game.state, brewery, recipe);
    front.toast(missing.empty() ? "原料放好了。" : "能放的都放进来了，还缺" + missing + "。");
}

static void show_batch(ShopFront& front, Column& page, Int brewery, const Value& batch) {
    const std::string recipe = batch["recipe"];
    const Int day = front.game.state.day, started = batch["started"].whole(), ready = batch["ready"].whole();
    const Int left = std::max<Int>(0, ready - day);
    front.label(page, format_text("%s ×%d", Brewing::recipe_name(recipe), batch["quantity"]), 20,
                "BrewBatch");
    front.label(page, left == 0 ? "可以收好这批酒了。" : format_text("还要%d天，明早再来看看。", left), 16,
                "BrewStatus");
    page.add<ProgressBar>(static_cast<double>(ready - started), "BrewProgress")
        .set_value(static_cast<double>(std::min(day, ready) - started));
    auto& done = button(
        front, front.popup.fixed_footer(), "领取成品", "BrewCollect",
        [&front, brewery, recipe] { collect(front, brewery, recipe); }, Role::primary);
    if (left > 0) done.set_enabled(false);
}

static std::string stock_lines(const StationRecipe& recipe, const Supplies& there) {
    std::vector<std::string> lines;
    for (const auto& [kind, needed] : recipe.inputs.dict()) {
        const bool is_water = kind.text() == "water";
        const std::string name = is_water ? "净水" : ItemCatalog::name_of(kind);
        lines.push_back(format_text("%s %d/%d%s", name, there.stock[kind], needed, is_water ? " ml" : ""));
    }
    return joined(lines, "\n");
}

static void choose_brew(ShopFront& front, Column& page, Int brewery, const StationRecipe& chosen) {
    auto& choices = page.add<Row>(8.f);
    for (const StationRecipe& recipe : StationRecipes::of("brewery"))
        button(
            front, choices, recipe.name, "Brew_" + recipe.id,
            [&front, brewery, id = recipe.id] { BrewingPanel::open_recipe(front, brewery, id); },
            &recipe == &chosen ? Role::primary : Role::secondary)
            .set_enabled(true);

    const GameState& state = front.game.state;
    const Dict plan = Brewing::preview(state, brewery, chosen.id);
    const std::string& refusal = plan["error"];
    front.label(page, stock_lines(chosen, Production::supplies(state, brewery, chosen)), 17, "BrewStock");
    front.label(page, format_text("酿%d天 · 收获%d份", chosen.days, chosen.quantity));
    front.label(page, refusal.empty() ? "原料齐了，可以开工。" : refusal, 16, "BrewStatus");

    auto& work = front.popup.fixed_footer().add<Row>(8.f);
    auto& fill = button(front, work, "快速添加", "BrewFill",
                        [&front, brewery, id = chosen.id] { BrewingPanel::fill(front, brewery, id); });
    if (plan["reason"] != "") fill.set_enabled(false);
    auto& start = button(
        front, work, "开始酿造", "BrewStart",
        [&front, brewery, id = chosen.id] {
            if (act(front, brewery, "brew_start", id)) front.toast("这桶开始酿了，过几天来收。");
        },
        Role::primary);
    if (!refusal.empty()) start.set_enabled(false, refusal);
}

static void manage(ShopFront& front, Int brewery, const std::string& recipe) {
    ContainerManagement::Workplace page{
        .can_quick_add = BrewingPanel::can_fill(front, brewery, recipe),
        .back = [&front, brewery, recipe] { BrewingPanel::open_recipe(front, brewery, recipe); }};
    if (!front.game.state.item(brewery)["state"].has("brew_batch"))
        page.quick_add = [&front, brewery, recipe] { BrewingPanel::fill(front, brewery, recipe); };
    ContainerManagement::open_facility(front, brewery, page);
}

void BrewingPanel::open(ShopFront& front, Int brewery) { open_recipe(front, brewery, FIRST); }

void BrewingPanel::open_recipe(ShopFront& front, Int uid, const std::string& id) {
    const GameState& state = front.game.state;
    const Value brewery = state.item(uid);
    const StationRecipe* chosen = StationRecipes::find("brewery", id);
    if (brewery.is_nothing() || !chosen) return;
    Column& page = front.open_popup(ShopQuickActionsView::CARE,
                                    format_text("酿造台 · Lv.%d", FacilityUpgrade::level(brewery)));
    front.popup.tie_to(uid);
    page.add<PictureView>(ShopArt::item_texture(brewery, state.day), PICTURE).across = Fit::center();
    front.label(page, ItemIntroductions::of("brewery"));
    const Value& batch = brewery["state"]["brew_batch"];
    if (batch.is_nothing())
        choose_brew(front, page, uid, *chosen);
    else
        show_batch(front, page, uid, batch);
    FacilityButtonStyle::apply(front.button(front.popup.fixed_footer(), "管理", "DeviceManage",
                                            [&front, uid, id] { manage(front, uid, id); }));
    front.popup.refresh = [&front, uid, id, brewery, inside = state.contents(brewery["inner"]),
                           day = state.day] {
        const GameState& now = front.game.state;  // something was put in, or the night has passed
        if (now.item(uid) == brewery && now.contents(brewery["inner"]) == inside && now.day == day) return;
        if (!now.has_item(uid)) return front.close_popup();
        open_recipe(front, uid, id);
    };
}
