#include "engine/rich_label.h"

#include "engine/glyphs.h"

static constexpr float UNDERLINE_FROM_BOTTOM = 2;

RichLabel::RichLabel(std::string name) : Control(std::move(name)) { touch = Touch::pass; }

void RichLabel::add_paragraph(std::vector<TextSpan> spans, Align align) {
    if (spans.empty()) spans.emplace_back();  // an empty line
    _paragraphs.push_back({std::move(spans), {.align = align}, Color::CLEAR, {}});
    measure_again();
}

void RichLabel::clear() {
    _paragraphs.clear();
    measure_again();
}

void RichLabel::_lay_out(float width) const {
    Color link_color = style[&LabelLook::link];
    for (Paragraph& paragraph : _paragraphs) {
        TextShape shape = paragraph.shape;
        shape.width = std::max(width, 1.f);
        shape.line_spacing = _line_spacing();
        if (shape == paragraph.shape && link_color == paragraph.link_color) continue;
        paragraph.shape = shape;
        paragraph.link_color = link_color;
        std::vector<TextSpan> spans = paragraph.spans;
        for (TextSpan& span : spans) {
            if (!span.link.empty() && span.color.a == 0) span.color = link_color;
        }
        paragraph.text = TextLayout(spans, shape);
    }
}

float RichLabel::content_width() const { return style[&LabelLook::box].margins.sum().x; }

float RichLabel::content_height(float width) const {
    Size margins = style[&LabelLook::box].margins.sum();
    _lay_out(width - margins.x);
    float height = _paragraphs.empty() ? 0 : -_line_spacing();
    for (const Paragraph& paragraph : _paragraphs) height += paragraph.text.size().y + _line_spacing();
    return height + margins.y;
}

Rect RichLabel::_room() const { return style[&LabelLook::box].margins.inside({{}, size()}); }

std::string RichLabel::_link_at(Point place) const {
    Rect room = _room();
    _lay_out(room.size.x);
    place = place - room.position;
    for (const Paragraph& paragraph : _paragraphs) {
        if (auto link = paragraph.text.link_at(place); !link.empty()) return link;
        place.y -= paragraph.text.size().y + _line_spacing();
    }
    return "";
}

void RichLabel::pointer(PointerEvent& event) {
    if (event.is_press()) {
        _touched = _link_at(event.at);
        event.handled = !_touched.empty();
    } else if (event.is_release() && !_touched.empty()) {
        std::string link = std::exchange(_touched, "");
        if (_link_at(event.at) == link) link_tapped(link);
    } else if (event.phase == PointerPhase::canceled) {
        _touched.clear();
    }
}

void RichLabel::draw(Canvas& canvas) {
    canvas.box({{}, size()}, style[&LabelLook::box]);
    Rect room = _room();
    _lay_out(room.size.x);
    Color color = style[&LabelLook::color];
    Color link_color = style[&LabelLook::link];
    Point at = room.position;
    for (const Paragraph& paragraph : _paragraphs) {
        canvas.text(paragraph.text, at, color);
        for (const auto& link : paragraph.text.data()->links) {
            Point line = at + link.place.position + Point{0, link.place.size.y - UNDERLINE_FROM_BOTTOM};
            canvas.line(line, line + Point{link.place.size.x, 0}, link_color);
        }
        at.y += paragraph.text.size().y + _line_spacing();
    }
}
