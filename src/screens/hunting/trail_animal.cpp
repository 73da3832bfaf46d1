#include "screens/hunting/trail_animal.h"

#include <algorithm>

#include "base/content.h"
#include "base/text.h"
#include "engine/models.h"
#include "rules/hunting/forest_ground.h"
#include "rules/hunting/hunting.h"
#include "rules/hunting/hunting_awareness.h"

static std::string model_of(const GameAnimal& animal) { return "animals/" + animal.id; }

static const Content::Once<bool> MODELS_EXIST([] {
    for (const GameAnimal& animal : Hunting::animals())
        if (!Models::exists(model_of(animal)))
            throw ContentFault("game_animals.tsv", "'" + animal.id + "'",
                               "art/models/models.tsv lists no model " + model_of(animal));
    return true;
});

static bool is_dead(const Value& hunt) { return is_one_of(hunt["phase"], {"dead", "searched"}); }
static bool runs(const Value& trail) { return is_one_of(trail["mood"], {"flee", "charge", "pass"}); }

TrailAnimal::~TrailAnimal() {
    _vitals.reset();
    if (_figure) _world.remove(*_figure);
}

void TrailAnimal::_become(const std::string& id) {
    _idle.leave();
    _vitals.reset();
    if (_figure) _world.remove(*std::exchange(_figure, nullptr));
    _clips = {};
    _pose.clear();
    _kind = Hunting::find_animal(id);
    const auto model = _kind ? Models::get(model_of(*_kind)) : nullptr;
    if (!model) return;
    _figure = &_world.add(model);
    _vitals = std::make_unique<VitalSurface>(*_figure, *_kind);
}

bool TrailAnimal::follow(const Value& hunt) {
    const bool is_new = std::exchange(_seq, hunt["seq"].whole()) != _seq;
    if (is_new) {
        _become(hunt["animal"]);
        _fallen = is_dead(hunt) ? 1 : 0;
        _heading = static_cast<float>(hunt["trail"]["heading"].real());
    }
    const bool is_there = Hunting::is_alive(hunt) || is_dead(hunt);
    if (_figure) _figure->visible = _seq > 0 && is_there && hunt["trail"].get("placed", true);
    return is_new;
}

bool TrailAnimal::advance(const Value& hunt, TrailPoint at, double seconds) {
    if (!is_shown()) return false;
    const bool goes = (std::exchange(_at, at) - at).length() > 0;
    bool turns = false, moves = false;
    if (is_dead(hunt)) {
        moves = _fall(seconds);
    } else if (seconds > 0) {
        turns = _turn(hunt["trail"], seconds);
        moves = _move(hunt, seconds);
    }
    if (goes || turns || moves) _stand();
    return goes || turns || moves;
}

static TrailPoint faces(const Value& trail, TrailPoint at) {
    const TrailPoint to_player = HuntingAwareness::observer(trail) - at;
    if (trail["mood"] == "flee") return to_player * -1;
    if (trail["mood"] == "pass") return {trail["pass_x"].real(), trail["pass_s"].real()};
    if (trail["looking"].flag() || is_one_of(trail["mood"], {"warn", "charge"})) return to_player;
    return TrailPoint::heading(trail["heading"].real());
}

bool TrailAnimal::_turn(const Value& trail, double seconds) {
    constexpr float AGILITY = 5, STILL = 0.002f;
    const TrailPoint way = faces(trail, _at);
    const float wanted = static_cast<float>(std::atan2(way.s, way.x));
    const float left = std::remainder(wanted - _heading, 2 * PI);
    if (std::abs(left) < STILL) return false;
    _heading += left * std::min(1.f, AGILITY * static_cast<float>(seconds));
    return true;
}

// Who hops always has a clip; the others stand and breathe.
bool TrailAnimal::_move(const Value& hunt, double seconds) {
    constexpr float HOPPING = 0.65f;
    const Value& trail = hunt["trail"];
    const bool hops = _figure->model().clip("Hop"), looks = trail["looking"].flag(), flies = runs(trail);
    const bool goes = flies || (!looks && trail["roam_speed"].real() > 0), stands = !goes && !hops;
    const std::string pose = trail["mood"].text() + (goes ? "_moving" : "_rest");
    if (std::exchange(_pose, pose) != pose) {
        _idle.leave();
        const bool fast = flies || (hops && goes);
        const char* const clip = hops ? (fast ? "Hop" : "Forage") : (fast ? "Run" : "Walk");
        if (stands)
            _idle.enter(*_figure);
        else
            _clips.play(_figure->model().clip(clip));
    }
    if (stands) {
        _idle.step(seconds, looks);
        return true;
    }
    _clips.speed = flies ? 1 : looks ? 0 : hops && goes ? HOPPING : 1;
    _clips.advance(_figure->pose, seconds);
    return _clips.speed > 0;
}

bool TrailAnimal::_fall(double seconds) {
    constexpr double TIME = 0.4;
    show_vitals(false);
    if (_idle.active()) _idle.leave();
    if (_fallen >= 1) return false;
    _fallen = std::min(1.0, _fallen + seconds / TIME);
    return true;
}

// On the slope, and on its side when it is dead.
void TrailAnimal::_stand() {
    constexpr float LIES = 1.4f, HIGH = 0.12f;
    if (!_figure) return;
    const vec3 ground = place();
    const float fallen = static_cast<float>(_fallen);
    _figure->place = placed(ground, ForestGround::ground_basis(ground, _heading)) *
                     placed({0, HIGH * fallen, 0}, turn_about({1, 0, 0}, LIES * fallen), _kind->scale);
}

void TrailAnimal::show_vitals(bool glow) {
    if (_vitals) _vitals->show(glow);
}

vec3 TrailAnimal::place() const { return ForestGround::ground_point(_at.x, _at.s); }

vec3 TrailAnimal::bone(const char* name, float otherwise) const {
    const int bone = _figure ? _figure->model().bone(name) : -1;
    return bone < 0 ? place() + vec3(0, otherwise, 0) : _figure->bone(bone);
}

vec3 TrailAnimal::heart() const {
    const auto zone = _vitals ? _vitals->zone("heart") : std::nullopt;
    return zone ? zone->center() : bone("Chest", 0.4f);
}
