#include "engine/containers.h"
#include "engine/label.h"
#include "engine/player.h"
#include "screens/kit/mobile_readability.h"
#include "screens/shop/object_popup.h"

struct Readability : Player {};

TEST_F(Readability, SizesFollowHowSmallThePageIsShown) {
    auto& page = root.add<Column>(0.f);
    auto& note = page.add<Label>("货到了", Font{12});
    auto& sell = page.add<Button>("卖");
    auto& close = page.add<Button>();
    auto& stand = page.add<Button>();
    for (Button* button : {&sell, &close, &stand}) button->style->least = Size{20, 20};
    stand.style->least = Size{200, 60};
    auto heights = [&] {
        return std::vector<float>{sell.least_size().y, close.least_size().y, stand.least_size().y};
    };
    using Heights = std::vector<float>;
    float small_text = note.least_size().x;

    scene.resize({480, 860}, 0.5f);
    MobileReadability::apply(page);
    MobileReadability::touch_target(stand);
    EXPECT_EQ(heights(), (Heights{88, 20, 88})) << "a button without a caption has a size of its own";
    float text = note.least_size().x;
    EXPECT_NEAR(text, small_text * 28 / 12, 4);

    scene.resize({480, 860}, 2);
    MobileReadability::apply(page);
    EXPECT_NEAR(note.least_size().x, small_text * 14 / 12, 4);
    EXPECT_EQ(sell.least_size().y, 88) << "it doesn't shrink under the finger";
    MobileReadability::touch_controls(page);
    EXPECT_EQ(heights(), (Heights{44, 44, 60}));
}

TEST_F(Readability, PagesOfTheShopFollowTheWindow) {
    auto& popup = root.add<ObjectPopup>();
    for (const float scale : {0.5f, 1.f}) {
        scene.resize({480, 860}, scale);
        popup.open({.much_to_read = true}, "订购");
        auto& order = popup.custom().add<Button>("订");
        auto& price = popup.custom().add<Label>("30", Font{12});
        EXPECT_EQ(order.least_size().y, 44 / scale);
        const float large = price.least_size().y;
        scene.resize({480, 860}, 1.5f - scale);
        EXPECT_EQ(order.least_size().y, 44 / (1.5f - scale)) << "while it is open, too";
        EXPECT_EQ(price.least_size().y > large, scale == 1);
    }
}
