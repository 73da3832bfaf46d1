/*
 * Moves, merges, splits, tidies, locks and throws away things in a large shop, and lets rats grow
 * in it. Most cases compare the sentence that GameState returns, where an empty one means that the
 * step was done, and then look at what became of the things. Refused steps are held against a
 * snapshot of all items, since a refusal may change nothing. The last test mixes moving, merging,
 * splitting and tidying at random and checks after each step that the world is still whole.
 */
#include <map>

#include "base/chance.h"
#include "base/text.h"
#include "items/empty_shop.h"
#include "rules/items/stack_trade_credit.h"

struct ArrangingTest : EmptyShop {};

TEST_F(ArrangingTest, some_things_stay_where_they_are) {
    // Six by six, so that the target cell (5, 5) used for every case lies within these grids and
    // the sentence comes from the rule in question.
    for (const char* place : {"factory_parcel", "nursery", "soil"}) add_grid(place, {6, 6});
    const Int scrap = add("scrap");
    // The table itself adds things to the world while it is built, in the order of its rows. A
    // crop is refused even within its own soil, and goods may neither enter nor leave the factory
    // parcel by hand.
    struct {
        Int uid;
        std::string to, sentence;
    } const CASES[] = {
        {scrap, "factory_parcel", "远程物资请通过工厂调度，交换包裹次日送达。"},
        {add("scrap", {}, 1, "factory_parcel"), "shop", "远程物资请通过工厂调度，交换包裹次日送达。"},
        {add("scrap", Dict{{"factory_hold", 1}}), "shop", "本批生产已预留，请交给员工或取消订单后再移动。"},
        {99, "shop", "物品已经不在这里了。"},
        {add("brewery", Dict{{"brew_batch", 1}}), "shop", "这桶还没收好，酿好领取后再搬吧。"},
        {add("incubator", Dict{{"incubation", 1}}), "shop", "先等雏鸡孵出并安置，再搬动孵蛋器。"},
        {add("crop", {}, 1, "soil"), "soil", "作物已扎根，请收获或拔除。"},
        {add("rat"), "nursery", "待安置区不能主动存放物品。"},
        {scrap, "nowhere", "找不到放置位置。"},
    };
    // Must come after the table, whose rows have just added their things.
    const Value before = state.items();
    for (const auto& c : CASES) EXPECT_EQ(move(c.uid, c.to, {5, 5}), c.sentence);
    EXPECT_EQ(state.items(), before);
}

TEST_F(ArrangingTest, stacks_merge_up_to_their_limit) {
    add_grid("bag", {6, 6});
    add_grid("vehicle", {6, 6});
    struct {
        std::string place;
        Int source, target;                // quantities
        // Units marked to be kept move first. Of 4 with 1 kept, 3 go to a stack of 2 that keeps 2:
        // the source is left with 1 and keeps 0, the target has 5 and keeps 3. In the vehicle the
        // target loses its mark instead.
        Value source_keeps, target_keeps;  // "unload_keep", before
        Int left, merged;
        Value source_keeps_now, target_keeps_now;
    } const CASES[] = {
        {"bag", 3, 4, {}, {}, 2, 5, {}, {}},  {"bag", 4, 2, 1, 2, 1, 5, 0, 3},
        {"bag", 4, 2, {}, 0, 1, 5, 1, 3},  // a stack that says nothing keeps everything
        {"vehicle", 4, 2, 1, 2, 1, 5, 0, {}}, {"bag", 2, 3, {}, {}, 0, 5, {}, {}},
    };
    auto stack = [&](const std::string& place, Int quantity, const Value& keeps) {
        Dict properties;
        // An entry that is absent means something else than 0, so nothing is written for it.
        if (!keeps.is_nothing()) properties.set("unload_keep", keeps);
        return add("scrap", properties, quantity, place);
    };
    for (const auto& c : CASES) {
        const Int source = stack("bag", c.source, c.source_keeps),
                  target = stack(c.place, c.target, c.target_keeps);
        EXPECT_EQ(state.merge_items(source, target), "");
        // A source that is used up disappears. The lines below still ask for it and get quantity 0
        // and an empty state for a uid that is gone.
        EXPECT_EQ(state.has_item(source), c.left > 0);
        EXPECT_EQ(quantity(source), c.left);
        EXPECT_EQ(quantity(target), c.merged);
        EXPECT_EQ(state_of(source)["unload_keep"], c.source_keeps_now);
        EXPECT_EQ(state_of(target)["unload_keep"], c.target_keeps_now);
    }
}

