#include "rules/fishing/casting.h"

#include <algorithm>

#include "base/outside.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/survival.h"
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

std::string Cast::error(const DayCycle& shop) {
    if (std::string refusal = FishingStation::access_error(shop); !refusal.empty()) return refusal;
    if (FishingRods::is_old(shop.state)) return "旧鱼竿尚未迁移，请腾出库存空间后重新进入渔站。";
    const Value& profile = FishingProfile::record(shop.state);
    if (!profile["pending"].empty()) return "先把刚钓到的鱼收进鱼篓，或将它放生。";
    if (std::string refusal = FishingLoadout::entry_error(shop); !refusal.empty()) return refusal;
    if (shop.survival().stamina < CareerState::CAST_STAMINA_COST) return "体力不足10点，请补充体力后再抛竿。";
    const bool is_full = profile["fish"].size() >= FishingCapacity::COUNT_LIMIT ||
                         FishingCapacity::weight_g(shop.state) >= FishingCapacity::limit_g(shop.state);
    return is_full ? "鱼篓已满，先回家整理鱼获。" : "";
}

namespace {

// The first five casts at the lake bring small fish: a beginner can hold them. 0: as heavy as they come.
Int beginner_weight_limit(const Value& profile) {
    constexpr Int LIMITS[] = {600, 700, 900, 1200, 1500};
    const Int casts = std::max<Int>(0, profile["next_id"].whole() - 1);
    return profile.has("chum") || casts >= std::ssize(LIMITS) ? 0 : LIMITS[casts];
}

FishSpecies draw_at_lake(const DayCycle& shop, const CareerState& angler,
                         const std::vector<FishSpecies>& pool, Random& chance) {
    const auto draw = [&](const std::vector<FishSpecies>& from) {
        return *EstuaryBalance::draw_species(from, angler.rod_info(), angler.attraction(), chance);
    };
    FishSpecies fish = draw(pool);
    const Int limit = beginner_weight_limit(angler.data);
    if (limit > 0) {
        std::vector<FishSpecies> gentle = pool;
        std::erase_if(gentle,
                      [&](const FishSpecies& one) { return one.is_rare() || one.min_weight_g > limit; });
        if (!gentle.empty()) fish = draw(gentle);
    }
    const std::string wanted = FishingBond::drawn_by(shop.state, angler.bait()["kind"]);
    constexpr double CHANCE_OF_WANTED = 0.85;
    if (!wanted.empty() && chance.real() < CHANCE_OF_WANTED) return FishStats::species(wanted);
    if (limit > 0) fish.max_weight_g = std::min(fish.max_weight_g, limit);
    return fish;
}

}  // namespace

std::string Cast::carry_out(DayCycle& shop, const Value& order) {
    if (std::string refusal = error(shop); !refusal.empty()) return refusal;
    GameState& state = shop.state;
    const CareerState angler(shop);
    Random chance = order.has("seed") ? Random(order["seed"].whole()) : Outside::chance();
    const std::vector<FishSpecies> pool = EstuaryBalance::pool(angler.place);
    if (pool.empty()) return "这个钓点暂时没有鱼讯，换个地方试试。";
    const bool at_estuary = EstuaryBalance::is_estuary(angler.place);
    const FishSpecies fish =
        order.has("species") ? FishStats::species(order["species"])
        : at_estuary ? *EstuaryBalance::draw_species(pool, angler.rod_info(), angler.attraction(), chance)
                     : draw_at_lake(shop, angler, pool, chance);
    if (!fish.exists()) return "没有这种鱼。";
    const Int drawn =
        EstuaryBalance::roll_weight(fish, angler.place, FishingChum::is_thrown(angler.data), chance);
    const Int grams = order.get("weight_g", drawn);

    Edit profile = FishingProfile::edit(state);
    const Dict caught{{"uid", profile["next_id"]}, {"id", fish.id},
                      {"weight_g", grams},         {"length_cm", FishStats::length_for(fish.id, grams)},
                      {"quality", "鲜活"},         {"day", state.day}};
    state.side_values.set(
        CAST,
        Dict{{"caught", caught}, {"window", angler.window_size()}, {"tackle", List(angler.active_tackle())}});
    profile["next_id"] += 1;
    profile.erase("chum");
    FishingBait::consume(state, angler.rod);
    RodTackle::wear(state, angler.rod);
    shop.survival().stamina -= CareerState::CAST_STAMINA_COST;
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
    const Int before = Proficiency::xp(state, "fishing"), level = Proficiency::level(state, "fishing");
    const std::string obstacle = FishingInventory::queue_pending(shop);
    const Int now = Proficiency::level(state, "fishing");
    state.side_values.set(LANDING, Dict{{"obstacle", obstacle},
                                        {"best", is_personal_best},
                                        {"earned", Proficiency::xp(state, "fishing") - before},
                                        {"level", now},
                                        {"has_risen", now > level}});
    return obstacle;
}

std::string Landing::carry_out(DayCycle& shop, const Value& caught) {
    const Value& known = FishingProfile::record(shop.state);
    if (!known["pending"].empty()) return "先把刚钓到的鱼收进鱼篓，或将它放生。";
    if (caught.empty()) return "这条鱼已经游走了。";
    Edit profile = FishingProfile::edit(shop.state);
    const Int heaviest = profile["weight_records"][caught["id"]].whole(), grams = caught["weight_g"].whole();
    Dict landed = caught;
    landed.set("personal_best", grams > heaviest);
    Dict records(profile["weight_records"]);
    records.set(caught["id"], std::max(heaviest, grams));
    profile["weight_records"] = records;
    profile["pending"] = landed;
    store(shop, grams > heaviest);
    return "";
}

std::string Landing::try_again(DayCycle& shop) {
    return store(shop, FishingProfile::record(shop.state)["pending"]["personal_best"].flag());
}

Landing Landing::last(const GameState& state) {
    const Value& told = state.side_values[LANDING];
    return {told["obstacle"] == "", told["obstacle"],      told["best"].flag(),
            told["earned"].whole(), told["level"].whole(), told["has_risen"].flag()};
}
