#include "rules/day/snapshot_migrations.h"

#include "rules/day/save_snapshot.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/industry/smoke_business.h"
#include "rules/items/game_state.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/rat_traits_migration.h"

namespace {

// What came with a later schema than the save's means nothing in it, and nobody has checked it.
void forget_what_came_later(Value& world) {
    static constexpr struct {
        KeyView entry;
        Int schema;
    } SINCE[] = {{"survival", 2},         {"display", 3},     {"price_tier", 4},  {"relationships", 5},
                 {"purification_day", 6}, {"cooking_day", 7}, {"exploration", 9}, {"long_term", 13}};
    const Int schema = world["schema"].whole();
    for (const auto& [entry, since] : SINCE) {
        if (schema < since) world.erase(entry);
    }
    if (schema < 11) world.edit("survival").erase("health");
}

GameState state_of(const Value& world) {
    GameState state;
    state.individual_items = world["individual_items"].flag();
    state.inventories = world["inventories"];
    state.next_uid = world["next_uid"].whole();
    state.set_items(world["items"]);
    return state;
}

void put_back(Value& world, const GameState& state) {
    world.set("items", state.items());
    world.set("inventories", state.inventories);
    world.set("next_uid", state.next_uid);
}

std::string resize_fish(Value& world) {
    if (world["fish_grid_policy"].whole() >= SnapshotChecks::FISH_GRID_POLICY) return "";
    GameState state = state_of(world);
    if (std::string refusal = state.migrate_fish_sizes(); !refusal.empty()) return refusal;
    put_back(world, state);
    world.set("fish_grid_policy", SnapshotChecks::FISH_GRID_POLICY);
    return "";
}

bool is_old_pelt(const Value& item) {
    return HuntingPelts::supports(item["kind"]) && item["state"].get("pelt_grid_version", 1) < 2;
}

// A pelt that had to move home from the expedition's bag is no find any more.
void bring_pelts_home(Value& world, const GameState& state) {
    for (const Value& uid : state.side_values["pelt_migration_home_uids"].list()) {
        world.edit()["items"][uid]["state"].erase("loot_day");
        List others;
        for (const Value& found : world["exploration"]["loot_uids"].list()) {
            if (found != uid) others.push(found);
        }
        if (world["exploration"].has("loot_uids")) world.edit()["exploration"]["loot_uids"] = others;
    }
}

std::string resize_pelts(Value& world) {
    const auto& items = world["items"].dict();
    if (std::ranges::none_of(items, [](const auto& entry) { return is_old_pelt(entry.value); })) return "";
    GameState state = state_of(world);
    if (std::string refusal = state.migrate_pelt_sizes(); !refusal.empty()) return refusal;
    put_back(world, state);
    bring_pelts_home(world, state);
    return SnapshotChecks::validation_error(world);
}

// The two worlds that the undoing of a merchant's purchase keeps.
void count_meals_in_receipt(Value& world) {
    if (!world["inventories"]["shop"].has("merchant_reset")) return;
    Edit receipt = world.edit("inventories")["shop"]["merchant_reset"];
    for (const Edit& survival : {receipt["before"]["survival"], receipt["after"]["survival"]}) {
        if (!survival.empty() && !survival.has("meals_eaten")) survival["meals_eaten"] = 0;
    }
}

// Once a sign named up to six wishes; now it is one.
void keep_first_wish(Value& world) {
    const Value items = world["items"];
    for (const auto& [uid, item] : items.dict()) {
        if (item["kind"] != "buy_sign" || !item["state"].has("buy_tags")) continue;
        const Value& tags = item["state"]["buy_tags"];
        auto first = std::ranges::find_if(tags.list(), [](const Value& tag) { return tag != ""; });
        List kept{first == tags.list().end() ? Value("") : *first};
        if (tags != kept) world.edit()["items"][uid]["state"]["buy_tags"] = kept;
    }
}

std::string split_stacks(Value& world) {
    if (!world["individual_items"].flag() || world.get("stack_policy", 1) >= SnapshotChecks::STACK_POLICY)
        return "";
    GameState state = state_of(world);
    if (std::string refusal = state.unstack_food(); !refusal.empty()) return refusal;
    put_back(world, state);
    world.set("stack_policy", SnapshotChecks::STACK_POLICY);
    if (world["exploration"].is_dict()) {
        List found = world["exploration"]["loot_uids"];
        for (const auto& [uid, item] : state.items().dict()) {
            if (item["state"].has("loot_day") && !found.contains(uid)) found.push(uid);
        }
        world.edit("exploration")["loot_uids"] = found;
    }
    return SnapshotChecks::validation_error(world);
}

}  // namespace

std::string SnapshotMigrations::bring_up_to_date(Value& world) {
    forget_what_came_later(world);
    RatTraitsMigration::migrate(world.edit());
    if (std::string refusal = resize_fish(world); !refusal.empty()) return refusal;
    if (std::string refusal = resize_pelts(world); !refusal.empty()) return refusal;
    count_meals_in_receipt(world);
    SmokeBusiness::migrate(world);
    AnimalLifecycle::migrate(world.edit("items"));
    keep_first_wish(world);
    return split_stacks(world);
}
