/*
 * Builds a shop for each profession and compares it with the profession's data, with the text
 * shown to the player and with the supplies he packed. NewShop::create and create_selected give a
 * state in memory, or nothing if they refuse, while open writes the shop into a store and answers
 * with an error text that is empty on success. The helpers count and first look up items in such a
 * state.
 */
#include "rules/menu/new_shop.h"

#include <functional>
#include <gtest/gtest.h>

#include "base/outside.h"
#include "base/temporary_folder.h"
#include "rules/day/day_cycle.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/opening_supplies.h"
#include "rules/menu/shop_settlement.h"
#include "rules/trade/trading.h"

namespace {

// Adds up quantities and not stacks, so a stack of five counts as five. Without an inventory it
// counts items wherever they are; with one it counts only those lying directly in it, not those in
// containers that stand there.
Int count(const GameState& state, const std::string& kind, const std::string& inventory = "") {
    Int units = 0;
    for (const auto& [uid, item] : state.items().dict()) {
        const bool is_there = inventory.empty() || item["inventory"] == inventory;
        if (item["kind"] == kind && is_there) units += item["quantity"].whole();
    }
    return units;
}

// Takes the first match in the order of the items, whichever inventory it is in, and gives an
// empty Value if there is none.
Value first(const GameState& state, const std::string& kind) {
    for (const auto& [uid, item] : state.items().dict()) {
        if (item["kind"] == kind) return item;
    }
    return {};
}

}  // namespace

TEST(NewShop, holds_all_that_its_profession_promises) {
    for (const Profession& job : OpeningProfiles::professions()) {
        SCOPED_TRACE(job.id);
        const std::optional<GameState> state = NewShop::create(job.id, "supplies");
        ASSERT_TRUE(state);
        EXPECT_EQ(state->cash, job.cash);
        EXPECT_EQ(state->day, 1);
        EXPECT_EQ(state->minute, 420);
        EXPECT_EQ(OpeningProfiles::identity(*state), job.id);
        EXPECT_EQ(state->invariant_errors(), std::vector<std::string>());

        // What every shop gets whatever its profession. Facilities and goods are added to these
        // numbers and don't replace them, so a profession whose goods include water must hold 3
        // more than its goods say.
        std::map<std::string, Int> expected{
            {"crate", 1}, {"bag", 1}, {"workbench", 1}, {"meal", 4}, {"water", 3}};
        for (const std::string& kind : job.facilities.list()) expected[kind] += 1;
        const Dict goods = OpeningProfiles::starter_goods(job);
        for (const auto& [kind, units] : goods.dict()) expected[std::string(kind.text())] += units.whole();
        for (const auto& [kind, units] : expected) EXPECT_EQ(count(*state, kind), units) << kind;

        const Value weapon = first(*state, job.weapon);
        EXPECT_EQ(weapon["state"]["weapon_traits"], (List{Dict{{"id", "durable"}, {"rank", 1}}}));
        // A crowbar starts at 60, any other weapon at 100.
        EXPECT_EQ(weapon["state"]["durability"], job.weapon == "crowbar" ? 60 : 100);
        const Value& plans = state->inventories["shop"]["learned_blueprints"];
        for (const Value& plan : job.plans.list()) EXPECT_TRUE(plans.contains(plan)) << plan.text();
        EXPECT_TRUE(plans.contains("padded_coat"));
        // The tutorial is tied to the animals' home by its uid: the coop for a keeper of chickens,
        // a cage for everybody else.
        EXPECT_EQ(state->inventories["shop"]["tutorial"]["owner"],
                  first(*state, job.animal == "chicken" ? "coop" : "cage")["uid"].whole());
    }
}

