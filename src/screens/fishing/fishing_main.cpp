#include "screens/fishing/fishing_main.h"

#include "engine/painted.h"
#include "engine/scene.h"
#include "rules/fishing/fight.h"
#include "screens/fishing/lake_background.h"
#include "screens/fishing/lighting.h"
#include "screens/fishing/particle_effects.h"
#include "screens/fishing/rod.h"

using namespace CastTimeline;

static constexpr Size CANVAS{480, 860};
static const Rect PAINTED{-240, -160, 960, 1180};
static constexpr float VIEW_DEGREES = 39.43f;  // that the camera sees of the canvas's height
static constexpr float HANGS_BELOW = 52;       // the tip, the float at rest
static constexpr Color LINE{0xc9d2c1, 0.62f};

// At the lake the sun rises. The shallows lie in the afternoon, the wreck in the dusk.
static void follow_hour(Light& light, const std::string& place) {
    if (place == "reed_shallows") {
        light.around = 0xcfdccb;
        light.sun.color = 0xfff0c8;
    } else if (place == "sunken_bay") {
        light.around = 0xb3a6c4;
        light.sun.color = 0xf6b48c;
    }
}

FishingMain::FishingMain(const std::string& place)
    : Control("FishingScene"),
      _background(&add<LakeBackground>(place)),
      _effects(&add<ParticleEffects>()),
      _world(std::make_shared<World>()),
      _view(&add<WorldView>(_world)),
      _drawn(&add<Painted>([this](Canvas& canvas, Size) { _draw_line(canvas); })) {
    _view->touch = Touch::ignore;
    set_least_size(CANVAS);
    _background->fill();
    _effects->fill();
    _drawn->fill();
    Lighting::light_world(*_world, true);
    follow_hour(_world->light, place);
    _world->behind = World::Behind::nothing;
    _fill_window();
}

FishingMain::~FishingMain() = default;

void FishingMain::notice(Notice notice) {
    if (notice == Notice::window_resized || notice == Notice::resized) _fill_window();
    Control::notice(notice);
}

// As much of the world as the window shows, and no more than there is of the lake.
void FishingMain::_fill_window() {
    const Size window = Scene::get().size();
    const Rect seen = Rect((CANVAS - window) / 2, window).shared_with(PAINTED);
    _view->place(seen);
}

Point FishingMain::seen(vec3 place) const { return _view->position() + _view->project(place); }
Rect FishingMain::seen(const CaughtFish& fish) const {
    const Rect around = _view->around(fish.figure);
    return {around.position + _view->position(), around.size};
}
vec3 FishingMain::_under(Point at, float depth) const { return _view->under(at - _view->position(), depth); }

void FishingMain::take_rod(const std::string& id) {
    _rod = nullptr;
    _rod = std::make_unique<Rod>(*_world, id);
    _rod->manual_reel = true;
    _pose_rod({.at = FLIGHT});
    // As it will be seen then: the window may have no size yet.
    _release = Camera().project(_rod->guide(Rod::GUIDES - 1), CANVAS) + Point{0, HANGS_BELOW};
}

void FishingMain::hook(const Value& caught) {
    _fish = nullptr;
    _hooked = caught;
}

// Its model is fetched while the float flies, so that this doesn't stop in the air.
void FishingMain::_let_fish_come(double at) {
    if (_fish || _hooked["id"].text().empty()) return;
    if (CaughtFish::prepare(_hooked) || at >= SURFACES)
        _fish = std::make_unique<CaughtFish>(*_world, _hooked);
}

void FishingMain::apply_pose(const Moment& moment) {
    _let_fish_come(moment.at);
    const float lift = view_lift(moment.at);
    _background->animate(moment.clock, lift);
    _sunk = _background->sinks(lift);
    _aim_camera(moment);
    _pose_rod(moment);
    if (_fish) _fish->figure.visible = moment.at >= SURFACES;
    moment.at >= SURFACES&& _fish ? _place_fish(moment) : _place_float(moment);
    _effects->apply(moment.at, _background->sinks(1));
    _place_line(moment);
    _world->refresh();
    _drawn->redraw();
}

