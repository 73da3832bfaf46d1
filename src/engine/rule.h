// A thin line that parts what lies on its two sides: level in a column, upright in a row.
#pragma once

#include "engine/style.h"

class Rule : public Control {
public:
    explicit Rule(std::string name = "") : Control(std::move(name)) { touch = Touch::ignore; }
    Style<RuleLook> style{*this, &Theme::rule};

protected:
    float content_width() const override { return _thickness(); }
    float content_height(float) const override { return _thickness(); }
    void draw(Canvas& canvas) override;

private:
    float _thickness() const;
};
