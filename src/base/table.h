// The entries of a dictionary in their order, found by key. Held by Value; the game only walks it.
#pragma once

#include <cstdint>
#include <vector>

#include "base/value.h"

class Table {
public:
    struct Entry {
        Key key;
        Value value;
    };

    class Iterator {
    public:
        using value_type = Entry;  // as the standard algorithms ask
        using difference_type = std::ptrdiff_t;

        Iterator() = default;
        Iterator(const Entry* at, const Entry* end) : _at(at), _end(end) { _skip_erased(); }
        const Entry& operator*() const { return *_at; }
        const Entry* operator->() const { return _at; }
        Iterator& operator++() {
            ++_at;
            _skip_erased();
            return *this;
        }
        Iterator operator++(int) {
            Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator& other) const { return _at == other._at; }

    private:
        void _skip_erased() {
            while (_at != _end && _at->key.is_none()) ++_at;
        }
        const Entry *_at = nullptr, *_end = nullptr;
    };
    Iterator begin() const { return {_entries.data(), _entries.data() + _entries.size()}; }
    Iterator end() const { return {_entries.data() + _entries.size(), _entries.data() + _entries.size()}; }
    Int size() const { return static_cast<Int>(_entries.size()) - _erased; }

    const Value* find(const KeyView& key) const {
        const std::size_t entry = _locate(key);
        return entry < _entries.size() ? &_entries[entry].value : nullptr;
    }
    Value* find(const KeyView& key) { return const_cast<Value*>(std::as_const(*this).find(key)); }
    Value& place(const KeyView& key);  // found, or new at the end
    bool erase(const KeyView& key);
    void reserve(Int entries) { _entries.reserve(static_cast<std::size_t>(entries)); }

    bool operator==(const Table& other) const;  // whatever the order

private:
    static constexpr std::size_t WALKED = 16;  // up to so many entries a walk is faster than an index

    std::size_t _locate(const KeyView& key) const;  // the number of entries when it is not there
    void _index_again();
    void _enter(std::uint32_t entry);

    std::vector<Entry> _entries;        // an erased one stays as a gap, so that the index keeps its places
    std::vector<std::uint32_t> _index;  // entry numbers by hash, open addressing; empty in small tables
    Int _erased = 0;
};

inline std::size_t Table::_locate(const KeyView& key) const {
    if (_index.empty()) {
        std::size_t entry = 0;
        while (entry < _entries.size() && !(_entries[entry].key == key)) ++entry;
        return entry;
    }
    const std::size_t mask = _index.size() - 1;
    for (std::size_t slot = key.hash() & mask; _index[slot] != 0; slot = (slot + 1) & mask) {
        if (_entries[_index[slot] - 1].key == key) return _index[slot] - 1;
    }
    return _entries.size();
}
