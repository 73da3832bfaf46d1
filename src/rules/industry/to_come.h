// Factories, until there are any.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class DayCycle;
class GameState;

namespace RemoteFactory {

inline void staff_today(GameState& /*state*/) {}
inline Lines morning(GameState& /*state*/) { return {}; }
inline std::string validation_error(const Value& /*record*/, Int /*day*/, const Value& /*items*/) {
    return "";
}

}  // namespace RemoteFactory

namespace IndustrialPark {

inline void ensure(GameState& /*state*/, bool /*starter*/ = false) {}
inline void migrate_balance(GameState& /*state*/) {}
inline Int migrate_stock(GameState& /*state*/) { return 0; }
inline Lines settle(GameState& /*state*/, Int /*day*/) { return {}; }
inline Lines morning(GameState& /*state*/) { return {}; }
inline std::string validation_error(const Value& /*record*/, Int /*day*/, const Value& /*items*/,
                                    const Value& /*inventories*/) {
    return "";
}
inline std::string inventory_error(const std::string& /*inventory*/, const Value& /*record*/,
                                   const Value& /*industry*/) {
    return "";
}

}  // namespace IndustrialPark

// A sealed box from the scrap station.
namespace SalvageBox {

inline std::string open(DayCycle& /*cycle*/, Int /*uid*/) { return "这件物品不能打开。"; }

}  // namespace SalvageBox

namespace SmokeBusiness {

inline void migrate(Edit /*snapshot*/) {}

}  // namespace SmokeBusiness
