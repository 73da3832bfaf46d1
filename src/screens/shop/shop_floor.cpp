#include "screens/shop/shop_floor.h"

#include <algorithm>

#include "rules/items/item_catalog.h"
#include "rules/livestock/farming.h"
#include "screens/art/palette.h"
#include "screens/day/shop_main.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"

static const Rect PLACE{{0, 342}, {480, 518}}, LIST{{6, 6}, {468, 492}};  // the list within it

ShopFloor::ShopFloor(ShopFront& front) : Panel("ShopFloor"), _front(front) {
    place(PLACE);
    style->box = Box::empty();
    auto& inside = add<Control>();
    inside.touch = Touch::ignore;
    _scroll = &inside.add<CustomerGoodsScroll>("ShopFloorScroll");
    _scroll->place(LIST);
    _scroll->set_axes(ScrollArea::Axis::bar_when_needed, ScrollArea::Axis::fixed);
    _scroll->book_touch = _scroll->mouse_item_scroll = _scroll->prefer_item_mouse_drag = true;
    _grid = &_scroll->add<IllustratedGrid>("StoreInventory");
    on(_grid->cell_selected, [this](Cell cell) { _front.windows.tap(*_grid, cell); });
}

// A sill below the list, of the same boards as the counter above it.
void ShopFloor::draw(Canvas& canvas) {
    static constexpr float SEAMS[] = {112, 302, 386};
    const Rect sill{{0, LIST.bottom() + 4}, {PLACE.size.x, PLACE.size.y - LIST.bottom() - 4}};
    canvas.rectangle(sill, Palette::WOOD[1]);
    canvas.rectangle({sill.position, {sill.size.x, 2}}, Palette::WOOD[2]);
    for (float seam : SEAMS)
        canvas.rectangle({{seam, sill.top() + 2}, {2, sill.size.y - 2}}, Palette::WOOD[0]);
}

float ShopFloor::inventory_edge() const {
    Int columns = _front.game.state.inventories["shop"]["size"].cell().x;
    return (LIST.size.x - _scroll->bar_width()) / static_cast<float>(std::max<Int>(1, columns));
}

// Nobody has to look into every trough for what is ripe: the thing that the grid shows says so.
static void tell_what_is_ripe(const Farming& farming, std::vector<Value>& things) {
    for (Value& thing : things) {
        if (thing["kind"] == "soil" &&
            std::ranges::any_of(farming.crops(thing["uid"].whole()), Farming::ripe))
            thing.set("ripe", true);
    }
}

void ShopFloor::reveal(Int uid) {
    static constexpr float ABOVE = 40;  // of what lies there stays in sight
    const Value& thing = _front.game.state.item(uid);
    const float top = static_cast<float>(thing["y"].whole()) * inventory_edge(),
                height = static_cast<float>(ItemCatalog::item_footprint(thing).y) * inventory_edge(),
                seen_from = _scroll->offset().y;
    if (top < seen_from || top + height > seen_from + _scroll->size().y)
        _scroll->set_offset({0, std::max(0.f, top - ABOVE)});
}

void ShopFloor::refresh() {
    const GameState& state = _front.game.state;
    Cell size = state.inventories["shop"]["size"].cell();
    _grid->set_least_size(size * inventory_edge());
    _front.windows.bind(*_grid, "shop");
    std::vector<Value> things = _front.counter.visible_stock("shop");
    tell_what_is_ripe(_front.game.farming, things);
    _grid->show_inventory(size, things, _front.selected_uid, state.day);
}
