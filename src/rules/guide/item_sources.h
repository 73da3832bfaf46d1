// Where a thing comes from, and for some things what it is for.
#pragma once

#include <string>

namespace ItemSources {

std::string of(const std::string& kind);  // "" for most kinds

}  // namespace ItemSources
