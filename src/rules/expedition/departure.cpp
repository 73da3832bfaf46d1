// Setting out: what the way to a place costs, why the player can't go, and the beginning of an outing or of
// its next part.
#include "base/text.h"
#include "rules/expedition/equipment_insurance.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/exploration_threat.h"
#include "rules/expedition/survival.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/field_context.h"
#include "rules/trips/fuel.h"
#include "rules/trips/travel.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"

Dict Exploration::departure_trip(Int bag, const std::string& place, const std::string& vehicle) const {
    const FieldContext here = field_context(*this);
    return here.is_home() ? Vehicles::trip_quote(state, place, vehicle)
                          : _onward_trip(here, bag, place, vehicle);
}

Dict Exploration::_onward_trip(const FieldContext& here, Int bag, const std::string& place,
                               const std::string& vehicle) const {
    Dict trip{{"vehicle", vehicle},  {"place", place},      {"walking", 0},
              {"travel", 0},         {"fuel", 0},           {"available", 0},
              {"error", ""},         {"origin", here.site}, {"prior_credit", here.fuel_credit},
              {"return_minutes", 0}, {"fuel_credit", 0},    {"version", 2}};
    const auto refuse = [&](const char* error) {
        trip.set("error", error);
        return trip;
    };
    if (here.bag != bag || here.vehicle != vehicle) return refuse("已经在外面，请使用本次携带的背包和载具。");
    const std::string site = "explore_" + (place.empty() ? Vehicles::NEAREST : place);
    if (!Sites::find(site)) return refuse("找不到这个地点。");

    const Way way = way_from(here, site, vehicle);
    const Int available = Fuel::units(state, Fuel::carried(state, bag, vehicle));
    trip.set("walking", way_from(here, site, "walk").minutes);
    trip.set("travel", way.minutes);
    trip.set("return_minutes", way.return_minutes);
    trip.set("stamina", way.stamina);
    trip.set("fuel", way.fuel);
    trip.set("fuel_credit", way.fuel_credit);
    trip.set("available", available);
    return available < way.fuel ? refuse("随身燃料不足，请回家补充，或在采购点购买燃料。") : trip;
}

std::string Exploration::travel_error() const {
    if (record["status"] == "combat") return "请先结束战斗，再选择其他地点。";
    return units_on_ground() > 0 ? "请先收取或放弃地面物资，再前往其他地点。" : "";
}

static std::string trip_error(const Exploration& town, Int bag, const std::string& place, bool insured,
                              const std::string& vehicle) {
    const GameState& state = town.state;
    const Dict trip = town.departure_trip(bag, place, vehicle);
    if (!trip["error"].text().empty()) return trip["error"];
    const Int stamina = trip["stamina"].whole(), travel = trip["travel"].whole();
    if (town.survival.stamina < stamina) return format_text(Survival::TIRED_FOR_PLACE, stamina);
    const Int back = trip.get("return_minutes", travel) + town.minutes_inside(place);
    if (state.minute + travel + back >= GameState::MIDNIGHT) return "时间不够探索并回家，请明天再去。";
    const bool buys_policy = insured && town.record["insurance"].empty();
    if (buys_policy && state.cash < EquipmentInsurance::insurance_quote(state, bag).premium)
        return "现金不足，无法支付本次保费。";
    return "";
}

// Without a place it names only what keeps him from all of them.
std::string Exploration::departure_error(Int bag, const std::string& phase, const std::string& place,
                                         bool insured, const std::string& vehicle) const {
    const FieldContext here = field_context(*this);
    if (!here.is_home()) {
        if (!here.obstacle.empty()) return here.obstacle;
        const bool is_there =
            here.site == "explore_" + place && place == current_place();  // not in the street
        if (place.empty() || is_there) return "已经在这个地点。";
    }
    if (survival.stamina <= 0) return Survival::TIRED_AT_HOME;
    if (phase != "morning") return ONLY_BEFORE_OPENING;
    if (!place.empty()) {
        const Places known = known_places();
        if (std::ranges::find(known, place) == known.end()) return "找不到这个地点。";
        if (ExplorationStages::finished(*this, place)) return "这个地点已探索完成。";
    }
    if (state.minute >= LAST_DEPARTURE) return "太晚了，明天再出发。";
    if (!ItemCatalog::is_bag(state.item(bag))) return "请选择随身背包。";
    if (state.item(bag)["inventory"] != "shop") return "请先把随身背包放到店内地面。";
    return place.empty() ? "" : trip_error(*this, bag, place, insured, vehicle);
}

