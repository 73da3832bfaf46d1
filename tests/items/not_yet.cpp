// Stands in for rules that are not written yet, so that a game state can be linked. Each answers "nothing
// special here". Delete a line when its module comes, and this file with the last one.
#include "rules/livestock/livestock.h"
#include "rules/livestock/rat_traits.h"

Int Livestock::weight(const Value&) { return 0; }
List RatTraits::for_sex(const Value& traits, const std::string&) { return traits; }
