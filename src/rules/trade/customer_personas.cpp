#include "rules/trade/customer_personas.h"

#include <algorithm>

#include "base/content.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/sign_attraction.h"
#include "rules/trade/trading.h"

namespace CustomerPersonas {

using SignAttraction::Personas;

static const Content::Once<std::vector<Persona>> PROFILES([] {
    std::vector<Persona> profiles;
    for (const Content::Row& row : Content::Table("personas.tsv")) {
        const std::string &favorite = row.text("loves"), &temper = row.text("temper");
        if (!temper.empty() && !CustomerSocial::is_temper(temper)) row.fault("temper", "nobody is like that");
        profiles.push_back({.id = row.text("contact"),
                            .number = std::ssize(profiles),
                            .role = row.text("role"),
                            .favorite = favorite,
                            .pool = row.words(favorite.empty() ? "pool" : "loves"),
                            .quantity = row.whole("units"),
                            .premium = row.whole("premium"),
                            .permanent_premium = row.whole("always_adds", 0),
                            .budget = row.whole("budget"),
                            .temper = temper,
                            .offers = row.words("brings")});
    }
    return profiles;
});

static Personas group(bool special) {
    Personas group;
    for (const Persona& persona : *PROFILES) {
        if (persona.is_special() == special) group.push_back(&persona);
    }
    return group;
}
static const Content::Once<Personas> SPECIAL([] { return group(true); }), COMMON([] { return group(false); });

const std::vector<Persona>& profiles() { return *PROFILES; }

const Persona* find(const KeyView& id) {
    const auto found = std::ranges::find_if(
        *PROFILES, [&](const Persona& each) { return id.is_text() && id.text() == each.id; });
    return found == PROFILES->end() ? nullptr : &*found;
}

Int preference_premium(const Value& customer, const std::string& kind) {
    const Persona* persona = find(customer["contact"]);
    return persona != nullptr && persona->favorite == kind ? persona->permanent_premium : 0;
}

static const Persona* in_turn(const Personas& group, Int turn) {
    return group[static_cast<std::size_t>(modulo(turn, std::ssize(group)))];
}

static void add_once(Personas& chosen, const Persona* persona) {
    if (persona != nullptr && std::ranges::find(chosen, persona) == chosen.end()) chosen.push_back(persona);
}

// One who loves one thing and three others: two by the goods on show, and one whose turn it is. And whoever
// has an appointment.
static Personas todays(const Trading& trading, Int day, const List& shown) {
    Personas chosen = SignAttraction::pick(*SPECIAL, shown, day - 1, 1);
    Int turn = (day - 1) * 3;
    for (const Persona* persona : SignAttraction::pick(*COMMON, shown, turn, 2)) add_once(chosen, persona);
    for (turn += 2; std::ssize(chosen) < 4; ++turn) add_once(chosen, in_turn(*COMMON, turn));

    for (const auto& [contact, visit] : trading.relationships.visits.dict()) {
        if (visit["due"].whole() <= day) add_once(chosen, find(contact));
    }
    return chosen;
}

// From the second day on one of them comes for something to keep house with, and rather for what the shop
// has.
struct HouseholdVisit {
    const Persona* persona = nullptr;
    std::string kind;
};

static List household_kinds(const Persona& persona) {
    List kinds;
    for (const Value& kind : persona.pool.list()) {
        if (ItemCatalog::get_definition(kind).category == "household") kinds.push(kind);
    }
    return kinds;
}

static bool in_stock(const GameState& state, const Value& kind) {
    return std::ranges::any_of(state.items().dict(), [&](const auto& entry) {
        return entry.value["kind"] == kind && !StorageRules::is_kept(entry.value);
    });
}

static HouseholdVisit household_visit(const GameState& state, Int day, const List& shown) {
    if (day < 2) return {};
    Personas candidates;
    for (const Personas& group : {*COMMON, *SPECIAL}) {
        for (const Persona* persona : group) {
            const bool wants_the_fish = persona->id == "stall_bai" && shown.contains("fresh_fish");
            if (wants_the_fish || CustomerTradeRoles::for_contact(persona->id) == "seller") continue;
            if (!household_kinds(*persona).empty()) candidates.push_back(persona);
        }
    }
    const Persona* persona = in_turn(candidates, day - 2);
    const List kinds = household_kinds(*persona);
    const auto found =
        std::ranges::find_if(kinds.list(), [&](const Value& kind) { return in_stock(state, kind); });
    return {persona, found == kinds.list().end() ? kinds[0] : *found};
}

static bool is_there(const Trading& trading, const Persona& persona) {
    return std::ranges::any_of(trading.customers.list(),
                               [&](const Value& customer) { return customer["contact"] == persona.id; });
}

void populate(Trading& trading, Int day) {
    const List shown = SignAttraction::goods(trading.state);
    const HouseholdVisit household = household_visit(trading.state, day, shown);
    Personas chosen = todays(trading, day, shown);
    add_once(chosen, household.persona);

    for (const Persona* persona : chosen) {
        if (is_there(trading, *persona)) continue;
        const bool keeps_house = persona == household.persona;
        Dict customer = make(trading, persona->id, day, keeps_house ? household.kind : "");
        if (keeps_house) customer.set("household_visit", true);
        trading.customers.push(customer);
    }
}

}  // namespace CustomerPersonas
