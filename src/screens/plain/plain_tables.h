// All tables of the plain shop.
#pragma once

#include "screens/plain/plain_panel.h"

namespace PlainTables {

extern const PlainPanel DAY;

// What the grid is about, and the thing that was chosen on it.
extern const PlainPanel TABS, WAYS;
const PlainPanel* facility(const PlainShop& shop, const Value& owner);  // null: nothing to look after
bool can_be_used(const std::string& kind);  // or its buttons are in the ordinary shop only
const PlainPanel& thing(const PlainShop& shop, const Value& thing);  // also for no thing, or one that moves

// The shop's plans, from the second week on; and the equipment that can be ordered.
extern const PlainPanel DEVELOPMENT, RADIO, EQUIPMENT;

// Questions that several tables ask.
void ask_development(PlainShop& shop, const std::string& action, const Value& argument = {});
void ask_order(PlainShop& shop, const std::string& kind);
void ask_repair(PlainShop& shop, Int equipment);
void show_relationships(PlainShop& shop);

// For rows that can't be pressed while nothing can be saved, or while the shop is open.
std::string unless_saved(const PlainShop& shop, const Asked& it);
std::string unless_closed(const PlainShop& shop, const Asked& it);

}  // namespace PlainTables
