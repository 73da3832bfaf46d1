// A hunter who does this and that in the wood. After every step the saved world is the world.
#include <gtest/gtest.h>

#include "base/chance.h"
#include "base/outside.h"
#include "expedition/new_shop_outing.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting.h"
#include "rules/hunting/hunting_trail.h"

namespace {

// Random steps from a fixed seed, taken through the same rules as the player's. Both the chance
// and the hunting seed are constant, so a refusal or a failure comes back at the same step. The
// destructor undoes the drive call, and it runs even when an ASSERT ends the test early.
struct ManyHunts : NewShopOuting {
    Random chance{4};

    ManyHunts() : NewShopOuting("hunter") {
        Outside::drive(3);
        set([](Shop& world) {
            world.state.inventories.edit("shop")["hunting_seed"] = 89;
            const std::string inside = world.state.inner_id(world.state.first_of("bag"));
            // The knife goes before a cell is sought for the pistol, so any room it took can be
            // found.
            world.state.erase_item(world.state.first_of("boning_knife"));
            const Cell cell = world.state.first_space("pistol", inside);
            EXPECT_NE(world.state.add_item("pistol", inside, cell, 1, Dict{{"loaded", 6}}), 0);
        });
        EXPECT_EQ(act("depart", trip(Hunting::PLACE_ID)), "");
    }
    ~ManyHunts() override { Outside::stop_driving(); }

    // The action runs on a copy of the day, and the outcome reaches the shop through commit. The
    // text returned is the refusal, empty when the step was taken.
    std::string attempt(const std::string& action, const Value& argument = {}) {
        Dict told;  // nothing is written: that would take most of the time
        const Trial trial = try_out(shop->cycle.snapshot(), [&](DayCycle& copy) {
            return try_explore_action(copy, action, argument, told);
        });
        return shop->cycle.commit(trial);
    }

    // To the next animal, or up to this one.
    void leap() {
        const Edit day = state().inventories.edit("shop")["hunting_day"];
        const Edit trail = town().record.edit("hunting")["trail"];
        if (!trail.is_dict()) return;
        // With the animal level with the hunter or behind him there is nothing to walk up to, so
        // the distance is set instead: 100 while nothing is used yet, 300 later.
        if (trail["animal_s"].real() <= trail["s"].real()) {
            day["distance"] = day["used"] == 0 ? 100.0 : 300.0;
            return;
        }
        // He ends 2 short of the animal but never before the start: an animal at 30 puts him at
        // 28, one at 1.5 puts him at 0. Taking over its x as well leaves him straight in front of
        // it.
        trail["s"] = std::max(0.0, trail["animal_s"].real() - 2);
        trail["player_x"] = trail["animal_x"].real();
    }

    std::string shoot() {
        const Value& hunt = Hunting::data(shop->cycle);
        // A living animal is hit two times in three. For a dead one no number is drawn, so the
        // later choices depend on the state as well as on the seed.
        const bool hits = Hunting::is_alive(hunt) && chance.index(3) > 0;
        return attempt("hunting_shoot", Dict{{"hit", hits}, {"head", hits}, {"seq", hunt["seq"]}});
    }

    std::string do_something() {
        const Value& hunt = Hunting::data(shop->cycle);
        const Value seq = hunt["seq"];
        // Half the time a paused hunt is resumed at once. Otherwise the step goes on below, so
        // that actions are tried during a pause too.
        if (hunt["time"]["paused"].flag() && chance.index(2) == 0) return attempt("hunting_pause", false);
        const double angle = chance.real(0, 6.28);
        const Point anywhere{static_cast<float>(std::cos(angle)), static_cast<float>(std::sin(angle))};
        // The named cases take 16 of the 24 numbers. The other eight fall to the default, so a
        // third of the draws is walking or waiting.
        switch (chance.index(24)) {
            case 0:
                return attempt("hunting_select", first(chance.index(2) ? "hunting_bow" : "pistol"));
            case 1:
                return attempt("hunting_pause", chance.index(3) == 0);
            case 2:
                return attempt("hunting_next", chance.index(2) == 0);
            case 3:
                return attempt("hunting_reload");
            case 4:
            case 15:
                return attempt("hunting_search");
            case 5:
                return chance.index(2) == 0 ? attempt("hunting_retreat") : shoot();
            case 6:
                return attempt("hunting_dead_eye");
            case 7:
                return attempt("hunting_volley");
            case 8:
                return attempt("hunting_mark_shoot");
            case 9:
                // Marks can be cancelled only when there are some; a shot takes the place of a
                // step that would do nothing.
                return hunt.has("marks") ? attempt("hunting_cancel_marks") : shoot();
            case 10:
            case 11:
                return attempt("hunting_mark",
                               Dict{{"zone", "heart"}, {"offset", Point{0, 1}}, {"seq", seq}});
            case 12:
                return shoot();
            case 13:
                return attempt("collect", chance.index(3));
            case 14:
                return attempt("search_transfer", Dict{{"source", "bag"},
                                                       {"target", "finds"},
                                                       {"uid", first("bandage")},
                                                       {"cell", Cell(chance.index(6), 0)}});
            default:
                Outside::pass_time(chance.real(0, 1));
                // Two times in three he heads straight on, otherwise along a random direction of
                // length 1. The step is always 0.5 long, while the time passed outside varies
                // between 0 and 1.
                return attempt("hunting_step", Dict{{"dt", 0.5},
                                                    {"walk", chance.index(4) > 0},
                                                    {"strength", chance.real()},
                                                    {"direction", chance.index(3) ? Point{0, 1} : anywhere},
                                                    {"visible", chance.index(2) == 0},
                                                    {"blocked", chance.index(4) == 0}});
        }
    }
};

TEST_F(ManyHunts, come_back_from_every_save_the_same) {
    std::map<std::string, int> phases;
    for (int step = 0; step < 500; ++step) {
        // The leap writes straight into the state, so it has to come before the first snapshot.
        // Otherwise a refused action would seem to have changed something.
        if (chance.index(12) == 0) leap();
        const SaveSnapshot before = shop->cycle.snapshot();
        const std::string refusal = do_something();
        const SaveSnapshot now = shop->cycle.snapshot();
        if (!refusal.empty()) ASSERT_TRUE(now == before) << refusal << " changed something";
        ASSERT_EQ(now.error(), "") << "at step " << step;
        Shop copy;
        // A fresh shop is given nothing but the world out of the snapshot. Whatever the rules keep
        // elsewhere would be lost here and show as a difference in the next line.
        ASSERT_EQ(copy.cycle.restore(SaveSnapshot(now.world())), "");
        ASSERT_TRUE(copy.cycle.snapshot().world() == now.world()) << "at step " << step;
        ++phases[Hunting::data(shop->cycle)["phase"]];
    }
    // The random steps must have met each of these phases, or the comparisons above would have
    // proved less than they seem to.
    for (const char* phase : {"walking", "alive", "alert", "dead", "searched", "escaped"})
        EXPECT_GT(phases[phase], 0) << phase;
}

}  // namespace
