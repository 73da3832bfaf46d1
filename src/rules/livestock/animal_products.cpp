/*
 * Creates the bins of a cage or coop when they are first needed and puts eggs and manure into
 * them. produce() goes through ensure(), so a bin exists, at its current size, before anything is
 * stored.
 */
#include "rules/livestock/animal_products.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/put_units.h"
#include "rules/livestock/livestock.h"

namespace AnimalProducts {

static const Cell SIZE(6, 4);

// Owner 12 has "egg_bin_12", so each bin is found again from its owner without being recorded
// there.
std::string inventory_id(Int owner, const std::string& bin) { return format_text("%s_%d", bin, owner); }

std::string ensure(GameState& state, Int owner, const std::string& bin) {
    const std::string& home = state.item(owner)["kind"];
    // An unknown bin name ends in the second branch and is refused like a bin that the home can't
    // have.
    const bool has_one =
        bin == "egg_bin" ? home == "coop" : bin == "manure_bin" && Livestock::houses_animals(home);
    if (!has_one) return "";
    const std::string id = inventory_id(owner, bin);
    if (!state.inventories.has(id)) {
        state.inventories.set(id, Dict{{"size", SIZE}, {"kind", bin}, {"owner", owner}});
        return id;
    }
    // The bins of older shops are smaller.
    Cell size = state.inventories[id]["size"].cell();
    // Each side grows by itself and neither shrinks: 5 by 5 becomes 6 by 5.
    state.inventories.edit(id)["size"] = Cell(std::max(size.x, SIZE.x), std::max(size.y, SIZE.y));
    return id;
}

// Returns 0 for a count below 1, another kind or an owner that can't have the bin.
Int produce(GameState& state, Int owner, const std::string& kind, Int count, const Value& extras) {
    if (count <= 0 || !is_one_of(kind, {"egg", "manure"})) return 0;
    const std::string bin = ensure(state, owner, kind == "egg" ? "egg_bin" : "manure_bin");
    return bin.empty() ? 0 : put_units(state, kind, bin, count, extras);
}

}  // namespace AnimalProducts
