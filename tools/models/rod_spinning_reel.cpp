// The reel whose spool stands along the rod, with a wire that lays the line. Places are told from its foot: y
// towards the tip, z away from the rod.
#include "rod.h"

// A six-sided bolt whose head points outwards along x. The profile climbs the outer wall, crosses
// the rim and goes down into the socket, left open at radius 0.004; the dark disc at the same
// height 0.002 is its floor.
static void add_bolt(RodParts& parts, const Seat& seat, float side, Stuff stuff) {
    parts.add(stuff, seat.lying(side), "HexSocketBolt")
        .turned({{0, 0.007f},
                 {0.003f, 0.01f},
                 {0.006f, 0.01f},
                 {0.009f, 0.007f},
                 {0.009f, 0.004f},
                 {0.002f, 0.004f}},
                6);
    parts.add(Stuff::dark, seat.lying(side)).turned({{0.002f, 0.004f}, {0.002f, 0}}, 6);
}

// Lays separate rings, not a spiral. With first 0.178 and apart 0.006, the last of ten lies at
// 0.178 + 9 * 0.006 = 0.232.
void add_line(RodParts& parts, const Seat& spool, int turns, float first, float apart, float radius,
              int sides) {
    for (int turn = 0; turn < turns; ++turn)
        parts.add(Stuff::line, spool)
            .ring(first + apart * float(turn), radius, turns > 12 ? 0.003f : 0.0028f, sides);
}

// The case of the wheels, on both sides of its middle. Its sections lean outwards, the more the farther they
// reach along the rod.
void add_housing(RodParts& parts, const Seat& seat, Stuff stuff, bool is_small) {
    static const Solid::Outline LARGE = {{-0.158f, -0.03f}, {-0.14f, -0.09f}, {-0.09f, -0.122f},
                                         {-0.03f, -0.12f},  {0.04f, -0.1f},   {0.085f, -0.06f},
                                         {0.095f, -0.01f},  {0.07f, 0.04f},   {0.02f, 0.07f},
                                         {-0.05f, 0.077f},  {-0.11f, 0.06f},  {-0.15f, 0.02f}},
                                SMALL = {{-0.142f, -0.02f}, {-0.11f, -0.08f}, {-0.04f, -0.105f},
                                         {0.04f, -0.08f},   {0.072f, -0.02f}, {0.045f, 0.04f},
                                         {-0.03f, 0.065f},  {-0.11f, 0.045f}};
    // How far each section is from the middle, and its size against the outline. The step back
    // from 0.073 to 0.061 makes the dark groove of band 3, between two steel bands.
    static constexpr vec2 SECTIONS[] = {{0, 1},         {0.042f, 0.98f}, {0.068f, 0.88f}, {0.073f, 0.75f},
                                        {0.061f, 0.7f}, {0.063f, 0.48f}, {0.084f, 0.29f}, {0.093f, 0.23f}};
    // The sections shrink towards this point. The crank's pivot in add_spinning_reel repeats its
    // numbers as y and z, so they must be moved together.
    static constexpr vec2 HUB{-0.026f, -0.021f};
    const Solid::Outline& outline = is_small ? SMALL : LARGE;
    for (float side : {-1.f, 1.f}) {
        const auto corner = [&](std::size_t section, std::size_t at) {
            const auto [off, scale] = std::pair{SECTIONS[section].x, SECTIONS[section].y};
            const vec2 place = HUB + (outline[at % outline.size()] - HUB) * scale;
            // The sine is 0 at sections 0 and 7, so the two halves still meet at x 0 and the
            // innermost edge stays level. In between, the lean grows with the distance from the
            // hub along y.
            const float bulge = 0.065f * std::abs(place.x - HUB.x) * std::sin(PI * float(section) / 7);
            return vec3(side * (off + bulge), place.x, place.y);
        };
        for (std::size_t band = 0; band < 7; ++band) {
            std::vector<Solid::Facet> all;
            for (std::size_t at = 0; at < outline.size(); ++at)
                all.push_back(
                    {corner(band, at), corner(band, at + 1), corner(band + 1, at + 1), corner(band + 1, at)});
            parts.add(band == 3                ? Stuff::dark
                      : band == 2 || band == 4 ? Stuff::steel
                                               : stuff,
                      seat)
                .facets(all);
        }
        // The last section is still 0.23 of the outline and leaves a hole. It reaches about 0.03
        // from the hub, so the bearing's radius of 0.034 covers it.
        parts.add(Stuff::steel, seat.at({side * 0.088f, HUB.x, HUB.y}).lying(side), "RaisedBearing")
            .turned({{0, 0.016f},
                     {0.006f, 0.034f},
                     {0.02f, 0.034f},
                     {0.025f, 0.022f},
                     {0.018f, 0.012f},
                     {0.018f, 0}});
        for (vec2 bolt : {vec2(-0.111f, -0.058f), {0.04f, -0.049f}, {-0.102f, 0.026f}})
            add_bolt(parts, seat.at({side * 0.078f, bolt.x, bolt.y}), side, Stuff::steel);
    }
}

