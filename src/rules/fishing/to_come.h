// Fishing, until there is water to fish in.
#pragma once

#include <string>

#include "base/value.h"

class GameState;
class Trading;

// The fisherman's commission.
namespace FishingBond {

inline void attach(Trading& /*trading*/) {}
inline void unlock(Trading& /*trading*/) {}
inline std::string apply(Trading& /*trading*/, const std::string& /*action*/) {
    return "zu不在柜台前，等他下次来再领取吧。";
}
// How many units a customer gives away for nothing; -1 for any other offer.
inline Int free_limit(const Value& /*shop*/, const Value& /*customer*/, const Value& /*offer*/) { return -1; }
inline std::string validation_error(const Value& /*record*/, Int /*day*/) { return ""; }

}  // namespace FishingBond

namespace FishingInventory {

inline void discard_unclaimed(GameState& /*state*/) {}
inline std::string item_error(const Value& /*item*/, Int /*day*/) { return ""; }

}  // namespace FishingInventory

namespace FishingRods {

inline std::string item_error(const Value& /*item*/) { return ""; }

}  // namespace FishingRods

namespace FishingBait {

inline std::string validation_error(const Value& /*items*/, const Value& /*inventories*/) { return ""; }

}  // namespace FishingBait

namespace FishingChum {

inline std::string validation_error(const Value& /*inventories*/) { return ""; }

}  // namespace FishingChum

namespace FishingAquarium {

inline std::string validation_error(const Value& /*items*/, const Value& /*inventories*/, bool /*legacy*/) {
    return "";
}

}  // namespace FishingAquarium
