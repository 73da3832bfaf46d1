#pragma once
#include <string>
#include <vector>

#include "wave.h"

// A sound as one can look at it: its wave above, its frequencies below (up to 16000 Hz, each line an octave),
// and its figures.
struct Look {
    std::string name;
    Wave wave;
    std::string remark;
};

void draw(const std::vector<Look>& looks, const std::string& path);
