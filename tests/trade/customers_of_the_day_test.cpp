// Who comes to a shop, day after day, and what the counter does to them until they stand there.
#include "base/text.h"
#include "day/first_day.h"
#include "rules/business/world_events.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapon_roster.h"
#include "rules/trade/trading.h"

namespace {

struct Customers : FirstDay {
    Trading& trading = shop.trading;
    GameState& state = shop.state;

    void go_to(Int day) {
        state.day = day;
        trading.start_day(day);
    }
    const Value& customer(const std::string& key, const std::string& value) const {
        const auto& all = trading.customers.list();
        const auto found = std::ranges::find_if(all, [&](const Value& each) { return each[key] == value; });
        return found == all.end() ? all.front() : *found;
    }
};

TEST_F(Customers, are_made_once_a_day) {
    int told = 0;
    const Listening listening = trading.changed.listen([&] { ++told; });
    const List first_day = trading.customers;
    trading.start_day(1);
    EXPECT_EQ(told, 0);
    EXPECT_EQ(trading.customers, first_day);
    const char* regulars[] = {"ahe", "laozhou", "linlan", "merchant", "laozhou"};
    for (Int place = 0; place < 5; ++place) EXPECT_EQ(trading.customers[place]["contact"], regulars[place]);

    go_to(2);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(trading.generated_day, 2);
    EXPECT_EQ(trading.customers[0]["id"], "2_0");
}

// Asking for a price builds a desk on the living shop.
TEST_F(Customers, are_not_made_by_looking_at_the_shop) {
    const SaveSnapshot before = cycle.snapshot();
    const Trading valuer(state);
    EXPECT_TRUE(valuer.customers.empty());
    EXPECT_EQ(valuer.sell_price(state.item(first("meal"))), 125);
    EXPECT_EQ(cycle.snapshot(), before);
}

// The same on every day of two months: what is settled stays settled, and it is little enough to look at.
TEST_F(Customers, bring_a_handful_of_goods_at_fair_prices) {
    for (Int day = 1; day <= 60; ++day) {
        SCOPED_TRACE(day);
        if (day > 1) go_to(day);
        trading.fund_new_customers();  // whoever came last, with a story
        const List settled = trading.customers;
        trading.limit_offers();
        trading.fund_new_customers();
        trading.add_intelligence_offers();
        EXPECT_EQ(trading.customers, settled);
        for (const Value& customer : trading.customers.list()) {
            SCOPED_TRACE(customer["id"].text());
            Int units = 0;
            EXPECT_LE(customer["offers"].size(), 4);
            EXPECT_GT(customer["budget"].whole(), 0);
            for (const Value& offer : customer["offers"].list()) {
                units += offer["quantity"].whole();
                EXPECT_GE(offer["price"].whole(), 1);
                EXPECT_GE(offer["base_price"].whole(), 1);
                EXPECT_TRUE(ItemCatalog::get_definition(offer["kind"]).exists());
            }
            EXPECT_LE(units, 6);
        }
        const auto is_featured = [&](const Value& offer) {
            return offer["kind"] == WeaponRoster::featured_on(day);
        };
        EXPECT_TRUE(std::ranges::any_of(customer("contact", "merchant")["offers"].list(), is_featured));
    }
}

TEST_F(Customers, leave_a_friend_one_unit_more) {
    const auto on_offer = [&](Int score) {
        for (const Contact& contact : Relationships::all_contacts()) {
            trading.relationships.change_score(contact.id, -2 * Relationships::MOST_SCORE);
            trading.relationships.change_score(contact.id, score);
        }
        Int units = 0;
        for (Int day = 2; day <= 30; ++day) {
            trading.generated_day = 0;
            go_to(day);
            const List settled = trading.customers;
            trading.limit_offers();
            EXPECT_EQ(trading.customers, settled) << "on day " << day;
            for (const Value& customer : settled.list()) {
                Int brought = 0;
                for (const Value& offer : customer["offers"].list()) brought += offer["quantity"].whole();
                EXPECT_LE(brought, 7) << customer["id"].text();
                units += brought;
            }
        }
        return units;
    };
    trading.relationships.reputation = 60;
    const Int strangers = on_offer(0), friends = on_offer(2 * Relationships::MOST_SCORE);
    EXPECT_GT(friends, strangers + 29) << "every day somebody has more";
}

TEST_F(Customers, are_the_same_for_everybody_but_for_their_luck) {
    Shop other;
    other.state.start_new_game();
    other.trading.start_day(1);
    for (Int day = 1; day <= 5; ++day) {
        if (day > 1) {
            go_to(day);
            other.state.day = day;
            other.trading.start_day(day);
        }
        List ours = trading.customers, theirs = other.trading.customers;
        for (List* all : {&ours, &theirs}) {
            for (Int place = 0; place < all->size(); ++place) all->edit(place)["bargain"].erase("roll");
        }
        EXPECT_EQ(ours, theirs);
    }
}

TEST_F(Customers, have_more_money_where_the_shop_is_well_spoken_of) {
    const auto wealth = [&](Int reputation) {
        Int sum = 0;
        trading.relationships.reputation = reputation;
        for (Int day = 2; day <= 20; ++day) {
            trading.generated_day = 0;
            go_to(day);
            for (const Value& customer : trading.customers.list()) sum += customer["budget"].whole();
        }
        return sum;
    };
    const Int hated = wealth(-1000), unknown = wealth(0), loved = wealth(1000);
    EXPECT_GT(unknown, 2 * hated);
    EXPECT_GT(loved, unknown * 3 / 2);
}

TEST_F(Customers, are_as_many_as_the_day_has_room_for) {
    go_to(6);
    const struct {
        const char* what;
        Int minute, reputation, customers;
    } cases[] = {
        {"from the morning on", 420, 50, 5},      {"in the last hour", 1250, 50, 1},
        {"in the last three hours", 1100, 50, 3}, {"too late", 1320, 50, 0},
        {"for a famous shop", 420, 700, 8},       {"for one with a bad name", 420, -700, 3},
    };
    const List pool = trading.customers;
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        trading.customers = pool;
        state.minute = each.minute;
        trading.relationships.reputation = each.reputation;
        trading.schedule_remaining_hours();
        EXPECT_EQ(trading.customers.size(), each.customers);
    }
}

