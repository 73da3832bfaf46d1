// Whoever adds a way of being out writes one row. This program has a table of its own, linked in place of the
// game's, with one more: a tent by the river.
#include "counter/open_shop.h"
#include "engine/button.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/trips/stays.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/map/exploration_map.h"

namespace {

// The site function hands out this very constant, so the map test can ask for the player's exact
// position without a margin.
constexpr Point RIVER{0.4f, 0.5f};

// He counts as camping for as long as the shop's inventories carry a "tent" entry; with none there
// is no context. The entry gives all three parts: the site with its prefix, the bag he carries,
// and the rain as the obstacle, where an empty text means that nothing keeps him.
std::optional<FieldContext> in_tent(const Exploration& exploration) {
    const Value& tent = exploration.state.inventories["shop"]["tent"];
    if (tent.is_nothing()) return std::nullopt;
    return FieldContext{.site = tent["site"], .bag = tent["bag"].whole(), .obstacle = tent["rain"]};
}

// The prefix ties a site to this row, and the functions see only what follows it: "tent_river"
// arrives as "river". A tent elsewhere still belongs to the row but has no point on the map.
// Leaving erases the entry that in_tent reads, which ends the stay.
constexpr Stay TENT{
    .prefix = "tent_",
    .site = [](const std::string& where) { return where == "river" ? std::optional(RIVER) : std::nullopt; },
    .name = [](const std::string&) -> std::string { return "河边帐篷"; },
    .now = in_tent,
    .leave = [](Exploration& exploration) { exploration.state.inventories.edit("shop").erase("tent"); }};
constexpr const Stay* ALL[] = {&TENT, &FREIGHT_STAY, &MERCHANT_STAY, &OUTING_STAY};

}  // namespace

// constinit makes the compiler refuse a table that would be filled at run time, so no other static
// initialiser can find it still empty.
constinit const std::span<const Stay* const> STAYS = ALL;

namespace {

// Each test starts with him in the tent by the river, in the rain.
struct InTent : ClosedShop {
    // Initialised before the constructor's body runs, since camp() writes it into the tent.
    const Int bag = game->state.first_of("bag");

    InTent() { camp("tent_river", "外面正下着大雨。"); }
    // Replaces the whole entry, so a second call moves the tent or, with an empty rain, clears the
    // weather. The change goes through the cycle's act, and the empty answer shows that nothing
    // refused it.
    void camp(const char* site, const char* rain) {
        const Dict tent{{"site", site}, {"bag", bag}, {"rain", rain}};
        EXPECT_EQ(act([&](DayCycle& copy) {
                      copy.state.inventories.edit("shop")["tent"] = tent;
                      return "";
                  }),
                  "");
        wait(0.1);
    }
    std::string act(const DayCycle::Operation& operation) {
        return game->perform([&] { return game->cycle.act(game->save_store, operation); });
    }
    // The old game is freed before another is made from the same save, so whatever is found
    // afterwards was read back and not left over in memory.
    void restart() {
        game->free();
        game = &root.add<ShopMain>(SaveStore(folder.path + "opening_1"));
        wait(0.1);
    }
    Exploration& outing() { return game->cycle.exploration(); }
    std::string depart(const std::string& place) {
        return game->outside().game.act("depart", Dict{{"bag", bag}, {"place", place}});
    }
};

}  // namespace

TEST_F(InTent, he_is_seen_on_the_map_also_after_a_restart) {
    // The first pass looks at the running game, the second at the one loaded by the restart at the
    // end of the first.
    for (int time : {1, 2}) {
        EXPECT_TRUE(game->outside().visible()) << time;
        EXPECT_FALSE(front().visible());
        EXPECT_EQ(game->outside().find_below<ExplorationMap>("TownMap")->player(), RIVER);
        restart();
    }
}

TEST_F(InTent, the_shop_waits_for_him) {
    EXPECT_EQ(game->cycle.open_shop(), DayCycle::AWAY);
    EXPECT_EQ(game->cycle.night_gate(), DayCycle::AWAY);
    const struct {
        const char* step;
        Value argument;
        const char* refusal;
    } STEPS[] = {{"buy_sign", {}, "请回店设置求购牌。"},
                 {"radar", {}, "先回店歇一歇，再探测周边吧。"},
                 {"delete_place", "homes", "请先回到店铺。"},
                 {"restore_place", "homes", "先回店后再恢复地点。"},
                 {"opening_use", game->state.first_of("bag"), "请回店后打开。"}};
    // The text is compared word for word, because each step refuses with a sentence of its own
    // while he is away.
    for (const auto& [step, argument, refusal] : STEPS)
        EXPECT_EQ(game->outside().game.act(step, argument), refusal) << step;
}

TEST_F(InTent, he_goes_on_from_there_once_nothing_keeps_him) {
    // The rain comes back as the refusal, exactly as camp() wrote it.
    EXPECT_EQ(depart("homes"), "外面正下着大雨。");
    camp("tent_river", "");
    // Trip and minute are both taken before he departs, since departing moves the clock on by the
    // 25 that the trip foretells.
    const Dict trip = outing().departure_trip(bag, "homes", "walk");
    const Int from_shop = outing().state.minute;
    EXPECT_EQ(trip["travel"], 25);
    EXPECT_EQ(depart("homes"), "");
    EXPECT_EQ(outing().state.minute, from_shop + 25);
    EXPECT_EQ(outing().record["transport"]["origin"], "tent_river");
    restart();
    // The departure has to be in the save as well: the game read back finds him at homes and no
    // longer in the tent.
    EXPECT_EQ(field_context(outing()).site, "explore_homes");
}

TEST_F(InTent, he_heals_himself_with_what_he_carries) {
    // The medkit first lies on the shop's floor, out of his reach, and is refused. Moved into the
    // bag under the same id it is accepted, so its place alone makes the difference.
    const Int at_home = game->state.add_item("medkit", "shop", game->state.first_space("medkit", "shop"));
    game->cycle.survival().health = 50;
    EXPECT_EQ(game->outside().game.act("medicine", at_home), "探索中只能使用随身背包里的药物。");
    game->state.put_at(at_home, game->state.inner_id(bag),
                       game->state.first_space("medkit", game->state.inner_id(bag)), false);
    EXPECT_EQ(game->outside().game.act("medicine", at_home), "");
    EXPECT_GT(game->cycle.survival().health, 50);
}

TEST_F(InTent, the_map_leads_home) {
    camp("tent_river", "");
    // The wait after each press gives the screens time to bring up the button that the next press
    // looks for.
    const auto press = [this](const char* button) {
        game->outside().find_below<Button>(button)->press();
        wait(0.1);
    };
    press("CloseExplorationMap");
    press("GoHomeFromMerchant");
    press("SkipJourney");
    EXPECT_FALSE(game->cycle.is_away());
    EXPECT_TRUE(front().visible());
}

TEST_F(InTent, no_way_leads_from_nowhere) {
    // The rain is empty here, so the refusal can come only from "sea" having no point on the map.
    camp("tent_sea", "");
    EXPECT_EQ(depart("homes"), "探索出发位置无效。");
}
