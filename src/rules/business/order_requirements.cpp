/*
 * Builds the lines of a booking and measures items against them. There are two sorts: a plain line
 * asks for one kind, or for water in any vessel, and a line with a `mode` asks for a whole
 * category; having that key or not decides the branch in most functions here. `matches` says
 * whether an item counts, `contribution` what one unit of it adds, and `units_needed` turns both
 * into a number of units.
 */
#include "rules/business/order_requirements.h"

#include <algorithm>

#include "rules/guide/item_metadata.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/trade/trading.h"

namespace OrderRequirements {

namespace {

struct Mode {
    std::string_view id;
    const char* unit;
    Int most;  // that a line may ask for
};
constexpr Mode MODES[] = {{"kcal", "大卡", 60000}, {"value", "元参考价值", 10000}, {"count", "份", 200}};

const Mode* mode_of(const Value& line) {
    const auto* mode = std::ranges::find(MODES, line["mode"].text(), &Mode::id);
    return mode == std::end(MODES) ? nullptr : mode;
}

const std::string& category_of(const Value& record) {
    return ItemCatalog::get_definition(record["kind"]).category;
}

bool is_category(const Value& category) {
    return std::ranges::any_of(ItemMetadata::CATEGORIES,
                               [&](const ItemMetadata::Category& each) { return category == each.key; });
}

}  // namespace

Dict line(const std::string& kind, Int amount) {
    return {{"kind", kind}, {"needed", amount}, {"given", 0}, {"durability", 0}};
}

// The category is copied from the kind's definition, and `error` later insists that the two still
// agree. Weapons get their least durability here as well.
Dict metric(const std::string& kind, const std::string& mode, Int amount) {
    Dict metric = line(kind, amount);
    const std::string& category = category_of(metric);
    if (category == "weapon") metric.set("durability", LEAST_WEAPON_DURABILITY);
    metric.set("mode", mode);
    metric.set("category", category);
    return metric;
}

// A line with a mode is not water in this sense, even if its kind is "water": it is then measured
// by its mode and not in millilitres.
bool is_water(const Value& line) { return !line.has("mode") && line["kind"] == "water"; }

// Can fall below zero, since the last unit may bring more than was left to fill.
Int missing(const Value& line) { return line["needed"].whole() - line["given"].whole(); }

// True for an empty list as well.
bool are_filled(const Value& lines) {
    return std::ranges::all_of(lines.list(), [](const Value& line) { return missing(line) <= 0; });
}

bool matches(const Value& line, const Value& item) {
    // Which vessel it is doesn't matter, but dirty water doesn't count.
    if (is_water(line)) return LivingResources::vessel(item) && !LivingResources::dirty(item);
    if (!line.has("mode")) return item["kind"] == line["kind"];
    // Food without any calories left is refused even where the line counts pieces or value.
    return line["category"] == category_of(item) &&
           (line["category"] != "food" || LivingResources::calories(item) > 0);
}

Int contribution(const Value& line, const Value& item) {
    if (is_water(line)) return LivingResources::volume(item);
    if (line["mode"] == "kcal") return LivingResources::unit_calories(item);
    // Pieces count one each, and so do the units for a plain line that isn't water.
    return line["mode"] == "value" ? rounded(Trading::condition_value(item)) : 1;
}

Int units_needed(const Value& line, const Value& item) {
    const Int unit = contribution(line, item), left = missing(line);
    // Rounds up: with 1000 missing and 300 a unit, (1000 + 299) / 300 gives 4. The test for `unit`
    // also keeps a worthless item from causing a division by zero.
    return unit <= 0 || left <= 0 ? 0 : (left + unit - 1) / unit;
}

std::string title(const Value& line) {
    if (!line.has("mode")) return ItemCatalog::name_of(line["kind"]);
    return ItemMetadata::category_label(line["category"]) + "类";
}

std::string unit(const Value& line) {
    if (is_water(line)) return "毫升";
    const Mode* mode = mode_of(line);
    return mode ? mode->unit : "份";
}

std::string error(const Value& line) {
    const Mode* mode = mode_of(line);
    const Value& category = line["category"];
    // First of all, because the checks below use `mode` without asking again.
    if (!mode || !is_category(category)) return "汇总需求类别无效。";
    if (mode->id == "kcal" && category != "food") return "热量需求只接受食物。";
    if (category != category_of(line)) return "汇总需求图标类别无效。";
    // A line fresh from `metric` with its default amount of 0 doesn't pass until an amount has
    // been filled in.
    if (!line["needed"].is_whole(1, mode->most)) return "汇总需求范围无效。";
    const bool is_sound = category != "weapon" || line["durability"] == LEAST_WEAPON_DURABILITY;
    return is_sound ? "" : "武器订单耐久要求无效。";
}

}  // namespace OrderRequirements
