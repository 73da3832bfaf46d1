// A canvas that draws nothing and remembers what a player would read: every letter with its place in the
// window, unless it is cut off, faded out or painted over.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/no_canvas.h"

class ReadingCanvas : public NoCanvas {
public:
    explicit ReadingCanvas(Size window) : _states{{Transform(), {{}, window}, 1}} {}

    struct Letter {
        std::string_view sign;
        Point place;  // its middle
    };
    struct Text {
        TextLayout drawn;
        std::vector<Letter> letters;  // those that can be read
        std::string words() const;
        Point middle() const { return letters[letters.size() / 2].place; }
    };
    std::vector<Text> texts;                                  // the last one drawn lies on top
    std::optional<Point> find(std::string_view words) const;  // their middle, where all of them can be read

    void rectangle(Rect rect, Color color, float width) override;
    void box(Rect rect, const Box& box) override;
    void text(const TextLayout& text, Point at, Color color, Int visible_characters) override;
    void text_line(std::string_view text, Point baseline, const Font& font, Color color,
                   Align align) override;

    void save() override { _states.push_back(_states.back()); }
    void restore() override { _states.pop_back(); }
    void transform(const Transform& by) override { _states.back().way = _states.back().way * by; }
    void clip(Rect rect) override;
    void fade(float opacity) override { _states.back().opacity *= opacity; }
    void tint(Color by) override { _states.back().opacity *= by.a; }

private:
    struct State {
        Transform way;
        Rect clip;
        float opacity;
    };
    Rect _in_window(Rect rect) const;
    void _paint_over(Rect rect, Color color);

    std::vector<State> _states;
};
