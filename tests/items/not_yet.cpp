// Stands in for rules that are not written yet, so that a game state can be linked. Each answers "nothing
// special here". Delete a line when its module comes, and this file with the last one.
#include "rules/fishing/bait_stats.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/livestock.h"
#include "rules/livestock/rat_traits.h"

bool BaitStats::supports(const std::string&) { return false; }
std::string FishingCapacity::insertion_error(const GameState&, const std::string&, const Value&, Int) {
    return "";
}
std::string StoryItemRules::disposal_error(const GameState&, Int) { return ""; }
bool HuntingPelts::supports(const std::string& kind) { return kind == "rabbit_pelt" || kind == "roe_pelt"; }
Cell FacilityUpgrade::item_capacity_size(const Value& item, Int) {
    return ItemCatalog::get_definition(item["kind"]).inside;
}
Int FacilityUpgrade::level(const Value&) { return 1; }
Int FacilityUpgrade::limit(const Value&, const std::string&) { return 6; }
Int Livestock::weight(const Value&) { return 0; }
List RatTraits::for_sex(const Value& traits, const std::string&) { return traits; }
void TutorialProgress::transferred(GameState&, const std::string&, const std::string&, Int) {}
