/*
 * Checks ordering goods by telephone, from the price list through payment and delivery to carrying
 * an order into the shop, and then the check of saved orders. PhoneOrder works on one running
 * shop: a quote from preview goes back into order, finish_day moves waiting orders to the counter,
 * and pickup or store_away puts them on the floor. These steps share the same state and cash, so
 * their order within a test matters. Prices and saved records need no shop, because an order is
 * judged by working its price out again from its own fields.
 */
#include "rules/business/phone_orders.h"

#include "base/text.h"
#include "day/first_day.h"
#include "rules/business/phone_goods.h"

// What was paid for an order that still waits is worked out again at every load. Whoever changes one of these
// prices in items.tsv gives it a new price version, or shops with such orders can't be read any more.
TEST(PhoneGoods, cost_what_they_cost_when_they_were_ordered) {
    // One long text holds all kinds with their first-day prices, so a changed price, a new kind or
    // a different order of the list shows up in a single comparison.
    std::string list;
    for (const PhoneGoods& goods : PhoneGoods::all())
        list += format_text("%s %d, ", goods.kind, goods.price(1));
    EXPECT_EQ(list,
              "aquarium 700, bag 300, ammo_box 1200, weapon_box 1800, food_box 1200, material_box 1000, "
              "medical_box 1500, equipment_cabinet 3500, empty_water_500ml 2, empty_water 2, "
              "empty_water_2l 3, empty_water_5l 5, water_bucket 6, bp_krabby_burger 700, brewery 1000, "
              "incubator 640, fertile_egg 75, bp_brewery 300, bp_premium_cigarette 500, bp_brew_wine 500, "
              "bp_brew_spirits 700, tobacco_seed 60, betel_seedling 180, water_pit 160, "
              "bp_water_collector 160, bp_purifier 600, crate 200, cage 500, coop 700, soil 440, "
              "stove 560, purifier 1300, repair_bench 900, biscuit 83, meal 188, water 39, water_2l 78, "
              "bandage 53, sickle 135, boning_knife 113, disinfectant 98, ammo 120, shell 162, "
              "rifle_ammo 225, arrow 90, bolt 150, medkit 225, antibiotics 330, soap 30, feed 9, fuel 12, "
              "filter 53, seed 12, grain_seed 21, fertilizer 18, metal_waste 6, scrap 15, wood 9, "
              "cloth 15, wire 23, ");

    // Rows that name no version use the current one. An old version keeps its own numbers: a meal
    // on day 1 is 160 in versions 1 and 3, 250 in version 4 and 188 now.
    const struct {
        const char* kind;
        Int price, day = 1, version = PhoneGoods::PRICE_VERSION;
    } CASES[] = {
        // Water and food grow dear, all else stays.
        {"water", 39, 7},
        {"water", 62, 28},
        {"water_2l", 123, 28},
        {"meal", 216, 28},
        {"biscuit", 95, 28},
        {"feed", 11, 28},
        {"stove", 560, 28},
        {"empty_water_5l", 5, 28},
        {"metal_waste", 6, 28},
        // Orders from before.
        {"meal", 160, 1, 1},
        {"meal", 160, 1, 3},
        {"meal", 250, 1, 4},
        {"water", 50, 1, 1},
        {"water", 52, 1, 2},
        {"water", 52, 1, 4},
        {"water", 54, 10, 1},
        {"water_2l", 90, 1, 1},
        {"ammo", 16, 1, 4},
        {"fertile_egg", 75, 1, 1},
    };
    for (const auto& [kind, price, day, version] : CASES)
        EXPECT_EQ(PhoneGoods::find(kind).price(day, version), price) << kind << ", version " << version;

    // The charge is rounded to the nearest whole: 39 * 0.9 = 35.1 gives 35, 2 * 0.9 = 1.8 gives 2,
    // and 188 * 1.6 * 0.9 = 270.72 gives 271.
    const struct {
        Int price;
        double event_factor, discount;
        Int charged;
    } CHANGES[] = {{39, 1, 0.9, 35}, {2, 1, 0.9, 2}, {1, 0.85, 0.9, 1}, {188, 1.6, 0.9, 271}};
    for (const auto& [price, event_factor, discount, charged] : CHANGES)
        EXPECT_EQ(PhoneGoods::charge(price, event_factor, discount), charged);
}

namespace {

struct PhoneOrder : FirstDay {
    PhoneOrder() {
        set_cash(1000);
        shop.state.inventories.edit("shop")["size"] = Cell(10, 12);
    }

