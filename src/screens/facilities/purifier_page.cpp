/*
 * Shows a popup in which the player orders litres from a purifier or cancels the order. The page
 * is built once; its refresh then rewrites the report and marks the ordered amount from the game
 * state. A press goes to the purification rules, whose answer is shown as a toast.
 */
#include "screens/facilities/purifier_page.h"

#include "base/text.h"
#include "rules/facilities/purification.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_upgrade_page.h"
#include "screens/kit/facility_button_style.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

using FacilityButtonStyle::Role;

static void schedule(ShopFront& front, Int purifier, Int litres) {
    // When the player can't act, the press is dropped without a word.
    if (front.can_act()) front.toast(front.game.cycle.purification().schedule(purifier, litres));
}

// One button for every amount; the one that is ordered stays pressed.
static std::vector<TouchActionButton*> add_amounts(ShopFront& front, Control& page, Int purifier) {
    auto& grid = page.add<Grid>(2, Size{8, 8});
    std::vector<TouchActionButton*> buttons;
    const Int most = FacilityUpgrade::limit(front.game.state.item(purifier), "batch");
    // Starts at 0 for the cancel button, so a button's index is its number of litres. A limit of 3
    // gives four buttons.
    for (Int litres = 0; litres <= most; ++litres) {
        auto& button = front.button(grid, litres > 0 ? format_text("安排净水 · %d L", litres) : "取消净水",
                                    format_text("Purify%d", litres),
                                    [&front, purifier, litres] { schedule(front, purifier, litres); });
        FacilityButtonStyle::apply(button, litres > 0 ? Role::primary : Role::secondary);
        button.across = Fit::expand();
        buttons.push_back(&button);
    }
    return buttons;
}

void PurifierPage::open(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    Column& page = front.open_popup({}, ItemCatalog::name_of("purifier"));
    front.windows.make_way(uid);
    auto& report = front.label(page, "", 16, "PurifierReport");
    const std::vector<TouchActionButton*> amounts = add_amounts(front, page, uid);
    FacilityPanels::add_upgrade(front, uid);

    // The list of buttons is copied in, since this callback outlives the local one.
    front.popup.refresh = [&front, &state, &report, amounts, uid] {
        const Value& purifier = state.item(uid);
        // The purifier may have gone while the page was open.
        if (purifier.is_nothing()) return front.close_popup();
        report.set_text(front.game.cycle.purification().report(uid));
        const Int ordered = purifier["state"]["batch"].whole();
        for (std::size_t litres = 0; litres < amounts.size(); ++litres)
            amounts[litres]->set_on(static_cast<Int>(litres) == ordered);
    };
    // Fills in the report, which was created empty, and marks the first order.
    front.popup.refresh();
}
