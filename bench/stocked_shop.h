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

// Instead of canisters, 15 full cages of rats and 7 troughs full of plants: 760 lives among as many things.
inline void fill_farm(GameState& state, Int items) {
    static constexpr Int RATS = 24, PLANTS = 58;
    fill(state, items - 15 * RATS - 7 * PLANTS);
    Int homes = 0;
    for (const Value& item : state.contents("shop")) {
        if (item["kind"] != "water_5l" || homes == 22) continue;
        state.erase_item(item["uid"].whole());
        const bool cage = homes++ < 15;
        const Dict well_kept{{"facility_level", 3}, {"water", 60}};
        const Int home = cage ? state.add_item("cage", "shop", cell_of(item), 1, Dict{{"facility_level", 3}})
                              : state.add_item("soil", "shop", cell_of(item), 1, well_kept);
        const std::string inside = state.inner_id(home);
        if (cage) state.edit_item(home)["state"]["feed_kcal"] = 50000;
        for (Int at = 0; at < (cage ? RATS : PLANTS); ++at) {
            const Dict rat{{"sex", at % 2 == 0 ? "male" : "female"},
                           {"age", at % 6},
                           {"traits", List{"glutton", "manure"}}},
                crop{{"species", "grain"}, {"progress", 0}, {"required", 3}, {"harvests", 0}};
            const char* kind = cage ? "rat" : "crop";
            const Dict& life = cage ? rat : crop;
            state.add_item(kind, inside, state.first_space(kind, inside, false, 0, life), 1, life);
        }
    }
}
