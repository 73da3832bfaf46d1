/*
 * Shows one inventory in a window, with a title bar, a status text, a scrolling grid and a row of
 * buttons chosen by its kind. The constructor builds the controls once; refresh then reads the
 * state anew, fills heading, status and grid, and ends in _fit, which settles the sizes. Two ids
 * are kept apart: owner is the item that the inventory belongs to, while source_item_uid is set
 * here only if the inventory is that item's inner one. resting_place uses the finished size to
 * find a spot that covers little of what the player needs.
 */
#include "screens/shop/container_window.h"

#include <limits>

#include "base/text.h"
#include "rules/facilities/tool_actions.h"
#include "rules/guide/item_hints.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/husbandry.h"
#include "rules/livestock/livestock.h"
#include "rules/trade/trading.h"
#include "screens/day/shop_main.h"
#include "screens/facilities/facility_management.h"
#include "screens/guide/covered_places.h"
#include "screens/guide/places.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/mobile_readability.h"
#include "screens/kit/touch_action_button.h"
#include "screens/livestock/animal_management.h"
#include "screens/livestock/field_care_view.h"
#include "screens/shop/container_management.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_floor.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"

using FacilityButtonStyle::Role;

// _fit measures against this: a larger grid gets scroll bars, or smaller cells if its kind is
// shown whole.
static constexpr Size GREATEST{460, 660};
static constexpr float LEAST_WIDTH = 244;  // a name and its buttons need that much

// Boxes are packed and sorted: the player wants to see all of one.
static bool is_shown_whole(const std::string& kind) {
    return is_one_of(kind, {"crate", "equipment_storage"});
}

ContainerWindow::ContainerWindow(ShopFront& front, const std::string& shown)
    : ShopWindow(front, "Window_" + shown, front.game.state.inventories[shown]["owner"].whole()),
      inventory(shown) {
    // Otherwise source_item_uid is left alone, and the check at the end of the constructor takes 0
    // to mean an inventory that isn't the owner's inner one.
    if (front.game.state.inner_id(owner) == inventory) source_item_uid = owner;
    set_least_size({LEAST_WIDTH, 0});

    auto& column = add<Column>(8.f);
    _add_title_bar(column);
    _status = &column.add<Label>("", Font{15}, "ContainerStatus");
    _status->wrap();
    _status->even_lines = true;
    _scroll = &column.add<CustomerGoodsScroll>("ContainerScroll");
    _scroll->set_axes(ScrollArea::Axis::bar_when_needed, ScrollArea::Axis::bar_when_needed);
    _scroll->book_touch = _scroll->mouse_item_scroll = _scroll->prefer_item_mouse_drag = true;
    _scroll->across = Fit::center();
    _grid = &_scroll->add<IllustratedGrid>("Grid_" + inventory);
    on(_grid->cell_selected, [this](Cell cell) { _front.windows.tap(*_grid, cell); });
    _add_buttons(column);
    // All controls must exist by now, since refresh writes to the status and the grid and measures
    // the scroll area.
    refresh();
    const bool serves_herd = Livestock::houses_animals(front.game.state.item(owner)["kind"]);
    if (serves_herd && source_item_uid == 0) stand_above_floor();
}

void ContainerWindow::_add_title_bar(Control& column) {
    Row& bar = add_title_bar(column);
    if (inventory == "promotion") {
        auto& rules = bar.add<TouchActionButton>(
            "说明", "DisplayRules", [this] { _front.toast(_front.game.trading.display_description()); });
        FacilityButtonStyle::apply(rules);
    }
    add_close(bar);
}

