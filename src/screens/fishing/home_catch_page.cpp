/*
 * Lists the catch at home and offers what can be done with it. The list is rebuilt from the game
 * state whenever that changes, with the fish still waiting to be packed ahead of those in the
 * bags. Buttons send their action to the game through _do and show its answer in the status line;
 * they don't touch the list themselves. Looking at a fish closes this page and opens the item's
 * panel instead.
 */
#include "screens/fishing/home_catch_page.h"

#include "rules/fishing/fishing_inventory.h"
#include "rules/fishing/fishing_profile.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_panels.h"
#include "screens/fishing/catch_card.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"

using namespace ShopMenuStyle;

static constexpr int LAYER = 160;  // where the lake would be

void HomeCatchPage::open(ShopFront& front) {
    auto& page = front.game.add<HomeCatchPage>(front);
    page.on_later(page.closed, [&page] { page.free(); });
    // The base class has to be named, since the static open of this class hides the inherited one.
    page.FieldModal::open();
}

HomeCatchPage::HomeCatchPage(ShopFront& front)
    : CatchPage(front.game, "鱼获管理", LAYER), _front(front), _fish(rows().add<Column>(8.f)) {
    add_way("关闭鱼获管理", "FishingMenuBack", [this] { close(); });
    on_later(thing_tapped, [this](Int uid) { _look_at(uid); });
    // A button on a card can set off this change, and the rebuild frees that card along with the
    // rest of the column.
    on_later(game.state.changed, [this] { _show_fish(); });
    _show_fish();
}

void HomeCatchPage::_show_fish() {
    _fish.free_children();
    add_line(_fish, "家中 · 鱼获处理", GOLD);
    // The record is empty when no fish is waiting, and then the list starts with the bags.
    if (const Value caught = FishingProfile::record(game.state)["pending"]; !caught.empty())
        _show_pending(caught);
    for (const Value& caught : FishingInventory::fish_in_bags(game.cycle)) _show_stored(caught);
    add_line(_fish, CatchCard::NOT_CUT, MUTED);
}

void HomeCatchPage::_show_pending(const Value& caught) {
    auto& steps = CatchCard::add(_fish, caught).add<Row>(8.f);
    // The target is asked for when the button is pressed, not when the card is built.
    add_action(steps, "收进背包", "StoreCatch", [this] { _do("fishing_pack", target(), "鱼已收进背包。"); });
    add_action(steps, "放生这条鱼", "ReleaseCatch", [this] { _ask_to_release(); });
}

void HomeCatchPage::_show_stored(const Value& caught) {
    const Int fish = caught["uid"].whole();
    auto& card = CatchCard::add(_fish, caught);
    const bool can_be_cut = CatchCard::add_food(card, caught);
    auto& steps = card.add<Row>(8.f);
    // The handlers copy the uid, because the reference to the catch ends with the loop that built
    // the card. The uid also keeps the button names apart, as in InspectFish_12.
    add_action(steps, "查看这条鱼", "InspectFish_" + std::to_string(fish), [this, fish] { _look_at(fish); });
    if (can_be_cut)
        add_action(steps, "处理这条鱼", "ProcessFish_" + std::to_string(fish),
                   [this, fish] { _do("fishing_process", fish, "鱼已处理，鱼肉按重量入库。"); });
}

void HomeCatchPage::_ask_to_release() {
    // Nothing is sent to the game until the player accepts.
    ExplorationConfirmation::ask(*this,
                                 {.name = "ConfirmRelease",
                                  .title = "放生这条鱼",
                                  .text = "放生以后，这条鱼就找不回来了。",
                                  .accept = "放生",
                                  .cancel = "再想想"},
                                 [this] { _do("fishing_release", {}, "鱼已放生。"); });
}

void HomeCatchPage::_look_at(Int uid) {
    close();
    // Still reads _front after close(), so the page must outlive that call.
    FacilityPanels::open_item(_front, uid);
}

void HomeCatchPage::_do(const std::string& action, const Value& argument, const std::string& told) {
    // An empty answer means that the action went through; otherwise the text is the reason for the
    // refusal.
    const std::string refusal = game.act(action, argument);
    set_status(refusal.empty() ? told : refusal);
}