    void set_cash(Int cash) { shop.state.cash = cash; }
    PhoneOrders& phone() { return cycle.phone_orders(); }
    // Quotes and orders in one go, so the quote can't be out of date. A test of stale quotes has
    // to call preview itself and keep the result.
    std::string order(const char* kind, Int quantity = 1) {
        return phone().order(*store, phone().preview(kind, quantity));
    }
    std::string pick_up(Int id, Cell cell) { return phone().pickup(*store, id, cell); }
    std::string pick_up(Int id) { return pick_up(id, place_for(id)); }
    // Asks for the plan without naming a cell, then looks for the first free place in the shop
    // that suits the kind and state the plan would bring.
    Cell place_for(Int id) {
        const PhoneOrders::PickupPlan plan = phone().pickup_preview(id, GameState::NO_CELL);
        return shop.state.first_space(plan.kind, "shop", false, 0, plan.state);
    }
    Value record() { return phone().record(); }
};

}  // namespace

TEST_F(PhoneOrder, comes_the_next_morning_and_is_carried_in) {
    EXPECT_EQ(order("stove"), "第3天起可订购。");
    EXPECT_TRUE(record().is_nothing()) << "who only looks leaves no trace";

    ASSERT_EQ(order("bag"), "");
    ASSERT_EQ(order("ammo", 2), "");
    ASSERT_EQ(order("fuel", 3), "");
    // Bag 300, two ammo at 120 and three fuel at 12.
    EXPECT_EQ(shop.state.cash, 1000 - 300 - 240 - 36);
    // Every piece is an order of its own: the bag is 1, the ammo 2 and 3, the fuel 4 to 6.
    EXPECT_EQ(phone().pending().size(), 6u);
    EXPECT_EQ(loaded()["inventories"]["shop"]["phone_orders"], record());

    // Cancelling pays back the 120 of that one piece, and a second try must not pay again.
    ASSERT_EQ(phone().cancel(*store, {3}), "");
    EXPECT_EQ(shop.state.cash, 1000 - 300 - 120 - 36);
    EXPECT_EQ(phone().cancel(*store, {3}), "这笔订单已处理。");
    EXPECT_EQ(pick_up(1), "这件物品已收走或尚未到货。");

    ASSERT_EQ(cycle.finish_day(*store), "");
    EXPECT_EQ(phone().delivered().size(), 5u);
    EXPECT_TRUE(cycle.morning_report.contains("订的5件物品到了，请从柜台拖回店内库存。"));
    // Goods on the counter keep the shop shut until they are carried in. They can't be cancelled
    // any more either.
    EXPECT_EQ(cycle.open_shop(), "订来的东西还在柜台上，拖回库存后就能迎客了。");
    EXPECT_EQ(phone().cancel(*store, {1}), "东西已经送到柜台了，把它拖回库存吧。");

    for (Int id : {1, 2, 4, 5, 6}) EXPECT_EQ(pick_up(id), "") << id;
    EXPECT_GE(shop.state.units_of("ammo"), 10);
    EXPECT_EQ(cycle.open_shop(), "");
    // The number of the cancelled order isn't given out again, so six orders leave 7 as the next.
    EXPECT_EQ(record()["next_id"], 7);
}

TEST_F(PhoneOrder, is_dearer_and_late_while_the_road_is_blocked) {
    // The blockade makes scrap dearer, 19 instead of 15, but leaves the bag at 300. Both come a
    // day later than usual.
    shop.state.inventories.edit("shop")["world_events"]["events"] =
        List{Dict{{"kind", "blockade"}, {"start", 1}, {"end", 3}}};
    const Dict scrap = phone().preview("scrap"), bag = phone().preview("bag");
    EXPECT_EQ(scrap["unit_price"], 19);
    EXPECT_EQ(bag["unit_price"], 300);
    for (const Dict& quote : {scrap, bag}) EXPECT_EQ(quote["due_day"], 3);
}

