// Whenever the shelves in the town are full again, he goes round the nearest stores and buys with a third of
// his money what has run out at home. He is back before the first customers.
#include "rules/day/explore_action.h"
#include "rules/trips/field_context.h"
#include "rules/trips/merchant_friendship.h"
#include "rules/trips/merchant_plan.h"
#include "rules/trips/merchant_purchase.h"
#include "rules/trips/merchant_stock.h"
#include "rules/trips/merchant_visit.h"
#include "rules/trips/merchants.h"
#include "rules/trips/way.h"
#include "shopkeeper.h"

static constexpr Int BACK_HOME = 10 * 60, IN_STOCK = 4, MOST_STORES = 3;

// The way to the nearest store where he hasn't been this morning, or nothing.
Value Shopkeeper::_way_to_a_store(const std::set<std::string>& visited) const {
    const Int bag = _state().first_of("bag");
    Value nearest;
    for (const MapMerchants::Merchant& merchant : MapMerchants::all()) {
        if (visited.contains(merchant.id) || merchant.id == "fisher") continue;
        const Dict visit = MapMerchants::preview_visit(_cycle(), merchant.id, bag, "walk");
        const Way way = way_of(visit);
        if (!visit["error"].text().empty() || _state().minute + way.minutes + way.return_minutes > BACK_HOME)
            continue;
        if (nearest.is_nothing() || way.minutes < way_of(nearest).minutes) nearest = visit;
    }
    return nearest;
}

void Shopkeeper::_go_shopping() {
    const Int bag = _state().first_of("bag");
    if (MapMerchants::cycle_day(_state().day) != _state().day || _state().item(bag)["inventory"] != "shop")
        return;
    std::set<std::string> visited;
    while (fault.empty() && std::ssize(visited) < MOST_STORES) {
        const Value way = _way_to_a_store(visited);
        if (way.is_nothing()) break;
        _explore("merchant_visit", way);
        visited.insert(way["destination"]);
        _buy_in_store(way["destination"]);
    }
    if (visited.empty() || !fault.empty()) return;
    _explore("merchant_visit", MapMerchants::preview_visit(_cycle(), "shop", bag, "walk"));
    explore_action(_cycle(), _store, "merchant_unpack", bag);  // as far as there is room
}

void Shopkeeper::_buy_in_store(const std::string& merchant) {
    const Int bag = _state().first_of("bag");
    const Dict stock = MapMerchants::stock(_state(), merchant);
    MerchantPlan plan(_state(), bag, "walk", _state().inner_id(bag));
    Int purse = _state().cash / 3;
    for (const auto& [key, packs] : stock.dict()) {
        const std::string kind(key.text());
        const Int price = MapMerchants::price(kind);
        if (!MapMerchants::purchase_lock(_cycle(), merchant, kind).empty()) continue;
        for (Int pack = 0; pack < packs.whole() && price <= purse; ++pack) {
            if (_state().units_of(kind) + pack >= IN_STOCK || !plan.lay_somewhere(kind).empty()) break;
            purse -= price;
        }
    }
    if (plan.layout().empty()) return;
    const Dict quote = MapMerchants::preview(_cycle(), merchant, plan);
    spent += quote["total"].whole();
    _explore("merchant_buy", quote);
}
