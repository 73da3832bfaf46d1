/*
 * Handles the one worn armour piece: putting it on, taking it off and letting it soften blows.
 * worn() reads the "worn" inventory, toggle() swaps its piece, and absorb() takes durability from
 * it until reduction() falls to 0.
 */
#include "rules/items/armor.h"

#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"

namespace Armor {

namespace {

// A piece without a recorded durability counts as 100.
Int durability(const Value& item) { return item["state"].get("durability", 100); }

}  // namespace

std::vector<std::string> kinds() { return ItemCatalog::kinds_by(&ItemDefinition::armor); }
bool is_armor(const std::string& kind) { return ItemCatalog::get_definition(kind).armor > 0; }

Int worn(const GameState& state) {
    const auto pieces = state.contents("worn");
    return pieces.empty() ? 0 : pieces[0]["uid"].whole();
}

Int reduction(const Value& item) {
    return durability(item) > 0 ? ItemCatalog::get_definition(item["kind"]).armor : 0;
}

std::string description(const Value& item) {
    return format_text("%s · 减伤 %d · 耐久 %d", ItemCatalog::name_of(item["kind"]), reduction(item),
                       durability(item));
}

std::string toggle(GameState& state, Int uid, const std::string& destination) {
    const Int old = worn(state);
    if (uid == 0) uid = old;
    const Value& armor = state.item(uid);
    if (!is_armor(armor["kind"])) return "请选择护甲。";
    // The worn piece skips this test, so a broken one can still be taken off.
    if (uid != old && durability(armor) <= 0) return "护甲已破损，先修好再穿。";
    if (!state.inventories.has(destination)) return "找不到存放旧护甲的位置。";

    // Room for the old piece is settled before anything moves, so a refusal leaves both where they
    // were.
    Cell room;
    if (old != 0) {
        // The new piece leaves its cells, so the old one may take them.
        const Value& piece = state.item(old);
        room = state.first_space(piece["kind"], destination, false, uid, piece["state"]);
        if (room == GameState::NO_CELL)
            return uid == old ? "放不下脱下的护甲，请先腾出空间。" : "放不下旧护甲，换装取消。";
    }
    if (uid != old) {
        if (!state.inventories.has("worn"))
            state.inventories.set("worn", Dict{{"size", Cell(2, 2)}, {"kind", "worn"}, {"owner", 0}});
        state.put_at(uid, "worn", Cell(0, 0), false);
    }
    if (old != 0) state.put_at(old, destination, room, false);
    state.changed();
    return "";
}

Int absorb(GameState& state, Int damage) {
    if (damage <= 0) return 0;
    const Int uid = worn(state);
    const Int softened = reduction(state.item(uid));
    if (softened == 0) return damage;
    state.edit_item(uid)["state"]["durability"].add(-1, 100);
    // With a reduction of 5, a blow of 12 lets 7 through and a blow of 3 still lets 1 through.
    return std::max<Int>(1, damage - softened);
}

}  // namespace Armor
