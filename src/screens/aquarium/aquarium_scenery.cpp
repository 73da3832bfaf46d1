#include "screens/aquarium/aquarium_scenery.h"

#include "base/content.h"
#include "base/files.h"
#include "engine/models.h"
#include "engine/world.h"

static constexpr float BED = -1.51f;  // where plants are rooted
static constexpr float WALL_DEPTH = -0.95f, FRAME_DEPTH = -0.9f;
static constexpr int WALL_PICTURE = 0, PLANT_PICTURE = 1;

struct Plant {
    float x, depth, height, width;
    float sway;
    Color tint;
};
static constexpr Color IN_THE_BACK = 0xb8e0cf, IN_FRONT = 0xdbf0c7;
static constexpr Plant PLANTS[] = {
    {-2.35f, -0.68f, 1.8f, 1.05f, 0.07f, IN_THE_BACK}, {-1.35f, -0.72f, 1.12f, 0.8f, 0.07f, IN_THE_BACK},
    {2.35f, -0.68f, 1.96f, 1.1f, 0.07f, IN_THE_BACK},  {1.35f, -0.7f, 1.05f, 0.8f, 0.07f, IN_THE_BACK},
    {-2.75f, 0.56f, 0.82f, 0.62f, 0.045f, IN_FRONT},   {2.75f, 0.55f, 0.96f, 0.66f, 0.045f, IN_FRONT},
};

static Pixels painted(const std::string& key) {
    return Pixels::from_png(Files::read(Content::art_folder() + key + ".png").value_or(""));
}

// Upright, facing the player. Its upper end is free to swing, so it is cut into strips.
static Mesh sheet(vec3 foot, Size size, bool is_mirrored, std::uint32_t strips) {
    Mesh mesh;
    for (std::uint32_t row = 0; row <= strips; ++row) {
        const float up = static_cast<float>(row) / static_cast<float>(strips);
        for (const float side : {0.f, 1.f})
            mesh.add({.at = foot + vec3((side - 0.5f) * size.x, up * size.y, 0),
                      .normal = {0, 0, 1},
                      .picture = {is_mirrored ? 1 - side : side, 1 - up},
                      .finish = {255, 0, 0, static_cast<std::uint8_t>(std::lround(up * 255))}});
        if (row > 0) mesh.quad(row * 2 - 2, row * 2 - 1, row * 2 + 1, row * 2);
    }
    return mesh;
}

static void add_beam(Mesh& mesh, vec3 middle, vec3 size) {
    for (const int axis : {0, 1, 2}) {
        for (const float side : {-1.f, 1.f}) {
            vec3 out{}, across{}, along{};
            out[axis] = side, across[(axis + 1) % 3] = side, along[(axis + 2) % 3] = 1;
            const auto corner = [&](float right, float up) {
                return mesh.add(
                    {.at = middle + (out + across * right + along * up) * size / 2.f, .normal = out});
            };
            const std::uint32_t first = corner(-1, -1);
            corner(1, -1), corner(1, 1), corner(-1, 1);
            mesh.quad(first, first + 1, first + 2, first + 3);
        }
    }
}

static Model::Part frame() {
    Model::Part frame{.name = "Frame", .material = {.color = 0xa9784c, .roughness = 0.8f}};
    for (const float side : {-1.f, 1.f}) {
        add_beam(frame.mesh, {0, 1.72f * side, FRAME_DEPTH}, {6.7f, 0.12f, 0.12f});
        add_beam(frame.mesh, {3.3f * side, 0, FRAME_DEPTH}, {0.12f, 3.5f, 0.12f});
    }
    return frame;
}

// As wide and as high as any view reaches.
static Model::Part board() {
    Model::Part board{.name = "Board", .material = {.color = 0x6f4a2f, .roughness = 0.8f}};
    add_beam(board.mesh, {0, -2.08f, FRAME_DEPTH}, {12, 0.6f, 1.2f});
    return board;
}

void AquariumScenery::build(World& world) {
    Model tank;
    tank.pictures = {painted("lake/tank"), painted("lake/tank_ribbon")};
    const Material wall{.kind = Material::Kind::unlit, .picture = WALL_PICTURE, .crisp = true};
    tank.parts.push_back({"Wall", sheet({0, -3.35f / 2, WALL_DEPTH}, {6.45f, 3.35f}, false, 1), wall});
    tank.parts.push_back(frame());
    tank.parts.push_back(board());
    float late = 0;  // so that no two swing alike
    bool is_mirrored = false;
    for (const Plant& plant : PLANTS) {
        const Material leaves{.kind = Material::Kind::unlit,
                              .color = plant.tint,
                              .picture = PLANT_PICTURE,
                              .cutout = 0.5f,
                              .crisp = true,
                              .effect = "swaying",
                              .numbers = {plant.sway, late}};
        const vec3 foot{plant.x, BED, plant.depth};
        tank.parts.push_back({"Plant", sheet(foot, {plant.width, plant.height}, is_mirrored, 18), leaves});
        late += 1.71f;
        is_mirrored = !is_mirrored;
    }
    world.add(Models::finished(std::move(tank)));
}
