// Stands in for rules that are not written yet, so that a game state can be linked. Each answers "nothing
// special here". Delete a line when its module comes, and this file with the last one.
#include "rules/livestock/livestock.h"
#include "rules/livestock/rat_traits.h"
#include "rules/menu/opening_supplies.h"

Int Livestock::weight(const Value&) { return 0; }
List RatTraits::for_sex(const Value& traits, const std::string&) { return traits; }
bool OpeningSupplies::enabled(const GameState&, const std::string&) { return false; }
