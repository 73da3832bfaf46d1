/*
 * Turns a UTF-8 text into signs and glyphs with HarfBuzz, measured in parts of the font size.
 * Shaper decodes the text, cuts it into runs of one face, shapes each run and makes a sign of each
 * cluster, with flags that later tell where a line may break. Marks are closed up when all runs
 * are done, because a mark looks at its neighbour, and the width is summed after that. shape_text
 * asks a memory first, so a text wanted again soon isn't shaped twice.
 */
#include "engine/shaping.h"

#include <hb.h>
#include <string>
#include <unordered_map>

#include "engine/faces.h"

namespace {

// Marks that leave the right half of their place empty, when it is as wide as a Chinese sign's.
constexpr std::u32string_view HALF_EMPTY = U"。，、！？：；）」』】》〉〕］｝”’";
constexpr std::u32string_view PAUSES = U"…·,.!?:;";            // behind those a speaker pauses, too
constexpr std::u32string_view NEVER_FIRST = U"～／％‰℃°)]}%";  // nor any of those
constexpr std::u32string_view NEVER_LAST = U"（「『【《〈〔［｛“‘￥¥([{";

// What makes one emoji of several signs, and a picture of a letter.
constexpr char32_t JOINER = 0x200D, KEYCAP = 0x20E3, AS_PICTURE = 0xFE0F;

// As length_of counts: whatever isn't UTF-8 still has one character for each byte that could begin one.
std::u32string decoded(std::string_view text) {
    // The first byte of a character gives its upper bits, and each further byte shifts in six
    // more: C3 A9 becomes 3, then 3 << 6 | 0x29 = 0xE9, é. A further byte with nothing before it
    // is dropped.
    std::u32string out;
    for (char c : text) {
        auto byte = static_cast<unsigned char>(c);
        if ((byte & 0xC0) == 0x80) {
            if (!out.empty()) out.back() = out.back() << 6 | (byte & 0x3F);
        } else {
            out += byte < 0x80 ? byte : byte < 0xE0 ? byte & 0x1F : byte < 0xF0 ? byte & 0x0F : byte & 0x07;
        }
    }
    return out;
}

bool is_emoji(char32_t sign) { return sign >= 0x1F000 && sign < 0x20000; }

// Accents, and the later parts of an emoji.
bool joins_last(char32_t sign, char32_t last) {
    if (sign < 0x300) return false;
    if (sign == JOINER || last == JOINER || sign == KEYCAP) return true;
    if (sign >= 0x1F3FB && sign <= 0x1F3FF) return true;  // colours of skin
    if (sign >= 0xE0000) return true;                     // flags of regions
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), sign)) {
        case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
        case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK:
        case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
            return true;
        default:
            return false;
    }
}

class Shaper {
public:
    Shaper(std::string_view text, bool bold) : _text(decoded(text)), _bold(bold) {
        for (char32_t& sign : _text) {
            if (sign < ' ' && sign != '\n') sign = ' ';
        }
        _out.signs.reserve(_text.size());
        _out.glyphs.reserve(_text.size());
    }

    ShapedText shape() {
        for (std::size_t begin = 0; begin < _text.size();) {
            FaceId face = _face_at(begin);
            std::size_t end = begin + 1;
            // A sign that joins the last one stays in the run even if another face would be chosen
            // for it. Cut off, an accent would become a sign of its own, which a cursor could
            // enter.
            while (end < _text.size() && (joins_last(_text[end], _text[end - 1]) || _face_at(end) == face))
                ++end;
            _shape_run(begin, end, face);
            begin = end;
        }
        _close_up_marks();
        for (const auto& sign : _out.signs) _out.width += sign.width;
        return std::move(_out);
    }

private:
    FaceId _face_at(std::size_t place) const {
        bool as_picture =
            is_emoji(_text[place]) || (place + 1 < _text.size() && _text[place + 1] == AS_PICTURE);
        return Faces::with_sign(_text[place], as_picture, _bold);
    }

    void _shape_run(std::size_t begin, std::size_t end, FaceId id) {
        static hb_buffer_t* const BUFFER = hb_buffer_create();
        static const hb_language_t CHINESE = hb_language_from_string("zh-hans", -1);
        const Faces::Face& face = Faces::get(id);
        hb_buffer_clear_contents(BUFFER);
        // HarfBuzz sees the whole text as context but shapes only this run. Its cluster numbers
        // therefore count from the start of _text, not of the run.
        hb_buffer_add_utf32(BUFFER, reinterpret_cast<const std::uint32_t*>(_text.data()),
                            static_cast<int>(_text.size()), static_cast<unsigned>(begin),
                            static_cast<int>(end - begin));
        // Clearing the buffer resets these, too, so they are set for each run, and the guess only
        // has to fill in the script. Left to right means that clusters ascend, which the reckoning
        // of `last` below relies on.
        hb_buffer_set_direction(BUFFER, HB_DIRECTION_LTR);
        hb_buffer_set_language(BUFFER, CHINESE);
        hb_buffer_guess_segment_properties(BUFFER);
        hb_shape(face.shaped, BUFFER, nullptr, 0);

        unsigned count;
        const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(BUFFER, &count);
        const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(BUFFER, &count);
        for (unsigned i = 0; i < count;) {
            unsigned next = i + 1;
            while (next < count && glyphs[next].cluster == glyphs[i].cluster) ++next;
            // A cluster reaches to the start of the next one or to the run's end: when one begins
            // at 4 and the next at 6, the sign has 2 characters.
            std::size_t first = glyphs[i].cluster, last = next < count ? glyphs[next].cluster : end;
            _add_sign(first, last);
            for (; i < next; ++i) _add_glyph(id, face, glyphs[i], places[i]);
            ShapedText::Sign& sign = _out.signs.back();
            sign.glyphs_end = static_cast<int>(_out.glyphs.size());
            if (sign.width < 1) sign.blank = 0;
        }
    }

