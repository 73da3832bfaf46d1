#include "rules/trips/freight_departure.h"

#include "base/chance.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/expedition/survival.h"
#include "rules/trips/field_context.h"
#include "rules/trips/field_route.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_demand_limits.h"
#include "rules/trips/freight_drive.h"
#include "rules/trips/freight_sale.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/legs.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/road_fight.h"
#include "rules/trips/travel.h"
#include "rules/trips/vehicles.h"

namespace FreightTrade {

static constexpr Int TIME_TO_SELL = 60;

// The first way of all takes the seed as it is.
Int encounter_seed(const GameState& state, Int source) {
    const Int journeys = data(state)["journey_count"].whole();
    return journeys == 0 ? source
                         : text_hash(format_text("freight-trip:%d:%d:%d", source, journeys, state.day));
}

void begin_trip(DayCycle& cycle, Dict trip, Int minutes, Int stamina) {
    GameState& state = cycle.state;
    const Int seed = encounter_seed(state, trip["demand"]["seed"].whole());
    const bool is_attacked = Random(seed).whole(0, 99) < level_of(trip["demand"]).attacks;
    edit_data(state)["journey_count"] += 1;
    cycle.survival().stamina -= stamina;
    state.minute += minutes;
    trip.edit("demand")["seed"] = seed;
    trip.set("status", is_attacked ? "driving" : "trade");
    trip.set("gate", false);
    trip.set("earned", trip["earned"].whole());
    trip.set("battle", Dict());
    trip.set("battle_where", "");
    trip.set("drive", fresh_drive());
    edit_data(state)["trip"] = trip;
    if (is_attacked && !FreightDelivery::driving(FreightDelivery::trip_vehicle(trip)))
        begin_battle(cycle, "road");
}

void arrive(DayCycle& cycle) {
    const Edit trip = edit_data(cycle.state)["trip"];
    if (trip["gate"].flag()) return begin_battle(cycle, "gate");
    trip["status"] = "trade";
    trip["battle"] = Dict();
}

// Setting out.

Way way_of(const Value& quote) {
    const Value &field = quote["field"], &transport = quote["transport"];
    if (field.is_dict()) return {field["minutes"].whole(), field["stamina"].whole(), field["fuel"].whole()};
    const Int stamina = quote["travel_stamina"].whole();
    if (const FreightSuppliers::Supplier* supplier = FreightSuppliers::find(quote["supplier"]))
        return {supplier->minutes, stamina, supplier->fuel};
    return {transport["minutes"].whole(), stamina, transport["fuel"].whole()};
}

namespace {

std::string depart_error(const DayCycle& cycle, const FieldContext& here, const Value& quote) {
    const GameState& state = cycle.state;
    const Value& call = quote["demand"];
    const std::string& vehicle = quote["vehicle"];
    if (call.empty()) return "求购广播已经过期。";
    if (!FreightDemandLimits::available(call)) return "这个营地本期需求已收满，请等待新广播或选择其他营地。";
    if (budget_left(call) <= 0) return "这个营地本期预算已用完，请等待新广播或选择其他营地。";
    if (!here.obstacle.empty()) return here.obstacle;
    if (!quote["field"]["error"].text().empty()) return quote["field"]["error"];
    if (cycle.phase != "morning") return "请在开始营业前送货。";
    if (!available(state)) return "购买收音机后才能收听求购。";
    if (!Vehicles::is_option(state, vehicle)) return "请选择已经拥有的载具。";
    if (FreightDelivery::driving(vehicle) && quote["condition"].whole() <= 0)
        return "货车耐久已耗尽，请先维修，或改用其他方式。";
    if (!MapMerchants::is_trip_bag(state, quote["bag"].whole())) return "请选择放在店内地面的随身背包。";
    const Way way = way_of(quote);
    if (cycle.survival().stamina < way.stamina) return format_text("前往此处需要%d点体力。", way.stamina);
    const Int home = quote["transport"]["minutes"].whole();
    if (state.minute + way.minutes + home + TIME_TO_SELL > MapMerchants::LATEST_AT_HOME)
        return "今天来不及完成往返，明天再出发。";
    if (quote["fuel"].whole() < way.fuel) return format_text("往返燃料不足，需要%d份。", way.fuel);
    const auto& cargo = quote["cargo"].list();
    const bool has_goods = std::ranges::any_of(cargo, [&](const Value& item) { return accepts(item, call); });
    return has_goods ? "" : "先把符合求购的货物装进背包或所选载具。";
}

}  // namespace

Dict depart_preview(const DayCycle& cycle, Int id, Int bag, const std::string& wanted) {
    const GameState& state = cycle.state;
    const FieldContext here = field_context(cycle.exploration());
    const std::string vehicle = !wanted.empty()  ? wanted
                                : here.is_home() ? Vehicles::selected(state)
                                                 : here.vehicle;
    const Value call = demand(state, id);
    const Point shop = *Sites::find("shop"), camp = FreightDelivery::site_for(id);
    const bool is_owned = Vehicles::is_option(state, vehicle);
    Dict quote{{"id", id},
               {"bag", bag},
               {"vehicle", vehicle},
               {"transport", is_owned ? FreightDelivery::transport(call, vehicle) : Dict()},
               {"day", state.day},
               {"minute", state.minute},
               {"cash", state.cash},
               {"revision", data(state)["revision"].whole()},
               {"demand", call},
               {"condition", data(state).get("condition", 100)},
               {"fuel", Vehicles::available_fuel(state)},
               {"cargo", List(FreightDelivery::goods(state, bag, vehicle))},
               {"travel_stamina", ExplorationGeography::travel_stamina(shop, camp, vehicle)}};
    if (!here.is_home()) {
        const Dict field = MapMerchants::field_route(cycle, FreightDelivery::site_id(id), bag, vehicle);
        quote.set("field", field);
        quote.set("fuel",
                  Vehicles::units_in(state, MapMerchants::visit_fuel_sources(state, bag, vehicle, true)));
        quote.set(
            "transport",
            Dict{{"vehicle", vehicle}, {"minutes", field["return_minutes"]}, {"fuel", field["return_fuel"]}});
    }
    quote.set("error", depart_error(cycle, here, quote));
    return quote;
}

std::string depart(DayCycle& cycle, const Value& expected) {
    GameState& state = cycle.state;
    const Int bag = expected["bag"].whole();
    const Dict quote = depart_preview(cycle, expected["id"].whole(), bag, expected["vehicle"]);
    if (quote != expected) return "出发清单已经变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];
    const Way way = way_of(quote);
    Dict trip{{"demand", quote["demand"]}, {"bag", bag}, {"transport", quote["transport"]}};
    if (quote.has("field")) {
        MapMerchants::consume_visit_fuel(state, bag, quote["vehicle"], way.fuel, true);
        leave_field(cycle.exploration());
        trip.set("field_route", Dict{{"fuel_credit", quote["field"]["fuel_credit"]}});
    } else if (std::string shortage = Vehicles::consume_fuel(state, way.fuel); !shortage.empty()) {
        return shortage;
    }
    begin_trip(cycle, trip, way.minutes, way.stamina);
    return "";
}

// Driving on.

static std::string next_camp_error(const GameState& state, const Value& call) {
    if (!is_at(state, "trade") || is_purchase(trip(state))) return "先处理当前道路威胁或采购行程。";
    if (call.empty() || call["id"] == trip(state)["demand"]["id"]) return "请选择其他有效求购地点。";
    if (!FreightDemandLimits::available(call)) return "这个营地本期需求已收满，请选择其他营地。";
    return budget_left(call) > 0 ? "" : "这个营地本期预算已用完，请选择其他营地。";
}

static std::string next_leg_error(const DayCycle& cycle, const Value& quote) {
    const GameState& state = cycle.state;
    if (!quote["field"]["error"].text().empty()) return quote["field"]["error"];
    if (cycle.phase != "morning") return "今天不能继续赶路。";
    const Int stamina = quote["travel_stamina"].whole(), fuel = quote["fuel"].whole();
    if (cycle.survival().stamina < stamina) return format_text("赶路需要%d点体力。", stamina);
    const Int on_the_way = quote["leg"]["minutes"].whole() + quote["transport"]["minutes"].whole();
    if (state.minute + on_the_way + TIME_TO_SELL > MapMerchants::LATEST_AT_HOME)
        return "今天来不及到站并返回家里。";
    const Value& trip = FreightTrade::trip(state);
    const Int at_hand = Vehicles::units_in(
        state, MapMerchants::visit_fuel_sources(state, trip["bag"].whole(), quote["vehicle"], true));
    return at_hand < fuel ? format_text("本次携带燃料不足，需要补足%d份。", fuel) : "";
}

Dict continue_preview(const DayCycle& cycle, Int id) {
    const GameState& state = cycle.state;
    const Value trip = FreightTrade::trip(state), call = demand(state, id);
    const Int bag = trip["bag"].whole();
    const std::string vehicle = FreightDelivery::trip_vehicle(trip);
    Dict quote{{"id", id},
               {"origin", site_of(trip)},
               {"revision", data(state)["revision"].whole()},
               {"minute", state.minute},
               {"stamina", cycle.survival().stamina},
               {"demand", call},
               {"bag", bag},
               {"vehicle", vehicle},
               {"transport", Dict()},
               {"leg", Dict()},
               {"travel_stamina", 0},
               {"fuel", 0},
               {"sources", List()},
               {"error", next_camp_error(state, call)}};
    if (!quote["error"].text().empty()) return quote;

    const Point from = FreightDelivery::site_for(trip["demand"]["id"].whole()),
                goal = FreightDelivery::site_for(id);
    const MapMerchants::LegTransport leg = MapMerchants::site_transport(from, goal, vehicle);
    const Dict now =
        trip.has("transport") ? Dict(trip["transport"]) : FreightDelivery::transport(trip["demand"], vehicle);
    const Dict next = FreightDelivery::transport(call, vehicle);
    quote.set("transport", next);
    quote.set("leg", Dict{{"minutes", leg.minutes}, {"fuel", leg.fuel}});
    quote.set("travel_stamina", ExplorationGeography::travel_stamina(from, goal, vehicle));
    quote.set("fuel", std::max<Int>(0, leg.fuel + MapMerchants::return_share(next["fuel"].whole()) -
                                           MapMerchants::return_share(now["fuel"].whole())));
    if (trip.has("field_route")) {
        const Dict field = MapMerchants::field_route(cycle, FreightDelivery::site_id(id), bag, vehicle);
        quote.set("field", field);
        quote.set("fuel", field["fuel"]);
        quote.set(
            "transport",
            Dict{{"vehicle", vehicle}, {"minutes", field["return_minutes"]}, {"fuel", field["return_fuel"]}});
    }
    quote.set("sources", List(MapMerchants::visit_fuel_sources(state, bag, vehicle, true)));
    quote.set("error", next_leg_error(cycle, quote));
    return quote;
}

std::string drive_to_next(DayCycle& cycle, const Value& expected) {
    GameState& state = cycle.state;
    const Dict quote = continue_preview(cycle, expected["id"].whole());
    if (quote != expected) return "下一段行程已变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];
    const Value before = trip(state);
    MapMerchants::consume_visit_fuel(state, quote["bag"].whole(), quote["vehicle"], quote["fuel"].whole(),
                                     true);
    const Int minutes = quote["leg"]["minutes"].whole();
    Dict trip{{"demand", quote["demand"]},
              {"bag", quote["bag"]},
              {"transport", quote["transport"]},
              {"earned", before["earned"]},
              {"leg", Dict{{"origin", before["demand"]["id"]}, {"minutes", minutes}}}};
    if (quote.has("field")) trip.set("field_route", Dict{{"fuel_credit", quote["field"]["fuel_credit"]}});
    begin_trip(cycle, trip, minutes, quote["travel_stamina"].whole());
    return "";
}

}  // namespace FreightTrade
