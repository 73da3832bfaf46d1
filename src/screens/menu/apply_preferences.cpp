/*
 * Copies each choice into the setting that the sound, the frame rate and the screens read. It only
 * assigns values, so it can be run again after any change.
 */
#include "screens/menu/apply_preferences.h"

#include <algorithm>
#include <cmath>

#include "engine/app.h"
#include "engine/sound.h"
#include "rules/menu/game_preferences.h"
#include "screens/kit/item_drag_timing.h"
#include "screens/menu/background_music.h"
#include "screens/shop/counter_bell.h"
#include "screens/shop/shop_scenes.h"
#include "screens/trade/customer_speech.h"

static constexpr double SHORTEST_HOLD = 0.6, LONGEST_HOLD = 1.2;  // seconds

// 100 percent gives 0 dB and 50 about -6. The lower clamp turns 0 into -80 dB, as the logarithm of
// 0 has no finite value.
static float decibels(Int percent) {
    return static_cast<float>(20 * std::log10(std::clamp(static_cast<double>(percent) / 100, 0.0001, 1.0)));
}

void apply_preferences(const GamePreferences& chosen) {
    using Choices = GamePreferences;
    const Int music = chosen.get(Choices::MUSIC_VOLUME);
    BackgroundMusic::enabled = chosen.get(Choices::MUSIC_ENABLED);
    Sounds::music.muted = !BackgroundMusic::enabled || music <= 0;
    Sounds::music.level = decibels(music);
    Sounds::master.muted = chosen.get(Choices::MUTE);
    Sounds::master.level = decibels(chosen.get(Choices::VOLUME));

    // Any choice other than 30 gives 60.
    App::set_frame_cap(chosen.get(Choices::FPS) == 30 ? 30 : 60);
    CounterBell::vibrates = chosen.get(Choices::VIBRATION);
    ShopScenes::hold_seconds = std::clamp(chosen.get(Choices::HOLD), SHORTEST_HOLD, LONGEST_HOLD);
    ItemDragTiming::set_delay_ms(chosen.get(Choices::ITEM_DRAG_HOLD_MS));
    CustomerSpeech::goes_on_by_itself = chosen.get(Choices::AUTO_DIALOGUE);
}