TEST_F(ArrangingTest, only_like_stacks_merge) {
    const Int scrap = add("scrap", {}, 2), full = add("scrap", {}, 5),
              held = add("scrap", Dict{{"factory_hold", 1}});
    // The locked stack holds only 2 and would have room, so its state alone keeps the scrap out.
    const Int locked = add("scrap", Dict{{"locked", true}}, 2), nails = add("nails"), knife = add("knife"),
              other = add("knife");
    // A stack can not merge with itself, which gets the same sentence as an unknown uid. A full
    // target is refused outright instead of taking zero units.
    struct {
        Int source, target;
        const char* sentence;
    } const CASES[] = {
        {scrap, held, "工厂预留原料不能合并。"},
        {scrap, scrap, "请选择另一份同类物品。"},
        {scrap, 99, "请选择另一份同类物品。"},
        {knife, other, "物品不叠加，请放到空格。"},
        {scrap, nails, "只有同种、同状态的材料可以合并。"},
        {scrap, locked, "只有同种、同状态的材料可以合并。"},
        {scrap, full, "这叠物品放不下，请选择空格。"},
    };
    const Value before = state.items();
    for (const auto& c : CASES) EXPECT_EQ(state.merge_items(c.source, c.target), c.sentence);
    EXPECT_EQ(state.items(), before);
}

TEST_F(ArrangingTest, a_split_takes_the_paid_units_first) {
    // Three cells in all: one for the stack and one for each of the two splits that succeed.
    add_grid("bag", {3, 1});
    const Int stack =
        add("scrap", Dict{{"trade_xp_paid", false}, {"trade_xp_unpaid", 3}, {"unload_keep", 4}}, 5, "bag");
    const Int crate = add("crate"), held = add("scrap", Dict{{"factory_hold", 1}}, 2);
    EXPECT_EQ(state.split_item(held, 1), "工厂预留原料不能拆分，交付后剩余重量会保留。");
    EXPECT_EQ(state.split_item(99, 1), "物品已不存在。");
    EXPECT_EQ(state.split_item(crate, 1), "这件物品不能拆分。");
    // Taking all 5 is no split, so the amount has to lie between 1 and 4.
    for (Int amount : {-1, 0, 5, 6}) EXPECT_EQ(state.split_item(stack, amount), "拆分数量需要小于当前数量。");

    // The new stack gets the next free uid, which is how the test finds it.
    const Int part = state.next_uid;
    EXPECT_EQ(state.split_item(stack, 3), "");
    // Of 5 units 3 are unpaid, so 2 are paid. The part of 3 takes both paid ones and 1 unpaid, and
    // 3 of the 4 kept units go with it. The 2 left behind are all unpaid, which a stack shows by
    // having no trade entries.
    EXPECT_EQ(state_of(part), (Dict{{"trade_xp_paid", false}, {"trade_xp_unpaid", 1}, {"unload_keep", 3}}));
    EXPECT_EQ(state_of(stack), (Dict{{"unload_keep", 1}}));
    EXPECT_EQ(quantity(stack), 2);
    EXPECT_EQ(cell_of(part), Cell(1, 0));

    EXPECT_EQ(state.split_item(part, 1), "");
    // The part still holds 2, so the amount would do; only a free cell is lacking.
    EXPECT_EQ(state.split_item(part, 1), "当前容器没有空位，请先腾出位置。");
}

