/*
 * Shows the catch in one grid and a bag or vehicle in a second, between which things are dragged,
 * or all fish packed with one button. The constructor builds the controls once; _refresh() fills
 * them from game.state, at the end of the constructor and again when the state reports a change.
 * _target names the inventory shown in the second grid, and _collect() packs into the same one; a
 * tab only sets it and refreshes. Refusals come back as text and end up in the status line.
 */
#include "screens/fishing/catch_page.h"

#include <algorithm>

#include "base/text.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/fishing/fishing_rods.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/field_equipment.h"
#include "screens/fishing/rod_equipment_view.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/kit/item_drag.h"
#include "screens/kit/smooth_scroll.h"

using ExpeditionTheme::add_text;
using FishingCapacity::CATCH_GRID;

static constexpr float WIDTH = 408, CELL = 36;  // of the widest grid, and of a cell in the others

namespace {

// What changes its place here is saved at once, or stays where it was.
class CatchGrid : public IllustratedGrid {
public:
    CatchGrid(Main& game, const std::string& name) : IllustratedGrid(name), _game(game) {}

protected:
    // The pointed cell is first corrected by drop_cell(). The move touches only the cycle that
    // act() hands to it, so nothing is changed here directly, and the returned text reaches
    // drag_finished().
    std::string carry_out(Cell pointed, const Value& payload) override {
        const Cell cell = drop_cell(pointed, payload);
        const auto move = [&](DayCycle& copy) {
            return ItemDrag::commit(copy.state, payload, drag_inventory(), cell);
        };
        return _game.perform([&] { return _game.cycle.act(_game.save_store, move); });
    }

private:
    Main& _game;
};

}  // namespace

static Button& add_button(Control& row, const char* caption, const char* name,
                          std::function<void()> pressed) {
    return FieldUiStyle::add_action(row, caption, name, std::move(pressed), {.font = 16, .height = 46});
}

void CatchPage::open(ExplorationPanel& panel) {
    auto& page = panel.open_above<CatchPage>(panel.game, "鱼获与背包", 20);
    page.add_way("返回", "FishingMenuBack", [&page] { page.close(); });
    page.add_way("鱼竿", "FishingRodEntry", [&page] { page._open_rod(0); });
    page.add_way("离开钓鱼", "FishingExitEntry", [&panel] { panel.look_at(ExplorationPanel::View::place); });
    page.on(page.thing_tapped, [&panel](Int uid) { panel.equipment.inspect_item(uid); });
    page.on(page.closed, [&panel] { panel.close_card(); });
    // The base has to be named, since the static open() of this class hides the one it inherits.
    page.FieldModal::open();
}

CatchPage::CatchPage(Main& shop, const std::string& title, int layer)
    : FieldModal({.name = "FishingMenu",
                  .title = title,
                  .close_name = "CloseFishingMenu",
                  .layer = layer,
                  .greatest = {448, 830}}),
      game(shop) {
    set_status(" ");
    _ways = &content().add<Row>(8.f);
    auto& list = content().add<SmoothScroll>("FishingMenuList");
    list.set_growing(true);
    _rows = &list.add<Column>(8.f);
    auto& figures = _rows->add<Row>(8.f);
    _count = &add_text(figures, "", 16);
    _count->name = "FishingCatchCount";
    _count->across = Fit::expand();
    _weight = &add_text(figures, "", 16);
    _weight->name = "FishingCatchCapacity";
    add_text(*_rows, "自动累积，可连续钓鱼；拖到下方格子，或一键收取。", 15, ExpeditionTheme::MUTED);
    _empty = &add_text(*_rows, "这里会放钓到的鱼。", 16);
    _catch = &_add_grid(*_rows, "FishingLootGrid");
    // This sets _tabs and _carried, which _refresh() uses, so it has to run before the first
    // refresh.
    _add_bags();
    _collect_button =
        &FieldUiStyle::add_action(content().add<Row>(8.f), "", "FishingStoreCatch", [this] { _collect(); },
                                  {.primary = true, .font = 17, .height = 50});
    on_later(game.state.changed, [this] { _refresh(); });
    // The signal fires only on later changes, so the first filling is done by hand, once every
    // control exists.
    _refresh();
}

void CatchPage::add_way(const char* caption, const char* name, std::function<void()> leads) {
    add_button(*_ways, caption, name, std::move(leads));
}

IllustratedGrid& CatchPage::_add_grid(Control& parent, const std::string& name) {
    auto& grid = parent.add<CatchGrid>(game, name);
    grid.warm_grid = true;
    grid.across = Fit::center();
    // An empty cell gives uid 0 and does nothing. A kind that has a rod id opens the rod's own
    // view; anything else is passed on through thing_tapped, for whoever opened the page to
    // handle.
    grid.on(grid.cell_selected, [this, &grid](Cell cell) {
        const Int uid = grid.item_at(cell);
        if (uid == 0) return;
        const bool is_rod = !FishingRods::rod_id_for_kind(game.state.item(uid)["kind"]).empty();
        is_rod ? _open_rod(uid) : thing_tapped(uid);
    });
    return grid;
}

