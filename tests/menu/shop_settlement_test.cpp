/*
 * Checks how a shop's gain becomes points and how the ledger keeps points and closed shops
 * together. A quote values a world against its opening capital and the ledger; settling accepts
 * that quote only while both are unchanged, then records the receipt. The ledger lies in two
 * files, which are judged singly and against each other. Later tests damage files, refuse writes
 * and kill the process, and expect either the old state or the finished settlement.
 */
#include "rules/menu/shop_settlement.h"

#include <csignal>
#include <filesystem>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "base/files.h"
#include "base/outside.h"
#include "base/temporary_folder.h"
#include "base/text.h"
#include "rules/business/weekly_business.h"
#include "rules/day/day_cycle.h"
#include "rules/day/start_up.h"
#include "rules/industry/industrial_park.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/saved_shops.h"

namespace {

// A farmer's shop as it lies on the disk, and the ledger of its folder.
struct Settling : testing::Test {
    Settling() {
        SaveStore store(prefix);
        EXPECT_EQ(NewShop::open(store, "farmer", Dict()), "");
        snapshot = store.candidates().at(0).snapshot->world();
    }

    // The same shop, richer by so much.
    Value richer(Int money) const {
        // Works on a copy, so the fixture's snapshot stays as the shop was opened.
        Value world = snapshot;
        world.edit("cash").add(money);
        return world;
    }
    // Quotes and settles in one go, so the quote is up to date. The world is passed in, and tests
    // also use names that have no files in the folder.
    SettlementQuote settle(const std::string& name, const Value& world) {
        return settlement.settle(folder + name, world, settlement.quote(folder + name, world));
    }
    // Ledgers as they were written one after the other, in both files.
    void write_ledgers(const std::vector<Value>& records) const {
        SaveStore store(folder + "shop_settlements");
        // Without this, ledgers from an earlier round would take part in the comparison of the two
        // files.
        for (int slot : {0, 1}) Files::remove(store.slot_path(slot));
        for (const Value& record : records) EXPECT_EQ(store.write(record), "");
    }
    // The digest has the full 64 characters, since a ledger with a shorter one is refused.
    static Dict receipt(Int earned) {
        return Dict{{"earned", earned}, {"digest", std::string(64, 'a')}, {"net", 0}, {"time", 0}};
    }
    static Dict ledger(Int bonus, const Dict& closed) {
        return Dict{{"version", 1}, {"bonus", bonus}, {"closed", closed}};
    }
    static Dict ledger_of(Int points) {  // that many, by shops of 5 at most
        Dict closed;
        // For 28 this makes receipts of 5, 5, 5, 5, 5 and 3, named after what was left: old28,
        // old23 and so on. The receipts must add up to the bonus, and none may exceed 5, or the
        // ledger counts as invalid.
        for (Int left = points; left > 0; left -= 5)
            closed.set("opening_old" + std::to_string(left), receipt(std::min<Int>(left, 5)));
        return ledger(points, closed);
    }

    TemporaryFolder temporary;
    // The prefix and the settlement's store are built from this reference, so it has to be
    // declared before them and after the folder itself.
    const std::string& folder = temporary.path;
    std::string prefix = folder + "opening_1_2";
    Value snapshot;
    SavedShops shops;
    ShopSettlement settlement{std::make_unique<SaveStore>(folder + "shop_settlements")};
};

// Breaks both of its files before it gives up, which it may not be able to remove.
struct BreakingStore : SaveStore {
    using SaveStore::SaveStore;
    std::string write(const SaveSnapshot&) override {
        for (int slot : {0, 1}) Files::write(slot_path(slot), "broken");
        return "硬盘坏了。";
    }
    bool remove_shop_file(const std::string& path) override {
        // When stuck, refuses to remove a file, so that undoing a failed write fails as well.
        return !stuck && SaveStore::remove_shop_file(path);
    }
    bool stuck = false;
};

}  // namespace

