// Rats and chickens age by the night, grow old and die of it, fed or not.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace AnimalLifecycle {

inline constexpr Int ADULT_GROWTH = 3;  // the stage from which an animal is grown

// In nights: when it is old, and its whole life.
struct LifeSpan {
    Int old, limit;
};
LifeSpan life_span(const std::string& kind);

bool is_dead(const Value& animal);
Int age(const Value& animal);                    // as its life span counts it
bool elderly(const Value& animal, Int at = -1);  // now, or at an age
Int remaining(const Value& animal);              // nights
std::string phase(const Value& animal);          // for the player
std::string tonight(const GameState& state);     // the evening's warning of deaths, or ""

void tick(Edit animal, std::vector<std::string>& logs);  // a night passes

// Animals from before there was a life span start it old at most, so that nobody's herd dies overnight.
void migrate(Edit items);

}  // namespace AnimalLifecycle
