/*
 * Sorts what was told by its kind, keeps the order of telling within a kind, and folds equal
 * neighbours, so three alike become one line with ×3.
 */
#include "rules/day/morning_news.h"

#include <algorithm>

#include "base/text.h"

Lines MorningNews::lines() const {
    std::vector<Told> sorted = _told;
    std::ranges::stable_sort(sorted, {}, &Told::about);
    Lines lines;
    for (auto at = sorted.begin(), next = at; at != sorted.end(); at = next) {
        next = std::find_if(at, sorted.end(), [&](const Told& other) { return other.line != at->line; });
        const auto times = next - at;
        lines.push_back(times > 1 ? format_text("%s ×%d", at->line, times) : at->line);
    }
    return lines;
}
