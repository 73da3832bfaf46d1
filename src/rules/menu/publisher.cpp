/*
 * Keeps the publisher's facts from one table and sets them into texts that name them in braces.
 * Rows for players become the list of contributors, all others named values, which fill looks up
 * through value.
 */
#include "rules/menu/publisher.h"

#include <map>

#include "base/content.h"

namespace Publisher {

static constexpr const char* FILE_NAME = "publisher.tsv";

struct Facts {
    std::map<std::string, std::string> values;
    std::vector<Contributor> contributors;
};
static const Content::Once<Facts> FACTS([] {
    Facts facts;
    for (const Content::Row& row : Content::Table(FILE_NAME)) {
        if (row.text("what") == "player") {
            facts.contributors.push_back(
                {row.text("value"), row.text("sort_key"), row.text("user"), row.text("source")});
        } else {
            // If a name occurs twice, the later row wins.
            facts.values[row.text("what")] = row.text("value");
        }
    }
    return facts;
});

const std::vector<Contributor>& contributors() { return FACTS->contributors; }

const std::string& value(const std::string& what) {
    const auto found = FACTS->values.find(what);
    // A missing value is a fault in the content and throws, so a text never appears with a gap.
    if (found == FACTS->values.end()) throw ContentFault(FILE_NAME, "'" + what + "'", "is missing");
    return found->second;
}

// "Write to {group} today" gives three parts: "Write to ", the value of "group" and " today".
std::vector<TextPart> fill(const std::string& text) {
    std::vector<TextPart> parts;
    const auto add = [&](const std::string& part) {
        // Empty pieces are left out, so a text that is just one brace gives one part. A part is a
        // link only if it begins with the address.
        if (!part.empty()) parts.push_back({part, part.starts_with("https://")});
    };
    std::size_t from = 0;
    for (std::size_t open; (open = text.find('{', from)) != std::string::npos;) {
        const std::size_t close = text.find('}', open);
        add(text.substr(from, open - from));
        add(value(text.substr(open + 1, close - open - 1)));
        // The search goes on behind the brace in the original text, so braces within a value are
        // not filled in.
        from = close + 1;
    }
    add(text.substr(from));
    return parts;
}

}  // namespace Publisher
