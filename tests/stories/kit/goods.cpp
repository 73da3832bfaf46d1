/*
 * Shows a shop floor and a bag as two grids over one game state, so that things can be carried
 * between them. Every change of the state draws both grids again, and a tap on a cell marks what
 * lies there and tells about it through said. The world has to be filled and both grids made
 * before the first drawing.
 */
#include "goods.h"

#include "base/text.h"
#include "rules/items/item_catalog.h"
#include "screens/kit/smooth_scroll.h"

static constexpr float CELL = 45, SHOWN_ROWS = 5.5f;
static const Cell FLOOR{10, 12}, BAG{6, 2};

Goods::Goods() : Column(8.f, "Goods") {
    _fill();
    auto& list = add<SmoothScroll>();
    // Shows 5.5 * 45 = 247.5 of the floor's 12 * 45 = 540, so the lower rows are reached only by
    // scrolling.
    list.set_least_size({0, SHOWN_ROWS * CELL});
    _floor = &list.add<IllustratedGrid>("Floor");
    _bag = &add<IllustratedGrid>("Bag");
    _bag->warm_grid = true;
    for (IllustratedGrid* grid : {_floor, _bag}) {
        Cell cells = grid == _floor ? FLOOR : BAG;
        grid->set_least_size(cells * CELL);
        on(grid->cell_selected, [this, grid](Cell cell) { _tell(*grid, cell); });
    }
    // Connected only now, as _show needs both grids. The filling above went by unheard, hence the
    // call that follows.
    on(_state.changed, [this] { _show(); });
    _show();
}

void Goods::_fill() {
    _state.individual_items = true;
    _state.inventories = Dict{{"shop", Dict{{"size", FLOOR}, {"kind", "shop"}, {"owner", 0}}},
                              {"bag", Dict{{"size", BAG}, {"kind", "bag"}, {"owner", 0}}}};
    // What a row leaves out takes the defaults: one piece, no properties, not turned. The eggs lie
    // in the last cell of the floor, {9, 11} of 10 by 12.
    struct {
        const char* kind;
        Cell cell;
        Int quantity = 1;
        Dict properties;
        bool rotated = false;
    } const THINGS[] = {
        {"crowbar", {0, 0}},
        {"scrap", {5, 0}, 3},
        {"scrap", {6, 0}, 2},
        {"crate", {8, 0}, 1, Dict{{"box_number", "12"}}},
        {"boning_knife", {0, 1}},
        {"rat", {2, 1}, 1, Dict{{"sex", "female"}, {"age", 3}}},
        {"rat", {4, 1}, 1, Dict{{"sex", "male"}, {"age", 3}, {"locked", true}}},
        {"wolf_pelt", {0, 3}, 1, Dict{{"pelt_quality", 2}}},
        {"crowbar", {4, 3}, 1, {}, true},
        {"rat_meat", {5, 3}, 1, Dict{{"fish_species", "crucian"}}},
        {"water", {6, 3}},
        {"heirloom_pickles", {7, 3}},
        {"egg", {9, 11}, 4},
    };
    for (const auto& thing : THINGS)
        _state.add_item(thing.kind, "shop", thing.cell, thing.quantity, thing.properties, thing.rotated);
}

void Goods::_show() {
    for (IllustratedGrid* grid : {_floor, _bag}) {
        std::string inventory = grid == _floor ? "shop" : "bag";
        // Passing on the grid's own selection keeps it through the drawing.
        grid->open_inventory(_state, inventory, this, grid->selected_uid());
    }
}

void Goods::_tell(const IllustratedGrid& grid, Cell cell) {
    Int uid = _state.item_at(grid.drag_inventory(), cell);
    // Both grids are given the same uid, so the two share one selection; an empty cell gives 0 and
    // is passed on likewise.
    for (IllustratedGrid* each : {_floor, _bag})
        each->show_inventory(each->dimensions(), each->entries(), uid, _state.day);
    const Value& item = _state.item(uid);
    if (uid == 0) return said(format_text("%d,%d 是空的。", cell.x, cell.y));
    said(format_text("%s在 %d,%d。", ItemCatalog::get_definition(item["kind"]).name, item["x"].whole(),
                     item["y"].whole()));
}
