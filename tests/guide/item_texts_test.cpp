/*
 * Holds the texts about items against the item catalogue: introduction, source, effect, hint,
 * category and tags. Fixed cases pin the exact wording, and loops over the definitions catch a new
 * item that has no text. One test also compares what the effects promise with what recipes,
 * factories, upgrades and repairs really take.
 */
#include <gtest/gtest.h>
#include <set>

#include "base/content.h"
#include "base/text.h"
#include "rules/facilities/station_recipes.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/guide/item_effects.h"
#include "rules/guide/item_hints.h"
#include "rules/guide/item_introductions.h"
#include "rules/guide/item_metadata.h"
#include "rules/guide/item_sources.h"
#include "rules/industry/industrial_park.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"

TEST(ItemIntroductions, have_a_line_of_its_own_for_every_kind) {
    std::set<std::string> texts;
    for (const ItemDefinition& item : ItemCatalog::definitions()) {
        const std::string text = ItemIntroductions::of(item.kind);
        // This is the ending that an unknown kind gets, as with moon_rock below, so finding it on
        // a known item means that its own line is missing.
        EXPECT_FALSE(text.ends_with("老板还没想好怎么吆喝。"))
            << item.kind << " needs a line in content/introductions.tsv";
        // insert() reports false for a text that is already in the set, which is how a repeated
        // line is noticed.
        EXPECT_TRUE(texts.insert(text).second) << item.kind << " repeats: " << text;
        EXPECT_GE(length_of(text), 17) << text;
        EXPECT_LE(length_of(text), 63) << text;
    }
    // The other way round, a row for a kind that the catalogue does not know is a mistake too.
    for (const Content::Row& row : Content::Table("introductions.tsv"))
        EXPECT_TRUE(ItemCatalog::get_definition(row.text("kind")).exists()) << row.text("kind");

    // Tackle takes its line from its own flavor text.
    EXPECT_EQ(ItemIntroductions::of("fishing_cork"), TackleStats::info("cork")->flavor);
    EXPECT_EQ(ItemIntroductions::of("moon_rock"), "moon_rock，先收好，老板还没想好怎么吆喝。");
}

TEST(ItemSources, tell_where_a_thing_comes_from) {
    // Several sources are joined into one sentence, as with the two sorts of strawberry seed.
    // Where there is none to tell, the text is empty.
    struct {
        const char *kind, *text;
    } const CASES[] = {
        {"fishing_shock_bead", "来源：大地图的老韩渔具铺。点开鱼竿，放入强化格使用。"},
        {"fishing_bait", ""},
        {"metal_ingot", "来源：加工台熔炼，废金属×3＋燃料×1 → 金属锭。"},
        {"precision_parts", "来源：二级加工台制作，金属锭×1＋零件×2 → 精制零件。"},
        {"manure", "来源：养殖动物产生的粪肥。可补充土槽肥力。"},
        {"potato", "来源：在土槽里种土豆种子。"},
        {"strawberry", "来源：在土槽里种草莓种子或大果草莓种子。"},
        {"buy_sign", ""},
        {"", ""},
    };
    for (const auto& [kind, text] : CASES) EXPECT_EQ(ItemSources::of(kind), text) << kind;
}

