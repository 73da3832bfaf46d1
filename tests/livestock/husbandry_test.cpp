/*
 * Lives through nights in a small shop and checks what settling a day does to rats and chickens:
 * they eat from their home's store, gain or lose health, grow, breed, lay eggs and die. Herd
 * supplies a cage, a coop and fixed luck. A test puts in animals with the state it needs, stores
 * kcal, calls sleep() and then reads the items or the lines told. A day can be settled once, so
 * playing a night again means putting the day back as well as the shop.
 */
#include "rules/livestock/husbandry.h"

#include "base/text.h"
#include "herd.h"
#include "rules/items/proficiency.h"

namespace {

using HusbandryTest = Herd;
constexpr const char* HUNGRY = "动物食槽里的食物不够，请及时照料。";

}  // namespace

TEST_F(HusbandryTest, a_fed_pair_has_young_on_the_fourth_night) {
    const Int female = add_into(cage, "rat", grown()), male = add_into(cage, "rat", grown("male"));
    store(cage, 1000);
    const Lines first{"一只成年母鼠开始孕育幼鼠。", "鼠笼消耗 200 / 200 kcal。", "鸡笼消耗 0 / 0 kcal。"};
    EXPECT_EQ(sleep(), first);
    sleep();
    sleep();

    // A full copy from the eve of the birth, so that the same night can be played twice.
    const GameState before_birth = state;
    auto litter = [&] {
        std::vector<Value> young = husbandry.rats(inside(cage));
        // The parents were put in first and are cut off here; what remains is the young.
        young.erase(young.begin(), young.begin() + 2);
        return young;
    };
    EXPECT_TRUE(tells(sleep(), "一只母鼠生下了 2 只幼鼠。"));
    const std::vector<Value> young = litter();
    ASSERT_EQ(young.size(), 2u);
    EXPECT_EQ(young[0]["state"]["sex"], "female");
    EXPECT_EQ(young[1]["state"]["sex"], "male");
    EXPECT_EQ(young[1]["state"]["mother_uid"], female);
    EXPECT_EQ(young[1]["state"]["father_uid"], male);
    EXPECT_EQ(Proficiency::xp(state, "husbandry"), 16);

    // The same night again, with other luck: the litter was settled when it was begotten.
    state.take_over(before_birth);
    // The last settled day and the calendar both go back, since a day that has been settled is
    // refused.
    husbandry.last_settled_day = 3;
    --state.day;
    Outside::drive(99);
    sleep();
    EXPECT_EQ(litter(), young);

    // 200 kcal are left, and now there are four.
    const std::string fifth = joined(sleep(), "\n");
    EXPECT_NE(fifth.find("鼠笼消耗 200 / "), std::string::npos) << fifth;
    EXPECT_NE(fifth.find(HUNGRY), std::string::npos) << fifth;
    EXPECT_EQ(state_of(cage)["feed_kcal"], 0);
    EXPECT_EQ(state_of(female)["cooldown"], 1) << "rests, fed or not";
    EXPECT_EQ(husbandry.settle_day(5).error, "这一天的养殖已经结算。");
}

TEST_F(HusbandryTest, hunger_hurts_from_the_second_night_on_and_kills) {
    struct {
        List traits;
        Int after_two, after_three;
    } const CASES[] = {{{}, 85, 70}, {{"sturdy"}, 89, 78}, {{"frail"}, 81, 62}, {{"hardy"}, 100, 85}};
    // Hunger costs 15 health a night from the second one on, 11 for the sturdy and 19 for the
    // frail. The hardy hold out one night longer and then lose the usual 15.
    std::vector<Int> rats;
    for (const auto& c : CASES) rats.push_back(add_into(cage, "rat", grown("male", c.traits)));
    // With 10 health left, the first loss of 15 is more than it can bear.
    const Int weak = add_into(cage, "rat", {{"age", 1}, {"health", 10}, {"pregnant", true}});
    sleep();
    EXPECT_EQ(state_of(rats[0])["health"], 100);
    EXPECT_EQ(state_of(rats[0])["satiety"], 60);
    EXPECT_EQ(state_of(weak)["growth"], 1);
    EXPECT_TRUE(tells(sleep(), "鼠笼里一只鼠因健康恶化死亡。"));
    for (std::size_t at = 0; at < rats.size(); ++at)
        EXPECT_EQ(state_of(rats[at])["health"], CASES[at].after_two) << CASES[at].traits.size();
    sleep();
    for (std::size_t at = 0; at < rats.size(); ++at)
        EXPECT_EQ(state_of(rats[at])["health"], CASES[at].after_three) << CASES[at].traits.size();

    // The dead eat nothing, grow no older and take up room until they are cleared away.
    const Value body = state.item(weak);
    EXPECT_TRUE(body["state"]["dead"].flag());
    EXPECT_FALSE(body["state"]["pregnant"].flag());
    // One portion for each of the four living; the body in the cage asks for none.
    EXPECT_EQ(husbandry.feed_requirement(cage), 4);
    sleep();
    EXPECT_EQ(state.item(weak), body);
    EXPECT_EQ(husbandry.rats(inside(cage)).size(), 5u);
}

