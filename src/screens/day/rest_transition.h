// The night as the player sees it: the shop sinks into the dark, wind and a clock are heard, and the sun
// rises on the next day.
#pragma once

#include "engine/button.h"
#include "engine/label.h"
#include "engine/scene.h"
#include "engine/sound.h"

class ShopFront;

class RestTransition : public Layer {
public:
    static constexpr double DURATION = 7.2;
    // The group of what is laid over the room, and not seen at night.
    static constexpr const char* NOT_AT_NIGHT = "not at night";

    RestTransition(ShopFront& front, Int next_day, bool may_skip);

    Signal<> dawning;   // it is still dark: the shop can be shown as it is in the morning
    Signal<> finished;  // then it goes
    void skip_to_morning();

    void entered() override;
    bool back() override { return true; }

protected:
    void draw(Canvas& canvas) override;

private:
    Routine _play();
    void _show();
    void _uncover();

    ShopFront& _front;
    bool _may_skip;
    double _elapsed = 0;
    bool _dawned = false;
    Label* _caption;
    Button* _skip;
    Voice _wind;
};
