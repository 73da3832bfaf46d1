// The lake with the player's rod over it, the line and what hangs on it, on a canvas of 480 x 860 that goes
// on beyond its edges. It shows any moment of a cast (CastTimeline) and remembers nothing of the one before.
#pragma once

#include <memory>
#include <string>

#include "engine/control.h"
#include "engine/world_view.h"
#include "screens/fishing/cast_timeline.h"
#include "screens/fishing/caught_fish.h"

class Fight;
class LakeBackground;
class Painted;
class ParticleEffects;
class Rod;

class FishingMain : public Control {
public:
    explicit FishingMain(const std::string& place);
    ~FishingMain() override;

    void take_rod(const std::string& id);  // as RodStats calls it
    Rod& rod() { return *_rod; }
    void hook(const Value& caught);  // which fish will come out of the water
    CaughtFish* fish() { return _fish.get(); }

    struct Moment {
        double at = CastTimeline::REST;
        double clock = 0;              // of the water and what swings on it
        const Fight* fight = nullptr;  // while it lasts
        double strength = 1;           // of the fish, as it is seen
        double pressure = 1;
        double beats_for = 0;   // how long it has been out of the water
        double comes_back = 1;  // the share of its way home that the float has made
        double comes_from = 0;  // from where it was at this moment of the cast
    };
    void apply_pose(const Moment& moment);

    Point line_end() const { return _line_end; }  // the float or the mouth
    Point seen(vec3 place) const;                 // where a place in the world is on the canvas
    Rect seen(const CaughtFish& fish) const;
    LakeBackground& background() { return *_background; }

    bool can_be_touched = false;  // the fish: a tap pokes it, a drag turns it
    bool is_touched() const { return _finger != NONE || (_fish && _fish->is_poked()); }
    void pointer(PointerEvent& event) override;

    void notice(Notice notice) override;

private:
    vec3 _under(Point at, float depth) const;
    void _fill_window();
    void _let_fish_come(double at);
    void _aim_camera(const Moment& moment);
    void _pose_rod(const Moment& moment);
    void _place_float(const Moment& moment);
    void _place_fish(const Moment& moment);
    void _place_line(const Moment& moment);
    void _draw_line(Canvas& canvas) const;
    bool _is_on_fish(Point at) const;

    LakeBackground* _background;
    ParticleEffects* _effects;
    std::shared_ptr<World> _world;
    WorldView* _view;
    Painted* _drawn;
    std::unique_ptr<Rod> _rod;
    Value _hooked;
    std::unique_ptr<CaughtFish> _fish;

    Point _release;  // where the float leaves this rod
    Point _line_end;
    float _sunk = 0;    // units that the lake has sunk
    vec3 _pulled_from;  // whence the line pulls at the fish
    std::vector<Point> _line, _rod_line;

    static constexpr int NONE = -1;
    int _finger = NONE;  // on the fish
    float _turned = 0;   // the way that it has gone
};
