/*
 * Tests the deals of ShopDevelopment: expanding the floor, selling facilities and upgrading them,
 * as well as the check of supply records. A preview returns a quote with error, price and text,
 * and apply carries out the same deal or returns the same error. The tables set up floor, day,
 * cash or contents for each row and compare both. A refused deal must leave cash and floor alone.
 */
#include "items/empty_shop.h"
#include "rules/livestock/animal_products.h"
#include "rules/shop/shop_development.h"

namespace {

struct DevelopmentTest : EmptyShop {
    // Works on the fixture's own state, which exists by now because a base class is built before
    // the members.
    ShopDevelopment development{state};
    void set_floor(Cell size) { state.inventories.edit("shop")["size"] = size; }
    std::string error(const char* action, const Value& argument = {}) {
        return development.preview(action, argument)["error"];
    }
};

}  // namespace

TEST_F(DevelopmentTest, the_floor_grows_by_two_rows_at_a_time) {
    // Each size has its own first day and price. The price is quoted even when the day or the cash
    // is refused, and is 0 when no plan fits. Width matters as well: 10 by 8 can grow, 8 by 6
    // cannot.
    struct {
        Cell floor;
        Int day, cash;
        const char* error;
        Int price;
    } const CASES[] = {
        {{6, 6}, 6, 80, "第 7 天起可进行这次扩建。", 80},
        {{6, 6}, 7, 79, "现金不足，需要 80。", 80},
        {{6, 6}, 7, 80, "", 80},
        {{10, 8}, 14, 200, "", 140},
        {{6, 10}, 21, 200, "", 200},
        {{6, 12}, 50, 999, "当前店铺没有进一步扩建方案。", 0},
        {{8, 6}, 50, 999, "当前店铺没有进一步扩建方案。", 0},
    };
    for (const auto& c : CASES) {
        set_floor(c.floor);
        state.day = c.day;
        state.cash = c.cash;
        const Dict quote = development.preview("expand");
        EXPECT_EQ(quote["error"], c.error);
        EXPECT_EQ(quote["price"], c.price);
        EXPECT_EQ(development.apply("expand"), c.error);
        const bool grows = quote["error"] == "";
        // For 10 by 8 with 200 cash this expects 60 cash and a floor of 10 by 10. A refused row
        // expects its starting values.
        EXPECT_EQ(state.cash, c.cash - (grows ? c.price : 0));
        EXPECT_EQ(state.inventories["shop"]["size"].cell(), Cell(c.floor.x, c.floor.y + (grows ? 2 : 0)));
    }
    set_floor({6, 8});
    EXPECT_EQ(development.preview("expand")["text"],
              "向下扩建 2 行：6×8 → 6×10，支付 140 现金。已有物品保持原位。");
}

TEST_F(DevelopmentTest, a_quote_holds_until_something_it_names_changes) {
    set_floor({6, 6});
    const Int scrap = add("scrap");
    const Dict quote = development.preview("expand");
    // Moving scrap within the floor leaves the quote equal, while a further item on it does not.
    move(scrap, "shop", {5, 5});
    EXPECT_EQ(development.preview("expand"), quote);
    add("scrap");
    EXPECT_FALSE(development.preview("expand") == quote);
}

