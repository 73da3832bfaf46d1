// How bookings are saved, today and in version 1. There a regular had them delivered in one piece whenever
// the shop had everything, and a neighbour's booking was a kind and a number without a list.
#include <algorithm>

#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/order_progression.h"
#include "rules/business/order_requirements.h"
#include "rules/business/small_orders.h"
#include "rules/day/checks.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/relationships.h"

namespace SmallOrders {

namespace {

// What `migrate` writes. `validation_error` takes every version from 1 up to this one.
constexpr Int VERSION = 2;

bool is_kind(const Value& value) { return ItemCatalog::get_definition(value).exists(); }
// Such a line asks for an amount of some sort of goods, not for pieces of one kind. `lines_error`
// leaves its limits to OrderRequirements.
bool has_metric(const Value& line) { return line.has("mode") || line.has("category"); }

bool has_identity(const Value& booking) {
    return booking["id"].is_text() && Relationships::is_contact(booking["contact"]) &&
           is_kind(booking["kind"]);
}

// Has to pass before the checks of dates, sums and payment, which read these fields as whole
// numbers.
bool has_numbers(const Value& booking) {
    return SnapshotChecks::are_counts(booking, {"issued", "due", "needed", "given", "paid"});
}

// No tier at all is fine. A tier that is named must be the very one that `tier_of` finds for the
// booking.
bool has_tier(const Value& booking) {
    return !booking.has("tier") || booking["tier"] == OrderProgression::tier_of(booking).id;
}

// The due day follows from the other two: in a tier of 3 days, a booking issued on day 5 must be
// due on day 8. None can be issued after today.
bool has_dates(const Value& booking, Int day) {
    return booking["issued"].is_whole(FIRST_DAY, day) &&
           booking["due"] == booking["issued"].whole() + OrderProgression::tier_of(booking).days;
}

bool is_early(const Value& booking) {
    return booking["issued"].whole() < OrderProgression::tier_of(booking).first_day;
}

// A missing focus and an empty one both pass here. `lacks_focus` then refuses the empty one for
// professional bookings, so the two belong together.
bool has_focus(const Value& booking) {
    if (!booking.has("focus") || booking["focus"] == "") return true;
    return std::ranges::any_of(OrderProgression::FOCI,
                               [&](std::string_view focus) { return booking["focus"] == focus; });
}

bool lacks_focus(const Value& booking) {
    return booking["tier"] == "professional" && booking["focus"].text().empty();
}

// Asks only whether this may be a reward. Whether the catalog has it is asked separately by both
// versions.
bool has_reward(const Value& booking) {
    const Value& reward = booking["reward"];
    return !booking.has("reward") || reward == "" || OrderProgression::is_reward(reward);
}

// What the first line says stands in the booking, too.
bool sums_up(const Value& booking, Int given) {
    // Kind and needed repeat the first line even if there are two. What counts as given is the
    // caller's choice: today the sum over all lines, in version 1 the first line's alone.
    const Value& first = booking["lines"][0];
    return booking["kind"] == first["kind"] && booking["needed"] == first["needed"] &&
           booking["given"] == given;
}

Int given_in(const Value& lines) {
    Int given = 0;
    for (const Value& line : lines.list()) given = sum(given, line["given"].whole());
    return given;
}

// The messages for a list of goods, which were others in version 1.
struct Words {
    // In the order in which `lines_error` comes to them, so the message tells how far a line got.
    const char *kind, *numbers, *range, *amount;
    // Water is counted in thousandths of a litre, so 40000 are 40 litres. Other goods are counted
    // in pieces.
    Int most_water, most_units;  // of a line without a mode
};

// Returns the first fault, or "". Kind and number types are checked before the ranges, which read
// the values as whole numbers.
std::string lines_error(const Value& lines, bool (*is_wanted)(const Value& kind), const Words& words) {
    const auto& all = lines.list();
    for (auto line = all.begin(); line != all.end(); ++line) {
        const Value &kind = (*line)["kind"], &needed = (*line)["needed"], &durability = (*line)["durability"];
        if (!line->is_dict() || !is_wanted(kind)) return words.kind;
        if (!needed.is_whole() || !(*line)["given"].is_whole() || !durability.is_whole())
            return words.numbers;
        // Looks only at the lines before this one, so of two lines with the same kind the second
        // is refused.
        const bool is_repeated =
            std::any_of(all.begin(), line, [&](const Value& other) { return other["kind"] == kind; });
        // Given may reach needed but not pass it. Durability is either 0, for no demand, or
        // exactly the one least value; nothing between is known.
        const bool is_sound = needed.whole() >= 1 && (*line)["given"].is_whole(0, needed.whole()) &&
                              (durability == 0 || durability == OrderRequirements::LEAST_WEAPON_DURABILITY);
        if (is_repeated || !is_sound) return words.range;
        if (has_metric(*line)) {
            if (std::string error = OrderRequirements::error(*line); !error.empty()) return error;
        } else if (needed.whole() > (kind == "water" ? words.most_water : words.most_units)) {
            return words.amount;
        }
    }
    return "";
}

// Today's

std::string sale_error(const Value& booking, Int day) {
    // Goods and money go together: neither may stand without the other, and both only on the due
    // day, the one day on which the visitor comes.
    const bool has_begun = booking["given"].whole() > 0, was_paid = booking["paid"].whole() > 0;
    if (has_begun != was_paid || (has_begun && booking["due"] != day)) return "预约成交记录无效。";
    const Value& basis = booking["bonus_base"];
    // The basis may be a fraction, because `BulkOrders::Delivery` adds shares of a price to it. It
    // is a part of what was paid, and the 0.001 leaves room for floating-point error.
    const bool is_number = !booking.has("bonus_base") || basis.is_whole() || basis.is_real();
    const bool is_sound = basis.number() >= 0 && basis.number() <= booking["paid"].number() + 0.001;
    return is_number && is_sound ? "" : "预约加价基数无效。";
}

std::string booking_error(const Value& booking, Int day) {
    const Value& lines = booking["lines"];
    if (!has_identity(booking)) return "预约身份无效。";
    if (!has_numbers(booking)) return "预约数量无效。";
    if (!has_tier(booking) || !has_dates(booking, day)) return "预约日期无效。";
    if (is_early(booking)) return "预约阶段日期无效。";
    // Must come before `sums_up`, which reads the first line without asking whether there is one.
    if (!lines.is_list() || lines.size() < 1 || lines.size() > 2) return "预约采购清单无效。";
    constexpr Words WORDS{
        "预约商品无效。", "预约需求无效。", "预约需求范围无效。", "预约数量超过范围。", 40000, 200};
    if (std::string error = lines_error(lines, is_kind, WORDS); !error.empty()) return error;
    if (!sums_up(booking, given_in(lines))) return "预约摘要无效。";
    if (std::string error = sale_error(booking, day); !error.empty()) return error;
    if (!has_focus(booking)) return "预约合作方向无效。";
    if (lacks_focus(booking)) return "生产采购缺少合作方向。";
    if (!has_reward(booking)) return "预约合作奖励无效。";
    // A missing or empty reward passes. One that is named must be in the catalog as well, and its
    // count, where there is one, is 0 or 1.
    const Value& reward = booking["reward"];
    const bool is_sound = !booking.has("reward_count") || booking["reward_count"].is_whole(0, 1);
    return is_sound && (reward.text().empty() || is_kind(reward)) ? "" : "预约合作奖励数量无效。";
}

// Version 1

bool was_booked(const Value& kind) {
    // The only kinds that a list could name in version 1. Today any kind in the catalog will do.
    return kind.is_text() && is_one_of(kind, {"water", "potato", "biscuit", "grain", "meal", "jerky",
                                              "crowbar", "weapon_repair_kit", "rice_wine"});
}

// From 2 to 4 pieces, or as many full litres. 3000 of water makes 3 units and passes; 3500 also
// makes 3 by whole division, and is refused only by the remainder.
bool is_plain_wish(const Value& booking) {
    const bool is_water = booking["kind"] == "water";
    const Int needed = booking["needed"].whole(), units = is_water ? needed / 1000 : needed;
    return std::ranges::find(KINDS, booking["kind"].text()) != std::end(KINDS) && units >= 2 && units <= 4 &&
           (!is_water || needed % 1000 == 0);
}

std::string old_list_error(const Value& booking) {
    const Value& lines = booking["lines"];
    const bool is_small = OrderProgression::tier_of(booking).id == "small";
    if (is_early(booking)) return "约定阶段日期无效。";
    if (!lines.is_list() || lines.size() < 1 || lines.size() > 2) return "约定物品列表无效。";
    // A small booking either has no list, and is then judged by `is_plain_wish`, or has one line
    // with a mode or category.
    if (is_small && (lines.size() != 1 || !has_metric(lines[0]))) return "熟客汇总订单无效。";
    // Tighter than today: 8 litres or 12 pieces a line. Range and amount share their message.
    constexpr Words WORDS{
        "约定候选无效。", "约定列表数量无效。", "约定列表范围无效。", "约定列表范围无效。", 8000, 12};
    if (std::string error = lines_error(lines, was_booked, WORDS); !error.empty()) return error;
    if (!sums_up(booking, lines[0]["given"].whole())) return "约定摘要无效。";
    if (!has_focus(booking)) return "约定专业无效。";
    return lacks_focus(booking) ? "专业约定缺少类别。" : "";
}

std::string old_booking_error(const Value& booking, Int day) {
    if (!has_identity(booking)) return "约定物品或熟客无效。";
    if (!has_numbers(booking)) return "约定数量无效。";
    // Here the basis was still a whole number, and never more than was paid.
    if (booking.has("bonus_base") && !booking["bonus_base"].is_whole(0, booking["paid"].whole()))
        return "约定奖励基数无效。";
    if (!has_tier(booking)) return "约定阶段无效。";
    if (!has_dates(booking, day) || booking["given"].whole() > booking["needed"].whole())
        return "约定日期或进度无效。";
    // Only a small booking may do without a list. Any other tier is sent to `old_list_error` even
    // if the list is missing, and refused there.
    const bool has_list = booking.has("lines") || OrderProgression::tier_of(booking).id != "small";
    if (!has_list && !is_plain_wish(booking)) return "熟客小单无效。";
    if (std::string error = has_list ? old_list_error(booking) : ""; !error.empty()) return error;
    if (!booking.has("reward")) return "";
    const Value& reward = booking["reward"];
    const bool is_sound = reward == "" || is_kind(reward);
    // Once there is a reward field, even an empty one, the count is required too. Today's check
    // lets it be absent.
    if (!is_sound || !booking["reward_count"].is_whole(0, 1)) return "约定奖励无效。";
    return has_reward(booking) ? "" : "合作奖励类别无效。";
}

// Gives a booking without a list the one line that it stands for, with its progress, so that
// callers needn't tell the two forms apart.
List lines_of(const Value& booking) {
    if (booking.has("lines")) return booking["lines"];
    Dict line = OrderRequirements::line(booking["kind"], booking["needed"].whole());
    line.set("given", booking["given"]);
    return List{line};
}

// What is left of it is booked anew.
Dict booked_anew(const Value& old) {
    List lines;
    const List old_lines = lines_of(old);
    for (Dict line : old_lines.list()) {
        // Of 5 wanted and 2 given, a line for 3 with nothing given remains. Filled lines are
        // dropped.
        const Int missing = OrderRequirements::missing(line);
        if (missing <= 0) continue;
        line.set("needed", missing);
        line.set("given", 0);
        lines.push(line);
    }
    Dict booking = old;
    booking.set("booking", true);
    booking.set("lines", lines);
    // Needs at least one line that is still open. `active_error` refuses a booking whose lines are
    // all filled.
    booking.set("kind", lines[0]["kind"]);
    booking.set("needed", lines[0]["needed"]);
    // Given, paid and the basis of the premium are cleared together, as `sale_error` refuses one
    // without the other. The premium then counts only what is sold from now on.
    booking.set("given", 0);
    booking.set("paid", 0);
    booking.erase("bonus_base");
    return booking;
}

// The record

std::string task_error(const Value& task, Int day) {
    // The booking's own mark decides, not the record's version, so a marked booking in an older
    // record is held to today's rules.
    return task["booking"].flag() ? booking_error(task, day) : old_booking_error(task, day);
}

std::string active_error(const Value& record, Int day) {
    const auto& active = record["active"].list();
    for (auto booking = active.begin(); booking != active.end(); ++booking) {
        if (record["version"] == VERSION && !(*booking)["booking"].flag()) return "预约记录缺少采购类型。";
        if (std::string error = task_error(*booking, day); !error.empty()) return error;
        if (booking->has("customer") && !(*booking)["customer"].is_text()) return "预约身份无效。";
        // A contact has one active booking at most, and ids are unique. Each booking is compared
        // with those before it.
        const bool is_repeated = std::any_of(active.begin(), booking, [&](const Value& other) {
            return other["contact"] == (*booking)["contact"] || other["id"] == (*booking)["id"];
        });
        // A filled booking leaves the list in `BulkOrders::settle`, and one that is overdue may
        // not stay, so either of them here means a faulty record.
        if (is_repeated || OrderRequirements::are_filled(lines_of(*booking)) ||
            (*booking)["due"].whole() < day)
            return "约定重复或已过期。";
    }
    return "";
}

std::string offer_error(const Value& record, Int day) {
    const Value& offer = record["offer"];
    // An empty offer means that none stands open.
    if (offer.empty()) return "";
    if (record["version"] == VERSION && !offer["booking"].flag()) return "预约邀请缺少采购类型。";
    if (std::string error = task_error(offer, day); !error.empty()) return error;
    // An offer was made on the record's offer day and nobody has delivered to it yet. It must name
    // its customer, while an active booking may lack the name.
    const bool is_sound = offer["issued"] == record["offer_day"] && offer["customer"].is_text() &&
                          offer["given"] == 0 && offer["paid"] == 0;
    return is_sound ? "" : "约定邀请无效。";
}

}  // namespace

std::string label(const Value& booking) {
    // Marked bookings are worded by BulkOrders; the rest below is for those of version 1.
    if (booking["booking"].flag()) return BulkOrders::caption(booking);
    std::vector<std::string> parts;
    const List lines = lines_of(booking);
    for (const Value& line : lines.list()) {
        const Int durability = line["durability"].whole();
        parts.push_back(format_text("%s %d%s", OrderRequirements::title(line), line["needed"],
                                    OrderRequirements::unit(line)) +
                        (durability > 0 ? format_text("（耐久≥%d%%）", durability) : ""));
    }
    return joined(parts, "、");
}

std::string validation_error(const Value& record, Int day) {
    const Value &active = record["active"], &offer = record["offer"];
    // The shape comes first, since everything after it walks through `active` and `offer`.
    if (!record["version"].is_whole(1, VERSION) || !active.is_list() || !offer.is_dict())
        return "约定记录无效。";
    if (std::string error = OrderProgression::extra_validation(record); !error.empty()) return error;
    // A record without a capacity of its own has the usual one.
    if (active.size() > record.get("capacity", USUAL_LIMIT)) return "约定数量超过上限。";
    if (!record["offer_day"].is_whole(0, day) || !SnapshotChecks::whole<0>(record["completed"]))
        return "约定统计无效。";
    if (std::string error = active_error(record, day); !error.empty()) return error;
    return offer_error(record, day);
}

// Does nothing to a record of today's version, so it can be called again. Active bookings are kept
// with what is still missing, while an open offer is dropped.
void migrate(GameState& state) {
    const Dict old = data(state);
    if (old["version"] == VERSION) return;
    List active;
    for (const Value& booking : old["active"].list()) active.push(booked_anew(booking));
    Edit record = edit_data(state);
    record["active"] = active;
    record["offer"] = Dict();
    record["version"] = VERSION;
}

}  // namespace SmallOrders
