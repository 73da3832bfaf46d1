#include "screens/hunting/hunt_view.h"

#include <numbers>

#include "rules/hunting/forest_ground.h"
#include "rules/hunting/hunting_trail.h"

static constexpr float EYES = 1.42f, DEGREES = 55;
static constexpr float NEAREST = 0.8f, FARTHEST = 145;  // a twig right before his eyes hides no wood
static constexpr float STAGGERS = 0.45f;                // seconds

HuntView::HuntView() : WorldView(std::make_shared<World>(), "HuntingStage") { handles_pointer_pan = true; }

void HuntView::set_zoomed(bool zoomed) {
    _zoomed = zoomed;
    rest();
}

void HuntView::rest() {
    _finger = NONE;
    _shaken = 0;
    _step = {};
    _look();
}

void HuntView::shake() { _shaken = STAGGERS; }

// Turning

void HuntView::pointer(PointerEvent& event) {
    constexpr float LEFT_THUMBS = 0.45f, TURNS = 10;
    event.handled = true;
    if (event.phase == PointerPhase::pressed && event.button == 0 && _finger == NONE &&
        event.at.x >= LEFT_THUMBS * size().x) {
        _finger = event.index;
        _travelled = 0;
    }
    if (event.index != _finger) return;
    if (event.phase == PointerPhase::moved) _turn(event.movement);
    if (event.phase == PointerPhase::released || event.phase == PointerPhase::canceled) {
        _finger = NONE;
        if (event.phase == PointerPhase::released && _travelled < TURNS) tapped();
    }
}

// What he sees follows the finger.
void HuntView::_turn(Point by) {
    constexpr float LOWEST = -1.15f, HIGHEST = 1.05f;
    const float unit = 2 * std::tan(glm::radians(camera().degrees) / 2) / std::max(1.f, size().y);
    _travelled += length(by);
    _yaw = std::remainder(_yaw - by.x * unit, 2 * PI);
    _pitch = std::clamp(_pitch - by.y * unit, LOWEST, HIGHEST);
    _look();
    turned();
}

TrailPoint HuntView::ahead(Point push) const { return TrailPoint{push.x, -push.y}.turned(_yaw); }

// Walking

bool HuntView::advance(TrailPoint at, bool walks, double seconds) {
    const double metres = (at - std::exchange(_at, at)).length();
    const auto before = _step;
    _sway(metres, walks, seconds);
    const bool staggers = _shaken > 0;
    _shaken = std::max(0.f, _shaken - static_cast<float>(seconds));
    const bool moves = metres > 0 || staggers || before.aside != _step.aside || std::exchange(_is_new, false);
    if (moves) _look();
    return moves;
}

void HuntView::_sway(double metres, bool walks, double seconds) {
    constexpr double CYCLE = 2.8;  // metres
    constexpr float ASIDE = 0.018f, ROLL = 0.0021f, QUICK = 18, NOTHING = 1e-4f;
    const double speed = metres / std::max(seconds, 0.001);
    const float strength =
        walks && !is_turning() ? static_cast<float>(std::clamp(speed / HuntingTrail::SPEED, 0.0, 1.0)) : 0;
    if (strength > 0)
        _gait = std::fmod(_gait + static_cast<float>(metres / CYCLE * 2 * std::numbers::pi), 2 * PI);
    const float wave = std::sin(_gait) * strength, share = 1 - std::exp(-QUICK * static_cast<float>(seconds));
    _step.aside += (wave * ASIDE - _step.aside) * share;
    _step.roll += (wave * ROLL - _step.roll) * share;
    if (strength == 0 && std::abs(_step.aside) < NOTHING) _step = {};
}

void HuntView::_look() {
    const float left = _shaken / STAGGERS, phase = (1 - left) * 6 * PI;
    const float aside = _step.aside + std::sin(phase) * 0.045f * left, up = std::cos(phase) * 0.025f * left;
    const vec3 right{std::cos(_yaw), 0, -std::sin(_yaw)};
    Camera& eye = camera();
    eye.at = ForestGround::ground_point(_at.x, _at.s) + vec3(0, EYES + up, 0) + right * aside;
    eye.turn = turn_about({0, 1, 0}, _yaw) * turn_about({1, 0, 0}, _pitch) *
               turn_about({0, 0, 1}, _step.roll + std::sin(phase) * 0.018f * left);
    const float half = std::tan(glm::radians(DEGREES) / 2);
    eye.degrees = _zoomed ? glm::degrees(2 * std::atan(half / 2)) : DEGREES;
    eye.near = NEAREST;
    eye.far = FARTHEST;
    refresh();
}

void HuntView::notice(Notice notice) {
    if (notice == Notice::hidden || notice == Notice::focus_lost) _finger = NONE;
    WorldView::notice(notice);
}
