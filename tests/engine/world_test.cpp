/*
 * Checks the 3D world by taking pictures of it and comparing pixels, and checks cameras, poses and
 * model files by their numbers alone. The fixture puts a view of an empty world into a scene of
 * 480 by 860; a test adds figures or a crowd, changes them and calls look(). The world has to be
 * refreshed before a picture shows such changes, which look() does first. With the first camera
 * one unit at the origin is 100 pixels and the origin is at (240, 430), which explains the rows
 * and columns used throughout.
 */
#include <gtest/gtest.h>

#include "engine/app.h"
#include "engine/models.h"
#include "engine/world_view.h"

namespace {

// Leaves out alpha. The default of 0.02 allows for about 5 steps of 255.
bool near(Color a, Color b, float by = 0.02f) {
    return std::abs(a.r - b.r) < by && std::abs(a.g - b.g) < by && std::abs(a.b - b.b) < by;
}

// A flat square around the origin, unlit.
Model square(Color color, float size = 1, float z = 0) {
    Model model;
    Mesh mesh;
    // The size is half a side, so 1 makes a square two units wide, from column 140 to 340 and row
    // 330 to 530.
    for (vec2 corner : {vec2(-1, -1), vec2(1, -1), vec2(1, 1), vec2(-1, 1)})
        mesh.add({.at = {corner * size, z}, .normal = {0, 0, 1}, .picture = corner * size});
    mesh.quad(0, 1, 2, 3);
    model.parts.push_back({"Square", mesh, {.kind = Material::Kind::unlit, .color = color}});
    return model;
}

struct WorldTest : testing::Test {
    WorldTest() : scene({480, 860}), view(scene.root().add<WorldView>(std::make_shared<World>())) {
        view.fill();
    }
    Figure& add(Model model) { return view.world().add(Models::finished(std::move(model))); }
    Pixels look() {
        // Without this the picture would show the world as it was at the last refresh.
        view.world().refresh();
        return App::take_picture(
            [&](Canvas& canvas) {
                // Rows are 4 pixels high, black where y % 8 is below 4 and white elsewhere.
                for (int at = 0; at < 860 / 4; ++at)  // so that anything half clear is seen
                    canvas.rectangle({0, static_cast<float>(at) * 4, 480, 4},
                                     at % 2 ? Color::WHITE : Color::BLACK);
                scene.draw(canvas);
            },
            480, 860);
    }

