// Who of the neighbours comes, drawn by what, and what he wants.
#include "items/shop_floor.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/sign_attraction.h"
#include "rules/trade/trading.h"

namespace {

// Customers are made in two ways here. on_day lets populate fill the counter and leaves the people
// in trading.customers for a closer look, while a test about one certain person calls
// CustomerPersonas::make itself, whether it is his day or not.
struct Neighbours : ShopFloor {
    Trading trading{state};
    Int showcase = add("showcase");

    // Those who come, and in brackets who of them keeps house and for what.
    std::string on_day(Int day) {
        // populate adds to whoever is at the counter already, so a second on_day in the same test
        // would name the people of the earlier day as well.
        trading.customers = List();
        CustomerPersonas::populate(trading, day);
        std::string names;
        for (const Value& customer : trading.customers.list()) {
            names += (names.empty() ? "" : " ") + customer["contact"].text();
            if (customer.has("household_visit"))
                names += "(" + customer["price_rules"]["favorite"].text() + ")";
        }
        return names;
    }
    void show(const std::string& kind, const Dict& properties = {}) { add_into(showcase, kind, properties); }
    static std::string errand_of(const Value& customer) {  // what he says after his hello
        const std::string& said = customer["social"]["last_line"];
        // In a line without a space find gives npos, and npos + 1 wraps to 0, so the whole line
        // comes back.
        return said.substr(said.find(' ') + 1);
    }
};

TEST_F(Neighbours, take_turns_while_nothing_is_on_show) {
    EXPECT_EQ(on_day(1), "tang_ke worker_xu scout_du patrol_cui");
    EXPECT_EQ(on_day(2), "uncle_xu carer_chen(soap) repair_zheng traveler_he");
    EXPECT_EQ(on_day(3), "sister_mei cobbler_wei water_tian watchman_feng repair_zheng(battery)");
    EXPECT_EQ(on_day(9), "seed_aunt worker_xu scout_du patrol_cui mason_qin(towel)");
}

TEST_F(Neighbours, come_for_what_is_on_show_and_ask_for_it) {
    show("boiled_egg");
    show("silver_ring");
    // The first 17 characters are just these two names, 7 + 1 + 9. Whoever follows them is left
    // open.
    EXPECT_EQ(on_day(2).substr(0, 17), "egg_god stall_bai");
    const Value& egg_god = trading.customers[0];
    EXPECT_EQ(egg_god["request"],
              Value(Dict{{"type", "custom"}, {"kind", "boiled_egg"}, {"remaining", 6}, {"premium", 100}}));
    EXPECT_EQ(egg_god["demand"]["food"], 6);
    const Value& stall_bai = trading.customers[1];
    EXPECT_EQ(stall_bai["price_rules"]["favorite"], "silver_ring");
    EXPECT_EQ(stall_bai["demand"]["luxury"], 1);
    EXPECT_GE(stall_bai["budget"].whole(), 270);
}

// One egg lies in the showcase but is locked, the other is free but outside the showcase. Neither
// counts as goods on show, so day 1 brings the same people as with nothing on show.
TEST_F(Neighbours, are_not_drawn_by_what_is_kept_back) {
    show("boiled_egg", Dict{{"locked", true}});
    add("boiled_egg");
    EXPECT_TRUE(SignAttraction::goods(state).empty());
    EXPECT_EQ(on_day(1), "tang_ke worker_xu scout_du patrol_cui");
}

TEST_F(Neighbours, come_once_and_when_they_said_so) {
    trading.relationships.visits = Dict{{"clean_bro", Dict{{"due", 3}}}, {"seed_aunt", Dict{{"due", 4}}}};
    EXPECT_EQ(on_day(3), "sister_mei cobbler_wei water_tian watchman_feng clean_bro repair_zheng(battery)");
    // worker_xu is one of the four whose turn it is on day 1. As he is here already, populate must
    // add three and not a second worker_xu, which would make five.
    trading.customers = List{Dict{{"contact", "worker_xu"}}};
    CustomerPersonas::populate(trading, 1);
    EXPECT_EQ(trading.customers.size(), 4);  // he, and the three others of the day
}

// The battery is only added to the shop, not shown: stock alone changes what she wants, though not
// that she comes.
TEST_F(Neighbours, rather_want_what_the_shop_has) {
    EXPECT_TRUE(on_day(15).ends_with("stall_bai(plastic_bag)"));
    add("battery");
    EXPECT_TRUE(on_day(15).ends_with("stall_bai(battery)"));
}

TEST_F(Neighbours, who_want_a_fish_want_it_whole) {
    show("fresh_fish", Dict{{"species_id", "crucian"}, {"grams", 900}});
    const Dict buyer = CustomerPersonas::make(trading, "stall_bai", 2);
    EXPECT_EQ(buyer["name"], "白姐 · 买鱼客");
    // The demand counts fish and not weight: 900 grams are still 1.
    EXPECT_EQ(buyer["demand"], Value(Dict{{"food", 1}}));
    EXPECT_TRUE(buyer["offers"].empty());
    EXPECT_GE(buyer["budget"].whole(), 300);
    EXPECT_EQ(errand_of(buyer), DialogueCopy::greetings("stall_bai", "fish on show").front());

    // The fish stays in the showcase during both calls, so only the kind of the expected visit can
    // change her name. The visit has to be due on the day passed to make, here 2.
    const auto name_when_expected_for = [&](const char* kind) {
        trading.relationships.visits = Dict{{"stall_bai", Dict{{"kind", kind}, {"due", 2}}}};
        return CustomerPersonas::make(trading, "stall_bai", 2)["name"].text();
    };
    EXPECT_EQ(name_when_expected_for("fresh_fish"), "白姐 · 买鱼客");
    EXPECT_EQ(name_when_expected_for("plastic_bag"), "旧货摊主 · 白姐") << "today she comes for bags";
}

// The answer turns round after eight days: no on day 1 and yes on day 9, yes on day 2 and no on
// day 10. His own turns fall on days 1 and 9, so he asks at the second of them.
TEST_F(Neighbours, ask_every_second_time) {
    const auto asks = [&](Int day) {
        return !CustomerPersonas::make(trading, "worker_xu", day)["request"].empty();
    };
    EXPECT_FALSE(asks(1));
    EXPECT_TRUE(asks(2));
    EXPECT_TRUE(asks(9));
    EXPECT_FALSE(asks(10));
}

// The kind has to match exactly: egg_god adds 100 for a boiled_egg and nothing for an egg. No kind
// at all earns nothing either.
TEST_F(Neighbours, add_something_for_what_they_love) {
    const auto premium = [](const char* contact, const char* kind) {
        return CustomerPersonas::preference_premium(Dict{{"contact", contact}}, kind);
    };
    EXPECT_EQ(premium("egg_god", "boiled_egg"), 100);
    EXPECT_EQ(premium("egg_god", "egg"), 0);
    EXPECT_EQ(premium("tang_ke", "chocolate"), 0);
    EXPECT_EQ(premium("ahe", ""), 0);
}

TEST_F(Neighbours, who_only_sell_want_nothing) {
    show("seed");
    const Dict farmer = CustomerPersonas::make(trading, "farmer_wu", 2);
    EXPECT_EQ(farmer["offers"].size(), 2);
    EXPECT_TRUE(farmer["demand"].empty() && farmer["request"].empty());
    EXPECT_EQ(errand_of(farmer), DialogueCopy::greetings("farmer_wu", "only sells").front());
    EXPECT_EQ(SignAttraction::score(*CustomerPersonas::find("farmer_wu"), List{"seed"}), 0);

    // The modes are named from the shop's side: it may buy from a farmer who only sells, but not
    // sell to him.
    EXPECT_EQ(CustomerTradeRoles::error(farmer, "buy"), "");
    EXPECT_EQ(CustomerTradeRoles::error(farmer, "sell"), DialogueCopy::line("S062", farmer));
    EXPECT_EQ(CustomerTradeRoles::caption(farmer), "只卖");
}

// The suite has a name of its own because GoogleTest lets no suite mix TEST with the TEST_F of a
// fixture. It needs no shop, only the table of profiles.
TEST(Neighbour, fits_the_town) {
    for (const Persona& persona : CustomerPersonas::profiles()) {
        SCOPED_TRACE(persona.id);
        EXPECT_TRUE(Relationships::is_contact(persona.id));
        EXPECT_FALSE(persona.pool.empty());
        EXPECT_EQ(persona.is_special(), !persona.temper.empty());
        for (const List& kinds : {persona.pool, persona.offers}) {
            for (const std::string& kind : kinds.list())
                EXPECT_TRUE(ItemCatalog::get_definition(kind).exists()) << kind;
        }
    }
}

}  // namespace