TEST_F(Settling, turns_what_was_gained_into_points) {
    const SettlementQuote fresh = settlement.quote(prefix, snapshot);
    EXPECT_EQ(fresh.error, "");
    EXPECT_EQ(fresh.cash, 1100);
    EXPECT_GT(fresh.items, 100);
    EXPECT_EQ(fresh.capital, fresh.cash + fresh.items);
    EXPECT_FALSE(fresh.legacy);

    // Pairs of gain and points, on both sides of the steps at 3000, 8000, 20000, 50000 and 100000.
    // A loss counts as a net of 0, and 5 is the most one shop can bring.
    const std::pair<Int, Int> WORTH[] = {{-500, 0},  {0, 0},      {2999, 0},  {3000, 1},
                                         {7999, 1},  {8000, 2},   {20000, 3}, {50000, 4},
                                         {99999, 4}, {100000, 5}, {900000, 5}};
    for (const auto& [gain, points] : WORTH) {
        const SettlementQuote quote = settlement.quote(prefix, richer(gain));
        EXPECT_EQ(quote.net, std::max<Int>(0, gain));
        EXPECT_EQ(quote.earned, points) << gain;
        EXPECT_EQ(quote.after, points) << gain;
    }

    // No more than 30 are ever held, and whoever has them can still close a shop.
    for (const auto& [held, earned] : {std::pair<Int, Int>{28, 2}, {30, 0}}) {
        write_ledgers({ledger_of(held)});
        const SettlementQuote quote = settlement.quote(prefix, richer(20000));
        EXPECT_EQ(quote.tier, 3);
        EXPECT_EQ(quote.earned, earned);
        EXPECT_EQ(quote.after, 30);
    }
}

