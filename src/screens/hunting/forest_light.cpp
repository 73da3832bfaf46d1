/*
 * Sets up light and backdrop for two scenes and makes the flat shade that lies under the animal.
 * Both light functions first reset the world's light, so nothing of an earlier one remains.
 */
#include "screens/hunting/forest_light.h"

#include "engine/models.h"

static constexpr vec3 AHEAD{0, 0, -1};

void ForestLight::light_trail(World& world) {
    Light& light = world.light = {};
    light.around = 0xc6d6df, light.around_strength = 0.64f;
    // This turns AHEAD to about (0.3546, -0.7431, -0.5675), the same as ForestShade::SUN_WAY.
    // Change them together, or the shade on the floor won't match the sun.
    light.sun = {turn_of({-48, -32, -5}) * AHEAD, 0xfff4e3, 1.12f};
    light.bounce = {turn_of({-25, 145, 0}) * AHEAD, 0xbdcfdc, 0.12f};
    light.sky = {.top = 0x477fac,
                 .horizon = 0xafccdf,
                 .ground_horizon = 0xafc4ce,
                 .ground = 0x536b72,
                 .curve = 0.32f,
                 .ground_curve = 0.3f,
                 .sun = 0.2f,
                 .woods = 0.07f};
    light.haze = {.density = 0.0011f, .color = 0xa3bbca, .over_sky = 0.12f, .glow = 0.035f, .end = 118};
    light.through_crowns = true;
    world.behind = World::Behind::sky;
}

void ForestLight::light_glade(World& world) {
    Light& light = world.light = {};
    light.around = 0xb8c6b2, light.around_strength = 0.95f;
    light.sun = {turn_of({-52, -36, -8}) * AHEAD, 0xffe6bc, 1.4f};
    light.bounce = {turn_of({-25, 145, 0}) * AHEAD, 0xb6c8b5, 0.22f};
    light.haze = {.density = 0.026f, .color = 0x8d9e8c};
    world.behind = World::Behind::color;
    world.color = 0x9aa38f;
}

Figure& ForestLight::add_shadow(World& world) {
    Model shadow;
    Mesh mesh;
    // A flat piece of 1.25 by 0.85, its corners ordered so that it faces up. It is raised by 0.003
    // so that it doesn't flicker against a floor at height 0.
    for (vec2 corner : {vec2(0, 1), vec2(1, 1), vec2(1, 0), vec2(0, 0)})
        mesh.add({.at = {(corner.x - 0.5f) * 1.25f, 0.003f, (corner.y - 0.5f) * 0.85f},
                  .normal = {0, 1, 0},
                  .picture = corner});
    mesh.quad(0, 1, 2, 3);
    Material dark;
    dark.kind = Material::Kind::unlit;
    dark.color = Color(0.035f, 0.045f, 0.025f, 0.28f);
    dark.veil = true;
    dark.effect = "shade";
    shadow.parts.push_back({"Shadow", std::move(mesh), dark});
    return world.add(std::make_shared<Model>(std::move(shadow)));
}
