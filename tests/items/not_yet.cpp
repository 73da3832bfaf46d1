// Stands in for rules that are not written yet, so that a game state can be linked. Each answers "nothing
// special here". Delete a line when its module comes, and this file with the last one.
#include "rules/fishing/bait_stats.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/items/facility_upgrade.h"
#include "rules/livestock/livestock.h"
#include "rules/livestock/rat_traits.h"

bool BaitStats::supports(const std::string&) { return false; }
std::string FishingCapacity::insertion_error(const GameState&, const std::string&, const Value&, Int) {
    return "";
}
std::string StoryItemRules::disposal_error(const GameState&, Int) { return ""; }
bool HuntingPelts::supports(const std::string&) { return false; }
Cell FacilityUpgrade::item_capacity_size(const Value&, Int) { return {}; }
Int FacilityUpgrade::level(const Value&) { return 1; }
Int FacilityUpgrade::limit(const Value&, const std::string&) { return 0; }
Int Livestock::weight(const Value&) { return 0; }
List RatTraits::for_sex(const Value& traits, const std::string&) { return traits; }
