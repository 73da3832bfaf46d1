/*
 * Brings colours down to a fixed list. nearest picks the one that differs least, while dithered
 * lets neighbouring pixels take turns between two, which _mix finds once for each wanted colour.
 * As dithered stores these mixes without a lock, threads must not share a Palette for it. change
 * is separate: it builds a table that swaps colours.
 */
#include "palette.h"

#include <limits>
#include <map>
#include <stdexcept>

// change() pairs colours by their rank, so each ramp must run from dark to light and have at least
// two colours.
static const std::map<std::string, std::vector<Colour>> RAMPS = {
    {"stone",
     {0xff1d1f21, 0xff2b2f30, 0xff3d4340, 0xff59605c, 0xff7c857f, 0xff9aa39c, 0xffc9cfc4, 0xffeeeede}},
    {"wood", {0xff2b1d18, 0xff4a3224, 0xff6f4a2f, 0xff96683f, 0xffb98a54, 0xffd9b679, 0xfff0dcae}},
    {"rust", {0xff4a1f1c, 0xff7d2f28, 0xffa8442f, 0xffd0634a, 0xffe89a78}},
    {"fire", {0xff6b3a14, 0xffa8651f, 0xffe08a3c, 0xfff6cf6a, 0xfffbeeb0}},
    {"leaf", {0xff1f3320, 0xff35552c, 0xff5d8a3c, 0xff86b553, 0xffb6d77a}},
    {"water", {0xff1c3040, 0xff2d5470, 0xff4f86a8, 0xff7fb6c9, 0xffcfeaf0}},
    {"cloth", {0xff3a2c4a, 0xff6a4c7c, 0xffa17aa8, 0xffd9b3c8}},
};

static int channel(Colour c, int shift) { return int(c >> shift & 255); }

// How different two colours look; the eye is keenest on green.
static double distance(double red, double green, double blue) {
    return red * red * 0.35 + green * green * 0.5 + blue * blue * 0.25;
}

static double distance(Colour a, Colour b) {
    return distance(channel(a, 16) - channel(b, 16), channel(a, 8) - channel(b, 8),
                    channel(a, 0) - channel(b, 0));
}

// The scene's own colours come first, and so win over equally near ones from the ramps.
Palette::Palette(std::vector<Colour> own) : _colours(std::move(own)) {
    for (const auto& [name, ramp] : RAMPS) _colours.insert(_colours.end(), ramp.begin(), ramp.end());
}

Colour Palette::nearest(Colour wanted) const {
    return *std::min_element(_colours.begin(), _colours.end(),
                             [&](Colour a, Colour b) { return distance(a, wanted) < distance(b, wanted); });
}

Colour Palette::dithered(Colour wanted, int x, int y) {
    // Spreads the numbers 0 to 15 over four by four pixels. With a share of 4, the cells 0 to 3
    // take the second colour, a quarter of them all.
    static constexpr int ORDER[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    auto known = _mixes.find(wanted);
    if (known == _mixes.end()) known = _mixes.emplace(wanted, _mix(wanted)).first;
    const Mix& mix = known->second;
    return ORDER[y & 3][x & 3] < mix.share ? mix.second : mix.first;
}

Palette::Mix Palette::_mix(Colour wanted) const {
    static constexpr double NOISE = 0.06;  // how much a strongly differing pair is avoided
    const Colour first = nearest(wanted);
    Mix best{first, first, 0};
    // The nearest colour alone is the mark to beat, so a pair is taken only if it comes closer in
    // spite of its NOISE.
    double least = distance(first, wanted);
    for (Colour second : _colours)
        for (int share = 1; share <= 8; ++share) {
            // For a channel of 100 and 180 with a share of 4, the mix is (100 * 12 + 180 * 4) / 16
            // = 120.
            const auto off = [&](int shift) {
                return (channel(first, shift) * (16 - share) + channel(second, shift) * share) / 16.0 -
                       channel(wanted, shift);
            };
            const double d = distance(off(16), off(8), off(0)) + NOISE * distance(first, second);
            if (d < least) least = d, best = {first, second, share};
        }
    return best;
}

Colour Palette::parse(const std::string& hex) {
    const std::string digits = hex.starts_with('#') ? hex.substr(1) : hex;
    if (digits.size() != 6 || digits.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos)
        throw std::runtime_error("'" + hex + "' is no colour like 7d2f28");
    return 0xff000000 | Colour(std::stoul(digits, nullptr, 16));
}

std::function<Colour(Colour)> Palette::change(const std::string& from_to) {
    const size_t sign = from_to.find('>');
    if (sign == std::string::npos) throw std::runtime_error("'" + from_to + "' is no change of colours");
    const std::string from = from_to.substr(0, sign), to = from_to.substr(sign + 1);
    std::map<Colour, Colour> table;
    if (RAMPS.contains(from) && RAMPS.contains(to)) {
        const auto &old = RAMPS.at(from), &fresh = RAMPS.at(to);
        const size_t last = old.size() - 1;
        // Stretches the ranks over a ramp of another length, rounded to the nearest: the five of
        // leaf go to 0, 2, 3, 5 and 6 of wood's seven.
        for (size_t rank = 0; rank <= last; ++rank)
            table[old[rank]] = fresh[(rank * (fresh.size() - 1) + last / 2) / last];
    } else {
        table[parse(from)] = parse(to);
    }
    return [table](Colour c) { return table.contains(c) ? table.at(c) : c; };
}
