// What came of a piece of work that has something to tell.
#pragma once

#include <string>

#include "rules/day/morning_news.h"

// A night's work in one place: why it can't be done, or what there is to tell of it.
struct Settlement {
    std::string error;
    MorningNews news{};
};

// Something the player asked for: why not, or what was done.
struct ActionReport {
    std::string error, message;
};
