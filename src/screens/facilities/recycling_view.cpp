/*
 * Lists the facilities in the shop with their price or the reason for a refusal, and sells one
 * after a second question. The list leads to a page for the chosen facility, and its back action
 * leads to the list again. Both pages ask the recycling rules for a quote, and the confirmed quote
 * goes along with the order.
 */
#include "screens/facilities/recycling_view.h"

#include "base/text.h"
#include "rules/facilities/facility_recycling.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using FacilityButtonStyle::Role;
using ShopQuickActionsView::button;

static constexpr float ICON_WIDTH = 36;

static Column& open_page(ShopFront& front) {
    Column& page = front.open_popup(ShopQuickActionsView::CARE, "回收闲置设施");
    front.label(page, "回收前须清空内部物资并取消生产。回收后设施移除，获得报价现金。", 15);
    return page;
}

void ShopBulkUi::recycle(ShopFront& front) {
    const GameState& state = front.game.state;
    Column& page = open_page(front);
    for (const Value& facility : state.contents("shop")) {
        // The shop's contents hold other things too, which are passed over.
        if (ItemCatalog::get_definition(facility["kind"]).category != "facility") continue;
        const Int uid = facility["uid"].whole();
        const Dict quote = FacilityRecycling::preview(state, uid);
        const std::string& refusal = quote["error"];
        const std::string offer = refusal.empty() ? format_text("回收价%d", quote["price"]) : refusal;
        auto& choice = button(
            front, page, format_text("%s #%d · %s", ItemCatalog::name_of(facility["kind"]), uid, offer),
            format_text("RecycleChoose%d", uid), [&front, uid] { recycle_one(front, uid); });
        choice.set_icon(ShopArt::item_texture(facility, state.day), ICON_WIDTH);
        choice.align = Align::begin;
        choice.wrap();
        // A refused facility stays in the list, switched off, with the reason to read.
        if (!refusal.empty()) choice.set_enabled(false, refusal);
    }
    // Rebuilds the list when the items differ from those it was made from. Without the comparison,
    // each refresh would open the page anew.
    front.popup.refresh = [&front, seen = state.items()] {
        if (!(front.game.state.items() == seen)) recycle(front);
    };
}

void ShopBulkUi::recycle_one(ShopFront& front, Int uid) {
    const Value& facility = front.game.state.item(uid);
    const Dict quote = FacilityRecycling::preview(front.game.state, uid);
    const std::string& refusal = quote["error"];
    Column& page = open_page(front);
    front.label(page,
                refusal.empty() ? format_text("%s · Lv.%d\n回收收入%d，确认后移除设施。",
                                              ItemCatalog::name_of(facility["kind"]),
                                              FacilityUpgrade::level(facility), quote["price"])
                                : refusal,
                18, "RecycleSummary");
    const std::string loss = FacilityRecycling::last_of_its_kind(front.game.state, facility);
    // The warning about losing the last one is left out where the sale is refused anyway.
    if (refusal.empty() && !loss.empty()) front.label(page, loss).style->color = ShopMenuStyle::WARNING;
    // Must be set before the footer is built, because the return button takes this same action.
    front.popup.back = [&front] { recycle(front); };
    auto& answers = front.popup.fixed_footer().add<Row>(8.f);
    // Switched on explicitly, so the way back doesn't hang on what the shared button helper
    // decides.
    button(front, answers, "返回", "RecycleBack", front.popup.back).set_enabled(true);
    // Sends the quote that the page was built from. If the order fails, the popup stays open.
    auto& confirm = button(
        front, answers, "确认回收", "RecycleConfirm",
        [&front, quote] {
            if (ShopQuickActionsView::run(front, "recycle_facility", quote)) front.close_popup();
        },
        Role::primary);
    if (!refusal.empty()) confirm.set_enabled(false, refusal);
}
