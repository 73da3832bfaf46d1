// Large pictures of the shop that turn with the day: by evening their colours sink, and the lamp light stays.
//
//     auto& room = canvas.add<ShopScenery>("shop/room");
//     room.dusk = 1;
#pragma once

#include "base/numbers.h"
#include "engine/control.h"

// How much of each light there is at a minute of the day, 0 to 1: first the afternoon's gold, then the dark.
namespace Daylight {
float gold_at(Int minute);
float dusk_at(Int minute);
}  // namespace Daylight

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
