/*
 * Types a line into the label it hangs on. present gives the label the whole text, and _show
 * limits how much is seen to _cursor. process moves the cursor on with time and finish sends it to
 * the end; whichever completes the line emits completed. An empty line is never typing and emits
 * nothing.
 */
#include "screens/kit/dialogue_reveal.h"

#include "base/text.h"
#include "engine/scene.h"

static double pause_after(const std::string& letter) {
    if (is_one_of(letter, {"。", "！", "？", "!", "?", "…"})) return 0.16;
    return is_one_of(letter, {"，", "、", "；", ",", ";", "：", ":", "\n"}) ? 0.08 : 0;
}

DialogueReveal& DialogueReveal::attach(Label& target, bool clickable, Control* capture) {
    auto& reveal = target.add<DialogueReveal>(target);
    if (!clickable) return reveal;
    reveal._capture = capture ? *capture : target;
    // A tap has to be able to meet the control, or _is_touched_at would not find it.
    if (reveal._capture->touch == Touch::ignore) reveal._capture->touch = Touch::pass;
    reveal.looks_first = true;
    return reveal;
}

DialogueReveal::DialogueReveal(Label& label) : Control("DialogueReveal"), _label(label) {
    touch = Touch::ignore;
}

void DialogueReveal::_show() {
    _label.show_characters(typing() ? _cursor : -1);
    processing = typing() && on_screen();  // a hidden bubble waits
}

void DialogueReveal::present(const std::string& value, const std::string& key) {
    // A page may present its current line again without starting it over.
    if (value == _line && key == _context) return;
    _line = value;
    _context = key;
    _cursor = 0;
    _length = length_of(value);
    _remaining = LETTER_TIME;
    _label.set_text(value);
    _show();
}

void DialogueReveal::resume_from(const DialogueReveal& previous) {
    // Call it after present, which sets the line to compare and puts the cursor back to 0.
    if (previous._line != _line || previous._context != _context) return;
    _cursor = previous._cursor;
    _remaining = previous._remaining;
    _show();
}

bool DialogueReveal::finish() {
    if (!typing()) return false;
    _cursor = _length;
    _show();
    completed();
    return true;
}

void DialogueReveal::process(double seconds) {
    if (!typing()) return;
    _remaining -= seconds;
    // A long frame may show several letters; the time left over counts towards the next.
    while (_remaining <= 0 && typing()) {
        _remaining += LETTER_TIME + pause_after(part_of(_line, _cursor, 1));
        ++_cursor;
    }
    _show();
    if (!typing()) completed();
}

void DialogueReveal::entered() { _show(); }

void DialogueReveal::notice(Notice notice) {
    if (notice == Notice::shown || notice == Notice::hidden) _show();
}

// Where it isn't taken by a button in front of the line.
bool DialogueReveal::_is_touched_at(Point window_place) const {
    // Climbs only through controls that pass touches on, so a button that keeps them ends the walk
    // before the capture is reached.
    Control* at = Scene::get().control_at(window_place);
    while (at && at != _capture.get() && at->touch == Touch::pass) at = at->parent_control();
    return at && at == _capture.get();
}

void DialogueReveal::first_look(PointerEvent& event) {
    if (!event.is_first()) return;
    bool strayed = distance(event.window, _origin) >= TAP_SLOP;
    if (event.is_press()) {
        // The press is only remembered and the event not marked as handled, so others still
        // receive it.
        _pressed = _is_touched_at(event.window);
        _origin = event.window;
    } else if (event.is_release() && _pressed && !strayed) {
        _pressed = false;
        finish();
    } else if (event.phase != PointerPhase::wheel) {
        // Straying too far or any phase but a move gives up the tap; the wheel leaves it alone.
        _pressed &= !strayed && event.phase == PointerPhase::moved;
    }
}
