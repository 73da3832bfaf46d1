// Packing for an outing, and changing what he wears and holds with what he has packed.
#include "new_shop_outing.h"
#include "rules/combat/hand_equipment.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/outing_equipment.h"
#include "rules/items/armor.h"
#include "rules/trips/vehicles.h"

namespace {

// Its helpers build the step dictionaries that DepartureLoadout::perform takes and the request of
// the outing_equip action, so a test spells out only what matters to it. The methods under test
// answer with an empty string on success, or with the words the player reads.
struct Packing : NewShopOuting {
    // The item goes to the first spot that first_spot finds, turned if need be. The uid comes out
    // through the capture, and 0 fails the test here, where the kind is still known.
    Int add(const std::string& kind, const std::string& inventory = "shop", Int quantity = 1,
            const Dict& properties = {}) {
        Int uid = 0;
        set([&](Shop& shop) {
            const auto [cell, rotated] = shop.state.first_spot(kind, inventory);
            uid = shop.state.add_item(kind, inventory, cell, quantity, properties, rotated);
        });
        EXPECT_NE(uid, 0) << kind;
        return uid;
    }
    // Ownership is entered before ensure runs, because the tests use the cargo inventory
    // vehicle_bicycle straight afterwards.
    void own(const std::string& vehicle) {
        set([&](Shop& shop) {
            shop.state.inventories.edit("shop")["vehicles"]["owned"][vehicle] = 1;
            Vehicles::ensure(shop.state);
        });
    }
    std::string inside(const std::string& kind) { return state().inner_id(first(kind)); }

