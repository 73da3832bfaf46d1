// The rod in the player's hands: it bends under what pulls at its tip, and its crank turns while line comes
// in or runs out. Its rings are where they belong as soon as `pose` returns, so the line can run through them
// in the same frame.
#pragma once

#include "engine/world.h"

class Rod {
public:
    static constexpr std::size_t GUIDES = 6;

    // As RodStats calls it; the fisherman's own is "guitao". It doesn't stand anywhere yet: `figure.place`.
    Rod(World& world, const std::string& id);
    ~Rod();
    Rod(const Rod&) = delete;
    static std::string model_key(const std::string& id);  // to prepare it

    Figure& figure;  // y runs from the butt to the tip, z to the side with the reel

    // A load of 1 bends it as far as it should; a kick lets it spring. In seconds, for a crank that turns by
    // itself.
    void pose(double load_amount, double kick, double time);
    vec3 bend_axis{0, 0, -1};

    // Radians a second; below 0 line comes in. The crank is heavy: it takes a moment to get there.
    void drive_reel(double target_speed, double seconds);
    bool manual_reel = false;  // whether the crank only moves when it is driven
    double reel_angle = 0, reel_velocity = 0;

    float blank_length() const;
    // In the world, as the rod stands now. The last ring is the tip's.
    vec3 guide(std::size_t number) const;
    vec3 line_exit() const;  // of the reel

private:
    void _turn_crank(double angle);

    World& _world;
    bool _is_guitao;
};
