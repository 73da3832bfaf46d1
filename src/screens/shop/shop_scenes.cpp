#include "screens/shop/shop_scenes.h"

ShopScenes::ShopScenes(ShopFront& front) : Node("ShopScenes"), _front(front) {}
void ShopScenes::toggle_shop() { (void)_front; }
void ShopScenes::ring_counter_bell() {}
void ShopScenes::sleep_now() {}
void ShopScenes::protect_rest_after_close() {}
bool ShopScenes::rest_blocked() const { return false; }
void ShopScenes::drop_lever() {}
void ShopScenes::finish_departure(const std::string&) {}
