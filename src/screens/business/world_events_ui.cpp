#include "screens/business/world_events_ui.h"

#include "base/text.h"
#include "rules/business/world_events.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/trade/customer_trade_roles.h"
#include "rules/trade/trading.h"
#include "screens/business/phone_menu.h"
#include "screens/day/main.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/turning_row.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/customer_trade_ui.h"

using namespace ShopMenuStyle;

static std::vector<Value> known_events(const GameState& state) {
    std::vector<Value> known;
    for (const Value& event : WorldEvents::data(state)["events"].list()) {
        if (event["known"].flag() && event["end"].whole() >= state.day) known.push_back(event);
    }
    return known;
}

static void describe(ShopFront& front, Column& page, const Value& event) {
    const WorldEvent& facts = WorldEvents::find(event["kind"]);
    const Int day = front.game.state.day, start = event["start"].whole(), end = event["end"].whole();
    Column& card = ShopMenuStyle::card(page);
    front.label(card, facts.name, 20).style->color = GOLD;
    front.label(card, format_text("第%d～%d天 · %s", start, end,
                                  start <= day ? format_text("剩余%d天", end - day + 1)
                                               : format_text("%d天后开始", start - day)));
    front.label(card, "消息来源：" + event["source"].text(), 15).style->color = MUTED;
    std::vector<std::string> places;
    for (const Value& place : facts.places.list()) places.push_back(ExplorationLocations::place(place).name);
    front.label(page, "发生地点：" + joined(places, "、"), 17, "AffectedPlaces");
    front.label(page, facts.effect, 17);
    front.label(page, facts.advice, 17);
    front.label(page, format_text("第%d天恢复。已付款订单保留原约定。", end + 1), 15).style->color = MUTED;
}

void WorldEventsUi::events(ShopFront& front, Int place) {
    const std::vector<Value> known = known_events(front.game.state);
    const Int count = std::ssize(known);
    Column& page = PhoneMenu::page(front, "营地消息");
    if (known.empty()) {
        front.label(page, "今天暂时没有已知的事件。", 18);
        front.label(page, "熟客会把消息留在电话里。\n带地图的来客和行商也出售特殊情报。").style->color =
            MUTED;
    } else {
        place = std::clamp<Int>(place, 0, count - 1);
        describe(front, page, known[static_cast<std::size_t>(place)]);
    }
    const auto show_other = [&front](Int other) { events(front, other); };
    if (count > 1)
        PhoneMenu::add_turning(
            front, {{"‹ 上一条", "PageBefore"}, {"下一条 ›", "PageAfter"}, place, count, show_other});
    front.answer("电话留言", "CampMessages", [&front] { messages(front); });
    front.answer("返回店铺", "BackToShop", [&front] { front.close_popup(); });
}

void WorldEventsUi::messages(ShopFront& front, Int place) {
    const Value& notices = WorldEvents::data(front.game.state)["notices"];
    const Int count = notices.size();
    Column& page = PhoneMenu::page(front, "电话留言", {"营地消息", [&front] { events(front); }});
    const auto show_other = [&front](Int other) { messages(front, other); };
    if (count == 0) {
        front.label(page, "暂时没有留言。", 18);
    } else {
        place = std::clamp<Int>(place, 0, count - 1);
        front.label(card(page), notices[count - 1 - place], 17, "CampMessage");
        PhoneMenu::add_turning(front,
                               {{"‹ 较新", "PageBefore"}, {"较早 ›", "PageAfter"}, place, count, show_other});
    }
    front.answer("查看事件", "CampEvents", [&front] { events(front); });
}

void WorldEventsUi::intel(ShopFront& front) {
    const Trading& trading = front.game.trading;
    if (trading.customer().empty()) return;
    const Dict quote = WorldEvents::preview_intel(front.game.state);
    const std::string& error = quote["error"];
    Column& page = PhoneMenu::page(front, "特殊情报", {"顾客", [&front] { front.customer_ui.customer(); }});
    const bool has_news = !quote["id"].text().empty();
    if (has_news) {
        front.label(page, "“还有条消息，关系到你这几天的生意。”", 17);
        front
            .label(card(page),
                   format_text("%s · 第%d天开始\n提前%d天 · %d现金", quote["topic"], quote["start"],
                               quote["start"].whole() - quote["day"].whole(), quote["price"]),
                   18, "IntelOffer")
            .style->color = GOLD;
        front.label(page, "包含发生地点、开始和结束日期，以及准备建议。已知消息不会重复收费。", 15)
            .style->color = MUTED;
    }
    if (!error.empty()) front.label(page, error, 17).style->color = has_news ? WARNING : PAPER;
    if (has_news)
        front
            .answer(
                format_text("购买情报 · %d", quote["price"]), "BuyIntel",
                [&front, quote, customer = trading.customer_id()] {
                    PhoneMenu::commit(front, "intel", quote, [&front] { events(front); }, customer);
                },
                true)
            .set_enabled(error.empty() && front.can_act(), error);
    if (CustomerTradeRoles::brings_something(trading.customer()))
        front.answer("继续看地图和货物", "BackToGoods", [&front] { front.customer_ui.offers(); });
    front.answer("算了", "BackToShop", [&front] { front.close_popup(); });
}
