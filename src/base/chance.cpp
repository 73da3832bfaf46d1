#include "base/chance.h"

#include <cmath>

static std::uint64_t scrambled(std::uint64_t x) {
    x = (x ^ (x >> 30)) * 0xBF58476D1CE4E5B9u;
    x = (x ^ (x >> 27)) * 0x94D049BB133111EBu;
    return x ^ (x >> 31);
}

Int text_hash(std::string_view text) {
    std::uint64_t hash = 0xCBF29CE484222325u;
    for (char byte : text) hash = (hash ^ static_cast<unsigned char>(byte)) * 0x100000001B3u;
    return static_cast<Int>(scrambled(hash) >>
                            32);  // the low bits of the product alone are weak in short texts
}

Random::Random(Int seed) : _state(scrambled(static_cast<std::uint64_t>(seed))) {}

std::uint64_t Random::_next() { return scrambled(_state += 0x9E3779B97F4A7C15u); }

double Random::real() { return static_cast<double>(_next() >> 11) * 0x1p-53; }

double Random::real(double from, double to) {
    double drawn = from + (to - from) * real();
    return drawn < to || to <= from ? drawn : std::nextafter(to, from);  // rounding may reach the end
}

Int Random::whole(Int least, Int most) {
    if (most <= least) return least;
    std::uint64_t last = static_cast<std::uint64_t>(most) - static_cast<std::uint64_t>(least);
    if (last == ~std::uint64_t{0}) return static_cast<Int>(_next());
    // The high half of draw × choices spreads the draws evenly and needs one draw only.
    unsigned __int128 product = static_cast<unsigned __int128>(_next()) * (last + 1);
    return static_cast<Int>(static_cast<std::uint64_t>(least) + static_cast<std::uint64_t>(product >> 64));
}

Int Random::index(Int count) { return whole(0, difference(count, 1)); }

Int Random::bits() { return static_cast<Int>(_next() >> 32); }
