#include "rules/livestock/animal_lifecycle.h"

#include <gtest/gtest.h>

#include "rules/items/game_state.h"

namespace {

Dict animal(const std::string& kind, Dict state) { return Dict{{"kind", kind}, {"state", state}}; }

}  // namespace

TEST(AnimalLifecycle, is_told_in_the_nights_that_matter) {
    struct {
        const char* kind;
        std::vector<std::pair<Int, std::string>> logs;  // by night
    } const LIVES[] = {{"rat",
                        {{21, "一只老鼠步入老年，吃得多、长得慢了。"},
                         {27, "一只老鼠的寿命还剩3天，记得安排下一代。"},
                         {30, "一只老鼠走到了寿命尽头，请清理一下。"}}},
                       {"chicken",
                        {{35, "一只鸡步入老年，吃得多、长得慢了。"},
                         {42, "一只鸡的寿命还剩3天，记得安排下一代。"},
                         {45, "一只鸡走到了寿命尽头，请清理一下。"}}}};
    for (const auto& [kind, expected] : LIVES) {
        Value body = animal(kind, {{"age", 0}, {"health", 100}, {"pregnant", true}, {"pregnancy", 2}});
        std::vector<std::pair<Int, std::string>> told;
        for (Int night = 1; night <= 50; ++night) {
            std::vector<std::string> logs;
            AnimalLifecycle::tick(body, logs);
            for (const std::string& log : logs) told.push_back({night, log});
        }
        EXPECT_EQ(told, expected) << kind;
        Int end = expected.back().first;
        EXPECT_EQ(body["state"], (Dict{{"age", end},
                                       {"life_age", end},
                                       {"health", 0},
                                       {"pregnant", false},
                                       {"pregnancy", 0},
                                       {"dead", true},
                                       {"death_reason", "old_age"}}));
    }
}

TEST(AnimalLifecycle, names_the_phase) {
    struct {
        Dict state;
        const char* phase;
    } const PHASES[] = {{{}, "幼年"},
                        {{{"growth", 3}, {"age", 20}}, "成年"},
                        {{{"growth", 1}, {"life_age", 21}}, "老年"},  // hungry all its life
                        {{{"growth", 3}, {"age", 25}, {"life_age", 20}}, "成年"},
                        {{{"growth", 3}, {"dead", true}}, "已死亡"}};
    for (const auto& [state, phase] : PHASES) EXPECT_EQ(AnimalLifecycle::phase(animal("rat", state)), phase);
    EXPECT_FALSE(AnimalLifecycle::elderly(animal("chicken", {{"age", 34}})));
    EXPECT_TRUE(AnimalLifecycle::elderly(animal("chicken", {}), 35));
}

TEST(AnimalLifecycle, lets_old_herds_grow_old_before_they_die) {
    Value items = Dict{{1, animal("rat", {{"age", 25}})},
                       {2, animal("rat", {{"age", 25}, {"dead", true}})},
                       {3, animal("chicken", {{"age", 5}})},
                       {4, animal("chicken", {{"age", 90}, {"life_age", 44}})},
                       {5, animal("egg", {})}};
    AnimalLifecycle::migrate(items);
    std::vector<Int> ages;
    for (const auto& [uid, item] : items.dict()) ages.push_back(item["state"].get("life_age", -1));
    EXPECT_EQ(ages, (std::vector<Int>{21, 25, 5, 44, -1}));

    GameState state;
    EXPECT_EQ(AnimalLifecycle::tonight(state), "");
    state.set_items(items);
    EXPECT_EQ(AnimalLifecycle::tonight(state), "有1只动物今晚到寿命了。");
}
