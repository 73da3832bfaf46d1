// The whole screen of a shop whose floor is full, drawn up anew after every action: it has to be done within
// 2 ms.
#include <benchmark/benchmark.h>

#include "base/content.h"
#include "base/temporary_folder.h"
#include "engine/scene.h"
#include "rules/menu/new_shop.h"
#include "rules/trade/trading.h"
#include "screens/business/counter_parcels.h"
#include "screens/day/shop_main.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

namespace {

struct FullShop {
    static inline const Cell SIZE{10, 48};
    const TemporaryFolder folder;
    Scene scene{{480, 860}};
    ShopMain* game;

    FullShop() {
        SaveStore store(folder.path + "shop");
        NewShop::open(store, "merchant", Dict());
        game = &scene.root().add<ShopMain>(store);
        GameState& state = game->state;
        state.inventories.edit("shop")["size"] = SIZE;
        for (Int at = 0; at < SIZE.x * SIZE.y; ++at)
            state.add_item("scrap", "shop", {at % SIZE.x, at / SIZE.x}, at % 5 + 1);
        game->front().windows.open_container_window("container_1");
        scene.frame(0);
    }
    void refresh() {
        game->front().refresh();
        scene.frame(0);  // with all that it puts off, and the layout
    }
};

void full_shop_refreshed(benchmark::State& run) {
    FullShop shop;
    const Int changing = shop.game->state.first_of("scrap");
    for (Int time = 0; auto _ : run) {
        shop.game->state.edit_item(changing)["quantity"] = ++time % 5 + 1;
        shop.refresh();
    }
    run.counters["things"] = static_cast<double>(shop.game->state.contents("shop").size());
}
BENCHMARK(full_shop_refreshed)->Unit(benchmark::kMicrosecond);

// While goods lie on the counter, the floor shows less of them.
void full_shop_refreshed_during_a_sale(benchmark::State& run) {
    FullShop shop;
    shop.game->trading.mode = "sell";
    shop.game->trading.basket.set(shop.game->state.first_of("scrap"), 1);
    for (auto _ : run) shop.refresh();
}
BENCHMARK(full_shop_refreshed_during_a_sale)->Unit(benchmark::kMicrosecond);

// Something that came by mail, carried over the floor: what each cell says to it. Like everything that is
// carried it has to be judged within 0.02 ms.
void parcel_judged(benchmark::State& run) {
    FullShop shop;
    const Dict parcel{{"id", 1}, {"kind", "scrap"}, {"ordered_day", 1}, {"status", "delivered"}};
    shop.game->state.inventories.edit("shop")["phone_orders"] = Dict{{"orders", List{parcel}}};
    const Dict payload{{"type", "phone_delivery"}, {"phone_order", 1}, {"kind", "scrap"}};
    const CounterParcels& counter = shop.game->front().parcels;
    for (Int at = 0; auto _ : run) {
        at = (at + 1) % (FullShop::SIZE.x * FullShop::SIZE.y);
        const Cell cell(at % FullShop::SIZE.x, at / FullShop::SIZE.x);
        benchmark::DoNotOptimize(counter.drop_plan(payload, "shop", cell));
    }
}
BENCHMARK(parcel_judged)->Unit(benchmark::kMicrosecond);

}  // namespace
