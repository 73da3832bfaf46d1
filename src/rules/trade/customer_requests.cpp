#include "rules/trade/customer_requests.h"

#include <algorithm>
#include <array>

#include "base/text.h"
#include "rules/facilities/station_recipes.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/items/everyday_goods.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapons.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/trading.h"

namespace CustomerRequests {

static const std::string& wish_of_merchant(Int turn) {
    static const std::vector<std::string> WISHES = [] {
        std::vector<std::string> wishes = {"chocolate",       "canned_meat",       "soap",
                                           "instant_noodles", "water_500ml",       "sausage",
                                           "yellow_wine",     "menthol_cigarette", "strawberry"};
        const auto& household = EverydayGoods::pool("household");
        wishes.insert(wishes.end(), household.begin(), household.end());
        return wishes;
    }();
    return WISHES[static_cast<std::size_t>(modulo(turn, std::ssize(WISHES)))];
}

static void ask_for(Edit customer, const std::string& kind, Int premium) {
    constexpr Int UNITS = 2;
    customer["request"] =
        Dict{{"type", "custom"}, {"kind", kind}, {"remaining", UNITS}, {"premium", premium}};
    const std::string& category = ItemCatalog::get_definition(kind).category;
    customer["demand"][category] = std::max(UNITS, customer["demand"][category].whole());
}

static void end_commission(Edit customer) {
    customer["request"] = Dict();
    customer.erase("repair_attracted");
}

void ensure(Edit customer, Int index, Int day) {
    if (customer.has("request")) {
        const bool is_repair = customer["request"]["type"] == "repair";
        if (is_repair && customer["request"]["item_uid"].whole() == 0) end_commission(customer);
        return;
    }
    customer["request"] = Dict();
    const std::string contact = customer["contact"];
    if (contact == "ahe" && index % 2 == 0) {
        ask_for(customer, "baked_potato", 50);
        if (!customer["social"]["greeted"].flag())
            CustomerSocial::ask(customer, DialogueCopy::greetings(contact, "potatoes").front());
    }
    if (contact != "merchant" && contact != "laozhou") return;
    const std::string& kind = wish_of_merchant(sum(day, index));
    ask_for(customer, kind, 30);
    CustomerSocial::ask(customer, format_text("有%s吗？我愿意多出点钱。没有也没事，我再看看别的。",
                                              ItemCatalog::name_of(kind)));
    if (contact == "laozhou")
        customer["offers"].push(Dict{{"id", "potato_supply"},
                                     {"kind", "potato"},
                                     {"quantity", 4},
                                     {"price", 3},
                                     {"base_price", 3},
                                     {"state", Dict{{"born_day", day}}}});
}

bool specifies(const Value& customer, const std::string& kind) {
    return customer["request"]["type"] == "custom" && customer["request"]["kind"] == kind;
}

bool custom(const Value& customer, const std::string& kind) {
    return specifies(customer, kind) && customer["request"]["remaining"].whole() > 0;
}

// The fisherman doesn't want just any fish.
std::string name_of_wish(const GameState& state, const Value& customer) {
    const Dict bond = FishingBond::record(state);
    const bool is_bond = FishingBond::active(customer) && FishingBond::is_open(bond);
    return is_bond ? FishingBond::target_name(bond) : ItemCatalog::name_of(customer["request"]["kind"]);
}

std::string wish_in_full(const GameState& state, const Value& customer) {
    const Value& request = customer["request"];
    const std::string wish = format_text("%s · %d份", name_of_wish(state, customer), request["remaining"]);
    const bool pays_more = request["premium"].whole() > 0;
    return pays_more ? wish + format_text(" · 加价%d%%", request["premium"]) : wish;
}

void deliver(Edit customer, const std::string& kind, Int count) {
    if (!custom(customer, kind)) return;
    Edit remaining = customer["request"]["remaining"];
    remaining.assign(std::max<Int>(0, difference(remaining.whole(), count)));
}

void pay_cook(Edit customer) {
    const Value request = customer["request"];
    const auto is_it = [&](const StationRecipe& dish) { return request["kind"] == dish.output; };
    if (request["type"] == "custom" && std::ranges::any_of(StationRecipes::of("stove"), is_it))
        customer["request"]["premium"] = std::max(COOK_PREMIUM, request["premium"].whole());
}

static std::string repair_error(const Value& repair) {
    const auto is_positive = [&](const KeyView& key) { return repair[key].is_whole(1, INT64_MAX); };
    if (repair.has("item_uid") && (!is_positive("item_uid") || repair["done"] != false))
        return "维修装备编号无效。";
    if (repair.has("agreed_fee") && !is_positive("agreed_fee")) return "维修工钱无效。";
    const bool is_sound = Weapons::base_profile(repair["kind"]) && repair["durability"].is_whole(0, 100) &&
                          is_positive("base_fee") && repair["done"].is_flag();
    return is_sound ? "" : "维修委托记录无效。";
}

std::string validation_error(const Value& request) {
    if (!request.is_dict()) return "顾客委托记录无效。";
    if (request.empty()) return "";
    if (request.has("origin") && (request["origin"] != "visit" || !request["due"].is_whole(1, INT64_MAX)))
        return "回访需求记录无效。";
    if (request["type"] == "repair") return repair_error(request);
    if (request["type"] != "custom") return "未知的顾客委托。";
    const bool is_sound = ItemCatalog::get_definition(request["kind"]).exists() &&
                          request["remaining"].is_whole(0, 100) && request["premium"].is_whole(0, 100);
    return is_sound ? "" : "定制需求记录无效。";
}

std::string return_unrepaired(Trading& trading) {
    Edit customer = trading.edit_customer();
    const Value request = customer["request"];
    const Int uid = request["item_uid"].whole();
    const Value& item = trading.state.item(uid);
    if (request["type"] != "repair" || request["done"].flag() || item.is_nothing() ||
        item["state"]["repair_owner"] != customer["id"])
        return "没有待交还的装备。";
    trading.state.remove_item_tree(uid);
    end_commission(customer);
    CustomerSocial::say(customer, "装备我拿回去了，咱们继续买卖其他东西。");
    return "";
}

}  // namespace CustomerRequests
