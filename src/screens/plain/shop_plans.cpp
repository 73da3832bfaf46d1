// The shop's plans: more room, the neighbourhood's radio, equipment that is ordered, and what regulars want.
#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/business/business_actions.h"
#include "rules/business/long_term_goal.h"
#include "rules/business/phone_goods.h"
#include "rules/business/phone_orders.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "rules/menu/release_features.h"
#include "rules/shop/shop_development.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/trading.h"
#include "screens/facilities/facility_upgrade_page.h"
#include "screens/plain/plain_shop.h"
#include "screens/plain/plain_tables.h"

using ItemCatalog::name_of;
using About = PlainShop::About;
using PlainTables::unless_closed, PlainTables::unless_saved;

namespace {

void close_plans(PlainShop& shop, const Asked&) { shop.open_plans(nullptr); }

// The line break goes in only when both parts have something to say. A quote with text "A" and no
// error gives just "A", and one with an error alone gives the error without an empty line above
// it.
std::string with_error(const Value& quote) {
    const std::string &text = quote["text"], &error = quote["error"];
    return text + (text.empty() || error.empty() ? "" : "\n") + error;
}

// The reason from unless_closed comes first, and the quote's own error is read only when that
// reason is empty. An empty result means that nothing stands in the way.
std::string error_of(const Value& quote, const PlainShop& shop, const Asked& it) {
    const std::string closed = unless_closed(shop, it);
    return closed.empty() ? quote["error"].text() : closed;
}

// More room

std::string describe_development(const PlainShop& shop, const Value&) {
    // The text comes from the same preview of "expand" that the Expand row asks for its reason.
    // What the panel tells and what refuses the button therefore come from one rule.
    return "店铺发展\n设备通过电话订购。扩建与升级在这里安排；已有物品不会随扩建移动。\n" +
           with_error(shop.cycle.development().preview("expand"));
}

// Each row gives its name, its caption, what pressing it does and, where needed, the reason why it
// can't be pressed. Expand only opens a question, while Equipment puts another panel in place of
// this one.
constexpr PlainRow DEVELOPMENT_ROWS[] = {
    {"Expand", [](const PlainShop&, const Asked&) { return std::string("向下扩建 2 行"); },
     [](PlainShop& shop, const Asked&) { PlainTables::ask_development(shop, "expand"); },
     [](const PlainShop& shop, const Asked& it) {
         return error_of(shop.cycle.development().preview("expand"), shop, it);
     }},
    {"Equipment", [](const PlainShop&, const Asked&) { return std::string("电话订购设备"); },
     [](PlainShop& shop, const Asked&) { shop.open_plans(&PlainTables::EQUIPMENT); }},
    {"ClosePlans", [](const PlainShop&, const Asked&) { return std::string("收起发展面板"); }, close_plans},
};

// Equipment

std::string describe_equipment(const PlainShop& shop, const Value&) {
    // The heading needs a date before any kind is chosen, so it takes due_day from a quote for the
    // bag. The question in ask_order shows the date from the quote of the chosen kind.
    return format_text("电话订购设备\n电话送货，新订单预计第%d天送到。",
                       BusinessActions::installation_preview(shop.cycle, "bag")["due_day"]);
}

// The last function of the first row lists kinds, and the other functions find one of them in
// it.choice. One entry here therefore stands for a button per kind.
constexpr PlainRow EQUIPMENT_ROWS[] = {
    {"OrderEquipment",
     [](const PlainShop& shop, const Asked& it) {
         // The price is quoted anew whenever the caption is made, so nothing has to be kept in
         // step when the shop changes.
         const Dict quote = BusinessActions::installation_preview(shop.cycle, it.choice);
         return format_text("%s · %d", PhoneGoods::find(it.choice).name(), quote["total"]);
     },
     [](PlainShop& shop, const Asked& it) { PlainTables::ask_order(shop, it.choice); },
     [](const PlainShop& shop, const Asked& it) -> std::string {
         return BusinessActions::installation_preview(shop.cycle, it.choice)["error"];
     },
     [](const PlainShop&, const Value&) {
         List kinds;
         // A kind must pass three tests: its group, its visibility in this release, and
         // can_be_used, which keeps out equipment that the plain shop has no buttons for.
         for (const PhoneGoods& goods : PhoneGoods::all())
             if (goods.group() == "设备" && ReleaseFeatures::item_visible(goods.kind) &&
                 PlainTables::can_be_used(goods.kind))
                 kinds.push(goods.kind);
         return kinds;
     }},
    {"ClosePlans", [](const PlainShop&, const Asked&) { return std::string("收起订购面板"); }, close_plans},
};

// The radio

std::string caravan_today(const PlainShop& shop) {
    // The order of the tests matters: first whether today is a visit at all, then the evening,
    // then who has been served. An empty text means that no caravan comes today.
    const LongTermGoal& goal = shop.cycle.long_term();
    const Trading& trading = shop.trading;
    if (goal.next_visit(shop.state.day) != shop.state.day) return "";
    // This has to come before the search. After closing, a caravan that was never reached would
    // otherwise still be announced as waiting in the queue.
    if (shop.cycle.phase == "evening") return "今日已经关店，等待下次商队来访。";
    // Only customers before customer_index count as served. With the caravan at place 2 and the
    // index at 2, places 0 and 1 are searched and it is still in the queue; once the index is 3 it
    // is found.
    for (Int at = 0; at < trading.customer_index; ++at)
        if (trading.customers[at]["id"].text().ends_with("_caravan")) return "今日商队已接待完毕。";
    return "今日商队在顾客队列中，开店后按顺序接待。";
}

std::string describe_open_road(const PlainShop& shop) {
    const Int day = shop.state.day;
    const LongTermGoal& goal = shop.cycle.long_term();
    // next_visit answers with the day itself on a day of a visit. If day 12 is one, the search
    // starts again from day 13, so that today's visit isn't announced as the next.
    const Int next = goal.next_visit(day) == day ? goal.next_visit(day + 1) : goal.next_visit(day);
    return "无线电修复完成 · 商队路线已开通\n" + caravan_today(shop) +
           format_text(
               "\n下次来访：第 %d 天。每 3 天一次，可以继续经营。\n"
               "商队有限供应滤芯、燃料、手枪弹和口粮，并收购食品、净水与武器。"
               "交易仍占背包或店内空间。",
               next);
}

std::string describe_radio(const PlainShop& shop, const Value&) {
    const LongTermGoal& goal = shop.cycle.long_term();
    std::string text = "无线电与商队\n";
    if (goal.complete()) {
        text += describe_open_road(shop);
    } else {
        // The preview is asked for only while a stage is left. Its error is added to the text, so
        // the player can read what is lacking without opening the delivery question.
        const Dict quote = goal.preview();
        text +=
            quote["text"].text() + "\n仅交付未留用的合格物资；加工设备内材料不计入。无截止日期，准备好再交。";
        if (quote["error"] != "") text += "\n" + quote["error"].text();
        if (shop.cycle.phase == "open") text += "\n营业中可以查看，交付请等关店后。";
    }
    // The number serves twice: it is the index from 0 into delivered_days and, once raised, the
    // number from 1 that the player reads. The first stage reads entry 0 and is printed as "1.",
    // so the entry must be read before the number is raised.
    Int number = 0;
    for (const LongTermGoal::Stage& stage : LongTermGoal::stages()) {
        const Value& delivered = goal.delivered_days[number];
        text += format_text("\n%d. %s · ", ++number, stage.name);
        // Nothing in delivered_days means that the stage is still to be delivered, and the line
        // tells from which day it can be. Otherwise the entry is the day of delivery.
        text += delivered.is_nothing() ? format_text("第 %d 天起", stage.first_day)
                                       : format_text("已完成 · 第 %d 天", delivered);
    }
    return text;
}

// The quote is made once, when the question opens. The player reads its lines, and the same quote
// goes to deliver_long_term when he agrees.
void ask_delivery(PlainShop& shop, const Asked&) {
    constexpr Int LAST_STAGE = 2;
    const Dict quote = shop.cycle.long_term().preview();
    std::string text = quote["text"].text() + "\n实际扣除：";
    for (const Value& line : quote["lines"].list()) {
        // A quote's line holds only the uid and the amount. Kind and place are looked up in the
        // state, so each uid in the quote must still exist when this text is made.
        const Value& item = shop.state.item(line["uid"].whole());
        const std::string amount = line["water"].flag() ? format_text("%d毫升", line["quantity"])
                                                        : format_text("× %d", line["quantity"]);
        text += format_text("\n%s #%d %s（%s）", name_of(item["kind"]), item["uid"], amount,
                            shop.state.inventory_name(item["inventory"]));
    }
    // Stage 2 of the quote promises 5 reputation and the other stages 2. These figures are written
    // here and not taken from the quote, so a change of the reward has to be made in this text as
    // well.
    text += format_text("\n信誉 +%d。确认后扣除上述物资并保存，不会扣留用物品。",
                        quote["stage"] == LAST_STAGE ? 5 : 2);
    shop.ask({.name = "DeliverStage",
              .title = "交付阶段物资",
              .text = text,
              .accept = "交付并保存",
              .cancel = "继续备货"},
             quote["error"], [=, &shop] {
                 // This runs when the player agrees, after ask_delivery has returned. The quote is
                 // therefore held as a copy, and only the shop, which puts the question, is held
                 // by reference.
                 const PlainShop::Words words{.done = "阶段目标完成，奖励已入账。",
                                              .refused = "尚未交付：",
                                              .saved = "阶段交付已保存"};
                 // The step borrows the callback's quote by reference, so take must run it before
                 // returning and not keep it for later.
                 const bool done = shop.take(About::day, words, [&] {
                     return BusinessActions::deliver_long_term(shop.cycle, shop.save_store, quote);
                 });
                 // Whether the goal is complete is asked after the step, because this delivery may
                 // have been the last one. The news goes to the same line as the ordinary message
                 // and so has to be told after it.
                 if (done && shop.cycle.long_term().complete())
                     shop.tell(About::day, "商队路线已开通，明天首次来访。");
             });
}

constexpr PlainRow RADIO_ROWS[] = {
    {"Deliver",
     [](const PlainShop& shop, const Asked&) {
         // Once all stages are delivered the row has no caption, and only the button that closes
         // the panel has something to offer.
         return when(!shop.cycle.long_term().complete(), "查看交付清单");
     },
     ask_delivery,
     [](const PlainShop& shop, const Asked& it) {
         return error_of(shop.cycle.long_term().preview(), shop, it);
     }},
    {"ClosePlans", [](const PlainShop&, const Asked&) { return std::string("收起任务面板"); }, close_plans},
};

// Regulars

std::string describe_order(const PlainShop& shop) {
    const Dict& order = shop.trading.relationships.order;
    // The fields of the order are read only after this test, since without an awaited order there
    // is no contact or kind to name.
    if (!shop.trading.relationships.awaits_order(shop.state.day)) return "暂时没有熟客订单。";
    return format_text("%s的订单：%s × %d\n第 %d 天前交付（含当天） · 报酬：现金 %d",
                       Relationships::get_contact(order["contact"]).name, name_of(order["kind"]),
                       order["quantity"], order["due_day"], order["payout"]);
}

}  // namespace

