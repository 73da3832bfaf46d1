// Records: what the world of a shop is made of, saved, copied, compared and checked.
//
//     Int price = offer.get("price", 1);                    // the default belongs to the read
//     if (item["state"]["locked"].flag()) return "请先取消留用。";   // what is absent reads as false, 0, ""
//     for (const auto& [uid, item] : state.items.dict()) …
//     state.edit_item(uid)["quantity"] -= 2;                // a change goes through a handle
//
// Copying a Value costs one count, however much it holds; the copies part when one of them is changed.
#pragma once

#include <algorithm>
#include <bit>
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/key.h"
#include "base/numbers.h"

// A place on a grid, or a size in cells: column and row. Numbers beyond 32 bits stop at the end of that
// range.
struct Cell {
    std::int32_t x = 0, y = 0;
    Cell() = default;
    Cell(Int column, Int row);
    friend bool operator==(Cell, Cell) = default;
};

struct Point {
    float x = 0, y = 0;
    friend bool operator==(Point, Point) = default;
};

enum class Kind : std::uint8_t { nothing, flag, whole, real, cell, point, text, bytes, list, dict };

class Table;
namespace detail {
struct SharedNode;
struct ListNode;
struct DictNode;
}  // namespace detail

// Every way of reading a record, for Value and for Edit. A read never fails and never converts: 5.0 is not 5,
// 1 is not true, and a wrong kind gives the default or the neutral value.
template <class Self>
class Reads {
public:
    Kind kind() const { return _it()._kind; }
    bool is_nothing() const { return kind() == Kind::nothing; }
    bool is_flag() const { return kind() == Kind::flag; }
    bool is_whole() const { return kind() == Kind::whole; }
    bool is_whole(Int least, Int most) const { return is_whole() && whole() >= least && whole() <= most; }
    bool is_real() const { return kind() == Kind::real; }
    bool is_cell() const { return kind() == Kind::cell; }
    bool is_point() const { return kind() == Kind::point; }
    bool is_text() const { return kind() == Kind::text; }
    bool is_bytes() const { return kind() == Kind::bytes; }
    bool is_list() const { return kind() == Kind::list; }
    bool is_dict() const { return kind() == Kind::dict; }

    bool flag() const { return _it()._or(false); }
    Int whole() const { return _it()._or(Int{0}); }
    double real() const { return _it()._or(0.0); }
    double number() const { return is_whole() ? static_cast<double>(whole()) : real(); }  // of either kind
    Cell cell() const { return _it()._or(Cell()); }
    Point point() const { return _it()._or(Point()); }
    const std::string& text() const [[clang::lifetimebound]] { return _it()._string(Kind::text); }
    const std::string& bytes() const [[clang::lifetimebound]] { return _it()._string(Kind::bytes); }
    operator const std::string&() const [[clang::lifetimebound]] { return text(); }  // is_armor(item["kind"])

    // What a list or a dictionary holds, for loops: `for (const auto& [key, value] : record.dict())`.
    // To change a table while walking it, walk a copy of it; that costs a count.
    const std::vector<Value>& list() const [[clang::lifetimebound]] { return _it()._elements(); }
    const Table& dict() const [[clang::lifetimebound]] { return _it()._table(); }
    Int size() const { return _it()._size(); }  // of either, 0 for anything else
    bool empty() const { return size() == 0; }

    // An entry of a dictionary, or of a list by its place; null when there is none.
    const Value* find(const KeyView& key) const [[clang::lifetimebound]] { return _it()._find(key); }
    bool has(const KeyView& key) const { return find(key) != nullptr; }
    bool contains(const Value& element) const;  // of a list

    Int get(const KeyView& key, WholeLike auto otherwise) const {
        return _get(key, static_cast<Int>(otherwise));
    }
    double get(const KeyView& key, std::floating_point auto otherwise) const {
        return _get(key, static_cast<double>(otherwise));
    }
    bool get(const KeyView& key, std::same_as<bool> auto otherwise) const { return _get(key, otherwise); }
    Cell get(const KeyView& key, Cell otherwise) const { return _get(key, otherwise); }
    std::string get(const KeyView& key, const TextLike auto& otherwise) const {
        const auto& value = _it()[key];
        return value.is_text() ? value.text() : std::string(std::string_view(otherwise));
    }

private:
    const auto& _it() const { return static_cast<const Self&>(*this)._value(); }
    template <class T>
    T _get(const KeyView& key, T otherwise) const {
        return _it()[key]._or(otherwise);
    }
};

class Value : public Reads<Value> {
public:
    Value() = default;
    template <std::same_as<bool> T>
    Value(T flag) : _bits(flag), _kind(Kind::flag) {}
    template <WholeLike T>
    Value(T whole) : _bits(std::bit_cast<std::uint64_t>(static_cast<Int>(whole))), _kind(Kind::whole) {}
    template <std::floating_point T>
    Value(T real) : _bits(std::bit_cast<std::uint64_t>(static_cast<double>(real))), _kind(Kind::real) {}
    Value(Cell cell) : _bits(std::bit_cast<std::uint64_t>(cell)), _kind(Kind::cell) {}
    Value(Point point) : _bits(std::bit_cast<std::uint64_t>(point)), _kind(Kind::point) {}
    template <TextLike T>
    Value(const T& text) : Value(std::string(std::string_view(text)), Kind::text) {}
    template <std::same_as<std::string> T>  // a template, so that {{"key", 5}} is not taken for a text
    Value(T&& text) : Value(std::move(text), Kind::text) {}
    Value(const Key& key);
    static Value from_bytes(std::string bytes) { return Value(std::move(bytes), Kind::bytes); }