// Out at the water he has one bag, and maybe a vehicle; at home there may be several bags.
void CatchPage::_add_bags() {
    constexpr int MOST_BESIDE_EACH_OTHER = 4;
    const std::vector<std::string> grids = FishingInventory::targets(game.cycle);
    if (grids.empty()) add_text(*_rows, "本次没有可用的背包。", 16);
    // At least one column even when there are no grids; six grids make a row of four and a row of
    // two.
    const int columns = std::clamp(static_cast<int>(grids.size()), 1, MOST_BESIDE_EACH_OTHER);
    auto& tabs = _rows->add<Grid>(columns, Size{8, 8});
    for (const std::string& grid : grids) {
        // An inventory with an owner counts as a bag, one without as the vehicle.
        const bool is_bag = !game.state.owner_of(grid).is_nothing();
        // The number counts the tabs made so far, of either kind: the first bag tab has none if
        // nothing stands before it, and a bag in second place gets " 2", in its caption and its
        // name alike.
        const std::string number = _tabs.empty() ? "" : format_text(" %d", _tabs.size() + 1);
        const std::string caption = is_bag ? "背包" + number : "载具";
        const std::string name = is_bag ? "FishingBagTab" + number : "FishingVehicleTab";
        // The grid's name is captured as a copy, because the list it comes from is gone when the
        // tab is pressed.
        Button& tab = add_button(tabs, caption.c_str(), name.c_str(), [this, grid] {
            _target = grid;
            _refresh();
        });
        _tabs.push_back({grid, caption, &tab});
    }
    float tallest = 0;  // so that nothing moves from tab to tab
    for (const std::string& grid : grids) tallest = std::max(tallest, _size_of(grid).y);
    auto& room = _rows->add<Column>();
    room.set_least_size({0, tallest});
    _carried = &_add_grid(room, "FishingCatchInventory");
}

// Cells are 36 units unless the grid would then be wider than 408: 10 columns give 360 units,
// while 12 columns shrink the cells to 34. The lower bound of 1 keeps an inventory of no columns
// from dividing by zero.
Size CatchPage::_size_of(const std::string& inventory) const {
    const Cell cells = game.state.inventories[inventory]["size"].cell();
    return cells * std::min(CELL, WIDTH / static_cast<float>(std::max<Int>(1, cells.x)));
}

// An inventory that doesn't exist hides its grid and is left before its size is looked up.
void CatchPage::_show(IllustratedGrid& grid, const std::string& inventory) {
    const bool exists = game.state.inventories.has(inventory);
    grid.set_visible(exists);
    if (!exists) return;
    grid.open_inventory(game.state, inventory, this);
    grid.set_least_size(_size_of(inventory));
}

void CatchPage::_refresh() {
    const GameState& state = game.state;
    _count->set_text(
        format_text("鱼获 · %d / %d 条", FishingCapacity::count(state), FishingCapacity::COUNT_LIMIT));
    _weight->set_text(format_text("鱼篓 %.3f / %.0f kg",
                                  static_cast<double>(FishingCapacity::weight_g(state)) / 1000,
                                  static_cast<double>(FishingCapacity::limit_g(state)) / 1000));
    _empty->set_visible(!state.inventories.has(CATCH_GRID));
    _show(*_catch, CATCH_GRID);

    // The target is empty at first and may name a grid that has no tab; either way the first tab
    // is taken. Without tabs, chosen is the end of the list, so the return below must come before
    // it is used.
    auto chosen = std::ranges::find(_tabs, _target, &Tab::grid);
    if (chosen == _tabs.end()) chosen = _tabs.begin();
    _collect_button->set_visible(!_tabs.empty());
    // The column around the grid is hidden, not just the grid, since it reserves the height of the
    // tallest inventory.
    _carried->parent_control()->set_visible(!_tabs.empty());
    if (_tabs.empty()) return;
    _target = chosen->grid;
    _show(*_carried, _target);
    for (const Tab& tab : _tabs) ExpeditionTheme::tile(*tab.button, &tab == &*chosen);
    _collect_button->set_caption("一键收进" + chosen->caption);
    _collect_button->set_enabled(!state.contents(CATCH_GRID).empty(), "鱼获格里还没有鱼。");
}

// Uses the target that the last refresh settled on. An empty answer means success, even if some
// fish found no room and stay in the catch.
void CatchPage::_collect() {
    const std::string refusal = game.act("fishing_collect", _target);
    set_status(refusal.empty() ? "鱼获已收进所选格子，放不下的鱼继续保留。" : refusal);
}

void CatchPage::_open_rod(Int uid) { set_status(RodEquipmentView::open(game, uid)); }
