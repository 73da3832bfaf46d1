#include "base/files.h"
#include "engine/label.h"
#include "engine/player.h"
#include "rules/menu/new_shop.h"
#include "screens/day/shop_main.h"
#include "screens/shop/shop_front.h"

struct LandlordVisit : Player {};

// Nobody would ever get to serve a customer, or to free the disk.
TEST_F(LandlordVisit, IsNotRepeatedWhileItCannotBeWrittenDown) {
    Files::set_data_folder(testing::TempDir() + "landlord_" + std::to_string(getpid()));
    SaveStore store(Files::data_folder() + "opening_1");
    ASSERT_EQ(NewShop::open(store, "merchant", Dict()), "");
    auto& game = root.add<ShopMain>(store);
    while (game.state.day < 7) ASSERT_EQ(game.cycle.finish_day(game.save_store), "");
    game.save_store.prefix = "/no/such/folder/shop";
    ASSERT_EQ(game.cycle.open_shop(), "");
    wait(0.1);
    const auto& toast = *root.find_below<Label>("ShopHint");
    EXPECT_EQ(toast.text(), "无法写入存档，进度尚未保存。");
    EXPECT_FALSE(game.front().popup.visible());
    wait(5);
    game.refresh();
    wait(0.1);
    EXPECT_FALSE(toast.visible());
    store.delete_shop();
}
