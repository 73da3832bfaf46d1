#include <gtest/gtest.h>
#include <set>

#include "base/content.h"
#include "base/text.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/guide/item_introductions.h"
#include "rules/guide/item_metadata.h"
#include "rules/guide/item_sources.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"

TEST(ItemIntroductions, have_a_line_of_its_own_for_every_kind) {
    std::set<std::string> texts;
    for (const ItemDefinition& item : ItemCatalog::definitions()) {
        const std::string text = ItemIntroductions::of(item.kind);
        EXPECT_FALSE(text.ends_with("老板还没想好怎么吆喝。")) << item.kind;
        EXPECT_TRUE(texts.insert(text).second) << item.kind << " repeats: " << text;
        EXPECT_GE(length_of(text), 17) << text;
        EXPECT_LE(length_of(text), 63) << text;
    }
    for (const Content::Row& row : Content::Table("introductions.tsv"))
        EXPECT_TRUE(ItemCatalog::get_definition(row.text("kind")).exists()) << row.text("kind");

    EXPECT_EQ(ItemIntroductions::of("fishing_cork"), TackleStats::info("cork")->flavor);
    EXPECT_EQ(ItemIntroductions::of("moon_rock"), "moon_rock，先收好，老板还没想好怎么吆喝。");
}

TEST(ItemSources, tell_where_a_thing_comes_from) {
    struct {
        const char *kind, *text;
    } const CASES[] = {
        {"fishing_shock_bead", "来源：大地图的老韩渔具铺。点开鱼竿，放入强化槽使用。"},
        {"fishing_bait", ""},
        {"metal_ingot", "来源：加工台熔炼，废金属×3＋燃料×1 → 金属锭。"},
        {"precision_parts", "来源：二级加工台制作，金属锭×1＋零件×2 → 精制零件。"},
        {"manure", "来源：养殖动物产生的粪肥。可补充土槽肥力。"},
        {"buy_sign", ""},
        {"", ""},
    };
    for (const auto& [kind, text] : CASES) EXPECT_EQ(ItemSources::of(kind), text) << kind;
}

TEST(ItemMetadata, has_words_for_every_category_and_tag) {
    for (const ItemDefinition& item : ItemCatalog::definitions()) {
        const std::string category = ItemCatalog::item_category(item.kind);
        EXPECT_NE(ItemMetadata::category_label(category), category) << item.kind;
        for (const Value& tag : ItemMetadata::row(item.kind)["tags"].list())
            EXPECT_NE(ItemMetadata::tag_label(tag), "") << item.kind << ": " << tag.text();
    }

    EXPECT_EQ(ItemMetadata::category_label("weather"), "weather");
    EXPECT_EQ(ItemMetadata::tag_label("weather"), "");
}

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
    EXPECT_TRUE(ItemValues::item_metadata("moon_rock").empty());
}
