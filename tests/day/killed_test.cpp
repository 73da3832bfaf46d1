// A phone may take the game away at any moment. It comes back as it was saved last: nothing is lost, and
// nothing is there twice.
#include <chrono>
#include <csignal>
#include <sys/wait.h>

#include "base/chance.h"
#include "base/text.h"
#include "first_day.h"
#include "rules/day/explore_action.h"
#include "rules/trade/counter_actions.h"
#include "rules/trips/merchant_plan.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_visit.h"

namespace {

using Clock = std::chrono::steady_clock;

// Adds what the deeds need: a customer to trade with, and a summary of a world that can be
// compared after a kill.
struct Killed : FirstDay {
    std::string act(const std::string& step, const Value& quote) {
        return explore_action(cycle, *store, step, quote);
    }
    void receive_customer() {
        ASSERT_EQ(cycle.open_shop(), "");
        // Four stacks of five make 20 ropes, so that a deed which takes one at a time can be
        // repeated often enough.
        for (Int stack = 0; stack < 4; ++stack)
            shop.state.add_item("rope", "shop", shop.state.first_space("rope", "shop"), 5);
        Edit customer = shop.trading.edit_customer();
        customer["contact"] = "laozhou";
        // The same customer buys and sells, so he serves for the sale and for the barter.
        customer["trade_role"] = "both";
        customer["budget"] = 10000;
        customer["demand"] = Dict{{"material", 100}};
        customer["offers"] =
            List{Dict{{"id", "ammo"}, {"kind", "ammo"}, {"quantity", 20}, {"price", 8}, {"state", Dict()}}};
    }
    // What must never come apart.
    static Dict holdings(const Value& world) {
        // Counts by kind and not by item, so four stacks of 5 ropes are simply 20, however they
        // are stacked or numbered.
        Dict goods;
        for (const auto& [uid, item] : world["items"].dict())
            goods.edit()[item["kind"]] += item["quantity"].whole();
        return Dict{{"day", world["day"]}, {"cash", world["cash"]}, {"goods", goods}};
    }
};

// Somebody saves again and again until he is killed, at most so long after his first save. Returns how often
// he was told that it is saved.
Int save_and_die(const std::function<std::string()>& save, Clock::duration longest) {
    // The child writes one byte for a save that it was told of. A pipe keeps these bytes even when
    // their writer is killed.
    int told[2];
    EXPECT_EQ(pipe(told), 0);
    const pid_t player = fork();
    // The child must not return into the test, or there would be two of them running. When its
    // save is refused it closes its end and waits to be killed.
    if (player == 0) {
        while (save().empty() && write(told[1], "!", 1) == 1) {
        }
        close(told[1]);
        while (true) pause();
    }
    // As long as the parent held this end open too, its last read would wait forever instead of
    // seeing the end.
    close(told[1]);
    char word = 0;
    // Waits for the first save, so the random delay starts after it. If even that is refused, the
    // read ends with 0.
    Int saves = read(told[0], &word, 1);
    // Static, so the delays go on from one call to the next instead of repeating the first one.
    static Random chance(7);
    const Int microseconds = std::chrono::duration_cast<std::chrono::microseconds>(longest).count();
    usleep(static_cast<useconds_t>(chance.whole(0, microseconds)));
    kill(player, SIGKILL);
    // The child is gone after this, so what is still in the pipe is complete and can be counted to
    // its end.
    waitpid(player, nullptr, 0);
    while (read(told[0], &word, 1) == 1) ++saves;
    close(told[0]);
    return saves;
}

// `prepare` runs once before the deed is repeated. `repeat` does and saves it one more time, and
// has to be refused at some point, since the rehearsal goes on until then.
struct Deed {
    const char* what;
    void (*prepare)(Killed& at);
    std::string (*repeat)(Killed& at);
};

const Deed DEEDS[] = {
    {"a sale", [](Killed& at) { at.receive_customer(); },
     [](Killed& at) {
         // Chosen anew for each sale, as the deed is repeated in the same shop.
         at.shop.trading.mode = "sell";
         at.shop.trading.basket = Dict{{at.first("rope"), 1}};
         return CounterActions::complete_trade(at.cycle, *at.store);
     }},
    {"barter", [](Killed& at) { at.receive_customer(); },
     [](Killed& at) {
         return CounterActions::exchange_trade(at.cycle, *at.store, at.shop.trading.customer_id(),
                                               Dict{{at.first("rope"), 1}}, Dict{{"ammo", 1}});
     }},
    {"a merchant's purchase",
     [](Killed& at) {
         const Int bag = at.first("bag");
         at.shop.state.cash = 1000;
         ASSERT_EQ(at.act("merchant_visit", MapMerchants::preview_visit(at.cycle, "hardware", bag, "walk")),
                   "");
     },
     [](Killed& at) {
         const Int bag = at.first("bag");
         // Planned again each time from the bag as it is now. When there is no room left, the
         // refusal ends the repeating.
         MerchantPlan plan(at.shop.state, bag, "walk", at.shop.state.inner_id(bag));
         const std::string refusal = plan.lay_somewhere("scrap");
         if (!refusal.empty()) return refusal;
         return at.act("merchant_buy", MapMerchants::preview(at.cycle, "hardware", plan));
     }},
    {"a night", [](Killed&) {}, [](Killed& at) { return at.cycle.finish_day(*at.store); }},
};

}  // namespace

