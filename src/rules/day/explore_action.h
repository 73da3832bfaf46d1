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
