/*
 * Turns what a regular agrees to at the counter into an appointment under his contact, and a due
 * appointment into the request of today's customer. `act` picks one of four arrangements; `attach`
 * later copies what is due onto the customer and moves him to the front; `finish` and `send_away`
 * then erase or postpone it. The request carries the origin "visit" and the due day, and this pair
 * ties it to its appointment. Every new due day comes from `day_in`, which avoids the day of a
 * booked order.
 */
#include "rules/trade/customer_visits.h"

#include <algorithm>

#include "base/text.h"
#include "rules/business/small_orders.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/trading.h"

namespace CustomerVisits {

static constexpr Int DAYS_UNTIL_LATER = 3, DAYS_BETWEEN_VISITS = 4;

// The mark lives in the request itself, so whoever empties the request also ends this. Code that
// needs the answer has to ask before that.
bool came_as_agreed(const Value& customer) { return customer["request"]["origin"] == "visit"; }

static void ask_as_agreed(Edit customer, const Value& visit) {
    const Int units = visit["quantity"].whole();
    const ItemDefinition& wish = ItemCatalog::get_definition(visit["kind"]);
    customer["request"] =
        Dict{{"type", "custom"},  {"kind", wish.kind},  {"remaining", units}, {"premium", visit["premium"]},
             {"origin", "visit"}, {"due", visit["due"]}};
    // The demand of the category is raised to the agreed units, but never lowered: with 3 units
    // agreed, a demand of 1 becomes 3 and one of 5 stays. `DialogueCopy::buying_line` names the
    // smaller of request and demand, so a lower demand would hide a part of the order.
    customer["demand"][wish.category] = std::max(units, customer["demand"][wish.category].whole());
    // He must be able to pay for all of it: 3 units at a price of 7 make 21, times 1.6 is 33.6, so
    // his budget is at least 34. A larger budget is kept.
    const Int price = ceiled(static_cast<double>(wish.price * units) * 1.6);
    customer["budget"] = std::max(price, customer["budget"].whole());
    CustomerSocial::say(customer, DialogueCopy::line("S242", customer));
}

// An appointment goes to the first customer of its contact, and to no second one. It stays in
// `visits` while he is here; only the closing functions move or erase it.
void attach(Trading& trading, Int day) {
    const Dict& visits = trading.relationships.visits;
    Dict seen;
    for (const Value& customer : trading.customers.list()) {  // he has booked for today: one thing at a time
        if (customer.has("bulk_order")) seen.set(customer["contact"], true);
    }
    for (Int place = 0; place < trading.customers.size(); ++place) {
        const std::string contact = trading.customers[place]["contact"];
        if (seen.has(contact)) continue;
        seen.set(contact, true);
        // An overdue appointment counts as well, so one held back by a booked order is taken up on
        // a later day.
        if (visits.has(contact) && visits[contact]["due"].whole() <= day)
            ask_as_agreed(trading.edit_customer(place), visits[contact]);
    }
    std::vector<Value> order = trading.customers.list();
    // The partition is stable, so both those with an appointment and the rest keep their order
    // among themselves. Places in the list change here: a place remembered from before may now be
    // somebody else's.
    std::ranges::stable_partition(order, came_as_agreed);
    trading.customers = List(order);
}

// Comparing the due days makes closing a one-time act. Once the appointment has been moved, say
// from day 10 to 14, the request still says 10, and a further `finish` or `send_away` does
// nothing.
static bool is_about_visit(const Trading& trading, const Value& customer) {
    const Dict& visits = trading.relationships.visits;
    const std::string contact = customer["contact"];
    return came_as_agreed(customer) && visits.has(contact) &&
           visits[contact]["due"] == customer["request"]["due"];
}

// In so many days, or on the next one: whoever fetches what he has booked comes for nothing else.
static Int day_in(const Trading& trading, const std::string& contact, Int days) {
    const Int day = trading.state.day + days;
    // On day 10, three days on is day 13; if his small order is due on 13, he gets 14. Only that
    // one collision is looked for.
    return SmallOrders::for_contact(trading.state, contact)["due"] == day ? day + 1 : day;
}

void finish(Trading& trading, const Value& customer, bool fulfilled) {
    Relationships& relations = trading.relationships;
    const std::string contact = customer["contact"];
    // The request is still needed here, so callers must empty it afterwards, not before.
    if (!is_about_visit(trading, customer)) return;
    if (fulfilled) {
        relations.change_score(contact, 2);
        relations.change_standing(Relationships::faction_of(contact), 1);
    }
    // A regular's next visit is counted from today, not from the day that was agreed: served on
    // day 11 with an interval of 4, he is due on 15, even if he was expected on 10. An interval of
    // 0 marks a single visit, which is over now.
    const Int interval = relations.visits[contact]["interval"].whole();
    if (interval > 0)
        relations.visits.edit(contact)["due"] = day_in(trading, contact, interval);
    else
        relations.visits.erase(contact);
}

void send_away(Trading& trading) {
    const Value& customer = trading.customer();
    // With nothing remaining there is nothing to postpone: the sale has already closed the
    // appointment through `finish`.
    if (!is_about_visit(trading, customer) || customer["request"]["remaining"].whole() <= 0) return;
    const Edit visit = trading.relationships.visits.edit(customer["contact"]);
    const Int interval = visit["interval"].whole();
    // A regular waits his usual interval and a single visitor three days. The interval itself
    // isn't touched, so a single visit stays single.
    visit["due"] = day_in(trading, customer["contact"], interval > 0 ? interval : DAYS_UNTIL_LATER);
}

// The day comes from the appointment as it now stands, so the text names the new day only after
// `send_away` has moved it. It is empty for one who got everything or came without an appointment.
std::string next_visit(const Trading& trading, const Value& customer) {
    const Value& visit = trading.relationships.visits[customer["contact"]];
    if (!came_as_agreed(customer) || customer["request"]["remaining"].whole() <= 0 || visit.is_nothing())
        return "";
    return format_text("%s没拿齐约好的%s，第%d天再来。", Relationships::get_contact(customer["contact"]).name,
                       ItemCatalog::name_of(visit["kind"]), visit["due"].whole());
}

// Who comes for what was agreed brings nothing, whatever else he sells.
static void promise(Edit customer, const std::string& answer) {
    CustomerSocial::say(customer,
                        answer + (CustomerTradeRoles::sells(customer) ? "\r\n到时只买，不带货来卖。" : ""));
}

static std::string come_later(Trading& trading, Edit customer) {
    Dict& visits = trading.relationships.visits;
    const std::string contact = customer["contact"];
    const Value request = customer["request"];
    if (request["type"] != "custom" || request["remaining"].whole() <= 0) return "这位客人没有待预约的商品。";
    // A contact has one appointment at most. Who came because of it may put it off again, which
    // overwrites it; any other wish would wipe out what was agreed before.
    if (visits.has(contact) && !came_as_agreed(customer))
        return "已经与这位熟客约好了采购，请先处理已有约定。";
    const Int due = day_in(trading, contact, DAYS_UNTIL_LATER);
    // The old interval is read before the entry is replaced, so a regular who postpones remains a
    // regular. Without an earlier entry it is 0, a single visit.
    visits.set(contact, Dict{{"kind", request["kind"]},
                             {"quantity", request["remaining"]},
                             {"premium", request["premium"]},
                             {"due", due},
                             {"interval", visits[contact]["interval"].whole()}});
    // The wish has moved to the appointment. Left here as well, it could be served today and again
    // on the later day.
    customer["request"] = Dict();
    std::string answer = DialogueCopy::line("S240", customer, Dict{{"回访日期", format_text("第%d天", due)}});
    // The days differ only if `day_in` stepped over a booked order. Asked on day 10 with an order
    // due on 13, he says that he fetches it on 13 and buys this on 14.
    if (due != trading.state.day + DAYS_UNTIL_LATER)
        answer += format_text("\r\n第%d天我只取订好的货，这个第%d天来买。", due - 1, due);
    promise(customer, answer);
    return "";
}

static std::string come_regularly(Trading& trading, Edit customer) {
    Relationships& relations = trading.relationships;
    const Contact& contact = Relationships::get_contact(customer["contact"]);
    if (relations.score(contact.id) < Relationships::HIGH_AFFINITY) return "关系达到20后，可以商量固定采购。";
    if (relations.visits.has(contact.id)) return "已经有这位熟客的采购约定了。";
    // Kind, units and premium come from the contact's own definition, not from what he wants
    // today. Today's request therefore stays open, and the first regular visit is four days off.
    relations.visits.set(contact.id, Dict{{"kind", contact.regular},
                                          {"quantity", contact.units},
                                          {"premium", contact.premium},
                                          {"due", day_in(trading, contact.id, DAYS_BETWEEN_VISITS)},
                                          {"interval", DAYS_BETWEEN_VISITS}});
    const std::string line =
        DialogueCopy::line("S241", customer, Dict{{"周期", format_text("%d天", DAYS_BETWEEN_VISITS)}});
    promise(customer,
            format_text("%s\r\n%s ×%d", line, ItemCatalog::name_of(contact.regular), contact.units));
    return "";
}

static std::string take_something_else(Trading& trading, Edit customer) {
    if (customer["request"]["type"] != "custom") return "没有指定商品需求。";
    // `finish` recognises the appointment by the request, so it goes before the emptying. Given
    // up, it brings no gain in score or standing; for a wish without an appointment the call has
    // no effect.
    finish(trading, customer, false);
    customer["request"] = Dict();
    CustomerSocial::say(customer, DialogueCopy::line("S243", customer));
    return "";
}

static std::string call_off(Trading& trading, Edit customer) {
    trading.relationships.visits.erase(customer["contact"]);
    // He may be here today for something else, while the appointment lies ahead. Then that goes,
    // but today's request stays.
    if (came_as_agreed(customer)) customer["request"] = Dict();
    CustomerSocial::say(customer, DialogueCopy::line("S244", customer));
    return "";
}

// Each function returns an empty text when it is agreed, or the refusal that the player reads. All
// refusals come before the first change, so a refused arrangement leaves the customer's request
// and the appointments as they were.
static constexpr struct {
    std::string_view name;
    std::string (*agree)(Trading&, Edit);
} ACTIONS[] = {{"later", come_later},
               {"regular", come_regularly},
               {"substitute", take_something_else},
               {"cancel", call_off}};

std::string act(Trading& trading, const std::string& action) {
    if (!trading.trading_open || trading.customer().empty() ||
        trading.customer()["social"]["departed"].flag())
        return "请在营业时与当前客人商量。";
    if (!trading.basket.empty()) return "请先完成或取消预选交易。";
    const auto* chosen = std::ranges::find_if(ACTIONS, [&](const auto& one) { return one.name == action; });
    if (chosen == std::end(ACTIONS)) return "未知的回访安排。";
    Edit customer = trading.edit_customer();
    // Cancelling is open to a customer who only sells today, so that he can still drop an
    // appointment made earlier.
    if (action != "cancel" && !CustomerTradeRoles::buys(customer)) return "我今天只卖货，不安排采购。";
    if (std::string refusal = chosen->agree(trading, customer); !refusal.empty()) return refusal;
    // The request may have changed, and with it the order that was haggled over.
    CustomerSocial::invalidate(customer);
    return "";
}

std::string note(const Relationships& relations) {
    if (relations.visits.empty()) return "回访约定：暂无";
    std::string text = "回访约定";
    // The text names the four days itself, so it has to change together with DAYS_BETWEEN_VISITS.
    for (const auto& [contact, visit] : relations.visits.dict())
        text += format_text("\n%s：第%d天，%s ×%d%s", Relationships::get_contact(contact).name,
                            visit["due"].whole(), ItemCatalog::name_of(visit["kind"]),
                            visit["quantity"].whole(), visit["interval"].whole() > 0 ? "，每4天一次" : "");
    return text;
}

MorningNews news(const Relationships& relations, Int day) {
    MorningNews news;
    for (const auto& [contact, visit] : relations.visits.dict())
        if (visit["due"] == day + 1)
            news.tell(MorningNews::due,
                      format_text("%s明天来买约好的%s ×%d。", Relationships::get_contact(contact).name,
                                  ItemCatalog::name_of(visit["kind"]), visit["quantity"].whole()));
    return news;
}

static std::string visit_error(const Value& visit) {
    if (!ItemCatalog::get_definition(visit["kind"]).exists()) return "回访商品无效。";
    // The types are checked before the ranges, so that the comparisons below work on whole
    // numbers.
    for (const KeyView& key :
         {KeyView("quantity"), KeyView("premium"), KeyView("due"), KeyView("interval")}) {
        if (!visit[key].is_whole()) return "回访数值无效。";
    }
    // A record may have no other interval than 0 or the present DAYS_BETWEEN_VISITS. Changing that
    // constant makes records with the old one invalid.
    const bool is_sound = visit["quantity"].is_whole(1, 10) && visit["premium"].is_whole(0, 100) &&
                          visit["due"].whole() >= 1 &&
                          (visit["interval"] == 0 || visit["interval"] == DAYS_BETWEEN_VISITS);
    return is_sound ? "" : "回访日期或数量无效。";
}

std::string validate(const Value& visits) {
    if (!visits.is_dict() || visits.size() > std::ssize(Relationships::all_contacts()))
        return "回访约定记录无效。";
    for (const auto& [contact, visit] : visits.dict()) {
        if (!Relationships::is_contact(contact) || !visit.is_dict()) return "回访顾客无效。";
        if (std::string error = visit_error(visit); !error.empty()) return error;
    }
    return "";
}

}  // namespace CustomerVisits
