#include "screens/trips/freight_journeys.h"

#include "base/text.h"
#include "rules/day/explore_action.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_departure.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/way.h"
#include "screens/combat/outfit.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/trips/freight_cards.h"
#include "screens/trips/trip_gear.h"

using namespace FreightTrade;

// He is seen on the way, and then it is made. Where nobody stops him, the market opens at once.
static void travel(ExplorationPanel& panel, const std::string& step, const Dict& quote, const Dict& now,
                   const std::string& site) {
    if (panel.is_playing()) return;
    if (const std::string& refusal = now["error"]; !refusal.empty()) return panel.show_travel_error(refusal);
    if (now != quote) return panel.show_travel_error("出发清单已变化，请重新确认。");
    const Way way = way_of(quote);
    const MapJourney::Trip trip{.from = quote["origin"],
                                .to = site,
                                .vehicle = quote["vehicle"],
                                .minutes = way.minutes,
                                .stamina = way.stamina};
    panel.play_map_journey(trip, [&panel, step, quote] {
        panel.dispatch(step, quote, [&panel](const std::string& refusal) {
            if (!refusal.empty()) return panel.say(refusal);
            panel.close_card();
            FreightCards::open_market(panel);
        });
    });
}

void FreightJourneys::depart_to_camp(ExplorationPanel& panel, const Dict& quote) {
    const Int id = quote["id"].whole();
    travel(panel, "freight_depart", quote,
           depart_preview(panel.game.cycle, id, quote["bag"].whole(), quote["vehicle"]),
           FreightDelivery::site_id(id));
}

void FreightJourneys::depart_to_supplier(ExplorationPanel& panel, const Dict& quote) {
    const std::string& id = quote["supplier"];
    travel(panel, "supply_depart", quote,
           FreightSuppliers::depart_preview(panel.game.cycle, id, quote["bag"].whole()),
           FreightSuppliers::site_id(id));
}

void FreightJourneys::drive_on(ExplorationPanel& panel, const Dict& quote) {
    const Int id = quote["id"].whole();
    travel(panel, "freight_continue", quote, continue_preview(panel.game.cycle, id),
           FreightDelivery::site_id(id));
}

// Home. Whether he can go is tried first on a copy of the world.

static void set_out_for_home(ExplorationPanel& panel) {
    const GameState& state = panel.game.state;
    if (panel.is_playing() || !active(state)) return;
    const Trial trial = try_out(panel.game.cycle.snapshot(), [](DayCycle& copy) {
        Dict told;
        return try_explore_action(copy, "freight_return", {}, told);
    });
    if (!trial.error.empty())
        return panel.show_return_error(trial.error, [&panel] { set_out_for_home(panel); });
    const Value now = trip(state);
    panel.play_map_journey({.from = site_of(now),
                            .to = "shop",
                            .vehicle = FreightDelivery::trip_vehicle(now),
                            .minutes = FreightDelivery::trip_minutes(now)},
                           [&panel] {
                               panel.dispatch("freight_return", {}, [&panel](const std::string& refusal) {
                                   if (refusal.empty()) return FreightCards::come_home(panel);
                                   panel.show_return_error(refusal, [&panel] { set_out_for_home(panel); });
                               });
                           });
}

void FreightCards::go_home(ExplorationPanel& panel) {
    const std::string fish = FishingInventory::left_behind(panel.game.cycle);
    if (fish.empty()) return set_out_for_home(panel);
    panel.later([&panel, fish] {  // the question before this one has gone
        panel.ask(fish + "\n\n现在就回家？", [&panel] { set_out_for_home(panel); });
    });
}

// What he brings back stays where it is, so he is told where.
void FreightCards::come_home(ExplorationPanel& panel) {
    const GameState& state = panel.game.state;
    panel.enter_shop(data(state)["last_result"].text() + Outfit::broken(state) +
                     TripGear::left_in(panel.game, panel.departure_vehicle) +
                     TripGear::damage_of(panel.game, panel.departure_vehicle));
}
