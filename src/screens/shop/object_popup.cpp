#include "screens/shop/object_popup.h"

#include "screens/guide/book_visual_style.h"
#include "screens/kit/dropdown_style.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/mobile_readability.h"
#include "screens/kit/skins.h"

ObjectPopup::ObjectPopup() : FloatingFrame("ObjectPopup") {
    auto& column = add<Column>(10.f);
    auto& bar = column.add<Row>(10.f);
    _title = &bar.add<Label>();
    _title->wrap(2);
    _title->style->font = Font{22};
    _title->across = Fit::expand();
    _title->align_down = Align::center;
    _close = &bar.add<TouchActionButton>("×", "PopupClose");
    _close->on(_close->pressed, [this] { close_pressed(); });
    use_handle(bar);

    _header = &column.add<Column>(8.f, "PopupFixedHeader");
    _scroll = &column.add<CustomerGoodsScroll>("PopupScroll");
    _scroll->set_axes(ScrollArea::Axis::no_bar, ScrollArea::Axis::fixed);
    _scroll->book_touch = true;
    _scroll->set_growing(true);
    _custom = &_scroll->add<Column>(10.f);
    _footer = &column.add<Column>(8.f, "TradeFixedFooter");
    _edge = &add<Control>();
    _edge->touch = Touch::ignore;
    set_visible(false);
}

void ObjectPopup::open(const PopupShape& shape, const std::string& caption) {
    _remember_place();
    _page = ++_opened;
    _shape = shape;
    factory_fullscreen = shape.factory_fullscreen;
    refresh = back = given_up = nullptr;
    allow_outside = false;
    source_item_uid = 0;
    stop_move();
    _scroll->stop_motion();
    _scroll->set_offset({});
    _header->free_children();
    _header->set_visible(false);
    _custom->free_children();
    _footer->free_children();
    _edge->free_children();
    _title->set_text(caption);
    _dress();
    _suit_window();
    set_visible(true);
    raise();
    _place();
    later([this] { _place(); });  // filled, it may be as large as the last page, which nobody would tell
}

Column& ObjectPopup::fixed_header() {
    _header->set_visible(true);
    return *_header;
}

void ObjectPopup::hide() {
    _remember_place();
    _page = 0;
    refresh = back = given_up = nullptr;
    stop_move();
    set_visible(false);
}

void ObjectPopup::_dress() {
    book_locked = _shape.of_paper;
    _scroll->set_axes(book_locked ? ScrollArea::Axis::bar_when_needed : ScrollArea::Axis::no_bar,
                      ScrollArea::Axis::fixed);
    _title->align = book_locked ? Align::center : Align::begin;
    _title->style->box = Box::empty();
    if (book_locked) return _bind();
    style->box = Skins::floating(
        Skins::box("skins/frame", {12, 12}, _shape.of_wood ? Color(1.25f, 0.9f, 0.8f, 1) : Color::WHITE));
    _close->set_caption("×");
    FacilityButtonStyle::apply(*_close, FacilityButtonStyle::Role::close);
}

// The handbook is read without scrolling, so only what closes it grows.
void ObjectPopup::_suit_window() {
    using DropdownStyle::Palette;
    using MobileReadability::Grow;
    MobileReadability::touch_target(*_close);
    if (_shape.of_paper) return set_theme(BookVisualStyle::theme());
    Theme theme;
    DropdownStyle::apply(theme, _shape.of_wood ? Palette::trade : Palette::shop);
    const bool texts_too = _shape.much_to_read || _shape.factory_fullscreen;
    MobileReadability::apply(theme, *this, texts_too ? Grow::texts_too : Grow::buttons);
    set_theme(theme);
}

void ObjectPopup::_bind() {
    constexpr float AS_WIDE_AS_CLOSE =
        54;  // with its gap, so that the title stands in the middle of the page
    style->box = BookVisualStyle::pages();
    _title->style->box = Box::empty({AS_WIDE_AS_CLOSE, 0, 0, 0});
    BookVisualStyle::decorate_close(*_close);
}

void ObjectPopup::_place() {
    if (factory_fullscreen) return _cover_canvas();
    _placing = true;
    set_greatest_height(_shape.greatest_height);
    set_least_size({_shape.width, _shape.least_height});
    float height = std::min(_shape.greatest_height, least_height(_shape.width));
    Point at{(bounds.x - _shape.width) / 2, _shape.top};
    if (_shape.top == PopupShape::ANYWHERE) at = _upper_middle - Point{_shape.width / 2, 0};
    if (_shape.top == PopupShape::MIDDLE) at.y = (bounds.y - height) / 2;
    if (_shape.top == PopupShape::BOTTOM) at.y = bounds.y - height;
    if (manually_placed) at = position();
    if (!allow_outside || !manually_placed)
        at = kept_inside(at, {_shape.width, height});  // its own size may be still to change
    place({at, {_shape.width, 0}});
    _placing = false;
}

void ObjectPopup::_cover_canvas() {
    set_greatest_height(bounds.y);
    set_least_size(bounds);
    place({{}, bounds});
}

void ObjectPopup::_remember_place() {
    if (std::exchange(manually_placed, false) && _shape.top == PopupShape::ANYWHERE)
        _upper_middle = position() + Point{size().x / 2, 0};
}

// Its page was filled or changed.
void ObjectPopup::notice(Notice notice) {
    FloatingFrame::notice(notice);
    if (notice == Notice::window_resized) _suit_window();
    if (notice == Notice::least_size_changed && visible() && !_placing && !dragging()) _place();
}
