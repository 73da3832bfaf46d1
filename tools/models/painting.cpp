#include "painting.h"

#include <algorithm>
#include <cstring>
#include <numeric>

#include "drawing.h"

static constexpr int FAINT = 100;

Pixels paint(const std::string& inside, Rect view, float fine) {
    char box[100];
    std::snprintf(box, sizeof box, "%g %g %g %g", view.left(), view.top(), view.size.x, view.size.y);
    const std::string text =
        "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"" + std::string(box) + "\">" + inside + "</svg>";
    Pixels pixels(int(std::ceil(view.size.x * fine)), int(std::ceil(view.size.y * fine)));
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, pixels.width, pixels.height);
    cairo_t* cairo = cairo_create(surface);
    Drawing(text).render(cairo, pixels.width, pixels.height);
    cairo_destroy(cairo);
    cairo_surface_flush(surface);
    const unsigned char* rows = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    auto* out = reinterpret_cast<unsigned char*>(pixels.bytes.data());
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x, out += 4) {
            uint32_t colour;
            std::memcpy(&colour, rows + ptrdiff_t(y) * stride + x * 4, 4);
            const unsigned cover = colour >> 24;
            for (int part = 0; cover && part < 3; ++part)
                out[part] = static_cast<unsigned char>(
                    std::min(255u, (colour >> (16 - 8 * part) & 255) * 255 / cover));
            out[3] = static_cast<unsigned char>(cover);
        }
    cairo_surface_destroy(surface);
    return pixels;
}

void shade(Pixels& pixels, int x, int y, float by) {
    auto* colour = reinterpret_cast<unsigned char*>(&pixels.bytes[(size_t(y) * pixels.width + x) * 4]);
    for (int part = 0; part < 3; ++part)
        colour[part] = static_cast<unsigned char>(std::clamp(float(colour[part]) * by, 0.f, 255.f));
}

void fill_clear(Pixels& pixels) {
    const auto pixel = [&](int x, int y) { return &pixels.bytes[(size_t(y) * pixels.width + x) * 4]; };
    const auto is_clear = [&](int x, int y) { return static_cast<unsigned char>(pixel(x, y)[3]) < FAINT; };
    // Down and up again: each takes after a neighbour who has a colour already.
    for (int turn : {1, -1})
        for (int row = 0; row < pixels.height; ++row)
            for (int column = 0; column < pixels.width; ++column) {
                const int x = turn > 0 ? column : pixels.width - 1 - column,
                          y = turn > 0 ? row : pixels.height - 1 - row;
                if (!is_clear(x, y)) {
                    pixel(x, y)[3] = char(255);
                    continue;
                }
                for (auto [left, up] : {std::pair{0, 1}, {1, 1}, {-1, 1}, {1, 0}}) {
                    const int from_x = x - left * turn, from_y = y - up * turn;
                    if (from_x < 0 || from_x >= pixels.width || from_y < 0 || from_y >= pixels.height ||
                        is_clear(from_x, from_y))
                        continue;
                    std::copy_n(pixel(from_x, from_y), 4, pixel(x, y));
                    break;
                }
            }
}

Rect painted_part(const Pixels& pixels) {
    int left = pixels.width, right = 0, top = pixels.height, bottom = 0;
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) {
            if (static_cast<unsigned char>(pixels.bytes[(size_t(y) * pixels.width + x) * 4 + 3]) < FAINT)
                continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    return right ? Rect(float(left), float(top), float(right - left), float(bottom - top)) : Rect();
}

size_t Patchwork::add(Pixels patch, Rect view) {
    if (view.size.x == 0) view.size = {float(patch.width), float(patch.height)};
    _patches.push_back({std::move(patch), view, {}});
    return _patches.size() - 1;
}

Pixels Patchwork::sewn() {
    // In rows as wide as the widest, the tallest first.
    std::vector<size_t> order(_patches.size());
    std::iota(order.begin(), order.end(), size_t(0));
    std::ranges::stable_sort(order, std::greater(), [&](size_t i) { return _patches[i].pixels.height; });
    int width = 0, x = 0, y = 0, row = 0;
    for (const Patch& patch : _patches) width = std::max(width, patch.pixels.width);
    for (size_t i : order) {
        Patch& patch = _patches[i];
        if (x + patch.pixels.width > width) x = 0, y += row + _gap, row = 0;
        patch.corner = {float(x), float(y)};
        x += patch.pixels.width + _gap;
        row = std::max(row, patch.pixels.height);
    }
    Pixels whole(width, y + row);
    _size = {float(whole.width), float(whole.height)};
    for (const Patch& patch : _patches)
        for (int line = 0; line < patch.pixels.height; ++line)
            std::copy_n(
                &patch.pixels.bytes[size_t(line) * patch.pixels.width * 4], patch.pixels.width * 4,
                &whole.bytes[((size_t(patch.corner.y) + line) * whole.width + size_t(patch.corner.x)) * 4]);
    return whole;
}

vec2 Patchwork::at(size_t patch, float x, float y) const {
    const auto& [pixels, view, corner] = _patches[patch];
    return {(corner.x + (x - view.left()) / view.size.x * float(pixels.width)) / _size.x,
            (corner.y + (y - view.top()) / view.size.y * float(pixels.height)) / _size.y};
}
