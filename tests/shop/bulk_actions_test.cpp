#include "items/empty_shop.h"
#include "rules/livestock/animal_products.h"
#include "rules/shop/shop_bulk_actions.h"

using namespace ShopBulkActions;

namespace {

struct BulkActionsTest : EmptyShop {
    Int add_soil(Int water, Int remainder = 0, Int fertility = 100) {
        return add("soil", {{"water", water}, {"irrigation_remainder", remainder}, {"fertility", fertility}});
    }
    std::string where(Int uid) { return state.item(uid)["inventory"]; }
};

}  // namespace

TEST_F(BulkActionsTest, waters_with_dirty_water_first) {
    const Int clean = add("water_2l"), dirty = add("raw_water");
    const Int soil = add_soil(18), last = add_soil(3, 100);  // 1500 ml and 5150 ml short
    const Dict quote = water_preview(state, {soil, last});
    EXPECT_EQ(quote["ml"], 3000);
    EXPECT_EQ(quote["dirty_ml"], 1000);
    EXPECT_EQ(quote["filled"], 2);
    EXPECT_EQ(quote["remaining"], 1);
    EXPECT_EQ(state_of(soil)["water"], 18);  // only tried

    const ActionReport report = water(state, quote);
    EXPECT_EQ(report.error, "");
    EXPECT_EQ(report.message, "已为2个土槽补水，共3.00 L（污水1.00 L、净水2.00 L），1个仍未补满。");
    EXPECT_EQ(state_of(soil)["water"], 24);
    EXPECT_EQ(state_of(last)["water"], 9);  // 850 + 1500 ml
    EXPECT_EQ(state_of(last)["irrigation_remainder"], 100);
    EXPECT_EQ(state.item(dirty)["kind"], "water");  // an empty bottle
    EXPECT_EQ(state_of(dirty)["liquid_ml"], 0);
    EXPECT_EQ(state_of(clean)["liquid_ml"], 0);
}

TEST_F(BulkActionsTest, spares_water_that_is_kept) {
    const Int soil = add_soil(0), bag = add("bag");
    add("water", {{"locked", true}});
    add("water", {{"unload_keep", 1}});
    add("water", {{"factory_hold", 7}});
    add_into(bag, "water");
    const Int pair = add("water");
    state.edit_item(pair)["quantity"] = 2;  // from an old shop
    EXPECT_EQ(water_preview(state, {soil})["error"], "没有可用水，或所选土槽水缸已满。");
    state.edit_item(pair)["quantity"] = 1;
    EXPECT_EQ(water_preview(state, {soil})["ml"], 1000);
    const Dict full = water_preview(state, {add_soil(24)});
    EXPECT_EQ(full["error"], "没有可用水，或所选土槽水缸已满。");
    EXPECT_EQ(full["remaining"], 0);
}

TEST_F(BulkActionsTest, takes_only_troughs_on_the_floor) {
    const Int soil = add_soil(0), kept = add("soil", {{"water", 0}, {"locked", true}});
    const Int stored = add_into(add("equipment_cabinet"), "soil"), bottle = add("water_5l");
    for (const List& soils : {List{soil, soil}, List{kept}, List{stored}, List{bottle}, List{999}}) {
        EXPECT_EQ(water_preview(state, soils)["error"], "请选择店内未留用的土槽。");
        EXPECT_EQ(fertilizer_preview(state, soils)["error"], "请选择店内未留用的土槽。");
    }
    EXPECT_EQ(water_preview(state, {})["error"], "店内没有需要照料的种植土槽。");
    EXPECT_EQ(fertilizer_preview(state, {})["error"], "店内没有需要照料的种植土槽。");

    auto plant = [&](Int trough, Int progress) {
        add_into(trough, "crop", {{"species", "leaf"}, {"progress", progress}, {"required", 2}});
    };
    const Int ripe = add_soil(0), other = add_soil(0);
    plant(ripe, 2);
    plant(other, 2);
    plant(other, 1);
    plant(soil, 0);
    plant(kept, 0);
    EXPECT_EQ(growing_soils(state), (std::vector{soil, other}));
}

TEST_F(BulkActionsTest, fertilizes_with_the_cheapest_first) {
    const Int cage = add("cage"), bag = add("bag");
    add_into(bag, "manure");
    const Int strong = add("concentrated_fertilizer"), meat = add("zombie_meat");
    const std::string bin = AnimalProducts::ensure(state, cage, "manure_bin");
    const Int manure = add("manure", {}, 2, bin);
    const Int nearly = add_soil(0, 0, 95), poor = add_soil(0, 0, 50), rich = add_soil(0);

    const Dict quote = fertilizer_preview(state, {nearly, poor, rich});
    EXPECT_EQ(quote["error"], "");
    EXPECT_EQ(quote["costs"], List({Dict{{"kind", "concentrated_fertilizer"}, {"quantity", 0}, {"units", 30}},
                                    Dict{{"kind", "zombie_meat"}, {"quantity", 1}, {"units", 0}},
                                    Dict{{"kind", "manure"}, {"quantity", 2}, {"units", 0}}}));
    EXPECT_EQ(fertilize(state, quote).message, "已为2个土槽补肥，0个仍未补满。");
    EXPECT_FALSE(state.has_item(manure));
    EXPECT_FALSE(state.has_item(meat));
    EXPECT_EQ(state_of(strong)["fertility_units"], 90);
    EXPECT_EQ(state_of(poor)["fertility"], 100);
    EXPECT_EQ(fertilizer_preview(state, {poor})["error"], "没有可用肥料，或所选土槽肥力已满。");

    state.edit_item(poor)["state"]["fertility"] = 0;
    EXPECT_EQ(fertilizer_preview(state, {poor})["remaining"], 1);  // 90 points are left
    state.edit_item(strong)["state"]["fertility_units"] = 121;
    EXPECT_EQ(fertilizer_preview(state, {poor})["error"], "这份肥料的余量不对，先检查一下。");
}

