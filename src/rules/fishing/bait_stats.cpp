/*
 * Looks baits up by kind in one table and gives neutral answers for whatever isn't in it: not
 * supported, not for sale, a factor of 1 and no description.
 */
#include "rules/fishing/bait_stats.h"

#include <algorithm>

#include "base/text.h"

namespace BaitStats {

namespace {

struct Bait {
    std::string_view kind, grade;
    double factor;
    bool story_only = false;
};
constexpr Bait BAITS[] = {{"fishing_bait_han_special", "剧情专属", 3.0, true},
                          {"fishing_bait", "普通", 1.0},
                          {"fishing_bait_redworm", "精良", 1.5},
                          {"fishing_bait_aroma", "稀有", 2.2},
                          {"fishing_bait_secret", "珍贵", 3.0}};

// Points into the table, or is null for an unknown kind, which the callers have to check before
// they read a field.
const Bait* find(const std::string& kind) {
    auto found = std::ranges::find(BAITS, kind, &Bait::kind);
    return found == std::end(BAITS) ? nullptr : found;
}

}  // namespace

bool supports(const std::string& kind) { return find(kind) != nullptr; }

bool purchasable(const std::string& kind) {
    const Bait* bait = find(kind);
    return bait && !bait->story_only;
}

double factor(const std::string& kind) {
    const Bait* bait = find(kind);
    return bait ? bait->factor : 1.0;
}

std::string summary(const std::string& kind) {
    const Bait* bait = find(kind);
    if (!bait) return "";
    if (bait->story_only) {
        return "老韩委托专用，可在湖湾渔站引来金钱鱼。\n"
               "装竿生效，每次抛竿消耗1份；稀有鱼吸引力 +200%，绿条总长度 +0.4 个百分点。";
    }
    // The factor is shown as what it adds: 1.5 becomes +50% and 2.2 becomes +120%. Rounding is
    // needed because 2.2 - 1 isn't exactly 1.2 in floating point.
    return format_text(
        "%s鱼饵 · 稀有鱼吸引力 +%d%%\n"
        "装入鱼竿生效，可与鱼竿加成叠加；绿条总长度 +0.4 个百分点。每次抛竿消耗1个，最多堆叠99个。",
        bait->grade, rounded((bait->factor - 1) * 100));
}

}  // namespace BaitStats
