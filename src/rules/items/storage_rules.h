// Boxes: what they take, what can be reached in them from the shop's floor, what may be sold out of them, and
// where goods go by themselves.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace StorageRules {

// Kept by the player, for himself, or a customer's own: never sold, tidied away or merged.
bool is_protected(const Value& item);

std::string group(const std::string& kind);  // "ammo", "weapon", "food", "material", "medical" or ""
std::string box_group(const Value& item);    // the one group that a sorted box takes; "" for anything else
bool accepts(const GameState& state, const KeyView& inventory, const std::string& kind);
std::string nesting_error(const GameState& state, const std::string& kind, const KeyView& inventory, Int uid);

bool is_factory(const std::string& inventory_kind);  // out of reach until the goods are sent home
bool shop_accessible(const GameState& state, Int uid, bool include_bags = false);
std::string sale_source_error(const GameState& state, Int uid);

// Where goods of a kind go by themselves, in this order; "shop" comes last.
std::vector<std::string> destinations(const GameState& state, const std::string& kind = "");
bool auto_storage_allowed(const GameState& state, Int uid);

// The player's own label on a box: at most four digits.
bool is_numbered(const std::string& kind);
bool valid_box_number(const Value& value);
std::string box_number(const Value& item);

}  // namespace StorageRules
