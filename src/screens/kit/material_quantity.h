// How much of a material there is, and how much is needed, under its picture on a bench.
#pragma once

#include "engine/control.h"

namespace MaterialQuantity {

// The slot holds the picture, "MaterialIcon", which fades with what is missing. Nothing required: the number
// alone.
void decorate(Control& slot, Int available, Int required, const std::string& unit = "");

}  // namespace MaterialQuantity
