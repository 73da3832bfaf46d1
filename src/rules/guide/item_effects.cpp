#include "rules/guide/item_effects.h"

#include "base/content.h"
#include "base/text.h"
#include "rules/combat/combat_items.h"
#include "rules/combat/medical.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/blueprints.h"
#include "rules/facilities/field_repair.h"
#include "rules/facilities/station_recipes.h"
#include "rules/fishing/bait_stats.h"
#include "rules/fishing/rod_stats.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/guide/item_metadata.h"
#include "rules/guide/item_sources.h"
#include "rules/items/armor.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/weapons.h"
#include "rules/menu/opening_supplies.h"

namespace ItemEffects {

static const std::string CATEGORY = "category ", ANYTHING_ELSE = "anything else";

static bool exists(const std::string& about) {
    if (!about.starts_with(CATEGORY))
        return about == ANYTHING_ELSE || ItemCatalog::get_definition(about).exists();
    const std::string category = about.substr(CATEGORY.size());
    return ItemMetadata::category_label(category) != category;
}

static const Content::Once<Dict> TEXTS([] {
    Dict texts;
    for (const Content::Row& row : Content::Table("item_effects.tsv")) {
        if (!exists(row.text("about"))) row.fault("about", "there is nothing of that name");
        texts.set(row.text("about"), row.text("text"));
    }
    return texts;
});

namespace {

struct Thing {
    const Value& item;
    const GameState* shop;
    const std::string& kind = item["kind"];
    const ItemDefinition& definition = ItemCatalog::get_definition(kind);
};

struct Effect {
    bool (*has)(const Thing&);
    std::string (*text)(const Thing&);
};

std::string uses_of(const std::string& material) {
    std::vector<std::string> products;
    for (const StationRecipe& recipe : StationRecipes::of("workbench"))
        if (recipe.inputs.has(material)) products.push_back(ItemCatalog::name_of(recipe.output));
    return joined(products, "、");
}

// The first that a thing has is told: what can be eaten also feeds animals, and a fishing rod holds bait.
constexpr Effect EFFECTS[] = {
    {[](const Thing& thing) { return !TackleStats::id_for_kind(thing.kind).empty(); },
     [](const Thing& thing) {
         return std::string(TackleStats::info(TackleStats::id_for_kind(thing.kind))->description);
     }},
    {[](const Thing& thing) { return !Medical::description(thing.kind).empty(); },
     [](const Thing& thing) { return Medical::description(thing.kind, thing.shop); }},
    {[](const Thing& thing) { return FoodNutrition::is_meal(thing.kind); },
     [](const Thing& thing) {
         return format_text("食用：体力 +%d，最多恢复至100；每日最多食用%d份。",
                            std::min<Int>(100, Survival::stamina_gain(thing.item)),
                            Survival::DAILY_MEAL_LIMIT);
     }},
    {[](const Thing& thing) { return LivingResources::vessel(thing.item); },
     [](const Thing&) {
         return format_text("饮用：每%s体力 +%d；也用于烹饪和种植。污水须先净化。",
                            LivingResources::liters(Survival::DRINK_ML), Survival::DRINK_STAMINA);
     }},
    {[](const Thing& thing) { return FoodNutrition::feedable(thing.kind); },
     [](const Thing&) { return std::string("不能直接食用。"); }},
    {[](const Thing& thing) { return Weapons::base_profile(thing.kind) != nullptr; },
     [](const Thing& thing) { return Weapons::description(thing.item); }},
    {[](const Thing& thing) { return !CombatItems::description(thing.kind).empty(); },
     [](const Thing& thing) { return CombatItems::description(thing.kind); }},
    {[](const Thing& thing) { return Armor::is_armor(thing.kind); },
     [](const Thing& thing) {
         return Armor::description(thing.item) +
                format_text(" · 等级%d；耐久耗尽后失效。", ItemCatalog::equipment_level(thing.kind));
     }},
    {[](const Thing& thing) { return FieldRepair::find_kit(thing.kind) != nullptr; },
     [](const Thing& thing) {
         return format_text("维修：恢复装备 %d 点耐久；每次消耗1个，战斗中不能使用。",
                            FieldRepair::find_kit(thing.kind)->restore);
     }},
    {[](const Thing& thing) { return BaitStats::supports(thing.kind); },
     [](const Thing& thing) { return BaitStats::summary(thing.kind); }},
    {[](const Thing& thing) { return thing.kind.starts_with("fishing_rod_"); },
     [](const Thing& thing) {
         return RodStats::summary(thing.kind) + "\n1个鱼饵格、2个强化格；鱼竿无耐久消耗。";
     }},
    {[](const Thing& thing) { return thing.kind == "concentrated_fertilizer"; },
     [](const Thing& thing) {
         return format_text("可补充 %d 点肥力，装满后的余量保留。",
                            thing.item["state"].get("fertility_units", thing.definition.fertility));
     }},
    {[](const Thing& thing) { return thing.definition.filters > 0; },
     [](const Thing& thing) {
         return format_text("净水耗材：剩余 %d 次过滤。",
                            thing.item["state"].get("uses", thing.definition.filters));
     }},
    {[](const Thing& thing) { return thing.kind == "gps"; },
     [](const Thing& thing) {
         const bool is_gift = thing.shop && OpeningSupplies::enabled(*thing.shop, "gps");
         return std::string(
             is_gift ? "开局补给效果：每两天获得一张尚未发现地点的地图，全部发现后停止。"
                     : "只有开局补给选择GPS才会每两天提供一张地图；普通GPS可交易，没有额外探测加成。");
     }},
    {[](const Thing& thing) {
         return thing.definition.category == "material" && !ItemSources::of(thing.kind).empty();
     },
     [](const Thing& thing) { return ItemSources::of(thing.kind); }},
    {[](const Thing& thing) { return thing.definition.category == "material" && thing.definition.rare; },
     [](const Thing& thing) {
         return format_text("制作材料：用于%s，实际消耗见工作台配方。", uses_of(thing.kind));
     }},
    {[](const Thing& thing) { return FacilityUpgrade::has_upgrades(thing.kind); },
     [](const Thing& thing) { return FacilityUpgrade::benefits(thing.item); }},
    {[](const Thing& thing) { return !thing.definition.blueprint.empty(); },
     [](const Thing& thing) {
         const bool is_known = thing.shop && Blueprints::is_known(*thing.shop, thing.kind);
         return std::string(is_known ? "已学会，重复图纸可以出售。"
                                     : "学习后解锁对应制作配方；学习消耗1份，之后可重复制作。");
     }},
    {[](const Thing& thing) { return thing.definition.has_inside(); },
     [](const Thing& thing) {
         return format_text("收纳容量 %d×%d 格；不直接增加角色属性。", thing.definition.inside.x,
                            thing.definition.inside.y);
     }},
};

}  // namespace

std::string summary(const Value& item, const GameState* shop) {
    const Thing thing{item, shop};
    if (const Value* text = TEXTS->find(thing.kind)) return text->text();
    for (const Effect& effect : EFFECTS)
        if (effect.has(thing)) return effect.text(thing);
    const Value* text = TEXTS->find(CATEGORY + thing.definition.category);
    return text ? text->text() : (*TEXTS)[ANYTHING_ELSE].text();
}

}  // namespace ItemEffects
