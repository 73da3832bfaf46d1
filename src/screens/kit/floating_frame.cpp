#include "screens/kit/floating_frame.h"

#include "engine/number_field.h"
#include "engine/scene.h"
#include "engine/scroll_area.h"
#include "screens/kit/skins.h"
#include "screens/kit/touch_drag_target.h"

static constexpr float PULL = 7;  // window units of the mouse, after which a press is a move
static constexpr float BOTTOM_MARGIN = 12;
static const Sides CONTENT_MARGINS{10, 10};

FloatingFrame::FloatingFrame(std::string name) : Panel(std::move(name)) {
    looks_first = true;
    style->box = Skins::floating(Skins::box("skins/frame", CONTENT_MARGINS));
}

// Places

static float kept(float at, float least, float most) { return std::clamp(at, least, std::max(least, most)); }

Point FloatingFrame::kept_inside(Point at, Size own) const {
    Size room = bounds - own;
    return {kept(at.x, 0, room.x), kept(at.y, TOP, room.y - BOTTOM_MARGIN)};
}

Point FloatingFrame::_kept_in_reach(Point at) const {
    Size own = size();
    Size edge{std::min({VISIBLE_EDGE.x, own.x, bounds.x}), std::min({VISIBLE_EDGE.y, own.y, bounds.y})};
    return {kept(at.x, edge.x - own.x, bounds.x - edge.x), kept(at.y, edge.y - own.y, bounds.y - edge.y)};
}

void FloatingFrame::_go_to(Point place) {
    if (!(place == position())) move(place);
}

void FloatingFrame::clamp_position() {
    if (cargo_fullscreen) return;
    if (factory_fullscreen) return _go_to({});
    bool may_leave = allow_outside && !book_locked;
    _go_to(may_leave ? _kept_in_reach(position()) : kept_inside(position(), size()));
}

Point FloatingFrame::resting_place() { return (bounds - size()) / 2; }

void FloatingFrame::center_in_bounds() {
    if (visible() && !_dragging) _go_to(kept_inside(resting_place(), size()));
}

void FloatingFrame::recall_to_center() {
    stop_move();
    manually_placed = true;
    set_visible(true);
    raise();
    center_in_bounds();
    later([this] { center_in_bounds(); });  // whoever recalls it often fills it anew right afterwards
}

void FloatingFrame::come_into_sight() { _go_to(kept_inside(position(), size())); }

// Who sees all of it still does when it has grown.
void FloatingFrame::_follow_size() {
    const Size before = std::exchange(_size_before, size());
    if (kept_inside(position(), before) == position()) come_into_sight();
    clamp_position();
}

void FloatingFrame::notice(Notice notice) {
    if (notice == Notice::resized) _follow_size();
    if (notice == Notice::hidden || notice == Notice::focus_lost) stop_move();
}

// Moves

void FloatingFrame::use_handle(Control& title_bar) {
    title_bar.touch = Touch::stop;
    title_bar.handles_pointer_pan = true;
    title_bar.cursor = Cursor::move;
    _handle = title_bar;
}

Rect FloatingFrame::title() const {
    return _handle && _handle->on_screen() ? _handle->window_rect() : Rect();
}

Point FloatingFrame::_in_parent(Point window_place) const {
    const Control* parent = parent_control();
    return parent ? parent->from_window(window_place) : window_place;
}

void FloatingFrame::begin_move(Point window_place) {
    if (_pinned()) return;
    _dragging = manually_placed = true;
    _grab_offset = _in_parent(window_place) - position();
    raise();
}

void FloatingFrame::move_to_pointer(Point window_place) {
    _go_to(_in_parent(window_place) - _grab_offset);
    clamp_position();
}

void FloatingFrame::stop_move() { _dragging = _pending = false; }

void FloatingFrame::first_look(PointerEvent& event) {
    if (event.button != 0 || event.phase == PointerPhase::wheel) return;
    if (_pinned()) return stop_move();
    if (event.phase == PointerPhase::pressed) return _press(event);
    if ((_dragging || _pending) && event.kind == _mover && event.index == _finger) _follow(event);
}

// Lists scroll, knobs and texts are pulled, and things are lifted.
static bool has_use_for_pulls(Control& control) {
    const auto* things = dynamic_cast<const TouchDragTarget*>(&control);
    return control.handles_pointer_pan || dynamic_cast<ScrollArea*>(&control) ||
           dynamic_cast<NumberField*>(&control) || (things && things->keeps_presses());
}

void FloatingFrame::_press(const PointerEvent& event) {
    if (_dragging || !on_screen()) return;
    Control* touched = Scene::get().control_at(event.window);
    _mover = event.kind;
    _finger = event.index;
    _pressed = event.window;
    if (touched && touched == _handle.get()) return begin_move(event.window);
    Control* at = touched;
    while (at && at != this && !has_use_for_pulls(*at)) at = at->parent_control();
    _pending = at == this && event.kind == PointerKind::mouse;
}

void FloatingFrame::_follow(PointerEvent& event) {
    bool moves = event.phase == PointerPhase::moved;
    if (_pending && moves && distance(_pressed, event.window) >= PULL) {
        _pending = false;
        begin_move(_pressed);
        Scene::get().capture(event.index, nullptr);  // a button that was pressed there does nothing
    }
    event.handled = _dragging;
    if (!moves) return stop_move();
    if (_dragging) move_to_pointer(event.window);
}
