// The desk in its saved form.
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/trade/buy_sign.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/trading.h"

namespace {

// Offers of upgraded facilities were once too cheap. Tells whether this one was.
bool correct_quote(Edit offer) {
    const std::string kind = offer["kind"];
    const Int level = offer["state"]["facility_level"].whole();
    if (level <= 1 || ItemCatalog::get_definition(kind).category != "facility") return false;
    const Int required = BuySign::offer(kind, level)["base_price"].whole();
    const Int old_base = offer.get("base_price", offer["price"].whole());
    if (old_base >= required) return false;
    const double scaled = offer["price"].number() * static_cast<double>(required) /
                          static_cast<double>(std::max<Int>(1, old_base));
    offer["price"] = ItemValues::whole_price(scaled);
    offer["base_price"] = required;
    return true;
}

bool correct_quotes(Edit customer) {
    bool corrected = false;
    for (Int place = 0; place < customer["offers"].size(); ++place)
        corrected |= correct_quote(customer["offers"][place]);
    if (corrected) CustomerSocial::invalidate(customer);
    return corrected;
}

}  // namespace

Dict Trading::snapshot() const {
    return {
        {"price_tier", price_tier},
        {"display", Dict{{"day", display_day}, {"profile", display_profile}, {"scores", display_scores}}},
        {"relationships", relationships.snapshot()},
        {"customers", customers},
        {"customer_index", customer_index},
        {"generated_day", generated_day},
        {"trade_mode", mode},
        {"basket", basket},
    };
}

bool Trading::restore(const Value& world) {
    const Int day = world["day"].whole();
    relationships = Relationships();
    if (world.has("relationships")) relationships.restore(world["relationships"]);
    customers = world["customers"];
    bool corrected = false;
    for (Int place = 0; place < customers.size(); ++place) {
        Edit customer = customers.edit()[place];
        corrected |= correct_quotes(customer);
        CustomerSocial::ensure(customer, day, place);
        CustomerRequests::ensure(customer, place, day);
        if (world["schema"].whole() < 4) customer["bargain"] = new_bargain();
    }
    customer_index = world["customer_index"].whole();
    generated_day = world["generated_day"].whole();
    price_tier = world.get("price_tier", "normal");
    mode = world["trade_mode"].text();
    basket = world["basket"];
    display_day = world["display"].get("day", world["phase"] == "morning" ? Int{0} : day);
    display_profile = world["display"].get("profile", -1);
    display_scores = world.has("display") ? List(world["display"]["scores"]) : List{0, 0, 0};
    return corrected;
}
