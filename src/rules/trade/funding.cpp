// How much money customers bring.
#include "base/chance.h"
#include "base/text.h"
#include "rules/expedition/scarcity.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/shop_visitor_events.h"
#include "rules/trade/trading.h"

namespace {

// What somebody who wants something of a category usually takes.
struct Typical {
    std::string_view category;
    const char* kind;
};
// Each category has one row, and a lookup takes the first that fits. A category without a row ends
// up as scrap in typical_kind, so a new one without a row here makes its buyers look poor.
constexpr Typical TYPICAL[] = {
    {"food", "meal"},      {"water", "water"},    {"weapon", "pistol"},      {"ammo", "ammo"},
    {"seed", "seed"},      {"medical", "medkit"}, {"animal", "chicken"},     {"equipment", "padded_coat"},
    {"facility", "crate"}, {"tool", "wrench"},    {"luxury", "silver_ring"}, {"tobacco", "cigarette"},
    {"alcohol", "baijiu"}, {"betel", "betel"},    {"household", "soap"},     {"blueprint", "bp_stove"},
};

std::string typical_kind(const Value& client, std::string_view category) {
    const std::string& favorite = client["price_rules"]["favorite"];
    // His favourite stands in for the whole category, but only for the category that it belongs
    // to.
    if (ItemCatalog::get_definition(favorite).category == category) return favorite;
    const auto found = std::ranges::find(TYPICAL, category, &Typical::category);
    return found == std::end(TYPICAL) ? "scrap" : found->kind;
}

// What he would spend if he got all that he came for.
double need_of(const Value& client) {
    const std::string& market = client["price_rules"]["market"];
    const auto price = [](const std::string& kind) {
        return static_cast<double>(ItemCatalog::get_definition(kind).price);
    };
    double need = 0;
    for (const auto& [category, units] : client["demand"].dict()) {
        const std::string kind = typical_kind(client, category.text());
        // At most four units of a category count: ten wanted at a price of 5 and a market factor
        // of 1 add 20, not 50.
        need += price(kind) * static_cast<double>(std::min<Int>(4, units.whole())) *
                Trading::market_factor(kind, market);
    }
    const Value& request = client["request"];
    if (request["type"] != "custom") return need;
    // The dearer of the two needs decides, not their sum. For a custom request, two remaining at a
    // price of 100 with a premium of 10 come to 100 * 2 * 1.1 * 1.2 = 264.
    return std::max(need, price(request["kind"]) * static_cast<double>(request["remaining"].whole()) *
                              (1 + static_cast<double>(request["premium"].whole()) / 100) * 1.2);
}

// A shop that is well spoken of draws people with money.
double wealth_of(const Trading& trading, const Value& client) {
    const Relationships& relations = trading.relationships;
    const double standing =
        static_cast<double>(relations.standing(Relationships::faction_of(client["contact"])));
    // The clamp keeps share below between 0 and 1, however high the standing is.
    const double fame =
        std::clamp(static_cast<double>(relations.reputation) + standing * 0.15, -1000.0, 1000.0);
    const double share = (fame + 1000) / 2000;
    // Seeded by day and customer id, so the draw doesn't depend on how many others were funded
    // before him. The id has to be settled by then.
    Random chance(text_hash(format_text("wealth:%d:%s", trading.state.day, client["id"])));
    const bool affluent = chance.real() < 0.05 + 0.6 * share;
    // At a fame of 0 the share is 0.5: a factor of 1.3, or 1.95 for the affluent, who are 35 in
    // 100 there.
    return (0.55 + 1.5 * share) * (affluent ? 1.5 : 1);
}

void fund(const Trading& trading, Edit client) {
    const Int day = trading.state.day;
    const Value& demand = client["demand"];
    const bool buys_necessities = demand.has("water") || demand.has("food");
    const double inflation =
        buys_necessities ? std::max(Scarcity::price("water", day), Scarcity::price("meal", day)) : 1;
    // The need with 35 percent to spare, but no less than he already had.
    const Int budget = std::max(client["budget"].whole(), ceiled(need_of(client) * 1.35));
    const Int least = client.has("bulk_order") ? client["budget"].whole() : 1;  // that for what he booked
    // The mark keeps fund_new_customers from multiplying the same budget again when it is called
    // twice.
    client["wealth_funded"] = true;
    client["budget"] =
        std::max(least, ceiled(static_cast<double>(budget) * wealth_of(trading, client) * inflation));
}

}  // namespace

void Trading::fund_new_customers() {
    for (Int place = 0; place < customers.size(); ++place) {
        const Edit client = edit_customer(place);
        if (!ShopVisitorEvents::active(client) && !client["wealth_funded"].flag()) fund(*this, client);
    }
}
