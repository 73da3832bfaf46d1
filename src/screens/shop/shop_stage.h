// The doorway in the shop's back wall: the street, the customer who stands in it, the shutter, and the lever
// that moves it. It only shows; whoever runs the shop moves it:
//
//     co_await stage.animate(stage.opening, 1, 0.8);
//     stage.actor_visible = true;
//     co_await stage.walk(ShopStage::OUTSIDE, ShopStage::AT_COUNTER, 1.45);
#pragma once

#include "screens/shop/customer_portrait.h"
#include "screens/shop/shop_scenery.h"

class ShopStage : public Control {
public:
    static inline const Rect PLACE{110, 30, 344, 245};  // on the shop's canvas

    ShopStage();

    Property<float> opening{*this, 0.f};         // 0: the shutter is down, 1: up
    Property<float> handle_amount{*this, 0.f};   // 0: the lever is up, 1: pulled down
    Property<float> hold_progress{*this, -1.f};  // of the long press on the lever, a ring; -1: none
    Property<float> dusk{*this, 0.f};            // 0: morning light, 1: evening

    // The customer. He blinks while he stands in the open doorway.
    CustomerPortrait& actor;
    void set_contact(const std::string& contact, const std::string& identity = "");
    static constexpr float OUTSIDE = -105, AT_COUNTER = 134, GONE = 365;  // for actor_x
    Property<float> actor_x{*this, AT_COUNTER};
    Property<float> actor_bob{*this, 0.f};  // downward, with every step
    Property<bool> actor_visible{*this, false};

    // Both begin and end gently, and can be waited for.
    Running animate(Property<float>& what, float to, double duration);
    Running walk(float from_x, float to_x, double duration);

protected:
    void arrange() override;
    Rect view() const override;
    void draw(Canvas& canvas) override;
    void draw_above(Canvas& canvas) override;

private:
    Routine _walk(float from_x, float to_x, double duration);
    void _draw_lever(Canvas& canvas) const;
    void _draw_hold(Canvas& canvas) const;

    DaylitPicture _street, _shutter;
    bool _walking = false;
};