TEST(ItemEffects, tell_what_a_thing_does) {
    const char *SEASONING = "烹饪调味原料；不能直接食用，也不直接恢复体力。",
               *NOTHING = "没有直接的生命或体力加成；可用于经营交易、赠送或对应物品功能。";
    // An empty state stands for a thing as new: longlife_filter then shows its full 60 uses, while
    // a filter with uses 2 shows those. Some materials fall back on the text of their source, and
    // an unknown kind still gets a sentence instead of nothing.
    struct {
        const char* kind;
        Dict state;
        std::string text;
    } const CASES[] = {
        {"fishing_cork", {}, std::string(TackleStats::info("cork")->description)},
        {"medkit", {}, "生命 +30（最多恢复至100）；不清除受伤，不恢复体力。"},
        {"antibiotics", {}, "抗生素：感染机制尚未开放，目前可交易或赠送。"},
        {"reserve_ration", {}, "食用：体力 +100，最多恢复至100；每日最多食用3份。"},
        {"grain", {}, "食用：体力 +30，最多恢复至100；每日最多食用3份。"},
        {"raw_water", {}, "饮用：每0.25 L体力 +8；也用于烹饪和种植。污水须先净化。"},
        {"rat_meat", {}, "不能直接食用。"},
        {"fresh_fish", {}, "不能直接食用。"},
        {"salt", {}, SEASONING},
        {"grenade", {}, "投出后 1.2 秒爆炸，对范围内全部敌人造成 50 点伤害。"},
        {"padded_coat", {{"durability", 0}}, "厚棉衣 · 减伤 0 · 耐久 0 · 等级1；耐久耗尽后失效。"},
        {"advanced_repair_kit", {}, "维修：恢复装备 80 点耐久；每次消耗1个，战斗中不能使用。"},
        {"concentrated_fertilizer", {}, "可补充 120 点肥力，装满后的余量保留。"},
        {"longlife_filter", {}, "净水耗材：剩余 60 次过滤。"},
        {"filter", {{"uses", 2}}, "净水耗材：剩余 2 次过滤。"},
        {"gps", {}, "只有开局补给选择GPS才会每两天提供一张地图；普通GPS可交易，没有额外探测加成。"},
        {"scrap", {}, ItemSources::of("scrap")},
        {"precision_bearing", {}, "制作材料：用于综合维修包、军用步枪，实际消耗见工作台配方。"},
        {"crate", {}, "内部容量增加，已有物品位置保留"},
        {"bp_cage", {}, "学习后解锁对应制作配方；学习消耗1份，之后可重复制作。"},
        {"large_bag", {}, "收纳容量 5×6 格；不直接增加角色属性。"},
        {"bolt", {}, "装入适配武器后用于攻击；每次射击消耗对应弹药。"},
        {"wood", {}, ItemSources::of("wood")},
        {"buy_sign", {}, "放在店内地面后使用其设施功能；不直接恢复角色生命或体力。"},
        {"beer", {}, NOTHING},
        {"rat", {}, NOTHING},
        {"moon_rock", {}, NOTHING},
    };
    for (const auto& c : CASES)
        EXPECT_EQ(ItemEffects::summary(Dict{{"kind", c.kind}, {"state", c.state}}), c.text) << c.kind;
    EXPECT_TRUE(ItemEffects::summary(Dict{{"kind", "fishing_rod_salvage"}}).ends_with("鱼竿无耐久消耗。"));
    // Only with a shop passed in can the text know what has been learnt. Without one, the same
    // blueprint above is described as new.
    GameState shop;
    shop.inventories = Dict{{"shop", Dict{{"learned_blueprints", List{"cage"}}}}};
    EXPECT_EQ(ItemEffects::summary(Dict{{"kind", "bp_cage"}}, &shop), "已学会，重复图纸可以出售。");
    // Here each kind is tried with an empty state, so a summary must not rely on a field being
    // there.
    for (const ItemDefinition& item : ItemCatalog::definitions())
        EXPECT_NE(ItemEffects::summary(Dict{{"kind", item.kind}, {"state", Dict()}}), "") << item.kind;
}

// Who reads that a thing is for making or cooking looks for the recipe.
TEST(ItemEffects, promise_no_use_that_nothing_makes_of_it) {
    // Collects every kind that the five stations, the factories, the upgrades and the repairs use
    // up; the texts are compared with it afterwards.
    std::set<std::string> used;
    const auto note = [&](const Value& inputs) {
        for (const auto& [kind, units] : inputs.dict()) used.emplace(kind.text());
    };
    for (const char* station : {"workbench", "processing_bench", "boiler", "stove", "brewery"})
        for (const StationRecipe& recipe : StationRecipes::of(station)) note(recipe.inputs);
    for (const FactoryKind& factory : IndustrialPark::kinds()) note(factory.inputs);
    for (const ItemDefinition& item : ItemCatalog::definitions()) {
        // The requirements at a level are those for leaving it, so the top level is not asked.
        for (Int level = 1; level < FacilityUpgrade::TOP_LEVEL; ++level)
            note(FacilityUpgrade::requirements(item.kind, level));
        note(item.mended_with);
    }
    for (const ItemDefinition& item : ItemCatalog::definitions()) {
        const std::string text = ItemEffects::summary(Dict{{"kind", item.kind}, {"state", Dict()}});
        const auto says = [&](const char* words) { return text.find(words) != std::string::npos; };
        // Each check goes one way only: a text that promises a use needs one, and a text that
        // denies it must have none. An item that is used but whose text says neither passes
        // unnoticed.
        if (says("用于制作") || says("烹饪调味原料")) EXPECT_TRUE(used.contains(item.kind)) << item.kind;
        if (says("没有配方用到它"))
            EXPECT_FALSE(used.contains(item.kind) || ItemMetadata::has_tag(item.kind, "crafting"))
                << item.kind;
    }
}

