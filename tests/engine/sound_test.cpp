/*
 * Checks sounds in two ways. The first tests have no speaker of their own and let Sounds::frame
 * move positions and fades by the clock. The later ones put a Speaker on an OpenAL loopback device
 * and read back the samples it renders. The tones have a known peak and frequency, so loudness,
 * gaps and clicks can be told from numbers.
 */
#include "engine/sound.h"

#include <AL/alext.h>
#include <cmath>
#include <gtest/gtest.h>
#include <numbers>

#include "base/content.h"
#include "base/files.h"
#include "base/temporary_folder.h"
#include "engine/speaker.h"

namespace {

constexpr int RATE = 48000;

// A peak of 8192 in 16 bits is a quarter of full scale, the 0.25 that the speaker tests expect.
// The length is cut to whole samples.
Sound tone(double seconds, double frequency = 440) {
    std::vector<std::int16_t> samples(static_cast<std::size_t>(seconds * RATE));
    for (std::size_t i = 0; i < samples.size(); ++i)
        samples[i] = static_cast<std::int16_t>(
            8192 * std::sin(2 * std::numbers::pi * frequency * static_cast<double>(i) / RATE));
    return Sound(std::move(samples), RATE);
}

Sound hum() { return Sound::from_file(Content::folder() + "tests/engine/hum.ogg"); }  // 0.5 s of 440 Hz

void pass(double seconds) {
    for (int frame = 0; frame < std::lround(seconds * 60); ++frame) Sounds::frame(1.0 / 60);
}

TEST(Sound, time_passes_with_the_frames_as_if_it_were_heard) {
    Voice voice;
    voice.play(tone(1.2));
    pass(1.1);
    EXPECT_TRUE(voice.playing());
    EXPECT_NEAR(voice.position(), 1.1, 1e-6);
    voice.paused = true;
    pass(1);
    EXPECT_FALSE(voice.playing());
    EXPECT_NEAR(voice.position(), 1.1, 1e-6);
    voice.paused = false;
    EXPECT_TRUE(voice.playing());
    // Only 0.1 s was left of the 1.2, as the second spent in the pause didn't count.
    pass(0.1);
    EXPECT_FALSE(voice.playing());

    voice.pitch = 2;
    voice.play(tone(1.2));
    pass(0.5);
    // The position counts the sound's own seconds, so half a second at double pitch makes one.
    // After 0.6 s all 1.2 are through.
    EXPECT_NEAR(voice.position(), 1, 1e-6);
    pass(0.1);
    EXPECT_FALSE(voice.playing());

    voice.play(Sound());
    EXPECT_FALSE(voice.playing());
}

TEST(Sound, a_loop_has_no_end_and_repeats_its_range) {
    Voice voice;
    // The range goes from 0.25 to 0.5 s. Ten more seconds are 40 whole turns of it, so the
    // position comes back to 0.4.
    voice.play(tone(1).looped(RATE / 4, RATE / 2));
    pass(0.4);
    EXPECT_NEAR(voice.position(), 0.4, 1e-6);
    pass(10);
    EXPECT_TRUE(voice.playing());
    EXPECT_NEAR(voice.position(), 0.4, 1e-6);
}

TEST(Sound, a_cross_fade_may_turn_back_where_it_stands) {
    Voice day(Sounds::music), night(Sounds::music);
    day.level = -2;
    day.play(hum().looped());
    night.level = Voice::SILENCE;
    night.play(hum().looped());
    day.fade(Voice::SILENCE, 1);
    night.fade(-2, 1);
    pass(0.5);
    // Halfway between -2 and silence, which therefore stands at -80: the level itself moves
    // evenly, not the loudness.
    EXPECT_NEAR(day.level, -41, 0.01);
    EXPECT_NEAR(night.level, -41, 0.01);

    // Both start from the -41 they have reached and take a full second from there. The one that
    // arrives at silence stops playing.
    day.fade(-2, 1);
    night.fade(Voice::SILENCE, 1);
    pass(1);
    EXPECT_NEAR(day.level, -2, 0.01);
    EXPECT_TRUE(day.playing());
    EXPECT_FALSE(night.playing());
}

TEST(Sound, reads_its_files) {
    using namespace std::literals;
    const TemporaryFolder folder;
    const std::string file = folder.path + "eight_samples.wav";
    // The bytes contain zeros, so the literal needs its sv suffix: as a plain C string it would
    // end at the first of them.
    Files::write(file,
                 "RIFF\x34\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x10\0\0\0\x20\0\0\0\2\0\x10\0"
                 "data\x10\0\0\0aabbccddeeffgghh"sv);
    EXPECT_EQ(Sound::from_file(file).seconds(), 0.5);
    EXPECT_EQ(hum().seconds(), 0.5);
}

TEST(Sound, what_cannot_be_read_is_empty) {
    EXPECT_TRUE(Sound::from_file("/nowhere.wav").empty());
    EXPECT_TRUE(Sound::from_file("/nowhere.ogg").empty());
    // This file exists but holds text, so here it is the reading of the contents that has to fail.
    EXPECT_TRUE(Sound::from_file(Content::folder() + "tests/engine/sound_test.cpp").empty());
    EXPECT_TRUE(Sounds::get("nobody/made/this").empty());
}

// A device without a loudspeaker: what would be heard can be read.
struct SpeakerTest : testing::Test {
    template <class Function>
    static Function extension(const char* name) {
        // The loopback functions are extensions, fetched by name at run time. The cast accepts any
        // type, so Function must be the one that belongs to the name.
        return reinterpret_cast<Function>(alcGetProcAddress(nullptr, name));
    }
    SpeakerTest() {
        // Pairs of attribute and value, closed by a zero. They ask for interleaved stereo floats
        // at RATE, which is how hear() reads them.
        static const ALCint STEREO[] = {ALC_FORMAT_CHANNELS_SOFT,
                                        ALC_STEREO_SOFT,
                                        ALC_FORMAT_TYPE_SOFT,
                                        ALC_FLOAT_SOFT,
                                        ALC_FREQUENCY,
                                        RATE,
                                        0};
        device = extension<LPALCLOOPBACKOPENDEVICESOFT>("alcLoopbackOpenDeviceSOFT")(nullptr);
        speaker = std::make_unique<Speaker>(device, STEREO);
    }
    // The master outlasts a test, so a level or a mute set in one would carry over into the next.
    ~SpeakerTest() override { Sounds::master = {}; }

