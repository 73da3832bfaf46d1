// Parcels on their way, in the park's record: each with a grid of its own, and a line for each thing in it
// that says where it goes and since when. What finds no room waits. Only goods for a full warehouse go on to
// the shop, a day later.
//
// These work on a copy of the shop, and a refusal may leave things half done.
#pragma once

#include <string>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

namespace FactoryParcels {

inline constexpr Int MAX_PARCELS = 32, MAX_PARCEL_ITEMS = 96;
inline const Cell SIZE{24, 24};
inline constexpr const char* TOO_MANY = "待送包裹太多，请先收货。";

const Value& all(const GameState& state);
const Value& find(const GameState& state, Int id);  // nothing when it is gone
Int pieces(const GameState& state, const Value& parcel);
std::string inventory_of(Int id);

Int create(GameState& state, const std::string& kind);  // its place in the list; -1: there are too many
void remove_empty(GameState& state);

// Where the player wants a thing to go: "home" or "warehouse", and the inventory there.
struct Destination {
    std::string to, inventory;
};
Destination destination_of(const Value& move);

std::string order(GameState& state, const Value& counts, Int total, const std::string& destination);
std::string dispatch(GameState& state, const Value& moves);
void cancel(GameState& state, Int id, Int refund);
Int refund_value(const GameState& state, const Value& delivery);

// Those that are due. `deliver` is for the player who has made room: why nothing comes of it, or "".
MorningNews morning(GameState& state);
std::string deliver(GameState& state, Int id);

}  // namespace FactoryParcels
