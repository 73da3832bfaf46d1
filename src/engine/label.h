// Text to be read. Touches fall through it.
#pragma once

#include "engine/style.h"

class Label : public Control {
public:
    explicit Label(std::string text = "", std::string name = "");
    Label(std::string text, Font font, std::string name = "");
    void set_text(std::string text);
    const std::string& text() const { return _text; }

    // As it is, a label is as wide as its text. A wrapped one takes the width it gets (in a row: the share it
    // asks for) and breaks its lines there; what is longer than so many lines ends in "…", so `wrap(1)` is
    // one line that is cut. With `clips` the text is cut at the edge instead.
    void wrap(Int most_lines = 0);

    Property<Align> align{*this}, align_down{*this};
    Style<LabelLook> style{*this, &Theme::label};

    // For what is said: no letter or two is left for the last line.
    Property<bool> even_lines{*this};

    // For text that appears letter by letter; its place is that of the whole text. -1: all.
    void show_characters(Int count);

protected:
    float content_width() const override;
    float content_height(float width) const override;
    void draw(Canvas& canvas) override;

private:
    const Box& _box() const { return style[&LabelLook::box]; }
    TextLayout _layout(float width) const;

    std::string _text;
    bool _wraps = false;
    Int _most_lines = 0, _shown = -1;
};
