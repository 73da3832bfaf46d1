#include "rules/combat/combat_items.h"

std::string CombatItems::description(const std::string& kind) {
    if (kind == "molotov") return "形成燃烧区域，持续 8 秒，每秒造成 4 点伤害；重叠火焰不叠加。";
    return kind == "grenade" ? "投出后 1.2 秒爆炸，对范围内全部敌人造成 50 点伤害。" : "";
}
