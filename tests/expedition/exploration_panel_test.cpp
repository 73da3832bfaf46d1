/*
 * Plays the outing panel of a running shop through buttons, questions and direct actions, then
 * checks what it says and what became of the world. The InTown tests begin on the preparation page
 * and either set out with a journey to sit through or skip, or perform an arrangement that puts
 * the player straight into a place or a fight. The order of taps, waits and finished saves counts,
 * because a question, a journey or a save may still be open when the next action comes. The last
 * test does without the panel and kills a forked process in the middle of a fight.
 */
#include "screens/expedition/exploration_panel.h"

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

#include "counter/open_shop.h"
#include "engine/button.h"
#include "engine/scroll_area.h"
#include "expedition/new_shop_outing.h"
#include "rules/combat/combat.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/vehicles.h"
#include "screens/expedition/found_things.h"
#include "screens/expedition/outing_clock.h"
#include "screens/expedition/outing_steps.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/map/exploration_map.h"
#include "screens/trips/freight_cards.h"
#include "screens/trips/merchant_cards.h"

namespace {

// The references point into the game that the base fixture set up, and outing is taken from panel,
// so panel must be declared first. outing is read-only here; tests that change the record go
// through game->cycle.exploration().
struct InTown : ClosedShop {
    ExplorationPanel& panel = game->outside();
    const Exploration& outing = panel.outing;
    Survival& player = game->cycle.survival();

    InTown() { panel.open_preparation(); }
    void set_out(const char* place = "apartments") {
        panel.bag_uid = DepartureLoadout::select_bag(game->state);
        // This only starts the way there. The world stays as it was while the journey plays, so a
        // test has to wait or press SkipJourney before it can expect an outing.
        panel.dispatch("depart", Dict{{"bag", panel.bag_uid}, {"place", place}, {"vehicle", "walk"}});
    }
    void win() {  // over whoever is there, at the first blows
        if (outing.record["status"] == "combat") panel.game.act("pause", false);
        while (outing.record["status"] == "combat") {
            // Ten ticks may wound him, so his health is filled up again in each round. Enemies are
            // cut down to 1 and never raised: 80 becomes 1, while one that is already at 0 stays
            // dead.
            const Edit battle = game->cycle.exploration().record.edit("battle");
            battle["health"] = 100;
            for (Int enemy = 0; enemy < battle["enemies"].size(); ++enemy)
                battle["enemies"][enemy]["health"] =
                    std::min<Int>(1, battle["enemies"][enemy]["health"].whole());
            // A failed ASSERT leaves win() at once. A refused tick therefore cannot keep the loop
            // running forever, though the calling test still goes on.
            ASSERT_EQ(panel.game.act("tick", 10), "");
        }
    }
    void press(const char* name) { panel.find_below<Button>(name)->press(); }
};

}  // namespace

// Camps lie beside places that he knows, and call from all of them.
TEST_F(InTown, no_camps_pin_covers_another) {
    constexpr Int CAMPS = 6;
    Exploration& town = game->cycle.exploration();
    for (const ExplorationLocations::Place& place : ExplorationLocations::places())
        if (!town.record["known"].contains(place.id)) town.record.edit("known").push(place.id);
    game->state.inventories.edit("shop")["vehicles"]["owned"]["freight_truck"] = 1;
    Vehicles::ensure(game->state);
    FreightTrade::ensure(game->state);  // with the first call
    // ensure() has brought the first camp, so counting starts at 1 and five more calls make six.
    for (Int call = 1; call < CAMPS; ++call) FreightTrade::discover(game->state, 0);

    auto& map = root.add<ExplorationMap>("WholeTown");
    map.place({{}, {1536, 1536}});
    map.setup(game->cycle);
    Int camps = 0;
    for (const MapPin* camp : map.pins()) {
        if (!camp->id.starts_with("freight_")) continue;
        ++camps;
        // Camps are compared with one another too; only the pin itself is left out.
        for (const MapPin* other : map.pins()) {
            if (other == camp) continue;
            constexpr float RIM = 20;
            // Plate and head are measured from their own pin. Adding that pin's position and
            // taking off the camp's turns them into the camp's measure: a head at (10, 30) on a
            // pin at (200, 100) is (30, 40) for a camp at (180, 90).
            const Rect name = other->name_plate();
            const Point head = other->head();
            // Seven points stand for what must stay visible: the middle of the head, its rim above
            // and on both sides, and the middle and two opposite corners of the name plate.
            for (const Point seen : {head, head - Point{0, RIM}, head - Point{RIM, 0}, head + Point{RIM, 0},
                                     name.center(), name.position, name.position + name.size})
                EXPECT_FALSE(camp->covers(other->position() + seen - camp->position()))
                    << camp->id << " over " << other->id;
        }
    }
    // Without this the test would also pass on a map that shows no camps, since the loop above
    // would then compare nothing.
    EXPECT_GE(camps, CAMPS);
}

