// Rods as things. Each has two places for tackle, with the casts that are left in every piece, and a slot for
// bait, which is a grid of its own.
#pragma once

#include <string>

#include "base/value.h"

class DayCycle;
class FishingReach;
class GameState;

namespace FishingRods {

std::string kind_for_rod(const std::string& id);       // "" for a rod that there is not
std::string rod_id_for_kind(const std::string& kind);  // "" for what is no rod

bool accessible(const FishingReach& reach, Int uid);  // a rod that he can use now
Int selected(const GameState& state);                 // the one he has chosen, wherever it lies; 0: none
void select(GameState& state, Int uid);               // 0: none

// What is fitted to a rod would be sold along with it, unpaid.
bool has_tackle(const Value& item);
inline constexpr const char* TAKE_OFF_TACKLE = "请先卸下鱼竿上的配件。";
std::string item_error(const Value& item);

// In the first shops a rod was only a mark in the profile, and bait a number. Both become things, as far as
// there is room: until then nobody casts.
bool is_old(const GameState& state);
inline constexpr const char* WAITING = "旧鱼竿尚未迁移，请腾出库存空间后重新进入渔站。";
std::string migrate(DayCycle& shop);

}  // namespace FishingRods
