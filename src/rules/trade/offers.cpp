// What customers have to offer, cut down to a handful, and what the shop pays for it. Settled before they
// come.
#include "base/chance.h"
#include "base/text.h"
#include "rules/business/world_events.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/scarcity.h"
#include "rules/items/armor.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/items/water_value.h"
#include "rules/items/weapon_roster.h"
#include "rules/items/weapons.h"
#include "rules/trade/buy_sign.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"

namespace {

// limit_units raises the second by one for a friend. The first bounds the kinds that chosen_offers
// lets through.
constexpr Int MOST_OFFERS = 4, MOST_UNITS = 6;  // of one customer

bool is_weapon_or_armor(const std::string& kind) {
    return Weapons::base_profile(kind) || Armor::is_armor(kind);
}

// The first offer of a kind: its place, or -1.
Int place_of(const Value& offers, const std::string& kind) {
    const auto& all = offers.list();
    const auto found = std::ranges::find_if(all, [&](const Value& offer) { return offer["kind"] == kind; });
    return found == all.end() ? -1 : found - all.begin();
}

// Few enough goods to look at, others every day. The merchant always has the weapon of the day, and nobody
// forgets what he knows about a place.
List chosen_offers(const Value& client, Int day) {
    const Value& offers = client["offers"];
    if (offers.size() <= MOST_OFFERS) return offers;
    // The choice is a run of neighbours that wraps round: from place 4 of 6 it takes 4, 5, 0 and
    // 1. The start hangs on day and customer id, so a repeated call on the same list chooses
    // alike.
    const Int from = day == 1 ? 0 : text_hash(format_text("offers:%d:%s", day, client["id"])) % offers.size();
    std::vector<Int> places;
    for (Int i = 0; i < MOST_OFFERS; ++i) places.push_back((from + i) % offers.size());
    // Swaps a kind in only if he has it and it isn't chosen yet; otherwise a place would appear
    // twice.
    const auto insist = [&](const std::string& kind, Int& instead) {
        const Int place = place_of(offers, kind);
        if (place >= 0 && std::ranges::find(places, place) == places.end()) instead = place;
    };
    // The weapon takes the first place and the intel the last, so neither pushes the other out.
    if (client["contact"] == "merchant") insist(WeaponRoster::featured_on(day), places.front());
    insist("intel", places.back());
    List chosen;
    for (const Int place : places) chosen.push(offers[place]);
    return chosen;
}

Int most_units(const std::string& kind) {
    const std::string& category = ItemCatalog::get_definition(kind).category;
    const bool single =
        is_one_of(category, {"food", "water", "weapon", "equipment", "facility", "tool", "blueprint"});
    return single || Armor::is_armor(kind) ? 1 : 2;
}

// A friend leaves one unit more, of the first goods that he has more of.
void limit_units(Edit offers, bool is_friend) {
    Int units = 0, extra = is_friend ? 1 : 0;
    // Reckoned before the loop spends the extra unit, otherwise a friend's would be trimmed off
    // again below.
    const Int most = MOST_UNITS + extra;
    for (Int at = 0; at < offers.size(); ++at) {
        const Int had = offers[at]["quantity"].whole(), usual = most_units(offers[at]["kind"]);
        // The extra is spent only where he has more than usual. With 5 and 5 of a kind that
        // usually leaves 1, a friend leaves 2 and then 1.
        const Int left = std::min(had, had > usual ? usual + std::exchange(extra, 0) : usual);
        offers[at]["quantity"] = left;
        units += left;
    }
    // One pass from the back takes a single unit from each offer and never the last one, so no
    // offer vanishes here. Four offers of 2 make 8, and become 2, 2, 1, 1.
    for (Int at = offers.size() - 1; at >= 0 && units > most; --at) {
        if (offers[at]["quantity"].whole() <= 1) continue;
        offers[at]["quantity"] -= 1;
        --units;
    }
}

// Cuts them down to what is there on such a day; so many units are left.
Int lay_out(Edit client, Int day) {
    limit_units(client["offers"], client["loyal_supply"].flag());
    // Comes after limit_units, so scarcity works on what he would really lay out. Customers of an
    // active visitor event are spared it.
    if (!ShopVisitorEvents::active(client)) Scarcity::supplies(client, day);
    // Counted afresh, because scarcity may have changed the quantities since limit_units added
    // them up.
    Int units = 0;
    for (Int at = 0; at < client["offers"].size(); ++at) units += client["offers"][at]["quantity"].whole();
    return units;
}

// A friend has packed one unit more of his first goods, but may have to leave as much at home as for others.
bool stranger_gets_less(Dict client, Int units, Int day) {
    // Plays the same day through for the same customer without his friendship, and tells whether
    // that leaves fewer units. It works on its own copy, so the real offers stay as they are.
    if (client["offers"].empty()) return false;
    client.set("loyal_supply", false);
    client.edit("offers")[0]["quantity"] -= 1;
    // Chosen again from the full pack, just as limit_offers did, so that both counts rest on the
    // same choice.
    client.set("offers", chosen_offers(client, day));
    return lay_out(client.edit(), day) < units;
}

Int friendly_price(const Trading& trading, const Value& client, Int price) {
    const double factor = trading.relationships.price_factor(client["contact"]);
    return ItemValues::whole_price(static_cast<double>(price) * factor);
}

void price_offer(const Trading& trading, const Value& client, Edit offer) {
    const std::string kind = offer["kind"];
    const Value properties = offer["state"];
    const Int level = properties.get("facility_level", 1);
    Int base = ItemValues::purchase_price(kind, properties.empty() ? Dict{{"growth", 0}} : Dict(properties));
    // Level 1, which is also assumed when the state names none, keeps the ordinary purchase price.
    if (level > 1 && ItemCatalog::get_definition(kind).category == "facility")
        base = BuySign::offer(kind, level)["base_price"].whole();
    const double market = Trading::market_factor(kind, client["price_rules"]["market"]);
    offer["base_price"] = base;
    // Rounded twice, once after the market and once after the friendship. base_price holds neither
    // of the two.
    offer["price"] =
        friendly_price(trading, client, ItemValues::whole_price(static_cast<double>(base) * market));
}

// A vessel costs what it costs; only the water in it follows the day.
void price_water(const Trading& trading, const Value& client, Edit offer) {
    const std::string kind = offer["kind"];
    // Other goods keep what price_offer or price_weapon_offer gave them.
    if (!WaterValue::supports(kind)) return;
    const Value properties = offer["state"];
    const std::string water = WaterValue::priced_kind(kind, properties);
    const double scarcity = ShopVisitorEvents::active(client) ? 1 : Scarcity::price(water, trading.state.day);
    const double market = Trading::market_factor(water, client["price_rules"]["market"]);
    // Unlike in price_offer, the scarcity of the day is already in base_price; only market and
    // friendship make the difference to price.
    offer["base_price"] = ItemValues::purchase_price(kind, properties, scarcity);
    offer["price"] =
        friendly_price(trading, client, ItemValues::purchase_price(kind, properties, market * scarcity));
}

}  // namespace

