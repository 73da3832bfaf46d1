#include "screens/shop/container_windows.h"

#include <functional>

#include "base/text.h"
#include "rules/fishing/fishing_aquarium.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/livestock/crops.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/livestock.h"
#include "rules/trade/trading.h"
#include "screens/business/counter_parcels.h"
#include "screens/business/weekly_merchant.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_panels.h"
#include "screens/guide/contextual_guide.h"
#include "screens/guide/new_player_guide.h"
#include "screens/kit/item_drag.h"
#include "screens/shop/container_window.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_scenes.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_service_ui.h"

void ContainerWindows::bind(IllustratedGrid& grid, const std::string& inventory) {
    grid.bind_drag(&_front.game.state, inventory, this);
    if (grid.external_plan) return;
    grid.external_plan = [&front = _front](const Value& payload, const std::string& target,
                                           Cell cell) -> IllustratedGrid::ExternalPlan {
        if (payload["type"] == "phone_delivery") return front.parcels.drop_plan(payload, target, cell);
        return front.counter.offer_drop_plan(payload, target, cell);
    };
    grid.external_drop = [&front = _front](const Value& payload, const std::string& target, Cell cell) {
        if (payload["type"] == "phone_delivery") return front.parcels.take_in(payload, target, cell);
        front.counter.drop_offer(payload, target, cell);
    };
}

void ContainerWindows::tap(const IllustratedGrid& grid, Cell cell) {
    if (_front.counter.quick_sale_cell(grid.drag_inventory(), cell)) return;
    Int uid = grid.item_at(cell);
    if (uid == 0 || recall_item_window(uid)) return;
    FacilityPanels::open_item(_front, uid);
}

// Windows

static std::string name_of(const std::string& inventory) { return "Window_" + inventory; }

void ContainerWindows::open_container_window(const std::string& inventory) {
    if (!_front.game.state.inventories.has(inventory)) return;
    open(name_of(inventory),
         [&]() -> ShopWindow& { return _front.canvas.add<ContainerWindow>(_front, inventory); });
    const Value grid = _front.game.state.inventories[inventory];
    if (grid["kind"] == "soil") _front.lessons.begin("plant", grid["owner"].whole());
    if (Livestock::houses_animals(grid["kind"])) _front.lessons.begin("animal", grid["owner"].whole());
    _front.guide.opened_inventory(inventory);
}

ShopWindow& ContainerWindows::open(const std::string& name, const std::function<ShopWindow&()>& make) {
    if (_front.popup.visible()) _front.close_popup(false);
    auto known = std::ranges::find(_windows, name, &ShopWindow::name);
    if (known == _windows.end())
        _windows.push_back(&make());
    else
        std::rotate(known, known + 1, _windows.end());
    ShopWindow& window = *_windows.back();
    _replace_others(window);
    window.refresh();
    if (window.place) {
        window.set_visible(true);
        window.raise();
        window.move(*window.place);
    } else {
        window.recall_to_center();
    }
    return window;
}

// Who goes back finds there what he found when he came.
static bool leads_back_to(const ShopWindow& window, const ShopWindow& other) {
    for (const ShopWindow* at = &window; at; at = at->replaced())
        if (at == &other) return true;
    return false;
}

void ContainerWindows::_replace_others(ShopWindow& window) {
    const auto before = std::ranges::find_if(_windows, [&](const ShopWindow* other) {
        return other != &window && other->visible() && other->owner != 0 && other->owner == window.owner;
    });
    if (before == _windows.end()) return window.replace(nullptr);
    if (!leads_back_to(**before, window)) window.replace(*before);
    (*before)->set_visible(false);
}

void ContainerWindows::go_back(ShopWindow& window) {
    ShopWindow* before = window.replaced();
    window.set_visible(before != nullptr);
    if (before) open(before->name, [before]() -> ShopWindow& { return *before; });
}

void ContainerWindows::make_way(Int uid) {
    const std::string around = name_of(_front.game.state.item(uid)["inventory"]);
    for (ShopWindow* window : _windows) {
        if (!window->visible() || (window->owner != uid && window->name != around)) continue;
        window->makes_way = true;
        window->set_visible(false);
    }
}

void ContainerWindows::bring_back() {
    for (ShopWindow* window : _windows) {
        if (!std::exchange(window->makes_way, false) || window->is_gone()) continue;
        window->refresh();
        window->set_visible(true);
    }
}

bool ContainerWindows::is_open(Int owner) const {
    return std::ranges::any_of(_windows, [owner](const ShopWindow* window) {
        return window->owner == owner && (window->visible() || window->makes_way);
    });
}

