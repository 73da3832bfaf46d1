/*
 * Plays a cast and a landing as changes of the shop's state, each step refusing before it touches
 * anything. A cast draws a fish and its weight, writes both beside the window and tackle into a
 * side value, and then takes its price. A landing weighs that fish, makes it the profile's pending
 * one and tries to queue it. The flag for a line that is out is set by the cast and erased by the
 * landing or by lose(), while a pending fish blocks the next cast and landing.
 */
#include "rules/fishing/casting.h"

#include <algorithm>

#include "base/outside.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/angling.h"
#include "rules/fishing/career_state.h"
#include "rules/fishing/estuary_balance.h"
#include "rules/fishing/fishing_bait.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/fishing_chum.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/fishing/fishing_loadout.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/fishing/fishing_station.h"
#include "rules/items/proficiency.h"

static constexpr KeyView CAST = "fishing_cast", LANDING = "fishing_landing";

// The first obstacle found is the one told, so the order of the checks decides what the player
// reads.
std::string Cast::error(const DayCycle& shop) {
    if (std::string refusal = FishingStation::access_error(shop); !refusal.empty()) return refusal;
    if (FishingRods::is_old(shop.state)) return FishingRods::WAITING;
    const Value& profile = FishingProfile::record(shop.state);
    if (!profile["pending"].empty()) return "先把刚钓到的鱼收进鱼篓，或将它放生。";
    if (std::string refusal = FishingLoadout::entry_error(shop); !refusal.empty()) return refusal;
    if (shop.survival().stamina < CareerState::CAST_STAMINA_COST) return "体力不足10点，请补充体力后再抛竿。";
    // Only what lies there already counts: one gram below the limit he may still cast, however
    // heavy the next fish is.
    const bool is_full = profile["fish"].size() >= FishingCapacity::COUNT_LIMIT ||
                         FishingCapacity::weight_g(shop.state) >= FishingCapacity::limit_g(shop.state);
    return is_full ? "鱼篓已满，先回家整理鱼获。" : "";
}

static FishSpecies draw_at_lake(const DayCycle& shop, const CareerState& angler, Random& chance) {
    const FishSpecies fish =
        Angling::draw_at_lake(angler.data, angler.rod_info(), angler.attraction(), chance);
    // The ordinary draw above comes first, and this wish replaces it in 85 of 100 cases. Without a
    // wish no further number is taken from the chance.
    const std::string wanted = FishingBond::drawn_by(shop.state, angler.bait()["kind"]);
    constexpr double CHANCE_OF_WANTED = 0.85;
    return !wanted.empty() && chance.real() < CHANCE_OF_WANTED ? FishStats::species(wanted) : fish;
}

std::string Cast::carry_out(DayCycle& shop, const Value& order) {
    if (std::string refusal = error(shop); !refusal.empty()) return refusal;
    GameState& state = shop.state;
    // Made before anything is paid for, because it reads the living shop: bait, chum and tackle
    // must still be there when the fish is drawn.
    const CareerState angler(shop);
    Random chance = order.has("seed") ? Random(order["seed"].whole()) : Outside::chance();
    // An empty pool refuses the cast even when the order names a species.
    const std::vector<FishSpecies> pool = EstuaryBalance::pool(angler.place);
    if (pool.empty()) return "这个钓点暂时没有鱼讯，换个地方试试。";
    const bool at_estuary = EstuaryBalance::is_estuary(angler.place);
    const FishSpecies fish =
        order.has("species") ? FishStats::species(order["species"])
        : at_estuary ? *EstuaryBalance::draw_species(pool, angler.rod_info(), angler.attraction(), chance)
                     : draw_at_lake(shop, angler, chance);
    if (!fish.exists()) return "没有这种鱼。";
    // Rolled even when the order brings its own weight, which then wins. Thrown chum counts here
    // and is used up further down.
    const Int drawn =
        EstuaryBalance::roll_weight(fish, angler.place, FishingChum::is_thrown(angler.data), chance);
    const Int grams = order.get("weight_g", drawn);

    // No refusal comes after this point, so a cast that was turned down has cost nothing.
    Edit profile = FishingProfile::edit(state);
    const Dict caught = Angling::hooked(profile, fish.id, grams, state.day);
    // Window and tackle are kept as they are now, before wear() can use up a piece on its last
    // cast.
    state.side_values.set(
        CAST,
        Dict{{"caught", caught}, {"window", angler.window_size()}, {"tackle", List(angler.active_tackle())}});
    profile[FishingProfile::LINE_IS_OUT] = true;
    profile.erase("chum");
    FishingBait::consume(state, angler.rod);
    RodTackle::wear(state, angler.rod);
    // error() asked for at least this much, so a player with exactly 10 ends at 0.
    shop.survival().stamina -= CareerState::CAST_STAMINA_COST;
    return "";
}

