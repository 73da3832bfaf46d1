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

struct Case {
    const char* line;
    const char* complaint = "";
};

void play(Story& story, std::initializer_list<Case> cases) {
    for (const Case& c : cases) {
        const std::string wrong = story.play(c.line), here = std::string("line 1: ") + c.line + "\n    ";
        EXPECT_EQ(wrong.substr(0, here.size() + std::string(c.complaint).size()),
                  *c.complaint ? here + c.complaint : "");
    }
}

}  // namespace

TEST(WorldLines, look_into_the_world) {
    Counter counter;
    Story story(counter, {});
    play(story, {
                    {"show customers.0"},
                    {"show items"},
                    {"show inventories.shop"},
                    {"show cash"},
                });
}
