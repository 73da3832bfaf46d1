/*
 * Shows a list of choices in a panel over the window and reports the one that is touched. Opening
 * builds the rows anew from the title and choices, arranging sizes and places the panel, and a
 * released row hands its id back to the menu. Every way of closing hides the menu before it sends
 * its signals, and a choice sends chosen before closed.
 */
#include "engine/popup_menu.h"

static constexpr int ABOVE_ALL = 900;   // but for what is being dragged
static constexpr Size EDGE = {12, 16};  // of the window, that it keeps free
static constexpr float OPENER_GAP = 2;
static const Sides ENTRY_MARGINS = {8, 4};
static constexpr float TICK_ROOM = 24;

// One row: a choice, or the title as a disabled choice in bold. It reads its look from the menu
// and keeps only whether it is pressed or hovered over.
class PopupMenu::Entry : public Control {
public:
    Entry(PopupMenu& menu, Choice choice, bool heading, bool any_ticks)
        : Control(choice.text),
          _menu(menu),
          _choice(std::move(choice)),
          _heading(heading),
          _tick_room(any_ticks ? TICK_ROOM : 0) {}

    void pointer(PointerEvent& event) override {
        bool inside = covers(event.at);
        // Counts only if the press began on this row and is still held. A disabled row is never
        // pressed, so it can't be chosen.
        if (event.is_release() && _pressed && inside) _menu._choose(_choice.id);
        // Moving off the row lets go of it for good; moving back doesn't press it again.
        _set_pressed(event.phase == PointerPhase::moved ? _pressed && inside
                                                        : event.is_press() && !_choice.disabled);
    }
    void hover(bool over) override { _hovered = over; }

protected:
    float content_width() const override { return _text(0).size().x + _beside_text(); }
    float content_height(float width) const override {
        // A row is at least as high as the style says, and grows when its text wraps.
        return std::max(_menu.style[&MenuLook::row_height],
                        _text(width).size().y + ENTRY_MARGINS.top + ENTRY_MARGINS.bottom);
    }
    void draw(Canvas& canvas) override {
        if (_pressed || (_hovered && !_choice.disabled))
            canvas.box({{}, size()}, _menu.style[&MenuLook::row_hover]);
        TextLayout text = _text(size().x);
        float middle = size().y / 2;
        Color color = _menu.style[_choice.disabled ? &MenuLook::color_disabled : &MenuLook::color];
        canvas.text(text, {ENTRY_MARGINS.left + _tick_room, middle - text.size().y / 2}, color);
        if (!_choice.ticked) return;
        Point tick[] = {{3, 0}, {7, 4}, {15, -5}};
        for (Point& corner : tick) corner += {ENTRY_MARGINS.left, middle};
        canvas.polyline(tick, _menu.style[&MenuLook::tick], 2.5f);
    }

private:
    float _beside_text() const { return ENTRY_MARGINS.sum().x + _tick_room; }
    TextLayout _text(float width) const {
        Font font = _menu.style[&MenuLook::font];
        font.bold |= _heading;
        // Width 0 measures the text unwrapped. A narrow row is held at 1, since 0 would lift the
        // limit.
        return {_choice.text, font, {.width = width > 0 ? std::max(1.f, width - _beside_text()) : 0}};
    }
    void _set_pressed(bool pressed) {
        if (std::exchange(_pressed, pressed) != pressed) redraw();
    }

    PopupMenu& _menu;
    Choice _choice;
    bool _heading;
    float _tick_room;
    bool _pressed = false, _hovered = false;
};

PopupMenu::PopupMenu(std::string title, std::string name)
    : Layer(ABOVE_ALL, std::move(name)),
      title(std::move(title)),
      _list(add<ScrollArea>()),
      _entries(_list.add<Column>(0.f)) {
    // Stops touches, so that a press beside the panel closes the menu and doesn't reach what lies
    // below.
    touch = Touch::stop;
    set_visible(false);
}

// Changes to the choices show at the next opening, as the rows hold copies.
void PopupMenu::open() {
    _opener.reset();
    _entries.free_children();
    // One ticked choice indents all the choices, so that their texts stay in line.
    bool any_ticks = std::ranges::any_of(choices, &Choice::ticked);
    if (!title.empty()) _entries.add<Entry>(*this, Choice{0, title, false, true}, true, false);
    const Control* ticked = nullptr;
    for (const Choice& choice : choices) {
        auto& entry = _entries.add<Entry>(*this, choice, false, any_ticks);
        // With several ticks, the last one is scrolled into view.
        if (choice.ticked) ticked = &entry;
    }
    set_visible(true);
    _list.set_offset({});
    if (ticked) _list.reveal(*ticked);
}

void PopupMenu::open_beside(Rect opener) {
    open();
    // Set after open(), which clears it and would leave the menu in the middle.
    _opener = opener;
    measure_again();
}

void PopupMenu::close() {
    // Keeps closed from being sent twice, also when hiding leads back here through a notice.
    if (!visible()) return;
    set_visible(false);
    closed();
}

void PopupMenu::_choose(Int id) {
    // Hidden first, so that a close() from a notice or a listener finds nothing to do and closed
    // is sent once, after chosen.
    set_visible(false);
    chosen(id);
    closed();
}

void PopupMenu::pointer(PointerEvent& event) {
    if (event.phase == PointerPhase::pressed && !_panel.contains(event.at)) close();
}

bool PopupMenu::back() {
    close();
    return true;
}

void PopupMenu::notice(Notice notice) {
    // The opener's place is in window units and may no longer hold after a resize.
    if (notice == Notice::hidden || notice == Notice::window_resized) close();
}

void PopupMenu::arrange() {
    Sides frame = style[&MenuLook::panel].margins;
    Rect window = Sides(EDGE.x, EDGE.y).inside({{}, size()});
    Size most{std::min(greatest.x, window.size.x), std::min(greatest.y, window.size.y)};
    float width = std::max(_entries.least_width() + frame.sum().x, _opener ? _opener->size.x : 0);
    Size room{std::min(width, most.x), 0};
    // The height follows from the width, because a narrower panel wraps more text.
    room.y = _entries.least_height(room.x - frame.sum().x) + frame.sum().y;
    // Too high: it will scroll, so the bar gets extra width as far as there is any.
    if (room.y > most.y) room = {std::min(room.x + _list.bar_width(), most.x), most.y};

    Point at = window.center() - room / 2;
    if (_opener) {
        at = {_opener->left(), _opener->bottom() + OPENER_GAP};
        // With the window's lower bound at 784, an opener from 700 to 740 and a panel 200 high,
        // below would end at 942, so the panel goes above and starts at 498.
        if (at.y + room.y > window.bottom()) at.y = _opener->top() - OPENER_GAP - room.y;
        // The panel was limited to the window's free area, so the upper bounds here don't fall
        // below the lower ones.
        at.x = std::clamp(at.x, window.left(), window.right() - room.x);
        at.y = std::clamp(at.y, window.top(), window.bottom() - room.y);
    }
    _panel = {at, room};
    put(_list, frame.inside(_panel));
}

void PopupMenu::draw(Canvas& canvas) { canvas.box(_panel, style[&MenuLook::panel]); }
