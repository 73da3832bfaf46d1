/*
 * Paints the marker from back to front in one call, with every shape placed relative to the tip,
 * so moving the tip moves the whole. It keeps no state besides constants.
 */
#include "screens/map/player_map_marker.h"

#include <numbers>

void PlayerMapMarker::draw(Canvas& canvas, Point tip) {
    // From the tip up its left side, over the top and down again.
    static constexpr std::array<Point, 16> OUTLINE{{{0, 0},
                                                    {-5, -7},
                                                    {-10, -14},
                                                    {-13, -19},
                                                    {-14, -23},
                                                    {-13, -28},
                                                    {-10, -33},
                                                    {-5, -36},
                                                    {0, -37},
                                                    {5, -36},
                                                    {10, -33},
                                                    {13, -28},
                                                    {14, -23},
                                                    {13, -19},
                                                    {10, -14},
                                                    {5, -7}}};
    static const Color HALO{0xf4edcf, 0.035f}, BODY = 0x27352b, EDGE = 0xd3dcc0, FACE = 0x16211a;
    // The shadow is the same outline moved by (1, 2). It is drawn before the body, so only its
    // edge on the right and below shows.
    std::array<Point, OUTLINE.size()> outline, shadow;
    for (std::size_t at = 0; at < OUTLINE.size(); ++at) {
        outline[at] = tip + OUTLINE[at];
        shadow[at] = outline[at] + Point{1, 2};
    }
    // 23 above the tip, where the outline is widest, 14 to either side. The face of radius 10 thus
    // leaves a border of 4 there.
    const Point head = tip - Point{0, 23};
    // The three faint discs lie over one another, so the glow is strongest within 18 and weaker
    // out to 27.
    for (float radius : {27.f, 22.f, 18.f}) canvas.disc(head, radius, HALO);
    canvas.polygon(shadow, Color::BLACK.faded(0.22f));
    canvas.polygon(outline, BODY);
    canvas.polyline(outline, EDGE, 1, true);
    canvas.disc(head, 10, FACE);
    constexpr float PI = std::numbers::pi_v<float>;
    canvas.arc(head, 10, 1.15f * PI, 1.78f * PI, EDGE.faded(0.5f), 1);
    canvas.disc(head, 2.5f, 0xd3dcc0);
    canvas.disc(head, 1, Color::WHITE);
}
