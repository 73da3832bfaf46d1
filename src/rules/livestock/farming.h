// Crops in their soil troughs: planted from seeds, grown by the night, reaped. Every night a trough pays for
// its plants in water and fertility; when it has too little, they take turns.
//
// A plant is an item of the kind "crop" in the trough's grid: {species, progress, required, harvests} and the
// traits of its seed.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/day/settlement.h"

class GameState;

// What plants take out of their soil in a night: units of water, and points of fertility.
struct GrowthNeeds {
    Int water = 0, fertility = 0;
};

// What tonight would bring in one trough.
struct GrowthPlan {
    std::vector<Value> growing, chosen;  // what isn't ripe, the oldest first; those of them that will grow
    GrowthNeeds needs, full;             // of the chosen, and of all that would grow
    Int next_uid = 0;                    // whose turn comes first next time; 0 when all of them grow
};

class Farming {
public:
    static constexpr Int ML_PER_WATER_UNIT = 250, FULL_FERTILITY = 100;

    explicit Farming(GameState& shop) : state(shop) {}
    GameState& state;
    Int last_settled_day = 0;

    std::vector<Value> crops(Int soil) const;
    static bool ripe(const Value& crop);
    Settlement settle_day(Int day);

    // All that a plant gives, and at least one seed, go to the destination, or nothing happens.
    std::string harvest(Int crop, const std::string& destination);
    std::string uproot(Int crop);
    static Int seed_reward(const Value& crop);  // the seeds of its next harvest

    GrowthPlan growth_preview(Int soil) const;
    // What these plants would take tonight. An earlier night may have left a fraction over.
    static GrowthNeeds talent_needs(const GameState& state, const Value& soil,
                                    const std::vector<Value>& plants);

    // For the player.
    std::string growth_status(Int soil) const;
    Lines poor_fields() const;  // a line for each that has too little for tonight
    static std::string describe(const Value& crop);
    static std::string use_of(const Value& item);  // of seeds, fertilizers and the sickle, or ""

    static bool is_fertilizer(const std::string& kind);
    // One unit, or as much of a concentrated fertilizer as the soil can take.
    static std::string apply_fertilizer(GameState& state, Int fertilizer, Int soil);

    // The shop of plain lists: its buttons take what they need from the stock themselves.
    Int available(const std::string& kind) const;
    std::string plant(Int soil, Cell cell, const std::string& species);
    std::string water(Int soil);
    std::string fertilize(Int soil);
    std::string report(Int soil) const;
};
