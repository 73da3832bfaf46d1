/*
 * Keeps entries in the order they were added and finds them by walking while they are few, by a
 * hash index later. The index holds entry numbers counted from 1, with 0 for a free slot. Once
 * there is an index, erasing leaves a gap; gaps go when the index is built again, which moves
 * entries and so ends pointers to them.
 */
#include "base/table.h"

#include <bit>

Value& Table::place(const KeyView& key) {
    if (Value* known = find(key)) return *known;
    _entries.push_back({Key(key), Value()});
    // The index stays at most half full, so a search soon meets a free slot. The 17th entry brings
    // 64 slots, enough for 32 entries; the 33rd makes a new index.
    if (!_index.empty() && _entries.size() * 2 <= _index.size()) {
        _enter(static_cast<std::uint32_t>(_entries.size()));
    } else if (_entries.size() > WALKED) {
        _index_again();
    }
    return _entries.back().value;
}

bool Table::erase(const KeyView& key) {
    std::size_t entry = _locate(key);
    if (entry == _entries.size()) return false;
    if (_index.empty()) {
        _entries.erase(_entries.begin() + static_cast<std::ptrdiff_t>(entry));
        return true;
    }
    _entries[entry] = {};
    ++_erased;
    if (_erased * 2 > static_cast<Int>(_entries.size())) _index_again();
    return true;
}

// Closes the gaps that erased entries left, and finds room for twice as many.
void Table::_index_again() {
    std::erase_if(_entries, [](const Entry& entry) { return entry.key.is_none(); });
    _erased = 0;
    _index.clear();
    if (_entries.size() <= WALKED) return;
    // A power of two, so that the mask can stand in for a remainder.
    _index.resize(std::bit_ceil(_entries.size() * 3));
    for (std::uint32_t entry = 1; entry <= _entries.size(); ++entry) _enter(entry);
}

void Table::_enter(std::uint32_t entry) {
    std::size_t mask = _index.size() - 1;
    std::size_t slot = _entries[entry - 1].key.hash() & mask;
    while (_index[slot] != 0) slot = (slot + 1) & mask;
    _index[slot] = entry;
}

bool Table::operator==(const Table& other) const {
    if (size() != other.size()) return false;
    // Copies mostly have the same order, so the other's next entry is tried before it is looked up.
    Iterator theirs = other.begin();
    for (const Entry& entry : *this) {
        // Both have the same size and advance together, so theirs is not at its end here.
        const Value* match = theirs->key == entry.key ? &theirs->value : other.find(entry.key);
        if (!match || !(*match == entry.value)) return false;
        ++theirs;
    }
    return true;
}
