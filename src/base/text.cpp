/*
 * Counts and cuts texts by character, and turns values into print. to_text() walks a record with
 * print(), which calls itself for lists and dictionaries and appends to one string. fill() serves
 * both format_text() and format_chosen(): it goes through the pattern once, takes the arguments in
 * order and leaves each to in_place().
 */
#include "base/text.h"

#include <algorithm>
#include <charconv>

#include "base/mistake.h"

// In UTF-8 the second and later bytes of a character have the form 10xxxxxx; any other byte begins
// one.
static bool begins_character(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) != 0x80; }

Int length_of(std::string_view text) {
    Int characters = 0;
    for (char byte : text) characters += begins_character(byte);
    return characters;
}

std::string part_of(std::string_view text, Int from, Int count) {
    if (count <= 0) return "";
    // Starts at -1 so that the first character gets number 0. Later bytes keep the number of their
    // character, so none is cut in two: of "升到5", from 1 and count 1 give the bytes numbered 1,
    // which are "到".
    Int character = -1, end = sum(from, count);
    std::string part;
    for (char byte : text) {
        character += begins_character(byte);
        if (character >= end) break;
        if (character >= from) part += byte;
    }
    return part;
}

bool is_one_of(const std::string& text, std::initializer_list<std::string_view> options) {
    return std::ranges::find(options, text) != options.end();
}

std::string joined(const std::vector<std::string>& parts, std::string_view separator) {
    std::string text;
    for (const std::string& part : parts) {
        // Compares addresses, not texts, because a later part may read the same as the first.
        if (&part != &parts.front()) text += separator;
        text += part;
    }
    return text;
}

std::string replaced(std::string text, std::string_view old, std::string_view fresh) {
    // Goes on behind what was put in, so replacing "a" by "aa" in "aa" gives "aaaa" and comes to
    // an end.
    for (std::size_t at = 0; (at = text.find(old, at)) != std::string::npos; at += fresh.size())
        text.replace(at, old.size(), fresh);
    return text;
}

std::string hex_digits(std::string_view bytes) {
    std::string digits;
    digits.reserve(2 * bytes.size());
    // Unsigned, because a negative char would give a negative index after the shift.
    for (unsigned char byte : bytes) {
        digits += "0123456789abcdef"[byte >> 4];
        digits += "0123456789abcdef"[byte & 15];
    }
    return digits;
}

template <class... Format>
static std::string in_digits(double number, Format... format) {
    char digits[400];  // the largest real has 309 before its point
    // Without a format, to_chars writes the fewest digits that read back as the same number,
    // whatever the locale.
    return {digits, std::to_chars(digits, digits + sizeof digits, number, format...).ptr};
}

static std::string quoted(std::string_view text) {
    std::string out = "\"";
    for (char byte : text) {
        // Without the backslash a quote inside the text would look like its end.
        if (byte == '"' || byte == '\\') out += '\\';
        out += byte;
    }
    return out + '"';
}

static void print(const Value& value, std::string& out) {
    auto separate = [&](bool first) { out += first ? "" : ", "; };
    switch (value.kind()) {
        case Kind::nothing:
            out += "nothing";
            break;
        case Kind::flag:
            out += value.flag() ? "true" : "false";
            break;
        case Kind::whole:
            out += std::to_string(value.whole());
            break;
        case Kind::real: {
            std::string digits = in_digits(value.real());
            out += digits;
            // 5.0 comes as "5" and needs the addition; "2.5", "1e+30" and "inf" have a sign of
            // their own that they are no whole numbers.
            if (digits.find_first_not_of("-0123456789") == std::string::npos)
                out += ".0";  // told apart from 5
            break;
        }
        case Kind::cell:
            out += '(' + std::to_string(value.cell().x) + ", " + std::to_string(value.cell().y) + ')';
            break;
        case Kind::point:
            // Passed on as doubles, so that whole coordinates keep their point: (1.0, 2.5).
            out += '(' + to_text(double{value.point().x}) + ", " + to_text(double{value.point().y}) + ')';
            break;
        case Kind::text:
            out += quoted(value.text());
            break;
        case Kind::bytes:
            out += '<' + hex_digits(value.bytes()) + '>';
            break;
        case Kind::list:
            out += '[';
            for (bool first = true; const Value& element : value.list()) {
                separate(std::exchange(first, false));
                print(element, out);
            }
            out += ']';
            break;
        case Kind::dict:
            out += '{';
            for (bool first = true; const auto& [key, entry] : value.dict()) {
                separate(std::exchange(first, false));
                out += key.is_whole() ? std::to_string(key.whole()) : quoted(key.text());
                out += ": ";
                print(entry, out);
            }
            out += '}';
            break;
    }
}

std::string to_text(const Value& value) {
    if (value.is_text()) return value.text();
    std::string out;
    print(value, out);
    return out;
}

static std::string in_place(const detail::Placeholder& place, const Value& value) {
    if (place.letter == 's') return to_text(value);
    if (place.letter == 'f') return in_digits(value.number(), std::chars_format::fixed, place.digits);
    Int whole = value.is_real() ? to_whole(value.real()) : value.whole();
    std::string digits = std::to_string(whole);
    // Zeros go in behind a minus: -5 in %03d becomes -05. A plain %d has width 0 and gets none.
    std::size_t sign = whole < 0, width = static_cast<std::size_t>(place.digits);
    if (digits.size() < width) digits.insert(sign, width - digits.size(), '0');
    return digits;
}

std::string detail::fill(std::string_view pattern, std::initializer_list<Filling> fillings) {
    std::string out;
    auto filling = fillings.begin();
    for (std::size_t at = 0; at < pattern.size();) {
        Placeholder place = pattern[at] == '%' ? placeholder(pattern.substr(at)) : Placeholder();
        // %s takes any kind, the others only numbers. Whether an argument is left for %s is asked
        // further down.
        bool fits = place.letter == 's' || (place.length > 0 && filling != fillings.end() &&
                                            (filling->value.is_whole() || filling->value.is_real()));
        if (place.letter == '%') {
            out += '%';
        } else if (place.length > 0 && filling != fillings.end() && fits) {
            out += in_place(place, (filling++)->value);
        } else {
            // Ordinary characters come this way too. Of a placeholder that can't be filled only
            // the '%' is copied here; its other characters follow as plain text, so it shows up
            // unchanged.
            if (pattern[at] == '%') mistake("format: a placeholder without a fitting argument");
            out += pattern[at];
            place.length = 1;
        }
        at += place.length;
    }
    if (filling != fillings.end()) mistake("format: more arguments than placeholders");
    return out;
}
