// A new shop, from what was chosen in the menu to its first save. It opens with everything that belongs to it
// or not at all: when a single thing finds no place, there is no shop.
#pragma once

#include <optional>
#include <string>

#include "base/value.h"
#include "rules/day/save_snapshot.h"

class GameState;
class SaveStore;
class SavedShops;
class ShopSettlement;

struct OpenedShop {
    std::string error, prefix;
};

namespace NewShop {

// The shop before its first customers, with a fixed bag of luggage or with a selection of supplies.
std::optional<GameState> create(const std::string& job, const std::string& bag);
std::optional<GameState> create_selected(const std::string& job, const Value& selection, Int bonus = 0);

// Its first morning, with the first customers on their way.
std::optional<SaveSnapshot> first_morning(const std::string& job, const Value& selection, Int bonus = 0);

// The same, written. Why not, or "".
std::string open(SaveStore& store, const std::string& job, const Value& selection, Int bonus = 0);

// In files of its own, packed with the points that closed shops have brought. None opens while their ledger
// can't be read.
OpenedShop open_next(SavedShops& shops, ShopSettlement& settlement, const std::string& job,
                     const Value& selection);
// Of files that are nobody's yet, nor were a shop's that has closed: the wanted ones, if they are free.
std::string unused_prefix(const std::string& wanted = "");

// The shop that opens without the menu, on its first morning: nobody's profession, and the oldest furniture.
SaveSnapshot plain_first_morning();

}  // namespace NewShop
