// Vehicles, freight and the merchants on the map, until they come: nobody is on the road.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class DayCycle;
class GameState;

namespace Vehicles {

inline void ensure(GameState& /*state*/) {}
inline std::vector<std::string> options(const GameState& /*state*/) { return {"walk"}; }  // and what he owns
inline std::string name_of(const std::string& vehicle) { return vehicle == "walk" ? "步行" : vehicle; }
inline std::string selected(const GameState& /*state*/) { return "walk"; }
inline void select(GameState& /*state*/, const std::string& /*vehicle*/) {}
inline std::string cargo_id(const std::string& vehicle) { return "vehicle_" + vehicle; }
inline std::string purchase(GameState& /*state*/, const Value& /*expected*/) {
    return "资金或载具信息已变化，请重新查看。";
}
inline std::string upgrade(GameState& /*state*/, const Value& /*expected*/) {
    return "资金或车型已变化，请重新确认。";
}
inline std::string equip(GameState& /*state*/, const Value& /*expected*/) { return "请先购买这辆载具。"; }
inline ActionReport unload_cargo(GameState& /*state*/, const std::string& /*vehicle*/, bool /*all*/ = false) {
    return {.error = "请先购买这辆载具。"};
}
// For a confirmed quote; leaves its report as the side value `vehicle_unload_report`.
inline std::string unload_for(GameState& /*state*/, const Value& /*expected*/) {
    return "请先购买这辆载具。";
}
inline ActionReport transfer_to_cargo(GameState& /*state*/, const Value& /*expedition*/) {
    return {.error = "本次没有可装货的载具或背包。"};
}
inline std::string validation_error(const Value& /*record*/, Int /*day*/, const Value& /*business_goal*/) {
    return "";
}
inline std::string trip_validation_error(const Value& /*expedition*/, const Value& /*shop*/) { return ""; }
inline std::string cargo_error(const std::string& /*inventory*/, const Value& /*record*/,
                               const Value& /*shop*/) {
    return "";
}

}  // namespace Vehicles

namespace FreightTrade {

inline bool available(const GameState& /*state*/) { return false; }  // the radio that brings demands
inline bool active(const GameState& /*state*/) { return false; }
inline Dict data(const GameState& /*state*/) { return {}; }
inline void ensure(GameState& /*state*/) {}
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

namespace FreightDelivery {

inline std::string trip_vehicle(const Value& trip) {
    return trip["transport"].get("vehicle", "freight_truck");
}

}  // namespace FreightDelivery

namespace MapMerchants {

inline bool active(const GameState& /*state*/) { return false; }
inline Dict visit(const GameState& /*state*/) { return {}; }
inline void morning(GameState& /*state*/) {}
inline std::string validation_error(const Value& /*record*/, Int /*day*/) { return ""; }
inline std::string friendship_error(const Value& /*record*/, Int /*day*/) { return ""; }
inline std::string visit_error(const Value& /*record*/, const Value& /*snapshot*/) { return ""; }
inline std::string reset_error(const Value& /*receipt*/, Int /*day*/) { return ""; }

}  // namespace MapMerchants