TEST_F(ArrangingTest, tidying_merges_and_packs_the_largest_first) {
    add_grid("crate", {6, 4});
    auto put = [&](const char* kind, Cell cell, Int quantity = 1, const Dict& properties = {}) {
        return state.add_item(kind, "crate", cell, quantity, properties);
    };
    // Seven units in two stacks become 5 and 2. The locked unit has another state and stays by
    // itself, though the second stack has room for it.
    const Int scrap = put("scrap", {5, 3}, 4), more = put("scrap", {4, 3}, 3),
              locked = put("scrap", {3, 3}, 1, Dict{{"locked", true}});
    // Alike in every way, yet tidying leaves these two apart until it is called with true below.
    const Int loot = put("scrap", {2, 3}, 1, Dict{{"loot_day", 2}}),
              late = put("scrap", {0, 3}, 1, Dict{{"loot_day", 2}});
    const Int rifle = put("rifle", {5, 0}), nails = put("nails", {1, 3}), vest = put("stab_vest", {2, 0});
    EXPECT_EQ(state.organize_inventory("nowhere"), "找不到容器。");
    EXPECT_EQ(state.organize_inventory("crate"), "");
    EXPECT_EQ(quantity(scrap), 5);
    EXPECT_EQ(quantity(more), 2);

    // The grid is filled row by row. Vest and rifle cover the first three columns of the upper two
    // rows, so the small things take columns 3 to 5 of the first row and go on at column 3 of the
    // second.
    struct {
        Int uid;
        Cell cell;
    } const PACKED[] = {{vest, {0, 0}}, {rifle, {2, 0}},  {nails, {3, 0}}, {scrap, {4, 0}},
                        {more, {5, 0}}, {locked, {3, 1}}, {loot, {4, 1}},  {late, {5, 1}}};
    for (const auto& packed : PACKED)
        EXPECT_EQ(cell_of(packed.uid), packed.cell) << state.item(packed.uid)["kind"].text();

    EXPECT_EQ(state.organize_inventory("crate", true), "");
    EXPECT_EQ(quantity(loot), 2);
    EXPECT_FALSE(state.has_item(late));
}

TEST_F(ArrangingTest, what_can_not_be_packed_anew_is_only_pulled_forward) {
    add_grid("crate", {4, 3});
    const Int scrap = state.add_item("scrap", "crate", {3, 2}),
              rope = state.add_item("rope", "crate", {1, 0});
    const Int rat = state.add_item("egg", "crate", {1, 1});
    state.edit_item(rat)["kind"] = "rat";  // no crate takes it, so there is no plan for all
    EXPECT_EQ(state.organize_inventory("crate"), "");
    // Each thing goes to an earlier free cell if there is one: the rope leaves (1, 0) for the
    // corner, and the scrap can then have the cell where the rope lay. The rat stays.
    EXPECT_EQ(cell_of(rope), Cell(0, 0));
    EXPECT_EQ(cell_of(scrap), Cell(1, 0));
    EXPECT_EQ(cell_of(rat), Cell(1, 1));
}

TEST_F(ArrangingTest, a_lock_takes_personal_use_with_it) {
    const Int scrap = add("scrap"), held = add("scrap", Dict{{"factory_hold", 1}});
    const Int bench = add("repair_bench"), knife = add_into(bench, "knife", Dict{{"repair_owner", "S"}});
    state.toggle_lock(scrap);
    EXPECT_EQ(state_of(scrap), (Dict{{"locked", true}}));
    // Set by hand while the lock is on. Unlocking has to remove it, while the lock itself stays in
    // the state as false.
    state.edit_item(scrap)["state"]["personal"] = true;
    state.toggle_lock(scrap);
    EXPECT_EQ(state_of(scrap), (Dict{{"locked", false}}));
    // Things held for the factory, things of a customer in repair and unknown uids take no lock,
    // and no entry is left behind by the attempt.
    for (Int uid : {held, knife, Int{99}}) {
        state.toggle_lock(uid);
        EXPECT_FALSE(state_of(uid).has("locked"));
    }
}

