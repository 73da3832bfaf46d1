// Whole numbers, and the ways of rounding that the game's prices and amounts ask for, each by its name.
#pragma once

#include <cstdint>

// The one kind of whole number in rules and records. Anything smaller would cut what a damaged save holds.
using Int = std::int64_t;

// To whole numbers. Beyond the range they stop at its end; what is not a number becomes 0.
Int to_whole(double value);            // cut towards zero
Int rounded(double value);             // to the nearest, halves away from zero: 2.5 is 3, -2.5 is -3
Int rounded_up_at_half(double value);  // to the nearest, halves up: 2.5 is 3, -2.5 is -2
Int floored(double value);
Int ceiled(double value);
// The same with an allowance of 0.000001, for amounts that went through several factors: 2.9999999 counts
// as 3.
Int floored_loosely(double value);
Int ceiled_loosely(double value);

// The remainder as a clock or a cycle means it: never negative. 0 for a cycle of 0.
Int modulo(Int value, Int cycle);

// Arithmetic on numbers that nobody has judged yet: it stops at the end of the range instead of overflowing.
Int sum(Int a, Int b);
Int difference(Int a, Int b);
Int product(Int a, Int b);
