// The list of the player's shops, read anew whenever it is shown: 20 of 500 things each within 50 ms, of
// which drawing needs its share.
#include <benchmark/benchmark.h>

#include "base/temporary_folder.h"
#include "rules/day/day_cycle.h"
#include "rules/menu/game_preferences.h"
#include "rules/menu/shop_archive.h"
#include "rules/trade/trading.h"
#include "stocked_shop.h"

static void archive_of_20_shops(benchmark::State& run) {
    constexpr Int SHOPS = 20, THINGS = 500;
    const TemporaryFolder folder;
    Shop shop;
    fill(shop.state, THINGS);
    shop.trading.start_day(1);
    const Value world = shop.cycle.snapshot().world();
    for (Int number = 0; number < SHOPS; ++number) {
        SaveStore store(folder.path + "opening_" + std::to_string(number));
        for (int saves = 0; saves < 2; ++saves) {
            if (!store.write(world).empty()) abort();
        }
    }
    const GamePreferences preferences;
    for (auto _ : run) {
        const auto entries = ShopArchive::entries(preferences);
        if (entries.size() != SHOPS || entries.back().data.is_nothing()) abort();
    }
}
BENCHMARK(archive_of_20_shops)->Unit(benchmark::kMillisecond);
