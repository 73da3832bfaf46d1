// What one hears while one fishes: the reel under the thumb, its click as it winds in or pays out line, and a
// chirp when something bites.
#pragma once

#include "engine/sound.h"

class FishingAudio {
public:
    FishingAudio();

    void press();
    void release();  // after a press only
    void bite();

    enum class Line { still, winds, pays_out };
    void advance(Line line, double seconds);  // goes over to it softly
    void stop_all();                          // at once, and a release makes no sound any more

    static Sound bite_sound();

private:
    void _play(const Sound& sound);

    struct Loop {
        Line line;
        Sound sound;
        double loudest, level = 0;  // as shares of the recording's
        Voice voice{Sounds::master};
        void advance(bool is_wanted, double seconds);
    };
    Loop _wind, _payout;
    Voice _shots[2];  // in turn, so that a click isn't cut off by the next
    int _next_shot = 0;
    bool _pressed = false;
};
