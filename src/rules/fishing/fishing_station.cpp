/*
 * Decides where the player may fish and handles presents of fish to the contact CONTACT_ID.
 * `gift_quote` works out a present without changing anything, and `gift` works it out again,
 * compares it with the quote the player agreed to, and only then takes the fish and raises the
 * score. Fishing needs an outing that has arrived at a place, presents need an open visit to the
 * merchant "fisher", and `at_station` is false while a merchant visit is active, so the two don't
 * overlap.
 */
#include "rules/fishing/fishing_station.h"

#include <algorithm>
#include <cmath>

#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/fishing/flavor_copy.h"
#include "rules/items/item_values.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/trading.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/merchant_visit.h"

namespace FishingStation {

std::string title(const std::string& place) {
    if (place == "reed_shallows") return "芦苇浅湾";
    // Any other place, known or not, gets the station's title.
    return place == "sunken_bay" ? "沉船湾" : "湖湾渔站";
}

std::string description(const std::string& place) {
    if (place == "reed_shallows") return "入海口的芦苇浅水湾。浅层鱼群较多，也偶有大鱼穿过。";
    if (place == "sunken_bay") return "入海口旧沉船附近的深水湾。大鱼更常见，建议携带老韩的特制鱼竿。";
    return std::string(FlavorCopy::STATION) + "\n附近的老韩渔具铺可以买鱼竿、鱼饵和配件。";
}

// The outing must be active, on its route and not paused, with no freight trade or merchant visit
// open. The place must offer the "fishing" service and also be among those the outing knows.
bool at_station(const DayCycle& shop) {
    const Exploration& outing = shop.exploration();
    const std::string place = outing.current_place();
    if (!outing.active() || outing.record["status"] != "route" || outing.record["paused"].flag())
        return false;
    if (FreightTrade::active(shop.state) || MapMerchants::active(shop.state)) return false;
    const Exploration::Places known = outing.known_places();
    return ExplorationLocations::place(place).service == "fishing" &&
           std::ranges::find(known, place) != known.end();
}

std::string access_error(const DayCycle& shop) {
    // What keeps him from handling fish at all is reported before the place where he stands.
    if (std::string refusal = FishingInventory::ready_error(shop); !refusal.empty()) return refusal;
    return at_station(shop) ? "" : "请先通过大地图前往湖湾钓鱼点，抵达后才能钓鱼。";
}

std::string gift_access_error(const DayCycle& shop) {
    const bool is_there = MapMerchants::visit(shop.state)["merchant"] == "fisher";
    return is_there ? "" : "请先通过大地图前往老韩渔具铺。";
}

// The bag is judged before the fish, so a bag set aside refuses everything in it. Then the fish
// must be in the bags, must not be set aside itself, and must be a valid item for the current day.
static std::string fish_refusal(const DayCycle& shop, const Value& fish) {
    const Value& bag = shop.state.item(MapMerchants::visit(shop.state)["bag"].whole());
    if (bag.is_nothing() || StorageRules::is_protected(bag)) return "随身背包已留用，不能从中赠送鱼获。";
    const bool is_carried = std::ranges::any_of(FishingInventory::fish_in_bags(shop),
                                                [&](const Value& one) { return one["uid"] == fish["uid"]; });
    if (!is_carried) return "这条鱼不在本次携带的随身背包里。";
    if (StorageRules::is_protected(fish)) return "这条鱼已留用，请先取消留用。";
    return FishingInventory::item_error(fish, shop.state.day);
}

Dict gift_quote(const DayCycle& shop, Int uid) {
    constexpr double VALUE_PER_POINT = 20;
    constexpr Int MOST_POINTS = 20, MOST_FRIENDSHIP = 100;
    // A refusal before the value is known returns these zeros along with the error, so the caller
    // finds every key in either case.
    Dict quote{{"error", gift_access_error(shop)},
               {"uid", uid},
               {"value", 0.0},
               {"base_gain", 0},
               {"friendship_gain", 0},
               {"score_before", 0},
               {"score_after", 0},
               {"contact", CONTACT_ID},
               {"day", 0},
               {"item", Dict()}};
    const auto refuse = [&](const char* error) {
        quote.set("error", error);
        return quote;
    };
    const Value& fish = shop.state.item(uid);
    if (quote["error"] == "") quote.set("error", fish_refusal(shop, fish));
    if (quote["error"] != "") return quote;

    const double value = ItemValues::item_value("fresh_fish", fish["state"]);
    // Must come before the points are worked out, since a value that isn't finite has no whole
    // number to become.
    if (!std::isfinite(value) || value <= 0) return refuse("这条鱼的价值无效。");
    const Int score = shop.trading.relationships.score(CONTACT_ID);
    // Every started 20 of value earns a point, from 1 up to 20: a value of 130 gives 6.5, so 7
    // points, and 1000 gives 50, cut to 20.
    const Int worth = std::clamp<Int>(ceiled(value / VALUE_PER_POINT), 1, MOST_POINTS);
    // The score stops at 100. At 96 a fish worth 7 points gains 4, so base_gain is 7 and
    // friendship_gain 4.
    const Int gain = std::min(MOST_FRIENDSHIP - score, worth);
    quote.set("value", value);
    quote.set("day", shop.state.day);
    quote.set("item", fish);
    quote.set("score_before", score);
    quote.set("base_gain", worth);
    quote.set("friendship_gain", gain);
    quote.set("score_after", score + gain);
    // With a full score the gain is 0 and the present is refused, but the quote keeps its figures
    // beside the error.
    return gain > 0 ? quote : refuse("老韩的好感已满，这条鱼先留着吧。");
}

std::string gift(DayCycle& shop, const Value& expected) {
    const Dict quote = gift_quote(shop, expected["uid"].whole());
    if (quote["error"] != "") return quote["error"];
    // Compares every field, with the day, the score and the whole item among them. If any has
    // changed since the quote was shown, nothing is taken and he has to confirm again.
    if (quote != expected) return "鱼获或老韩的关系已变化，请重新确认赠礼。";
    shop.state.remove_item_tree(quote["uid"].whole());
    shop.trading.relationships.change_score(CONTACT_ID, quote["friendship_gain"].whole());
    return "";
}

}  // namespace FishingStation
