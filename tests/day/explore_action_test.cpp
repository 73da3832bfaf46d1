/*
 * Drives the player's actions through the one entrance `explore_action`, which takes an action's
 * name and an argument and returns a refusal, or nothing when it is done. The tests lay out goods
 * directly in the state, call the action, and then look at the state, at the message left in
 * `side_values`, or at a shop loaded afresh from the files. A refusal or a failed write has to
 * leave these as they were. Much of the rest is about the order of the guards, since a wrong call
 * often breaks several rules and the first one decides the message.
 */
#include "rules/day/explore_action.h"

#include <filesystem>

#include "first_day.h"
#include "rules/business/weekly_business.h"
#include "rules/expedition/survival.h"
#include "rules/items/living_resources.h"
#include "rules/livestock/field_care.h"
#include "rules/shop/shop_bulk_actions.h"
#include "rules/trade/trading.h"

namespace {

// `crate` and `bag` can be looked up while this is being built, because `FirstDay` has started the
// game by then.
struct ExploreActionTest : FirstDay {
    GameState& state = shop.state;
    const Int crate = first("crate"), bag = first("bag");

    // Makes the floor roomy, so that `add` finds a place for what the tests lay there.
    ExploreActionTest() { state.inventories.edit("shop")["size"] = Cell(10, 20); }

    // Puts an item straight into the state without saving it, on the shop floor or, when `box` is
    // given, inside that container. The files know of it only after the next saved action.
    Int add(const std::string& kind, const Dict& properties = {}, Int quantity = 1, Int box = 0) {
        const std::string inventory = box > 0 ? state.inner_id(box) : "shop";
        const Cell cell = state.first_space(kind, inventory, false, 0, properties);
        const Int uid = state.add_item(kind, inventory, cell, quantity, properties);
        EXPECT_GT(uid, 0) << kind;
        return uid;
    }
    std::string act(const std::string& action, const Value& argument = {}) {
        return explore_action(cycle, *store, action, argument);
    }
    // The refusal, or else what the player is told.
    std::string outcome(const std::string& action, const Value& argument = {}) {
        // The action has to run before the message is read, as the message belongs to the last
        // action that went through. After a refusal it would still be the older one.
        const std::string refusal = act(action, argument);
        return refusal.empty() ? state.side_values["quick_action_message"].text() : refusal;
    }
    const Value& state_of(Int uid) { return state.item(uid)["state"]; }
    std::string where(Int uid) { return state.item(uid)["inventory"]; }

    // All that a refusal must leave alone.
    auto everything() { return std::tuple(cycle.snapshot(), files(), state.side_values); }
};

}  // namespace

TEST_F(ExploreActionTest, a_label_is_still_there_after_loading) {
    // The number is text, so the zero in front of 0412 is kept.
    EXPECT_EQ(outcome("set_box_number", Dict{{"uid", crate}, {"number", "0412"}}), "箱子编号已保存：0412");
    EXPECT_EQ(loaded()["items"][crate]["state"]["box_number"], "0412");

    EXPECT_EQ(outcome("set_box_number", Dict{{"uid", crate}, {"number", ""}}), "数字标签已清除。");
    // Clearing takes the entry away instead of storing an empty label.
    EXPECT_FALSE(state_of(crate).has("box_number"));
    EXPECT_EQ(outcome("combat_speed", 3), "");  // an action without a word takes the last one's away
    EXPECT_EQ(state.inventories["shop"]["combat_speed"], 3);
}