bool ContainerWindows::recall_item_window(Int uid) {
    for (FloatingFrame* frame : _front.open_windows()) {
        if (uid == 0 || !frame->allow_outside || frame->source_item_uid != uid) continue;
        frame->recall_to_center();
        return true;
    }
    return false;
}

void ContainerWindows::hide_all() {
    for (ShopWindow* window : _windows) {
        window->makes_way = false;
        window->set_visible(false);
    }
}

void ContainerWindows::refresh() {
    std::erase_if(_windows, [&](ShopWindow* window) {
        const bool is_gone = window->is_gone();
        if (is_gone) window->free();
        return is_gone;
    });
    for (ShopWindow* window : _windows)
        if (window->visible()) window->refresh();
}

void ContainerWindows::window_closed() {
    _front.scenes.protect_rest_after_close();
    later([this] { _forget_oldest(); });  // it may be opened again by the same touch
}

void ContainerWindows::_forget_oldest() {
    const auto is_closed = [](const ShopWindow* window) { return !window->visible() && !window->makes_way; };
    Int too_many = std::ranges::count_if(_windows, is_closed) - CLOSED_INVENTORY_CACHE_LIMIT;
    std::erase_if(_windows, [&](ShopWindow* window) {
        if (too_many <= 0 || !is_closed(window)) return false;
        --too_many;
        window->free();
        return true;
    });
}

// Drags

void ContainerWindows::drag_finished(const std::string& error) {
    const std::string work = std::exchange(_tool_message, "");
    if (error == StorageRules::CUSTOMERS_OWN) CustomerServiceUi::complaint(_front, error);
    if (error.empty() || _front.selected_uid != 0) _front.game.refresh();
    _front.selected_uid = 0;
    _front.guide.feedback(error);
    _front.toast(error.empty() ? work : error);
}

std::string ContainerWindows::move_error(const std::string& inventory) const {
    const std::string obstacle = _front.game.obstacle();
    return obstacle.empty() ? FishingAquarium::grid_error(_front.game.cycle, inventory) : obstacle;
}

Value ContainerWindows::drag_preview_context() const {
    const Main& game = _front.game;
    return List{
        game.can_act(),    _front.scene_busy(), game.cycle.phase,        game.cycle.is_away(),
        game.trading.mode, game.trading.basket, game.trading.customer(), _front.merchant.counter_active()};
}

std::vector<Signal<>*> ContainerWindows::drag_preview_sources() {
    return {&_front.game.trading.changed, &_front.game.cycle.changed};
}

// Tools

std::string ContainerWindows::_use_tool(const Value& payload, const char* moved_away,
                                        const std::string& action, const Value& argument) {
    Main& game = _front.game;
    if (game.state.item(payload["uid"].whole())["inventory"] != payload["source"]) return moved_away;
    return game.act(action, argument);
}

GridOwner::Answer ContainerWindows::take_pit_drag(const Value& payload, Int pit) {
    if (!_front.game.can_act()) return "先把当前操作处理好，再来取水吧。";
    return _use_tool(payload, "瓶子已经挪走了，再拖一次吧。", "pit_take",
                     Dict{{"pit", pit}, {"vessel", payload["uid"]}});
}

GridOwner::Answer ContainerWindows::reap_drag(const Value& payload, Int uid) {
    const GameState& state = _front.game.state;
    if (!_front.game.can_act()) return "先处理完当前操作，再来收割吧。";
    const Value crop = state.item(uid);
    const Crop* plant = Crops::find(crop["state"]["species"]);
    if (!plant) return "作物已经收走了。";
    const Int seeds_before = state.units_of(plant->seed);
    const std::string refusal = _use_tool(payload, "镰刀已经挪走了，再拖一次吧。", "reap_crop",
                                          Dict{{"tool", payload["uid"]}, {"crop", uid}});
    if (!refusal.empty()) return refusal;
    _tool_message = "已经腾出这块土格了。";
    if (!Farming::ripe(crop)) return "";
    const Int seeds = state.units_of(plant->seed) - seeds_before;
    _tool_message =
        format_text("收获了%s，还留下%s×%d。", plant->name, ItemCatalog::name_of(plant->seed), seeds);
    return "";
}

GridOwner::Answer ContainerWindows::cut_drag(const Value& payload, const DragPlan& plan) {
    if (!_front.game.can_act()) return "先处理完当前操作，再来分肉吧。";
    const bool is_meat = plan.action == DragPlan::Action::cut_meat;
    const std::string refusal =
        _use_tool(payload, "剔骨刀已经挪走了，再拖一次吧。", is_meat ? "cut_meat" : "butcher",
                  Dict{{"tool", payload["uid"]}, {"target", plan.target}});
    if (refusal.empty()) _tool_message = is_meat ? "肉已分好，每份最多100克。" : "肉已分好。";
    return refusal;
}
