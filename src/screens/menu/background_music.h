// The music behind the game. Nobody tells it what to play: it looks several times a second at what the player
// is doing, and fades over to the piece that belongs to it.
#pragma once

#include <functional>
#include <string>

#include "engine/node.h"
#include "engine/sound.h"

class DayCycle;

class BackgroundMusic : public Node {
public:
    static inline bool enabled = true;  // whether the player wants any

    // `day` is asked for the day of the shop that is being played; null while there is none.
    explicit BackgroundMusic(std::function<const DayCycle*()> day);

    static std::string piece_for(const DayCycle* day);        // its name in art/sounds/music/
    const Voice& voice() const { return _voices[_current]; }  // which plays the present one

    void entered() override;
    void notice(Notice notice) override;

private:
    Routine _follow();
    void _begin(const std::string& piece);
    void _stop();

    std::function<const DayCycle*()> _day;
    Running _following;
    std::array<Voice, 2> _voices{Voice(Sounds::music), Voice(Sounds::music)};  // one leaves, the other comes
    std::size_t _current = 0;
    std::string _piece, _missing;
};