// The most that comes together on a card still finds room in the smallest window.
TEST_F(InTown, everything_on_a_card_can_be_read_at_once) {
    GameState& state = game->state;
    state.inventories.edit("shop")["vehicles"]["owned"] = Dict{{"bicycle", 1}, {"freight_truck", 1}};
    Vehicles::ensure(state);
    FreightTrade::ensure(state);
    FreightTrade::discover(state, 2);
    // The bicycle is loaded but the truck is the one chosen to leave.
    state.add_item("biscuit", "vehicle_bicycle", Cell(0, 0));
    panel.departure_vehicle = "freight_truck";
    // A list is whole when it has nowhere to scroll, so its farthest offset is 0. The wait comes
    // first, to let the newly opened card be laid out.
    const auto is_whole = [&](const char* list) {
        wait(0.1);
        return panel.find_below<ScrollArea>(list)->farthest().y == 0;
    };
    FreightCards::open_camp(panel, "freight_2");
    // All six lines have to be there together before the size is measured; a card with fewer of
    // them would fit without proving anything.
    for (const char* line : {"FreightBetterVehicle", "FreightRefusal", "FreightFuelAdvice",
                             "FreightExtremeWarning", "FreightUnarmed", "FreightCondition"})
        EXPECT_TRUE(panel.find_below(line)) << line;
    EXPECT_TRUE(is_whole("FreightCardScroll"));

    state.add_item("fuel", "shop", state.first_space("fuel", "shop"), 5);
    // The visit is given the very dictionary that the preview returns, so the fuel has to be in
    // the shop before this call.
    const Dict way = MapMerchants::preview_visit(game->cycle, "fisher", panel.bag_uid, "freight_truck");
    EXPECT_EQ(panel.game.act("merchant_visit", way), "");
    MerchantCards::open(panel, "fisher");
    EXPECT_TRUE(is_whole("MerchantShelfScroll"));
}

TEST_F(InTown, a_way_that_is_broken_off_costs_nothing) {
    // One snapshot serves both comparisons: while he is still on his way, and after the way has
    // been broken off.
    const SaveSnapshot before = game->cycle.snapshot();
    set_out();
    wait(1);
    EXPECT_TRUE(panel.is_playing());
    EXPECT_TRUE(game->cycle.snapshot() == before);
    EXPECT_EQ(game->save_before_leaving(), "");  // nothing keeps the window open
    // Hiding the panel ends the journey before he arrives, so no outing begins and nothing is left
    // playing.
    panel.set_visible(false);
    wait(1);
    EXPECT_FALSE(panel.is_playing());
    EXPECT_FALSE(outing.active());
    EXPECT_TRUE(game->cycle.snapshot() == before);
}

