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

inline void fill_home(GameState& state, Int home, const char* kind, Int lives, const Dict& (*life)(Int at)) {
    const std::string inside = state.inner_id(home);
    for (Int at = 0; at < lives; ++at)
        state.add_item(kind, inside, state.first_space(kind, inside, false, 0, life(at)), 1, life(at));
}

// 15 cages full of rats and 7 troughs full of plants, with all they need for a night, stand where water
// would: 766 lives among as many things.
inline void fill_farm(GameState& state, Int items) {
    static constexpr Int CAGES = 15, RATS = 24, SOILS = 7, PLANTS = 58;
    static const Dict MALE{{"sex", "male"}, {"age", 2}, {"traits", List{"glutton", "manure"}}},
        FEMALE{{"age", 5}, {"traits", List{"milk", "late"}}},
        PLANT{{"species", "grain"}, {"progress", 0}, {"required", 3}, {"harvests", 0}};
    fill(state, items - CAGES * RATS - SOILS * PLANTS);
    Int homes = 0;
    for (const Value& item : state.contents("shop")) {
        if (item["kind"] != "water_5l" || homes == CAGES + SOILS) continue;
        state.erase_item(item["uid"].whole());
        const bool cage = homes++ < CAGES;
        const Dict cared_for = cage ? Dict{{"facility_level", 3}, {"feed_kcal", 50000}}
                                    : Dict{{"facility_level", 3}, {"water", 96}};
        const Int home = state.add_item(cage ? "cage" : "soil", "shop", cell_of(item), 1, cared_for);
        if (cage)
            fill_home(state, home, "rat", RATS,
                      [](Int at) -> const Dict& { return at % 6 == 0 ? MALE : FEMALE; });
        else
            fill_home(state, home, "crop", PLANTS, [](Int) -> const Dict& { return PLANT; });
    }
}
