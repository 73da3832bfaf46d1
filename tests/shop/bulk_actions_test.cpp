/*
 * Checks the bulk actions in their two steps: a preview returns a quote as a Dict, and transfer,
 * water or fertilize carries out that quote. The carrying out compares the quote with the current
 * state and refuses one that is outdated or malformed, leaving the items as they were. The first
 * test covers what a transfer quote contains and which requests it turns down, the second the rule
 * that the actions share.
 */
#include "items/empty_shop.h"
#include "rules/livestock/field_care.h"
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

TEST_F(BulkActionsTest, transfers_what_fits) {
    const Int crate = add("crate"), bag = add("bag"), ammo_box = add("ammo_box");
    set_grid(crate, {2, 1});
    const Int like = add_into(crate, "scrap", {}, 3), scrap = add("scrap", {}, 4), rice = add("rice", {}, 1);
    const Int last = add("scrap", {}, 5);

    const Dict quote = transfer_preview(state, "shop", inside(crate), {scrap, rice, last});
    // The crate has two cells and scrap stacks to 5. The first 4 go 2 onto the like stack and 2
    // into the free cell, where 3 of the last 5 join them. Rice finds no cell, so 7 move and 1 + 2
    // stay.
    EXPECT_EQ(quote["moved"], 4 + 0 + 3);
    EXPECT_EQ(quote["lines"][0],
              (Dict{{"uid", scrap}, {"kind", "scrap"}, {"moved", 4}, {"remaining", 0}, {"reason", ""}}));
    EXPECT_EQ(quote["lines"][2]["reason"], "空间不足");
    EXPECT_EQ(transfer(state, quote).message, "已转移7份，3份因空间或分类限制留在原处。");
    EXPECT_EQ(quantity(like), 5);
    // A stack that moves completely keeps its uid, even if some of it went onto another stack.
    EXPECT_EQ(where(scrap), inside(crate));

    const Dict misfit = transfer_preview(state, "shop", inside(ammo_box), {rice});
    EXPECT_EQ(misfit["lines"][0]["reason"], "分类不符");
    // Partial success only gives reasons on the lines. The quote as a whole has an error when
    // nothing can be moved.
    EXPECT_EQ(misfit["error"], "目标没有可用空间，或不接收这些物品。");

    const char* const CHANGED = "所选物品已变化，或包含留用物资。";
    const char* const PLACES = "请选择店内、背包或载具中的不同库存。";
    const Int kept = add("rice", {{"locked", true}}), rat = add("rat");
    // The rows give the same place twice, an unknown one and a cage, then an empty list, a
    // repeated uid, a locked item, an animal, a container, and an item that isn't in the source
    // because it lies in the crate.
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
    // Locking the bag closes its inside as a target, though the same request passed in the table
    // above.
    state.toggle_lock(bag);
    EXPECT_EQ(transfer_preview(state, "shop", inside(bag), {rice})["error"], PLACES);
}

TEST_F(BulkActionsTest, a_quote_holds_until_anything_changes) {
    // The lambdas capture nothing, so they convert to plain function pointers, and each picks the
    // arguments it needs from a common list.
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
    // The soil has neither water nor fertility, so that watering and fertilizing both have
    // something to do. The rice is in none of the quotes.
    const Int soil = add_soil(0, 0, 0), crate = add("crate"), scrap = add("scrap"), far = add("rice");
    add("water");
    add("fertilizer");
    for (const auto& c : CASES) {
        auto preview = [&] { return c.preview(state, soil, scrap, inside(crate)); };
        const Dict quote = preview();
        EXPECT_EQ(preview(), quote);
        // Moving an item that the quote doesn't mention is enough to make it outdated.
        move(far, "shop", state.first_space("rice", "shop", false));
        const Value before = state.items();
        EXPECT_EQ(c.carry_out(state, quote).error, c.outdated);
        Dict damaged = preview();
        // Text in place of a number makes the quote invalid. That is reported differently from an
        // outdated one, even though this quote was made just now.
        damaged.set(std::string_view(c.uids), List{"1"});
        EXPECT_EQ(c.carry_out(state, damaged).error, c.invalid);
        EXPECT_EQ(state.items(), before);
        // A fresh quote goes through and changes the state, so each case makes its own quotes.
        EXPECT_EQ(c.carry_out(state, preview()).error, "");
    }
}
