// The drive to a camp whose road is attacked: three lanes, and waves of obstacles that come towards the
// truck. One lane stays free, and the player changes to it in time; what he hits costs the truck's condition.
// The drive is over after 20 seconds, or when the truck breaks down and he has to fight.
//
// It goes on in ticks of 0.1 s, and is the record "drive" of the trip: {ticks, lane, paused, wave, obstacles,
// cooldown, safe_lane, next_lane, last_collision}. Obstacles are {lane, kind, x, wave, hit, enemy}. All
// chance is drawn from the trip's seed: a save is checked by drawing its last collision again, so the order
// of draws never changes.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class GameState;

namespace FreightTrade {

// Along the road, in units of its own.
inline constexpr Int DRIVE_TICKS = 200, DRIVE_START = 1000, DRIVE_SPEED = 30;  // a tick
inline constexpr Int DRIVE_NOSE = 150, DRIVE_FARTHEST_REAR = -666;             // of the truck
inline constexpr Int MOST_TICKS_AT_ONCE = 10;
inline constexpr Int ZOMBIE = 0, GROUP = 1, BRUTE = 2, ROADBLOCK = 3;
inline constexpr Int GROUP_SIZE = 3;
inline constexpr Int DRIVE_DAMAGE[] = {4, 10, 20, 25};
extern const std::span<const char* const> DRIVE_ZOMBIES;  // who may come alone

Dict fresh_drive();  // which waits for him to begin
Int side_length(const GameState& state, const std::string& vehicle);
bool obstacle_hit(const Value& drive, const Value& obstacle);
bool is_surrounded(const Value& call, const std::string& profession);  // no lane stays free
// {tick, wave, lane, kind, slot, immune, damage}
Dict collision_record(const std::string& profession, Int seed, Int tick, const Value& obstacle, Int slot);
void spawn_wave(Edit drive, Int level, Int seed, bool surrounded);

// Steps: {paused}, {step: -1 up, 1 down} and {ticks: 1 to 10}.
std::string pause_drive(DayCycle& cycle, const Value& wish);
std::string change_lane(DayCycle& cycle, const Value& wish);
std::string drive_on(DayCycle& cycle, const Value& stretch);

std::string drive_error(const Value& trip, const std::string& profession);

}  // namespace FreightTrade