TEST_F(Customers, come_by_their_urgency) {
    const struct {
        const char* id;
        Dict marks;
    } cases[] = {
        {"anyone", {}},
        {"a second one", {}},
        {"for the sign", {{"buy_sign_tag", "food"}}},
        {"for a repair", {{"repair_attracted", true}}},
        {"with a story", {{"contact", "watchman_feng"}, {"story_node", "night_lamp"}}},
        {"in need", {{"visit_event", Dict{{"type", "beg"}, {"done", false}}}}},
        {"9_caravan", {{"story_node", "caravan_arrival"}}},
        {"by appointment", {{"request", Dict{{"type", "custom"}, {"origin", "visit"}}}}},
        {"with a letter", {{"opening_visitor", true}}},
        {"for a booking", {{"bulk_order", "7"}}},
    };
    trading.customers = List();
    for (const auto& each : cases) {
        Dict customer = each.marks;
        customer.set("id", each.id);
        trading.customers.push(customer);
    }
    state.day = 9;
    trading.schedule_remaining_hours();
    List order;
    for (const Value& customer : trading.customers.list()) order.push(customer["id"]);
    EXPECT_EQ(order, (List{"for a booking", "with a letter", "9_caravan", "by appointment", "in need",
                           "with a story", "for a repair", "for the sign", "anyone", "a second one"}));
}

// The first who wants just what is on show comes before all others, and no second one nor who only likes such
// things takes a regular's place.
TEST_F(Customers, keep_their_places_when_an_egg_is_on_show) {
    trading.customers = List();
    for (const auto& [contact, id] : {std::pair("egg_god", "9_0"),
                                      {"merchant", "9_1"},
                                      {"laozhou", "9_2"},
                                      {"laozhou", "9_display"},
                                      {"laozhou", "9_3"},
                                      {"tang_ke", "9_4"},
                                      {"egg_god", "9_5"}})
        trading.customers.push(Dict{{"contact", contact}, {"id", id}});
    const auto order = [&](const List& shown) {
        std::vector<Int> priorities;
        for (const Value& customer : trading.customers.list())
            priorities.push_back(trading.arrival_priority(customer, shown));
        return priorities;
    };
    EXPECT_EQ(order({}), std::vector<Int>(7, 0));
    EXPECT_EQ(order({"boiled_egg"}), (std::vector<Int>{120, 60, 50, 40, 35, 10, 45}));
}

// Neighbours would pay 15 percent more for a meal, and 25 for one that they come back for.
TEST_F(Customers, pay_a_cook_for_what_he_is_good_at) {
    state.inventories.edit("shop")["opening"] = Dict{{"id", "cook"}};
    trading.relationships.visits.set(
        "mason_qin", Dict{{"kind", "meal"}, {"quantity", 2}, {"premium", 25}, {"due", 3}, {"interval", 4}});
    std::set<Int> for_dishes, for_soap;
    for (Int day = 2; day <= 60; ++day) {
        go_to(day);
        for (const Value& customer : trading.customers.list()) {
            const Value& request = customer["request"];
            const bool is_neighbour = customer.has("persona");
            if (is_neighbour && is_one_of(request["kind"].text(), {"meal", "boiled_egg"}))
                for_dishes.insert(request["premium"].whole());
            if (is_neighbour && request["kind"] == "soap") for_soap.insert(request["premium"].whole());
        }
    }
    EXPECT_EQ(for_dishes, (std::set<Int>{60, 100}));
    EXPECT_EQ(for_soap, std::set<Int>{15});
}

