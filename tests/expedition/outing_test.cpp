// Going out, step by step, with a restart after each of them.
#include "base/chance.h"
#include "new_shop_outing.h"
#include "rules/combat/combat.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/trips/vehicles.h"

namespace {

// Follows the costs as well. The search takes 30 minutes and 10 strength, from 450 to 480 and from
// 90 to 80; going on takes 60 and 20, to 540 and 60.
TEST_F(NewShopOuting, leads_to_finds_a_fight_and_home) {
    hold("small_knife");
    ASSERT_EQ(act("depart", trip("homes", true)), "");
    EXPECT_EQ(outing()["insurance"]["premium"], 19);
    EXPECT_EQ(state().minute, 450);
    EXPECT_EQ(player().stamina, 90);
    EXPECT_EQ(outing()["status"], "route");

    search_all();
    EXPECT_EQ(state().minute, 480);
    EXPECT_EQ(player().stamina, 80);
    for (const char* kind : {"pistol", "ammo", "medkit"}) EXPECT_TRUE(found().contains(kind)) << kind;
    ASSERT_EQ(act("collect_all"), "");
    EXPECT_EQ(act("collect_all"), "物资已取完。");
    // A copy, because the following steps load the shop again. It is compared at the end, after a
    // defeat and a second departure.
    const Value first_room = outing()["journeys"]["homes"]["rooms"]["1"];

    ASSERT_EQ(go_on(), "");
    EXPECT_EQ(state().minute, 540);
    EXPECT_EQ(player().stamina, 60);
    ASSERT_EQ(outing()["status"], "combat");

    lose();
    EXPECT_EQ(outing()["result"]["outcome"], "defeated");
    EXPECT_EQ(player().health, 30);
    // The insurance brings the knife back into his hands, but what he had gathered in the bag is
    // lost.
    EXPECT_EQ(state().item(first("small_knife"))["inventory"], "hands");
    EXPECT_TRUE(state().contents(bag()).empty());

    // Setting out again leads him to the room in which he fell. The enemies are still there, and
    // the first room is as he left it.
    ASSERT_EQ(act("depart", trip("homes")), "");
    EXPECT_EQ(ExplorationStages::stage(town()), 2);
    EXPECT_EQ(outing()["status"], "combat");
    EXPECT_EQ(outing()["journeys"]["homes"]["rooms"]["1"], first_room);
}

TEST_F(NewShopOuting, gives_back_what_was_insured_and_left_behind) {
    hold("small_knife");
    const Int knife = first("small_knife");
    ASSERT_EQ(act("depart", trip("homes", true)), "");
    ASSERT_EQ(act("field_weapon", knife), "");  // into the bag
    // The knife goes from his hand into the bag and from there to the ground, so he no longer
    // carries it when he is beaten.
    const Dict drag{{"source", "bag"}, {"target", "finds"}, {"uid", knife}, {"cell", Cell()}};
    ASSERT_EQ(act("search_transfer", drag), "");
    ASSERT_EQ(go_on(), "");
    // Going on has moved what lay before him into the record of the room he left.
    EXPECT_EQ(outing()["journeys"]["homes"]["rooms"]["1"]["ground"].size(), 1);
    lose();
    // The insurance gives back the same knife, by its number. It must then vanish from the ground
    // of room 1, or he could pick up a second one there.
    EXPECT_EQ(state().item(knife)["inventory"], "hands");
    EXPECT_TRUE(outing()["journeys"]["homes"]["rooms"]["1"]["ground"].empty()) << "there is only one";
}

// He has made room with it.
TEST_F(NewShopOuting, takes_up_last_what_he_put_down_himself) {
    ASSERT_EQ(act("depart", trip("homes")), "");
    Int rope = 0;
    set([&](Shop& shop) {
        const std::string inside = shop.state.inner_id(shop.state.first_of("bag"));
        const auto put = [&] {
            // add_item() answers 0 when there is no room left, which ends the loop below. rope
            // then holds the last one that went in.
            return shop.state.add_item("rope", inside, shop.state.first_space("rope", inside));
        };
        while (const Int uid = put()) rope = uid;
        const Value find{Dict{{"kind", "medkit"}, {"quantity", 1}, {"state", Dict()}, {"tutorial", false}}};
        // The same find with quantity 0 is one that he has already taken; its entry stays in the
        // list.
        Dict taken = find;
        taken.set("quantity", 0);
        shop.cycle.exploration().record.set("pending", List{taken, find});
    });
    // One rope leaves a full bag, so the room gained is just that of this rope.
    ASSERT_EQ(
        act("search_transfer", Dict{{"source", "bag"}, {"target", "finds"}, {"uid", rope}, {"cell", Cell()}}),
        "");
    // The rope now stands first. Taken in the order of the list, it would go straight back into
    // the space he made for the medkit.
    ASSERT_EQ(outing()["pending"][0]["kind"], "rope");
    ASSERT_EQ(act("collect_all"), "");
    // The rope is still on the ground, although it could have been lifted again.
    EXPECT_EQ(outing()["pending"][0]["quantity"], 1);
    EXPECT_EQ(outing()["pending"][1]["quantity"], 0);
}

// Whoever has no strength left flees at once. What fails then doesn't go on behind his back.
TEST_F(NewShopOuting, a_failed_retreat_is_over) {
    ASSERT_EQ(act("depart", trip("homes")), "");
    set([](Shop& shop) { shop.cycle.survival().stamina = 20; });
    // Going on costs 20, which is all he has. At 0 the flight starts without his asking, and 30 of
    // it lie ahead.
    ASSERT_EQ(go_on(), "");
    ASSERT_EQ(player().stamina, 0);
    EXPECT_EQ(outing()["battle"]["retreat"], 30);
    set([](Shop& shop) {  // the next would succeed
        shop.cycle.exploration().record.edit("battle")["retreat_attempts"] = 2;
    });
    ASSERT_EQ(act("retreat"), "");
    // With two attempts behind him a second try would have succeeded and taken him out of the
    // fight. That the failure is still recorded, with 0 left of the flight, shows that none was
    // begun.
    ASSERT_TRUE(outing()["battle"]["retreat_failed"].flag());
    EXPECT_EQ(outing()["battle"]["retreat"], 0);
}

// He gives it only once, so nobody can take it away.
TEST_F(NewShopOuting, costs_nobody_the_fishermans_own_rod) {
    Int rod = 0, bait = 0;
    set([&](Shop& shop) {
        const std::string inside = shop.state.inner_id(shop.state.first_of("bag"));
        // The story properties are what sets this rod apart. The bait is put into the rod's own
        // space and not into the bag.
        rod = shop.state.add_item("fishing_rod_salvage", inside,
                                  shop.state.first_space("fishing_rod_salvage", inside), 1,
                                  StoryItemRules::properties());
        bait = shop.state.add_item("fishing_bait", shop.state.inner_id(rod), {0, 0}, 5);
    });
    // 0 would mean that the rod had found no room in the bag, and the rest would then check
    // nothing.
    ASSERT_GT(rod, 0);
    ASSERT_EQ(act("depart", trip("homes")), "");
    ASSERT_EQ(go_on(), "");
    // The outing is not insured, so the rod cannot owe its return to that.
    lose();
    // One thing is left in the bag, the rod. The bait comes through as well, because it lies
    // inside the rod.
    EXPECT_EQ(state().contents(bag()).size(), 1);
    EXPECT_EQ(state().item(rod)["inventory"], bag());
    EXPECT_TRUE(state().has_item(bait));
}

TEST_F(NewShopOuting, leaves_a_winner_as_wounded_as_he_was) {
    hold("small_knife");
    ASSERT_EQ(act("depart", trip("homes")), "");
    ASSERT_EQ(go_on(), "");
    win(40);
    // Read after the fight, as the enemies may have brought him below the 40 that win() gave him.
    const Int health = player().health;
    ASSERT_EQ(outing()["status"], "route");
    EXPECT_LE(health, 40);
    ASSERT_EQ(act("abandon_loot"), "");
    ASSERT_EQ(go_on(), "");
    // Neither the end of the fight nor the way into the next room heals him.
    EXPECT_EQ(town().player_health(), health);
}

TEST_F(NewShopOuting, goes_from_place_to_place_on_what_the_truck_carries) {
    // Leaves exactly this much fuel in the truck, whatever lay there before, and sees to at least
    // two units more in all. With 3 in the truck the shop owns 5 or more.
    const auto drive_with = [&](Int fuel) {
        set([&](Shop& shop) {
            shop.state.inventories.edit("shop")["vehicles"]["owned"]["freight_truck"] = 1;
            Vehicles::ensure(shop.state);
            const std::string cargo = Vehicles::cargo_id("freight_truck");
            for (const Value& left : shop.state.contents(cargo)) shop.state.erase_item(left["uid"].whole());
            for (Int unit = 0; unit < fuel; ++unit)
                shop.state.add_item("fuel", cargo, shop.state.first_space("fuel", cargo));
            while (shop.state.units_of("fuel") < fuel + 2)
                shop.state.add_item("fuel", "shop", shop.state.first_space("fuel", "shop"));
        });
    };
    drive_with(3);
    ASSERT_EQ(act("depart", trip("homes", false, "freight_truck")), "");
    EXPECT_EQ(state().minute, 430);
    // Three units are left after the first drive, and the second uses them up, so it depends on
    // what is aboard.
    EXPECT_EQ(state().units_of("fuel"), 3);
    EXPECT_EQ(act("depart", trip("homes", false, "freight_truck")), "已经在这个地点。");
    set([](Shop& shop) { shop.cycle.exploration().record.set("what_a_later_game_adds", 1); });
    // Copied, since the next departure loads the shop again and outing() then shows the new
    // record.
    const Value there = outing();
    ASSERT_EQ(act("depart", trip("apartments", false, "freight_truck")), "");
    // Driving on continues the same outing. Its record is changed and not built anew, so a field
    // unknown to the rules survives, and so does start_uid.
    EXPECT_EQ(outing()["what_a_later_game_adds"], 1);
    EXPECT_EQ(state().minute, 445);
    EXPECT_EQ(state().units_of("fuel"), 0);
    EXPECT_EQ(outing()["start_uid"], there["start_uid"]);
}

// It is done when nothing is left in any of its rooms, and nobody either.
TEST_F(NewShopOuting, comes_to_the_end_of_a_place) {
    // Four rooms cost more than one day and one man's strength, so both are renewed in each room,
    // before the fight.
    const auto rest = [](Shop& shop) {
        shop.cycle.survival().stamina = Survival::MOST_STAMINA;
        shop.state.minute = GameState::MORNING;
    };
    set([](Shop& shop) { shop.cycle.exploration().unlock_place("feed_store"); });
    hold("small_knife");
    ASSERT_EQ(act("depart", trip("feed_store")), "");
    for (Int room = 1; room <= 4; ++room) {
        if (room > 1) ASSERT_EQ(go_on(), "");
        set(rest);
        win();
        // Tried after the fight and before the search: beating whoever was there is not enough to
        // finish.
        EXPECT_NE(act("finish_place", true), "") << "nobody has searched room " << room;
        search_all();
    }
    EXPECT_EQ(go_on(), "前方已无可探索区域，请搜完并处理物资后回家。");
    // The world in front of the last finds, kept so that two endings can be tried from the same
    // spot.
    const Value outside = shop->cycle.snapshot().world();
    ASSERT_EQ(act("return"), "");
    EXPECT_FALSE(outing()["journeys"]["feed_store"]["completed"].flag()) << "its finds still lie there";

    // Putting the kept world back on the disk and loading it undoes the return.
    ASSERT_EQ(store.write(outside), "");
    restart();
    // With true the place is finished although its finds were never picked up; simply going home
    // had left it open.
    ASSERT_EQ(act("finish_place", true), "");
    EXPECT_TRUE(outing()["journeys"]["feed_store"]["completed"].flag());
    EXPECT_EQ(town().departure_search_status("feed_store")["text"], "该地点已探索完成。");
    // A finished place is no longer among those he can set out for, so it is refused as if it did
    // not exist.
    EXPECT_EQ(act("depart", trip("feed_store")), "找不到这个地点。");
}

// Nobody sets out for it any more, but shops from before places had rooms may have been saved there.
TEST_F(NewShopOuting, leads_along_the_old_street_and_on_to_a_place) {
    // The bag's number alone, without a place, leads onto the street. From there a second
    // departure with a place takes him on.
    ASSERT_EQ(act("depart", first("bag")), "");
    ASSERT_EQ(act("depart", trip("apartments")), "");
    ASSERT_EQ(act("return"), "");

    ASSERT_EQ(act("depart", first("bag")), "");
    set([](Shop& shop) { shop.cycle.exploration().record.erase("encounters"); });  // the first knew none
    ASSERT_EQ(act("advance", "homes"), "");
    // Copied before the loop, because each search loads the shop again and the list would
    // otherwise change underneath it.
    const List points = town().search_points();
    for (const Value& point : points.list()) EXPECT_EQ(act("search_point", point["id"]), "");
    EXPECT_TRUE(found().contains("pistol"));
    ASSERT_EQ(act("advance", "alley"), "");
    // The alley has its fight even though the record held no encounters when he set off along the
    // street.
    EXPECT_EQ(outing()["status"], "combat");
}

// The first saves kept neither a fight nor what had been found.
TEST_F(NewShopOuting, goes_on_where_the_first_saves_left_it) {
    const Value today = shop->cycle.snapshot().world(), bag_uid = first("bag");
    // Builds an old save from today's world: the schema is lowered and the whole exploration
    // replaced by the few fields listed, so whatever else the rules need has to be filled in while
    // it is restored.
    const auto open = [&](Int schema, const char* status, const List& path, const Dict& battle = {}) {
        Value old = today;
        old.set("schema", schema);
        old.set("exploration",
                Dict{{"status", status}, {"day", 1}, {"bag", bag_uid}, {"path", path}, {"cleared", List()}});
        // Left out when none is given. A save in the middle of combat without a battle is one of
        // the cases.
        if (!battle.empty()) old.edit("exploration")["battle"] = battle;
        shop.emplace();
        // Restored from memory and not from the disk. The snapshot afterwards must be one that can
        // be saved again.
        ASSERT_EQ(shop->cycle.restore(SaveSnapshot(old)), "");
        EXPECT_EQ(shop->cycle.snapshot().error(), "");
    };
    const List to_alley{"street", "homes", "alley"};
    open(9, "route", {"street", "homes"});
    // The path is all there is to go by: homes lies on it, and counts with a progress of 5.
    EXPECT_EQ(town().progress_of("homes"), 5);
    open(9, "combat", to_alley);
    // The fight is made anew for the last node of the path.
    EXPECT_EQ(outing()["battle"]["node"], "alley");

    // The battle is already lost while the outing still says combat. Opening such a save has to
    // settle the defeat, with the same 30 health that a lost fight leaves in the first test.
    Dict lost = Combat::new_battle("alley");
    lost.set("status", "lost");
    lost.set("health", 0);
    lost.erase("retreat");
    open(10, "combat", to_alley, lost);
    EXPECT_EQ(outing()["result"]["outcome"], "defeated");
    EXPECT_EQ(player().health, 30);
}

// Whatever he does out there, in whatever order: what the disk has is the world, and nothing ever refuses it.
TEST_F(NewShopOuting, can_be_saved_at_any_step) {
    // A fixed seed, so the same 250 steps come in each run and a failure can be repeated by its
    // step number.
    Random chance(7);
    // The size is raised to 1 for an empty list, since an index among 0 entries cannot be drawn.
    // It then asks for entry 0 of the empty list, and the game has to cope with the result.
    const auto some = [&](const List& list) { return list[chance.index(std::max<Int>(1, list.size()))]; };
    Int fights = 0, finds = 0;
    for (int step = 0; step < 250; ++step) {
        // He never tires, and his days are long.
        if (player().stamina < 50 || (!town().active() && state().minute > GameState::MORNING))
            set([](Shop& shop) {
                shop.cycle.survival().stamina = Survival::MOST_STAMINA;
                if (!shop.cycle.exploration().active()) shop.state.minute = GameState::MORNING;
            });
        std::string refusal;
        if (!town().active()) {
            const std::vector<std::string> places = town().known_places();
            const std::string place = places[static_cast<std::size_t>(chance.index(std::ssize(places)))];
            // Insured only while he has more than 60 in cash, so both kinds of outing occur if his
            // money goes up and down.
            refusal = act("depart", trip(place, state().cash > 60));
        } else if (outing()["status"] == "combat") {
            ++fights;
            refusal = act("pause", false);
            // One time in three he tries to flee; otherwise between 1 and 100 ticks pass, so saves
            // fall at uneven points of the fight.
            refusal = chance.index(3) == 0 ? act("retreat") : act("tick", chance.whole(1, 100));
        } else {
            finds = std::max(finds, outing()["pending"].size());
            const std::vector<Value> carried = state().contents(bag());
            // With an empty bag the number is 0, which add_item() gives when it places nothing, so
            // it stands for no item.
            const Value uid =
                carried.empty() ? Value(0)
                                : carried[static_cast<std::size_t>(chance.index(std::ssize(carried)))]["uid"];
            const Int find = chance.index(std::max<Int>(1, outing()["pending"].size()));
            // Drawn without looking at what lies there. Many moves will not fit, and being refused
            // is a proper outcome.
            const Cell cell(chance.index(4), chance.index(5));
            const Dict down{{"source", "bag"}, {"target", "finds"}, {"uid", uid}, {"cell", cell}};
            const Dict up{{"source", "finds"}, {"target", "bag"}, {"index", find}, {"cell", cell}};
            // Twelve actions have one number each. 12 and 13 both fall to the default, so
            // searching a point is twice as likely as any of them.
            switch (chance.index(14)) {
                case 0:
                    refusal = act("return");
                    break;
                case 1:
                    refusal = go_on();
                    break;
                case 2:
                    refusal = act("revisit_area", chance.whole(1, 4));
                    break;
                case 3:
                    refusal = act("collect", find);
                    break;
                case 4:
                    refusal = act("rotate_find", find);
                    break;
                case 5:
                    refusal = act("rotate_carried", uid);
                    break;
                case 6:
                    refusal = act("search_transfer", down);
                    break;
                case 7:
                    refusal = act("search_transfer", up);
                    break;
                case 8:
                    refusal = act("discard_loot", uid);
                    break;
                case 9:
                    refusal = act("organize_bag");
                    break;
                case 10:
                    refusal = act("collect_all");
                    break;
                case 11:
                    refusal = act("abandon_loot");
                    break;
                default:
                    refusal = act("search_point", some(town().search_points())["id"]);
            }
        }
        // He may be refused for many reasons, but none may speak of the save. act() has already
        // compared the world with the disk in each step.
        EXPECT_EQ(refusal.find("存档"), std::string::npos) << step << ": " << refusal;
    }
    // Shows that the walk really came to fights and to piles of finds; if he had been turned away
    // at each door, the loop would have proved little.
    EXPECT_GT(fights, 5);
    EXPECT_GT(finds, 5);
}

}  // namespace
