// A saved world comes back into the live objects.
#include <array>

#include "base/mistake.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/business_goal.h"
#include "rules/business/long_term_goal.h"
#include "rules/business/order_business.h"
#include "rules/business/small_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/business/world_events.h"
#include "rules/combat/hand_equipment.h"
#include "rules/day/day_cycle.h"
#include "rules/day/snapshot_migrations.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/old_street.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/cooking.h"
#include "rules/facilities/purification.h"
#include "rules/fishing/fishing_capacity.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/industry/industrial_park.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/trading.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"

namespace {

constexpr Int EVENING = 18 * 60;

void restore_state(GameState& state, const Value& world, const SoundWorld& as_saved) {
    state.individual_items = world["individual_items"].flag();
    ItemPlaces places = as_saved.places;
    // The places were found for the items of the sound world; they are brought along to those of
    // this world before both go into the state together.
    places.follow(as_saved.world["items"], world["items"]);
    state.set_items(world["items"], places);
    state.inventories = world["inventories"];
    state.next_uid = world["next_uid"].whole();
    state.cash = world["cash"].whole();
    state.day = world["day"].whole();
    // A save without a minute gets the morning hour if its phase is "morning", and 18 * 60 = 1080
    // for any other phase, an open shop included.
    state.minute = world.get("minute", world["phase"] == "morning" ? GameState::MORNING : EVENING);
}

void restore_radio(DayCycle& cycle, const Value& world) {
    cycle.long_term().restore(world["long_term"]);
    const Int stage = cycle.long_term().delivered_days.size();
    Dict& inventories = cycle.state.inventories;
    // The default of -1 equals no count, so a shop without a stage has it written even when
    // nothing was delivered and the count is 0.
    if (inventories["shop"].get("street_radio_stage", -1) != stage)
        inventories.edit("shop")["street_radio_stage"] = stage;
    if (cycle.long_term().complete() && !inventories["shop"]["order_radio_ready"].flag())
        inventories.edit("shop")["order_radio_ready"] = true;
}

// What a shop has by now that its save may not know of yet.
void complete(GameState& state) {
    FishingCapacity::ensure(state);
    StoryItemRules::migrate(state);
    SmallOrders::migrate(state);
    OrderBusiness::expand_food_boxes(state);
    state.expand_departure_bags();
    if (state.inventories.has("promotion") && state.inventories["promotion"]["size"].cell() != Cell(4, 3))
        state.inventories.edit("promotion")["size"] = Cell(4, 3);
    if (state.inventories["shop"].has("factory") && !state.inventories["shop"].has("industry"))
        IndustrialPark::ensure(state);
    IndustrialPark::migrate_balance(state);
    WorldEvents::ensure(state, true);
    BusinessGoal::ensure(state);
    Vehicles::ensure(state);
    FreightTrade::migrate_quotes(state);
}

void restore_rent(WeeklyBusiness& weekly, const Value& world) {
    const Int day = world["day"].whole();
    // Without a record the first rent falls due a week on: a world saved on day 3 gets day 10.
    weekly.record =
        world.has("weekly") ? WeeklyBusiness::migrate(world["weekly"], day) : WeeklyBusiness::fresh(day + 7);
}

List restored_report(const Value& world, const WeeklyBusiness& weekly) {
    List report;
    for (const Value& line : world["morning_report"].list()) {
        const bool of_spoiled_food =
            line.text().find("临期") != std::string::npos || line.text().find("变质") != std::string::npos;
        if (!of_spoiled_food) report.push(line);
    }
    // The version is read from the saved world, because weekly has been migrated by now. A record
    // without a version counts as 3 and adds no line.
    if (world["weekly"].get("version", 3) < 3 && weekly.deadline() > 0)
        report.push("租约规则已更新，原欠款保留并给予一周补缴期。" + weekly.warning());
    return report;
}

// Where the player is, and what he knows of the town. Shops from before there was a way out know nothing of
// it.
void restore_outing(Exploration& exploration, const Value& world) {
    exploration.record = world.has("exploration") ? Dict(world["exploration"]) : Exploration::empty_record();
    OldStreet::migrate(exploration);
    exploration.remember_trade();
}

// Whoever fights holds his weapons, also when they lay in the bag as he was saved.
void take_weapons_in_hand(const Exploration& exploration) {
    if (exploration.record["status"] != "combat") return;
    // Read once before the loop; 0 stands for an empty hand. A weapon is taken up only if its uid
    // is above 0, its hand is empty and it lies in the bag, so hands already filled stay as they
    // are.
    const std::array<Int, 2> held = HandEquipment::slots(exploration.state);
    for (Int hand = 0; hand < 2; ++hand) {
        const Int weapon = exploration.record["battle"]["slots"][hand]["uid"].whole();
        const bool is_free = held[static_cast<std::size_t>(hand)] == 0;
        if (weapon > 0 && is_free && exploration.state.item(weapon)["inventory"] == exploration.bag_grid())
            HandEquipment::equip(exploration.state, weapon, hand, exploration.bag_grid());
    }
}

void restore_survival(Survival& survival, const Value& world) {
    const Int yesterday = world["day"].whole() - 1;
    // A world without this record counts as settled up to yesterday: on day 5 last_day becomes 4,
    // so day 5 is still to be settled.
    survival.restore(world.has("survival") ? world["survival"]
                                           : Dict{{"stamina", 100}, {"last_day", yesterday}});
}

void expect_form_of_today([[maybe_unused]] const Value& world) {
#ifdef KESTRAVIN_CHECKED
    // The migrations run on a copy and must change nothing in a world that claims today's form.
    // Without the checks built in, the function is empty.
    Value migrated = world;
    SnapshotMigrations::bring_up_to_date(migrated);
    if (!(migrated == world)) mistake("an action has left something in the form of an older save");
#endif
}

}  // namespace