TEST_F(PhoneOrder, is_refused_with_the_first_reason) {
    // These two orders use up part of the limits before the cash is cut to 2: 15 of 20 fuel, and 2
    // of 4 other goods.
    ASSERT_EQ(order("fuel", 15), "");
    ASSERT_EQ(order("wood", 2), "");
    set_cash(2);
    // The rows follow the order of the checks: known kind, quantity, first day, goods still
    // waiting, cash. Four purifiers would also break the limit of 4 and cost too much, but the day
    // is named first. 15 + 6 fuel makes 21, and 2 + 3 other goods makes 5. Empty bottles have no
    // such limit, so the huge quantity must reach the cash check without its price overflowing.
    const struct {
        const char* kind;
        Int quantity;
        const char* refusal;
    } CASES[] = {
        {"pistol", 1, "先看看想订什么吧。"},
        {"wood", 0, "订购数量至少为1件。"},
        {"fuel", 21, "燃料每次可订购1到20份。"},
        {"purifier", 5, "每次可订购1到4件。"},
        {"purifier", 4, "第6天起可订购。"},
        {"fuel", 6, "燃料待送和未收合计最多20份，收好一些再订吧。"},
        {"wood", 3, "其他物品待送和未收合计最多4件，收好一些再订吧。"},
        {"wood", 1, "现金还不够，请减少订购数量。"},
        {"empty_water", 2, "现金还不够，请减少订购数量。"},
        {"empty_water", INT64_MAX, "现金还不够，请减少订购数量。"},
        {"empty_water", 1, ""},
    };
    for (const auto& [kind, quantity, refusal] : CASES) EXPECT_EQ(order(kind, quantity), refusal) << kind;

    // Fills a copy of the state, so that counting the free places leaves the real shop as it was.
    GameState floor = shop.state;
    Int bottles = 0;
    for (Cell cell; (cell = floor.first_space("water", "shop")) != GameState::NO_CELL; ++bottles)
        floor.add_item("water", "shop", cell);
    EXPECT_TRUE(phone().has_room("empty_water", bottles)) << "they fill it";
    EXPECT_FALSE(phone().has_room("empty_water", bottles + 1));
    set_cash(100);
    // The bucket quote comes to 72. After the fuel for 12 there is still 88 in cash, so the
    // refusal below is about the outdated quote and not about money.
    const Dict shown = phone().preview("water_bucket", 12);
    EXPECT_EQ(order("fuel"), "");
    EXPECT_EQ(phone().order(*store, shown), "订货报价已变化，请重新确认。");
    EXPECT_EQ(phone().order(*store, Value()), "请先查看订货报价。");
    shop.trading.basket = Dict{{first("water"), 1}};
    EXPECT_EQ(order("fuel"), "柜台这笔还没处理完，成交或取消后再继续吧。");
}

// An ammo order brings 10 pieces. They may join a stack that has room for all 10, or else they
// stay on the counter undivided.
TEST_F(PhoneOrder, joins_a_stack_as_a_whole_or_not_at_all) {
    ASSERT_EQ(order("ammo", 3), "");
    ASSERT_EQ(cycle.finish_day(*store), "");
    GameState& state = shop.state;
    const Int crate = first("crate");
    const Int stack = state.add_item("ammo", "shop", state.first_space("ammo", "shop"), 15);
    const Cell there = cell_of(state.item(stack));
    // The last argument names the crate's inside as the target, which is refused even though the
    // crate stands in the shop.
    EXPECT_EQ(phone().pickup(*store, 1, {0, 0}, false, state.inner_id(crate)),
              "这件物品要先放进店内库存，找块空地接住它吧。");
    EXPECT_EQ(pick_up(1, cell_of(state.item(crate))), GameState::OVERLAP);

    state.edit_item(stack)["state"]["locked"] = true;
    EXPECT_EQ(pick_up(1, there), GameState::OVERLAP) << "what he keeps for himself stays apart";
    state.edit_item(stack)["state"].erase("locked");
    EXPECT_EQ(pick_up(1, there), "");
    // The first delivery made 15 + 10 = 25. The second would make 35, more than a stack holds, so
    // nothing moves and two orders stay on the counter.
    EXPECT_EQ(pick_up(2, there), "这叠放不下整份到货，请换一叠空间足够的同类物品或空格；货物仍留在柜台。");
    EXPECT_EQ(state.item(stack)["quantity"], 25);
    EXPECT_EQ(phone().delivered().size(), 2u);
}

TEST_F(PhoneOrder, stands_the_other_way_where_it_only_fits_so) {
    ASSERT_EQ(order("aquarium"), "");
    ASSERT_EQ(cycle.finish_day(*store), "");
    GameState& state = shop.state;
    // Wood takes up all the free floor, and then a block of 2 by 3 cells is opened again, so the
    // tank has just this one place.
    for (Cell cell; (cell = state.first_space("wood", "shop")) != GameState::NO_CELL;)
        state.add_item("wood", "shop", cell);
    const Cell free{4, 8};
    for (const Cell cell : {free, Cell(5, 8), Cell(4, 9), Cell(5, 9), Cell(4, 10), Cell(5, 10)})
        state.erase_item(state.item_at("shop", cell));
    // pickup takes the tank as it stands and fails here, while store_away also tries it turned.
    EXPECT_NE(pick_up(1, free), "");
    ASSERT_EQ(phone().store_away(*store, {1}), "");
    const Value& aquarium = state.item(first("aquarium"));
    EXPECT_TRUE(aquarium["rotated"].flag());
    EXPECT_EQ(cell_of(aquarium), free);
}

