// What the player is told when he asks for something at the wrong moment. The first reason counts.
#include "first_day.h"
#include "rules/business/business_actions.h"
#include "rules/facilities/station_actions.h"
#include "rules/shop/shop_development.h"
#include "rules/shop/storage_actions.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/trading.h"

namespace {

using namespace CounterActions;
using namespace BusinessActions;
using namespace StationActions;
using namespace StorageActions;

// Puts a first-day shop into one state, asks for many things at the wrong moment and compares each
// answer with the exact sentence the player should read. A test writes its calls straight into the
// list it gives to expect, so they run from top to bottom on the same cycle and store before the
// first comparison. A refused call must leave the shop as it was, or the cases below it would meet
// another state.
struct Refusals : FirstDay {
    struct Case {
        std::string refusal, expected;
    };
    // The number printed with a failure is the place in the list, counted from 0, since a wrong
    // sentence alone would not tell which call gave it.
    void expect(const std::vector<Case>& cases) {
        for (std::size_t at = 0; at < cases.size(); ++at)
            EXPECT_EQ(cases[at].refusal, cases[at].expected) << at;
        // Looked at once, after the whole list: nothing that was refused may have written a save.
        EXPECT_FALSE(store->exists());
    }
    const Int cage = first("cage"), seeds = first("seed");
    // Names a recipe, so it gets past the question for one and fails on the materials instead.
    const Dict run{{"uid", first("crate")}, {"recipe", "smelt"}, {"count", 1}};
};

TEST_F(Refusals, in_the_morning) {
    // Some calls come in steps to show which check speaks first. Expanding without an argument
    // asks for a quote, with an empty one it calls the quote outdated, and with a real preview it
    // names day 7. Likewise priority 100 fails on the range 0 to 99, while priority 1 fails
    // because seeds are no facility.
    expect({
        {visitor_event(cycle, *store, "nobody"), "还没开张呢，开门后再招呼客人吧。"},
        {arrange_customer_visit(cycle, *store, "nobody", "later"), "客人或营业状态已改变。"},
        {fishing_story_action(cycle, *store, "nobody", "bait"), "老韩已经离开，等他下次来再领取吧。"},
        {exchange_trade(cycle, *store, "nobody", {}, {}), "客人已经变化，请重新选货。"},
        {deliver_order(cycle, *store, Dict{{"kind", "gold"}}), "订单已经变化，请重新查看后交付。"},
        {bulk_drop(cycle, *store, "nobody", cage), "客人已经变化，请重新拖一次。"},
        {bulk_batch(cycle, *store, Dict{{"selection", List{"cage"}}}), "选货记录无效。"},
        {bulk_batch(cycle, *store, Dict{{"selection", List{cage}}}), "预约顾客已经变化，请重新选货。"},
        {return_unrepaired(cycle, *store, "nobody"), "客人已经变化，请重新查看委托。"},
        {receive_customer_repair(), "维修委托已取消。"},
        {repair_customer(cycle, *store, shop.trading.customer_id()), "维修委托已取消。"},
        {repair_customer(cycle, *store, "nobody", 0, true, true), "报价无效。"},
        {repair_customer(cycle, *store, shop.trading.customer_id(), 9, false, true), "维修委托已取消。"},

        {weekly_action(cycle, *store, "sell_batch", {}), "请接待完顾客，等罗老板到柜台后再核对货单。"},
        {weekly_action(cycle, *store, "defer", {}), "账目或库存已更新，请重新确认。"},
        {business_action(cycle, *store, "dance", {}), "找不到这项经营操作。"},
        {business_action(cycle, *store, "intel", {}), "情报贩子已经离开了。"},
        {small_order_action(cycle, *store, "accept", {}), "开门迎客后再和他商量吧。"},
        {small_order_action(cycle, *store, "dance", {}), "未知约定操作。"},
        {install_facility(cycle, *store, "stove", installation_preview(cycle, "bag")), "设施报价无效。"},
        {deliver_long_term(cycle, *store, {}), "阶段目标或库存已变化，请重新查看后交付。"},
        {develop_shop(cycle, *store, Dict{{"action", "expand"}}), "请先查看设施报价。"},
        {develop_shop(cycle, *store, Dict{{"action", "expand"}, {"argument", {}}}),
         "设施或报价已变化，请重新查看后确认。"},
        {develop_shop(cycle, *store, cycle.development().preview("expand")), "第 7 天起可进行这次扩建。"},

        {repair_weapon(cycle, *store, cage, {}), "维修物品或材料已变化，请重新查看后确认。"},
        {process_materials(cycle, *store, Dict{{"uid", cage}}), "请先选择加工配方。"},
        {process_materials(cycle, *store, run), "台内材料或配方已变化，请重新查看后确认。"},
        {cook_selected_recipe(cycle, *store, {}), "请先选择加工配方。"},
        {blueprint_action(cycle, *store, "dance"), "未知图纸操作。"},
        {configure_night_supply(cycle, *store, cage, true, 100), "请选择有效设施和 0～99 的优先级。"},
        {configure_night_supply(cycle, *store, seeds, true, 1), "请选择有效设施和 0～99 的优先级。"},

        {rotate_item(cycle, *store, 999), "这件物品不需要旋转。"},
        {split_item(cycle, *store, 999, 1), "物品已不存在。"},
        {add_catalog_sample(cycle, *store, "scrap"), "请选择新增物品。"},
    });
}

TEST_F(Refusals, while_the_shop_is_open_and_goods_lie_on_the_counter) {
    ASSERT_EQ(cycle.open_shop(), "");
    // The basket is still empty, so these answers do not come from goods on the counter. An empty
    // request to develop_shop is answered with the time of day, not with a missing quote, so the
    // time is checked before the request is read.
    expect({
        {small_order_action(cycle, *store, "upgrade", {}), "关店后再改造，别让客人等着啦。"},
        {deliver_long_term(cycle, *store, {}), "请在店内清晨或关店后交付阶段物资。"},
        {develop_shop(cycle, *store, {}), "请在店内清晨或关店后安排设施。"},
        {process_materials(cycle, *store, {}), "请在清晨或关店后回到店内加工。"},
        {quick_add_processing_materials(cycle, *store, cage, "smelt", 1), "请在清晨或关店后回到店内补料。"},
        {configure_night_supply(cycle, *store, cage, true, 1), "请在店内清晨或关店后安排补料。"},
        {weekly_action(cycle, *store, "sell_batch", {}), "请接待完顾客，等罗老板到柜台后再核对货单。"},
    });
    ASSERT_EQ(shop.trading.add_to_basket(first("water")), "");
    // Now the goods on the counter speak first: the action dance was called unknown in the morning
    // and is answered here with the basket.
    expect({
        {weekly_action(cycle, *store, "pay", {}), "柜台这笔还没处理完，成交或取消后再继续吧。"},
        {business_action(cycle, *store, "vehicle", {}), "先完成柜台上的交易。"},
        {small_order_action(cycle, *store, "dance", {}), "先处理柜台上选好的货吧。"},
        {cook_selected_recipe(cycle, *store, {}), "请回到店内并结束当前预选交易后加工。"},
        {quick_add_kitchen_materials(cycle, *store, cage, "soup"), "请回到店内并结束当前预选交易后补料。"},
        {blueprint_action(cycle, *store, "learn"), "柜台还有选好的货，成交或取消后再继续吧。"},
        {organize_shop(cycle, *store), "这笔交易还没处理完，成交或取消后再继续吧。"},
        {collect_storage(cycle, *store, "shop").error, "这笔交易还没处理完，成交或取消后再继续吧。"},
    });
}

}  // namespace
