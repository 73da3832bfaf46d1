#pragma once
#include <string>
#include <vector>

#include "base/space.h"
#include "engine/picture.h"

// What stands within a drawing's <svg>, painted with so many pixels a unit.
Pixels paint(const std::string& inside, Rect view, float fine);

// A colour darker or lighter than it is, without a change of its opacity.
void shade(Pixels& pixels, int x, int y, float by);

// Runs the colours out over their edges, until nothing is clear.
void fill_clear(Pixels& pixels);

// The part that isn't clear, in pixels; empty when all is.
Rect painted_part(const Pixels& pixels);

// Several pictures on one, so that a model is drawn in few calls.
class Patchwork {
public:
    // With so many pixels between two patches that from afar none bleeds into the next.
    explicit Patchwork(int gap = 4) : _gap(gap) {}

    std::size_t add(Pixels patch, Rect view = {});  // which part of the drawing it shows
    Pixels sewn();                                  // then `at` knows the places
    // Where a place of the drawing is on the whole, as vertices want it.
    vec2 at(std::size_t patch, float x, float y) const;

private:
    struct Patch {
        Pixels pixels;
        Rect view;
        Point corner;
    };
    const int _gap;
    std::vector<Patch> _patches;
    Size _size;
};
