/*
 * Widens polygons and cuts them into triangles. Both first find out which way round the corners
 * run, from the sign of the area, and then work the same for either direction.
 */
#include "engine/polygon.h"

#include <numeric>

static float cross(Point a, Point b) { return a.x * b.y - a.y * b.x; }

// Above 0 when the corners run clockwise on the screen.
static float turn(std::span<const Point> corners) {
    // Twice the area, with a sign: (0, 0), (1, 0), (1, 1) gives 1.
    float area = 0;
    for (std::size_t at = 0; at < corners.size(); ++at)
        area += cross(corners[at], corners[(at + 1) % corners.size()]);
    return area;
}

std::vector<Point> Polygon::widened(std::span<const Point> corners, float by) {
    static constexpr float SHARPEST = 0.1f;  // a needle's tip is not drawn out any further
    float outwards = turn(corners) < 0 ? -by : by;
    auto normal = [](Point from, Point to) {
        // The lower limit keeps two corners in the same place from dividing by zero; their normal
        // is then zero.
        Point way = (to - from) / std::max(distance(from, to), 1e-6f);
        return Point{way.y, -way.x};
    };
    std::vector<Point> moved;
    for (std::size_t at = 0, count = corners.size(); at < count; ++at) {
        Point in = normal(corners[(at + count - 1) % count], corners[at]),
              out = normal(corners[at], corners[(at + 1) % count]);
        // Moves the corner so that both sides shift by the full distance. At a right angle with
        // normals (0, -1) and (1, 0) this is 1, and the corner moves by (1, -1) times the
        // distance; on a straight side it is 2, which halves the doubled normal.
        float opening = std::max(1 + in.x * out.x + in.y * out.y, SHARPEST);
        moved.push_back(corners[at] + (in + out) * (outwards / opening));
    }
    return moved;
}

// Cuts off one corner after the other whose triangle lies inside and holds no other corner.
std::vector<std::array<std::size_t, 3>> Polygon::triangles(std::span<const Point> corners) {
    std::vector<std::array<std::size_t, 3>> found;
    std::vector<std::size_t> left(corners.size());
    std::iota(left.begin(), left.end(), 0);
    // From here on the corners run clockwise, which the signs in can_go rely on.
    if (turn(corners) < 0) std::ranges::reverse(left);

    auto can_go = [&](std::size_t a, std::size_t b, std::size_t c) {
        Point first = corners[a], tip = corners[b], last = corners[c];
        // The corner points inwards or is flat, so its triangle can't be cut off.
        if (cross(tip - first, last - tip) <= 0) return false;
        return std::ranges::none_of(left, [&](std::size_t other) {
            Point p = corners[other];
            // Compared by place, not by number, so that another corner at the same point doesn't
            // block the cut.
            if (p == first || p == tip || p == last) return false;
            return cross(tip - first, p - first) >= 0 && cross(last - tip, p - tip) >= 0 &&
                   cross(first - last, p - last) >= 0;
        });
    };
    while (left.size() >= 3) {
        std::size_t count = left.size(), at = 0;
        auto corner = [&](std::size_t step) { return left[(at + step) % count]; };
        while (at < count && !can_go(corner(0), corner(1), corner(2))) ++at;
        // Without this, a round that finds no corner would never end. Each round removes one
        // corner, so n corners give n - 2 triangles.
        if (at == count) at = 0;  // it crosses itself or has no area left: any corner will do
        found.push_back({corner(0), corner(1), corner(2)});
        left.erase(left.begin() + static_cast<std::ptrdiff_t>((at + 1) % count));
    }
    return found;
}