TEST_F(ExploreActionTest, what_is_refused_or_cannot_be_written_changes_nothing) {
    const Dict label{{"uid", crate}, {"number", "7"}};
    // Two saved actions first, so that there are a message and files which a later failure could
    // change.
    ASSERT_EQ(act("set_box_number", label), "");
    ASSERT_EQ(act("set_auto_storage", Dict{{"uid", crate}, {"enabled", false}}), "");
    // Both bottles are full, so there is water to pour but no room for it.
    const Int full = add("water_2l"), also_full = add("water_2l");
    const auto before = everything();

    // Refused by a guard, and by the operation when its message is already there.
    EXPECT_EQ(act("set_box_number", Dict{{"uid", crate}, {"number", "12345"}}),
              "标签只能填写1～4位数字，留空可清除。");
    EXPECT_EQ(act("pour_water", Dict{{"source", full}, {"target", also_full}, {"amount", 500}}),
              "水源为空或目标已满。");
    EXPECT_TRUE(everything() == before);

    for (int slot : {0, 1}) std::filesystem::create_directory(store->slot_path(slot) + ".new");
    // With a working disk this would clear the label. The change is made and then cannot be
    // written, so the 7 has to be there afterwards.
    EXPECT_EQ(act("set_box_number", Dict{{"uid", crate}, {"number", ""}}), "无法写入存档，进度尚未保存。");
    for (int slot : {0, 1}) std::filesystem::remove(store->slot_path(slot) + ".new");
    EXPECT_TRUE(everything() == before);
}

TEST_F(ExploreActionTest, refuses_in_order) {
    const Int cage = first("cage"), rat = first("rat"), water = add("water_2l"), soil = first("soil");
    // The cabinet is locked, which puts the crate inside it out of reach as well; a coat in the
    // repair bench is likewise not at hand.
    const Int bench = add("repair_bench"), kept = add("equipment_cabinet", {{"locked", true}});
    const Int coat = add("padded_coat", {}, 1, bench);
    const Int held = add("meal", {{"factory_hold", 3}}), boxed = add("crate", {}, 1, kept);
    const Dict knife{{"tool", water}, {"target", rat}};
    // Many rows are wrong in more than one way and show which guard comes first: box 999 with the
    // label "1a" hears about the label, not about the box. Others show that types are not
    // converted: 1 is no yes or no, and "2" is no speed.
    struct {
        const char* action;
        Value argument;
        const char* refusal;
    } const cases[] = {
        {"set_box_number", crate, "标签只能填写1～4位数字，留空可清除。"},
        {"set_box_number", Dict{{"uid", 999}, {"number", "1a"}}, "标签只能填写1～4位数字，留空可清除。"},
        {"set_box_number", Dict{{"uid", cage}, {"number", "1"}}, "请选择储物箱、分类箱或设备收纳柜。"},
        {"set_box_number", Dict{{"uid", boxed}, {"number", "1"}}, "请使用店内可操作的箱子。"},
        {"set_auto_storage", Dict{{"uid", crate}, {"enabled", 1}}, "请选择容器和收纳方式。"},
        {"set_auto_storage", Dict{{"uid", bag}, {"enabled", true}}, "请选择储物箱或设备收纳柜。"},
        {"set_auto_storage", Dict{{"uid", boxed}, {"enabled", true}}, "请使用店内可操作的容器。"},
        {"unlock_item", "rat", "请选择店内物品。"},
        {"unlock_item", 999, "请选择店内物品。"},
        {"unlock_item", held, "本批工厂原料已预留，请交给员工或先取消生产。"},
        {"bulk_transfer", List(), "请先查看转移计划。"},
        {"unload_bag", Dict{{"bag", bag}, {"all", 1}}, "请选择背包和卸货方式。"},
        {"store_returned_loot", bag, "探索返店后才能整理入库。"},
        {"pour_water", Dict{{"source", water}, {"target", water}}, "请选择源容器和目标容器。"},
        {"pour_water", Dict{{"source", water}, {"target", coat}, {"amount", 1}},
         "请使用店内可操作、未留用的容器。"},
        {"quick_butcher", Dict(), "请选择操作对象。"},
        {"quick_butcher", rat, "动物已留用，请先取消留用后再宰杀。"},
        {"harvest_mature", soil, "店内需要一把可用的镰刀（未留用、耐久大于0）。"},
        {"cut_meat", rat, "请选择剔骨刀和分肉对象。"},
        {"butcher", knife, "需要剔骨刀。"},
        {"eat", "meal", "请选择要吃的食物。"},
        {"eat", held, "这份食物已留用，请先取消留用。"},
        {"armor", "coat", "请选择护甲。"},
        {"armor", coat, "请选择店内可用的护甲。"},
        {"armor", 0, "请选择护甲。"},
        {"preload", crate, "请选择背包。"},
        {"preload", bag, "先在左右手安排可用的枪械，再一键装弹。"},
        {"combat_speed", 4, "请选择1倍、2倍或3倍战斗速度。"},
        {"combat_speed", "2", "请选择1倍、2倍或3倍战斗速度。"},
        {"depart", "homes", "请选择背包。"},
        {"depart", Dict{{"bag", bag}}, "请选择地点和背包。"},
        {"depart", Dict{{"bag", bag}, {"place", "homes"}, {"insured", 1}}, "投保选项无效。"},
        {"depart", Dict{{"bag", bag}, {"place", "homes"}, {"vehicle", 1}}, "请选择出行方式。"},
        {"collect_all", {}, "现在不能收取物资。"},
        {"finish_place", true, "请确认结束当前地点。"},
        {"return_to_shop", 1, "请选择是否快速入库。"},
        {"return_to_shop", true, "请先完成本次探索。"},
        {"tick", 1, "当前没有进行中的战斗。"},
        {"hunting_shoot", {}, "请先前往林缘猎场。"},
        {"hunting", {}, "未知探索操作。"},
    };
    // The rows share one shop, which works because a refusal changes nothing that the next row
    // could trip over.
    for (const auto& [action, argument, refusal] : cases) EXPECT_EQ(act(action, argument), refusal) << action;
    // None of the refusals above may have come after a write.
    EXPECT_FALSE(store->exists());
}