// The rows and functions above are local to this file. These three panels can be used elsewhere
// because plain_tables.h declares them extern; without that declaration a const object would stay
// local too.
const PlainPanel PlainTables::DEVELOPMENT{describe_development, DEVELOPMENT_ROWS};
const PlainPanel PlainTables::EQUIPMENT{describe_equipment, EQUIPMENT_ROWS};
const PlainPanel PlainTables::RADIO{describe_radio, RADIO_ROWS};

// The plan's argument is the uid of the facility to be upgraded, and its requirements map each
// material to the amount needed. With 3 at hand and 5 needed, a line ends in "3 / 5".
static std::string describe_upgrade(const GameState& state, const Value& plan) {
    std::string text = FacilityPanels::describe_upgrade(state.item(plan["argument"].whole()), plan);
    text += "\n所需材料（已有 / 所需）";
    for (const auto& [material, needed] : plan["requirements"].dict())
        text += format_text("\n%s %d / %d", name_of(material),
                            FacilityUpgrade::available(state, to_text(material)), needed);
    return text;
}

// Expanding, upgrading and selling a facility all pass through here; the action tells them apart
// and the argument carries the facility's uid, or nothing for an expansion. Only an upgrade gets a
// list of materials, the others show the text of the quote. The quote that was shown is the one
// handed to develop_shop.
void PlainTables::ask_development(PlainShop& shop, const std::string& action, const Value& argument) {
    const Dict quote = shop.cycle.development().preview(action, argument);
    shop.ask({.name = "Develop",
              .title = "确认店铺调整",
              .text = action == "upgrade" ? describe_upgrade(shop.state, quote) : quote["text"].text(),
              .accept = "确认并保存",
              .cancel = "暂不调整"},
             quote["error"], [=, &shop] {
                 shop.take(About::day,
                           {.done = "店铺调整完成。可继续整理货物。",
                            .refused = "尚未调整：",
                            .saved = "店铺调整已保存"},
                           [&] { return BusinessActions::develop_shop(shop.cycle, shop.save_store, quote); });
             });
}

