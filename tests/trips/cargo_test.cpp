#include "rules/trips/cargo.h"

#include "trips/garage.h"

using namespace Vehicles;

namespace {

struct CargoTest : Garage {
    CargoTest() { own("truck"); }
    Int load(const std::string& kind, Int quantity = 1, const Dict& properties = {}) {
        return add(kind, properties, quantity, "vehicle_truck");
    }
    std::string where(Int uid) { return state.item(uid)["inventory"]; }
};

}  // namespace

TEST_F(CargoTest, is_unloaded_to_where_it_belongs) {
    const Int crate = add("crate"), food_box = add("food_box");
    const Int food = load("biscuit"), scrap = load("scrap", 3);
    load("wood", 1, {{"locked", true}});

    const UnloadReceipt planned = unload_preview(state, "truck");
    EXPECT_EQ(where(food), "vehicle_truck") << "a preview moves nothing";
    const UnloadReceipt done = unload_cargo(state, "truck", true);
    EXPECT_EQ(where(food), inside(food_box));
    EXPECT_EQ(where(scrap), inside(crate));
    EXPECT_TRUE(planned.message.starts_with("预计入库4件\n→ ")) << planned.message;
    EXPECT_TRUE(done.message.ends_with("载具剩余1件\n留用 / 客人物品：1件，保持原位。")) << done.message;

    Dict report = UnloadReport::as_record(done);
    EXPECT_EQ(report["destinations"].size(), 2);
    report.erase("destinations");
    EXPECT_EQ(report, (Dict{{"error", ""},
                            {"message", done.message},
                            {"source", "载具"},
                            {"moved", 4},
                            {"remaining", 1},
                            {"protected", 1},
                            {"kept", 0},
                            {"no_space", 0}}));
}

TEST_F(CargoTest, stays_where_there_is_no_room_or_where_it_is_kept) {
    EXPECT_EQ(unload_cargo(state, "truck").message, "已入库0件\n载具已卸空。");
    for (const char* vehicle : {"walk", "bicycle"})
        EXPECT_EQ(unload_cargo(state, vehicle).error, "请先购买这辆载具。");

    const Int supplies = load("scrap", 3, {{"unload_keep", 2}});
    const UnloadReceipt kept = unload_cargo(state, "truck");
    EXPECT_EQ(kept.moved, 1);
    EXPECT_EQ(kept.kept, 2);
    EXPECT_EQ(quantity(supplies), 2);

    state.inventories.edit("shop")["size"] = Cell(1, 1);
    const UnloadReceipt full = unload_cargo(state, "truck", true);
    EXPECT_EQ(full.error, "");
    EXPECT_EQ(full.moved + full.no_space, 2);
}

TEST_F(CargoTest, is_confirmed_before_it_is_unloaded) {
    load("scrap", 3);
    const Dict seen = equip_preview(state, "truck");
    EXPECT_EQ(unload_for(state, Dict{{"vehicle", "truck"}}), "载具状态已变化，请重新查看。");
    EXPECT_EQ(unload_for(state, seen), "");
    EXPECT_EQ(state.side_values["vehicle_unload_report"]["vehicle"], "truck");
    EXPECT_EQ(state.side_values["vehicle_unload_report"]["moved"], 3);
}

TEST_F(CargoTest, takes_materials_out_of_the_bag) {
    const Int bag = add("bag");
    const Dict trip{{"status", "route"}, {"bag", bag}, {"transport", Dict{{"vehicle", "truck"}}}};
    const auto changed = [&](const KeyView& key, const Value& value) {
        Dict other = trip;
        other.set(key, value);
        return other;
    };
    EXPECT_EQ(transfer_to_cargo(state, trip).error, "没有可转移的材料，探索用品和留用物品已保留。");
    const Int found = add_into(bag, "scrap", {{"loot_day", 50}}, 2), brought = add_into(bag, "wood", {}, 1),
              food = add_into(bag, "biscuit");
    for (const Dict& other : {changed("status", "combat"), changed("bag", 0), changed("transport", Dict()),
                              changed("transport", Dict{{"vehicle", "bicycle"}})})
        EXPECT_EQ(transfer_to_cargo(state, other).error, "本次没有可装货的载具或背包。");

    EXPECT_EQ(transfer_to_cargo(state, trip).message, "已装入载具3件材料。探索用品和留用物品已保留。");
    EXPECT_EQ(where(found), "vehicle_truck");
    EXPECT_EQ(where(food), inside(bag));
    EXPECT_EQ(state_of(found)["unload_keep"], 0);
    EXPECT_EQ(state_of(brought)["unload_keep"], 1);

    state.inventories.edit("vehicle_truck")["size"] = Cell(0, 0);
    add_into(bag, "scrap");
    EXPECT_EQ(transfer_to_cargo(state, trip).error, "载具已满，材料仍在背包中。");
}
