#include "screens/trips/trip_gear.h"

#include <algorithm>

#include "base/text.h"
#include "engine/drop_down.h"
#include "rules/business/phone_goods.h"
#include "rules/business/phone_orders.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/survival.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/fuel.h"
#include "rules/trips/road_fight.h"
#include "rules/trips/vehicles.h"
#include "screens/day/shop_main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/map/location_card.h"

std::string TripGear::bag_name(const GameState& state, Int bag) {
    const Value& thing = state.item(bag);
    const std::string& name = ItemCatalog::name_of(thing["kind"]);
    const std::vector<Value> beside = state.contents(thing["inventory"]);
    const bool is_the_only_one = std::ranges::count_if(beside, [&](const Value& other) {
                                     return other["kind"] == thing["kind"];
                                 }) <= 1;
    return is_the_only_one ? name : format_text("%s #%d", name, bag);
}

void TripGear::offer_bag(DropDown& bags, const GameState& state, Int bag) {
    bags.add_choice(bag, bag_name(state, bag));
}

static void add_bags(ExplorationPanel& panel, Row& row, const std::function<void()>& changed) {
    const GameState& state = panel.game.state;
    DropDown& bags = LocationCard::drop_down(row, "TripBagChoice");
    for (const Value& thing : state.contents("shop"))
        if (ItemCatalog::is_bag(thing)) TripGear::offer_bag(bags, state, thing["uid"].whole());
    if (bags.choice() == -1) bags.add_choice(0, "暂无可用背包");
    bags.choose(panel.bag_uid);
    bags.set_enabled(bags.menu.choices.size() > 1);
    panel.on_later(bags.chosen, [&panel, changed](Int bag) {
        panel.choose_gear(bag, panel.departure_vehicle);
        changed();
    });
}

static void add_vehicles(ExplorationPanel& panel, Row& row, const std::function<void()>& changed) {
    const GameState& state = panel.game.state;
    const std::vector<std::string> options = Vehicles::options(state);
    DropDown& vehicles = LocationCard::drop_down(row, "TripVehicleChoice");
    for (std::size_t at = 0; at < options.size(); ++at)
        vehicles.add_choice(static_cast<Int>(at), Vehicles::name_of(state, options[at]));
    const auto chosen = std::ranges::find(options, panel.departure_vehicle);
    if (chosen == options.end()) panel.departure_vehicle = options.front();
    vehicles.choose(chosen == options.end() ? 0 : chosen - options.begin());
    vehicles.set_enabled(options.size() > 1);
    panel.on_later(vehicles.chosen, [&panel, changed, options](Int at) {
        panel.choose_gear(panel.bag_uid, options[static_cast<std::size_t>(at)]);
        changed();
    });
}

void TripGear::add_cash(Column& card, const GameState& state) {
    Label& cash =
        ExpeditionTheme::add_text(card, format_text("现金 %d", state.cash), 15, ExpeditionTheme::GOLD);
    cash.name = "TripCash";
    cash.align = Align::end;
}

void TripGear::add(ExplorationPanel& panel, Column& rows, std::function<void()> changed, Choice choice) {
    const GameState& state = panel.game.state;
    if (panel.game.cycle.is_away()) {
        LocationCard::text(rows, format_text("本次行装：%s · %s", bag_name(state, panel.bag_uid),
                                             Vehicles::name_of(state, panel.departure_vehicle)));
        return;
    }
    panel.bag_uid = DepartureLoadout::select_bag(state, panel.bag_uid);
    auto& row = rows.add<Row>(8.f);
    add_bags(panel, row, changed);
    if (choice == Choice::bag_and_vehicle) add_vehicles(panel, row, changed);
}

bool TripGear::has_telephone(const Main& game) { return dynamic_cast<const ShopMain*>(&game); }

std::string TripGear::where_to_pack(const Main& game) {
    return format_text("点「%s」选「装配」", has_telephone(game) ? "门口" : "周边地图");
}

std::string TripGear::damage_of(const Main& game, const std::string& vehicle) {
    const Int condition = FreightTrade::data(game.state).get("condition", 100);
    std::string damage;
    if (FreightTrade::was_defeated(game.state))
        damage = format_text("\n你还剩%d点生命。", game.cycle.survival().health);
    if (!FreightDelivery::driving(vehicle) || condition == 100) return damage;
    return (damage.empty() ? "\n" : damage) +
           format_text("货车耐久%d/100，%s。", condition,
                       has_telephone(game) ? "打电话点「收音机」能修" : MENDED_ELSEWHERE);
}

static std::string how_to_unload(const Main& game, const std::string& vehicle) {
    if (!TripGear::has_telephone(game))
        return format_text("点「%s货箱」取出。", Vehicles::name_of(game.state, vehicle));
    return format_text("打电话，点「%s」，搬进店里。",
                       vehicle == "freight_truck" ? "货车卸货" : "更换出行载具");
}

std::string TripGear::left_in(const Main& game, const std::string& vehicle) {
    if (vehicle == "walk" || game.state.contents(Vehicles::cargo_id(vehicle)).empty()) return "";
    return format_text("\n%s里还有货：%s", Vehicles::name_of(game.state, vehicle),
                       how_to_unload(game, vehicle));
}

static Int fuel_on_counter(const Main& game) {
    return std::ranges::count_if(game.cycle.phone_orders().delivered(), [](const Value& parcel) {
        return PhoneGoods::find(parcel["kind"]).item_kind == "fuel";
    });
}

std::string TripGear::fuel_at_hand(const Main& game, Int missing) {
    const GameState& state = game.state;
    if (const Int parcels = fuel_on_counter(game); missing > 0 && parcels >= missing)
        return format_text("订购的%d份燃料还在柜台上：先收进店里。", parcels);
    if (const Int kept = Fuel::kept_at_home(state); missing > 0 && kept >= missing)
        return format_text("家里有%d份燃料留用着：点开它，选「取消留用」。", kept);
    for (const std::string& vehicle : Vehicles::options(state)) {
        const Int units = Fuel::units(state, Fuel::carried(state, 0, vehicle));
        if (missing > 0 && units >= missing)
            return format_text("%s里有%d份燃料：%s", Vehicles::name_of(game.state, vehicle), units,
                               how_to_unload(game, vehicle));
    }
    return "";
}
