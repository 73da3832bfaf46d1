#include "look.h"

#include <algorithm>
#include <cairo.h>
#include <cmath>
#include <complex>
#include <numbers>
#include <stdexcept>

static constexpr int WIDTH = 1200, GAP = 10, TEXT = 16, WAVE_HEIGHT = 60, TONES_HEIGHT = 96;
static constexpr double LOWEST = 60, OCTAVES = 8;

using Spectrum = std::vector<std::complex<double>>;

// Once around the circle, for the transform of at most so many values.
static const Spectrum CIRCLE = [] {
    Spectrum places(4096);
    for (size_t i = 0; i < places.size(); ++i)
        places[i] = std::polar(1.0, -2 * std::numbers::pi * double(i) / double(places.size()));
    return places;
}();

static void transform(Spectrum& values) {
    const size_t half = values.size() / 2;
    if (half == 0) return;
    Spectrum even(half), odd(half);
    for (size_t i = 0; i < half; ++i) even[i] = values[2 * i], odd[i] = values[2 * i + 1];
    transform(even), transform(odd);
    for (size_t i = 0; i < half; ++i) {
        const auto turned = odd[i] * CIRCLE[i * CIRCLE.size() / values.size()];
        values[i] = even[i] + turned, values[i + half] = even[i] - turned;
    }
}

// How strong each height of the picture is around a sample, in decibels.
static std::vector<double> tones(const Wave& wave, size_t middle, size_t window) {
    Spectrum values(window);
    for (size_t i = 0; i < window; ++i) {
        const size_t at = middle + i;
        const double sample = at < window / 2 || at - window / 2 >= wave.size() ? 0 : wave[at - window / 2];
        values[i] = sample * (1 - CIRCLE[i * CIRCLE.size() / window].real());
    }
    transform(values);
    std::vector<double> strengths;
    for (int y = 0; y < TONES_HEIGHT; ++y) {
        const auto place = [&](int row) {
            return LOWEST * std::exp2(OCTAVES * row / TONES_HEIGHT) * double(window) / RATE;
        };
        double most = 0;
        for (size_t at = size_t(place(y)); at <= size_t(place(y + 1)) && at < window / 2; ++at)
            most = std::max(most, std::abs(values[at]) / double(window));
        strengths.push_back(to_decibels(most));
    }
    return strengths;
}

static void draw(cairo_t* cairo, const Look& look, int left, int top, int width) {
    cairo_set_source_rgb(cairo, 0.85, 0.85, 0.75);
    cairo_move_to(cairo, left, top + 11);
    cairo_show_text(cairo, (look.name + "  " + look.remark).c_str());
    top += TEXT;
    const auto box = [&](double r, double g, double b, double x, double y, double w, double h) {
        cairo_set_source_rgb(cairo, r, g, b);
        cairo_rectangle(cairo, x, y, w, h);
        cairo_fill(cairo);
    };
    box(0.1, 0.12, 0.12, left, top, width, WAVE_HEIGHT + TONES_HEIGHT);
    const size_t window = look.wave.size() > 2 * RATE ? CIRCLE.size() : 1024;
    for (int x = 0; x < width; ++x) {
        const auto from = look.wave.begin() + long(look.wave.size() * size_t(x) / size_t(width));
        const auto to =
            std::max(from + 1, look.wave.begin() + long(look.wave.size() * size_t(x + 1) / size_t(width)));
        const auto [low, high] = std::minmax_element(from, to);
        const double half = WAVE_HEIGHT / 2.0;
        box(0.96, 0.81, 0.42, left + x, top + half - *high * half, 1, std::max(1.0, (*high - *low) * half));
        const std::vector<double> strengths = tones(look.wave, size_t(from - look.wave.begin()), window);
        for (int y = 0; y < TONES_HEIGHT; ++y) {
            const double light = std::clamp(1 + strengths[size_t(y)] / 80, 0.0, 1.0);
            box(light * light, light * 0.8, 0.25 + light * 0.4 - light * light * 0.4, left + x,
                top + WAVE_HEIGHT + TONES_HEIGHT - 1 - y, 1, 1);
        }
    }
    for (double octave = 1; octave < OCTAVES; ++octave)
        box(0.3, 0.34, 0.34, left, top + WAVE_HEIGHT + TONES_HEIGHT * (1 - octave / OCTAVES), 3, 1);
}

void draw(const std::vector<Look>& looks, const std::string& path) {
    const auto width = [](const Look& look) { return look.wave.size() > 2 * RATE ? WIDTH - 2 * GAP : 285; };
    const int row = TEXT + WAVE_HEIGHT + TONES_HEIGHT + GAP;
    std::vector<std::pair<int, int>> places;
    int x = GAP, y = GAP;
    for (const Look& look : looks) {
        if (x + width(look) > WIDTH) x = GAP, y += row;
        places.emplace_back(x, y);
        x += width(look) + GAP;
    }
    cairo_surface_t* sheet = cairo_image_surface_create(CAIRO_FORMAT_RGB24, WIDTH, y + row);
    cairo_t* cairo = cairo_create(sheet);
    cairo_select_font_face(cairo, "@cairo:", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
    cairo_set_font_size(cairo, 11);
    for (size_t i = 0; i < looks.size(); ++i)
        draw(cairo, looks[i], places[i].first, places[i].second, width(looks[i]));
    cairo_destroy(cairo);
    const bool written = cairo_surface_write_to_png(sheet, path.c_str()) == CAIRO_STATUS_SUCCESS;
    cairo_surface_destroy(sheet);
    if (!written) throw std::runtime_error("cannot write " + path);
}
