/*
 * Measures text and answers questions about laid-out text. Both constructors shape their text with
 * shape_text and pass it through lay_out to typeset; the one for a single font first looks among
 * the layouts kept with the shaped text. The result is shared and constant, so copies of a
 * TextLayout point to the same data. A layout without data, as from no spans, answers with zeros
 * and empty values.
 */
#include "engine/font.h"

#include <cmath>

#include "base/text.h"
#include "engine/faces.h"
#include "engine/shaping.h"
#include "engine/typesetting.h"

static constexpr std::size_t MOST_REMEMBERED = 8;  // layouts of one text, in sizes and widths

// Whole units, so that lines under each other stay on whole pixels in a window of the plain size.
float Font::ascent() const { return std::round(Faces::get(Faces::main(bold)).ascent * size); }
float Font::descent() const { return std::round(Faces::get(Faces::main(bold)).descent * size); }
// Shaped widths are for size 1, so one shaping serves all sizes. Unlike ascent and descent this
// isn't rounded.
float Font::width_of(std::string_view line) const { return shape_text(line, bold)->width * size; }

// Together with what it says: dots stand for the end of a text that was cut.
static std::shared_ptr<const TextLayout::Data> lay_out(std::vector<ShapedSpan> spans, std::string text,
                                                       const TextShape& shape) {
    TextLayout::Data data = typeset(std::move(spans), shape);
    const auto& last = data.lines.back();
    // The last line's count includes the dots as one character, which the text doesn't have yet.
    // With first 10, 5 characters and an ellipsis, 14 are kept and the dots make it 15 again.
    if (data.cut) text = part_of(text, 0, last.first + last.characters - shape.ellipsis);
    if (data.cut && shape.ellipsis) text += "…";
    data.text = std::move(text);
    return std::make_shared<const TextLayout::Data>(std::move(data));
}

TextLayout::TextLayout(std::string_view text, const Font& font, const TextShape& shape) {
    std::shared_ptr<ShapedText> shaped = shape_text(text, font.bold);
    for (const ShapedText::Layout& layout : shaped->layouts) {
        // The weight needn't be compared: the text was shaped for it.
        if (layout.size != font.size || layout.shape != shape) continue;
        _data = layout.data;
        return;
    }
    _data = lay_out({{shaped, font}}, std::string(text), shape);
    // The one made first goes, even if it was used just now, since a hit doesn't move it.
    if (shaped->layouts.size() == MOST_REMEMBERED) shaped->layouts.erase(shaped->layouts.begin());
    shaped->layouts.push_back({font.size, shape, _data});
}

TextLayout::TextLayout(const std::vector<TextSpan>& spans, const TextShape& shape) {
    if (spans.empty()) return;
    std::vector<ShapedSpan> shaped;
    std::string text;
    for (const TextSpan& span : spans) {
        shaped.push_back({shape_text(span.text, span.font.bold), span.font, span.color, span.link});
        text += span.text;
    }
    _data = lay_out(std::move(shaped), std::move(text), shape);
}

Size TextLayout::size() const { return _data ? _data->size : Size(); }
Int TextLayout::lines() const { return _data ? static_cast<Int>(_data->lines.size()) : 0; }
Int TextLayout::characters() const { return _data ? _data->characters : 0; }
bool TextLayout::cut() const { return _data && _data->cut; }

std::string TextLayout::link_at(Point place) const {
    if (!_data) return "";
    for (const Data::Link& link : _data->links) {
        if (link.place.contains(place)) return link.name;
    }
    return "";
}

Rect TextLayout::caret(Int character) const {
    if (!_data) return {};
    character = std::clamp(character, Int{0}, _data->characters);
    // Searched from the end, so a character that begins a line gets its caret there and not behind
    // the line before. With lines beginning at 0 and 5, character 5 stands on the second.
    auto line = std::ranges::find_if(_data->lines.rbegin(), _data->lines.rend(),
                                     [&](const Data::Line& l) { return l.first <= character; });
    float x = _data->edges[static_cast<std::size_t>(character)];
    return {x, line->place.top(), 1, line->place.size.y};
}

Int TextLayout::character_at(Point place) const {
    if (!_data) return 0;
    auto line =
        std::ranges::find_if(_data->lines, [&](const Data::Line& l) { return place.y < l.place.bottom(); });
    // A tap below the text counts for the last line, as one above it does for the first.
    if (line == _data->lines.end()) --line;
    // Behind the last character of a line begins the next one.
    Int end = line->first + line->characters + (line + 1 == _data->lines.end());
    Int nearest = line->first;
    auto distance_to = [&](Int character) {
        return std::abs(_data->edges[static_cast<std::size_t>(character)] - place.x);
    };
    // With 5 characters from 0 on, a tap can choose 0 to 4, and on the last line also 5, the end
    // of the text. Halfway between two edges the earlier character stays.
    for (Int character = nearest; character < end; ++character) {
        if (distance_to(character) < distance_to(nearest)) nearest = character;
    }
    return nearest;
}
