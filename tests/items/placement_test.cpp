/*
 * Checks where an item may be put: which kinds a place takes, which refusal comes first, how many
 * may live in a tank or cage, and whether there is room. Asking with placement_error or
 * first_space puts nothing down, whereas add and move change the shared state, so the tests that
 * use them depend on their order. An empty sentence means the item may go there. The sentences are
 * compared word for word, which shows which rule spoke and not merely that one did.
 */
#include "base/text.h"
#include "items/empty_shop.h"

struct PlacementTest : EmptyShop {
    // Asks for a new item, which is what uid 0 stands for, unturned and in the top left cell.
    std::string refusal(const std::string& kind, const std::string& inventory,
                        const Value& properties = Dict()) {
        return state.placement_error(kind, inventory, {0, 0}, false, 0, properties);
    }
};

TEST_F(PlacementTest, each_place_takes_what_belongs_there) {
    // Each place has one sentence for whatever it refuses in its row; the coop and the cage come
    // twice because they have a separate sentence for the wrong animal.
    struct {
        std::string place;
        std::vector<const char*> takes, refuses;
        const char* sentence;
    } const PLACES[] = {
        {"fishing_bait_slot", {"fishing_bait_aroma"}, {"scrap", "rope"}, "鱼饵位只能放鱼饵。"},
        {"fishing_catch", {}, {"scrap", "grilled_fish"}, "鱼获格只放钓到的鱼。"},
        {"aquarium", {"fresh_fish"}, {"scrap", "rat"}, "鱼缸只能养钓获的鱼。"},
        {"factory_parcel",
         {"scrap", "rifle"},
         {"crate", "fishing_rod_forest", "rat", "crop"},
         "厂库只调度普通物资，设备和容器请放在店里。"},
        {"hands", {"knife", "riot_shield"}, {"scrap", "padded_coat"}, "左右手只能各拿一件武器或盾牌。"},
        {"worn", {"stab_vest"}, {"knife", "gas_mask"}, "护甲位只能穿护甲。"},
        {"bag",
         {"scrap", "rat", "large_bag"},
         {"crate", "bag"},
         "设施和背包需要放在店内地面，不能互相套放。"},
        {"crate", {"scrap"}, {"rat", "chicken"}, "请把动物放在背包、店铺或对应的笼子里。"},
        {"egg_bin", {"egg"}, {"manure"}, "这里放鸡蛋。"},
        {"manure_bin", {"manure"}, {"egg"}, "这里放动物粪便。"},
        {"feeder", {"rice", "feed"}, {"scrap", "salt"}, "投食设备只能放食物。"},
        {"nursery", {"rat"}, {"chicken", "feed"}, "待安置区只用于新生幼鼠。"},
        {"coop", {"feed", "grain"}, {"scrap", "egg"}, "鸡笼只能放鸡和饲料。"},
        {"coop", {"chicken"}, {"rat"}, "老鼠与鸡需要分笼饲养。"},
        {"cage", {"rat"}, {"chicken"}, "老鼠与鸡需要分笼饲养。"},
        {"cage", {"feed", "grain"}, {"scrap", "rice"}, "鼠笼里只能放老鼠与饲料。"},
        {"pickle_jar", {"veg", "heirloom_pickles"}, {"berry", "pickles"}, "腌菜坛只放蔬菜。"},
        {"showcase", {"rifle", "rice"}, {"crop"}, "陈列架只摆放商品，不能放设施、活鼠或作物。"},
        {"repair_bench",
         {"knife", "stab_vest", "scrap", "cloth"},
         {"rope", "gas_mask"},
         "工作台存放武器和制造材料。"},
        {"processing_bench", {"scrap", "fresh_betel"}, {"wood", "wire"}, "加工台只存放金属、零件和燃料。"},
        {"brewery", {"grape", "water_5l"}, {"raw_water", "rice"}, "酿造台放谷物、葡萄、净水和燃料。"},
        {"boiler", {"raw_water", "fuel"}, {"water_2l", "wood"}, "锅炉只放原水和燃料。"},
        {"stove", {"rice", "egg", "raw_water", "fuel"}, {"water_2l", "wood"}, "炉灶只存放配方材料与成品。"},
        {"purifier",
         {"water_bucket", "longlife_filter"},
         {"fuel", "filter_membrane"},
         "净水器只能放水瓶、滤芯和接收水桶。"},
        {"incubator", {"egg", "fuel"}, {"feed"}, "孵蛋器请放入鸡蛋，孵化无需燃料。"},
        {"soil", {"crop"}, {"seed", "manure"}, "这里留给作物生长，请把种子放在储物箱。"},
        {"shop", {"crate", "rat", "seed"}, {"crop"}, "作物需要留在土槽里生长。"},
    };
    for (const auto& place : PLACES) {
        // Places that come twice, and the shop itself, exist already and are kept. Nothing is put
        // into the grids by this loop, so an item asked about earlier cannot take the room of a
        // later one.
        if (!state.inventories.has(place.place)) add_grid(place.place, {4, 4});
        for (const char* kind : place.takes)
            EXPECT_EQ(refusal(kind, place.place), "") << kind << " into " << place.place;
        for (const char* kind : place.refuses)
            EXPECT_EQ(refusal(kind, place.place), place.sentence) << kind << " into " << place.place;
    }
    // An unknown place and an unknown kind get the same sentence.
    EXPECT_EQ(refusal("scrap", "nowhere"), "找不到放置位置。");
    EXPECT_EQ(refusal("unicorn", "shop"), "找不到放置位置。");
}

