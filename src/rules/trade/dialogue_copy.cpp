#include "rules/trade/dialogue_copy.h"

#include <unordered_map>
#include <vector>

#include "base/chance.h"
#include "base/content.h"
#include "base/text.h"

namespace DialogueCopy {

static const Content::Once<std::unordered_map<std::string, std::vector<std::string>>> LINES([] {
    std::unordered_map<std::string, std::vector<std::string>> lines;
    for (const char* file : {"dialogue.tsv", "street_story.tsv"}) {
        for (const Content::Row& row : Content::Table(file))
            lines[row.text("line")].push_back(row.text("text"));
    }
    return lines;
});

static std::string filled(std::string text, const Value& values) {
    for (const auto& [name, value] : values.dict()) {
        const std::string place = "【" + std::string(name.text()) + "】", filling = to_text(value);
        for (std::size_t at = 0; (at = text.find(place, at)) != std::string::npos; at += filling.size())
            text.replace(at, place.size(), filling);
    }
    return text;
}

std::string line(const std::string& id, const Value& client, const Value& values, Int salt) {
    const auto found = LINES->find(id);
    if (found == LINES->end()) return "";
    const std::vector<std::string>& variants = found->second;
    const std::string& speaker = client.has("id") ? client["id"] : client["contact"];
    const std::string seed = format_text("%s:%s:%d:%d", id, speaker, client["social"].get("rounds", 0), salt);
    const Int choice = modulo(text_hash(seed), static_cast<Int>(variants.size()));
    return filled(variants[static_cast<std::size_t>(choice)], values);
}

}  // namespace DialogueCopy
