// The road of a drive, seen from its side: fields and hills go by, the truck keeps its lane, and obstacles
// come towards it. It shows any moment between two steps of the rules, so it moves evenly however long those
// take to be saved.
//
//     road.update(drive);                 // after every step
//     road.show(ticks, seconds);          // every frame: how far he is by now
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "engine/control.h"
#include "engine/sound.h"

class RoadScene : public Control {
public:
    // The vehicle as it is called in the drawings, and the length that the rules give it.
    RoadScene(std::string vehicle, Int length, const Value& drive);

    // Starts to read its pictures. True as soon as they are all there.
    static bool prepare();

    void update(const Value& drive);
    void show(double ticks, double seconds);
    void crash_on(double seconds);  // the drive is over, and what he has hit still flies about
    bool is_crashing() const { return !_impacts.empty(); }
    double ticks() const { return _ticks; }

    Signal<Int> swiped;  // -1 up, 1 down

    void pointer(PointerEvent& event) override;

protected:
    void draw(Canvas& canvas) override;

private:
    struct Impact {
        Value obstacle;
        Int swerved;  // to which side he had just changed, or 0
        double age = 0;
    };
    struct Wheel {
        Point center;
        float radius;
    };

    float _kerb() const;              // the asphalt's upper edge
    float _ground(float lane) const;  // where wheels and feet stand on it
    float _distance() const;          // gone by so far
    float _across(double x) const;    // from the rules' place along the road
    double _place(const Value& obstacle) const;
    void _age(double seconds);
    void _pass_by(Canvas& canvas, const char* picture, float top, float share) const;
    void _draw_land(Canvas& canvas) const;
    void _draw_truck(Canvas& canvas) const;
    void _draw_lane(Canvas& canvas, Int lane) const;
    void _draw_obstacle(Canvas& canvas, const Value& obstacle) const;
    void _draw_impact(Canvas& canvas, const Impact& impact) const;

    const std::string _vehicle;
    const Picture _body;
    std::vector<Wheel> _wheels;
    const Int _length;
    Value _drive;
    std::vector<Impact> _impacts;
    double _ticks, _flash = 0;
    float _lane;
    Voice _crash;
    std::optional<Point> _pressed;
    const TextLayout _roadblock{"路障", Font{15}};
};
