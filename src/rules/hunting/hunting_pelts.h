// Pelts: which animal gives which, how good one is by the way the animal was shot, and what that makes it
// worth.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace HuntingPelts {

// Written into every pelt that is taken now. Older ones keep the price of their time: version 2 the trail
// price, those without a version the catalogue's.
inline constexpr Int CURRENT_PRICE_VERSION = 3;

bool supports(const std::string& kind);
Int trail_price(const std::string& kind);  // 0 for what is no pelt

// Quality goes from 1, damaged, to 3, perfect.
std::string label(Int quality);                                   // "完好" for a quality that there is not
double factor(const std::string& kind, const Value& properties);  // of the price; 1 for what is no pelt
std::string description(const Value& properties);                 // "" for a pelt without a quality
std::string item_error(const Value& item);

// The animal in front of the hunter; `hunt` is the hunting record.
Int quality(const Value& hunt);
void ensure_roll(const GameState& state, Edit hunt);  // drawn once for each animal
void record_hit(Edit hunt, bool weak, bool rough, Int max_health, bool precise = false);
std::string hunt_error(const Value& hunt);

}  // namespace HuntingPelts
