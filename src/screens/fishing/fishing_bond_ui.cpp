/*
 * Hands over a gift that is due from the customer at the counter, when the shop is otherwise
 * quiet. refresh() decides whether one is due; a rod not yet presented is shown in a popup first,
 * anything else is laid down directly. _is_showing and _waits keep a second attempt from starting
 * meanwhile.
 */
#include "screens/fishing/fishing_bond_ui.h"

#include "rules/fishing/fishing_bond.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/trading.h"
#include "screens/day/main.h"
#include "screens/expedition/forage_reward_popup.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_help_sheet.h"
#include "screens/trade/customer_speech.h"

void FishingBondUi::refresh() {
    const Main& game = _front.game;
    const bool quiet = game.cycle.phase == "open" && _front.can_act() && !_front.popup.visible() &&
                       !_front.speech.visible() && !_front.help_sheet.visible();
    if (!quiet || _is_showing || _waits.active()) return;
    const std::string gift = FishingBond::gift_due(game.trading), customer = game.trading.customer_id();
    if (gift.empty()) return;
    const bool is_new = gift == "rod" && !FishingBond::record(game.state)["rod_presented"].flag();
    is_new ? _show_rod(customer) : _lay_down(gift, customer);
}

void FishingBondUi::_show_rod(const std::string& customer) {
    _is_showing = true;
    auto& reward = _front.game.add<ForageRewardPopup>("fishing_rod_salvage", 1, StoryItemRules::properties());
    reward.heading().set_text("老韩拿出一根鱼竿");
    reward.hint().set_text("轻触放到柜台 · 免费购买");
    // The customer is kept as a copy, so the rod is laid down in the name of whoever was there
    // when the popup opened.
    on(reward.dismissed, [this, customer] {
        _is_showing = false;
        _lay_down("rod", customer);
    });
}

void FishingBondUi::_lay_down(const std::string& gift, const std::string& customer) {
    constexpr double RETRY_SECONDS = 5;
    Main& game = _front.game;
    const bool is_done = _front.perform(
        [&] { return CounterActions::fishing_story_action(game.cycle, game.save_store, customer, gift); });
    // While this wait is active refresh() returns early, so a failed attempt isn't repeated for
    // five seconds.
    if (!is_done) _waits = later(RETRY_SECONDS, [this] { _front.game.refresh(); });
}
