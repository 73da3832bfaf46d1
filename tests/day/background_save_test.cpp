// Actions that are saved on a thread while the player looks on.
#include "base/workers.h"
#include "counter/open_shop.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/exploration_confirmation.h"

namespace {

// `told` gets one answer for an action that was started: empty when it was done and saved, else
// the refusal. `cash` is what was there before the test earned anything.
struct SavedBeside : OpenShop {
    SavedBeside() {
        wait(0.1);
        cash = game->state.cash;
    }

    // Returns whether the action was started, not whether it succeeds; that comes later through
    // `told`.
    bool earn(Int coins) {
        return game->background.start(
            [coins](DayCycle& copy) {
                copy.state.cash += coins;
                return copy.state.cash < 0 ? "钱不够。" : "";
            },
            [this](const std::string& refusal) { told.push_back(refusal); });
    }
    // Reads the files through a store of its own, so it shows what is on the disk and not what the
    // game holds in memory.
    Int saved_cash() {
        return SaveStore(game->save_store.prefix).candidates().at(0).snapshot->world()["cash"].whole();
    }
    // The generation goes up by one with a write, so a difference of 1 means a single write.
    Int saves() { return SaveStore(game->save_store.prefix).candidates().at(0).generation; }

    Int cash;
    Lines told;
};

}  // namespace

TEST_F(SavedBeside, BecomesRealBetweenTwoFramesAndIsWrittenOnce) {
    const Int before = saves();
    Job::always_wait(false);
    EXPECT_TRUE(earn(5));
    EXPECT_TRUE(game->busy());
    EXPECT_FALSE(earn(5)) << "one at a time";
    EXPECT_EQ(game->state.cash, cash);
    Job::always_wait(true);
    wait(0.1);
    EXPECT_EQ(told, Lines{""});
    EXPECT_EQ(game->state.cash, cash + 5);
    EXPECT_EQ(saved_cash(), cash + 5);
    EXPECT_EQ(saves(), before + 1);
    EXPECT_FALSE(game->busy());
}

TEST_F(SavedBeside, LeavesAllAsItWasWhenItIsRefusedOrCannotBeWritten) {
    const Int before = saves();
    // With 100 coins this earns -101 and leaves -1, so the action itself refuses.
    earn(-cash - 1);
    game->background.finish();
    fill_disk(true);
    earn(5);
    // The disk has to stay full until the thread is done, or the write could still succeed.
    game->background.finish();
    fill_disk(false);
    ASSERT_EQ(told.size(), 2u);
    EXPECT_EQ(told[0], "钱不够。");
    EXPECT_NE(told[1], "");
    EXPECT_EQ(game->state.cash, cash);
    EXPECT_EQ(saves(), before);
    EXPECT_FALSE(game->busy());
}

TEST_F(SavedBeside, IsFinishedBeforeTheNextActionAndBeforeHeLeaves) {
    earn(5);
    // The 5 coins have to be there before the doubling: 100 must become 210, not 205.
    EXPECT_EQ(game->perform([&] {
        return game->cycle.act(game->save_store, [](DayCycle& copy) {
            copy.state.cash *= 2;
            return "";
        });
    }),
              "");
    EXPECT_EQ(game->state.cash, (cash + 5) * 2);
    earn(1);
    EXPECT_EQ(game->leave(), "");
    EXPECT_EQ(told, (Lines{"", ""}));
    EXPECT_EQ(saved_cash(), (cash + 5) * 2 + 1);
}

TEST_F(SavedBeside, HearsThatTheShopWentOnElsewhere) {
    // Acts as a second game on the same files, whose save the first one has not seen.
    SaveStore other(game->save_store.prefix);
    Value newer = other.candidates().at(0).snapshot->world();
    newer.set("cash", 7);
    EXPECT_EQ(other.write(newer), "");
    earn(5);
    game->background.finish();
    EXPECT_TRUE(game->save_blocked());
    EXPECT_EQ(game->last_save_error(), told.at(0));
    EXPECT_EQ(saved_cash(), 7);
}

// A fight goes on while he reaches for "撤退".
TEST_F(SavedBeside, DoesNotMakeAQuestionOutdated) {
    auto& panel = game->add<ExplorationPanel>(*game);
    bool is_accepted = false;
    game->background.start(
        [](DayCycle& copy) {
            copy.state.minute += 1;
            return "";
        },
        [](const std::string&) {});
    // Asked before `finish`, so the minute is added between the question and the answer.
    panel.ask("确认撤退？", [&] { is_accepted = true; });
    game->background.finish();
    auto* question = panel.find_below<ExplorationConfirmation>("OutingQuestion");
    ASSERT_TRUE(question);
    question->accept_button().press();
    wait(0.1);
    EXPECT_TRUE(is_accepted);
}
