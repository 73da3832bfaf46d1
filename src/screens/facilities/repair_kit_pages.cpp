/*
 * Brings a repair kit and a worn piece together, starting from either one. One page lists the kits
 * for a piece, the other lists the pieces for a kit, and both end in the same repair order. After
 * a success the page of kits for that piece is shown again with its new durability, so a second
 * kit can follow at once.
 */
#include "screens/facilities/repair_kit_pages.h"

#include <algorithm>

#include "base/text.h"
#include "rules/facilities/field_repair.h"
#include "rules/facilities/repair.h"
#include "rules/items/item_catalog.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_panels.h"
#include "screens/facilities/thing_page.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using FacilityButtonStyle::Role;

static constexpr Size ICON{32, 32};

static bool fits(const GameState& state, Int kit, Int equipment) {
    // An empty preview means that there is no objection to this pair.
    return FieldRepair::preview(state, kit, equipment, "", false, true).empty();
}

static void repair(ShopFront& front, Int kit, Int equipment, const std::function<void()>& back) {
    // A failed order leaves the present page as it is.
    if (!ShopQuickActionsView::run(front, "home_repair", Dict{{"kit", kit}, {"target", equipment}})) return;
    RepairKitPages::choose_kit(front, equipment, back);
    front.toast("已修复，消耗一个维修包。");
}

// Whoever has no kit can still mend what he lives on.
static std::string other_way(const GameState& state, const std::string& kind) {
    // A uid above 0 means that a repair bench exists; the hint on where to get one is then left
    // out.
    return format_text("也可以在%d级维修台上用材料修理。", ItemCatalog::equipment_level(kind)) +
           (state.first_of("repair_bench") > 0 ? "" : "维修台在工作台制作。");
}

void RepairKitPages::choose_kit(ShopFront& front, Int uid, const std::function<void()>& back) {
    const GameState& state = front.game.state;
    // The page can be opened again later through show_again, when the piece may be gone.
    if (!state.has_item(uid)) return;
    const Value equipment = state.item(uid);
    const Int now = FieldRepair::durability(equipment);
    // Carries the way back along, so a page that is opened again still returns to where the player
    // came from.
    const auto show_again = [back](ShopFront& shop, Int piece) { choose_kit(shop, piece, back); };
    Column& page =
        ThingPage::open(front, uid, "使用维修包 · " + ItemCatalog::name_of(equipment["kind"]), show_again);
    front.label(page, format_text("当前耐久 %d / 100", now), 22, "RepairDurability");
    const std::vector<FieldRepair::Supply> kits = FieldRepair::supplies(state, uid, "", true);
    front.label(page, kits.empty() ? "没有可用的对应维修包。装备完好、类型不符或已留用的维修包不会消耗。"
                                   : "选择下方维修包，每次只消耗一个。");
    // A piece as good as new has no kits listed either, but needs no other way of mending.
    if (kits.empty() && now < Repair::AS_NEW) front.label(page, other_way(state, equipment["kind"]));
    for (const auto& [kit, count] : kits) {
        // Relies on supplies() listing real kits, as the result is used without a test. The button
        // shows the gain cut off at AS_NEW: with 100 as the top, 85 and a kit of 30 give 100, not
        // 115.
        const Int restored = FieldRepair::find_kit(kit["kind"])->restore;
        const Int kit_uid = kit["uid"].whole();
        auto& button = ShopQuickActionsView::button(
            front, page,
            format_text("使用%s · 有%d个\n耐久 %d → %d", ItemCatalog::name_of(kit["kind"]), count, now,
                        std::min(Repair::AS_NEW, now + restored)),
            format_text("UseHomeRepairKit_%d", kit_uid),
            [&front, kit_uid, uid, back] { repair(front, kit_uid, uid, back); }, Role::primary);
        ThingTile::set_icon(button, ShopArt::item_texture(kit), ICON);
    }
    ThingPage::lead_back(
        front, "返回装备", back ? back : [&front, uid] { FacilityPanels::open_item(front, uid); });
}

void RepairKitPages::choose_equipment(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    const FieldRepair::Kit* kit = FieldRepair::find_kit(state.item(uid)["kind"]);
    // A thing that is no kit opens no page.
    if (!kit) return;
    Column& page = ThingPage::open(front, uid, "选择维修装备", choose_equipment);
    front.label(page, format_text("恢复%d点耐久，每次消耗一个维修包。", kit->restore));
    bool is_needed = false;
    // Goes through the game's whole table of items, not one container; fits() picks those this kit
    // can mend.
    for (const auto& [key, item] : state.items().dict()) {
        const Int equipment = key.whole();
        if (!fits(state, uid, equipment)) continue;
        is_needed = true;
        // The null way back makes the next page return to the piece. This kit would be a poor
        // place to return to, since the repair uses one up.
        auto& button = ShopQuickActionsView::button(
            front, page,
            format_text("%s · 耐久%d", ItemCatalog::name_of(item["kind"]), FieldRepair::durability(item)),
            format_text("RepairWithKit_%d", equipment),
            [&front, uid, equipment] { repair(front, uid, equipment, nullptr); });
        ThingTile::set_icon(button, ShopArt::item_texture(item), ICON);
    }
    if (!is_needed) front.label(page, "没有需要修理的对应装备。");
    ThingPage::lead_back(front, "返回", [&front, uid] { FacilityPanels::open_item(front, uid); });
}
