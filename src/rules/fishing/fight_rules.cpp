/*
 * Works out the numbers by which a hooked fish fights, in the form that Fight reads. A species
 * with a reference fight has that one scaled by its weight; for the others everything follows from
 * weight, rarity, difficulty and price. for_cast() then lets tackle, proficiency and deep water
 * change the result, in that order.
 */
#include "rules/fishing/fight_rules.h"

#include <algorithm>
#include <cmath>

#include "rules/fishing/tackle_stats.h"
#include "rules/items/game_state.h"
#include "rules/items/proficiency.h"

namespace FightRules {

static constexpr double SINKER_FACTOR = 0.75;     // on how fast the fish moves
static constexpr double DEEP_WATER_FACTOR = 1.6;  // on how long an ordinary fish must be held there
// Stands in for a price of 0 or less. Even 0.01 kg is then worth 1000, far above the 80 at which
// relief for cheap fish ends.
static constexpr double NEVER_CHEAP = 100000;     // a price per kilogram

// 0 up to `from`, 1 from `to` on.
static double rise(double from, double to, double at) {
    // The curve is flat at both ends: a quarter of the way gives 0.16, half gives 0.5.
    const double share = std::clamp((at - from) / (to - from), 0.0, 1.0);
    return share * share * (3 - 2 * share);
}

// Seconds to hold: 7 up to 0.35 kg, about 11.5 at 5.175 kg, and 18 from 10 kg on.
double control_seconds_for(double kilograms) {
    return 7 + 11 * std::pow(std::clamp((kilograms - 0.35) / 9.65, 0.0, 1.0), 1.3);
}

// Fish of the estuary are described one by one, as they fight at one weight. A heavier one fights harder.
static Dict estuary_profile(Int grams, const Dict& reference, bool with_sinker) {
    const Value usual = reference;
    const double usual_weight = std::max(1.0, usual["reference_weight_g"].number());
    // Without a weight the fish counts as its usual self, and the ratio is 1.
    const double weight = grams > 0 ? static_cast<double>(grams) : usual_weight;
    // Twice the usual weight gives only 1.16. The upper limit is reached at about 7.3 times the
    // usual weight, the lower at about 0.22 times.
    const double ratio = std::clamp(std::pow(weight / usual_weight, 0.22), 0.72, 1.55);
    const double calm = with_sinker ? SINKER_FACTOR : 1;
    const double seconds = usual["control_seconds"].number() * ratio;
    constexpr double GAIN = 15;

    Dict fight = reference;
    fight.set("estuary_profile", true);
    fight.set("control_seconds", seconds);
    // The sinker comes after the limit, so it slows the fastest fish as well.
    fight.set("speed", std::min(0.48, usual["speed"].number() * std::pow(ratio, 0.35)) * calm);
    fight.set("acceleration", usual["acceleration"].number() * std::pow(ratio, 0.4) * calm);
    fight.set("frequency", usual["frequency"].number() * std::pow(ratio, 0.25) * calm);
    fight.set("amplitude", std::min(0.33, usual["amplitude"].number() * std::pow(ratio, 0.15)));
    fight.set("escape", std::max(3.4, usual["escape"].number() - 0.6 * (ratio - 1)));
    fight.set("gain", GAIN);
    // Gain times seconds, so that holding without a break fills the progress in just that time.
    fight.set("progress_required", GAIN * seconds);
    return fight;
}

// What is light, common or worth little is easier on a thumb, each in its own way.
static Dict lake_profile(Int grams, const FishSpecies& species, bool with_sinker) {
    const double kilograms = std::clamp(static_cast<double>(grams) / 1000, 0.01, 10.0);
    const double mass = 1 + 0.18 * std::pow(kilograms, 1.35);
    const double rarity = species.is_rare() ? 1.25 : species.rarity == "少见" ? 1.1 : 1;
    const double difficulty = static_cast<double>(std::max<Int>(0, species.difficulty - 1));
    const double pressure = mass * rarity * (1 + 0.035 * difficulty);

    const double value = kilograms * (species.price_per_kg > 0 ? species.price_per_kg : NEVER_CHEAP);
    // The stronger reason counts, not the sum: 3 kg at a price of 5 is too heavy for the first,
    // but its value of 15 still gives 0.85.
    const double relief = std::max(1 - rise(0.35, 2, kilograms), 0.85 * (1 - rise(15, 80, value)));
    const bool is_basic = species.rarity == "常见" && species.difficulty <= 2;
    const double gentle = (1 - rise(0.75, 3, kilograms)) * (is_basic ? 1 : 0.5);
    const double easy = 1 - rise(1, 3, kilograms);
    // The easiest fish moves at 0.5 * 0.75 = 0.375 of its pace, before any sinker.
    const double motion =
        (with_sinker ? SINKER_FACTOR : 1) * std::lerp(1, 0.5, relief) * std::lerp(1, 0.75, gentle);

    double loss = std::lerp(1, 0.04, easy);
    // Common fish get the milder of two curves: at 2 kg the factor is about 0.32 instead of 0.52.
    if (is_basic) loss = std::min(loss, std::lerp(0.08, 1, rise(1.5, 3, kilograms)));
    const double base_loss = 7 + 0.6 * pressure;
    // Tied to the base loss, so at the full loss factor a second outside undoes two thirds of a
    // second inside.
    const double gain = 1.5 * base_loss;
    const double seconds = control_seconds_for(kilograms);
    // Light, easy fish leave far more time before they escape: up to 0.35 kg a common one adds 3 +
    // 3 + 1.5 = 7.5 seconds.
    return {
        {"pressure", pressure},
        {"speed", std::min(0.76, 0.34 + 0.065 * pressure) * motion},
        {"acceleration", (1.6 + 0.65 * pressure) * motion},
        {"frequency", (1 + 0.2 * pressure) * motion},
        {"amplitude",
         std::min(0.34, 0.18 + 0.025 * pressure) * std::lerp(1, 0.6, relief) * std::lerp(1, 0.8, gentle)},
        {"sway", std::lerp(1, 0.5, relief) * std::lerp(1, 0.8, gentle)},
        {"period", std::max(3.0, 6.2 - 0.42 * pressure)},
        {"gain", gain},
        {"loss", base_loss * loss},
        {"progress_required", gain * seconds},
        {"control_seconds", seconds},
        {"danger_recovery", std::lerp(1.5, 6, easy)},
        {"landing_seconds", std::lerp(3.7, 4.2, rise(1, 8, kilograms))},
        {"escape", std::max(2.6, 4.2 - 0.25 * (pressure - 1)) + 3 * relief + 3 * easy + 1.5 * gentle},
        {"visual",
         std::min(2.6, 1.3 + 0.22 * pressure) * std::lerp(1, 0.65, relief) * std::lerp(1, 0.8, gentle)},
    };
}

Dict profile(const Value& caught, const FishSpecies& species, bool with_sinker) {
    if (!species.fight_reference.empty())
        return estuary_profile(caught["weight_g"].whole(), species.fight_reference, with_sinker);
    return lake_profile(caught.get("weight_g", 500), species, with_sinker);
}

Dict for_cast(const GameState& state, const Value& caught, const std::vector<std::string>& tackle,
              const std::string& place) {
    const FishSpecies& species = FishStats::species(FishStats::species_id(caught));
    const bool with_sinker = std::ranges::find(tackle, "sinker") != tackle.end();
    // The sinker is already in the profile's motion; the whole tackle list is then applied on top.
    Dict fight = TackleStats::apply_fight(profile(caught, species, with_sinker), tackle);
    fight = Proficiency::fishing_fight(state, fight);
    // Both grow together, so the gain per second stays and only the holding lasts longer: 7
    // seconds become 11.2. It comes last and so multiplies what tackle and proficiency have left.
    if (place == "sunken_bay" && species.fight_reference.empty())
        for (std::string_view key : {"control_seconds", "progress_required"})
            fight.set(key, Value(fight)[key].number() * DEEP_WATER_FACTOR);
    return fight;
}

}  // namespace FightRules
