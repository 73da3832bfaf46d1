// What a save may say of freight: the calls, and the trip under way.
#include "base/text.h"
#include "rules/combat/combat.h"
#include "rules/day/checks.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_demand_limits.h"
#include "rules/trips/freight_drive.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/way.h"

namespace FreightTrade {

using SnapshotChecks::Check, SnapshotChecks::first_error, SnapshotChecks::whole;

// Calls. Each of the three forms has its own prices, and lasted as long as was usual then.
static bool is_priced(const Value& call) {
    const Level& level = level_of(call);
    const Value& paid = call["multiplier"];
    const Int lasts = difference(call["expires"].whole(), call["day"].whole()) + 1;
    if (!call.has("pricing_version"))
        return paid.is_whole() && paid == call["level"].whole() + 2 && lasts == level.first_lifetime;
    if (!call["pricing_version"].is_whole(2, 3)) return false;
    const bool is_old = call["pricing_version"] == 2;
    return paid.number() == level.multiplier && lasts == (is_old ? level.old_lifetime : level.lifetime);
}

static bool demand_error(const Value& call, Int day) {
    const bool is_whole = call["id"].is_whole(1, INT64_MAX) && call["level"].is_whole(0, 2) &&
                          call["day"].is_whole(1, day) && call["expires"].is_whole() &&
                          call["seed"].is_whole() && call["minutes"].is_whole(60, 100) &&
                          call["fuel"].is_whole(2, 6) && call["threat"].is_whole(0, 3);
    if (!is_whole || !call["name"].is_text() || call["categories"].empty() || !is_priced(call)) return true;
    if (call.has("budget_spent") && !call["budget_spent"].is_whole(0, level_of(call).budget)) return true;
    const auto& categories = call["categories"].list();
    return FreightDemandLimits::invalid(call) || categories.empty() ||
           !std::ranges::all_of(categories,
                                [](const Value& category) { return FreightDemandLimits::find(category); });
}

namespace {

struct SavedFreight {
    const Value& entries;
    Int day;
    const Value& items;
    const Value& shop;
    const Value& trip = entries["trip"];
    const Value& call = trip["demand"];
    const FreightSuppliers::Supplier* supplier =
        is_purchase(trip) ? FreightSuppliers::find(trip["supplier"]) : nullptr;
};
using Freight = const SavedFreight&;

bool are_calls(const Value& calls, Freight freight) {
    const auto& all = calls.list();
    for (auto call = all.begin(); call != all.end(); ++call) {
        const Value& id = (*call)["id"];
        if (demand_error(*call, freight.day) || id.whole() >= freight.entries["next_id"].whole() ||
            std::any_of(all.begin(), call, [&](const Value& other) { return other["id"] == id; }))
            return false;
    }
    return true;
}

constexpr Check<SavedFreight> RECORD[] = {
    {[](Freight freight) {
         const Value& entries = freight.entries;
         return entries["version"].is_whole(1, 1) && whole<0>(entries["revision"]) &&
                whole<1>(entries["next_id"]) && whole<0, 100>(entries["condition"]) &&
                entries["radio_day"].is_whole(1, freight.day) && entries["last_result"].is_text() &&
                entries["demands"].is_list() && entries["demands"].size() <= 64 && freight.trip.is_dict();
     },
     "货运资料无效。"},
    {"journey_count", whole<0>, "货运行程计数无效。"},
    {"search_day", [](const Value& day, Freight freight) { return day.is_whole(1, freight.day); },
     "广播搜寻日期无效。"},
    {"lost_day", [](const Value& day, Freight freight) { return day.is_whole(1, freight.day); },
     "货运资料无效。"},
    {"supplies", [](const Value& supplies,
                    Freight freight) { return FreightSuppliers::validation_error(supplies, freight.day); }},
    {"demands", are_calls, "求购广播记录无效。"},
};

// The trip.

bool is_bag(Freight freight) {
    const Value& bag = freight.trip["bag"];
    return bag.is_whole() && ItemCatalog::is_bag(freight.items[bag]);
}

bool leads_to_supplier(Freight freight) {
    const FreightSuppliers::Supplier* supplier = freight.supplier;
    if (!supplier) return true;
    const Value& call = freight.call;
    return call["name"] == supplier->saved_name && call["level"] == supplier->level &&
           call["fuel"] == supplier->fuel && call["minutes"] == supplier->minutes &&
           call["threat"] == supplier->level && call["categories"] == List{"food"};
}

// The radio and the trip know the same of what the camp has bought, also once calls of an earlier form have
// been brought up to date.
bool agrees_with_radio(Freight freight) {
    using FreightDemandLimits::limits, FreightDemandLimits::sold;
    if (is_purchase(freight.trip)) return true;
    const auto& heard = freight.entries["demands"].list();
    return std::ranges::all_of(heard, [&](const Value& call) {
        return call["id"] != freight.call["id"] ||
               (limits(call) == limits(freight.call) && sold(call) == sold(freight.call));
    });
}

bool is_leg(const Value& leg, Freight freight) {
    const Value& origin = leg["origin"];
    return !is_purchase(freight.trip) && leg.is_dict() && leg.size() == 2 && leg["minutes"].is_whole() &&
           origin.is_whole(1, freight.entries["next_id"].whole() - 1) && origin != freight.call["id"];
}

bool takes_as_long(const Value& leg, Freight freight) {
    using FreightDelivery::site_id;
    const Way way = way_from({.site = site_id(leg["origin"].whole())}, site_id(freight.call["id"].whole()),
                             FreightDelivery::trip_vehicle(freight.trip));
    return leg["minutes"] == way.minutes;
}

struct SavedTrip : SavedFreight {
    const Value& entries = trip;  // of the trip itself
    explicit SavedTrip(const SavedFreight& freight) : SavedFreight(freight) {}
};
using Trip = const SavedTrip&;

constexpr Check<SavedTrip> TRIP[] = {
    {"mode",
     [](const Value& mode, Trip trip) {
         return mode == "purchase" && trip.SavedFreight::entries.has("supplies") && trip.supplier &&
                whole<0>(trip.entries["spent"]) && trip.entries["gate"].is_flag() &&
                !trip.entries["gate"].flag();
     },
     "当前采购状态无效。"},
    {"mode", [](Trip trip) { return leads_to_supplier(trip); }, "采购地点与路线不一致。"},
    {[](Trip trip) {
         const Value& entries = trip.entries;
         return is_one_of(entries["status"], {"driving", "battle", "trade"}) &&
                !demand_error(trip.call, trip.day) && is_bag(trip) && entries["gate"].is_flag() &&
                whole<0>(entries["earned"]) && entries["drive"].is_dict() && entries["battle"].is_dict();
     },
     "当前货运状态无效。"},
    {[](Trip trip) { return agrees_with_radio(trip); }, "营地收购数量与当前行程不一致。"},
    {[](Trip trip) { return FreightDelivery::validation_error(trip.entries, trip.shop); }},
    {"leg", [](const Value& leg, Trip trip) { return is_leg(leg, trip); }, "连续货运行程无效。"},
    {"leg", [](const Value& leg, Trip trip) { return takes_as_long(leg, trip); }, "连续货运路程无效。"},
    {[](Trip trip) {
         const Value& vehicles = trip.shop["vehicles"];
         return vehicles["owned"].has("freight_truck") || vehicles["radio_day"].whole() > 0;
     },
     "送货缺少收音机。"},
    {[](Trip trip) {
         const bool is_known = trip.call["id"].whole() < trip.SavedFreight::entries["next_id"].whole();
         const bool is_peaceful = trip.entries["status"] == "trade" || trip.call["level"].whole() > 0;
         return is_known && is_peaceful && trip.items[trip.entries["bag"]]["inventory"] == "shop";
     },
     "货运地点或随身包归属无效。"},
    {[](Trip trip) { return drive_error(trip.entries, trip.shop["opening"]["id"]); }},
    {[](Trip trip) {
        return trip.entries["status"] == "battle"
                   ? Combat::validation_error(trip.entries["battle"], trip.items, trip.entries["bag"].whole())
                   : std::string(trip.entries["battle"].empty() ? "" : "已结束货运战斗未清理。");
    }},
};

}  // namespace

std::string validation_error(const Value& record, Int day, const Value& items, const Value& shop) {
    const SavedFreight freight{record, day, items, shop};
    std::string error = first_error<SavedFreight>(RECORD, freight);
    return error.empty() && !freight.trip.empty() ? first_error<SavedTrip>(TRIP, SavedTrip(freight)) : error;
}

}  // namespace FreightTrade
