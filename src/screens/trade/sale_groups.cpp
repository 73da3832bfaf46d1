#include "screens/trade/sale_groups.h"

#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/storage_rules.h"
#include "rules/items/water_value.h"
#include "rules/trade/trading.h"

namespace SaleGroups {

static bool has_inside(const Value& item) { return !item["inner"].text().empty(); }

// Water is water, however its vessel has noted it down.
static Dict sale_group_state(const Value& item) {
    const std::string& kind = item["kind"];
    const Value& state = item["state"];
    Dict seen = FoodQuality::stack_state(kind, state);
    if (!WaterValue::supports(kind)) return seen;
    for (KeyView noted :
         {KeyView("liquid_ml"), KeyView("water"), KeyView("water_remainder"), KeyView("dirty")})
        seen.erase(noted);
    seen.set("liquid_ml", WaterValue::volume(kind, state));
    seen.set("dirty", WaterValue::dirty(kind, state));
    return seen;
}

bool look_alike(const GameState& state, Int left, Int right) {
    const Value &one = state.item(left), &other = state.item(right);
    if (one.is_nothing() || other.is_nothing()) return false;
    if (left == right) return true;
    return one["kind"] == other["kind"] && !has_inside(one) && !has_inside(other) &&
           sale_group_state(one) == sale_group_state(other);
}

// Nobody who sells one more of his stock empties a device by that.
static bool is_in_stock(const GameState& state, Int uid) {
    return StorageRules::shop_accessible(state, uid, true);
}

bool same_sale_group(const GameState& state, Int left, Int right) {
    return look_alike(state, left, right) &&
           (left == right || (is_in_stock(state, left) && is_in_stock(state, right)));
}

std::vector<Int> sale_group_uids(const GameState& state, Int uid) {
    const Value& first = state.item(uid);
    if (first.is_nothing() || !StorageRules::sale_source_error(state, uid).empty()) return {};
    std::vector<Int> uids{uid};
    if (has_inside(first) || !is_in_stock(state, uid)) return uids;
    const Dict seen = sale_group_state(first);
    for (const auto& [key, item] : state.items().dict()) {
        const Int other = key.whole();
        if (other != uid && item["kind"] == first["kind"] && !has_inside(item) &&
            sale_group_state(item) == seen && StorageRules::sale_source_error(state, other).empty() &&
            is_in_stock(state, other))
            uids.push_back(other);
    }
    return uids;
}

// What can't be sold from where it lies is alone.
static std::vector<Int> members(const GameState& state, Int uid) {
    std::vector<Int> group = sale_group_uids(state, uid);
    return group.empty() ? std::vector<Int>{uid} : group;
}

Line line_of(const Trading& trading, Int uid) {
    const Value& first = trading.state.item(uid);
    Line line{uid, first["kind"], trading.sell_price(first), 0, 0};
    for (Int member : members(trading.state, uid)) {
        line.quantity += trading.basket[member].whole();
        line.maximum += trading.state.item(member)["quantity"].whole();
    }
    return line;
}

std::vector<Line> sell_lines(const Trading& trading) {
    if (trading.mode != "sell") return {};
    std::vector<Line> lines;
    std::vector<Int> counted;
    for (const auto& [key, units] : trading.basket.dict()) {
        const Int uid = key.whole();
        if (!trading.state.has_item(uid) || std::ranges::find(counted, uid) != counted.end()) continue;
        std::ranges::copy(members(trading.state, uid), std::back_inserter(counted));
        lines.push_back(line_of(trading, uid));
    }
    return lines;
}

enum class Place { floor, box, bag };

static Place place_of(const GameState& state, Int uid) {
    if (state.item(uid)["inventory"] == "shop") return Place::floor;
    return StorageRules::shop_accessible(state, uid) ? Place::box : Place::bag;
}

Int next_to_add(const GameState& state, const Dict& laid_out, std::vector<Int> group) {
    std::erase_if(group,
                  [&](Int uid) { return laid_out[uid].whole() >= state.item(uid)["quantity"].whole(); });
    const auto next = std::ranges::min_element(
        group, {}, [&](Int uid) { return std::pair(!laid_out.has(uid), place_of(state, uid)); });
    return next == group.end() ? 0 : *next;
}

Int next_to_take_back(const GameState& state, const Dict& laid_out, std::vector<Int> group) {
    std::erase_if(group, [&](Int uid) { return !laid_out.has(uid); });
    const auto next = std::ranges::max_element(group, {}, [&](Int uid) { return place_of(state, uid); });
    return next == group.end() ? 0 : *next;
}

std::string sale_add_error(const Trading& trading, Int uid) {
    const Int member = next_to_add(trading.state, trading.basket, sale_group_uids(trading.state, uid));
    if (member == 0) return "库存数量不足。";
    Dict filled = trading.basket;
    filled.edit()[member] += 1;
    const TradeQuote quote = trading.quote_for(trading.mode, filled, trading.price_tier);
    return quote.error == TradeQuote::OVER_BUDGET ? "" : quote.error;
}

}  // namespace SaleGroups
