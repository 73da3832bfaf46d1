// What the new player learns, step by step: two sales, closing and resting; after that, for whoever asks for
// it, the sign and the care of animals. The record says where he is (tutorial_progress.h), and the shop
// itself when a step has been done.
//
// Each change of the record is a new record, which the screen writes (screens/guide/guide_record.h).
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class GameState;
class Trading;

namespace NewPlayerCourse {

std::string step_of(const Value& record);  // "done" without a record
std::string title_of(const Value& record);
inline constexpr const char* CARE = "照料与收获";  // the title of all steps around a herd
std::string next_step(const DayCycle& cycle);      // where he is now, by what he has done

// The herd that he learns to care for.
Int animals(const GameState& state);         // its home, 0 when that has gone
std::string product_bin(const Value& home);  // its kind: "egg_bin" or "manure_bin"
bool food_ready(const DayCycle& cycle);      // for tonight

// What he may put on show, and what he may feed; 0: nothing.
Int display_item(const GameState& state);
Int supply_item(const GameState& state);

// Records
Dict at_step(const GameState& state, const std::string& step);
Dict begun_again(const GameState& state);
Dict with_animals(const GameState& state);                  // only their care
Dict with_other_animals(const GameState& state, Int home);  // the former home has gone

}  // namespace NewPlayerCourse