TEST_F(PhoneOrder, brings_what_a_device_needs_to_be_tried) {
    // The purifier can't be ordered before day 6.
    set_cash(5000);
    while (shop.state.day < 6) ASSERT_EQ(cycle.finish_day(*store), "");
    ASSERT_EQ(order("stove"), "");
    ASSERT_EQ(order("purifier"), "");
    ASSERT_EQ(cycle.finish_day(*store), "");
    // Counted before the pickups, because the 3 units that come with the devices are added to
    // whatever the shop already has.
    const Int fuel = shop.state.units_of("fuel");
    EXPECT_EQ(pick_up(1), "");
    EXPECT_EQ(pick_up(2), "");
    EXPECT_EQ(shop.state.units_of("fuel"), fuel + 3);
    EXPECT_EQ(shop.state.contents(shop.state.inner_id(first("purifier"))).size(), 2u);
}

TEST(PhoneRecord, tells_each_fault) {
    // A valid order for the rows below to spoil. It was placed on day 2, is due on day 3, and is
    // judged on day 5 with 99 as the next number, so its id must be below 99.
    const Dict order{{"id", 1},         {"kind", "water"},     {"price_version", 5},  {"paid", 39},
                     {"discount", 1.0}, {"event_factor", 1.0}, {"delivery_delay", 0}, {"ordered_day", 2},
                     {"due_day", 3},    {"status", "pending"}};
    const auto error = [](const Value& orders, Int day = 5) {
        const Dict record{{"next_id", 99}, {"revision", 0}, {"orders", orders}};
        return PhoneOrders::validation_error(record, day);
    };
    // Each row changes a few fields, and an empty Value removes the field. A discount or event
    // factor must belong to the kind and agree with the sum paid: 39 * 1.4 = 54.6 gives 55 for
    // water, but a bag may not cost 420, nor 270 with a discount. An order without a price version
    // passes at the old price of 50, and its event factor isn't looked at. The sum must be a whole
    // number, so 39.0 fails.
    const struct {
        Dict changes;
        const char* error;
    } CASES[] = {
        {{}, ""},
        {{{"id", 99}}, "电话订单编号重复或无效。"},
        {{{"kind", "pistol"}}, "电话订购设备无效。"},
        {{{"kind", 5}}, "电话订购设备无效。"},
        {{{"kind", "stove"}}, "电话订购日期无效。"},
        {{{"ordered_day", 6}}, "电话订购日期无效。"},
        {{{"discount", 0.8}}, "电话订单优惠无效。"},
        {{{"discount", "1"}}, "电话订单优惠无效。"},
        {{{"discount", 0.9}, {"paid", 35}}, ""},
        {{{"kind", "bag"}, {"paid", 270}, {"discount", 0.9}}, "电话订单优惠无效。"},
        {{{"price_version", 6}}, "电话订单价格版本无效。"},
        {{{"kind", "empty_water"}, {"price_version", 1}}, "电话订单价格版本无效。"},
        {{{"price_version", Value()}, {"paid", 50}, {"event_factor", 7}}, ""},
        {{{"event_factor", 1.3}}, "电话订单事件报价无效。"},
        {{{"delivery_delay", 2}}, "电话订单事件报价无效。"},
        {{{"event_factor", 1.4}, {"paid", 55}}, ""},
        {{{"kind", "bag"}, {"paid", 420}, {"event_factor", 1.4}}, "设备或空瓶报价无效。"},
        {{{"paid", 38}}, "电话订单价格无效。"},
        {{{"paid", 39.0}}, "电话订单价格无效。"},
        {{{"due_day", 4}}, "电话送货日期无效。"},
        {{{"delivery_delay", 1}, {"due_day", 4}}, ""},
        {{{"status", "lost"}}, "电话送货状态无效。"},
        {{{"status", "delivered"}}, ""},
        {{{"status", "delivered"}, {"ordered_day", 5}, {"due_day", 6}}, "电话设备尚未到货。"},
    };
    for (const auto& [changes, expected] : CASES) {
        Dict changed = order;
        for (const auto& [key, value] : changes.dict())
            value.is_nothing() ? (void)changed.erase(key) : changed.set(key, value);
        EXPECT_EQ(error(List{changed}), expected) << "with " << changes.dict().begin()->key.text();
    }
    EXPECT_EQ(error(List{order, order}), "电话订单编号重复或无效。");
    EXPECT_EQ(error(Value()), "电话配送容量无效。");
    // Builds count orders with ids from 1 up. Keep count below 99, or the ids reach next_id and a
    // different error comes first.
    const auto many = [&](const char* kind, Int paid, Int count) {
        List orders;
        for (Int id = 1; id <= count; ++id) {
            Dict one = order;
            one.set("id", id);
            one.set("kind", kind);
            one.set("paid", paid);
            orders.push(one);
        }
        return error(orders);
    };
    // Five is one more than the 4 allowed for ordinary goods. Fuel has its own limit of 20, and
    // empty bottles have none.
    EXPECT_EQ(many("water", 39, 5), "电话配送容量无效。");
    EXPECT_EQ(many("fuel", 12, 21), "燃料待送和未收合计最多20份。");
    EXPECT_EQ(many("empty_water", 2, 50), "");
}