TEST_F(BulkActionsTest, transfers_what_fits) {
    const Int crate = add("crate"), bag = add("bag"), ammo_box = add("ammo_box");
    set_grid(crate, {2, 1});
    const Int like = add_into(crate, "scrap", {}, 3), scrap = add("scrap", {}, 4), rice = add("rice", {}, 1);
    const Int last = add("scrap", {}, 5);

    const Dict quote = transfer_preview(state, "shop", inside(crate), {scrap, rice, last});
    EXPECT_EQ(quote["moved"], 4 + 0 + 3);
    EXPECT_EQ(quote["lines"][0],
              (Dict{{"uid", scrap}, {"kind", "scrap"}, {"moved", 4}, {"remaining", 0}, {"reason", ""}}));
    EXPECT_EQ(quote["lines"][2]["reason"], "空间不足");
    EXPECT_EQ(transfer(state, quote).message, "已转移7份，3份因空间或分类限制留在原处。");
    EXPECT_EQ(quantity(like), 5);
    EXPECT_EQ(where(scrap), inside(crate));

    const Dict misfit = transfer_preview(state, "shop", inside(ammo_box), {rice});
    EXPECT_EQ(misfit["lines"][0]["reason"], "分类不符");
    EXPECT_EQ(misfit["error"], "目标没有可用空间，或不接收这些物品。");

    const char* const CHANGED = "所选物品已变化，或包含留用物资。";
    const char* const PLACES = "请选择店内、背包或载具中的不同库存。";
    const Int kept = add("rice", {{"locked", true}}), rat = add("rat");
    struct {
        std::string from, to;
        List uids;
        const char* error;
    } const CASES[] = {
        {"shop", "shop", {rice}, PLACES},
        {"shop", "nowhere", {rice}, PLACES},
        {"shop", inside(add("cage")), {rice}, PLACES},
        {"shop", inside(bag), {}, "请先选择物品。"},
        {"shop", inside(bag), {rice, rice}, CHANGED},
        {"shop", inside(bag), {kept}, CHANGED},
        {"shop", inside(bag), {rat}, CHANGED},
        {"shop", inside(bag), {crate}, CHANGED},
        {"shop", inside(bag), {like}, CHANGED},
        {"shop", inside(bag), {rice}, ""},
    };
    for (const auto& c : CASES) EXPECT_EQ(transfer_preview(state, c.from, c.to, c.uids)["error"], c.error);
    add_grid("vehicle", {6, 6});
    EXPECT_EQ(transfer_preview(state, "shop", "vehicle", {rice})["moved"], 1);
    state.toggle_lock(bag);
    EXPECT_EQ(transfer_preview(state, "shop", inside(bag), {rice})["error"], PLACES);
}

TEST_F(BulkActionsTest, a_quote_holds_until_anything_changes) {
    struct {
        Dict (*preview)(GameState&, Int soil, Int scrap, const std::string& crate);
        ActionReport (*carry_out)(GameState&, const Value& expected);
        const char *outdated, *invalid, *uids;
    } const CASES[] = {
        {[](GameState& s, Int soil, Int, const std::string&) { return water_preview(s, {soil}); }, water,
         "土槽或存水已变化，请重新确认。", "补水计划无效。", "soils"},
        {[](GameState& s, Int soil, Int, const std::string&) { return fertilizer_preview(s, {soil}); },
         fertilize, "土槽或肥料已变化，请重新确认。", "补肥计划无效。", "soils"},
        {[](GameState& s, Int, Int scrap, const std::string& crate) {
             return transfer_preview(s, "shop", crate, {scrap});
         },
         transfer, "库存或容量已变化，请重新确认。", "转移计划无效。", "uids"},
    };
    const Int soil = add_soil(0, 0, 0), crate = add("crate"), scrap = add("scrap"), far = add("rice");
    add("water");
    add("fertilizer");
    for (const auto& c : CASES) {
        auto preview = [&] { return c.preview(state, soil, scrap, inside(crate)); };
        const Dict quote = preview();
        EXPECT_EQ(preview(), quote);
        move(far, "shop", state.first_space("rice", "shop", false));
        const Value before = state.items();
        EXPECT_EQ(c.carry_out(state, quote).error, c.outdated);
        Dict damaged = preview();
        damaged.set(std::string_view(c.uids), List{"1"});
        EXPECT_EQ(c.carry_out(state, damaged).error, c.invalid);
        EXPECT_EQ(state.items(), before);
        EXPECT_EQ(c.carry_out(state, preview()).error, "");
    }
}
