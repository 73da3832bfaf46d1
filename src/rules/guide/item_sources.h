// Where a thing comes from, in a sentence.
#pragma once

#include <string>

namespace ItemSources {

std::string of(const std::string& kind);

}  // namespace ItemSources
