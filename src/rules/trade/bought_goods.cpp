/*
 * Works out what comes out of a customer's offer, what he has left to offer and what he was paid.
 * take_from writes a deal down: it lowers his offers and adds to his sold_today record, which
 * sold_today reads and give_back lowers again. Tips about places go another way: note_place
 * gathers them in a list, and learn_places unlocks them and ends the matching offers of all
 * customers. An animal's looks depend on the quantity still offered, so choose_uid has to run
 * before take_from.
 */
#include "rules/trade/bought_goods.h"

#include "base/chance.h"
#include "base/text.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/items/game_state.h"
#include "rules/items/stack_trade_credit.h"
#include "rules/livestock/livestock.h"
#include "rules/trade/trading.h"

namespace BoughtGoods {

// The story's properties are laid over the created ones and win where both have a key. The paid
// mark is set last, so nothing before it can replace it.
Dict properties(const Trading& trading, const Value& offer) {
    Dict properties = GameState::creation_properties(offer["kind"], offer["state"]);
    if (offer["id"] == FishingBond::ROD_OFFER && FishingBond::active(trading.customer())) {
        const Dict special = StoryItemRules::properties();
        for (const auto& [key, value] : special.dict()) properties.set(key, value);
    }
    StackTradeCredit::mark_paid(properties);
    return properties;
}

// Of several animals in one offer each has its own.
static Int looks(const Value& customer, const Value& offer) {
    // The quantity still on offer tells the animals apart. If the hash is 100, the looks come from
    // 97 while 3 are offered, and from 98 once one is sold.
    const Int chance = text_hash(customer["id"].text() + ":" + offer["id"].text());
    return modulo(chance - offer["quantity"].whole(), Livestock::LOOKS);
}

Value as_item(const Value& customer, const Value& offer) {
    Dict item(offer);
    // This is the looks number and not the uid of a thing in the shop; choose_uid finds a real one
    // with the same remainder.
    item.set("uid", looks(customer, offer));
    return item;
}

// Counts only upwards, so no uid comes up twice; the numbers passed over stay unused.
void choose_uid(GameState& shop, const Value& customer, const Value& offer) {
    if (!Livestock::is_animal(offer["kind"])) return;
    while (modulo(shop.next_uid, Livestock::LOOKS) != looks(customer, offer)) ++shop.next_uid;
}

Sold sold_today(const Value& customer, const std::string& kind, Int units) {
    const Value& sold = customer["sold_today"][kind];
    const Int all = sold["units"].whole(), of_them = std::min(units, all);
    // Nothing sold, or nothing asked for, ends here, before the division by all.
    if (of_them <= 0) return {};
    // A share of the pay, rounded down: of 5 units sold for 103, 2 are worth 206 / 5 = 41.
    return {of_them, product(sold["paid"].whole(), of_them) / all};
}

// Negative numbers take units and pay off again, which is how give_back uses it.
static void remember(Edit customer, const std::string& kind, Int units, Int paid) {
    if (!customer.has("sold_today")) customer["sold_today"] = Dict();
    const Edit sold = customer["sold_today"];
    if (!sold.has(kind)) sold[kind] = Dict{{"units", 0}, {"paid", 0}};
    sold[kind]["units"] += units;
    sold[kind]["paid"] += paid;
}

void give_back(Edit customer, const std::string& kind, Int units) {
    const Sold his = sold_today(customer, kind, units);
    // What rounding cut off stays with the rest: after 2 of 5 units go back for 41 of 103, the
    // other 3 stand at 62. The last units take all that remains.
    if (his.units > 0) remember(customer, kind, -his.units, -his.paid);
}

static Int worth(const Value& line) { return product(line["price"].whole(), line["quantity"].whole()); }

// A discount on the whole is one on each line.
void take_from(Edit customer, const Value& lines, Int paid) {
    Int all = 0;
    for (const Value& line : lines.list()) all = sum(all, worth(line));
    // Lines worth 100 and 50 that were sold for 120 together are noted at 80 and 40. Each share is
    // rounded down, so they can add up to a little less than was paid. If all lines are worth 0,
    // the pay noted is 0 and nothing is divided.
    for (const Value& line : lines.list())
        remember(customer, line["kind"], line["quantity"].whole(),
                 all > 0 ? product(paid, worth(line)) / all : 0);
    for (const Value& line : lines.list()) {
        for (Int at = 0; at < customer["offers"].size(); ++at) {
            const Edit offer = customer["offers"][at];
            if (offer["id"] == line["key"]) offer["quantity"] -= line["quantity"];
        }
    }
}

std::string note_place(const Trading& trading, const Value& offer, List& places, const char* known_already) {
    const Value& place = offer["state"]["place"];
    const auto& learnable = *Exploration::INTEL_PLACES;
    if (!trading.map_log || std::ranges::find(learnable, place.text()) == learnable.end())
        return "这份情报无效。";
    // The second test catches two tips about the same place in one deal, which the map can't know
    // of yet.
    if (!trading.map_log->may_learn_of(place) || places.contains(place)) return known_already;
    places.push(place);
    return "";
}

std::string map_line(const Trading& trading, const List& lines) {
    std::vector<std::string> places;
    for (const Value& line : lines.list()) {
        const Value& offer = trading.offer(line["key"]);
        if (offer["kind"] == "intel")
            places.push_back(ExplorationLocations::place(offer["state"]["place"]).name);
    }
    return places.empty() ? "" : "地图拿好了，" + joined(places, "、") + "就标在上面。";
}

static void withdraw(Edit customer, const List& places) {
    for (Int at = 0; at < customer["offers"].size(); ++at) {
        const Edit offer = customer["offers"][at];
        // The offer stays in the list at 0, so the places of the others don't shift during the
        // walk.
        if (offer["kind"] == "intel" && places.contains(offer["state"]["place"])) offer["quantity"] = 0;
    }
}

// Needs a map_log as soon as there is a place to learn. note_place refuses without one, so a list
// filled by it meets this.
void learn_places(Trading& trading, const List& places) {
    if (places.empty()) return;
    for (const Value& place : places.list()) trading.map_log->unlock_place(place);
    for (Int at = 0; at < trading.customers.size(); ++at) withdraw(trading.edit_customer(at), places);
}

}  // namespace BoughtGoods
