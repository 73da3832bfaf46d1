#include "screens/shop/container_windows.h"

#include "screens/day/shop_main.h"
#include "screens/facilities/facility_panels.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"

void ContainerWindows::bind(IllustratedGrid& grid, const std::string& inventory) {
    grid.bind_drag(&_front.game.state, inventory, this);
}

void ContainerWindows::tap(const std::string& inventory, Cell cell) {
    if (_front.counter.quick_sale_cell(inventory, cell)) return;
    Int uid = _front.game.state.item_at(inventory, cell);
    if (uid == 0 || recall_item_window(uid)) return;
    _front.facilities.open_item(uid);
}

void ContainerWindows::open_container_window(const std::string&, bool) {}
bool ContainerWindows::recall_item_window(Int) { return false; }
void ContainerWindows::hide_all() {}
void ContainerWindows::refresh() {}

void ContainerWindows::drag_finished(const std::string& error) { _front.toast(error); }
GridOwner::Answer ContainerWindows::take_pit_drag(const Value&, Int) { return {}; }
GridOwner::Answer ContainerWindows::reap_drag(const Value&, Int) { return {}; }
GridOwner::Answer ContainerWindows::cut_drag(const Value&, const DragPlan&) { return {}; }
Value ContainerWindows::drag_preview_context() const { return {}; }
std::vector<Signal<>*> ContainerWindows::drag_preview_sources() { return {}; }
