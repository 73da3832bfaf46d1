#include "engine/containers.h"

#include <numeric>

// Lengths along one axis: each its least, and what is left shared by those who ask for it.
static void share_out(std::vector<float>& lengths, const std::vector<float>& shares, float room) {
    float spare = room - std::accumulate(lengths.begin(), lengths.end(), 0.f);
    float asked = std::accumulate(shares.begin(), shares.end(), 0.f);
    if (spare <= 0 || asked <= 0) return;
    // Somebody whose least length is above his share keeps it; the others share what then remains.
    std::vector<bool> fixed(lengths.size());
    for (bool again = true; std::exchange(again, false);) {
        float open = room;
        asked = 0;
        for (std::size_t at = 0; at < lengths.size(); ++at) {
            if (shares[at] <= 0 || fixed[at]) {
                open -= lengths[at];
            } else {
                asked += shares[at];
            }
        }
        for (std::size_t at = 0; at < lengths.size(); ++at) {
            if (shares[at] > 0 && !fixed[at] && lengths[at] > open * shares[at] / asked)
                again = fixed[at] = true;
        }
        if (again) continue;
        for (std::size_t at = 0; at < lengths.size(); ++at) {
            if (shares[at] > 0 && !fixed[at]) lengths[at] = open * shares[at] / asked;
        }
    }
}

static void give_way(std::vector<float>& lengths, const std::vector<float>& shares, float room) {
    float missing = std::accumulate(lengths.begin(), lengths.end(), -room);
    for (std::size_t at = 0; at < lengths.size() && missing > 0; ++at) {
        if (shares[at] <= 0) continue;
        float given = std::min(lengths[at], missing);
        lengths[at] -= given;
        missing -= given;
    }
}

static Rect placed(Rect room, Size least, Fit across, Fit down) {
    auto along = [](float at, float length, float wanted, Fit::How how) -> std::pair<float, float> {
        if (how == Fit::How::fill || wanted >= length) return {at, length};
        float offset = how == Fit::How::begin ? 0
                       : how == Fit::How::end ? length - wanted
                                              : (length - wanted) / 2;
        return {at + offset, wanted};
    };
    auto [x, width] = along(room.left(), room.size.x, least.x, across.how);
    auto [y, height] = along(room.top(), room.size.y, least.y, down.how);
    return {x, y, width, height};
}

// How high a child is in so much width. It takes only what it needs of that unless it fills, and then its
// text has more lines.
static float height_in(float width, const Control& child) {
    const bool fills = child.across->how == Fit::How::fill;
    return child.least_height(fills ? width : std::min(width, child.least_width()));
}

static Rect fitted(const Control& child, Rect room) {
    return placed(room, {child.least_width(), height_in(room.size.x, child)}, child.across, child.down);
}

void Line::set_gap(float gap) {
    _gap = gap;
    measure_again();
}

float Line::content_width() const {
    float widest = 0, sum = 0;
    auto children = shown_children();
    for (Control* child : children) {
        widest = std::max(widest, child->least_width());
        sum += child->least_width();
    }
    return _across ? sum + _gap * static_cast<float>(std::max<std::size_t>(children.size(), 1) - 1) : widest;
}

std::vector<float> Line::_widths(const std::vector<Control*>& children, float width) const {
    std::vector<float> widths, shares;
    for (Control* child : children) {
        widths.push_back(child->least_width());
        shares.push_back(child->across->share);
    }
    if (!children.empty()) share_out(widths, shares, width - _gap * static_cast<float>(children.size() - 1));
    return widths;
}

float Line::content_height(float width) const {
    auto children = shown_children();
    auto widths = _across ? _widths(children, width) : std::vector<float>(children.size(), width);
    float highest = 0, sum = _gap * static_cast<float>(std::max<std::size_t>(children.size(), 1) - 1);
    for (std::size_t at = 0; at < children.size(); ++at) {
        float height = height_in(widths[at], *children[at]);
        highest = std::max(highest, height);
        sum += height;
    }
    return _across ? highest : sum;
}

void Line::arrange() {
    auto children = shown_children();
    if (children.empty()) return;
    Size room = size();
    std::vector<float> lengths, shares;
    if (_across) {
        lengths = _widths(children, room.x);
    } else {
        for (Control* child : children) {
            lengths.push_back(height_in(room.x, *child));
            shares.push_back(child->down->share);
        }
        float open = room.y - _gap * static_cast<float>(children.size() - 1);
        share_out(lengths, shares, open);
        give_way(lengths, shares, open);
    }
    float used =
        std::accumulate(lengths.begin(), lengths.end(), _gap * static_cast<float>(children.size() - 1));
    float spare = std::max(0.f, (_across ? room.x : room.y) - used);
    float at = align == Align::begin ? 0 : align == Align::end ? spare : spare / 2;
    for (std::size_t child = 0; child < children.size(); ++child) {
        Rect place = _across ? Rect(at, 0, lengths[child], room.y) : Rect(0, at, room.x, lengths[child]);
        put(*children[child], fitted(*children[child], place));
        at += lengths[child] + _gap;
    }
}

