// How a failed test shows records. Every test includes it by itself.
#pragma once

#include <concepts>
#include <ostream>

#include "story/record_print.h"

// Found by their arguments, in place of GoogleTest's own, which know bytes only.
void PrintTo(const std::derived_from<Value> auto& value, std::ostream* out) {
    *out << RecordPrint::beside(value, value);
}

template <std::derived_from<Value> A, std::derived_from<Value> B>
std::string FormatForComparisonFailureMessage(const A& value, const B& other) {
    return RecordPrint::beside(value, other);
}
