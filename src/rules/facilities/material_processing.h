// The processing bench turns waste into metal, metal into parts and betel nuts into goods.
#pragma once

#include <string_view>

#include "base/numbers.h"

namespace MaterialProcessing {

struct Input {
    std::string_view kind;
    Int count = 0;
};
struct Recipe {
    std::string_view id;
    Input inputs[2];          // of one batch; the second may be blank
    std::string_view output;  // one unit
};
inline constexpr Recipe RECIPES[] = {
    {"betel", {{"fresh_betel", 2}}, "loose_betel"},
    {"smelt", {{"metal_waste", 3}, {"fuel", 1}}, "metal_ingot"},
    {"refine", {{"metal_ingot", 1}, {"scrap", 2}}, "precision_parts"},
};

}  // namespace MaterialProcessing