TEST_F(ArrangingTest, only_spent_filters_are_thrown_away) {
    struct {
        const char* kind;
        Dict properties;
        const char* sentence;
    } const CASES[] = {{"scrap", {}, "请选择耗尽的滤芯。"},
                       {"filter", {}, "滤芯仍可使用，请保留。"},
                       {"filter", {{"uses", 0}, {"locked", true}}, "请先取消留用。"},
                       {"longlife_filter", {{"uses", 0}}, ""}};
    for (const auto& c : CASES) {
        const Int uid = add(c.kind, c.properties);
        EXPECT_EQ(state.discard_spent_filter(uid), c.sentence);
        // A sentence is a refusal and the thing must still be there; with an empty one it must be
        // gone.
        EXPECT_EQ(state.has_item(uid), c.sentence[0] != 0);
    }
}

TEST_F(ArrangingTest, inventories_are_called_by_what_they_are) {
    add_grid("hands", {24, 12});
    add_grid("promotion", {4, 3});
    add_grid("feeder", {4, 3});
    const Int crate = add("crate", Dict{{"box_number", "12"}});
    // Has both a name of its own and a number, to show that the name wins.
    const Int bag = add("bag", Dict{{"display_name", "旧背包"}, {"box_number", "12"}});
    const std::pair<std::string, const char*> NAMES[] = {
        {"shop", "店内空间"}, {"promotion", "宣传招牌"},      {"feeder", "投食设备"}, {"hands", "容器"},
        {"nowhere", "容器"},  {inside(crate), "储物箱 · 12"}, {inside(bag), "旧背包"}};
    for (const auto& [inventory, name] : NAMES) EXPECT_EQ(state.inventory_name(inventory), name);
}

TEST_F(ArrangingTest, a_rat_grows_where_there_is_room) {
    const Dict young{{"age", 2}};
    const Int cage = add("cage");
    // Room for four young rats of one cell each; a grown one needs two cells side by side. The
    // first two share the upper row, the third lies below.
    state.inventories.edit(inside(cage))["size"] = Cell(2, 2);
    const Int first = add_into(cage, "rat", young), second = add_into(cage, "rat", young);
    const Int third = add_into(cage, "rat", young);
    EXPECT_TRUE(state.advance_animal_growth(third));  // in the free half below its brothers
    EXPECT_EQ(cell_of(third), Cell(0, 1));

    state.inventories.edit("shop")["size"] = Cell(2, 2);  // the cage fills it
    // Neither cage nor shop has two free cells in a row, so the rat stays as young as it was.
    EXPECT_FALSE(state.advance_animal_growth(first));
    EXPECT_EQ(state_of(first)["growth"], 2);
    // Two free columns beside the cage let the first rat out onto the floor, and its cell in the
    // cage becomes free for the second.
    state.inventories.edit("shop")["size"] = Cell(4, 2);
    EXPECT_TRUE(state.advance_animal_growth(first));
    EXPECT_EQ(state.item(first)["inventory"], "shop");
    EXPECT_TRUE(state.advance_animal_growth(second));  // in the place that its brother left
    EXPECT_EQ(cell_of(second), Cell(0, 0));
}

TEST_F(ArrangingTest, faults_of_the_whole_world_are_named) {
    add_grid("hands", {24, 12});
    const Int crate = add("crate"), scrap = add("scrap"), nails = add("nails");
    // Written without the checks that move_item makes, since the test needs two things in one
    // cell.
    state.put_at(nails, "shop", cell_of(scrap), false);
    state.edit_item(nails)["quantity"] = 6;
    state.inventories.edit(inside(crate))["owner"] = scrap;
    const Int knife = add("knife", {}, 1, "hands");
    state.edit_item(knife)["quantity"] = 2;
    // Faults are listed by uid, and both things in a shared cell are named. A stack in the hands
    // breaks two rules, of which one is told without a uid.
    EXPECT_EQ(state.invariant_errors(),
              (std::vector<std::string>{"1: 容器归属不一致", "2: 这块位置已经有物品了。",
                                        "3: 这块位置已经有物品了。", "3: 无效堆叠数量", "手持装备只能一件。",
                                        "4: 无效堆叠数量"}));
}

