/*
 * Shows the picture of a rod turned by a quarter.
 */
#include "screens/fishing/rod_illustration.h"

#include "screens/art/shop_art.h"

RodIllustration::RodIllustration(const Value& rod, Size room)
    : PictureView(ShopArt::item_texture(rod), room, "RodIllustration") {
    set_turn({.quarters = 1});
}
