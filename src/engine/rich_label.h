// Paragraphs in several sizes and colours, with links to tap. It wraps at the width it gets.
#pragma once

#include "engine/style.h"

class RichLabel : public Control {
public:
    explicit RichLabel(std::string name = "");

    // Spans without a colour have that of the label, and links that of links.
    void add_paragraph(std::vector<TextSpan> spans, Align align = Align::begin);
    void clear();

    Signal<std::string> link_tapped;
    Style<LabelLook> style{*this, &Theme::label};  // its fonts are those of the spans

    void pointer(PointerEvent& event) override;

protected:
    float content_width() const override;
    float content_height(float width) const override;
    void draw(Canvas& canvas) override;

private:
    struct Paragraph {
        std::vector<TextSpan> spans;
        TextShape shape;
        Color link_color;
        TextLayout text;
    };
    float _line_spacing() const { return style[&LabelLook::line_spacing]; }
    Rect _room() const;
    std::string _link_at(Point place) const;
    void _lay_out(float width) const;

    mutable std::vector<Paragraph> _paragraphs;  // laid out for the width that was asked for last
    std::string _touched;                        // the link under the finger
};
