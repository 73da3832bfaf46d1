// Where an animal can be hit so that it counts: its brain and its heart, which go with its bones. And how it
// looks while a hunter sees them.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/world_view.h"
#include "rules/hunting/game_animals.h"

class VitalSurface {
public:
    VitalSurface(Figure& figure, const GameAnimal& animal);  // both outlive it

    struct Zone {
        std::string_view name;  // "head" or "heart"
        mat4 frame;             // its own axes and middle, in the world
        vec3 radii;
        vec3 center() const { return vec3(frame[3]); }
    };
    std::vector<Zone> zones() const;
    std::optional<Zone> zone(std::string_view name) const;

    // As the player sees them: a circle around each, and what lies under a point.
    struct Circle {
        Point center;
        float radius = 0;
    };
    static Circle circle(const Zone& zone, const WorldView& view);
    std::optional<Zone> zone_at(Point at, const WorldView& view) const;
    bool head_hit(Point at, const WorldView& view) const;  // anywhere on the head

    // Both shine through its coat. While it moves, they are shown anew.
    void show(bool glow);

private:
    Bounds _head_at_rest() const;
    std::vector<float> _places() const;  // of the organs, as the effect reads them

    Figure& _figure;
    const GameAnimal& _animal;
    const int _head;
    const Bounds _skull;  // along the axes of the head
    std::vector<float> _shown;
};
