// On the way: who waits at a node, and coming home with whatever is left.
#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/business/world_events.h"
#include "rules/combat/combat.h"
#include "rules/expedition/area_caches.h"
#include "rules/expedition/equipment_insurance.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/exploration_threat.h"
#include "rules/expedition/old_street.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/hunting/hunting.h"
#include "rules/items/proficiency.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trips/cargo.h"
#include "rules/trips/vehicles.h"

std::string Exploration::advance(const std::string& destination) {
    const std::string& service = ExplorationLocations::place(current_place()).service;
    if (service == "hunting") return "在猎场中点「继续狩猎」，或通过地图离开。";
    if (service == "fishing") return "钓点是服务地点，请钓鱼、与老韩交谈，或通过大地图继续行程。";
    if (!active()) return "请先从店铺出发。";
    return ExplorationStages::current(*this) ? ExplorationStages::next(*this, destination)
                                             : OldStreet::advance(*this, destination);
}

void Exploration::arrive(const std::string& node) {
    if (!ExplorationLocations::place(current_place()).service.empty()) {
        record.set("status", "route");
        record.set("pending", List());
        return;
    }
    const bool is_staged = ExplorationStages::current(*this);
    if (is_staged)
        ExplorationStages::load_room(*this);
    else if (has_five_levels() && !is_one_of(node, {"street", "exit"}))
        OldStreet::enter_area(*this);

    if (_meets_somebody(node)) {
        _begin_fight(node);
        return;
    }
    record.set("status", "route");
    if (!is_staged) record.set("pending", List());
}

bool Exploration::_meets_somebody(const std::string& node) {
    if (!ExplorationStages::current(*this)) return OldStreet::meets_somebody(*this, node);
    const Value room = ExplorationStages::room(*this);
    return room["encounter"].flag() && !room["resolved"].flag();
}

void Exploration::_begin_fight(const std::string& node) {
    constexpr double PAID = 20;  // for the step that ended here; a good fighter gets some of it back
    if (record["talent_travel_paid"].flag()) {
        const Int back = rounded(PAID * (1 - Proficiency::effect(state, "stamina")));
        survival.stamina = std::min(Survival::MOST_STAMINA, survival.stamina + back);
        record.set("talent_travel_paid", false);
    }
    const std::string seed = format_text("battle_v1:%d:%s:%s", state.day, current_place(), node);
    meet(has_five_levels() ? Combat::new_battle_five(node, player_health(), danger_level(), text_hash(seed))
                           : Combat::new_battle(node, player_health(), danger_level()));
}

void Exploration::meet(Dict battle) {
    record.set("status", "combat");
    record.edit("encounters").push(current_node());
    battle.set("preparation", true);
    battle.set("paused", true);
    battle.set("injured", survival.injured);
    battle.set("protected_wounds", survival.antiseptic);
    survival.antiseptic = false;
    record.set("battle", battle);
    Combat fight(state, bag_grid(), record.edit("battle"));
    fight.choose_initial();
    if (survival.stamina > 0) return;
    fight.act("retreat");  // too tired to stand
    if (record["battle"]["status"] == "escaped") finish_return("withdrawn");
}

Int Exploration::danger_level() const {
    if (!has_five_levels()) return OldStreet::danger_level(*this);
    return ExplorationThreat::at(record["base_threat"].whole(), state.minute,
                                 ExplorationGeography::distance_metres(current_place()));
}

Int Exploration::danger_for(const std::string& place, Int minute) const {
    return ExplorationGeography::threat_at(place, state.day, minute);
}

double Exploration::encounter_chance() const {
    constexpr double OF_A_SCAVENGER = 0.25;
    const Int danger = danger_level();
    const double usual =
        has_five_levels() ? ExplorationThreat::encounter(danger) : OldStreet::encounter(danger);
    const double chance = WorldEvents::encounter(state, current_place(), usual);
    return OpeningProfiles::identity(state) == "scavenger" ? chance * OF_A_SCAVENGER : chance;
}

Int Exploration::return_minutes() const {
    const Int way = record["transport"].get("return_minutes", record.get("travel", 30));
    const Int rooms = ExplorationStages::current(*this) ? ExplorationStages::stage(*this) - 1
                                                        : std::max<Int>(0, record["path"].size() - 2);
    return way + ExplorationStages::MINUTES_BACK * rooms + Hunting::minutes_out_of_the_wood(record);
}

Int Exploration::minutes_inside(const std::string& place) const {
    return ExplorationStages::MINUTES_BACK * (ExplorationStages::journal(*this, place).get("stage", 1) - 1);
}