// A bridge of the spool's skirt; between them one sees through.
static void add_bridge(RodParts& parts, const Seat& seat, float from, float to) {
    static constexpr int STEPS = 3;
    static constexpr std::array<vec2, 8> SECTION = {{{0.091f, 0},
                                                     {0.111f, 0},
                                                     {0.116f, 0.006f},
                                                     {0.116f, 0.064f},
                                                     {0.111f, 0.07f},
                                                     {0.091f, 0.07f},
                                                     {0.086f, 0.064f},
                                                     {0.086f, 0.006f}}};
    const auto corner = [&](int step, std::size_t at) {
        const float angle = glm::mix(from, to, float(step) / STEPS);
        const auto [radius, height] = std::pair{SECTION[at % 8].x, SECTION[at % 8].y};
        return vec3(radius * std::cos(angle), height, radius * std::sin(angle));
    };
    std::vector<Solid::Facet> all;
    for (int step = 0; step < STEPS; ++step)
        for (std::size_t at = 0; at < 8; ++at)
            all.push_back(
                {corner(step, at), corner(step, at + 1), corner(step + 1, at + 1), corner(step + 1, at)});
    // Closes both ends: the quads 0 1 2 3, 0 3 4 5 and 0 5 6 7 fan out from corner 0 and fill the
    // octagon.
    for (int end : {0, STEPS})
        for (std::size_t at = 1; at < 6; at += 2)
            all.push_back({corner(end, 0), corner(end, at), corner(end, at + 1), corner(end, at + 2)});
    parts.add(Stuff::trim, seat, "SpoolWindowBridge").facets(all);
}

static void add_spool(RodParts& parts, const Seat& spool, int bridges) {
    parts.add(Stuff::body, spool, "RotorSteppedShoulder")
        .turned({{-0.012f, 0.05f}, {0.004f, 0.1f}, {0.021f, 0.119f}, {0.039f, 0.119f}, {0.063f, 0.085f}}, 16);
    parts.add(Stuff::steel, spool).ring(0.033f, 0.121f, 0.012f, 16);
    for (float side : {-1.f, 1.f}) {
        parts.add(Stuff::steel, spool, "FacetedRotorArm")
            .sawn({side * 0.128f, 0, 0}, 0.029f,
                  {{0.016f, -0.036f},
                   {0.016f, 0.03f},
                   {0.08f, 0.034f},
                   {0.17f, 0.026f},
                   {0.23f, 0.022f},
                   {0.247f, 0.01f},
                   {0.247f, -0.008f},
                   {0.2f, -0.026f},
                   {0.09f, -0.041f}});
        add_bolt(parts, spool.at({side * 0.146f, 0.225f, 0.008f}), side, Stuff::trim);
    }
    parts.add(Stuff::trim, spool, "SpoolLowerLip")
        .turned({{0.065f, 0.055f}, {0.069f, 0.112f}, {0.078f, 0.118f}, {0.088f, 0.118f}, {0.095f, 0.108f}},
                24);
    // Each bridge gives up 0.09 radians at both ends, so a window is 0.18 wide whatever their
    // number; with 12 bridges an arc keeps 0.524 - 0.18 = 0.344. They stand from 0.089 to 0.159,
    // their feet within the lower lip's height and their tops within that of the ring at 0.162.
    for (int bridge = 0; bridge < bridges; ++bridge)
        add_bridge(parts, spool.at({0, 0.089f, 0}), 2 * PI * float(bridge) / float(bridges) + 0.09f,
                   2 * PI * float(bridge + 1) / float(bridges) - 0.09f);
    parts.add(Stuff::steel, spool).ring(0.162f, 0.115f, 0.015f, 24);
    parts.add(Stuff::line, spool, "WoundLineCore")
        .turned({{0.16f, 0.089f}, {0.176f, 0.097f}, {0.232f, 0.097f}, {0.245f, 0.089f}}, 24);
    add_line(parts, spool, 10, 0.178f, 0.006f, 0.098f, 24);
    // The lip ends open at height 0.276 with radius 0.043, where the knob is already 0.047 wide
    // and hides the edge.
    parts.add(Stuff::steel, spool, "SteppedSpoolLip")
        .turned({{0.245f, 0.094f},
                 {0.25f, 0.128f},
                 {0.256f, 0.133f},
                 {0.264f, 0.133f},
                 {0.267f, 0.11f},
                 {0.272f, 0.105f},
                 {0.276f, 0.043f}},
                24);
    parts.add(Stuff::trim, spool).ring(0.263f, 0.134f, 0.005f, 24);
    parts.add(Stuff::rubber, spool, "RecessedDragKnob")
        .turned({{0.265f, 0.03f},
                 {0.274f, 0.047f},
                 {0.298f, 0.047f},
                 {0.31f, 0.034f},
                 {0.314f, 0.014f},
                 {0.314f, 0}},
                10);
    parts.add(Stuff::body, spool).nut(0.283f, 0.043f);
}

