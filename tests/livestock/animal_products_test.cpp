/*
 * Checks how the goods of a coop or cage get into the home's own bin. The bin's id joins its name
 * to the uid of its home; it is made or enlarged on demand and takes goods until neither a stack
 * nor a cell has room. The fixture adds both homes to an empty shop, and stacks() reads the
 * quantities back in the order the bin lists them.
 */
#include "rules/livestock/animal_products.h"

#include "items/empty_shop.h"

namespace {

struct AnimalProductsTest : EmptyShop {
    const Int coop = add("coop"), cage = add("cage");

    std::vector<Int> stacks(const std::string& bin, Int owner) {
        std::vector<Int> quantities;
        for (const Value& item : state.contents(AnimalProducts::inventory_id(owner, bin)))
            quantities.push_back(item["quantity"].whole());
        return quantities;
    }
};

using Stacks = std::vector<Int>;

}  // namespace

TEST_F(AnimalProductsTest, have_bins_of_their_own) {
    EXPECT_EQ(AnimalProducts::ensure(state, cage, "egg_bin"), "");
    EXPECT_EQ(AnimalProducts::ensure(state, cage, "nursery"), "");
    EXPECT_EQ(AnimalProducts::ensure(state, 99, "manure_bin"), "");
    EXPECT_EQ(AnimalProducts::ensure(state, cage, "manure_bin"), "manure_bin_2");

    // A small bin of an older shop grows and keeps what it holds.
    state.inventories.set("egg_bin_1", Dict{{"size", Cell(2, 2)}, {"kind", "egg_bin"}, {"owner", coop}});
    // The egg lies in the last cell of the 2 by 2 bin, so it shows that growing to 6 by 4 moves
    // nothing.
    const Int egg = state.add_item("egg", "egg_bin_1", {1, 1});
    EXPECT_EQ(AnimalProducts::ensure(state, coop, "egg_bin"), "egg_bin_1");
    EXPECT_EQ(state.inventories["egg_bin_1"]["size"].cell(), Cell(6, 4));
    EXPECT_EQ(state.item_at("egg_bin_1", {1, 1}), egg);
}

TEST_F(AnimalProductsTest, fill_stacks_then_cells_until_the_bin_is_full) {
    EXPECT_EQ(AnimalProducts::produce(state, coop, "egg", 7), 7);
    // Three top up the stack of 7 to its limit of 10, the other seven open a new one.
    EXPECT_EQ(AnimalProducts::produce(state, coop, "egg", 10), 10);
    EXPECT_EQ(stacks("egg_bin", coop), (Stacks{10, 7}));
    // Every night's fertile eggs hatch by their own luck, so they stay apart.
    for (int night = 0; night < 2; ++night) {
        EXPECT_EQ(AnimalProducts::produce(state, coop, "egg", 2, Dict{{"fertilized", true}}), 2);
    }
    EXPECT_EQ(stacks("egg_bin", coop), (Stacks{10, 7, 2, 2}));

    // 24 cells of 5 hold 120, so one is lost and the result counts only what was stored.
    EXPECT_EQ(AnimalProducts::produce(state, cage, "manure", 121), 120);
    EXPECT_EQ(stacks("manure_bin", cage), Stacks(24, 5));
    EXPECT_EQ(AnimalProducts::produce(state, cage, "egg", 1), 0);
    EXPECT_EQ(AnimalProducts::produce(state, coop, "feed", 1), 0);
    EXPECT_EQ(AnimalProducts::produce(state, coop, "egg", -1), 0);
}
