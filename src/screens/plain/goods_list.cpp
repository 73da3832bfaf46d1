/*
 * Shows a long list in two columns but keeps buttons only for the rows near the window. `show`
 * works out where the rows begin, and each frame on screen compares the range near the window with
 * the one last filled. When they differ, the buttons are matched by key, so those that stay are
 * used again. The search for rows, the placing and the height all rely on the same row tops.
 */
#include "screens/plain/goods_list.h"

#include <algorithm>

#include "base/text.h"
#include "engine/scene.h"

static constexpr std::size_t COLUMNS = 2;
static constexpr float HEIGHT = 72, HEIGHT_WITH_NOTE = 96, GAP = 8;
static constexpr float AHEAD = 400;  // of the window: a fast finger doesn't come to an end

GoodsList::GoodsList(std::string name, Describe describe)
    : Control(std::move(name)), _describe(std::move(describe)), _tops{0} {
    touch = Touch::ignore;
    processing = true;
}

void GoodsList::show(std::vector<Goods> goods) {
    _goods = std::move(goods);
    // One entry more than there are rows. A plain row followed by one with a note gives 0, 80 and
    // 184.
    _tops = {0};
    for (std::size_t at = 0; at < _goods.size(); at += COLUMNS) {
        const bool has_note = _goods[at].has_note || (at + 1 < _goods.size() && _goods[at + 1].has_note);
        _tops.push_back(_tops.back() + (has_note ? HEIGHT_WITH_NOTE : HEIGHT) + GAP);
    }
    measure_again();
    later([this] { _fill(); });
}

void GoodsList::process(double) {
    if (on_screen() && !(_near_window() == _range)) _fill();
}

GoodsList::Range GoodsList::_near_window() const {
    const float top = from_window({0, -AHEAD}).y, bottom = from_window({0, Scene::get().size().y + AHEAD}).y;
    const auto row_at = [&](float y) {
        return static_cast<std::size_t>(std::ranges::upper_bound(_tops, y) - _tops.begin());
    };
    // row_at counts the tops down to y. With tops 0, 80 and 184, y = 100 gives 2, which is row 1
    // as the first and an end just behind it as the last.
    const std::size_t first = std::max<std::size_t>(row_at(top), 1) - 1;
    return {std::min(first * COLUMNS, _goods.size()), std::min(row_at(bottom) * COLUMNS, _goods.size())};
}

// Whoever stays keeps his button: there may be a finger on it.
void GoodsList::_fill() {
    _range = _near_window();
    std::vector<Shown> shown;
    for (std::size_t at = _range.first; at < _range.last; ++at) {
        const Value& key = _goods[at].key;
        auto known = std::ranges::find(_shown, key, &Shown::key);
        Button& button = known == _shown.end() ? _add(key) : *known->button;
        // Taken out, so that what remains after the loop is to be freed.
        if (known != _shown.end()) _shown.erase(known);
        const Tile tile = _describe(key);
        button.set_caption(tile.caption);
        button.set_enabled(tile.enabled);
        shown.push_back({key, at, &button});
    }
    for (const Shown& gone : _shown) gone.button->free();
    _shown = std::move(shown);
    measure_again();
}

Button& GoodsList::_add(const Value& key) {
    auto& button = add<Button>("", format_text("%s_%s", name, to_text(key)));
    button.wrap();
    button.on(button.pressed, [this, key] { chosen(key); });
    return button;
}

Rect GoodsList::_place(std::size_t at) const {
    const std::size_t row = at / COLUMNS;
    const float width = (size().x - GAP) / COLUMNS;
    return {{static_cast<float>(at % COLUMNS) * (width + GAP), _tops[row]},
            {width, _tops[row + 1] - _tops[row] - GAP}};
}

// An empty list would give -8 without the limit.
float GoodsList::content_height(float) const { return std::max(0.f, _tops.back() - GAP); }

// Until the delayed filling, buttons may still hold places of a longer list before.
void GoodsList::arrange() {
    for (const Shown& shown : _shown)
        if (shown.at < _goods.size()) put(*shown.button, _place(shown.at));
}
