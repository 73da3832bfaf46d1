#include "screens/kit/item_drop_button.h"

#include "engine/player.h"
#include "screens/kit/smooth_scroll.h"

namespace {

struct ItemDropButtonTest : Player {
    SmoothScroll& list = root.add<SmoothScroll>();
    ItemDropButton& offer = list.add<ItemDropButton>("大米");
    ItemDropButton& counter = root.add<ItemDropButton>("柜台");

    ItemDropButtonTest() {
        list.place({0, 0, 200, 100});
        counter.place({0, 200, 200, 100});
        offer.payload = {{"type", "customer_offer"}, {"id", "o1"}, {"kind", "rice"}};
        counter.accept_drop = [this](const Value& payload) { log += "got " + payload["id"].text() + " "; };
        offer.on(offer.pressed, [this] { log += "pressed "; });
        offer.on(offer.drag_started, [this] { log += "started "; });
        offer.on(offer.drag_rejected, [this] { log += "rejected "; });
        counter.on(counter.pressed, [this] { log += "counter "; });
    }
    void drag(double held, PointerKind kind, Control& from, Point to) {
        touch(pressed, from.window_rect().center(), 0, kind);
        wait(held);
        for (float share : {0.3f, 0.6f, 1.f})
            touch(moved, from.window_rect().center() * (1 - share) + to * share, 0, kind);
        touch(released, to, 0, kind);
    }
};

}  // namespace

TEST_F(ItemDropButtonTest, hands_over_goods_and_keeps_its_place) {
    offer.set_opacity(0.8f);
    counter.check_drop = [this](const Value&) {
        EXPECT_EQ(offer.opacity(), 0);
        offer.payload.set("id", "changed");  // too late for what is on its way
        return true;
    };
    drag(0.2, finger, offer, {100, 250});
    EXPECT_EQ(heard(), "started got o1 ");
    EXPECT_EQ(offer.opacity(), 0.8f);

    drag(0.2, finger, offer, {400, 800});
    EXPECT_EQ(heard(), "started rejected ");
    counter.check_drop = nullptr;
    drag(0.2, finger, offer, {100, 250});
    EXPECT_EQ(heard(), "started rejected ");
    EXPECT_EQ(offer.opacity(), 0.8f);
    tap(offer);
    EXPECT_EQ(heard(), "pressed ");
}

TEST_F(ItemDropButtonTest, offers_a_drag_only_with_goods_and_after_its_rest) {
    counter.check_drop = [](const Value&) { return true; };
    struct {
        bool goods, require_hold;
        double held;
        PointerKind kind;
        bool dragged;
    } const CASES[] = {
        {false, false, 0.2, mouse, false}, {true, false, 0, mouse, true},    {true, true, 0.05, mouse, false},
        {true, true, 0.11, mouse, true},   {false, false, 0, finger, false}, {true, false, 0, finger, true},
        {true, true, 0.05, finger, false}, {true, true, 0.11, finger, true},
    };
    offer.move_to(root);
    offer.place({0, 0, 200, 100});
    for (const auto& c : CASES) {
        offer.payload = c.goods ? Dict{{"id", "o1"}} : Dict();
        offer.require_hold = c.require_hold;
        drag(c.held, c.kind, offer, {100, 250});
        EXPECT_EQ(heard(), c.dragged ? "started got o1 " : "") << &c - CASES;
    }
}
