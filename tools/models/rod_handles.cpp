// What the hands hold: grips, the seat of the reel and all that keeps it there. Heights are told from the
// butt.
#include "rod.h"

// Only x changes its sign, so both pieces have the same height and outline. They also share the
// name, and named() gives a marker for each.
static void add_pair(RodParts& parts, Stuff stuff, const std::string& name, vec3 place, float thick,
                     const Solid::Outline& outline) {
    for (float side : {-1.f, 1.f}) parts.add(stuff, {}, name).sawn(place * vec3(side, 1, 1), thick, outline);
}

// Of the reel: a barrel with its edges broken.
static void add_seat(RodParts& parts, float from, float to, float radius, int sides) {
    // A turn by half a side: with 8 sides, 22.5 of 45 degrees. It brings the flats to where the
    // corners would be, so the rails at the sides lie on a flat.
    const Seat flat{placed({}, turn_about({0, 1, 0}, PI / float(sides)))};  // below the rails
    // The bevels take 0.01 at either end, so the seat must be longer than 0.02. From 0.656 to
    // 0.951 the full radius holds between 0.666 and 0.941.
    parts.add(Stuff::dark, flat)
        .turned(
            {{from, radius - 0.006f}, {from + 0.01f, radius}, {to - 0.01f, radius}, {to, radius - 0.006f}},
            sides);
}

// Cork from end to end, and a seat with a forked hood.
void add_cork_handle(RodParts& parts) {
    const Seat butt;
    // The outline starts at radius 0, which closes the butt. The grip begins at 0.078, before the
    // cap ends at 0.08, so no gap opens between them; both have 10 sides.
    parts.add(Stuff::rubber, butt, "BevelledButtCap")
        .turned({{0, 0}, {0, 0.058f}, {0.018f, 0.078f}, {0.064f, 0.078f}, {0.08f, 0.066f}}, 10);
    parts.add(Stuff::grip, butt, "FacetedPalmGrip")
        .turned({{0.078f, 0.066f},
                 {0.11f, 0.072f},
                 {0.19f, 0.077f},
                 {0.28f, 0.073f},
                 {0.35f, 0.067f},
                 {0.41f, 0.064f},
                 {0.49f, 0.068f},
                 {0.56f, 0.072f},
                 {0.605f, 0.065f},
                 {0.626f, 0.053f}},
                10);
    parts.add(Stuff::trim, butt).ring(0.088f, 0.073f, 0.012f, 10);
    parts.add(Stuff::steel, butt)
        .turned({{0.62f, 0.052f}, {0.63f, 0.064f}, {0.65f, 0.064f}, {0.659f, 0.056f}}, 10);
    add_seat(parts, 0.656f, 0.951f, 0.056f, 8);
    // The outline falls from 0.03 to 0.008 between its two ends, which leaves the gap of the fork.
    // Around 0.804 it reaches from 0.699 to 0.909, within the seat.
    add_pair(parts, Stuff::steel, "ForkedReelSeatHood", {0.047f, 0.804f, 0.015f}, 0.024f,
             {{-0.105f, -0.02f},
              {-0.09f, -0.037f},
              {0.09f, -0.037f},
              {0.105f, -0.02f},
              {0.105f, 0.02f},
              {0.08f, 0.03f},
              {0.03f, 0.008f},
              {-0.03f, 0.008f},
              {-0.08f, 0.03f},
              {-0.105f, 0.02f}});
    parts.add(Stuff::trim, butt).nut(0.664f, 0.062f);
    parts.add(Stuff::steel, butt).nut(0.931f, 0.06f);
    parts.add(Stuff::grip, butt, "SculptedForeGrip")
        .turned({{0.976f, 0.049f},
                 {1, 0.066f},
                 {1.04f, 0.073f},
                 {1.1f, 0.07f},
                 {1.16f, 0.056f},
                 {1.205f, 0.038f}},
                10);
    for (float at : {1.015f, 1.045f, 1.075f}) {
        // The cork is still widening at the first band: there it has about 0.0686, so that band
        // takes the smaller radius. The limit lies between the first two heights, so rounding
        // cannot change the choice.
        const float grip = at < 1.03f ? 0.069f : 0.071f;
        parts.add(Stuff::rubber, butt, "RecessedGripBand")
            .turned({{at - 0.003f, grip},
                     {at, grip + 0.0015f},
                     {at + 0.005f, grip + 0.0015f},
                     {at + 0.008f, grip}},
                    10);
    }
    parts.add(Stuff::trim, butt).ring(1.2f, 0.045f, 0.014f, 10);
    // Both rings belong to one part, since ring() can be called again on what it returns.
    parts.add(Stuff::dark, butt).ring(1.232f, 0.043f, 0.01f).ring(1.27f, 0.043f, 0.01f);
    parts.add(Stuff::trim, butt).ring(1.253f, 0.044f, 0.005f);
}

