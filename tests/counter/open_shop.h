// A shop on its first morning, as the player sees it, and the same one opened, with 老周 at the counter, who
// buys and sells.
#pragma once

#include <filesystem>

#include "base/temporary_folder.h"
#include "engine/player.h"
#include "rules/menu/new_shop.h"
#include "screens/day/shop_main.h"
#include "screens/shop/shop_front.h"
#include "story/arrangements.h"

struct ClosedShop : Player {
    ClosedShop() {
        SaveStore store(folder.path + "opening_1");
        EXPECT_EQ(NewShop::open(store, "merchant", Dict()), "");
        game = &root.add<ShopMain>(store);
        need_no_guidance(game->cycle);
    }
    ~ClosedShop() override { game->free(); }

    ShopFront& front() { return game->front(); }
    template <class Page>
    Page& page(const char* name) {  // that is open
        return *front().popup.find_below<Page>(name);
    }
    Trading& trading() { return game->trading; }

    // What lies in the way of the next files is as good as a full disk.
    void fill_disk(bool full) {
        for (int slot : {0, 1}) {
            const std::string in_the_way = game->save_store.slot_path(slot) + ".new";
            full ? std::filesystem::create_directory(in_the_way) : std::filesystem::remove(in_the_way);
        }
    }

    TemporaryFolder folder;
    ShopMain* game;
};

struct OpenShop : ClosedShop {
    OpenShop() { EXPECT_EQ(game->cycle.open_shop(), ""); }
};
