#pragma once
#include <map>
#include <string>
#include <vector>

#include "base/chance.h"
#include "wave.h"

// One line of a recipe: something that sounds. art/sounds/README.md tells what the words mean.
struct Layer {
    enum class Kind { strike, pluck, tone, noise } kind = Kind::strike;
    double at = 0, level = 0;
    std::vector<double> pitch;  // Hz, or with `relative` times the note; several: it glides through them
    bool relative = true;
    double attack = 0.002, hold = 0, fade = 0.1;
    double low = 0, high = 0, glide = 1;
    std::vector<double> parts;
    double soft = 0, dull = 1, rough = 0.5;
    double vibrato = 0;
    int times = 1;
    double within = 0, spread = 0;

    // "strike at=0.1 pitch=220 ..."; throws std::runtime_error.
    static Layer parse(const std::string& line);
};

// How a recipe is played: as a note of a score, or as a variant of an effect.
struct Note {
    double pitch = 440;  // Hz, for layers that follow the note
    double length = 0;   // seconds that it is held
    double higher = 1;   // moves everything
    double pace = 1;     // stretches the time between things
};

class Recipe {
public:
    void add(const Layer& layer) { _layers.push_back(layer); }
    Wave play(const Note& note, Random& chance) const;

private:
    std::vector<Layer> _layers;
};
