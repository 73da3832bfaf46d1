/*
 * Carries one figure around a flat ellipse and bends its bones to suit the speed. The constructor
 * sets out pace, height and starting phase from the fish's uid and its place. A step in advance()
 * then runs in a fixed order: pace, phase, heading, the figure's place, and last the beat, which
 * needs the speed and the turn found before it.
 */
#include "screens/aquarium/aquarium_swim.h"

#include "screens/fishing/species_home_motion.h"

static constexpr double WIDTH = 2.22, DEPTH = 0.42;  // half of its way
static constexpr double SLOWEST = 0.1, FASTEST = 0.17;

// The share of a gap to close in a step: two half steps leave as much of it as one whole step.
static double softly(double seconds, double haste) { return 1 - std::exp(-haste * seconds); }

AquariumSwim::AquariumSwim(Figure& figure, const Fish& fish, int place)
    : _figure(&figure),
      _size(fish.size),
      _chance(fish.uid * 7919 + place * 97),
      _cruise(_chance.real(SLOWEST, FASTEST)),
      _speed(_cruise),
      _phase(1.41 * place),
      _height(-0.72 + 0.34 * place),
      _pace_lasts(2.5 + 1.7 * place),
      _tail{figure.model().bone("TailBase"), figure.model().bone("TailMid"), figure.model().bone("TailTip")},
      _fins{figure.model().bone("NearPectoralJoint"), figure.model().bone("FarPectoralJoint")},
      _wave(Random(fish.uid * 7919).real(0, 2 * PI)) {
    const double kg = std::max(0.03, static_cast<double>(fish.grams) / 1000);
    // A heavier fish beats slower: 1 kg gives 1.8 - 0.3 = 1.5, and from about 13 kg on the floor
    // of 1.15 holds.
    _tempo = std::clamp(1.8 - 0.3 * std::pow(kg, 0.3), 1.15, 1.8);
}

void AquariumSwim::_change_pace(double seconds) {
    _pace_lasts -= seconds;
    if (_pace_lasts <= 0) {
        _is_resting = !_is_resting;
        _pace_lasts = _chance.real(2, 4);
        if (!_is_resting) _cruise = _chance.real(SLOWEST, FASTEST);
    }
    // The speed changes by at most 0.07 a second, so slowing from 0.15 to its rest at 0.0525 takes
    // about 1.4 seconds.
    const double wanted = _is_resting ? _cruise * 0.35 : _cruise, most = 0.07 * seconds;
    _speed += std::clamp(wanted - _speed, -most, most);
}

void AquariumSwim::advance(double seconds, double time) {
    _change_pace(seconds);
    _phase += _speed * seconds;
    // The direction of the way at this phase, from the derivative of x and z below. A positive
    // turn about y leads from x towards -z, hence no minus.
    const double ahead = std::atan2(DEPTH * std::sin(_phase), WIDTH * std::cos(_phase));
    // When no time passes it takes the whole turn at once; softly() would give 0 and leave a new
    // fish at heading 0.
    const double turn =
        SpeciesHomeMotion::angle_delta(ahead, _heading) * (seconds > 0 ? softly(seconds, 4.5) : 1);
    _heading += turn;
    const vec3 at(WIDTH * std::sin(_phase), _height + 0.035 * std::sin(0.8 * time + _phase),
                  DEPTH * std::cos(_phase));
    const double tilt = 0.015 * std::sin(1.2 * time + _phase);
    _figure->place = placed(
        at,
        turn_about({0, 1, 0}, static_cast<float>(_heading)) * turn_about({0, 0, 1}, static_cast<float>(tilt)),
        _size);
    _beat(seconds, seconds > 0 ? turn / seconds : 0);
}

void AquariumSwim::_beat(double seconds, double turn) {
    _effort += (std::clamp(_speed / FASTEST, 0.0, 1.0) - _effort) * softly(seconds, 5);
    _wave += seconds * 2 * PI * _tempo * (0.6 + 0.55 * _effort);
    const double strength = 0.45 + 0.55 * _effort;

    constexpr std::array BENDS{0.14, 0.25, 0.38}, LIFTS{0.025, 0.05, 0.085};  // more towards its tip
    for (std::size_t at = 0; at < _tail.size(); ++at) {
        // Each bone lags 0.65 radians behind the one before it, so the bend runs towards the tip.
        const double wave = _wave - 0.65 * static_cast<double>(at);
        _bend(_tail[at], std::sin(wave) * BENDS[at] * strength, 0,
              std::sin(wave + 0.6) * LIFTS[at] * strength);
    }
    const double lean = 0.018 * std::sin(0.5 * _wave) + std::clamp(0.035 * turn, -0.06, 0.06);
    _bend(0, 0.026 * strength * std::sin(_wave + 0.75), lean, 0.012 * strength * std::sin(_wave + 0.25));
    for (std::size_t at = 0; at < _fins.size(); ++at) {
        const double side = at == 0 ? 1 : -1;
        const double stroke = std::sin(1.2 * _wave + 0.8 * static_cast<double>(at));
        _bend(_fins[at], side * (0.1 + 0.15 * stroke), 0.035 * stroke, side * 0.065 * stroke);
    }
}

void AquariumSwim::_bend(int bone, double about_y, double about_x, double about_z) {
    // _beat() asks for bone 0 without looking it up, so a model without bones has to be caught
    // here, along with negative indices.
    if (bone < 0 || _figure->model().bones.empty()) return;
    _figure->pose.turn(bone, turn_about({0, 1, 0}, static_cast<float>(about_y)) *
                                 turn_about({1, 0, 0}, static_cast<float>(about_x)) *
                                 turn_about({0, 0, 1}, static_cast<float>(about_z)));
}
