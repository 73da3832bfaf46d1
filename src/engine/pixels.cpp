/*
 * Converts between PNG data and rows of four-byte pixels through libpng's simplified interface,
 * and reads and writes single pixels. Failure shows in the result: 0 x 0 pixels or an empty
 * string.
 */
#include <cstring>
#include <png.h>

#include "engine/picture.h"

Pixels Pixels::from_png(std::string_view bytes) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return {};
    // Set between the two calls, so that whatever the file holds is converted to the four bytes a
    // pixel that the buffer has room for.
    image.format = PNG_FORMAT_RGBA;
    Pixels pixels(static_cast<int>(image.width), static_cast<int>(image.height));
    if (!png_image_finish_read(&image, nullptr, pixels.bytes.data(), 0, nullptr)) return {};
    return pixels;
}

std::string Pixels::to_png() const {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.format = PNG_FORMAT_RGBA;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.flags = PNG_IMAGE_FLAG_FAST;
    // Room for the largest possible result; it is cut to the written size below.
    std::string png(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
    png_alloc_size_t size = png.size();
    bool written = png_image_write_to_memory(&image, png.data(), &size, 0, bytes.data(), 0, nullptr);
    png.resize(written ? size : 0);
    return png;
}

Color Pixels::at(int x, int y) const {
    if (x < 0 || y < 0 || x >= width || y >= height) return Color::CLEAR;
    // Unsigned, since a plain char may turn bytes above 127 negative.
    unsigned char c[4];
    std::memcpy(c, &bytes[(static_cast<std::size_t>(y) * width + x) * 4], 4);
    return Color(c[0] / 255.f, c[1] / 255.f, c[2] / 255.f, c[3] / 255.f);
}

void Pixels::set(int x, int y, Color color) {
    if (x < 0 || y < 0 || x >= width || y >= height) return;
    std::size_t at = (static_cast<std::size_t>(y) * width + x) * 4;
    // Rounds to the nearest step: 0.5 becomes 128, and 1.2 is held at 255.
    for (float part : {color.r, color.g, color.b, color.a})
        bytes[at++] = static_cast<char>(std::lround(std::clamp(part, 0.f, 1.f) * 255));
}
