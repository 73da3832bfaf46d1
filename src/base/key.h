// The keys of dictionaries: texts and whole numbers, which never equal each other.
#pragma once

#include <bit>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "base/numbers.h"

class Value;
class Edit;

template <class T>
concept TextLike = std::convertible_to<const T&, std::string_view>;
template <class T>
concept WholeLike = std::integral<T> && !std::same_as<T, bool>;

namespace detail {
struct TextNode;
enum class KeyForm : std::uint8_t { none, whole, literal, borrowed, shared };

constexpr std::uint32_t key_hash(std::string_view text) {
    std::uint32_t hash = 2166136261u;
    for (char c : text) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
    return hash;
}
constexpr std::uint32_t key_hash(Int number) {
    return static_cast<std::uint32_t>((static_cast<std::uint64_t>(number) * 0x9E3779B97F4A7C15u) >> 32);
}
}  // namespace detail

// How a dictionary is asked for an entry. It looks at the caller's text, so it is for arguments only. The
// hash of a literal is worked out by the compiler: `item["quantity"]` neither hashes nor allocates.
class KeyView {
public:
    template <std::size_t N>
    consteval KeyView(const char (&literal)[N])
        : _text(literal),
          _size(N - 1),
          _hash(detail::key_hash(std::string_view(literal, N - 1))),
          _form(detail::KeyForm::literal) {}
    KeyView(std::string_view text)
        : _text(text.data()),
          _size(static_cast<std::uint32_t>(text.size())),
          _hash(detail::key_hash(text)),
          _form(detail::KeyForm::borrowed) {}
    KeyView(const std::string& text) : KeyView(std::string_view(text)) {}
    template <WholeLike T>
    KeyView(T number)
        : _whole(static_cast<Int>(number)), _hash(detail::key_hash(_whole)), _form(detail::KeyForm::whole) {}
    KeyView(const Value& text_or_whole);  // a value of any other kind finds nothing
    KeyView(const Edit& text_or_whole);

    bool fits() const { return _form != detail::KeyForm::none; }  // an entry may have it
    bool is_whole() const { return _form == detail::KeyForm::whole; }
    bool is_text() const { return _form > detail::KeyForm::whole; }
    Int whole() const { return _whole; }
    std::string_view text() const { return {_text, _size}; }
    std::uint32_t hash() const { return _hash; }

private:
    friend class Key;
    friend class Value;
    KeyView() = default;

    const char* _text = nullptr;
    detail::TextNode* _node = nullptr;  // the shared text that _text lies in, if it does
    Int _whole = 0;
    std::uint32_t _size = 0, _hash = 0;
    detail::KeyForm _form = detail::KeyForm::none;
};

// A key as a dictionary keeps it.
class Key {
public:
    Key() = default;
    explicit Key(const KeyView& view);
    Key(const Key& other) : _bits(other._bits), _hash(other._hash), _size(other._size), _form(other._form) {
        if (_form == detail::KeyForm::shared) _share();
    }
    Key(Key&& other) noexcept : Key() { _swap(other); }
    Key& operator=(Key other) noexcept {
        _swap(other);
        return *this;
    }
    ~Key() {
        if (_form == detail::KeyForm::shared) _release();
    }

    bool is_none() const { return _form == detail::KeyForm::none; }
    bool is_whole() const { return _form == detail::KeyForm::whole; }
    bool is_text() const { return _form > detail::KeyForm::whole; }
    Int whole() const { return is_whole() ? std::bit_cast<Int>(_bits) : 0; }
    std::string_view text() const [[clang::lifetimebound]];
    std::uint32_t hash() const { return _hash; }
    operator KeyView() const;

    friend bool operator==(const Key& key, const KeyView& other) {
        return key._hash == other.hash() && (key._is_literal(other._text) || key._equals(other));
    }
    friend bool operator==(const Key& a, const Key& b) {
        return a._hash == b._hash && ((a._bits == b._bits && a._form == b._form) || a._equals(b));
    }

private:
    bool _is_literal(const char* text) const {
        return _form == detail::KeyForm::literal && std::bit_cast<const char*>(_bits) == text;
    }
    bool _equals(const KeyView& other) const;
    detail::TextNode* _node() const { return std::bit_cast<detail::TextNode*>(_bits); }
    void _share() const;
    void _release();
    void _swap(Key& other) noexcept {
        std::swap(_bits, other._bits);
        std::swap(_hash, other._hash);
        std::swap(_size, other._size);
        std::swap(_form, other._form);
    }

    std::uint64_t _bits = 0;  // the number, the shared text, or the program's literal, which lasts for ever
    std::uint32_t _hash = 0;
    std::uint16_t _size = 0;  // of a literal
    detail::KeyForm _form = detail::KeyForm::none;
};
static_assert(sizeof(Key) == 16);
