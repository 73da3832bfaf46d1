// The whole screen of a shop whose floor is full, drawn up anew after every action: it has to be done within
// 2 ms.
#include <benchmark/benchmark.h>

#include "base/content.h"
#include "base/temporary_folder.h"
#include "engine/scene.h"
#include "rules/menu/new_shop.h"
#include "rules/trade/trading.h"
#include "screens/business/counter_parcels.h"
#include "screens/business/merchant_invoice.h"
#include "screens/business/weekly_merchant.h"
#include "screens/day/shop_main.h"
#include "screens/facilities/processing_workshop.h"
#include "screens/plain/plain_shop.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"
#include "stocked_shop.h"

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

// A workbench stands open, with all that its chosen club takes, in a shop of 5,000 things. It has to be built
// anew within 2 ms.
void workshop_refreshed(benchmark::State& run) {
    FullShop shop;
    GameState& state = shop.game->state;
    for (const Value& item : state.contents("shop")) state.remove_item_tree(item["uid"].whole());
    fill(state, 5000);
    const Value canister = state.item(state.first_of("water_5l"));
    state.erase_item(canister["uid"].whole());
    const Int bench = state.add_item("workbench", canister["inventory"], cell_of(canister));
    state.add_item("wood", state.inner_id(bench), {0, 0}, 2);
    ProcessingWorkshop::open(shop.game->front(), bench);
    auto* window = shop.game->front().canvas.find<ProcessingWorkshop>("ProcessingWorkshop_*");
    window->select_recipe("wood_club");
    for (auto _ : run) {
        window->refresh();
        shop.scene.frame(0);
    }
    run.counters["things"] = static_cast<double>(state.items().size());
    run.counters["ready"] = window->find_below<Button>("Produce")->enabled();
}
BENCHMARK(workshop_refreshed)->Unit(benchmark::kMicrosecond);

// The weekly buyer's invoice over a full store of 5,000 things, most of which lie on his list: one unit more
// or less has to be shown within 8 ms.
void buyers_invoice_changed(benchmark::State& run) {
    FullShop shop;
    Main& game = *shop.game;
    for (const Value& item : game.state.contents("shop")) game.state.remove_item_tree(item["uid"].whole());
    fill(game.state, 5000);
    game.state.day = 6;
    game.cycle.phase = "open";
    game.trading.customers = List();
    WeeklyMerchant& buyer = shop.game->front().merchant;
    buyer.show_merchant();
    for (int second = 0; second < 5; ++second) shop.scene.frame(1);  // he walks in
    for (const char* kind : {"scrap", "nails", "rope", "tape", "fuel", "wire", "cloth"})
        buyer.change_quantity(game.state.first_of(kind), WeeklyMerchant::Change::all);
    MerchantInvoice::show_batch(shop.game->front());
    shop.scene.frame(0);
    const Int changing = game.state.first_of("scrap");
    for (bool more = false; auto _ : run) {
        buyer.change_quantity(changing, more ? WeeklyMerchant::Change::plus : WeeklyMerchant::Change::minus);
        more = !more;
        shop.scene.frame(0);
    }
    run.counters["things"] = static_cast<double>(game.state.items().size());
    run.counters["stacks on his list"] = static_cast<double>(buyer.sale_basket().size());
}
BENCHMARK(buyers_invoice_changed)->Unit(benchmark::kMicrosecond);

// The plain shop among 5,000 things: a tap on one of the goods, with the save that follows, has to be
// answered within a frame, 16 ms.
void plain_shop_tapped(benchmark::State& run) {
    const TemporaryFolder folder;
    Scene scene{{480, 860}};
    Shop made;
    fill(made.state, 5000);
    made.trading.start_day(1);
    made.cycle.open_shop();
    made.trading.edit_customer()["demand"]["material"] = 5;
    auto& shop = scene.root().add<PlainShop>(SaveStore(folder.path + "plain"), made.cycle.snapshot());
    shop.serve(true);
    scene.frame(0);
    const std::string scrap = std::to_string(shop.state.first_of("scrap"));
    Int laid = 0;
    for (auto _ : run) {
        const bool is_there = shop.trading.basket.empty();
        shop.find_below<Button>((is_there ? "Goods_" : "Laid_") + scrap)->press();
        scene.frame(0);
        laid += is_there && !shop.trading.basket.empty();
    }
    run.counters["things"] = static_cast<double>(shop.state.items().size());
    run.counters["laid"] = static_cast<double>(laid);
}
BENCHMARK(plain_shop_tapped)->Unit(benchmark::kMicrosecond)->UseRealTime();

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