// Whatever the player does with his things, none is lost, doubled or ends where it may not lie, and no unit
// earns experience twice.
TEST_F(ArrangingTest, a_long_afternoon_of_sorting_keeps_everything) {
    // A fixed seed, so that a step reported as faulty can be reached again.
    Random random(1);
    add_grid("vehicle", {6, 4});
    const Int cabinet = add("equipment_cabinet");
    for (const char* kind : {"crate", "bag", "food_box", "cage", "soil", "workbench"}) add(kind);
    for (const char* kind : {"crate", "cage", "bag"}) add_into(cabinet, kind);
    // Gathered once all containers stand, so that the grids inside them count as places too, also
    // of those within the cabinet.
    std::vector<std::string> places;
    for (const auto& [id, inventory] : state.inventories.dict()) places.emplace_back(id.text());
    // Plain auto returns a copy, so the element outlives a list that is only temporary, as
    // state.uids() is.
    auto any_of = [&](const auto& list) {
        return list[static_cast<std::size_t>(random.index(std::ssize(list)))];
    };

    const std::vector<std::string> goods{"scrap", "nails",     "ammo", "rice", "water",
                                         "rifle", "stab_vest", "egg",  "rat",  "feed"};
    for (Int count = 0; count < 150; ++count) {
        std::string kind = any_of(goods);
        Dict stack{{"quantity", random.whole(1, state.stack_limit(kind))}, {"state", Dict()}};
        StackTradeCredit::set_unpaid(stack, random.whole(0, 5));
        std::string place = any_of(places);
        // Not the fixture's add, which would fail the test whenever a thing finds no place. What
        // did not get in is simply not counted below.
        state.add_item(kind, place, state.first_space(kind, place), stack["quantity"].whole(),
                       stack["state"]);
    }
    // Counted by kind and not by stack, because merging and splitting shift units between stacks
    // but may not change these sums.
    auto units = [&] {
        std::map<std::string, std::pair<Int, Int>> all;  // by kind: all of them and the unpaid ones
        for (const auto& [uid, item] : state.items().dict()) {
            all[item["kind"].text()].first += item["quantity"].whole();
            all[item["kind"].text()].second += StackTradeCredit::unpaid(item);
        }
        return all;
    };
    const auto at_first = units();

    Int done = 0;
    for (Int step = 0; step < 1500; ++step) {
        const Value before = state.items();
        // Of ten actions six are moves, one a split, two merges and one a tidying. Both uids may
        // be the same, which merging has to refuse.
        const Int uid = any_of(state.uids()), other = any_of(state.uids()), action = random.index(10);
        std::string refusal;
        // Cells from -1 to 7 reach beyond the small grids on both sides, so moves out of bounds
        // are tried as well.
        if (action < 6)
            refusal =
                move(uid, any_of(places), {random.whole(-1, 7), random.whole(-1, 7)}, random.index(2) == 1);
        if (action == 6) refusal = state.split_item(uid, random.whole(0, 5));
        if (action == 7 || action == 8) refusal = state.merge_items(uid, other);
        if (action == 9) refusal = state.organize_inventory(any_of(places));
        done += refusal.empty();
        // A refused step may not leave half of its work behind.
        if (!refusal.empty()) ASSERT_EQ(state.items(), before) << refusal;
        ASSERT_EQ(state.invariant_errors(), std::vector<std::string>())
            << "step " << step << ", action " << action;
        ASSERT_EQ(units(), at_first);
    }
    // Without this the test would also pass if nearly everything were refused.
    EXPECT_GT(done, 200);
}
