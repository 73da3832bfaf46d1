/*
 * Checks the grid that shows an inventory and lets things be dragged within it, to another grid
 * and in from outside. The state holds the items, a grid shows only the contents it was last
 * given, and its GridOwner is told how a drag ended. So the tests change the state, call show,
 * play touches, and then read the log or the state. Counters in a derived grid show how often
 * drops are judged and sprites are made.
 */
#include "screens/kit/illustrated_grid.h"

#include "engine/player.h"
#include "engine/reading_canvas.h"
#include "screens/kit/smooth_scroll.h"

namespace {

// Logs the end of a drag as its error in brackets, so "[]" is a success. What it answers and what
// the grid may ask it for are plain fields that a test sets.
struct Owner : GridOwner {
    std::string& log;
    Answer cuts;
    Value context;
    Signal<> customer_left;
    explicit Owner(std::string& told) : log(told) {}
    void drag_finished(const std::string& error) override { log += "[" + error + "]"; }
    // While cuts is empty the grid does the work itself; a text stops it and becomes the error.
    Answer cut_drag(const Value&, const DragPlan&) override { return cuts; }
    Value drag_preview_context() const override { return context; }
    // The grid watches these signals, and judges the drop again after one of them.
    std::vector<Signal<>*> drag_preview_sources() override { return {&customer_left}; }
};

struct CountingGrid : IllustratedGrid {
    // They are mutable because judge and dress are const.
    mutable int judged = 0, dressed = 0;
    Judgement judge(Cell pointed, const Value& payload) const override {
        ++judged;
        return IllustratedGrid::judge(pointed, payload);
    }
    // The base isn't called, since only the number of calls matters.
    void dress(ItemSprite&) const override { ++dressed; }
};

const char* const STAYS = "[没有放下，物品仍在原位。]";

// A shop of 8 x 6 cells above a bag of 4 x 4, each cell 50 units wide.
struct IllustratedGridTest : Player {
    GameState state;
    Owner owner{log}, bag_owner{log};
    CountingGrid& shop = root.add<CountingGrid>();
    IllustratedGrid& bag = root.add<IllustratedGrid>();

    IllustratedGridTest() {
        state.individual_items = true;
        state.inventories.set("shop", Dict{{"size", Cell(8, 6)}, {"kind", "shop"}, {"owner", 0}});
        state.inventories.set("bag", Dict{{"size", Cell(4, 4)}, {"kind", "bag"}, {"owner", 0}});
        shop.place({0, 0, 400, 300});
        bag.place({0, 400, 200, 200});
        shop.on(shop.cell_selected, [this](Cell cell) { selected(cell); });
        show();
    }
    void selected(Cell cell) { log += "(" + std::to_string(cell.x) + "," + std::to_string(cell.y) + ")"; }
    void show() {
        // Binding comes first, as the loop below asks each grid for the inventory it is bound to.
        shop.bind_drag(&state, "shop", &owner);
        bag.bind_drag(&state, "bag", &bag_owner);
        for (IllustratedGrid* grid : {static_cast<IllustratedGrid*>(&shop), &bag}) {
            const std::string& id = grid->drag_inventory();
            grid->show_inventory(state.inventories[id]["size"].cell(), state.contents(id), 0, state.day);
        }
    }
    // Puts the item into the shop and shows it at once; without that the grid wouldn't know of it
    // and it couldn't be lifted.
    Int add(const std::string& kind, Cell cell, Int quantity = 1, const Dict& properties = {}) {
        Int uid = state.add_item(kind, "shop", cell, quantity, properties);
        EXPECT_GT(uid, 0) << kind;
        show();
        return uid;
    }
    static Point middle(const IllustratedGrid& grid, Cell cell) {
        // The point is worked out from the grid as it lies now, so it stays right after the grid
        // is moved or resized.
        return grid.window_transform() * grid.area(cell).center();
    }
    void drag(Cell from, Point to) {
        touch(pressed, middle(shop, from));
        // A first move of TAP_SLOP turns the press into a drag before the jump to the target.
        touch(moved, middle(shop, from) + Point{TAP_SLOP, 0});
        touch(moved, to);
        touch(released, to);
    }
    // Callers write Cell or Point before a bare pair of numbers, which would fit both overloads.
    void drag(Cell from, Cell to) { drag(from, middle(shop, to)); }
    Cell cell_of(Int uid) { return {state.item(uid)["x"].whole(), state.item(uid)["y"].whole()}; }
    // Draws the whole scene and looks for the text in it, so it tells what can be seen, not what
    // the state holds.
    bool reads(const std::string& text) {
        ReadingCanvas canvas(scene.size());
        scene.draw(canvas);
        return canvas.find(text).has_value();
    }
};

}  // namespace

