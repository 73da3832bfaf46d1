/*
 * Checks the wood in three layers: the height of the ground, the chunks that a seed and a key
 * grow, and the paths that lead walkers, animals and lines of sight through those chunks. Distance
 * along the way is s, which runs against z, so s becomes -z in world places and a stick's y turns
 * into -z too. ForestPaths knows just the chunks put into it, so lay_out_around() has to run
 * before a place is asked about.
 */
#include <gtest/gtest.h>

#include "engine/models.h"
#include "rules/hunting/forest_ground.h"
#include "rules/hunting/forest_paths.h"

using namespace ForestGround;

static constexpr Int SEED = 2;

TEST(Forest, ground_is_smooth_and_things_stand_on_its_triangles) {
    // The smooth height and that of the drawn triangles agree at whole metres and differ between
    // them. At (0.5, 0.5) the drawn one is the mean of its neighbours, (0.2452 + 0.0195) / 2 =
    // 0.1323; at (0.25, 0.25) it is a quarter of each, 0.0662.
    struct {
        double x, s, smooth, drawn;
    } const PLACES[] = {{0, 0, 0, 0},
                        {1, 0, 0.2452, 0.2452},
                        {0, 1, 0.0195, 0.0195},
                        {0.5, 0.5, 0.1372, 0.1323},
                        {0.25, 0.25, height_at(0.25, 0.25), 0.0662},
                        {0.75, 0.75, height_at(0.75, 0.75), 0.1991},
                        {-7, -33, height_at(-7, -33), height_at(-7, -33)}};
    for (const auto& [x, s, smooth, drawn] : PLACES) {
        EXPECT_NEAR(height_at(x, s), smooth, 0.0001) << x << ", " << s;
        EXPECT_NEAR(ground_height(x, s), drawn, 0.0001) << x << ", " << s;
    }
    EXPECT_NEAR(center_x(40), 1.7962, 0.0001);
    EXPECT_NEAR(center_x(-40), -1.7962, 0.0001);
    // The y axis of the basis has to be the normal, or things would lean otherwise than the ground
    // they stand on.
    const vec3 normal = ground_normal(0, 0), leaning = ground_basis({}, 0) * vec3(0, 1, 0);
    EXPECT_LT(glm::distance(normal, vec3(-0.25f, 0.9681f, 0.0184f)), 0.0001f);
    EXPECT_LT(glm::distance(normal, leaning), 0.0001f);
    // The height at the origin is 0, so height over a millimetre is the slope there. The second
    // one goes to s = -0.001, which is forward in z: the gradient's y is meant along z.
    EXPECT_NEAR(root_gradient({}).x, height_at(0.001, 0) / 0.001, 0.001);
    EXPECT_NEAR(root_gradient({}).y, height_at(0, -0.001) / 0.001, 0.001);
}

TEST(Forest, grows_the_same_in_the_same_shop_and_never_more_than_there_is_room_for) {
    // Copied into pairs of id and places, so that == compares groups, their order and each matrix
    // exactly.
    const auto places = [](Int seed, Int key) {
        const ForestChunk chunk = ForestChunkLayout(seed, key).generate();
        std::vector<std::pair<std::string, std::vector<mat4>>> all;
        for (const auto& group : chunk.groups) all.emplace_back(group.id, group.places);
        return all;
    };
    EXPECT_EQ(places(SEED, 3), places(SEED, 3));
    EXPECT_NE(places(SEED, 3), places(SEED + 1, 3));
    // Keys below zero lie behind the start and have to keep the limits as well.
    for (Int key = -5; key < 60; ++key)
        for (const auto& [id, all] : places(SEED, key)) {
            const auto thing = std::ranges::find(ForestChunk::THINGS, id, &ForestThing::id);
            ASSERT_NE(thing, ForestChunk::THINGS.end()) << id;
            EXPECT_LE(all.size(), thing->most) << id;
        }
}

