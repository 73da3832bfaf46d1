// The repair bench makes a weapon or armour as good as new, with materials that lie in the same bench. A
// better bench needs fewer of them, and mends better equipment.
//
// `preview` is what its window shows and sends back as it is when the player confirms: {error, uid,
// inventory, before, after, cost, available, materials, requirements, stock, text, reason}. Requirements and
// stock are kind to units; they are empty where nothing can be said yet. The reason is "level" where more
// material would not help.
#pragma once

#include <string>

#include "base/value.h"

class GameState;
class Trading;

// Customers once brought what was broken, drawn by a bench in the shop.
namespace RepairAttraction {
bool available(const GameState& state);  // one stands on the floor that the player doesn't keep
// Whenever the day's customers are gathered. They bring no repairs any more, so it adds nobody.
inline void attach(Trading& /*trading*/, Int /*day*/) {}
}  // namespace RepairAttraction

class Repair {
public:
    static constexpr Int AS_NEW = 100;  // the durability of all equipment at first, and after the bench

    explicit Repair(GameState& state) : _state(state) {}

    // For a kind of equipment with so much durability left; see FacilityUpgrade::limit for a bench's points.
    static Dict requirements_for(const std::string& kind, Int durability, Int points);
    Dict preview(Int equipment) const;
    std::string repair(Int equipment);

    // What a quick add may take: all that nobody keeps, on the shop's floor or in boxes there. Upgrades,
    // bottles and repair kits reach elsewhere.
    static bool shop_material(const GameState& state, const Value& item);
    std::string quick_add(Int equipment);
    // As much of what is missing in a grid as there is. A stack of which all is wanted moves as it is.
    std::string fill_materials(const std::string& inventory, const Value& requirements, const Value& stock);

private:
    GameState& _state;
};
