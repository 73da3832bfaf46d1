// The five baits: which can be bought, how strongly each attracts rare fish, and how it is described.
#pragma once

#include <string>

namespace BaitStats {

bool supports(const std::string& kind);
bool purchasable(const std::string& kind);     // the bait of the fisherman's commission is only given
double factor(const std::string& kind);        // on the chance of rare fish; 1 for what is no bait
std::string summary(const std::string& kind);  // "" for what is no bait

}  // namespace BaitStats
