/*
 * Builds a running shop and gathers it up again for saving. Shop owns one Parts on the heap, in
 * which trading, the animals, the fields and the cycle all work on the same GameState by
 * reference. DayCycle in turn owns the Subjects, who share that state. Constructing a cycle is
 * more than wiring: it ensures the records it needs, moves the week and the world's events on, and
 * has trading put its offers together, with the counter closed. snapshot() goes the other way,
 * from the live objects to one Dict.
 */
#include "rules/day/day_cycle.h"

#include "rules/business/business_goal.h"
#include "rules/business/long_term_goal.h"
#include "rules/business/phone_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/business/world_events.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/cooking.h"
#include "rules/facilities/purification.h"
#include "rules/facilities/repair.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/shop/shop_development.h"
#include "rules/trade/trading.h"
#include "rules/trips/field_context.h"
#include "rules/trips/vehicles.h"

const char* const DayCycle::LEASE_ENDED = WeeklyBusiness::LEASE_OVER;

// Members are built in the order they are declared, so survival has to stand before exploration,
// which takes a reference to it. While they are built, the cycle's own _subjects is still empty: a
// constructor that gets the cycle must not call its accessors yet.
struct DayCycle::Subjects {
    PhoneOrders phone_orders;
    WeeklyBusiness weekly;
    ShopDevelopment development;
    LongTermGoal long_term;
    Survival survival;
    Exploration exploration;
    Purification purification;
    Cooking cooking;
    Repair repair;

    explicit Subjects(DayCycle& cycle)
        : phone_orders(cycle),
          weekly(cycle.state),
          development(cycle.state),
          long_term(cycle.state),
          exploration(cycle.state, survival),
          purification(cycle.state),
          cooking(cycle.state),
          repair(cycle.state) {}
};

// These are const, yet hand out subjects that can be changed, because a const unique_ptr does not
// make what it points to const.
PhoneOrders& DayCycle::phone_orders() const { return _subjects->phone_orders; }
WeeklyBusiness& DayCycle::weekly() const { return _subjects->weekly; }
ShopDevelopment& DayCycle::development() const { return _subjects->development; }
LongTermGoal& DayCycle::long_term() const { return _subjects->long_term; }
Survival& DayCycle::survival() const { return _subjects->survival; }
Exploration& DayCycle::exploration() const { return _subjects->exploration; }
Purification& DayCycle::purification() const { return _subjects->purification; }
Cooking& DayCycle::cooking() const { return _subjects->cooking; }
Repair& DayCycle::repair() const { return _subjects->repair; }

DayCycle::DayCycle(GameState& shop, Trading& desk, Husbandry& animals, Farming& fields)
    : state(shop),
      trading(desk),
      husbandry(animals),
      farming(fields),
      _subjects(std::make_unique<Subjects>(*this)) {
    WorldEvents::ensure(state, state.day > 1);
    BusinessGoal::ensure(state);
    Vehicles::ensure(state);
    weekly().advance();
    // Written only where it is missing, so a count that is already there survives.
    if (state.inventories.has("shop") && !state.inventories["shop"].has("street_radio_stage"))
        state.inventories.edit("shop")["street_radio_stage"] = 0;
    WorldEvents::advance(state, trading.relationships);
    exploration().remember_trade();
    // A plain pointer into this cycle's Subjects, good only as long as the cycle lives.
    trading.map_log = &exploration();
    trading.add_intelligence_offers();
    // After the offers are added, so that they fall under the limit too.
    trading.limit_offers();
    trading.trading_open = false;
}

// Defined here because the unique_ptr can only delete Subjects where that type is complete.
DayCycle::~DayCycle() = default;

bool DayCycle::is_away() const { return !field_context(exploration()).is_home(); }

std::string DayCycle::away_refusal(const std::string& asked, const std::string& usual) const {
    // Without the :: the name would find this member and not the free function.
    return ::away_refusal(exploration(), asked, usual);
}

SaveSnapshot DayCycle::snapshot() const {
    Dict world{
        {"schema", SnapshotChecks::SCHEMA},
        {"stack_policy", SnapshotChecks::STACK_POLICY},
        {"fish_grid_policy", SnapshotChecks::FISH_GRID_POLICY},
        {"weekly", weekly().record},
        {"long_term", long_term().snapshot()},
        {"minute", state.minute},
        {"individual_items", state.individual_items},
        {"cooking_day", cooking().last_day},
        {"purification_day", purification().last_day},
        {"survival", survival().snapshot()},
        {"exploration", exploration().record},
        {"items", state.items()},
        {"inventories", state.inventories},
        {"next_uid", state.next_uid},
        {"cash", state.cash},
        {"day", state.day},
        {"phase", phase},
        {"morning_report", morning_report},
        {"herd_day", husbandry.last_settled_day},
        {"farm_day", farming.last_settled_day},
    };
    const Dict desk = trading.snapshot();
    // Trading's keys are set last, so one that equals a key above would replace it.
    for (const auto& [key, value] : desk.dict()) world.set(key, value);
    return SaveSnapshot(world, _sound_world);
}

// The state comes first as the others refer to it; on destruction the cycle goes first and the
// state last.
struct Shop::Parts {
    GameState state;
    Trading trading{state};
    Husbandry husbandry{state};
    Farming farming{state};
    DayCycle cycle{state, trading, husbandry, farming};
};

Shop::Shop()
    : _parts(std::make_unique<Parts>()),
      state(_parts->state),
      trading(_parts->trading),
      husbandry(_parts->husbandry),
      farming(_parts->farming),
      cycle(_parts->cycle) {}

Shop::~Shop() = default;