void ContainerWindow::_add_buttons(Control& column) {
    const std::string& kind = _front.game.state.inventory_kind(inventory);
    auto& row = column.add<Row>(8.f);
    auto add_button = [&](const char* caption, const char* name, std::function<void()> action,
                          Role role = Role::secondary) {
        auto& button = row.add<TouchActionButton>(caption, name, std::move(action));
        FacilityButtonStyle::apply(button, role);
        button.across = Fit::expand();
    };
    // The order matters for a kind that both checks accept: it gets the container's page, and
    // there are never two management buttons.
    if (ContainerManagement::is_managed(kind))
        add_button("管理", "ContainerManage",
                   [this] { ContainerManagement::open_inventory(_front, inventory); });
    else if (FacilityPanels::has_management(kind))
        add_button("管理", "AnimalManage", [this] { FacilityPanels::open_management(_front, inventory); });
    if (kind == "soil")
        add_button("批量管理", "SoilBulkManage",
                   [this] { ShopQuickActionsView::soil(_front, source_item_uid); });
    // Feeding takes owner, which is set in any case, while source_item_uid may be 0 here.
    if (kind == "feeder")
        add_button("投喂", "FeedConfirm", [this] { AnimalManagement::feed(_front, owner); }, Role::primary);
    row.set_visible(!row.children().empty());
}

std::string ContainerWindow::_heading() const {
    const GameState& state = _front.game.state;
    if (inventory == "promotion") return "宣传";
    const Value& thing = state.item(source_item_uid);
    // Homes of animals go by the name that husbandry gives them, other things by the name of their
    // inventory.
    const std::string name = Livestock::houses_animals(thing["kind"])
                                 ? _front.game.husbandry.home_name(source_item_uid)
                                 : state.inventory_name(inventory);
    if (!FacilityUpgrade::has_upgrades(thing["kind"])) return name;
    // At level 2 the heading ends in "Lv.2".
    return format_text("%s Lv.%d", name, FacilityUpgrade::level(thing));
}

static std::string population(const Husbandry& husbandry, const Value& home) {
    const std::vector<Value> inside = husbandry.state.contents(home["inner"]);
    const Int residents = std::ssize(husbandry.rats(home["inner"]));
    const Int limit = FacilityUpgrade::limit(home, "population");
    const Int uid = home["uid"].whole();
    // What is inside but isn't among the rats is taken for loose food: with 3 residents and 5
    // things inside, 3 < 5 adds the hint about the feeder.
    const bool has_loose_food = residents < std::ssize(inside);
    // Advice to upgrade would be wrong at the top level, so there the text just says that the home
    // is full.
    const char* full =
        FacilityUpgrade::level(home) < FacilityUpgrade::TOP_LEVEL ? " · 已满，升级可增加上限" : " · 已满";
    // With a limit of 4, a fourth resident brings the text for a full home; with 3 it says instead
    // that free cells and the limit are counted separately.
    return format_text("住户 %d / %d 只%s\n食物 %d · 今晚要 %d kcal%s", residents, limit,
                       residents >= limit ? full : " · 空格和住户上限分别计算", husbandry.stored_kcal(uid),
                       husbandry.feed_kcal_requirement(uid),
                       has_loose_food ? "\n笼里的饲料要放进「管理」的投食器才算数。" : "");
}

// What it holds in all, where that isn't to be seen.
std::string ContainerWindow::_sum() const {
    const GameState& state = _front.game.state;
    const std::string& kind = state.inventory_kind(inventory);
    const Value& home = state.item(owner);
    if (Livestock::houses_animals(kind)) return population(_front.game.husbandry, home);
    if (kind == "pickle_jar") return ItemHints::of(state, home);
    // An empty text makes refresh hide the status label.
    if (kind != "feeder") return "";
    return format_text("待投喂 %d kcal · 食槽 %d kcal", ToolActions::pending_kcal(state, owner),
                       home["state"]["feed_kcal"].whole());
}

void ContainerWindow::refresh() {
    const GameState& state = _front.game.state;
    // Heading and status come before _fit, because their height, and whether the status is visible
    // at all, decides how much room is left for the grid.
    set_heading(_heading());
    _status->set_text(_sum());
    _status->set_visible(!_status->text().empty());
    _front.windows.bind(*_grid, inventory);
    // The stock comes from the counter and not straight from the state, so the grid shows what the
    // counter counts as visible.
    _grid->show_inventory(state.inventories[inventory]["size"].cell(),
                          _front.counter.visible_stock(inventory), _front.selected_uid, state.day);
    _fit();
}

