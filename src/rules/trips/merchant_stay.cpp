// A visit to a merchant on the map as a way of being out.
#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/merchants.h"
#include "rules/trips/stays.h"

namespace {

// Nothing when no visit is under way. Otherwise the place comes from the visit's merchant, and
// bag, vehicle, fuel credit and return minutes are those that the visit has on record.
std::optional<FieldContext> now(const Exploration& exploration) {
    if (!MapMerchants::active(exploration.state)) return std::nullopt;
    const Dict visit = MapMerchants::visit(exploration.state);
    return FieldContext{.site = MapMerchants::site_id(visit["merchant"]),
                        .bag = visit["bag"].whole(),
                        .vehicle = visit["vehicle"],
                        .fuel_credit = visit["fuel_credit"].whole(),
                        .return_minutes = visit["return_minutes"].whole()};
}

// One pin for each merchant, whatever state the outing is in.
std::vector<Sites::Pin> pins(const Exploration& /*exploration*/) {
    std::vector<Sites::Pin> all;
    for (const MapMerchants::Merchant& merchant : MapMerchants::all())
        all.push_back({.id = MapMerchants::site_id(merchant.id),
                       .caption = merchant.short_name,
                       .rim = merchant.color,
                       .hint = merchant.name + " · 三天补货"});
    return all;
}

// He can eat, see to his wounds, change what he wears and pack anew, and go on.
std::string refusal(const Exploration& /*exploration*/, const std::string& step) {
    // The families of steps pass by their prefix, so a new step named merchant_ and so on is
    // allowed at once. The others pass only by their whole name, which is why depart_loadout
    // stands beside depart.
    const bool can =
        step.starts_with("merchant_") || step.starts_with("freight_") || step.starts_with("supply_") ||
        step.starts_with("fishing_") ||
        is_one_of(step, {"depart", "depart_loadout", "prepare_loadout", "eat", "medicine", "outing_equip"});
    return can ? "" : "请先结束采购回家，再处理店内操作。";
}

constexpr Stay::Answer ANSWERS[] = {{"industry", "请先处理当前采购。"}};

}  // namespace

// constinit has the table ready before any code runs at startup, so other files can refer to it
// while they initialise. The entries must keep the order in which Stay declares them.
constinit const Stay MERCHANT_STAY{.prefix = "merchant_",
                                   .site = MapMerchants::site,
                                   .name = MapMerchants::name_of,
                                   .now = now,
                                   .pins = pins,
                                   .leave = [](Exploration& out) { MapMerchants::end_visit(out.state); },
                                   .refusal = refusal,
                                   .answers = ANSWERS};
