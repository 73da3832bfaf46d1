// Freight, until it comes: nobody is on the road.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class DayCycle;
class GameState;

namespace FreightTrade {

inline bool available(const GameState& /*state*/) { return false; }  // the radio that brings demands
inline bool active(const GameState& /*state*/) { return false; }
inline Dict data(const GameState& /*state*/) { return {}; }
inline void ensure(GameState& /*state*/) {}
inline Int trip_minutes(const Value& /*trip*/) { return 0; }  // home
inline void end_trip(GameState& /*state*/) {}
inline void migrate_quotes(GameState& /*state*/) {}
inline Lines morning(GameState& /*state*/) { return {}; }
inline std::string buy_radio(GameState& /*state*/, const Value& /*expected*/) {
    return "收音机报价已变化，请重新确认。";
}
inline std::string validation_error(const Value& /*record*/, Int /*day*/, const Value& /*items*/,
                                    const Value& /*shop*/) {
    return "";
}

}  // namespace FreightTrade
