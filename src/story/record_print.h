// Records as stories and failed tests show them: as JSON. Cells and points are lists of two, and every key is
// a text.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

#include "base/value.h"

namespace RecordPrint {

nlohmann::json written(const Value& value);
std::string in_print(const nlohmann::json& json);

// `value` for somebody who compares it with `other`: the whole of it, or where that is long, a line for each
// place in which they differ.
std::string beside(const Value& value, const Value& other);

}  // namespace RecordPrint
