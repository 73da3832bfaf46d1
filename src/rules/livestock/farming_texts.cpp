// What the pages of plants, and of all that a field needs, tell the player.
#include "base/text.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/seed_traits.h"
#include "rules/trade/dialogue_copy.h"

// For a plant and for the seed that it comes from.
static std::string regrowth(const Crop& species, const Value& item) {
    // Empty for a species that doesn't regrow, so both callers can append the result without
    // asking first.
    if (!species.regrows()) return "";
    // The trait shortens the wait: a repeat of 5 with a trait value of 2 reads as 3 days, and the
    // text never promises less than 1.
    return format_text("，之后每 %d 天可再采收",
                       std::max<Int>(1, species.repeat - SeedTraits::value(item, "repeat")));
}

static std::string yield_of(const Crop& species, const Value& item) {
    return format_text("收获 %d 份%s", species.yield + SeedTraits::value(item, "yield"),
                       ItemCatalog::name_of(species.product));
}

std::string Farming::describe(const Value& crop) {
    const Value& growth = crop["state"];
    // An unknown species gives an empty text, before any of its numbers are read.
    const Crop* species = Crops::find(growth["species"]);
    if (!species) return "";
    std::string text = format_text("%s · ", species->name);
    text += ripe(crop) ? DialogueCopy::line("S316")
                       : format_text("生长 %d / %d 天", growth["progress"], growth["required"]);
    text += "\n" + yield_of(*species, crop) + regrowth(*species, crop);
    // Only species with a positive limit get this part. A limit of 3 after 1 harvest shows 2
    // rounds left, and the count stops at 0.
    if (species->max_harvests > 0)
        text += format_text("（剩余 %d 轮）",
                            std::max<Int>(0, species->max_harvests - growth["harvests"].whole()));
    return text + "，收割必留1份种子";
}

std::string Farming::use_of(const Value& item) {
    const std::string& kind = item["kind"];
    // The days shown are the "required" of the crop state built from this very seed; the plain
    // days of the species only go into it.
    if (const Crop* species = Crops::of_seed(kind))
        return format_text("拖进空土格，%d 天后%s%s。",
                           SeedTraits::crop_state(item, species->species, species->days)["required"],
                           yield_of(*species, item), regrowth(*species, item));
    if (kind == "manure") return "拖入肥料槽，肥力 +10。";
    if (kind == "fertilizer") return "肥力 +30。";
    if (kind == "zombie_meat") return "拖入肥料槽，肥力 +10。不能食用或喂养动物。";
    // The units left are kept in the item itself; one without that entry is shown with 120.
    if (kind == "concentrated_fertilizer")
        return format_text("拖入肥料槽，还可补充 %d 点肥力；装满后的余量会保留。",
                           item["state"].get("fertility_units", 120));
    if (kind == "sickle")
        return "点击成熟作物后选「收割」，自动使用店内镰刀；土槽管理可批量收割，也可拖动操作。";
    return "";
}
