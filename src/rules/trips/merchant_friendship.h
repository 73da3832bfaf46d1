// Some things a merchant sells only to whom he knows: the fisherman his tackle, the arms dealer his better
// guns. The fisherman is a neighbour who comes to the counter. The arms dealer likes tobacco and drink, up to
// three presents a day; the shop's record "arms_friendship" remembers them from the first on.
//
//     Dict present = preview_gift(cycle, cigar, bag, "walk");                 // what he'd say
//     std::string refusal = explore_action(cycle, store, "merchant_gift", present);
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class DayCycle;
class GameState;

namespace MapMerchants {

Int required_score(const std::string& merchant, const std::string& kind);  // 0: he sells it to everybody
// Why he doesn't sell it to the player yet, or "".
std::string purchase_lock(const DayCycle& cycle, const std::string& merchant, const std::string& kind);

inline constexpr Int MOST_GIFTS = 3, MOST_FRIENDSHIP = 100;
Dict friendship(
    const GameState& state);  // the arms dealer's: {version, score, day, gifts: of today, revision}
std::string friendship_error(const Value& record, Int day);

Int gift_value(const Value& item);  // of one unit
bool gift_allowed(const GameState& state, Int uid, Int bag, const std::string& vehicle);
std::vector<Value> possible_gifts(const GameState& state, Int bag,
                                  const std::string& vehicle);  // dearest first
// {uid, bag, vehicle, item, relationship, day, value, gain, error}. A gift is one unit.
Dict preview_gift(const DayCycle& cycle, Int uid, Int bag, const std::string& vehicle);
std::string give(DayCycle& cycle, const Value& expected);

}  // namespace MapMerchants