TEST_F(IllustratedGridTest, a_thing_comes_to_lie_as_it_is_held) {
    const Int crowbar = add("crowbar", {0, 0});
    struct {
        // The crowbar is two cells wide and each case starts where the last one left it. Held by
        // its right cell and dropped on column 3, it begins at column 2. In the last case it would
        // begin at -1, so it stays at 3.
        Cell held, to, lies;
    } const CASES[] = {
        {{1, 0}, {3, 0}, {2, 0}},  // by its right cell
        {{2, 0}, {3, 0}, {3, 0}},  // over its own place
        {{4, 0}, {0, 0}, {3, 0}},  // half outside: it stays
    };
    for (const auto& c : CASES) {
        drag(c.held, c.to);
        EXPECT_EQ(cell_of(crowbar), c.lies);
    }
    EXPECT_EQ(heard(), std::string("[][]") + STAYS);

    // This point lies outside both grids.
    drag({3, 0}, Point{470, 850});
    EXPECT_EQ(heard(), STAYS);
    drag({3, 0}, middle(bag, {0, 0}));  // only who gets it is told
    EXPECT_EQ(heard(), "[]");
    EXPECT_EQ(state.item(crowbar)["inventory"], "bag");
}

TEST_F(IllustratedGridTest, what_is_in_the_air_is_missing_until_the_drag_ends) {
    add("scrap", {0, 0}, 3);
    EXPECT_TRUE(reads("3"));
    touch(pressed, middle(shop, {0, 0}));
    // The number vanishes with the thing, so it is drawn neither in its old cell nor under the
    // finger.
    touch(moved, middle(shop, {5, 3}));
    EXPECT_FALSE(reads("3"));
    scene.tell_everybody(Notice::focus_lost);
    EXPECT_TRUE(reads("3"));
    EXPECT_EQ(heard(), STAYS);
    // The drag is already over, so the late release is neither a drop nor a tap.
    touch(released, middle(shop, {5, 3}));
    EXPECT_EQ(heard(), "");
}

TEST_F(IllustratedGridTest, a_drop_is_judged_once_a_cell_and_again_after_a_change) {
    add("scrap", {0, 0});
    touch(pressed, middle(shop, {0, 0}));
    touch(moved, middle(shop, {4, 4}));
    // The cell was judged when the finger came to it, so nothing more is due until something the
    // judgement rests on changes: the state, a signal of the owner, its context, the day, or a
    // grid drawn for a new day.
    struct {
        std::function<void()> happens;
        int judged;
    } const CASES[] = {
        {[] {}, 0},
        {[&] { state.changed(); }, 1},
        {[&] { owner.customer_left(); }, 1},
        {[&] { owner.context = 1; }, 1},
        {[&] { ++state.day; }, 1},
        {[&] { show(); }, 1},  // a new day: the grid is drawn anew
        {[&] { show(); }, 0},
    };
    for (const auto& c : CASES) {
        c.happens();
        // Set to zero after the change, so only what the three moves cause is counted.
        shop.judged = 0;
        for (float aside : {1.f, 2.f, 3.f}) touch(moved, middle(shop, {4, 4}) + Point{aside, 0});
        EXPECT_EQ(shop.judged, c.judged) << &c - CASES;
    }
    touch(moved, middle(shop, {5, 4}));
    EXPECT_EQ(shop.judged, 1);
}

