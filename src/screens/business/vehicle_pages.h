// "载具" on the telephone: what the player drives, what else he can buy, and what lies in it.
#pragma once

#include <string>
#include <vector>

class GameState;
class ShopFront;

namespace VehiclePages {

void open(ShopFront& front);
void cargo(ShopFront& front, const std::string& vehicle);
std::vector<std::string> shown(const GameState& state);  // those he owns or may buy

}  // namespace VehiclePages
