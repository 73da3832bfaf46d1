#include "screens/trade/customer_service_ui.h"

#include "base/text.h"
#include "engine/containers.h"
#include "rules/business/world_events.h"
#include "rules/fishing/fishing_bond.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/customer_requests.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/relationships.h"
#include "rules/trade/sold_goods.h"
#include "rules/trade/trading.h"
#include "rules/trips/carried.h"
#include "screens/business/world_events_ui.h"
#include "screens/day/main.h"
#include "screens/kit/exploration_confirmation.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_exchange_ui.h"
#include "screens/trade/customer_speech.h"
#include "screens/trade/customer_trade_ui.h"

static bool still_asks(const Value& customer) {
    return CustomerRequests::custom(customer, customer["request"]["kind"]);
}

// He comes again for his wish, or for what was agreed before, but not for both.
static bool may_come_later(const Trading& trading) {
    const Value& customer = trading.customer();
    return !FishingBond::active(customer) && (!trading.relationships.visits.has(trading.contact_id()) ||
                                              CustomerVisits::came_as_agreed(customer));
}

static std::string what_he_gives_up(const ShopFront& front) {
    const Value& customer = front.game.trading.customer();
    return format_text("客人不再要：%s%s", CustomerRequests::wish_in_full(front.game.state, customer),
                       CustomerVisits::came_as_agreed(customer) ? "\n这次约好的采购也作废。" : "");
}

// Nothing is won by it: whatever else he wants can be sold to him anyway.
static void ask_before_substitute(ShopFront& front) {
    ExplorationConfirmation::ask(front,
                                 {.name = "SubstituteConfirmation",
                                  .title = "改看别的商品？",
                                  .text = what_he_gives_up(front) + "\n其他想买的商品，不取消也能卖。",
                                  .accept = "改看别的",
                                  .cancel = "保留需求"},
                                 [&front] { CustomerServiceUi::arrange(front, "substitute"); });
}

// Regular visits can be agreed on anew at once. What he has asked for once can't, nor what he has come for.
static void call_off_visits(ShopFront& front) {
    const Trading& trading = front.game.trading;
    const Value &customer = trading.customer(), &visit = trading.relationships.visits[trading.contact_id()];
    const auto call_off = [&front] { CustomerServiceUi::arrange(front, "cancel"); };
    const bool is_today = still_asks(customer) && CustomerVisits::came_as_agreed(customer);
    if (!is_today && visit["interval"].whole() > 0) return call_off();
    const std::string later = format_text("客人第%d天不再来买：%s ×%d", visit["due"],
                                          ItemCatalog::name_of(visit["kind"]), visit["quantity"]);
    ExplorationConfirmation::ask(front,
                                 {.name = "CallOffConfirmation",
                                  .title = "取消回访约定？",
                                  .text = is_today ? what_he_gives_up(front) : later,
                                  .accept = "取消约定",
                                  .cancel = "保留约定"},
                                 call_off);
}

// His buttons

void CustomerServiceUi::customer_entry(ShopFront& front, Control& parent) {
    const Trading& trading = front.game.trading;
    const Relationships& relations = trading.relationships;
    const Value& customer = trading.customer();
    const std::string contact = trading.contact_id();
    if (customer["request"]["type"] == "repair" && customer["request"]["item_uid"].whole() > 0)
        front.customer_ui.button(parent, "退回旧委托装备 · 不收工钱", "ReturnLegacyRepair",
                                 [&front] { cancel_repair(front); });

    auto& actions = parent.add<Grid>(2, Size{8, 6}, "CustomerActions");
    auto add_action = [&](const char* caption, std::function<void()> action) -> TouchActionButton& {
        auto& button = front.customer_ui.button(actions, caption, std::move(action));
        button.across = Fit::expand();
        button.set_enabled(front.can_act());
        return button;
    };
    auto add_settled = [&](const char* caption, std::function<void()> action) {
        add_action(caption, std::move(action))
            .set_enabled(front.can_act() && trading.basket.empty(), "请先完成或取消预选交易。");
    };
    auto add_arrangement = [&](const char* caption, const char* action) {
        add_settled(caption, [&front, action] { arrange(front, action); });
    };

    if (CustomerExchangeUi::has_something_to_swap(customer))
        add_action("以物换物", [&front] { CustomerExchangeUi::start(front); });

    const bool will_come = relations.visits.has(contact);
    if (still_asks(customer)) {
        add_action("挑出指定商品", [&front] { select_custom(front); });
        const bool is_bound = FishingBond::active(customer);  // to his wish: he comes again by himself
        if (!is_bound) add_settled("改看别的商品", [&front] { ask_before_substitute(front); });
        if (may_come_later(trading)) add_arrangement("约三天后再来", "later");
    }
    const bool is_close = relations.score(contact) >= Relationships::HIGH_AFFINITY;
    if (is_close && !will_come && CustomerTradeRoles::buys(customer))
        add_arrangement("约定固定采购", "regular");
    if (will_come) add_settled("取消回访约定", [&front] { call_off_visits(front); });
    news_entry(front, actions);
    actions.set_visible(!actions.children().empty());
}

