#include "rules/items/storage_organization.h"

#include <map>

#include "base/chance.h"
#include "items/empty_shop.h"

namespace {

struct StorageOrganizationTest : EmptyShop {
    // A box on the floor; its inventory.
    std::string add_box(const std::string& kind, Cell size, const Dict& properties = {}) {
        const Int box = add(kind, properties);
        set_grid(box, size);
        return inside(box);
    }
    std::string where(Int uid) { return state.item(uid)["inventory"]; }
    std::map<std::string, Int> units() {
        std::map<std::string, Int> units;
        for (const auto& [uid, item] : state.items().dict()) units[item["kind"]] += item["quantity"].whole();
        return units;
    }
};

}  // namespace

TEST_F(StorageOrganizationTest, only_takes_boxes_within_reach) {
    const std::string crate = add_box("crate", {4, 4}), cabinet = add_box("equipment_cabinet", {8, 10});
    const std::string kept = add_box("crate", {4, 4}, Dict{{"locked", true}}), bag = add_box("bag", {4, 5});
    for (const std::string& box : {crate, cabinet}) EXPECT_EQ(StorageOrganization::tidy(state, box), "");
    for (const std::string& other : {bag, std::string("shop"), std::string("nowhere")}) {
        EXPECT_EQ(StorageOrganization::tidy(state, other), "请选择储物箱或设备收纳柜。");
    }
    EXPECT_EQ(StorageOrganization::collect(state, kept).error, "请使用店内未留用的储物箱。");
    EXPECT_EQ(StorageOrganization::organize(state, kept), "请使用店内未留用的储物箱。");
    EXPECT_EQ(StorageOrganization::collect(state, cabinet).error,
              "设备收纳柜请手动放入设备，物资请收纳到储物箱。");
}

TEST_F(StorageOrganizationTest, collects_the_floor_into_a_box) {
    const std::string crate = add_box("crate", {2, 1});
    add("water", {{"locked", true}});
    for (const char* furniture : {"bag", "water_pit", "buy_sign"}) add(furniture);
    auto collect = [&] { return StorageOrganization::collect(state, crate); };
    EXPECT_EQ(collect().message, "店内地面没有可收纳的物资，留用和随身物品已保留。");

    for (Int quantity : {5, 2, 5}) add("scrap", {}, quantity);
    const StorageReport report = collect();
    EXPECT_EQ(report.error, "");
    EXPECT_EQ(report.moved, 10);
    EXPECT_EQ(report.remaining, 2);
    EXPECT_EQ(report.message, "已收纳10份到储物箱。放不下的2份仍在店内地面。");
    EXPECT_EQ(collect().message, "箱内空间不足，2份物资仍在店内地面。");
}

TEST_F(StorageOrganizationTest, tops_up_before_it_takes_a_free_place) {
    const std::string crate = add_box("crate", {4, 1}), food_box = add_box("food_box", {4, 4});
    add("scrap", {{"locked", true}}, 3, crate);
    const Int like = add("scrap", {}, 3, crate), scrap = add("scrap", {}, 4);
    EXPECT_EQ(StorageOrganization::move(state, scrap, food_box), 0);
    EXPECT_EQ(StorageOrganization::move(state, scrap, crate), 4);
    EXPECT_EQ(state.item(like)["quantity"], 5);
    EXPECT_EQ(state.item(scrap)["quantity"], 2);
    EXPECT_EQ(where(scrap), crate);

    const Int noodles = add("noodles"), more = add("scrap", {}, 4);  // upright they don't fit
    EXPECT_EQ(StorageOrganization::move(state, noodles, crate), 0);
    state.inventories.edit(crate)["size"] = Cell(5, 1);
    EXPECT_EQ(StorageOrganization::move(state, noodles, crate), 1);
    EXPECT_TRUE(state.item(noodles)["rotated"].flag());
    EXPECT_EQ(StorageOrganization::move(state, more, crate), 3);
    EXPECT_EQ(where(more), "shop");
    EXPECT_EQ(StorageOrganization::move(state, 999, crate), 0);
}

TEST_F(StorageOrganizationTest, brings_goods_to_where_they_belong) {
    const std::string first = add_box("crate", {2, 1}), second = add_box("crate", {4, 4});
    const std::string off = add_box("crate", {4, 4}, Dict{{"auto_storage", false}});
    const std::string food_box = add_box("food_box", {2, 1});
    struct {
        const char* kind;
        std::string from, to;
        Dict properties;
        Int uid = 0;
    } cases[] = {
        {"rice", second, food_box}, {"rice", "shop", food_box},
        {"rice", second, first},                               // the food box is full by now
        {"cloth", first, first},    {"fuel", second, second},  // so is the first crate
        {"fuel", "shop", ""},                                  // tops up the other
        {"seed", off, off},         {"cloth", "shop", "shop", Dict{{"locked", true}}},
        {"rat", "shop", "shop"},    {"buy_sign", "shop", "shop"},
    };
    for (auto& each : cases) each.uid = add(each.kind, each.properties, 1, each.from);
    EXPECT_EQ(StorageOrganization::organize(state), "");
    for (const auto& each : cases) EXPECT_EQ(where(each.uid), each.to) << each.kind << " from " << each.from;

    EXPECT_EQ(StorageOrganization::organize(state, off), "");
    for (const auto& each : cases) {
        bool stays = each.to == food_box || each.to == "shop";
        if (!each.to.empty()) EXPECT_EQ(where(each.uid), stays ? each.to : off) << each.kind;
    }
}

TEST_F(StorageOrganizationTest, uses_places_that_come_free_on_the_way) {
    const std::string crate = add_box("crate", {1, 1}), food_box = add_box("food_box", {1, 1});
    const Int too_early = add("fuel", {}, 5), rice = add("rice", {}, 1, crate), in_time = add("fuel", {}, 5);
    state.organize_shop();
    EXPECT_EQ(where(too_early), "shop");
    EXPECT_EQ(where(rice), food_box);
    EXPECT_EQ(where(in_time), crate);
}

TEST_F(StorageOrganizationTest, loses_nothing_in_any_shop) {
    static const std::string GOODS[] = {"rice", "noodles", "water", "scrap", "wood", "wood_spear", "shell"};
    for (Int seed = 1; seed <= 20; ++seed) {
        Random random(seed);
        state.set_items(Dict());
        std::vector<std::string> places{"shop"};
        for (const char* box : {"crate", "crate", "food_box", "crate", "material_box", "weapon_box"}) {
            places.push_back(add_box(box, {random.whole(1, 6), random.whole(1, 6)},
                                     Dict{{"auto_storage", random.whole(0, 4) > 0}}));
        }
        for (int goods = 0; goods < 150; ++goods) {
            const std::string& kind = GOODS[random.index(std::size(GOODS))];
            const std::string& place = places[random.index(7)];
            state.add_item(kind, place, state.first_space(kind, place),
                           random.whole(1, state.stack_limit(kind)));
        }
        const auto before = units();
        EXPECT_EQ(state.organize_shop(), "");
        EXPECT_EQ(units(), before) << seed;
        EXPECT_EQ(state.invariant_errors(), std::vector<std::string>()) << seed;
    }
}
