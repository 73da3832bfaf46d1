// The animal of a hunt as the player sees it: it turns, grazes, runs and falls.
#pragma once

#include <memory>
#include <string>

#include "rules/hunting/game_animals.h"
#include "rules/hunting/trail_point.h"
#include "screens/hunting/animal_idle_pose.h"
#include "screens/hunting/vital_surface.h"

class TrailAnimal {
public:
    explicit TrailAnimal(World& world) : _world(world) {}
    ~TrailAnimal();

    // What is there now. True: that is another one than before.
    bool follow(const Value& hunt);
    // False: nothing moves. No time passes in a moment of dead-eye.
    bool advance(const Value& hunt, TrailPoint at, double seconds);

    bool is_shown() const { return _figure && _figure->visible; }
    const Figure* figure() const { return _figure; }
    const VitalSurface* vitals() const { return _vitals.get(); }
    void show_vitals(bool glow);
    vec3 place() const;  // on the ground
    vec3 heart() const;
    vec3 bone(const char* name, float otherwise) const;  // or so high above the ground
    // Half of its body, in metres.
    float thickness() const { return _kind ? _kind->thick * _kind->scale : 0; }

private:
    void _become(const std::string& id);
    bool _turn(const Value& trail, double seconds);
    bool _move(const Value& hunt, double seconds);
    bool _fall(double seconds);
    void _stand();

    World& _world;
    Figure* _figure = nullptr;
    std::unique_ptr<VitalSurface> _vitals;
    ClipPlayer _clips;
    AnimalIdlePose _idle;
    const GameAnimal* _kind = nullptr;
    std::string _pose;  // what it does
    Int _seq = -1;
    float _heading = 0;
    TrailPoint _at;
    double _fallen = 0;  // from 0 to 1
};
