#include "screens/kit/field_modal.h"

#include "engine/label.h"
#include "screens/kit/field_ui_style.h"

static constexpr float STATUS_HEIGHT = 20;  // of one line
static const Color DARK = Color(0x080b0a).faded(0.72f);

FieldModal::FieldModal(const Shape& shape)
    : Layer(shape.layer, shape.name), _closes_from_beside(shape.closes_from_beside) {
    touch = Touch::stop;
    set_visible(false);
    auto& middle = add<Center>();
    middle.fill();
    const MenuBoard::WayOut way{"×", shape.close_name, FacilityButtonStyle::Role::close, [this] { close(); }};
    auto& board = middle.add<MenuBoard>(shape.title, way, shape.name + "Panel");
    board.style->box = FieldUiStyle::panel(12);
    board.set_least_size({shape.greatest.x, 0});
    board.set_greatest_height(shape.greatest.y);
    board.rows().set_gap(8);
    _title = &board.title();
    _status = &MenuBoard::add_text(board.rows(), "", 15, shape.name + "Status");
    _status->set_least_size({0, STATUS_HEIGHT});
    _status->set_visible(false);
    _content = &board.rows().add<Column>(8.f);
    _content->down = Fit::expand();
}

void FieldModal::open() { set_visible(true); }

void FieldModal::close() {
    if (!visible()) return;
    set_visible(false);
    closed();
}

void FieldModal::set_title(const std::string& title) { _title->set_text(title); }

void FieldModal::set_status(const std::string& text) {
    if (!text.empty()) _status->set_visible(true);
    _status->set_text(text);
}

void FieldModal::pointer(PointerEvent& event) {
    event.handled = true;
    if (event.is_press() && _closes_from_beside) later([this] { close(); });
}

bool FieldModal::back() {
    close();
    return true;
}

void FieldModal::draw(Canvas& canvas) { canvas.rectangle({{}, size()}, DARK); }
