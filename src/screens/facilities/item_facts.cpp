/*
 * Writes the facts on an item's page. describe() tells of an actual item: picture, amount,
 * condition, introduction and traits. classify() adds effects, classes and prices from a kind and
 * a state, and introduce_kind() needs no more than a kind. The helpers turn rules into text, and
 * where one may have nothing to say, an empty text leads to no label.
 */
#include "screens/facilities/item_facts.h"

#include <algorithm>

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/guide/item_effects.h"
#include "rules/guide/item_hints.h"
#include "rules/guide/item_introductions.h"
#include "rules/guide/item_metadata.h"
#include "rules/guide/item_sources.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/items/water_value.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/livestock/livestock.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/kit/trait_badges.h"
#include "screens/shop/shop_front.h"

static constexpr Size PICTURE{84, 84};

// Its category and the first few of its tags. What is precious, or a good present, is told before the rest.
static std::string classes(const Value& facts) {
    // The category takes one of the four places, so at most three tags follow it.
    constexpr std::size_t MOST = 4;
    std::vector<std::string> tags;
    for (const Value& tag : facts["tags"].list()) tags.push_back(tag);
    // Luxury ranks 0, gift 1 and the rest 2. The sort is stable, so equal ranks keep their order:
    // a, gift, b, luxury becomes luxury, gift, a, b.
    std::ranges::stable_sort(tags, {}, [](const std::string& tag) {
        return tag == "luxury" ? 0 : tag == "gift" ? 1 : 2;
    });
    std::vector<std::string> words{ItemMetadata::category_label(facts["primary_category"])};
    for (const std::string& tag : tags) {
        const std::string word = ItemMetadata::tag_label(tag);
        // Repeats are found by the label and not by the tag, so a tag that reads like the category
        // is dropped too. Tags without a label use up no place.
        if (words.size() < MOST && !word.empty() && std::ranges::find(words, word) == words.end())
            words.push_back(word);
    }
    return joined(words, " · ");
}

// Animals, water, meat and pelts are worth what they are at the moment.
static std::string prices(const std::string& kind, const Value& state, const Value& facts) {
    // The initial prices from the metadata remain for kinds that neither branch below
    // recalculates.
    Int price = facts["purchase_price_initial"].whole(), value = facts["current_base_price_initial"].whole();
    if (Livestock::is_animal(kind)) {
        // Without a state there is no particular animal to price, so a female of growth 3 stands
        // in for one.
        const Value animal = state.empty() ? Value(Dict{{"growth", 3}, {"sex", "female"}}) : state;
        price = ItemValues::purchase_price(kind, animal);
        // Pelts are known by the quality in their state and not by their kind, so a pelt without
        // it would keep the initial prices.
        value = ItemValues::animal_price(kind, animal);
    } else if (WaterValue::supports(kind) || Livestock::is_meat(kind) || state.has("pelt_quality")) {
        price = ItemValues::purchase_price(kind, state);
        value = rounded(ItemValues::item_value(kind, state));
    }
    return format_text("参考进价 %d · 基础价值 %d", price, value);
}

void ItemFacts::classify(ShopFront& front, Control& page, const std::string& kind, const Value& state) {
    // The effects are asked for a single piece, so the size of a stack doesn't enter into them.
    const Dict one{{"kind", kind}, {"quantity", 1}, {"state", state}};
    front.label(page, "使用效果：" + ItemEffects::summary(one, &front.game.state), 15, "ItemUseEffects");
    const Dict facts = ItemValues::item_metadata(kind);
    // A kind without metadata has no classes or prices to show; its line about effects is already
    // on the page.
    if (facts.empty()) return;
    front.label(page, classes(facts), 15, "ItemClasses");
    // Fresh fish gets its classes but no line of prices.
    if (kind != "fresh_fish") front.label(page, prices(kind, state, facts), 15, "ItemPrices");
}

