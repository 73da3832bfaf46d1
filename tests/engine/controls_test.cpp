#include <cstdlib>
#include <fstream>
#include <gtest/gtest.h>

#include "engine/app.h"
#include "engine/button.h"
#include "engine/controls_page.h"

// To look at the page: KESTRAVIN_SHOTS=/tmp/ build/tests/test_engine --gtest_filter=Controls.Page
TEST(Controls, Page) {
    const char* folder = std::getenv("KESTRAVIN_SHOTS");
    for (auto [width, height] : {std::pair(480, 860), {1080, 2400}}) {
        Scene scene(App::units(width, height));
        build_controls_page(scene.root());
        scene.root().find_below<Button>("Focused")->take_focus();
        Pixels picture = App::take_picture(scene, width, height);
        ASSERT_EQ(picture.width, width);
        if (folder)
            std::ofstream(folder + ("controls-" + std::to_string(width) + ".png")) << picture.to_png();
    }
}
