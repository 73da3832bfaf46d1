#pragma once
#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "picture.h"

// The colours that a drawing may end in: the game's palette and, for scenes, colours of their own.
class Palette {
public:
    explicit Palette(std::vector<Colour> own = {});

    Colour nearest(Colour wanted) const;

    // For slow fades: of the two colours that mix to the wanted one, the pixel at x, y takes its share.
    Colour dithered(Colour wanted, int x, int y);

    // The palette stands in ramps from dark to light: stone, wood, rust, fire, leaf, water, cloth.
    // "leaf>wood" turns each leaf colour into the wood colour of the same rank, "7d2f28>2d5470" changes a
    // single colour. Throws std::runtime_error for anything else.
    static std::function<Colour(Colour)> change(const std::string& from_to);

    // "#7d2f28" or "7d2f28"; throws std::runtime_error for anything else.
    static Colour parse(const std::string& hex);

private:
    struct Mix {
        Colour first, second;
        int share;  // sixteenths of the second
    };
    Mix _mix(Colour wanted) const;

    std::vector<Colour> _colours;
    std::unordered_map<Colour, Mix> _mixes;
};
