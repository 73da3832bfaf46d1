// Handling the goods of the shop so that it is safe at once: turning, splitting and tidying.
#pragma once

#include <string>

#include "rules/day/day_cycle.h"
#include "rules/items/storage_organization.h"

namespace StorageActions {

std::string rotate_item(DayCycle& cycle, SaveStore& store, Int uid);
std::string split_item(DayCycle& cycle, SaveStore& store, Int uid, Int amount);
// Every box that can be reached, the floor ("shop"), or one box.
std::string organize_shop(DayCycle& cycle, SaveStore& store, const std::string& inventory = "");
DayCycle::Operation organizing(const std::string& inventory);  // the same on a thread, for who may do it
// From the floor into a box.
StorageReport collect_storage(DayCycle& cycle, SaveStore& store, const std::string& inventory);
// For the makers of the game: one piece of a kind that is still a draft.
std::string add_catalog_sample(DayCycle& cycle, SaveStore& store, const std::string& kind);

}  // namespace StorageActions
