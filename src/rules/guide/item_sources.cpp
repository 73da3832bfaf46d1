#include "rules/guide/item_sources.h"

#include <algorithm>

#include "base/text.h"
#include "rules/facilities/station_recipes.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/items/item_catalog.h"

namespace ItemSources {

namespace {

struct Note {
    std::string_view kind, text;
};
constexpr Note NOTES[] = {
    {"scrap", "来源：外出探索、向顾客采购。用于制作、修理和加工精制零件。"},
    {"metal_waste",
     "来源：五金街、修车厂、废品站探索，或向顾客采购；第3天起可在电话材料页订购，工厂也可订原料。"
     "可在加工台熔炼金属锭。"},
    {"bag", "来源：第1天起在电话设备页订购，下单前可查看实际到货日。收好背包后可再次出门探索。"},
    {"wood", "来源：外出探索、向顾客采购。用于制作与设施升级。"},
    {"wire", "来源：外出探索、向顾客采购。用于制作与设施升级。"},
    {"cloth", "来源：外出探索、向顾客采购。用于制作、绷带生产等。"},
    {"filter", "来源：外出探索、向顾客采购。放入净水器使用；剩余次数在物品详情查看。"},
    {"longlife_filter",
     "来源：获得长效滤芯图纸后，在二级工作台制作；探索也可能找到。剩余次数在物品详情查看。"},
    {"zombie_meat", "来源：击败僵尸后的战利品。可补充土槽肥力，不能食用或喂养动物。"},
    {"manure", "来源：养殖动物产生的粪肥。可补充土槽肥力。"},
    {"egg", "来源：母鸡产蛋，可食用、烹饪或交易。"},
    {"incubator", "第3天起可通过电话订购。受精蛋可由同舍成年公母鸡产出，第7天起也可电话订购。"},
};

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

}  // namespace

std::string of(const std::string& kind) {
    if (!TackleStats::id_for_kind(kind).empty())
        return "来源：大地图的老韩渔具铺。点开鱼竿，放入强化槽使用。";
    if (kind == "metal_ingot") return made("加工台熔炼", kind);
    if (kind == "precision_parts") return made("二级加工台制作", kind);
    const auto note = std::ranges::find(NOTES, kind, &Note::kind);
    return note == std::end(NOTES) ? "" : std::string(note->text);
}

}  // namespace ItemSources
