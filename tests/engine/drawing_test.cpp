#include <cstdlib>
#include <fstream>
#include <gtest/gtest.h>

#include "engine/app.h"
#include "engine/drawing_page.h"

// To look at the page: KESTRAVIN_SHOTS=/tmp/ build/tests/test_engine --gtest_filter=Drawing.*
TEST(Drawing, Page) {
    for (auto [width, height] : {std::pair(480, 860), {1080, 2400}}) {
        Pixels picture = App::take_picture(draw_page, width, height);
        ASSERT_EQ(picture.width, width);
        const char* folder = std::getenv("KESTRAVIN_SHOTS");
        if (folder) std::ofstream(folder + ("drawing-" + std::to_string(width) + ".png")) << picture.to_png();
    }
}
