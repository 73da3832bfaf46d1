#include "story/fishing_lines.h"

#include <sstream>

#include "rules/day/day_cycle.h"
#include "rules/fishing/casting.h"
#include "rules/fishing/fishing_inventory.h"
#include "story/story.h"

std::string FishingLines::play(Stage& stage, const std::string& fish) {
    DayCycle* shop = stage.shop();
    if (!shop) return "no shop is running";
    std::string species;
    Int grams = 500;
    std::istringstream(fish) >> species >> grams;
    std::string refusal = stage.perform("fishing_cast", Dict{{"species", species}, {"weight_g", grams}});
    if (refusal.empty()) refusal = stage.perform("fishing_land", Cast::last(shop->state).caught);
    if (refusal.empty()) refusal = Landing::last(shop->state).obstacle;
    const std::vector<Int> bags = FishingInventory::bags(*shop);
    if (!refusal.empty() || bags.empty()) return refusal;
    return stage.perform("fishing_collect", shop->state.inner_id(bags.front()));
}
