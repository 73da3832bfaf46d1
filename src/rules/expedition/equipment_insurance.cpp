/*
 * Prices what the player has on him, and settles what is lost and what comes back after a defeat.
 * A policy carries full copies of the insured records and of the bag's grid, so they can be
 * restored after the originals are removed. For a loss the order is fixed: story rods are set
 * aside, the carried grids emptied, the insured things restored, and the rods put back last.
 */
#include "rules/expedition/equipment_insurance.h"

#include <algorithm>

#include "rules/fishing/story_item_rules.h"
#include "rules/items/armor.h"
#include "rules/items/game_state.h"
#include "rules/items/item_values.h"
#include "rules/items/weapons.h"

namespace EquipmentInsurance {

namespace {

constexpr const char* HANDS = "hands";

// Wear lowers the price of weapons and armour, and loaded rounds are added afterwards at full
// price. A gun worth 200 at durability 60 with 5 rounds worth 3 each comes to 120 + 15 = 135. A
// unit counts for at least 1.
Int insured_value(const Value& item) {
    const std::string& kind = item["kind"];
    const WeaponProfile* weapon = Weapons::base_profile(kind);
    double price = ItemValues::item_value(kind, item["state"]);
    if (weapon || Armor::is_armor(kind))
        price = price * static_cast<double>(item["state"].get("durability", 100)) / 100;
    if (weapon && weapon->is_ranged())
        price += static_cast<double>(item["state"]["loaded"].whole()) * ItemValues::item_value(weapon->ammo);
    return std::max<Int>(1, rounded(price)) * item["quantity"].whole();
}

// The story's rods among what he carries, wherever they lie in it, with what hangs on them.
std::vector<Int> set_rods_aside(GameState& state, const std::vector<std::string>& carried) {
    // Not one of the carried grids, so emptying those passes the rods by.
    constexpr const char* ASIDE = "set_aside";
    std::vector<Int> rods;
    for (const auto& [uid, item] : state.items().dict()) {
        if (!StoryItemRules::special(item)) continue;
        std::string grid = item["inventory"];
        // Climbs through at most 8 owners: a rod in a box in the bag is found after one.
        for (int depth = 0; depth < 8 && std::ranges::find(carried, grid) == carried.end(); ++depth)
            grid = state.owner_of(grid)["inventory"].text();
        if (std::ranges::find(carried, grid) != carried.end()) rods.push_back(uid.whole());
    }
    // Moved after the search, so the items are not changed while they are being walked through.
    for (Int rod : rods) state.put_at(rod, ASIDE, Cell(0, 0), false);
    return rods;
}

// The bag's own grid can be among the others as it stood at the defeat, so the policy's copy is
// set after them and prevails.
void give_back(GameState& state, const std::string& bag_grid, const Value& policy, const Value& grids) {
    for (const auto& [id, grid] : grids.dict()) state.inventories.set(id, grid);
    state.inventories.set(bag_grid, policy["inventory"]);
    for (const auto& [uid, item] : policy["items"].dict()) state.store_item(item);
}

}  // namespace

// Keyed by uid, so a thing can't be counted twice. Without the bag nothing is insured, whatever
// the hands hold.
Dict insurance_items(const GameState& state, Int bag) {
    Dict insured;
    if (!state.has_item(bag)) return insured;
    insured.set(bag, state.item(bag));
    for (const Value& held : state.contents(HANDS)) insured.set(held["uid"], held);
    if (const Int worn = Armor::worn(state)) insured.set(worn, state.item(worn));
    return insured;
}

// A tenth, rounded up and at least 1: 135 gives 14, and 5 gives 1.
Int premium_for(Int value) { return std::max<Int>(1, ceiled(static_cast<double>(value) * 0.1)); }

Quote insurance_quote(const GameState& state, Int bag) {
    const Dict insured = insurance_items(state, bag);
    // Nothing insured costs nothing; premium_for would ask for 1.
    if (insured.empty()) return {};
    Quote quote;
    for (const auto& [uid, item] : insured.dict()) quote.value += insured_value(item);
    quote.premium = premium_for(quote.value);
    return quote;
}

Dict policy(const GameState& state, Int bag) {
    const Quote quote = insurance_quote(state, bag);
    return {{"scope", "equipment"},
            {"premium", quote.premium},
            {"value", quote.value},
            {"items", insurance_items(state, bag)},
            {"inventory", state.inventories[state.inner_id(bag)]}};
}

Int lose_belongings(GameState& state, Int bag, const Value& policy) {
    const std::string bag_grid = state.inner_id(bag);
    const std::vector<std::string> carried{bag_grid, HANDS, "worn"};
    const Value& insured = policy["items"];
    // Gathered while the insured containers still have their grids, before the removal below.
    Dict insured_grids;
    for (const auto& [id, grid] : state.inventories.dict())
        if (insured.has(grid["owner"])) insured_grids.set(id, grid);

    Int lost = 0;
    const std::vector<Int> rods = set_rods_aside(state, carried);
    for (const std::string& grid : carried) {
        for (const Value& thing : state.contents(grid)) {
            // An insured thing comes back, so it adds only its loaded_loot; others add their whole
            // quantity. With an empty policy everything counts in full.
            for (const Value& gone : state.remove_item_tree(thing["uid"].whole()))
                lost += insured.has(gone["uid"]) ? gone["state"]["loaded_loot"].whole()
                                                 : gone["quantity"].whole();
        }
    }
    // The bag's grid may outlast its contents, and its combat_loadout would then name things that
    // are gone.
    if (state.inventories.has(bag_grid)) state.inventories.edit(bag_grid).erase("combat_loadout");
    if (!policy.empty()) give_back(state, bag_grid, policy, insured_grids);

    for (Int rod : rods) {
        const std::string kind = state.item(rod)["kind"];
        if (state.item(rod)["inventory"] == bag_grid) continue;  // insured, and so back already
        const GameState::Spot spot = state.first_spot(kind, bag_grid, false, rod);
        const bool fits = spot.cell != GameState::NO_CELL;
        // If the bag has no room, the rod goes to the shop rather than being lost.
        state.put_at(rod, fits ? bag_grid : "shop", fits ? spot.cell : state.first_space(kind, "shop"),
                     spot.rotated);
    }
    return lost;
}

void clear_loot_marks(GameState& state) {
    for (Int uid : state.uids()) {
        for (const KeyView& mark : {KeyView("loot_day"), KeyView("loaded_loot")})
            if (state.item(uid)["state"].has(mark)) state.edit_item(uid)["state"].erase(mark);
    }
}

}  // namespace EquipmentInsurance
