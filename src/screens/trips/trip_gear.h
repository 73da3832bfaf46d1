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

void offer_bag(DropDown& bags, const GameState& state, Int bag);  // two of a kind bear their numbers

void add_cash(Column& card, const GameState& state);  // above everything else

// What he reads at home when something still lies in the vehicle, on a line of its own, or "".
std::string left_in(const Main& game, const std::string& vehicle);
// Fuel in a vehicle drives nobody out of the shop. Where one holds as much as he lacks, he reads how he gets
// at it; or "".
std::string fuel_left_in(const Main& game, Int missing);
bool has_telephone(const Main& game);  // not in the plain shop
// And what the road has done to him and to it.
std::string damage_of(const Main& game, const std::string& vehicle);

}  // namespace TripGear
