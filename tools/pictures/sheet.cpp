/*
 * Lays named pictures out in rows and writes them as one or more PNG pages. Each picture is
 * enlarged, put down from left to right with its label below, and a full page is written when the
 * next one starts. The two lambdas in write share the page and the position on it.
 */
#include "sheet.h"

#include <algorithm>
#include <cairo.h>
#include <cstring>
#include <filesystem>

static constexpr int WIDTH = 1200, HEIGHT = 1200, GAP = 8, LINE = 14;
static constexpr Colour CELL = 0xff26312d;

// Names are drawn with the script that cairo carries within itself, so that sheets need no fonts.
static void label(Picture& sheet, const std::string& text, int x, int y) {
    // Cairo draws straight into the sheet's own pixels, so these must stay where they are until
    // the surface is destroyed.
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(sheet.pixels.data()),
                                            CAIRO_FORMAT_RGB24, sheet.width, sheet.height, sheet.width * 4);
    cairo_t* cairo = cairo_create(surface);
    cairo_select_font_face(cairo, "@cairo:", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
    cairo_set_font_size(cairo, 11);
    cairo_set_source_rgb(cairo, 0.85, 0.85, 0.75);
    cairo_move_to(cairo, x, y);
    cairo_show_text(cairo, text.c_str());
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
}

static Picture enlarged(const Picture& picture, int zoom) {
    Picture large(picture.width * zoom, picture.height * zoom);
    for (int y = 0; y < large.height; ++y)
        for (int x = 0; x < large.width; ++x) large.set(x, y, picture.at(x / zoom, y / zoom));
    return large;
}

void Sheet::write(const std::map<std::string, Picture>& pictures, const std::string& path) const {
    int widest = WIDTH;  // a film is wider than the sheet: it is shown once only
    for (const auto& [name, picture] : pictures)
        widest = std::max(widest, picture.width * zooms[0] + 2 * GAP);
    Picture sheet;
    int number = 0, x = 0, y = 0, row = 0;
    const auto finish = [&] {
        // The first start() comes here before there is any page.
        if (!sheet.width) return;
        // The first page is called path.png, the second path-2.png.
        const std::string page = number++ ? path + "-" + std::to_string(number) : path;
        // Cuts off the unused bottom; pixels are stored row by row, so shortening the list is
        // enough.
        sheet.height = std::min(HEIGHT, y + row);
        sheet.pixels.resize(size_t(sheet.width) * sheet.height);
        png::write(sheet, page + ".png");
    };
    const auto start = [&] {
        finish();
        sheet = Picture(widest, HEIGHT);
        std::fill(sheet.pixels.begin(), sheet.pixels.end(), CELL);
        x = y = GAP, row = 0;
    };
    start();
    for (const auto& [name, picture] : pictures) {
        const auto shown = picture.width > WIDTH / 2 ? std::vector{zooms[0]} : zooms;
        int width = 0;
        for (int zoom : shown) width += picture.width * zoom + GAP;
        // Reckons six pixels for each letter, so that a long name doesn't run into the next
        // picture.
        if (named) width = std::max(width, int(name.size()) * 6 + GAP);
        const int height =
            picture.height * *std::max_element(shown.begin(), shown.end()) + GAP + LINE * named;
        if (x + width > widest) x = GAP, y += row, row = 0;
        // On a fresh page a picture that is too tall is put down anyway, as another page would
        // give it no more room.
        if (y + height > HEIGHT && y > GAP) start();
        int left = x;
        for (int zoom : shown) {
            sheet.lay(enlarged(picture, zoom), left, y);
            left += picture.width * zoom + GAP;
        }
        if (named) label(sheet, name, x, y + height - GAP - 2);
        x += width;
        row = std::max(row, height);
    }
    finish();
}
