#include "screens/facilities/facility_panels.h"

#include "rules/items/living_resources.h"
#include "screens/day/shop_main.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

void FacilityPanels::open_item(Int uid) {
    const Value& item = _front.game.state.item(uid);
    if (item.is_nothing()) return;
    if (!item["inner"].text().empty()) return _front.windows.open_container_window(item["inner"]);
    _front.open_popup(PopupMode::item, LivingResources::display_name(item));
}