TEST(ItemHints, tell_how_a_thing_is) {
    GameState shop;
    // The pickling cases count from this day. Vegetables take two days: put up on day 3 they need
    // 3 + 2 - 4 = 1 more, and from day 1 the result would be -1 but is shown as 0.
    shop.day = 4;
    const struct {
        const char* kind;
        Dict state;
        const char* text;
    } CASES[] = {
        {"biscuit", {}, "1200 kcal · 可食用"},
        {"grain", {}, "1200 kcal · 可投入食槽\n可做口粮、用于酿造；白粥需要大米，谷物不能替代。"},
        {"feed", {}, "2000 kcal · 可投入食槽"},
        {"heirloom_pickles", {}, "已经腌好，可拖出出售。"},
        {"salt", {}, ""},
        {"medkit", {}, ""},
        {"pickling_veg", {{"pickled_on", 3}}, "还需 1 天腌好。"},
        {"pickling_veg", {{"pickled_on", 1}}, "还需 0 天腌好。"},
        {"filter", {{"uses", 0}}, "剩余过滤次数：0 · 已耗尽，请更换滤芯。"},
        {"bp_krabby_burger", {}, "学习后可在炉灶反复制作，配方只消耗一次。"},
    };
    for (const auto& c : CASES)
        EXPECT_EQ(ItemHints::of(shop, Dict{{"kind", c.kind}, {"quantity", 2}, {"state", c.state}}), c.text)
            << c.kind;
}

TEST(ItemMetadata, has_words_for_every_category_and_tag) {
    for (const ItemDefinition& item : ItemCatalog::definitions()) {
        const std::string category = ItemCatalog::item_category(item.kind);
        // A category without a label comes back as its own key, while a tag without one comes back
        // empty, as the last two lines show. That is why the two checks compare with different
        // things.
        EXPECT_NE(ItemMetadata::category_label(category), category) << item.kind;
        for (const Value& tag : ItemMetadata::row(item.kind)["tags"].list())
            EXPECT_NE(ItemMetadata::tag_label(tag), "") << item.kind << ": " << tag.text();
    }

    EXPECT_EQ(ItemMetadata::category_label("weather"), "weather");
    EXPECT_EQ(ItemMetadata::tag_label("weather"), "");
}

// Compares finished facts, with tags and prices filled in, for kinds of different sorts.
TEST(ItemMetadata, is_completed_from_the_catalogue) {
    struct {
        const char* kind;
        List tags;
        Int purchase_price, base_price;
        const char* unit;
    } const CASES[] = {
        {"gift_chocolate", {"ready_to_eat", "luxury", "gift"}, 225, 450, "1盒"},
        {"mystery_parcel", {"supply_parcel"}, 108, 180, "1件"},
        {"grilled_fish", {"meat", "ready_to_eat"}, 98, 150, "1份"},
        {"rat", {"husbandry"}, 218, 320, "健康成年1只"},
        {"crop", {"growing_crop"}, 1, 0, "1件"},
        {"water", {"drinkable"}, 16, 25, "满瓶1L"},  // not what the catalogue would give: 17 and 26
        {"meat_large", {"ingredient", "meat"}, 90, 150, "400克"},
        {"rope", {}, 7, 12, "1件"},
    };
    for (const auto& expected : CASES) {
        const Dict facts = ItemValues::item_metadata(expected.kind);
        EXPECT_EQ(facts["tags"], expected.tags) << expected.kind;
        EXPECT_EQ(facts["purchase_price_initial"].whole(), expected.purchase_price) << expected.kind;
        EXPECT_EQ(facts["current_base_price_initial"].whole(), expected.base_price) << expected.kind;
        EXPECT_EQ(facts["unit"], expected.unit) << expected.kind;
    }
    EXPECT_EQ(ItemValues::item_metadata("bag")["primary_category"], "equipment");
    // An unknown kind gives an empty Dict, not one filled with default prices.
    EXPECT_TRUE(ItemValues::item_metadata("moon_rock").empty());
}
