/*
 * Keeps a world with the tank's scenery and fish, and moves them on by the time it is given.
 * settle() queues the residents, _let_in() turns those whose model is ready into figures, and
 * advance() poses them. Fish whose species has a motion follow a route, the others an
 * AquariumSwim.
 */
#include "screens/aquarium/aquarium_tank.h"

#include "base/chance.h"
#include "engine/models.h"
#include "rules/fishing/fish_stats.h"
#include "screens/aquarium/aquarium_scenery.h"

static constexpr float SHOWN = 0.33f;  // of a model, before its weight makes it large or small

AquariumTank::AquariumTank() {
    Light& light = _world->light;
    light.around = 0xe6f4ef;
    light.around_strength = 0.72f;
    light.sun = {.way = turn_of({-35, -40, 0}) * vec3(0, 0, -1), .color = 0xfff2dc, .strength = 0.8f};
    _world->behind = World::Behind::color;
    _world->color = 0x19272d;
    AquariumScenery::build(*_world);
}

void AquariumTank::settle(const std::vector<Value>& residents) {
    // The drifters point to figures of the world, so they go before those are removed.
    _swimmers.clear();
    _drifters.clear();
    for (const Figure* fish : _fish) _world->remove(*fish);
    _fish.clear();
    _coming.clear();
    for (int place = 0; const Value& fish : residents) _coming.push_back({fish, place++});
    // No time passes, but fish whose models are ready appear at once and get their first pose.
    advance(0);
}

void AquariumTank::_let_in() {
    // _add() touches the other lists but not _coming, which is being gone through here. Whoever
    // isn't ready stays for the next advance().
    std::erase_if(_coming, [this](const Newcomer& one) {
        const Value& fish = one.fish["state"];
        const bool is_here =
            Models::prepare(SpeciesMotion::model_key(FishStats::species_id(fish), FishStats::weight_g(fish)));
        if (is_here) _add(one.fish, one.place);
        return is_here;
    });
}

void AquariumTank::_add(const Value& resident, int place) {
    const Value& state = resident["state"];
    const std::string id = FishStats::species_id(state);
    const Int grams = FishStats::weight_g(state), uid = resident["uid"].whole();
    const auto model = SpeciesMotion::model(id, grams);
    if (!model) return;
    Figure& figure = *_fish.emplace_back(&_world->add(model));
    const float size = SHOWN * static_cast<float>(FishStats::visual_scale(state));
    SpeciesBinding fish = SpeciesMotion::bind(figure, id, grams);
    if (!fish.exists()) {
        _drifters.emplace_back(figure, AquariumSwim::Fish{uid, grams, size}, place);
        return;
    }
    Random chance(uid * 7919);  // the same each time: it comes back where it was
    // The world's time runs on through settle(), so equal draws lead to the same moment of the
    // motion: at 10 seconds, began 3 and haste 1.05 make 13.5.
    const double began = chance.real(0, SpeciesHomeMotion::DURATION), haste = chance.real(0.92, 1.06);
    const auto depth = static_cast<float>(chance.real(-0.04, 0.06));
    const AquariumRoute route(fish, size / fish.scale, place, depth);
    _swimmers.push_back({std::move(fish), route, began, haste});
}

void AquariumTank::advance(double seconds) {
    // Newcomers first, so that they are posed in this same step.
    _let_in();
    _world->time += seconds;
    for (Swimmer& swimmer : _swimmers) {
        swimmer.fish.parent = swimmer.route.at(_world->time);
        SpeciesMotion::sample_home(swimmer.fish, _world->time * swimmer.haste + swimmer.began);
    }
    for (AquariumSwim& drifter : _drifters) drifter.advance(seconds, _world->time);
    _world->refresh();
}
