// "载具": what one can drive, and what still lies in it.
#include <algorithm>

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/items/game_state.h"
#include "rules/menu/release_features.h"
#include "rules/trips/cargo.h"
#include "rules/trips/vehicles.h"
#include "screens/business/phone_menu.h"
#include "screens/business/world_events_ui.h"
#include "screens/day/main.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"
#include "screens/trips/freight_pages.h"

using namespace ShopMenuStyle;

static constexpr const char* TRUCK = "freight_truck";
static constexpr Size PICTURE{84, 56};
static constexpr float BUTTON_WIDTH = 76, CELL = 44;

std::vector<std::string> WorldEventsUi::vehicles_shown(const GameState& state) {
    std::vector<std::string> shown;
    for (const Vehicles::Definition& vehicle : Vehicles::DEFINITIONS) {
        const std::string id(vehicle.id);
        if (Vehicles::is_option(state, id) || ReleaseFeatures::BUSINESS_EXPANSION) shown.push_back(id);
    }
    return shown;
}

static void equip(ShopFront& front, const std::string& id) {
    PhoneMenu::commit(front, "vehicle_equip", Vehicles::equip_preview(front.game.state, id),
                      [&front] { WorldEventsUi::vehicles(front); });
}

static void add_choice(ShopFront& front, Row& row, const std::string& id, const Dict& quote) {
    const GameState& state = front.game.state;
    const bool is_owned = Vehicles::is_option(state, id), is_taken = Vehicles::selected(state) == id;
    const std::string caption = !is_owned  ? format_text("购买\n%d", quote["price"])
                                : is_taken ? "卸下"
                                           : "装备";
    // Each has a name of its own, so that a hasty second tap doesn't take out what was only bought.
    const char* const name = !is_owned ? "BuyVehicle_" : is_taken ? "LeaveVehicle_" : "TakeVehicle_";
    auto& button = front.button(row, caption, name + id, [&front, id, quote, is_owned, is_taken] {
        if (is_owned) return equip(front, is_taken ? "walk" : id);
        PhoneMenu::commit(front, "vehicle", quote, [&front] { WorldEventsUi::vehicles(front); });
    });
    action(button, !is_owned);
    button.set_least_size({BUTTON_WIDTH, 0});
    button.down = Fit::center();
    button.set_enabled(front.can_act() && (is_owned || quote["error"] == ""), quote["error"]);
}

static std::string description_of(const GameState& state, const std::string& id) {
    if (id != TRUCK || !Vehicles::is_option(state, id)) return std::string(Vehicles::find(id)->description);
    const Cell size = Vehicles::cargo_size(state, id);
    return format_text("%d×%d货箱，车载收音机；支持求购跑商。", size.x, size.y);
}

static void add_vehicle(ShopFront& front, Column& page, const std::string& id) {
    const GameState& state = front.game.state;
    const Dict quote = Vehicles::purchase_preview(state, id);
    auto& row = card(page).add<Row>(10.f);
    row.add<PictureView>(Pictures::get("vehicles/" + Vehicles::body_of(state, id)), PICTURE).down =
        Fit::center();
    auto& facts = row.add<Column>(2.f);
    facts.fill_row();
    front.label(facts, Vehicles::name_of(state, id), 18).style->color = GOLD;
    front.label(facts, description_of(state, id), 15);

    // What is missing has a line of its own everywhere, so that no card grows when something was bought.
    const std::string locked = Vehicles::unlock_error(state, id);
    const bool is_missing = !Vehicles::is_option(state, id) && quote["error"] != "";
    auto& missing = front.label(facts, !is_missing ? " " : locked.empty() ? "现金不足。" : locked, 15);
    missing.style->color = WARNING;
    add_choice(front, row, id, quote);
}

// Whose cargo the player may want to see: that of the vehicle he takes, or one that still holds something.
static std::string loaded_vehicle(const GameState& state) {
    const std::string selected = Vehicles::selected(state);
    if (selected != "walk") return selected;
    std::vector<std::string> owned = Vehicles::options(state);
    owned.erase(owned.begin());  // his feet
    const auto loaded = std::ranges::find_if(
        owned, [&](const std::string& id) { return !state.contents(Vehicles::cargo_id(id)).empty(); });
    return owned.empty() ? "" : loaded == owned.end() ? owned.front() : *loaded;
}

void WorldEventsUi::vehicles(ShopFront& front) {
    const GameState& state = front.game.state;
    Column& page = PhoneMenu::page(front, "我的小卖部 · 载具");
    navigation(front, Tab::vehicles);
    front.label(page, "当前出行：" + Vehicles::name_of(state, Vehicles::selected(state)), 17,
                "CurrentVehicle");
    for (const std::string& id : vehicles_shown(state)) add_vehicle(front, page, id);
    if (Vehicles::is_option(state, TRUCK))
        front.answer("货车车型 · 切换与扩容", "TruckModels", [&front] { FreightPages::truck_models(front); });
    const std::string loaded = loaded_vehicle(state);
    front.answer("查看载具物资", "VehicleCargo", [&front, loaded] { cargo(front, loaded); })
        .set_enabled(!loaded.empty(), "请先购买载具。");
    front.answer("返回店铺", "BackToShop", [&front] { front.close_popup(); });
}

static void show_cargo(ShopFront& front, Column& page, const std::string& id) {
    const GameState& state = front.game.state;
    const Cell size = Vehicles::cargo_size(state, id);
    auto& grid = page.add<IllustratedGrid>("VehicleGrid");
    grid.warm_grid = true;
    grid.touch = Touch::ignore;
    grid.across = Fit::center();
    grid.set_least_size(size * CELL);
    grid.show_inventory(size, state.contents(Vehicles::cargo_id(id)), 0, state.day);
}

void WorldEventsUi::cargo(ShopFront& front, const std::string& id) {
    const PhoneMenu::WayBack back{"载具", [&front] { vehicles(front); }};
    if (id == TRUCK) return FreightPages::unload_truck(front, back);
    const GameState& state = front.game.state;
    const UnloadReceipt planned = Vehicles::unload_preview(state, id);
    const Value& last = state.side_values["vehicle_unload_report"];
    Column& page = PhoneMenu::page(front, Vehicles::name_of(state, id) + " · 载具物资", back);
    show_cargo(front, page, id);
    front.label(page, "卸货顺序：匹配分类箱 → 通用箱 → 店内地面。\n放不下或留用的物品留在车里。", 15)
        .style->color = MUTED;
    front.label(page, planned.message, 17, "UnloadPreview");
    if (last["vehicle"] == id)
        front.label(page, "上次卸货\n" + last["message"].text(), 15, "LastUnloading").style->color = MUTED;
    front
        .answer(
            "一键入库", "UnloadVehicle",
            [&front, id] {
                PhoneMenu::commit(front, "vehicle_unload", Vehicles::equip_preview(front.game.state, id),
                                  [&front, id] { cargo(front, id); });
            },
            true)
        .set_enabled(front.can_act() && planned.moved > 0, "现在没有可以入库的物资。");
}
