#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "box.h"

using Colour = uint32_t;  // 0xffRRGGBB when solid, 0 when clear; nothing in between

// A pixel picture on its way from the drawing to the page.
class Picture {
public:
    Picture() = default;
    Picture(int width, int height) : width(width), height(height), pixels(size_t(width) * height) {}

    // Clear outside of the picture, so that neighbours can be asked without care.
    Colour at(int x, int y) const;
    void set(int x, int y, Colour colour) { pixels[size_t(y) * width + x] = colour; }

    // Puts another picture on top; `inside` only where this one is solid already (a label on a bottle).
    void lay(const Picture& top, int left, int up, bool inside = false);
    void mirror();
    void recolour(const std::function<Colour(Colour)>& change);

    // As on a plan: in few tones of blue, spread so that also a dark thing has light and shade.
    void print_blue();
    // One dark pixel around the solid shape, so that it stands out on any ground.
    void outline();

    bool operator==(const Picture&) const = default;

    int width = 0, height = 0;
    std::vector<Colour> pixels;
};

namespace png {
void write(const Picture& picture, const std::string& path);
// An empty picture when there is no such file.
Picture read(const std::string& path);
}  // namespace png
