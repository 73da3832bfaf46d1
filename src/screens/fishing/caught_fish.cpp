/*
 * Poses the model of one catch and places it so that its mouth lies on the hook. beat() sets the
 * pose of the fight, then hang() works out rotation and position from the line. While a poke
 * lasts, hang() sets the pose itself and beat() does nothing; advance() counts the poke down.
 */
#include "screens/fishing/caught_fish.h"

#include "engine/models.h"
#include "rules/fishing/fish_stats.h"
#include "screens/fishing/stock_fish.h"

static constexpr float SHOWN = 0.8f;  // of a model, before its weight makes it large or small

bool CaughtFish::prepare(const Value& caught) {
    return Models::prepare(
        SpeciesMotion::model_key(FishStats::species_id(caught), FishStats::weight_g(caught)));
}

CaughtFish::CaughtFish(World& world, const Value& caught)
    : figure(world.add(SpeciesMotion::model(FishStats::species_id(caught), FishStats::weight_g(caught)))),
      _world(world),
      _id(FishStats::species_id(caught)),
      _size(SHOWN * static_cast<float>(FishStats::visual_scale(caught))),
      _binding(SpeciesMotion::bind(figure, _id, FishStats::weight_g(caught))) {
    // It starts hidden, and hang() places it without showing it.
    figure.visible = false;
}

CaughtFish::~CaughtFish() { _world.remove(figure); }

float CaughtFish::span() const { return static_cast<float>(_binding.spec.span) * _size; }

vec3 CaughtFish::mouth() const { return figure.place * _mouth(); }

vec3 CaughtFish::_mouth() const {
    return _binding.exists() ? SpeciesMotion::mouth(_binding) : StockFish::mouth(figure);
}

void CaughtFish::beat(double since, double strength, bool is_landed) {
    if (is_poked()) return;
    if (!_binding.exists()) return StockFish::struggle(figure, since, strength);
    is_landed ? SpeciesMotion::apply_hanging(_binding, since, strength)
              : SpeciesMotion::apply_landing(_binding, since, strength);
}

float CaughtFish::_beat_poked() {
    if (!is_poked()) return 0;
    const double passed = 1 - _reaction / REACTION_SECONDS;
    const double swell = std::pow(std::sin(passed * PI), 0.55);
    if (_binding.exists())
        SpeciesMotion::apply_landing(_binding, passed * REACTION_SECONDS, 1 + swell * 0.5);
    else
        StockFish::twitch(figure, passed, swell);
    return static_cast<float>(std::sin(passed * 2 * PI * 5.5) * swell * 0.5);
}

void CaughtFish::turn(float radians) {
    _reaction = 0;
    _turned = std::remainder(_turned + radians, 2 * PI);
}

void CaughtFish::hang(const Hook& hook) {
    // Comes first, so that the poke's pose is set before _mouth() is asked.
    const float kick = _beat_poked();
    const vec3 nose = glm::normalize(hook.line_from - hook.mouth);
    vec3 side = glm::cross(nose, hook.up_hint);
    // If the line runs almost along the hint, their cross product is close to zero and gives no
    // direction, so the z axis stands in.
    if (glm::length(side) < 0.08f) side = glm::cross(nose, {0, 0, 1});
    const vec3 back = glm::normalize(glm::cross(side, nose));
    const glm::mat3 axes(nose, back, glm::cross(nose, back));

    const quat turned =
        turn_about(nose, _turned) * glm::quat_cast(axes) * turn_about({1, 0, 0}, hook.roll + kick);
    const vec3 mouth = _mouth();
    // The turned and scaled mouth is subtracted, which puts the mouth, not the model's origin, on
    // the hook.
    figure.place = placed(hook.mouth - turned * (mouth * _size), turned, _size);
}
