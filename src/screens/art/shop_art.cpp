/*
 * Chooses the picture for an item in its present state and finds it. item_kind() turns kind, state
 * and day into a key, going from the special cases down to the plain kind; texture() then looks
 * for that key in several groups. Where a level or a vessel has no picture of its own, a plainer
 * look takes its place.
 */
#include "screens/art/shop_art.h"

#include <algorithm>
#include <charconv>

#include "base/text.h"
#include "rules/fishing/fish_food.h"
#include "rules/fishing/rod_stats.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/water_value.h"
#include "screens/art/approved_art.h"

namespace ShopArt {

// Rods have keys by their rank, "fishing/rod-full-0" to "-3".
static const std::string ROD = "fishing/rod-", ROD_ITEM = "fishing_rod_";

static std::string rod_key(const std::string& kind) {
    // The rank is the distance from the first rod, so info() has to refer into rods() itself. The
    // second rod gives "fishing/rod-full-1".
    return ROD + "full-" + std::to_string(&RodStats::info(kind) - RodStats::rods().data());
}

static std::string rod_kind(const std::string& key) {
    const auto rods = RodStats::rods();
    std::ptrdiff_t rank = 0;
    // Without digits, as in "fishing/rod-guitao", rank stays 0 and the first rod is taken.
    std::from_chars(key.data() + key.rfind('-') + 1, key.data() + key.size(), rank);
    rank = std::clamp<std::ptrdiff_t>(rank, 0, std::ssize(rods) - 1);
    return ROD_ITEM + std::string((rods.begin() + rank)->id);
}

// Whether water can be drunk is seen from afar. A vessel has its plain look for what has none of its own.
static std::string vessel_look(const std::string& kind, const Value& state) {
    const bool empty = WaterValue::stored(kind, state) == 0;
    if (empty && is_one_of(kind, {"water", "raw_water"})) return "empty_bottle";
    const std::string look = kind + (empty ? "_empty" : WaterValue::dirty(kind, state) ? "_dirty" : "_clean");
    return Pictures::has("items/" + look) ? look : kind;
}

std::string item_kind(const Value& item, Int day) {
    const std::string& kind = item["kind"];
    const Value& state = item["state"];
    if (StoryItemRules::special(item)) return "fishing/rod-guitao";
    if (kind.starts_with(ROD_ITEM)) return rod_key(kind);
    if (FishFood::is_fish_meat(item)) {
        const std::string size = kind == "rat_meat" ? "small" : kind == "meat_medium" ? "medium" : "large";
        return "fishing/fish_meat_" + size;
    }
    if (is_one_of(kind, {"fresh_fish", "rat", "chicken", "crop"})) return ApprovedArt::item_key(item);
    if (const Int level = FacilityUpgrade::level(item); level > 1) {
        // If its level has a picture, a better device shows that even while a batch is in it.
        const std::string better = kind + "_lv" + std::to_string(level);
        if (Pictures::has("items/" + better)) return better;
    }
    const std::string batch = kind == "brewery" ? "brew_batch" : kind == "incubator" ? "incubation" : "";
    // With ready at 5, day 4 is still "_active" and day 5 is "_ready".
    if (!batch.empty() && state.has(batch))
        return kind + (day >= state[batch]["ready"].whole() ? "_ready" : "_active");
    if (kind == "egg" && state["fertilized"].flag()) return "egg_fertile";
    if (WaterValue::supports(kind)) return vessel_look(kind, state);
    return kind;
}

Picture texture(const std::string& key) {
    if (key.starts_with(ROD) && !Pictures::has(key)) return Pictures::get("items/" + rod_kind(key));
    // Cut off so that "items/egg", too, is looked for in inventory/ first.
    const std::string name = key.starts_with("items/") ? key.substr(6) : key;
    for (const char* group : {"inventory/", "items/", "devices/", "shop/"}) {
        if (Picture found = Pictures::get(group + name); !found.empty()) return found;
    }
    // For whole keys such as "fishing/fish_meat_small", which carry a group of their own.
    return Pictures::get(key);
}

Picture item_texture(const Value& item, Int day) { return texture(item_kind(item, day)); }

}  // namespace ShopArt
