#include "screens/map/location_card.h"

#include "engine/drop_down.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/kit/dropdown_style.h"
#include "screens/kit/touch_action_button.h"

static constexpr float EDGE = 12;
static const Color SHADE = Color(0x0d0a07).faded(0.45f),
                   BACKING = 0x11170f;  // of a card that fills the window

LocationCard::LocationCard(const Shape& shape)
    : Layer(shape.layer, shape.name), _back(shape.back), _least(shape.width, shape.height) {
    touch = Touch::stop;
    auto& middle = add<Center>();
    middle.fill();
    _frame = &middle.add<Panel>(ExpeditionTheme::frame(12), "LocationInformation");
    _column = &_frame->add<Column>(8.f);

    auto& heading = _column->add<Row>(8.f);
    auto& title = heading.add<Label>(shape.title, Font{24});
    title.style->box = ExpeditionTheme::header();
    title.style->color = ExpeditionTheme::INK;
    title.wrap(1);
    title.align = title.align_down = Align::center;
    title.across = Fit::expand();
    action(heading, "×", "LocationClose", [this] { this->back(); });
    _fit();
}

void LocationCard::_fit() {
    const Size room = Scene::get().size() - Size{2 * EDGE, 2 * EDGE};
    _frame->set_least_size({std::min(_least.x, room.x), std::min(_least.y, room.y)});
    _frame->set_greatest_height(room.y);
}

Label& LocationCard::text(Control& parent, const std::string& text, float size, const std::string& name) {
    Label& label = ExpeditionTheme::add_text(parent, text, size);
    label.name = name;
    label.wrap();
    return label;
}

Button& LocationCard::action(Control& parent, const std::string& caption, const std::string& name,
                             std::function<void()> pressed, bool primary) {
    auto& button = parent.add<TouchActionButton>(caption, name);
    ExpeditionTheme::action(button, primary);
    button.on_later(button.pressed, std::move(pressed));
    return button;
}

DropDown& LocationCard::drop_down(Control& row, const std::string& name) {
    auto& choice = row.add<DropDown>(name);
    ExpeditionTheme::action(choice);
    choice.across = Fit::expand();
    Theme theme;
    DropdownStyle::apply(theme);
    choice.set_theme(theme);
    return choice;
}

bool LocationCard::back() {
    if (const auto back = _back)
        back();
    else
        closed();
    return true;
}

void LocationCard::notice(Notice notice) {
    if (notice == Notice::window_resized) _fit();
    Layer::notice(notice);
}

void LocationCard::draw(Canvas& canvas) {
    canvas.rectangle({{}, size()}, _least.y == WINDOW ? BACKING : SHADE);
}
