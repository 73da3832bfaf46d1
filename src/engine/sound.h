// What the player hears. The build makes the sounds from art/sounds/, a few are made in code; voices play
// them.
//
//     Voice _bell;                                    // in the one who rings, and silent when that one goes
//     _bell.level = -7;
//     _bell.play(Sounds::get("counter_bell"));
//
// Time passes with the frames. Without a sound device, in tests and in stories everything answers as if it
// played, so nobody asks whether there is sound.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/numbers.h"
#include "base/signal.h"

// A piece of sound. Copying it costs a count.
class Sound {
public:
    Sound() = default;
    Sound(std::vector<std::int16_t> samples, int rate);  // made in code: one channel, 8000 to 48000 a second
    static Sound from_file(const std::string& path);     // .wav, or .ogg: that is read while it plays

    // The same sound without an end: having reached `to`, it goes on at `from`. In samples; `to` 0 is its
    // end.
    Sound looped(Int from = 0, Int to = 0) const;

    bool empty() const { return !_data; }
    double seconds() const;
    friend bool operator==(const Sound&, const Sound&) = default;

    struct Data;
    const std::shared_ptr<const Data>& data() const { return _data; }
    Int loop_from() const { return _loop_from; }
    Int loop_to() const { return _loop_to; }  // 0: it ends

private:
    std::shared_ptr<const Data> _data;
    Int _loop_from = 0, _loop_to = 0;
};

// Levels are in decibels: 0 as recorded, -80 nothing.
struct SoundGroup {
    float level = 0;
    bool muted = false;

    bool silent() const { return muted || level <= -70; }  // then it isn't worth to start a sound
};

namespace Sounds {

// The sounds of art/sounds/ by key: "item_interaction/ui_click_2", "music/shop". Empty for a key without one.
Sound get(const std::string& key);

inline SoundGroup master, music;  // all that sounds; and music, which the master's level holds for, too

inline Signal<const Sound&> begun;  // by any voice, for whoever listens to the whole game

bool playing();              // anything at all
void frame(double seconds);  // called by the scene

}  // namespace Sounds

// Plays one sound at a time.
class Voice {
public:
    explicit Voice(const SoundGroup& group = Sounds::master);
    Voice(const Voice&) = delete;
    ~Voice();

    void play(const Sound& sound);  // from its beginning, in place of what it played
    void stop();
    bool playing() const { return _plays && !paused; }
    const Sound& sound() const { return _sound; }  // what it played last; a stop forgets it
    double position() const { return _position; }  // in seconds of the sound

    float level = 0;
    float pitch = 1;  // 2: an octave higher and twice as fast
    bool paused = false;

    // Changes the level evenly, until the next fade begins. One that ends at SILENCE stops the voice.
    // A cross-fade: `old.fade(Voice::SILENCE, 1); next.fade(-2, 1);`
    static constexpr float SILENCE = -80;
    void fade(float to_level, double seconds);

private:
    friend class Speaker;
    friend void Sounds::frame(double seconds);
    void _pass(double seconds);

    const SoundGroup& _group;
    Sound _sound;
    Int _start = 0;  // a number of its own for everything ever played; 0 after a stop
    bool _plays = false;
    double _position = 0;
    float _fade_to = 0;
    double _fade_left = 0;  // seconds
};
