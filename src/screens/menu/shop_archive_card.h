// A shop among others, as a card to tap: whose it is, how far it has come, and whether it was played last.
#pragma once

#include "rules/menu/shop_archive.h"
#include "screens/kit/touch_action_button.h"

class ShopArchiveCard : public TouchActionButton {
public:
    static constexpr float HEIGHT = 124;

    ShopArchiveCard(const ShopArchiveEntry& shop, std::function<void()> action);

protected:
    void draw(Canvas& canvas) override;

private:
    void _describe(Control& parent, const Value& save);

    bool _active;
};
