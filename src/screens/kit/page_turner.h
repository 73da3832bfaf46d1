// For a list that is too long for its page: which part of it is shown.
#pragma once

#include <algorithm>
#include <span>
#include <vector>

#include "base/value.h"

class PageTurner {
public:
    explicit PageTurner(Int lines) : _lines(lines) {}  // on a page

    // What stands on the page out of the whole list, which may have become shorter.
    template <class T>
    std::span<const T> page_of(const std::vector<T>& all) {
        _pages = std::max<Int>(1, (std::ssize(all) + _lines - 1) / _lines);
        _place = std::clamp<Int>(_place, 0, _pages - 1);
        const Int first = _place * _lines, count = std::min(_lines, std::ssize(all) - first);
        return std::span(all).subspan(static_cast<std::size_t>(first), static_cast<std::size_t>(count));
    }

    Int place() const { return _place; }  // from 0
    Int pages() const { return _pages; }
    void turn_to(Int place) { _place = place; }
    void turn_to_line(Int line) { _place = line / _lines; }

private:
    Int _lines, _place = 0, _pages = 1;
};
