// Both reels whose spool lies across the rod: a flat one for the palm, and a drum for the sea. Places are
// told from the reel's foot: y towards the tip, z away from the rod.
#include "rod.h"

// The eye that leads the line to and fro over the spool, on its bar.
static void add_level_wind(RodParts& parts, const Seat& middle, float height, float width) {
    // The height is told from the middle of the spool towards the tip.
    parts.add(Stuff::trim, middle, "LevelWindTraverse").box({0, height, -0.012f}, {width, 0.015f, 0.017f});
    // The centre of this loop is also the point add_casting_reel() returns as the line's exit.
    // Move both together, or the line leaves beside the eye.
    parts.add(Stuff::steel, middle, "LevelWindEye").loop({0, height, 0.006f}, 0.021f, 0.004f, 12);
    // The posts stand just within the ends of the bar: for a width of 0.235 their centres are at
    // 0.1095, and their outer faces at 0.1155, short of the bar's end at 0.1175.
    for (float side : {-1.f, 1.f})
        parts.add(Stuff::steel, middle)
            .box({side * (width / 2 - 0.008f), height - 0.035f, -0.012f}, {0.012f, 0.08f, 0.024f});
}

// Ten corners, 36 degrees apart, alternate between the two radii, which makes five points. The
// first lies at angle 0, on the outer radius.
static Solid::Outline star(float outer, float inner) {
    Solid::Outline outline;
    for (int at = 0; at < 10; ++at) {
        const float angle = 2 * PI * float(at) / 10, radius = at % 2 ? inner : outer;
        outline.emplace_back(radius * std::sin(angle), radius * std::cos(angle));
    }
    return outline;
}

// Flat enough to lie under the palm; a double crank.
static void add_low_reel(RodParts& parts, const Seat& middle, const Seat& crank) {
    for (float side : {-1.f, 1.f})
        add_housing(parts, middle.at({side * 0.129f, 0, 0}).grown({0.38f, 0.96f, 1.15f}), Stuff::body, false);
    // What is turned on this seat has its outline told along the spool's axis first and then by
    // radius, so the numbers from -0.12 to 0.12 run across the rod.
    const Seat spool = middle.lying(1);
    parts.add(Stuff::steel, spool, "BaitcasterTransverseSpool")
        .turned({{-0.12f, 0.044f},
                 {-0.116f, 0.092f},
                 {-0.104f, 0.092f},
                 {-0.098f, 0.06f},
                 {0.098f, 0.06f},
                 {0.104f, 0.092f},
                 {0.116f, 0.092f},
                 {0.12f, 0.044f}},
                20);
    // A solid filling between the cheeks, which begin at 0.098. It reaches radius 0.071, and the
    // turns lie on it at 0.072, so no bare spool shows between them.
    parts.add(Stuff::line, spool)
        .turned({{-0.096f, 0.06f}, {-0.088f, 0.071f}, {0.088f, 0.071f}, {0.096f, 0.06f}}, 20);
    // Thirteen turns have twelve gaps: -0.087 + 12 * 0.0145 = 0.087, so the winding is even on
    // both sides.
    add_line(parts, spool, 13, -0.087f, 0.0145f, 0.072f, 20);
    // A sawn outline is told as y and z, and the thickness goes across the rod. Here z stays below
    // 0, which puts the bridge on the spool's side towards the rod.
    parts.add(Stuff::body, middle, "LowProfileBaitcasterBridge")
        .sawn({}, 0.275f,
              {{-0.116f, -0.05f},
               {-0.09f, -0.087f},
               {0.09f, -0.087f},
               {0.12f, -0.06f},
               {0.11f, -0.03f},
               {0, -0.06f},
               {-0.1f, -0.024f}});
    parts.add(Stuff::body, middle, "WaterdropShoulderCover")
        .sawn({}, 0.238f,
              {{0.065f, -0.06f},
               {0.09f, -0.089f},
               {0.138f, -0.07f},
               {0.13f, 0},
               {0.105f, 0.042f},
               {0.072f, 0.01f}});
    parts.add(Stuff::rubber, middle, "ThumbReleaseBar").box({0, -0.105f, 0.018f}, {0.22f, 0.038f, 0.05f});
    parts.add(Stuff::steel, middle, "BaitcasterUpperBrace")
        .box({0, 0.098f, -0.061f}, {0.235f, 0.024f, 0.038f});
    // On the crank's seat and so on its bone: it turns with the crank, while the parts on the
    // middle seat stand still.
    parts.add(Stuff::steel, crank, "DoublePaddleCrank")
        .sawn({-0.028f, 0, 0}, 0.028f,
              {{-0.174f, -0.02f},
               {-0.16f, 0.01f},
               {0, 0.038f},
               {0.174f, 0.02f},
               {0.16f, -0.01f},
               {0, -0.024f}});
    // The grips shift in z with their end, by 0.009 either way, to follow the slant of the crank.
    for (float end : {-1.f, 1.f})
        parts.add(Stuff::rubber, crank.at({-0.072f, end * 0.153f, end * 0.009f}).lying(-1), "PaddleGrip")
            .turned({{-0.05f, 0},
                     {-0.05f, 0.022f},
                     {-0.03f, 0.035f},
                     {0.02f, 0.03f},
                     {0.049f, 0.024f},
                     {0.049f, 0}},
                    10);
}

