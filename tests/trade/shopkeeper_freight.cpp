// When a camp calls to which he dares to go, he loads whatever it takes, sells that there and comes home.
#include <algorithm>

#include "rules/day/explore_action.h"
#include "rules/trips/carried.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_departure.h"
#include "rules/trips/freight_packing.h"
#include "rules/trips/freight_sale.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/road_fight.h"
#include "rules/trips/vehicles.h"
#include "shopkeeper.h"

using namespace FreightTrade;

// Tries the accepted goods against one inventory after another, in the order Carried::inventories
// lists them. Goods that fit nowhere stay where they are, without a fault.
void Shopkeeper::_load(const Value& call, Int bag, const std::string& vehicle) {
    const GameState& state = _state();
    for (const std::string& target : Carried::inventories(state, bag, vehicle)) {
        for (Int uid : state.uids()) {
            const Value item = state.item(uid);
            if (!accepts(item, call) || item["inventory"] == target) continue;
            // The plan is worked out even for NO_CELL, so both the cell and the plan's error have
            // to be checked before anything is packed.
            const Cell cell = state.first_space(item["kind"], target, item["rotated"].flag(), uid);
            const Dict plan = pack_preview(state, call["id"].whole(), uid, cell, {target, bag, vehicle});
            if (cell != GameState::NO_CELL && plan["error"].text().empty()) _explore("freight_pack_at", plan);
        }
    }
}

// He flees when it goes badly, and is at home then.
void Shopkeeper::_fight_on_the_road() {
    // With no battle on, this returns at once, so _deliver_to_camps can call it after every
    // departure, and also when nobody has departed.
    if (!is_at(_state(), "battle")) return;
    _explore("freight_battle", Dict{{"action", "pause"}, {"argument", false}});
    while (fault.empty() && is_at(_state(), "battle")) {
        const Value battle = trip(_state())["battle"];
        // Asked directly and not through _explore, so a refused retreat is no fault and is tried
        // again next round. At health 34 with retreat still 0 he asks, at 35 he fights on.
        if (battle["health"].whole() < 35 && battle["retreat"].whole() == 0)
            explore_action(_cycle(), _store, "freight_battle", Dict{{"action", "retreat"}, {"argument", {}}});
        // The retreat may already have ended the battle, so the place is looked up again before
        // time moves on.
        if (is_at(_state(), "battle")) _explore("freight_battle", Dict{{"action", "tick"}, {"argument", 20}});
    }
    if (!active(_state()) && was_defeated(_state())) ++defeats;
}

// One call makes at most one trip: once a departure succeeds, active() holds and the remaining
// calls are passed over. With boldness 1, a call of level 2 is skipped.
void Shopkeeper::_deliver_to_camps() {
    if (boldness > 0) {
        _dress_the_wound();
        _take_a_weapon();
    }
    const Int bag = _state().first_of("bag");
    const std::string vehicle = Vehicles::selected(_state());
    const Value calls = data(_state())["demands"];
    for (const Value& call : calls.list()) {
        if (call["level"].whole() > boldness || !demand_open(call, _state().day) || active(_state()))
            continue;
        // Loading comes before the departure preview, so that the preview judges the bag and
        // vehicle as packed. If it refuses, nothing is unloaded here, and the next call's goods
        // are added to what is already in.
        _load(call, bag, vehicle);
        const Dict way = depart_preview(_cycle(), call["id"].whole(), bag, vehicle);
        if (way["error"].text().empty()) _explore("freight_depart", way);
    }
    _fight_on_the_road();
    // Ends here when no call was taken, or when the fight has ended the trip; then there is
    // nothing to sell and no outing is counted.
    if (!active(_state())) return;
    const Value camp = trip(_state())["demand"];
    List goods;
    for (const Value& item : FreightDelivery::trip_goods(_state(), trip(_state())))
        if (accepts(item, camp)) goods.push(item["uid"]);
    const Dict sale = selection_preview(_state(), goods);
    earned_on_the_road += sale["total"].whole();
    _explore("freight_sell_selected", sale);
    _explore("freight_return");
    ++outings;
}
