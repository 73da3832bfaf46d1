// A weapon's page: how it strikes and how it is, and on request all the rest.
#pragma once

#include "base/value.h"

class Column;
class ShopFront;

namespace WeaponPage {

void fill(ShopFront& front, Column& page, const Value& weapon);

}  // namespace WeaponPage