TEST_F(IllustratedGridTest, only_what_changed_is_made_anew) {
    const Int scrap = add("scrap", {0, 0}, 2);
    add("meal", {3, 3});
    // Counts the sprites that one showing makes anew.
    auto dressed = [&] {
        shop.dressed = 0;
        show();
        return shop.dressed;
    };
    EXPECT_EQ(dressed(), 0);
    state.edit_item(scrap)["quantity"] = 4;
    EXPECT_EQ(dressed(), 1);
    EXPECT_TRUE(reads("4"));
    // Another size doesn't make the sprites anew.
    shop.place({0, 0, 200, 150});
    EXPECT_EQ(dressed(), 0);
    // What a sprite says can depend on the day, so a new one renews both things.
    ++state.day;
    EXPECT_EQ(dressed(), 2);
}

TEST_F(IllustratedGridTest, a_tap_selects_the_cell_where_it_began_and_ended) {
    tap(middle(shop, {2, 1}));
    EXPECT_EQ(heard(), "(2,1)");
    touch(pressed, middle(shop, {2, 1}));
    // Pressed in one cell and released in the next, it selects neither.
    touch(released, middle(shop, {3, 1}));
    shop.place({0, 0, 400, 400});  // there is room below the cells
    // Six rows of 50 end at 300, so 350 is inside the grid but on no cell.
    tap({20, 350});
    for (Notice ends : {Notice::hidden, Notice::focus_lost}) {
        touch(pressed, middle(shop, {2, 1}));
        // Whether the grid is hidden or the focus lost, the press is forgotten, and the release in
        // the same cell selects nothing.
        ends == Notice::hidden ? shop.set_visible(false) : scene.tell_everybody(ends);
        touch(released, middle(shop, {2, 1}));
        shop.set_visible(true);
    }
    // A grid without cells must bear a tap too.
    shop.show_inventory({0, 0}, {}, 0);
    tap({20, 20});
    EXPECT_EQ(heard(), "");
}

TEST_F(IllustratedGridTest, what_is_not_shown_cannot_be_lifted) {
    add("scrap", {0, 0});
    EXPECT_NE(shop.item_at({0, 0}), 0);
    // The state still has the scrap; the grid goes by the contents it was handed.
    shop.show_inventory({8, 6}, {}, 0);  // it lies on the counter
    EXPECT_EQ(shop.item_at({0, 0}), 0);
    drag({0, 0}, Cell(4, 4));
    EXPECT_EQ(heard(), "");
}

TEST_F(IllustratedGridTest, in_a_list_a_finger_that_rests_lifts_a_thing) {
    auto& list = root.add<SmoothScroll>();
    list.place({0, 0, 400, 300});
    shop.move_to(list);
    const Int scrap = add("scrap", {0, 0});
    // A finger that goes off after 0.05 s moves nothing, as that belongs to the list; after 0.2 s
    // it carries the thing along. Resting without moving is a tap at 0.2 s, but at 0.6 s the thing
    // has been lifted and is put back. An empty cell has nothing to lift, so a long rest there
    // still selects it.
    struct {
        Cell held;
        double seconds;
        Point way;
        std::string told;
    } const CASES[] = {
        {{0, 0}, 0.05, {}, "(0,0)"}, {{0, 0}, 0.2, {}, "(0,0)"},  // a slow tap
        {{0, 0}, 0.6, {}, "[]"},                                  // put back
        {{3, 0}, 0.6, {}, "(3,0)"},  {{0, 0}, 0.05, {100, 0}, ""}, {{0, 0}, 0.2, {100, 0}, "[]"},
    };
    for (const auto& c : CASES) {
        touch(pressed, middle(shop, c.held));
        wait(c.seconds);
        touch(moved, middle(shop, c.held) + c.way);
        touch(released, middle(shop, c.held) + c.way);
        EXPECT_EQ(heard(), c.told) << c.seconds;
    }
    // Only the last case moves it: 100 units are two cells of 50.
    EXPECT_EQ(cell_of(scrap), Cell(2, 0));
}

