/*
 * Picks from the stretches the things that the camera may see and hands them to the world's
 * crowds. A choice is made with some slack for moving and turning, and show keeps it until the
 * camera has used that up. Trees go into a far crowd, and the nearest ones also into a detailed
 * crowd. The distance at which one gives way to the other is set anew with each choice.
 */
#include "screens/hunting/forest_crowds.h"

#include <algorithm>

#include "engine/models.h"

static constexpr float TREES_SEEN = 120, LITTER_SEEN = 48, PLANTS_SEEN = 55;  // metres
static constexpr float TWIGS_THIN = 1.5f;
// Both serve twice, as the slack in Sight and as the limit in show. With less slack than the
// limit, things would be missing at the rim of the view.
static constexpr float STEP = 1.5f, TURN = 0.1f;  // metres and radians for which a choice holds

// What a camera sees, and would see after a step and a turn.
class ForestCrowds::Sight {
public:
    Sight(const Camera& camera, Size view) : _eye(camera.at) {
        // The camera's angle spans the height; the width follows from the shape of the view.
        const float up = std::tan(glm::radians(camera.degrees) / 2), aside = up * view.x / view.y;
        for (vec3 edge : {vec3(aside, 0, -1), {-aside, 0, -1}, {0, up, -1}, {0, -up, -1}}) {
            const vec3 axis = glm::normalize(vec3(edge.y, -edge.x, 0));  // the edge turns outwards around it
            const vec3 wider = turn_about(axis, TURN) * glm::normalize(edge);
            // The normal of a plane through the eye, pointing out of the view.
            _outwards[_count++] = camera.turn * glm::cross(axis, wider);
        }
    }
    bool sees(vec3 middle, float radius) const {
        // A sphere is dropped once it lies wholly outside one of the planes by more than STEP.
        return std::ranges::all_of(_outwards,
                                   [&](vec3 side) { return glm::dot(middle - _eye, side) < radius + STEP; });
    }

private:
    vec3 _eye;
    std::array<vec3, 4> _outwards;
    std::size_t _count = 0;
};

// The kinds point to crowds inside the world, so the world must outlive this.
ForestCrowds::ForestCrowds(World& world) {
    static constexpr std::size_t NEIGHBOURS = 4, ALL = 7;  // stretches in which such a thing can be seen
    for (const ForestThing& thing : ForestChunk::THINGS) {
        const bool is_tree = ForestChunk::is_tree(thing.id);
        const bool is_litter = thing.id == "fallen_leaves" || thing.id == "forest_pebbles";
        const auto model = Models::get("plants/" + (thing.id == "forest_pebbles" ? "moss_rock" : thing.id));
        // Each kind of tree gets room for the full MAX_NEAR_TREES, since the nearest may all be of
        // one kind.
        Crowd& crowd = world.add_crowd(model, is_tree ? MAX_NEAR_TREES : thing.most * NEIGHBOURS);
        crowd.farthest = is_tree ? TREES_SEEN : is_litter ? LITTER_SEEN : PLANTS_SEEN;
        Crowd* far = nullptr;
        if (is_tree) {
            crowd.thins = TWIGS_THIN;
            far = &world.add_crowd(Models::get("plants/" + thing.id + "_low"), thing.most * ALL);
            far->farthest = TREES_SEEN;
        }
        static constexpr float LARGEST = 1.3f;
        const Bounds around = model->bounds();
        // Half the diagonal of the model's box, with room for things up to 1.3 times its size.
        _kinds[thing.id] = {&crowd, far, {0, around.center().y, 0}, glm::length(around.size()) / 2 * LARGEST};
    }
}

void ForestCrowds::show(const std::vector<const ForestStretch*>& stretches, const Camera& camera, Size view) {
    // Compares with the camera of the last choice, not of the last call, so that many small moves
    // add up.
    const bool holds = stretches == _shown && view == _view && camera.degrees == _shown_for.degrees &&
                       glm::distance(camera.at, _shown_for.at) < STEP &&
                       glm::angle(camera.turn * glm::inverse(_shown_for.turn)) < TURN;
    if (holds) return;
    _shown = stretches;
    _shown_for = camera;
    _view = view;
    _choose(Sight(camera, view));
    for (auto& [id, kind] : _kinds) {
        const float reach = TREES_SEEN + STEP;
        const Bounds around{camera.at - reach, camera.at + reach};
        // Hands over the list and leaves an empty one, into which the next choice is gathered.
        kind.crowd->fill(std::exchange(kind.seen, {}), around);
        if (kind.far) kind.far->fill(std::exchange(kind.seen_afar, {}), around);
    }
}

// Far trees are always there, and unseen where their near ones stand.
void ForestCrowds::_choose(const Sight& sight) {
    struct Near {
        float away;
        Kind* kind;
        // Points into the stretches' own lists, which don't change while a choice is made.
        const Crowd::Place* tree;
    };
    std::vector<Near> near;
    for (const ForestStretch* stretch : _shown)
        for (const ForestStretch::Group& group : stretch->groups) {
            Kind& kind = _kinds.at(group.id);
            for (const Crowd::Place& place : group.places) {
                const vec3 root = place.root();
                const float away = glm::distance(root, _shown_for.at);
                if (away > kind.crowd->farthest + STEP || !sight.sees(root + kind.middle, kind.radius))
                    continue;
                (kind.far ? kind.seen_afar : kind.seen).push_back(place);
                if (kind.far && away < DETAIL_RADIUS + STEP) near.push_back({away, &kind, &place});
            }
        }
    std::ranges::sort(near, {}, &Near::away);
    float detailed = DETAIL_RADIUS;
    if (near.size() > MAX_NEAR_TREES) {
        // The nearest tree left out may come closer by STEP before the next choice, so details
        // must end that much earlier. If it stands 15 metres away, they end at 13.5.
        detailed = near[MAX_NEAR_TREES].away - STEP;
        near.resize(MAX_NEAR_TREES);
    }
    for (const Near& tree : near) tree.kind->seen.push_back(*tree.tree);
    // One distance for all kinds of trees. The far ones begin 2 * CHANGE before the near ones end,
    // so the two overlap.
    for (auto& [id, kind] : _kinds)
        if (kind.far) kind.crowd->vanishes = detailed, kind.far->appears = detailed - 2 * Crowd::CHANGE;
}

std::size_t ForestCrowds::near_trees() const {
    std::size_t count = 0;
    for (const auto& [id, kind] : _kinds) count += kind.far ? kind.crowd->places().size() : 0;
    return count;
}
std::size_t ForestCrowds::far_trees() const {
    std::size_t count = 0;
    for (const auto& [id, kind] : _kinds) count += kind.far ? kind.far->places().size() : 0;
    return count;
}
