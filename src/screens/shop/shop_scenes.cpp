#include "screens/shop/shop_scenes.h"

#include "screens/business/weekly_business_ui.h"
#include "screens/day/shop_main.h"
#include "screens/shop/shop_front.h"

ShopScenes::ShopScenes(ShopFront& front) : Node("ShopScenes"), _front(front) {}
void ShopScenes::toggle_shop() { (void)_front; }
void ShopScenes::ring_counter_bell() {}

void ShopScenes::sleep_now() {
    const WeeklyBusiness& weekly = _front.game.cycle.weekly;
    if (rest_blocked()) return;
    if (weekly.can_defer() && weekly.landlord_available()) _front.weekly_ui.open();
    else _front.game.preview_day();
}

void ShopScenes::protect_rest_after_close() {}
bool ShopScenes::rest_blocked() const { return false; }
void ShopScenes::drop_lever() {}
void ShopScenes::finish_departure(const std::string&) {}
