// The page of a rod in a shop of 5,000 things: it is built anew after every step on it, within 2 ms.
#include <benchmark/benchmark.h>

#include "base/temporary_folder.h"
#include "engine/scene.h"
#include "rules/menu/new_shop.h"
#include "screens/day/shop_main.h"
#include "screens/fishing/rod_equipment_view.h"
#include "stocked_shop.h"

namespace {

// Opens a fisher's new shop, replaces what lies on its floor with a large stock, adds a rod with
// bait and opens the page of that rod. Only the refresh of the page and the frame after it are
// timed.
void rod_page_refreshed(benchmark::State& run) {
    const TemporaryFolder folder;
    Scene scene{{480, 860}};
    SaveStore store(folder.path + "shop");
    NewShop::open(store, "fisher", Dict());
    auto& game = scene.root().add<ShopMain>(store);
    GameState& state = game.state;
    // Removed with all that they contain, so that the stock finds an empty floor.
    for (const Value& item : state.contents("shop")) state.remove_item_tree(item["uid"].whole());
    fill(state, 5000);
    const char* const ROD = "fishing_rod_riverwatch";
    while (state.first_space(ROD, "shop") == GameState::NO_CELL) state.erase_item(state.first_of("water_5l"));
    const Int rod = state.add_item(ROD, "shop", state.first_space(ROD, "shop"));
    state.add_item("fishing_bait", state.inner_id(rod), {0, 0}, 10);
    state.add_item("fishing_bait_redworm", "shop", state.first_space("fishing_bait", "shop"), 10);
    const std::string refusal = RodEquipmentView::open(game, rod);
    // Without a page there is nothing to time, and the answer of open becomes the error of the
    // run.
    auto* view = game.find_below<RodEquipmentView>("RodEquipmentView");
    if (!view) return run.SkipWithError(refusal.c_str());
    for (auto _ : run) {
        view->refresh();
        scene.frame(0);
    }
    // The real number, since canisters may have made way for the rod, and rod and bait were added.
    run.counters["things"] = static_cast<double>(state.items().size());
}
BENCHMARK(rod_page_refreshed)->Unit(benchmark::kMicrosecond);

}  // namespace
