// How a new shop begins, until one can choose.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class DayCycle;
class GameState;

namespace OpeningProfiles {

inline bool is_job(const std::string& /*id*/) { return true; }
inline bool is_bag(const std::string& /*id*/) { return true; }
inline Lines grant_profession_facilities(GameState& /*state*/) { return {}; }

}  // namespace OpeningProfiles

// Things from the first day's luggage that still do something.
namespace OpeningSupplies {

inline void morning(DayCycle& /*cycle*/) {}
inline std::string use(DayCycle& /*cycle*/, Int /*uid*/) { return "这件物品不能打开。"; }
inline std::string validation_error(const Value& /*selection*/, Int /*bonus*/) { return ""; }

}  // namespace OpeningSupplies