    // The left side. So many frames a second.
    std::vector<float> hear(double seconds, int frames = 60) {
        std::vector<float> heard;
        // Holds two sides: at 60 frames a second 800 samples each, 1600 floats in all. RATE should
        // be divisible by frames, or less time is rendered than passes.
        std::vector<float> both(static_cast<std::size_t>(RATE / frames * 2));
        for (int frame = 0; frame < std::lround(seconds * frames); ++frame) {
            Sounds::frame(1.0 / frames);
            extension<LPALCRENDERSAMPLESSOFT>("alcRenderSamplesSOFT")(device, both.data(), RATE / frames);
            for (std::size_t i = 0; i < both.size(); i += 2) heard.push_back(both[i]);
        }
        return heard;
    }
    static float strength(const std::vector<float>& heard, double from, double to) {
        float most = 0;
        // The times are seconds into what was heard, and nothing checks that the end lies within
        // it.
        for (auto i = static_cast<std::size_t>(from * RATE); i < static_cast<std::size_t>(to * RATE); ++i)
            most = std::max(most, std::abs(heard[i]));
        return most;
    }
    // Of a sine of 440 Hz; a gap or a click would be a larger one.
    static float largest_step(const std::vector<float>& heard, double from) {
        float most = 0;
        // Each sample is compared with the one before it, so from must lie at least one sample in.
        for (auto i = static_cast<std::size_t>(from * RATE); i < heard.size(); ++i)
            most = std::max(most, std::abs(heard[i] - heard[i - 1]));
        return most;
    }

