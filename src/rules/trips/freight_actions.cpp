// What the player does with freight. Most steps want back the quote that he has seen.
#include "base/text.h"
#include "rules/day/explore_tables.h"
#include "rules/trade/trading.h"
#include "rules/trips/freight_departure.h"
#include "rules/trips/freight_drive.h"
#include "rules/trips/freight_packing.h"
#include "rules/trips/freight_sale.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/road_fight.h"
#include "rules/trips/vehicles.h"

namespace {

using FreightTrade::ensure, FreightTrade::raise_revision;

std::string refusal(const DayCycle& shop) {
    if (!FreightTrade::available(shop.state)) return "购买收音机后才能使用。";
    return is_trading(shop) ? "请先处理柜台这笔交易。" : "";
}

using Step = std::string (*)(DayCycle& shop, const Value& argument);

// Wherever he is.
template <Step STEP>
std::string anywhere(DayCycle& shop, const Value& argument) {
    if (std::string no = refusal(shop); !no.empty()) return no;
    ensure(shop.state);
    std::string no = STEP(shop, argument);
    if (no.empty()) raise_revision(shop.state);
    return no;
}

// At home, or on the trip itself.
template <Step STEP>
std::string with_freight(DayCycle& shop, const Value& argument) {
    const bool is_anywhere = FreightTrade::active(shop.state) || !FreightTrade::available(shop.state);
    const std::string elsewhere = is_anywhere ? "" : shop.away_refusal("industry");
    return elsewhere.empty() ? anywhere<STEP>(shop, argument) : elsewhere;
}

template <Step STEP>
std::string with_truck(DayCycle& shop, const Value& argument) {
    const bool has_truck = Vehicles::is_option(shop.state, "freight_truck");
    return has_truck ? anywhere<STEP>(shop, argument) : "批发采购需要大货车。";
}

std::string activate(DayCycle& /*shop*/, const Value& /*nothing*/) { return ""; }

// As long as the drive is paused, time changes nothing at all.
std::string drive(DayCycle& shop, const Value& stretch) {
    const bool stands = FreightTrade::is_at(shop.state, "driving") &&
                        FreightTrade::trip(shop.state)["drive"]["paused"].flag();
    return stands ? "" : with_freight<FreightTrade::drive_on>(shop, stretch);
}

constexpr ExploreAction ACTIONS[] = {
    {"freight_activate", anywhere<activate>},
    {"freight_radio", anywhere<FreightTrade::search_radio>},
    {"freight_pack_at", with_freight<FreightTrade::pack_at>},
    {"freight_unpack_one", with_freight<FreightTrade::unpack_one>},
    {"freight_pack", with_freight<FreightTrade::pack>},
    {"freight_unload", with_freight<FreightTrade::unload>},
    {"freight_repair", with_freight<FreightTrade::repair>},
    {"freight_depart", anywhere<FreightTrade::depart>},
    {"freight_drive_pause", with_freight<FreightTrade::pause_drive>},
    {"freight_lane", with_freight<FreightTrade::change_lane>},
    {"freight_drive_tick", drive},
    {"freight_battle", with_freight<FreightTrade::fight>},
    {"freight_sell", with_freight<FreightTrade::sell>},
    {"freight_sell_selected", with_freight<FreightTrade::sell_selected>},
    {"freight_continue", with_freight<FreightTrade::drive_to_next>},
    {"freight_return", with_freight<FreightTrade::drive_home>},
    {"supply_depart", with_truck<FreightSuppliers::depart>},
    {"supply_buy", with_truck<FreightSuppliers::buy>},
};

}  // namespace

const std::span<const ExploreAction> FREIGHT_ACTIONS = ACTIONS;
