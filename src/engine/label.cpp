/*
 * Measures and draws text inside its styled box. No layout is kept: `content_width`,
 * `content_height` and `draw` each build one through `_layout`, so a wrapped label's lines break
 * alike in measuring and drawing only if both start from the same width. New text or wrapping
 * therefore asks for a new measure, while a change in how many characters show only asks for a
 * redraw.
 */
#include "engine/label.h"

Label::Label(std::string text, std::string name) : Control(std::move(name)), _text(std::move(text)) {
    touch = Touch::ignore;
    down = Fit::center();  // a caption stands level with what is beside it
}

Label::Label(std::string text, Font font, std::string name) : Label(std::move(text), std::move(name)) {
    style->font = font;
}

void Label::set_text(std::string text) {
    if (text == _text) return;
    _text = std::move(text);
    measure_again();
}

void Label::wrap(Int most_lines) {
    _wraps = true;
    _most_lines = most_lines;
    measure_again();
}

void Label::show_characters(Int count) {
    if (count == _shown) return;
    _shown = count;
    redraw();
}

TextLayout Label::_layout(float width) const {
    TextShape shape;
    shape.align = align;
    shape.line_spacing = style[&LabelLook::line_spacing];
    if (_wraps) {
        // Taking off the margins can leave less than nothing: a width of 10 with margins of 16
        // gives -6, which becomes 1.
        shape.width = std::max(width, 1.f);
        shape.even = even_lines;
        shape.most_lines = _most_lines;
        shape.ellipsis = true;
    }
    Font font = style[&LabelLook::font];
    font.size = std::max(font.size, style[&LabelLook::least_font]);
    return {_text, font, shape};
}

float Label::content_width() const {
    float text = _wraps || clips ? 0 : _layout(0).size().x;
    return text + _box().margins.sum().x;
}

float Label::content_height(float width) const {
    Size margins = _box().margins.sum();
    return _layout(width - margins.x).size().y + margins.y;
}

static float offset(Align align, float spare) {
    return align == Align::center ? spare / 2 : align == Align::end ? spare : 0;
}

void Label::draw(Canvas& canvas) {
    const Box& box = _box();
    canvas.box({{}, size()}, box);
    if (_text.empty() || _shown == 0) return;
    Rect room = box.margins.inside({{}, size()});
    TextLayout text = _layout(room.size.x);
    Point at = room.position;
    // Wrapped text was laid out to the width of the room, so only unwrapped text is moved here: 60
    // wide in a room of 100, it moves by 20 when centred.
    if (!_wraps) at.x += offset(align, room.size.x - text.size().x);
    at.y += offset(align_down, room.size.y - text.size().y);
    at.y = std::round(at.y);

    if (clips) {
        canvas.save();
        canvas.clip({{}, size()});
    }
    // Shadow, outline, letters: what comes later covers what came before.
    if (Color shadow = style[&LabelLook::shadow]; shadow.a > 0) {
        Point aside = style[&LabelLook::shadow_offset];
        canvas.text_outline(text, at + aside, shadow, 0, _shown);
    }
    if (Color outline = style[&LabelLook::outline]; outline.a > 0) {
        canvas.text_outline(text, at, outline, style[&LabelLook::outline_width], _shown);
    }
    canvas.text(text, at, style[&LabelLook::color], _shown);
    if (clips) canvas.restore();
}
