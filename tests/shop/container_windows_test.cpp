/*
 * Opens boxes in a running, closed shop and looks at the windows that appear on the front's
 * canvas. Items are put straight into the game state, a window is opened by the inner id of its
 * box, and the same id, after a prefix, finds the window again. Changes to the state reach the
 * screen after a refresh, and the short waits let the canvas catch up. Placing, scrolling, the
 * number of windows kept and the refusal of drags are checked this way.
 */
#include "screens/shop/container_windows.h"

#include "counter/open_shop.h"
#include "screens/guide/places.h"
#include "screens/kit/item_drag.h"
#include "screens/livestock/animal_management.h"
#include "screens/shop/container_window.h"
#include "screens/shop/shop_floor.h"

namespace {

struct ContainerWindowsTest : ClosedShop {
    // A floor of 10 by 40 has room for the boxes that the tests add.
    ContainerWindowsTest() { state().inventories.edit("shop")["size"] = Cell(10, 40); }

    GameState& state() { return game->state; }
    ContainerWindows& windows() { return game->front().windows; }
    Int add(const std::string& kind, const Dict& properties = {}) {
        return state().add_item(kind, "shop", state().first_space(kind, "shop"), 1, properties);
    }
    ContainerWindow* window_of(Int box) {
        return game->front().canvas.find<ContainerWindow>("Window_" + state().inner_id(box));
    }
    // The box must be one whose window opens, because the result of the search is dereferenced
    // without a check.
    ContainerWindow& open(Int box) {
        windows().open_container_window(state().inner_id(box));
        wait(0.05);
        return *window_of(box);
    }
    // The source is read from where the item lies at this moment, so a test can alter it to stand
    // for a drag that began before a move.
    Value held(Int uid) {
        return Dict{{"type", "shop_item"}, {"uid", uid}, {"source", state().item(uid)["inventory"]}};
    }
};

}  // namespace

TEST_F(ContainerWindowsTest, closed_windows_are_kept_until_there_are_too_many) {
    std::vector<Int> boxes;
    for (int count = 0; count < 9; ++count) boxes.push_back(add("crate"));
    for (Int box : boxes) open(box);
    // Nine windows are one more than are kept. Opening the first again makes boxes[1] the one
    // unused for longest, so it alone is gone after hiding.
    open(boxes[0]);  // it isn't the oldest any more
    windows().hide_all();
    wait(0.05);
    for (Int box : boxes) EXPECT_EQ(window_of(box) == nullptr, box == boxes[1]) << box;
}

// Below the counter, and beside what might be carried into it: things on the floor, or another box's.
TEST_F(ContainerWindowsTest, a_box_opens_where_it_is_least_in_the_way) {
    constexpr float COUNTER_ENDS = 340;
    // The floor is cleared so that nothing but the things added here decides where a window opens.
    for (const Value& thing : state().contents("shop")) state().remove_item_tree(thing["uid"].whole());
    const Int box = add("crate"), other = add("crate");
    EXPECT_EQ(open(box).rect().center().x, 240);
    windows().hide_all();
    const Cell cell{4, 8};
    state().add_item("biscuit", "shop", cell);
    // The biscuit went straight into the state, so the floor has to be refreshed before the window
    // can keep clear of it.
    game->refresh();
    const ContainerWindow& window = open(box);
    const Rect biscuit = Places::on_grid(front().floor.grid(), cell, {1, 1});
    EXPECT_EQ(Places::area(window.window_rect().shared_with(biscuit)), 0);
    EXPECT_GT(window.position().y, COUNTER_ENDS);
    // The second window may overlap the first, but not its title.
    EXPECT_EQ(Places::area(window.title().shared_with(open(other).window_rect())), 0);
    EXPECT_GT(window_of(other)->position().y, COUNTER_ENDS);
}

TEST_F(ContainerWindowsTest, a_window_goes_with_its_box) {
    const Int box = add("crate");
    open(box);
    state().remove_item_tree(box);
    game->refresh();
    wait(0.05);
    // Removing the box and refreshing is enough. Nobody closes the window by hand.
    EXPECT_EQ(game->front().canvas.find("Window_*"), nullptr);
}

TEST_F(ContainerWindowsTest, a_window_with_a_way_back_stays_on_the_canvas) {
    const Int cage = add("cage");
    open(cage);
    AnimalManagement::open(game->front(), cage);
    wait(0.05);
    const auto* care = game->front().canvas.find<ShopWindow>("AnimalManagement_*");
    ASSERT_NE(care, nullptr);
    // The right edge counts, since this window opens while that of the cage is still there.
    EXPECT_LE(care->position().x + care->size().x, game->front().canvas.size().x);
}

TEST_F(ContainerWindowsTest, a_box_is_shown_whole_and_everything_else_scrolls) {
    struct {
        const char* kind;
        Cell cells;
        bool scrolls;
    } const CASES[] = {{"crate", {4, 4}, false}, {"crate", {24, 24}, false}, {"bag", {4, 5}, false},
                       {"bag", {24, 4}, true},   {"bag", {4, 24}, true},     {"bag", {24, 24}, true}};
    for (const auto& c : CASES) {
        const Int box = add(c.kind);
        state().inventories.edit(state().inner_id(box))["size"] = c.cells;
        ContainerWindow& window = open(box);
        // The limits are 460 by 660, with half a unit left for rounding.
        EXPECT_LE(window.size().x, 460.5f);
        EXPECT_LE(window.size().y, 660.5f);
        const auto& list = *window.find_below<ScrollArea>("ContainerScroll");
        // A list that could be scrolled by no more than 1 counts as fitting.
        EXPECT_EQ(length(list.farthest()) > 1, c.scrolls) << c.kind << c.cells.x << "x" << c.cells.y;
        // Only the crate of 24 by 24 may have small cells: it must be shown whole, so they shrink
        // to 30 or less. The wide bags scroll instead and keep larger ones.
        EXPECT_EQ(list.find<IllustratedGrid>("*")->edge() > 30, c.cells.x < 24 || c.scrolls);
    }
}

TEST_F(ContainerWindowsTest, nothing_is_moved_while_somebody_else_works_on_the_shop) {
    EXPECT_EQ(windows().move_error("shop"), "");
    const Int knife = add("boning_knife"), rat = add("rat");
    const DragPlan butcher{.action = DragPlan::Action::butcher, .target = rat};
    {
        // The hold ends with this block, which is why the same drag can succeed further down.
        auto hold = game->actions.hold();
        EXPECT_EQ(windows().move_error("shop"), ShopMain::BUSY);
        EXPECT_EQ(windows().cut_drag(held(knife), butcher), "先处理完当前操作，再来分肉吧。");
        // The knife and the rat serve for reaping and drawing water too, because the answer is
        // about the hold and not about what is dragged.
        EXPECT_EQ(windows().reap_drag(held(knife), rat), "先处理完当前操作，再来收割吧。");
        EXPECT_EQ(windows().take_pit_drag(held(knife), rat), "先把当前操作处理好，再来取水吧。");
    }
    Value moved = held(knife);
    // The knife lies in the shop, so any other source makes the drag outdated. The rat must
    // survive the refusal.
    moved.set("source", "container_1");
    EXPECT_EQ(windows().cut_drag(moved, butcher), "剔骨刀已经挪走了，再拖一次吧。");
    EXPECT_TRUE(state().has_item(rat));
    EXPECT_EQ(windows().cut_drag(held(knife), butcher), "");
    EXPECT_FALSE(state().has_item(rat));
}
