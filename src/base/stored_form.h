// The stored form of records: bytes that give every value back in its own kind and every entry in its place.
// Damage anywhere is noticed by the checksum at the end, and bytes that were made to deceive it do no harm.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/value.h"

// Empty when the record could not be read back: nested deeper than 100, or with a real that is not a number.
std::string to_stored(const Value& value);
std::optional<Value> from_stored(std::string_view bytes);

namespace detail {
std::string sealed(std::string body);  // with its checksum
}

// SHA-256 as 64 lower-case hexadecimal digits.
std::string sha256(std::string_view bytes);