TEST_F(Customers, bring_a_friend_one_unit_more_when_they_say_so) {
    const auto units_of = [&](Int score) {
        for (const Contact& contact : Relationships::all_contacts())
            trading.relationships.change_score(contact.id, score);
        trading.generated_day = 0;
        trading.start_day(state.day);
        std::map<std::string, Int> units;
        for (const Value& customer : trading.customers.list())
            for (const Value& offer : customer["offers"].list())
                units[customer["id"]] += offer["quantity"].whole();
        return units;
    };
    trading.relationships.reputation = 60;
    Int friends = 0;
    for (state.day = 2; state.day <= 60; ++state.day) {
        std::map<std::string, Int> usual = units_of(-4), now = units_of(4);
        for (const Value& customer : trading.customers.list()) {
            const std::string id = customer["id"];
            const Int more = customer["loyal_supply"].flag() ? 1 : 0;
            EXPECT_EQ(now[id] - usual[id], more) << id;
            friends += more;
        }
    }
    EXPECT_GT(friends, 60);
}

TEST_F(Customers, are_drawn_by_the_goods_on_show) {
    ASSERT_EQ(trading.install_showcase(), "");
    EXPECT_EQ(trading.install_showcase(), "已有陈列架，可从店铺打开。");
    const std::string showcase = state.inner_id(first("showcase"));
    const Int machete = state.add_item("machete", showcase, Cell(0, 0), 1, Dict{{"locked", true}});
    EXPECT_EQ(trading.display_preview().profile, -1) << "what is kept draws nobody";
    state.toggle_lock(machete);
    EXPECT_EQ(trading.display_preview().scores, (List{0, 0, 240}));

    trading.relationships.visits.set(
        "linlan", Dict{{"kind", "medkit"}, {"quantity", 2}, {"premium", 25}, {"due", 2}, {"interval", 0}});
    go_to(2);
    EXPECT_TRUE(trading.display_description().starts_with("开张首日只接待两位。"));
    trading.lock_display();
    EXPECT_EQ(trading.display_profile, 2);
    const Value drawn = customer("id", "2_display");
    EXPECT_EQ(drawn["id"], "2_display");
    EXPECT_EQ(drawn["name"], "陈列吸引 · 护卫");
    EXPECT_EQ(drawn["contact"], "linlan");
    EXPECT_TRUE(drawn["offers"].empty());
    const Value& expected = customer("id", "2_2");
    EXPECT_EQ(expected["request"]["origin"], "visit");
    EXPECT_TRUE(drawn["request"].empty());
    EXPECT_NE(drawn["social"]["last_line"], expected["social"]["last_line"]) << "it isn't his appointment";
    EXPECT_EQ(trading.display_description(), "今日招揽已确定，调整展示明天生效。");

    const List locked = trading.customers;
    trading.lock_display();
    EXPECT_EQ(trading.customers, locked);
}

// On that day somebody asks for a loan, and the watchman would be the first to be asked.
TEST_F(Customers, who_have_a_story_to_tell_need_nothing_else) {
    const Int showcase = state.add_item("showcase", "shop", state.first_space("showcase", "shop"));
    ASSERT_GT(state.add_item("towel", state.inner_id(showcase), Cell(0, 0)), 0);
    go_to(35);
    trading.lock_display();
    EXPECT_EQ(customer("contact", "watchman_feng")["story_node"], "night_lamp");
    const auto has_event = [](const Value& each) { return each.has("visit_event"); };
    EXPECT_EQ(std::ranges::count_if(trading.customers.list(), has_event), 1);
}

// Also he who is made when all others are there.
TEST_F(Customers, who_have_a_story_to_tell_feel_what_happens_to_the_town) {
    while (WorldEvents::active(state)["kind"] != "food") {
        ++state.day;
        WorldEvents::ensure(state);
    }
    trading.start_day(state.day);
    trading.lock_display();
    const Value& teller = customer("contact", "watchman_feng");
    EXPECT_TRUE(teller.has("story_node") && teller["world_adjusted"].flag());
}

TEST_F(Customers, leave_one_after_the_other) {
    ASSERT_EQ(cycle.open_shop(), "");
    const Int count = trading.customers.size();
    for (Int served = 0; served < count; ++served) trading.next_customer();
    EXPECT_EQ(state.minute, 420 + 90 * count);
    EXPECT_TRUE(trading.customer().is_nothing());
    trading.next_customer();
    EXPECT_EQ(state.minute, 420 + 90 * count) << "nobody was served";
    EXPECT_EQ(trading.customer_index, count);
}

}  // namespace
