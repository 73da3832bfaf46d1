#include <algorithm>

#include "base/text.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/sign_attraction.h"
#include "rules/trade/trading.h"

namespace CustomerPersonas {

static const std::string& category(const std::string& kind) {
    return ItemCatalog::get_definition(kind).category;
}

static void raise(Edit record, const KeyView& key, Int least) {
    record.set(key, std::max(record[key].whole(), least));
}

static Int budget_for(double price) { return ceiled(price * 1.5); }

// What he is after today: what he is said to want, his favourite, or what the goods on show remind him of.
static std::string wanted_kind(const Persona& persona, Int day, const List& shown,
                               const std::string& wanted) {
    if (persona.pool.contains(wanted)) return wanted;
    return SignAttraction::wanted(persona, shown, persona.pool[modulo(day - 1, persona.pool.size())]);
}

// That, something to eat and to drink, and whatever else on show comes near it.
static Dict demand(const Persona& persona, const std::string& kind, Int units, const List& shown) {
    const std::string& wanted = category(kind);
    Dict demand{{wanted, units}};
    demand.set("food", 3);
    demand.set("water", 2);
    raise(demand, wanted, units);
    for (const Value& each : shown.list()) {
        if (SignAttraction::match_kind(kind, each) == 0) continue;
        raise(demand, category(each), category(each) == wanted ? units : persona.quantity);
    }
    return demand;
}

static List offers(const Trading& trading, const Persona& persona, Int day) {
    const std::string market = Trading::market_for_day(day);
    const double factor = trading.relationships.price_factor(persona.id);
    List offers;
    for (const std::string& kind : persona.offers.list()) {
        const Int base = ItemValues::purchase_price(kind);
        const Int price =
            ItemValues::whole_price(static_cast<double>(base) * Trading::market_factor(kind, market));
        offers.push(Dict{{"id", "personal_" + kind},
                         {"kind", kind},
                         {"quantity", 2},
                         {"price", ItemValues::whole_price(static_cast<double>(price) * factor)},
                         {"base_price", base},
                         {"state", Dict()}});
    }
    return offers;
}

// They ask for a thing of their own whenever they love it, and the others every second time.
static bool asks(const Persona& persona, Int day) {
    return persona.is_special() || (day + (day - 1) / 8) % 2 == 0;
}

// Who wants a fish wants a whole one, and pays by its weight.
static void make_fish_buyer(Edit customer, const GameState& state, const List& shown) {
    const std::string contact = customer["contact"];
    const char* occasion = shown.contains("fresh_fish") ? "fish on show" : "no fish on show";
    customer["name"] = Relationships::get_contact(contact).name + " · 买鱼客";
    customer["trade_role"] = "buyer";
    customer["demand"] = Dict{{"food", 1}};
    customer["request"] = Dict{{"type", "custom"}, {"kind", "fresh_fish"}, {"remaining", 1}, {"premium", 0}};
    CustomerSocial::ask(customer, DialogueCopy::greetings(contact, occasion).front());
    raise(customer, "budget", 300);
    for (const auto& [uid, item] : state.items().dict()) {
        if (item["kind"] == "fresh_fish" && SignAttraction::is_on_show(state, item))
            raise(customer, "budget", budget_for(ItemValues::item_value("fresh_fish", item["state"])));
    }
}

// Who has an appointment comes for what was agreed, and wants no fish that day.
static bool is_expected_for_another_thing(const Trading& trading, const std::string& id, Int day) {
    const Value& visit = trading.relationships.visits[id];
    return !visit.empty() && visit["due"].whole() <= day && visit["kind"] != "fresh_fish";
}

Dict make(const Trading& trading, const std::string& id, Int day, const std::string& wanted) {
    const Persona& persona = *find(id);
    const List shown = SignAttraction::goods(trading.state);
    const std::string kind = wanted_kind(persona, day, shown, wanted);
    const ItemDefinition& goods = ItemCatalog::get_definition(kind);
    const Int units = goods.category == "luxury" ? 1 : persona.quantity;
    const std::string market = Trading::market_for_day(day);

    Dict record{{"id", format_text("%d_person_%s", day, id)},
                {"contact", id},
                {"name", persona.role + " · " + Relationships::get_contact(id).name},
                {"budget", persona.budget},
                {"demand", demand(persona, kind, units, shown)},
                {"offers", offers(trading, persona, day)},
                {"request", Dict()},
                {"bargain", Trading::new_bargain()},
                {"price_rules", Dict{{"market", market}, {"favorite", kind}, {"premium", 0}}},
                {"persona", id},
                {"loyal_supply", trading.relationships.supply_bonus(id)}};
    Edit customer = record.edit();
    if (goods.category == "luxury") raise(customer, "budget", budget_for(static_cast<double>(goods.price)));
    if (customer["loyal_supply"].flag() && !persona.offers.empty()) customer["offers"][0]["quantity"] += 1;

    CustomerSocial::ensure(customer, day, persona.number);
    if (persona.is_special()) customer["social"]["temper"] = persona.temper;
    const Int visit = (day - 1) / 8 + persona.number;  // whoever comes every eighth day has another hello
    CustomerSocial::say(customer, DialogueCopy::hello(id, visit));
    if (asks(persona, day)) {
        customer["request"] =
            Dict{{"type", "custom"}, {"kind", kind}, {"remaining", units}, {"premium", persona.premium}};
        CustomerSocial::ask(customer, format_text("有%s就给我留%d份，没有我再看看别的。", goods.name, units));
    }
    if (kind == "fresh_fish" && !is_expected_for_another_thing(trading, id, day))
        make_fish_buyer(customer, trading.state, shown);

    CustomerTradeRoles::prepare(customer);
    if (!CustomerTradeRoles::buys(customer))
        CustomerSocial::ask(customer, DialogueCopy::greetings(id, "only sells").front());
    return record;
}

}  // namespace CustomerPersonas
