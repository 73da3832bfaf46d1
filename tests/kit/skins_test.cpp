#include "engine/drop_down.h"
#include "engine/picture_view.h"
#include "engine/player.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/material_quantity.h"

namespace {

using FacilityButtonStyle::Role;
struct Skins : Player {};

}  // namespace

TEST_F(Skins, FacilityButtonsAreDressedByWhatTheyDo) {
    auto& window = root.add<Column>();
    auto& close = window.add<Button>("×");
    auto& row = window.add<Row>();
    auto& feed = row.add<Button>("投喂");
    auto& cancel = row.add<Button>("取消");
    auto& kinds = row.add<DropDown>();
    kinds.add_choice(0, "鱼汤");
    auto& slot = row.add<Button>();
    auto& inside = slot.add<Button>("管理");
    FacilityButtonStyle::apply(close, Role::close);
    FacilityButtonStyle::apply(feed, Role::primary);
    FacilityButtonStyle::apply_tree(window);

    auto is_dressed = [](const Button& button) { return button.style.has_own(&ButtonLook::normal); };
    EXPECT_TRUE(is_dressed(cancel) && is_dressed(inside));
    EXPECT_FALSE(is_dressed(kinds) || is_dressed(slot));
    EXPECT_EQ(close.least_size(), (Size{44, 44}));
    EXPECT_EQ(close.style[&ButtonLook::font], Font{22});
    EXPECT_EQ(cancel.least_size().y, 50);

    FacilityButtonStyle::reset(cancel);
    EXPECT_FALSE(is_dressed(cancel));
    EXPECT_EQ(cancel.least_size().y, 50);
    auto& plain = window.add<Button>("离开");
    plain.style->font = Font{30};
    FacilityButtonStyle::reset(plain);
    EXPECT_EQ(plain.style[&ButtonLook::font], Font{30});
}

TEST_F(Skins, AmountsTellWhatIsMissing) {
    struct Case {
        Int available, required;
        const char* unit;
        const char* text;
        Color color;
        float font;
    };
    const Color ENOUGH = 0xcfe0bf, SHORT = 0xe8c390;
    const Case CASES[] = {{3, 5, "ml", "3/5ml", SHORT, 12},     {0, 5, "", "0/5", SHORT, 12},
                          {5, 5, "", "5/5", ENOUGH, 12},        {4, 0, "", "×4", ENOUGH, 12},
                          {120, 300, "", "120/300", SHORT, 12}, {100, 100, "g", "100/100g", ENOUGH, 11}};
    for (const Case& test : CASES) {
        auto& slot = root.add<Control>();
        slot.place({0, 0, 48, 48});
        slot.add<PictureView>(Picture(), "MaterialIcon");
        MaterialQuantity::decorate(slot, test.available, test.required, test.unit);
        auto* badge = slot.find<Label>("MaterialQuantity");
        EXPECT_EQ(badge->text(), test.text);
        EXPECT_EQ(badge->style[&LabelLook::color], test.color) << test.text;
        EXPECT_EQ(badge->style[&LabelLook::font], Font{test.font}) << test.text;
        EXPECT_EQ(badge->rect().bottom(), 48) << test.text;
    }
}
