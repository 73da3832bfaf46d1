#include "rules/guide/item_introductions.h"

#include "base/content.h"
#include "base/text.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/items/item_catalog.h"

namespace ItemIntroductions {

static const Content::Once<Dict> NOTES([] { return Content::texts("introductions.tsv", "kind", "text"); });

std::string of(const std::string& kind) {
    if (const Value* note = NOTES->find(kind)) return note->text();
    if (const FishingTackle* tackle = TackleStats::info(TackleStats::id_for_kind(kind)))
        return std::string(tackle->flavor);
    const std::string& name = ItemCatalog::name_of(kind);
    return format_text("%s，先收好，老板还没想好怎么吆喝。", name.empty() ? kind : name);
}

}  // namespace ItemIntroductions
