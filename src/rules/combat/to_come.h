// Fighting, and what one carries for it, until it comes.
#pragma once

#include <string>

#include "base/value.h"

class GameState;

// What lies in the hands and on the body while the player is at home.
namespace HomeEquipment {

inline std::string equip(GameState& /*state*/, Int /*weapon*/, Int /*slot*/) {
    return "请选择店内可用的武器或盾牌。";
}

}  // namespace HomeEquipment

// The same on the road, out of a bag.
namespace CombatEquipment {

inline std::string preload_all(GameState& /*state*/, const std::string& /*bag*/) {
    return "弹匣已满或缺少对应弹药。";
}
inline std::string toggle(GameState& /*state*/, const std::string& /*bag*/, Int /*weapon*/) {
    return "请选择背包里可用的武器或盾牌。";
}

}  // namespace CombatEquipment