void ContainerWindow::_fit() {
    // Comes first, since it may change the controls that are measured below.
    MobileReadability::touch_controls(*this);
    const Cell cells = _grid->dimensions();
    // The height of everything but the scroll area, measured at the greatest width. If the window
    // needs 200 and the scroll area 80 of that, 120 is left, and the grid has 660 - 120 = 540 of
    // height as its room.
    const float chrome = least_height(GREATEST.x) - _scroll->least_height(GREATEST.x);
    const Size room = GREATEST - Size{sides().left + sides().right, chrome};
    float edge = _front.floor.inventory_edge();
    // Cells are normally as large as those of the shop floor; here they shrink until the grid fits
    // both ways. With a room of 440 by 540, 10 by 10 cells and an edge of 48, the least of 48, 44
    // and 54 is 44, and no bar is needed.
    if (is_shown_whole(_front.game.state.inventory_kind(inventory)))
        edge = std::min({edge, room.x / (cells * 1.f).x, room.y / (cells * 1.f).y});

    const Size grid = cells * edge;
    // A grid that is too high gets a bar at its side, which costs width, and one that is too wide
    // gets a bar that costs height. The bar is added to the size so that it doesn't cover cells,
    // as far as the room allows.
    const Size bars{grid.y > room.y ? _scroll->bar_width() : 0, grid.x > room.x ? _scroll->bar_width() : 0};
    _grid->set_least_size(grid);
    _scroll->set_least_size({std::min(room.x, grid.x + bars.x), std::min(room.y, grid.y + bars.y)});
}

// Low, so that what lies in it can be carried to the counter, and in the middle, unless it would hide there
// what the player may want to carry into it: what stands on the floor, most of all around the box itself.
Point ContainerWindow::resting_place() {
    constexpr float FLOOR = 348, AROUND = 5, WAY = 20;  // a slip of a thing isn't worth a long way
    const float step = _front.floor.inventory_edge();
    const Point canvas = _front.canvas.window_rect().position;
    CoveredPlaces covered(_front, *this);
    // Only a box standing in the shop itself has surroundings to keep free: its footprint, grown
    // by one cell, counts with the weight AROUND.
    if (const Value& box = _front.game.state.item(owner); box["inventory"] == "shop")
        covered.add(Places::on_grid(_front.floor.grid(), {box["x"].whole(), box["y"].whole()},
                                    ItemCatalog::item_footprint(box))
                        .grown(step),
                    AROUND);
    const float right = bounds.x - size().x;
    // In the middle and as low as the bounds allow; the other places are measured by their
    // distance from here.
    const Point usual = kept_inside({right / 2, bounds.y}, size());
    Point best = usual;
    float least = std::numeric_limits<float>::infinity();
    // The first test lets the usual height be tried even if a tall window starts above FLOOR. From
    // 450 with a step of 48 the tops are 450, 402 and 354; from 300 there is just the one.
    for (float top = usual.y; top == usual.y || top >= FLOOR; top -= step) {
        for (const float left : {usual.x, 0.f, right}) {
            const Point place{left, top};
            // Places are relative to the canvas, so its position is added before comparing them
            // with what is covered. Each unit of way costs WAY, so moving must uncover more than
            // it costs.
            const float cost = covered.cost({canvas + place, size()}) + WAY * distance(place, usual);
            // On equal cost the earlier place stays, and the usual one is tried first.
            if (cost >= least) continue;
            least = cost;
            best = place;
        }
    }
    return best;
}

bool ContainerWindow::is_gone() const { return !_front.game.state.inventories.has(inventory); }

void ContainerWindow::notice(Notice notice) {
    ShopWindow::notice(notice);
    // The floor's cell size may change with the game's window, so the grid is measured again. A
    // hidden window is skipped.
    if (notice == Notice::window_resized && visible()) _fit();
}
