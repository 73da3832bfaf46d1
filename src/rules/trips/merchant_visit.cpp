#include "rules/trips/merchant_visit.h"

#include "base/text.h"
#include "rules/day/checks.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/expedition/survival.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/trade/trading.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/legs.h"
#include "rules/trips/merchants.h"
#include "rules/trips/travel.h"
#include "rules/trips/vehicles.h"

namespace MapMerchants {

bool active(const GameState& state) { return !state.inventories["shop"]["merchant_visit"].empty(); }
Dict visit(const GameState& state) { return state.inventories["shop"]["merchant_visit"]; }

void end_visit(GameState& state) {
    for (const KeyView& record : {KeyView("merchant_visit"), KeyView("merchant_reset")})
        if (state.inventories["shop"].has(record)) state.inventories.edit("shop").erase(record);
}

Value context(const DayCycle& cycle) {
    Value world = cycle.snapshot().world();
    Dict inventories = TutorialProgress::without_record(world["inventories"]);
    if (inventories["shop"].has("merchant_reset")) inventories.edit("shop").erase("merchant_reset");
    world.set("inventories", inventories);
    return world;
}

std::string trade_refusal(const DayCycle& cycle) {
    if (!active(cycle.state) && cycle.is_away()) return "请先结束当前外出。";
    if (cycle.phase == "open") return "店铺还在营业，请先打烊再采购。";
    return cycle.trading.basket.empty() ? "" : "请先处理柜台这笔交易。";
}

bool is_trip_bag(const GameState& state, Int uid) {
    return ItemCatalog::is_bag(state.item(uid)) && state.item(uid)["inventory"] == "shop";
}

bool is_truck_broken(const GameState& state, const std::string& vehicle) {
    return vehicle == "freight_truck" && FreightTrade::data(state).get("condition", 100) <= 0;
}

// Going there, and home.

static std::string setting_out_error(const DayCycle& cycle, const FieldContext& here, const Value& quote) {
    const std::string &destination = quote["destination"], &vehicle = quote["vehicle"];
    const GameState& state = cycle.state;
    const Int bag = quote["bag"].whole();
    if (!here.obstacle.empty()) return here.obstacle;
    if (destination != "shop" && !find(destination)) return "找不到这个采购点。";
    if (cycle.phase == "open" || !cycle.trading.basket.empty()) return "请先结束外出或柜台交易。";
    if (!Vehicles::is_option(state, vehicle)) return "请选择已经拥有的载具。";
    if (!is_trip_bag(state, bag)) return "请选择店内地面的随身背包。";
    if (!here.is_home() && (here.bag != bag || here.vehicle != vehicle))
        return "已经在外面，请使用本次携带的背包和载具。";
    if (destination == "shop") return here.is_home() ? "已经在家。" : "";
    if (here.site == "merchant_" + destination) return "已经在这个采购点。";
    return is_truck_broken(state, vehicle) ? "货车车况已耗尽，请先修车。" : "";
}

static std::string cost_error(const DayCycle& cycle, const FieldContext& here, const Value& quote) {
    const GameState& state = cycle.state;
    if (state.minute + quote["minutes"].whole() + quote["return_minutes"].whole() > LATEST_AT_HOME)
        return "今晚来不及回家，请明天再去。";
    const Int stamina = quote["stamina"].whole();
    if (cycle.survival().stamina < stamina)
        return format_text("体力不足。前往此处需要%d点，回家不再消耗体力。", stamina);
    const std::vector<Int> fuel =
        visit_fuel_sources(state, quote["bag"].whole(), quote["vehicle"], !here.is_home());
    return Vehicles::units_in(state, fuel) < quote["fuel"].whole()
               ? "燃料不足，请提前带足燃料，回家补充后再出发。"
               : "";
}

Dict preview_visit(const DayCycle& cycle, const std::string& destination, Int bag,
                   const std::string& vehicle) {
    const FieldContext here = field_context(cycle.exploration());
    Dict quote{{"destination", destination}, {"origin", here.site}, {"bag", bag},   {"vehicle", vehicle},
               {"context", context(cycle)},  {"minutes", 0},        {"stamina", 0}, {"fuel", 0},
               {"fuel_credit", 0},           {"return_minutes", 0}};
    quote.set("error", setting_out_error(cycle, here, quote));
    if (!quote["error"].text().empty()) return quote;
    if (destination == "shop") {
        quote.set("minutes", here.return_minutes);
        return quote;
    }
    const Point from = *Sites::find(here.site), goal = *site(destination), shop = *Sites::find("shop");
    const LegTransport leg = site_transport(from, goal, vehicle), home = site_transport(goal, shop, vehicle);
    const LegFuel fuel = leg_fuel(leg, home, here.fuel_credit);
    quote.set("minutes", leg.minutes);
    quote.set("stamina", ExplorationGeography::travel_stamina(from, goal, vehicle));
    quote.set("fuel", fuel.to_take);
    quote.set("fuel_credit", fuel.credit);
    quote.set("return_minutes", home.minutes);
    quote.set("error", cost_error(cycle, here, quote));
    return quote;
}

std::string travel(DayCycle& cycle, const Value& expected) {
    const std::string destination = expected["destination"], vehicle = expected.get("vehicle", "walk");
    const Int bag = expected["bag"].whole();
    const Dict quote = preview_visit(cycle, destination, bag, vehicle);
    if (quote != expected) return "行程或行装已变化，请重新确认。";
    if (!quote["error"].text().empty()) return quote["error"];

    GameState& state = cycle.state;
    Exploration& outing = cycle.exploration();
    consume_visit_fuel(state, bag, vehicle, quote["fuel"].whole(), quote["origin"] != "shop");
    const Int revision = sum(visit(state)["revision"].whole(), 1);
    leave_field(outing);
    state.minute += quote["minutes"].whole();
    cycle.survival().stamina -= quote["stamina"].whole();
    if (destination == "shop") {
        if (outing.active()) outing.finish_return("returned", 0);
        return "";
    }
    state.inventories.edit("shop")["merchant_visit"] = Dict{{"version", 1},
                                                            {"merchant", destination},
                                                            {"bag", bag},
                                                            {"vehicle", vehicle},
                                                            {"day", state.day},
                                                            {"return_minutes", quote["return_minutes"]},
                                                            {"fuel_credit", quote["fuel_credit"]},
                                                            {"revision", revision}};
    return "";
}

// What a save may say.

namespace {

struct SavedVisit {
    const Value& entries;
    const Value& world;
    const std::string& vehicle = entries["vehicle"];
    const Value& shop = world["inventories"]["shop"];
    LegTransport home() const {
        return site_transport(*site(entries["merchant"]), *Sites::find("shop"), vehicle);
    }
};
using Visit = const SavedVisit&;

// An outing waits with the same bag and the same vehicle.
bool is_alone(Visit visit) {
    const Value& outing = visit.world["exploration"];
    const bool is_out = !outing.is_nothing() && outing["status"] != "home";
    const bool waits = outing["status"] == "route" && outing["paused"].flag() &&
                       outing["bag"] == visit.entries["bag"] &&
                       Exploration::vehicle_of(outing) == visit.vehicle;
    return visit.world["phase"] != "open" && (!is_out || waits) && visit.shop["freight"]["trip"].empty();
}

bool has_bag(Visit visit) {
    const Value& bag = visit.world["items"][visit.entries["bag"]];
    return ItemCatalog::is_bag(bag) && bag["inventory"] == "shop";
}

constexpr SnapshotChecks::Check<SavedVisit> CHECKS[] = {
    {[](Visit visit) {
         return visit.entries.size() == 8 && visit.entries["version"].is_whole(1, 1) &&
                find(visit.entries["merchant"]) && visit.entries["vehicle"].is_text();
     },
     "采购行程记录无效。"},
    {[](Visit visit) {
         constexpr KeyView NUMBERS[] = {"bag", "day", "return_minutes", "fuel_credit", "revision"};
         return std::ranges::all_of(NUMBERS,
                                    [&](const KeyView& key) { return visit.entries[key].is_whole(); });
     },
     "采购行程数值无效。"},
    {[](Visit visit) {
         return visit.entries["day"] == visit.world["day"] && visit.entries["revision"].whole() >= 1 &&
                visit.entries["fuel_credit"].whole() >= 0;
     },
     "采购行程日期或燃料无效。"},
    {is_alone, "采购不能和其他外出或营业同时进行。"},
    {has_bag, "采购随身背包无效。"},
    {[](Visit visit) {
         return visit.vehicle == "walk" ||
                (Vehicles::find(visit.vehicle) && visit.shop["vehicles"]["owned"].has(visit.vehicle));
     },
     "采购载具无效。"},
    {[](Visit visit) { return visit.entries["fuel_credit"].whole() <= most_credit(visit.vehicle); },
     "采购预留燃料数值无效。"},
    {[](Visit visit) { return visit.entries["return_minutes"] == visit.home().minutes; },
     "采购返程时间无效。"},
    {[](Visit visit) { return visit.entries["fuel_credit"].whole() >= return_share(visit.home().fuel); },
     "采购返程燃料未预留。"},
};

}  // namespace

std::string visit_error(const Value& record, const Value& world) {
    return SnapshotChecks::first_error<SavedVisit>(CHECKS, {record, world});
}

}  // namespace MapMerchants
