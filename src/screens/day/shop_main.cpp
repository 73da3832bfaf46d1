#include "screens/day/shop_main.h"

#include "rules/business/weekly_business.h"
#include "screens/shop/shop_front.h"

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
    on(cycle.proficiency_leveled, [this](const std::string& learnt) { _front->toast(learnt); });
    begin();
}

bool ShopMain::is_seen() const { return _front->on_screen(); }

void ShopMain::show_world() {
    if (_rent_ending) return;  // it has closed for good
    _front->refresh();
    if (cycle.weekly().ended()) _show_rent_ending();
}

void ShopMain::show_save_warning() { _front->update_save_warning(); }

bool ShopMain::occupied() const { return busy() || _front->scene_busy(); }

bool ShopMain::back() {
    background.finish();
    return busy() || _front->handle_back();
}

// A night is on the disk before the player sees it.
std::string ShopMain::save_before_leaving() { return _night.active() ? "" : Main::save_before_leaving(); }
