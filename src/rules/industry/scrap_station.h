// The scrap station's workers, who come home with twelve things each, and the sealed boxes among them.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

namespace ScrapStation {

inline constexpr Int MAX_WORKERS = 3, ITEMS_PER_WORKER = 12;

// What a worker (0, 1 or 2) finds that night. A night that is only tried out finds the same.
std::vector<std::string> roll(Int seed, Int day, Int worker);
double expected_value();  // of what one of them finds
bool finds(const std::string& kind);

}  // namespace ScrapStation
