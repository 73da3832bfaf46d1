// What the visitor takes, what he pays for it, and what then becomes of his booking.
#include <algorithm>

#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/order_progression.h"
#include "rules/business/order_requirements.h"
#include "rules/business/small_orders.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/sold_goods.h"
#include "rules/trade/trading.h"

namespace BulkOrders {

using OrderRequirements::are_filled, OrderRequirements::contribution, OrderRequirements::matches,
    OrderRequirements::missing, OrderRequirements::units_needed;

namespace {

// Said when the fish is dragged to the visitor, and by `held_back` when it is why the stock falls
// short.
constexpr const char* WHOLE_FISH = "整鱼不计入，开店前剔成鱼肉才能卖。";

bool is_sound_enough(const Value& line, const Value& item) {
    // Goods that record no durability count as 100, so they meet any demand.
    return item["state"].get("durability", 100) >= line["durability"].whole();
}

bool is_whole_fish(const Value& item) { return item["kind"] == "fresh_fish"; }

// Wherever it lies.
bool counts_for(const Value& line, const Value& item) {
    return matches(line, item) && is_sound_enough(line, item) && !SoldGoods::is_empty_vessel(item) &&
           !is_whole_fish(item) && FoodQuality::usable(item) && item["inner"].text().empty();
}

// It counts for the line, and the shop can part with it as it lies there.
bool eligible(const GameState& state, const Value& line, const Value& item) {
    // `stock`, `drag_selection` and `Delivery::add` all ask this, so that what is counted, offered
    // and sold agrees.
    const Int uid = item["uid"].whole();
    return counts_for(line, item) && StorageRules::shop_accessible(state, uid, true) &&
           SoldGoods::place_error(state, uid).empty();
}

// For goods that match the line but aren't eligible. Faults of the goods come first; the last two
// answers cover all other reasons, such as the place where they lie.
std::string refusal_of(const Value& line, const Value& item, const Value& customer) {
    if (!is_sound_enough(line, item))
        return DialogueCopy::line("S237", customer) + format_text(" · 耐久≥%d%%", line["durability"]);
    if (SoldGoods::is_empty_vessel(item)) return "容器里没有净水，装水后再来。";
    if (is_whole_fish(item)) return WHOLE_FISH;
    return line["category"] == "weapon" ? "武器要耐久≥80%，请先取消留用。"
                                        : "请给我店里未留用、已经备好的货物。";
}

}  // namespace

// One number for each line, in the order of the lines; callers match the two by place. It is in
// the line's own measure: 3 pieces that contribute 400 each make 1200.
List stock(const GameState& state, const Value& booking) {
    List stock;
    for (const Value& line : booking["lines"].list()) {
        Int there = 0;
        for (const auto& [uid, item] : state.items().dict()) {
            if (eligible(state, line, item))
                there = sum(there, product(contribution(line, item), item["quantity"].whole()));
        }
        stock.push(there);
    }
    return stock;
}

// Tells why the stock falls short although the goods are there, or "" if there is nothing to tell.
// Lines with enough in stock are passed over.
std::string held_back(const GameState& state, const Value& booking) {
    const List there = stock(state, booking);
    std::string reason;
    for (Int place = 0; place < there.size(); ++place) {
        const Value& line = booking["lines"][place];
        if (there[place].whole() >= missing(line)) continue;
        for (const auto& [uid, item] : state.items().dict()) {
            // `counts_for` refuses a whole fish, so it is let through here by itself to get its
            // own message.
            const bool is_uncut = is_whole_fish(item) && matches(line, item);
            if (!is_uncut && !counts_for(line, item)) continue;
            const std::string refusal = SoldGoods::place_error(state, uid.whole());
            // Only goods on show or kept are spoken of, which the player can take back. Other
            // refusals are passed over.
            const bool is_withheld = is_one_of(refusal, {StorageRules::ON_SHOW, StorageRules::KEPT});
            if (is_withheld && !is_uncut) return "留用和招牌上的货不计入，取回才能卖。";
            // Only remembered, since a later item may be withheld, and that message goes first.
            if (is_uncut && (is_withheld || refusal.empty())) reason = WHOLE_FISH;
        }
    }
    return reason;
}

// The answer holds either a refusal or an empty text and the number of units to lay down.
Selection drag_selection(const Trading& trading, Int uid) {
    const Value &customer = trading.customer(), &item = trading.state.item(uid);
    const Dict booking = active(trading);
    if (booking.empty()) return {DialogueCopy::line("S064", customer)};
    if (item.is_nothing()) return {"这件货物已经挪走了，再拖一次吧。"};
    const auto& lines = booking["lines"].list();
    const auto line = std::ranges::find_if(lines, [&](const Value& each) { return matches(each, item); });
    if (line == lines.end())
        return {DialogueCopy::line("S236", customer) + "\r\n" + OrderRequirements::title(lines.front())};
    if (missing(*line) <= 0) return {DialogueCopy::line("S064", customer)};
    if (!eligible(trading.state, *line, item)) return {refusal_of(*line, item, customer)};
    // From a stack of 10, when 4 units would fill the line, 4 are taken.
    const Int units = units_needed(*line, item);
    if (units == 0) return {"这件不能算进我要的货里。"};
    return {"", std::min(item["quantity"].whole(), units)};
}

// The sale

namespace {

// What a sale leads to, stack by stack, until something is wrong with it.
class Delivery {
public:
    // Changes gather in the booking held here and in the quote. The trading is const, so nothing
    // is sold until `settle`.
    Delivery(const Trading& trading, const Dict& booking, TradeQuote& quote)
        : _trading(trading), _booking(booking), _quote(quote) {}