    ALCdevice* device;
    std::unique_ptr<Speaker> speaker;
};

TEST_F(SpeakerTest, plays_what_the_voices_say) {
    Voice voice;
    voice.play(tone(0.5));
    std::vector<float> heard = hear(1);
    // Leaves out the first and the last tenth of the tone, where it starts and ends.
    EXPECT_NEAR(strength(heard, 0.1, 0.4), 0.25, 0.01);
    EXPECT_EQ(strength(heard, 0.6, 1), 0);

    voice.play(tone(2));
    heard = hear(0.2);
    voice.level = -20;
    Sounds::master.level = -6;
    heard = hear(0.2);
    // The voice's -20 is a factor of 0.1 and the master's -6 about a half: 0.25 * 0.1 * 0.5 =
    // 0.0125.
    EXPECT_NEAR(strength(heard, 0.1, 0.2), 0.0125, 0.001);
    Sounds::master.muted = true;
    heard = hear(0.2);
    EXPECT_EQ(strength(heard, 0.1, 0.2), 0);
    Sounds::master = {};
    voice.paused = true;
    heard = hear(0.2);
    EXPECT_EQ(strength(heard, 0.1, 0.2), 0);
    voice.paused = false;
    heard = hear(0.2);
    // The master is back to its default while the voice keeps its -20, hence 0.25 * 0.1.
    EXPECT_NEAR(strength(heard, 0.1, 0.2), 0.025, 0.001);
    voice.stop();
    heard = hear(0.2);
    EXPECT_EQ(strength(heard, 0.1, 0.2), 0);
    {
        // Destroyed long before its tone is over, and the tone has to end with it.
        Voice gone;
        gone.play(tone(2));
        hear(0.2);
    }
    heard = hear(0.2);
    EXPECT_EQ(strength(heard, 0.1, 0.2), 0);
}

TEST_F(SpeakerTest, cuts_nothing_off_with_a_click) {
    // The steepest step the sine itself makes from one sample to the next, about 0.0144. A click
    // shows as a larger one.
    const float step = 0.25f * 440 * 2 * std::numbers::pi_v<float> / RATE;
    for (bool paused : {false, true}) {
        Voice voice;
        voice.play(tone(2));
        std::vector<float> heard = hear(0.1);
        paused ? void(voice.paused = true) : voice.stop();
        std::vector<float> after = hear(0.1);
        // Joined so that the seam, where the sound is cut off, is judged as well.
        heard.insert(heard.end(), after.begin(), after.end());
        EXPECT_LT(largest_step(heard, 0.01), step * 1.2);
        EXPECT_EQ(heard.back(), 0);
    }
}

TEST_F(SpeakerTest, loops_have_no_gap_and_no_click) {
    const float step = 0.25f * 440 * 2 * std::numbers::pi_v<float> / RATE;
    Voice voice;
    // From memory; the range holds whole waves, and what lies behind it is never heard.
    voice.play(tone(0.75).looped(RATE / 4, RATE / 2));
    std::vector<float> heard = hear(3);
    // The range of 0.25 s holds 110 waves, so its end meets its beginning in the same phase and
    // the step stays that of the sine.
    EXPECT_NEAR(largest_step(heard, 0.1), step, step * 0.1);
    EXPECT_NEAR(strength(heard, 2.9, 3), 0.25, 0.01);
    // From a file that is read ahead, with the losses of its format; an idle game draws few frames.
    for (int frames : {60, 4}) {
        voice.play(hum().looped());
        // Sixteen turns of the half-second file. At 4 frames a second, what is read ahead has to
        // last for 12000 samples at a time.
        heard = hear(8, frames);
        EXPECT_NEAR(largest_step(heard, 0.1), step, step * 0.3);
        EXPECT_NEAR(strength(heard, 7.9, 8), 0.25, 0.01);
    }
}

}  // namespace
