#pragma once
#include <map>
#include <string>

#include "recipe.h"

// The short sounds of one file of recipes, by name.
class Effects {
public:
    explicit Effects(const std::string& text);  // throws std::runtime_error with the line that makes no sense

    struct Effect {
        Recipe recipe;
        Note note;
        double level = 0;  // against the others, in decibels
    };
    const std::map<std::string, Effect>& all() const { return _all; }

    // Ready for the game: as loud as the others, without a click at its ends.
    static Wave make(const std::string& name, const Effect& effect);

private:
    void _begin(const std::string& heading);

    std::map<std::string, Effect> _all;
    Effect* _open = nullptr;
};