TEST_F(Killed, while_it_saves) {
    Value world = cycle.snapshot().world();
    ASSERT_EQ(store->write(world), "");
    const auto began = Clock::now();
    ASSERT_EQ(store->write(world), "");
    // Twice the time of one save, so that the kill can fall at any point of a save.
    const auto two_saves = 2 * (Clock::now() - began);
    for (int killed = 0; killed < 100; ++killed) {
        SaveStore begun_again(store->prefix);
        const Int before = world["cash"].whole();
        const Int saves = save_and_die(
            [&] {
                // One coin more per save makes the cash a counter: from 100 and 3 words, the files
                // must hold 103 or 104.
                world.edit("cash") += 1;
                return begun_again.write(world);
            },
            two_saves);
        const Int found = loaded()["cash"].whole();
        ASSERT_GE(found, before + saves);
        ASSERT_LE(found, before + saves + 1);  // the last one was there before he was told
        // The child counted in its own copy of the world, so the parent has to take over what was
        // found.
        world.set("cash", found);
    }
}

TEST_F(Killed, while_something_changes_hands) {
    const SaveSnapshot morning = cycle.snapshot();
    for (const Deed& deed : DEEDS) {
        SCOPED_TRACE(deed.what);
        ASSERT_EQ(cycle.restore(morning), "");
        store.emplace(folder.path + "opening_test");
        deed.prepare(*this);
        const SaveSnapshot before = cycle.snapshot();
        // A rehearsal without a kill: `saved[0]` is what the shop holds after the first deed,
        // `saved[1]` after the second.
        std::vector<Dict> saved;
        const auto began = Clock::now();
        std::string end;
        while ((end = deed.repeat(*this)).empty()) saved.push_back(holdings(cycle.snapshot().world()));
        const auto all = Clock::now() - began;
        ASSERT_GE(saved.size(), 4u) << end;
        for (int killed = 0; killed < 10; ++killed) {
            // Each round starts from the same shop, so its deeds can be compared with the
            // rehearsal one by one.
            ASSERT_EQ(cycle.restore(before), "");
            store.emplace(folder.path + "opening_test");
            const auto saves =
                static_cast<std::size_t>(save_and_die([&] { return deed.repeat(*this); }, all));
            // Until the first save the files still hold the end of an earlier run, and `saves - 1`
            // below needs at least 1.
            ASSERT_GE(saves, 1u);
            const Dict found = holdings(loaded());
            // After 3 words the files must match `saved[2]`, or `saved[3]` when the fourth deed
            // was written but not yet told.
            const bool is_last = found == saved[saves - 1],
                       is_next = saves < saved.size() && found == saved[saves];  // before he was told
            EXPECT_TRUE(is_last || is_next) << saves << " " << to_text(found);
        }
    }
}
