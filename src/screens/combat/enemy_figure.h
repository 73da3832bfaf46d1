// What the fight's view remembers of an enemy from one record to the next, and how he looks at a moment.
// Records only tell how things are; that somebody strikes, burns or falls is seen by comparing them. Times
// are seconds of the view's clock.
#pragma once

#include <string>
#include <vector>

#include "base/value.h"
#include "engine/geometry.h"

class EnemyFigure {
public:
    // The record of the enemy as it is now. The first time he is just there, whatever he did before.
    void update(const Value& enemy, double now);

    struct Pose {
        std::string strip;  // in ApprovedArtManifest
        Int frame = 0;
        float opacity = 1;  // 0: there is nothing to see of him any more
        float turn = 0;     // in radians
        Point thrown;       // through the air: so far from where he stands, and turning about his middle
        bool is_thrown = false;
    };
    Pose pose(double now) const;
    float scale() const;  // of his strips
    Point head() const;   // the top of it, from where he stands

    // He lights up when he is hit, and glows in a fire of so much strength.
    Color tint(double now, float fire) const;

    // He glides to where the last record has put him, in cm from the player.
    void walk_to(float place, double now, double seconds);
    float place(double now) const;
    bool has_place() const { return _arrives_at > NEVER; }
    // Thrown by another enemy, before he walks for the first time: out of his hands, so far from where he
    // lands.
    void fly_from(float place, Point hands, double now);
    Int called_by() const { return _called_by; }  // who has brought him here; 0: he came by himself

    Int bar_level = 0;  // so many bars of enemies before him lie below his own

    static std::vector<std::string> strips(const Value& enemy);  // all that he is ever shown with

    const Value& record() const { return _enemy; }

private:
    static constexpr double NEVER = -100;

    Int _run_frame(double now) const;
    Pose _alive(double now) const;
    Pose _dead(double now) const;
    bool _shows_skill(Pose& pose, double now) const;

    Value _enemy;
    double _skill_at = NEVER, _blow_at = NEVER, _death_at = NEVER, _burn_at = NEVER, _hit_at = NEVER;
    bool _burst = false;   // a bomber whose own blast killed him
    Int _death_frame = 0;  // in which he falls
    float _thrown_to = 0;  // -1 to the left, 1 to the right; 0 when no grenade killed him
    float _from = 0, _to = 0;
    double _leaves_at = NEVER, _arrives_at = NEVER, _lands_at = NEVER;
    double _came_at = NEVER;
    Int _called_by = 0;
    Point _thrown_from;
};
