// What the street of a fight costs at its fullest: twelve enemies, three fires and a blast. It is drawn anew
// with every frame.
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "base/own_time.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_equipment.h"
#include "rules/items/game_state.h"
#include "screens/combat/battle_view.h"
#include "screens/combat/combat_page.h"
#include "stocked_shop.h"

static Dict crowded_fight() {
    Dict battle = Combat::new_battle_five("homes", 100, 5, 8);
    const Int count = battle["enemies"].size();
    for (Int at = 0; at < count; ++at) {
        const Edit enemy = battle.edit("enemies")[at];
        enemy["spawn_in"] = 0;
        enemy["distance"] = 80 + 150 * at;
        enemy["windup"] = at % 4 == 0 ? 5 : 0;
    }
    List fires;
    for (const Int distance : {300, 800, 1300})
        fires.push(
            Dict{{"kind", "molotov"}, {"distance", distance}, {"fuse", 0}, {"remaining", 60}, {"pulse", 5}});
    battle.set("projectiles", fires);
    battle.set("target", 1);
    battle.set("slots", List{Dict{{"uid", 1}}});
    return battle;
}

static void crowded_street(benchmark::State& run) {
    Screen* screen = Screen::anywhere();
    if (!screen) return run.SkipWithError("nothing can be drawn here");
    Scene scene({480, 860});
    GameState state;
    state.store_item(Dict{{"uid", 1}, {"kind", "hunting_bow"}});
    auto& view = scene.root().add<BattleView>();
    view.site = "homes";
    view.fill();
    Dict battle = crowded_fight();
    while (!BattleView::prepare("homes", battle)) {
    }
    for (Int tick = 0; auto _ : run) {
        battle.set("ticks", tick);  // a blast with every record
        battle.set("explosion_flash", Dict{{"distance", 900}, {"ticks", 1 + tick++ % 2}});
        screen->painter.begin(480, 860);
        const double before = own_seconds();
        if (tick % 6 == 1) {
            view.set_player_equipment(state, battle);
            view.update_battle(battle);
        }
        scene.frame(1 / 60.0);
        scene.draw(screen->painter);
        run.SetIterationTime(own_seconds() - before);
        screen->painter.finish();
        glFinish();  // or the driver's work piles up and is waited for in the middle of a measurement
    }
}
BENCHMARK(crowded_street)->UseManualTime()->Iterations(300)->Unit(benchmark::kMicrosecond);

// What a tick costs the page of a fight, in a shop of 5,000 items: it is refreshed ten times a second.
static void page_after_a_tick(benchmark::State& run) {
    Scene scene({480, 860});
    GameState state;
    fill(state, GameState::MOST_ITEMS - 3);
    state.inventories.set("hands", Dict{{"size", Cell(24, 12)}, {"kind", "hands"}, {"owner", 0}});
    const Int bag = state.add_item("bag", "shop", state.first_space("bag", "shop"));
    const std::string carried = state.inner_id(bag);
    state.add_item("rifle", carried, {0, 0}, 1, Dict{{"loaded", 10}});
    Dict battle = crowded_fight();
    battle.erase("slots");
    Combat(state, carried, battle).choose_initial();
    auto& page = scene.root().add<CombatPage>("homes", CombatHost(),
                                              std::make_shared<ShownFight>(state, carried, battle));
    page.fill();
    scene.settle();
    for (auto _ : run) {
        battle.set("health", 100);  // and he fights on
        Combat(state, carried, battle).act("tick", 1);
        const double before = own_seconds();
        page.refresh(std::make_shared<ShownFight>(state, carried, battle));
        scene.settle();
        run.SetIterationTime(own_seconds() - before);
    }
}
BENCHMARK(page_after_a_tick)->UseManualTime()->Iterations(300)->Unit(benchmark::kMicrosecond);