void CustomerServiceUi::news_entry(ShopFront& front, Control& parent) {
    if (!WorldEvents::sells_news(front.game.trading.customer())) return;
    auto& button = front.customer_ui.button(parent, "打听特殊情报", "SpecialIntelligence",
                                            [&front] { WorldEventsUi::intel(front); });
    button.across = Fit::expand();
    button.set_enabled(front.can_act());
}

void CustomerServiceUi::complaint(ShopFront& front, const std::string& line) { front.speech.say(List{line}); }

// What he wants

void CustomerServiceUi::arrange(ShopFront& front, const std::string& action) {
    Main& game = front.game;
    front.counter.settle([&] {
        return CounterActions::arrange_customer_visit(game.cycle, game.save_store, game.trading.customer_id(),
                                                      action);
    });
}

static bool is_wanted(const Trading& trading, const Value& item) {
    const Value& customer = trading.customer();
    if (item["kind"] != customer["request"]["kind"] || SoldGoods::is_empty_vessel(item)) return false;
    const Dict bond = FishingBond::record(trading.state);
    return !FishingBond::active(customer) || !FishingBond::is_open(bond) ||
           FishingBond::accepts_fish(bond, item);
}

// What lies in a bag or a vehicle goes nowhere by itself.
static std::string why_out_of_reach(const GameState& state, const Value& item) {
    const std::string refusal = SoldGoods::place_error(state, item["uid"].whole());
    return !refusal.empty() ? refusal
                            : format_text("客人要的货在%s里，先取出来吧。",
                                          Carried::inventory_name(state, item["inventory"]));
}

// Onto the counter, as far as it is at hand. Returns what keeps the rest, or "".
static std::string lay_out_wish(Trading& trading) {
    std::string lies_aside, swims;  // a tank is closed as long as the shop is open, so that is named last
    Int remaining = trading.customer()["request"]["remaining"].whole();
    trading.set_mode("sell");
    for (const auto& [uid, item] : trading.state.items().dict()) {
        const Int units = std::min(remaining, item["quantity"].whole());
        if (units == 0) break;
        if (!is_wanted(trading, item)) continue;
        if (trading.state.inventory_kind(item["inventory"]) == "aquarium") {
            swims = "客人要的鱼在鱼缸里，打烊后才能取出来。";
            continue;
        }
        const std::string refusal = StorageRules::shop_accessible(trading.state, uid.whole())
                                        ? trading.add_to_basket(uid.whole(), units, true)
                                        : why_out_of_reach(trading.state, item);
        if (refusal.empty()) remaining -= units;
        if (lies_aside.empty()) lies_aside = refusal;
    }
    return lies_aside.empty() ? swims : lies_aside;
}

void CustomerServiceUi::select_custom(ShopFront& front) {
    Trading& trading = front.game.trading;
    if (!front.can_act()) return;
    if (!still_asks(trading.customer())) return front.toast("这份需求已经变化，请重新查看客人。");
    const std::string lies_aside = lay_out_wish(trading);
    if (!trading.basket.empty()) return front.customer_ui.transaction();
    if (!lies_aside.empty()) return front.toast(lies_aside);
    front.toast(format_chosen(FishingBond::active(trading.customer()) ? "店里还没有%s，客人过几天会再来。"
                              : may_come_later(trading) ? "店里暂时没有可出售的%s，可以约三天后再来。"
                                                        : "店里暂时没有可出售的%s。",
                              CustomerRequests::name_of_wish(trading.state, trading.customer())));
}

// His equipment

void CustomerServiceUi::return_item(ShopFront& front, Int uid) {
    const Value& item = front.game.state.item(uid);
    if (item.is_nothing() || item["state"]["repair_owner"] != front.game.trading.customer()["id"])
        return complaint(front, "没有待交还的客人装备。");
    cancel_repair(front);
}

void CustomerServiceUi::cancel_repair(ShopFront& front) {
    Main& game = front.game;
    front.counter.settle([&] {
        return CounterActions::return_unrepaired(game.cycle, game.save_store, game.trading.customer_id());
    });
}
