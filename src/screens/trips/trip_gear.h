// With what he goes, on the cards of ways: his money, his bag and his vehicle. These two are chosen at home
// and only named out there.
#pragma once

#include <functional>
#include <string>

#include "base/value.h"

class Column;
class DropDown;
class ExplorationPanel;
class GameState;
class Main;

namespace TripGear {

enum class Choice { bag_and_vehicle, bag };  // wholesalers sell to whoever comes with the truck
// `changed` comes when he has chosen something else, and the card has to be made anew.
void add(ExplorationPanel& panel, Column& rows, std::function<void()> changed,
         Choice choice = Choice::bag_and_vehicle);

std::string bag_name(const GameState& state, Int bag);  // two of a kind are told apart by their numbers
void offer_bag(DropDown& bags, const GameState& state, Int bag);

void add_cash(Column& card, const GameState& state);  // above everything else

// What he reads at home when something still lies in the vehicle, on a line of its own, or "".
std::string left_in(const Main& game, const std::string& vehicle);
// And what the road has done to him and to it.
std::string damage_of(const Main& game, const std::string& vehicle);
// Fuel that he keeps, or that lies in a vehicle or still on the counter, drives nobody out of the shop. Where
// there is as much as he lacks, he reads how he gets at it; or "".
std::string fuel_at_hand(const Main& game, Int missing);

// The plain shop has another door, no telephone, and nobody to mend the truck.
bool has_telephone(const Main& game);
std::string where_to_pack(const Main& game);
inline constexpr const char* MENDED_ELSEWHERE = "在普通玩法里才能修";

}  // namespace TripGear