TEST_F(PlacementTest, the_first_rule_that_refuses_speaks) {
    const Int cage = add("cage"), jar = add("pickle_jar");
    const Int pickles = add_into(jar, "veg");
    // A uid other than 0 names an item that already lies somewhere, which brings in the rules
    // about leaving a place. Most rows break more than one rule, and the sentence shows which of
    // them is asked first.
    struct {
        std::string kind, place, sentence;
        Int uid = 0;
        Dict properties = {};
    } const CASES[] = {
        {"rat",
         "fishing_catch",
         "哎，那是我的装备，放维修台上就好，别往别处收呀。",
         0,
         {{"repair_owner", "S"}}},
        {"rat", "coop", "老鼠与鸡需要分笼饲养。"},  // and a coop takes only chickens and feed
        {"crop", "crate", "作物需要留在土槽里生长。"},
        {"crop", "soil", "位置不够，试试旋转或换一格。"},      // the only one that is about room
        {"pickling_veg", "egg_bin", "这里放鸡蛋。", pickles},  // before it may not leave its jar
        {"pickling_veg", inside(cage), "还没腌好，暂时不能取出。", pickles},  // before a cage is not for it
        {"crate", inside(cage), "设施和背包需要放在店内地面，不能互相套放。"},
    };
    for (const char* place : {"fishing_catch", "coop", "crate", "egg_bin"}) add_grid(place, {4, 4});
    // A grid without cells lets the crop pass the rule about what belongs in soil and then fail
    // for lack of room.
    add_grid("soil", {0, 0});
    for (const auto& c : CASES) {
        EXPECT_EQ(state.placement_error(c.kind, c.place, {0, 0}, false, c.uid, c.properties), c.sentence)
            << c.kind << " into " << c.place;
    }
}

TEST_F(PlacementTest, boxes_travel_empty) {
    const Int crate = add("crate"), scrap = add_into(crate, "scrap"), bag = add("bag");
    add_grid("vehicle", {6, 6});
    // Both carriers go through the same round, which ends with the box empty and back in the shop,
    // so that the second can start over.
    for (const std::string& carrier : {inside(bag), std::string("vehicle")}) {
        // In the first round the scrap is in the box already; in the second this brings it back
        // from the shop.
        EXPECT_EQ(move(scrap, inside(crate)), "");
        EXPECT_EQ(move(crate, carrier), "箱子里还有物品，请先取空，再搬到背包或车里。");
        EXPECT_EQ(move(scrap, "shop", {7, 7}), "");
        EXPECT_EQ(move(crate, carrier), "");
        // The ban works in both directions: a full box may not be carried, and a carried box may
        // not be filled. Otherwise filling it afterwards would get round the first rule.
        EXPECT_EQ(move(scrap, inside(crate)), "携带的空箱不能再装物品，请先把箱子放回仓库。");
        EXPECT_EQ(move(crate, "shop", {0, 0}), "");
    }
    // A cage is refused although it is empty; the exception for empty boxes does not extend to it.
    EXPECT_EQ(move(add("cage"), inside(bag)), "设施和背包需要放在店内地面，不能互相套放。");
}

TEST_F(PlacementTest, tanks_and_cages_fill_up_but_who_lives_there_may_move) {
    const Int tank = add("aquarium", Dict{{"ordered_aquarium", true}}), cage = add("cage");
    struct {
        const char* kind;
        Int home, places;
        const char* sentence;
    } const HOMES[] = {{"fresh_fish", tank, 5, "鱼缸最多养5条鱼。"},
                       {"rat", cage, 6, "这个笼子已经住满 6 只，请安排另一个笼子。"}};
    for (const auto& home : HOMES) {
        Int last = 0;
        // Fills the home to its limit and keeps the uid of the last one in, who serves as the
        // resident below.
        for (Int place = 0; place < home.places; ++place) last = add_into(home.home, home.kind);
        EXPECT_EQ(refusal(home.kind, inside(home.home)), home.sentence);
        // Moving within the home adds nobody, so a full home must not refuse it. The newcomer from
        // the shop on the next line is refused, although a cell is named for it.
        EXPECT_EQ(move(last, inside(home.home), {4, 4}), "");
        EXPECT_EQ(move(add(home.kind), inside(home.home), {0, 4}), home.sentence);
    }
}

