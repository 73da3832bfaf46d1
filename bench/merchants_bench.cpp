// Shopping with 5,000 things at home: a pack held over the bag is judged for every cell that it meets, and
// "全部" lays out as many as there are.
#include <benchmark/benchmark.h>

#include "base/temporary_folder.h"
#include "rules/day/day_cycle.h"
#include "rules/menu/new_shop.h"
#include "rules/trips/merchant_plan.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_visit.h"
#include "stocked_shop.h"

namespace {

// Times three steps of buying from the fisher: judging a pack over the bag, laying out much bait,
// and the quote before paying. Customer makes the stocked shop, the bag and the trip once per
// function, before the loop, and the plan drawn from him is what the loops work on. The program
// ends at the first refusal, so no time comes from a purchase that was turned down.
void check(const std::string& refusal) {
    if (refusal.empty()) return;
    fprintf(stderr, "%s\n", refusal.c_str());
    exit(1);
}

struct Customer {
    Customer() {
        fill(shop.state, 5000);
        bag = shop.state.add_item("bag", "shop", shop.state.first_space("bag", "shop"));
        shop.state.cash = 5000;
        check(bag > 0 ? "" : "no room for his bag");
        check(MapMerchants::travel(cycle, MapMerchants::preview_visit(cycle, "fisher", bag, "walk")));
    }
    MerchantPlan plan() const { return {shop.state, bag, "walk", shop.state.inner_id(bag)}; }

    Shop shop;
    // Refers into shop, so it has to stay declared after it.
    DayCycle& cycle = shop.cycle;
    Int bag = 0;
};

void a_pack_held_over_the_bag(benchmark::State& state) {
    Customer player;
    MerchantPlan plan = player.plan();
    check(plan.lay_somewhere("fishing_bait", 60));
    for (auto _ : state) {
        // A fresh copy each time: in one and the same plan the second knife would meet the first
        // at (3, 2). The copying is timed along with the rest.
        MerchantPlan after = plan;
        check(after.lay("boning_knife", {3, 2}));
        check(MapMerchants::bill(player.cycle, "fisher", after.cart()).error);
    }
}

void all_of_the_bait(benchmark::State& state) {
    Customer player;
    const MerchantPlan plan = player.plan();
    for (auto _ : state) {
        MerchantPlan after = plan;
        check(after.lay_somewhere("fishing_bait", 120));
    }
}

void the_quote_before_paying(benchmark::State& state) {
    Customer player;
    MerchantPlan plan = player.plan();
    check(plan.lay_somewhere("fishing_bait", 60));
    for (auto _ : state) check(MapMerchants::preview(player.cycle, "fisher", plan)["error"]);
}

BENCHMARK(a_pack_held_over_the_bag)->Unit(benchmark::kMicrosecond);
BENCHMARK(all_of_the_bait)->Unit(benchmark::kMicrosecond);
BENCHMARK(the_quote_before_paying)->Unit(benchmark::kMicrosecond);

}  // namespace
