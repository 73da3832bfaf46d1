// Boxes: what they take, what can be reached in them from the shop's floor, what may be sold out of them, and
// where goods go by themselves.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"

class GameState;

namespace StorageRules {

bool is_kept(const Value& item);           // by the player: neither sold nor used up
bool is_on_him(const Value& item);         // the player: in his hands, or worn
bool is_customers_own(const Value& item);  // left here to be mended
// What he says when it is put anywhere else.
inline constexpr const char* CUSTOMERS_OWN = "哎，那是我的装备，放维修台上就好，别往别处收呀。";
// One of these, or set aside for the player himself: never sold, tidied away or merged.
bool is_protected(const Value& item);
inline constexpr const char* KEPT = "这件物品或所在容器已留用，不能出售。";
inline constexpr const char* ON_SHOW = "这是招牌展示品，请先取回店内库存，再选择出售。";
// The units of a stack in a bag that the player keeps there for the next outing: all, unless it says
// otherwise.
Int kept_units(const Value& item);

std::string group(const std::string& kind);  // "ammo", "weapon", "food", "material", "medical" or ""
std::string box_group(const Value& item);    // the one group that a sorted box takes; "" for anything else
bool accepts(const GameState& state, const KeyView& inventory, const std::string& kind);
std::string nesting_error(const GameState& state, const std::string& kind, const KeyView& inventory, Int uid);

bool is_factory(const std::string& inventory_kind);  // out of reach until the goods are sent home
bool is_station(const std::string& inventory_kind);  // what lies there is to be worked on, and not for sale
bool is_storage(const std::string& inventory_kind);  // boxes, bags and showcases: made for keeping things
// Where the shop's stock lies: the floor and the storage for goods. What is used up comes from there.
bool holds_stock(const std::string& inventory_kind);
// From the shop's floor: through boxes, through all storage, or through whatever holds things. What lies in
// something protected is out of reach.
bool shop_accessible(const GameState& state, Int uid, bool include_bags = false);
bool within_shop(const GameState& state, Int uid);
// All things, for whoever takes some of them by himself: eggs that could hatch come after the others, and
// what the player has packed comes last.
std::vector<Int> spare_first(const GameState& state);
std::string sale_source_error(const GameState& state, Int uid);

// Where goods of a kind go by themselves, in this order; "shop" comes last. Without a kind the sorted boxes
// are left out.
std::vector<std::string> destinations(const GameState& state, const std::string& kind = "");
bool auto_storage_allowed(const GameState& state, Int uid);

// The player's own label on a box: at most four digits.
bool is_numbered(const std::string& kind);
bool valid_box_number(const Value& value);
std::string box_number(const Value& item);

}  // namespace StorageRules
