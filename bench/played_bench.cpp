// An ordinary day with a phone's disk: goods are carried about, sold and bartered, a fish is landed, a
// merchant visited, and the shop left and opened again. While something moves, is dragged or scrolls, no
// frame of a shop with 500 things may cost the main thread more than 4 ms. Only who leaves waits for the
// disk.
#include <benchmark/benchmark.h>
#include <sstream>

#include "base/text.h"
#include "story/game_on_stage.h"

namespace {

// Plays a script through the whole game and reports its slowest frames. crowd writes the lines
// that fill the shop, and DAY follows them; Story plays both on one stage and tells for each frame
// its script line, its work and its wait. By that line the frames are sorted into motion and taps.
// The disk is slow from before the first drag, except around the change to day 2. DAY names things
// such as Grid_container_16, so it fits only what crowd lays out.
constexpr const char* DAY = R"(set phase "open"
set customers.0.contact "laozhou"
set customers.0.social {"greeted": true, "speech": [], "speech_index": 0}
set customers.0 {"demand": {"food": 9, "material": 9, "household": 4}, "budget": 300, "request": {}}
set customers.0.offers [{"id": "battery", "kind": "battery", "quantity": 9, "price": 8, "state": {}}]
disk slow
# Things are carried about.
drag StoreInventory[9,0] StoreInventory[9,2]
drag StoreInventory[0,2] StoreInventory[0,0]
swipe StoreInventory[4,5] 0 -300 0.2
wait 1
swipe 240,600 0 400 0.2
wait 1
tap StoreInventory[7,2]
wait 0.5
swipe Grid_container_16[3,4] 0 -200 0.2
wait 1
drag Grid_container_16[3,6] StoreInventory[9,2]
wait 0.5
tap CloseWindow
# He sells.
drag StoreInventory[1,2] 240,285
drag StoreInventory[2,2] 340,285
tap CounterNegotiate
tap QuickSaleAtInvoicePrice
wait 2
tap CustomerDialogue
wait 1
# He barters.
drag StoreInventory[9,1] 240,285
tap TradeCounter
tap "以物换物"
wait 0.5
tap ExchangePlus_17
wait 0.2
tap ExchangePlus_17
wait 0.2
tap ExchangeTake
tap ExchangePlus_battery
wait 0.2
tap ExchangePlus_battery
wait 0.2
tap ConfirmExchange
wait 2
# To the lake, and the first fish.
tap CustomerDialogue
wait 1
disk free
set day 2
wait 2
disk slow
tap ShutterExplore
tap "不装配"
tap MapLocate
tap "湖湾渔站"
wait 0.5
tap Travel_fishing_station
wait 0.5
tap StationPrepareLoadout
tap LocationRod
tap RodManagerEquip_14
back
tap ConfirmLocationLoadout
wait 0.5
tap Travel_fishing_station
until DepartFishingStation
tap DepartFishingStation
until StationStartFishing 20
wait 1
tap StationStartFishing
wait 5
bite crucian 1500
press FishingReel
wait 0.6
lift
reel
wait 5
tap "背包"
wait 0.5
tap "一键收进背包"
wait 0.5
tap "离开钓鱼"
wait 0.5
# Home, and out.
tap RouteReturn
wait 0.5
tap "回家"
tap "是"
until Telephone 20
wait 1
# All is put away, a merchant is visited, and the shop is left and opened again.
tap OrganizeShop
tap "自动收纳"
wait 1
tap ShutterExplore
tap "不装配"
tap MapLocate
tap "五金材料站"
wait 0.5
tap Travel_merchant_hardware
tap DepartMerchant
until MerchantShelf 20
tap MerchantShelf[4,0]
tap More
tap "放入下方"
tap BuyFromMerchant
wait 0.5
tap ResetPurchase
wait 0.5
tap LeaveMerchant
wait 0.5
tap CloseExplorationMap
wait 0.5
tap GoHomeFromMerchant
until Telephone 20
wait 1
tap ShopSettings
tap ReturnMainMenu
until ContinueShop
wait 1
tap ContinueShop
until Telephone
wait 1
)";

// So many things, most of them in boxes.
std::string crowd(Int things) {
    // Rests on uids being given in sequence from 16: a crate takes uid, its stacks the 48 after
    // it, and the next crate follows 49 further on. With another first uid, container_%d would not
    // name the crate just added. [6,8] has just the 48 cells for the stacks.
    constexpr Int FIRST_UID = 16, STACKS = 48, UNITS = 5;
    std::string lines = "shop fisher\nset inventories.shop.size [10,48]\n";
    for (Int uid = FIRST_UID; uid < things; uid += STACKS + 1)
        lines +=
            format_text("add crate\nset inventories.container_%d.size [6,8]\nadd scrap %d container_%d\n",
                        uid, std::min(STACKS, things - uid) * UNITS, uid);
    // For 500 things there are ten crates, from 16 to 457. The last gets min(48, 43) = 43 stacks,
    // 215 pieces of scrap, which brings the highest uid to 500.
    return lines;
}

bool is_moving(const std::string& line) {
    // A line of one word, such as reel, has no space: find gives npos, and substr then takes the
    // whole line.
    return is_one_of(line.substr(0, line.find(' ')), {"drag", "swipe", "wait", "until", "reel"});
}

void ordinary_day(benchmark::State& run) {
    const std::string script = crowd(run.range(0)) + DAY;
    std::vector<std::string> lines{""};
    std::istringstream rest(script);
    for (std::string line; std::getline(rest, line);) lines.push_back(line);
    double moving = 0, tapped = 0, waiting = 0;
    for (auto _ : run) {
        GameOnStage stage;
        Story story(stage, {.shots = "", .is_measured = true});
        if (const std::string wrong = story.play(script); !wrong.empty())
            return run.SkipWithError(wrong.substr(0, 200).c_str());
        for (const FrameTimes::Frame& frame : story.times().longest(INT64_MAX)) {
            double& longest = is_moving(lines[static_cast<std::size_t>(frame.line)]) ? moving : tapped;
            longest = std::max(longest, 1000 * frame.work);
            waiting += 1000 * frame.waiting;
        }
    }
    // The first two are the longest single frames; the third is a sum over all frames, and would
    // grow with every further pass.
    run.counters["longest_frame_in_motion_ms"] = moving;
    run.counters["longest_tap_ms"] = tapped;
    run.counters["waited_for_disk_ms"] = waiting;
}
BENCHMARK(ordinary_day)->Arg(500)->Arg(4900)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
