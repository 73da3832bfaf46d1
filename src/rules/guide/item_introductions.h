// What the shopkeeper has to say about a thing.
#pragma once

#include <string>

namespace ItemIntroductions {

std::string of(const std::string& kind);  // never empty, and never a template: it may hold a percent sign

}  // namespace ItemIntroductions
