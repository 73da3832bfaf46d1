/*
 * Exercises the two steps of hatching, starting a batch and collecting its chicks, along with the
 * check of stored batch records. Each step first asks for a preview, a dict whose "error" is empty
 * when the step may go ahead, and then hands that dict back to carry the step out. A preview taken
 * before the state changed is refused, so the tests keep some of them on purpose to use them too
 * late. The running batch lives in the incubator's own state under "incubation".
 */
#include "rules/livestock/incubation.h"

#include "base/text.h"
#include "items/empty_shop.h"

namespace {

struct IncubationTest : EmptyShop {
    const Int incubator = add("incubator"), coop = add("coop");
    // Both entries make an egg eligible here; an egg added without them is an ordinary one and
    // gets refused.
    const Dict fertile{{"fertilized", true}, {"hatch_seed", 77}};

    Int egg(Int units = 1, const std::string& inventory = "shop") {
        return add("egg", fertile, units, inventory);
    }
    // Takes a new preview for each call, so a refusal from here is never caused by a stale one.
    std::string start(Int egg) {
        return Incubation::start(state, Incubation::start_preview(state, incubator, egg)).error;
    }
    std::string may_start(Int egg) { return Incubation::start_preview(state, incubator, egg)["error"]; }
    const Value& batch() { return state_of(incubator)["incubation"]; }
};

}  // namespace

TEST_F(IncubationTest, takes_one_fertile_egg_from_where_the_player_can_reach) {
    // Uid 0 stands for no egg chosen and gets its own message, not the one for an unsuitable egg.
    EXPECT_EQ(may_start(0), "请先选择一枚受精蛋。普通鸡蛋不能孵化。");
    // The bin is tied to the coop only through "owner", which the lock on the coop relies on
    // further down.
    state.inventories.set("egg_bin_2", Dict{{"size", Cell(6, 4)}, {"kind", "egg_bin"}, {"owner", coop}});
    const Int in_crate = egg(1, inside(add("crate"))), in_bag = egg(1, inside(add("bag"))),
              in_bin = egg(1, "egg_bin_2"), inside_it = egg(1, inside(incubator)), plain = add("egg"),
              kept = egg();
    state.toggle_lock(kept);
    const char* const REFUSED = "请选择店内未留用、未变质的受精蛋。";
    const std::pair<Int, const char*> CASES[] = {{in_crate, ""},    {in_bin, ""},     {inside_it, ""},
                                                 {in_bag, REFUSED}, {plain, REFUSED}, {kept, REFUSED}};
    for (const auto& [uid, refusal] : CASES) EXPECT_EQ(may_start(uid), refusal) << uid;
    std::vector<Int> offered;
    // The offered list must agree with the single previews: exactly the three eggs whose refusal
    // was empty, in the order they were added.
    for (const Value& item : Incubation::candidates(state, incubator)) offered.push_back(item["uid"].whole());
    EXPECT_EQ(offered, (std::vector<Int>{in_crate, in_bin, inside_it}));

    state.toggle_lock(coop);
    EXPECT_EQ(may_start(in_bin), REFUSED) << "the coop is kept, and all that belongs to it";
    // The egg in the crate was accepted above, so this refusal can only come from the lock on the
    // incubator.
    state.toggle_lock(incubator);
    EXPECT_EQ(may_start(in_crate), "请选择店内未留用的孵蛋器。");
}

TEST_F(IncubationTest, the_egg_decides_about_its_chick) {
    const Int eggs = egg(2);
    // Made while the stack holds 2 eggs and kept for two later attempts.
    const Dict quote = Incubation::start_preview(state, incubator, eggs);
    // Worked out before the start, since the batch must hold the very chick that the egg already
    // determines.
    const Dict first = Incubation::egg_chick(state.item(eggs));
    EXPECT_EQ(Incubation::start(state, quote).message, "已放入一枚受精蛋，无需燃料，睡一晚即可领取雏鸡。");
    EXPECT_EQ(quantity(eggs), 1);
    // An egg set on day 1 is ready on day 2, and one egg makes a batch of one with that one still
    // left.
    EXPECT_EQ(
        batch(),
        (Dict{{"version", 2}, {"started", 1}, {"ready", 2}, {"total", 1}, {"left", 1}, {"chick", first}}));
    EXPECT_EQ(Incubation::item_error(state.item(incubator), 1), "");
    EXPECT_EQ(may_start(eggs), "这批还在孵化或等待领取，请先安置雏鸡。");
    // An occupied incubator is reported ahead of a stale preview: the same quote gets the other
    // message once the record is gone.
    EXPECT_EQ(Incubation::start(state, quote).error, "这批还在孵化或等待领取，请先安置雏鸡。");

    // Frees the incubator by hand. The quote still fails, because the stack has shrunk from 2 eggs
    // to 1 since it was made.
    state.edit_item(incubator)["state"].erase("incubation");
    EXPECT_EQ(Incubation::start(state, quote).error, "受精蛋或孵化状态已变化，请重新确认。");
    EXPECT_EQ(start(eggs), "");
    // The last egg of the stack was used, so the item itself disappears instead of staying with
    // quantity 0.
    EXPECT_FALSE(state.has_item(eggs));
}