bool Exploration::has_time_for(Int minutes) const {
    return state.minute + minutes + return_minutes() < GameState::MIDNIGHT;
}

std::string Exploration::return_home() {
    if (!active()) return "已经在店里。";
    if (record["status"] == "combat") return "遇敌后不能直接回店，请在战斗中撤退。";
    finish_return("returned");
    return "";
}

// What he has sold on the way isn't given back; what he has left lying somewhere is.
static Value without_sold(Exploration& outing, Value policy) {
    const Value insured = policy["items"];
    const List left_behind = ExplorationStages::take_from_grounds(outing, insured);
    for (const auto& [uid, item] : insured.dict())
        if (!outing.state.has_item(uid.whole()) && !left_behind.contains(uid))
            policy.edit("items").erase(uid);
    return policy;
}

void Exploration::finish_return(const std::string& outcome, Int minutes) {
    ExplorationStages::finish_return(*this, outcome);  // as long as the status tells whether a fight is over
    state.minute =
        std::min(GameState::LAST_MINUTE, state.minute + (minutes < 0 ? return_minutes() : minutes));

    const Value policy = record["insurance"];
    Int lost = 0;
    survival.health = player_health();
    if (outcome == "defeated") {
        lost = EquipmentInsurance::lose_belongings(state, record["bag"].whole(),
                                                   policy.empty() ? policy : without_sold(*this, policy));
        survival.health = Survival::AFTER_A_DEFEAT;
    }
    settle_return_loot(outcome);

    Dict result{{"outcome", outcome},
                {"health", survival.health},
                {"lost", lost},
                {"ticks", record["battle"]["ticks"].whole()},
                {"insured", !policy.empty()},
                {"premium", policy["premium"].whole()}};
    const std::string vehicle = this->vehicle();
    if (vehicle != "walk") {
        const UnloadReceipt report = Vehicles::unload_cargo(state, vehicle, true);
        result.set("cargo_message", report.message);
        result.set("cargo_report", UnloadReport::as_record(report));
    }
    end(result);
}

void Exploration::end(const Dict& result) {
    record.set("result", result);
    record.set("insurance", Dict());
    record.set("status", "home");
    record.erase("paused");
    record.set("battle", Dict());
    record.set("loot_uids", List());
    record.set("pending", List());
    record.set("tutorial_uid", 0);
}

static std::string belongings_after_defeat(const Exploration& outing) {
    const GameState& state = outing.state;
    if (!state.has_item(outing.record["bag"].whole())) return "";
    if (!outing.record["result"]["insured"].flag()) return "装备和包内物资已遗失，空背包已带回。\n";
    if (!state.contents(outing.bag_grid()).empty()) return "投保物品已返还，背包已带回。\n";
    const bool has_gear = !state.contents("hands").empty() || !state.contents("worn").empty();
    return has_gear ? "投保装备已返还，空背包已带回。\n" : "投保的只剩背包，空背包已带回。\n";
}

std::string Exploration::cost_of_defeat() const {
    const Value& result = record["result"];
    if (result["outcome"] != "defeated") return "";
    const char* const cargo = result["cargo_report"]["moved"].whole() > 0 ? "车上的货已卸进店里。\n" : "";
    const std::string lost = result["lost"].whole() > 0 ? format_text("遗失%d件 · ", result["lost"]) : "";
    return ExplorationLocations::place(current_place()).name + " · 战败\n" + belongings_after_defeat(*this) +
           cargo + lost + format_text("生命只剩%d，先养好伤再出门。", result["health"]);
}

void Exploration::settle_return_loot(const std::string& outcome) {
    const bool is_home_safe = outcome != "defeated";
    if (is_home_safe && state.has_item(record["tutorial_uid"].whole())) record.set("first_gun_secured", true);
    for (const Value& thing : state.contents(bag_grid())) {
        const bool is_find = is_home_safe && (thing["state"].has("loot_day") ||
                                              FishingInventory::is_fresh_catch(thing, record));
        state.edit_item(thing["uid"].whole())["state"]["unload_keep"] =
            is_find ? 0 : thing["quantity"].whole();
    }
    const std::string vehicle = this->vehicle();
    if (vehicle != "walk") {
        for (const Value& thing : state.contents(Vehicles::cargo_id(vehicle)))
            if (thing["state"].has("loot_day"))
                state.edit_item(thing["uid"].whole())["state"]["unload_keep"] = 0;
    }
    EquipmentInsurance::clear_loot_marks(state);
    ExplorationStages::clear_loot_marks(*this);
    record.erase("point_search");
}
