#include "screens/shop/shop_window.h"

#include "screens/day/main.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/touch_action_button.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

ShopWindow::ShopWindow(ShopFront& front, std::string name, Int owner_uid)
    : FloatingFrame(std::move(name)), owner(owner_uid), _front(front) {
    allow_outside = true;
}

bool ShopWindow::is_gone() const { return owner != 0 && !_front.game.state.has_item(owner); }

Row& ShopWindow::add_title_bar(Control& column) {
    auto& bar = column.add<Row>();
    _back = &bar.add<TouchActionButton>("‹", "WindowBack", [this] { _front.windows.go_back(*this); });
    _back->tooltip = "返回";
    FacilityButtonStyle::apply(*_back, FacilityButtonStyle::Role::leaf);
    _back->set_visible(false);
    _title = &bar.add<Label>();
    FacilityButtonStyle::apply_header(*_title, bar);
    use_handle(bar);
    return bar;
}

void ShopWindow::add_close(Row& bar) {
    auto& close = bar.add<TouchActionButton>("×", "CloseWindow", [this] { set_visible(false); });
    FacilityButtonStyle::apply(close, FacilityButtonStyle::Role::close);
}

void ShopWindow::replace(ShopWindow* before) {
    _replaced = before;
    if (_back) _back->set_visible(before != nullptr);
    if (_stands_above_floor) stand_above_floor();  // as wide as it is now
}

// The window is as wide as its name needs, within reason.
void ShopWindow::set_heading(const std::string& heading) {
    static constexpr float WIDEST = 320, ENDS = 26;  // of the plate behind it
    const float width = TextLayout(heading, _title->style[&LabelLook::font]).size().x;
    _title->set_text(heading);
    _title->set_least_size({std::min(WIDEST, std::ceil(width) + ENDS), 44});
}

void ShopWindow::stand_above_floor() {
    _stands_above_floor = true;
    place = {bounds.x - least_width(), TOP};
}

void ShopWindow::notice(Notice notice) {
    FloatingFrame::notice(notice);
    if (notice == Notice::hidden) _front.windows.window_closed();
}
