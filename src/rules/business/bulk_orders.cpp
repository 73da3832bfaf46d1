/*
 * Draws what a booking asks for and brings its owner to the counter on the day it is due. An offer
 * gets a single line with a random amount; later the regular gets a place in the day's queue, a
 * budget and the booking's id. That id ties visitor and booking together: the search for the
 * active booking, the notices of who still waits and the check of saved visitors all go by it. A
 * visitor marked as settled no longer has a booking. The last part puts the lines into words.
 */
#include "rules/business/bulk_orders.h"

#include <algorithm>
#include <vector>

#include "base/text.h"
#include "rules/business/order_progression.h"
#include "rules/business/order_requirements.h"
#include "rules/business/small_orders.h"
#include "rules/expedition/scarcity.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/relationships.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"

namespace BulkOrders {

using OrderProgression::tier_of;

// Offers

namespace {

// The first row that fits a line tells its amount. Water has no mode; "" for a category fits any.
struct Amount {
    std::string_view tier, mode, category;
    // The number drawn between least and most is multiplied by step, which keeps amounts round: 6
    // with a step of 1000 makes 6000.
    Int least, most, step;
};
// The order matters: a row with a category must stand before the row of the same tier and mode
// without one. Otherwise ammo would get the 8 to 12 of other counted goods, not its 30 to 45.
constexpr Amount AMOUNTS[] = {
    {"small", "kcal", "", 5, 7, 1000},
    {"small", "value", "", 3, 5, 100},
    {"small", "count", "ammo", 30, 45, 1},
    {"small", "count", "", 8, 12, 1},
    {"small", "", "", 6, 8, 1000},
    {"camp", "", "", 10, 14, 1000},
    {"camp", "kcal", "", 9, 14, 1000},
    {"professional", "", "", 12, 16, 1000},
    {"professional", "kcal", "", 12, 16, 1000},
    {"professional", "value", "weapon", 7, 10, 100},
    {"professional", "value", "", 5, 8, 100},
    {"professional", "count", "", 12, 18, 1},
    {"caravan", "", "", 20, 30, 1000},
    {"caravan", "kcal", "", 20, 30, 1000},
    {"caravan", "value", "", 15, 25, 100},
};

// Relies on finding a row. Whoever adds a tier, or lets a tier ask in another mode, must add a row
// for it above.
Int draw_amount(const Value& offer, const Value& line, Random& chance) {
    const auto* amount = std::ranges::find_if(AMOUNTS, [&](const Amount& each) {
        return each.tier == tier_of(offer).id && each.mode == line["mode"].text() &&
               (each.category.empty() || each.category == line["category"].text());
    });
    return chance.whole(amount->least, amount->most) * amount->step;
}

// Camps and caravans ask for what everybody needs.
Dict draw_wish(const Value& offer, Random& chance) {
    const std::string_view tier = tier_of(offer).id;
    const Dict wishes[] = {OrderRequirements::line("water"), OrderRequirements::metric("biscuit", "kcal"),
                           OrderRequirements::metric("crowbar", "value")};
    // A camp asks for water or kcal with even chances and never for value, for which it has no row
    // in AMOUNTS. Tiers other than camp and caravan keep the first line that the offer came with.
    if (tier == "camp") return wishes[chance.real() < 0.5 ? 0 : 1];
    if (tier == "caravan") return wishes[chance.whole(0, 2)];
    return offer["lines"][0];
}

}  // namespace

// Any further lines of the offer are dropped: afterwards it has exactly one.
void expand(Edit offer, Random& chance, bool is_first) {
    Dict line = draw_wish(offer, chance);
    Int needed = draw_amount(offer, line, chance);
    // The very first small booking is halved, rounded up: 9 pieces become 5, and 7000 become 3500.
    if (is_first && offer["tier"] == "small") needed = (needed + 1) / 2;
    line.set("needed", needed);
    offer["lines"] = List{line};
    // Kind and needed repeat the line, and given and paid start at 0, because the check of a saved
    // record compares them. The mark `booking` puts it under today's rules.
    offer["kind"] = line["kind"];
    offer["needed"] = needed;
    offer["given"] = 0;
    offer["paid"] = 0;
    offer["booking"] = true;
}

// Visitors

namespace {

// Everything there is that he might be given.
std::vector<Value> specimens(const GameState& state) {
    // The stock itself, with its real condition, and one plain piece of each common kind, so that
    // the budget also covers goods the shop has yet to get.
    std::vector<Value> specimens;
    for (const auto& [uid, item] : state.items().dict()) specimens.push_back(item);
    for (const ItemDefinition& each : ItemCatalog::definitions()) {
        const bool is_common = !each.catch_only && !each.has_inside() && each.category != "animal";
        if (is_common && each.kind != "water_bucket")
            specimens.push_back(Dict{{"kind", each.kind}, {"quantity", 1}, {"state", Dict()}});
    }
    return specimens;
}

// What the whole line comes to if he gets it in this form.
Int cost(const Trading& trading, const Value& visitor, const Value& line, const Value& specimen) {
    // Goods that don't match, or of which no unit is needed, cost 0 and so never raise the dearest
    // price.
    const Int units =
        OrderRequirements::matches(line, specimen) ? OrderRequirements::units_needed(line, specimen) : 0;
    if (units == 0) return 0;
    const std::string& kind = specimen["kind"];
    const Int percent = 100 + CustomerPersonas::preference_premium(visitor, kind);
    const double price = Trading::condition_value(specimen) * Scarcity::price(kind, trading.state.day) *
                         Trading::market_factor(kind, visitor["price_rules"]["market"]) *
                         trading.sales_skill(kind) * static_cast<double>(percent) / 100;
    // The price of one unit is rounded before it is multiplied, as a sale also charges a whole
    // price for each unit.
    return product(units, ItemValues::whole_price(price));
}

// Enough for the dearest goods that would do, the premium, and a fifth more.
Int budget(const Trading& trading, const Value& visitor, const Value& booking) {
    constexpr Int LEAST = 500, SPARE = 100;
    const std::vector<Value> goods = specimens(trading.state);
    Int dearest = 0;
    // For every line the dearest form counts, and the lines are added up, since he may have to pay
    // for all of them.
    for (const Value& line : booking["lines"].list()) {
        Int most = 0;
        for (const Value& specimen : goods) most = std::max(most, cost(trading, visitor, line, specimen));
        dearest = sum(dearest, most);
    }
    // If the dearest goods come to 1000 and the premium is 10 percent, 1000 * 1.1 * 1.2 makes
    // 1320, and he brings 1420. For 200 it would be 364, so the least sum of 500 holds.
    const double percent = static_cast<double>(100 + tier_of(booking).premium);
    const double needed = static_cast<double>(dearest) * percent / 100 * 1.2;
    return std::max(LEAST, sum(ceiled_loosely(needed), SPARE));
}

// The regular himself, if he would have come today and nothing else brings him. Who has been served is gone.
Int place_for(Trading& trading, const std::string& contact) {
    // Begins at the current customer. One who comes for a visit event, a story or a repair keeps
    // his own errand, and the booking gets a separate visitor.
    for (Int place = trading.customer_index; place < trading.customers.size(); ++place) {
        const Value& customer = trading.customers[place];
        if (customer["contact"] == contact && !ShopVisitorEvents::active(customer) &&
            !customer.has("story_node") && customer["request"]["type"] != "repair")
            return place;
    }
    // Has only a contact and a name so far; `receive` fills in the rest.
    trading.customers.push(Dict{{"contact", contact}, {"name", Relationships::get_contact(contact).name}});
    return trading.customers.size() - 1;
}

void receive(Trading& trading, const Value& booking) {
    const Int day = trading.state.day;
    const std::string& contact = booking["contact"];
    Edit visitor = trading.edit_customer(place_for(trading, contact));
    // A regular who is taken over may carry marks of another visit. They have to go:
    // `client_error` refuses a booking together with a visit event, and likewise with a request.
    for (const std::string_view key : {"social", "visit_event", "opening_visitor", "repair_attracted",
                                       "buy_sign_tag", "tutorial_visit", "story_node"})
        visitor.erase(key);
    visitor["id"] = format_text("%d_bulk_%s", day, contact);
    visitor["bulk_order"] = booking["id"];
    visitor["bulk_settled"] = false;
    visitor["request"] = Dict();
    visitor["demand"] = Dict();
    visitor["offers"] = List();
    visitor["bargain"] = Trading::new_bargain();
    // Must be set before the budget, which reads the market from these rules. The premium here is
    // 0, as the booking's own is added by `Delivery::finish`.
    visitor["price_rules"] =
        Dict{{"market", Trading::market_for_day(day)}, {"favorite", booking["kind"]}, {"premium", 0}};
    visitor["trade_role"] = "buyer";
    visitor["budget"] = budget(trading, visitor, booking);
    CustomerSocial::ensure(visitor, day, trading.customers.size());
    const Dict date{{"预约日期", format_text("第%d天", day)}};
    CustomerSocial::say(visitor, DialogueCopy::line("S234", visitor, date));
}

}  // namespace

// Can be called again on the same day: a booking whose id some customer already carries, served or
// not, brings nobody else.
void prepare_visits(Trading& trading) {
    const Dict record = SmallOrders::data(trading.state);
    for (const Value& booking : record["active"].list()) {
        const auto has_come = [&](const Value& customer) { return customer["bulk_order"] == booking["id"]; };
        if (booking["due"] == trading.state.day && std::ranges::none_of(trading.customers.list(), has_come))
            receive(trading, booking);
    }
}

// Id, contact and day must all agree, so a visitor from another day finds no booking even if the
// id is still in the list.
static bool is_for(const Value& booking, const Value& customer, Int day) {
    return booking["id"] == customer["bulk_order"] && booking["contact"] == customer["contact"] &&
           booking["due"] == day;
}

// Empty if he has no booking, has been settled, or nothing in the record fits him.
static Dict booking_of(const Trading& trading, const Value& customer) {
    if (!customer.has("bulk_order") || customer["bulk_settled"].flag()) return {};
    const Dict record = SmallOrders::data(trading.state);
    for (const Value& booking : record["active"].list()) {
        if (is_for(booking, customer, trading.state.day)) return booking;
    }
    return {};
}

Dict active(const Trading& trading) { return booking_of(trading, trading.customer()); }

// True if something can be sold for a line that is still open. Goods held back count too, since
// the player can still make them ready.
static bool has_any(const GameState& state, const Value& booking) {
    const List there = stock(state, booking);
    for (Int place = 0; place < there.size(); ++place)
        if (there[place].whole() > 0 && OrderRequirements::missing(booking["lines"][place]) > 0) return true;
    return !held_back(state, booking).empty();
}

// Says "" for those who have left and for those the shop has nothing for. Without a booking there
// are no lines, so `has_any` is false and the answer is "" as well.
static std::string waiting_for(const Trading& trading, const Value& customer) {
    const Dict booking = booking_of(trading, customer);
    if (customer["social"]["departed"].flag() || !has_any(trading.state, booking)) return "";
    return format_text("%s（%s）", Relationships::get_contact(booking["contact"]).name,
                       caption(booking, true));
}

std::string waiting_at_counter(const Trading& trading) { return waiting_for(trading, trading.customer()); }

// From the customer at the counter to the end of the queue; those before him have had their turn.
std::string waiting(const Trading& trading) {
    std::vector<std::string> visitors;
    for (Int place = trading.customer_index; place < trading.customers.size(); ++place)
        if (std::string visitor = waiting_for(trading, trading.customers[place]); !visitor.empty())
            visitors.push_back(std::move(visitor));
    return joined(visitors, "、");
}

// Warns only of a step across the latest opening time. If that is minute 1000 and it is 900 now,
// going on to 1000 warns and going on to 990 doesn't. Once 1000 is reached, there is nothing left
// to warn of.
std::string missed_from(const Trading& trading, Int minute) {
    const std::string visitors = waiting(trading);
    const Int latest = trading.latest_opening();
    if (visitors.empty() || trading.state.minute >= latest || minute < latest) return "";
    return visitors + "今天来取约好的货，之后就来不及都接待了。";
}

// Those already passed in the queue aren't looked at, even if they carried this booking.
bool is_expected(const Trading& trading, const Value& booking) {
    const auto& customers = trading.customers.list();
    return std::ranges::any_of(
        customers.begin() + trading.customer_index, customers.end(),
        [&](const Value& customer) { return customer["bulk_order"] == booking["id"]; });
}

// Returns "" for anyone without a booking.
std::string client_error(const Value& customer, const Value& bookings, Int day) {
    if (!customer.has("bulk_order")) return "";
    if (customer["bulk_order"].text().empty() || !customer["bulk_settled"].is_flag())
        return "采购客人标记无效。";
    // Has to come before the search, because a filled booking is no longer among the active ones.
    if (customer["bulk_settled"].flag()) return "";
    const auto& active = bookings["active"].list();
    if (std::ranges::none_of(active, [&](const Value& booking) { return is_for(booking, customer, day); }))
        return "采购客人与预约记录不一致。";
    // The counterpart of `receive`, which erases the visit event and empties the request.
    const bool is_free = !customer.has("visit_event") && customer["request"].empty();
    return is_free ? "" : "采购到访与其他来访冲突。";
}

// In words

namespace {

enum class Length { full, brief };

// Full litres are written without decimals: 2000 becomes 2, while 2500 becomes 2.50.
std::string caption_of(const Value& line, Int amount, Length length) {
    const bool is_value = line["mode"] == "value";
    if (OrderRequirements::is_water(line) && amount % 1000 == 0)
        return format_text("净水%d升", amount / 1000);
    if (OrderRequirements::is_water(line))
        return format_text("净水%.2f升", static_cast<double>(amount) / 1000);
    // In the brief form a value is simply given in yuan, and the durability is left out below.
    const std::string unit = is_value && length == Length::brief ? "元" : OrderRequirements::unit(line);
    const std::string text =
        format_text("%s%s%d%s", OrderRequirements::title(line), is_value ? "共" : "", amount, unit);
    const Int durability = length == Length::full ? line["durability"].whole() : 0;
    return durability > 0 ? text + format_text(" · 耐久≥%d%%", durability) : text;
}

std::string captions(const Value& booking, bool remaining, Length length) {
    std::vector<std::string> parts;
    for (const Value& line : booking["lines"].list()) {
        // With `remaining`, lines that are filled come to 0 and aren't mentioned, so a filled
        // booking gives "".
        const Int amount = remaining ? OrderRequirements::missing(line) : line["needed"].whole();
        if (amount > 0) parts.push_back(caption_of(line, amount, length));
    }
    return joined(parts, "、");
}

}  // namespace

std::string caption(const Value& booking, bool remaining) {
    return captions(booking, remaining, Length::full);
}
// Unlike `caption`, which tells the whole need unless asked otherwise, this one always tells what
// is still missing.
std::string short_caption(const Value& booking) { return captions(booking, true, Length::brief); }

}  // namespace BulkOrders
