/*
 * Decides what opens for a facility, from one table keyed by kind. open_management() starts from a
 * grid and goes to its owner's page, or to the plain window if the table has no row.
 * open_facility() starts from a tapped thing: it opens the page of kinds marked at_once that stand
 * in the shop, and otherwise the grid inside, if there is one. The answer of open_facility() tells
 * the caller whether something was opened.
 */
#include "screens/facilities/facility_management.h"

#include <algorithm>

#include "rules/items/storage_rules.h"
#include "screens/aquarium/aquarium_view.h"
#include "screens/day/main.h"
#include "screens/facilities/brewing_panel.h"
#include "screens/facilities/buy_sign_page.h"
#include "screens/facilities/processing_workshop.h"
#include "screens/facilities/purifier_page.h"
#include "screens/facilities/repair_workshop.h"
#include "screens/facilities/water_pit_page.h"
#include "screens/livestock/animal_management.h"
#include "screens/livestock/incubator_panel.h"
#include "screens/livestock/soil_page.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

namespace {

struct Management {
    std::string_view facility;  // its kind, and that of its grid
    void (*open)(ShopFront& front, Int facility);
    bool at_once = false;  // a tap opens the page, and its grid lies behind that
};
// Rows without the flag have false: a tap on a soil trough shows its grid, and the page is reached
// through open_management(). Several kinds may share a function, as workbench and stove do; it is
// given just the uid to tell them apart.
constexpr Management PAGES[] = {
    {"soil", SoilPage::open},
    {"purifier", PurifierPage::open},
    {"cage", AnimalManagement::open},
    {"coop", AnimalManagement::open},
    {"incubator", IncubatorPanel::open, true},
    {"water_pit", WaterPitPage::open, true},
    {"brewery", BrewingPanel::open, true},
    {"workbench", ProcessingWorkshop::open, true},
    {"processing_bench", ProcessingWorkshop::open, true},
    {"boiler", ProcessingWorkshop::open, true},
    {"stove", ProcessingWorkshop::open, true},
    {"repair_bench", RepairWorkshop::open, true},
    {"buy_sign", BuySignPage::open, true},
    {"aquarium", AquariumView::open, true},
};

}  // namespace

// The pointer leads into the constant table, so it stays valid; nullptr means that the kind has no
// row.
static const Management* management_of(const std::string& kind) {
    const auto* page = std::ranges::find(PAGES, kind, &Management::facility);
    return page == std::end(PAGES) ? nullptr : page;
}

// Takes the kind of a grid, though the table is also searched by the kind of the thing. This works
// because a facility and its grid bear the same kind, which a new row has to respect.
bool FacilityPanels::has_management(const std::string& inventory_kind) {
    return management_of(inventory_kind) != nullptr;
}

void FacilityPanels::open_management(ShopFront& front, const std::string& inventory) {
    const Value& owner = front.game.state.owner_of(inventory);
    const Management* page = management_of(owner["kind"]);
    if (!page) return front.windows.open_container_window(inventory);
    page->open(front, owner["uid"].whole());
}

bool FacilityPanels::open_facility(ShopFront& front, Int uid) {
    const Value& thing = front.game.state.item(uid);
    const Management* page = management_of(thing["kind"]);
    const std::string inside = thing["inner"];
    // The page needs the facility to stand in the shop's own grid. A stove lying in another
    // inventory falls through to the window of its inside, if it has one.
    const bool works = page && page->at_once && thing["inventory"] == "shop";
    // False sends open_item() on to the ordinary page of the thing, even when there is a grid
    // inside that could have been opened.
    if (works && StorageRules::is_kept(thing)) return false;  // it does nothing until its page sets it free
    if (works) {
        page->open(front, uid);
        return true;
    }
    if (!inside.empty()) front.windows.open_container_window(inside);
    return !inside.empty();
}