    void _add_sign(std::size_t first, std::size_t end) {
        char32_t sign = _text[first];
        ShapedText::Sign& out = _out.signs.emplace_back();
        out.characters = static_cast<int>(end - first);
        out.line_break = sign == '\n';
        out.space = sign == ' ' || sign == 0x3000;
        if (sign >= 0x3400 && sign < 0xA000) return;  // most of all texts
        out.blank = HALF_EMPTY.find(sign) != HALF_EMPTY.npos ? 0.5f : 0;
        out.pause = out.blank > 0 || PAUSES.find(sign) != PAUSES.npos;
        out.divides = sign == U'·' && first > 0 && _text[first - 1] == ' ';
        out.never_first = out.pause || NEVER_FIRST.find(sign) != NEVER_FIRST.npos;
        out.never_last = NEVER_LAST.find(sign) != NEVER_LAST.npos || _is_before_unit(first);
        out.word = sign < 0x2E80;  // below the Chinese blocks
    }

    // The blank in "300 g": the unit stays with its number.
    bool _is_before_unit(std::size_t blank) const {
        const auto is_between = [](char32_t sign, char32_t first, char32_t last) {
            return first <= sign && sign <= last;
        };
        return _text[blank] == ' ' && blank > 0 && blank + 1 < _text.size() &&
               is_between(_text[blank - 1], '0', '9') && is_between(_text[blank + 1], 'a', 'z');
    }

    void _add_glyph(FaceId id, const Faces::Face& face, const hb_glyph_info_t& glyph,
                    const hb_glyph_position_t& place) {
        ShapedText::Sign& sign = _out.signs.back();
        if (sign.line_break) return;
        Point offset =
            Point{static_cast<float>(place.x_offset), -static_cast<float>(place.y_offset)} / face.em;
        // The width so far places the glyph and grows only afterwards, so a second glyph of the
        // sign stands behind the first. A blank gets a width but no glyph.
        if (!sign.space) _out.glyphs.push_back({id, glyph.codepoint, offset + Point{sign.width, 0}});
        sign.width += static_cast<float>(place.x_advance) / face.em;
    }

    // Between two marks that are as wide as a Chinese sign half a blank is enough: 他说：“好。”
    void _close_up_marks() {
        // From front to back, because next.width must be read before next is narrowed as a mark
        // itself. In 他说：“好。” with every sign 1 wide, ： and 。 shrink to 0.5, so 7 becomes 6. Glyphs
        // needn't move: their offsets begin at their own sign.
        for (std::size_t i = 1; i < _out.signs.size(); ++i) {
            ShapedText::Sign &mark = _out.signs[i - 1], &next = _out.signs[i];
            if ((next.never_first || next.never_last) && next.width >= 1) mark.width -= mark.blank;
        }
    }

    std::u32string _text;
    bool _bold;
    ShapedText _out;
};

// Remembers what was asked for lately. When the young half is full, the old half is forgotten.
class Memory {
public:
    // A text found in the old half moves to the young one, so what is in use outlives the next
    // change of halves. Callers share the result and keep it even when it is forgotten here.
    std::shared_ptr<ShapedText> find_or_shape(std::string_view text, bool bold) {
        if (auto known = _young.find(text); known != _young.end()) return known->second;
        if (_young.size() == MOST) {
            _old = std::move(_young);
            _young.clear();
        }
        auto old = _old.find(text);
        if (old != _old.end()) return _young.insert(_old.extract(old)).position->second;
        return _young.emplace(text, std::make_shared<ShapedText>(Shaper(text, bold).shape())).first->second;
    }

private:
    static constexpr std::size_t MOST = 1000;
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    using Texts = std::unordered_map<std::string, std::shared_ptr<ShapedText>, Hash, std::equal_to<>>;
    Texts _young, _old;
};

}  // namespace

bool ShapedText::Sign::may_part_from(const Sign& next) const {
    if (line_break) return true;
    // In "a b" the blank stays behind the a, since no line may begin with it, and the break comes
    // after it. Two word signs hold together, while a Chinese sign may part from a letter.
    if (next.space || next.line_break || next.never_first || never_last) return false;
    return space || !(word && next.word);
}

std::shared_ptr<ShapedText> shape_text(std::string_view text, bool bold) {
    static Memory memories[2];
    // The weight is no part of the key, so each has a memory of its own.
    return memories[bold].find_or_shape(text, bold);
}
