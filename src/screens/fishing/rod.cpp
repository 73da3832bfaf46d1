/*
 * Bends a rod model bone by bone and turns its crank. `pose` sets the bones from a load and a
 * kick; the crank follows either the time given there or, with `manual_reel`, the angle that
 * `drive_reel` adds up. The figure belongs to the world from constructor to destructor, so the
 * world must outlive the rod.
 */
#include "screens/fishing/rod.h"

#include "engine/models.h"

static constexpr int BONES = 7;
static constexpr double FASTER = 90;  // radians a second, each second

// How far each bone turns against the one below it, in degrees: for a load of 1 and for a kick of 1.
struct Spring {
    double bend[BONES], kick[BONES];
};
static constexpr Spring PLAIN{{0, 0.5, 2, 4, 6.5, 9, 12}, {0, 0.1, 0.3, 0.5, 0.7, 1, 1.3}};
static constexpr Spring GUITAO{{0, 0.24, 1, 2.8, 5.4, 8.4, 12.2}, {0, 0.08, 0.2, 0.4, 0.7, 1, 1.3}};

std::string Rod::model_key(const std::string& id) { return "rods/" + id; }

Rod::Rod(World& world, const std::string& id)
    : figure(world.add(Models::get(model_key(id)))), _world(world), _is_guitao(id == "guitao") {}

Rod::~Rod() { _world.remove(figure); }

void Rod::pose(double load_amount, double kick, double time) {
    const Spring& spring = _is_guitao ? GUITAO : PLAIN;
    for (int bone = 0; bone < BONES; ++bone) {
        // Load and kick add up: on PLAIN, 0.5 and 1 turn the last bone by 6 + 1.3 = 7.3 degrees.
        const double degrees = spring.bend[bone] * load_amount + spring.kick[bone] * kick;
        figure.pose.turn(bone, turn_about(bend_axis, glm::radians(static_cast<float>(degrees))));
    }
    _turn_crank(manual_reel ? reel_angle : time * 5 * load_amount);
}

void Rod::drive_reel(double target_speed, double seconds) {
    const double step = FASTER * seconds;
    // In a step of 0.02 s the speed changes by at most 1.8.
    reel_velocity += std::clamp(target_speed - reel_velocity, -step, step);
    reel_angle += reel_velocity * seconds;
    _turn_crank(reel_angle);
}

void Rod::_turn_crank(double angle) {
    // Whole turns are dropped while the angle is still a double, so a long run costs the float no
    // precision.
    figure.pose.turn(figure.model().bone("Reel"),
                     turn_about({1, 0, 0}, static_cast<float>(std::remainder(angle, 2 * std::numbers::pi))));
}

float Rod::blank_length() const { return figure.model().marker("Tip")->at.y; }
vec3 Rod::guide(std::size_t number) const { return figure.marker("Guide" + std::to_string(number + 1)); }
vec3 Rod::line_exit() const { return figure.marker("LineExit"); }
