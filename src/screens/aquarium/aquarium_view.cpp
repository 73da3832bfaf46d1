/*
 * Shows the tank in a window on the page and, in a second modal, lists of the fish inside and of
 * those that could go in. The view owns one AquariumTank, and the small window and the closer
 * viewer share its world. The buttons in the lists hand an action to the game; when the game's
 * state changes, _follow_world() asks about the tank again and either rebuilds fish and lists or
 * closes the view.
 */
#include "screens/aquarium/aquarium_view.h"

#include "base/text.h"
#include "engine/label.h"
#include "engine/world_view.h"
#include "rules/fishing/fish_stats.h"
#include "rules/fishing/fishing_aquarium.h"
#include "rules/items/living_resources.h"
#include "screens/aquarium/aquarium_fish_viewer.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/thing_tile.h"
#include "screens/kit/touch_action_button.h"
#include "screens/shop/shop_front.h"

using namespace ShopMenuStyle;

namespace {

// As wide as the page.
class TankWindow : public WorldView {
public:
    explicit TankWindow(std::shared_ptr<World> tank) : WorldView(std::move(tank), "AquariumTank") {
        camera().width = 7.2f;
        AquariumView::look_into(camera(), 0);
    }

protected:
    float content_height(float width) const override { return width / 1.64f; }
};

}  // namespace

void AquariumView::open(ShopFront& front, Int tank) {
    Main& game = front.game;
    // The tank is asked about when the game lets the player act; otherwise the game's own obstacle
    // is told.
    const std::string refusal = game.can_act() ? FishingAquarium::error(game.cycle, tank) : game.obstacle();
    if (!refusal.empty()) return front.toast(refusal);
    auto& view = game.add<AquariumView>(front, tank);
    view.on_later(view.closed, [&view] { view.free(); });
    // Named in full because the static open() of this class hides the one it inherits.
    view.FieldModal::open();
}

void AquariumView::look_into(Camera& camera, float x) {
    // Eye and target share x, so the view slides along the glass instead of turning. From 1 down
    // to -0.08 over a distance of 8, it looks down by about 8 degrees.
    camera.at = {x, 1, 8};
    camera.look_at({x, -0.08f, 0});
}

AquariumView::AquariumView(ShopFront& front, Int tank)
    : FieldModal({.name = "HomeAquariumView", .close_name = "CloseAquarium", .layer = LAYER}),
      _front(front),
      _game(front.game),
      _uid(tank) {
    processing = true;
    auto& window = content().add<TankWindow>(_tank.world());
    auto& closer = window.add<TouchActionButton>("＋", "WatchFish");
    action(closer);
    closer.tooltip = "放大观看鱼";
    // 48 by 48 in the lower right corner, 8 from both edges.
    closer.stretch({1, 1, 1, 1}, {-56, -56, -8, -8});
    closer.on_later(closer.pressed, [this] { _watch_closely(); });
    add_action(content(), "管理", "ManageAquarium", [this] { _manage(); }, true);

    _keeping = &add<FieldModal>(FieldModal::Shape{
        .name = "AquariumManagement", .title = "鱼缸管理", .close_name = "CloseManagement", .layer = LAYER});
    _list = &_keeping->content().add<SmoothScroll>("AquariumList");
    _list->set_growing(true);
    // Fills _list, so it comes after the management modal is built.
    _refresh();
    on_later(_game.state.changed, [this] { _follow_world(); });
}

void AquariumView::_follow_world() {
    const std::string obstacle = FishingAquarium::error(_game.cycle, _uid);
    if (obstacle.empty()) return _refresh();
    _front.toast(obstacle);
    close();
}

void AquariumView::process(double seconds) {
    // Asks about this view, not the small window, so the fish swim on while the closer viewer has
    // that window hidden.
    if (on_screen()) _tank.advance(seconds);
}

void AquariumView::_refresh() {
    const std::vector<Value> residents = FishingAquarium::residents(_game.state, _uid);
    const bool has_room = std::ssize(residents) < FishingAquarium::CAPACITY;
    set_title(format_text("家用鱼缸 · %d / %d", std::ssize(residents), FishingAquarium::CAPACITY));
    _tank.settle(residents);

    // The rows are made anew, since one fish more or less can change has_room for the whole list.
    _list->free_children();
    auto& list = _list->add<Column>(8.f);
    add_line(list, "缸里的鱼", GOLD);
    if (residents.empty()) add_line(list, "暂无鱼", MUTED);
    for (const Value& fish : residents) _add_fish(list, fish, true, has_room);
    add_line(list, "店内、背包与载具鱼获", GOLD);
    const std::vector<Value> others = FishingAquarium::available(_game.state);
    if (others.empty()) add_line(list, "暂无可放入的鱼", MUTED);
    for (const Value& fish : others) _add_fish(list, fish, false, has_room);
}

void AquariumView::_add_fish(Control& list, const Value& fish, bool is_inside, bool has_room) {
    const Value& state = fish["state"];
    const Int uid = fish["uid"].whole();
    auto& row = card(list, 8).add<Row>(8.f);
    ThingTile::cell(row, ShopArt::texture(ShopArt::item_kind(fish)), {62, 44}).down = Fit::center();
    auto& facts = row.add<Column>(2.f);
    facts.fill_row();
    add_line(facts, LivingResources::display_name(fish)).wrap(1);
    const std::string tags = joined(FishStats::tags(state), " · ");
    add_line(facts, format_text("%.1f cm · %s", state["length_cm"].number(), tags), MUTED).wrap(1);
    // The button keeps the uid and not the fish, which belongs to a list that is gone when
    // _refresh() returns.
    auto& button = add_action(
        row, is_inside ? "取回" : "放入", (is_inside ? "TakeOut_" : "PutIn_") + std::to_string(uid),
        [this, uid, is_inside] { _transfer(uid, is_inside); }, !is_inside);
    button.across = {};
    button.set_least_size({68, 44});
    // Taking out works in a full tank too; putting in needs room.
    button.set_enabled(is_inside || has_room, FishingAquarium::FULL);
}

void AquariumView::_transfer(Int fish, bool is_inside) {
    const char* action = is_inside ? "aquarium_take" : "aquarium_put";
    // A change of state comes back through _follow_world(), so no list is touched here.
    const std::string refusal = _game.act(action, Dict{{"tank", _uid}, {"fish", fish}});
    _keeping->set_status(refusal);
}

void AquariumView::_manage() {
    _keeping->set_status(" ");  // keeps its room
    _keeping->open();
}

void AquariumView::_watch_closely() {
    // A second tap while the viewer is there must not add another one over it.
    if (find<AquariumFishViewer>("AquariumFishViewer")) return;
    auto& viewer = add<AquariumFishViewer>(_tank.world());
    auto& small = *find_below<WorldView>("AquariumTank");
    small.set_visible(false);  // one picture of the tank is enough
    viewer.on_later(viewer.closed, [&viewer, &small] {
        viewer.free();
        small.set_visible(true);
    });
}
