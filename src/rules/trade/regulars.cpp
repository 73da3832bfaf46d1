#include "rules/trade/regulars.h"

#include "base/chance.h"
#include "base/content.h"
#include "base/text.h"
#include "rules/items/armor.h"
#include "rules/items/everyday_goods.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapon_roster.h"
#include "rules/livestock/chicken_traits.h"
#include "rules/livestock/rat_traits.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trade/buy_sign.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/trading.h"

namespace {

struct Regular {
    std::string contact, name, favorite, pool;
    Int budget = 0;
    Dict demand;
};

const Content::Once<std::vector<Regular>> REGULARS([] {
    std::vector<Regular> regulars;
    for (const Content::Row& row : Content::Table("regulars.tsv"))
        regulars.push_back({row.text("contact"), row.text("name"), row.text("favorite"), row.text("pool"),
                            row.whole("budget"), row.amounts("demand")});
    return regulars;
});

struct Ware {
    std::string group;
    List carriers;
    Int from_day = 1;
    std::string id, kind;
    Int units = 0;
    Dict state;
};

const Content::Once<std::vector<Ware>> WARES([] {
    std::vector<Ware> wares;
    for (const Content::Row& row : Content::Table("regular_goods.tsv")) {
        const std::string& kind = row.text("kind");
        wares.push_back({row.one_of("wares", {"own", "travel", "smoke"}), row.words("who"),
                         row.whole("from_day"), row.is_empty("id") ? kind : row.text("id"), kind,
                         row.whole("units"), row.amounts("state")});
    }
    return wares;
});

constexpr Int FAVORITE_PREMIUM = 10;
constexpr Int GROWN = 3;  // nights, of an animal

// One regular while his goods are gathered. What they cost is settled when all customers are there.
class Packing {
public:
    Packing(Dict& customer, Int index, Int day)
        : _customer(customer), _contact(customer["contact"]), _index(index), _day(day) {}

    void add(const std::string& id, const std::string& kind, Int units, const Value& properties = Dict()) {
        _customer.edit("offers").push(
            Dict{{"id", id}, {"kind", kind}, {"quantity", units}, {"price", 1}, {"state", properties}});
    }
    void add_missing(const std::string& prefix, const std::string& kind, Int units) {
        const auto& offers = _customer["offers"].list();
        if (std::ranges::none_of(offers, [&](const Value& offer) { return offer["kind"] == kind; }))
            add(prefix + kind, kind, units);
    }
    void add_wares(std::string_view group) {
        for (const Ware& ware : *WARES) {
            if (ware.group == group && ware.from_day <= _day && ware.carriers.contains(_contact))
                add(ware.id, ware.kind, ware.units, ware.state);
        }
    }
    void add_animals();
    void add_weapons();
    void add_armor();
    void add_everyday_goods(const std::string& pool);

private:
    void _add_animal(const std::string& kind, const std::string& sex, const List& traits) {
        add(kind + "_" + sex, kind, 1,
            Dict{{"sex", sex}, {"age", GROWN}, {"growth", GROWN}, {"traits", traits}});
    }

    Dict& _customer;
    const std::string _contact;
    const Int _index, _day;
};

void Packing::add_animals() {
    Random chickens(_day * 1013 + _index * 47), rats(_day * 1009 + _index * 37);
    for (const char* sex : {"female", "male"})
        _add_animal("chicken", sex, ChickenTraits::random_traits(chickens, sex));
    for (const char* sex : {"female", "male"})
        _add_animal("rat", sex, RatTraits::random_traits(rats, -1, sex));
}

void Packing::add_weapons() {
    for (const std::string& kind : WeaponRoster::family_on(_day).kinds)
        add_missing("arsenal_", kind, ItemCatalog::stack_limit(kind));
    for (const std::string& kind : EverydayGoods::pool("ammunition"))
        add_missing("arsenal_", kind, ItemCatalog::stack_limit(kind));
}

// Better armour comes into town as time goes by.
void Packing::add_armor() {
    std::vector<std::string> kinds = Armor::kinds();
    kinds.resize(std::min(kinds.size(), static_cast<std::size_t>(2 + (_day - 1) / 3)));
    for (const std::string& kind : kinds) add("armor_" + kind, kind, 1, Dict{{"durability", 100}});
}

void Packing::add_everyday_goods(const std::string& name) {
    constexpr Int A_DAY = 4;
    const std::vector<std::string>& pool = EverydayGoods::pool(name);
    for (Int offset = 0; offset < A_DAY; ++offset) {
        const Int turn = modulo((_day - 1) * A_DAY + offset, std::ssize(pool));
        add_missing("daily_", pool[static_cast<std::size_t>(turn)], 2);
    }
}

}  // namespace

Dict Regulars::make(const Trading& trading, Int index, Int day) {
    const Regular& regular = (*REGULARS)[static_cast<std::size_t>(index)];
    const std::string& contact = regular.contact;
    Dict customer{
        {"id", format_text("%d_%d", day, index)},
        {"contact", contact},
        {"name", regular.name},
        {"budget", regular.budget},
        {"demand", regular.demand},
        {"offers", List()},
        {"loyal_supply", trading.relationships.supply_bonus(contact)},
        {"price_rules", Dict{{"market", Trading::market_for_day(day)},
                             {"favorite", regular.favorite},
                             {"premium", FAVORITE_PREMIUM}}},
        {"bargain", Trading::new_bargain()},
    };
    Packing packing(customer, index, day);
    packing.add_wares("own");
    if (customer["loyal_supply"].flag()) customer.edit("offers")[0]["quantity"] += 1;
    CustomerSocial::ensure(customer, day, index);
    CustomerRequests::ensure(customer, index, day);
    if (OpeningProfiles::identity(trading.state) == "cook" && customer["request"]["type"] == "custom")
        customer.edit("request")["premium"] = CustomerRequests::COOK_PREMIUM;  // whatever he asks for

    if (contact == "laozhou") packing.add_animals();
    packing.add_wares("travel");
    if (contact == "merchant") packing.add_weapons();
    packing.add_wares("smoke");
    if (is_one_of(contact, {"merchant", "linlan"})) packing.add_armor();
    packing.add_everyday_goods(regular.pool);
    BuySign::stock_facilities(customer, day);
    return customer;
}
