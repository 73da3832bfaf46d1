/*
 * Checks that the list of goods in the plain shop stays quick and steady with hundreds of things
 * in stock. The fixture prepares a crowded shop with a customer in the rules alone, then opens the
 * page on its snapshot. The tests look at the buttons that exist and at where one of them lies
 * after a tap.
 */
#include "screens/plain/plain_shop.h"

#include "base/temporary_folder.h"
#include "engine/button.h"
#include "engine/player.h"
#include "rules/trade/trading.h"
#include "screens/kit/smooth_scroll.h"

namespace {

// With a floor full of scrap, and somebody who takes some of it.
struct FullPlainShop : Player {
    static inline const Cell SIZE{10, 48};

    FullPlainShop() {
        Shop made;
        made.state.start_new_game();
        made.state.inventories.edit("shop")["size"] = SIZE;
        // Rows 6 to 47 of ten cells each make 420 pieces of scrap, hence the more than 400 items
        // expected below.
        for (Int row = 6; row < SIZE.y; ++row)
            for (Int column = 0; column < SIZE.x; ++column)
                made.state.add_item("scrap", "shop", {column, row});
        made.trading.start_day(1);
        made.cycle.open_shop();
        made.trading.edit_customer()["demand"]["material"] = 5;
        shop = &root.add<PlainShop>(SaveStore(folder.path + "opening_1"), made.cycle.snapshot());
        shop->serve(true);
        wait(0.1);
    }
    // Runs before the members are destroyed, so the page is gone before its folder.
    ~FullPlainShop() override { shop->free(); }

    TemporaryFolder folder;
    PlainShop* shop;
};

}  // namespace

TEST_F(FullPlainShop, HasButtonsForGoodsInSightOnly) {
    const Control& goods = *root.find_below<Control>("Goods");
    EXPECT_GT(shop->state.items().size(), 400);
    // The list is as high as if all goods had buttons, though fewer than 40 exist.
    EXPECT_GT(goods.size().y, 15000);
    EXPECT_GT(goods.children().size(), 4u);
    EXPECT_LT(goods.children().size(), 40u);
}

// The list above grows by a line with the first unit; the second tap still meets the same goods.
TEST_F(FullPlainShop, KeepsWhatIsTappedUnderTheFinger) {
    const Int scrap = shop->state.first_of("scrap");
    auto* button = root.find_below<Button>("Goods_" + std::to_string(scrap));
    ASSERT_TRUE(button);
    root.find_below<SmoothScroll>("PlainColumn")->reveal(*button);
    const Point place = button->window_rect().center();
    tap(place);
    wait(0.1);
    EXPECT_EQ(shop->trading.basket[scrap], 1);
    // It must be the same button and not a new one in its place, at the same point of the window,
    // so scrolling has to make up for the added line.
    EXPECT_EQ(root.find_below<Button>("Goods_" + std::to_string(scrap)), button);
    EXPECT_EQ(button->window_rect().center(), place);
}
