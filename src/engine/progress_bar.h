// How far something is, as a bar that fills from the left.
#pragma once

#include "engine/style.h"

class ProgressBar : public Control {
public:
    explicit ProgressBar(double most = 1, std::string name = "");
    void set_value(double value);
    void set_value(double value, double most);
    double value() const { return _value; }
    Style<SliderLook> style{*this, &Theme::progress};

protected:
    float content_height(float width) const override;
    void draw(Canvas& canvas) override;

private:
    double _value = 0, _most;
};
