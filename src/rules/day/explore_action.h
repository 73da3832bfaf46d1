// What the player does with his hands, at home and out in the town: one name for everything that he can ask
// for.
//
//     const Dict label{{"uid", 11}, {"number", "0412"}};
//     std::string refusal = explore_action(cycle, store, "set_box_number", label);
//     const std::string told = cycle.state.side_values["quick_action_message"];  // 箱子编号已保存：0412
//
// The message is what the last successful action had to say, or "". A refused one leaves it as it was, and
// the world and the disk too.
#pragma once

#include <string>

#include "rules/day/day_cycle.h"

std::string explore_action(DayCycle& cycle, SaveStore& store, const std::string& action,
                           const Value& argument = {});

// The same for whoever tries and saves it elsewhere, as the seconds of a fight are on a thread: first on the
// copy, and when that has become real, what is to be heard and read of it.
std::string try_explore_action(DayCycle& copy, const std::string& action, const Value& argument, Dict& told);
DayCycle::Levels levels_of(const std::string& action);  // whether he then hears what he has learnt by it
void tell_explore_action(GameState& state, const Dict& told);
