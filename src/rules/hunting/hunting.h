// Hunting in the wood at the edge of the town: a weapon is chosen, the trail walked until an animal shows,
// and what was shot is searched for its pelt and meat. The hunt is a record of its outing, "hunting".
//
// Everything is a step of explore_action, time and walking too:
//
//     explore_action(cycle, store, "hunting_select", bow);
//     explore_action(cycle, store, "hunting_next", false);
//     explore_action(cycle, store, "hunting_step", Dict{{"dt", 0.25}, {"walk", true}});
//
// hunting_trail.h is the walk and hunting_awareness.h the animal, hunt_weapons.h what one shoots with,
// dead_eye.h what hunters can besides.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;

namespace Hunting {

inline constexpr const char* PLACE_ID = "hunting_woods";  // on the map

inline constexpr Int SEARCH_STAMINA = 4, SEARCH_MINUTES = 10;  // that an animal's pelt and meat cost

bool at_woods(const DayCycle& cycle);
const Value& data(const DayCycle& cycle);  // the hunt; nothing before a weapon was chosen
bool is_alive(const Value& hunt);          // an animal is about, and knows it or not

// What he has met, or shot and not searched, and loses when he leaves the wood. For the player, or "".
std::string left_behind(const DayCycle& cycle);

std::string apply(DayCycle& cycle, const std::string& action, const Value& argument);

// What the trail walked in the wood adds to the way home.
Int minutes_out_of_the_wood(const Value& expedition);

// In a save: the hunt of an outing, and what lies beside an animal that was searched.
std::string validation_error(const Value& expedition);
std::string loot_error(const Value& find, Int day);
bool is_mark(const Value& mark);

// For the steps of a hunt.
void forget_spoils(DayCycle& cycle);  // the ground keeps what the player himself has laid down
std::string shoot(DayCycle& cycle, const Edit& hunt, const Value& argument);  // {hit, head, weak, seq}
std::string shoot_mark(DayCycle& cycle, const Edit& hunt, const Value& argument);
std::string reload(DayCycle& cycle, const Edit& hunt, const Value& argument);

}  // namespace Hunting
