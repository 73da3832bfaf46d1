// What there is to say about a thing, for every page that shows one.
#pragma once

#include <string>

#include "base/value.h"

class Control;
class ShopFront;

namespace ItemFacts {

// In the shopkeeper's words: of a thing as it is, water by what is in the bottle, or of all of its kind.
void introduce(ShopFront& front, Control& page, const Value& item);
void introduce_kind(ShopFront& front, Control& page, const std::string& kind);
// What it does for the player, where it belongs, and what it is worth; of a kind, or of a thing with a state.
void classify(ShopFront& front, Control& page, const std::string& kind, const Value& state = Dict());

void describe(ShopFront& front, Control& page, const Value& item);  // how it is and looks, and the former

}  // namespace ItemFacts