// Wider for a fish that would hang out of the picture.
void FishingMain::_aim_camera(const Moment& moment) {
    Camera& camera = _view->camera();
    camera.turn = turn_of({CAMERA_TILTS * view_lift(moment.at), 0, 0});
    float half = std::tan(glm::radians(VIEW_DEGREES / 2));
    if (_fish && moment.at >= SURFACES) {
        const FishPlace place = CastTimeline::fish(moment.at);
        const float below = std::max(180.f, 836 - place.mouth.y);
        half = std::max(half, _fish->span() * 1.08f * CANVAS.y / (2 * place.depth * below));
    }
    camera.degrees = glm::degrees(2 * std::atan(half * _view->size().y / CANVAS.y));
}

void FishingMain::_pose_rod(const Moment& moment) {
    const auto held_at = [&](double at) { return CastTimeline::rod(at, _rod->blank_length(), moment.clock); };
    RodStance stance = held_at(moment.at);
    // The further to the right he keeps his window, the harder he pulls.
    if (const Fight* fight = moment.fight) {
        const double kick =
            std::sin(fight->time() * (18 + moment.pressure)) * fight->surge() * 1.9 * moment.strength;
        const float begun = smooth_step(0, 0.25, fight->time());
        stance.load = std::lerp(stance.load, 0.15 + 0.9 * fight->window(), begun);
        stance.kick = std::lerp(stance.kick, kick, begun);
    }
    if (moment.comes_back < 1)
        stance = between(held_at(moment.comes_from), stance, static_cast<float>(moment.comes_back));
    _rod->figure.place = placed(stance.at, turn_of(stance.degrees));
    _rod->bend_axis = stance.bend_axis;
    _rod->pose(stance.load, stance.kick, moment.at);
    _rod->figure.opacity = rod_opacity(moment.at);
    _rod->figure.visible = _rod->figure.opacity > 0.001f;
}

void FishingMain::_place_float(const Moment& moment) {
    const Point tip = seen(_rod->guide(Rod::GUIDES - 1));
    const float still = 1 - smooth_step(STROKE, FLIGHT, moment.at);
    const Point hanging =
        tip + Point{0, HANGS_BELOW + 3 * still * static_cast<float>(std::sin(3 * moment.clock))};
    _line_end = moment.at < FLIGHT ? hanging : float_place(moment.at, _release);
    // The fish takes hold of it.
    if (moment.fight) _line_end = ::between(LANDING, _line_end, smooth_step(0, 0.2, moment.fight->time()));
    if (moment.comes_back >= 1) return;
    const auto back = static_cast<float>(moment.comes_back);
    const Point lost = moment.comes_from < FLIGHT ? hanging : float_place(moment.comes_from, _release);
    _line_end = ::between(lost, hanging, back) - Point{0, 160 * std::sin(PI * back)};
}

void FishingMain::_place_fish(const Moment& moment) {
    const FishPlace place = CastTimeline::fish(moment.at);
    const float in_the_air = smooth_step(7.05, 7.95, moment.at), upright = smooth_step(7.7, 8.65, moment.at);
    _line_end = place.mouth;
    const vec3 mouth = _under(place.mouth, place.depth);
    const float lead = std::lerp(10.f, 0.8f, smooth_step(7.8, 8.65, moment.at));
    const vec3 above = _under({place.mouth.x + 8, -110}, std::max(3.5f, place.depth - lead));
    _pulled_from = glm::mix(_rod->guide(Rod::GUIDES - 1), above, in_the_air);

    const quat camera = _view->camera().turn;
    const double time = moment.at, strength = moment.strength;
    const double wriggle = (0.3 * std::sin((17 + strength) * time) + 0.15 * std::sin(9 * time)) *
                           (1 - smooth_step(8.5, 10.2, time)) * strength;
    _fish->beat(moment.beats_for, strength, moment.at >= HANGS);
    _fish->hang(
        {.mouth = mouth,
         .line_from = _pulled_from,
         .up_hint = glm::normalize(glm::mix(camera * vec3(0, 1, 0), camera * vec3(-1, 0, 0), upright)),
         .roll = static_cast<float>(wriggle)});
    const float waterline = STRUGGLE.y + _sunk - _view->position().y;
    _fish->figure.cut_below = time < 7.3 ? waterline / _view->size().y : 2;
}

