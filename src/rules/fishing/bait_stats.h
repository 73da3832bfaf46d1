// The five baits: what each attracts and how it is described.
#pragma once

#include <string>

namespace BaitStats {

bool supports(const std::string& kind);
bool purchasable(const std::string& kind);
double factor(const std::string& kind);  // 1 for what is no bait
std::string summary(const std::string& kind);

}  // namespace BaitStats
