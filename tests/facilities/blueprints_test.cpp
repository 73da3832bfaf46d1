/*
 * Checks how plans are learned and how things are made from them. Preview reports without changing
 * the state, and apply does the work, returning an empty string or the reason for refusing.
 * Quick_add carries missing materials from the shop and its crates into the workbench, after which
 * a preview or apply can succeed. What is learned and the count of tobacco batches are kept with
 * the shop inventory, and materials that are locked count for nothing.
 */
#include "rules/facilities/blueprints.h"

#include "base/text.h"
#include "items/empty_shop.h"
#include "rules/items/proficiency.h"
#include "rules/items/weapon_traits.h"

namespace {

// Each test starts with a workbench and a crate in an otherwise empty shop. The refusal helpers
// ask the preview, so they can be called at any point without using anything up.
struct BlueprintsTest : EmptyShop {
    const Int bench = add("workbench"), crate = add("crate");

    std::string refusal(const std::string& plan, Int workbench) {
        return Blueprints::preview(state, workbench, plan)["error"];
    }
    std::string refusal(const std::string& plan) { return refusal(plan, bench); }
    bool knows(const std::string& plan) { return Blueprints::learned(state).contains(plan); }
    Edit shop() { return state.inventories.edit("shop"); }
};

constexpr const char *MISSING = "材料还不足，拖一些进来，或点「快速添加」吧。",
                     *NOT_LEARNED = "这张图纸还没学会，学会以后就能做了。",
                     *TOO_LOW = "这件得用 2 级工作台才能做。";

}  // namespace

TEST_F(BlueprintsTest, a_better_workbench_teaches_for_good) {
    const Int known = Blueprints::learned(state).size();
    EXPECT_EQ(known, 15);  // those of every shop, and the cheap cigarettes
    EXPECT_FALSE(knows("machete") || knows("cage"));
    EXPECT_EQ(refusal("machete"), TOO_LOW);
    EXPECT_EQ(refusal("cage"), NOT_LEARNED);

    // The level is read from the workbench itself, so raising it brings the 10 plans of the second
    // level at once: 15 + 10 = 25.
    state.edit_item(bench)["state"]["facility_level"] = 2;
    EXPECT_EQ(Blueprints::learned(state).size(), known + 10);
    // Nobody asks for the learned plans while this workbench stands, yet its 7 stay after it is
    // removed, and 25 + 7 = 32.
    const Int best = add("workbench", {{"facility_level", 3}});
    state.remove_item_tree(best);
    EXPECT_EQ(Blueprints::learned(state).size(), 32);
    EXPECT_FALSE(knows("krabby_burger"));
    shop()["opening"] = Dict{{"supplies", Dict{{"recipe", 1}}}};
    EXPECT_TRUE(knows("krabby_burger"));
}

TEST_F(BlueprintsTest, plans_are_learned_from_what_lies_in_reach) {
    // One plan on the floor and one in the crate. Both places are in reach, while a bag is not,
    // even when it lies in the shop.
    const Int plan = add("bp_cage"), again = add_into(crate, "bp_cage");
    EXPECT_EQ(Blueprints::learn(state, 99), "图纸已不存在。");
    EXPECT_EQ(Blueprints::learn(state, crate), "这不是可学习的图纸。");
    EXPECT_EQ(Blueprints::learn(state, add_into(add("bag"), "bp_coop")),
              "请将未留用图纸放到店内或可用储物箱。");
    EXPECT_EQ(Blueprints::learn(state, plan), "");
    EXPECT_FALSE(state.has_item(plan));
    EXPECT_EQ(Blueprints::learn(state, again), "已经学会了，重复图纸可以出售。");
    // Learning moves the refusal on from the plan to its materials.
    EXPECT_EQ(refusal("cage"), MISSING);
    EXPECT_EQ(state.inventories["shop"]["learned_blueprints"].size(), 16) << "with what was known without it";
    EXPECT_EQ(Blueprints::materials("cage"), "木料×2、铜线×3、零件×1");
    EXPECT_EQ(Blueprints::materials("krabby_burger"), "面粉×1、肉类100克、叶菜×1、番茄×1、黄瓜×1、燃料×1");
}

TEST_F(BlueprintsTest, makes_a_weapon_with_traits) {
    const Int wood = add_into(bench, "wood", {}, 3);
    const Value before = state.items();
    const Dict plan = Blueprints::preview(state, bench, "wood_club");
    EXPECT_EQ(plan["error"], "");
    EXPECT_EQ(state.items(), before) << "looking changes nothing";
    // Copied before anything is made, so that both worlds make their club from the same state and
    // any chance in its traits must come from there.
    GameState twin = state;

    EXPECT_EQ(Blueprints::apply(state, bench, "wood_club"), "");
    EXPECT_EQ(quantity(wood), 1);
    const Int club = state.first_of("wood_club");
    // The club goes to the crate, and not back into the workbench.
    EXPECT_EQ(state.item(club)["inventory"], inside(crate));
    EXPECT_EQ(WeaponTraits::validation_error(state.item(club)), "");
    EXPECT_EQ(Proficiency::xp(state, "craft"), 20);
    EXPECT_EQ(Blueprints::apply(twin, bench, "wood_club"), "");
    EXPECT_EQ(twin.item(club), state.item(club)) << "the same world makes the same weapon";
    EXPECT_EQ(Blueprints::apply(state, bench, "wood_club"), MISSING);

    add_into(bench, "wood", {}, 2);
    // There is wood enough, but arrows need scrap too.
    EXPECT_EQ(Blueprints::apply(state, bench, "arrow"), MISSING);
    add_into(bench, "scrap");
    EXPECT_EQ(Blueprints::apply(state, bench, "arrow"), "");
    EXPECT_EQ(count("arrow"), 5);
    EXPECT_EQ(Proficiency::xp(state, "craft"), 20) << "only weapons teach";
}

