// A knob on a rail, for a value between two ends.
#pragma once

#include "engine/style.h"

class Slider : public Control {
public:
    Slider(double least, double most, double step, std::string name = "");
    Style<SliderLook> style{*this, &Theme::slider};

    double value() const { return _value; }
    void set_value(double value);  // tells nobody
    Signal<double> changed;        // by the player, at every step while it is pulled
    Signal<> let_go;               // when he has pulled it

    void pointer(PointerEvent& event) override;

protected:
    void draw(Canvas& canvas) override;
    float content_width() const override;
    float content_height(float width) const override;

private:
    double _fitting(double value) const;  // the nearest step
    float _way() const;                   // that the knob can go

    double _least, _most, _step, _value;
    bool _pulled = false;
};
