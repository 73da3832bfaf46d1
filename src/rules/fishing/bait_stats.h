// The five baits: what each attracts and how it is described.
#pragma once

#include <string>

namespace BaitStats {

bool supports(std::string_view kind);
bool purchasable(std::string_view kind);
double factor(std::string_view kind);  // 1 for what is no bait
std::string summary(const std::string& kind);

}  // namespace BaitStats