    std::string add(Int uid, Int units);  // a refusal, or ""
    void finish();

private:
    const Trading& _trading;
    Dict _booking;
    TradeQuote& _quote;
    // Must be declared after `_booking`, from which it is initialized. It starts with what earlier
    // sales have left there.
    double _basis = _booking["bonus_base"].number();  // of the premium: what was paid for what he asked for
};

std::string Delivery::add(Int uid, Int units) {
    const Value& item = _trading.state.item(uid);
    const List lines = _booking["lines"];
    const auto& all = lines.list();
    const auto found =
        std::ranges::find_if(all, [&](const Value& line) { return eligible(_trading.state, line, item); });
    if (found == all.end() || units < 1 || units > item["quantity"].whole())
        return "请选约好的商品，留用的货物不会出售。";
    const Value& line = *found;
    // The lines are read anew on every call and hold what was credited before, so several stacks
    // together can't exceed the need either.
    if (units > units_needed(line, item)) return "数量已够这次采购，少放一些吧。";

    const Int unit = contribution(line, item), price = _trading.sell_price(item);
    // The last piece may be more than is missing. With 500 missing, 2 units of 400 credit only
    // 500. At a price of 10 he pays 20, but the basis of the premium grows by 12.5, for the 1.25
    // units that he asked for.
    const Int credited = std::min(missing(line), product(unit, units));
    _booking.edit("lines")[found - all.begin()]["given"] += credited;
    _booking.edit("given") += credited;
    _basis += static_cast<double>(price) * static_cast<double>(credited) / static_cast<double>(unit);
    _quote.lines.push(Dict{{"key", uid}, {"kind", item["kind"]}, {"quantity", units}, {"price", price}});
    _quote.base_total = sum(_quote.base_total, product(price, units));
    return "";
}

// The premium is due once, when all lines are filled, and then for earlier sales too. With a basis
// of 200 from before, 100 sold now and a premium of 10 percent, he pays 100 + 30.
void Delivery::finish() {
    const auto premium = static_cast<double>(OrderProgression::tier_of(_booking).premium);
    const bool earns_it = !_quote.lines.empty() && are_filled(_booking["lines"]);
    // Divided last: 90 * 0.35 is a little less than the half that is rounded up.
    _quote.total = sum(_quote.base_total, earns_it ? rounded(_basis * premium / 100) : 0);
    _booking.set("paid", sum(_booking["paid"].whole(), _quote.total));
    _booking.set("bonus_base", _basis);
    _quote.booking = _booking;
}

}  // namespace

TradeQuote quote(const Trading& trading, const std::string& direction, const Value& goods,
                 const std::string& tier) {
    const Dict booking = active(trading);
    if (booking.empty()) return {"这次预约采购已经结束。"};
    if (direction != "sell" || tier != "normal") return {"把需要的商品直接拖给我就行。"};
    TradeQuote quote;
    Delivery delivery(trading, booking, quote);
    // The first refusal ends it, and the quote begun so far is thrown away.
    for (const auto& [uid, units] : goods.dict()) {
        if (std::string refusal = delivery.add(uid.whole(), units.whole()); !refusal.empty())
            return {refusal};
    }
    delivery.finish();
    // Here the quote keeps its lines and total beside the error.
    if (quote.total > trading.customer()["budget"].whole())
        quote.error = "这批货超出他带来的现金，少放一些吧。";
    return quote;
}

void settle(Trading& trading, const TradeQuote& quote) {
    const Value& booking = quote.booking;
    // A quote without a booking, such as a refused one, changes nothing.
    if (booking.empty()) return;
    const bool complete = are_filled(booking["lines"]);
    List waiting;
    const Dict record = SmallOrders::data(trading.state);
    // The list is built again in its old order: the booking just served is replaced while it is
    // open and left out once it is filled.
    for (const Value& each : record["active"].list()) {
        if (each["id"] != booking["id"])
            waiting.push(each);
        else if (!complete)
            waiting.push(booking);
    }
    SmallOrders::edit_data(trading.state)["active"] = waiting;
    const Edit customer = trading.edit_customer();
    CustomerSocial::say(customer, DialogueCopy::line(complete ? "S239" : "S235", customer));
    if (!complete) return;

    // The thanks are added to what he says already, so the line above has to be spoken first.
    if (const std::string reward = OrderProgression::finish(trading.state, booking); !reward.empty())
        CustomerSocial::say(customer,
                            format_text("%s\r\n谢礼是%s，到指南「采购预约」里领。",
                                        CustomerSocial::dialogue(customer), ItemCatalog::name_of(reward)));
    SmallOrders::edit_data(trading.state)["completed"] += 1;
    trading.relationships.change_score(booking["contact"], 2);
    trading.relationships.change_reputation(1);
    // From here on `booking_of` finds nothing for him, and `client_error` no longer looks for his
    // booking, which has left the list.
    customer["bulk_settled"] = true;
    customer["demand"] = Dict();
}

}  // namespace BulkOrders
