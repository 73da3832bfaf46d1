// The trail through the wood, and the one or two animals that can be met on it in a day. They wait at fixed
// distances of that day's walking. Two entries of the shop's record belong to it for ever: `hunting_seed`,
// from which the wood and its animals follow, and `hunting_taught`, once he has met his first rabbit.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;

namespace HuntingTrail {

inline constexpr double SPEED = 2;                // m/s, at a full push
inline constexpr Int METRES_FOR_STAMINA = 4;      // that a point of it is enough for
inline constexpr Int METRES_FOR_MINUTE_BACK = 2;  // that the way home is longer by
inline constexpr double IN_REACH = 3.01;          // metres, to search what lies there
inline constexpr Int TOO_HURT = 10;               // health with which nobody walks on

Dict daily(DayCycle& cycle);  // {day, distance, used, slots: [{at, animal}]}; drawn when it is a new day
void ensure(DayCycle& cycle, const Edit& hunt);
bool has_tracks(const DayCycle& cycle);     // of an animal that he hasn't met today
bool is_hunted_out(const DayCycle& cycle);  // until tomorrow; true only if he has been there today
inline constexpr const char* NO_TRACKS = "附近没有新鲜踪迹了，建议收猎。";
std::string walk_error(const DayCycle& cycle,
                       double metres = METRES_FOR_STAMINA);  // why he can't go on so far, or ""

// How far one gets with so much strength, or with so many minutes until he has to go home, if he means to
// search what he shoots.
Int metres_for(Int stamina);
Int metres_within(Int minutes);

double distance(const Value& hunt);  // between the player and the animal
std::string range_error(const DayCycle& cycle, const Value& hunt);

// Steps of a hunt.
//
// {dt: in seconds, walk, strength: of the push, direction, visible: it could see him, blocked: its way}
std::string step(DayCycle& cycle, const Edit& hunt, const Value& argument);
std::string continue_walk(DayCycle& cycle, const Edit& hunt, const Value& leaves_finds);
std::string place(DayCycle& cycle, const Edit& hunt, const Value& argument);  // {seq, at: a clear spot}

std::string day_error(const Value& shop, Int today);  // in a save

}  // namespace HuntingTrail