TEST_F(Settling, closes_a_shop_for_good) {
    // Sets the clock between two seconds; the receipt below keeps the whole second.
    Outside::drive(1, 1'800'000'123.5);
    const SettlementQuote quote = settle("opening_1_2", richer(3000));
    Outside::stop_driving();
    EXPECT_EQ(quote.error, "");
    EXPECT_EQ(quote.after, 1);

    // A new object, so this is what was written to disk and not what the first one remembers.
    const SettlementLedger ledger = ShopSettlement().load_ledger();
    EXPECT_EQ(ledger.bonus, 1);
    EXPECT_EQ(
        ledger.closed,
        (Dict{{"opening_1_2",
               Dict{{"earned", 1}, {"digest", quote.digest}, {"net", 3000}, {"time", 1'800'000'123}}}}));
    EXPECT_FALSE(ledger.available(prefix));
    EXPECT_TRUE(ledger.available(folder + "kestravin_save"));
    EXPECT_TRUE(SaveStore(prefix).exists()) << "its files stay";
    EXPECT_EQ(settle("opening_1_2", richer(3000)).error, "这家店铺已经结算过了。");

    // A gain of 8000 brings 2 points on top of the 1 already held.
    EXPECT_EQ(settle("kestravin_save", richer(8000)).after, 3);
    EXPECT_EQ(settle("shop_settlements", snapshot).error, "这份档案不属于店铺存档。");
    EXPECT_EQ(settle("opening_3", Dict{{"day", 3}}).error, "店铺档案无法估值，原文件已保留。");
    EXPECT_EQ(settlement.bonus(), 3);
    EXPECT_FALSE(SaveStore().exists());
    // This prefix has no files, but its shop is closed in the ledger, so a new shop must not take
    // the name.
    EXPECT_NE(NewShop::unused_prefix("kestravin_save"), SaveStore().prefix);
    EXPECT_EQ(NewShop::unused_prefix("opening_4"), folder + "opening_4");

    // The folder moves, with all that lies in it.
    const std::string moved = folder + "moved/";
    // Closed shops are found by their bare names, so the ledger still holds when the folder in
    // front of them is another.
    Files::set_data_folder(moved);
    for (const char* slot : {".0.sav", ".1.sav"})
        std::filesystem::rename(folder + "shop_settlements" + slot, moved + "shop_settlements" + slot);
    const SettlementLedger same = ShopSettlement().load_ledger();
    EXPECT_EQ(same.bonus, 3);
    EXPECT_FALSE(same.available(moved + "opening_1_2"));
}

TEST_F(Settling, packs_the_next_shop) {
    // Without any points this load is refused; the one point from the next line is enough for it.
    EXPECT_NE(NewShop::open_next(shops, settlement, "farmer", Dict{{"water", 9}}).error, "");
    settle("opening_1_2", richer(3000));
    const OpenedShop next = NewShop::open_next(shops, settlement, "farmer", Dict{{"water", 9}});
    EXPECT_EQ(next.error, "");
    EXPECT_TRUE(SaveStore::is_shop(next.prefix));
    const Value world = SaveStore(next.prefix).candidates().at(0).snapshot->world();
    EXPECT_EQ(world["inventories"]["shop"]["opening"]["supply_bonus"], 1);

    // Five points without a receipt that accounts for them: no new shop may be opened on such a
    // ledger.
    write_ledgers({ledger(5, {})});
    EXPECT_EQ(NewShop::open_next(shops, settlement, "farmer", Dict()).error,
              "结算点数记录不一致，原店铺已保留。");
}

TEST_F(Settling, settles_only_what_was_shown) {
    const char* const CHANGED = "店铺或点数已有变化，请重新查看结算明细。";
    const SettlementQuote shown = settlement.quote(prefix, richer(3000));
    Value played = richer(3000);
    // Net and points stay the same, but the quote also covers the exact state of the save through
    // its digest.
    played.edit("minute").add(1);  // worth the same, and yet another save
    EXPECT_EQ(settlement.settle(prefix, played, shown).error, CHANGED);
    // Closing another shop raises the bonus, so the total promised in the shown quote is no longer
    // right: it said 1, now it would be 2.
    settle("opening_2", richer(3000));
    EXPECT_EQ(settlement.settle(prefix, richer(3000), shown).error, CHANGED);
    EXPECT_TRUE(settlement.load_ledger().available(prefix));
}

// Their capital is worked out from what such a shop began with.
TEST_F(Settling, values_shops_from_before_the_ledger) {
    // Quotes the shop as if it had begun with this opening; nothing as the opening removes the
    // entry altogether.
    const auto with_opening = [&](const Value& opening) {
        Value world = snapshot;
        Edit shop = world.edit("inventories")["shop"];
        opening.is_nothing() ? void(shop.erase("opening")) : shop["opening"].assign(opening);
        return settlement.quote(prefix, world);
    };
    const SettlementQuote fresh = settlement.quote(prefix, snapshot);
    Dict opening = snapshot["inventories"]["shop"]["opening"];
    // Without the recorded capital the quote has to work it out from the rest of the opening, and
    // must reach the same sum.
    for (const KeyView key : std::initializer_list<KeyView>{"settlement_cash", "settlement_items"})
        opening.erase(key);
    const SettlementQuote old = with_opening(opening);
    EXPECT_TRUE(old.legacy);
    EXPECT_EQ(old.capital, fresh.capital);

    for (const KeyView key : std::initializer_list<KeyView>{"supplies", "supply_bonus", "start_day"})
        opening.erase(key);
    opening.set("bag", "cash");
    // Even with the supplies, bonus and first day missing a value is found; the cash bag adds 30
    // to it.
    EXPECT_EQ(with_opening(opening).capital, fresh.capital + 30);

    GameState plain;
    plain.start_new_game();
    // With no opening at all, the capital is that of an ordinary new game: 150 in cash and the
    // worth of its first items.
    const SettlementQuote first = with_opening(Value());
    EXPECT_TRUE(first.legacy);
    EXPECT_EQ(first.capital, 150 + ShopSettlement::item_total(plain));

    // One that was begun today without the menu's steps is furnished when the ordinary game opens it.
    Shop furnished;
    ASSERT_EQ(furnished.cycle.restore(NewShop::plain_first_morning()), "");
    ASSERT_EQ(StartUp::bring_up_to_date(furnished.cycle), "");
    EXPECT_EQ(furnished.state.first_of("pistol"), 0);
    // The furnishing must count as capital, or a shop that has done no business would already earn
    // points.
    EXPECT_EQ(settlement.quote(prefix, furnished.cycle.snapshot().world()).earned, 0);

    // Only what he owes the factories counts.
    WeeklyBusiness& weekly = furnished.cycle.weekly();
    // Makes a weekly bill fall due, so that the first round below shows it is left out: the total
    // is above 0 and the debt still 0.
    weekly.record.set("next_due", 1);
    weekly.advance();
    EXPECT_GT(weekly.total(), 0);
    for (const Int debt : {0, 70}) {
        // Comes before the edit, so that there is park data to write the debt into.
        IndustrialPark::ensure(furnished.state);
        IndustrialPark::edit_data(furnished.state)["maintenance_debt"] = debt;
        EXPECT_EQ(settlement.quote(prefix, furnished.cycle.snapshot().world()).debt, debt);
    }
}

// Then no shop is open: a ledger never counts as empty because it can't be read.
TEST_F(Settling, trusts_only_a_sound_ledger) {
    const char *const INVALID = "结算记录无效，原店铺已保留。",
                      *const SUM = "结算点数记录不一致，原店铺已保留。",
                      *const APART = "结算记录不一致，请恢复记录后重试。";
    const Dict one{{"opening_a", receipt(2)}}, two{{"opening_a", receipt(2)}, {"opening_b", receipt(0)}};
    Dict short_digest = receipt(2);
    short_digest.set("digest", "abc");
    // Each case lists the ledgers in the order they are written, and the error expected. Limits
    // are 30 points in all and 5 per receipt; numbers must be whole by type, so 2.0 fails. SUM: 3
    // points against a receipt of 2. APART: the newer ledger has lost a shop or changes its
    // points, for example from 1 to 2. A newer one may add shops, and a folder in front of a name
    // makes no difference.
    struct {
        const char* error;
        std::vector<Value> records;
    } const CASES[] = {
        {"", {}},
        {"", {ledger(2, one)}},
        {"", {ledger(0, {}), ledger(2, one)}},
        {"", {ledger(2, one), ledger(2, two)}},
        {"", {ledger(2, Dict{{"/old/place/opening_a", receipt(2)}}), ledger(2, two)}},
        {INVALID, {Dict{{"version", 2}, {"bonus", 2}, {"closed", one}}}},
        {INVALID, {Dict{{"version", 1}, {"bonus", 2.0}, {"closed", one}}}},
        {INVALID, {Dict{{"version", 1}, {"bonus", 0}}}},
        {INVALID, {ledger(31, one)}},
        {INVALID, {ledger(2, Dict{{"shop_settlements", receipt(2)}})}},
        {INVALID, {ledger(2, Dict{{7, receipt(2)}})}},
        {INVALID, {ledger(6, Dict{{"opening_a", receipt(6)}})}},
        {INVALID, {ledger(2, Dict{{"opening_a", short_digest}})}},
        {INVALID, {Dict{{"version", 2}}, ledger(0, {})}},
        {SUM, {ledger(3, one)}},
        {APART, {ledger(2, two), ledger(2, one)}},
        {APART, {ledger(2, one), ledger(0, {})}},
        {APART, {ledger(1, Dict{{"opening_a", receipt(1)}}), ledger(2, one)}},
    };
    for (const auto& [error, records] : CASES) {
        SCOPED_TRACE(to_text(List(records)));
        write_ledgers(records);
        const SettlementLedger found = settlement.load_ledger();
        EXPECT_EQ(found.error, error);
        // An error makes even a shop that was never settled unavailable, and the bonus reads as 0,
        // so nothing can be paid or spent on a bad ledger.
        EXPECT_EQ(found.available(prefix), found.error.empty());
        if (!found.error.empty()) EXPECT_EQ(found.bonus, 0);
    }

    // Older ledgers name the last shop in one file only. Without that it is open again, and its point is
    // gone.
    const SaveStore store(folder + "shop_settlements");
    write_ledgers({ledger(0, {}), ledger(2, one)});
    // The second ledger went into this file, so the empty one before it is all that remains.
    Files::write(store.slot_path(1), "?");
    EXPECT_EQ(settlement.load_ledger().error, "");
    EXPECT_EQ(settlement.bonus(), 0);
    EXPECT_TRUE(settlement.load_ledger().available("opening_a"));

    // Either file is enough, once the game has started with both.
    write_ledgers({ledger(0, {}), ledger(2, one)});
    for (int damaged : {1, 0}) {
        // Copies the sound ledger over the damaged file. In the second round this mends file 1
        // from file 0 before file 0 is damaged in turn.
        ShopSettlement().write_into_both();
        Files::write(store.slot_path(damaged), "?");
        EXPECT_EQ(settlement.load_ledger().error, "");
        EXPECT_EQ(settlement.bonus(), 2);
    }
    // File 0 is still damaged from the loop, so now neither can be read, which is an error and not
    // an empty ledger.
    Files::write(store.slot_path(1), "");
    EXPECT_EQ(settle("opening_1_2", snapshot).error, "结算记录无法读取，请恢复记录后重试。");
    for (int slot : {0, 1}) Files::remove(store.slot_path(slot));
    // With no files at all the ledger would be empty and sound, but something unreadable in the
    // place of one keeps every shop unavailable.
    std::filesystem::create_directory(store.slot_path(0));
    EXPECT_FALSE(settlement.load_ledger().available(prefix));
}

// Points and closed shops go together, so nothing is paid twice.
TEST_F(Settling, begins_anew_when_neither_file_can_be_read) {
    const SaveStore store(ShopSettlement::ledger_prefix());
    // Runs twice, because the second time the first names are taken: the files put aside earlier
    // must be kept and the new ones get the next number.
    for (const std::string& put_aside : {".aside_1", ".aside_2"}) {
        EXPECT_EQ(settle("opening_1_2", richer(3000)).after, 1);
        Files::write(store.slot_path(0), "?");
        // While one file is sound there is nothing to begin anew, so the damaged one stays where
        // it is and the point is kept.
        EXPECT_EQ(settlement.begin_anew(), "");
        EXPECT_EQ(settlement.bonus(), 1) << "the other one is sound";

        Files::write(store.slot_path(1), "!");
        EXPECT_FALSE(settlement.load_ledger().available(prefix));
        EXPECT_EQ(settlement.begin_anew(), "");
        // The closed shop is forgotten along with its point, which is why the next round can
        // settle it again for 1.
        EXPECT_TRUE(settlement.load_ledger().available(prefix));
        EXPECT_EQ(settlement.bonus(), 0);
        EXPECT_EQ(Files::read(store.slot_path(0) + put_aside), "?");
        EXPECT_EQ(Files::read(store.slot_path(1) + put_aside), "!");
    }
}

// A file is sound or not whatever the other one says.
TEST_F(Settling, begins_anew_with_what_is_sound) {
    const Dict one{{"opening_a", receipt(2)}}, two{{"opening_a", receipt(2)}, {"opening_b", receipt(1)}};
    const Value later = Dict{{"version", 2}};
    // Records that can't be read or don't agree, and the bonus that should survive. In the third
    // case both ledgers are sound but the newer one lacks opening_b, so they contradict each
    // other; the newest sound one wins, with 2 points and not 3.
    struct {
        std::vector<Value> records;  // the last one is the newest
        Int bonus;
    } const CASES[] = {
        {{ledger(2, one), later}, 2},
        {{later, ledger(2, one)}, 2},
        {{ledger(3, two), ledger(2, one)}, 2},
        {{later, ledger(2, one), ledger(3, two), ledger(2, one)}, 2},
        {{later, later}, 0},
    };
    for (const auto& [records, bonus] : CASES) {
        SCOPED_TRACE(to_text(List(records)));
        write_ledgers(records);
        EXPECT_NE(settlement.load_ledger().error, "");
        // Tells beforehand what begin_anew will keep, and the two must agree.
        EXPECT_EQ(settlement.what_is_left().bonus, bonus);
        EXPECT_EQ(settlement.begin_anew(), "");
        EXPECT_EQ(settlement.load_ledger().error, "");
        EXPECT_EQ(settlement.bonus(), bonus);
        // Where the points survive, the shop that earned them has to stay closed.
        EXPECT_EQ(settlement.load_ledger().available("opening_a"), bonus == 0);
    }
}

TEST_F(Settling, changes_nothing_when_the_ledger_cannot_be_written) {
    auto made = std::make_unique<BreakingStore>(folder + "shop_settlements");
    // The settlement takes over the store, so this reference keeps it within reach for checking
    // files and setting stuck.
    BreakingStore& store = *made;
    ShopSettlement breaking(std::move(made));
    const auto files = [&] {
        return std::pair(Files::read(store.slot_path(0)), Files::read(store.slot_path(1)));
    };
    // Starts with both files, one or none. Undoing must put back the old contents, and remove
    // files that weren't there before.
    for (const std::size_t written : {2, 1, 0}) {
        write_ledgers(std::vector<Value>(written, ledger_of(4)));
        const auto before = files();
        const SettlementQuote quote = breaking.quote(prefix, snapshot);
        EXPECT_EQ(breaking.settle(prefix, snapshot, quote).error,
                  "结算未完成，店铺和点数均未改变。\n硬盘坏了。");
        EXPECT_EQ(files(), before);
    }
    // The last round left no files, so undoing now means removing the broken ones, which fails and
    // brings the graver message.
    store.stuck = true;
    EXPECT_EQ(breaking.settle(prefix, snapshot, breaking.quote(prefix, snapshot)).error,
              "结算记录未能恢复，请检查存储空间；店铺原文件已保留。");
}

// It may be able to keep no file, or only the first.
TEST_F(Settling, is_final_once_the_device_has_kept_it) {
    struct FailingDevice : SaveStore {
        using SaveStore::SaveStore;
        std::string write(const SaveSnapshot& record) override {
            // Counts down with each write: with kept at 1 the first one goes through and the
            // second fails, with 0 the first fails already. The failure is set for this write
            // alone.
            Files::pretend_device(0, kept-- <= 0);
            const std::string refusal = SaveStore::write(record);
            Files::pretend_device(0);
            return refusal;
        }
        int kept = 0;
    };
    for (const std::size_t written : {2, 1, 0}) {
        for (const int kept : {0, 1}) {
            write_ledgers(std::vector<Value>(written, ledger_of(4)));
            auto store = std::make_unique<FailingDevice>(folder + "shop_settlements");
            // Has to be set before the store is handed over, as the pointer is empty afterwards.
            store->kept = kept;
            ShopSettlement failing(std::move(store));
            const bool is_closed =
                failing.settle(prefix, snapshot, failing.quote(prefix, snapshot)).error.empty();
            EXPECT_EQ(is_closed, kept > 0);
            // The answer given to the player must match the disk: one kept file is enough to close
            // the shop, and a reported failure leaves it open.
            EXPECT_EQ(is_closed, !settlement.load_ledger().available(prefix));
            EXPECT_EQ(settlement.load_ledger().error, "");
        }
    }
}

TEST_F(Settling, survives_being_killed_at_any_moment) {
    write_ledgers({ledger_of(4), ledger_of(4)});
    const SaveStore store(folder + "shop_settlements");
    const std::string before[] = {*Files::read(store.slot_path(0)), *Files::read(store.slot_path(1))};
    const Value world = richer(3000);
    const SettlementQuote shown = settlement.quote(prefix, world);

    // Kills after so many microseconds; tells how long it took when it was left alone.
    const auto settle_and_die = [&](std::optional<Int> after) {
        // Puts the same ledgers back before each run, since the one before may have settled the
        // shop.
        for (int slot : {0, 1}) Files::write(store.slot_path(slot), before[slot]);
        const Int start = Outside::microseconds();
        const pid_t child = fork();
        // The child leaves by _exit, so that it doesn't run the exit handlers or flush the output
        // it shares with the test.
        if (child == 0) _exit(settlement.settle(prefix, world, shown).error.empty() ? 0 : 1);
        if (after) {
            usleep(static_cast<useconds_t>(*after));
            kill(child, SIGKILL);
        }
        // Besides clearing away the child, this makes sure that it has stopped writing before the
        // ledger is read.
        waitpid(child, nullptr, 0);
        return Outside::microseconds() - start;
    };
    const Int whole = settle_and_die({});
    EXPECT_EQ(settlement.bonus(), 5);

    constexpr Int TIMES = 40;
    Int open = 0;
    for (Int time = 0; time < TIMES; ++time) {
        // Spreads the kills over the time of a whole run, from at once to 39 fortieths of it;
        // round 20 strikes halfway.
        settle_and_die(whole * time / TIMES);
        const SettlementLedger ledger = settlement.load_ledger();
        EXPECT_EQ(ledger.error, "");
        // Either the old 4 points and an open shop, or 5 and a closed one; any mixture would lose
        // a point or pay it twice.
        EXPECT_EQ(ledger.bonus, ledger.available(prefix) ? 4 : 5);
        open += ledger.available(prefix);
    }
    // At least one kill must have come before the settlement took hold, or the loop would have
    // proved nothing about interruptions.
    EXPECT_GT(open, 0);
}
