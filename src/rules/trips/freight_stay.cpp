// Being out with freight, at a camp or a wholesaler or on the way there, as two ways of being out.
#include <algorithm>
#include <charconv>

#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/stays.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"

namespace {

std::optional<Point> camp_site(const std::string& number) {
    Int camp = 0;
    const char* const end = number.data() + number.size();
    const bool is_number = std::from_chars(number.data(), end, camp).ptr == end;
    return is_number && camp > 0 ? std::optional(FreightDelivery::site_for(camp)) : std::nullopt;
}

std::optional<Point> supplier_site(const std::string& id) {
    const FreightSuppliers::Supplier* supplier = FreightSuppliers::find(id);
    return supplier ? std::optional(FreightSuppliers::site(*supplier)) : std::nullopt;
}

std::string supplier_name(const std::string& id) {
    const FreightSuppliers::Supplier* supplier = FreightSuppliers::find(id);
    return supplier ? std::string(supplier->name) : "";
}

FieldContext context(const Value& trip) {
    const Int fuel = trip["transport"].get("fuel", trip["demand"]["fuel"].whole());
    return {.site = FreightTrade::site_of(trip),
            .bag = trip["bag"].whole(),
            .vehicle = FreightDelivery::trip_vehicle(trip),
            .fuel_credit = trip["field_route"].get("fuel_credit", Ways::return_share(fuel)),
            .return_minutes = FreightDelivery::trip_minutes(trip),
            .obstacle = trip["status"] == "trade" ? "" : "请先处理当前道路威胁。",
            .music = trip["status"] == "battle" ? "battle" : "explore"};
}

template <bool BUYS>
std::optional<FieldContext> now(const Exploration& exploration) {
    const Value trip = FreightTrade::trip(exploration.state);
    const bool is_out = !trip.empty() && FreightTrade::is_purchase(trip) == BUYS;
    return is_out ? std::optional(context(trip)) : std::nullopt;
}

// On the road he can only drive or fight. Where he trades he may also eat, see to his wounds, dress and go on
// to anywhere.
std::string refusal(const Exploration& exploration, const std::string& step) {
    if (step.starts_with("freight_") || step.starts_with("supply_") || step == "combat_speed") return "";
    const bool can = is_one_of(step, {"depart", "merchant_visit", "eat", "medicine", "outing_equip",
                                      "fishing_choose_rod"}) &&
                     FreightTrade::is_at(exploration.state, "trade");
    return can ? "" : "请先处理当前道路威胁。";
}

constexpr Stay::Answer ANSWERS[] = {{"open_shop", "送货还没结束，请先回家。"},
                                    {"rest", "送货还没结束，请先回家。"},
                                    {"order", "请先结束送货回家。"},
                                    {"vehicle_unload", "请先结束货运回家，再卸货。"},
                                    {"vehicle_equip", "请先结束货运回家，再更换载具。"},
                                    {"vehicle_upgrade", "回家后再换车。"},
                                    {"industry", "请先处理当前道路威胁。"}};

// The camps that call, and the wholesalers of whoever has the truck.
std::vector<Sites::Pin> camp_pins(const Exploration& exploration) {
    struct Sign {
        const char *caption, *rim;
    };
    constexpr Sign SIGNS[] = {{"普通求购", "edc578"}, {"急缺求购", "e59550"}, {"紧急求购", "d57667"}};
    const GameState& state = exploration.state;
    std::vector<Sites::Pin> pins;
    if (!FreightTrade::available(state)) return pins;
    const Value calls = FreightTrade::data(state)["demands"], trip = FreightTrade::trip(state);
    for (const Value& call : calls.list()) {
        const std::string site = FreightDelivery::site_id(call["id"].whole());
        const bool is_there = !trip.empty() && FreightTrade::site_of(trip) == site;
        if (!is_there && !FreightTrade::demand_open(call, state.day)) continue;
        const Sign& sign = SIGNS[std::clamp<Int>(call["level"].whole(), 0, 2)];
        const bool is_by_garage = call["id"].whole() % 5 == 4;  // where a wholesaler has his pin, too
        pins.push_back({.id = site,
                        .caption = sign.caption,
                        .rim = sign.rim,
                        .aside = is_by_garage ? Point{-0.038F, 0.007F} : Point(),
                        .title = call["name"],
                        .hint = format_text("%s · %s求购", call["name"], FreightTrade::level_of(call).name)});
    }
    return pins;
}

std::vector<Sites::Pin> supplier_pins(const Exploration& exploration) {
    std::vector<Sites::Pin> pins;
    if (!Vehicles::is_option(exploration.state, "freight_truck")) return pins;
    for (const FreightSuppliers::Supplier& supplier : FreightSuppliers::DEFINITIONS)
        pins.push_back({.id = FreightSuppliers::site_id(std::string(supplier.id)),
                        .rim = "91c9c5",
                        .hint = std::string(supplier.name) + " · 固定批发采购"});
    return pins;
}

void leave(Exploration& exploration) { FreightTrade::end_trip(exploration.state); }

}  // namespace

constinit const Stay FREIGHT_STAY{.prefix = "freight_",
                                  .site = camp_site,
                                  .name = [](const std::string&) -> std::string { return "求购营地"; },
                                  .now = now<false>,
                                  .pins = camp_pins,
                                  .leave = leave,
                                  .refusal = refusal,
                                  .answers = ANSWERS};

constinit const Stay SUPPLY_STAY{.prefix = "supply_",
                                 .site = supplier_site,
                                 .name = supplier_name,
                                 .now = now<true>,
                                 .pins = supplier_pins,
                                 .refusal = refusal,
                                 .answers = ANSWERS};
