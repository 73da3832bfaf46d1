// How many customers the day has room for, who of them come, and in which order.
#include "rules/business/small_orders.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/game_state.h"
#include "rules/menu/opening_supplies.h"
#include "rules/trade/buy_sign.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/sign_attraction.h"
#include "rules/trade/trading.h"

namespace {

constexpr Int LAST_MINUTE = 1320, VISIT_MINUTES = 90;

Int usual_traffic(Int day) {
    if (day == 2) return 3;
    return day < 5 ? 4 : 5;
}

Int traffic_by_reputation(Int reputation) {
    if (reputation >= 700) return 3;
    if (reputation >= 400) return 2;
    if (reputation >= 70) return 1;
    if (reputation <= -700) return -2;
    return reputation <= -300 ? -1 : 0;
}

// Each thing on show brings a customer more, two at most.
Int drawn_by(const List& shown) { return std::min<Int>(2, shown.size()); }

// As many neighbours who want just what is on show come first. Any more come after the regulars, or a
// medicine that everybody needs would keep these away.
Int priority_of_neighbour(const List& customers, const Value& client, const Persona& he, const List& shown) {
    constexpr Int AFTER_REGULARS = 45;
    const Int score = SignAttraction::score(he, shown);
    if (score < SignAttraction::SAME) return score;
    Int before = 0;
    for (const Value& other : customers.list()) {
        if (other["id"] == client["id"]) break;
        const Persona* neighbour = CustomerPersonas::find(other["contact"]);
        before += neighbour && SignAttraction::score(*neighbour, shown) >= SignAttraction::SAME;
    }
    return before < drawn_by(shown) ? score : AFTER_REGULARS;
}

// By the same one, when he was here earlier today.
Value sold_before(const List& customers, Int index) {
    if (index >= customers.size()) return {};
    for (Int place = index - 1; place >= 0; --place)
        if (customers[place]["contact"] == customers[index]["contact"]) return customers[place]["sold_today"];
    return {};
}

}  // namespace

bool Trading::is_announced(const Value& client) {
    const std::string& id = client["id"];
    return id.ends_with("_caravan") || id.ends_with("_festival");
}

bool Trading::is_drawn_by_display(const Value& client) { return client["id"].text().ends_with("_display"); }

bool Trading::would_book(const Value& client) const {
    const Dict bookings = SmallOrders::data(state);
    return bookings["offer"].has("customer") && client["id"] == bookings["offer"]["customer"];
}

// Whoever is expected comes besides those whom the day brings.
bool Trading::_is_expected(const Value& client) const {
    return FishingBond::active(client) || client["opening_visitor"].flag() ||
           client["repair_attracted"].flag() || CustomerVisits::came_as_agreed(client) ||
           is_announced(client) || client.has("bulk_order") || would_book(client);
}

Int Trading::traffic_limit() const {
    const Int cat = OpeningSupplies::cat_bonus(state);
    if (state.day == 1) return 2 + cat;
    const Int shown = drawn_by(SignAttraction::goods(state));
    const Int sign = BuySign::selected(state).empty() ? 0 : 1;
    return std::max<Int>(
        1, usual_traffic(state.day) + shown + sign + traffic_by_reputation(relationships.reputation) + cat);
}

Int Trading::arrival_priority(const Value& client, const List& shown) const {
    if (FishingBond::active(client)) return 8500;
    if (is_announced(client)) return 10000;
    if (client.has("bulk_order")) return 12000;
    if (would_book(client)) return 11500;
    if (ShopVisitorEvents::active(client)) return 9000;
    if (client["opening_visitor"].flag() || client["social"]["opening_guide"].flag()) return 11000;
    if (CustomerVisits::came_as_agreed(client)) return 10000;
    if (client.has("story_node")) return 8000;
    if (client["repair_attracted"].flag()) return 300;  // in old saves
    if (client.has("buy_sign_tag")) return 200;
    if (client["household_visit"].flag()) return 150;
    if (const Persona* persona = CustomerPersonas::find(client["contact"]))
        return priority_of_neighbour(customers, client, *persona, shown);
    return shown.empty() ? 0 : _priority_beside_goods(client);
}

// Goods on show bring neighbours who want just these. Others, who only like such things, don't take the
// places of the regulars, least of all of the one who has news, weapons and blueprints.
Int Trading::_priority_beside_goods(const Value& client) const {
    if (is_drawn_by_display(client)) return 40;
    if (client["contact"] == "merchant") return 60;
    const auto& all = customers.list();
    const auto is_he = [&](const Value& other) { return other["contact"] == client["contact"]; };
    const auto first = std::ranges::find_if(all, is_he);
    const bool comes_again = first != all.end() && (*first)["id"] != client["id"];
    return comes_again ? 35 : 50;
}

// Who comes for what he has booked sells nothing.
void Trading::_turn_to_customer() {
    if (customer().has("bulk_order")) mode = "sell";
    TutorialProgress::prepare_customer(*this);
}

// They come before everybody else.
Int Trading::latest_opening() const {
    const Int booked =
        std::ranges::count_if(customers.list(), [](const Value& client) { return client.has("bulk_order"); });
    return LAST_MINUTE - std::max<Int>(0, booked - 1) * VISIT_MINUTES;
}

void Trading::schedule_remaining_hours() {
    const Int minutes = std::max<Int>(0, LAST_MINUTE - state.minute);
    const Int visits = (minutes + VISIT_MINUTES - 1) / VISIT_MINUTES;
    const Int expected =
        std::ranges::count_if(customers.list(), [&](const Value& client) { return _is_expected(client); });

    std::vector<Value> queue = customers.list();
    if (state.day != 1 || !TutorialProgress::teaching(state)) {
        const List shown = SignAttraction::goods(state);
        std::ranges::stable_sort(queue, std::greater(),
                                 [&](const Value& client) { return arrival_priority(client, shown); });
    }
    const Int places = std::min({visits, std::ssize(queue), traffic_limit() + expected});
    queue.resize(static_cast<std::size_t>(places));
    customers = queue;
    customer_index = 0;
    _turn_to_customer();
}

void Trading::next_customer() {
    const bool leaves_something = customer()["request"]["item_uid"].whole() > 0;
    if (leaves_something || !trading_open) return;
    basket = Dict();
    price_tier = "normal";
    CustomerVisits::send_away(*this);
    if (!customer().empty()) state.minute = std::min(state.minute + VISIT_MINUTES, LAST_MINUTE);
    customer_index = std::min(customer_index + 1, customers.size());
    if (const Value sold = sold_before(customers, customer_index); !sold.empty())
        edit_customer()["sold_today"] = sold;
    _turn_to_customer();
    changed();
}
