#include "rules/day/day_cycle.h"

#include "rules/menu/opening_profiles.h"
#include "rules/trips/to_come.h"

DayCycle::DayCycle(GameState& shop, Trading& desk, Husbandry& animals, Farming& fields)
    : state(shop),
      trading(desk),
      husbandry(animals),
      farming(fields),
      phone_orders(*this),
      weekly(shop),
      development(shop),
      long_term(shop),
      exploration(shop, survival),
      purification(shop),
      cooking(shop),
      repair(shop) {
    WorldEvents::ensure(state, state.day > 1);
    BusinessGoal::data(state);
    Vehicles::ensure(state);
    weekly.advance();
    if (state.inventories.has("shop") && !state.inventories["shop"].has("street_radio_stage"))
        state.inventories.edit("shop")["street_radio_stage"] = 0;
    WorldEvents::advance(state, trading.relationships);
    trading.map_log = &exploration;
    if (OpeningProfiles::identity(state) == "scavenger") exploration.unlock_place("scrapyard");
    trading.add_intelligence_offers();
    trading.limit_offers();
    trading.trading_open = false;
}

bool DayCycle::is_away() const { return exploration.active() || MapMerchants::active(state); }

SaveSnapshot DayCycle::snapshot() const {
    const Dict world{
        {"schema", SnapshotChecks::SCHEMA},
        {"stack_policy", SnapshotChecks::STACK_POLICY},
        {"fish_grid_policy", SnapshotChecks::FISH_GRID_POLICY},
        {"weekly", weekly.record},
        {"minute", state.minute},
        {"individual_items", state.individual_items},
        {"cooking_day", cooking.last_day},
        {"purification_day", purification.last_day},
        {"price_tier", trading.price_tier},
        {"display", Dict{{"day", trading.display_day},
                         {"profile", trading.display_profile},
                         {"scores", trading.display_scores}}},
        {"relationships", trading.relationships.snapshot()},
        {"survival", survival.snapshot()},
        {"items", state.items()},
        {"inventories", state.inventories},
        {"next_uid", state.next_uid},
        {"cash", state.cash},
        {"day", state.day},
        {"phase", phase},
        {"morning_report", morning_report},
        {"herd_day", husbandry.last_settled_day},
        {"farm_day", farming.last_settled_day},
        {"customers", trading.customers},
        {"customer_index", trading.customer_index},
        {"generated_day", trading.generated_day},
        {"trade_mode", trading.mode},
        {"basket", trading.basket},
    };
    return SaveSnapshot(world, _sound_world);
}
