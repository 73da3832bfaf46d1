// The lines of a story in which the disk fails the game: `disk full`, `disk free` and `disk damaged`, which
// may say what.
#pragma once

#include <string>

namespace DiskLines {

std::string play(const std::string& what);  // why nothing happened, or ""

const std::string& state();  // full, slow, failing or free

}  // namespace DiskLines
