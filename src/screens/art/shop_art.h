// The picture of a thing as it looks now: a rat grows old, a crate gets brass fittings, a bottle is drunk
// empty.
//
//     Picture shown = ShopArt::item_texture(item, state.day);
//     Picture bell = ShopArt::texture("bell");
#pragma once

#include <string>

#include "base/value.h"
#include "engine/picture.h"

namespace ShopArt {

// The key of its picture. Only breweries and incubators need to know the day, for what they hold to be ready.
std::string item_kind(const Value& item, Int day = 0);

// By such a key, by a kind of item, or by the name of a thing that belongs to the shop ("sign") or to a
// facility ("feeder"). Empty when there is none: then the thing is drawn in the colour of its kind.
Picture texture(const std::string& key);

Picture item_texture(const Value& item, Int day = 0);  // both in one

}  // namespace ShopArt
