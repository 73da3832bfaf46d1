// What things are worth at the counter, and why.
#include "base/text.h"
#include "rules/business/world_events.h"
#include "rules/expedition/scarcity.h"
#include "rules/items/armor.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/food_quality.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/items/living_resources.h"
#include "rules/items/proficiency.h"
#include "rules/items/water_value.h"
#include "rules/items/weapons.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/sold_goods.h"
#include "rules/trade/trading.h"

namespace {

constexpr std::string_view MARKETS[] = {"normal", "water", "food"};  // one a day, in turn
constexpr Int SCARCE_FROM = 8;                                       // the day
constexpr double MECHANIC_MARKUP = 1.1;                              // on what one smokes, drinks or chews

double percent_more(Int percent) { return 1 + static_cast<double>(percent) / 100; }

double base_value(const Value& item, double water_factor) {
    const std::string& kind = item["kind"];
    const Value& properties = item["state"];
    if (kind == "heirloom_pickles")
        return static_cast<double>(properties.get("pickle_value", ItemCatalog::get_definition(kind).price));
    if (ItemCatalog::get_definition(kind).category == "animal")
        return static_cast<double>(ItemValues::animal_price(kind, properties));
    return ItemValues::item_value(kind, properties, water_factor);
}

Int durability_of(const Value& properties) {
    return std::clamp<Int>(properties.get("durability", 100), 0, 100);
}

bool is_favorite(const Value& client, const std::string& kind) {
    return client["price_rules"]["favorite"] == kind;
}

// The notes that explain a price, in the order in which the player reads them.
Lines selling_notes(const Trading& trading, const Value& item) {
    const std::string& kind = item["kind"];
    const Value &properties = item["state"], &rules = trading.customer()["price_rules"];
    Lines notes{WaterValue::supports(kind)
                    ? WaterValue::description(kind, properties)
                    : format_text("基础 %d", rounded(ItemValues::item_value(kind, properties)))};
    if (Weapons::base_profile(kind))
        notes.push_back(format_text("耐久 %d%%，随枪弹药 %d 发计入价值", durability_of(properties),
                                    properties["loaded"].whole()));
    if (const Int premium = trading.customer_premium(kind); premium > 0)
        notes.push_back(format_text("专属收购加价 +%d%%", premium));
    if (is_favorite(trading.customer(), kind) && rules["premium"].whole() > 0)
        notes.push_back(format_text("顾客偏好 +%d%%", rules["premium"]));
    return notes;
}

Lines buying_notes(const Value& offer) {
    Lines notes;
    if (Weapons::base_profile(offer["kind"]))
        notes.push_back(format_text("耐久 %d%%", durability_of(offer["state"])));
    notes.push_back(format_text("供货基础 %d", offer.get("base_price", offer["price"].whole())));
    return notes;
}

void add_market_notes(const Trading& trading, const Value& goods, Lines& notes) {
    const bool selling = trading.mode == "sell";
    const std::string& kind = goods["kind"];
    if (selling && SoldGoods::is_empty_vessel(goods)) return;
    const std::string priced = selling ? WaterValue::priced_kind(kind, goods["state"]) : kind;
    const std::string market = trading.customer()["price_rules"].get("market", "normal");
    const double scarcity = Scarcity::price(priced, trading.state.day);
    const double demand = Trading::market_factor(priced, market);
    if (selling && scarcity > 1) notes.push_back(format_text("补给紧缺 ×%.2f", scarcity));
    if (demand > 1) notes.push_back(format_text("市场需求 +%d%%", rounded((demand - 1) * 100)));
}

}  // namespace

double Trading::condition_value(const Value& item, double water_factor) {
    const std::string& kind = item["kind"];
    const Value& properties = item["state"];
    double value = base_value(item, water_factor);
    if (FacilityUpgrade::has_upgrades(kind))
        value +=
            static_cast<double>(FacilityUpgrade::invested_material_value(kind, FacilityUpgrade::level(item)));
    const WeaponProfile* weapon = Weapons::base_profile(kind);
    if (weapon || Armor::is_armor(kind)) value *= static_cast<double>(durability_of(properties)) / 100;
    if (weapon && weapon->is_ranged())
        value += static_cast<double>(properties["loaded"].whole() *
                                     ItemCatalog::get_definition(weapon->ammo).price);
    return value * percent_more(properties["crop_price_bonus"].whole()) * FoodQuality::price_factor(item);
}