void Trading::limit_offers() {
    for (Int place = 0; place < customers.size(); ++place) {
        const Edit client = edit_customer(place);
        // Taken before the choice below cuts the offers down, because stranger_gets_less has to
        // start from everything that he packed.
        const Dict packed = Value(client);
        client["offers"] = chosen_offers(client, state.day);
        const Edit offers = client["offers"];
        for (Int at = 0; at < offers.size(); ++at) {
            // The price is worked out anew just below, so a mark left from an earlier pricing no
            // longer fits it.
            offers[at].erase("world_priced");
            if (is_weapon_or_armor(offers[at]["kind"])) {
                price_weapon_offer(client, offers[at]);
            } else {
                price_offer(*this, client, offers[at]);
            }
        }
        const Int units = lay_out(client, state.day);
        // lay_out has just read this flag to grant the extra unit, so it may change only now. It
        // stays set only if the friendship really brought more units than a stranger would get.
        if (client["loyal_supply"].flag())
            client["loyal_supply"] = stranger_gets_less(packed, units, state.day);
        for (Int at = 0; at < client["offers"].size(); ++at) price_water(*this, client, client["offers"][at]);
    }
    WorldEvents::adjust_customers(*this);
}

void Trading::price_weapon_offer(const Value& client, Edit offer) const {
    const std::string kind = offer["kind"];
    const Value& properties = offer["state"];
    const Int base = ItemValues::purchase_price(kind);
    // Wear lowers the value in proportion, and a missing durability counts as 100. A base of 200
    // at durability 50 gives 100.
    double value = static_cast<double>(base) *
                   static_cast<double>(std::clamp<Int>(properties.get("durability", 100), 0, 100)) / 100;
    if (const WeaponProfile* weapon = Weapons::base_profile(kind); weapon && weapon->is_ranged())
        value += static_cast<double>(properties["loaded"].whole() * ItemValues::purchase_price(weapon->ammo));
    value *= market_factor(kind, client["price_rules"]["market"]);
    value *= relationships.price_factor(client["contact"]);
    // The price of the bare kind, without wear, rounds, market or friendship.
    offer["base_price"] = base;
    offer["price"] = ItemValues::whole_price(value);
}

void Trading::add_intelligence_offers() {
    // An empty shop has to return here, since the number of customers is the divisor below.
    if (!map_log || customers.empty()) return;
    Int turn = 0;
    for (const std::string& place : *Exploration::INTEL_PLACES) {
        // Each place moves on to the next customer, beginning with the second: with three
        // customers the places go to 1, 2, 0, 1. A place whose customer doesn't qualify is passed
        // over, not handed to somebody else.
        const Edit client = edit_customer(++turn % customers.size());
        // Nobody offers two pieces of intel, so a lone customer brings one at most.
        if (!map_log->may_learn_of(place) || !CustomerTradeRoles::sells(client) ||
            ShopVisitorEvents::active(client) || place_of(client["offers"], "intel") >= 0)
            continue;
        // Neither market nor friendship counts here. If limit_offers runs afterwards, price_offer
        // replaces both prices.
        const Int price = ItemValues::purchase_price("intel");
        client["offers"].push(Dict{{"id", "intel_" + place},
                                   {"kind", "intel"},
                                   {"quantity", 1},
                                   {"price", price},
                                   {"base_price", price},
                                   {"state", Dict{{"place", place}}}});
    }
}
