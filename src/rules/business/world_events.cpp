#include "rules/business/world_events.h"

#include <algorithm>

#include "base/content.h"
#include "base/outside.h"
#include "base/text.h"
#include "rules/day/checks.h"
#include "rules/items/game_state.h"
#include "rules/trade/relationships.h"

namespace WorldEvents {

namespace {

const Content::Once<std::vector<WorldEvent>> EVENTS([] {
    std::vector<WorldEvent> events;
    for (const Content::Row& row : Content::Table("world_events.tsv")) {
        events.push_back({.kind = row.text("kind"),
                          .name = row.text("name"),
                          .days = row.whole("days"),
                          .price = row.whole("price"),
                          .topic = row.text("topic"),
                          .places = row.words("places"),
                          .contacts = row.words("contacts"),
                          .effect = row.text("effect"),
                          .advice = row.text("advice")});
    }
    return events;
});

constexpr Int FIRST_DAY = 8;
constexpr Int DAYS_AHEAD = 7;  // so that a bill of the coming week knows whether it falls into a riot
constexpr Int KEPT_FOR = 14;   // days, after its end
constexpr Int NEWS_AHEAD = 3;  // days, of what is for sale
constexpr Int LEAST_GAP = 3, GAPS = 3;  // from the last day of one to the first of the next: 3, 4 or 5 days
constexpr Int MOST_EVENTS = 12, MOST_NOTICES = 12;

Dict new_calendar(Int day, bool legacy) {
    return {{"version", 1},     {"seed", Outside::chance().bits()},
            {"serial", 0},      {"next_start", legacy ? std::max(FIRST_DAY, sum(day, 3)) : FIRST_DAY},
            {"events", List()}, {"evaluated_day", 0},
            {"notices", List()}};
}

void schedule_next(Dict& calendar) {
    const Int serial = calendar["serial"].whole(), start = calendar["next_start"].whole();
    const WorldEvent& event = (*EVENTS)[static_cast<std::size_t>(serial) % EVENTS->size()];
    const Int end = start + event.days - 1;
    calendar.edit("events").push(Dict{{"id", format_text("world_%d", serial)},
                                      {"kind", event.kind},
                                      {"start", start},
                                      {"end", end},
                                      {"known", false},
                                      {"source", ""},
                                      {"paid", 0}});
    const Int gap = text_hash(format_text("event-gap:%d:%d", calendar["seed"], serial)) % GAPS;
    calendar.set("serial", serial + 1);
    calendar.set("next_start", end + LEAST_GAP + gap);
}

void forget_past(Dict& calendar, Int day) {
    List kept;
    for (const Value& event : calendar["events"].list()) {
        if (event["end"].whole() >= day - KEPT_FOR) kept.push(event);
    }
    calendar.set("events", kept);
}

void add_notice(Edit calendar, const std::string& text) {
    List notices;
    const Value& before = calendar["notices"];
    for (Int place = std::max<Int>(0, before.size() + 1 - MOST_NOTICES); place < before.size(); ++place)
        notices.push(before[place]);
    notices.push(text);
    calendar["notices"] = notices;
}

// How many days ahead a regular warns the shop.
Int warns_ahead(Int score) {
    if (score >= 40) return 2;
    return score >= Relationships::HIGH_AFFINITY ? 1 : 0;
}

std::string warning(Edit event, Int day, const Relationships& relationships) {
    const Int ahead = event["start"].whole() - day;
    const WorldEvent& facts = find(event["kind"]);
    for (const Value& contact : facts.contacts.list()) {
        if (warns_ahead(relationships.score(contact)) < ahead) continue;
        const std::string& who = Relationships::get_contact(contact).name;
        event["known"] = true;
        event["source"] = who;
        return format_text("%s留言：%s，第%d～%d天。%s", who, facts.name, event["start"], event["end"],
                           facts.advice);
    }
    return "";
}

// What there is to tell of an event, the day before which was `seen` last; or nothing.
std::string news_of(Edit event, Int day, Int seen, const Relationships& relationships) {
    const Int start = event["start"].whole(), end = event["end"].whole();
    if (seen < start && start <= day && day <= end) {
        event["known"] = true;
        event["source"] = "营地公告";
        return format_text("%s开始，第%d天结束。", name(event["kind"]), end);
    }
    if (seen > 0 && seen <= end && end < day)
        return format_text("%s已结束，临时影响已解除。", name(event["kind"]));
    return start > day && !event["known"].flag() ? warning(event, day, relationships) : "";
}

}  // namespace

const WorldEvent& find(const KeyView& kind) {
    static const WorldEvent BLANK;
    const auto found = std::ranges::find(*EVENTS, kind.text(), &WorldEvent::kind);
    return found == EVENTS->end() ? BLANK : *found;
}

const Value& data(const GameState& state) { return state.inventories["shop"]["world_events"]; }

const Value& active(const GameState& state) {
    static const Value NONE;
    const auto& events = data(state)["events"].list();
    const auto found = std::ranges::find_if(events, [day = state.day](const Value& event) {
        return event["start"].whole() <= day && day <= event["end"].whole();
    });
    return found == events.end() ? NONE : *found;
}

std::string headline(const GameState& state) {
    const Int day = state.day;
    if (const Value& event = active(state); !event.empty())
        return format_text("%s · 剩余%d天", name(event["kind"]), event["end"].whole() - day + 1);
    for (const Value& event : data(state)["events"].list()) {
        if (event["known"].flag() && event["start"].whole() > day)
            return format_text("%s · %d天后", name(event["kind"]), event["start"].whole() - day);
    }
    return std::string(CALM) + " · 查看情报";
}

void ensure(GameState& state, bool legacy) {
    if (!state.inventories.has("shop")) return;
    const Int day = state.day;
    Dict calendar = data(state).is_dict() ? Dict(data(state)) : new_calendar(day, legacy);
    forget_past(calendar, day);
    const auto reaches_far_enough = [&] {
        const Value& events = calendar["events"];
        return !events.empty() && events[events.size() - 1]["start"].whole() >= day + DAYS_AHEAD;
    };
    while (!reaches_far_enough()) schedule_next(calendar);
    forget_past(calendar, day);
    if (data(state) != calendar) state.inventories.edit("shop")["world_events"] = calendar;
}

Lines advance(GameState& state, const Relationships& relationships) {
    ensure(state);
    if (data(state).empty()) return {};
    Lines news;
    const Edit calendar = state.inventories.edit("shop")["world_events"];
    const Int seen = calendar["evaluated_day"].whole();
    for (Int place = 0; place < calendar["events"].size(); ++place) {
        std::string text = news_of(calendar["events"][place], state.day, seen, relationships);
        if (!text.empty()) news.push_back(std::move(text));
    }
    calendar["evaluated_day"] = state.day;
    for (const std::string& text : news) add_notice(calendar, text);
    return news;
}

Dict preview_intel(const GameState& state) {
    Dict quote{{"id", ""},    {"day", state.day}, {"price", 0},
               {"topic", ""}, {"start", 0},       {"error", "暂时没有新的特殊情报。"}};
    const auto& events = data(state)["events"].list();
    const auto event = std::ranges::find_if(events, [day = state.day](const Value& candidate) {
        return !candidate["known"].flag() && candidate["start"].is_whole(day + 1, day + NEWS_AHEAD);
    });
    if (event == events.end()) return quote;
    const WorldEvent& facts = find((*event)["kind"]);
    quote.set("id", (*event)["id"]);
    quote.set("price", facts.price);
    quote.set("topic", facts.topic);
    quote.set("start", (*event)["start"]);
    quote.set("error", state.cash < facts.price ? "现金不足。" : "");
    return quote;
}

bool sells_news(const Value& customer) {
    return customer["contact"] == "merchant" ||
           std::ranges::any_of(customer["offers"].list(),
                               [](const Value& offer) { return offer["kind"] == "intel"; });
}

std::string buy_intel(GameState& state, const Value& expected) {
    const Dict quote = preview_intel(state);
    if (quote != expected) return "情报已更新或已经得知，请重新查看。";
    if (!quote["error"].text().empty()) return quote["error"];
    const Edit calendar = state.inventories.edit("shop")["world_events"];
    for (Int place = 0; place < calendar["events"].size(); ++place) {
        const Edit event = calendar["events"][place];
        if (event["id"] != quote["id"]) continue;
        state.cash -= quote["price"].whole();
        event["known"] = true;
        event["source"] = "情报贩子";
        event["paid"] = quote["price"];
        add_notice(calendar, format_text("特殊情报：%s，第%d～%d天。", name(event["kind"]), event["start"],
                                         event["end"]));
        return "";
    }
    return "这条消息已失效。";
}

// Saves

static std::string event_error(const Value& event, Int after) {
    const Value &start = event["start"], &end = event["end"], &paid = event["paid"];
    const WorldEvent& facts = find(event["kind"]);
    if (!event["id"].is_text() || facts.kind.empty()) return "营地事件类型无效。";
    if (!start.is_whole() || !end.is_whole() || !paid.is_whole()) return "营地事件日期无效。";
    const bool is_on_time = start.whole() >= FIRST_DAY && start.whole() > after &&
                            difference(end.whole(), start.whole()) == facts.days - 1;
    const bool is_paid = paid == 0 || (paid == facts.price && event["known"].flag());
    const bool is_told = event["known"].is_flag() && event["source"].is_text();
    return is_on_time && is_paid && is_told ? "" : "营地事件排期无效。";
}

std::string validation_error(const Value& record, Int day) {
    const Value &events = record["events"], &notices = record["notices"];
    if (record["version"] != 1) return "营地事件版本无效。";
    if (!SnapshotChecks::are_counts(record, {"seed", "serial", "next_start", "evaluated_day"}))
        return "营地事件日历无效。";
    if (record["evaluated_day"].whole() > day || !events.is_list() || events.size() > MOST_EVENTS ||
        !notices.is_list() || notices.size() > MOST_NOTICES)
        return "营地事件记录无效。";
    Int after = 0;
    List ids;
    for (const Value& event : events.list()) {
        if (ids.contains(event["id"])) return "营地事件类型无效。";
        if (std::string error = event_error(event, after); !error.empty()) return error;
        ids.push(event["id"]);
        after = event["end"].whole();
    }
    for (Int next = 0; next < events.size(); ++next)  // those to come will be others
        if (ids.contains(format_text("world_%d", sum(record["serial"].whole(), next))))
            return "营地事件日历无效。";
    if (!events.empty() && record["next_start"].whole() <= after) return "营地事件后续排期无效。";
    const auto is_text = [](const Value& notice) { return notice.is_text(); };
    return std::ranges::all_of(notices.list(), is_text) ? "" : "营地留言格式无效。";
}

}  // namespace WorldEvents
