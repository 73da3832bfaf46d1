// What a view shows: models that stand somewhere, crowds of equal things, and the light on them. Several
// views may look at one world. Whoever has changed something calls `refresh`; until then the old pictures
// stay.
#pragma once

#include "base/signal.h"
#include "engine/pose.h"

// A model at a place.
class Figure {
public:
    explicit Figure(std::shared_ptr<const Model> model);

    const Model& model() const { return *_model; }
    void become(std::shared_ptr<const Model> model);  // stays where it is; its bones are at rest

    mat4 place{1};
    Pose pose;
    bool visible = true;
    float opacity = 1;                           // as a whole: what it hides while it is solid stays hidden
    float cut_below = 2;                         // nothing is drawn below this share of the picture's height
    vec3 marker(const std::string& name) const;  // in the world, as it stands now
    vec3 bone(int bone) const;                   // where it begins, in the world

    // Another material than its own, for a while, for each of its parts.
    void wear(std::size_t part, std::optional<Material> material);
    const Material& material(std::size_t part) const;

private:
    std::shared_ptr<const Model> _model;
    std::vector<std::optional<Material>> _worn;
};

// Many equal things, drawn in one go. There is room for as many as it was made for.
class Crowd {
public:
    // Three rows of a matrix. Then how the ground rises there along x and z, which the foot of an upright
    // thing follows; how much light its place has; and a number for effects.
    struct Place {
        std::array<vec4, 3> rows;
        vec4 own;
        Place() = default;
        explicit Place(const mat4& place, vec4 numbers = {0, 0, 1, 0})
            : rows{glm::row(place, 0), glm::row(place, 1), glm::row(place, 2)}, own(numbers) {}
        vec3 root() const { return {rows[0].w, rows[1].w, rows[2].w}; }
    };

    Crowd(std::shared_ptr<const Model> model, std::size_t room);

    void fill(std::vector<Place> places, Bounds around);  // around all of them
    const std::vector<Place>& places() const { return _places; }
    const Bounds& around() const { return _around; }
    const Model& model() const { return *_model; }
    std::size_t room() const { return _room; }
    int fillings() const { return _fillings; }  // so far

    bool visible = true;
    float farthest = 1e6f;  // whence it is still seen; the things shrink into the ground just before
    // Between these distances they can be seen at all. They come and go bit by bit, so that a crowd of
    // coarser things takes over unnoticed where this one ends.
    float appears = -CHANGE, vanishes = 1e6f;
    static constexpr float CHANGE = 1.5f;
    float thins =
        0;  // what is cut out of its pictures, nearer to the eye than this: it would hide everything
    mutable OnCard on_card;

private:
    std::shared_ptr<const Model> _model;
    std::size_t _room;
    std::vector<Place> _places;
    Bounds _around;
    int _fillings = 0;
};

// Colours are as bright as they are named, times a strength.
struct Light {
    struct Beam {
        vec3 way{0, -1, 0};  // that it shines
        Color color = Color::WHITE;
        float strength = 0;
    };
    Color around = Color::WHITE;  // from everywhere
    float around_strength = 0.7f;
    Beam sun, bounce;

    // What wet and polished things reflect, and what lies behind everything if it is shown.
    struct Sky {
        Color top = 0x8eacba, horizon = 0xc8cecb, ground_horizon = 0x576c70, ground = 0x243d48;
        float curve = 1, ground_curve = 1;  // the lower, the narrower its horizon
        float window = 0;  // a bright patch at the upper left, as of a bright sky over a lake
        float sun = 0;     // how much it glows around the sun
        float woods = 0;   // how high they rise behind everything, in radians
    } sky;

    bool through_crowns = false;  // the sun reaches only in flecks what doesn't see the whole sky

    struct Haze {
        float density = 0;  // for each unit of distance
        Color color = 0xa3bbca;
        float over_sky = 0, glow = 0;  // how much of it lies over the sky, and of the sun hangs in it
        float end = 1e9f;              // beyond it nothing can be seen
    } haze;
};

class World {
public:
    Figure& add(std::shared_ptr<const Model> model);
    Crowd& add_crowd(std::shared_ptr<const Model> model, std::size_t room);
    void remove(const Figure& figure);
    void remove(const Crowd& crowd);
    const std::vector<std::unique_ptr<Figure>>& figures() const { return _figures; }
    const std::vector<std::unique_ptr<Crowd>>& crowds() const { return _crowds; }

    Light light;
    enum class Behind { nothing, color, sky } behind = Behind::nothing;  // nothing: what lies below the view
    Color color = Color::BLACK;
    double time = 0;  // for effects that move

    void refresh() { changed(); }
    Signal<> changed;

private:
    std::vector<std::unique_ptr<Figure>> _figures;
    std::vector<std::unique_ptr<Crowd>> _crowds;
};
