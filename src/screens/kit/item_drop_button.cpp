/*
 * Lets goods be dragged out of a button and dropped on it, while a tap still presses it. A press
 * notes its place and time, from which pointer() and drag_payload() decide whether a drag may
 * begin. drag_picture() then hides the button, and notice() shows it again at the end. Whether a
 * drop is accepted, and what it does, is left to the two callbacks.
 */
#include "screens/kit/item_drop_button.h"

#include "base/outside.h"
#include "engine/painted.h"
#include "engine/scene.h"
#include "screens/art/item_audio.h"
#include "screens/kit/item_drag_timing.h"

static constexpr Size PICTURE{48, 60};

ItemDropButton::ItemDropButton(std::string caption, std::string name)
    : TouchActionButton(std::move(caption), std::move(name)) {
    on(pressed, [this] {
        if (!Scene::get().dragging()) _sound("tap");
    });
}

void ItemDropButton::_sound(const char* action) const {
    ItemAudio::feedback(*this, Dict{{"kind", payload["kind"]}}, action);
}

// Dragging out

void ItemDropButton::pointer(PointerEvent& event) {
    if (event.is_press()) {
        _pressed_at = event.window;
        _pressed_since = Outside::seconds();
    }
    // Outside a list a finger pulls the goods out, as the mouse does.
    bool pulls = event.kind == PointerKind::finger && event.phase == PointerPhase::moved && is_held() &&
                 distance(event.window, _pressed_at) >= TAP_SLOP;
    // drag_payload has the last word, so an empty payload, a touch that the list holds or too
    // short a rest leaves the event to the button.
    if (pulls && !drag_payload(event.at).is_nothing()) return start_touch_drag();
    TouchActionButton::pointer(event);
}

Value ItemDropButton::drag_payload(Point) {
    double held = Outside::seconds() - _pressed_since;
    // With a delay of 100 ms, a press held for 0.12 s counts as 120 and has rested; at 0.05 s it
    // has not.
    bool rested = is_held() && held * 1000 >= static_cast<double>(ItemDragTiming::delay_ms());
    if (payload.empty() || _list_has_touch || (require_hold && !rested)) return {};
    return payload;
}

static void paint(Canvas& canvas, const Picture& picture, const std::string& caption) {
    if (!picture.empty()) {
        Size shown = fitted(picture.size(), PICTURE);
        canvas.picture(picture, {shown / -2, shown});
    }
    TextLayout text(caption, Font{15});
    // The origin is the middle of the picture, so the caption starts at 60 / 2 + 2 = 32 below it.
    Point at{text.size().x / -2, PICTURE.y / 2 + 2};
    canvas.text_outline(text, at, Color::BLACK, 3);
    canvas.text(text, at, Color::WHITE);
}

std::unique_ptr<Control> ItemDropButton::drag_picture(const Value& dragged) {
    // A stored opacity also marks the drag as this button's own, which notice() relies on.
    _opacity = opacity();
    set_opacity(0);  // it keeps its place
    _sound("take");
    drag_started();
    return std::make_unique<Painted>([picture = drag_texture, caption = dragged["caption"].text()](
                                         Canvas& canvas, Size) { paint(canvas, picture, caption); });
}

void ItemDropButton::touch_press(Point) { _list_has_touch = true; }

void ItemDropButton::start_touch_drag() {
    _list_has_touch = false;
    cancel_touch_activation();
    if (!payload.empty()) start_drag(payload);
}

void ItemDropButton::notice(Notice notice) {
    TouchActionButton::notice(notice);
    if (notice != Notice::drag_ended || !_opacity) return;
    // The exchange empties _opacity, so the end of another drag changes nothing here.
    set_opacity(*std::exchange(_opacity, {}));
    if (!Scene::get().drag_taken()) later([this] { drag_rejected(); });
}

// Dropping on it

bool ItemDropButton::can_drop(Point, const Value& dragged) { return check_drop && check_drop(dragged); }

void ItemDropButton::drop(Point, const Value& dragged) {
    if (accept_drop) accept_drop(dragged);
}
