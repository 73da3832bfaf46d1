#include "screens/shop/shop_scenery.h"

void DaylitPicture::draw(Canvas& canvas, Rect into, float dusk) const {
    if (dusk < 1) canvas.picture(morning, into);
    if (dusk > 0) canvas.picture(evening, into, Color::WHITE.faded(dusk), {});
}

ShopScenery::ShopScenery(const std::string& key, std::string name)
    : Control(std::move(name)), _picture{Pictures::get(key), Pictures::get(key + "_evening")} {
    touch = Touch::ignore;
}

void ShopScenery::draw(Canvas& canvas) { _picture.draw(canvas, {{}, size()}, dusk); }