Int Trading::reference_value(const Value& item) { return ItemValues::whole_price(condition_value(item)); }

std::string Trading::trade_category(const Value& item) {
    const std::string& kind = item["kind"];
    if (!WaterValue::supports(kind)) return ItemCatalog::get_definition(kind).category;
    return WaterValue::volume(kind, item["state"]) > 0 ? "water" : "household";
}

Int Trading::sell_price(const Value& item) const {
    const Value& client = customer();
    const std::string& kind = item["kind"];
    const std::string market = client["price_rules"].get("market", "normal");
    const std::string priced = WaterValue::priced_kind(kind, item["state"]);
    const double scarcity = Scarcity::price(priced, state.day);
    const bool water = WaterValue::supports(kind);
    double price = water ? condition_value(item, market_factor(priced, market) * scarcity)
                         : condition_value(item) * market_factor(kind, market);
    if (is_favorite(client, kind)) price *= percent_more(client["price_rules"]["premium"].whole());
    if (!water) price *= scarcity;
    if (!CustomerRequests::custom(client, kind) && !client.has("bulk_order"))
        price *= WorldEvents::factor(state, priced, false);
    price *= percent_more(customer_premium(kind));
    return ItemValues::whole_price(price * sales_skill(kind));
}

double Trading::sales_skill(const std::string& kind) const {
    const bool is_his_trade =
        OpeningProfiles::identity(state) == "mechanic" &&
        is_one_of(ItemCatalog::get_definition(kind).category, {"tobacco", "alcohol", "betel"});
    return Proficiency::effect(state, "sell") * (is_his_trade ? MECHANIC_MARKUP : 1);
}

Int Trading::customer_premium(const std::string& kind) const {
    const Int lasting = CustomerPersonas::preference_premium(customer(), kind);
    if (!CustomerRequests::custom(customer(), kind)) return lasting;
    return std::max(lasting, customer()["request"]["premium"].whole());
}

std::string Trading::market_for_day(Int day) {
    return std::string(MARKETS[modulo(day - 1, std::ssize(MARKETS))]);
}

double Trading::market_factor(const std::string& kind, const std::string& market) {
    if (market == "water" && kind == "water") return 1.2;
    return market == "food" && ItemCatalog::get_definition(kind).category == "food" ? 1.1 : 1;
}

std::string Trading::market_description() const {
    const Value& rules = customer()["price_rules"];
    std::string text = "行情平稳";
    if (rules["market"] == "water") text = "净水紧缺，净水参考价 +20%";
    if (rules["market"] == "food") text = "食品需求上涨，食品参考价 +10%";
    if (state.day >= SCARCE_FROM)
        text = format_text("补给渐少，水价 ×%.2f · 食物 ×%.2f", Scarcity::price("water", state.day),
                           Scarcity::price("meal", state.day));
    if (!rules["favorite"].text().empty() && rules["premium"].whole() > 0)
        text +=
            format_text("；偏爱%s，收货价 +%d%%", ItemCatalog::name_of(rules["favorite"]), rules["premium"]);
    if (const Value event = WorldEvents::active(state); !event.empty())
        text += format_text("；%s（第%d天结束）", WorldEvents::name(event["kind"]), event["end"]);
    return text + "。当天报价已固定。";
}

std::string Trading::price_explanation(const Value& key) const {
    const bool selling = mode == "sell";
    const Value& goods = selling ? state.item(key.whole()) : offer(key);
    if (goods.is_nothing()) return selling ? "货物已不在库存。" : "顾客已没有这件货物。";
    Lines notes = selling ? selling_notes(*this, goods) : buying_notes(goods);
    add_market_notes(*this, goods, notes);
    const bool vessel = selling && WaterValue::supports(goods["kind"]);
    return format_text("%s：%s → 参考单价 %d（取整）",
                       vessel ? LivingResources::display_name(goods) : ItemCatalog::name_of(goods["kind"]),
                       joined(notes, "、"), selling ? sell_price(goods) : goods["price"].whole());
}
