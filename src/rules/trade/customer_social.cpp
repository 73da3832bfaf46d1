#include "rules/trade/customer_social.h"

#include <algorithm>

#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/world_events.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/items/game_state.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/relationships.h"
#include "rules/trade/story_progress.h"
#include "rules/trade/trading.h"

namespace CustomerSocial {

bool is_temper(std::string_view id) {
    return std::ranges::find(TEMPER_NAMES, id, &Temper::id) != std::end(TEMPER_NAMES);
}

Int temper_of(const Value& customer) {
    const auto* temper = std::ranges::find(TEMPER_NAMES, customer["social"]["temper"].text(), &Temper::id);
    return temper == std::end(TEMPER_NAMES) ? 0 : temper - TEMPER_NAMES;
}

Int rounds_left(const Value& customer) { return MOST_ROUNDS - customer["social"]["rounds"].whole(); }

void ensure(Edit customer, Int day, Int index) {
    if (!customer["social"].is_dict()) {
        const std::string contact = customer.get("contact", "ahe");
        const Int turn = sum(day, index);
        customer["social"] = Dict{{"faction", Relationships::faction_of(contact)},
                                  {"temper", TEMPER_NAMES[modulo(turn, std::ssize(TEMPER_NAMES))].id},
                                  {"rounds", 0},
                                  {"mode", ""},
                                  {"lines", List()},
                                  {"accepted_total", 0},
                                  {"counter", 0},
                                  {"last_line", DialogueCopy::hello(contact, turn)}};
    }
    Edit social = customer["social"];
    if (!social.has("speech")) {  // how far he had come says nothing without it
        social["speech"] = List();
        social["speech_index"] = 0;
        social["greeted"] = false;
    }
    if (!social.has("departed")) social["departed"] = false;
}

std::string validate(const Value& social) {
    const auto is_text = [](const Value& line) { return line.is_text(); };
    const auto is_cash = [](const Value& amount) { return amount.is_whole(0, INT64_MAX); };
    const auto* temper = std::ranges::find(TEMPER_NAMES, social["temper"].text(), &Temper::id);
    const auto* faction =
        std::ranges::find(Relationships::FACTIONS, social["faction"].text(), &Relationships::Faction::id);

    if (!social.is_dict()) return "顾客对话记录无效。";
    if (social.has("departed") && !social["departed"].is_flag()) return "顾客离场记录无效。";
    if (social.has("speech")) {
        const Value& speech = social["speech"];
        if (!speech.is_list() || !social["speech_index"].is_whole(0, speech.size()) ||
            !social["greeted"].is_flag())
            return "对白进度无效。";
        if (!std::ranges::all_of(speech.list(), is_text)) return "对白内容无效。";
    }
    if (faction == std::end(Relationships::FACTIONS) || temper == std::end(TEMPER_NAMES))
        return "顾客身份或性格无效。";
    if (!social["rounds"].is_whole(0, MOST_ROUNDS)) return "讲价次数无效。";
    const bool has_mode = social["mode"].is_text() && is_one_of(social["mode"], {"", "buy", "sell"});
    if (!has_mode || !social["lines"].is_list() || !social["last_line"].is_text())
        return "顾客货单记录无效。";
    return is_cash(social["accepted_total"]) && is_cash(social["counter"]) ? "" : "协商价格无效。";
}

Int wholesale_percent(const Value& customer) {
    constexpr struct {
        std::string_view contact;
        Int percent;
    } GENEROUS[] = {{"laozhou", 12}, {"linlan", 8}, {"merchant", 10}};
    for (const auto& [contact, percent] : GENEROUS) {
        if (customer["contact"] == contact) return percent;
    }
    return 5;
}

Int discount(const Value& lines, const std::string& mode, const Value& offers, const Value& customer) {
    if (mode != "buy" || lines.empty()) return 0;
    Int gross = 0;
    Dict taken;
    for (const Value& line : lines.list()) {
        gross += line["price"].whole() * line["quantity"].whole();
        taken.set(line["key"], line["quantity"]);
    }
    Int available = 0;
    for (const Value& offer : offers.list()) {
        if (offer["quantity"].whole() <= 0) continue;
        if (taken[offer["id"]] != offer["quantity"]) return 0;
        ++available;
    }
    if (available == 0 || taken.size() != available) return 0;
    const double share = 1 - static_cast<double>(wholesale_percent(customer)) / 100;
    return gross - rounded(static_cast<double>(gross) * share);
}

bool matches(const Value& customer, const std::string& mode, const Value& lines) {
    const Value& social = customer["social"];
    return social.is_dict() && social["mode"] == mode && social["lines"] == lines;
}

void invalidate(Edit customer) {
    if (!customer.has("social")) return;
    Edit social = customer["social"];
    social["accepted_total"] = 0;
    social["counter"] = 0;
    social["lines"] = List();
    social["mode"] = "";
}

const std::string& dialogue(const Value& customer) {
    static const std::string SHY = "先看看货，价钱可以商量。";
    return customer.has("social") ? customer["social"]["last_line"].text() : SHY;
}

void say(Edit customer, const std::string& text) {
    if (customer.has("social")) customer["social"]["last_line"] = text;
}

void ask(Edit customer, const std::string& text) {
    const std::string& said = dialogue(customer);
    say(customer, said.substr(0, said.find(' ')) + " " + text);
}

void begin_with(Edit customer, const std::string& text) {
    Edit social = customer["social"];
    social["last_line"] = text;
    social["speech"] = List{text};
    social["speech_index"] = 0;
    social["greeted"] = false;
}

// Who comes for something of his own says only that.
static bool is_ordinary(const Trading& trading, const Value& customer) {
    const Value& request = customer["request"];
    return !customer["tutorial_visit"].flag() && !customer["opening_visitor"].flag() &&
           !customer.has("bulk_order") && !customer.has("visit_event") && request["origin"] != "visit" &&
           request["type"] != "repair" && !trading.would_book(customer);
}

static bool has_news(const Trading& trading, const Value& customer) {
    return WorldEvents::sells_news(customer) &&
           !WorldEvents::preview_intel(trading.state)["id"].text().empty();
}

void greet(Trading& trading) {
    Edit customer = trading.edit_customer();
    List speech{dialogue(customer)};
    if (is_ordinary(trading, customer)) speech = DialogueCopy::opening(trading, customer);
    if (const List story = StoryProgress::greeting(trading, customer); !story.empty()) speech = story;
    if (const List wish = FishingBond::greeting(trading); !wish.empty()) speech = wish;
    if (!BulkOrders::active(trading).empty()) speech = List{dialogue(customer)};
    if (has_news(trading, customer))
        speech.push("还有条特殊情报，关系到你这几天的生意。要不要了解一下？点我可以打听。");
    customer["social"]["speech"] = speech;
    customer["social"]["speech_index"] = 0;
    customer["social"]["greeted"] = true;
}

void speak_up(Trading& trading) {
    if (trading.customer().empty()) return;
    Edit customer = trading.edit_customer();
    ensure(customer, trading.state.day, trading.customer_index);
    if (!customer["social"]["greeted"].flag()) return greet(trading);
    customer["social"]["speech"] = List{dialogue(customer)};
    customer["social"]["speech_index"] = 0;
}

}  // namespace CustomerSocial
