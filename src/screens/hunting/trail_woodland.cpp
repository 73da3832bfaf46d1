#include "screens/hunting/trail_woodland.h"

#include "engine/models.h"
#include "rules/hunting/forest_ground.h"
#include "screens/hunting/forest_light.h"

static constexpr Int REACH = 3;  // stretches to each side of where he is. Nobody sees farther

TrailWoodland::TrailWoodland(World& world, Int route_seed)
    : _world(world), _route_seed(route_seed), _crowds(world), _shadow(&ForestLight::add_shadow(world)) {
    ForestLight::light_trail(world);
    _shadow->visible = false;
}

void TrailWoodland::update(const WorldView& view) {
    const Camera& camera = view.camera();
    _keep_stretches_around(ForestChunk::at(-camera.at.z));
    std::vector<const ForestStretch*> all;
    for (const auto& [key, stretch] : _stretches)
        if (stretch.floor) all.push_back(&stretch.content);
    _crowds.show(all, camera, view.size());
}

// Who comes back to a hunt deep in the wood waits for all of them; who walks only ever needs the next.
void TrailWoodland::_keep_stretches_around(Int here) {
    std::erase_if(_stretches, [&](auto& entry) {
        auto& [key, stretch] = entry;
        if (std::abs(key - here) <= REACH) return false;
        if (stretch.floor) _world.remove(*stretch.floor);
        _paths.chunks.erase(key);
        return true;
    });
    const bool arrives = !_stretches.contains(here);
    for (Int key = here - REACH; key <= here + REACH; ++key) {
        if (_stretches.contains(key)) continue;
        Stretch& stretch = _stretches[key];
        const auto lay_out = [&content = stretch.content, seed = _route_seed, key] {
            content = ForestStretch(seed, key);
        };
        stretch.laying_out = Job(lay_out);
        if (!stretch.laying_out.started()) lay_out();
    }
    for (auto& [key, stretch] : _stretches) {
        if (stretch.floor) continue;
        if (arrives) stretch.laying_out.wait();
        if (stretch.laying_out.done()) _take_in(key, stretch);
    }
}

void TrailWoodland::_take_in(Int key, Stretch& stretch) {
    const vec3 begin(0, 0, -static_cast<double>(key) * ForestChunk::LENGTH);
    const Bounds around = stretch.content.floor.bounds();
    Model floor;
    floor.parts.push_back(
        {"Floor", std::move(stretch.content.floor), Models::get("plants/forest_floor")->parts[0].material});
    stretch.floor = &_world.add_crowd(std::make_shared<Model>(std::move(floor)), 1);
    stretch.floor->fill({Crowd::Place(placed(begin))}, around.under(placed(begin)));
    _paths.chunks[key] = stretch.content.chunk;
}

void TrailWoodland::follow_shadow(vec3 at, bool show_shadow) {
    _shadow->place = placed(at + vec3(0, 0.015f, 0), ForestGround::ground_basis(at, 0));
    _shadow->visible = show_shadow;
}

TrailWoodland::Stats TrailWoodland::detail_stats() const {
    const bool lays_out =
        std::ranges::any_of(_stretches, [](const auto& entry) { return !entry.second.floor; });
    return {_paths.chunks.size(), _crowds.near_trees(), _crowds.far_trees(), lays_out};
}