TEST_F(IncubationTest, chicks_wait_until_a_coop_has_room) {
    EXPECT_EQ(start(egg()), "");
    // Copied, because batch() returns a reference into the state and the record is removed once
    // the chick has moved out.
    const Value chick = batch()["chick"];
    auto quote = [&] { return Incubation::collect_preview(state, incubator, coop); };
    EXPECT_EQ(quote()["error"], "还需等待1晚。");
    state.day = 2;
    // A dead chicken takes up room as well: with two living ones it fills the coop's three places,
    // and removing the body leaves space for one chick.
    const Int body = add_into(coop, "chicken", {{"dead", true}});
    add_into(coop, "chicken");
    add_into(coop, "chicken");
    EXPECT_EQ(quote()["error"], "鸡舍已满，雏鸡保留在孵蛋器等待安置。");
    EXPECT_EQ(Incubation::collect(state, quote()).error, "鸡舍已满，雏鸡保留在孵蛋器等待安置。");

    state.erase_item(body);
    const Dict seen = quote();
    // Even an unrelated new item makes the earlier preview stale; a new preview right after it
    // goes through.
    add("scrap");
    EXPECT_EQ(Incubation::collect(state, seen).error, "鸡舍或孵化状态已变化，请重新确认。");
    EXPECT_EQ(Incubation::collect(state, quote()).message, "已安置1只雏鸡，0只仍待领取。");
    EXPECT_TRUE(batch().is_nothing());
    // Uids are handed out in rising order, so the one before next_uid belongs to the newest item,
    // here the placed chick.
    const Dict& hatched = state_of(state.next_uid - 1);
    EXPECT_EQ(hatched["sex"], chick["sex"]);
    EXPECT_EQ(hatched["traits"], chick["traits"]);
    EXPECT_EQ(hatched["hatched_on"], 2);
    EXPECT_EQ(quote()["error"], "没有可领取的雏鸡。");
}

TEST_F(IncubationTest, batches_of_older_shops_come_out_in_parts) {
    // An older record has neither "version" nor "chick"; with 4 in total and 3 left, one chick is
    // already gone.
    const Dict old{{"started", 1}, {"ready", 4}, {"total", 4}, {"left", 3}};
    state.edit_item(incubator)["state"]["incubation"] = old;
    state.day = 4;
    add_into(coop, "chicken");
    // One chicken in a coop for three leaves two places, so two of the three waiting chicks move
    // in and 3 - 2 = 1 stays in the record.
    EXPECT_EQ(Incubation::collect(state, Incubation::collect_preview(state, incubator, coop)).message,
              "已安置2只雏鸡，1只仍待领取。");
    EXPECT_EQ(batch()["left"], 1);
    // As the record holds no chick, the expected traits are worked out from the incubator, the
    // batch as it stood before collecting, and the number 2.
    EXPECT_EQ(state_of(state.next_uid - 1)["traits"],
              Incubation::chick_for_batch(incubator, old, 2)["traits"]);
}

TEST_F(IncubationTest, its_record_is_checked_in_saves) {
    const Dict sound{{"version", 2}, {"started", 1},
                     {"ready", 2},   {"total", 1},
                     {"left", 1},    {"chick", Dict{{"sex", "male"}, {"traits", List{"meaty"}}}}};
    auto fault = [](const char* kind, const KeyView& key, const Value& value) {
        return Incubation::item_error(Dict{{"kind", kind}, {"state", Dict{{key, value}}}}, 3);
    };
    // Changes or adds one entry in a copy of the sound record, so each refusal below can be traced
    // to that entry alone.
    auto with = [&](const KeyView& key, const Value& value) {
        Dict record = sound;
        record.set(key, value);
        return fault("incubator", "incubation", record);
    };
    EXPECT_EQ(fault("incubator", "incubation", sound), "");
    EXPECT_EQ(fault("stove", "incubation", sound), "孵化记录无效。");
    EXPECT_EQ(fault("scrap", "fertilized", true), "受精蛋标记无效。");
    EXPECT_EQ(fault("egg", "hatch_seed", "7"), "受精蛋记录无效。");
    // A fractional type is refused even though 1.0 equals the sound value 1.
    EXPECT_EQ(with("left", 1.0), "孵化数值无效。");
    // Two chicks can't be left of a total of 1, and in the next case a start on day 4 lies after
    // the ready day 2.
    EXPECT_EQ(with("left", 2), "孵化日期或数量无效。");
    EXPECT_EQ(with("started", 4), "孵化日期或数量无效。");
    // An entry the record doesn't know is an error too, so a new field needs the check extended
    // along with it.
    EXPECT_EQ(with("more", 1), "雏鸡记录无效。");
    EXPECT_EQ(with("version", 1), "孵化记录无效。");
    EXPECT_EQ(with("chick", Dict{{"sex", "male"}, {"traits", List{"prolific"}}}), "雏鸡记录无效。");
}