TEST_F(BlueprintsTest, refuses_before_anything_is_used) {
    // Five pieces would be plenty, but they are locked.
    add_into(bench, "wood", {{"locked", true}}, 5);
    EXPECT_EQ(refusal("wood_club"), MISSING);
    EXPECT_EQ(refusal("krabby_burger"), "选一张图纸，看看想做些什么吧。");
    EXPECT_EQ(refusal("wood_club", crate), "需要店内可用的工作台。");
    // A uid of 0 stands for no workbench, and that will do only for building the workbench itself.
    EXPECT_EQ(refusal("wood_club", 0), "请在工作台制造。");
    EXPECT_EQ(refusal("workbench", 0), MISSING);

    add_into(bench, "wood", {}, 2);
    shop()["size"] = Cell(4, 2);  // the workbench and the crate stand on all of it
    // With a single cell in the crate and no floor left, the club fits nowhere. This has to be
    // found out before the wood is taken.
    set_grid(crate, {1, 1});
    const Value before = state.items();
    EXPECT_EQ(Blueprints::apply(state, bench, "wood_club"), "储物箱和店铺空位不足，未制作，也未消耗材料。");
    EXPECT_EQ(state.items(), before);

    // Written straight into the shop, so the plan is known while the workbench is still at the
    // first level. The level alone refuses it.
    shop()["learned_blueprints"] = List{"machete"};
    const Dict plan = Blueprints::preview(state, bench, "machete");
    EXPECT_EQ(plan["error"], TOO_LOW);
    EXPECT_EQ(plan["reason"], "level");
    EXPECT_EQ(plan["stock"].size(), 2) << "learned, so the window shows what is there";
}

TEST_F(BlueprintsTest, the_first_workbench_is_built_of_free_stock) {
    state.remove_item_tree(bench);
    add("wood", {}, 5);
    add("scrap", {{"locked", true}}, 3);
    EXPECT_EQ(refusal("workbench", 0), MISSING);
    add_into(crate, "scrap", {}, 4);
    EXPECT_EQ(Blueprints::apply(state, 0, "workbench"), "");
    EXPECT_EQ(state.item(state.first_of("workbench"))["inventory"], "shop");
    // Of 3 locked and 4 free pieces 3 were used, so the locked ones are still there along with 1
    // from the crate.
    EXPECT_EQ(count("scrap"), 4);
}

TEST_F(BlueprintsTest, quick_add_brings_new_stacks) {
    const Int all = add("wood", {}, 2), there = add_into(bench, "wood", {}, 1);
    EXPECT_EQ(Blueprints::quick_add(state, bench, "cage"), "请先选择可用工作台与已学图纸。");
    // Bringing only part of what is needed is a success. The 2 pieces join the 1 in the workbench,
    // and their own stack disappears.
    EXPECT_EQ(Blueprints::quick_add(state, bench, "wood_bow"), "");  // 3 wood, and wire that there is none of
    EXPECT_EQ(quantity(there), 3);
    EXPECT_FALSE(state.has_item(all));
    EXPECT_EQ(Blueprints::quick_add(state, bench, "wood_bow"), "没有可补充的未留用材料。");

    // There is no wire in the workbench to join, so what arrives is a new stack with a new uid.
    const Int wire = add_into(crate, "wire", {}, 2);
    EXPECT_EQ(Blueprints::quick_add(state, bench, "wood_bow"), "");
    EXPECT_FALSE(state.has_item(wire)) << "it never moves itself";
    EXPECT_EQ(refusal("wood_bow"), "");
    EXPECT_EQ(Blueprints::quick_add(state, bench, "wood_bow"), "材料已经齐了，不用再添。");

    for (const Value& item : state.contents(inside(bench))) state.erase_item(item["uid"].whole());
    // Three cells in a single row, so wood fits only when turned.
    set_grid(bench, {3, 1});
    add("wood", {}, 5);
    EXPECT_EQ(Blueprints::quick_add(state, bench, "wood_club"), "") << "wood is two cells high, but may lie";
    add("cloth", {}, 5);
    add_into(bench, "scrap");
    // The cloth is at hand, but the wood and the scrap leave it no room in the row.
    EXPECT_EQ(Blueprints::quick_add(state, bench, "padded_coat"), "台内放不下了，取出些多余物品再放吧。");
}

TEST_F(BlueprintsTest, who_deals_in_tobacco_sometimes_makes_one_more) {
    // Lays in the materials for exactly one batch and returns how many cigarettes it added.
    auto made = [&] {
        add_into(bench, "loose_tobacco", {}, 2);
        add_into(bench, "cloth");
        const Int before = count("cheap_cigarette");
        EXPECT_EQ(Blueprints::apply(state, bench, "cheap_cigarette"), "");
        return count("cheap_cigarette") - before;
    };
    // Without the right opening a batch gives 2 each time, never more.
    for (int i = 0; i < 8; ++i) EXPECT_EQ(made(), 2);
    shop()["opening"] = Dict{{"id", "mechanic"}};
    Int lucky = 0;
    for (int i = 0; i < 40; ++i) lucky += made() - 2;
    // Wide bounds for something left to chance: between 4 and 19 extra cigarettes in 40 batches.
    EXPECT_GT(lucky, 3);
    EXPECT_LT(lucky, 20);
    // The 8 batches made before the opening was set are not counted either.
    EXPECT_EQ(state.inventories["shop"]["smoke_batch_serial"], 40) << "a preview counts none";
}
