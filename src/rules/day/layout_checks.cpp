// Whether everything in a saved world lies where it may, as it will be when the world comes back.
#include <charconv>
#include <unordered_set>

#include "base/text.h"
#include "rules/day/checks.h"
#include "rules/items/game_state.h"

namespace SnapshotChecks {

// Fish once had other shapes, and the first ones no weight.
static void judge_fish_by_their_time(GameState& state, const SavedWorld& world) {
    const Int policy = world.entries["fish_grid_policy"].whole();
    if (policy == FISH_GRID_POLICY) return;
    for (const auto& [uid, item] : world.items.dict()) {
        if (item["kind"] != "fresh_fish") continue;
        Edit fish = state.edit_item(uid.whole())["state"];
        if (policy == 0) fish["fish_mass_g"] = 1000;
        if (policy == 1) fish["_legacy_fish_grid_policy"] = 1;
    }
}

static std::string_view trimmed(std::string_view text) {
    const std::size_t first = text.find_first_not_of(' ');
    return first == std::string_view::npos ? "" : text.substr(first, text.find_last_not_of(' ') - first + 1);
}

// "12: …" says what is wrong with item 12. The player is told where it lies and what it is.
static std::string told(const GameState& state, const std::string& fault) {
    Int uid = 0;
    const char* const end = fault.data() + fault.size();
    const char* const colon = std::from_chars(fault.data(), end, uid).ptr;
    if (colon == end || *colon != ':' || !state.has_item(uid)) return fault;
    const Value& item = state.item(uid);
    return format_text("%s／%s #%d：%s", state.inventory_name(item["inventory"]),
                       ItemCatalog::name_of(item["kind"]), uid, trimmed(std::string_view(colon + 1, end)));
}

// What may have come to lie wrongly since the world was sound: what lies with something that has changed, and
// what holds that. It follows from what the rules of placing look at; tests compare it with a look at
// everything.
static Value suspects(const SavedWorld& world, const GameState& state) {
    if (world.changed_items.shares_with(world.items)) return state.items();
    Dict suspects;
    std::unordered_set<std::string_view> looked_into;
    for (const auto& [uid, item] : world.changed_items.dict()) {
        const Value &before = world.sound["items"][uid], &inventory = item["inventory"];
        // What lies in a thing is judged by its kind, and by where it stands.
        const bool stands_as_before = item["kind"] == before["kind"] && inventory == before["inventory"];
        if (item["inner"] != "" && !stands_as_before) return state.items();
        if (!looked_into.insert(inventory.text()).second) continue;
        const Value& owner = state.owner_of(inventory);
        if (!owner.is_nothing()) suspects.set(owner["uid"], owner);
        for (const Value& neighbour : state.contents(inventory)) suspects.set(neighbour["uid"], neighbour);
    }
    return suspects;
}

std::string layout_error(const SavedWorld& world) {
    const Int policy = world.entries.get("stack_policy", 1);
    GameState state;
    state.individual_items = world.entries["individual_items"].flag();
    state.legacy_food_stacks = policy < 2;
    state.legacy_material_stacks = policy < STACK_POLICY;
    state.inventories = world.inventories;
    state.set_items(world.items, world.places);
    judge_fish_by_their_time(state, world);
    if (state.invariant_errors(suspects(world, state)).empty()) return "";
    return OVERLAP + told(state, state.invariant_errors().front());  // the first by their order
}

}  // namespace SnapshotChecks