TEST_F(PlacementTest, a_hand_holds_one_weapon_upright) {
    // The grid is 24 cells wide and a hand is one half of it, so a weapon may start at column 0 or
    // column 12 and nowhere else. With both taken, a third knife finds no cell, whatever space is
    // left around the first two.
    add_grid("hands", {24, 12});
    const std::string sentence = "左右手只能各拿一件武器或盾牌。";
    EXPECT_EQ(state.placement_error("knife", "hands", {1, 0}), sentence);
    EXPECT_EQ(state.placement_error("knife", "hands", {12, 0}, true), sentence);
    EXPECT_EQ(state.first_space("knife", "hands"), Cell(0, 0));
    add("knife", {}, 1, "hands");
    EXPECT_EQ(state.first_space("knife", "hands"), Cell(12, 0));
    add("knife", {}, 1, "hands");
    EXPECT_EQ(state.first_space("knife", "hands"), GameState::NO_CELL);
}

TEST_F(PlacementTest, room_is_found_row_by_row_and_never_by_turning) {
    add_grid("crate", {3, 2});
    // The scrap blocks the middle of the upper row. An upright bottle still fits into the left
    // column, but a turned one needs two cells side by side and so lands in the second row.
    state.add_item("scrap", "crate", {1, 0});
    EXPECT_EQ(state.first_space("water", "crate"), Cell(0, 0));          // 1 x 2
    EXPECT_EQ(state.first_space("water", "crate", true), Cell(0, 1));    // 2 x 1
    // Three cells high do not fit into two rows, and the search does not try the turned shape by
    // itself; the caller has to ask for it.
    EXPECT_EQ(state.first_space("rifle", "crate"), GameState::NO_CELL);  // 1 x 3
    EXPECT_EQ(state.first_space("rifle", "crate", true), Cell(0, 1));
    EXPECT_EQ(state.first_space("rat", "crate"), GameState::NO_CELL);  // refused, whatever the room
    EXPECT_EQ(state.first_space("scrap", "nowhere"), GameState::NO_CELL);
    EXPECT_EQ(state.placement_error("water", "crate", {1, 0}), GameState::OVERLAP);
    // Past the bottom, the left, the top and the right. With the last cell, adding a width to the
    // column would overflow, and the answer still has to be a plain lack of room.
    for (Cell cell : {Cell(2, 1), Cell(-1, 0), Cell(0, -1), Cell(3, 0), Cell(INT64_MAX, 0)})
        EXPECT_EQ(state.placement_error("water", "crate", cell), GameState::OUT_OF_ROOM);

    Occupancy planned = state.occupancy("crate");
    planned.mark(99, {0, 0}, {1, 2});
    // The search uses the plan passed in, with column 0 claimed by 99 and the scrap in column 1,
    // so the first free column is 2.
    EXPECT_EQ(state.first_space("water", "crate", false, 0, Dict(), &planned), Cell(2, 0));
    planned.mark(98, {0, 0}, {1, 1});
    EXPECT_TRUE(planned.blocks(98, {0, 0}, {1, 1}));  // claimed twice, the cell is nobody's
    EXPECT_TRUE(planned.blocks(99, {0, 0}, {1, 1}));
}

TEST_F(PlacementTest, what_lies_there_keeps_the_shape_of_its_time) {
    add_grid("crate", {1, 2});
    const Int meat = add("meat_medium");
    // Without this mark the meat keeps its old upright shape of 1 by 2, which fits the crate. New
    // meat is 2 by 1 and does not, so the uid decides which shape is measured.
    state.edit_item(meat)["state"].erase("medium_horizontal");
    EXPECT_EQ(state.placement_error("meat_medium", "crate", {0, 0}, false, meat), "");
    EXPECT_EQ(refusal("meat_medium", "crate"), GameState::OUT_OF_ROOM);

    add_grid("nursery", {1, 2});  // a new rat lies down, whatever is known of it
    // Upright, a rat of age 3 would be 1 by 2 and would fit; lying down it is 2 by 1, too wide for
    // the single column.
    EXPECT_EQ(refusal("rat", "nursery", Dict{{"age", 3}}), GameState::OUT_OF_ROOM);
}
