#include "rules/guide/item_metadata.h"

#include <algorithm>

#include "base/content.h"

namespace ItemMetadata {

static const Content::Once<Dict> ROWS([] {
    Dict rows;
    for (const Content::Row& line : Content::Table("items.tsv")) {
        if (const std::string& category = line.text("category"); category_label(category) == category)
            line.fault("category", "it has no label");
        Dict row{{"tags", line.words("tags")}};
        if (!line.is_empty("unit")) row.set("unit", line.text("unit"));
        if (!line.is_empty("base_price")) {
            row.set("purchase_price_initial", line.whole("purchase_price"));
            row.set("current_base_price_initial", line.whole("base_price"));
        }
        rows.set(line.text("kind"), row);
    }
    return rows;
});

static const Content::Once<Dict> TAG_LABELS([] { return Content::texts("item_tags.tsv", "tag", "label"); });

static const Content::Once<List> NEW([] {
    List kinds;
    for (const Content::Row& line : Content::Table("new_things.tsv")) kinds.push(line.text("kind"));
    return kinds;
});

const List& new_ids() { return *NEW; }
const Value& row(const std::string& kind) { return (*ROWS)[kind]; }
bool has_tag(const std::string& kind, const std::string& tag) { return row(kind)["tags"].contains(tag); }

std::string category_label(const std::string& key) {
    const auto found = std::ranges::find(CATEGORIES, key, &Category::key);
    return found == std::end(CATEGORIES) ? key : std::string(found->label);
}

std::string tag_label(const std::string& tag) { return (*TAG_LABELS)[tag]; }

}  // namespace ItemMetadata
