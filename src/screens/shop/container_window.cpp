#include "screens/shop/container_window.h"

#include "base/text.h"
#include "rules/items/facility_upgrade.h"
#include "rules/livestock/livestock.h"
#include "rules/trade/trading.h"
#include "screens/day/shop_main.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/mobile_readability.h"
#include "screens/kit/touch_action_button.h"
#include "screens/livestock/field_care_view.h"
#include "screens/shop/container_management.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_floor.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"

static constexpr Size GREATEST{460, 660};
static constexpr float LEAST_WIDTH = 244;  // a name and its buttons need that much

static bool houses_animals(const std::string& kind) { return is_one_of(kind, {"cage", "coop"}); }
// Boxes are packed and sorted: the player wants to see all of one.
static bool is_shown_whole(const std::string& kind) {
    return is_one_of(kind, {"crate", "equipment_storage"});
}

ContainerWindow::ContainerWindow(ShopFront& front, std::string shown)
    : FloatingFrame("Window_" + shown), inventory(std::move(shown)), _front(front) {
    const GameState& state = front.game.state;
    const Int owner = state.inventories[inventory]["owner"].whole();
    allow_outside = true;
    if (state.inner_id(owner) == inventory) source_item_uid = owner;
    set_least_size({LEAST_WIDTH, 0});

    auto& column = add<Column>(8.f);
    _add_title_bar(column);
    _scroll = &column.add<CustomerGoodsScroll>("ContainerScroll");
    _scroll->set_axes(ScrollArea::Axis::bar_when_needed, ScrollArea::Axis::bar_when_needed);
    _scroll->book_touch = _scroll->mouse_item_scroll = _scroll->prefer_item_mouse_drag = true;
    _scroll->across = Fit::center();
    _grid = &_scroll->add<IllustratedGrid>("Grid_" + inventory);
    on(_grid->cell_selected, [this](Cell cell) { _front.windows.tap(*_grid, cell); });
    _add_buttons(column);
    refresh();
}

void ContainerWindow::_add_title_bar(Control& column) {
    auto& bar = column.add<Row>();
    _title = &bar.add<Label>();
    FacilityButtonStyle::apply_header(*_title, bar);
    use_handle(bar);
    if (inventory == "promotion") {
        auto& rules = bar.add<TouchActionButton>(
            "说明", "DisplayRules", [this] { _front.toast(_front.game.trading.display_description()); });
        FacilityButtonStyle::apply(rules);
    }
    auto& close = bar.add<TouchActionButton>("×", "CloseWindow", [this] { set_visible(false); });
    FacilityButtonStyle::apply(close, FacilityButtonStyle::Role::close);

    if (!houses_animals(_front.game.state.inventory_kind(inventory))) return;
    _residents = &column.add<Label>("", Font{15}, "PopulationInfo");
    _residents->wrap();
}

void ContainerWindow::_add_buttons(Control& column) {
    const std::string& kind = _front.game.state.inventory_kind(inventory);
    auto add_button = [&](const char* caption, const char* name, std::function<void()> action) {
        FacilityButtonStyle::apply(column.add<TouchActionButton>(caption, name, std::move(action)));
    };
    if (ContainerManagement::is_managed(kind))
        add_button("管理", "ContainerManage",
                   [this] { ContainerManagement::open_inventory(_front, inventory); });
    if (kind == "soil")
        add_button("批量管理", "SoilBulkManage",
                   [this] { ShopQuickActionsView::soil(_front, source_item_uid); });
}

std::string ContainerWindow::_heading() const {
    const GameState& state = _front.game.state;
    if (inventory == "promotion") return "宣传";
    const std::string name = state.inventory_name(inventory);
    const Value& owner = state.item(source_item_uid);
    if (!FacilityUpgrade::has_upgrades(owner["kind"])) return name;
    return format_text("%s Lv.%d", name, FacilityUpgrade::level(owner));
}

// The window is as wide as its name needs, within reason.
void ContainerWindow::_show_heading() {
    static constexpr float WIDEST = 320, ENDS = 26;  // of the plate behind it
    const std::string heading = _heading();
    const float width = TextLayout(heading, _title->style[&LabelLook::font]).size().x;
    _title->set_text(heading);
    _title->set_least_size({std::min(WIDEST, std::ceil(width) + ENDS), 44});
}

std::string ContainerWindow::_population() const {
    const GameState& state = _front.game.state;
    const Int residents = std::ranges::count_if(
        state.contents(inventory), [](const Value& item) { return Livestock::is_animal(item["kind"]); });
    const Int limit = FacilityUpgrade::limit(state.owner_of(inventory), "population");
    return format_text("住户 %d / %d 只%s", residents, limit,
                       residents >= limit ? " · 已满，升级可增加上限" : " · 空格和住户上限分别计算");
}

void ContainerWindow::refresh() {
    const GameState& state = _front.game.state;
    _show_heading();
    if (_residents) _residents->set_text(_population());
    _front.windows.bind(*_grid, inventory);
    _grid->show_inventory(state.inventories[inventory]["size"].cell(),
                          _front.counter.visible_stock(inventory), _front.selected_uid, state.day);
    _fit();
}

void ContainerWindow::_fit() {
    MobileReadability::touch_controls(*this);
    const Cell cells = _grid->dimensions();
    const float chrome = least_height(GREATEST.x) - _scroll->least_height(GREATEST.x);
    const Size room = GREATEST - Size{sides().left + sides().right, chrome};
    float edge = _front.floor.inventory_edge();
    if (is_shown_whole(_front.game.state.inventory_kind(inventory)))
        edge = std::min({edge, room.x / (cells * 1.f).x, room.y / (cells * 1.f).y});

    const Size grid = cells * edge;
    const Size bars{grid.y > room.y ? _scroll->bar_width() : 0, grid.x > room.x ? _scroll->bar_width() : 0};
    _grid->set_least_size(grid);
    _scroll->set_least_size({std::min(room.x, grid.x + bars.x), std::min(room.y, grid.y + bars.y)});
}

void ContainerWindow::notice(Notice notice) {
    FloatingFrame::notice(notice);
    if (notice == Notice::window_resized && visible()) _fit();
    if (notice == Notice::hidden) _front.windows.window_closed();
}
