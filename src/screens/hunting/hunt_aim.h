// Whether a shot that is fired now would hit, and what: the middle of the view is the aim, and a trunk stops
// arrows as it stops looks.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "rules/hunting/forest_paths.h"
#include "screens/hunting/hunt_view.h"
#include "screens/hunting/trail_animal.h"

class HuntAim {
public:
    HuntAim(const HuntView& view, const TrailAnimal& animal, const ForestPaths& wood)
        : _view(view), _animal(animal), _wood(wood) {}

    struct Hit {
        bool hit = false, head = false, weak = false;
        std::string_view barred_by = "";  // without which it would hit
    };
    Hit under_reticle() const;

    // On which side of the animal the aim lies; "" when it isn't before him.
    std::string_view side_of_animal() const;

    // The weak point there, and where in it: in its radii, from its middle.
    struct Mark {
        std::string_view zone;
        Point offset;
    };
    std::optional<Mark> mark_under_reticle() const;
    std::optional<Point> place_of(const Value& mark) const;  // on the view, as the animal stands now

    // Weak points that are in sight, but too small to be seen from here.
    std::vector<Point> tiny_organs() const;

    bool sees(std::string_view zone) const;  // past the trees
    bool sees_head() const;

private:
    bool _body_under(Point at) const;
    std::string_view _what_bars() const;

    const HuntView& _view;
    const TrailAnimal& _animal;
    const ForestPaths& _wood;
};