// Both ways of introducing meet here: the words differ, while the source is looked up by kind in
// either case.
static void introduce_as(ShopFront& front, Control& page, const std::string& kind, const std::string& words) {
    front.label(page, words, 16, "ItemIntroduction");
    if (const std::string source = ItemSources::of(kind); !source.empty()) front.label(page, source, 15);
}

void ItemFacts::introduce(ShopFront& front, Control& page, const Value& item) {
    introduce_as(front, page, item["kind"], LivingResources::introduction(item));
}

void ItemFacts::introduce_kind(ShopFront& front, Control& page, const std::string& kind) {
    introduce_as(front, page, kind, ItemIntroductions::of(kind));
}

static std::string hatching(const Value& item) {
    if (item["kind"] != "egg") return "";
    return item["state"]["fertilized"].flag() ? "受精蛋 · 可放入孵蛋器，睡一晚孵出雏鸡。"
                                              : "普通鸡蛋 · 不能孵化。成年公母鸡同舍可产出受精蛋。";
}

// An animal as it is, and what it misses where it is.
static std::string wellbeing(const Main& game, const Value& animal) {
    // What counts is the kind of the inventory the animal lies in. The nursery is accepted by name
    // beside the places that house animals, so the young there cause no warning; nor does a dead
    // animal anywhere.
    const std::string& place = game.state.inventory_kind(animal["inventory"]);
    const bool is_home = Livestock::houses_animals(place) || place == "nursery";
    const bool misses_home = !is_home && !AnimalLifecycle::is_dead(animal);
    return game.husbandry.animal_description(animal) +
           (misses_home ? "\n笼外不吃不长，只会变老，请移入笼舍。" : "");
}

static std::string condition(const Main& game, const Value& item) {
    if (Livestock::is_animal(item["kind"])) return wellbeing(game, item);
    return item["kind"] == "crop" ? Farming::describe(item) : ItemHints::of(game.state, item);
}

// Nor is it eaten, put on a hook or onto a wound. Whatever he shoots or works with he may still use.
static std::string what_keeping_means(const std::string& kind) {
    // For ammunition and tools the text promises only that they aren't sold or taken as material;
    // for other categories, that they aren't touched at all.
    const bool is_spared = !is_one_of(ItemCatalog::get_definition(kind).category, {"ammo", "tool"});
    return is_spared ? "已留用 · 不出售，不动用" : "已留用 · 不出售，不作材料";
}

void ItemFacts::describe(ShopFront& front, Control& page, const Value& item) {
    const GameState& state = front.game.state;
    const std::string& kind = item["kind"];
    auto& head = page.add<Row>(12.f);
    head.add<PictureView>(ShopArt::item_texture(item, state.day), PICTURE, "ItemPicture").down =
        Fit::center();
    auto& facts = head.add<Column>(4.f);
    facts.fill_row();
    // Leaves out empty texts, so hatching() can be asked about everything and adds a line for eggs
    // alone.
    auto tell = [&](const std::string& text, const std::string& name) {
        if (!text.empty()) front.label(facts, text, 15, name);
    };
    tell(format_text("当前数量 %d · 堆叠上限 %d", item["quantity"], state.stack_limit(kind)), "StackInfo");
    tell(condition(front.game, item), "ItemCondition");
    tell(hatching(item), "EggHatchingInfo");
    if (StorageRules::is_kept(item)) tell(what_keeping_means(kind), "ItemKept");

    introduce(front, page, item);
    // The badges are attached before it is known whether the item has any; an empty set is freed
    // at once, so it doesn't stay in the page.
    if (auto& badges = TraitBadges::attach(page, front, item); badges.entries().empty()) badges.free();
    // Says outright that a seed has no traits, so that the lack of badges isn't taken for an
    // omission.
    if (Crops::of_seed(kind) && item["state"]["seed_traits"].empty())
        front.label(page, "普通种子 · 暂无词条", 15, "SeedTraits");
}
