// Texts: UTF-8 in std::string. Comparing two of them with < orders them by code point.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/value.h"

// Length and parts counted in characters, as the player sees them, not in bytes.
Int length_of(std::string_view text);
std::string part_of(std::string_view text, Int from, Int count = INT64_MAX);

// if (is_one_of(kind, {"veg", "grain"})) …
bool is_one_of(const std::string& text, std::initializer_list<std::string_view> options);

std::string joined(const std::vector<std::string>& parts, std::string_view separator);
// Every one of the old by the fresh; what was put in is never looked at again.
std::string replaced(std::string text, std::string_view old, std::string_view fresh);
std::string hex_digits(std::string_view bytes);  // in lower case

// A record in print, entries in their order. Seeds are built from it, so it never changes. A text alone is
// itself; inside a record it is quoted.
std::string to_text(const Value& value);

// Fills a template: format_text("%s升到%d级", name, level). Knows %d, %02d, %s, %.1f and %%. A literal is
// checked against its arguments by the compiler. A real given to %d loses its fraction. What was filled in is
// never looked at again, so a customer may be called "100%d".
namespace detail {

struct Filling {
    enum class Fits : char { number, text, anything };  // a Value's kind is only known in the game

    Filling(WholeLike auto whole) : value(whole) {}
    Filling(std::floating_point auto real) : value(real) {}
    Filling(const TextLike auto& text) : value(text) {}
    Filling(const Value& any) : value(any) {}
    Filling(const Key& any) : value(any) {}

    template <class T>
    static consteval Fits fits() {
        if (TextLike<T>) return Fits::text;
        return std::is_arithmetic_v<T> ? Fits::number : Fits::anything;
    }
    Value value;
};

// The placeholder at the start of `rest`: its length and letter, or length 0 when it is none that we know.
struct Placeholder {
    std::size_t length = 0;
    char letter = 0;
    int digits = 0;
};
constexpr Placeholder placeholder(std::string_view rest) {
    auto digit = [&](std::size_t at) { return at < rest.size() && rest[at] >= '0' && rest[at] <= '9'; };
    if (rest.size() < 2) return {};
    if (rest[1] == 'd' || rest[1] == 's' || rest[1] == '%') return {2, rest[1]};
    if (rest.size() < 4 || !digit(2)) return {};
    if (rest[1] == '0' && rest[3] == 'd') return {4, 'd', rest[2] - '0'};
    if (rest[1] == '.' && rest[3] == 'f') return {4, 'f', rest[2] - '0'};
    return {};
}

std::string fill(std::string_view pattern, std::initializer_list<Filling> fillings);

template <class... Args>
struct Pattern {
    template <std::size_t N>
    consteval Pattern(const char (&literal)[N]) : text(literal, N - 1) {
        const Filling::Fits fits[] = {Filling::fits<std::remove_cvref_t<Args>>()..., Filling::Fits::anything};
        std::size_t filled = 0;
        for (std::size_t at = text.find('%'); at < N - 1; at = text.find('%', at)) {
            Placeholder next = placeholder(text.substr(at));
            if (next.length == 0) throw "a placeholder that format_text doesn't know";
            at += next.length;
            if (next.letter == '%') continue;
            if (filled == sizeof...(Args)) throw "more placeholders than arguments";
            if (next.letter != 's' && fits[filled] == Filling::Fits::text)
                throw "a text where a number belongs";
            ++filled;
        }
        if (filled != sizeof...(Args)) throw "more arguments than placeholders";
    }
    std::string_view text;
};

}  // namespace detail

template <class... Args>
std::string format_text(detail::Pattern<std::type_identity_t<Args>...> pattern, const Args&... args) {
    return detail::fill(pattern.text, {detail::Filling(args)...});
}

// The same for a template that is chosen or read while the game runs. One that doesn't fit is a mistake of
// ours; the player sees its placeholder.
template <class... Args>
std::string format_chosen(std::string_view pattern, const Args&... args) {
    return detail::fill(pattern, {detail::Filling(args)...});
}
