#include "rules/trips/freight_departure.h"

#include "base/chance.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/survival.h"
#include "rules/trips/carried.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_demand_limits.h"
#include "rules/trips/freight_drive.h"
#include "rules/trips/freight_sale.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/fuel.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/road_fight.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"

namespace FreightTrade {

// The first way of all takes the seed as it is.
Int encounter_seed(const GameState& state, Int source) {
    const Int journeys = data(state)["journey_count"].whole();
    return journeys == 0 ? source
                         : text_hash(format_text("freight-trip:%d:%d:%d", source, journeys, state.day));
}

void begin_trip(DayCycle& cycle, Dict trip, const std::string& vehicle, const Way& way) {
    GameState& state = cycle.state;
    const Int seed = encounter_seed(state, trip["demand"]["seed"].whole());
    const bool is_attacked = Random(seed).whole(0, 99) < level_of(trip["demand"]).attacks;
    edit_data(state)["journey_count"] += 1;
    cycle.survival().stamina -= way.stamina;
    state.minute += way.minutes;
    trip.edit("demand")["seed"] = seed;
    trip.set("transport",
             Dict{{"vehicle", vehicle}, {"minutes", way.return_minutes}, {"fuel", way.return_fuel}});
    trip.set("field_route", Dict{{"fuel_credit", way.fuel_credit}});
    trip.set("status", is_attacked ? "driving" : "trade");
    trip.set("gate", false);
    trip.set("earned", trip["earned"].whole());
    trip.set("battle", Dict());
    trip.set("battle_where", "");
    trip.set("drive", fresh_drive());
    edit_data(state)["trip"] = trip;
    if (is_attacked && !FreightDelivery::driving(vehicle)) begin_battle(cycle, "road");
}

void arrive(DayCycle& cycle) {
    const Edit trip = edit_data(cycle.state)["trip"];
    if (trip["gate"].flag()) return begin_battle(cycle, "gate");
    trip["status"] = "trade";
    trip["battle"] = Dict();
}

// Setting out.

static std::vector<Int> fuel_for(const GameState& state, const Value& quote) {
    const Int bag = quote["bag"].whole();
    return quote["origin"] == "shop" ? Fuel::at_home(state, bag)
                                     : Fuel::carried(state, bag, quote["vehicle"]);
}

Dict quote_to(const DayCycle& cycle, const std::string& site, Int bag, const std::string& vehicle) {
    const GameState& state = cycle.state;
    const FieldContext here = field_context(cycle.exploration());
    Dict quote{{"bag", bag},
               {"vehicle", vehicle},
               {"day", state.day},
               {"minute", state.minute},
               {"revision", data(state)["revision"].whole()},
               {"origin", here.site},
               {"way", entries(way_from(here, site, vehicle))}};
    quote.set("available", Fuel::units(state, fuel_for(state, quote)));
    return quote;
}

std::string onward_error(const DayCycle& cycle, const std::string& site, const Value& quote) {
    const FieldContext here = field_context(cycle.exploration());
    if (here.is_home()) return "";
    if (here.bag != quote["bag"].whole() || here.vehicle != quote["vehicle"].text())
        return "已经在外面，请使用本次携带的背包和载具。";
    if (!here.obstacle.empty()) return here.obstacle;
    if (here.site == site) return "已经在这个地点。";
    const Way way = way_of(quote);
    if (cycle.state.minute + way.minutes + way.return_minutes > LATEST_AT_HOME)
        return "今天来不及到达并返程。";
    return quote["available"].whole() < way.fuel ? "随身燃料不足，请回家补足再出发。" : "";
}

void set_out(DayCycle& cycle, const Dict& trip, const Value& quote) {
    const Way way = way_of(quote);
    Fuel::burn(cycle.state, fuel_for(cycle.state, quote), way.fuel);
    leave_field(cycle.exploration());
    begin_trip(cycle, trip, quote["vehicle"], way);
}

static bool has_time(const DayCycle& cycle, const Way& way) {
    return cycle.state.minute + way.minutes + way.return_minutes + TIME_TO_SELL <= LATEST_AT_HOME;
}

static std::string depart_error(const DayCycle& cycle, const Value& quote) {
    const GameState& state = cycle.state;
    const Value& call = quote["demand"];
    const std::string& vehicle = quote["vehicle"];
    if (call.empty()) return "求购广播已经过期。";
    if (!FreightDemandLimits::available(call)) return "这个营地本期需求已收满，请等待新广播或选择其他营地。";
    if (budget_left(call) <= 0) return "这个营地本期预算已用完，请等待新广播或选择其他营地。";
    const std::string site = FreightDelivery::site_id(quote["id"].whole());
    if (std::string error = onward_error(cycle, site, quote); !error.empty()) return error;
    if (cycle.phase != "morning") return "请在开始营业前送货。";
    if (!available(state)) return "购买收音机后才能收听求购。";
    if (!Vehicles::is_option(state, vehicle)) return "请选择已经拥有的载具。";
    if (FreightDelivery::driving(vehicle) && quote["condition"].whole() <= 0)
        return "货车耐久已耗尽，请先维修，或改用其他方式。";
    if (!MapMerchants::is_trip_bag(state, quote["bag"].whole())) return "请选择放在店内地面的随身背包。";
    const Way way = way_of(quote);
    if (cycle.survival().stamina < way.stamina) return format_text(Survival::TIRED_FOR_FREIGHT, way.stamina);
    if (!has_time(cycle, way))
        return call["expires"] == state.day ? "今天来不及完成往返，求购今天到期。"
                                            : "今天来不及完成往返，明天再出发。";
    if (quote["available"].whole() < way.fuel) return format_text("往返燃料不足，需要%d份。", way.fuel);
    const auto& cargo = quote["cargo"].list();
    const bool has_goods = std::ranges::any_of(cargo, [&](const Value& item) { return accepts(item, call); });
    return has_goods ? "" : "先把符合求购的货物装进背包或所选载具。";
}

Dict depart_preview(const DayCycle& cycle, Int id, Int bag, const std::string& wanted) {
    const GameState& state = cycle.state;
    const FieldContext here = field_context(cycle.exploration());
    const std::string vehicle = !wanted.empty()  ? wanted
                                : here.is_home() ? Vehicles::selected(state)
                                                 : here.vehicle;
    Dict quote = quote_to(cycle, FreightDelivery::site_id(id), bag, vehicle);
    quote.set("id", id);
    quote.set("demand", demand(state, id));
    quote.set("condition", data(state).get("condition", 100));
    quote.set("cargo", List(Carried::goods(state, bag, vehicle)));
    quote.set("error", depart_error(cycle, quote));
    return quote;
}

std::string depart(DayCycle& cycle, const Value& expected) {
    const Int bag = expected["bag"].whole();
    const Dict quote = depart_preview(cycle, expected["id"].whole(), bag, expected["vehicle"]);
    if (quote != expected) return "出发清单已经变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];
    set_out(cycle, {{"demand", quote["demand"]}, {"bag", bag}}, quote);
    return "";
}

// Driving on.

static std::string next_camp_error(const DayCycle& cycle, const Value& quote) {
    const GameState& state = cycle.state;
    const Value& call = quote["demand"];
    if (!is_at(state, "trade") || is_purchase(trip(state))) return "先处理当前道路威胁或采购行程。";
    if (call.empty() || call["id"] == trip(state)["demand"]["id"]) return "请选择其他有效求购地点。";
    if (!FreightDemandLimits::available(call)) return "这个营地本期需求已收满，请选择其他营地。";
    if (budget_left(call) <= 0) return "这个营地本期预算已用完，请选择其他营地。";
    if (cycle.phase != "morning") return "今天不能继续赶路。";
    const Way way = way_of(quote);
    if (cycle.survival().stamina < way.stamina)
        return format_text(Survival::TIRED_BETWEEN_CAMPS, way.stamina);
    if (!has_time(cycle, way)) return "今天来不及到站并返回家里。";
    return quote["available"].whole() < way.fuel ? format_text("本次携带燃料不足，需要补足%d份。", way.fuel)
                                                 : "";
}

Dict continue_preview(const DayCycle& cycle, Int id) {
    const Value trip = FreightTrade::trip(cycle.state);
    Dict quote = quote_to(cycle, FreightDelivery::site_id(id), trip["bag"].whole(),
                          FreightDelivery::trip_vehicle(trip));
    quote.set("id", id);
    quote.set("demand", demand(cycle.state, id));
    quote.set("error", next_camp_error(cycle, quote));
    return quote;
}

std::string drive_to_next(DayCycle& cycle, const Value& expected) {
    const Dict quote = continue_preview(cycle, expected["id"].whole());
    if (quote != expected) return "下一段行程已变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];
    const Value before = trip(cycle.state);
    set_out(cycle,
            {{"demand", quote["demand"]},
             {"bag", quote["bag"]},
             {"earned", before["earned"]},
             {"leg", Dict{{"origin", before["demand"]["id"]}, {"minutes", way_of(quote).minutes}}}},
            quote);
    return "";
}

}  // namespace FreightTrade
