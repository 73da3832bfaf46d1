// Changing weapons and armour on an outing, with nothing but what is carried on it.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class DayCycle;

namespace OutingEquipment {

struct Context {
    Int bag = 0;
    std::string vehicle;
};
// At home the bag and vehicle that are named, or the bag that an outing would take; outside those of the
// outing.
Context context(const DayCycle& cycle, Int bag = 0, const std::string& vehicle = "walk");
std::vector<std::string> inventories(const DayCycle& cycle, Int bag = 0, const std::string& vehicle = "walk");
bool accessible(const DayCycle& cycle, Int uid, Int bag = 0, const std::string& vehicle = "walk");
// For the player's wound, where he is now. 0: he has none within reach, or no wound.
Int bandage_at_hand(const DayCycle& cycle);

std::string blocked(const DayCycle& cycle);  // why nothing can be changed just now

// {kind: "weapon" or "armor", uid: 0 to take it off, slot, bag, vehicle}
std::string equip(DayCycle& cycle, const Value& request);

}  // namespace OutingEquipment
