#include "screens/facilities/facility_management.h"

#include <algorithm>

#include "screens/day/main.h"
#include "screens/livestock/soil_page.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

namespace {

struct Management {
    std::string_view facility;  // its kind, and that of its grid
    void (*open)(ShopFront& front, Int facility);
};
constexpr Management PAGES[] = {
    {"soil", SoilPage::open},
};

}  // namespace

bool FacilityPanels::has_management(const std::string& inventory_kind) {
    return std::ranges::find(PAGES, inventory_kind, &Management::facility) != std::end(PAGES);
}

void FacilityPanels::open_management(ShopFront& front, const std::string& inventory) {
    const Value& owner = front.game.state.owner_of(inventory);
    const auto* page = std::ranges::find(PAGES, owner["kind"].text(), &Management::facility);
    if (page == std::end(PAGES)) return front.windows.open_container_window(inventory);
    page->open(front, owner["uid"].whole());
}
