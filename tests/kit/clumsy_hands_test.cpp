// Two hands touch the window anywhere and in any order, while things come, go and lose the focus. Whatever
// they did, the next touch does what it should.
#include "base/chance.h"
#include "engine/containers.h"
#include "engine/player.h"
#include "screens/kit/floating_frame.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/kit/item_drop_button.h"
#include "screens/kit/smooth_scroll.h"

namespace {

// Two scrolling lists lie one above the other and together fill 480 × 600: the shop's grid in the
// upper one, the parcel in the lower. A floating window with a second grid may cover them. The
// fixture is also the owner of both grids, so the end of a drag is logged beside the taps.
struct ClumsyHands : Player, GridOwner {
    // The mouse and the first finger share the number 0, so only their kind tells them apart.
    Hand hands[3] = {{0, finger}, {1, finger}, {0, mouse}};

    // The seed is fixed, so a round that fails will fail again in the next run.
    Random chance{1};
    GameState state;
    Int thing;
    SmoothScroll &shelf = root.add<SmoothScroll>(), &orders = root.add<SmoothScroll>();
    IllustratedGrid& floor = shelf.add<IllustratedGrid>();
    Column& rows = orders.add<Column>();
    ItemDropButton& parcel = rows.add<ItemDropButton>("包裹");
    FloatingFrame& window = root.add<FloatingFrame>();
    Column& column = window.add<Column>();
    Control& bar = column.add<Control>();
    IllustratedGrid& crate = column.add<IllustratedGrid>();

    ClumsyHands() {
        state.individual_items = true;
        for (const std::string id : {"shop", "crate"})
            state.inventories.set(id, Dict{{"size", Cell(8, 12)}, {"kind", id}, {"owner", 0}});
        thing = state.add_item("scrap", "shop", {0, 0});
        shelf.place({0, 0, 480, 300});
        orders.place({0, 300, 480, 300});
        // At 720 the grid is taller than its list of 300, so there is something to scroll. The
        // filler of 900 below the parcel does the same for the other list.
        floor.set_least_size({480, 720});
        crate.set_least_size({240, 360});
        parcel.payload = {{"type", "phone_delivery"}, {"kind", "rice"}};
        rows.add<Control>().set_least_size({0, 900});
        bar.set_least_size({0, 40});
        window.use_handle(bar);
        root.on(floor.cell_selected, [this](Cell) { log += "selected "; });
        root.on(parcel.pressed, [this] { log += "pressed "; });
        // A drop changes the state, and the grids only show what they were last given, so they are
        // filled again after every change.
        root.on(state.changed, [this] { show(); });
        show();
    }
    void drag_finished(const std::string& error) override { log += error.empty() ? "moved " : "back "; }
    void show() {
        for (auto [grid, id] : {std::pair{&floor, "shop"}, {&crate, "crate"}}) {
            grid->bind_drag(&state, id, this);
            grid->show_inventory({8, 12}, state.contents(id), 0);
        }
    }

    void let_go(Hand& hand) {
        // A hand that isn't down does nothing here. Of the others, one in ten has its touch
        // canceled instead of released.
        if (std::exchange(hand.down, false)) touch(chance.whole(0, 9) == 0 ? canceled : released, hand);
    }
    // One step of ten equally likely ones: 0 to 3 let go, wait, show or hide the window, or take
    // the focus away; 4 to 9 press, or move if the hand is already down. After a loss of focus the
    // hand still counts as down, so it goes on moving with a touch that the scene was told to give
    // up.
    void fumble(Hand& hand) {
        auto anywhere = [&](double size) { return static_cast<float>(chance.real(0, size)); };
        Int what = chance.whole(0, 9);
        if (what == 0) return let_go(hand);
        if (what == 1) return wait(0.11);
        if (what == 2) return window.set_visible(!window.visible());
        if (what == 3) return scene.tell_everybody(Notice::focus_lost);
        if (std::exchange(hand.down, true)) {
            // A step goes up to 40 units each way. Braces are evaluated from left to right, so the
            // same seed gives the same points.
            hand.at += Point{anywhere(80) - 40, anywhere(80) - 40};
            return touch(moved, hand);
        }
        hand.at = {anywhere(480), anywhere(600)};
        touch(pressed, hand);
    }
};

}  // namespace

TEST_F(ClumsyHands, LeaveNothingStuck) {
    // The first failing round ends the test, as later ones would start from what it left behind.
    for (int time = 0; time < 1000 && !HasFailure(); ++time) {
        SCOPED_TRACE(time);
        for (Int touches = chance.whole(2, 12); touches > 0; --touches) fumble(hands[chance.index(3)]);
        for (Hand& hand : hands) let_go(hand);
        wait(1.5);  // lists come to rest
        // The window could cover the points tapped below, and a scrolled list would have moved the
        // parcel and the first cell away.
        window.set_visible(false);
        for (SmoothScroll* list : {&shelf, &orders}) list->set_offset({});
        // This empties the log of whatever the fumbling caused.
        heard();

        for (PointerKind kind : {mouse, finger}) {
            // The first point is on the shop's grid near the corner of its list, the second on the
            // parcel, so each pointer must be answered once by both.
            for (Point at : {Point{470, 290}, parcel.window_rect().center()}) {
                touch(pressed, at, 0, kind);
                touch(released, at, 0, kind);
            }
            EXPECT_EQ(heard(), "selected pressed ");
        }
        EXPECT_EQ(parcel.opacity(), 1);
        // The thing may have ended up anywhere, even in the crate, so it is put back into the
        // first cell. Eight cells share 480 units, so that cell is 60 wide and 30, 30 is its
        // middle.
        state.put_at(thing, "shop", {0, 0}, false);
        show();
        touch(pressed, {30, 30});
        // In a list a finger has to rest before it lifts a thing; a quick move would scroll.
        wait(0.15);
        EXPECT_TRUE(scene.dragging());
        // This is below both lists, so nothing takes the thing and the owner must hear that it
        // went back.
        touch(moved, {470, 850});
        touch(released, {470, 850});
        EXPECT_EQ(heard(), "back ");
    }
}