// A short grip, bare blank, and a trigger for the finger.
void add_trigger_handle(RodParts& parts) {
    const Seat butt;
    parts.add(Stuff::grip, butt, "ShortPalmGrip")
        .turned({{0, 0},
                 {0, 0.05f},
                 {0.012f, 0.07f},
                 {0.035f, 0.077f},
                 {0.12f, 0.074f},
                 {0.2f, 0.063f},
                 {0.27f, 0.049f}},
                10);
    // In the skin of the blank, so it gets the same material. The blank's 96 rows of 17 vertices
    // are there already, so this part begins at vertex 1632 and its marker does not take them in.
    parts.add(Stuff::shaft, butt, "ExposedShortBlank").turned({{0.26f, 0.04f}, {0.45f, 0.04f}});
    parts.add(Stuff::grip, butt)
        .turned({{0.45f, 0.039f}, {0.48f, 0.062f}, {0.53f, 0.071f}, {0.6f, 0.067f}, {0.67f, 0.052f}}, 10);
    parts.add(Stuff::trim, butt).ring(0.47f, 0.065f, 0.014f, 10);
    add_seat(parts, 0.66f, 0.93f, 0.058f, 8);
    // It reaches to z = -0.119, on the side of the rod away from the reel, and its tip lies at
    // 0.72 - 0.066 = 0.654, a little below the seat.
    parts.add(Stuff::steel, butt, "CastTrigger")
        .sawn({0, 0.72f, 0}, 0.052f,
              {{-0.085f, 0.01f},
               {-0.06f, -0.05f},
               {-0.066f, -0.119f},
               {-0.03f, -0.112f},
               {0.005f, -0.055f},
               {0.065f, 0.01f}});
    // From 0.711 to 0.882, so the rails end before the nut at 0.9.
    add_pair(parts, Stuff::steel, "ShortSeatRail", {0.052f, 0.798f, 0}, 0.018f,
             {{-0.087f, -0.02f}, {-0.05f, -0.031f}, {0.084f, -0.02f}, {0.06f, 0.024f}, {-0.07f, 0.024f}});
    parts.add(Stuff::trim, butt).nut(0.9f, 0.06f);
    parts.add(Stuff::grip, butt)
        .turned({{0.947f, 0.045f}, {0.965f, 0.058f}, {1, 0.056f}, {1.053f, 0.037f}}, 10);
    parts.add(Stuff::steel, butt).ring(1.05f, 0.04f, 0.012f);
}

