/*
 * Writes each event as a wrapped line on ruled paper, scrolls to it, and keeps room for at least
 * three lines.
 */
#include "notebook.h"

#include "engine/label.h"

static constexpr Font HAND{15};
static constexpr float GAP = 4, LEFT = 12;
static const Color PAPER = 0xe6d7b0, INK = 0x392e25, RULED = 0xcbb688;

Notebook::Notebook() : ScrollArea("Notebook"), _lines(add<Margins>(Sides(LEFT, GAP)).add<Column>(GAP)) {
    set_least_size({0, 3 * (HAND.line_height() + GAP) + GAP});
}

void Notebook::write(const std::string& text) {
    auto& line = _lines.add<Label>(text);
    line.style = {.font = HAND, .color = INK, .line_spacing = GAP};
    line.wrap();
    reveal(line);
}

void Notebook::draw(Canvas& canvas) {
    canvas.box({{}, size()}, Box::flat(PAPER, 0x916846, 1, 3));
    float line = HAND.line_height() + GAP;
    // Rules sit in the middle of the gap below each line of text. Taking off the offset modulo one
    // line makes them scroll with the writing, though only the visible ones are drawn.
    for (float y = line + GAP / 2 - std::fmod(offset().y, line); y < size().y - GAP; y += line)
        canvas.line({LEFT, y}, {size().x - LEFT, y}, RULED);
}
