// Stands in for rules that are not written yet, so that a game state can be linked. Each answers "nothing
// special here". Delete a line when its module comes, and this file with the last one.
#include "rules/guide/tutorial_progress.h"

void TutorialProgress::transferred(GameState&, const std::string&, const std::string&, Int) {}
