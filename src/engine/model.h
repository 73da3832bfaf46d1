// A thing in space as the build made it, or as code puts it together: skins with their materials, and, if it
// moves, bones and clips. Shared by everything that looks like it, and never changed while it is shown.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/mesh.h"
#include "engine/picture.h"

class Texture;

// What a skin looks like in the light.
struct Material {
    enum class Kind : std::uint8_t {
        solid,  // scales, wood, metal; where it is thin, light comes through
        coat,   // fur and feathers
        leaf,   // in a crown: lit by its place there, not by its own side
        unlit,  // as it is painted
    } kind = Kind::solid;
    Color color = Color::WHITE;  // times its picture's, if it has one
    int picture = -1;            // among the model's
    float roughness = 0.9f, metallic = 0, specular = 0.12f;
    float cutout = 0;    // where its picture is fainter than this, there is nothing
    bool veil = false;   // lies over what is behind it, as faint as its picture: shadows, glass
    bool crisp = false;  // its picture's pixels keep hard edges when they are near

    // A small effect by name (surfaces.cpp tells which, and what their numbers mean).
    std::string effect;
    std::vector<float> numbers;

    std::shared_ptr<Texture> texture;  // its picture, ready to be drawn
};

struct Model {
    struct Part {
        std::string name;
        Mesh mesh;
        Material material;
    };
    // Lies behind its parent. At rest it is turned and moved against it like this.
    struct Bone {
        std::string name;
        int parent = -1;
        quat turn;
        vec3 at;
    };
    // A place that others ask for by name: a ring for the line, a mouth. It goes with a bone, or stays.
    struct Marker {
        std::string name;
        int bone = -1;
        vec3 at;  // in the model, at rest
    };
    struct Clip {
        std::string name;
        float seconds = 1;  // its frames are spread evenly over them
        bool loops = true;  // its last frame then leads to its first
        struct Joint {
            quat turn;
            vec3 at;
        };
        std::vector<std::vector<Joint>> frames;  // each has all bones, against their parents
    };
    static constexpr std::size_t MOST_BONES = 32;

    std::vector<Part> parts;
    std::vector<Bone> bones;
    std::vector<Marker> markers;
    std::vector<Clip> clips;
    std::vector<Pixels> pictures;  // until `prepare`

    // -1, or null, when there is none.
    int bone(std::string_view name) const;
    const Marker* marker(std::string_view name) const;
    const Clip* clip(std::string_view name) const;

    Bounds bounds() const;  // at rest

    // As it lies in a file. What can't be read is no model: it has no parts.
    std::string to_bytes() const;
    static Model from_bytes(std::string_view bytes);
};
