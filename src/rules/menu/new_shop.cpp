#include "rules/menu/new_shop.h"

#include <algorithm>

#include "base/files.h"
#include "base/outside.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/day/start_up.h"
#include "rules/facilities/blueprints.h"
#include "rules/facilities/material_processing.h"
#include "rules/fishing/fish_stats.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/industry/industrial_park.h"
#include "rules/items/game_state.h"
#include "rules/livestock/chicken_traits.h"
#include "rules/livestock/farming.h"
#include "rules/livestock/husbandry.h"
#include "rules/livestock/rat_traits.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/opening_supplies.h"
#include "rules/menu/release_features.h"
#include "rules/menu/saved_shops.h"
#include "rules/menu/shop_settlement.h"
#include "rules/trade/trading.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"

namespace {

using OpeningSupplies::give, OpeningSupplies::give_all;

GameState empty_shop(const Profession& job, const StartingBag& bag) {
    List plans;
    for (const std::string& plan : Blueprints::common()) plans.push(plan);
    for (const Value& plan : job.plans.list()) {
        if (!plans.contains(plan)) plans.push(plan);
    }
    GameState state;
    state.individual_items = true;
    state.inventories.set(
        "shop",
        Dict{{"size", Cell(10, 12)},
             {"kind", "shop"},
             {"owner", 0},
             {"opening", Dict{{"id", job.id}, {"bag", bag.id}, {"version", 1}, {"profession_revision", 1}}},
             {"smoke_business_revision", 1},
             {"harvest_units", 0},
             {"learned_blueprints", plans}});
    state.cash = job.cash + bag.cash;
    return state;
}

// What a career keeps beside the shop's floor.
void begin_career(GameState& state, const Profession& job) {
    Edit shop = state.inventories.edit("shop");
    if (job.id == "fisher") {
        shop["fishing_profile"] = FishingProfile::initial(true);
    } else if (job.id == "factory_owner") {
        IndustrialPark::ensure(state, true);
    } else if (job.id == "transport_owner") {
        shop["vehicles"] = Dict{{"version", 1},
                                {"owned", Dict{{"bicycle", state.day}}},
                                {"selected", "bicycle"},
                                {"radio_day", state.day}};
        Vehicles::ensure(state);
        FreightTrade::ensure(state);
    }
}

bool give_facilities(GameState& state, const Profession& job) {
    return std::ranges::all_of(job.facilities.list(), [&](const std::string& kind) {
        return give(state, kind, 1, kind == "water_pit" ? Dict{{"water_ml", 2000}} : Dict());
    });
}

bool give_aquarium(GameState& state) {
    constexpr Int GRAMS = 100;
    if (!give(state, "aquarium", 1, Dict{{"starter_aquarium", true}})) return false;
    const Dict clownfish{{"species_id", "clownfish"},
                         {"fish_mass_g", GRAMS},
                         {"length_cm", FishStats::length_for("clownfish", GRAMS)},
                         {"catch_id", 1},
                         {"catch_day", state.day},
                         {"quality", "鲜活"}};
    state.inventories.edit("shop")["fishing_profile"]["next_id"] = 2;
    const std::string inside = state.inner_id(state.first_of("aquarium"));
    return state.add_item("fresh_fish", inside, Cell(0, 0), 1, clownfish) > 0;
}

bool give_animals(GameState& state, const Profession& job) {
    constexpr Int TRAITS = 2;
    const bool rats = job.animal == "rat";
    const Int home = state.first_of(rats ? "cage" : "coop");
    if (home == 0) return false;
    state.edit_item(home)["state"]["feed_kcal"] = 2000;
    state.edit_item(home)["state"]["drink_ml"] = 1000;

    Random chance = Outside::chance();
    for (const std::string& sex : job.sexes.list()) {
        const List traits = rats ? RatTraits::random_traits(chance, TRAITS, sex)
                                 : ChickenTraits::random_traits(chance, sex, TRAITS);
        const Dict grown{{"age", 3},         {"growth", 3},       {"sex", sex},
                         {"breeding", true}, {"body_grid", true}, {"traits", traits}};
        const Cell cell = state.first_space(job.animal, state.inner_id(home), false, 0, grown);
        if (state.add_item(job.animal, state.inner_id(home), cell, 1, grown) == 0) return false;
    }
    return true;
}

bool put_into_basket(GameState& state, const std::string& kind) {
    return std::ranges::any_of(std::array{false, true}, [&](bool rotated) {
        const Cell cell = state.first_space(kind, "vehicle_bicycle", rotated);
        return cell != GameState::NO_CELL &&
               state.add_item(kind, "vehicle_bicycle", cell, 1, Dict(), rotated) > 0;
    });
}

// Some units stay in the basket; the others lie singly on the floor.
bool unload_in_part(GameState& state, const std::string& kind, Int count, Int in_basket) {
    for (Int unit = 0; unit < count; ++unit)
        if (!(unit < in_basket ? put_into_basket(state, kind) : give(state, kind, 1))) return false;
    return true;
}

bool give_goods(GameState& state, const Profession& job) {
    const Dict goods = OpeningProfiles::starter_goods(job);
    for (const auto& [key, count] : goods.dict()) {
        const std::string kind(key.text());
        if (job.basket.has(kind)) {
            if (!unload_in_part(state, kind, count.whole(), job.basket[kind].whole())) return false;
            continue;
        }
        Dict properties;
        if (kind == "crowbar") properties.set("durability", 60);
        if (kind == job.weapon) properties.set("weapon_traits", List{Dict{{"id", "durable"}, {"rank", 1}}});
        if (!give(state, kind, count.whole(), properties)) return false;
    }
    return true;
}

bool bait_rod(GameState& state) {
    const Int rod = state.first_of("fishing_rod_riverwatch");
    Edit profile = state.inventories.edit("shop")["fishing_profile"];
    profile["equipped_rod_uid"] = rod;
    profile["rods"]["riverwatch"] = rod;
    return state.add_item("fishing_bait", state.inner_id(rod), Cell(0, 0), 10) > 0;
}

bool pack_bag(GameState& state, const List& equipment) {
    const std::string bag = state.inner_id(state.first_of("bag"));
    return std::ranges::all_of(state.uids(), [&](Int uid) {
        const std::string kind = state.item(uid)["kind"];
        if (!equipment.contains(kind)) return true;
        const Cell cell = state.first_space(kind, bag, false, uid);
        return cell != GameState::NO_CELL && state.move_item(uid, bag, cell, false).empty();
    });
}

bool furnish(GameState& state, const Profession& job, const StartingBag& bag) {
    const bool fishes = job.id == "fisher";
    return give_all(state, OpeningProfiles::common_furniture()) && give_facilities(state, job) &&
           (!fishes || give_aquarium(state)) && (job.animal.empty() || give_animals(state, job)) &&
           give_all(state, OpeningProfiles::common_provisions()) && give_goods(state, job) &&
           (!fishes || bait_rod(state)) && pack_bag(state, job.bag) && give_all(state, bag.goods);
}

// The first customers are on their way.
SaveSnapshot morning_of(GameState& state) {
    Trading trading(state);
    trading.start_day(state.day);
    Husbandry husbandry(state);
    Farming farming(state);
    return DayCycle(state, trading, husbandry, farming).snapshot();
}

}  // namespace

