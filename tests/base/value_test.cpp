#include "base/value.h"

#include <gtest/gtest.h>

#include "base/chance.h"
#include "base/text.h"

static std::string keys(const Value& dict) {
    std::string names;
    for (const auto& [key, value] : dict.dict()) names += to_text(key) + " ";
    return names;
}

TEST(Value, kinds_are_strict_and_reads_never_fail) {
    Dict item{{"quantity", 5}, {"share", 5.0}, {"locked", true}, {"kind", "rice"}, {"size", Cell(4, 5)}};
    EXPECT_EQ(item.get("quantity", 1), 5);
    EXPECT_EQ(item.get("share", 1), 1);
    EXPECT_EQ(item.get("locked", 1), 1);
    EXPECT_EQ(item.get("absent", "none"), "none");
    EXPECT_EQ(item.get("quantity", "none"), "none");
    EXPECT_EQ(item.get("share", 2.5), 5.0);
    EXPECT_EQ(item["quantity"]["deeper"]["still"].whole(), 0);
    EXPECT_EQ(item["kind"].list().size(), 0u);
    EXPECT_EQ(item["size"].cell().y, 5);

    EXPECT_NE(Value(5), Value(5.0));
    EXPECT_NE(Value(1), Value(true));
    EXPECT_NE(Value(0), Value());
    EXPECT_NE(Value(""), Value::from_bytes(""));
    EXPECT_EQ(Value(0.0), Value(-0.0));
    EXPECT_EQ(item["kind"], "rice");
    EXPECT_TRUE(item["quantity"].is_whole(0, 5));
    EXPECT_FALSE(item["quantity"].is_whole(0, 4));
}

TEST(Value, dictionary_keeps_the_order_of_arrival) {
    Dict dict{{"a", 1}, {2, 2}, {"c", 3}};
    dict.set("a", 10);
    EXPECT_EQ(keys(dict), "a 2 c ");
    dict.erase("a");
    dict.set("a", 1);
    EXPECT_EQ(keys(dict), "2 c a ");
    dict.set("2", "a text is another key");
    EXPECT_EQ(dict[2], 2);
    EXPECT_EQ(dict.size(), 4);
    EXPECT_EQ((Dict{{"a", 1}, {"b", 2}}), (Dict{{"b", 2}, {"a", 1}}));
    EXPECT_NE((Dict{{"a", 1}, {"b", 2}}), (Dict{{"a", 1}, {"b", 2.0}}));
    EXPECT_NE((List{1, 2}), (List{2, 1}));
}

// A large table against a plain list of pairs, through thousands of changes.
TEST(Value, large_dictionary_behaves_like_a_small_one) {
    Random random(7);
    Dict dict;
    std::vector<std::pair<Int, Int>> expected;
    for (Int change = 0; change < 20000; ++change) {
        Int key = random.whole(1, 400);
        auto known = std::ranges::find(expected, key, &std::pair<Int, Int>::first);
        if (random.real() < 0.4) {
            EXPECT_EQ(dict.erase(key), known != expected.end());
            if (known != expected.end()) expected.erase(known);
        } else {
            dict.set(key, change);
            if (known == expected.end()) known = expected.emplace(known, key, change);
            known->second = change;
        }
    }
    std::vector<std::pair<Int, Int>> found;
    for (const auto& [key, value] : dict.dict()) found.emplace_back(key.whole(), value.whole());
    EXPECT_EQ(found, expected);
    EXPECT_EQ(dict.size(), static_cast<Int>(expected.size()));

    dict.set(0, "gone");
    dict.erase(0);
    EXPECT_FALSE(dict.has(Value()));  // the gap that an erased entry leaves is nobody's
}

TEST(Value, copies_part_when_one_is_changed) {
    Dict world{{11, Dict{{"state", Dict{{"health", 80}}}}}, {12, Dict{}}};
    Edit rat = world.edit(11);
    Value shot = world;
    EXPECT_TRUE(shot.shares_with(world));

    rat["state"]["health"] = 40;  // a handle from before the copy
    EXPECT_EQ(world[11]["state"]["health"], 40);
    EXPECT_EQ(shot[11]["state"]["health"], 80);
    EXPECT_TRUE(shot[12].shares_with(world[12]));

    for (Int uid = 100; uid < 200; ++uid) world.set(uid, Dict());  // the table grows and moves
    rat["state"]["health"] -= 1;
    rat["state"]["wear"] += 0.5;
    EXPECT_EQ(world[11]["state"], (Dict{{"health", 39}, {"wear", 0.5}}));

    List customers = List{Dict{{"name", "a"}}};
    List before = customers;
    customers.edit(0)["offers"] = List{};
    customers.edit(0)["offers"].push(3);
    EXPECT_EQ(before[0].size(), 1);
    EXPECT_EQ(customers[0]["offers"], List{3});
}

static void change_after_a_copy(Edit place, int depth, const Value& whole) {
    if (depth > 0) return change_after_a_copy(place["inner"], depth - 1, whole);
    Value shot = whole;
    EXPECT_EQ(place["absent"]["deeper"].whole(), 0);
    place["quantity"] = 2;
    EXPECT_NE(shot, whole);
}

TEST(Value, handles_reach_any_depth) {
    Value boxes = Dict{{"quantity", 1}}, expected = Dict{{"quantity", 2}};
    for (int depth = 0; depth < 15; ++depth) {
        boxes = Dict{{"inner", boxes}};
        expected = Dict{{"inner", expected}};
    }
    change_after_a_copy(boxes.edit(), 15, boxes);
    EXPECT_EQ(boxes, expected);
}

TEST(ValueDeathTest, a_write_that_leads_nowhere_stops_a_checked_build) {
    Dict world{{11, Dict{}}};
    Edit gone = world.edit(11);
    world.erase(11);
    EXPECT_DEATH(gone["health"] = 1, "leads nowhere");
    List queue{Dict{}, Dict{}};
    Edit second = queue.edit(1);
    queue.erase(0);
    EXPECT_DEATH(second["served"] = true, "grown or shrunk");
    EXPECT_DEATH(Value(5).push(1), "not a list");
    EXPECT_DEATH(world.set(world["uid"], 1), "a key of another kind");
}
