// The doorway in the shop's back wall: the street, the customer who stands in it, the shutter, and the lever
// that moves it. It only shows; whoever runs the shop moves it:
//
//     co_await stage.animate(stage.opening, 1, 0.8);
//     co_await stage.walk(ShopStage::OUTSIDE, ShopStage::AT_COUNTER, 1.45);
#pragma once

#include "screens/kit/customer_portrait.h"
#include "screens/shop/shop_scenery.h"

class ShopStage : public Control {
public:
    static inline const Rect PLACE{110, 30, 344, 245};  // on the shop's canvas

    ShopStage();

    // How it stands. Set like plain values; what changes is shown.
    template <class T>
    class Pose {
    public:
        Pose(ShopStage& stage, T value) : _stage(stage), _value(value) {}
        Pose(const Pose&) = delete;
        Pose& operator=(T value) {
            if (value == _value) return *this;
            _value = value;
            _stage._show();
            return *this;
        }
        operator T() const { return _value; }

    private:
        ShopStage& _stage;
        T _value;
    };
    Pose<float> opening{*this, 0};         // 0: the shutter is down, 1: up
    Pose<float> handle_amount{*this, 0};   // 0: the lever is up, 1: pulled down
    Pose<float> hold_progress{*this, -1};  // of the long press on the lever, as a ring; -1: none
    Pose<float> gold{*this, 0};            // 0: morning light, 1: afternoon
    Pose<float> dusk{*this, 0};            // 0: day, 1: evening
    Pose<bool> notes_hang{*this, true};    // on the shutter, beside the days that are counted there

    // The customer. He blinks while he stands in the open doorway, and only then.
    CustomerPortrait& actor;
    void set_contact(const std::string& contact, const std::string& identity = "");
    static constexpr float OUTSIDE = -105, AT_COUNTER = 134, GONE = 365;
    Pose<float> actor_x{*this, AT_COUNTER};  // his middle
    Pose<float> actor_bob{*this, 0};         // down, with his steps
    Pose<bool> actor_visible{*this, false};

    // Both begin and end gently, and can be waited for. Who walks becomes visible and stays it.
    Running animate(Pose<float>& what, float to, double duration);
    Running walk(float from_x, float to_x, double duration);

protected:
    Rect view() const override;
    void draw(Canvas& canvas) override;
    void draw_above(Canvas& canvas) override;

private:
    void _show();
    Routine _walk(float from_x, float to_x, double duration);
    void _draw_lever(Canvas& canvas) const;
    void _draw_hold(Canvas& canvas) const;

    const Picture _morning, _afternoon, _evening;  // the street
    const Picture _notes;
    DaylitPicture _shutter;
    bool _walking = false;
};
