#include "screens/shop/object_popup.h"

#include "screens/kit/dropdown_style.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/skins.h"

static constexpr float ANYWHERE = -1;  // where the player has moved the last of these
static constexpr float MIDDLE = -2;
static constexpr float BOTTOM = -3;  // whoever stands in the doorway is still seen, unless it is long

// A page is as high as its content, within these.
struct PopupLayout {
    PopupMode mode;
    float width, least_height, greatest_height;
    float top = ANYWHERE;
};

static const PopupLayout& layout_of(PopupMode mode) {
    static const PopupLayout LAYOUTS[] = {
        {PopupMode::organize, 356, 220, 700},
        {PopupMode::transfer, 356, 220, 700},
        {PopupMode::item, 320, 0, 788},
        {PopupMode::split, 270, 0, 788},
        {PopupMode::facility, 356, 0, 788},
        {PopupMode::bulk_care, 356, 220, 788},
        {PopupMode::bulk_transfer, 416, 700, 700, 80},
        {PopupMode::customer, 356, 0, 700, BOTTOM},
        {PopupMode::trade, 440, 0, 582, BOTTOM},
        {PopupMode::exchange, 440, 0, 582, 266},
        {PopupMode::service, 416, 0, 600, 220},
        {PopupMode::relations, 440, 300, 700, 80},
        {PopupMode::weekly, 416, 0, 788, MIDDLE},
    };
    for (const PopupLayout& layout : LAYOUTS)
        if (layout.mode == mode) return layout;
    return LAYOUTS[0];
}

ObjectPopup::ObjectPopup() : FloatingFrame("ObjectPopup") {
    auto& column = add<Column>(10.f);
    auto& bar = column.add<Row>(10.f);
    _title = &bar.add<Label>();
    _title->wrap(1);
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
    _scroll->down = Fit::expand();
    _custom = &_scroll->add<Column>(10.f);
    _footer = &column.add<Column>(8.f, "TradeFixedFooter");
    set_visible(false);
}

void ObjectPopup::open(PopupMode mode, const std::string& caption) {
    ++_generation;
    _remember_place();
    _mode = mode;
    allow_outside = false;
    source_item_uid = 0;
    stop_move();
    _scroll->stop_motion();
    _scroll->set_offset({});
    _header->free_children();
    _header->set_visible(false);
    _custom->free_children();
    _footer->free_children();
    _title->set_text(caption);
    _dress();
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
    _mode = PopupMode::none;
    stop_move();
    set_visible(false);
}

// At the counter it is wood and brass; everything else of the shop is green.
void ObjectPopup::_dress() {
    bool trades = _mode == PopupMode::trade || _mode == PopupMode::service || _mode == PopupMode::exchange ||
                  _mode == PopupMode::customer;
    style->box = Skins::floating(
        Skins::box("skins/frame", {12, 12}, trades ? Color(1.25f, 0.9f, 0.8f, 1) : Color::WHITE));
    FacilityButtonStyle::apply(*_close, FacilityButtonStyle::Role::close);
    Theme theme;
    DropdownStyle::apply(theme, trades ? DropdownStyle::Palette::trade : DropdownStyle::Palette::shop);
    set_theme(theme);
}

void ObjectPopup::_place() {
    const PopupLayout& layout = layout_of(_mode);
    _placing = true;
    set_greatest_height(layout.greatest_height);
    set_least_size({layout.width, layout.least_height});
    float height = std::min(layout.greatest_height, least_height(layout.width));
    Point at{(bounds.x - layout.width) / 2, layout.top};
    if (layout.top == ANYWHERE) at = _upper_middle - Point{layout.width / 2, 0};
    if (layout.top == MIDDLE) at.y = (bounds.y - height) / 2;
    if (layout.top == BOTTOM) at.y = bounds.y - height;
    if (manually_placed) at = position();
    if (!allow_outside) at = kept_inside(at, {layout.width, height});  // its own size may be still to change
    place({at, {layout.width, 0}});
    _placing = false;
}

void ObjectPopup::_remember_place() {
    if (std::exchange(manually_placed, false) && layout_of(_mode).top == ANYWHERE)
        _upper_middle = position() + Point{size().x / 2, 0};
}

// Its page was filled or changed.
void ObjectPopup::notice(Notice notice) {
    FloatingFrame::notice(notice);
    if (notice == Notice::least_size_changed && visible() && !_placing && !dragging()) _place();
}