TEST_F(HusbandryTest, the_grown_need_more_room_and_move_out_or_wait) {
    // The two young ones fill a cell each, so there is no room left for a grown rat.
    set_grid(cage, {2, 1});
    store(cage, 2000);
    const Int late = add_into(cage, "rat", {{"age", 1}, {"traits", List{"late"}}}),
              young = add_into(cage, "rat", {{"age", 2}, {"sex", "male"}});
    state.inventories.edit("shop")["size"] = Cell(4, 2);  // all taken
    EXPECT_TRUE(tells(sleep(), "笼子和店铺都放不下，幼鼠暂缓长大。"));
    // Growing up is put off and not lost: he stays at 2 and is grown the next night, once the shop
    // has a third row.
    EXPECT_EQ(state_of(young)["growth"], 2);
    EXPECT_EQ(state_of(late)["growth"], 1) << "its first good night doesn't count";

    state.inventories.edit("shop")["size"] = Cell(4, 3);
    EXPECT_TRUE(tells(sleep(), "笼子放不下，长大的动物已安置到店铺。"));
    EXPECT_EQ(state.item(young)["inventory"], "shop");
    EXPECT_EQ(state_of(young)["weight_g"], 80 + 25 + 25) << "he was still fed in his cage";
    EXPECT_EQ(state_of(late)["growth"], 2);
    EXPECT_EQ(Proficiency::xp(state, "husbandry"), 10);

    // Outside he only grows older.
    const Dict before = state_of(young);
    sleep();
    Dict after = state_of(young);
    EXPECT_EQ(after["age"], before["age"].whole() + 1);
    // The two ages are set back so that comparing the rest shows that nothing else changed,
    // neither satiety nor health nor weight.
    for (const char* key : {"age", "life_age"})
        after.set(KeyView(std::string_view(key)), before[std::string_view(key)]);
    EXPECT_EQ(after, before);
    EXPECT_EQ(state.invariant_errors(), Lines{});
}

TEST_F(HusbandryTest, a_litter_without_a_place_waits_and_nobody_rests) {
    store(cage, 5000);
    // She is one night from birth with the size of her litter already fixed. With five males she
    // fills the cage's six places, and the shop has no room either.
    const Int mother = add_into(
        cage, "rat",
        {{"age", 5}, {"pregnant", true}, {"pregnancy", 2}, {"litter_count", 3}, {"breeding_seed", 5}});
    for (int other = 0; other < 5; ++other) add_into(cage, "rat", grown("male"));
    state.inventories.edit("shop")["size"] = Cell(4, 2);
    sleep();
    const std::vector<Value> young = husbandry.waiting(cage);
    ASSERT_EQ(young.size(), 3u);
    EXPECT_FALSE(state_of(mother)["pregnant"].flag());
    // Called directly because sleep() expects success: a day can't be ended while young ones are
    // waiting for a place.
    EXPECT_EQ(husbandry.settle_day(state.day).error, "请先安置或转交待安置幼鼠，再结束一天。");
    EXPECT_EQ(state.invariant_errors(), Lines{});

    state.cash = 0;
    state.edit_item(young[0]["uid"].whole())["state"]["dead"] = true;
    state.edit_item(young[1]["uid"].whole())["state"]["locked"] = true;
    // The dead are cleared for nothing, a living young one brings 3, and a locked one stays.
    EXPECT_EQ(husbandry.recover_rat(young[0]["uid"].whole()), "");
    EXPECT_EQ(state.cash, 0);
    EXPECT_EQ(husbandry.recover_rat(young[1]["uid"].whole()), "这只鼠已留种，请先取消留用。");
    EXPECT_EQ(husbandry.recover_rat(young[2]["uid"].whole()), "");
    EXPECT_EQ(state.cash, 3);
    EXPECT_EQ(husbandry.recover_rat(cage), "找不到这只老鼠。");
    const Int hen = add_into(coop, "chicken");
    EXPECT_EQ(husbandry.recover_rat(hen), "找不到这只老鼠。");
    state.edit_item(hen)["state"]["dead"] = true;
    EXPECT_EQ(husbandry.recover_rat(hen), "");
    EXPECT_FALSE(state.has_item(hen));
}

