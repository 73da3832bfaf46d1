// Fishing, until there is water to fish in.
#pragma once

#include <string>

#include "base/value.h"

class GameState;
class Trading;

// The fisherman's commission.
namespace FishingBond {

inline constexpr const char* ROD_OFFER = "fishing_bond_rod";
inline constexpr const char* THANKS =
    "就是这条！鱼钱你收好。芦苇浅湾和沉船湾的路都标好了。鱼篓也加固到60公斤，那里的大鱼劲头足。"
    "答应你的特制鱼竿也放柜台上，免费的。";

inline void attach(Trading& /*trading*/) {}
inline bool active(const Value& /*customer*/) { return false; }
inline Dict record(const GameState& /*state*/) { return {}; }
inline bool accepts_fish(const Value& /*record*/, const Value& /*item*/) { return false; }
inline std::string target_name(const Value& /*record*/) { return ""; }
inline std::string purchase_error(const Trading& /*trading*/, const Value& /*offer*/, Int /*count*/) {
    return "";
}
inline void sold(Trading& /*trading*/, Edit /*customer*/, const Value& /*item*/) {}
inline void purchased(Trading& /*trading*/, const Value& /*lines*/) {}
inline void unlock(Trading& /*trading*/) {}
inline std::string apply(Trading& /*trading*/, const std::string& /*action*/) {
    return "zu不在柜台前，等他下次来再领取吧。";
}
// How many units a customer gives away for nothing; -1 for any other offer.
inline Int free_limit(const Value& /*shop*/, const Value& /*customer*/, const Value& /*offer*/) { return -1; }
inline std::string validation_error(const Value& /*record*/, Int /*day*/) { return ""; }

}  // namespace FishingBond

namespace FishingStation {

inline constexpr const char* CLOSED = "渔站还没开张，过些日子再来吧。";

}  // namespace FishingStation

namespace FishingLoadout {

inline std::string equip(GameState& /*state*/, Int /*bag*/, Int /*rod*/) {
    return "渔站还没开张，鱼竿先留在店里吧。";
}

}  // namespace FishingLoadout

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
