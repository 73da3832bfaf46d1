// The models that the build made out of art/, by key: `Models::get("fish/carp")`. Each lies in a file of its
// own and is fetched like a large picture.
#pragma once

#include "engine/model.h"

namespace Models {

std::shared_ptr<const Model> get(const std::string& key);  // null when there is none
bool exists(const std::string& key);                       // without reading it
bool prepare(const std::string& key);                      // true as soon as `get` has nothing to wait for
std::vector<std::string> keys();                           // of all, sorted

// One that code has put together, ready to be shown: its pictures are on their way to the graphics memory.
std::shared_ptr<const Model> finished(Model model);

}  // namespace Models
