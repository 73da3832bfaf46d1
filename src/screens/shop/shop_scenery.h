// Large pictures of the shop that turn with the day: by evening their colours sink, and the lamp light stays.
//
//     auto& room = canvas.add<ShopScenery>("shop/room");
//     room.dusk = 1;
#pragma once

#include "engine/control.h"

// Two drawings of the same thing, and what lies between them.
struct DaylitPicture {
    Picture morning, evening;
    void draw(Canvas& canvas, Rect into, float dusk) const;
};

// Fills its rectangle. Touches fall through it.
class ShopScenery : public Control {
public:
    explicit ShopScenery(const std::string& key, std::string name = "");  // and key + "_evening"

    Property<float> dusk{*this, 0.f};  // 0: morning light, 1: evening

protected:
    void draw(Canvas& canvas) override;

private:
    DaylitPicture _picture;
};