// What the player reads before he opens it is what he finds.
TEST(NewShop, holds_what_is_said_of_it) {
    for (const Profession& job : OpeningProfiles::professions()) {
        SCOPED_TRACE(job.id);
        const std::optional<GameState> state = NewShop::create(job.id, "supplies");
        std::map<std::string, Int> said;
        for (const StartingThing& thing : OpeningProfiles::starting_things(job)) {
            const std::size_t times = thing.text.find("×");
            // Entries without a kind have nothing to count, and animals are described in words,
            // such as the two hens checked below, with no × to read a number after.
            if (thing.kind.empty() || thing.kind == job.animal) continue;
            // The sign takes more than one byte in UTF-8, so its whole size is skipped. stoi stops
            // at the first character that is no digit, and several entries of one kind add up.
            said[thing.kind] += std::stoi(thing.text.substr(times + std::string("×").size()));
            const auto tells = [&](const char* where) { return thing.text.find(where) != std::string::npos; };
            // What is said to be in the backpack must not lie loose in the shop.
            if (tells("背包内")) EXPECT_EQ(count(*state, thing.kind, "shop"), 0) << thing.text;
            // The text promises one or two pieces in the bicycle's basket. Without such words the
            // basket must hold none of that kind, so a piece put there unannounced is found too.
            const Int in_basket = tells("车篮内1份") ? 1 : tells("车篮内2份") ? 2 : 0;
            EXPECT_EQ(count(*state, thing.kind, "vehicle_bicycle"), in_basket) << thing.text;
            // The mark of durability has to stand at the weapon and at nothing else.
            EXPECT_EQ(tells("耐用Ⅰ"), thing.kind == job.weapon);
        }
        for (const auto& [kind, units] : said) EXPECT_EQ(count(*state, kind), units) << kind;
    }
    const auto things = [](const char* job) {
        return OpeningProfiles::starting_things(*OpeningProfiles::find_profession(job));
    };
    EXPECT_EQ(things("mechanic").size(), 18u);
    EXPECT_EQ(things("fisher").size(), 8u);
    EXPECT_EQ(things("chicken_keeper")[1].text, "两只成年母鸡，食槽已补充");
    EXPECT_EQ(OpeningProfiles::professions().back().id, "hunter");
}

TEST(NewShop, gives_each_career_its_own_beginning) {
    const auto guard = NewShop::create("guard", "supplies"), hunter = NewShop::create("hunter", "supplies");
    // Zero means only that none lies directly in the shop, since count doesn't look into
    // containers here.
    for (const char* kind : {"pistol", "knife", "ammo", "medkit"}) EXPECT_EQ(count(*guard, kind, "shop"), 0);
    for (const char* kind : {"hunting_bow", "arrow", "boning_knife", "bandage"})
        EXPECT_EQ(count(*hunter, kind, "shop"), 0) << kind;

    const auto fisher = NewShop::create("fisher", "supplies");
    const Value rod = first(*fisher, "fishing_rod_riverwatch"), fish = first(*fisher, "fresh_fish");
    const Value& profile = fisher->inventories["shop"]["fishing_profile"];
    // The rod is a container itself: the bait lies in its inner inventory, as the fish lies in
    // that of the aquarium.
    EXPECT_EQ(count(*fisher, "fishing_bait", rod["inner"]), 10);
    EXPECT_EQ(profile["equipped_rod_uid"], rod["uid"]);
    EXPECT_EQ(profile["next_id"], 2);
    EXPECT_EQ(fish["inventory"], first(*fisher, "aquarium")["inner"]);
    EXPECT_EQ(fish["state"]["fish_mass_g"], 100);

    const auto carrier = NewShop::create("transport_owner", "supplies");
    for (const char* kind : {"biscuit", "bandage"})
        EXPECT_EQ(count(*carrier, kind, "vehicle_bicycle"), 2) << kind;

    for (const char* id : {"rat_keeper", "chicken_keeper"}) {
        SCOPED_TRACE(id);
        const auto keeper = NewShop::create(id, "supplies");
        const Profession& job = *OpeningProfiles::find_profession(id);
        // The animals' home has to be the first of the profession's facilities, or the feed and
        // the animals are looked for in the wrong place.
        const Value home = first(*keeper, job.facilities[0]);
        EXPECT_EQ(home["state"]["feed_kcal"], 2000);
        EXPECT_EQ(home["state"]["drink_ml"], 1000);
        List sexes;
        for (const Value& animal : keeper->contents(home["inner"])) {
            EXPECT_EQ(animal["kind"], job.animal);
            EXPECT_EQ(animal["state"]["traits"].size(), 2);
            sexes.push(animal["state"]["sex"]);
        }
        // Lists compare in order, so the animals must come out of their home in the order in which
        // the profession names their sexes.
        EXPECT_EQ(sexes, job.sexes);
    }
}

