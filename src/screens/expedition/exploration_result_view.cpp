/*
 * Shows what is in the bag, and in the vehicle's cargo if there is one, as grids one below the
 * other, with the buttons for the next step under them. The constructor reads the game state and
 * fills the grids; after that only sizes change, when a resize notice leads to _fit(). The buttons
 * merely send the signals home, back and transfer. Nothing here moves things or fills a grid a
 * second time, so whoever answers transfer must see to it that the new contents are shown.
 */
#include "screens/expedition/exploration_result_view.h"

#include "engine/label.h"
#include "engine/picture_view.h"
#include "rules/trips/vehicles.h"
#include "screens/art/shop_art.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/kit/smooth_scroll.h"

static constexpr float WIDTH = 376, LEAST_EDGE = 36, MOST_EDGE = 64,
                       INSIDE = 24;  // margins of a panel, both sides together
static const Cell NO_BAG{4, 6};
static constexpr FieldUiStyle::ActionLook USUAL{.font = 18, .height = 52},
    PRIMARY{.primary = true, .font = 18, .height = 52};

using ExpeditionTheme::add_text, FieldUiStyle::add_action;

ExplorationResultView::ExplorationResultView(const GameState& state, Int bag, const std::string& vehicle,
                                             Moment moment)
    : Control("ExplorationResultView"), _rows(&add<Column>(10.f)) {
    touch = Touch::ignore;
    down = Fit::expand();
    _rows->fill();
    _rows->align = Align::center;
    // An unknown bag is drawn as a plain "bag", so that this page also works for a player who has
    // none.
    const std::string kind = state.has_item(bag) ? state.item(bag)["kind"].text() : "bag";
    _bag = _add_store(state, state.inner_id(bag), ShopArt::texture(kind),
                      kind == "large_bag" ? "随身大背包" : "随身背包", "ResultBag");
    // Without a known vehicle that has a cargo inventory _cargo keeps its null pointers, by which
    // _fit() leaves it out.
    if (Vehicles::find(vehicle) && state.inventories.has(Vehicles::cargo_id(vehicle)))
        _add_cargo(state, state.has_item(bag), vehicle);
    auto& answers = _rows->add<Row>(10.f);
    answers.across = Fit::center();
    answers.set_least_size({WIDTH, 0});
    if (moment == Moment::before)
        add_action<Button>(answers, "返回", "ResultBack", [this] { back(); }, USUAL);
    add_action<Button>(answers, "回家", "ResultHome", [this] { home(); }, PRIMARY).across = Fit::expand(1.5f);
}

ExplorationResultView::Store ExplorationResultView::_add_store(const GameState& state,
                                                               const std::string& inventory,
                                                               const Picture& picture,
                                                               const std::string& title,
                                                               const std::string& name) {
    // INSIDE is twice this 12, so a change here has to be made there too, or the grids no longer
    // fit the panel's width.
    auto& panel = _rows->add<Panel>(FieldUiStyle::panel(12));
    panel.across = Fit::center();
    auto& rows = panel.add<Column>(8.f);
    auto& heading = rows.add<Row>(8.f);
    heading.add<PictureView>(picture, Size{44, 28}).down = Fit::center();
    add_text(heading, title, 18).down = Fit::center();
    auto& list = rows.add<SmoothScroll>(name + "List");
    auto& middle = list.add<Center>();
    auto& grid = middle.add<IllustratedGrid>(name);
    grid.warm_grid = true;
    grid.touch = Touch::ignore;
    const Cell size = state.inventories[inventory]["size"].cell();
    // An inventory without a size gets an empty grid's usual measure, 4 by 6. It also keeps _fit()
    // from dividing by zero columns.
    grid.show_inventory(size.x > 0 ? size : NO_BAG, state.contents(inventory), 0, state.day);
    return {&grid, &list};
}

void ExplorationResultView::_add_cargo(const GameState& state, bool has_bag, const std::string& vehicle) {
    Button& button =
        add_action<Button>(*_rows, "一键转移 ↓", "TransferToCargo", [this] { transfer(); }, PRIMARY);
    button.across = Fit::center();
    button.set_least_size({WIDTH, 48});
    // The button stays in its place without a bag, but there is nothing to move things out of.
    button.set_enabled(has_bag);
    const Picture picture = ShopArt::texture("vehicles/" + Vehicles::body_of(state, vehicle) + "_small");
    _cargo = _add_store(state, Vehicles::cargo_id(vehicle), picture,
                        Vehicles::name_of(state, vehicle) + " · 载具物资", "ResultCargo");
    add_text(*_rows, "仅转移材料，装不下的留在背包。", 15).align = Align::center;
}

void ExplorationResultView::notice(Notice notice) {
    if (notice == Notice::resized) _fit();
}

// Both grids have cells of one size, so small that everything is seen at once. Only what would get too small
// scrolls.
void ExplorationResultView::_fit() {
    std::vector<Store> stores{_bag, _cargo};
    std::erase_if(stores, [](const Store& store) { return !store.grid; });
    const float width = std::min(WIDTH, size().x) - INSIDE;
    Cell cells;  // of all grids, one below the other
    for (const Store& store : stores) {
        // The heights from the last call have to go first, as least_height() below would count
        // them and leave too little room.
        store.list->set_least_size({width, 0});
        cells = {std::max(cells.x, store.grid->dimensions().x), cells.y + store.grid->dimensions().y};
    }
    // What headings, margins and buttons leave over is shared by all rows. Say a bag of 4 by 6 and
    // a cargo of 6 by 4, so 6 columns and 10 rows, in 352 of width: with 400 of room a cell gets
    // 40. With 300 it would be 30, so it stays at 36.
    const float room = size().y - _rows->least_height(size().x), rows = static_cast<float>(cells.y);
    const float edge =
        std::min({MOST_EDGE, width / static_cast<float>(cells.x), std::max(LEAST_EDGE, room / rows)});
    for (const Store& store : stores) {
        const Size needed = store.grid->dimensions() * edge;
        store.grid->set_least_size(needed);
        // When LEAST_EDGE makes the grids higher than the room, each list shrinks by the same
        // share. In the example with 300 of room that is 300 / 360, so lists of 216 and 144 become
        // 180 and 120.
        store.list->set_least_size({width, needed.y * std::min(1.f, room / (rows * edge))});
    }
}
