#include "screens/kit/menu_board.h"

#include "engine/label.h"
#include "screens/kit/dropdown_style.h"
#include "screens/kit/skins.h"
#include "screens/kit/touch_action_button.h"

MenuBoard::MenuBoard(const std::string& title, const WayOut& way, std::string name)
    : Panel(Skins::floating(Skins::box("skins/frame", 14)), std::move(name)) {
    Theme theme;
    DropdownStyle::apply(theme, DropdownStyle::Palette::shop);
    theme.label.color = TEXT;
    set_theme(theme);

    _rows = &add<Column>(12.f);
    auto& bar = _rows->add<Row>(10.f);
    _title = &bar.add<Label>(title, Font{24});
    _title->wrap(1);
    _title->across = Fit::expand();
    _title->align_down = Align::center;
    auto& out = bar.add<TouchActionButton>(way.caption, way.name);
    FacilityButtonStyle::apply(out, way.role);
    out.style->font = Font{24};
    out.on_later(out.pressed, way.go);
    _way_out = &out;
}

Label& MenuBoard::add_text(Control& parent, const std::string& text, float font_size,
                           const std::string& name) {
    auto& label = parent.add<Label>(text, Font{font_size}, name);
    label.wrap();
    label.even_lines = true;
    return label;
}
