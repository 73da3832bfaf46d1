#include "rules/trips/merchant_visit.h"

#include "base/text.h"
#include "rules/day/checks.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/trade/trading.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/fuel.h"
#include "rules/trips/merchants.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"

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
    if (here.site == site_id(destination)) return "已经在这个采购点。";
    return is_truck_broken(state, vehicle) ? "货车耐久已耗尽，请先修车。" : "";
}

static std::vector<Int> fuel_of(const GameState& state, const Value& quote) {
    const Int bag = quote["bag"].whole();
    const std::string& vehicle = quote["vehicle"];
    return quote["origin"] == "shop" ? Fuel::all(state, bag, vehicle) : Fuel::carried(state, bag, vehicle);
}

static std::string cost_error(const DayCycle& cycle, const Value& quote) {
    const GameState& state = cycle.state;
    const Way way = way_of(quote);
    if (state.minute + way.minutes + way.return_minutes > LATEST_AT_HOME)
        return "今晚来不及回家，请明天再去。";
    if (cycle.survival().stamina < way.stamina) return format_text(Survival::TIRED_FOR_MERCHANT, way.stamina);
    return Fuel::units(state, fuel_of(state, quote)) < way.fuel ? OUT_OF_FUEL : "";
}

Dict preview_visit(const DayCycle& cycle, const std::string& destination, Int bag,
                   const std::string& vehicle) {
    const FieldContext here = field_context(cycle.exploration());
    const bool goes_home = destination == "shop";
    const Way way =
        goes_home ? Way{.minutes = here.return_minutes} : way_from(here, site_id(destination), vehicle);
    Dict quote{{"destination", destination}, {"origin", here.site},       {"bag", bag},
               {"vehicle", vehicle},         {"context", context(cycle)}, {"way", entries(way)}};
    quote.set("error", setting_out_error(cycle, here, quote));
    if (!goes_home && quote["error"].text().empty()) quote.set("error", cost_error(cycle, quote));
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
    const Way way = way_of(quote);
    Fuel::burn(state, fuel_of(state, quote), way.fuel);
    const Int revision = sum(visit(state)["revision"].whole(), 1);
    leave_field(outing);
    state.minute += way.minutes;
    cycle.survival().stamina -= way.stamina;
    if (destination == "shop") {
        if (outing.active()) outing.finish_return("returned", 0);
        return "";
    }
    state.inventories.edit("shop")["merchant_visit"] = Dict{{"version", 1},
                                                            {"merchant", destination},
                                                            {"bag", bag},
                                                            {"vehicle", vehicle},
                                                            {"day", state.day},
                                                            {"return_minutes", way.return_minutes},
                                                            {"fuel_credit", way.fuel_credit},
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
    Way way() const { return way_from({}, site_id(entries["merchant"]), vehicle); }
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
    {[](Visit visit) { return visit.entries["fuel_credit"].whole() <= Ways::most_credit(visit.vehicle); },
     "采购预留燃料数值无效。"},
    {[](Visit visit) { return visit.entries["return_minutes"] == visit.way().return_minutes; },
     "采购返程时间无效。"},
    {[](Visit visit) {
         return visit.entries["fuel_credit"].whole() >= Ways::return_share(visit.way().return_fuel);
     },
     "采购返程燃料未预留。"},
};

}  // namespace

std::string visit_error(const Value& record, const Value& world) {
    return SnapshotChecks::first_error<SavedVisit>(CHECKS, {record, world});
}

}  // namespace MapMerchants
