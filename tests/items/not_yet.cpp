// Stands in for rules that are not written yet. Delete a line when its module comes, and this file with the
// last one.
#include "rules/guide/item_metadata.h"
#include "rules/guide/tutorial_progress.h"

const Value& ItemMetadata::row(const std::string&) {
    static const Value NOTHING;
    return NOTHING;
}
void TutorialProgress::transferred(GameState&, const std::string&, const std::string&, Int) {}
