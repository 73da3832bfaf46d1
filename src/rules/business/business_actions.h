// The shop's affairs beyond the counter: rent, bookings, vehicles, the shop itself. `expected` is always the
// quote that the player has confirmed.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class SaveStore;

namespace BusinessActions {

std::string weekly_action(DayCycle& cycle, SaveStore& store, const std::string& action, const Value& args);
// "intel", "goal", "radio_purchase", "vehicle", "vehicle_upgrade", "vehicle_equip" or "vehicle_unload", which
// leaves its report as the state's side value `vehicle_unload_report`.
std::string business_action(DayCycle& cycle, SaveStore& store, const std::string& action,
                            const Value& expected, const std::string& customer = "");
// "accept", "decline", "deliver", "abandon", "claim" or "upgrade".
std::string small_order_action(DayCycle& cycle, SaveStore& store, const std::string& action,
                               const Value& expected);
std::string deliver_long_term(DayCycle& cycle, SaveStore& store, const Value& expected);
std::string develop_shop(DayCycle& cycle, SaveStore& store, const Value& expected);
Dict installation_preview(const DayCycle& cycle, const std::string& kind);
// By telephone, at the quote of the moment when he hasn't been shown one.
std::string install_facility(DayCycle& cycle, SaveStore& store, const std::string& kind,
                             const Value& expected = {});

}  // namespace BusinessActions