TEST_F(ExploreActionTest, keeps_and_hands_out_what_the_player_says) {
    const Int meal = add("meal", {{"locked", true}, {"personal", true}});
    EXPECT_EQ(outcome("unlock_item", meal), "已取消留用。");
    // The mark for personal food is gone too, while `locked` stays as an explicit no.
    EXPECT_EQ(state_of(meal), (Dict{{"locked", false}}));
    EXPECT_EQ(outcome("unlock_item", first("rat")), "已取消留用。");  // in its cage
    EXPECT_EQ(outcome("set_auto_storage", Dict{{"uid", crate}, {"enabled", false}}),
              "已关闭自动收纳，仍可手动存取。");
    EXPECT_EQ(outcome("set_auto_storage", Dict{{"uid", crate}, {"enabled", true}}), "已参与自动收纳。");

    // The preview works out the plan and the action carries it out, so the plan has to be made
    // from the state as it is now.
    const Dict plan = ShopBulkActions::transfer_preview(state, "shop", state.inner_id(crate), {meal});
    EXPECT_EQ(outcome("bulk_transfer", plan), "已转移1份，0份因空间或分类限制留在原处。");
    EXPECT_EQ(where(meal), state.inner_id(crate));

    // Laid in the bag by hand, the scrap does not count as loot to be stored, so it leaves the bag
    // only when all is asked for.
    const Int scrap = add("scrap", {}, 1, bag);
    EXPECT_EQ(outcome("unload_bag", Dict{{"bag", bag}}), "没有待入库物资，补给和留用物品已保留。");
    // Compares the first 13 bytes: four Chinese characters of 3 bytes each and the digit.
    EXPECT_EQ(outcome("unload_bag", Dict{{"bag", bag}, {"all", true}}).substr(0, 13), "已入库1件");
    EXPECT_EQ(where(scrap), "shop");
}

