#include "picture.h"

#include <algorithm>
#include <cairo.h>
#include <cstring>
#include <map>
#include <stdexcept>

static constexpr Colour OUTLINE = 0xff181618;
static constexpr int SIDES[4][2] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};

static int brightness(Colour c) { return int((c >> 16 & 255) * 3 + (c >> 8 & 255) * 6 + (c & 255)) / 10; }

Colour Picture::at(int x, int y) const {
    if (x < 0 || y < 0 || x >= width || y >= height) return 0;
    return pixels[size_t(y) * width + x];
}

void Picture::lay(const Picture& top, int left, int up, bool inside) {
    for (int y = std::max(0, -up); y < top.height && y + up < height; ++y)
        for (int x = std::max(0, -left); x < top.width && x + left < width; ++x)
            if (Colour c = top.at(x, y); c && (!inside || at(x + left, y + up))) set(x + left, y + up, c);
}

void Picture::mirror() {
    for (int y = 0; y < height; ++y)
        std::reverse(pixels.begin() + ptrdiff_t(y) * width, pixels.begin() + ptrdiff_t(y + 1) * width);
}

void Picture::recolour(const std::function<Colour(Colour)>& change) {
    for (Colour& c : pixels)
        if (c) c = change(c);
}

void Picture::print_blue() {
    static constexpr Colour TONES[] = {0xff2d5470, 0xff4f86a8, 0xff7fb6c9, 0xffcfeaf0};
    std::map<int, int> amounts;
    for (Colour c : pixels)
        if (c) ++amounts[brightness(c)];
    const auto solid = pixels.size() - size_t(std::count(pixels.begin(), pixels.end(), 0));
    std::map<int, Colour> tones;
    size_t darker = 0;
    for (auto [shade, amount] : amounts) {
        tones[shade] = TONES[(darker + size_t(amount) / 2) * std::size(TONES) / solid];
        darker += size_t(amount);
    }
    recolour([&](Colour c) { return tones.at(brightness(c)); });
}

void Picture::outline() {
    const Picture shape = *this;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (!shape.at(x, y) && std::any_of(std::begin(SIDES), std::end(SIDES),
                                               [&](auto side) { return shape.at(x + side[0], y + side[1]); }))
                set(x, y, OUTLINE);
}

void png::write(const Picture& picture, const std::string& path) {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, picture.width, picture.height);
    unsigned char* rows = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; rows && y < picture.height; ++y)
        std::memcpy(rows + ptrdiff_t(y) * stride, &picture.pixels[size_t(y) * picture.width],
                    size_t(picture.width) * sizeof(Colour));
    cairo_surface_mark_dirty(surface);
    const cairo_status_t status = cairo_surface_write_to_png(surface, path.c_str());
    cairo_surface_destroy(surface);
    if (status != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(path + ": " + cairo_status_to_string(status));
}

Picture png::read(const std::string& path) {
    cairo_surface_t* surface = cairo_image_surface_create_from_png(path.c_str());
    Picture picture;
    if (cairo_surface_status(surface) == CAIRO_STATUS_SUCCESS) {
        picture = Picture(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
        const unsigned char* rows = cairo_image_surface_get_data(surface);
        const int stride = cairo_image_surface_get_stride(surface);
        for (int y = 0; y < picture.height; ++y)
            std::memcpy(&picture.pixels[size_t(y) * picture.width], rows + ptrdiff_t(y) * stride,
                        size_t(picture.width) * sizeof(Colour));
    }
    cairo_surface_destroy(surface);
    return picture;
}
