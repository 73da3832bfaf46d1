// His rats and chickens: fed from what he has bought, kept at a breeding size, renewed by an incubator.
#include <algorithm>

#include "base/text.h"
#include "rules/business/phone_orders.h"
#include "rules/day/explore_action.h"
#include "rules/facilities/tool_actions.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/husbandry.h"
#include "rules/livestock/incubation.h"
#include "shopkeeper.h"

// Multiplies the requirement in _feed: a home that needs 100 kcal is filled until it holds at
// least 300.
static constexpr Int NIGHTS_IN_STORE = 3;

// The cage and the coop have to stand first, because the animals are put into their inner
// inventories. Each home starts with one female and one male.
void Shopkeeper::_settle_in_animals() {
    GameState& state = _state();
    auto add = [&](const std::string& kind, const std::string& where, const Dict& properties = {}) {
        const Cell cell = state.first_space(kind, where, false, 0, properties);
        const Int uid = state.add_item(kind, where, cell, 1, properties);
        // A uid of 0 means that nothing was added, and the kind is then named in the fault.
        if (uid == 0) _must("moving in", kind + " finds no place");
        return uid;
    };
    const std::string cage = state.inner_id(add("cage", "shop")), coop = state.inner_id(add("coop", "shop"));
    add("incubator", "shop");
    for (const char* sex : {"female", "male"}) add("rat", cage, {{"sex", sex}, {"age", 3}});
    for (const char* sex : {"female", "male"}) add("chicken", coop, {{"sex", sex}, {"age", 3}});
}

// The dead and the waiting pups go before the feeding, so _feed asks for the requirement of those
// that remain. Feed is ordered before any is given out, so the order goes by the stock before this
// feeding.
void Shopkeeper::_look_after_animals() {
    const Husbandry& husbandry = _cycle().husbandry;
    for (const Int uid : _state().uids()) {
        if (AnimalLifecycle::is_dead(_state().item(uid))) _clear_away(_state().item(uid));
    }
    _order_feed();
    for (const Value& home : husbandry.cages()) {
        const Int uid = home["uid"].whole();
        for (const Value& pup : husbandry.waiting(uid)) _clear_away(pup);
        _feed(uid);
    }
    _hatch();
}

// The one action serves for every animal that goes, dead chickens as well as pups, despite its
// name.
void Shopkeeper::_clear_away(const Value& animal) {
    _must("clearing away", explore_action(_cycle(), _store, "recover_rat", animal["uid"]));
}

// Few people bring any, so he has it sent.
void Shopkeeper::_order_feed() {
    // Asks for a full load, but only while fewer than two full loads are in stock; at exactly
    // twice CAPACITY he orders nothing.
    PhoneOrders& phone = _cycle().phone_orders();
    const Dict quote = phone.preview("feed", PhoneOrders::CAPACITY);
    if (_state().units_of("feed") < 2 * PhoneOrders::CAPACITY && quote["error"] == "")
        _must("ordering feed", phone.order(_store, quote));
}

// The ids are gathered first and stored away in one action; with no parcels there is no action and
// so no fault.
void Shopkeeper::_carry_in_orders() {
    PhoneOrders& phone = _cycle().phone_orders();
    std::vector<Int> parcels;
    for (const Value& parcel : phone.delivered()) parcels.push_back(parcel["id"].whole());
    if (!parcels.empty()) _must("what was ordered", phone.store_away(_store, parcels));
}

// Goes through everything he owns and empties feed into the home, one sack after another, until
// the wanted amount is reached or the feed runs out.
void Shopkeeper::_feed(Int home) {
    const Int wanted = _cycle().husbandry.feed_kcal_requirement(home) * NIGHTS_IN_STORE;
    for (const Int uid : _state().uids()) {
        const Value sack = _state().item(uid);
        const Dict carried{{"type", "shop_item"}, {"uid", uid}, {"source", sack["inventory"]}};
        // A sack may be gone once it is empty, so its uid is checked before each filling; the copy
        // in sack would not show that.
        while (sack["kind"] == "feed" && _state().has_item(uid) &&
               _state().item(home)["state"]["feed_kcal"].whole() < wanted)
            _must("feeding", ToolActions::fill_device(_state(), carried, home, "feeder"));
    }
}

// Collecting comes before starting, so that the check for a running incubation sees the incubator
// as it is after the chick has left it.
void Shopkeeper::_hatch() {
    const Int incubator = _state().first_of("incubator"), coop = _state().first_of("coop");
    if (const Dict chick = Incubation::collect_preview(_state(), incubator, coop); chick["error"] == "")
        _must("housing a chick", explore_action(_cycle(), _store, "incubation_collect", chick));
    const std::vector<Value> eggs = Incubation::candidates(_state(), incubator);
    // Also guards eggs.back() below, which must not be called on an empty list.
    if (eggs.empty() || _state().item(incubator)["state"].has("incubation")) return;
    const Dict start = Incubation::start_preview(_state(), incubator, eggs.back()["uid"].whole());
    _must("an egg for the incubator", explore_action(_cycle(), _store, "incubation_start", start));
}

// Of each sex he keeps the youngest grown one, and all that still grow.
bool Shopkeeper::_can_be_spared(const Value& animal) const {
    // An animal can go if a grown one of its sex in the same home is strictly younger. Of three
    // grown hens aged 5, 8 and 9 the one of 5 stays; two of equal age both stay, as neither is
    // younger.
    const Husbandry& husbandry = _cycle().husbandry;
    if (!is_one_of(animal["kind"], {"rat", "chicken"}) || !Husbandry::mature(animal)) return false;
    return std::ranges::any_of(husbandry.rats(animal["inventory"]), [&](const Value& other) {
        return Husbandry::mature(other) && other["state"]["sex"] == animal["state"]["sex"] &&
               AnimalLifecycle::age(other) < AnimalLifecycle::age(animal);
    });
}