std::string DayCycle::restore(const SaveSnapshot& snapshot) {
    if (!snapshot.error().empty()) return snapshot.error();
    // A copy is migrated, so a refusal leaves both the snapshot and this shop as they were.
    Value world = snapshot.world();
    if (snapshot.is_of_today())
        expect_form_of_today(world);
    else if (std::string refusal = SnapshotMigrations::bring_up_to_date(world); !refusal.empty())
        return refusal;
    // Has to come before _bring_in(), which takes the places of the items from it.
    _sound = snapshot.found_sound();
    _bring_in(world);
    return "";
}

// Nothing in it fails.
void DayCycle::_bring_in(const Value& world) {
    const Int yesterday = world["day"].whole() - 1;
    // The order counts: complete() needs the state filled, the report needs the migrated lease,
    // and trading_open needs both phase and lease.
    restore_state(state, world, _sound);
    restore_radio(*this, world);
    complete(state);
    restore_rent(weekly(), world);
    restore_survival(survival(), world);
    restore_outing(exploration(), world);
    purification().last_day = world.get("purification_day", yesterday);
    cooking().last_day = world.get("cooking_day", yesterday);
    husbandry.last_settled_day = world["herd_day"].whole();
    farming.last_settled_day = world["farm_day"].whole();
    phase = world["phase"].text();
    trading.trading_open = phase == "open" && !weekly().ended();
    morning_report = restored_report(world, weekly());
    // Pushed after restored_report() has set the list, since that assignment would otherwise drop
    // the line.
    if (trading.restore(world)) morning_report.push("已校正旧供货单的升级设备报价，已购设备保持原样。");
    // A missing version is read as 2, so the visits are prepared only for a save that says 1.
    if (world["inventories"]["shop"]["small_orders"].get("version", 2) == 1)
        BulkOrders::prepare_visits(trading);

    // Needs both the items and the exploration record in place, as it looks up the weapons of the
    // battle in the restored state.
    take_weapons_in_hand(exploration());

    state.changed();
    trading.changed();
    changed();
}
