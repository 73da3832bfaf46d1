#include "rules/guide/item_sources.h"

#include <algorithm>

#include "base/content.h"
#include "base/text.h"
#include "rules/facilities/station_recipes.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/crops.h"

namespace ItemSources {

static const Content::Once<Dict> NOTES([] { return Content::texts("item_sources.tsv", "kind", "text"); });

namespace {

using ItemCatalog::name_of;

std::string made(std::string_view how, std::string_view product) {
    const auto recipe =
        std::ranges::find(StationRecipes::of("processing_bench"), product, &StationRecipe::output);
    std::string inputs;
    for (const auto& [kind, count] : recipe->inputs.dict()) {
        if (!inputs.empty()) inputs += "＋";
        inputs += format_text("%s×%d", name_of(kind.text()), count);
    }
    return format_text("来源：%s，%s → %s。", how, inputs, name_of(product));
}

std::string grown(std::string_view product) {
    std::vector<std::string> seeds;
    for (const Crop& crop : Crops::all())
        if (crop.product == product) seeds.push_back(name_of(crop.seed));
    return seeds.empty() ? "" : format_text("来源：在土槽里种%s。", joined(seeds, "或"));
}

}  // namespace

std::string of(const std::string& kind) {
    if (!TackleStats::id_for_kind(kind).empty())
        return "来源：大地图的老韩渔具铺。点开鱼竿，放入强化格使用。";
    if (kind == "metal_ingot") return made("加工台熔炼", kind);
    if (kind == "precision_parts") return made("二级加工台制作", kind);
    const Value* note = NOTES->find(kind);
    return note ? note->text() : grown(kind);
}

}  // namespace ItemSources