TEST_F(IllustratedGridTest, the_owner_may_carry_out_what_a_tool_does) {
    const Int knife = add("boning_knife", {0, 0}), rat = add("rat", {3, 0});
    // As long as the owner objects, the rat is left alone and the owner's words are what is
    // reported.
    owner.cuts = "先处理完当前操作，再来分肉吧。";
    drag({0, 0}, Cell(3, 0));
    EXPECT_EQ(heard(), "[先处理完当前操作，再来分肉吧。]");
    EXPECT_TRUE(state.has_item(rat));
    owner.cuts.reset();
    state.edit_item(rat)["state"]["locked"] = true;
    drag({0, 0}, Cell(3, 0));  // in vain, but it is said why
    EXPECT_EQ(heard(), "[动物已留用，请先取消留用后再宰杀。]");
    state.edit_item(rat)["state"]["locked"] = false;
    drag({0, 0}, Cell(3, 0));
    EXPECT_EQ(heard(), "[]");
    EXPECT_FALSE(state.has_item(rat));
    // The knife was used and not moved, so it lies where it was lifted.
    EXPECT_EQ(cell_of(knife), Cell(0, 0));
}

TEST_F(IllustratedGridTest, goods_from_outside_are_taken_by_the_screen) {
    auto& parcel = root.add<Control>();
    parcel.place({420, 0, 50, 50});
    for (const char* refusal : {"", "柜台正忙。"}) {
        // An empty refusal lets the goods in. With a text external_drop isn't called, so nothing
        // is logged.
        shop.external_plan = [=](const Value&, const std::string&, Cell) {
            return IllustratedGrid::ExternalPlan{refusal, {2, 1}};
        };
        shop.external_drop = [this](const Value& payload, const std::string& inventory, Cell cell) {
            log += payload["id"].text() + " to " + inventory;
            selected(cell);
        };
        touch(pressed, {440, 20});
        // The parcel is a plain control, so the drag is started by hand while the finger is down.
        parcel.start_drag(Dict{{"type", "phone_delivery"}, {"id", "p1"}});
        touch(moved, middle(shop, {4, 2}));
        touch(released, middle(shop, {4, 2}));
        // The drop is told the cell under the finger, not the pair in the plan.
        EXPECT_EQ(heard(), *refusal ? "" : "p1 to shop(4,2)");
    }
}

// The signs follow from the state and the day. Pickles begun on day 5 have 2 days left that day,
// and on day 9 it stays at 0 and doesn't go below. A pelt of quality 2 gets two of three stars,
// and a single thing gets no number.
TEST(ItemSpriteTest, says_what_the_player_has_to_know) {
    struct {
        Dict item;
        Int day;
        std::string signs;
    } const CASES[] = {
        {{{"kind", "crop"}, {"state", Dict{{"progress", 3}, {"required", 3}}}}, 1, "成熟 "},
        {{{"kind", "crop"}, {"state", Dict{{"progress", 2}, {"required", 3}}}}, 1, ""},
        {{{"kind", "pickling_veg"}, {"state", Dict{{"pickled_on", 5}}}}, 5, "2天 "},
        {{{"kind", "pickling_veg"}, {"state", Dict{{"pickled_on", 5}}}}, 9, "0天 "},
        {{{"kind", "heirloom_pickles"}, {"quantity", 3}}, 1, "腌好 3 "},
        {{{"kind", "rat_meat"}, {"state", Dict{{"fish_species", "crucian"}}}}, 1, "鲫鱼 "},
        {{{"kind", "wolf_pelt"}, {"state", Dict{{"pelt_quality", 2}}}}, 1, "★★☆ "},
        {{{"kind", "crate"}, {"state", Dict{{"box_number", "1234"}}}}, 1, "1234 "},
        {{{"kind", "scrap"}, {"quantity", 1}}, 1, ""},
    };
    for (const auto& c : CASES) {
        std::string signs;
        // Each sign is followed by a space, so its end shows and no signs at all give an empty
        // text.
        for (const auto& sign : ItemSprite(c.item, c.day, c.day).signs) signs += sign.text + " ";
        EXPECT_EQ(signs, c.signs);
    }
}
