// For a list that is too long for its dialog: which part of it is shown, and the buttons that turn the page.
#pragma once

#include <algorithm>
#include <functional>
#include <span>
#include <vector>

#include "base/value.h"

class Control;
class ShopFront;

class PageTurner {
public:
    explicit PageTurner(Int lines) : _lines(lines) {}  // on a page

    // What stands on the page out of the whole list, which may have become shorter.
    template <class T>
    std::span<const T> page_of(const std::vector<T>& all) {
        _pages = std::max<Int>(1, (std::ssize(all) + _lines - 1) / _lines);
        _page = std::min(_page, _pages - 1);
        const Int first = _page * _lines, count = std::min(_lines, std::ssize(all) - first);
        return std::span(all).subspan(static_cast<std::size_t>(first), static_cast<std::size_t>(count));
    }

    // None where one page is enough. `turned` shows the list anew.
    void add_buttons(ShopFront& front, Control& parent, const std::function<void()>& turned);

private:
    Int _lines, _page = 0, _pages = 1;
};