    Value(const Value& other) : _bits(other._bits), _kind(other._kind) {
        if (_kind >= Kind::text) _share();
    }
    Value(Value&& other) noexcept { _swap(other); }
    Value& operator=(Value other) noexcept {
        _swap(other);
        return *this;
    }
    // So that `record["key"] = 5` says what to write instead.
    void operator=(const Value&) const =
        delete("[] only reads: write record.set(key, …) or record.edit()[key] = …");
    ~Value() {
        if (_kind >= Kind::text) _release();
    }

    // An entry of a dictionary, or of a list by its place. Where there is none, a value that is nothing.
    const Value& operator[](const KeyView& key) const [[clang::lifetimebound]];

    // Changes. A dictionary keeps the order of arrival: an entry that is set again keeps its place, one that
    // was erased comes last. A list only takes places it has. On any other kind, or with a key that is
    // neither a text nor a whole number, they are a mistake and do nothing.
    void set(const KeyView& key, Value value);
    bool erase(const KeyView& key);  // false when there was no such entry
    void push(Value value);
    void insert(Int place, Value value);
    void clear();  // stays what it is, and empty

    // A handle for changing what lies deeper.
    Edit edit() [[clang::lifetimebound]];
    Edit edit(const KeyView& key) [[clang::lifetimebound]];

    // The same record in memory, and so equal without a look inside.
    bool shares_with(const Value& other) const { return _kind == other._kind && _bits == other._bits; }
    friend bool operator==(const Value& a, const Value& b) { return a.shares_with(b) || a._equals(b); }
    bool operator==(const TextLike auto& other) const {
        return is_text() && text() == std::string_view(other);
    }

protected:
    explicit Value(Kind empty_container) : _kind(empty_container) {}
    std::vector<Value>&
    _own_elements();  // before a change: this list alone, so that no other copy changes too
    Table& _own_table();

private:
    template <class>
    friend class Reads;
    friend class Edit;
    friend class KeyView;

    Value(std::string text, Kind kind);
    const Value& _value() const { return *this; }
    template <class T>
    T _or(T otherwise) const;  // the value if it is of T's kind
    const std::string& _string(Kind kind) const;
    const std::vector<Value>& _elements() const;
    const Table& _table() const;
    Int _size() const;
    const Value* _find(const KeyView& key) const;
    bool _equals(const Value& other) const;
    Value* _own_place(const KeyView& key, bool create);  // to write there; null when there is no such place

    template <class NodeType>
    NodeType* _node() const {
        return std::bit_cast<NodeType*>(_bits);
    }
    void _share() const;
    void _release();
    void _swap(Value& other) noexcept {
        std::swap(_bits, other._bits);
        std::swap(_kind, other._kind);
    }

    std::uint64_t _bits = 0;  // the number, flag, cell or point itself, or its shared node; 0 while empty
    Kind _kind = Kind::nothing;
};
static_assert(sizeof(Value) == 16);

// A value that is a dictionary from birth and stays one; given anything else, it is empty.
class Dict : public Value {
public:
    struct Entry;
    Dict() : Value(Kind::dict) {}
    Dict(std::initializer_list<Entry> entries);
    Dict(const Value& other) : Value(other.is_dict() ? other : Dict()) {}
};
struct Dict::Entry {
    KeyView key;
    Value value;
};

// The same for lists. `List{a}` is a list that holds a; to copy a list write `List b = a`.
class List : public Value {
public:
    List() : Value(Kind::list) {}
    List(std::initializer_list<Value> values);
    template <class T>
    List(const std::vector<T>& values) : List() {
        for (const T& value : values) push(value);
    }
    List(const Value& other) : Value(other.is_list() ? other : List()) {}
};

template <class Self>
bool Reads<Self>::contains(const Value& element) const {
    return std::ranges::find(list(), element) != list().end();
}

template <class T>
T Value::_or(T otherwise) const {
    if constexpr (std::same_as<T, bool>) return _kind == Kind::flag ? _bits != 0 : otherwise;
    if constexpr (std::same_as<T, Int>) return _kind == Kind::whole ? std::bit_cast<T>(_bits) : otherwise;
    if constexpr (std::same_as<T, double>) return _kind == Kind::real ? std::bit_cast<T>(_bits) : otherwise;
    if constexpr (std::same_as<T, Cell>) return _kind == Kind::cell ? std::bit_cast<T>(_bits) : otherwise;
    if constexpr (std::same_as<T, Point>) return _kind == Kind::point ? std::bit_cast<T>(_bits) : otherwise;
}

#include "base/edit.h"   // IWYU pragma: export
#include "base/table.h"  // IWYU pragma: export
