#include "screens/facilities/blueprint_pages.h"

#include <algorithm>

#include "base/text.h"
#include "rules/facilities/blueprints.h"
#include "rules/facilities/station_actions.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/dialogue_copy.h"
#include "screens/day/main.h"
#include "screens/facilities/processing_workshop.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using FacilityButtonStyle::Role;

static void act(ShopFront& front, const std::string& action, Int uid, const std::string& recipe,
                const std::string& done, const std::string& learned) {
    Main& game = front.game;
    if (!front.can_act()) return;
    const bool is_done = front.perform(
        [&] { return StationActions::blueprint_action(game.cycle, game.save_store, action, uid, recipe); });
    BlueprintPages::open(front, learned);
    if (is_done) front.toast(done);
}

void BlueprintPages::learn(ShopFront& front, Int uid) {
    const StationRecipe* plan =
        Blueprints::find(ItemCatalog::get_definition(front.game.state.item(uid)["kind"]).blueprint);
    if (plan)
        act(front, "learn", uid, "",
            format_text("已学习，%s中可以选择这张图纸。", Blueprints::station_name(*plan)), plan->id);
}

// Without a workbench, the first one is made by hand.
static void add_workbench(ShopFront& front, const std::string& learned) {
    const GameState& state = front.game.state;
    Column& footer = front.popup.fixed_footer();
    const std::vector<Value> floor = state.contents("shop");
    const auto bench =
        std::ranges::find(floor, Value("workbench"), [](const Value& item) { return item["kind"]; });
    if (bench != floor.end()) {
        auto& to_work = front.button(footer, "去工作台制造", "OpenWorkbench",
                                     [&front, uid = (*bench)["uid"].whole(), learned] {
                                         ProcessingWorkshop::open_recipe(front, uid, learned);
                                     });
        FacilityButtonStyle::apply(to_work, Role::primary);
        return;
    }
    const std::string obstacle = Blueprints::preview(state, 0, "workbench")["error"];
    front.label(footer, "搭建工作台：" + Blueprints::materials("workbench"));
    if (!obstacle.empty()) {
        front.label(footer, obstacle, 15, "WorkbenchObstacle");
        front.label(footer, "先备齐材料，下次学图纸时再来搭。", 15);  // nothing else leads here
    }
    auto& build = ShopQuickActionsView::button(
        front, footer, "搭建工作台", "BuildWorkbench",
        [&front, learned] { act(front, "craft", 0, "workbench", DialogueCopy::line("S320"), learned); },
        Role::primary);
    if (!obstacle.empty()) build.set_enabled(false, obstacle);
}

void BlueprintPages::open(ShopFront& front, const std::string& learned) {
    Column& page = front.open_popup({.width = 380, .greatest_height = 660}, "已掌握的图纸");
    const List known = Blueprints::learned(front.game.state);
    const Control* newest = nullptr;
    for (const Value& id : known.list()) {
        const StationRecipe* plan = Blueprints::find(id);
        if (!plan) continue;
        auto& entry = page.add<Column>(2.f);
        auto& name = front.label(
            entry, format_text("%s · %s %d 级", plan->name, Blueprints::station_name(*plan), plan->level));
        if (const std::string materials = Blueprints::materials(id); !materials.empty())
            front.label(entry, materials, 15);
        if (id != learned) continue;
        name.style->color = ShopMenuStyle::GOLD;
        newest = &entry;
    }
    front.label(page, "老周出售笼子、种植箱和炉灶图纸；行商出售锅炉与基础设施图纸。", 15);
    add_workbench(front, learned);
    if (newest) front.popup.scroll().reveal(*newest);
}
