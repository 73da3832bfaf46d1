/*
 * Plays whole hunts through the actions that the screens use and checks the answers, where an
 * empty string means that the action was done. Hunt sets out for the wood in its constructor; from
 * there find_animal() walks until something is met, stand_before() sets the distance, and shots,
 * marks or further steps follow. The phase and the trail's mood in the hunt's record carry the
 * state from one to the next. Outside's driven clock decides when the bow is ready, while walking
 * and standing get their time from the steps' own dt.
 */
#include "rules/hunting/hunting.h"

#include <gtest/gtest.h>

#include "base/outside.h"
#include "expedition/new_shop_outing.h"
#include "rules/hunting/dead_eye.h"
#include "rules/hunting/forest_ground.h"
#include "rules/hunting/game_animals.h"
#include "rules/hunting/hunt_clock.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting_awareness.h"
#include "rules/hunting/hunting_trail.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/field_context.h"

namespace {

// A hunter on his first morning, in the wood.
struct Hunt : NewShopOuting {
    // The clock is taken over before the shop is touched, and the seed is set before he departs,
    // so that the wood and its animals are the same in each run.
    explicit Hunt(Int seed = 2) : NewShopOuting("hunter") {
        Outside::drive(7);
        set([&](Shop& world) { world.state.inventories.edit("shop")["hunting_seed"] = seed; });
        EXPECT_EQ(act("depart", trip(Hunting::PLACE_ID)), "");
    }
    // The clock is shared by the whole program and has to be given back, or later tests would run
    // on it.
    ~Hunt() override { Outside::stop_driving(); }
    // Without it the class would be abstract and couldn't be made as a local variable.
    void TestBody() override {}  // some tests have two of them

