/*
 * Loads each plant model of the wood by name and holds it against a table of limits: how many
 * triangles it may have and how far it may reach sideways from its middle. Full trees get 1000
 * triangles and their low versions 80. The low things that block the way have a real limit on
 * their reach, the others one too wide to matter. A new plant needs a row here to be checked.
 */
#include <gtest/gtest.h>

#include "engine/models.h"

// What the wood is full of must be cheap to draw, and what blocks the way no wider than it looks.
TEST(PlantModels, all_that_grows_and_lies_in_the_wood_is_there_and_within_its_limits) {
    static constexpr float ANY = 100;
    struct Wanted {
        std::string name;
        std::size_t triangles;
        float reach;  // from its middle
    };
    for (const auto& [name, triangles, reach] : std::vector<Wanted>{{"oak_leaning", 1000, ANY},
                                                                    {"oak_spreading", 1000, ANY},
                                                                    {"silver_birch", 1000, ANY},
                                                                    {"spruce", 1000, ANY},
                                                                    {"oak_leaning_low", 80, ANY},
                                                                    {"oak_spreading_low", 80, ANY},
                                                                    {"silver_birch_low", 80, ANY},
                                                                    {"spruce_low", 80, ANY},
                                                                    {"woodland_grass", 4, ANY},
                                                                    {"fern_green", 40, ANY},
                                                                    {"fern_dry", 40, ANY},
                                                                    {"fallen_leaves", 4, ANY},
                                                                    {"moss_rock", 40, 0.75f},
                                                                    {"granite_bank", 120, 0.75f},
                                                                    {"hazel_shrub", 250, 0.75f},
                                                                    {"old_stump", 450, 0.75f},
                                                                    {"fallen_oak", 400, 1.4f}}) {
        const auto model = Models::get("plants/" + name);
        // A missing model ends the whole test, because the loop below reads its parts.
        ASSERT_TRUE(model) << name << " has no model: name it in art/models/models.tsv";
        std::size_t corners = 0;
        for (const Model::Part& part : model->parts) {
            // Corners are counted over all parts, three to a triangle, so a tree's leaves use up
            // the same allowance as its wood.
            corners += part.mesh.corners.size();
            // Reach is measured flat, without the height: a corner at x 0.6 and z 0.5 is 0.78 away
            // and too far for a limit of 0.75.
            for (const Vertex& vertex : part.mesh.vertices)
                EXPECT_LE(std::hypot(vertex.at.x, vertex.at.z), reach) << name;
        }
        // An empty mesh would keep within both limits, so it has to be ruled out separately.
        EXPECT_GT(corners, 0u) << name;
        EXPECT_LE(corners / 3, triangles) << name;
    }
}
