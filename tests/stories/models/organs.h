// Where the hunt looks for an animal's brain and heart: along the axes of a bone, measured from its
// beginning.
#pragma once

#include "base/space.h"

// The offset and the radii follow the axes of the named bone. The names are only views, so their
// text must outlive the entry, as literals do.
struct Organ {
    std::string_view animal, bone;
    vec3 at, radii;
};

// Each of these has one entry for Head and one for Chest in organs(); a new animal needs both.
inline constexpr std::string_view HUNTED[] = {"rabbit", "pheasant", "roe", "boar", "wolf"};

// Built on the first call and then shared, so references to entries stay good until the program
// ends.
inline const std::vector<Organ>& organs() {
    static const std::vector<Organ> ALL = {
        {"boar", "Head", {0, -0.04f, -0.11f}, {0.055f, 0.055f, 0.065f}},
        {"boar", "Chest", {0, 0.17f, -0.08f}, {0.055f, 0.075f, 0.065f}},
        {"roe", "Head", {0, -0.035f, -0.055f}, {0.035f, 0.04f, 0.045f}},
        {"roe", "Chest", {0, 0.13f, -0.07f}, {0.045f, 0.065f, 0.055f}},
        {"wolf", "Head", {0, -0.035f, -0.13f}, {0.045f, 0.05f, 0.065f}},
        {"wolf", "Chest", {0, 0.13f, -0.04f}, {0.05f, 0.07f, 0.06f}},
        {"rabbit", "Head", {0, -0.022f, -0.035f}, {0.022f, 0.028f, 0.03f}},
        {"rabbit", "Chest", {0, 0.055f, -0.02f}, {0.028f, 0.035f, 0.03f}},
        {"pheasant", "Head", {0, 0.014f, -0.017f}, {0.013f, 0.016f, 0.018f}},
        {"pheasant", "Chest", {0, 0.04f, -0.015f}, {0.018f, 0.026f, 0.022f}}};
    return ALL;
}
