#include "rules/fishing/fishing_capacity.h"

#include <set>

#include "base/text.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/items/game_state.h"

namespace FishingCapacity {

static constexpr Int BASE_LIMIT_G = 30000, ESTUARY_LIMIT_G = 60000;
static constexpr KeyView UNLOCKED = "estuary_capacity_unlocked";

namespace {

struct Catch {
    Int count = 0, grams = 0;
};

}  // namespace

static Catch total(const GameState& state, Int ignored_uid = 0) {
    Catch all;
    std::set<Int> seen;
    for (const Value& fish : state.contents(CATCH_GRID)) {
        if (fish["kind"] != "fresh_fish" || fish["uid"] == ignored_uid) continue;
        ++all.count;
        all.grams = sum(all.grams, fish["state"]["fish_mass_g"].whole());
        seen.insert(fish["state"]["catch_id"].whole());
    }
    for (const Value& caught : FishingProfile::record(state)["fish"].list()) {
        Int id = caught["uid"].whole();
        bool again = id > 0 && !seen.insert(id).second;
        if (again || !caught.is_dict()) continue;
        ++all.count;
        all.grams = sum(all.grams, caught["weight_g"].whole());
    }
    return all;
}

Int limit_g(const GameState& state) {
    bool done = state.inventories["shop"]["fishing_bond"]["completed_day"].whole() > 0;
    return done || FishingProfile::record(state)[UNLOCKED].flag() ? ESTUARY_LIMIT_G : BASE_LIMIT_G;
}

Int count(const GameState& state) { return total(state).count; }

Int weight_g(const GameState& state) { return total(state).grams; }

std::string insertion_error(const GameState& state, const std::string& kind, const Value& properties,
                            Int ignored_uid) {
    if (kind != "fresh_fish") return "鱼获格只放钓到的鱼。";
    if (state.item(ignored_uid)["inventory"] == CATCH_GRID) return "";
    Int grams = properties["fish_mass_g"].whole();
    if (grams < 1) return "鱼获重量无效。";
    if (grams > NEW_FISH_LIMIT_G) return TOO_HEAVY;
    Catch held = total(state, ignored_uid);
    if (held.count >= COUNT_LIMIT) return "鱼篓已满24条，这条鱼仍保留；请先整理鱼获。";
    Int limit = limit_g(state);
    if (sum(held.grams, grams) <= limit) return "";
    return format_text("鱼篓超过%dkg，这条鱼仍保留；请先整理鱼获。", limit / 1000);
}

bool ensure(GameState& state) {
    const Value& known = FishingProfile::record(state);
    bool open = !known.has(UNLOCKED) || known[UNLOCKED] == false;
    if (known.empty() || !open || limit_g(state) != ESTUARY_LIMIT_G) return false;
    FishingProfile::edit(state)[UNLOCKED] = true;
    return true;
}

std::string validation_error(const Value& inventories) {
    const Value& known = inventories["shop"][FishingProfile::KEY];
    return known.has(UNLOCKED) && !known[UNLOCKED].is_flag() ? "鱼篓扩容标记无效。" : "";
}

}  // namespace FishingCapacity
