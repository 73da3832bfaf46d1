#pragma once
#include <string>

#include "wave.h"

// A piece of music that begins again without a gap: what still sounds at its end goes on over its beginning.
struct Music {
    Wave left, right;
};

// Throws std::runtime_error with the number of the line that makes no sense.
Music play_score(const std::string& text);