    // A uid of 0 empties the hand at that index. This hides the hold of NewShopOuting, which
    // therefore has to be called by its qualified name.
    static Dict hold(Int uid, Int index) { return {{"type", "slot"}, {"uid", uid}, {"index", index}}; }
    static Dict put(Int uid, const std::string& destination, Cell cell, const std::string& vehicle = "walk") {
        return {{"type", "arrange"},
                {"uid", uid},
                {"destination", destination},
                {"cell", cell},
                {"vehicle", vehicle}};
    }
    // Names the first bag and, by default, walking. The test outside counts on that, since he has
    // left by bicycle there and the change must work all the same.
    std::string equip(const std::string& kind, Int uid, Int slot = 0, const std::string& vehicle = "walk") {
        return act(
            "outing_equip",
            Dict{{"kind", kind}, {"uid", uid}, {"slot", slot}, {"bag", first("bag")}, {"vehicle", vehicle}});
    }
    using Hands = std::array<Int, 2>;
    Hands held() { return HandEquipment::slots(state()); }
};

TEST_F(Packing, moves_nothing_in_the_shop_until_he_agrees) {
    const Int knife = first("small_knife"), water = first("water"), cigarettes = first("cigarette");
    const Value before = state().items();
    DepartureLoadout draft(state());
    const std::string bag = draft.inventory();
    ASSERT_EQ(draft.perform(hold(knife, 0)), "");
    ASSERT_EQ(draft.perform(put(water, bag, {0, 0})), "");
    // The stack holds 4. Moving 3 leaves 1 under the old uid, and the 3 become a stack of their
    // own in the bag.
    ASSERT_EQ(draft.move(cigarettes, true, 3), "");
    EXPECT_NE(draft.perform(put(first("meal"), bag, {0, 0})), "");  // refused, and not among the steps
    EXPECT_EQ(draft.operations().size(), 3);
    EXPECT_EQ(state().items(), before);

    Dict packet = draft.packet();
    packet.set("vehicle", "walk");
    ASSERT_EQ(act("prepare_loadout", packet), "");
    EXPECT_EQ(state().items(), draft.state.items());
    // The packet is replayed on the shop, and an equal counter shows that new stacks get the same
    // uids as in the draft. Otherwise later steps could name the wrong item.
    EXPECT_EQ(state().next_uid, draft.state.next_uid);
    EXPECT_EQ(held(), (Hands{knife, 0}));
    EXPECT_EQ(state().inventories[bag]["combat_loadout"], Value(List{knife, 0}));
    EXPECT_EQ(state().item(cigarettes)["quantity"], 1);
    // The water and the split-off cigarettes. The knife is in his hand and does not count as lying
    // in the bag.
    EXPECT_EQ(state().contents(bag).size(), 2);
}

TEST_F(Packing, is_void_when_the_shop_has_changed) {
    DepartureLoadout draft(state());
    ASSERT_EQ(draft.move(first("cigarette"), true, 3), "");
    set([&](Shop& shop) { shop.state.inventories.edit("shop")["tutorial"]["step_id"] = "lights"; });
    Dict packet = draft.packet();
    // Applied to a copy, so that the shop itself still awaits the packet in the second half of the
    // test.
    GameState target = state();
    EXPECT_EQ(DepartureLoadout::apply(target, packet), "");  // a lesson that he took meanwhile is no change

    // Merely shifting a crate on the floor is enough to void the packet, for its steps name cells
    // that may no longer be free.
    ASSERT_EQ(state().move_item(first("crate"), "shop", {0, 8}, false), "");
    packet.set("place", "homes");
    for (const char* action : {"prepare_loadout", "depart_loadout"})
        EXPECT_EQ(act(action, packet), "店里的物资有变化，再核对一下出发清单吧。");
}

TEST_F(Packing, takes_the_bag_he_likes_or_the_largest_on_the_floor) {
    const Int small = first("bag"), large = add("large_bag"), other = add("bag");
    EXPECT_EQ(DepartureLoadout::select_bag(state()), large);
    // A bag asked for by uid wins over a larger one.
    EXPECT_EQ(DepartureLoadout::select_bag(state(), other), other);
    set([&](Shop& shop) {
        for (const Int bag : {large, other}) shop.state.remove_item_tree(bag);
    });
    // The bag asked for is gone by now, so the choice falls back on what is left.
    EXPECT_EQ(DepartureLoadout::select_bag(state(), large), small);

    set([&](Shop& shop) { shop.state.remove_item_tree(small); });
    // Without a bag the draft can still be built, with uid 0 and empty hands, but it refuses
    // steps, and its packet cannot be applied.
    DepartureLoadout draft(state());
    EXPECT_EQ(draft.bag_uid, 0);
    EXPECT_EQ(draft.slots(), (std::vector<Int>{0, 0}));
    EXPECT_EQ(draft.perform(hold(first("small_knife"), 0)), "店里还没有可用的背包，备好一个再出发吧。");
    EXPECT_EQ(DepartureLoadout::apply(state(), draft.packet()), "背包已经变化。");
}

TEST_F(Packing, settles_what_the_hands_hold) {
    const std::string bag = inside("bag");
    const Int knife = add("knife", bag), rifle = add("rifle", bag),
              broken = add("machete", "shop", 1, {{"durability", 0}});
    DepartureLoadout draft(state());
    using Slots = std::vector<Int>;
    // Nothing was chosen yet, so the draft fills the hands from the bag. The rifle comes first
    // although the knife was packed before it.
    EXPECT_EQ(draft.slots(), (Slots{rifle, knife}));

    ASSERT_EQ(draft.perform(hold(knife, 0)), "");  // from the other hand, which stays empty
    EXPECT_EQ(draft.slots(), (Slots{knife, 0}));
    EXPECT_EQ(draft.state.item(rifle)["inventory"], bag);
    EXPECT_EQ(draft.perform(hold(broken, 1)), "请选择可用武器或盾牌。");

    ASSERT_EQ(draft.perform(hold(0, 0)), "");
    // An empty hand that was chosen differs from one never settled: the rifle lies in the bag
    // again, yet a new draft on this state does not take it up.
    DepartureLoadout later(draft.state);
    EXPECT_EQ(later.slots(), (Slots{0, 0}));  // as he chose
}

TEST_F(Packing, refuses_what_cannot_be_taken_along) {
    own("bicycle");
    add("equipment_cabinet");
    const std::string bag = inside("bag"), cabinet = inside("equipment_cabinet");
    // The bench is no weapon, but being in the cabinet it is refused for its place, while water on
    // the floor is refused for its kind. So the place is checked first.
    const Int locked_away = add("repair_bench", cabinet), water = first("water"), crate = first("crate");
    // All steps run on one draft, so a refusal that left something behind would show in the
    // comparison below. The bicycle is owned, yet its cargo stays closed as long as a step names
    // walking.
    const struct {
        Dict step;
        const char* refusal;
    } CASES[] = {
        {{}, "准备操作无效。"},
        {{{"type", "bag"}, {"uid", crate}}, "请选择店内背包。"},
        {{{"type", "fly"}, {"uid", water}}, "未知准备操作。"},
        {{{"type", "slot"}, {"index", 0}}, "请选择物品。"},
        {hold(water, 2), "装备位置无效。"},
        {hold(water, 0), "请选择可用武器或盾牌。"},
        {hold(locked_away, 0), "请选择店内或随身武器。"},
        {{{"type", "preload"}}, "先在左右手安排可用的枪械，再一键装弹。"},
        {{{"type", "armor"}, {"uid", 0}}, "请选择店内护甲。"},
        {put(water, bag, {0, 0}, "truck"), "请选择本次携带的载具。"},
        {put(water, "vehicle_bicycle", {0, 0}), "只能整理本次可使用的库存。"},
        {put(water, "hands", {0, 0}), "只能整理本次可使用的库存。"},
        {put(first("bag"), "vehicle_bicycle", {0, 0}, "bicycle"), "这是本次出发背包，请把物资装进去。"},
        {put(water, bag, {9, 9}), GameState::OUT_OF_ROOM},
        {{{"type", "move"}, {"uid", crate}, {"into_bag", true}, {"count", 1}}, "这件物品不能装入随身背包。"},
        {{{"type", "move"}, {"uid", water}, {"into_bag", true}, {"count", 2}}, "物品数量已经变化。"},
        {{{"type", "move"}, {"uid", water}, {"into_bag", false}, {"count", 1}}, "物品已经在这里。"},
        {{{"type", "pack"}, {"uid", crate}, {"vehicle", "walk"}, {"destination", bag}, {"count", 1}},
         "这件物品不能作为物资装入。"},
    };
    DepartureLoadout draft(state());
    const Value before = draft.state.items();
    for (const auto& [step, refusal] : CASES) EXPECT_EQ(draft.perform(step), refusal) << Value(step).text();
    EXPECT_EQ(draft.state.items(), before);
    EXPECT_FALSE(draft.has_changes());

    // What was out of reach for the hands may still be carried out of the cabinet to the floor,
    // and the bag may be moved about the shop.
    EXPECT_EQ(draft.perform(put(locked_away, "shop", {4, 8})), "");
    EXPECT_EQ(draft.perform(put(first("bag"), "shop", {0, 8})), "");
    // Choosing the same bag again changes nothing but counts as a step. Two steps are recorded
    // already, so 510 more reach the limit of 512, and the next one is refused.
    for (Int step = draft.operations().size(); step < 512; ++step)
        ASSERT_EQ(draft.perform(Dict{{"type", "bag"}, {"uid", draft.bag_uid}}), "");
    EXPECT_EQ(draft.perform(Dict{{"type", "bag"}, {"uid", draft.bag_uid}}),
              "调整次数过多，请重新打开准备界面。");
}

TEST_F(Packing, outside_he_changes_weapons_with_what_he_carries) {
    own("bicycle");
    const std::string bag = inside("bag"), cargo = "vehicle_bicycle";
    const Int knife = first("small_knife"), pistol = add("pistol", cargo), club = add("wood_club", bag),
              coat = add("padded_coat", cargo), at_home = add("crowbar");
    ASSERT_EQ(equip("weapon", club, 1), "");  // before the door, too
    NewShopOuting::hold("small_knife");
    ASSERT_EQ(act("depart", trip("homes", false, "bicycle")), "");

    ASSERT_EQ(equip("weapon", pistol, 0), "");  // whatever bag and vehicle are named
    EXPECT_EQ(held(), (Hands{pistol, club}));
    // The knife goes where the pistol came from, which is the cargo and not the bag.
    EXPECT_EQ(state().item(knife)["inventory"], cargo);
    EXPECT_EQ(state().inventories[bag]["combat_loadout"], Value(List{pistol, club}));
    // The club is in the other hand, so the two change places. The draft in the shop does
    // otherwise and leaves the other hand empty.
    ASSERT_EQ(equip("weapon", club, 0), "");
    EXPECT_EQ(held(), (Hands{club, pistol}));
    ASSERT_EQ(equip("weapon", 0, 1), "");
    // With nothing taken in exchange, a weapon put away goes to the bag, even though this one came
    // from the cargo.
    EXPECT_EQ(state().item(pistol)["inventory"], bag);

    // The pistol is in the bag and within reach, so its rows fail on the slot or the kind alone.
    // Armor with uid 0 means taking it off, which is refused while none is worn.
    const struct {
        const char* kind;
        Int uid, slot;
        const char* refusal;
    } CASES[] = {{"weapon", at_home, 0, "只能选择本次背包、载具或已穿戴的装备。"},
                 {"weapon", pistol, 2, "请选择主手或副手。"},
                 {"hat", pistol, 0, "装备操作无效。"},
                 {"armor", 0, 0, "请选择护甲。"},
                 {"armor", pistol, 0, "请选择护甲。"}};
    for (const auto& [kind, uid, slot, refusal] : CASES) EXPECT_EQ(equip(kind, uid, slot), refusal);

    ASSERT_EQ(equip("armor", coat), "");
    EXPECT_EQ(Armor::worn(state()), coat);
    ASSERT_EQ(equip("armor", 0), "");
    EXPECT_EQ(state().item(coat)["inventory"], bag);

    shop->state.edit_item(pistol)["state"]["repair_owner"] = "customer_1";  // who only wants it mended
    EXPECT_FALSE(OutingEquipment::accessible(shop->cycle, pistol));
    // The request is empty, so the answer shows that a fight is noticed before the request is read
    // at all.
    town().record.set("status", "combat");
    EXPECT_EQ(OutingEquipment::equip(shop->cycle, Dict()), "请先结束战斗，再调整状态装备。");
}

}  // namespace
