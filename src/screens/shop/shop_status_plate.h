// The plate behind the date or the cash. Labels are laid on it; a tap on it goes nowhere.
#pragma once

#include "engine/control.h"

class ShopStatusPlate : public Control {
public:
    explicit ShopStatusPlate(std::string name = "", bool money = false);

protected:
    void draw(Canvas& canvas) override;

private:
    Picture _picture;
};
