#include "screens/shop/shop_floor.h"

#include <algorithm>

#include "rules/items/item_catalog.h"
#include "rules/livestock/farming.h"
#include "screens/art/palette.h"
#include "screens/day/shop_main.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_scenery.h"
#include "screens/trade/counter_trade.h"

static const Rect PLACE{{0, 342}, {480, 518}}, LIST{{6, 6}, {468, 492}};  // the list within it

namespace {

// Things lie on boards as high as a cell. Only the boards move with the list: the light behind them stays.
class Boards : public IllustratedGrid {
public:
    explicit Boards(std::string name) : IllustratedGrid(std::move(name)) { draw_grid_background = false; }

protected:
    void draw(Canvas& canvas) override {
        for (Int row = 0; row < dimensions().y; ++row) _draw_board(canvas, row);
        for (Int column = 1; column < dimensions().x; ++column) {
            const Rect cells = area({column, 0}, {1, dimensions().y});
            canvas.rectangle({cells.position, {1, cells.size.y}}, LIT.faded(0.08f));
        }
        IllustratedGrid::draw(canvas);
    }

private:
    static constexpr Color LIT = 0xf0dcae, DARK = 0x0c1412;

    // Where boards meet, in cells, and the grain between: each from, how far down, how long.
    struct Wood {
        std::array<float, 2> joints;
        std::array<std::array<float, 3>, 3> grain;
    };
    static constexpr Wood WOOD[] = {
        {{3, 7}, {{{0.6f, 0.3f, 0.7f}, {4.2f, 0.7f, 1.1f}, {8.3f, 0.4f, 0.6f}}}},
        {{1, 6}, {{{2.4f, 0.6f, 0.9f}, {3.1f, 0.8f, 0.5f}, {7.2f, 0.3f, 0.8f}}}},
        {{4, 9}, {{{1.3f, 0.4f, 0.8f}, {5.6f, 0.3f, 0.5f}, {6.8f, 0.7f, 1.2f}}}},
        {{2, 8}, {{{0.2f, 0.7f, 0.6f}, {3.4f, 0.5f, 0.9f}, {8.6f, 0.8f, 0.7f}}}},
        {{5, 7}, {{{1.8f, 0.3f, 1.1f}, {2.3f, 0.7f, 0.4f}, {8.1f, 0.6f, 0.9f}}}},
    };

    void _draw_board(Canvas& canvas, Int row) const {
        const Rect board = area({0, row}, {dimensions().x, 1});
        const auto place = [&](float column, float down) {
            return board.position + Point{column, down} * edge();
        };
        const Wood& wood = WOOD[static_cast<std::size_t>(row) % std::size(WOOD)];
        if (row % 2 == 1) canvas.rectangle(board, DARK.faded(0.05f));
        for (const float joint : wood.joints)
            if (joint < board.size.x / edge())
                canvas.rectangle({place(joint, 0), {2, board.size.y}}, DARK.faded(0.22f));
        for (const auto& [column, down, length] : wood.grain)
            if (column + length < board.size.x / edge())
                canvas.rectangle({place(column, down), {length * edge(), 1}}, DARK.faded(0.2f));
        canvas.rectangle({board.position, {board.size.x, 2}}, DARK.faded(0.27f));
        canvas.rectangle({board.position + Point{0, 2}, {board.size.x, 1}}, LIT.faded(0.1f));
    }
};

}  // namespace

ShopFloor::ShopFloor(ShopFront& front) : Panel("ShopFloor"), _front(front) {
    place(PLACE);
    style->box = Box::empty();
    auto& inside = add<Control>();
    inside.touch = Touch::ignore;
    _scroll = &inside.add<CustomerGoodsScroll>("ShopFloorScroll");
    _scroll->place(LIST);
    _scroll->set_axes(ScrollArea::Axis::bar_when_needed, ScrollArea::Axis::fixed);
    _scroll->book_touch = _scroll->mouse_item_scroll = _scroll->prefer_item_mouse_drag = true;
    _grid = &_scroll->add<Boards>("StoreInventory");
    on(_grid->cell_selected, [this](Cell cell) { _front.windows.tap(*_grid, cell); });
}

// The light under the goods, which cools down towards evening, and below the list a sill of the same boards
// as the counter above it.
void ShopFloor::draw(Canvas& canvas) {
    static constexpr float SEAMS[] = {112, 302, 386};
    static constexpr Color EVENING{0.68f, 0.8f, 1.02f, 1};
    canvas.picture(Pictures::get("shop/boards"), LIST,
                   Color::WHITE.toward(EVENING, Daylight::dusk_at(_front.game.state.minute)), {});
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