TEST_F(InTown, a_way_or_a_question_counts_only_in_the_world_in_which_it_began) {
    set_out();
    wait(1);
    // Five minutes pass in the world while the journey still plays. Skipping leads to its end,
    // where the departure is refused and he stays at home.
    game->state.minute += 5;
    press("SkipJourney");
    wait(0.5);
    EXPECT_FALSE(outing.active());
    EXPECT_EQ(panel.said(), "行程状态已变化，请重新确认。");

    panel.request("radar", {}, "花 2 小时、20 点体力，探测一个未发现地点？");
    // Strength is part of what the question was about, so one point less makes it stale. It ends
    // at 99: the point taken here is gone, but the 20 for the search were not charged.
    player.stamina -= 1;
    panel.find<ExplorationConfirmation>("OutingQuestion")->accept();
    wait(0.1);
    EXPECT_EQ(panel.said(), "探索状态已变化，请重新查看后确认。");
    EXPECT_EQ(player.stamina, 99);
}

TEST_F(InTown, strength_for_the_way_is_enough) {
    // The limit is tried from both sides: 16 of the needed 17 brings up the prompt, exactly 17
    // lets him go.
    player.stamina = 16;
    bool has_arrived = false;
    panel.play_map_journey({.to = "apartments", .minutes = 50, .stamina = 17}, [&] { has_arrived = true; });
    wait(0.1);
    ASSERT_TRUE(panel.find("TravelBlockedPrompt"));
    // The prompt has to be gone before the second attempt; true says that there was something to
    // step back from.
    EXPECT_TRUE(scene.back());
    player.stamina = 17;
    panel.play_map_journey({.to = "apartments", .minutes = 50, .stamina = 17}, [&] { has_arrived = true; });
    press("SkipJourney");
    wait(0.5);
    EXPECT_TRUE(has_arrived);
}

TEST_F(InTown, a_question_outlives_the_page_on_which_it_was_asked) {
    const Value way = "apartments";
    // The arrangement puts him into the place without a journey, so the test can begin with the
    // search.
    EXPECT_EQ(game->perform([&] {
        return game->cycle.act(game->save_store, arrangement_for({"exploration", "location"}, way));
    }),
              "");
    panel.game.act("search");
    wait(0.1);
    panel.finds.close();
    wait(0.1);
    // Changes the world and redraws the panel between question and answer. If the redraw took the
    // question away, find() would have nothing to accept. Unlike the strength in the radar
    // question above, a coin more does not make it stale.
    auto confirm_after_change = [&] {
        wait(0.1);
        game->state.cash += 1;  // the question isn't about that
        game->refresh();
        wait(0.1);
        panel.find<ExplorationConfirmation>("OutingQuestion")->accept();
        wait(3);
    };
    press("RouteReturn");
    wait(0.1);
    press("ResultHome");
    confirm_after_change();
    panel.step_back();
    wait(0.1);
    press("RouteAdvance");
    confirm_after_change();
    // Stage 2 shows that the accepted answer was carried out and not merely taken without
    // complaint.
    EXPECT_EQ(ExplorationStages::stage(outing), 2);
}

TEST_F(InTown, a_place_is_finished_from_its_last_room) {
    const Value shop = "feed_store";
    game->cycle.exploration().unlock_place("feed_store");
    const auto arrive = arrangement_for({"exploration", "location"}, shop);
    EXPECT_EQ(game->perform([&] { return game->cycle.act(game->save_store, arrive); }), "");
    for (Int room = 1; room <= ExplorationStages::count("feed_store"); ++room) {
        // Hour and strength are set back for each room, so that neither runs out before the last
        // one.
        game->state.minute = 480;
        player.stamina = 100;
        // Arriving already puts him into room 1, so only the later rooms need an advance.
        if (room > 1) EXPECT_EQ(panel.game.act("advance", outing.current_node()), "");
        // Whoever is in the room has to be beaten before the search; in an empty room win() does
        // nothing.
        win();
        EXPECT_EQ(panel.game.act("search"), "") << room;
    }
    wait(0.1);
    panel.finds.close();
    wait(0.1);
    press("FinishExploration");
    wait(0.1);
    panel.find<ExplorationConfirmation>("OutingQuestion")->accept();
    wait(0.1);
    press("SkipJourney");
    wait(0.1);
    // The outing is already over while its result is still on show. ResultHome then leads back to
    // the front of the shop.
    EXPECT_FALSE(outing.active());
    press("ResultHome");
    wait(0.1);
    EXPECT_TRUE(game->front().visible());
}

