// How much fish the creel holds: by number and by weight, and more once the fisherman's commission is done.
// The creel is the catch grid, and with it the list of catches that older shops kept.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

namespace FishingCapacity {

inline constexpr char CATCH_GRID[] = "fishing_catch";
inline constexpr Int COUNT_LIMIT = 24;
inline constexpr Int NEW_FISH_LIMIT_G = 35000;  // a single fish
inline constexpr char TOO_HEAVY[] = "单条鱼超过35kg，鱼篓无法收纳；这条鱼仍保留。";

Int limit_g(const GameState& state);
Int count(const GameState& state);
Int weight_g(const GameState& state);

// Why a fish may not enter the catch grid, or "". `ignored_uid` is the item that moves, 0 for a new one.
std::string insertion_error(const GameState& state, const std::string& kind, const Value& properties,
                            Int ignored_uid = 0);

// Notes the larger creel in the fishing profile, so that it stays whatever becomes of the commission. Tells
// whether the profile changed.
bool ensure(GameState& state);
std::string validation_error(const Value& inventories);

}  // namespace FishingCapacity
