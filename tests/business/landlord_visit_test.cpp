#include "counter/open_shop.h"
#include "engine/label.h"

using LandlordVisit = ClosedShop;

// Nobody would ever get to serve a customer, or to free the disk.
TEST_F(LandlordVisit, IsNotRepeatedWhileItCannotBeWrittenDown) {
    while (game->state.day < 7) ASSERT_EQ(game->cycle.finish_day(game->save_store), "");
    game->save_store.prefix = "/no/such/folder/shop";
    ASSERT_EQ(game->cycle.open_shop(), "");
    wait(0.1);
    const auto& toast = *root.find_below<Label>("ShopHint");
    EXPECT_EQ(toast.text(), "本次操作未保存，结果未提交。\n无法写入存档，进度尚未保存。");
    EXPECT_FALSE(front().popup.visible());
    wait(5);
    game->refresh();
    wait(0.1);
    EXPECT_FALSE(toast.visible());
}
