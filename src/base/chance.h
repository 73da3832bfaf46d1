// Chance. Saved games are checked by drawing again, so the hash and the generator are part of the save
// format: they never change. One stream for each purpose: Random(text_hash(format_text("area_v1:%d:%s", day,
// place))).
#pragma once

#include <string_view>

#include "base/numbers.h"

// The same on every device; 0 to 4294967295, so it can be taken modulo a number of choices as it is.
Int text_hash(std::string_view text);

class Random {
public:
    // Neighbouring seeds give streams that have nothing in common, from the first draw on.
    explicit Random(Int seed);

    double real();                        // in [0, 1)
    double real(double from, double to);  // in [from, to)
    Int whole(Int least, Int most);       // both included; `least` when the range is empty
    Int index(Int count);                 // a place in a list
    Int bits();                           // 0 to 4294967295

private:
    std::uint64_t _next();
    std::uint64_t _state;
};
