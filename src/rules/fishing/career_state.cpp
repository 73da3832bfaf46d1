/*
 * Brings together what a cast depends on: what is within reach of the shop, the fishing profile,
 * the rod and the place. The constructor settles these, and the methods combine them with bait,
 * chum, tackle and proficiency into the figures for the fight and for rare fish.
 */
#include "rules/fishing/career_state.h"

#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/fishing/bait_stats.h"
#include "rules/fishing/estuary_balance.h"
#include "rules/fishing/fishing_bait.h"
#include "rules/fishing/fishing_chum.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/fishing/fishing_station.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/items/proficiency.h"

// A selected rod that is out of reach counts as none, which is 0 from here on.
static Int usable_rod(const FishingReach& reach) {
    const Int rod = FishingRods::selected(reach.state);
    return FishingRods::accessible(reach, rod) ? rod : 0;
}

static std::string fishing_place(const Exploration& outing) {
    return outing.active() ? outing.current_place() : FishingStation::PLACE_ID;
}

// The rod is worked out from `reach`, so `reach` has to be declared before it in the class:
// members are initialised in the order of declaration.
CareerState::CareerState(const DayCycle& shop)
    : reach(shop),
      data(FishingProfile::record(shop.state)),
      rod(usable_rod(reach)),
      place(fishing_place(shop.exploration())),
      _state(shop.state) {}

const FishingRod& CareerState::rod_info() const {
    // Without a usable rod, the kind noted as equipped in the profile supplies the figures.
    return RodStats::info(rod > 0 ? _state.item(rod)["kind"].text() : data["equipped"].text());
}

const Value& CareerState::bait() const { return FishingBait::item(_state, rod); }

double CareerState::attraction() const {
    // Bait and chum multiply: a bait of 1.5 with chum of 2 gives 3. Without bait the first factor
    // is 1.
    return BaitStats::factor(bait()["kind"]) * FishingChum::attraction(data);
}

std::string CareerState::attachment(Int slot) const {
    return _state.item(rod)["state"]["fishing_tackle_slots"][slot];
}

Int CareerState::uses(Int slot) const {
    return _state.item(rod)["state"]["fishing_tackle_uses"][slot].whole();
}

std::vector<std::string> CareerState::active_tackle() const {
    std::vector<std::string> fitted;
    // Empty places are left out, so a position in this list doesn't tell the slot.
    for (const Int slot : {0, 1})
        if (std::string id = attachment(slot); !id.empty()) fitted.push_back(id);
    return fitted;
}

// Adds the spare pieces noted in the profile to those lying as items within reach. A negative note
// counts as 0.
Int CareerState::tackle_count(const std::string& id) const {
    Int count = std::max<Int>(0, data["supplies"][id].whole());
    for (const Int uid : RodTackle::sources(reach, id)) count += _state.item(uid)["quantity"].whole();
    return count;
}

double CareerState::window_size() const {
    constexpr double FOR_BAIT = 0.002;
    // The parts are added up, and the share for bait is the same whatever its grade.
    return rod_info().window + TackleStats::window_bonus(active_tackle()) +
           (bait().is_nothing() ? 0 : FOR_BAIT) + Proficiency::effect(_state, "fishing_window");
}

double CareerState::capture_efficiency() const {
    // Starts from a fight without any gain, since only the efficiency that the tackle yields is
    // read from the result.
    const Dict plain{{"gain", 0.0}, {"control_seconds", 0.0}};
    return TackleStats::apply_fight(plain, active_tackle())["capture_efficiency"].number() *
           Proficiency::effect(_state, "fishing_capture");
}

double CareerState::rare_rate() const { return rare_rate_for(attraction()); }

// Takes the attraction as an argument, so the rate can be worked out for another value than the
// present one, with the same rod and place.
double CareerState::rare_rate_for(double attraction) const {
    return RodStats::rare_rate(rod_info(), attraction, EstuaryBalance::pool(place));
}