// What he still has and knows as the next part begins: all but what is named here. Going on from place to
// place is one outing.
static Dict record_after(const Dict& before, bool goes_on) {
    Dict record = before;
    const Dict fresh = Exploration::empty_record();
    const auto begin_anew = [&](std::initializer_list<KeyView> entries) {
        for (const KeyView& entry : entries) {
            record.erase(entry);
            if (fresh.has(entry)) record.set(entry, fresh[entry]);
        }
    };
    begin_anew({"areas", "base_threat", "battle", "cleared", "distance_band", "hunting", "paused", "pending",
                "point_search", "region_context", "result", "risk_base", "rules_version", "searched",
                "searched_points", "stage_mode", "talent_travel_paid", "tutorial_generated"});
    if (!goes_on) begin_anew({"insurance", "loot_uids", "start_uid", "tutorial_uid"});
    if (!record.has("insurance")) record.set("insurance", Dict());
    return record;
}

static Dict transport_of(const Dict& trip) {
    Dict transport;
    for (const KeyView& entry :
         {KeyView("vehicle"), KeyView("walking"), KeyView("fuel"), KeyView("version"), KeyView("origin"),
          KeyView("prior_credit"), KeyView("return_minutes"), KeyView("fuel_credit")})
        if (trip.has(entry)) transport.set(entry, trip[entry]);
    return transport;
}

std::string Exploration::depart(Int bag, const std::string& phase, const std::string& place, bool insured,
                                const std::string& vehicle) {
    std::string refusal = departure_error(bag, phase, place, insured, vehicle);
    if (refusal.empty() && place.empty()) refusal = trip_error(*this, bag, place, insured, vehicle);
    if (!refusal.empty()) return refusal;
    const Dict trip = departure_trip(bag, place, vehicle);
    const Int fuel = trip["fuel"].whole();
    if (trip.has("version"))
        Fuel::burn(state, Fuel::carried(state, bag, vehicle), fuel);
    else if (std::string shortage = Fuel::burn_at_home(state, fuel, bag); !shortage.empty())
        return shortage;
    const bool goes_on = active();
    leave_field(*this);
    Vehicles::select(state, vehicle);
    ExplorationStages::sync(*this);
    const Dict before = std::exchange(record, record_after(record, goes_on));
    if (!goes_on) record.set("start_uid", state.next_uid);
    if (insured && record["insurance"].empty()) _insure(bag, goes_on);
    record.set("status", "route");
    record.set("day", state.day);
    record.set("bag", bag);
    record.set("location", place);
    record.set("path", List{"street"});
    record.set("encounters", List());
    record.set("travel", trip["travel"]);
    record.set("transport", transport_of(trip));
    _spend(trip["travel"].whole(), trip["stamina"].whole());
    if (!place.empty()) _reach(place, before["day"] == state.day ? Dict(before["areas"]) : Dict());
    return "";
}

void Exploration::_insure(Int bag, bool on_the_way) {
    Dict policy = EquipmentInsurance::policy(state, bag);
    if (on_the_way) policy.set("start_uid", state.next_uid);
    state.cash -= policy["premium"].whole();
    record.set("insurance", policy);
}

void Exploration::_reach(const std::string& place, const Dict& areas_of_today) {
    record.set("rules_version", 1);
    record.set("base_threat", ExplorationGeography::threat_base(place, state.day));
    record.set("distance_band", ExplorationThreat::band(ExplorationGeography::distance_metres(place)));
    record.set("areas", areas_of_today);
    if (ExplorationStages::supported(place)) record.set("stage_mode", true);
    const std::string& node = ExplorationLocations::place(place).route;
    record.edit("path").push(node);
    arrive(node);
}
