// The list of the player's shops, read anew whenever it is shown: 20 of 500 things each within 50 ms.
#include <benchmark/benchmark.h>

#include "base/temporary_folder.h"
#include "engine/scene.h"
#include "rules/day/day_cycle.h"
#include "rules/trade/trading.h"
#include "screens/menu/opening_menu.h"
#include "screens/menu/shop_archive_pages.h"
#include "stocked_shop.h"

// Writes the world of one stocked shop into 20 stores, opening_0 to opening_19, then times opening
// the list over one menu together with the frame that follows. The stores are filled before the
// loop, so writing them isn't counted.
static void archive_of_20_shops(benchmark::State& run) {
    constexpr Int SHOPS = 20, THINGS = 500;
    const TemporaryFolder folder;
    Shop shop;
    fill(shop.state, THINGS);
    shop.trading.start_day(1);
    const Value world = shop.cycle.snapshot().world();
    for (Int number = 0; number < SHOPS; ++number) {
        SaveStore store(folder.path + "opening_" + std::to_string(number));
        for (int slot = 0; slot < 2; ++slot) store.write(world);
    }
    Scene scene{{480, 860}};
    auto& menu = scene.root().add<OpeningMenu>();
    for (auto _ : run) {
        ShopArchivePages::open(menu);
        scene.frame(0);
    }
    // Looked for after the loop: without a ContinueShop below the root, the run ends as an error.
    if (!scene.root().find_below("ContinueShop")) run.SkipWithError("unreadable");
}
BENCHMARK(archive_of_20_shops)->Unit(benchmark::kMillisecond);
