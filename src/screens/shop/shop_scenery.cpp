#include "screens/shop/shop_scenery.h"

#include <algorithm>

static float share(Int minute, Int from, Int to) {
    return std::clamp(static_cast<float>(minute - from) / static_cast<float>(to - from), 0.f, 1.f);
}

float Daylight::gold_at(Int minute) { return share(minute, 11 * 60 + 30, 14 * 60); }
float Daylight::dusk_at(Int minute) { return share(minute, 16 * 60, 19 * 60 + 30); }

void DaylitPicture::draw(Canvas& canvas, Rect into, float dusk) const {
    if (dusk < 1) canvas.picture(morning, into);
    if (dusk > 0) canvas.picture(evening, into, Color::WHITE.faded(dusk), {});
}

ShopScenery::ShopScenery(const std::string& key, std::string name)
    : Control(std::move(name)), _picture{Pictures::get(key), Pictures::get(key + "_evening")} {
    touch = Touch::ignore;
}

void ShopScenery::draw(Canvas& canvas) { _picture.draw(canvas, {{}, size()}, dusk); }
