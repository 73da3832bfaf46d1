/*
 * Lets the signs in the shop decide what sellers bring. configure puts a tag on a sign, selected
 * gathers the tags in use, and attract passes them to supply, which replaces the offers of sellers
 * who have read them. is_supplied limits the goods by day, and offer gives them price, quantity
 * and state, for stock_facilities too. The draws are seeded with the day and the customer's id, so
 * the same day, customer, tags and goods bring the same offers.
 */
#include "rules/trade/buy_sign.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/facilities/blueprints.h"
#include "rules/guide/item_metadata.h"
#include "rules/items/everyday_goods.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/trading.h"

namespace BuySign {

// The sign

static constexpr Int OLD_PLACES = 6;

// An empty text passes as well: it is a place where nothing is chosen.
static bool is_tag(const Value& tag) {
    return tag.is_text() && (tag == "" || std::ranges::find(TAGS, tag.text(), &Tag::key) != std::end(TAGS));
}

// Empty places may repeat, real tags may not.
static bool has_repeats(const Value& tags) {
    return std::ranges::any_of(
        tags.list(), [&](const Value& tag) { return tag != "" && std::ranges::count(tags.list(), tag) > 1; });
}

bool valid(const Value& tags) { return tags.is_list() && tags.size() == 1 && is_tag(tags[0]); }

bool valid_saved(const Value& tags) {
    // Six places mean an old sign, and any other size has to pass as a new one. Six places with
    // food, water and four empty ones are fine; food twice is not.
    if (tags.size() != OLD_PLACES) return valid(tags);
    return tags.is_list() && std::ranges::all_of(tags.list(), is_tag) && !has_repeats(tags);
}

std::string configure(GameState& state, const Value& choice) {
    const Value& tags = choice["tags"];
    // TAGS still lists this tag, so valid would let it through. It has to be turned away here,
    // before the general test.
    if (tags.contains(WITHDRAWN)) return "维修招牌已停用，可以选其他商品。";
    if (!choice["uid"].is_whole() || !valid(tags)) return "每块求购牌只能选择一个标签。";
    const Int uid = choice["uid"].whole();
    const Value& sign = state.item(uid);
    if (sign["kind"] != "buy_sign" || sign["inventory"] != "shop") return "请将求购牌放在店内。";
    // Reached only after all the tests, so a refusal leaves the sign's old tag.
    state.edit_item(uid)["state"]["buy_tags"] = tags;
    return "";
}

List selected(const GameState& state) {
    List selected;
    for (const Value& item : state.contents("shop")) {
        if (item["kind"] != "buy_sign" || StorageRules::is_kept(item)) continue;
        // Only the first place counts, even on an old sign with six.
        const Value& tag = item["state"]["buy_tags"][0];
        // Two signs with the same tag count once, so a second one doesn't make supply draw that
        // tag more often.
        if (tag.is_text() && tag != "" && !selected.contains(tag)) selected.push(tag);
    }
    return selected;
}

// What sellers carry

static constexpr Int LAOZHOU_CARRIES = 5;  // of the facilities

// Days 1 to 7 give grade 1, days 8 to 14 grade 2, and from day 15 on it stays at 3.
static Int grade_of(Int day) { return std::min<Int>(3, 1 + (day - 1) / 7); }
// Only the merchant's goods get better with the days; whoever else sells stays at grade 1.
static Int grade_for(const std::string& contact, Int day) {
    return contact == "merchant" ? grade_of(day) : 1;
}

Dict offer(const std::string& kind, Int grade) {
    const ItemDefinition& goods = ItemCatalog::get_definition(kind);
    if (kind == "aquarium" || goods.catch_only) return {};
    const bool facility = goods.category == "facility";
    const auto invested = static_cast<double>(FacilityUpgrade::invested_material_value(kind, grade));
    // The material put into the grade is paid with a fifth on top, rounded up: a purchase price of
    // 100 and material worth 52 make 100 + 63 = 163.
    const Int price = ItemValues::purchase_price(kind) + ceiled(invested * 1.2);

    Dict state;
    if (facility && FacilityUpgrade::has_upgrades(kind)) state.set("facility_level", grade);
    if (ItemCatalog::equipment_level(kind) > 0) state.set("durability", 100);
    return {{"id", "supply_" + kind},
            {"kind", kind},
            {"quantity", facility ? 1 : std::min<Int>(3, ItemCatalog::stack_limit(kind))},
            {"price", price},
            {"base_price", price},
            {"state", state}};
}

void stock_facilities(Edit customer, Int day) {
    const std::vector<std::string>& facilities = EverydayGoods::pool("facilities");
    const std::vector<std::string>& plans = EverydayGoods::pool("plans");
    const std::string contact = customer["contact"];
    if (!is_one_of(contact, {"merchant", "laozhou"})) return;

    // Plans start on day 8 with the first of the pool, go on by one a day and begin again after
    // the last.
    if (contact == "merchant" && day >= 8)
        customer["offers"].push(offer(plans[static_cast<std::size_t>((day - 8) % std::ssize(plans))]));
    // Laozhou keeps to the first five of the pool, which must hold at least that many. On day 9 he
    // brings places 4 and 0, on day 10 places 0 and 1, so one of the two is new each day.
    const Int range = contact == "merchant" ? std::ssize(facilities) : LAOZHOU_CARRIES;
    for (const Int place : {day % range, (day + 1) % range})
        customer["offers"].push(offer(facilities[static_cast<std::size_t>(place)], grade_for(contact, day)));
}

// What the sign brings

bool matches(const std::string& kind, const std::string& tag) {
    // A tag on a sign can name a category or a tag from the metadata; either is enough.
    return ItemCatalog::item_category(kind) == tag || ItemMetadata::has_tag(kind, tag);
}

static bool is_supplied(const ItemDefinition& goods, Int day) {
    // The day's grade, whoever sells. It decides which kinds can turn up, while grade_for decides
    // the grade at which they are offered.
    const Int grade = grade_of(day);
    const std::string category = ItemCatalog::item_category(goods.kind);
    const bool facility = category == "facility";
    // Intelligence is about a place, and only those who know one bring it.
    if (goods.catch_only || is_one_of(goods.kind, {"metal_arrow", "intel"})) return false;
    if (is_one_of(category, {"animal", "crop"}) || !FoodQuality::usable(Dict{{"kind", goods.kind}}))
        return false;
    if (facility && std::ranges::count(EverydayGoods::pool("facilities"), goods.kind) == 0) return false;
    if (goods.draft && is_one_of(category, {"tool", "equipment"})) return false;
    // Grade 3 means that these two come from day 15 on.
    if (is_one_of(goods.kind, {"weapon_repair_kit", "armor_repair_kit"}) && grade < 3) return false;
    if (!goods.blueprint.empty() && Blueprints::level(goods.blueprint) > grade) return false;
    // The highest price grows with the days: 720 on day 1, 1800 on day 10.
    return ItemCatalog::equipment_level(goods.kind) <= grade && goods.price <= 600 + 120 * day;
}

static std::vector<std::string> supplied_kinds(const std::string& tag, Int day) {
    std::vector<std::string> kinds;
    for (const ItemDefinition& goods : ItemCatalog::definitions()) {
        if (is_supplied(goods, day) && matches(goods.kind, tag)) kinds.push_back(goods.kind);
    }
    return kinds;
}

// He leaves most of what he had at home, and brings what the sign asks for. About one in five hasn't read it.
static void supply(Edit customer, const List& tags, Int day) {
    // The draws come in a fixed order: reading the sign, the tag, then the goods. One more draw in
    // between would change all that follow for the same day and customer.
    Random chance(text_hash(format_text("%d/%s/buy", day, customer["id"].text())));
    if (chance.real() > 0.8) return;
    const std::string tag = tags[chance.index(tags.size())];
    if (tag == WITHDRAWN) return;
    std::vector<std::string> kinds = supplied_kinds(tag, day);
    if (kinds.empty()) return;

    List offers;
    while (offers.size() < 3 && !kinds.empty()) {
        const auto drawn = kinds.begin() + chance.index(std::ssize(kinds));
        // The name is used before the erase, which ends what drawn points to. Erasing it keeps the
        // up to three kinds different.
        offers.push(offer(*drawn, grade_for(customer["contact"], day)));
        kinds.erase(drawn);
    }
    // His first offer is taken out before the list is replaced. It comes back as a fourth at most,
    // and not if the new goods include its kind.
    const Value kept = customer["offers"][0];
    const bool brought =
        std::ranges::any_of(offers.list(), [&](const Value& each) { return each["kind"] == kept["kind"]; });
    if (kept.is_dict() && !brought) offers.push(kept);
    customer["offers"] = offers;
    // This also marks him as served, so attract passes him by the next time. One who hasn't read
    // the sign gets no mark, but the same seed lets him miss it again that day.
    customer["buy_sign_tag"] = tag;
}

void attract(Trading& trading) {
    const List tags = selected(trading.state);
    if (tags.empty()) return;
    for (Int place = 0; place < trading.customers.size(); ++place) {
        const Value& customer = trading.customers[place];
        if (CustomerTradeRoles::sells(customer) && !customer.has("buy_sign_tag") &&
            !Trading::is_announced(customer))
            supply(trading.edit_customer(place), tags, trading.state.day);
    }
}

}  // namespace BuySign
