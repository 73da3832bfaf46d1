#include "rules/combat/hand_equipment.h"

#include "rules/items/game_state.h"
#include "rules/items/weapons.h"

namespace HandEquipment {

static constexpr std::int32_t HAND_CELLS = 12;  // a side

std::array<Int, 2> slots(const GameState& state) {
    std::array<Int, 2> held{};
    for (const Value& item : state.contents("hands"))
        held[item["x"].whole() == 0 ? 0 : 1] = item["uid"].whole();
    return held;
}

std::string equip(GameState& state, Int uid, Int hand, const std::string& destination) {
    if (hand != 0 && hand != 1) return "手持位置无效。";
    const Int old = slots(state)[static_cast<std::size_t>(hand)];
    if (uid == old) return "";
    if (uid != 0 && !Weapons::profile(state.item(uid)).usable) return "请选择可用武器或盾牌。";

    GameState::Spot room{};
    if (old != 0) {
        // The new one leaves its cells, so the old one may take them.
        const Value& item = state.item(old);
        room = state.first_spot(item["kind"], destination, false, uid, item["state"]);
        if (room.cell == GameState::NO_CELL) return "卸下的装备没地方放了，腾出一点空间再试吧。";
    }
    if (!state.inventories.has("hands"))
        state.inventories.set(
            "hands", Dict{{"size", Cell(2 * HAND_CELLS, HAND_CELLS)}, {"kind", "hands"}, {"owner", 0}});
    if (old != 0) state.put_at(old, destination, room.cell, room.rotated);
    if (uid != 0) state.put_at(uid, "hands", Cell(hand * HAND_CELLS, 0), false);
    state.changed();
    return "";
}

void swap(GameState& state) {
    const std::array<Int, 2> held = slots(state);
    for (Int hand = 0; hand < 2; ++hand)
        if (const Int uid = held[static_cast<std::size_t>(hand)]; uid != 0)
            state.put_at(uid, "hands", Cell((1 - hand) * HAND_CELLS, 0), false);
    state.changed();
}

void remember(GameState& state, const std::string& bag) {
    const std::array<Int, 2> held = slots(state);
    if (state.inventories.has(bag)) state.inventories.edit(bag)["combat_loadout"] = List{held[0], held[1]};
}

}  // namespace HandEquipment
