#include "screens/day/shop_main.h"

#include "rules/business/weekly_business.h"
#include "screens/business/phone_order_pages.h"
#include "screens/expedition/departure_setup.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/guide/contextual_guide.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_notices.h"

ShopMain::ShopMain(SaveStore store) : Main("ShopMain", std::move(store)) {
    bring_up_to_date();
    _build();
}

ShopMain::ShopMain(SaveStore store, const SaveSnapshot& first_morning)
    : Main("ShopMain", std::move(store), first_morning) {
    _build();
}

void ShopMain::_build() {
    fill();
    _front = &add<ShopFront>(*this);
    on(_front->rest_wanted, [this] { preview_day(); });
    on(_front->door_wanted, [this] { _outside->departure.go_to_door(); });
    on(_front->map_wanted, [this] { _outside->departure.go_to_map(); });
    _add_outside();
    on(cycle.proficiency_leveled, [this](const std::string& learnt) {
        if (!_outside->visible()) _front->notices.add(learnt);  // at the lake it is told with the fish
    });
    begin();
    later([this] {
        if (const std::string told = bring_gear_up_to_date(); !told.empty()) _front->toast(told);
    });
}

void ShopMain::_add_outside() {
    _outside = &add<ExplorationPanel>(*this);
    on(_outside->opened, [this] {
        _front->set_visible(false);
        _front->lessons.begin("explore");
    });
    on(_outside->closed, [this](const std::string& told) {
        _front->close_popup();
        _front->set_visible(true);
        if (!told.empty()) _front->toast(told);
    });
    on(_outside->backpack_wanted, [this] { PhoneOrderPages::confirmation(*_front, "bag"); });
}

bool ShopMain::is_seen() const { return _front->on_screen() || _outside->on_screen(); }

void ShopMain::show_world() {
    if (_rent_ending) return;  // it has closed for good
    _outside->refresh();       // it opens by itself when he is out in the town
    if (_front->visible()) _front->refresh();
    if (cycle.weekly().ended()) _show_rent_ending();
}

void ShopMain::show_save_warning() {
    _front->update_save_warning();
    _outside->show_save_warning();
}

bool ShopMain::occupied() const { return busy() || _front->scene_busy() || _outside->is_playing(); }

bool ShopMain::back() {
    background.finish();
    return busy() || (_front->visible() && _front->handle_back());
}
