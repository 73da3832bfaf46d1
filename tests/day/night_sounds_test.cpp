/*
 * Checks the samples of two night sounds: the wind is the same whenever it is made and ticks on
 * the second, and the shutter begins and ends in silence.
 */
#include "screens/day/night_sounds.h"

#include <gtest/gtest.h>

#include "engine/sound_data.h"

TEST(NightSounds, TheSameEveryNightWithAClockAfterTheFirstSecond) {
    const std::vector<std::int16_t> night = NightSounds::wind().data()->samples;
    EXPECT_EQ(night, NightSounds::wind().data()->samples);
    EXPECT_EQ(night.front(), 0);

    // How much neighbouring samples differ: wind alone changes slowly.
    auto sharpness = [&](double from) {
        double all = 0;
        // Seconds become samples: 2.5 * 11025 is 27562, cut to a whole number.
        const auto begin = static_cast<std::size_t>(from * 11025);
        for (std::size_t i = begin; i < begin + 100; ++i) all += std::abs(night[i + 1] - night[i]);
        return all;
    };
    for (double second : {2.0, 3.0}) {
        // Compared with the half second after it and with 0.9, where no tick is expected.
        EXPECT_GT(sharpness(second), 2 * sharpness(second + 0.5)) << second;
        EXPECT_GT(sharpness(second), 2 * sharpness(0.9)) << second;
    }
}

TEST(NightSounds, TheShutterSwellsAndDiesAway) {
    const std::vector<std::int16_t> shutter = NightSounds::shutter().data()->samples;
    ASSERT_EQ(shutter.size(), 11025U);
    EXPECT_EQ(shutter.front(), 0);
    EXPECT_EQ(std::abs(shutter.back()), 0);
    EXPECT_GT(std::ranges::max(shutter), 1000);
}
