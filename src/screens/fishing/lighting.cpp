/*
 * Sets up the sun, bounce and surrounding light of a world along with its plain background colour.
 * The light is reset first, so whatever was set on it before the call is lost.
 */
#include "screens/fishing/lighting.h"

void Lighting::light_world(World& world, bool lake_light) {
    static constexpr vec3 AHEAD{0, 0, -1};
    Light& light = world.light = {};
    light.around = lake_light ? Color(0xc1cbbd) : Color::WHITE;
    light.around_strength = lake_light ? 0.72f : 0.75f;
    light.sun = {.way = turn_of({-25, -40, -15}) * AHEAD,
                 .color = lake_light ? 0xe8e2c9 : 0xfff5e9,
                 .strength = lake_light ? 0.78f : 0.72f};
    light.bounce = {.way = turn_of({15, 125, 0}) * AHEAD, .color = 0xbac9c4, .strength = 0.18f};
    light.sky.window = 0.5f;
    world.behind = World::Behind::color;
    world.color = 0x0c2430;
}