// Long and thick, with rubber rings: to be held with both arms.
void add_marine_handle(RodParts& parts) {
    const Seat butt;
    parts.add(Stuff::steel, butt, "ReinforcedMarineButt")
        .turned({{0, 0}, {0, 0.07f}, {0.028f, 0.091f}, {0.075f, 0.091f}, {0.093f, 0.078f}});
    parts.add(Stuff::grip, butt, "ExtendedMarineGrip")
        .turned({{0.088f, 0.078f}, {0.112f, 0.09f}, {0.4f, 0.085f}, {0.85f, 0.077f}, {0.9f, 0.063f}});
    // Ten rings from 0.19 to 0.73. Dividing by 9 gives the last ring the full end of the taper, so
    // the radius falls from 0.0925 to 0.0815 as the grip narrows.
    for (int ring = 0; ring < 10; ++ring) {
        const float at = 0.19f + 0.06f * float(ring);
        parts.add(Stuff::rubber, butt)
            .ring(at, glm::mix(0.089f, 0.078f, float(ring) / 9) + 0.0035f, 0.014f, 12);
    }
    add_seat(parts, 0.9f, 1.29f, 0.071f, 10);
    // From 0.965 to 1.245, between the nuts at 0.923 and 1.255. If the clamp is moved or made
    // longer, the nuts have to follow.
    add_pair(parts, Stuff::steel, "MarineSeatClamp", {0.062f, 1.105f, 0.008f}, 0.026f,
             {{-0.14f, -0.02f}, {-0.1f, -0.039f}, {0.14f, -0.025f}, {0.11f, 0.04f}, {-0.12f, 0.04f}});
    parts.add(Stuff::trim, butt).nut(0.923f, 0.075f);
    parts.add(Stuff::trim, butt).nut(1.255f, 0.073f);
    parts.add(Stuff::grip, butt)
        .turned({{1.305f, 0.056f},
                 {1.335f, 0.08f},
                 {1.4f, 0.087f},
                 {1.5f, 0.081f},
                 {1.58f, 0.062f},
                 {1.63f, 0.045f}});
    for (float at : {1.36f, 1.41f, 1.46f, 1.51f})
        parts.add(Stuff::rubber, butt).ring(at, 0.0885f, 0.012f, 12);
    parts.add(Stuff::steel, butt).ring(1.62f, 0.054f, 0.017f);
}

// Two pieces of cork with bare blank between them: light.
void add_split_handle(RodParts& parts) {
    const Seat butt;
    parts.add(Stuff::grip, butt, "SplitCorkButt")
        .turned({{0, 0}, {0, 0.048f}, {0.024f, 0.065f}, {0.08f, 0.065f}, {0.14f, 0.052f}, {0.18f, 0.039f}},
                10);
    // Fills the space between the two pieces of cork exactly, from 0.18 to 0.39. If either piece
    // is moved, these ends must move too.
    parts.add(Stuff::shaft, butt, "ExposedSplitBlank").turned({{0.18f, 0.036f}, {0.39f, 0.036f}});
    parts.add(Stuff::trim, butt).ring(0.19f, 0.038f, 0.012f);
    parts.add(Stuff::grip, butt, "SplitPalmGrip")
        .turned({{0.39f, 0.038f}, {0.43f, 0.058f}, {0.49f, 0.066f}, {0.57f, 0.06f}, {0.64f, 0.047f}}, 10);
    add_seat(parts, 0.64f, 0.956f, 0.049f, 8);
    // The rails reach from 0.696 to 0.9, and the nuts stand beyond both ends, at 0.65 and 0.926.
    add_pair(parts, Stuff::steel, "SlimSeatRail", {0.043f, 0.8f, 0.005f}, 0.013f,
             {{-0.104f, -0.015f}, {-0.06f, -0.027f}, {0.1f, -0.018f}, {0.08f, 0.021f}, {-0.09f, 0.021f}});
    parts.add(Stuff::steel, butt).nut(0.65f, 0.054f);
    parts.add(Stuff::trim, butt).nut(0.926f, 0.051f);
    parts.add(Stuff::grip, butt)
        .turned({{0.967f, 0.037f}, {0.99f, 0.051f}, {1.025f, 0.054f}, {1.07f, 0.044f}, {1.095f, 0.032f}}, 10);
    parts.add(Stuff::steel, butt).ring(1.09f, 0.037f, 0.011f);
}

