#include "screens/shop/shop_settings_button.h"

#include "screens/kit/skins.h"

ShopSettingsButton::ShopSettingsButton(std::function<void()> action)
    : TouchActionButton("", "ShopSettings", std::move(action)) {
    tooltip = "设置";
    set_least_size({44, 44});
    Skins::undress(*this);
}

void ShopSettingsButton::draw(Canvas& canvas) {
    const Picture cog = Pictures::get("shop/settings");
    const bool touched = is_hovered() || has_focus();
    const Point at = (size() - cog.size()) / 2 + Point{0, is_held() ? 1.f : 0.f};
    canvas.picture(cog, {at, cog.size()}, touched ? Color(0xfff0c9) : Color::WHITE, {});
}
