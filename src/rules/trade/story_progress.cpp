#include "rules/trade/story_progress.h"

#include <algorithm>

#include "base/content.h"
#include "base/text.h"
#include "rules/business/small_orders.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/game_state.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/relationships.h"
#include "rules/trade/trading.h"

namespace StoryProgress {

namespace {

constexpr Int ASKS_AGAIN_AFTER = 3;  // days, while there is no light at the gate

struct Node {
    std::string id, contact, title;
    Int day = 0;
    List lines;
};

const Content::Once<std::vector<Node>> NODES([] {
    std::vector<Node> nodes;
    for (const Content::Row& row : Content::Table("street_story.tsv")) {
        if (row.is_empty("who")) {
            nodes.push_back({.id = row.text("node"), .title = row.text("text"), .day = row.whole("day")});
        } else {
            if (nodes.empty() || nodes.back().id != row.text("node")) row.fault("node", "has no title");
            nodes.back().contact = row.text("who");
            nodes.back().lines.push(row.text("text"));
        }
    }
    return nodes;
});

const Node* find(const Value& id) {
    const auto found = std::ranges::find_if(*NODES, [&](const Node& node) { return id == node.id; });
    return found == NODES->end() ? nullptr : &*found;
}

const Value& record_of(const GameState& state) { return state.inventories["shop"]["street_story"]; }

Edit edit_record(GameState& state) {
    Edit shop = state.inventories.edit("shop");
    if (!shop.has("street_story"))
        shop["street_story"] = Dict{{"version", 1}, {"seen", Dict()}, {"lamp_day", 0}, {"lamp_kind", ""}};
    return shop["street_story"];
}

std::string radio_node(const GameState& state) { return format_text("radio_%d", radio_stage(state)); }

}  // namespace

Int radio_stage(const GameState& state) { return state.inventories["shop"]["street_radio_stage"].whole(); }

bool ready(const GameState& state, const std::string& id) {
    const Node* node = find(id);
    if (node == nullptr || state.day < node->day) return false;
    const Value &record = record_of(state), &seen = record["seen"];
    const Int lamp_day = record["lamp_day"].whole(), told = seen[id].whole();
    if (id == "night_lamp") return lamp_day == 0 && (told == 0 || state.day >= told + ASKS_AGAIN_AFTER);
    if (told > 0) return false;
    if (id == "courier_lamp") return lamp_day > 0 && state.day > lamp_day;
    if (id == "watchman_meal") return seen.has("courier_lamp") && seen["courier_lamp"].whole() < state.day;
    return id == "caravan_arrival" ? radio_stage(state) == 3 : id == radio_node(state);
}

// Who tells it

namespace {

bool is_busy(const Trading& trading, const std::string& contact) {
    return SmallOrders::data(trading.state)["offer"]["contact"] == contact ||
           trading.relationships.visits.has(contact) ||
           !SmallOrders::for_contact(trading.state, contact).empty();
}

bool can_tell(const Value& customer) {
    const Value& request = customer["request"];
    return !customer.has("visit_event") && !customer["opening_visitor"].flag() &&
           request["origin"] != "visit" && request["type"] != "repair" &&
           !customer["social"]["greeted"].flag();
}

// His place among today's customers; he comes if he isn't there. -1 when he has something else on his mind.
Int speaker(Trading& trading, const Node& node) {
    const auto& customers = trading.customers.list();
    const auto is_he = [&](const Value& customer) { return customer["contact"] == node.contact; };
    const auto found = std::ranges::find_if(
        customers, [&](const Value& customer) { return is_he(customer) && can_tell(customer); });
    if (found != customers.end()) return found - customers.begin();
    if (std::ranges::any_of(customers, is_he)) return -1;

    const Int day = trading.state.day;
    Dict customer = CustomerPersonas::make(trading, node.contact, day);
    customer.set("id", format_text("%d_story_%s", day, node.id));
    if (OpeningProfiles::identity(trading.state) == "cook") CustomerRequests::pay_cook(customer.edit());
    trading.customers.push(customer);
    return trading.customers.size() - 1;
}

}  // namespace

void attach(Trading& trading) {
    const auto tells = [](const Value& customer) { return customer.has("story_node"); };
    if (!trading.state.inventories.has("shop") || TutorialProgress::teaching(trading.state)) return;
    if (std::ranges::any_of(trading.customers.list(), tells)) return;

    for (const Node& node : *NODES) {
        // The caravan brings its own piece.
        if (node.id == "caravan_arrival" || !ready(trading.state, node.id)) continue;
        if (is_busy(trading, node.contact)) continue;
        const Int place = speaker(trading, node);
        if (place < 0) continue;
        Edit customer = trading.edit_customer(place);
        customer["story_node"] = node.id;
        if (node.id == "night_lamp") {
            customer["request"] = Dict();
            customer["demand"]["household"] = std::max<Int>(2, customer["demand"]["household"].whole());
        }
        return;
    }
}

// At the counter

List greeting(Trading& trading, Edit customer) {
    GameState& state = trading.state;
    std::string id = customer["story_node"];
    if (id.starts_with("radio_")) {  // the radio may have got further since the morning
        id = radio_node(state);
        customer["story_node"] = id;
    }
    if (!ready(state, id)) return {};
    const Dict seen = record_of(state)["seen"];
    const auto is_today = [&](const Table::Entry& told) { return told.value == state.day; };
    if (std::ranges::any_of(seen.dict(), is_today)) return {};

    edit_record(state)["seen"].set(id, state.day);
    List lines = find(id)->lines;
    if (seen.has(id)) {  // only he whose lamp is still out asks again, in other words
        const std::vector<std::string>& again = DialogueCopy::greetings("watchman_feng", "lamp still out");
        lines.set(0, again[static_cast<std::size_t>(state.day / ASKS_AGAIN_AFTER % std::ssize(again))]);
    }
    if (id == "courier_lamp" && record_of(state)["lamp_kind"] == "candle")
        lines.set(0, DialogueCopy::line("S280", customer));
    CustomerSocial::say(customer, lines[0]);
    return lines;
}

void sold(Trading& trading, Edit customer, const Value& lines) {
    if (customer["contact"] != "watchman_feng" || customer["story_node"] != "night_lamp") return;
    if (record_of(trading.state)["lamp_day"].whole() > 0) return;
    const auto& all = lines.list();
    const auto light = std::ranges::find_if(all, [](const Value& line) {
        return is_one_of(line["kind"], {"battery", "candle"}) && line["quantity"].whole() > 0;
    });
    if (light == all.end()) return;
    Edit record = edit_record(trading.state);
    record["lamp_day"] = trading.state.day;
    record["lamp_kind"] = (*light)["kind"];
    CustomerSocial::say(customer,
                        DialogueCopy::line((*light)["kind"] == "battery" ? "S278" : "S279", customer));
}

std::string notes(const GameState& state) {
    const Value &record = record_of(state), &light = record["lamp_kind"];
    std::vector<std::string> rows;
    if (light == "battery")
        rows.push_back("冯叔买到了电池。");
    else if (light == "candle")
        rows.push_back("冯叔买了蜡烛，先应付夜班。");
    else if (record["seen"].has("night_lamp"))
        rows.push_back("冯叔在找电池，蜡烛也能先用。");
    for (const auto& [id, day] : record["seen"].dict()) {
        const Node* node = find(id);
        if (node != nullptr && node->id != "night_lamp") rows.push_back(node->title);
    }
    if (rows.empty()) return "街坊有了近况，会记在这里。";
    std::string text;
    for (const std::string& row : rows) text += (text.empty() ? "" : "\n\n") + row;
    return text;
}

// Saves

std::string validation_error(const Value& record, Int day) {
    const Value &seen = record["seen"], &lamp_day = record["lamp_day"], &lamp_kind = record["lamp_kind"];
    if (record["version"] != 1 || !seen.is_dict() || seen.size() > std::ssize(*NODES))
        return "街坊故事记录无效。";
    const bool known_light = lamp_kind.is_text() && is_one_of(lamp_kind, {"", "battery", "candle"});
    if (!lamp_day.is_whole(0, day) || !known_light) return "夜班灯记录无效。";
    if ((lamp_day == 0) != (lamp_kind == "")) return "夜班灯交付记录不一致。";
    for (const auto& [id, told] : seen.dict()) {
        const Node* node = find(id);
        if (node == nullptr || !told.is_whole(node->day, day)) return "街坊回访日期无效。";
    }
    return "";
}

std::string client_error(const Value& customer) {
    if (!customer.has("story_node")) return "";
    const Node* node = find(customer["story_node"]);
    return node != nullptr && customer["contact"] == node->contact ? "" : "故事来客无效。";
}

}  // namespace StoryProgress