TEST_F(HusbandryTest, whoever_is_free_conceives_while_there_is_room) {
    store(cage, 5000);
    auto female = [&](const Dict& extra) {
        Dict rat = grown();
        for (const auto& [key, value] : extra.dict()) rat.set(key, value);
        return add_into(cage, "rat", rat);
    };
    const Int one = female({}), other = female({{"breeding", false}}), resting = female({{"cooldown", 1}}),
              old = female({{"life_age", 25}});
    add_into(cage, "rat", grown("male", {"meaty"}));
    sleep();
    EXPECT_TRUE(state_of(one)["pregnant"].flag());
    EXPECT_EQ(state_of(one)["father_traits"], List{"meaty"});
    EXPECT_TRUE(state_of(other)["pregnant"].flag()) << "only the first shops asked whether she may";
    EXPECT_FALSE(state_of(resting)["pregnant"].flag());
    EXPECT_FALSE(state_of(old)["pregnant"].flag());

    // A sixth, dead or not, and there is room for nobody else.
    const Int body = female({{"dead", true}});
    // The other five leave one place of six, and the body takes it. So resting, whose cooldown is
    // over by now, conceives only after the body has been cleared.
    sleep();
    EXPECT_FALSE(state_of(resting)["pregnant"].flag());
    EXPECT_EQ(husbandry.recover_rat(body), "");
    sleep();
    EXPECT_TRUE(state_of(resting)["pregnant"].flag());
}

TEST_F(HusbandryTest, traits_and_profession_say_how_long_a_litter_takes) {
    auto nights = [&](const List& traits) {
        return husbandry.pregnancy_days(Dict{{"kind", "rat"}, {"state", grown("female", traits)}});
    };
    EXPECT_EQ(nights({}), 3);
    EXPECT_EQ(nights({"many"}), 4);
    EXPECT_EQ(nights({"quick_pregnancy"}), 2);
    state.inventories.edit("shop")["opening"] = Dict{{"id", "rat_keeper"}};
    // many adds a night, quick_pregnancy and the rat_keeper take one off each, but both together
    // still leave 2.
    EXPECT_EQ(nights({}), 2);
    EXPECT_EQ(nights({"many"}), 3);
    EXPECT_EQ(nights({"quick_pregnancy"}), 2);
}

TEST_F(HusbandryTest, a_coop_gives_eggs_that_a_cock_makes_fertile) {
    store(coop, 20000);
    add_into(coop, "chicken", grown());
    const Int cock = add_into(coop, "chicken", {{"sex", "male"}, {"age", 3}, {"health", 54}});
    auto eggs = [&] { return state.contents(format_text("egg_bin_%d", coop)); };
    EXPECT_TRUE(tells(sleep(), "收集了 1 枚鸡蛋。"));
    EXPECT_FALSE(eggs()[0]["state"]["fertilized"].flag()) << "the cock is too weak";
    EXPECT_EQ(state_of(cock)["health"], 58);
    sleep();
    ASSERT_EQ(eggs().size(), 2u);
    // The cock recovers from 54 to 58 in the first night. The egg of the second is fertile and
    // lies apart from the plain one.
    EXPECT_TRUE(eggs()[1]["state"]["fertilized"].flag());
    EXPECT_EQ(Proficiency::xp(state, "husbandry"), 6);
    EXPECT_EQ(state.contents(format_text("manure_bin_%d", coop))[0]["quantity"], 4);

    // Full bins lose what comes; the night goes on.
    state.inventories.edit(format_text("manure_bin_%d", coop))["size"] = Cell(6, 4);
    add("manure", {}, 1, format_text("manure_bin_%d", coop));
    // Tonight's egg will be fertile and needs a cell of its own, so filling the cells is enough,
    // even though the plain egg's stack has room.
    while (state.first_space("egg", format_text("egg_bin_%d", coop)) != GameState::NO_CELL)
        add("egg", {{"fertilized", true}}, 1, format_text("egg_bin_%d", coop));
    while (state.first_space("manure", format_text("manure_bin_%d", coop)) != GameState::NO_CELL)
        add("manure", {}, 5, format_text("manure_bin_%d", coop));
    // Manure does stack, so each pile must also reach its limit of 5, or the night's dung would
    // still fit.
    for (const Value& dung : state.contents(format_text("manure_bin_%d", coop)))
        state.edit_item(dung["uid"].whole())["quantity"] = 5;
    const Lines full = sleep();
    EXPECT_TRUE(tells(full, "鸡蛋区已满，暂停收集剩余鸡蛋。"));
    EXPECT_TRUE(tells(full, "粪便区已满，请取出用于施肥。"));
}

