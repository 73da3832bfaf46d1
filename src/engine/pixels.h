// Pixels in memory: red, green, blue, opacity, not premultiplied. Decoded anywhere, on a worker too.
#pragma once

#include <string>
#include <string_view>

#include "engine/geometry.h"

struct Pixels {
    int width = 0, height = 0;
    std::string bytes;

    Pixels() = default;
    Pixels(int across, int down)  // clear
        : width(across), height(down), bytes(static_cast<std::size_t>(across) * down * 4, '\0') {}
    static Pixels from_png(std::string_view bytes);  // 0 x 0 when it can't be read
    std::string to_png() const;

    Color at(int x, int y) const;
    void set(int x, int y, Color color);
};
