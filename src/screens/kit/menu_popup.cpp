#include "screens/kit/menu_popup.h"

#include "engine/label.h"
#include "engine/rule.h"
#include "screens/kit/dropdown_style.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/skins.h"

static constexpr float GREATEST_WIDTH = 416, EDGE = 32;  // of the window, on both sides together
static const Color TEXT = 0xefdfba, DARK = Color(0x080b0a).faded(0.62f);

MenuPopup::MenuPopup(const std::string& title, int layer) : Layer(layer, "MenuPopup") {
    touch = Touch::stop;
    Theme theme;
    DropdownStyle::apply(theme, DropdownStyle::Palette::shop);
    theme.label.color = TEXT;
    set_theme(theme);

    auto& middle = add<Center>();
    middle.fill();
    _panel = &middle.add<Panel>(Skins::floating(Skins::box("skins/frame", 14)), "PopupPanel");
    auto& rows = _panel->add<Column>(12.f);
    auto& bar = rows.add<Row>(10.f);
    _title = &bar.add<Label>(title, Font{24});
    _title->wrap(1);
    _title->across = Fit::expand();
    _title->align_down = Align::center;
    auto& close = bar.add<TouchActionButton>("×", "ClosePopup");
    FacilityButtonStyle::apply(close, FacilityButtonStyle::Role::close);
    on_later(close.pressed, [this] { dismissed(); });
    rows.add<Rule>();
    _scroll = &rows.add<SmoothScroll>("PopupScroll");
    _scroll->set_growing(true);
    _scroll->set_axes(ScrollArea::Axis::bar_when_needed, ScrollArea::Axis::fixed);
    _scroll->down = Fit::expand();
    _body = &_scroll->add<Column>(10.f);
    _footer = &rows.add<Column>(8.f, "PopupFooter");
}

Label& MenuPopup::add_text(const std::string& text, float font_size, const std::string& name) {
    auto& label = _body->add<Label>(text, Font{font_size}, name);
    label.wrap();
    return label;
}

void MenuPopup::entered() { _fit(); }

void MenuPopup::notice(Notice notice) {
    if (notice == Notice::window_resized) _fit();
    Layer::notice(notice);
}

void MenuPopup::_fit() {
    const Size window = Scene::get().size();
    _panel->set_least_size({std::min(GREATEST_WIDTH, window.x - EDGE), 0});
    _panel->set_greatest_height(window.y - EDGE);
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
