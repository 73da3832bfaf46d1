/*
 * Damages one entry of a sound record in each case and compares what the validator says with the
 * message expected, where an empty message means that the record is accepted. change() works on a
 * copy, so no damage is carried into the next case. Hunting::validation_error judges the outing,
 * HuntingTrail::day_error the shop's own record and Hunting::loot_error a single find.
 */
#include "day/damage.h"
#include "day/rich_shop.h"
#include "rules/hunting/hunting.h"
#include "rules/hunting/hunting_trail.h"

namespace {

// An empty Value, for the cases in which an entry is missing.
const Value GONE;

TEST(HuntingChecks, judge_a_saved_hunt) {
    struct Case {
        const char* path;
        Value value;
        std::string message;
    };
    // Paths start below hunting/. The same entry can fail in different checks: "asleep" is no
    // phase at all, while "dead" and "escaped" are phases that don't fit the rest of this record.
    // INT64_MAX is there because adding anything to it would overflow, and 1e300 because it is
    // finite and still no place in a wood.
    const std::vector<Case> cases{
        {"trail", GONE, ""},  // it gets one at its next step
        {"time", GONE, ""},
        {"phase", "asleep", "狩猎目标无效。"},
        {"animal", "dragon", "狩猎目标无效。"},
        {"trail/mood", "angry", "林路状态无效。"},
        {"trail/s", -1.0, "林路位置或计时无效。"},
        {"trail/s", 1e300, "林路位置或计时无效。"},
        {"trail/animal_x", 1e300, "林间动物位置或警惕状态无效。"},
        {"trail/walked", GONE, "林间前进账本无效。"},
        {"trail/heading", 1, "林间动物位置或警惕状态无效。"},
        {"trail/alertness", 101.0, "林间动物行为状态无效。"},
        {"trail/mood", "pass", "冲撞方向无效。"},
        {"trail/alert_floor", 76.0, "猎物警戒记录无效。"},
        {"shots", -1, "狩猎状态无效。"},
        {"health", 49, "狩猎计数无效。"},
        {"kills", 3, "狩猎计数无效。"},
        {"phase", "dead", "猎物结算状态无效。"},
        {"time/more", 1, "狩猎计时无效。"},
        {"time/at", INT64_MAX, "狩猎计时无效。"},
        {"ready_at", INT64_MAX, "狩猎状态无效。"},
        {"pelt_quality", 2, "猎物品质结果无效。"},
        {"wounds/hits", 4, "猎物受创记录无效。"},
        {"wounds/precise", 1, "猎物精准命中记录无效。"},
        {"marks/0/zone", "tail", "狩猎标记位置无效。"},
        {"marks/0/offset", Point{1, 1}, "狩猎标记位置无效。"},
        {"phase", "escaped", "猎物标记状态无效。"},
        {"marks", GONE, ""},
        {"dead_eye/clock_scale", GONE, ""},  // as the first hunters had it
        {"dead_eye/clock_scale", 0.25, "死神之眼计时倍率无效。"},
        {"dead_eye/start", INT64_MAX, "死神之眼时间无效。"},
        {"dead_eye/end", 14001, "死神之眼时长无效。"},
        {"dead_eye/ready_at", 28000, "死神之眼时长无效。"},
    };
    const Value outing = RichShop().cycle.exploration().record;
    for (const auto& [path, value, message] : cases) {
        Value changed = outing;
        change(changed, std::string("hunting/") + path, value);
        EXPECT_EQ(Hunting::validation_error(changed), message) << path << " = " << to_text(value);
    }
}

TEST(HuntingChecks, judge_the_shops_days_in_the_wood) {
    const Value shop = RichShop().state.inventories["shop"];
    const auto error = [&](const char* path, const Value& value) {
        // Copied for each call, so the shop stays whole for the next one.
        Value changed = shop;
        change(changed, path, value);
        return HuntingTrail::day_error(changed, RichShop::DAY);
    };
    EXPECT_EQ(error("hunting_seed", 0), "猎场种子无效。");
    EXPECT_EQ(error("hunting_day/day", RichShop::DAY + 1), "当日狩猎额度无效。");
    EXPECT_EQ(error("hunting_day/used", 3), "当日狩猎额度无效。");
    EXPECT_EQ(error("hunting_day/slots/1/at", 250.0), "狩猎遭遇计划无效。");
    // A shop without a plan for the day is accepted; a plan that is there has to be right.
    EXPECT_EQ(error("hunting_day", GONE), "");
}

TEST(HuntingChecks, judge_what_an_animal_gave) {
    const Dict pelt{
        {"kind", "roe_pelt"},
        {"quantity", 1},
        {"tutorial", false},
        {"state", Dict{{"pelt_quality", 3}, {"pelt_grid_version", 2}, {"pelt_price_version", 3}}}};
    const Dict meat{{"kind", "meat_large"},
                    {"quantity", 1},
                    {"tutorial", false},
                    {"state", Dict{{"mass_g", 400}, {"born_day", 9}}}};
    // The find comes by value, so pelt and meat can be used again. The 9 below is the day of the
    // hunt, which the meat's born_day has to equal.
    const auto error = [](Value find, const char* path, const Value& value) {
        change(find, path, value);
        return Hunting::loot_error(find, 9);
    };
    // A pelt's quantity may be 0 or 1 but not 2.
    EXPECT_EQ(error(pelt, "quantity", 0), "");
    EXPECT_EQ(error(pelt, "quantity", 2), "猎物皮毛掉落无效。");
    // The day itself is right, but a pelt may not carry one.
    EXPECT_EQ(error(pelt, "state/born_day", 9), "猎物皮毛掉落无效。");
    EXPECT_EQ(error(meat, "quantity", 1), "");
    EXPECT_EQ(error(meat, "kind", "rifle"), "猎物掉落种类无效。");
    EXPECT_EQ(error(meat, "state/mass_g", 401), "猎物肉块重量或日期无效。");
    EXPECT_EQ(error(meat, "state/born_day", 8), "猎物肉块重量或日期无效。");
}

}  // namespace