TEST(NewShop, knows_the_luggage_of_earlier_shops) {
    // Only for bags that are known, as the optional is dereferenced unchecked. The last two checks
    // show that an unknown bag or profession gives no shop at all.
    const auto with = [](const char* bag) { return *NewShop::create("merchant", bag); };
    EXPECT_EQ(with("cash").cash, 1630);
    EXPECT_EQ(count(with("food"), "meal"), 6);
    EXPECT_EQ(count(with("smoke"), "cigarette_single"), 5);
    EXPECT_FALSE(NewShop::create("merchant", "purse"));
    EXPECT_FALSE(NewShop::create("king", "supplies"));
}

// As much as can be packed, and all of it where it belongs.
TEST(NewShop, packs_what_was_chosen) {
    // The base of 8 points and the bonus of 30 make 38. Cash takes 2 points a unit and water 1, so
    // 8 and 18 are spent on them, and 12 are left for the sign and the cat.
    const Dict selection{{"cash", 4}, {"water", 18}, {"sign", 1}, {"cat", 1}};
    for (const Profession& job : OpeningProfiles::professions()) {
        SCOPED_TRACE(job.id);
        const auto plain = NewShop::create(job.id, "supplies");
        const auto packed = NewShop::create_selected(job.id, selection, 30);
        ASSERT_TRUE(packed);
        // A unit of cash is worth 30, so four make 120, and a unit of water is two pieces, so 18
        // make 36.
        EXPECT_EQ(packed->cash, job.cash + 120);
        EXPECT_EQ(count(*packed, "water"), count(*plain, "water") + 36);
        EXPECT_EQ(count(*packed, "water", "shop"), count(*plain, "water", "shop")) << "the rest is in crates";
        EXPECT_EQ(count(*packed, "buy_sign", "shop"), 1);
        EXPECT_TRUE(OpeningSupplies::enabled(*packed, "cat"));
        EXPECT_FALSE(OpeningSupplies::enabled(*packed, "letter"));
        EXPECT_EQ(packed->inventories["shop"]["opening"]["supply_bonus"], 30);
    }
    const auto without_points = NewShop::create_selected("merchant", Dict{{"water", 8}});
    // Here the water lies directly in the shop: 8 units are 16 pieces, 3 belong to every shop, and
    // 5 are the merchant's own.
    EXPECT_EQ(count(*without_points, "water", "shop"), 5 + 3 + 16);
}

TEST(NewShop, opens_with_a_save_that_loads) {
    const TemporaryFolder folder;
    for (const Profession& job : OpeningProfiles::professions()) {
        SCOPED_TRACE(job.id);
        SaveStore store(folder.path + "opening_" + job.id);
        ASSERT_EQ(NewShop::open(store, job.id, Dict{{"cash", 1}}), "");
        Shop shop;
        ASSERT_EQ(shop.cycle.load_from(store), "");
        const Value& opening = shop.state.inventories["shop"]["opening"];
        EXPECT_EQ(opening["settlement_cash"], job.cash + 30);
        // The total is noted at the opening and counted again after loading, so nothing may be
        // added or lost between the note and the save.
        EXPECT_EQ(opening["settlement_items"], ShopSettlement::item_total(shop.state));
        EXPECT_GT(opening["settlement_items"].whole(), 100);
        EXPECT_EQ(shop.trading.relationships.score(job.contact), job.friendship);
        const Value& first = shop.trading.customer();
        const bool friend_is_fishing = job.contact == "fisher_han";  // then somebody else comes first
        EXPECT_EQ(first["contact"].text(), friend_is_fishing ? "ahe" : job.contact);
        EXPECT_EQ(first["social"]["temper"], "easy");
        // The files have to go before the second attempt, or the store would still offer this shop
        // and the check for an empty store would fail.
        store.delete_shop();

        // Five units of cash cost 10 points and there are only 8, so no shop can be made.
        EXPECT_EQ(NewShop::open(store, job.id, Dict{{"cash", 5}}), "起步物资暂时放不下，请返回重试。");
        EXPECT_TRUE(store.candidates().empty()) << "a shop that can't be opened leaves nothing behind";
    }
}

TEST(NewShop, takes_the_files_of_no_other) {
    const TemporaryFolder folder;
    Outside::drive(1);  // all at the same moment
    for (Int shops = 0; shops < 3; ++shops) {
        SaveStore store(NewShop::unused_prefix());
        EXPECT_FALSE(store.exists());
        // Writing takes the prefix. Without it the next round could be given the same one again,
        // and the check above would prove nothing.
        store.write(Dict());
    }
    // The drive belongs to Outside and not to this test, so it has to be ended here.
    Outside::stop_driving();
}