    // Must stay declared before the view, whose initializer adds it to this scene.
    Scene scene;
    WorldView& view;
};

TEST_F(WorldTest, places_are_known_without_drawing) {
    const Point middle = view.project({}), aside = view.project({1, 0, 0}), up = view.project({0, 1, 0});
    EXPECT_LT(distance(middle, {240, 430}), 0.01f);
    EXPECT_NEAR(aside.x - middle.x, 100, 0.2f)
        << "twelve units before the camera one unit is 100 of the canvas";
    // Up in the world is up in the picture, where y grows downwards; hence the swapped order.
    EXPECT_NEAR(middle.y - up.y, 100, 0.2f);
    // Goes the other way, from a point of the canvas and a depth to a place, and has to come back
    // to the same point.
    const vec3 under = view.under({100, 700}, 9);
    EXPECT_NEAR(view.camera().depth(under), 9, 0.001f);
    EXPECT_LT(distance(view.project(under), {100, 700}), 0.01f);

    // With a width the view is flat: 7.2 units fill the 480, so a unit is 66.7 wide at any depth.
    // The camera turns about the x axis only, which leaves lengths along x as they are.
    view.camera() = {.at = {0, 3, 8}, .width = 7.2f};  // flat, and turned
    view.camera().look_at({0, 0, 0});
    EXPECT_NEAR(view.project({1, 0, 0}).x - view.project({}).x, 480 / 7.2f, 0.01f);
    const Camera::Ray ray = view.ray({33, 44});
    EXPECT_LT(distance(view.project(ray.at(5)), {33, 44}), 0.01f);
}

TEST_F(WorldTest, what_fades_hides_its_own_parts_and_has_no_rim) {
    Model cross = square(0xff0000);
    // The smaller green square is covered by the red one. It would shine through if each part
    // faded by itself instead of the figure as a whole.
    cross.parts.push_back(square(0x00ff00, 0.5f, -1).parts[0]);  // behind it
    Figure& figure = add(cross);
    figure.opacity = 0.5f;
    const Pixels picture = look();
    // 430 / 8 * 8 is 424, so this reads row 426, which is black, and the next reads row 430, which
    // is white.
    EXPECT_TRUE(near(picture.at(240, 430 / 8 * 8 + 2), Color(0.5f, 0, 0, 1))) << "over a black row";
    EXPECT_TRUE(near(picture.at(240, 430 / 8 * 8 + 6), Color(1, 0.5f, 0.5f, 1))) << "over a white row";
    for (int x = 0; x < 480; ++x) {  // at its edge it only grows fainter
        // Neither red nor black has any green, and both red and white are full of red, so any
        // other shade along these two rows must come from a rim.
        EXPECT_LE(picture.at(x, 426).g, 0.01f) << x;
        EXPECT_GE(picture.at(x, 430).r, 0.99f) << x;
    }
}

// Pixels at its edge are fainter, but neither darker nor lighter than the fish is anywhere.
TEST_F(WorldTest, a_fish_has_no_rim_on_any_ground) {
    for (auto [id, darkest, lightest] :
         {std::tuple{"silver_pomfret", 0.2f, 1.05f}, {"snakehead", 0.f, 0.85f}}) {
        Figure& fish = view.world().add(Models::get("fish/" + std::string(id)));
        view.world().light.around_strength = 0.8f;
        // One refresh is enough for both grounds, since only what is drawn behind the world
        // differs.
        view.world().refresh();
        const auto over = [&](Color ground) {
            return App::take_picture(
                [&](Canvas& canvas) {
                    canvas.rectangle({0, 0, 480, 860}, ground);
                    scene.draw(canvas);
                },
                480, 860);
        };
        const Pixels black = over(Color::BLACK), white = over(Color::WHITE);
        int edge = 0;
        for (int y = 300; y < 560; ++y)
            for (int x = 0; x < 480; ++x) {
                // A pixel shows c * s on black and c * s + 1 - s on white, for a color c that is s
                // solid. With 0.3 and 0.7 this gives s = 0.6 and c = 0.5.
                const float solid = 1 - (white.at(x, y).g - black.at(x, y).g),
                            color = black.at(x, y).g / solid;
                // Leaves out the inside of the fish, and pixels so faint that the division would
                // blow up rounding or divide by zero.
                if (solid < 0.25f || solid > 0.9f) continue;
                ++edge;
                EXPECT_GE(color, darkest) << id << ": " << x << ", " << y;
                EXPECT_LE(color, lightest) << id << ": " << x << ", " << y;
            }
        // Without this the test would pass if no edge were found at all.
        EXPECT_GT(edge, 100) << id;
        // The next fish must stand alone in the picture.
        view.world().remove(fish);
    }
}

TEST_F(WorldTest, what_grows_in_water_sways_from_its_root) {
    Model weed = square(0x00ff00);
    weed.parts[0].material.effect = "swaying";
    weed.parts[0].material.numbers = {0.5f, 0};
    // Gives the upper corners the full value and the lower ones none, which is what lets the tip
    // sway while the root holds.
    for (Vertex& vertex : weed.parts[0].mesh.vertices) vertex.finish[Vertex::own] = vertex.at.y > 0 ? 255 : 0;
    add(weed);
    struct {
        int row, least = 480, most = 0;  // where its left edge is
    } root{526}, tip{346};
    for (view.world().time = 0; view.world().time < 6; view.world().time += 0.4) {
        const Pixels picture = look();
        for (auto* height : {&root, &tip}) {
            int x = 0;
            while (x < 480 && !near(picture.at(x, height->row), 0x00ff00)) ++x;
            height->least = std::min(height->least, x), height->most = std::max(height->most, x);
        }
    }
    // The row lies slightly above the fixed edge, so a few pixels of movement are right.
    EXPECT_LT(root.most - root.least, 8);
    EXPECT_GT(tip.most - tip.least, 60);
}

TEST_F(WorldTest, water_cuts_off_what_is_below) {
    add(square(0xff0000)).cut_below = 0.5f;
    const Pixels picture = look();
    // The cut falls between rows 420 and 440, about halfway up the square. Taken as a height in
    // the world, 0.5 would be row 380.
    EXPECT_TRUE(near(picture.at(240, 420), 0xff0000));
    EXPECT_FALSE(near(picture.at(240, 440), 0xff0000));
}

TEST_F(WorldTest, an_old_picture_stays_until_somebody_asks_for_a_new_one) {
    Figure& figure = add(square(0xff0000));
    look();
    figure.visible = false;
    const auto red = [&](const Pixels& picture) { return near(picture.at(240, 430), 0xff0000); };
    // Takes the picture without a refresh, so the hidden figure is still there.
    EXPECT_TRUE(red(App::take_picture(scene, 480, 860)));
    EXPECT_FALSE(red(look()));
}

TEST_F(WorldTest, a_crowd_stands_where_it_was_put_and_gives_way_to_the_next) {
    Crowd& crowd = view.world().add_crowd(Models::finished(square(0x00ff00, 0.2f)), 3);
    const auto fill = [&](std::vector<float> places) {
        // Each fill gives the whole list anew and doesn't add to the last one. The bounds hold
        // every place used here, with the squares around them.
        std::vector<Crowd::Place> all;
        for (float x : places) all.emplace_back(placed({x, 0, 0}));
        crowd.fill(all, Bounds{{-3, -1, -1}, {3, 1, 1}});
    };
    const auto seen = [](const Pixels& picture, float x) {
        // A place at x = 2 is looked for in column 440, where its square reaches 20 pixels to
        // either side.
        return near(picture.at(240 + static_cast<int>(x * 100), 430), 0x00ff00);
    };
    fill({-1, 0, 1});
    Pixels picture = look();
    EXPECT_TRUE(seen(picture, -1) && seen(picture, 0) && seen(picture, 1));
    fill({2});
    picture = look();
    EXPECT_TRUE(seen(picture, 2));
    EXPECT_FALSE(seen(picture, 0));
}

// Two bones along x, the second of which carries the far half.
TEST(Pose, carries_skin_markers_and_clips) {
    Model model = square(0xffffff);
    // The place of a bone counts from its parent: the tip is 1 from the root at -1, so it turns
    // about the origin.
    model.bones = {{"Root", -1, {}, {-1, 0, 0}}, {"Tip", 0, {}, {1, 0, 0}}};
    model.markers = {{"End", 1, {1, 0, 0}}};
    for (Vertex& vertex : model.parts[0].mesh.vertices)
        vertex.bones[0] = vertex.at.x > 0, vertex.shares[0] = 255;
    const quat quarter = turn_about({0, 0, 1}, PI / 2);
    model.clips = {
        {"Nod", 1, false, {{{{}, {-1, 0, 0}}, {{}, {1, 0, 0}}}, {{{}, {-1, 0, 0}}, {quarter, {1, 0, 0}}}}}};

    // Everything below uses the model as read back, so the bytes must keep bones, markers, shares
    // and clips.
    const Model read = Model::from_bytes(model.to_bytes());
    Figure figure(std::make_shared<Model>(read));
    EXPECT_LT(glm::distance(figure.marker("End"), vec3(1, 0, 0)), 0.001f);
    figure.place = placed({0, 0, 5});
    figure.pose.show(read.clips.at(0), 9);  // it stays at its end
    // The tip's quarter turn takes (1, 0, 0) to (0, 1, 0), and the figure's place adds 5 to z.
    EXPECT_LT(glm::distance(figure.marker("End"), vec3(0, 1, 5)), 0.001f);
    // Vertex 1 is at (1, -1, 0) and turns to (1, 1, 0). A pose knows nothing of the figure's
    // place, so z stays 0.
    EXPECT_LT(glm::distance(figure.pose.carried(read.parts[0].mesh.vertices[1]), vec3(1, 1, 0)), 0.001f);
    figure.pose.turn(0, quarter);  // and carries the other along
    // The root's turn moves the tip to (-1, 1) and makes its turn a half one, so the marker is 1
    // further left.
    EXPECT_LT(glm::distance(figure.marker("End"), vec3(-2, 1, 5)), 0.001f);
}

TEST(Model, a_damaged_file_is_no_model) {
    const std::string whole = square(0xffffff).to_bytes();
    EXPECT_EQ(Model::from_bytes(whole).parts.size(), 1u);
    // Cuts the file off at every seventh length, down to nothing; no beginning may pass for a
    // whole model.
    for (std::size_t size = 0; size < whole.size(); size += 7)
        EXPECT_TRUE(Model::from_bytes(whole.substr(0, size)).parts.empty()) << size;
    Model wrong = square(0xffffff);
    // The square has vertices 0 to 3, so corner 4 points past them although the bytes are
    // complete.
    wrong.parts[0].mesh.corners[0] = 4;
    EXPECT_TRUE(Model::from_bytes(wrong.to_bytes()).parts.empty());
}

}  // namespace
