// Facts about kinds for lists and searches: tags, units, first prices, and the names of categories and tags.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "base/value.h"

namespace ItemMetadata {

const Value& row(const std::string& kind);                             // nothing for a kind without one
const std::vector<std::pair<std::string, std::string>>& categories();  // key and label, in order
std::string category_label(const std::string& key);                    // the key itself when it has none
std::string tag_label(const std::string& tag);

}  // namespace ItemMetadata
