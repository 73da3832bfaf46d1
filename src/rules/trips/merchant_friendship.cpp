#include "rules/trips/merchant_friendship.h"

#include <algorithm>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/items/food_quality.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/trade/trading.h"
#include "rules/trips/carried.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/vehicles.h"

namespace MapMerchants {

// What is sold to friends only.

Int required_score(const std::string& merchant, const std::string& kind) {
    static const Dict RARE_GUNS{
        {"military_pistol", 20}, {"pump_shotgun", 40}, {"riot_shield", 60}, {"military_rifle", 80}};
    constexpr Int FOR_TACKLE = 20;
    if (merchant == "fisher") return TackleStats::id_for_kind(kind).empty() ? 0 : FOR_TACKLE;
    return merchant == "arms" ? RARE_GUNS[kind].whole() : 0;
}

std::string purchase_lock(const DayCycle& cycle, const std::string& merchant, const std::string& kind) {
    const Int required = required_score(merchant, kind);
    const bool is_fisher = merchant == "fisher";
    const Int score = is_fisher ? cycle.trading.relationships.score("fisher_han")
                                : friendship(cycle.state)["score"].whole();
    if (score >= required) return "";
    return format_text("%s需要%s好感%d点。", ItemCatalog::name_of(kind), is_fisher ? "老韩" : "", required);
}

// The arms dealer's friendship.

Dict friendship(const GameState& state) {
    const Value& saved = state.inventories["shop"]["arms_friendship"];
    if (saved.empty())
        return {{"version", 1}, {"score", 0}, {"day", state.day}, {"gifts", 0}, {"revision", 0}};
    Dict today = saved;
    if (today["day"] == state.day) return today;
    today.set("day", state.day);
    today.set("gifts", 0);
    today.edit("revision") += 1;
    return today;
}

std::string friendship_error(const Value& saved, Int day) {
    if (!saved["version"].is_whole(1, 1)) return "军火商关系记录无效。";
    const bool is_sound = saved["score"].is_whole(0, MOST_FRIENDSHIP) && saved["day"].is_whole(1, day) &&
                          saved["gifts"].is_whole(0, MOST_GIFTS) && saved["revision"].is_whole(0, INT64_MAX);
    return is_sound ? "" : "军火商关系数值无效。";
}

// Presents.

Int gift_value(const Value& item) {
    return ItemValues::whole_price(ItemValues::item_value(item["kind"], item["state"]));
}

bool gift_allowed(const GameState& state, Int uid, Int bag, const std::string& vehicle) {
    const Value &item = state.item(uid), &carrier = state.item(bag);
    if (active(state)) {
        const Dict here = visit(state);
        if (here["merchant"] != "arms" || here["bag"] != bag || here["vehicle"] != vehicle) return false;
    }
    const auto is_at_hand = [&] {
        const std::vector<std::string> carried = Carried::inventories(state, bag, vehicle);
        return std::ranges::find(carried, item["inventory"].text()) != carried.end();
    };
    return Vehicles::is_option(state, vehicle) && is_trip_bag(state, bag) &&
           !Carried::is_protected(state, carrier) && is_at_hand() &&
           is_one_of(ItemCatalog::get_definition(item["kind"]).category, {"tobacco", "alcohol"}) &&
           !Carried::is_protected(state, item) && FoodQuality::usable(item);
}

std::vector<Value> possible_gifts(const GameState& state, Int bag, const std::string& vehicle) {
    std::vector<Value> gifts = Carried::goods(state, bag, vehicle);
    std::erase_if(gifts,
                  [&](const Value& item) { return !gift_allowed(state, item["uid"].whole(), bag, vehicle); });
    std::ranges::stable_sort(gifts, std::ranges::greater(), gift_value);
    return gifts;
}

static std::string gift_error(const DayCycle& cycle, const Value& quote) {
    const Value& known = quote["relationship"];
    if (!trade_refusal(cycle).empty()) return "先结束外出或柜台交易，再送礼。";
    if (known["gifts"].whole() >= MOST_GIFTS) return "今天已经收过3次礼物，明天再来吧。";
    if (known["score"].whole() >= MOST_FRIENDSHIP) return "已经很熟了，不用再送礼啦。";
    return gift_allowed(cycle.state, quote["uid"].whole(), quote["bag"].whole(), quote["vehicle"])
               ? ""
               : "军火商只收烟酒，请提前装进本次背包或载具。";
}

// 2 points for every 50 that it is worth.
static Int points_for(Int value, Int score) {
    constexpr Int STEP = 50, POINTS = 2, MOST = 20;
    const Int steps = value / STEP + (value % STEP > 0 ? 1 : 0);
    return std::min(MOST_FRIENDSHIP - score, std::min(MOST, POINTS * steps));
}

Dict preview_gift(const DayCycle& cycle, Int uid, Int bag, const std::string& vehicle) {
    const GameState& state = cycle.state;
    Dict quote{{"uid", uid},
               {"bag", bag},
               {"vehicle", vehicle},
               {"item", state.item(uid)},
               {"relationship", friendship(state)},
               {"day", state.day},
               {"value", 0},
               {"gain", 0}};
    quote.set("error", gift_error(cycle, quote));
    if (!quote["error"].text().empty()) return quote;
    const Int value = gift_value(state.item(uid));
    quote.set("value", value);
    quote.set("gain", points_for(value, quote["relationship"]["score"].whole()));
    return quote;
}

std::string give(DayCycle& cycle, const Value& expected) {
    const Dict quote = preview_gift(cycle, expected["uid"].whole(), expected["bag"].whole(),
                                    expected.get("vehicle", "walk"));
    if (quote != expected) return "礼物或好感已变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];
    GameState& state = cycle.state;
    state.use_up(quote["uid"].whole());
    Dict known = quote["relationship"];
    known.edit("gifts") += 1;
    known.edit("score") += quote["gain"];
    known.edit("revision") += 1;
    state.inventories.edit("shop")["arms_friendship"] = known;
    return "";
}

}  // namespace MapMerchants
