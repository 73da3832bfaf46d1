/*
 * Builds the credits page from its table and puts the thanked players, sorted by name key, in the
 * row meant for them.
 */
#include "rules/menu/player_feedback_credits.h"

#include <algorithm>

#include "base/content.h"
#include "base/text.h"

namespace PlayerFeedbackCredits {

static std::string in_small_letters(std::string text) {
    // std::tolower is undefined for negative values, which the bytes of a UTF-8 name can have as
    // plain char; hence the unsigned parameter.
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return text;
}

std::vector<Contributor> sorted_contributors() {
    std::vector<Contributor> sorted = Publisher::contributors();
    // Compared without regard to case: "adam" comes before "Bob", though a capital B is the
    // smaller byte. The order of equal keys is not fixed.
    std::ranges::sort(sorted, {},
                      [](const Contributor& player) { return in_small_letters(player.sort_key); });
    return sorted;
}

static std::string names() {
    std::vector<std::string> names;
    for (const Contributor& player : sorted_contributors()) names.push_back(player.name);
    return joined(names, "\n");
}

static const Content::Once<std::vector<CreditsLine>> LINES([] {
    std::vector<CreditsLine> lines;
    for (const Content::Row& row : Content::Table("credits.tsv")) {
        CreditsLine line{row.one_of("what", {"text", "rule", "picture", "players"}), row.whole("size", 0),
                         row.text("name")};
        // Only the words of each part are kept, so an address is plain text here.
        for (const TextPart& part : Publisher::fill(row.text("text"))) line.text += part.text;
        // The row becomes an ordinary text with one name per line. It keeps its size and name, but
        // its own text is dropped.
        if (line.what == "players") line = {"text", line.size, line.name, names()};
        lines.push_back(line);
    }
    return lines;
});

const std::vector<CreditsLine>& lines() { return *LINES; }

}  // namespace PlayerFeedbackCredits