TEST_F(HusbandryTest, hunger_is_counted_in_whole_kcal_that_add_up) {
    struct {
        const char* kind;
        Dict state;
        double kcal;
    } const CASES[] = {{"rat", {}, 50},
                       {"rat", grown(), 100},
                       {"rat", grown("female", {"milk"}), 115},
                       {"rat", {{"age", 25}}, 130},
                       {"chicken", {}, 100},
                       {"chicken", grown("male", {"frugal"}), 160},
                       {"chicken", {{"age", 40}}, 250}};
    // Traits multiply the need of the grown: 100 * 1.15 = 115 with milk, 200 * 0.8 = 160 with
    // frugal. Old age raises 100 to 130 and 200 to 250.
    for (const auto& [kind, body, kcal] : CASES) {
        const Dict animal{{"kind", kind}, {"state", GameState::creation_properties(kind, body)}};
        Dict complete = animal;
        complete.edit("state")["growth"] = body["age"];
        EXPECT_DOUBLE_EQ(husbandry.animal_feed(complete), kcal) << to_text(animal);
    }

    // A skilled keeper's rats eat 92 % of 115 kcal: 105.8.
    add_into(cage, "rat", grown("female", {"milk"}));
    Proficiency::award(state, "husbandry", Proficiency::thresholds("husbandry")[1]);
    store(cage, 20000);
    // Parts of a kcal are carried on: the sums 105.8, 211.6, 317.4, 423.2 and 529 are paid as 105,
    // 211, 317, 423 and 529.
    std::vector<Int> eaten;
    for (int night = 0; night < 5; ++night) {
        const Int before = state_of(cage)["feed_kcal"].whole();
        sleep();
        eaten.push_back(before - state_of(cage)["feed_kcal"].whole());
    }
    EXPECT_EQ(eaten, (std::vector<Int>{105, 106, 106, 106, 106}));
}

TEST_F(HusbandryTest, what_they_eat_decides_what_picky_ones_gain) {
    auto gain = [&](const List& traits, Int age, bool only_feed, const std::vector<Int>& others = {}) {
        // This state hides the fixture's. Mother 7 isn't among the others, so the cases below get
        // nothing from her milk.
        Dict state{{"age", age}, {"growth", age}, {"traits", traits}, {"mother_uid", 7}};
        return husbandry.daily_gain(Dict{{"kind", "rat"}, {"state", state}}, others, only_feed);
    };
    EXPECT_EQ(gain({}, 1, false), 25);
    // On feed alone 25 * 1.2 = 30, otherwise 25 * 0.9 = 22.5, rounded to 23.
    EXPECT_EQ(gain({"picky"}, 1, true), 30);
    EXPECT_EQ(gain({"picky"}, 1, false), 23);
    EXPECT_EQ(gain({"fatten"}, 1, false), 25);
    // fatten works in the grown: at age 1 the gain was still the plain 25.
    EXPECT_EQ(gain({"fatten"}, 4, false), 30);
    EXPECT_EQ(gain({}, 22, false), 5);

    const Int nurse = add_into(cage, "rat", grown("female", {"milk"}));
    Dict pup{{"age", 0}, {"growth", 0}, {"mother_uid", nurse}};
    const Dict young{{"kind", "rat"}, {"state", pup}};
    // 25 * 1.15 = 28.75, rounded to 29, as long as the nurse is listed among the others.
    EXPECT_EQ(husbandry.daily_gain(young, {nurse}, false), 29);
    EXPECT_EQ(husbandry.daily_gain(young, {}, false), 25) << "she lives elsewhere";

    // Feed alone counts as feed alone only while the store says so for all of tonight's hunger.
    const Int fat = add_into(cage, "rat", {{"age", 8}, {"weight_g", 900}, {"sex", "male"}});
    // Nurse and male eat 115 + 100 = 215 kcal, more than these 150, so the night doesn't count as
    // feed alone.
    state.edit_item(cage)["state"]["feed_only_kcal"] = 150;
    store(cage, 1000);
    sleep();
    EXPECT_EQ(state_of(cage)["feed_only_kcal"], 0);
    EXPECT_EQ(state_of(fat)["weight_g"], 800) << "nobody stays above his greatest weight";
}

