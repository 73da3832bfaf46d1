// The cog at the top of the shop.
#pragma once

#include "screens/kit/touch_action_button.h"

class ShopSettingsButton : public TouchActionButton {
public:
    explicit ShopSettingsButton(std::function<void()> action = nullptr);

protected:
    void draw(Canvas& canvas) override;
};
