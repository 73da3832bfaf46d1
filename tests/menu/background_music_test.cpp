/*
 * Checks which piece belongs to which phase of the day, how one piece fades into another, and how
 * the music comes back after it was silenced. The fixture gives the music a function that returns
 * its own shop's cycle, so a test changes the piece by writing a phase and letting time pass with
 * wait.
 */
#include "screens/menu/background_music.h"

#include "engine/player.h"
#include "rules/day/day_cycle.h"

namespace {

struct Music : Player {
    // The switch is static and outlives the test, so it is turned on again even if a test stops
    // while it is off.
    ~Music() override { BackgroundMusic::enabled = true; }
    bool plays(const char* piece) const {
        return music.voice().playing() &&
               music.voice().sound() == Sounds::get(std::string("music/") + piece).looped();
    }

    Shop shop;
    BackgroundMusic& music = root.add<BackgroundMusic>([this] { return &shop.cycle; });
};

}  // namespace

TEST_F(Music, BelongsToWhatThePlayerDoes) {
    EXPECT_EQ(BackgroundMusic::piece_for(nullptr), "menu");
    for (auto [phase, piece] : {std::pair("morning", "shop"), {"open", "shop"}, {"evening", "night"}}) {
        shop.cycle.phase = phase;
        EXPECT_EQ(BackgroundMusic::piece_for(&shop.cycle), piece) << phase;
    }
}

TEST_F(Music, FadesOverAndTurnsBackWhereItStands) {
    EXPECT_TRUE(plays("shop"));
    EXPECT_EQ(music.voice().level, -2);
    // Held by reference, so that the address can show later that turning back takes up this same
    // voice.
    const Voice& day = music.voice();
    shop.cycle.phase = "evening";
    wait(0.2);
    EXPECT_TRUE(plays("night"));
    EXPECT_LT(music.voice().level, -70);
    wait(0.5);

    const Voice& night = music.voice();
    const float reached = night.level;
    shop.cycle.phase = "morning";
    wait(0.2);
    EXPECT_TRUE(plays("shop"));
    EXPECT_EQ(&music.voice(), &day);
    // The night voice had 0.7 seconds to rise and 0.2 to sink, so it must still be within 12 of
    // the level it had reached.
    EXPECT_NEAR(night.level, reached, 12);
    wait(1);
    EXPECT_EQ(day.level, -2);
    EXPECT_FALSE(night.playing());
}

TEST_F(Music, BeginsAnewWhenItReturns) {
    const std::pair<std::function<void()>, std::function<void()>> WAYS[] = {
        {[this] { scene.tell_everybody(Notice::focus_lost); },
         [this] { scene.tell_everybody(Notice::focus_gained); }},
        {[] { BackgroundMusic::enabled = false; }, [] { BackgroundMusic::enabled = true; }}};
    for (const auto& [goes, returns] : WAYS) {
        // Three seconds carry the piece well past 0.3, so a position below that after the return
        // can only come from a new start.
        wait(3);
        goes();
        wait(0.2);
        EXPECT_FALSE(Sounds::playing());
        wait(2);
        returns();
        wait(0.2);
        EXPECT_TRUE(plays("shop"));
        EXPECT_LT(music.voice().position(), 0.3);
        EXPECT_LT(music.voice().level, -60);
        wait(1);
        EXPECT_EQ(music.voice().level, -2);
        EXPECT_NEAR(music.voice().position(), 1.2, 0.2);  // and only once
    }
}
