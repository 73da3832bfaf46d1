// What the player decides in the industrial park. Where money or goods are at stake he sees a quote first. It
// goes back as he saw it, and when anything has changed in between he is asked again:
//
//     const Dict quote = IndustrialPark::basket_preview(state, {{"feed", 5}});
//     CareerTransactions::run(cycle, store, "industry", "order_basket", quote);
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class GameState;

namespace IndustrialPark {

// All quotes have `error`: why it can't be done, or "".
Dict equipment_preview(const GameState& state, const std::string& id);  // one machine more
Dict auto_delivery_preview(const GameState& state, const std::string& id, bool enabled);
Dict basket_preview(const GameState& state, const Value& counts,
                    const std::string& destination = "warehouse");
Dict order_preview(const GameState& state, const std::string& kind, Int count);
Dict cancel_preview(const GameState& state, Int parcel);
Dict upgrade_preview(const GameState& state);
// Each move: {uid, to}, "home" or "warehouse", and, if it matters where, {inventory, cell, rotated}.
Dict dispatch_preview(const GameState& state, const Value& moves);

// By action, with its arguments; a quote where there is one:
//   purchase, compact, migrate_stock       none
//   build, toggle                          {id}
//   target                                 {id, count}
//   equipment, auto_delivery, upgrade, order, order_basket, cancel_parcel, dispatch
//   retry                                  {id} of a parcel that waits for room
std::string apply(DayCycle& copy, const std::string& action, const Value& args);

}  // namespace IndustrialPark
