#include "rules/items/storage_rules.h"

#include "items/empty_shop.h"

struct StorageRulesTest : EmptyShop {
    void lock(Int uid, bool locked = true) { state.edit_item(uid)["state"]["locked"] = locked; }
};

TEST_F(StorageRulesTest, goods_have_a_group_and_sorted_boxes_take_only_theirs) {
    const std::pair<const char*, const char*> GROUPS[] = {{"shell", "ammo"},
                                                          {"knife", "weapon"},
                                                          {"stab_vest", "weapon"},
                                                          {"fishing_rod_forest", "weapon"},
                                                          {"wrench", "weapon"},
                                                          {"large_bag", ""},
                                                          {"water_bucket", "material"},
                                                          {"seed", "material"},
                                                          {"fuel", "material"},
                                                          {"meat_large", "food"},
                                                          {"water", "food"},
                                                          {"bandage", "medical"},
                                                          {"soap", ""},
                                                          {"crate", ""},
                                                          {"unicorn", ""}};
    for (const auto& [kind, group] : GROUPS) EXPECT_EQ(StorageRules::group(kind), group) << kind;

    const std::string food_box = inside(add("food_box")), crate = inside(add("crate"));
    EXPECT_TRUE(StorageRules::accepts(state, food_box, "rice"));
    EXPECT_FALSE(StorageRules::accepts(state, food_box, "fuel"));
    EXPECT_TRUE(StorageRules::accepts(state, crate, "fuel"));
    EXPECT_FALSE(StorageRules::accepts(state, "nowhere", "fuel"));
    EXPECT_EQ(state.placement_error("fuel", food_box, {0, 0}), "这类物品请放进对应的分类箱。");
}

TEST_F(StorageRulesTest, what_is_reached_and_sold_depends_on_the_boxes_around_it) {
    add_grid("vehicle", {6, 6});
    const Int cabinet = add("equipment_cabinet"), crate = add_into(cabinet, "crate"), bag = add("bag"),
              rack = add("showcase");
    const Int in_crate = add_into(crate, "scrap"), in_bag = add_into(bag, "scrap"),
              on_show = add_into(rack, "scrap");
    const Int loose = add("scrap"), away = add("scrap", {}, 1, "vehicle"),
              kept = add("scrap", Dict{{"locked", true}}), body = add("rat", Dict{{"dead", true}});
    struct {
        Int uid;
        bool reached, with_bags;
        const char* sale;
    } const CASES[] = {
        {loose, true, true, ""},   {in_crate, true, true, ""},
        {in_bag, false, true, ""}, {on_show, false, true, "这是招牌展示品，请先取回店内库存，再选择出售。"},
        {away, false, false, ""},  {kept, true, true, "这件物品或所在容器已留用，不能出售。"},
        {99, false, false, ""},    {body, true, true, "它已经死了，没有人买，清理掉吧。"},
    };
    for (const auto& c : CASES) {
        SCOPED_TRACE(c.uid);
        EXPECT_EQ(StorageRules::shop_accessible(state, c.uid), c.reached);
        EXPECT_EQ(StorageRules::shop_accessible(state, c.uid, true), c.with_bags);
        EXPECT_EQ(StorageRules::sale_source_error(state, c.uid), c.sale);
    }
    lock(cabinet);
    lock(on_show);
    EXPECT_FALSE(StorageRules::shop_accessible(state, in_crate, true));
    EXPECT_EQ(StorageRules::sale_source_error(state, in_crate), "这件物品或所在容器已留用，不能出售。");
    EXPECT_EQ(StorageRules::sale_source_error(state, on_show),
              "这是招牌展示品，请先取回店内库存，再选择出售。");
}

TEST_F(StorageRulesTest, goods_go_to_their_sorted_box_then_to_crates_then_to_the_floor) {
    const Int crate = add("crate"), ammo = add("ammo_box"), cabinet = add("equipment_cabinet"),
              stored = add_into(cabinet, "ammo_box");
    add("food_box");
    lock(add("crate"));
    const Int off = add("crate", Dict{{"auto_storage", false}});
    using Ids = std::vector<std::string>;
    EXPECT_EQ(StorageRules::destinations(state, "shell"),
              (Ids{inside(ammo), inside(stored), inside(crate), "shop"}));
    EXPECT_EQ(StorageRules::destinations(state, "soap"), (Ids{inside(crate), "shop"}));
    EXPECT_EQ(StorageRules::destinations(state), (Ids{inside(crate), "shop"}));
    EXPECT_FALSE(StorageRules::auto_storage_allowed(state, add_into(off, "scrap")));
    state.edit_item(cabinet)["state"]["auto_storage"] = false;
    EXPECT_EQ(StorageRules::destinations(state, "shell"), (Ids{inside(ammo), inside(crate), "shop"}));
}

TEST_F(StorageRulesTest, cabinets_take_idle_facilities_only) {
    const Int cabinet = add("equipment_cabinet"), other = add("equipment_cabinet"), cage = add("cage"),
              stored = add_into(cabinet, "cage");
    const Int rat = add_into(cage, "rat"), crate = add_into(cabinet, "crate");
    const char* const CARE = "先安置动物或收完作物，再收纳设备。";
    struct {
        Int uid;
        std::string to, sentence;
    } const CASES[] = {
        {other, inside(cabinet), "设备收纳柜不能相互套放。"},
        {cabinet, inside(crate), "不能把箱子放进自己或自己的箱子里。"},
        {cabinet, inside(cabinet), "不能把箱子放进自己或自己的箱子里。"},
        {add("scrap"), inside(cabinet), "这里收纳储物箱和设备，物资请放入分类箱。"},
        {cage, inside(cabinet), CARE},
        {rat, inside(stored), CARE},  // or the cabinet would hold what it never takes, and no save would pass
        {crate, inside(other), ""},
    };
    for (const auto& c : CASES) EXPECT_EQ(move(c.uid, c.to, {4, 4}), c.sentence);
    const Int brewery = add_into(cabinet, "brewery");
    state.edit_item(brewery)["state"]["brew_batch"] = Dict();
    EXPECT_EQ(state.invariant_errors().size(), 1u);
}

TEST_F(StorageRulesTest, boxes_in_a_circle_lead_nowhere) {
    const Int outer = add("crate"), inner = add("crate"), scrap = add_into(inner, "scrap");
    state.put_at(outer, inside(inner), {2, 2}, false);
    state.put_at(inner, inside(outer), {0, 0}, false);
    EXPECT_FALSE(StorageRules::shop_accessible(state, scrap));
    EXPECT_FALSE(StorageRules::auto_storage_allowed(state, scrap));
    EXPECT_EQ(StorageRules::sale_source_error(state, scrap), "物品所在容器无效。");
    EXPECT_EQ(StorageRules::nesting_error(state, "scrap", inside(inner), scrap), "容器不能循环嵌套。");
    EXPECT_EQ(state.remove_item_tree(outer).size(), 3u);
}

TEST_F(StorageRulesTest, labels_are_up_to_four_digits) {
    const std::pair<Value, bool> LABELS[] = {{"", true},       {"7", true},   {"0412", true},
                                             {"12345", false}, {"1a", false}, {7, false}};
    for (const auto& [label, valid] : LABELS) {
        EXPECT_EQ(StorageRules::valid_box_number(label), valid);
        Dict crate{{"kind", "crate"}, {"state", Dict{{"box_number", label}}}};
        EXPECT_EQ(StorageRules::box_number(crate), valid ? label.text() : "");
    }
    EXPECT_EQ(StorageRules::box_number(Dict{{"kind", "bag"}, {"state", Dict{{"box_number", "7"}}}}), "");
}
