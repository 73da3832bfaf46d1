// How precious a kind is, from grade 0 to 4, and the colour and name of the grade.
#pragma once

#include <string>

#include "base/numbers.h"

namespace ItemQuality {

Int grade(const std::string& kind);
std::string name(Int grade);
std::string color(Int grade);  // RRGGBB
std::string color_for(const std::string& kind);

}  // namespace ItemQuality
