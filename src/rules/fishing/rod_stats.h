// The rods and what they are good for.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

namespace RodStats {

const Value& info(const std::string& id);  // with or without "fishing_rod_"; the first rod for an unknown one
double encounter_weight(const Value& fish, const Value& rod, double bait_factor = 1.0);
double rare_rate(const Value& rod, double bait_factor = 1.0, const std::vector<Value>& pool = {});
std::string summary(const std::string& id);

}  // namespace RodStats
