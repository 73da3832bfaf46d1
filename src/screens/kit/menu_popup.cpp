#include "screens/kit/menu_popup.h"

#include "engine/label.h"
#include "engine/rule.h"

static constexpr float GREATEST_WIDTH = 416, EDGE = 32;  // of the window, on both sides together
static const Color DARK = Color(0x080b0a).faded(0.62f);

MenuPopup::MenuPopup(const std::string& title, int layer) : Layer(layer, "MenuPopup") {
    touch = Touch::stop;
    auto& middle = add<Center>();
    middle.fill();
    const MenuBoard::WayOut close{"×", "ClosePopup", FacilityButtonStyle::Role::close,
                                  [this] { dismissed(); }};
    _board = &middle.add<MenuBoard>(title, close, "PopupPanel");
    Column& rows = _board->rows();
    rows.add<Rule>();
    _scroll = &rows.add<SmoothScroll>("PopupScroll");
    _scroll->set_growing(true);
    _scroll->set_axes(ScrollArea::Axis::bar_when_needed, ScrollArea::Axis::fixed);
    _body = &_scroll->add<Column>(10.f);
    _footer = &rows.add<Column>(8.f, "PopupFooter");
}

Label& MenuPopup::add_text(const std::string& text, float font_size, const std::string& name) {
    return MenuBoard::add_text(*_body, text, font_size, name);
}

void MenuPopup::entered() { _fit(); }

void MenuPopup::notice(Notice notice) {
    if (notice == Notice::window_resized) _fit();
    Layer::notice(notice);
}

void MenuPopup::_fit() {
    const Size window = Scene::get().size();
    _board->set_least_size({std::min(GREATEST_WIDTH, window.x - EDGE), 0});
    _board->set_greatest_height(window.y - EDGE);
}

// A tap beside the panel.
void MenuPopup::pointer(PointerEvent& event) {
    if (event.is_press()) later([this] { dismissed(); });
    event.handled = true;
}

bool MenuPopup::back() {
    later([this] { dismissed(); });
    return true;
}

void MenuPopup::draw(Canvas& canvas) { canvas.rectangle({{}, size()}, DARK); }

TouchActionButton& wood_button(Control& parent, const std::string& caption, const std::string& name,
                               std::function<void()> action, bool primary) {
    using FacilityButtonStyle::Role;
    auto& button = parent.add<TouchActionButton>(caption, name);
    button.on_later(button.pressed, std::move(action));
    FacilityButtonStyle::apply(button, primary ? Role::primary : Role::secondary);
    button.across = Fit::expand();
    return button;
}