TEST_F(HusbandryTest, tell_who_will_go_hungry_tonight) {
    add_into(cage, "rat", grown());
    EXPECT_EQ(husbandry.hungry_homes(), Lines{"鼠笼：还缺 100 kcal 食物，动物会挨饿。"});
    const Int other = add("cage");
    add_into(other, "rat");
    // 100 kcal is just enough, so the first cage drops off the list. With two cages the uid in the
    // line tells them apart.
    store(cage, 100);
    EXPECT_EQ(husbandry.hungry_homes(), Lines{"鼠笼 #4：还缺 50 kcal 食物，动物会挨饿。"});
    // One kcal short already counts as hungry.
    store(cage, 99);
    const Lines told = sleep();
    EXPECT_TRUE(tells(told, format_text("鼠笼消耗 99 / 100 kcal。%s", HUNGRY))) << joined(told, "\n");
    EXPECT_TRUE(tells(told, format_text("鼠笼消耗 0 / 50 kcal。%s", HUNGRY))) << joined(told, "\n");
}

TEST_F(HusbandryTest, the_player_reads_how_they_are) {
    const Int mother =
        add_into(cage, "rat",
                 {{"age", 5}, {"pregnant", true}, {"pregnancy", 2}, {"litter_count", 3}, {"weight_g", 455}});
    // Meat is 60 per cent of the weight, 455 * 0.6 = 273 g. Of 3 nights 2 are over, which leaves 1
    // until the birth.
    EXPECT_EQ(husbandry.animal_description(state.item(mother)),
              "母鼠 · 成年 · 日龄 5\n吃饱了 · 健康 100\n剩余寿命 25/30\n体重 0.46 kg\n"
              "还需 1 晚生产 · 预计 3 只幼鼠\n每晚约 100 kcal\n预计出肉 273 g");
    EXPECT_EQ(husbandry.report(cage),
              "住户 1 / 6\n食物 0 kcal · 今晚需要 100 kcal\n预计出生 3 只，请预留空间。");
    const Int hen = add_into(coop, "chicken", {{"age", 4}, {"health", 45}, {"satiety", 40}});
    EXPECT_EQ(husbandry.animal_description(state.item(hen)),
              "母鸡 · 成年 · 日龄 4\n有点饿 · 健康 45\n剩余寿命 41/45\n体重 1.80 kg\n每晚约 200 kcal\n"
              "预计出肉 1080 g\n健康恢复后再产蛋\n同舍有健康成年公鸡时，产下的受精蛋可孵化。");
    state.inventories.edit("shop")["opening"] = Dict{{"id", "chicken_keeper"}};
    // The keeper's chickens eat a quarter less: 200 becomes 150, in the text and in the coop's
    // total alike.
    EXPECT_NE(husbandry.animal_description(state.item(hen)).find("每晚约 150 kcal"), std::string::npos);
    EXPECT_EQ(husbandry.feed_kcal_requirement(coop), 150);
    state.edit_item(hen)["state"]["dead"] = true;
    EXPECT_EQ(husbandry.animal_description(state.item(hen)), "已死亡 · 请清理");
}

TEST_F(HusbandryTest, the_first_shops_fed_portions_that_lay_in_the_cage) {
    // In this mode food is counted in portions that lie in the cage, and breeding can be switched
    // off: the female doesn't conceive although a grown male is there.
    state.individual_items = false;
    const Int female = add_into(cage, "rat", grown());
    add_into(cage, "rat", grown("male"));
    const Int feed = add_into(cage, "feed", {}, 3);
    EXPECT_EQ(husbandry.stored_feed(cage), 3);
    husbandry.toggle_breeding(female);
    const Lines first = sleep();
    EXPECT_TRUE(tells(first, "鼠笼消耗 2 / 2 份饲料。")) << joined(first, "\n");
    EXPECT_FALSE(state_of(female)["pregnant"].flag());
    // Two rats eat two of the three portions. The last one goes in the second night, which is then
    // one short.
    EXPECT_EQ(quantity(feed), 1);
    EXPECT_TRUE(tells(sleep(), "鼠笼消耗 1 / 2 份饲料。饲料不足，成长和孕期暂停。"));
    EXPECT_FALSE(state.has_item(feed));
    // Here the cage gets no manure bin, although its rats were fed.
    EXPECT_FALSE(state.inventories.has(format_text("manure_bin_%d", cage)));
    EXPECT_EQ(husbandry.clean_cage(female), "找不到这个笼舍。");
}