// The smaller reel differs in the outline of its housing and in having 8 bridges, not 12. All
// places stay the same, so one foot, stem and crank serve both.
Reel add_spinning_reel(RodParts& parts, const Seat& frame, bool is_small) {
    static constexpr vec3 CASE{0, -0.05f, 0.355f}, SPOOL{0, 0.044f, 0.34f}, EXIT{-0.144f, 0.229f, 0.008f};
    parts.add(Stuff::steel, frame, "BevelledReelFoot")
        .sawn({0, 0, 0.064f}, 0.065f,
              {{-0.14f, -0.008f},
               {-0.09f, -0.014f},
               {0.09f, -0.014f},
               {0.132f, -0.008f},
               {0.05f, 0.028f},
               {-0.07f, 0.028f}});
    parts.add(Stuff::body, frame, "StemRearSpar")
        .sawn({}, 0.057f,
              {{-0.166f, 0.25f}, {-0.13f, 0.08f}, {-0.076f, 0.08f}, {-0.1f, 0.271f}, {-0.15f, 0.271f}});
    parts.add(Stuff::body, frame, "StemFrontSpar")
        .sawn({}, 0.057f,
              {{-0.07f, 0.253f}, {-0.03f, 0.082f}, {0.02f, 0.082f}, {0.04f, 0.2f}, {0.02f, 0.253f}});
    // At 0.059 against 0.057 the brace stands 0.001 out of the spars on each side, so their faces
    // don't share a plane where they overlap.
    parts.add(Stuff::steel, frame, "StemCrossBrace")
        .sawn({}, 0.059f, {{-0.155f, 0.23f}, {0.034f, 0.23f}, {0.02f, 0.278f}, {-0.14f, 0.278f}});
    add_housing(parts, frame.at(CASE), Stuff::body, is_small);

    const Seat spool = frame.at(SPOOL);
    add_spool(parts, spool, is_small ? 8 : 12);
    std::vector<vec3> wire;
    for (int at = 0; at < 30; ++at) {
        // Half a turn: dividing by 29 for 30 points puts the last one at PI. The wire runs from x
        // 0.146 over a top near y 0.3, z 0.14 to x -0.146, and so ends close to the bolts of the
        // rotor's arms.
        const float angle = PI * float(at) / 29;
        wire.emplace_back(0.146f * std::cos(angle), 0.227f + 0.073f * std::sin(angle),
                          0.14f * std::sin(angle));
    }
    parts.add(Stuff::steel, spool, "BailWire").bent(wire, 0.0055f);
    parts.add(Stuff::trim, spool.at(EXIT).lying(-1), "BailLineRoller")
        .turned({{0, 0.007f},
                 {0.006f, 0.016f},
                 {0.012f, 0.011f},
                 {0.016f, 0.011f},
                 {0.022f, 0.016f},
                 {0.028f, 0.007f}});

    // Where the line leaves at the roller, and the crank's pivot, both carried out of the axes of
    // their seats. The pivot lies on the housing's hub, and its x of -0.12 is just beyond the
    // bearing, which ends at -0.088 - 0.025 = -0.113.
    const Reel reel{spool.place * EXIT, frame.place * (CASE + vec3(-0.12f, -0.026f, -0.021f))};
    // Here the bone changes from the frame's. Grip and stripes are seated from the crank, so they
    // ride on its bone while the rest of the reel stays on the frame's.
    const Seat crank{frame.at(CASE + vec3(-0.12f, -0.026f, -0.021f)).place, CRANK_BONE};
    parts.add(Stuff::steel, crank, "OffsetMachinedCrank")
        .sawn({-0.012f, 0, 0}, 0.039f,
              {{-0.023f, -0.016f},
               {-0.023f, 0.016f},
               {0, 0.03f},
               {0.06f, 0.034f},
               {0.13f, 0.075f},
               {0.175f, 0.075f},
               {0.185f, 0.055f},
               {0.175f, 0.036f},
               {0.08f, -0.014f},
               {0.01f, -0.034f}});
    // Lying with side -1 turns heights into -x, so the grip runs from -0.072 + 0.06 = -0.012,
    // inside the crank's arm, out to -0.126.
    const Seat grip = crank.at({-0.072f, 0.167f, 0.056f}).lying(-1);
    parts.add(Stuff::rubber, grip, "FacetedCrankGrip")
        .turned({{-0.06f, 0},
                 {-0.06f, 0.022f},
                 {-0.045f, 0.036f},
                 {0, 0.032f},
                 {0.035f, 0.038f},
                 {0.054f, 0.026f},
                 {0.054f, 0}},
                10);
    // Seats 0.017 apart with bands 0.01 high leave 0.007 of rubber between the stripes.
    for (int stripe = 0; stripe < 4; ++stripe)
        parts.add(Stuff::dark, crank.at({-0.1f + 0.017f * float(stripe), 0.167f, 0.056f}).lying(-1))
            .turned({{-0.015f, 0.033f}, {-0.012f, 0.036f}, {-0.008f, 0.036f}, {-0.005f, 0.033f}}, 10);
    return reel;
}
