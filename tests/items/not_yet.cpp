// Stands in for rules that are not written yet, so that a game state can be linked. Each answers "nothing
// special here". Delete a line when its module comes, and this file with the last one.
#include "rules/guide/tutorial_progress.h"
#include "rules/livestock/livestock.h"
#include "rules/livestock/rat_traits.h"

void TutorialProgress::transferred(GameState&, const std::string&, const std::string&, Int) {}
Int Livestock::weight(const Value&) { return 0; }
List RatTraits::for_sex(const Value& traits, const std::string&) { return traits; }