// The last blow may just be on its way to the disk when he taps.
TEST_F(InTown, what_was_meant_for_a_fight_ends_with_it) {
    // Saves now run in the background, so a request can come while the last tick is still being
    // written.
    Job::always_wait(false);
    const Value enemies = List{"homes", 1, 2};
    const auto meet = arrangement_for({"exploration", "battle"}, enemies);
    EXPECT_EQ(game->perform([&] { return game->cycle.act(game->save_store, meet); }), "");
    wait(0.1);
    panel.game.act("combat_speed", 3);
    panel.game.act("pause", false);
    // With 1 health left the next blow that hits ends the fight, at a tick the test does not know
    // beforehand.
    game->cycle.exploration().record.edit("battle")["health"] = 1;
    for (int tick = 0; tick < 500 && outing.record["status"] == "combat"; ++tick) {
        panel.clock.run("tick", 1);
        // A question is put in each round and taken back, so that one of them meets the very
        // moment in which the fight ends.
        panel.request("retreat", {}, "撤退？");
        // Once he has fallen there is no question to cancel, so the loop must end before it looks
        // for one.
        if (!outing.active()) break;
        panel.find<ExplorationConfirmation>("OutingQuestion")->cancel();
        wait(0.02);
    }
    EXPECT_FALSE(outing.active());
    wait(0.1);
    EXPECT_TRUE(panel.is_playing());  // he falls, and the fight can still be seen
    // Asking about a fight that is over does nothing at all: no question opens, and no message is
    // shown either.
    panel.ask("撤退？", [] {});
    EXPECT_FALSE(panel.steps.is_asking());
    EXPECT_EQ(panel.said(), "");
}

TEST_F(InTown, what_he_does_while_time_is_being_saved_comes_right_after) {
    Job::always_wait(false);
    const auto meet = arrangement_for({"exploration", "battle"}, List{"homes", 1, 2});
    EXPECT_EQ(game->perform([&] { return game->cycle.act(game->save_store, meet); }), "");
    panel.game.act("pause", false);
    panel.refresh();
    const Int before = outing.record["battle"]["ticks"].whole();
    // The first tick starts a save and the second finds it still under way, so it is turned down.
    // That is why the count below rises by one and not by two.
    EXPECT_TRUE(panel.clock.run("tick", 1));
    EXPECT_FALSE(panel.clock.run("tick", 1));
    // Both speeds wait behind the same save, and the later one takes the place of the earlier. The
    // log is just "3": speed 2 is never reported, and the refusal before the number is empty.
    for (Int speed : {2, 3})
        panel.clock.follow({"combat_speed", speed, [this, speed](const std::string& refusal) {
                                log += refusal + std::to_string(speed);
                            }});
    game->background.finish();
    EXPECT_EQ(outing.record["battle"]["ticks"], before + 1);
    EXPECT_EQ(game->state.inventories["shop"]["combat_speed"], 3);
    EXPECT_EQ(log, "3");
}

