// The wood as the player sees it who stands or walks in it: one thumb turns his view. Between two frames he
// may have moved a little; then the picture is taken anew.
#pragma once

#include "engine/world_view.h"
#include "rules/hunting/trail_point.h"

class HuntView : public WorldView {
public:
    HuntView();

    Signal<> turned, tapped;  // by the thumb on it

    // Where he stands now, and whether he has walked there. False: everything is as it was.
    bool advance(TrailPoint at, bool walks, double seconds);
    void shake();  // he was run down
    void rest();   // nothing sways, and the thumb on it turns no more

    TrailPoint ahead(Point push) const;  // the way that a stick is pushed to
    void set_zoomed(bool zoomed);
    bool zoomed() const { return _zoomed; }
    bool is_turning() const { return _finger != NONE; }
    Point middle() const { return size() / 2; }  // where he aims

    bool is_held() const override { return is_turning(); }
    void pointer(PointerEvent& event) override;
    void notice(Notice notice) override;

private:
    static constexpr int NONE = -1;
    void _turn(Point by);
    void _sway(double metres, bool walks, double seconds);
    void _look();

    TrailPoint _at;
    float _yaw = 0, _pitch = 0;
    bool _zoomed = false, _is_new = true;
    int _finger = NONE;
    float _travelled = 0;          // by it, in units
    float _gait = 0, _shaken = 0;  // a step's share of a turn; seconds that he still staggers
    struct {
        float aside = 0, roll = 0;
    } _step;
};
