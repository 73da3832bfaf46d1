// The player as he stands at the water: the rod that he has chosen, what is fitted to it, and what it does
// for him. It reads the living shop, so make a new one after every change.
//
//     const CareerState angler(game.cycle);
//     label.set_text(format_text("当前绿条总长度 %.1f%%", angler.window_size() * 200));
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "rules/fishing/fish_stats.h"
#include "rules/fishing/fishing_reach.h"
#include "rules/fishing/rod_stats.h"

class CareerState {
public:
    static constexpr Int CAST_STAMINA_COST = 10;
    static constexpr Int TACKLE_USES = 20;  // of a new piece, in casts

    explicit CareerState(const DayCycle& shop);

    const FishingReach reach;
    const Value data;         // his record, see FishingProfile
    const Int rod = 0;        // the chosen one, as long as he can use it now; 0: none
    const std::string place;  // where he fishes; the lake, as long as he is at home

    const FishingRod& rod_info() const;
    const Value& bait() const;  // on the rod; nothing on a bare hook
    double attraction() const;  // of bait and thrown chum together

    // Tackle, by the two places of the rod. What he took off is counted with the pieces that he has.
    std::string attachment(Int slot) const;
    Int uses(Int slot) const;
    std::vector<std::string> active_tackle() const;
    Int tackle_count(const std::string& id) const;

    double window_size() const;  // half the width of the green window, as a share of the control rail
    double capture_efficiency() const;
    double rare_rate() const;                       // the share of rare fish among those that bite there
    double rare_rate_for(double attraction) const;  // and with other bait

private:
    const GameState& _state;
};

// Changes of the chosen rod's tackle.
namespace RodTackle {

std::vector<Int> sources(const FishingReach& reach,
                         const std::string& id);  // pieces to fit, the oldest first

std::string equip(DayCycle& shop, const std::string& id, Int slot);
std::string remove(DayCycle& shop, Int slot);  // it keeps the casts that are left in it
void wear(GameState& state, Int rod);          // one cast's worth

}  // namespace RodTackle
