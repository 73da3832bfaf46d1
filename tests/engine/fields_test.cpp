#include <cstdlib>
#include <fstream>
#include <gtest/gtest.h>

#include "engine/app.h"
#include "engine/drop_down.h"
#include "engine/fields_page.h"
#include "engine/scroll_area.h"
#include "engine/text_field.h"

// To look at the page: KESTRAVIN_SHOTS=/tmp/ build/tests/test_engine --gtest_filter=FieldsPage.*
TEST(FieldsPage, Shown) {
    const char* folder = std::getenv("KESTRAVIN_SHOTS");
    for (auto [width, height] : {std::pair(480, 860), {1080, 2400}}) {
        Scene scene(App::units(width, height));
        build_fields_page(scene.root());
        auto shoot = [&](const std::string& what) {
            Pixels picture = App::take_picture(scene, width, height);
            ASSERT_EQ(picture.width, width);
            if (folder)
                std::ofstream(folder + ("fields-" + what + std::to_string(width) + ".png"))
                    << picture.to_png();
        };
        auto& name = *scene.root().find_below<TextField>("ShopName");
        name.take_focus();
        scene.text_input("月光小店");
        name.select(2, 4);
        scene.root().find_below<ScrollArea>("Goods")->set_offset({0, 57.4f});
        scene.root().find_below<ScrollArea>("Map")->set_offset({30, 200});
        shoot("");
        scene.root().find_below<DropDown>("Target")->press();
        shoot("menu-");
    }
}