// The fisherman's own: rope under red bindings, a sleeve where it was mended, and a plaque with a hook.
void add_guitao_handle(RodParts& parts) {
    const Seat butt;
    parts.add(Stuff::steel, butt, "BroadMarineButtCap")
        .turned({{0, 0}, {0, 0.01f}, {0.006f, 0.06f}, {0.02f, 0.084f}, {0.1f, 0.084f}, {0.13f, 0.072f}});
    parts.add(Stuff::rope, butt, "LongRopeWrappedRearGrip")
        .turned({{0.12f, 0.078f}, {0.2f, 0.091f}, {0.55f, 0.085f}, {0.92f, 0.076f}, {0.98f, 0.061f}});
    std::vector<vec3> cord;
    // 48 * PI is 24 turns, so 240 steps give ten to a turn, and 241 points take in both ends. Each
    // turn climbs 0.77 / 24, about 0.032. The radius shrinks from 0.09 to 0.078 along with the
    // grip, or the cord would lift off or sink in.
    for (int at = 0; at <= 240; ++at) {
        const float along = float(at) / 240, angle = 48 * PI * along, radius = 0.09f - 0.012f * along;
        cord.emplace_back(radius * std::cos(angle), 0.17f + 0.77f * along, radius * std::sin(angle));
    }
    parts.add(Stuff::cord, butt, "WoundGripCord").bent(cord, 0.0045f, 5);
    // The bindings lie just beyond the cord's ends at 0.17 and 0.94. The test only tells the lower
    // from the upper, where the grip is thinner.
    for (float at : {0.145f, 0.97f})
        parts.add(Stuff::red, butt).ring(at, at < 0.5f ? 0.087f : 0.079f, 0.022f, 12);
    parts.add(Stuff::dark, butt, "LongReelSeat")
        .turned({{0.99f, 0.06f}, {1.005f, 0.073f}, {1.295f, 0.073f}, {1.31f, 0.056f}});
    parts.add(Stuff::trim, butt).nut(1.025f, 0.078f);
    parts.add(Stuff::trim, butt).nut(1.285f, 0.078f);
    // 1.15 less and plus 0.16 gives 0.99 and 1.31, the two ends of the seat.
    add_pair(parts, Stuff::steel, "ReinforcedFootClamp", {0.067f, 1.15f, 0.018f}, 0.026f,
             {{-0.16f, -0.02f}, {-0.11f, -0.045f}, {0.16f, -0.03f}, {0.12f, 0.045f}, {-0.14f, 0.045f}});
    parts.add(Stuff::rope, butt, "LongForeGrip")
        .turned({{1.33f, 0.058f},
                 {1.345f, 0.078f},
                 {1.37f, 0.088f},
                 {1.55f, 0.086f},
                 {1.64f, 0.07f},
                 {1.71f, 0.049f}});
    // The grip narrows quickly after 1.55, so the last binding, at 1.59, takes a smaller radius
    // than the other five.
    for (float at : {1.39f, 1.43f, 1.47f, 1.51f, 1.55f, 1.59f})
        parts.add(Stuff::red, butt).ring(at, at < 1.57f ? 0.0905f : 0.083f, 0.011f, 12);
    parts.add(Stuff::trim, butt).ring(1.71f, 0.053f, 0.024f, 12);

    // On bone 1, which for guitao reaches from 1.04 to 1.92, so the sleeve moves with the blank
    // there instead of with the butt. Its outline is told from 1.88 and covers 1.82 to 1.93.
    const Seat mended{placed({0, 1.88f, 0}), 1};
    parts.add(Stuff::steel, mended, "RepairSleeve")
        .turned({{-0.06f, 0.058f}, {-0.045f, 0.079f}, {0.035f, 0.079f}, {0.05f, 0.056f}});
    // 0.074 and 0.028 lie about 0.079 from the axis, which is the sleeve's radius, so each rivet
    // is sunk to its middle.
    for (float side : {-1.f, 1.f})
        parts.add(Stuff::trim, mended, "RepairRivet").ball({side * 0.074f, 0, 0.028f}, 0.012f);
    // Its front lies at 0.094 + 0.006 = 0.1. The hook's wire runs at 0.103 with a radius of
    // 0.0038, so it just touches the plaque. If the plaque moves, the hook has to move with it.
    parts.add(Stuff::trim, butt, "HanGiftPlaque").box({0, 0.46f, 0.094f}, {0.1f, 0.15f, 0.012f});
    parts.add(Stuff::red, butt, "EngravedFishingHook")
        .bent({{-0.022f, 0.51f, 0.103f},
               {0.015f, 0.51f, 0.103f},
               {0.015f, 0.43f, 0.103f},
               {0, 0.41f, 0.103f},
               {-0.02f, 0.43f, 0.103f}},
              0.0038f);
}