// Keeps the chunk at s and its two neighbours, drops the others and grows what is lacking. A chunk
// that is there already is not grown again, even for another seed.
static void lay_out_around(ForestPaths& paths, Int seed, double s) {
    const Int here = ForestChunk::at(s);
    std::erase_if(paths.chunks, [&](const auto& chunk) { return std::abs(chunk.first - here) > 1; });
    for (Int key = here - 1; key <= here + 1; ++key)
        if (!paths.chunks.contains(key))
            paths.chunks[key] = std::make_shared<ForestChunk>(ForestChunkLayout(seed, key).generate());
}

// Whoever holds the stick straight on gets on, and only around a fallen oak does he have to leave the middle.
TEST(Forest, lets_walkers_through) {
    ForestPaths paths;
    for (Int seed : {1, 2, 89}) {
        // Chunks are kept by key alone, so those of the seed before would otherwise stay.
        paths.chunks.clear();
        for (double s = 0; s < 2000; s += 0.5) {
            lay_out_around(paths, seed, s);
            for (vec3 root : paths.chunks[ForestChunk::at(s)]->trunks) {
                const double aside = root.x - center_x(-root.z);
                // Trunks have to stand at least 1.2 m to the one side of the middle or 0.8 m to
                // the other; the limits are a millimetre narrower to allow for rounding.
                EXPECT_FALSE(aside > -1.199 && aside < 0.799) << seed << ", " << s;
            }
            if (paths.actor_clear(center(s))) continue;
            const bool by_oak = std::ranges::any_of(paths.chunks, [&](const auto& chunk) {
                return std::ranges::any_of(chunk.second->cover, [&](const Bounds& box) {
                    // A fallen oak is known by its size: width and depth together above 2.4 m.
                    return box.size().x + box.size().z > 2.4f &&
                           glm::distance(box.center(), center(s)) < 2.5f;
                });
            });
            EXPECT_TRUE(by_oak) << seed << ", " << s;
        }
        vec3 at = center(0);
        // 4000 steps of 0.25 m make 1000 m, twice the way, which leaves room for detours but ends
        // the loop if he is stuck.
        for (int step = 0; step < 4000 && -at.z < 500; ++step) {
            const double s = -at.z;
            lay_out_around(paths, seed, s);
            // He aims at the middle 4 m ahead and not at the next step, so after a detour he comes
            // back to it gradually.
            const vec3 target = center(s + 4) - at;
            const float length = std::hypot(target.x, target.z);
            const Point way = paths.way_from(at, {target.x / length, -target.z / length}, 0.25f);
            // The height is taken anew from the ground, as the way has no part in it.
            at = ground_point(at.x + way.x * 0.25f, s + way.y * 0.25f);
        }
        EXPECT_GE(-at.z, 500) << "stuck in the wood of shop " << seed;
    }
}

// However slow his disk is, and so however long his steps are.
TEST(Forest, nobody_walks_into_a_trunk) {
    ForestPaths paths;
    lay_out_around(paths, SEED, 60);
    // At each length of step he walks about 20 m, in directions 0.1 radian apart. A step of a
    // metre is longer than a trunk is thick, so looking at its end alone could miss one.
    for (float metres : {0.1f, 0.5f, 1.f})
        for (float way = 0; way < 6; way += 0.1f) {
            vec3 at = center(60);
            for (int step = 0; step < 20 / metres; ++step) {
                const Point to = paths.way_from(at, {std::cos(way), std::sin(way)}, metres);
                at += vec3(to.x, 0, -to.y) * metres;
                ASSERT_TRUE(paths.actor_clear(at)) << "with steps of " << metres << " m";
            }
        }
}