namespace NewShop {

std::optional<GameState> create(const std::string& id, const std::string& bag_id) {
    const Profession* job = OpeningProfiles::find_profession(id);
    const StartingBag* bag = OpeningProfiles::find_bag(bag_id);
    if (!job || job->announced || !bag) return std::nullopt;
    GameState state = empty_shop(*job, *bag);
    begin_career(state, *job);
    if (!furnish(state, *job, *bag)) return std::nullopt;
    state.inventories.edit("shop")["tutorial"] = TutorialProgress::initial(state);
    return state;
}

std::optional<GameState> create_selected(const std::string& job, const Value& selection, Int bonus) {
    if (!OpeningSupplies::validation_error(selection, bonus).empty()) return std::nullopt;
    std::optional<GameState> state = create(job, "supplies");
    if (!state || !OpeningSupplies::apply(*state, selection, bonus)) return std::nullopt;
    return state;
}

std::optional<SaveSnapshot> first_morning(const std::string& job, const Value& selection, Int bonus) {
    std::optional<GameState> state = create_selected(job, selection, bonus);
    if (!state) return std::nullopt;
    state->cash = ReleaseFeatures::opening_cash(state->cash);
    ShopSettlement::record_start(*state);
    return morning_of(*state);
}

SaveSnapshot plain_first_morning() {
    GameState state;
    state.start_new_game();
    MaterialProcessing::withhold_test_goods(state);
    Shop shop;
    shop.cycle.restore(morning_of(state));
    StartUp::bring_up_to_date(shop.cycle);
    return shop.cycle.snapshot();
}

std::string open(SaveStore& store, const std::string& job, const Value& selection, Int bonus) {
    const std::optional<SaveSnapshot> morning = first_morning(job, selection, bonus);
    if (!morning) return "起步物资暂时放不下，请返回重试。";
    return morning->error().empty() ? store.write(*morning) : morning->error();
}

std::string unused_prefix(const std::string& wanted) {
    const auto now = static_cast<Int>(Outside::unix_time());
    const Dict closed = ShopSettlement().load_ledger().closed;
    std::string name = wanted;
    for (Int moment = Outside::microseconds();; ++moment) {
        const std::string prefix = Files::data_folder() + name;
        if (!name.empty() && !SaveStore(prefix).exists() && !closed.has(name)) return prefix;
        name = format_text("opening_%d_%d", now, moment);
    }
}

OpenedShop open_next(SavedShops& shops, ShopSettlement& settlement, const std::string& job,
                     const Value& selection) {
    const SettlementLedger ledger = settlement.load_ledger();
    if (!ledger.error.empty()) return {ledger.error, ""};
    SaveStore& store = shops.store(unused_prefix());
    return {open(store, job, selection, ledger.bonus), store.prefix};
}

}  // namespace NewShop
