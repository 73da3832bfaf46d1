// From one morning to the next, whatever happens to the files meanwhile.
#include <csignal>
#include <sys/resource.h>

#include "first_day.h"
#include "rules/business/business_actions.h"
#include "rules/business/weekly_business.h"
#include "rules/items/proficiency.h"
#include "rules/shop/storage_actions.h"

namespace {

TEST_F(FirstDay, goes_from_morning_to_the_next_morning) {
    EXPECT_EQ(cycle.open_shop(), "");
    EXPECT_EQ(cycle.night_gate(), "店还开着呢，先拉下卷帘门，再安心休息吧。");
    EXPECT_EQ(cycle.close_shop(), "");
    EXPECT_EQ(cycle.open_shop(), "今天已经开过店了。");
    EXPECT_EQ(cycle.finish_day(*store), "");
    EXPECT_EQ(shop.state.day, 2);
    EXPECT_EQ(shop.state.minute, 420);
    EXPECT_EQ(cycle.phase, "morning");
    EXPECT_TRUE(cycle.morning_report.contains("休息完毕，精神恢复。"));
    // A second shop that knows nothing but the files must come to the same world as the one in
    // memory.
    EXPECT_TRUE(loaded() == cycle.snapshot().world());
}

// The rent is put off once; then the night of the last day decides.
TEST_F(FirstDay, ends_the_lease_with_a_single_coin_too_little) {
    // Without a coin the rent cannot be paid on day 7, so putting it off is the only way on.
    shop.state.cash = 0;
    // The day has already changed when the report is checked: the notice belongs to the morning of
    // day 4 alone, the warning to the mornings of days 12, 13 and 14.
    const auto sleep = [&] {
        ASSERT_EQ(cycle.finish_day(*store), "");
        const List& report = cycle.morning_report;
        const bool notice = report.contains("陆掌柜通知：第7天租金500，基础租金按经营天数分档调整。"),
                   warning = report.contains("第14天结束前须结清全部租金；未结清将终止租约。");
        EXPECT_EQ(notice, shop.state.day == 4) << shop.state.day;
        EXPECT_EQ(warning, shop.state.day >= 12) << shop.state.day;
    };
    while (shop.state.day < 7) sleep();
    EXPECT_EQ(cycle.finish_day(*store),
              "今天该交租了。到电话的关系里找陆掌柜，付租金或商量延期，再安心休息吧。");
    // Read only now, so that the deferral carries the revision that the weekly record has after
    // six nights.
    const Dict seen{{"revision", cycle.weekly().record["revision"]}};
    ASSERT_EQ(BusinessActions::weekly_action(cycle, *store, "defer", seen), "");
    while (shop.state.day < 14) sleep();

    // Exactly the debt is enough, and one coin less ends the lease. Both are asked of the preview
    // first, which works out the night without carrying it out; that is why the lease has not
    // ended yet after it.
    shop.state.cash = 1050;
    const Lines paid = cycle.night_preview().news.lines();
    EXPECT_EQ(paid.front(), "宽限到期，陆掌柜收走了欠租1050。");
    shop.state.cash = 1049;
    EXPECT_EQ(cycle.night_preview().news.lines(), Lines{"租约将终止，本局经营结束。"});
    EXPECT_FALSE(cycle.weekly().ended());
    EXPECT_EQ(cycle.finish_day(*store), "");
    // The last night does not lead to another morning, so the day stays 14.
    EXPECT_EQ(shop.state.day, 14);
    EXPECT_EQ(loaded()["weekly"]["ended_debt"], 1050);
    for (const std::string& refusal : {cycle.open_shop(), cycle.close_shop(), cycle.finish_day(*store)})
        EXPECT_EQ(refusal, "租约已终止，本局经营已结束。");
}

TEST_F(FirstDay, says_in_one_sentence_what_an_action_has_taught) {
    const auto learn = [](DayCycle& copy) {
        // The thresholds count from 0, so reaching number 2 means level 3, and number 3 below
        // means level 4.
        Proficiency::award(copy.state, "farming", Proficiency::thresholds("farming")[2]);
        Proficiency::award(copy.state, "trade", Proficiency::thresholds("trade")[3]);
        return "";
    };
    std::string told;
    const Listening hears =
        cycle.proficiency_leveled.listen([&](const std::string& message) { told += message + "\n"; });
    // The same lesson is taught twice from the same start, first silently and then aloud. Without
    // going back in between, the second time would find the levels already reached and have
    // nothing to tell.
    const SaveSnapshot untaught = cycle.snapshot();
    ASSERT_EQ(cycle.act(*store, learn, DayCycle::Levels::silent), "");
    ASSERT_EQ(cycle.restore(untaught), "");
    EXPECT_EQ(told, "");
    ASSERT_EQ(cycle.act(*store, learn), "");
    ASSERT_EQ(cycle.act(*store, [](DayCycle&) { return ""; }), "");
    EXPECT_EQ(told, "交易升到4级，学会了「识货」；种植升到3级，学会了「会施肥」\n");
}

// Then the disk is ahead of what the player sees, and whoever saves has to hear of it.
TEST_F(FirstDay, is_saved_again_when_what_was_written_cannot_come_true) {
    const SaveSnapshot before = cycle.snapshot();
    Value broken = before.world();
    broken.set("cash", -1);
    int told = 0;
    const Listening hears = cycle.changed.listen([&] { ++told; });
    // The empty refusal claims that the write went well; the world that comes with it is then
    // turned down for its -1 coins.
    EXPECT_EQ(cycle.commit({"", SaveSnapshot(broken)}), "存档经营状态无效。");
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(cycle.snapshot() == before);
}

// Each way in which a write can fail, and how the file system is made to do it.
struct Trouble {
    // `begin` and `end` belong together: what one does to the folder or the process would
    // otherwise still be there for the next trouble and the next test.
    const char* at;
    std::function<void(const SaveStore&)> begin, end;
    const char* refusal;
};

const Trouble TROUBLES[] = {
    {"opening",
     [](const SaveStore& store) {
         // A folder where the new file should go cannot be opened for writing. Both slots get one,
         // since either may be next.
         for (int slot : {0, 1}) mkdir((store.slot_path(slot) + ".new").c_str(), 0700);
     },
     [](const SaveStore& store) {
         for (int slot : {0, 1}) rmdir((store.slot_path(slot) + ".new").c_str());
     },
     "无法写入存档，进度尚未保存。"},
    {"writing",
     [](const SaveStore&) {
         // Writing past the limit raises this signal, which by default ends the process. Ignored,
         // it lets the write fail with an error that the store can report.
         signal(SIGXFSZ, SIG_IGN);
         // Only the soft limit drops to 500 bytes. The hard one stays open, because an ordinary
         // process may raise the soft limit no further than that.
         rlimit limit{500, RLIM_INFINITY};
         setrlimit(RLIMIT_FSIZE, &limit);
     },
     [](const SaveStore&) {
         rlimit limit{RLIM_INFINITY, RLIM_INFINITY};
         setrlimit(RLIMIT_FSIZE, &limit);
     },
     "存储空间不足，进度尚未保存。请清理空间后重试。"},
};

TEST_F(FirstDay, stays_the_same_day_when_it_cannot_be_written) {
    // Two saved actions come first, so that there is something in the slots which a failed write
    // could spoil.
    ASSERT_EQ(StorageActions::split_item(cycle, *store, first("scrap"), 1), "");
    ASSERT_EQ(StorageActions::organize_shop(cycle, *store), "");
    const std::string before = files();
    const SaveSnapshot evening = cycle.snapshot();
    for (const Trouble& trouble : TROUBLES) {
        SCOPED_TRACE(trouble.at);
        trouble.begin(*store);
        const std::string night = cycle.finish_day(*store),
                          action = StorageActions::split_item(cycle, *store, first("scrap"), 1);
        // Ended before anything is checked, since the limit on file size holds for whatever this
        // process writes, its test report included.
        trouble.end(*store);
        EXPECT_EQ(night, trouble.refusal);
        EXPECT_EQ(action, trouble.refusal);
        EXPECT_EQ(files(), before);
        EXPECT_TRUE(cycle.snapshot() == evening);
    }
    EXPECT_EQ(cycle.finish_day(*store), "");
    EXPECT_EQ(shop.state.day, 2);
}

// Whatever is wrong with the newer save, it is the one that the next save replaces.
TEST_F(FirstDay, goes_on_from_the_older_save_when_the_newer_makes_no_sense) {
    Value world = cycle.snapshot().world();
    ASSERT_EQ(store->write(world), "");
    // The store writes what it is given without judging it, so slot 1 now holds a readable save of
    // generation 2 that cannot be loaded.
    world.set("cash", -1);
    ASSERT_EQ(store->write(world), "");
    // First the senseless save still counts as generation 2, so the next is 3. Then slot 1 is not
    // even readable, only generation 1 in slot 0 is left, and the next is 2.
    for (const Int next_generation : {3, 2}) {
        Shop again;
        SaveStore same(store->prefix);
        EXPECT_EQ(again.cycle.load_from(same), "");
        EXPECT_TRUE(again.cycle.snapshot() == cycle.snapshot());
        const std::string older = *Files::read(store->slot_path(0));
        ASSERT_EQ(same.write(again.cycle.snapshot().world()), "");
        EXPECT_EQ(same.candidates()[0].slot, 1);
        EXPECT_EQ(same.candidates()[0].generation, next_generation);
        EXPECT_TRUE(Files::read(store->slot_path(0)) == older);
        Files::write(store->slot_path(1), "a broken file");
    }
}

TEST_F(FirstDay, mends_things_that_overlap_and_spares_the_damaged_slot) {
    Value world = cycle.snapshot().world();
    Edit bag = world.edit("items")[first("bag")];
    bag["x"] = 0;
    bag["y"] = 0;
    ASSERT_EQ(store->write(world), "");
    const std::string damaged = *Files::read(store->slot_path(0));
    Shop again;
    // Nothing here calls `write` after this, yet slot 1 holds generation 2 below: loading mends
    // the world and saves it by itself, beside the damaged save.
    EXPECT_EQ(again.cycle.load_from(*store), "");
    EXPECT_EQ(again.cycle.snapshot().error(), "");
    EXPECT_TRUE(Files::read(store->slot_path(0)) == damaged);
    EXPECT_EQ(store->candidates()[0].slot, 1);
    EXPECT_EQ(store->candidates()[0].generation, 2);
}

}  // namespace
