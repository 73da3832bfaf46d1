#include "base/numbers.h"

#include <cmath>
#include <gtest/gtest.h>

#include "base/chance.h"
#include "base/outside.h"
#include "base/text.h"

TEST(Numbers, rounds_by_name) {
    struct Case {
        double value;
        Int cut, near, half_up, floor, ceiling, loose_floor, loose_ceiling;
    };
    for (const Case& c :
         {Case{2.5, 2, 3, 3, 2, 3, 2, 3}, Case{-2.5, -2, -3, -2, -3, -2, -3, -2},
          Case{2.9999999, 2, 3, 3, 2, 3, 3, 3}, Case{3.0000001, 3, 3, 3, 3, 4, 3, 3},
          Case{0.49999999999999994, 0, 0, 0, 0, 1, 0, 1}, Case{NAN, 0, 0, 0, 0, 0, 0, 0},
          Case{1e30, INT64_MAX, INT64_MAX, INT64_MAX, INT64_MAX, INT64_MAX, INT64_MAX, INT64_MAX}}) {
        EXPECT_EQ(to_whole(c.value), c.cut) << c.value;
        EXPECT_EQ(rounded(c.value), c.near) << c.value;
        EXPECT_EQ(rounded_up_at_half(c.value), c.half_up) << c.value;
        EXPECT_EQ(floored(c.value), c.floor) << c.value;
        EXPECT_EQ(ceiled(c.value), c.ceiling) << c.value;
        EXPECT_EQ(floored_loosely(c.value), c.loose_floor) << c.value;
        EXPECT_EQ(ceiled_loosely(c.value), c.loose_ceiling) << c.value;
    }
}

TEST(Numbers, stops_at_the_end_of_the_range) {
    EXPECT_EQ(sum(INT64_MAX, 1), INT64_MAX);
    EXPECT_EQ(sum(INT64_MIN, -1), INT64_MIN);
    EXPECT_EQ(difference(0, INT64_MIN), INT64_MAX);
    EXPECT_EQ(product(INT64_MIN, -1), INT64_MAX);
    EXPECT_EQ(product(INT64_MAX, -2), INT64_MIN);
    EXPECT_EQ(modulo(-1, 7), 6);
    EXPECT_EQ(modulo(INT64_MIN, -1), 0);
    EXPECT_EQ(modulo(5, 0), 0);
}

// Saves are checked by drawing again: these numbers may never change.
TEST(Chance, draws_the_same_for_ever) {
    EXPECT_EQ(text_hash(""), 4113176041);
    EXPECT_EQ(text_hash("area_v1:3:school"), 383824190);
    Random random(text_hash("stage_v1:school:3"));
    EXPECT_EQ(random.bits(), 1889380767);
    EXPECT_EQ(random.whole(1, 100), 10);
    EXPECT_EQ(random.real(), 0.03986702011790699);
    EXPECT_EQ(Random(-1).whole(INT64_MIN, INT64_MAX), -6523613405836042406);
}

// Many streams are seeded with near-arithmetic series, and only their first draw is used.
TEST(Chance, neighbouring_seeds_differ_from_the_first_draw) {
    for (Int step : {1, 37, 1009, 104729}) {
        int tenths[10] = {}, rising = 0;
        double last = 0;
        for (Int seed = 0; seed < 10000; ++seed) {
            double draw = Random(seed * step).real();
            ++tenths[static_cast<int>(draw * 10)];
            rising += draw > last;
            last = draw;
        }
        for (int count : tenths) EXPECT_NEAR(count, 1000, 150) << step;
        EXPECT_NEAR(rising, 5000, 250) << step;
    }
}

TEST(Chance, keeps_to_its_ranges) {
    Random random(1);
    bool seen[3] = {};
    for (int draw = 0; draw < 1000; ++draw) {
        seen[random.whole(-1, 1) + 1] = true;
        double real = random.real(2, 3);
        EXPECT_TRUE(real >= 2 && real < 3);
    }
    EXPECT_TRUE(seen[0] && seen[1] && seen[2]);
    EXPECT_EQ(random.whole(5, 5), 5);
    EXPECT_EQ(random.index(0), 0);
    EXPECT_EQ(random.index(INT64_MIN), 0);
}

TEST(Outside, can_be_driven) {
    Outside::drive(5, 1000);
    Int first = Outside::chance().bits(), second = Outside::chance().bits();
    EXPECT_NE(first, second);
    EXPECT_EQ(Outside::microseconds(), 0);
    Outside::pass_time(1.5);
    EXPECT_EQ(Outside::microseconds(), 1500000);
    EXPECT_EQ(Outside::unix_time(), 1001.5);
    Outside::drive(5, 1000);
    EXPECT_EQ(Outside::chance().bits(), first);
    Outside::stop_driving();
    EXPECT_NE(Outside::chance().bits(), Outside::chance().bits());
    EXPECT_EQ(Outside::secret().size(), 32u);
    EXPECT_NE(Outside::secret(), Outside::secret());
}
