/*
 * Does the arithmetic for cutting rectangles to size, reading and mixing colours, and chaining and
 * undoing transforms.
 */
#include "engine/geometry.h"

#include <charconv>

const Color Color::WHITE{0xffffff}, Color::BLACK{0x000000}, Color::CLEAR{0, 0, 0, 0};

Rect Rect::shared_with(Rect other) const {
    float l = std::max(left(), other.left()), t = std::max(top(), other.top());
    float r = std::min(right(), other.right()), b = std::min(bottom(), other.bottom());
    return r > l && b > t ? Rect(l, t, r - l, b - t) : Rect(l, t, 0, 0);
}

Rect Sides::inside(Rect around) const {
    return {around.left() + left, around.top() + top, std::max(0.f, around.size.x - left - right),
            std::max(0.f, around.size.y - top - bottom)};
}

Color Color::from_hex(std::string_view rrggbb) {
    std::uint32_t rgb = 0;
    // Reading stops at the first sign that is no hex digit; if that is the very first, rgb stays
    // 0.
    std::from_chars(rrggbb.data(), rrggbb.data() + rrggbb.size(), rgb, 16);
    return Color(rgb);
}

Color Color::mixed(Color other, float share) const {
    return {r + (other.r - r) * share, g + (other.g - g) * share, b + (other.b - b) * share, a};
}

Color Color::toward(Color other, float share) const {
    Color mix = mixed(other, share);
    mix.a = a + (other.a - a) * share;
    return mix;
}

Transform Transform::operator*(const Transform& inner) const {
    // The steps are directions, so the origin that the product adds is taken off again.
    Point right = *this * Point{inner.xx, inner.xy} - origin,
          down = *this * Point{inner.yx, inner.yy} - origin;
    return {right.x, right.y, down.x, down.y, *this * inner.origin};
}

Transform Transform::inverse() const {
    float area = xx * yy - xy * yx;
    // A flattened transform can't be undone; everything then lands on the zero point.
    if (area == 0) return scaled({0, 0});
    Transform back{yy / area, -xy / area, -yx / area, xx / area, {}};
    // back still has no origin here, so this only turns and scales. For scale 2 and origin 10 it
    // gives -5: 14 goes back to 7 - 5 = 2.
    back.origin = (back * origin) * -1;
    return back;
}
