// What is fitted to a rod.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

namespace TackleStats {

const Value& info(const std::string& id);  // nothing for a tackle that there is not
std::string id_for_kind(const std::string& kind);
bool compatible(const std::string& a, const std::string& b);
double window_bonus(const std::vector<std::string>& ids);
Dict apply_fight(const Value& profile, const std::vector<std::string>& ids);

}  // namespace TackleStats
