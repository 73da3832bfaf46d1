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

namespace {

// What may have come to lie wrongly since the world was sound: what lies with something that has changed, and
// what holds that. It follows from what the rules of placing look at; tests compare it with a look at
// everything.
class Suspects {
public:
    explicit Suspects(const SavedWorld& world) : _everything(world.sound_items.empty()) {
        if (_everything) return;
        for (const auto& [uid, item] : world.items.dict()) {
            const Value& before = world.sound_items[uid];
            if (item.shares_with(before)) continue;
            const Value& inventory = item["inventory"];
            _inventories.insert(inventory.text());
            _owners.insert(world.inventories[inventory]["owner"].whole());
            // What lies in a thing is judged by its kind, and by where it stands.
            const bool stands_as_before = item["kind"] == before["kind"] && inventory == before["inventory"];
            if (item["inner"] != "" && !stands_as_before) _everything = true;
        }
    }
    bool include(const Value& item) const {
        return _everything || _inventories.contains(item["inventory"].text()) ||
               _owners.contains(item["uid"].whole());
    }

private:
    std::unordered_set<std::string_view> _inventories;
    std::unordered_set<Int> _owners;
    bool _everything;
};

}  // namespace

std::string layout_error(const SavedWorld& world) {
    const Int policy = world.entries.get("stack_policy", 1);
    GameState state;
    state.individual_items = world.entries["individual_items"].flag();
    state.legacy_food_stacks = policy < 2;
    state.legacy_material_stacks = policy < STACK_POLICY;
    state.inventories = world.inventories;
    state.set_items(world.items);
    judge_fish_by_their_time(state, world);
    const Suspects suspects(world);
    const auto faults = state.invariant_errors([&](const Value& item) { return suspects.include(item); });
    return faults.empty() ? "" : OVERLAP + told(state, faults.front());
}

}  // namespace SnapshotChecks
