#include "rules/trips/vehicles.h"

#include "base/text.h"
#include "trips/garage.h"

using namespace Vehicles;

namespace {

struct VehiclesTest : Garage {
    std::string buy(const std::string& id) { return purchase(state, purchase_preview(state, id)); }
    std::string change_body(const std::string& model) {
        return upgrade(state, upgrade_preview(state, model));
    }
    std::string check(const Dict& record, const Dict& goal = {}) {
        return validation_error(record, 50, goal);
    }
    std::string check_cargo(const std::string& id) {
        return cargo_error(id, state.inventories[id], state.inventories["shop"]);
    }
};

}  // namespace

TEST_F(VehiclesTest, are_bought_once_they_are_earned_and_paid) {
    state.cash = 1400;
    EXPECT_EQ(buy("bicycle"), "现金不足，还差100。");
    EXPECT_EQ(buy("balloon"), "找不到这辆载具。");
    state.cash = 100000;
    EXPECT_EQ(buy("tricycle"), "需要营地供货资格。");
    reach("license_day", 30);
    EXPECT_EQ(buy("truck"), "扩建后院后才能停放小货车。");

    const Dict before = purchase_preview(state, "tricycle");
    EXPECT_EQ(buy("freight_truck"), "");
    EXPECT_EQ(purchase(state, before), "资金或载具信息已变化，请重新查看。");
    EXPECT_EQ(buy("tricycle"), "");
    EXPECT_EQ(buy("tricycle"), "已经拥有这辆载具。");
    EXPECT_EQ(state.cash, 100000 - 24000 - 6500);
    EXPECT_EQ(vehicles()["owned"], (Dict{{"freight_truck", 50}, {"tricycle", 50}}));
    EXPECT_EQ(options(state), (std::vector<std::string>{"walk", "tricycle", "freight_truck"}));
    EXPECT_EQ(state.inventories["vehicle_tricycle"],
              (Dict{{"size", Cell(4, 4)}, {"kind", "vehicle"}, {"owner", 0}}));
    EXPECT_EQ(check_cargo("vehicle_tricycle"), "");
    EXPECT_EQ(selected(state), "walk") << "it is chosen by itself";
}

TEST_F(VehiclesTest, one_is_taken_out_or_left_at_home) {
    own("bicycle");
    const Dict before = equip_preview(state, "walk");
    EXPECT_EQ(equip(state, equip_preview(state, "truck")), "请先购买这辆载具。");
    EXPECT_EQ(equip(state, equip_preview(state, "bicycle")), "");
    EXPECT_EQ(selected(state), "bicycle");
    EXPECT_EQ(equip(state, before), "载具状态已变化，请重新查看。");
    EXPECT_EQ(equip(state, equip_preview(state, "walk")), "");
    EXPECT_EQ(selected(state), "walk");
    state.inventories.edit("shop")["vehicles"]["selected"] = "truck";
    EXPECT_EQ(selected(state), "walk") << "he doesn't own that";
}

TEST_F(VehiclesTest, the_freight_truck_changes_its_body) {
    state.cash = 42000;
    EXPECT_EQ(change_body("box"), "先购买大货车，再升级车型。");
    own("freight_truck");
    EXPECT_EQ(change_body("balloon"), "找不到这个车型。");
    EXPECT_EQ(change_body("standard"), "当前已使用这款货车。");
    EXPECT_EQ(change_body("box"), "");
    EXPECT_EQ(state.cash, 24000);
    EXPECT_EQ(state.inventories["vehicle_freight_truck"]["size"], Cell(8, 10));
    EXPECT_EQ(check_cargo("vehicle_freight_truck"), "");

    const Int load = state.add_item("scrap", "vehicle_freight_truck", {0, 6});
    EXPECT_EQ(change_body("standard"), "货物超出旧大货车的8×6货箱，请先卸货或整理后再切换。");
    state.remove_item_tree(load);
    EXPECT_EQ(change_body("standard"), "");
    EXPECT_EQ(change_body("box"), "");
    EXPECT_EQ(state.cash, 24000) << "what was paid for is free";
    EXPECT_EQ(change_body("heavy"), "");
    EXPECT_EQ(state.cash, 0);
    EXPECT_EQ(check(vehicles()), "");
}

TEST_F(VehiclesTest, saves_are_judged) {
    const auto record = [](const Dict& owned, const Dict& more = {}) {
        Dict vehicles{{"version", 1}, {"owned", owned}, {"selected", "walk"}};
        for (const auto& [key, value] : more.dict()) vehicles.set(key, value);
        return vehicles;
    };
    const Dict truck{{"freight_truck", 1}};
    struct Case {
        Dict record, goal;
        const char* error;
    };
    for (const auto& [saved, goal, error] : {
             Case{record(truck, {{"freight_model", "box"}, {"radio_day", 50}}), {}, ""},
             Case{{}, {}, "载具记录无效。"},
             Case{record({}, {{"version", 2}}), {}, "载具记录无效。"},
             Case{record({{"balloon", 1}}), {}, "载具购买日期无效。"},
             Case{record({{"bicycle", 51}}), {}, "载具购买日期无效。"},
             Case{record({{"tricycle", 5}}), {{"license_day", 10}}, "三轮车购买条件无效。"},
             Case{record({{"tricycle", 10}}), {{"license_day", 10}}, ""},
             Case{record({{"truck", 5}}), {}, "小货车购买条件无效。"},
             Case{record({}, {{"selected", "bicycle"}}), {}, "出行载具无效。"},
             Case{record({}, {{"radio_day", 51}}), {}, "收音机购买日期无效。"},
             Case{record({}, {{"freight_model", "box"}}), {}, "货车车型无效。"},
             Case{record(truck, {{"freight_max_model", "balloon"}}), {}, "货车已解锁车型无效。"},
             Case{record(truck, {{"freight_model", "heavy"}, {"freight_max_model", "standard"}}),
                  {},
                  "货车当前车型超出已解锁范围。"},
         })
        EXPECT_EQ(check(saved, goal), error) << to_text(saved);

    own("bicycle");
    state.inventories.edit("vehicle_bicycle")["size"] = Cell(5, 2);
    state.inventories.set("vehicle_truck", Dict{{"size", Cell(5, 6)}, {"kind", "vehicle"}, {"owner", 0}});
    for (const char* id : {"vehicle_bicycle", "vehicle_truck", "vehicle_", "bicycle"})
        EXPECT_EQ(check_cargo(id), "载具货架归属或容量无效。") << id;
}
