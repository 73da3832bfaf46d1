#include "rules/trips/freight_trade.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/survival.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_demand_limits.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/vehicles.h"

namespace FreightTrade {

static constexpr Int MOST_CALLS = 64, CALL_EVERY_DAYS = 3;
static constexpr Int PRICING_VERSION = 3, OLD_PRICING_VERSION = 2;

static constexpr Level LEVELS[] = {{"普通", "低危 · 道路安全", 1.5, 6000, 0, 2, 3, 5},
                                   {"危险", "危险 · 可能遇袭", 2.0, 18000, 30, 2, 2, 3},
                                   {"极危险", "极危险 · 必遇僵尸", 3.0, 60000, 100, 2, 2, 2}};
const Level& level_of(const Value& call) { return LEVELS[std::clamp<Int>(call["level"].whole(), 0, 2)]; }

Dict data(const GameState& state) { return state.inventories["shop"]["freight"]; }
Edit edit_data(GameState& state) { return state.inventories.edit("shop")["freight"]; }
Value trip(const GameState& state) { return state.inventories["shop"]["freight"]["trip"]; }
bool available(const GameState& state) { return FreightDelivery::has_radio(state); }
bool active(const GameState& state) { return !trip(state).empty(); }
bool is_at(const GameState& state, std::string_view status) { return trip(state)["status"] == status; }
bool is_purchase(const Value& trip) { return trip["mode"] == "purchase"; }
std::string site_of(const Value& trip) {
    return is_purchase(trip) ? FreightSuppliers::site_id(trip["supplier"])
                             : FreightDelivery::site_id(trip["demand"]["id"].whole());
}
void raise_revision(GameState& state) { edit_data(state)["revision"] += 1; }

void end_trip(GameState& state) {
    if (!active(state)) return;
    edit_data(state)["last_result"] = "已离开当前地点，携带货物保留。";
    edit_data(state)["trip"] = Dict();
    raise_revision(state);
}

void ensure(GameState& state) {
    if (!state.inventories["shop"]["freight"].is_dict()) {
        edit_data(state).assign(Dict{{"version", 1},
                                     {"revision", 0},
                                     {"next_id", 1},
                                     {"radio_day", state.day},
                                     {"journey_count", 0},
                                     {"demands", List()},
                                     {"trip", Dict()},
                                     {"condition", 100},
                                     {"last_result", ""}});
        discover(state, 0);
    }
    FreightSuppliers::ensure(state);
    if (!data(state).has("journey_count")) edit_data(state)["journey_count"] = 0;
}

// The radio.

Dict radio_preview(const GameState& state) {
    const char* error = available(state) ? "已经拥有收音机。" : state.cash < RADIO_PRICE ? "现金不足。" : "";
    return {{"day", state.day},
            {"cash", state.cash},
            {"record", Vehicles::data(state)},
            {"price", RADIO_PRICE},
            {"error", error}};
}

std::string buy_radio(GameState& state, const Value& expected) {
    const Dict quote = radio_preview(state);
    if (quote != expected) return "收音机报价已变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];
    state.cash -= RADIO_PRICE;
    Vehicles::ensure(state);
    state.inventories.edit("shop")["vehicles"]["radio_day"] = state.day;
    ensure(state);
    return "";
}

// Calls.

static Int tier_for_roll(Int roll) { return roll < 80 ? 0 : roll < 97 ? 1 : 2; }

// Calls are drawn for their day and number, in this order.
void discover(GameState& state, Int level) {
    constexpr const char* CAMPS[] = {"河畔避难所", "桥头救助站", "城北守备营", "旧站幸存者营地",
                                     "西山临时安置点"};
    static const List WANTED{List{"food", "water"}, List{"medical", "food"}, List{"weapon", "medical"},
                             List{"food", "medical", "water"}};
    const Int id = data(state)["next_id"].whole();
    Random random(text_hash(format_text("freight:%d:%d", state.day, id)));
    if (level < 0) level = tier_for_roll(random.whole(0, 99));
    const Value categories = WANTED[id == 1 ? 0 : random.whole(0, WANTED.size() - 1)];
    const Int seed = random.bits(), farther = (id - 1) % 3;
    const Level& tier = LEVELS[level];
    Dict call{{"id", id},
              {"name", CAMPS[(id - 1) % std::size(CAMPS)]},
              {"level", level},
              {"pricing_version", PRICING_VERSION},
              {"multiplier", tier.multiplier},
              {"day", state.day},
              {"expires", state.day + tier.lifetime - 1},
              {"categories", categories},
              {"seed", seed},
              {"minutes", 60 + farther * 20},
              {"fuel", 2 + farther * 2},
              {"threat", level == 0 ? 0 : random.whole(level, level + 1)}};
    FreightDemandLimits::migrate(call);
    edit_data(state)["demands"].push(call);
    edit_data(state)["next_id"] += 1;
    raise_revision(state);
}

Lines morning(GameState& state) {
    if (!available(state) || data(state).empty()) return {};
    FreightSuppliers::morning(state);
    const Value before = data(state)["demands"];
    List heard;
    for (const Value& call : before.list())
        if (call["expires"].whole() >= state.day) heard.push(call);
    edit_data(state)["demands"] = heard;
    if (state.day < data(state)["radio_day"].whole() + CALL_EVERY_DAYS || heard.size() >= MOST_CALLS) {
        // Nobody has told of the call that came with the radio.
        const bool is_unheard = data(state)["journey_count"].whole() == 0;
        return is_unheard && !heard.empty() && heard[0]["expires"] == state.day
                   ? Lines{"收音机里的求购今天到期，大地图上可查看。"}
                   : Lines();
    }
    edit_data(state)["radio_day"] = state.day;
    discover(state);
    return {"收音机收到新的求购广播，大地图上可查看。"};
}

std::string search_refusal(const DayCycle& cycle) {
    const GameState& state = cycle.state;
    if (!field_context(cycle.exploration()).obstacle.empty()) return "请先处理当前道路威胁。";
    if (data(state)["search_day"] == state.day) return "今天已经搜寻过广播，明天再试。";
    if (cycle.phase != "morning" || state.minute + SEARCH_MINUTES > DayCycle::LAST_OPENING ||
        cycle.survival().stamina < SEARCH_STAMINA)
        return "搜寻需要清晨的30分钟和8点体力。";
    return data(state)["demands"].size() >= MOST_CALLS ? "当前广播很多，等旧消息到期再搜寻。" : "";
}

std::string search_warning(const DayCycle& cycle) {
    const std::string refusal = search_refusal(cycle);
    if (!refusal.empty()) return refusal;
    const Int then = cycle.state.minute + SEARCH_MINUTES;
    const std::string late = then >= DayCycle::LAST_OPENING ? "搜完天色已晚，今天不能再开店。" : "";
    return late + BulkOrders::missed_from(cycle.trading, then);
}

std::string search_radio(DayCycle& cycle, const Value& /*nothing*/) {
    if (std::string refusal = search_refusal(cycle); !refusal.empty()) return refusal;
    cycle.state.minute += SEARCH_MINUTES;
    cycle.survival().stamina -= SEARCH_STAMINA;
    edit_data(cycle.state)["search_day"] = cycle.state.day;
    discover(cycle.state);
    return "";
}

Value demand(const GameState& state, Int id) {
    const Value calls = data(state)["demands"];
    for (const Value& call : calls.list())
        if (call["id"] == id && call["expires"].whole() >= state.day) return call;
    return Dict();
}

Int budget_left(const Value& call) {
    return std::max<Int>(0, difference(level_of(call).budget, call["budget_spent"].whole()));
}

bool demand_open(const Value& call, Int day) {
    return !call.empty() && call["expires"].whole() >= day && FreightDemandLimits::available(call) &&
           budget_left(call) > 0;
}

std::string demand_label(const Value& call) {
    const Dict limits = FreightDemandLimits::limits(call);
    std::vector<std::string> parts;
    for (const Value& category : call["categories"].list())
        parts.push_back(format_text("%s %d/%d份", FreightDemandLimits::find(category)->name,
                                    FreightDemandLimits::remaining(call, category), limits[category]));
    return joined(parts, " · ");
}

std::string multiplier_label(const Value& call) {
    const double times = call.has("multiplier") ? call["multiplier"].number() : LEVELS[0].multiplier;
    const Int whole = to_whole(times);
    return static_cast<double>(whole) == times ? format_text("%d倍", whole) : format_text("%.1f倍", times);
}

// Calls of earlier forms.
void migrate_quotes(GameState& state) {
    if (data(state).empty()) return;
    bool has_changed = false;
    const Edit calls = edit_data(state)["demands"];
    for (Int place = 0; place < calls.size(); ++place) {
        const Edit call = calls[place];
        if (!call.has("pricing_version")) {
            const Level& tier = level_of(call);
            call["pricing_version"] = OLD_PRICING_VERSION;
            call["multiplier"] = tier.multiplier;
            call["expires"] = call["day"].whole() + tier.old_lifetime - 1;
            has_changed = true;
        }
        has_changed |= FreightDemandLimits::migrate(call);
    }
    if (active(state) && !is_purchase(trip(state)))
        has_changed |= FreightDemandLimits::migrate(edit_data(state)["trip"]["demand"]);
    if (has_changed) raise_revision(state);
}

}  // namespace FreightTrade