void Grid::set_columns(int columns) {
    _columns = columns;
    measure_again();
}

std::vector<float> Grid::_widths(const std::vector<Control*>& children, float width) const {
    std::vector<float> widths(static_cast<std::size_t>(_columns)), shares(widths.size());
    for (std::size_t at = 0; at < children.size(); ++at) {
        std::size_t column = at % widths.size();
        widths[column] = std::max(widths[column], children[at]->least_width());
        shares[column] = std::max(shares[column], children[at]->across->share);
    }
    share_out(widths, shares, width - _gap.x * static_cast<float>(_columns - 1));
    return widths;
}

std::vector<float> Grid::_heights(const std::vector<Control*>& children,
                                  const std::vector<float>& widths) const {
    std::vector<float> heights((children.size() + widths.size() - 1) / widths.size());
    for (std::size_t at = 0; at < children.size(); ++at) {
        float& height = heights[at / widths.size()];
        height = std::max(height, height_in(widths[at % widths.size()], *children[at]));
    }
    return heights;
}

float Grid::content_width() const {
    auto widths = _widths(shown_children(), 0);
    return std::accumulate(widths.begin(), widths.end(), _gap.x * static_cast<float>(_columns - 1));
}

float Grid::content_height(float width) const {
    auto children = shown_children();
    auto heights = _heights(children, _widths(children, width));
    float gaps = _gap.y * static_cast<float>(std::max<std::size_t>(heights.size(), 1) - 1);
    return std::accumulate(heights.begin(), heights.end(), gaps);
}

void Grid::arrange() {
    auto children = shown_children();
    auto widths = _widths(children, size().x);
    auto heights = _heights(children, widths);
    std::vector<float> shares(heights.size());
    for (std::size_t at = 0; at < children.size(); ++at) {
        shares[at / widths.size()] = std::max(shares[at / widths.size()], children[at]->down->share);
    }
    if (!heights.empty())
        share_out(heights, shares, size().y - _gap.y * static_cast<float>(heights.size() - 1));
    float x = 0, y = 0;
    for (std::size_t at = 0; at < children.size(); ++at) {
        std::size_t column = at % widths.size(), row = at / widths.size();
        if (column == 0) x = 0;
        if (column == 0 && row > 0) y += heights[row - 1] + _gap.y;
        put(*children[at], fitted(*children[at], {x, y, widths[column], heights[row]}));
        x += widths[column] + _gap.x;
    }
}

float Flow::content_width() const {
    float widest = 0;
    for (Control* child : shown_children()) widest = std::max(widest, child->least_width());
    return widest;
}

float Flow::_flow(float width, bool put_them) const {
    float x = 0, y = 0, highest = 0;
    for (Control* child : shown_children()) {
        Size least{child->least_width(), 0};
        least.y = child->least_height(least.x);
        if (x > 0 && x + least.x > width) {
            x = 0;
            y += highest + _gap.y;
            highest = 0;
        }
        if (put_them) put(*child, {{x, y}, least});
        x += least.x + _gap.x;
        highest = std::max(highest, least.y);
    }
    return y + highest;
}

float Flow::content_height(float width) const { return _flow(width, false); }
void Flow::arrange() { _flow(size().x, true); }

float Margins::content_width() const {
    float widest = 0;
    for (Control* child : shown_children()) widest = std::max(widest, child->least_width());
    return widest + sides().sum().x;
}

float Margins::content_height(float width) const {
    float highest = 0;
    for (Control* child : shown_children())
        highest = std::max(highest, height_in(std::max(0.f, width - sides().sum().x), *child));
    return highest + sides().sum().y;
}

void Margins::arrange() {
    for (Control* child : shown_children()) put(*child, fitted(*child, sides().inside({{}, size()})));
}

Sides Panel::sides() const { return style[&PanelLook::box].margins; }
void Panel::draw(Canvas& canvas) { canvas.box({{}, size()}, style[&PanelLook::box]); }

float Center::content_width() const {
    float widest = 0;
    for (Control* child : shown_children()) widest = std::max(widest, child->least_width());
    return widest;
}

float Center::content_height(float width) const {
    float highest = 0;
    for (Control* child : shown_children()) {
        highest = std::max(highest, child->least_height(std::min(width, child->least_width())));
    }
    return highest;
}

void Center::arrange() {
    for (Control* child : shown_children()) {
        Size least{child->least_width(), 0};
        least.y = child->least_height(least.x);
        put(*child, {(size() - least) / 2, least});
    }
}

void Proportions::arrange() {
    float width = std::min(size().x, size().y * _ratio);
    Size largest{width, width / _ratio};
    for (Control* child : shown_children()) put(*child, {(size() - largest) / 2, largest});
}
