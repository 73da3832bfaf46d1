// The lines of a story that is played at the water.
#include <sstream>

#include "rules/fishing/fish_stats.h"
#include "screens/fishing/fishing_profession.h"
#include "story/story.h"

std::string Story::_choose_bite(const std::string& fish) {
    std::istringstream words(fish);
    std::string species;
    Int grams = 0;
    words >> species >> grams;
    if (!FishStats::species(species).exists()) return "no such fish: " + species;
    FishingProfession::bites_next = Dict{{"species", species}};
    if (grams > 0) FishingProfession::bites_next.set("weight_g", grams);
    return "";
}

// Holds the reel whenever the green window, as far as it will come in a moment, lies left of the fish.
std::string Story::_reel() {
    constexpr double AHEAD = 0.18, LONGEST = 120;
    const auto* water = _scene->root().find_below<FishingProfession>("FishingProfession");
    if (!water) return "nobody fishes here";
    if (!_until(3, [&] { return water->play().fight(); })) return "nothing bites";
    const Found reel = _find("FishingReel");
    if (!reel.seen) return _missing("FishingReel");
    bool is_held = false;
    const bool is_over = _until(LONGEST, [&] {
        const Fight* fight = water->play().fight();
        const bool holds = fight && fight->window() + AHEAD * fight->window_speed() < fight->fish();
        if (std::exchange(is_held, holds) != holds)
            _finger(holds ? PointerPhase::pressed : PointerPhase::released, reel.place);
        return !fight;
    });
    return is_over ? "" : "the fish neither tires nor gets away";
}