// A drum between two large flanges, in a frame of bars.
static void add_drum(RodParts& parts, const Seat& frame, const Seat& middle, const Seat& crank) {
    const Seat drum = middle.lying(1);
    for (float side : {-1.f, 1.f}) {
        // Lying to its own side, so one outline with positive numbers serves both flanges. The
        // rings below lie on the drum's seat, which faces one way, and need the side in their
        // place instead.
        parts
            .add(Stuff::body, middle.lying(side),
                 side < 0 ? "MarineOuterFlangeLeft" : "MarineOuterFlangeRight")
            .turned({{0.126f, 0.113f},
                     {0.138f, 0.168f},
                     {0.153f, 0.175f},
                     {0.172f, 0.15f},
                     {0.185f, 0.112f},
                     {0.198f, 0.035f}},
                    16);
        parts.add(Stuff::steel, drum).ring(side * 0.155f, 0.175f, 0.014f, 16);
        parts.add(Stuff::trim, drum).ring(side * 0.185f, 0.113f, 0.012f, 16);
        // The cap ends at 0.18 + 0.043 = 0.223 from the middle, just short of the crank's pivot at
        // 0.225.
        parts.add(Stuff::steel, middle.at({side * 0.18f, 0, 0}).lying(side))
            .turned({{0, 0.024f},
                     {0.008f, 0.11f},
                     {0.018f, 0.106f},
                     {0.03f, 0.05f},
                     {0.043f, 0.04f},
                     {0.043f, 0.014f}});
    }
    parts.add(Stuff::steel, drum, "MarineTransverseSpool")
        .turned({{-0.136f, 0.08f},
                 {-0.13f, 0.123f},
                 {-0.112f, 0.123f},
                 {-0.104f, 0.088f},
                 {0.104f, 0.088f},
                 {0.112f, 0.123f},
                 {0.13f, 0.123f},
                 {0.136f, 0.08f}},
                24);
    parts.add(Stuff::line, drum)
        .turned({{-0.101f, 0.089f}, {-0.092f, 0.099f}, {0.092f, 0.099f}, {0.101f, 0.089f}}, 24);
    add_line(parts, drum, 15, -0.092f, 0.013f, 0.101f, 24);
    // The bars lie about 0.164 from the axis, clear of the spool's cheeks at 0.123. Their ends, at
    // 0.146, are sunk into the flanges, which begin at 0.126.
    for (float up : {-1.f, 1.f})
        for (float out : {-1.f, 1.f})
            parts.add(Stuff::steel, middle, "MarineFrameCrossbar")
                .box({0, up * 0.125f, out * 0.107f}, {0.292f, 0.024f, 0.025f});
    // Seated on the frame, not on the middle of the drum: these heights are told from the reel's
    // foot and rise from 0.07 to 0.21 towards the drum's centre at 0.275.
    for (float side : {-1.f, 1.f})
        parts.add(Stuff::steel, frame, "MarineReelBracket")
            .sawn({side * 0.098f, 0, 0}, 0.029f,
                  {{-0.12f, 0.07f},
                   {0.107f, 0.07f},
                   {0.1f, 0.12f},
                   {0.04f, 0.21f},
                   {-0.05f, 0.21f},
                   {-0.11f, 0.12f}});
    parts.add(Stuff::steel, crank, "MarinePowerCrank")
        .sawn({-0.036f, 0, 0}, 0.03f,
              {{-0.018f, -0.02f},
               {-0.018f, 0.02f},
               {0.04f, 0.034f},
               {0.16f, 0.073f},
               {0.19f, 0.05f},
               {0.17f, 0.022f},
               {0.03f, -0.028f}});
    // Sits over the wide end of the single crank, and shares its seat so as to go round with it.
    parts.add(Stuff::rubber, crank.at({-0.083f, 0.17f, 0.05f}).lying(-1), "MarinePowerGrip")
        .turned({{-0.08f, 0},
                 {-0.08f, 0.03f},
                 {-0.055f, 0.054f},
                 {0, 0.044f},
                 {0.045f, 0.05f},
                 {0.073f, 0.032f},
                 {0.073f, 0}});
}

Reel add_casting_reel(RodParts& parts, const Seat& frame, bool is_marine) {
    // Both are told from the reel's foot. For the drum the pivot comes to -0.225, -0.007 and
    // 0.263.
    const vec3 place{0, 0.025f, is_marine ? 0.275f : 0.24f},
        pivot = place + vec3(is_marine ? -0.225f : -0.194f, -0.032f, -0.012f);
    const float eye = is_marine ? 0.18f : 0.16f;
    // The crank's seat keeps the place of the frame but changes the bone, so its parts are built
    // where they belong on the rod and yet follow the crank.
    const Seat middle = frame.at(place), crank{frame.at(pivot).place, CRANK_BONE};
    parts.add(Stuff::steel, frame, "CastingFoot")
        .sawn({0, 0, 0.062f}, 0.068f,
              {{-0.14f, -0.006f},
               {-0.09f, -0.012f},
               {0.09f, -0.012f},
               {0.13f, -0.006f},
               {0.05f, 0.027f},
               {-0.06f, 0.027f}});
    add_level_wind(parts, middle, eye, is_marine ? 0.265f : 0.235f);
    if (is_marine)
        add_drum(parts, frame, middle, crank);
    else
        add_low_reel(parts, middle, crank);
    // Centred on the pivot, so it spins in place when the crank turns.
    parts.add(Stuff::trim, crank, "StarDragAdjuster").sawn({}, 0.018f, star(0.062f, 0.032f));
    // Both are given on the rod, not from the foot. The crank must be the same pivot its parts
    // were seated on, because the caller puts the bone there and they turn about it.
    return {middle.place * vec3(0, eye, 0.006f), frame.place * pivot};
}