void PlainTables::ask_order(PlainShop& shop, const std::string& kind) {
    const Dict quote = BusinessActions::installation_preview(shop.cycle, kind);
    // The goods that are ordered and the item that arrives have separate kinds. The size has to be
    // looked up by item_kind, so that the player learns how much free room the delivered thing
    // needs.
    const Cell size = ItemCatalog::get_definition(PhoneGoods::find(kind).item_kind).size;
    shop.ask(
        {.name = "OrderEquipment",
         .title = "确认订货",
         .text = format_text("%s · 合计 %d 现金\n预计第%d天送到柜台，需要%d×%d的连续空地。",
                             PhoneGoods::find(kind).name(), quote["total"], quote["due_day"], size.x, size.y),
         .accept = "确认付款订购",
         .cancel = "先不订"},
        quote["error"], [=, &shop] {
            // The day comes from the quote he agreed to and not from a new one. No text for saving
            // is given below, so the default in Words is shown.
            const std::string done = format_text("设备已订购，第%d天送到柜台。", quote["due_day"]);
            shop.take(About::day, {.done = done, .refused = "未订购："}, [&] {
                return BusinessActions::install_facility(shop.cycle, shop.save_store, kind, quote);
            });
        });
}

// One question serves both for reading and for delivering. The error of order_preview is the
// obstacle, so with one the player can still read the scores and the order, but only go back.
void PlainTables::show_relationships(PlainShop& shop) {
    const Relationships& town = shop.trading.relationships;
    // A copy, because the callback needs the order after this function has returned. What is
    // delivered is thus the order that was described in the question.
    const Dict order = town.order;
    std::vector<std::string> contacts;
    for (const Contact& contact : Relationships::all_contacts())
        contacts.push_back(format_text("%s %d", contact.name, town.score(contact.id)));
    shop.ask({.name = "Relationships",
              .title = "熟客与订单",
              .text = format_text("店铺信誉 %d / 1000（最低 -1000）\n\n%s\n\n%s", town.reputation,
                                  joined(contacts, "、"), describe_order(shop)),
              .accept = "确认交付",
              .cancel = "返回店铺"},
             shop.trading.order_preview().error, [=, &shop] {
                 shop.take(About::day,
                           {.done = "订单已交付，现金与熟客奖励已到账。",
                            .refused = "尚未交付：",
                            .saved = "订单交付已保存"},
                           [&] { return CounterActions::deliver_order(shop.cycle, shop.save_store, order); });
             });
}
