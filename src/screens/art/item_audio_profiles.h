// What each thing sounds like in the hand.
#pragma once

#include <string>

#include "base/value.h"

namespace ItemAudioProfiles {

struct Profile {
    std::string family;  // of its sounds; "silent" when lifting it makes none
    float gain = 0;      // in decibels
};

const Profile& profile(const Value& item);  // of an item, or of just {kind}

}  // namespace ItemAudioProfiles
