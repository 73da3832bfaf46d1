/*
 * Finds a portrait's eyes and paints closing lids over them. eyes gives two rectangles in pixels
 * of the picture, or nothing unless exactly eight numbers are there. draw_lids scales the canvas
 * to the place shown, so that each lid can be worked out in the picture's own pixels.
 */
#include "screens/kit/customer_face_rig.h"

#include <cmath>

#include "screens/art/palette.h"

static const Color LASH = Palette::WOOD[0];

std::optional<CustomerFaceRig::Eyes> CustomerFaceRig::eyes(const std::string& portrait) {
    const std::vector<float> at = Pictures::numbers(portrait, "eyes");
    if (at.size() != 8) return {};
    return Eyes{Rect{at[0], at[1], at[2], at[3]}, Rect{at[4], at[5], at[6], at[7]}};
}

// In whole pixels of the picture, like everything else in it. Skin from below the eye is drawn over it.
static void draw_lid(Canvas& canvas, const Picture& portrait, Rect eye, float shut) {
    constexpr float COVERED = 0.75f, REST = 0.55f;  // a shut eye's lashes lie a little below its middle
    const bool covered = shut >= COVERED;
    // For an eye 8 pixels high, a third shut covers 3 rows and two thirds 5. From COVERED on all 8
    // are covered, and the lashes move up to about row 4.
    const float height = covered ? eye.size.y : std::round(eye.size.y * shut);
    // A single row of skin, stretched over the height of the lid.
    const Picture skin = portrait.region({eye.left(), eye.bottom(), eye.size.x, 1});
    canvas.picture(skin, {eye.position, {eye.size.x, height}});

    const float lash = std::round(eye.top() + (covered ? eye.size.y * REST : height));
    // The middle lies one pixel lower than the corners, which bends the lashes: a width of 12
    // splits into 3, 6 and 3.
    const float corner = std::round(eye.size.x / 4);
    canvas.rectangle({eye.left(), lash, corner, 1}, LASH);
    canvas.rectangle({eye.left() + corner, lash + 1, eye.size.x - 2 * corner, 1}, LASH);
    canvas.rectangle({eye.right() - corner, lash, corner, 1}, LASH);
}

void CustomerFaceRig::draw_lids(Canvas& canvas, const Picture& portrait, const Eyes& eyes, Rect shown,
                                float shut) {
    if (shut <= 0.05f) return;
    canvas.save();
    // The scale comes from the width alone, so the rectangle must have the picture's proportions.
    canvas.transform(Transform::moved(shown.position) *
                     Transform::scaled(Point{1, 1} * (shown.size.x / portrait.size().x)));
    for (Rect eye : eyes) draw_lid(canvas, portrait, eye, shut);
    canvas.restore();
}