void FishingMain::_place_line(const Moment& moment) {
    _rod_line.clear();
    if (_rod->figure.visible) {
        _rod_line.push_back(seen(_rod->line_exit()));
        for (std::size_t ring = 0; ring < Rod::GUIDES; ++ring) _rod_line.push_back(seen(_rod->guide(ring)));
    }

    constexpr int PARTS = 48;
    const bool has_fish = _fish && _fish->figure.visible;
    const Point from = has_fish ? seen(_pulled_from) : _rod_line.back(), way = _line_end - from;
    const float far = std::max(1.f, length(way));
    const Point aside{-way.y / far, way.x / far};
    CastTimeline::Line hanging = CastTimeline::line(moment.at);
    if (moment.fight) hanging = {1.2f, 0};
    _line.clear();
    if (has_fish) {  // on and on, out of the highest window, once the rod is gone
        const float on = 300 * (1 - _rod->figure.opacity);
        _line.push_back(from - way * (on / far));
    }
    for (int part = 0; part <= PARTS; ++part) {
        const float share = static_cast<float>(part) / PARTS, swell = std::sin(PI * share);
        const auto turn = static_cast<float>(1.7 * 2 * PI * share - 11 * moment.at);
        const float wave = swell * std::sin(turn) * hanging.wave * std::min(1.f, far / 80);
        _line.push_back(from + way * share + Point{0, hanging.slack * swell} + aside * wave);
    }
}

// Red above the water, pale below it, and dark around, so that one finds it among the glints.
static void draw_float(Canvas& canvas, Point at) {
    canvas.ellipse(at, {4.5f, 7.5f}, 0x14242b);
    canvas.line(at - Point{0, 10}, at - Point{0, 5}, 0x14242b, 2);
    canvas.polygon({at - Point{3.2f, 0}, at - Point{0, 6.2f}, at + Point{3.2f, 0}}, 0xd0634a);
    canvas.polygon({at - Point{3.2f, 0}, at + Point{0, 6.2f}, at + Point{3.2f, 0}}, 0xf0dcae);
}

void FishingMain::_draw_line(Canvas& canvas) const {
    if (!_rod_line.empty()) canvas.polyline(_rod_line, LINE.faded(_rod->figure.opacity), 0.58f);
    canvas.polyline(_line, LINE, 1);
    if (_fish && _fish->figure.visible) return;
    draw_float(canvas, _line_end);
}

bool FishingMain::_is_on_fish(Point at) const {
    if (!_fish || !_fish->figure.visible) return false;
    return seen(*_fish).grown(8).contains(at);
}

void FishingMain::pointer(PointerEvent& event) {
    constexpr float JITTER = 4, FULL_TURN = 320;  // units
    if (event.phase == PointerPhase::pressed && _finger == NONE && can_be_touched && _is_on_fish(event.at)) {
        _finger = event.index;
        _turned = 0;
        _fish->poke();
    } else if (event.index == _finger && event.phase == PointerPhase::moved && can_be_touched) {
        _turned += std::abs(event.movement.x);
        if (_turned > JITTER) _fish->turn(event.movement.x * 2 * PI / FULL_TURN);
    } else if (event.index == _finger) {
        _finger = NONE;
    }
}