TEST_F(DevelopmentTest, sells_only_empty_facilities) {
    const Int cage = add("cage"), coop = add("coop"), stove = add("stove"), purifier = add("purifier");
    const Int soil = add("soil", {{"water", 3}, {"fertility", 40}}), crate = add("crate");
    // Registers the bin by hand, under the id that the rules derive from owner and kind, so that
    // they find it.
    auto add_bin = [&](const char* kind, Int owner) {
        const std::string id = AnimalProducts::inventory_id(owner, kind);
        state.inventories.set(id, Dict{{"size", Cell(4, 4)}, {"kind", kind}, {"owner", owner}});
        return id;
    };
    auto occupied = [&](const std::string& inventory, const char* kind) {
        const Int uid = state.add_item(kind, inventory, {0, 0});
        // Without this, an item that was not accepted would only show up later as a missing
        // refusal.
        if (uid == 0) ADD_FAILURE() << kind << " in " << inventory;
        return uid;
    };
    struct {
        Int facility;
        const char* grid;
        const char* content;
        const char* refusal;
    } const CASES[] = {
        {crate, "container", "scrap", "请先清空设施内的物品、动物或作物。"},
        {coop, "egg_bin", "egg", "请先取出鸡蛋和粪便。"},
        {cage, "manure_bin", "manure", "请先取出鸡蛋和粪便。"},
        {cage, "feeder", "feed", "请先清空投食设备。"},
        {cage, "nursery", "rat", "请先安置或出售该笼的待安置幼鼠。"},
    };
    // Each facility is refused while something lies in it and accepted once that is gone. The
    // empty bins stay, so the cage can be sold with three of them.
    for (const auto& c : CASES) {
        // c.grid is a char pointer, and comparing it with a std::string compares the text instead
        // of the addresses.
        const std::string grid =
            c.grid == std::string("container") ? inside(c.facility) : add_bin(c.grid, c.facility);
        const Int content = occupied(grid, c.content);
        EXPECT_EQ(error("sell", c.facility), c.refusal);
        state.erase_item(content);
        EXPECT_EQ(error("sell", c.facility), "");
    }
    state.edit_item(stove)["state"]["recipe"] = "soup";
    EXPECT_EQ(error("sell", stove), "请先取消炉灶的加工安排。");
    state.edit_item(purifier)["state"]["batch"] = 1;
    EXPECT_EQ(error("sell", purifier), "请先取消净水安排。");
    state.toggle_lock(soil);
    EXPECT_EQ(development.apply("sell", soil), "请先取消设施留用。");
    // Toggling a second time removes the lock, or the sale below would be refused.
    state.toggle_lock(soil);

    const Dict quote = development.preview("sell", soil);
    // Water and fertility are named in the text but add nothing to the 10 cash.
    EXPECT_EQ(quote["text"],
              "出售空土槽，获得 10 现金，腾出原占地。 土槽内剩余水 3、肥力 40 随设施交付，不额外折价。");
    EXPECT_EQ(quote["item"], state.item(soil));
    EXPECT_EQ(development.preview("sell", add("coop", {{"feed_kcal", 3000}}))["text"],
              "出售空鸡笼，获得 14 现金，腾出原占地。存水存料一并带走，不另计价。");
    EXPECT_EQ(development.apply("sell", soil), "");
    EXPECT_EQ(development.apply("sell", cage), "");
    EXPECT_EQ(development.apply("sell", add("showcase")), "");
    // The fixture starts with 150. The soil brings 10, the cage 12 and the showcase nothing, and
    // the coop was only previewed.
    EXPECT_EQ(state.cash, 150 + 10 + 12 + 0);
    for (Int sold : {soil, cage}) {
        EXPECT_FALSE(state.has_item(sold));
        // The bins go with the cage, so no inventory is left behind without an owner.
        EXPECT_TRUE(state.grids_of(sold).empty());
    }
    // The soil has been sold by now. The others are an item that is no facility, text instead of a
    // uid, and an empty value.
    for (const Value& argument : {Value(soil), Value(add("scrap")), Value("1"), Value()})
        EXPECT_EQ(error("sell", argument), "请选择店内设施。");
}

TEST_F(DevelopmentTest, knows_no_other_deals) {
    EXPECT_EQ(error("buy", "crate"), "设备请通过电话订购，睡醒后送到柜台。");
    EXPECT_EQ(development.apply("paint"), "未知店铺发展操作。");
    const Int crate = add("crate");
    add("wood", {}, 5);
    add("wood", {}, 5);
    add("scrap", {}, 5);
    EXPECT_EQ(development.preview("upgrade", crate)["error"], "");
    EXPECT_EQ(development.apply("upgrade", crate), "");
    // The upgrade changes the crate in place, so it keeps its uid.
    EXPECT_EQ(state_of(crate)["facility_level"], 2);
}

TEST_F(DevelopmentTest, checks_old_supply_records) {
    auto record = [](const Value& period, const Value& purchased) {
        return Dict{{"period", period}, {"purchased", purchased}};
    };
    // The rows cover the date first: period 1 is valid on day 14 but not on day 13, and a
    // negative, fractional-type or missing period is refused. Then come purchases that are no
    // Dict, too many cages, a kind that isn't supplied, and a key that isn't text.
    struct {
        Value record;
        Int day;
        const char* error;
    } const CASES[] = {
        {record(1, Dict{{"cage", 1}, {"soil", 0}}), 14, ""},
        {record(1, Dict()), 13, "设施供货日期无效。"},
        {record(-1, Dict()), 14, "设施供货日期无效。"},
        {record(0.0, Dict()), 14, "设施供货日期无效。"},
        {Value(3), 14, "设施供货日期无效。"},
        {record(0, List()), 1, "设施供货记录无效。"},
        {record(0, Dict{{"cage", 2}}), 1, "设施供货数量无效。"},
        {record(0, Dict{{"stove", 1}}), 1, "设施供货数量无效。"},
        {record(0, Dict{{5, 1}}), 1, "设施供货数量无效。"},
    };
    for (const auto& c : CASES) EXPECT_EQ(ShopDevelopment::supply_validation_error(c.record, c.day), c.error);
}
