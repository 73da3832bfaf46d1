// Places are walked through room by room, and every room stays as it was left: what was searched, what lies
// on the ground, and who still bars the way. A place is done when its last room has been reached and nothing
// is left in any.
//
// The record of a place is {stage, total, completed, furthest, rooms}, and that of a room {cache, ground,
// encounter, resolved}; they lie in the outing's `journeys`. The room in which the player stands is laid out
// in the outing's own record, and `sync` puts it back.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class Exploration;

namespace ExplorationStages {

Int count(const std::string& place);           // of its rooms
bool supported(const std::string& place);      // whether one walks through it at all
bool current(const Exploration& exploration);  // whether the player does just now, or did last
Int stage(const Exploration& exploration);     // his room, from 1
Value journal(const Exploration& exploration, const std::string& place);  // nothing before the first visit
Value room(const Exploration& exploration);                               // as it was put back last
bool finished(const Exploration& exploration, const std::string& place);
Int furthest(const Value& journey);             // the deepest room reached
bool searched(const Exploration& exploration);  // nothing is left to search in this room
bool all_searched(const Exploration& exploration);
std::vector<Int> unfinished_rooms(const Exploration& exploration);

struct RoomStatus {
    Int unsearched = 0;  // points
    Int units = 0;       // on the ground
};
RoomStatus room_status(const Value& room);

// To another room of this place. A new one takes long; those that he knows are walked through again.
struct Way {
    Int minutes = 0, stamina = 0;
    Int farther = 0;  // minutes that it adds to the way home, or spares
};
Way way_to(const Exploration& exploration, Int room);
inline constexpr Int MINUTES_BACK = 10;  // through every room, on the way home

void ensure(Exploration& exploration, const std::string& place);
void load_room(Exploration& exploration);
void sync(Exploration& exploration);
Value as_he_leaves_it(Value room, const Value& outing);  // the room in which he stands, put back
std::string next(Exploration& exploration, const std::string& destination);
std::string revisit(Exploration& exploration, Int room);
void finish_return(Exploration& exploration, const std::string& outcome);

// What lies on the ground of any room, when an outing has ended.
void clear_loot_marks(Exploration& exploration);
List take_from_grounds(Exploration& exploration, const Value& items);  // their uids, as far as they lay there

void migrate(Exploration& exploration);  // a place from before there were rooms

// Of a whole outing. Rooms that are the same records as in a sound one are taken as they are.
std::string validation(const Value& outing, const Value& sound = {});

}  // namespace ExplorationStages
