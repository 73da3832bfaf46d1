#include <gtest/gtest.h>

#include "base/text.h"
#include "engine/label.h"
#include "rules/day/day_cycle.h"
#include "rules/menu/new_shop.h"
#include "story/story.h"

namespace {

// A shop without a screen, but for what lies in the till. It saves when it ends.
class Till : public Label {
public:
    Till() {
        if (!_store.exists()) EXPECT_EQ(NewShop::open(_store, "merchant", Dict()), "");
        EXPECT_EQ(shop.cycle.load_from(_store), "");
        on(shop.cycle.changed, [this] { later([this] { _count(); }); });
        _count();
    }
    Shop shop;

protected:
    void notice(Notice notice) override {
        if (notice == Notice::to_background) EXPECT_EQ(_store.write(shop.cycle.snapshot().world()), "");
        Label::notice(notice);
    }

private:
    void _count() { set_text(format_text("现金 %d", shop.state.cash)); }
    SaveStore _store;
};

struct Counter : Stage {
    void begin(Scene& scene) override { _till = scene.root().add<Till>(); }
    DayCycle* shop() override { return _till ? &_till->shop.cycle : nullptr; }

private:
    Weak<Till> _till;
};

// Lines in their order, with how the complaint begins, or "" for one that goes on as promised.
struct Case {
    const char* line;
    const char* complaint = "";
};

void play(std::initializer_list<Case> cases) {
    Counter counter;
    Story story(counter, {});
    for (const Case& c : cases) {
        const std::string where = std::string("line 1: ") + c.line + "\n    ";
        const std::string expected = *c.complaint ? where + c.complaint : "";
        const std::string wrong = story.play(c.line);
        EXPECT_TRUE(wrong.starts_with(expected) && wrong.empty() == expected.empty())
            << "expected: " << expected << "\nbut: " << wrong;
    }
}

}  // namespace

TEST(WorldLines, compare_any_place_of_the_world) {
    play({
        {"state cash == 1600"},
        {"state cash != 1600", "expected != 1600; it is 1600"},
        {"state cash < 1601"},
        {"state cash > 1600", "expected > 1600; it is 1600"},
        {"state phase == \"morning\""},
        {"state phase < 5", "only numbers are less or more: \"morning\""},
        {"state items.1.kind == \"crate\""},
        {"state items.1.rotated == false"},
        {"state customers.0.social.temper == \"easy\""},
        {"state customers.0.price_rules == {\"premium\": 10, \"favorite\": \"grain\", \"market\": "
         "\"normal\"}"},
        {"state inventories.shop.size == [10, 12]"},
        {"state items.99 == null"},
        {"state items.1 != null"},
        {"state items.1 == null", "expected == null; it is {\"inner\""},
        {"state csh == 5", "there is no csh; there is: schema, "},
        {"state customers.99.name == 5", "there is no 99; there is: 0 (拾荒者 · 老周), 1 ("},
        {"state items.crate == 5", "there is no crate; there is: 1 (crate), 2 (bag), "},
        {"state cash.coins == 5", "there is no coins; there is: 1600"},
        {"state cash = 5", "state PATH == VALUE"},
        {"state phase == morning", "VALUE is no JSON (a text stands between two \"): morning"},
        {"show csh", "there is no csh; there is: schema, "},
    });
}

TEST(WorldLines, change_it_as_far_as_a_save_could) {
    play({
        {"set cash 80"},
        {"see \"现金 80\""},
        {"set cash -1", "存档经营状态无效。"},
        {"set cash 80.0", "存档日期或数值格式错误。"},
        {"set csh 5", "there is no csh; there is: schema, "},
        {"set customers.99.name \"阿福\"", "there is no 99; "},
        {"set inventories.shop.size [12, 12]"},
        {"state inventories.shop.size == [12, 12]"},

        // A record changes in the entries that are named.
        {"set customers.0 {\"demand\": {\"water\": 2}, \"wealth_funded\": null}"},
        {"state customers.0.demand == {\"water\": 2}"},
        {"state customers.0.wealth_funded == null"},
        {"state customers.0.contact == \"laozhou\""},
        {"state customers.1.contact != \"linlan\""},
        {"set customers.1 null"},
        {"state customers.1.contact == \"linlan\""},

        {"add crate"},
        {"state items.26.inventory == \"shop\""},
        {"add biscuit 3 container_26"},
        {"state items.29.inventory == \"container_26\""},
        {"add water 1 bag"},
        {"state items.30.inventory == \"container_2\""},
        {"set basket {\"30\": 1}"},
        {"state basket.30 == 1"},
        {"add biscuit 300 crate", "284 units of biscuit find no place in container_1"},
        {"state items.31 == null"},
        {"add biskit", "there is no such kind: biskit"},
        {"add biscuit 1 attic", "there is no attic; there is: shop (shop), "},
        {"add biscuit crate", "add KIND [QUANTITY] [INVENTORY]"},

        {"restart"},
        {"state cash == 80"},
        {"state items.30.kind == \"water\""},
    });
}

// The day, its phase and who comes to the counter for what are more than one entry.
TEST(WorldLines, set_up_a_scene) {
    play({
        {"set phase \"open\""},
        {"set customers.0.contact \"doctor_shen\""},
        {"state customers.0.name == \"诊所医师 · 沈医生\""},
        {"set customers.0.contact \"merchant\""},
        {"set customers.0.contact \"nobody\"", "nobody is nobody who comes to the counter"},
        {"set customers.1.visit_event.type \"beg\""},
        {"state customers.1.budget == 0"},
        {"set customers.1.visit_event.type \"sing\"", "来客事件记录无效。"},
        {"set phase \"evening\""},
        {"set phase \"open\"", "今天已经开过店了。"},
        {"set phase \"morning\"", "a day goes from"},

        // The lease ends tonight.
        {"set day 14"},
        {"state phase == \"morning\""},
        {"state weekly.bills.1.due == 14"},
        {"set weekly.deadline 14"},
        {"set day 14", "it is day 14, and time goes forward"},
        {"set phase \"open\""},
        {"set customers.0.contact \"linlan\""},
        {"set customers.0 {\"demand\": {\"water\": 2}, \"offers\": [{\"id\": \"egg\", \"kind\": \"egg\", "
         "\"quantity\": 3, \"price\": 9, \"state\": {}}]}"},
    });
    // A place that he didn't know, on a stretch of the old street.
    play({
        {"set exploration.battle [\"pharmacy\", 2, 3]"},
        {"state exploration.location == \"pharmacy\""},
        {"state exploration.battle.node == \"homes\""},
    });
}

// What is shown can be set again.
TEST(WorldLines, show_a_record_line_by_line) {
    Counter counter;
    Story story(counter, {});
    testing::internal::CaptureStdout();
    EXPECT_EQ(story.play("show cash\nshow inventories.container_2\nshow basket"), "");
    EXPECT_EQ(testing::internal::GetCapturedStdout(),
              "cash 1600\n"
              "inventories.container_2.size [4,5]\n"
              "inventories.container_2.kind \"bag\"\n"
              "inventories.container_2.owner 2\n"
              "basket {}\n");
}