    // Looked up anew at each call, because an action saves and loads the shop and what was
    // referred to before may be gone.
    const Value& hunt() { return Hunting::data(shop->cycle); }
    const Value& trail() { return hunt()["trail"]; }
    std::string phase() { return hunt()["phase"]; }
    std::string said() { return hunt()["message"]; }
    void begin() {
        // The weapon comes first: without one the hunt refuses to go on.
        ASSERT_EQ(act("hunting_select", first("hunting_bow")), "");
        ASSERT_EQ(act("hunting_next", false), "");
    }
    std::string walk(const Dict& more = {}) {
        Dict step{{"dt", 0.5}, {"walk", true}};
        // What is given here is added to the step or takes the place of its dt and walk.
        for (const auto& [key, value] : more.dict()) step.set(key, value);
        return go_on_hunting(step);
    }
    // Time runs in many small steps: only the others are saved and loaded again.
    std::string go_on_hunting(const Dict& step) { return Hunting::apply(shop->cycle, "hunting_step", step); }
    void stand(double seconds, bool visible = true) {
        // Time goes by in halves of a second, and a rest is rounded up to a whole step.
        for (; seconds > 0; seconds -= 0.5)
            ASSERT_EQ(go_on_hunting(Dict{{"dt", 0.5}, {"walk", false}, {"visible", visible}}), "");
    }
    void find_animal() {
        // An empty phase means that the hunt has not begun. Otherwise he walks on from where he
        // is, and an animal already met is kept.
        if (phase().empty()) begin();
        while (phase() == "walking") ASSERT_EQ(walk(), "");
    }
    // At so many metres before the animal, with nobody in the way.
    void stand_before(double metres) {
        set([&](Shop& world) {
            const Edit trail = world.cycle.exploration().record.edit("hunting")["trail"];
            // With both at the same x, the distance is measured along the way alone.
            trail["player_x"] = trail["animal_x"].real();
            trail["s"] = trail["animal_s"].real() - metres;
        });
    }
    Dict shot(bool hit, bool head = false) {
        // The number is read at the moment of the shot, so it fits the animal that is there now.
        return {{"hit", hit}, {"head", head}, {"weak", head}, {"seq", hunt()["seq"]}};
    }
    std::string shoot(bool hit, bool head = false) { return act("hunting_shoot", shot(hit, head)); }
    Dict mark(const char* zone = "head") {
        return {{"zone", zone}, {"offset", Point{0.1f, 0.2f}}, {"seq", hunt()["seq"]}};
    }
};

TEST_F(Hunt, leads_from_the_door_to_a_pelt) {
    EXPECT_EQ(state().time_text(), "08:00");
    EXPECT_EQ(player().stamina, 80);
    EXPECT_EQ(act("hunting_step", Dict{{"dt", 0.25}, {"walk", true}}), "请先选择武器。");
    EXPECT_EQ(Hunting::reserve(shop->cycle, "arrow"), 20);
    find_animal();
    EXPECT_EQ(said(), "前方发现野兔 · 松手停步，靠近后射击。");
    // 81 metres have cost 21 of his 80 stamina and, as the next line shows, 81 minutes.
    EXPECT_EQ(player().stamina, 59);
    EXPECT_EQ(state().time_text(), "09:21");
    EXPECT_NEAR(trail()["walked"].real(), 81, 0.001);

    stand_before(20);
    EXPECT_EQ(shoot(true, true), "");
    EXPECT_EQ(phase(), "dead");
    EXPECT_EQ(Hunting::reserve(shop->cycle, "arrow"), 19);
    EXPECT_EQ(act("hunting_search"), "推动摇杆，靠近猎物到3米内采集。");
    // Ends when he is near enough or when a step is refused; the distance is checked below, so a
    // refusal can't pass unnoticed.
    while (walk() == "" && HuntingTrail::distance(hunt()) > 2.81) {
    }
    EXPECT_NEAR(HuntingTrail::distance(hunt()), 2.8, 0.01);  // he doesn't step on it
    EXPECT_EQ(act("hunting_search"), "");
    // Searching again is no error, but it may not give the loot twice, which the list below would
    // show.
    EXPECT_EQ(act("hunting_search"), "");
    EXPECT_EQ(found(), (List{"rabbit_pelt", "meat_large"}));
    EXPECT_EQ(outing()["pending"][0]["state"]["pelt_quality"], 2);  // one hit, by luck of the draw

    const double before = trail()["s"].real();
    EXPECT_EQ(walk(), "");  // nobody walks away from what he has shot
    EXPECT_EQ(trail()["s"], before);
    // False means that he has not confirmed leaving things behind.
    EXPECT_EQ(act("hunting_next", false), "还有未收物资，请先收取，或确认留下它们。");
    EXPECT_EQ(act("hunting_leave", false), "还有物资未收取。");
    EXPECT_EQ(act("organize_bag"), "");
    EXPECT_EQ(act("collect_all"), "");
    // The way back has to be asked for while he is still out, since leaving ends the trip.
    const Int minute = state().minute, back = town().return_minutes();
    EXPECT_EQ(act("hunting_leave", false), "");
    EXPECT_EQ(state().minute, minute + back);
    EXPECT_FALSE(town().active());
    EXPECT_NE(first("rabbit_pelt"), 0);
}

TEST_F(Hunt, keeps_what_was_laid_on_the_ground) {
    find_animal();
    // The bandage takes the first cell of the ground, so the loot has to find its place around it.
    const Dict drag{{"source", "bag"}, {"target", "finds"}, {"uid", first("bandage")}, {"cell", Cell(0, 0)}};
    EXPECT_EQ(act("search_transfer", drag), "");
    // Within the 3 metres for a search, so he needn't walk up to it.
    stand_before(2.5);
    EXPECT_EQ(shoot(true, true), "");
    EXPECT_EQ(act("hunting_search"), "");
    EXPECT_EQ(found(), (List{"rabbit_pelt", "meat_large", "bandage"}));
}

TEST_F(Hunt, wounds_before_it_kills) {
    find_animal();
    stand_before(60);
    EXPECT_EQ(shoot(true), "");
    EXPECT_EQ(said(), "未命中！猎物受到惊吓。") << "beyond the reach of a bow";
    EXPECT_EQ(shoot(true), "武器还未准备好。");
    // The bow needs 1.8 seconds after a shot, a missed one included.
    Outside::pass_time(1.81);
    // It has run since, so the distance has to be set again.
    stand_before(20);
    EXPECT_EQ(shoot(true), "");
    // 60% of 18 are 10.8, of which 10 are taken and 8 left.
    EXPECT_EQ(hunt()["health"], 8) << "the first hit takes at most 60%";
    EXPECT_EQ(said(), "命中 · 伤害10");
    EXPECT_EQ(trail()["mood"], "flee");
    Outside::pass_time(1.81);
    // A number of another encounter: a shot aimed at an animal that is gone may not hit the
    // present one.
    EXPECT_EQ(act("hunting_shoot", Dict{{"hit", true}, {"head", true}, {"seq", 0}}),
              "瞄准目标已变化，请重新射击。");
    EXPECT_EQ(shoot(true), "");
    EXPECT_EQ(phase(), "dead");
    Outside::pass_time(1.81);
    // A dead animal can't be hit again, but he may shoot into the wood.
    EXPECT_EQ(shoot(true), "当前没有可命中的猎物。");
    EXPECT_EQ(shoot(false), "");
    // The far one, the two hits and the last miss; those that were refused don't count.
    EXPECT_EQ(hunt()["shots"], 4);
    EXPECT_EQ(hunt()["kills"], 1);
}

TEST_F(Hunt, stands_still_in_dead_eye) {
    begin();
    EXPECT_EQ(act("hunting_dead_eye"), "发现活着的猎物后才能开启死神之眼。");
    find_animal();
    stand_before(20);
    EXPECT_EQ(act("hunting_mark", mark()), "开启狩猎时刻后，点击红色弱点进行标记。");
    EXPECT_EQ(shoot(false), "");  // the bow is drawn anew for 1.8 seconds
    // 0.8 seconds of the draw are left when dead eye begins.
    Outside::pass_time(1);
    EXPECT_EQ(act("hunting_dead_eye"), "");
    // A copy, as the record itself could change under the comparison.
    const Value before = trail();
    EXPECT_EQ(walk(), "");
    EXPECT_EQ(trail(), before);
    EXPECT_EQ(act("hunting_volley"), "先点击红色弱点，留下红叉标记。");
    EXPECT_EQ(act("hunting_mark", mark("body")), "标记位置已变化，请重新标记。");
    // Several marks may lie on the same spot; the ninth is one too many.
    for (int i = 0; i < 8; ++i) EXPECT_EQ(act("hunting_mark", mark()), "");
    EXPECT_EQ(act("hunting_mark", mark()), "标记已达到本次弹药数量。");

    // These seconds are not counted for the bow. Only after the volley has begun do the missing
    // 0.8 go by, and 1 + 0.8 make the 1.8 it needs.
    Outside::pass_time(3);
    EXPECT_EQ(act("hunting_volley"), "");
    EXPECT_EQ(act("hunting_dead_eye"), "正在射击标记。");
    EXPECT_EQ(act("hunting_mark_shoot"), "武器还未准备好。") << "the bow had stood still, too";
    Outside::pass_time(0.8);
    EXPECT_EQ(act("hunting_mark_shoot"), "");
    EXPECT_EQ(phase(), "dead");
    // One shot was enough, and the marks left over go with the animal.
    EXPECT_TRUE(hunt()["marks"].is_nothing());
    EXPECT_EQ(hunt()["pelt_quality"], 3);
}

TEST_F(Hunt, pauses_with_its_clock) {
    find_animal();
    EXPECT_EQ(act("hunting_dead_eye"), "");
    Outside::pass_time(2);
    EXPECT_EQ(act("hunting_pause", true), "");
    // Ten minutes of pause take nothing from dead eye: 2 seconds are used before and after it.
    Outside::pass_time(600);
    EXPECT_EQ(walk(), "狩猎已暂停，请先关闭背包或当前面板。");
    EXPECT_EQ(act("hunting_pause", false), "");
    EXPECT_TRUE(Hunting::dead_eye_active(hunt()));
    // 5.1 seconds without the pause, and it has run out.
    Outside::pass_time(3.1);
    EXPECT_FALSE(Hunting::dead_eye_active(hunt()));
    EXPECT_EQ(act("hunting_dead_eye"), "死神之眼正在恢复。");
    Outside::pass_time(15);
    EXPECT_EQ(act("hunting_dead_eye"), "");
}

// As after a sudden end of the app, with a clock that is set right before it starts again.
TEST_F(Hunt, makes_nobody_wait_for_a_clock_that_was_put_back) {
    find_animal();
    Outside::pass_time(600);
    ASSERT_EQ(shoot(false), "");
    // A whole day back. The moment at which the bow is ready, saved just before, now lies a day
    // ahead.
    Outside::drive(7, Outside::unix_time() - 86'400);
    // Resuming has to bring the hunt's clock into line, so that the usual 1.81 seconds are enough
    // below.
    ASSERT_EQ(act("hunting_pause", false), "");
    Outside::pass_time(1.81);
    EXPECT_EQ(shoot(false), "");
}

TEST_F(Hunt, gets_as_far_as_was_promised) {
    // Once his stamina sets the limit, early in the day, and once the time, at ten past ten in the
    // evening with full stamina.
    const struct {
        Int stamina, minute;
    } CASES[] = {{12, 9 * 60}, {80, 22 * 60 + 10}};
    for (const auto& [stamina, minute] : CASES) {
        Hunt one;
        one.begin();
        one.set([&](Shop& world) {
            world.cycle.survival().stamina = stamina;
            world.state.minute = minute;
        });
        // This reference may be kept during the walk, because the steps don't save and load the
        // shop.
        const Exploration& outing = one.shop->cycle.exploration();
        // What is left of the day after the way home, with a minute to spare before midnight.
        const Int left = GameState::MIDNIGHT - 1 - minute - outing.return_minutes(),
                  promised = std::min(HuntingTrail::metres_for(stamina), HuntingTrail::metres_within(left));
        for (Int metre = 0; metre < promised; ++metre)
            ASSERT_EQ(one.walk(), "") << metre << " of " << promised;
        // The promise has to leave enough for a search at the end, or he would reach an animal and
        // couldn't use it.
        EXPECT_GE(one.shop->cycle.survival().stamina, Hunting::SEARCH_STAMINA);
        EXPECT_TRUE(outing.has_time_for(Hunting::SEARCH_MINUTES));
        // With a promise of nothing the loop would not run and the test would prove little.
        EXPECT_GT(promised, 20);
    }
}

TEST_F(Hunt, promises_another_animal_only_when_there_is_one) {
    find_animal();
    for (const bool has_more : {true, false}) {
        set([&](Shop& world) {
            const Edit today = world.state.inventories.edit("shop")["hunting_day"];
            // One encounter fewer than planned leaves another animal; as many as planned leave
            // none.
            today["used"] = today["slots"].size() - (has_more ? 1 : 0);
            // The first retreat ends the encounter, so the second round needs a living animal
            // again.
            world.cycle.exploration().record.edit("hunting")["phase"] = "alive";
        });
        EXPECT_EQ(act("hunting_retreat"), "");
        EXPECT_EQ(said(),
                  has_more ? "你退回了掩体，可继续寻找下一只猎物。" : "附近没有新鲜踪迹了，建议收猎。");
    }
}

// A boar is met close by, charges, and runs on.
TEST(HuntedBoar, charges_unless_it_is_shot_at) {
    for (const bool shoots : {false, true}) {
        Hunt wood;
        wood.begin();
        wood.set([](Shop& world) {
            // Changed before he walks, because the animal he meets is taken from this plan.
            world.state.inventories.edit("shop")["hunting_day"]["slots"][0]["animal"] = "boar";
        });
        wood.find_animal();
        wood.stand_before(6);
        wood.stand(0.5);
        ASSERT_EQ(wood.trail()["mood"], "warn");
        // Farther off than where it warned, and still it charges: stepping back doesn't calm it.
        wood.stand_before(9);
        wood.stand(1);
        ASSERT_EQ(wood.trail()["mood"], "charge");
        if (shoots) {
            // A miss is enough to turn it.
            EXPECT_EQ(wood.shoot(false), "");
            EXPECT_EQ(wood.trail()["mood"], "flee");
            continue;
        }
        wood.stand(1.5);
        EXPECT_EQ(wood.said(), "冲撞受伤，生命 -18。猎物冲了过去，转身还能追。");
        // 100 less the 18 of the charge.
        EXPECT_EQ(wood.player().health, 82);
        wood.stand(1.5);
        EXPECT_EQ(wood.trail()["mood"], "flee");
        wood.stand(8.5);
        EXPECT_EQ(wood.trail()["mood"], "observe");
        // It calms down to observing but stays wary, at the level that startling_distance() sets
        // by hand.
        EXPECT_EQ(wood.trail()["alertness"], 55.0);
    }
}

// Towards a rabbit: how near does he get before it runs?
double startling_distance(double push, bool has_fled) {
    // A new wood for each call, so no wariness is left from the one before.
    Hunt wood;
    wood.find_animal();
    wood.stand_before(40);
    if (has_fled)
        wood.set([](Shop& world) {
            const Edit wary = world.cycle.exploration().record.edit("hunting")["trail"];
            // The floor is raised with the alertness, as for an animal that has fled before.
            for (const KeyView key : {KeyView("alertness"), KeyView("alert_floor")}) wary[key] = 55.0;
        });
    while (wood.trail()["mood"] != "flee") {
        // The direction is worked out at each step, since hunter and animal may both have moved.
        const TrailPoint way =
            (HuntingAwareness::position(wood.trail()) - HuntingAwareness::observer(wood.trail())).unit();
        // A step that is refused would not bring him nearer, so it has to be noticed here.
        EXPECT_EQ(wood.walk({{"strength", push}, {"direction", way.saved()}}), "");
    }
    return HuntingTrail::distance(wood.hunt());
}

TEST(HuntedRabbit, hears_who_runs_from_afar) {
    EXPECT_LT(startling_distance(1, false), 10) << "who has never been hunted lets anybody come near";
    EXPECT_LT(startling_distance(0.4, false), 10);
    // A wary rabbit runs at 20 to 26 metres from a hunter at full push, and at 8 to 14 from one
    // who creeps.
    EXPECT_NEAR(startling_distance(1, true), 23, 3);
    EXPECT_NEAR(startling_distance(0.4, true), 11, 3);
}

}  // namespace
