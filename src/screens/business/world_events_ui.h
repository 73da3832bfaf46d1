// The pages on which the player reads what the town is up to, and what his shop may become.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "screens/business/phone_menu.h"

class GameState;
class ShopFront;

namespace WorldEventsUi {

void events(ShopFront& front, Int place = 0);    // those he has heard of, the next one first
void messages(ShopFront& front, Int place = 0);  // what was left on the telephone, the newest first
void intel(ShopFront& front);                    // what the customer at the counter has to tell, for money

// The four steps of the shop (shop_goal_pages.cpp), from the one that it has come to.
inline constexpr Int CURRENT = -1, PURCHASE = 2, BACKYARD = 3;
void goals(ShopFront& front, Int stage = CURRENT, const PhoneMenu::WayBack& from = {});

// What one drives (vehicle_pages.cpp), and what lies in it.
void vehicles(ShopFront& front);
void cargo(ShopFront& front, const std::string& vehicle);
std::vector<std::string> vehicles_shown(const GameState& state);  // those he owns or may buy

// The tabs over these last pages.
enum class Tab { goals, expansion, vehicles };
void navigation(ShopFront& front, Tab current);

}  // namespace WorldEventsUi