TEST(Forest, trunks_and_rocks_bar_the_way_and_the_view) {
    auto chunk = std::make_shared<ForestChunk>();
    chunk->query_max = ForestChunk::LENGTH;
    const vec3 trunk = ground_point(10, 20), rock = ground_point(-10, 20), shrub = ground_point(0, 30);
    chunk->trunks = {trunk};
    const auto around = [](vec3 at) { return Bounds{at - 0.5f, at + vec3(0.5f, 1.5f, 0.5f)}; };
    // Rock and shrub both bar a walker, but the rock alone is in shot_cover below, which is what
    // sets them apart for an arrow.
    chunk->cover = {around(rock), around(shrub)};
    const ForestThing stone{"moss_rock", 1, {}, {around(rock)}, "石头"};
    chunk->shot_cover = {{&stone, mat4(1)}};
    ForestPaths paths;
    paths.chunks[0] = chunk;

    // A level line along z, shifted sideways by aside. It starts so many metres before the target
    // and ends so many beyond it.
    const auto sees = [&](vec3 target, float aside, float from, float to) {
        return paths.line_clear({target.x + aside, 1.2f, target.z + from},
                                {target.x + aside, 1.2f, target.z - to});
    };
    EXPECT_FALSE(sees(trunk, 0.3f, 5, 5));
    EXPECT_TRUE(sees(trunk, 0.33f, 5, 5));
    EXPECT_TRUE(sees(trunk, 0, 0.7f, 5)) << "beside the shooter";
    // The two ends are not alike: 0.7 m from the shooter a trunk is overlooked already, while 0.7
    // m before the end it still counts.
    EXPECT_FALSE(sees(trunk, 0, 5, 0.7f));
    EXPECT_TRUE(sees(trunk, 0, 5, 0.6f)) << "beside the target";
    EXPECT_FALSE(sees(rock, 0, 5, 5));
    EXPECT_TRUE(sees(shrub, 0, 5, 5)) << "leaves stop no arrow";
    // Both ends are 0.1 m above the ground and the things stand at 20 m or farther, so here it is
    // the ground between that bars the view.
    EXPECT_FALSE(paths.line_clear(ground_point(0, 2) + vec3(0, 0.1f, 0), ground_point(4, 12)));

    for (vec3 thing : {trunk, rock, shrub}) {
        EXPECT_FALSE(paths.actor_clear(thing));
        // Height plays no part in walking: 9 m above a thing is as barred as its foot.
        EXPECT_FALSE(paths.actor_clear(thing + vec3(0, 9, 0)));
        EXPECT_TRUE(paths.actor_clear(thing + vec3(1.2f, 0, 0)));
    }
    EXPECT_TRUE(paths.actor_clear(trunk + vec3(-1.5f, 0, 0)));
    // The radius is the animal's own: with 0.9 m it doesn't fit where a walker does.
    EXPECT_FALSE(paths.animal_clear(trunk + vec3(-1.5f, 0, 0), 0.9f));

    // A trunk right ahead: sideways along it if that is meant at all, or around it.
    const vec3 before = trunk + vec3(-0.7f, 0, 0.75f);
    // The part of the push towards the trunk is lost, and what is left has full length again: {0,
    // 1} and not {0, 0.8}.
    EXPECT_EQ(paths.stick_direction(before, {0.6f, 0.8f}), (Point{0, 1}));
    EXPECT_EQ(paths.stick_direction(trunk + vec3(0, 0, 0.9f), {0.1f, 0.995f}), Point());
    EXPECT_NE(paths.way_from(trunk + vec3(0, 0, 0.9f), {0.1f, 0.995f}, 0.5f), Point());
}

// What bars the way is no larger than it looks.
TEST(Forest, things_are_as_solid_as_their_models) {
    for (const ForestThing& thing : ForestChunk::THINGS) {
        if (thing.solid.empty()) continue;
        const auto model = Models::get("plants/" + thing.id);
        ASSERT_TRUE(model) << thing.id;
        Bounds looks = model->bounds();
        // Two centimetres are allowed on each side.
        looks.low -= 0.02f, looks.high += 0.02f;
        // Clamping leaves a corner as it is just when it lies within the model's bounds on all
        // three axes.
        for (vec3 corner : thing.solid.corners())
            EXPECT_EQ(glm::clamp(corner, looks.low, looks.high), corner) << thing.id;
    }
}