bool Cast::was_broken_off(const GameState& state) {
    return FishingProfile::record(state)[FishingProfile::LINE_IS_OUT].flag();
}

// Bait, wear and stamina stay paid. The side value stays too, so last() can still tell which fish
// it was.
std::string Cast::lose(DayCycle& shop) {
    FishingProfile::edit(shop.state).erase(FishingProfile::LINE_IS_OUT);
    return "";
}

Cast Cast::last(const GameState& state) {
    const Value& told = state.side_values[CAST];
    Cast cast{told["caught"], told["window"].real(), {}};
    for (const Value& id : told["tackle"].list()) cast.tackle.push_back(id);
    return cast;
}

// Into the grid, as far as there is room, and tells what the player has from it.
static std::string store(DayCycle& shop, bool is_personal_best) {
    GameState& state = shop.state;
    // Taken before the fish is queued, as experience is told by the difference: 95 before and 130
    // after make 35 earned.
    const Int before = Proficiency::xp(state, "fishing"), level = Proficiency::level(state, "fishing");
    const std::string obstacle = FishingInventory::queue_pending(shop);
    const Int now = Proficiency::level(state, "fishing");
    // Written whether or not there was room, so Landing::last() also has the reason why a fish
    // still waits.
    state.side_values.set(LANDING, Dict{{"obstacle", obstacle},
                                        {"best", is_personal_best},
                                        {"earned", Proficiency::xp(state, "fishing") - before},
                                        {"level", now},
                                        {"has_risen", now > level},
                                        {"learnt", Proficiency::learnt("fishing", level, now)}});
    return obstacle;
}

std::string Landing::carry_out(DayCycle& shop, const Value& caught) {
    const Value& known = FishingProfile::record(shop.state);
    if (!known["pending"].empty()) return "先把刚钓到的鱼收进鱼篓，或将它放生。";
    if (caught.empty()) return "这条鱼已经游走了。";
    Edit profile = FishingProfile::edit(shop.state);
    const Dict landed = Angling::weighed(profile, caught);
    // This has to stand in the profile before store() runs, since queue_pending() gets no fish
    // handed over and works from the state.
    profile["pending"] = landed;
    profile.erase(FishingProfile::LINE_IS_OUT);
    // A full grid is no failure of the landing: the obstacle goes into the side value only, and
    // the step itself succeeds.
    store(shop, Value(landed)["personal_best"].flag());
    return "";
}

// Here, unlike in carry_out(), the obstacle is returned as the refusal. The personal best is read
// from the waiting fish before store() begins.
std::string Landing::try_again(DayCycle& shop) {
    return store(shop, FishingProfile::record(shop.state)["pending"]["personal_best"].flag());
}

Landing Landing::last(const GameState& state) {
    const Value& told = state.side_values[LANDING];
    return {told["obstacle"] == "", told["obstacle"],         told["best"].flag(), told["earned"].whole(),
            told["level"].whole(),  told["has_risen"].flag(), told["learnt"]};
}
