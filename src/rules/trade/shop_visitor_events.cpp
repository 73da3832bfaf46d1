#include "rules/trade/shop_visitor_events.h"

#include <algorithm>
#include <ranges>

#include "base/chance.h"
#include "base/content.h"
#include "base/stored_form.h"
#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/guide/item_metadata.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/everyday_goods.h"
#include "rules/items/food_quality.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_values.h"
#include "rules/items/living_resources.h"
#include "rules/menu/opening_supplies.h"
#include "rules/trade/customer_personas.h"
#include "rules/trade/customer_social.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/sign_attraction.h"
#include "rules/trade/sold_goods.h"
#include "rules/trade/trading.h"

namespace ShopVisitorEvents {

namespace {

constexpr Int LOAN_DAYS = 3;
constexpr Int MOST_GOODS = 3, MOST_UNITS = 2;  // of a swap

struct Need {
    std::string_view key, label;
    const char* line;
};
constexpr Need NEEDS[] = {{"comfort", "烟酒或槟榔", "S252"},
                          {"food", "任意食物", "S249"},
                          {"water", "干净饮用水", "S250"},
                          {"medical", "任意医疗用品", "S251"}};

const Need* need_of(const Value& key) {
    const auto* found = std::ranges::find(NEEDS, key.text(), &Need::key);
    return key.is_text() && found != std::end(NEEDS) ? found : nullptr;
}

const Content::Once<std::vector<Terms>> OLD_SWAPS([] {
    std::vector<Terms> swaps;
    for (const Content::Row& row : Content::Table("old_swaps.tsv")) {
        const std::string& need = row.text("need");
        if (!need_of(need) && !ItemCatalog::get_definition(need).exists())
            row.fault("need", "there is no such thing");
        swaps.push_back({need, row.text("label"), row.amounts("goods")});
    }
    return swaps;
});

const std::string& category(const std::string& kind) { return ItemCatalog::get_definition(kind).category; }

bool meets(const std::string& kind, const std::string& need) {
    if (need_of(need) == nullptr) return kind == need;  // an old swap
    if (need == "comfort") return is_one_of(category(kind), {"tobacco", "alcohol", "betel"});
    return category(kind) == need;
}

// Nobody gives away what he is asking for. Of what one eats, drinks or is healed with there is one unit.
Dict random_deal(const std::string& customer, Int day) {
    const std::string digest = sha256(format_text("barter-goods:%d:%s", day, customer));
    Random chance(std::stoll(digest.substr(0, 15), nullptr, 16));
    const Need& need = NEEDS[chance.index(std::ssize(NEEDS))];
    std::vector<std::string> pool = EverydayGoods::pool("swapped");
    std::erase_if(pool, [&](const std::string& kind) { return meets(kind, std::string(need.key)); });

    Dict goods;
    for (Int kinds = chance.whole(1, MOST_GOODS); kinds > 0; --kinds) {
        const auto drawn = pool.begin() + chance.index(std::ssize(pool));
        const bool single = is_one_of(category(*drawn), {"food", "water", "medical"});
        goods.set(*drawn, single ? 1 : chance.whole(1, MOST_UNITS));
        pool.erase(drawn);
    }
    return {{"need", need.key}, {"goods", goods}};
}

std::string say(const char* line, const Value& customer, Int day) {
    return DialogueCopy::line(line, customer, Dict{{"还款日期", format_text("第%d天", day + LOAN_DAYS)}});
}

void prepare_swap(Edit customer, Int day) {
    customer["visit_event"]["deal"] = random_deal(customer["id"], day);
    const Terms deal = terms(customer);
    customer["trade_role"] = "both";
    customer["demand"] = Dict{{deal.need, 1}};
    for (const auto& [key, units] : deal.goods.dict()) {
        const std::string kind(key.text());
        customer["offers"].push(Dict{{"id", offer_id(kind)},
                                     {"kind", kind},
                                     {"quantity", units},
                                     {"price", ItemValues::purchase_price(kind)},
                                     {"state", Dict()}});
    }
}

}  // namespace

void prepare(Edit customer, const std::string& type, Int day) {
    customer["visit_event"] = Dict{{"type", type}, {"done", false}};
    customer["trade_role"] = "buyer";
    customer["request"] = Dict();
    customer["budget"] = 0;
    customer["demand"] = Dict{{"food", 1}};
    customer["offers"] = List();
    if (type == "barter") prepare_swap(customer, day);

    const char* line = type == "beg" ? "S255" : "S258";
    if (type == "barter") line = need_of(customer["visit_event"]["deal"]["need"])->line;
    CustomerSocial::begin_with(customer, say(line, customer, day));
}

static bool has_no_other_business(const Trading& trading, const Value& customer) {
    return CustomerTradeRoles::buys(customer) && customer["request"].empty() && !customer.has("story_node") &&
           !customer["opening_visitor"].flag() && !customer.has("bulk_order") &&
           !trading.would_book(customer) && !Trading::is_drawn_by_display(customer);
}

// The place of the one who comes, or -1: a neighbour rather than one of the regulars, and rather one whom the
// goods on show haven't drawn.
static Int visitor(const Trading& trading, bool brings_goods) {
    const List shown = SignAttraction::goods(trading.state);
    const auto may_come = [&](const Value& customer) {
        return has_no_other_business(trading, customer) &&
               (!brings_goods || CustomerTradeRoles::sells(customer));
    };
    const auto would_be_missed = [&](const Value& customer) {
        const bool is_regular = CustomerPersonas::find(customer["contact"]) == nullptr;
        return std::pair(is_regular, trading.arrival_priority(customer, shown));
    };
    const auto& customers = trading.customers.list();
    auto free = customers | std::views::filter(may_come);
    const auto chosen = std::ranges::min_element(free, {}, would_be_missed);
    return chosen == free.end() ? -1 : chosen.base() - customers.begin();
}

void attach(Trading& trading) {
    const Int day = trading.state.day;
    const auto has_event = [](const Value& customer) { return customer.has("visit_event"); };
    if (day == 1 || TutorialProgress::teaching(trading.state)) return;
    if (std::ranges::any_of(trading.customers.list(), has_event)) return;

    static constexpr const char* TODAY[] = {"barter", "beg", "loan", "", ""};
    const std::string type = TODAY[text_hash(format_text("shop-event:%d", day)) % std::ssize(TODAY)];
    if (type.empty()) return;
    const Int place = visitor(trading, type == "barter");
    if (place >= 0) prepare(trading.edit_customer(place), type, day);
}

bool active(const Value& customer) {
    return !customer["visit_event"].empty() && !customer["visit_event"]["done"].flag();
}

Terms terms(const Value& customer) {
    const Value &event = customer["visit_event"], &deal = event["deal"];
    const Need* need = need_of(deal["need"]);
    if (need == nullptr) return OLD_SWAPS->at(static_cast<std::size_t>(event["barter_id"].whole()));
    return {std::string(need->key), std::string(need->label), deal["goods"]};
}

std::string reward_text(const Value& customer) {
    std::string text;
    for (const Dict goods = terms(customer).goods; const auto& [kind, units] : goods.dict()) {
        if (!text.empty()) text += "、";
        text += format_text("%s ×%d", ItemCatalog::name_of(kind), units);
    }
    return text;
}

std::string offer_id(const std::string& kind) {
    return kind == "cigarette" ? "barter_cigarettes" : "barter_" + kind;
}

// The answer

namespace {

// Boxes and bags are no present, not even empty ones.
bool can_be_given(const GameState& state, const Value& item) {
    return !item.is_nothing() && SoldGoods::place_error(state, item["uid"].whole()).empty() &&
           item["inner"].text().empty();
}

bool is_drinking_water(const Value& item) {
    return ItemMetadata::has_tag(item["kind"], "drinkable") && LivingResources::volume(item) > 0 &&
           !LivingResources::dirty(item);
}

void lend(DayCycle& cycle) {
    GameState& state = cycle.state;
    state.cash -= LOAN;
    Edit shop = state.inventories.edit("shop");
    if (!shop.has("visitor_loans")) shop["visitor_loans"] = List();
    shop["visitor_loans"].push(
        Dict{{"due", state.day + LOAN_DAYS}, {"amount", LOAN}, {"contact", cycle.trading.contact_id()}});
}

std::string receive_goods(DayCycle& cycle) {
    Edit offers = cycle.trading.edit_customer()["offers"];
    const Dict goods = terms(cycle.trading.customer()).goods;
    for (const auto& [key, units] : goods.dict()) {
        const std::string kind(key.text()), id = offer_id(kind);
        const auto& all = offers.list();
        const auto offer = std::ranges::find_if(all, [&](const Value& each) { return each["id"] == id; });
        if (offer == all.end() || (*offer)["kind"] != kind || (*offer)["quantity"] != units)
            return "客人的交换物品已变化。";
        if (!OpeningSupplies::give(cycle.state, kind, units.whole(), (*offer)["state"]))
            return "店内放不下交换物品，请先整理。";
        offers[offer - all.begin()]["quantity"] = 0;
    }
    return "";
}

std::string accept(DayCycle& cycle, const std::string& type, Int uid) {
    const std::string refusal = accept_error(cycle.state, cycle.trading.customer(), uid);
    if (!refusal.empty()) return refusal;
    if (type == "loan") {
        lend(cycle);
    } else {
        cycle.state.use_up(uid);
    }
    return type == "barter" ? receive_goods(cycle) : "";
}

struct Replies {
    std::string_view type;
    const char *accepted, *declined;
    Int help;  // as the contact will remember it
};
constexpr Replies REPLIES[] = {
    {"barter", "S253", "S254", 0}, {"beg", "S256", "S257", 15}, {"loan", "S259", "S260", LOAN}};

}  // namespace

bool valid_food(const GameState& state, Int uid) {
    const Value& item = state.item(uid);
    return can_be_given(state, item) && category(item["kind"]) == "food" && FoodQuality::usable(item);
}

bool valid_payment(const GameState& state, const Value& customer, Int uid) {
    const Value& item = state.item(uid);
    const std::string need = terms(customer).need;
    if (customer["visit_event"]["type"] != "barter" || need == "food") return valid_food(state, uid);
    return can_be_given(state, item) &&
           (need == "water" ? is_drinking_water(item) : meets(item["kind"], need));
}

std::string accept_error(const GameState& state, const Value& customer, Int uid) {
    if (customer["visit_event"]["type"] == "loan")
        return state.cash < LOAN ? "现金不足，暂时无法借出20。" : "";
    return valid_payment(state, customer, uid) ? "" : "请选择一份符合客人需求、未留用且可用的物品。";
}

std::string resolve(DayCycle& cycle, Int uid, bool decline) {
    Trading& trading = cycle.trading;
    if (!active(trading.customer())) return "这件事已经处理过了。";
    const std::string type = trading.customer()["visit_event"]["type"];
    if (!decline) {
        if (std::string refusal = accept(cycle, type, uid); !refusal.empty()) return refusal;
    }
    const Int day = cycle.state.day;
    const Replies& replies = *std::ranges::find(REPLIES, type, &Replies::type);
    if (!decline) trading.relationships.record_assistance(trading.contact_id(), day, replies.help);

    Edit customer = trading.edit_customer();
    customer["visit_event"]["done"] = true;
    customer["demand"] = Dict();
    CustomerSocial::begin_with(customer, say(decline ? replies.declined : replies.accepted, customer, day));
    trading.clear_basket();
    return "";
}

Lines morning(GameState& state) {
    Edit shop = state.inventories.edit("shop");
    if (!shop.has("visitor_loans")) return {};
    Lines news;
    List open;
    for (const Value loans = shop["visitor_loans"]; const Value& loan : loans.list()) {
        if (state.day < loan["due"].whole()) {
            open.push(loan);
            continue;
        }
        state.cash += loan["amount"].whole();
        news.push_back(format_text("%s +%d", DialogueCopy::line("S261"), loan["amount"]));
    }
    shop["visitor_loans"] = open;
    return news;
}

static bool is_good(const Table::Entry& goods) {
    return goods.key.is_text() && std::ranges::count(EverydayGoods::pool("swapped"), goods.key.text()) > 0 &&
           goods.value.is_whole(1, MOST_UNITS);
}

static std::string deal_error(const Value& deal) {
    const Value& goods = deal["goods"];
    if (need_of(deal["need"]) == nullptr || !goods.is_dict()) return "换物条件无效。";
    if (goods.empty() || goods.size() > MOST_GOODS) return "交换物品数量无效。";
    return std::ranges::all_of(goods.dict(), is_good) ? "" : "交换物品无效。";
}

std::string validate(const Value& customer) {
    if (!customer.has("visit_event")) return "";
    const Value& event = customer["visit_event"];
    const bool known = std::ranges::find(REPLIES, event["type"].text(), &Replies::type) != std::end(REPLIES);
    if (!known || !event["done"].is_flag()) return "来客事件记录无效。";
    if (event.has("barter_id") && !event["barter_id"].is_whole(0, std::ssize(*OLD_SWAPS) - 1))
        return "换物需求记录无效。";
    return event.has("deal") ? deal_error(event["deal"]) : "";
}

}  // namespace ShopVisitorEvents