TEST_F(ExploreActionTest, cares_for_troughs_water_and_animals) {
    const Int soil = first("soil"), bottle = add("water_2l"), bucket = add("water_bucket");
    EXPECT_EQ(outcome("pour_water", Dict{{"source", bottle}, {"target", bucket}, {"amount", 500}}),
              "已倒入指定容器，结果已保存。");
    EXPECT_EQ(LivingResources::volume(state.item(bucket)), 500);
    EXPECT_EQ(act("bulk_water", ShopBulkActions::water_preview(state, {soil})), "");
    // Lowered first, so that the soil has a use for the fertilizer when the preview looks at it.
    state.edit_item(soil)["state"]["fertility"] = 50;
    add("fertilizer");
    EXPECT_EQ(act("bulk_fertilize", ShopBulkActions::fertilizer_preview(state, {soil})), "");

    const Int rat = first("rat"), knife = add("boning_knife");
    // The rat is kept from the start, and a kept animal is refused for butchering.
    ASSERT_EQ(act("unlock_item", rat), "");
    EXPECT_EQ(outcome("quick_butcher", rat), "宰杀完成，肉已放入店铺。");
    EXPECT_FALSE(state.has_item(rat));
    const Int meat = add("meat_large");
    EXPECT_EQ(outcome("cut_meat", Dict{{"tool", knife}, {"target", meat}}), "");
    EXPECT_FALSE(state.has_item(meat));
}

TEST_F(ExploreActionTest, dresses_arms_and_feeds_the_player) {
    const Int coat = add("padded_coat", {}, 1, add("crate")), vest = add("leather_vest");
    EXPECT_EQ(act("armor", coat), "");
    EXPECT_EQ(where(coat), "worn");
    EXPECT_EQ(act("armor", vest), "");
    EXPECT_EQ(where(coat), "shop");  // they changed places
    // 0 takes off what is worn; with nothing on, the same call is refused.
    EXPECT_EQ(act("armor", 0), "");
    EXPECT_EQ(where(vest), "shop");

    const Int pistol = add("pistol", {}, 1, bag);
    add("ammo", {}, 30);
    EXPECT_EQ(act("preload", bag), "");
    EXPECT_GT(state_of(pistol)["loaded"].whole(), 0);

    // The meal adds 35 to these 50, and the ration brings him to the full 100.
    cycle.survival().stamina = 50;
    const Int ration = add("reserve_ration"), meal = add("meal", {{"locked", true}, {"personal", true}});
    EXPECT_EQ(act("eat", meal), "");  // his own
    EXPECT_EQ(cycle.survival().stamina, 85);
    EXPECT_EQ(act("eat", ration), "");
    EXPECT_EQ(cycle.survival().stamina, 100);
    EXPECT_FALSE(state.has_item(ration));
    EXPECT_EQ(act("eat", add("meal")), "");
    // Three portions are eaten by now, and that limit is checked before the item: 999 does not
    // exist, yet he hears that he is full.
    EXPECT_EQ(act("eat", 999), "今天已吃满3份食物，请回家休息，明天再吃。");
}

TEST_F(ExploreActionTest, waits_for_the_counter_and_ends_with_the_lease) {
    const Int meal = add("meal");
    // Goods in the basket hold up these three actions, each in its own words and before the absent
    // argument is looked at.
    shop.trading.basket.set(meal, 1);
    EXPECT_EQ(act("bulk_water"), "回店并处理柜台交易后再补水。");
    EXPECT_EQ(act("pour_water"), "先处理柜台上选好的货，再装瓶吧。");
    EXPECT_EQ(act("unload_weapon"), "先处理或取消柜台货单，再卸下弹药。");
    shop.trading.basket.clear();
    // The end of the lease comes before everything else, so even an unknown action gets this
    // answer.
    cycle.weekly().record.set("ended_day", 1);
    for (const char* action : {"combat_speed", "eat", "nothing that we know"})
        EXPECT_EQ(act(action, 1), "租约已终止，本局经营已结束。");
}
