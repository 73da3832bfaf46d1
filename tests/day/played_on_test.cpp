// Whoever loads a world that the checks have accepted can also play on in it, however it was damaged.
#include <gtest/gtest.h>

#include "base/outside.h"
#include "base/temporary_folder.h"
#include "damage.h"
#include "random_damage.h"
#include "random_player.h"
#include "rich_shop.h"
#include "rules/menu/new_shop.h"
#include "story/arrangements.h"

namespace {

// In the middle of something: who he is, how he came there, which record tells of it, and what he can do.
struct Situation {
    // Shown when a test fails, and looked up by its text in the CASES below: rename it in both
    // places.
    std::string_view name;
    const char* job;
    // Brings a first morning into the situation. Returns the refusal, or nothing when he is there.
    std::string (*begin)(RandomPlayer& he);
    // A path into the saved world, its parts divided by slashes. Three quarters of the damage
    // falls below it.
    const char* record;
    // A table is drawn first and then a step from it, so one that is named twice comes up twice as
    // often: with two AT_A_CAMP and one FREIGHT, two steps in three are those of the camp.
    std::vector<std::span<const RandomSteps::Step>> steps;
};

// The change is tried out on a snapshot, and his own world gets it by the commit, whose refusal is
// returned.
std::string arrange(RandomPlayer& he, const std::vector<std::string>& path, const Value& wanted) {
    const Trial trial = try_out(he.cycle.snapshot(), arrangement_for(path, wanted));
    return he.cycle.commit(trial);
}

// A truck with fuel, and money.
std::string own_truck(RandomPlayer& he) {
    GameState& state = he.state;
    if (std::string no = arrange(he, {"day"}, 3); !no.empty()) return no;
    state.cash = 5000;
    // Replaces the whole record of vehicles, so this has to come before the two ensure calls that
    // work on the state.
    state.inventories.edit("shop")["vehicles"] =
        Dict{{"version", 1}, {"owned", Dict{{"freight_truck", 3}}}, {"selected", "walk"}};
    Vehicles::ensure(state);
    FreightTrade::ensure(state);
    state.add_item("fuel", "shop", state.first_space("fuel", "shop"), 4);
    state.add_item("biscuit", "vehicle_freight_truck", {1, 0}, 5);
    return "";
}

// The preview is the quote that the departure takes, as it would come from the page.
std::string go_by_freight(RandomPlayer& he, Int call) {
    const Dict way = FreightTrade::depart_preview(he.cycle, call, he.bag());
    return he.act("freight_depart", way);
}

std::string drive_to_slaughterhouse(RandomPlayer& he) {
    if (std::string no = own_truck(he); !no.empty()) return no;
    const Dict way = FreightSuppliers::depart_preview(he.cycle, "slaughter", he.bag());
    if (std::string no = he.act("supply_depart", way); !no.empty()) return no;
    // Only the departure above has to succeed. The drive may be paused, so it is set going first,
    // and then runs for 4 * 10 ticks; what these answer is not looked at.
    he.act("freight_drive_pause", Dict{{"paused", false}});
    for (int time = 0; time < 4; ++time) he.act("freight_drive_tick", Dict{{"ticks", 10}});
    return "";
}

std::string meet_animal(RandomPlayer& he) {
    // Set before he gets to the woods, so that the hunt starts from the same seed in each run.
    he.state.inventories.edit("shop")["hunting_seed"] = 2;
    if (std::string no = arrange(he, {"exploration", "location"}, "hunting_woods"); !no.empty()) return no;
    const Int bow = he.state.first_of("hunting_bow");
    if (std::string no = he.act("hunting_select", bow); !no.empty()) return no;
    if (std::string no = he.act("hunting_next", false); !no.empty()) return no;
    // At most 400 steps of 0.5, which is 200 in all. If nothing has turned up by then, the answer
    // is "no animal" and the test doesn't hang.
    for (int time = 0; time < 400 && Hunting::data(he.cycle)["phase"] == "walking"; ++time) {
        const Dict step{{"dt", 0.5}, {"walk", true}};
        if (std::string no = Hunting::apply(he.cycle, "hunting_step", step); !no.empty()) return no;
    }
    return Hunting::is_alive(Hunting::data(he.cycle)) ? "" : "no animal";
}

std::string hit(RandomPlayer& he, bool kills) {
    if (std::string no = meet_animal(he); !no.empty()) return no;
    const Edit trail = he.cycle.exploration().record.edit("hunting")["trail"];
    // Puts him in line with the animal and a set way behind it. With the animal at 100 he stands
    // at 98 for the kill, and at 40 for the wound.
    trail["player_x"] = trail["animal_x"].real();
    trail["s"] = trail["animal_s"].real() - (kills ? 2 : 60);
    // The number is read from the hunt as it is now, after the walk has moved it on.
    const Dict shot{{"hit", true}, {"head", kills}, {"weak", kills}, {"seq", Hunting::data(he.cycle)["seq"]}};
    const std::string no = he.act("hunting_shoot", shot);
    // A kill is searched at once, so that there are finds. After a wound the answer of the shot is
    // returned and the hunt goes on.
    return no.empty() && kills ? he.act("hunting_search") : no;
}

std::string go_fishing(RandomPlayer& he) {
    // The rod and bag are chosen while he is still at home; only then is he put at the water.
    const Int rod = he.state.first_of("fishing_rod_riverwatch");
    if (std::string no = he.act("fishing_choose_rod", Dict{{"rod", rod}, {"bag", he.bag()}}); !no.empty())
        return no;
    return arrange(he, {"exploration", "location"}, "fishing_station");
}

// But for the knife that somebody had left for repair: while it is there, the shop can't close.
std::string own_everything(RandomPlayer& he) {
    RichShop rich;
    // The customer goes as well as the thing left for repair, so that neither is there without the
    // other.
    rich.trading.customers.erase(0);
    for (Int uid : rich.state.uids())
        if (rich.state.item(uid)["state"].has("repair_owner")) rich.state.erase_item(uid);
    return he.cycle.restore(rich.cycle.snapshot());
}

using namespace RandomSteps;
// worlds() keeps its worlds in this order, and the tests use one index for both. A new situation
// needs no other entry, only a begin that ends in a sound world.
const Situation SITUATIONS[] = {
    {"packing freight", "merchant", own_truck, "inventories/shop/freight", {FREIGHT, AT_HOME}},
    {"at a camp",
     "transport_owner",
     [](RandomPlayer& he) { return go_by_freight(he, 1); },
     "inventories/shop/freight",
     {AT_A_CAMP, AT_A_CAMP, FREIGHT}},
    {"in a fight on the road",
     "transport_owner",
     [](RandomPlayer& he) {
         const std::string no = arrange(he, {"inventories", "shop", "freight", "call"}, 2);
         return no.empty() ? go_by_freight(he, 2) : no;
     },
     "inventories/shop/freight",
     {ON_THE_ROAD, ON_THE_ROAD, AT_A_CAMP, FREIGHT}},
    {"driving to a wholesaler",
     "merchant",
     drive_to_slaughterhouse,
     "inventories/shop/freight",
     {ON_THE_ROAD, ON_THE_ROAD, AT_A_CAMP, FREIGHT}},
    {"with a merchant",
     "merchant",
     [](RandomPlayer& he) {
         return arrange(he, {"inventories", "shop", "merchant_visit", "merchant"}, "hardware");
     },
     "inventories/shop",
     {MERCHANTS}},
    {"at the lake", "fisher", go_fishing, "inventories/shop/fishing_profile", {AT_THE_LAKE}},
    {"with a fish that waits",
     "fisher",
     [](RandomPlayer& he) {
         if (std::string no = go_fishing(he); !no.empty()) return no;
         if (std::string no = he.act("fishing_cast"); !no.empty()) return no;
         // The fish of the last cast is laid by as waiting, without the fight that would land it.
         he.state.inventories.edit("shop")["fishing_profile"]["pending"] = Cast::last(he.state).caught;
         // Not "", because both returns of the lambda must have the same type.
         return std::string();
     },
     "inventories/shop/fishing_profile",
     {AT_THE_LAKE, ON_AN_OUTING}},
    {"before an animal", "hunter", meet_animal, "exploration", {IN_THE_WOOD}},
    {"after a wounded animal",
     "hunter",
     [](RandomPlayer& he) { return hit(he, false); },
     "exploration",
     {IN_THE_WOOD}},
    {"with what he has shot",
     "hunter",
     [](RandomPlayer& he) { return hit(he, true); },
     "exploration",
     {IN_THE_WOOD, ON_AN_OUTING}},
    {"in a place",
     "merchant",
     [](RandomPlayer& he) {
         const std::string no = arrange(he, {"exploration", "location"}, "homes");
         return no.empty() ? he.act("search") : no;
     },
     "exploration",
     {ON_AN_OUTING}},
    {"in a fight",
     "merchant",
     [](RandomPlayer& he) { return arrange(he, {"exploration", "battle"}, List{"homes", 4, 8}); },
     "exploration",
     {ON_AN_OUTING}},
    {"at the counter",
     "merchant",
     [](RandomPlayer& he) { return arrange(he, {"phase"}, "open"); },
     "customers",
     {AT_THE_COUNTER}},
    {"with factories", "factory_owner", rest, "inventories/shop/industry", {IN_THE_PARK}},
    {"breeding", "rat_keeper", rest, "items", {AMONG_ANIMALS, AT_HOME}},
    {"with everything there is", "merchant", own_everything, "items", {AMONG_ANIMALS, AT_HOME, AT_WORK}},
    {"with all that he has begun",
     "merchant",
     own_everything,
     "inventories/shop",
     {AT_HOME, AT_WORK, IN_THE_PARK, FREIGHT, AT_THE_COUNTER}},
};

// A sound world in that situation.
Value begin(const Situation& situation, const TemporaryFolder& folder) {
    SCOPED_TRACE(situation.name);
    Random chance(1);
    SaveStore store(folder.path + "begun");
    Shop shop;
    EXPECT_EQ(shop.cycle.restore(*NewShop::first_morning(situation.job, Dict(), 0)), "");
    RandomPlayer he{shop.cycle, store, chance};
    EXPECT_EQ(situation.begin(he), "");
    // The world has to be sound before it is damaged, or a failure later on would say nothing
    // about the damage.
    EXPECT_EQ(shop.cycle.snapshot().error(), "");
    return shop.cycle.snapshot().world();
}

const std::vector<Value>& worlds() {
    // Built at the first call and then shared by the tests. They cost a whole beginning each, so
    // whoever damages one takes a copy.
    static const std::vector<Value> WORLDS = [] {
        const TemporaryFolder folder;
        std::vector<Value> begun;
        for (const Situation& situation : SITUATIONS) begun.push_back(begin(situation, folder));
        return begun;
    }();
    return WORLDS;
}

// Mostly what tells of the situation.
std::string damage_some(Value& world, const Situation& situation, Random& chance) {
    // The untouched copy is where misplaced values come from, while the world itself is being
    // changed.
    const Value before = world;
    // One time in four the damage is anywhere. Otherwise it is under the record, whose name is put
    // before the rest of the path, as in "exploration/battle is gone".
    if (chance.index(4) == 0) return damage(world, before, chance);
    return situation.record + damage(place_in(world, situation.record), before, chance);
}

// After every step the shop can be saved, and in the end there is a next morning.
void play_on(RandomPlayer& he, const Situation& situation) {
    for (Int steps = he.chance.whole(10, 30); steps > 0; --steps) {
        // The answer is dropped: a step may well be refused, but it must not leave a world that
        // can't be saved.
        he.any(he.any(situation.steps))(he);
        ASSERT_EQ(he.cycle.snapshot().error(), "");
    }
    const std::string refusal = RandomSteps::rest(he);
    // The night may be refused only for the reason that the game itself gives for it.
    if (!refusal.empty()) EXPECT_EQ(refusal, he.cycle.night_gate());
}

// Such worlds once loaded, and then nothing could be done in them any more.
TEST(DamagedSaves, of_which_nothing_good_can_come_are_refused) {
    const struct {
        // The path of an entry that is taken out of the sound world of that situation.
        const char *situation, *gone;
    } CASES[] = {
        {"driving to a wholesaler", "inventories/shop/freight/trip/mode"},
        {"in a fight", "exploration/areas/homes:homes_0/generated_day"},
    };
    // Comes before worlds(), as in the test below: whichever of the two runs first builds them,
    // and so they are built under the same drive.
    Outside::drive(1);
    for (const auto& [name, gone] : CASES) {
        const auto situation = std::ranges::find(SITUATIONS, std::string_view(name), &Situation::name);
        // A copy, and the distance from the start of the table is the place of its world.
        Value world = worlds()[static_cast<std::size_t>(situation - SITUATIONS)];
        change(world, gone, {});
        EXPECT_NE(SaveSnapshot(world).error(), "") << gone;
    }
    Outside::stop_driving();
}

// With --gtest_shuffle every run is another one, and --gtest_repeat makes many. Those tell what they do,
// since a mistake ends them at once.
TEST(DamagedSaves, can_be_played_on_from_when_they_load) {
    // How many worlds must load for each situation on average. With 1 and 17 situations the loop
    // ends after 17 that loaded, not necessarily one of each.
    constexpr Int CASES_EACH = 1;
    Outside::drive(1);
    const TemporaryFolder folder;
    // Without shuffling the run is 0, and the cases are the same each time.
    const Int run = GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 0;
    Int loaded = 0;
    // Counts the tries, which go round the situations: number 20 is at place 3. Those that are
    // refused don't count as loaded, so there are usually more tries than worlds played.
    for (Int number = 0; loaded < CASES_EACH * std::ssize(worlds()); ++number) {
        const auto place = static_cast<std::size_t>(number % std::ssize(worlds()));
        const Situation& situation = SITUATIONS[place];
        // Run and number alone give the seed for the damage and for the steps after it, so the two
        // numbers that are told are enough to find a case again.
        Random chance(text_hash(format_text("%d:%d", run, number)));
        Value world = worlds()[place];
        const std::string what = damage_some(world, situation, chance);
        SaveStore store(folder.path + "damaged");
        Shop shop;
        // A refusal is a good answer to damage. What interests here is what the checks let
        // through.
        if (!store.write(world).empty() || !shop.cycle.load_from(store).empty()) continue;

        ++loaded;
        const std::string told = format_text("%d:%d %s: %s", run, number, std::string(situation.name), what);
        if (run > 0) std::fprintf(stderr, "%s\n", told.c_str());
        SCOPED_TRACE(told);
        RandomPlayer he{shop.cycle, store, chance};
        play_on(he, situation);
    }
    Outside::stop_driving();
}

}  // namespace
