// A shop to measure with, of nearly 500 or 5,000 items.
#pragma once

#include "rules/items/game_state.h"

inline void open_shop(GameState& state) {
    state.individual_items = true;
    state.inventories.set("shop", Dict{{"size", Cell(10, 48)}, {"kind", "shop"}, {"owner", 0}});
}

// 120 places of 2 x 2 on the floor: boxes, each full of stacks, then canisters of water. The last place is
// free.
inline void fill(GameState& state, Int items, const char* box_kind = "material_box") {
    static constexpr Int PLACES = 119, STACKS_IN_A_BOX = 48;
    static const char* const GOODS[] = {"scrap", "nails", "rope", "tape", "fuel", "wire", "cloth"};
    open_shop(state);
    Int boxes = (items - PLACES) / STACKS_IN_A_BOX;
    for (Int place = 0; place < PLACES; ++place) {
        Cell cell(place % 5 * 2, place / 5 * 2);
        Int box = state.add_item(place < boxes ? box_kind : "water_5l", "shop", cell);
        if (place >= boxes) continue;
        state.inventories.edit(state.inner_id(box))["size"] = Cell(6, STACKS_IN_A_BOX / 6);
        for (Int at = 0; at < STACKS_IN_A_BOX; ++at) {
            state.add_item(GOODS[at % 7], state.inner_id(box), Cell(at % 6, at / 6), at % 5 + 1);
        }
    }
}
