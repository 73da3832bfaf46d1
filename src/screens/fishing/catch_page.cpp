#include "screens/fishing/catch_page.h"

#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/fishing_rods.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/field_equipment.h"
#include "screens/fishing/rod_equipment_view.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/kit/smooth_scroll.h"

using ExpeditionTheme::add_text;
using FishingCapacity::CATCH_GRID;

static constexpr float WIDTH = 408, CELL = 36;  // of the widest grid, and of a cell in the others

static Button& add_button(Control& row, const char* caption, const char* name,
                          std::function<void()> pressed) {
    return FieldUiStyle::add_action(row, caption, name, std::move(pressed), {.font = 16, .height = 46});
}

void CatchPage::open(ExplorationPanel& panel) {
    auto& page = panel.open_above<CatchPage>(panel);
    page.on(page.closed, [&panel] { panel.close_card(); });
    page.FieldModal::open();
}

CatchPage::CatchPage(ExplorationPanel& panel)
    : FieldModal({.name = "FishingMenu",
                  .title = "鱼获与背包",
                  .close_name = "CloseFishingMenu",
                  .greatest = {448, 830}}),
      _panel(panel) {
    set_status(" ");
    auto& ways = content().add<Row>(8.f);
    add_button(ways, "返回", "FishingMenuBack", [this] { close(); });
    add_button(ways, "鱼竿", "FishingRodEntry", [this] { _open_rod(0); });
    add_button(ways, "离开钓鱼", "FishingExitEntry",
               [this] { _panel.look_at(ExplorationPanel::View::place); });

    auto& list = content().add<SmoothScroll>("FishingMenuList");
    list.set_growing(true);
    auto& rows = list.add<Column>(8.f);
    auto& figures = rows.add<Row>(8.f);
    _count = &add_text(figures, "", 16);
    _count->name = "FishingCatchCount";
    _count->across = Fit::expand();
    _weight = &add_text(figures, "", 16);
    _weight->name = "FishingCatchCapacity";
    add_text(rows, "自动累积，可连续钓鱼；拖到下方格子，或一键收取。", 15, ExpeditionTheme::MUTED);
    _empty = &add_text(rows, "这里会放钓到的鱼。", 16);
    _catch = &_add_grid(rows, "FishingLootGrid");

    auto& tabs = rows.add<Row>(8.f);
    const std::vector<std::string> carried = panel.outing.carried_grids();
    _target = carried.empty() ? "" : carried.front();
    _bag_tab = &add_button(tabs, "背包", "FishingBagTab", [this, carried] { _choose(carried.front()); });
    _vehicle_tab =
        &add_button(tabs, "载具", "FishingVehicleTab", [this, carried] { _choose(carried.back()); });
    _vehicle_tab->set_visible(carried.size() > 1);
    _carried = &_add_grid(rows, "FishingCatchInventory");
    _collect_button =
        &FieldUiStyle::add_action(content().add<Row>(8.f), "", "FishingStoreCatch", [this] { _collect(); },
                                  {.primary = true, .font = 17, .height = 50});
    on_later(panel.game.state.changed, [this] { _refresh(); });
    _refresh();
}

std::string CatchPage::move_error() const { return _panel.game.obstacle(); }

IllustratedGrid& CatchPage::_add_grid(Control& parent, const std::string& name) {
    auto& grid = parent.add<IllustratedGrid>(name);
    grid.warm_grid = true;
    grid.across = Fit::center();
    grid.on(grid.cell_selected, [this, &grid](Cell cell) {
        if (const Int uid = grid.item_at(cell)) _inspect(uid);
    });
    return grid;
}

void CatchPage::_refresh() {
    GameState& state = _panel.game.state;
    _count->set_text(
        format_text("鱼获 · %d / %d 条", FishingCapacity::count(state), FishingCapacity::COUNT_LIMIT));
    _weight->set_text(format_text("鱼篓 %.3f / %.0f kg",
                                  static_cast<double>(FishingCapacity::weight_g(state)) / 1000,
                                  static_cast<double>(FishingCapacity::limit_g(state)) / 1000));
    _empty->set_visible(!state.inventories.has(CATCH_GRID));
    const auto show = [&](IllustratedGrid& grid, const std::string& inventory) {
        const Cell cells = state.inventories[inventory]["size"].cell();
        grid.set_visible(cells.x > 0);
        if (cells.x == 0) return;
        grid.open_inventory(state, inventory, this);
        grid.set_least_size(cells * std::min(CELL, WIDTH / static_cast<float>(cells.x)));
    };
    show(*_catch, CATCH_GRID);
    show(*_carried, _target);
    const bool to_bag = _target == _panel.outing.carried_grids().front();
    ExpeditionTheme::tile(*_bag_tab, to_bag);
    ExpeditionTheme::tile(*_vehicle_tab, !to_bag);
    _collect_button->set_caption(to_bag ? "一键收进背包" : "一键收进载具");
    _collect_button->set_enabled(!state.contents(CATCH_GRID).empty(), "鱼获格里还没有鱼。");
}

void CatchPage::_choose(const std::string& target) {
    _target = target;
    _refresh();
}

void CatchPage::_collect() {
    const std::string refusal = _panel.perform("fishing_collect", _target);
    set_status(refusal.empty() ? "鱼获已收进所选格子，放不下的鱼继续保留。" : refusal);
}

void CatchPage::_inspect(Int uid) {
    const bool is_rod = !FishingRods::rod_id_for_kind(_panel.game.state.item(uid)["kind"]).empty();
    is_rod ? _open_rod(uid) : _panel.equipment.inspect_item(uid);
}

void CatchPage::_open_rod(Int uid) { set_status(RodEquipmentView::open(_panel.game, uid)); }
