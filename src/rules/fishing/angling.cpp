/*
 * Draws the fish that bite, turns them into catches and keeps the records and the spare tackle in
 * the fishing profile. A bite becomes a catch with a number of its own, and weighing then compares
 * it with the heaviest of its species. Spare tackle is held as a count and as a list of the casts
 * left in the pieces. One function writes both, so that they stay in step.
 */
#include "rules/fishing/angling.h"

#include <algorithm>

#include "rules/fishing/career_state.h"
#include "rules/fishing/estuary_balance.h"
#include "rules/fishing/fishing_station.h"
#include "rules/fishing/tackle_stats.h"

namespace Angling {

// 0: as heavy as they come.
static Int beginner_weight_limit(const Value& profile) {
    constexpr Int LIMITS[] = {600, 700, 900, 1200, 1500};
    // The next number tells how many fish were hooked before: 1 means none and a limit of 600 g, 5
    // means four and 1500 g, and from 6 on there is no limit. Having chum in the profile lifts the
    // limit at once.
    const Int casts = std::max<Int>(0, profile["next_id"].whole() - 1);
    return profile.has("chum") || casts >= std::ssize(LIMITS) ? 0 : LIMITS[casts];
}

FishSpecies draw_at_lake(const Value& profile, const FishingRod& rod, double attraction, Random& chance) {
    std::vector<FishSpecies> pool = EstuaryBalance::pool(FishingStation::PLACE_ID);
    FishSpecies fish = *EstuaryBalance::draw_species(pool, rod, attraction, chance);
    const Int limit = beginner_weight_limit(profile);
    if (limit == 0) return fish;
    // A beginner draws again from the common fish that can be light enough. If none are left, the
    // first draw stands, and its upper weight is lowered all the same.
    std::erase_if(pool, [&](const FishSpecies& one) { return one.is_rare() || one.min_weight_g > limit; });
    if (!pool.empty()) fish = *EstuaryBalance::draw_species(pool, rod, attraction, chance);
    fish.max_weight_g = std::min(fish.max_weight_g, limit);
    return fish;
}

Dict hooked(Edit profile, const std::string& species, Int grams, Int day) {
    const Int number = profile["next_id"].whole();
    // Moving the number on keeps the uids within a profile apart, and it also uses up one of the
    // beginner's small fish.
    profile["next_id"] = number + 1;
    return {{"uid", number},     {"id", species},
            {"weight_g", grams}, {"length_cm", FishStats::length_for(species, grams)},
            {"quality", "鲜活"}, {"day", day}};
}

Dict weighed(Edit profile, const Value& caught) {
    const Int heaviest = profile["weight_records"][caught["id"]].whole(), grams = caught["weight_g"].whole();
    Dict landed = caught;
    // Equalling the record isn't a new best: after 800 g, another 800 doesn't count, but 801 does.
    // The flag has to be set from the old record, before that is replaced.
    landed.set("personal_best", grams > heaviest);
    Dict records(profile["weight_records"]);
    records.set(caught["id"], std::max(heaviest, grams));
    profile["weight_records"] = records;
    return landed;
}

static std::string least_uses_key(const std::string& id) { return "stored_" + id + "_uses"; }

// The first shops only knew the least of them.
static List stored_wear(const Value& profile, const std::string& id) {
    // The lower bound matters: no stored piece is ever read as having 0 casts left, since take_up
    // returns 0 for "none there".
    const auto within = [](Int uses) { return std::clamp<Int>(uses, 1, CareerState::TACKLE_USES); };
    const Value& known = profile["tackle_storage"][id];
    const Int least = within(profile.get(least_uses_key(id), CareerState::TACKLE_USES));
    List uses;
    // The count in the supplies decides how many pieces there are. Those without an entry of their
    // own get the least known wear: a count of 3 with entries 9 and 5 and a least of 5 gives 9, 5,
    // 5.
    for (Int piece = 0; piece < profile["supplies"][id].whole(); ++piece)
        uses.push(known.has(piece) ? within(known[piece].whole()) : least);
    return uses;
}

// Writes count, list and least value together. When the last piece goes, the entries for its wear
// go too, and the whole storage is dropped once it is empty.
static void store_wear(Edit profile, const std::string& id, const List& uses) {
    Dict supplies(profile["supplies"]), storage(profile["tackle_storage"]);
    supplies.set(id, uses.size());
    profile["supplies"] = supplies;
    if (uses.empty()) {
        storage.erase(id);
        profile.erase(least_uses_key(id));
    } else {
        const auto left = [](const Value& piece) { return piece.whole(); };
        storage.set(id, uses);
        profile[least_uses_key(id)] = std::ranges::min(uses.list(), {}, left);
    }
    profile["tackle_storage"] = storage;
    if (storage.empty()) profile.erase("tackle_storage");
}

// Pieces are added at the end and taken from the end, so the order of the list must be kept.
void lay_aside(Edit profile, const std::string& id, Int uses) {
    List pieces = stored_wear(profile, id);
    pieces.push(uses);
    store_wear(profile, id, pieces);
}

Int take_up(Edit profile, const std::string& id) {
    const List pieces = stored_wear(profile, id);
    if (pieces.empty()) return 0;
    List others;
    for (Int piece = 0; piece < pieces.size() - 1; ++piece) others.push(pieces[piece]);
    store_wear(profile, id, others);
    return pieces[pieces.size() - 1].whole();
}

bool is_tackle_slot(Int slot) { return slot == 0 || slot == 1; }

std::string fitting_error(const std::string& id, bool has_one, const std::array<std::string, 2>& fitted,
                          Int slot) {
    if (!is_tackle_slot(slot)) return "请选择强化格。";
    if (!has_one || !TackleStats::info(id)) return "没有可安装的配件。";
    // The slot has been checked by now, so `other` is sure to be the opposite place.
    const std::string &here = fitted[slot == 0 ? 0 : 1], &other = fitted[slot == 0 ? 1 : 0];
    if (!here.empty()) return "先卸下这个格子里的配件。";
    if (other == id) return "这件配件已经装在鱼竿上了。";
    return TackleStats::compatible(id, other) ? "" : "两种浮漂不能同时安装，请先卸下另一件浮漂。";
}

}  // namespace Angling
