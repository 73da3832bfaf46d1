// A freight trip as a way of being out.
#include <charconv>

#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/legs.h"
#include "rules/trips/stays.h"
#include "rules/trips/to_come.h"

namespace {

std::optional<Point> camp_site(const std::string& number) {
    Int camp = 0;
    const char* const end = number.data() + number.size();
    const bool is_number = std::from_chars(number.data(), end, camp).ptr == end;
    return is_number && camp > 0 ? std::optional(FreightDelivery::site_for(camp)) : std::nullopt;
}

bool has_arrived(const Value& trip) { return trip["status"] == "trade"; }

std::optional<FieldContext> now(const Exploration& exploration) {
    if (!FreightTrade::active(exploration.state)) return std::nullopt;
    const Value trip = FreightTrade::data(exploration.state)["trip"];
    const Value& call = trip["demand"];
    const Int fuel = trip["transport"].get("fuel", call["fuel"].whole());
    return FieldContext{
        .site = format_text("freight_%d", call["id"].whole()),
        .bag = trip["bag"].whole(),
        .vehicle = FreightDelivery::trip_vehicle(trip),
        .fuel_credit = trip["field_route"].get("fuel_credit", MapMerchants::return_share(fuel)),
        .return_minutes = FreightTrade::trip_minutes(trip),
        .obstacle = has_arrived(trip) ? "" : "请先处理当前道路威胁。",
        .music = trip["status"] == "battle" ? "battle" : "explore"};
}

std::string refusal(const Exploration& exploration, const std::string& step) {
    const bool can = is_one_of(step, {"depart", "merchant_visit", "eat", "outing_equip"}) &&
                     has_arrived(FreightTrade::data(exploration.state)["trip"]);
    return can ? "" : "请先处理当前道路威胁。";
}

constexpr Stay::Answer ANSWERS[] = {{"open_shop", "送货还没结束，请先回家。"},
                                    {"rest", "送货还没结束，请先回家。"},
                                    {"order", "请先结束送货回家。"},
                                    {"vehicle_unload", "请先结束货运回家，再卸货。"},
                                    {"vehicle_equip", "请先结束货运回家，再更换载具。"},
                                    {"vehicle_upgrade", "回家后再换车。"},
                                    {"industry", "请先处理当前道路威胁。"}};

}  // namespace

constinit const Stay FREIGHT_STAY{.prefix = "freight_",
                                  .site = camp_site,
                                  .name = [](const std::string&) -> std::string { return "求购营地"; },
                                  .now = now,
                                  .leave = [](Exploration& out) { FreightTrade::end_trip(out.state); },
                                  .refusal = refusal,
                                  .answers = ANSWERS};
