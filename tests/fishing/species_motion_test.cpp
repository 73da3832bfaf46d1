/*
 * Binds fish models to the movement of their species and checks the poses that come out, on the
 * hook, hanging and swimming round the tank. The SpeciesMotion calls pose the figure through its
 * binding and also return a sample of numbers, so the tests compare the skin before and after a
 * call as well as reading the sample. SpeciesHomeMotion supplies the round itself and is tested on
 * its own curve and configuration.
 */
#include "screens/fishing/species_motion.h"

#include <gtest/gtest.h>

#include "engine/models.h"
#include "rules/fishing/fish_stats.h"

namespace {

// A fish and what ties it to its species.
struct Fish {
    // Members are made in the order they are declared, and bind() needs a finished figure, so
    // figure has to stand before binding.
    explicit Fish(const std::string& id, Int grams = 0)
        : figure(SpeciesMotion::model(id, grams)), binding(SpeciesMotion::bind(figure, id, grams)) {}
    Figure figure;
    SpeciesBinding binding;
};

// Its whole skin as it stands, so that nothing of a pose is overlooked.
std::vector<vec3> skin(const Figure& figure) {
    std::vector<vec3> points;
    for (const Model::Part& part : figure.model().parts)
        for (const Vertex& vertex : part.mesh.vertices)
            points.push_back(figure.place * figure.pose.carried(vertex));
    return points;
}

float farthest(const std::vector<vec3>& a, const std::vector<vec3>& b) {
    float most = 0;
    // Points are compared by their index, so both lists must come from the same model.
    for (std::size_t at = 0; at < a.size(); ++at) most = std::max(most, glm::distance(a[at], b[at]));
    return most;
}

TEST(SpeciesMotion, every_fish_has_a_model_that_fits_its_species) {
    // The young cobia is added by hand, because the catalogue loop passes a weight of 0 and that
    // picks the grown model. The border is 10000 g: 9999 is still young.
    std::vector<std::pair<std::string, Int>> all{{"cobia", 9999}};
    for (const FishSpecies& species : FishStats::catalog()) all.emplace_back(species.id, 0);
    for (const auto& [id, grams] : all) {
        ASSERT_TRUE(SpeciesMotion::model(id, grams))
            << id << " has no model: draw it, and name it in art/models/models.tsv";
        const Fish fish(id, grams);
        ASSERT_TRUE(fish.binding.exists()) << id;
        const Model& model = fish.figure.model();
        EXPECT_LT(glm::distance(model.marker("Mouth")->at, fish.binding.spec.mouth), 0.001f) << id;
        EXPECT_NEAR(model.bounds().size().x, fish.binding.spec.span, 0.06) << id;
        std::size_t corners = 0;
        for (const Model::Part& part : model.parts) corners += part.mesh.corners.size();
        // Three corners make a triangle, so the limit is 1800 triangles over all parts of a fish.
        EXPECT_LE(corners / 3, 1800u) << id;
    }
    EXPECT_EQ(SpeciesMotion::model_key("cobia", 9999), "fish/cobia_young");
    EXPECT_EQ(SpeciesMotion::model_key("cobia", 10000), "fish/cobia");
    EXPECT_EQ(SpeciesMotion::model_key("cobia"), "fish/cobia");
}

TEST(SpeciesMotion, a_landing_fish_beats_while_its_mouth_stays_on_the_hook) {
    for (const char* id : {"carp", "japanese_eel", "bighead_croaker"}) {
        const Fish fish(id);
        // The rest pose has to be taken before the first apply_landing(), which changes the figure
        // although fish is const.
        const auto at_rest = skin(fish.figure);
        float most = 0;
        for (double time = 0; time < 5; time += 0.07) {
            const PoseSample pose = SpeciesMotion::apply_landing(fish.binding, time);
            EXPECT_LT(glm::distance(pose.mouth, fish.binding.spec.mouth), 1e-5f) << id << ", " << time;
            for (double angle : pose.angles) EXPECT_LE(std::abs(angle), 0.54);
            most = std::max(most, farthest(skin(fish.figure), at_rest));
        }
        // Without this a fish that did not move at all would pass, since its mouth would stay in
        // place too.
        EXPECT_GT(most, 0.25f) << id;
    }
}

TEST(SpeciesMotion, it_settles_out_of_the_water) {
    const Fish fish("carp");
    // One rhythm is the recovery of the species plus 0.36 s, so the times below are set in parts
    // of it and do not depend on the carp's own figures.
    const double rhythm = fish.binding.spec.recovery + 0.36;
    const auto gain = [&](auto apply, double time) { return apply(fish.binding, time, 1).gain; };
    EXPECT_NEAR(gain(SpeciesMotion::apply_landing, rhythm / 4), 1.94, 0.001);  // at the height of a packet
    // 4.25 rhythms is the same quarter as above, four rounds later. The gain has sunk from 1.94 to
    // 0.28 of that, 0.5432, which is also where a hanging fish has its peak.
    EXPECT_NEAR(gain(SpeciesMotion::apply_landing, rhythm * 4.25), 0.5432, 0.001);
    EXPECT_NEAR(gain(SpeciesMotion::apply_hanging, rhythm / 4), 0.5432, 0.001);
    EXPECT_NEAR(gain(SpeciesMotion::apply_hanging, rhythm * 0.75), 0.0672, 0.001);
}

TEST(SpeciesMotion, the_round_through_the_tank_closes) {
    for (const char* id : {"carp", "pike_conger", "spotted_scat", "javelin_goby", "cobia"}) {
        const Fish fish(id);
        for (double time : {0.0, 3.3, 11.99}) {
            const HomeSample before = SpeciesMotion::sample_home(fish.binding, time);
            const auto first = skin(fish.figure);
            // This call is made for the pose it leaves behind. One full DURATION later the skin
            // has to lie where it was, or the fish would jump whenever the round starts again.
            SpeciesMotion::sample_home(fish.binding, time + SpeciesHomeMotion::DURATION);
            EXPECT_LT(farthest(first, skin(fish.figure)), 1e-4f) << id << " at " << time;
            EXPECT_LT(before.head_anchor_error, 1e-5) << id;
            EXPECT_LE(std::abs(before.frame.bank), 0.055);
            EXPECT_LT(std::abs(before.frame.pitch), 0.13);
            for (double angle : before.pose_angles) EXPECT_LE(std::abs(angle), 0.48);
            SpeciesMotion::sample_home(fish.binding, time + 0.02);
            // A fiftieth of a second may move no point of the skin by 0.05 or more.
            EXPECT_LT(farthest(first, skin(fish.figure)), 0.05f) << id << " jerks at " << time;
        }
    }
}

// Whatever the way along the curve, the place is the one that integrating would find.
TEST(SpeciesMotion, the_curve_is_gone_evenly) {
    const RouteCurve curve =
        SpeciesHomeMotion::build_curve(SpeciesHomeMotion::profile(SpeciesMotion::profile("bream")));
    const auto at = [&](double way) { return SpeciesHomeMotion::curve_at(curve, way).position; };
    EXPECT_LT(glm::distance(at(0), SpeciesHomeMotion::geometry(curve.config, 0).position), 1e-9);
    EXPECT_LT(glm::distance(at(curve.length * 3), at(0)), 1e-9);
    // Starting at -1 also tries ways before the beginning, which have to wrap round just as three
    // full lengths do. A step of 0.001 along the curve must move the fish by 0.001 wherever it is,
    // or it would speed up and slow down in the bends.
    for (double way = -1; way < curve.length; way += 0.013)
        EXPECT_NEAR(glm::distance(at(way), at(way + 0.001)), 0.001, 1e-7) << way;
}

TEST(SpeciesMotion, its_round_follows_from_how_it_swims) {
    const SpeciesMotionProfile plain{
        .id = "invented", .front = 0.5, .turn = 0.4, .glide = 0.6, .weight_kg = 2};
    const auto config = [&](const char* style, double kilos) {
        SpeciesMotionProfile fish = plain;
        fish.style = style, fish.weight_kg = kilos;
        return SpeciesHomeMotion::profile(fish);
    };
    // The width follows from turn, 0.93 + 0.018 = 0.948, and the depth from front and glide, 0.63
    // + 0.0175 + 0.0072 = 0.6547.
    EXPECT_NEAR(config("", 2).width, 0.93 + 0.045 * 0.4, 1e-9);
    EXPECT_NEAR(config("", 2).depth, 0.63 + 0.035 * 0.5 + 0.012 * 0.6, 1e-9);
    EXPECT_NEAR(config("灵巧", 2).width, 0.91 + 0.035 * 0.4, 1e-9);
    EXPECT_EQ(config("贴底", 2).floor_y, -0.25);
    EXPECT_EQ(config("贴底", 7).floor_y, 0) << "large ones need the room, whatever their style";
    EXPECT_EQ(config("灵巧", 7).width, 0.99);
    // Weight overrides the width and the floor but not this: the winding style keeps its three
    // cycles even at 7 kg.
    EXPECT_EQ(config("蛇行", 7).vertical_cycles, 3);
}

TEST(SpeciesMotion, what_has_no_bones_for_it_stays_as_it_is) {
    // A model without bones gives a binding that does not exist. The calls below have to take it
    // and answer with zeros, so that callers can go on without asking first.
    Figure stone(Models::finished(Model()));
    const SpeciesBinding none = SpeciesMotion::bind(stone, "carp");
    EXPECT_FALSE(none.exists());
    EXPECT_EQ(SpeciesMotion::mouth(none), vec3());
    EXPECT_EQ(SpeciesMotion::apply_landing(none, 1).gain, 0);
    EXPECT_EQ(SpeciesMotion::sample_home(none, 1).speed, 0);
    EXPECT_FALSE(SpeciesMotion::model("unheard_of"));
    EXPECT_FALSE(SpeciesMotion::profile("unheard_of").exists());
}

}  // namespace
