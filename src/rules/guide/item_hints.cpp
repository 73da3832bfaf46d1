#include "rules/guide/item_hints.h"

#include "base/content.h"
#include "base/text.h"
#include "rules/facilities/blueprints.h"
#include "rules/facilities/field_repair.h"
#include "rules/fishing/fish_food.h"
#include "rules/fishing/fish_stats.h"
#include "rules/items/armor.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/water_value.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/livestock.h"
#include "rules/menu/opening_supplies.h"

namespace ItemHints {

namespace {

struct Hint {
    std::string text;
    bool with_calories;
};

const Content::Once<std::map<std::string, Hint>> HINTS([] {
    std::map<std::string, Hint> hints;
    for (const Content::Row& row : Content::Table("item_hints.tsv"))
        hints[row.text("kind")] = {row.text("text"), row.whole("calories", 0) != 0};
    return hints;
});

struct Thing {
    const GameState& state;
    const Value& item;
    const std::string& kind = item["kind"];
};

std::string water_in(const Thing& thing) {
    using namespace LivingResources;
    const Int ml = volume(thing.item);
    const char* content = ml <= 0 ? "空瓶" : dirty(thing.item) ? "污水，不可饮用或烹饪" : "食用水";
    return format_text("%s / %s · %s\n%s", liters(ml), liters(capacity(thing.item)), content,
                       WaterValue::description(thing.kind, thing.item["state"]));
}

std::string about_armor(const Thing& thing) {
    const Int level = ItemCatalog::equipment_level(thing.kind);
    return Armor::description(thing.item) + "。穿着不占背包；每次命中至少受伤 1 点，耐久耗尽后失效。" +
           format_text("\n装备等级 %d · 需要 %d 级维修台", level, level);
}

std::string about_fish(const Thing& thing) {
    const Value& fish = thing.item["state"];
    const Cell room = ItemCatalog::item_footprint(thing.item);
    const std::string obstacle =
        FishFood::processing_error(FishStats::species_id(fish), FishStats::weight_g(fish));
    return format_text("%s · %.1f cm · 占%d格（%d×%d）\n", joined(FishStats::tags(fish), " · "),
                       fish["length_cm"].real(), room.x * room.y, room.x, room.y) +
           (obstacle.empty() ? format_text("可食部分 %d kcal", FishFood::calories(thing.item)) : obstacle);
}

std::string days_in_the_jar(const Thing& thing) {
    return format_text("还需 %d 天腌好。", FoodQuality::pickling_days(thing.item, thing.state.day));
}

std::string filter_uses(const Thing& thing) {
    const Int uses = thing.item["state"]["uses"].whole();
    return format_text("剩余过滤次数：%d%s", uses, uses > 0 ? "" : " · 已耗尽，请更换滤芯。");
}

std::string about_gps(const Thing& thing) {
    return OpeningSupplies::enabled(thing.state, "gps")
               ? "开局补给效果：每两天收到一张尚未发现地点的地图，放入店内；地点全部发现后停止。"
               : "普通GPS道具，可交易。只有开局补给选择GPS，才会获得每两天一张地图的效果。";
}

std::string food_value(const Thing& thing) {
    const Int kcal = LivingResources::calories(thing.item);
    if (kcal <= 0) return "";
    return format_text("%d kcal%s", kcal, FoodNutrition::edible(thing.kind) ? " · 可食用" : " · 可投入食槽");
}

}  // namespace

std::string of(const GameState& state, const Value& item) {
    const Thing thing{state, item};
    const std::string& kind = thing.kind;
    if (LivingResources::vessel(item)) return water_in(thing);
    if (std::string use = Farming::use_of(item); !use.empty()) return use;
    if (Livestock::is_meat(kind))
        return format_text("%d g · %d kcal", Livestock::mass(item), LivingResources::calories(item));
    if (Armor::is_armor(kind)) return about_armor(thing);
    if (const FieldRepair::Kit* kit = FieldRepair::find_kit(kind))
        return format_text("在家或安全的探索间隙使用，恢复%d点耐久；点击装备选择维修包，每次消耗一个。",
                           kit->restore);
    if (const StationRecipe* plan = Blueprints::find(ItemCatalog::get_definition(kind).blueprint))
        return format_text("学习后可在%s反复制作，配方只消耗一次。", Blueprints::station_name(*plan));
    if (kind == "fresh_fish") return about_fish(thing);
    if (kind == "pickling_veg") return days_in_the_jar(thing);
    if (ItemCatalog::get_definition(kind).filters > 0) return filter_uses(thing);
    if (kind == "gps") return about_gps(thing);

    const auto hint = HINTS->find(kind);
    if (hint == HINTS->end()) return food_value(thing);
    return (hint->second.with_calories ? food_value(thing) + "\n" : "") + hint->second.text;
}

std::string calories(const Value& item) {
    const Int kcal = LivingResources::unit_calories(item);
    return kcal > 0 ? format_text("每份 %d kcal", kcal) : "";
}

}  // namespace ItemHints
