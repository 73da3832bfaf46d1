// Still to be built.
#include "base/outside.h"
#include "rules/items/game_state.h"
#include "rules/trade/trading.h"

void Trading::start_day(Int day) {
    // A day starts once. Asking again for the same or an earlier day leaves basket and customers
    // untouched.
    if (day <= generated_day) return;
    generated_day = day;
    price_tier = "normal";
    // Back to 0, so that lock_display doesn't take the new day for one already settled.
    display_day = 0;
    display_profile = -1;
    // One score for each profile, in the order of the places that display_profile refers to; -1
    // there means that none was drawn.
    display_scores = List{0, 0, 0};
    customer_index = 0;
    basket = Dict();
    customers = List();
    changed();
}
// The members from here on are also defined in funding.cpp, offers.cpp and display.cpp. A program
// can link only one definition of each, so this file stands in place of those, not beside them.
void Trading::limit_offers() {}
void Trading::price_weapon_offer(const Value&, Edit) const {}
void Trading::fund_new_customers() {}
void Trading::add_intelligence_offers() {}
bool Trading::has_backpack() const { return false; }

double Trading::condition_value(const Value&, double) const { return 0; }
Int Trading::reference_value(const Value&) const { return 1; }
std::string Trading::trade_category(const Value&) { return ""; }
Int Trading::sell_price(const Value&) const { return 1; }
Int Trading::customer_premium(const std::string&) const { return 0; }
std::string Trading::market_for_day(Int) { return "normal"; }
// A factor of 1 leaves any price multiplied by it unchanged.
double Trading::market_factor(const std::string&, const std::string&) { return 1; }
std::string Trading::market_description() const { return ""; }
std::string Trading::price_explanation(const Value&) const { return ""; }

void Trading::set_mode(const std::string&) {}
void Trading::clear_basket() {
    // The tier goes with the basket, so that one chosen for these goods doesn't carry over to the
    // next.
    price_tier = "normal";
    basket = Dict();
    changed();
}
std::string Trading::add_to_basket(const Value&, Int, bool) { return "今天的顾客已经离开了。"; }
void Trading::remove_one(const Value&) {}
TradeQuote Trading::quote(const std::string&, bool) const { return {"今天没有更多顾客了。"}; }
Int Trading::adjusted_total(Int base, const std::string&) const { return base; }
std::string Trading::confirm(const std::string&, Cell, const std::string&, bool) {
    return "先挑好想交易的货吧。";
}

Dict Trading::new_bargain() {
    // The roll is drawn once, when the bargain is made. CustomerSocial compares it with the
    // player's talent at each offer, so a customer who is won over stays so however often he is
    // asked.
    return {{"used", false}, {"accepted", false}, {"honored", false},
            {"mode", ""},    {"lines", List()},   {"roll", Outside::chance().whole(0, 99)},
            {"chance", 0}};
}
TradeQuote Trading::quote_for(const std::string&, const Value&, const std::string&, bool) const {
    // Whatever is asked for, the answer is the refusal that quote gives.
    return quote();
}
BargainPreview Trading::bargain_preview() const { return {"先挑好这一批货，再谈价吧。"}; }
std::string Trading::resolve_bargain() { return bargain_preview().error; }
std::string Trading::set_price_tier(const std::string&) { return ""; }

std::string Trading::install_showcase() { return "陈列架暂时无法摆放。"; }
DisplayAppeal Trading::display_preview() const { return {}; }
void Trading::lock_display() {
    // Later calls on the same day change nothing and don't report a change.
    if (display_day == state.day) return;
    display_day = state.day;
    changed();
}
std::string Trading::display_description() const { return ""; }
Int Trading::traffic_limit() const { return 1; }
void Trading::schedule_remaining_hours() {}
Int Trading::arrival_priority(const Value&, const List&) const { return 0; }
void Trading::next_customer() {}

OrderDelivery Trading::order_preview() const { return {"当前没有待交付订单。"}; }
std::string Trading::fulfill_order() { return order_preview().error; }
