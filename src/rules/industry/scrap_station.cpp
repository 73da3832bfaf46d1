/*
 * Rolls a night's haul from a weighted table, seeded by seed, day and worker so that the same
 * three give the same haul, and averages that table to get what a haul is worth.
 */
#include "rules/industry/scrap_station.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/items/item_catalog.h"

namespace {

struct Find {
    std::string_view kind;
    Int weight;  // of a hundred
};
// The weights add up to 100, the highest ticket; with less, the search in roll() could run past
// the end.
constexpr Find WEIGHTS[] = {{"metal_waste", 23}, {"scrap", 22},        {"wood", 12},      {"cloth", 12},
                            {"wire", 10},        {"rubber", 6},        {"screws", 5},     {"battery", 4},
                            {"tape", 2},         {"circuit_board", 2}, {"salvage_box", 2}};

}  // namespace

namespace ScrapStation {

std::vector<std::string> roll(Int seed, Int day, Int worker) {
    Random chance(text_hash(format_text("scrap_station_v1:%d:%d:%d", seed, day, worker)));
    std::vector<std::string> haul;
    while (std::ssize(haul) < ITEMS_PER_WORKER) {
        Int ticket = chance.whole(1, 100);
        // Ticket 24 less 23 leaves 1, so the search goes on; less 22 it falls below zero, which
        // gives scrap.
        const Find* find = WEIGHTS;
        while ((ticket -= find->weight) > 0) ++find;
        haul.emplace_back(find->kind);
    }
    return haul;
}

double expected_value() {
    double value = 0;
    for (const Find& find : WEIGHTS)
        value += static_cast<double>(find.weight * ItemCatalog::get_definition(find.kind).price) / 100;
    return value * ITEMS_PER_WORKER;
}

bool finds(const std::string& kind) {
    return std::ranges::find(WEIGHTS, kind, &Find::kind) != std::end(WEIGHTS);
}

}  // namespace ScrapStation
