#include "base/numbers.h"

#include <cmath>
#include <limits>

constexpr Int LEAST = std::numeric_limits<Int>::min(), MOST = std::numeric_limits<Int>::max();
constexpr double ALLOWANCE = 0.000001;

Int to_whole(double value) {
    constexpr double END = 9223372036854775808.0;  // 2^63, the first real beyond the range
    if (std::isnan(value)) return 0;
    if (value >= END) return MOST;
    return value < -END ? LEAST : static_cast<Int>(value);
}

Int rounded(double value) { return to_whole(std::round(value)); }
Int rounded_up_at_half(double value) {
    // Not floor(value + 0.5): the sum itself would round 0.49999999999999994 up to 1.
    double below = std::floor(value);
    return to_whole(value - below >= 0.5 ? below + 1 : below);
}
Int floored(double value) { return to_whole(std::floor(value)); }
Int ceiled(double value) { return to_whole(std::ceil(value)); }
Int floored_loosely(double value) { return floored(value + ALLOWANCE); }
Int ceiled_loosely(double value) { return ceiled(value - ALLOWANCE); }

Int modulo(Int value, Int cycle) {
    if (cycle == 0 || cycle == -1) return 0;  // the least number divided by -1 would overflow
    Int rest = value % cycle;
    if (rest >= 0) return rest;
    return cycle > 0 ? rest + cycle : rest - cycle;
}

Int sum(Int a, Int b) {
    Int result;
    if (!__builtin_add_overflow(a, b, &result)) return result;
    return b > 0 ? MOST : LEAST;
}

Int difference(Int a, Int b) {
    Int result;
    if (!__builtin_sub_overflow(a, b, &result)) return result;
    return b < 0 ? MOST : LEAST;
}

Int product(Int a, Int b) {
    Int result;
    if (!__builtin_mul_overflow(a, b, &result)) return result;
    return (a < 0) == (b < 0) ? MOST : LEAST;
}