TEST_F(InTown, what_he_does_waits_for_any_save_and_always_hears_what_came_of_it) {
    // Writes the name with "+" if the step was done, or with ": " and the reason if it was
    // refused, so the log shows both order and outcome.
    const auto step = [this](const char* name) {
        return OutingStep{"combat_speed", 2, [this, name](const std::string& refusal) {
                              log += name + (refusal.empty() ? "+" : ": " + refusal);
                          }};
    };
    const auto nothing = [](DayCycle&) { return ""; };
    // This save belongs to somebody else and not to the clock, yet the step has to wait for it all
    // the same.
    EXPECT_TRUE(game->background.start(nothing, [this](const std::string&) { log += "other "; }));
    panel.clock.follow(step("first"));
    // The first finish() ends the other save. During the wait the step gets its turn and starts
    // its own, which the second finish() brings to an end.
    game->background.finish();
    wait(0.1);
    game->background.finish();
    EXPECT_EQ(log, "other first+");

    log.clear();
    // A copy of the store writes another world, so the game's own store no longer matches the disk
    // and its next save is refused.
    SaveStore elsewhere = game->save_store;
    EXPECT_EQ(elsewhere.write(Dict{{"day", 2}}), "");
    // It still starts: the refusal comes only with the end of the save. The step queued behind it
    // must hear of it too, and the clock stops.
    EXPECT_TRUE(panel.clock.run("combat_speed", 1));
    panel.clock.follow(step("second"));
    game->background.finish();
    EXPECT_TRUE(panel.clock.halted());
    EXPECT_TRUE(log.starts_with("second: ")) << log;
}

TEST_F(InTown, a_fight_that_can_no_longer_be_saved_says_why_it_stands_still) {
    const Value enemies = List{"homes", 1, 2};
    const auto meet = arrangement_for({"exploration", "battle"}, enemies);
    EXPECT_EQ(game->perform([&] { return game->cycle.act(game->save_store, meet); }), "");
    wait(0.1);
    panel.game.act("pause", false);
    SaveStore elsewhere = game->save_store;
    EXPECT_EQ(elsewhere.write(Dict{{"day", 2}}), "");
    // Makes sure that saving really fails by now; otherwise the tick below would prove nothing.
    EXPECT_NE(game->save_now(), "");
    panel.clock.run("tick", 1);
    wait(0.1);
    EXPECT_EQ(panel.said(), "当前不能安全保存，请先处理存档提示。");
    EXPECT_TRUE(panel.find_below<Button>("RetryOuting")->on_screen());
}

// A fight is saved ten times a second. Whenever the phone dies, it goes on.
TEST_F(NewShopOuting, a_fight_survives_being_killed_at_any_moment) {
    set([](Shop& living) {
        Exploration& outing = living.cycle.exploration();
        EXPECT_EQ(outing.depart(DepartureLoadout::select_bag(living.state), "morning", "homes"), "");
        outing.meet(Combat::new_battle_five("homes", 100, 5, 8));
        EXPECT_EQ(outing.battle_action("pause", false), "");
    });
    // The fixed seed gives the same waits in each run, but where in the fight they strike depends
    // on the machine.
    Random chance(7);
    for (int killed = 0; killed < 100 && town().record["status"] == "combat"; ++killed) {
        // The shop was loaded just before, so this is the count that the disk holds.
        const Int ticks = town().record["battle"]["ticks"].whole();
        // The child gets its own copy of the shop in memory and shares only the disk with the
        // parent.
        const pid_t player = fork();
        if (player == 0) {
            while (explore_action(shop->cycle, store, "tick", 1).empty()) {
            }
            // _exit runs no destructors, so the child neither removes the temporary folder that
            // the parent still uses nor goes on with the tests.
            _exit(0);
        }
        usleep(static_cast<useconds_t>(chance.whole(5'000, 60'000)));
        kill(player, SIGKILL);
        // The child has to be gone before the disk is read again. This also clears it away if it
        // had already ended by itself.
        waitpid(player, nullptr, 0);
        restart();
        // The last tick on disk may have ended the fight, so ticks are compared only while it goes
        // on. They may be more than before, but never fewer.
        const bool is_over = town().record["status"] != "combat";
        EXPECT_TRUE(is_over || town().record["battle"]["ticks"].whole() >= ticks);
    }
}
