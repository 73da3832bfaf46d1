#include "screens/facilities/unpacking_pages.h"

#include <algorithm>

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/industry/industrial_park.h"
#include "rules/items/item_catalog.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/facilities/item_facts.h"
#include "screens/facilities/thing_page.h"
#include "screens/industry/industrial_park_ui.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

using FacilityButtonStyle::Role;

static constexpr Size PICTURE{96, 96};

namespace {

struct Parcel {
    std::string_view kind;
    const char *text, *caption;
};
constexpr Parcel PARCELS[] = {
    {"salvage_box", "与店旁搜集同概率，空间不足时保留盲盒。", "打开盲盒"},
    {"mystery_parcel", "点击直接打开，空间不足时保留包裹。", "打开包裹"},
    {"intel", "查看后把地点记到大地图上。", "查看地图"},
};

}  // namespace

// The page that is open; it closes when the thing has been put where it works.
static void show_again(ShopFront& front, Int uid) {
    if (!UnpackingPages::open(front, uid)) front.close_popup();
}

// What was in it comes to lie beside it: the player is back there, and sees it.
static void unpack(ShopFront& front, Int uid) {
    const Value parcel = front.game.state.item(uid);
    const bool is_in_warehouse = parcel["inventory"] == IndustrialPark::WAREHOUSE;
    if (!ShopQuickActionsView::run(front, "opening_use", uid)) return;
    if (is_in_warehouse)
        front.park.warehouse();
    else
        front.close_popup();
    front.toast(
        parcel["kind"] == "intel"
            ? format_text("%s已记到大地图上。", ExplorationLocations::place(parcel["state"]["place"]).name)
        : is_in_warehouse ? "盲盒已打开，物资已放入厂库。"
                          : "已领取，请查看店内物资。");
}

static void open_parcel(ShopFront& front, const Value& item, const Parcel& parcel) {
    const Int uid = item["uid"].whole();
    Column& page = ThingPage::open(front, uid, ItemCatalog::name_of(item["kind"]), show_again);
    page.add<PictureView>(ShopArt::item_texture(item), PICTURE, "ItemPicture").across = Fit::center();
    ItemFacts::introduce(front, page, item);
    front.label(page, parcel.text);
    const auto work = [&front, uid] { unpack(front, uid); };
    if (item["inventory"] != IndustrialPark::WAREHOUSE)
        return ThingPage::add_actions(
            front, item, {{.caption = parcel.caption, .name = "OpenParcel", .work = work, .is_first = true}});
    // Far from the shop's hands there is nothing else to be done with it.
    FacilityButtonStyle::apply(front.button(front.popup.fixed_footer(), parcel.caption, "OpenParcel", work),
                               Role::primary);
    ThingPage::lead_back(front, "返回厂库", [&front] { front.park.warehouse(); });
}

static void put_back(ShopFront& front, Int uid) {
    GameState& state = front.game.state;
    if (!front.can_act()) return;
    const Value device = state.item(uid);
    const auto [cell, rotated] =
        state.first_spot(device["kind"], "shop", device["rotated"].flag(), uid, device["state"]);
    const std::string refusal =
        cell == GameState::NO_CELL ? GameState::OUT_OF_ROOM : state.move_item(uid, "shop", cell, rotated);
    front.close_popup(false);
    front.windows.drag_finished(refusal);
}

static void open_stored(ShopFront& front, const Value& device) {
    const Int uid = device["uid"].whole();
    Column& page = ThingPage::open(front, uid, ItemCatalog::name_of(device["kind"]), show_again);
    page.add<PictureView>(ShopArt::item_texture(device), PICTURE, "StoredDeviceIcon").across = Fit::center();
    front.label(page, "已收纳，放回店内地面后使用。");
    std::vector<ThingAction> uses{{.caption = "放回店铺",
                                   .name = "PutBackDevice",
                                   .work = [&front, uid] { put_back(front, uid); },
                                   .is_first = true}};
    if (const std::string inside = device["inner"]; !inside.empty())
        uses.push_back({.caption = "查看物品",
                        .name = "StoredDeviceContents",
                        .work = [&front, inside] { front.windows.open_container_window(inside); },
                        .is_first = true});
    ThingPage::add_actions(front, device, uses);
}

static bool is_put_away(const Value& item) {
    const ItemDefinition& definition = ItemCatalog::get_definition(item["kind"]);
    const bool works_anywhere = is_one_of(definition.container_kind, {"crate", "bag", "equipment_storage"});
    return definition.category == "facility" && item["inventory"] != "shop" && !works_anywhere;
}

bool UnpackingPages::open(ShopFront& front, Int uid) {
    const Value item = front.game.state.item(uid);
    const auto* parcel = std::ranges::find(PARCELS, item["kind"].text(), &Parcel::kind);
    if (parcel != std::end(PARCELS))
        open_parcel(front, item, *parcel);
    else if (is_put_away(item))
        open_stored(front, item);
    else
        return false;
    return true;
}
