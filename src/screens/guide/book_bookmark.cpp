#include "screens/guide/book_bookmark.h"

static constexpr float LEFT = 4, HEIGHT = 44, NOTCH = 8;

BookBookmark::BookBookmark(const std::string& part, Color cloth, bool selected, std::string name)
    : TouchActionButton(part, std::move(name)), _cloth(cloth), _selected(selected) {
    style->least = Size{};
}

void BookBookmark::draw(Canvas& canvas) {
    const bool is_out = _selected || is_hovered() || has_focus();
    const float end = is_out ? 64 : 58, top = is_held() ? 6 : 4, middle = top + HEIGHT / 2,
                bottom = top + HEIGHT;
    const Color cloth = is_out ? _cloth.lightened(0.1f) : _cloth;
    const std::array<Point, 5> ribbon{
        {{LEFT, top}, {end, top}, {end - NOTCH, middle}, {end, bottom}, {LEFT, bottom}}};
    std::array<Point, 5> shadow = ribbon;
    for (Point& corner : shadow) corner = corner + Point{1, 3};
    canvas.polygon(shadow, Color(0.08f, 0.07f, 0.04f, 0.3f));
    canvas.polygon(ribbon, cloth);
    canvas.polyline(ribbon, 0x4b3b28, 1, true);

    canvas.rectangle({LEFT, top, 7, HEIGHT}, cloth.darkened(0.3f));  // where it is bound in
    canvas.line({11, top + 1}, {11, bottom - 1}, cloth.lightened(0.3f));
    const Color thread = _selected ? Color(0xecd4a5) : cloth.lightened(0.32f);
    for (const float seam : {top + 3, bottom - 3}) canvas.line({12, seam}, {end - 4, seam}, thread);

    const TextLayout part(caption(), Font{16});
    canvas.text(part, {13 + (end - 24 - part.size().x) / 2, middle - part.size().y / 2}, 0xfff0cb);
}
