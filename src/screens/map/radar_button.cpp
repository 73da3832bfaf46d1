/*
 * A button that paints its own radar sign and caption over the usual button face. Colours are
 * picked at each drawing from whether it is enabled.
 */
#include "screens/map/radar_button.h"

#include <numbers>

#include "screens/expedition/expedition_theme.h"
#include "screens/kit/field_ui_style.h"

// The base gets an empty caption, because draw writes the words itself, beside the sign.
RadarButton::RadarButton(std::string name) : Button("", std::move(name)) {
    tooltip = "探测周边地点";
    FieldUiStyle::button(*this);
    across = Fit::expand();
}

void RadarButton::draw(Canvas& canvas) {
    Button::draw(canvas);
    const Color lines = enabled() ? 0xa9c79a : 0x7f8a78, light = enabled() ? 0xd9efc4 : 0x98a190;
    // The sign's middle lies 24 left of the centre and reaches 17 to each side, so it ends 7 left
    // of it; the caption starts 4 right.
    const Point center = size() / 2, middle = center - Point{24, 0};
    for (float radius : {8.f, 16.f}) canvas.arc(middle, radius, 0, 2 * std::numbers::pi_v<float>, lines, 1);
    canvas.line(middle - Point{17, 0}, middle + Point{17, 0}, lines);
    canvas.line(middle - Point{0, 17}, middle + Point{0, 17}, lines);
    const Point sweep = middle + Point{11, -10};
    canvas.polygon({middle, middle + Point{2, -15}, sweep}, light.faded(0.35f));
    canvas.line(middle, sweep, light, 2);
    canvas.rectangle({middle + Point{-10, 4}, {3, 3}}, light);
    const TextLayout caption("探测", Font{16});
    canvas.text(caption, {center.x + 4, center.y - caption.size().y / 2},
                enabled() ? ExpeditionTheme::INK : ExpeditionTheme::MUTED);
}
