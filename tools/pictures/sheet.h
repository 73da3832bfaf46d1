#pragma once
#include <map>
#include <string>

#include "picture.h"

// Pictures side by side on the dark of a goods cell, to be looked at: does one know them at a glance?
struct Sheet {
    std::vector<int> zooms{1, 2};
    bool named = true;

    // Writes path.png, and path-2.png and so on when they don't fit on one.
    void write(const std::map<std::string, Picture>& pictures, const std::string& path) const;
};
