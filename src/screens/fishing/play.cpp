/*
 * Runs a cast as a chain of phases, driven by the reel being held or let go and by the seconds
 * given to advance. A press starts the charge, and letting go turns it into a cast and asks the
 * owner for a fish through the cast signal. The fight starts once hook has supplied that fish and
 * the float has had its time. The phase and the time spent in it decide the moment on the
 * timeline, the sound and the speed of the reel.
 */
#include "screens/fishing/play.h"

using namespace CastTimeline;

static constexpr double LONGEST_STEP = 0.05;  // a frame that stalls makes no fish jump
static constexpr double LONGEST_REST = 0.1;   // there are fewer while nothing happens
static constexpr double BITES_AFTER = BITE - STROKE;
static constexpr double CUE_SECONDS = 0.8, CUE_FADES = 0.2;
static constexpr double CATCHING_UP = 0.5;  // seconds in which is shown what the player was too quick for
static constexpr double HASTE = 0.45;  // between the taps of who hasn't noticed yet that the fish is gone

void Play::_enter(Phase phase) {
    // Taken first, because _at reads the old phase and time; the next phase glides on from this
    // moment.
    _came_from = _at();
    _comes_back = phase == Phase::failed;
    _phase = phase;
    _time = 0;
}

bool Play::is_idle() const {
    return _phase == Phase::ready || _phase == Phase::done || _phase == Phase::failed;
}

bool Play::can_cast() const {
    // Refused taps move _pressed_at too, so after a lost fish someone tapping every 0.3 s stays
    // refused until he pauses for 0.45 s.
    const bool is_tapping = _time < CATCHING_UP || _clock - _pressed_at < HASTE;
    return is_idle() && !(_comes_back && is_tapping);
}

void Play::press() {
    // Asked before _pressed_at is set, or this very press would count as hasty tapping.
    const bool can_begin = can_cast();
    _pressed_at = _clock;
    if (_phase != Phase::fighting && !can_begin) return;
    audio.press();
    _held = true;
    if (can_begin) {
        _fight.reset();
        _profile = {};
        _enter(Phase::charging);
    }
}

void Play::release() {
    audio.release();
    _held = false;
    _skill.let_go();
    if (_phase != Phase::charging) return;
    // The phase changes before the signal, so that an owner who answers with call_back has the
    // last word.
    _enter(Phase::casting);
    cast();
}

void Play::_let_reel_go() {
    _held = false;
    if (_skilled_at) _skill.begin(*_skilled_at);
}

void Play::forget_press() {
    _let_reel_go();
    audio.stop_all();
    if (_phase == Phase::charging) _enter(Phase::ready);
    if (_fight) _fight->stop_window();
}

void Play::hook(const Value& fight, double half_width, const std::optional<std::string>& skilled_at) {
    _profile = fight;
    _half_width = half_width;
    _skilled_at = skilled_at;
}

void Play::call_back() {
    _enter(Phase::ready);
    _comes_back = true;
}

void Play::show_landed() {
    _enter(Phase::done);
    // Far beyond CATCHING_UP, so the fish hangs there at once instead of gliding up.
    _time = 8;
}

void Play::advance(double seconds) {
    const bool rests = _phase == Phase::ready || _phase == Phase::done || _phase == Phase::failed;
    seconds = std::min(seconds, rests ? LONGEST_REST : LONGEST_STEP);
    _clock += seconds;
    _time += seconds;
    // Summed steps may end a hair short of the bite, hence the 1e-9. Without a profile the float
    // waits on, and _at holds it at BITE.
    if (_phase == Phase::casting && _time >= BITES_AFTER - 1e-9 && !_profile.empty()) {
        _enter(Phase::fighting);
        _fight.emplace(_profile, _half_width);
        if (_skilled_at) _skill.begin(*_skilled_at);
        audio.bite();
    } else if (_phase == Phase::fighting) {
        if (_skilled_at) _skill.advance(seconds, *_fight);
        _fight->advance(seconds, _held, _skilled_at && _skill.is_sheltering());
        const Fight::Outcome outcome = _fight->outcome();
        if (outcome != Fight::Outcome::undecided) {
            const bool is_beaten = outcome == Fight::Outcome::beaten;
            // The reel counts as let go even if the thumb still lies on it; the next hold needs a
            // new press.
            _let_reel_go();
            audio.release();
            _enter(is_beaten ? Phase::landing : Phase::failed);
            is_beaten ? beaten() : lost();
        }
    } else if (_phase == Phase::landing && _time >= _landing_seconds()) {
        // Not through _enter, for _time has to run on; from 0 the hanging fish would glide back to
        // LIFT.
        _phase = Phase::done;
        landed();
    }
    audio.advance(line(), seconds);
}

double Play::_landing_seconds() const {
    return CATCHING_UP + Value(_profile).get("landing_seconds", HANGS - LIFT);
}

// Only the fisherman's rod cares.
bool Play::pull(Point by) {
    if (!fight() || !_skilled_at) return false;
    _skill.pull(by, *_fight);
    return true;
}

// Swings to and fro while he holds: 0.5 after 0.3 s, 1 at 0.6 s, and 0 again at 1.2 s.
double Play::charge() const { return _phase == Phase::charging ? 0.5 - 0.5 * std::cos(PI * _time / 0.6) : 0; }

double Play::bite_cue() const {
    // The clamp keeps it at 1 for the first 0.6 s; it is 0.5 at 0.7 s and 0 from 0.8 s on.
    return _phase == Phase::fighting ? std::clamp((CUE_SECONDS - _time) / CUE_FADES, 0.0, 1.0) : 0;
}

// From where it was to where it would be by now, in a moment.
static double catch_up(double from, double to, double time) {
    // Both branches meet at to + 0.5 after half a second, so the glide joins the running timeline
    // without a jump.
    return time < CATCHING_UP ? std::lerp(from, to + CATCHING_UP, time / CATCHING_UP) : to + time;
}

double Play::_at() const {
    switch (_phase) {
        case Phase::charging:
            return SWING + (STROKE - SWING) * smooth_step(0, 0.4, _time);
        case Phase::casting:
            return std::min(catch_up(_came_from, STROKE, _time), BITE);
        case Phase::fighting: {  // to and fro, or the float would leap
            constexpr double FROM = 3.4, SPAN = 1.65;
            // A triangle wave: 3.4 at the bite, 5.05 after 1.65 s, and 3.4 again after 3.3 s.
            return FROM + SPAN - std::abs(SPAN - std::fmod(_time, 2 * SPAN));
        }
        case Phase::landing:
        case Phase::done:
            return _time < CATCHING_UP ? std::lerp(_came_from, LIFT, _time / CATCHING_UP)
                                       : LIFT + _time - CATCHING_UP;
        default:
            return REST;
    }
}

FishingMain::Moment Play::moment() const {
    const Value profile = _profile;
    return {.at = _at(),
            .clock = _clock,
            .fight = fight(),
            .strength = profile.get("visual", 1.0),
            .pressure = profile.get("pressure", 1.0),
            .beats_for = _time,
            .comes_back = _comes_back ? std::min(1.0, _time / CATCHING_UP) : 1,
            .comes_from = _came_from};
}

double Play::reel_speed() const {
    if (_phase == Phase::landing) return -10;
    return _phase != Phase::fighting ? 0 : _held ? -8 : 3;
}

FishingAudio::Line Play::line() const {
    if (_phase == Phase::landing) return FishingAudio::Line::winds;
    if (_phase != Phase::fighting) return FishingAudio::Line::still;
    return _held ? FishingAudio::Line::winds : FishingAudio::Line::pays_out;
}
