/*
 * Shows purchases booked in advance, at the counter and in the notebook. `entry` draws an offer or
 * the visit of a customer who comes for his goods; `orders` lists bookings and rewards and leads
 * on to the upgrades and the radio. Accepting, declining, giving up, claiming, improving and
 * delivering go through `act` with the very offer or quote that was shown, and the page moves on
 * only if it returns true. Buttons keep copies of these values, since the locals of the functions
 * that built them are gone by the time of a press.
 */
#include "screens/business/small_orders_ui.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/business_actions.h"
#include "rules/business/long_term_goal.h"
#include "rules/business/order_business.h"
#include "rules/business/order_progression.h"
#include "rules/business/order_requirements.h"
#include "rules/business/small_orders.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/relationships.h"
#include "rules/trade/trading.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/guide/book_menu.h"
#include "screens/guide/book_visual_style.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/customer_trade_ui.h"
#include "screens/trade/trade_colors.h"

using BookMenu::Tab, BookVisualStyle::MUTED, PhoneMenu::WayBack;

static bool act(ShopFront& front, const std::string& action, const Value& expected) {
    Main& game = front.game;
    return front.perform([&] {
        // Deliveries for the radio have an entry of their own in the rules; other names are passed
        // on as they are, so they must be ones that `small_order_action` knows.
        if (action == "radio")
            return BusinessActions::deliver_long_term(game.cycle, game.save_store, expected);
        return BusinessActions::small_order_action(game.cycle, game.save_store, action, expected);
    });
}

static Int premium(const Value& booking) { return OrderProgression::tier_of(booking).premium; }

// For each line, what the shop has of it and what is missing: "2.50 / 6.00升".
static std::string progress(const GameState& state, const Value& booking) {
    // Runs parallel to the booking's lines: the amount at a place belongs to the line at the same
    // place.
    const List stock = BulkOrders::stock(state, booking);
    std::vector<std::string> parts;
    for (Int place = 0; place < stock.size(); ++place) {
        const Value& line = booking["lines"][place];
        const Int there = stock[place].whole(), missing = OrderRequirements::missing(line);
        // Water is counted in millilitres. The division is done in doubles, as whole numbers would
        // turn 2500 into 2 instead of 2.50.
        const auto liters = [](Int ml) { return static_cast<double>(ml) / 1000; };
        parts.push_back(OrderRequirements::is_water(line)
                            ? format_text("%.2f / %.2f升", liters(there), liters(missing))
                            : format_text("%d / %d%s", there, missing, OrderRequirements::unit(line)));
    }
    return joined(parts, "、");
}

// Adds nothing when no goods are held back. The colour comes from the caller, as the counter and
// the notebook have different ones.
static void explain_held_back(ShopFront& front, Column& card, const Value& booking, Color color) {
    if (const std::string reason = BulkOrders::held_back(front.game.state, booking); !reason.empty())
        front.label(card, reason, 15, "BookingHeldBack").style->color = color;
}

static void explain_water(ShopFront& front, Column& card, const Value& booking, Color color) {
    // One line of water among several is enough for the note.
    if (std::ranges::any_of(booking["lines"].list(), OrderRequirements::is_water))
        front
            .label(card,
                   "按实际净水量统计，未装满也可用。\n空桶、污水和留用物资不计入；到约定日成交后完成采购。",
                   15, "BookingWaterStockNote")
            .style->color = color;
}

// At the counter

static void answer(ShopFront& front, const Value& offer, bool accept) {
    // Refused, the offer stays open and can be answered again.
    if (!act(front, accept ? "accept" : "decline", offer)) return;
    front.close_popup();
    // Taken from the offer and not from the customer at the counter, so the words fit the booking
    // that was answered.
    const Dict customer{{"id", offer["customer"]}}, date{{"预约日期", format_text("第%d天", offer["due"])}};
    front.toast(accept ? DialogueCopy::line("S232", customer, date) + " · 可继续本次交易。"
                       : DialogueCopy::line("S233", customer));
}

static void show_offer(ShopFront& front, Column& page, const Value& offer) {
    const Int due = offer["due"].whole();
    // The days are counted from the day of the offer: issued on day 4 and due on day 7 makes 3.
    front.label(page, format_text("我需要这批商品，%d天后过来买。\n第%d天 · 带足货款 · 齐货加价%d%%",
                                  due - offer["issued"].whole(), due, premium(offer)));
    front
        .label(page,
               format_text("现有可售库存：%s\n接受后提前备货，到约定日交易；库存不会自动锁定。",
                           progress(front.game.state, offer)),
               15)
        .style->color = TradeColors::MUTED;
    auto& answers = front.popup.fixed_footer().add<Row>(8.f);
    // Both answers share this, so they are enabled under the same condition and differ in `accept`
    // alone.
    const auto add_answer = [&](const char* caption, const char* name, bool accept) {
        auto& button = front.customer_ui.button(
            answers, caption, name, [&front, offer, accept] { answer(front, offer, accept); }, accept);
        button.across = Fit::expand();
        button.set_enabled(front.can_act());
    };
    add_answer("这次不了", "DeclineBooking", false);
    add_answer("帮忙备货", "AcceptBooking", true);
}

static void show_visit(ShopFront& front, Column& page, const Value& booking) {
    front.label(page, "还需 " + BulkOrders::caption(booking, true), 18, "BookingMissing");
    front.label(page, format_text("买齐加价%d%% · 可拖动或多选成交", premium(booking)), 15).style->color =
        TradeColors::MUTED;
    explain_held_back(front, page, booking, TradeColors::MUTED);
    // Sells nothing itself: it opens the batch, where the goods are picked.
    front.customer_ui.button(
        front.popup.fixed_footer(), "多选货物 · 统一成交", "BookingBatch",
        [&front] { SmallOrdersUi::open_batch(front); }, true);
}

// Returns whether it has put something on the page. On false the page is untouched, and the
// customer has no booking to speak of.
bool SmallOrdersUi::entry(ShopFront& front, Column& page) {
    const Trading& trading = front.game.trading;
    const Dict offer = SmallOrders::offer_for(trading), visit = BulkOrders::active(trading);
    // An offer goes before a visit; from here on `offer.empty()` tells which of the two is shown.
    const Dict booking = offer.empty() ? visit : offer;
    if (booking.empty()) {
        const Value& customer = trading.customer();
        // Neither offer nor active booking, but the customer still carries `bulk_order`: then it
        // is over, called off or bought in full, and he says which.
        if (!customer.has("bulk_order")) return false;
        front.label(page,
                    customer["bulk_called_off"].flag() ? "这次预约已经取消了。" : "约好的这批货已经买好了。");
        return true;
    }
    front.label(page, offer.empty() ? "按约来买" : "预约采购", 19, "BookingCard").style->color =
        TradeColors::GOLD;
    ThingTile::add(page, ShopArt::texture(booking["kind"]), BulkOrders::caption(booking));
    explain_water(front, page, booking, TradeColors::MUTED);
    offer.empty() ? show_visit(front, page, booking) : show_offer(front, page, booking);
    return true;
}

// The notebook's page

static void give_up(ShopFront& front, const Value& booking) {
    // Serves three times: for the popup's own way back, for keeping the booking and after giving
    // it up. The list is built anew, so a booking that is gone doesn't stay on it.
    const auto back = [&front] { SmallOrdersUi::orders(front); };
    Column& page = front.open_popup({.talk = PopupShape::Talk::hushed}, "取消预约");
    front.popup.back = back;
    front.label(page, "取消这次采购 · 关系−2，信誉−1", 18);
    front.answer("继续备货", "KeepBooking", back, true);
    front
        .answer("取消预约", "AbandonBooking",
                [&front, booking, back] {
                    // If the step is refused, the question stays open.
                    if (act(front, "abandon", booking)) back();
                })
        .set_enabled(front.can_act());
}

// He has been here today, or the shop doesn't open any more.
static bool is_over(const Main& game, const Value& booking) {
    // A booking for another day is not over: due on day 7, it gives false on day 5.
    if (booking["due"] != game.state.day) return false;
    // In the morning he can still come until the last minute for opening has been reached. In the
    // evening the day is done; while the shop is open it depends on whether he is still expected.
    if (game.cycle.phase == "morning") return game.state.minute >= DayCycle::LAST_OPENING;
    return game.cycle.phase == "evening" || !BulkOrders::is_expected(game.trading, booking);
}

static std::string when_due(const Main& game, const Value& booking) {
    // Due on day 7 and seen on day 5 gives "2天后"; on the day itself `is_over` chooses between the
    // two words for today.
    const Int days = booking["due"].whole() - game.state.day;
    if (days > 0) return format_text("%d天后", days);
    return is_over(game, booking) ? "今天不再来了" : "今天";
}

static void show_booking(ShopFront& front, Column& page, const Value& booking) {
    static constexpr Size PICTURE{44, 44};
    const GameState& state = front.game.state;
    Column& card = BookVisualStyle::card(page);
    auto& heading = card.add<Row>(10.f);
    ThingTile::cell(heading, ShopArt::texture(booking["kind"]), PICTURE).down = Fit::center();
    front
        .label(heading,
               format_text("%s · %s", Relationships::get_contact(booking["contact"]).name,
                           BulkOrders::caption(booking)),
               17)
        .fill_row();
    front.label(card,
                format_text("第%d天来买 · %s\n现货 %s · 齐货加价%d%%", booking["due"],
                            when_due(front.game, booking), progress(state, booking), premium(booking)),
                15);
    // Goods held back matter as long as he may still come for them.
    if (!is_over(front.game, booking)) explain_held_back(front, card, booking, MUTED);
    explain_water(front, card, booking, MUTED);
    front.button(card, "取消预约", "GiveUp_" + booking["contact"].text(),
                 [&front, booking] { give_up(front, booking); });
}

static void show_rewards(ShopFront& front, Column& page, const Dict& rewards) {
    Column& card = BookVisualStyle::card(page);
    front.label(card, "待领取的合作奖励", 18);
    // The rewards map a kind to its count. The same map goes to `act` when they are claimed, so
    // what is handed out is checked against what this card lists.
    for (const auto& [kind, count] : rewards.dict())
        ThingTile::add(card, ShopArt::texture(std::string(kind.text())),
                       format_text("%s × %d", ItemCatalog::name_of(kind), count));
    front
        .button(card, "领取奖励", "OrderClaimRewards",
                [&front, rewards] {
                    // After a claim the list is opened again from the new state, and then the
                    // toast says where the goods went.
                    if (!act(front, "claim", rewards)) return;
                    SmallOrdersUi::orders(front);
                    front.toast("奖励已放入店铺或储物箱。");
                })
        .set_enabled(front.can_act());
}

void SmallOrdersUi::orders(ShopFront& front) {
    const Dict record = SmallOrders::data(front.game.state);
    Column& page = BookMenu::section(front, Tab::relations, "采购预约");
    for (const Value& booking : record["active"].list()) show_booking(front, page, booking);
    // Depends on the bookings alone, so these words can stand above a card of rewards.
    if (record["active"].empty()) front.label(page, "暂无采购预约。客人会提前来商量需要的货。");
    if (!record["rewards"].empty()) show_rewards(front, page, record["rewards"]);

    Column& footer = front.popup.fixed_footer();
    front.button(footer, "合作改造", "OrderBusinessUpgrades", [&front] { upgrades(front); });
    front.button(footer, "无线电与商队", "OrderRadioProgress", [&front] { radio(front); });
}

// Behind it

// What is improved: the shop itself, or each facility of that kind that stands in it.
static std::vector<Int> targets(const GameState& state, const OrderBusiness::Option& option) {
    // The shop is no item, so 0 stands for it. Facilities are named by their `uid`, one entry for
    // each that stands in the shop; with none the option gets no card.
    if (option.kind == "shop") return {0};
    std::vector<Int> targets;
    for (const Value& item : state.contents("shop")) {
        if (item["kind"] == option.kind) targets.push_back(item["uid"].whole());
    }
    return targets;
}

static void offer_upgrade(ShopFront& front, Column& page, const OrderBusiness::Option& option, Int uid) {
    const GameState& state = front.game.state;
    const Dict quote = OrderBusiness::preview(state, std::string(option.id), uid);
    Column& card = BookVisualStyle::card(page);
    front.label(card, format_text("%s · %d元", option.name, option.price), 18);
    // Two facilities of one kind would have the same card, so the place tells them apart. Columns
    // and rows count from 0 and are shown from 1: cell (2, 0) reads "3列1行". For the shop itself no
    // item is found and the line is left out.
    if (const Value& item = state.item(uid); !item.is_nothing()) {
        const Cell cell = cell_of(item);
        front
            .label(card,
                   format_text("%s（%d列%d行）", state.inventory_name(item["inner"]), cell.x + 1, cell.y + 1),
                   15)
            .style->color = MUTED;
    }
    front.label(card, option.text);
    // A refused upgrade keeps its card with the reason, but gets no button.
    if (const std::string& refusal = quote["error"]; !refusal.empty()) {
        front.label(card, refusal, 15).style->color = MUTED;
        return;
    }
    front
        .button(card, "确认改造", "Improve_" + std::string(option.id),
                [&front, quote] {
                    if (act(front, "upgrade", quote)) SmallOrdersUi::orders(front);
                })
        .set_enabled(front.can_act());
}

static WayBack to_orders(ShopFront& front) {
    return {"约好的事", [&front] { SmallOrdersUi::orders(front); }};
}

void SmallOrdersUi::upgrades(ShopFront& front) {
    const GameState& state = front.game.state;
    Column& page = BookMenu::section(front, Tab::relations, "合作改造", to_orders(front));
    for (const OrderBusiness::Option& option : OrderBusiness::OPTIONS) {
        // Options that aren't reached yet are left out without a word.
        if (!OrderBusiness::is_reached(state, option)) continue;
        for (const Int uid : targets(state, option)) offer_upgrade(front, page, option, uid);
    }
    // Asks the page and not the options: it is also empty when an option is reached but no
    // facility of its kind stands in the shop.
    if (page.children().empty()) front.label(page, "完成两次对应合作，就能请对方帮忙改造。");
}

void SmallOrdersUi::radio(ShopFront& front, const WayBack& from) {
    const DayCycle& cycle = front.game.cycle;
    const Dict quote = cycle.long_term().preview();
    // A caller with a way back gets a detail page that returns to him, as from the shop's goals.
    // Without one this is a section of the notebook and returns to the bookings.
    const WayBack back = from.go ? from : to_orders(front);
    Column& page = from.go ? BookMenu::detail(front, Tab::relations, "无线电与商队", back)
                           : BookMenu::section(front, Tab::relations, "无线电与商队", back);
    if (!quote["text"].text().empty()) front.label(BookVisualStyle::card(page), quote["text"], 17);
    // With the whole undertaking complete, the text above is all there is: nothing is left to
    // deliver.
    if (cycle.long_term().complete()) return;
    front.label(page, "零件、燃料可从探索和顾客处收集；熟食可以烹饪，净水可以生产或购买。").style->color =
        MUTED;
    // The quote's own error comes first. The open shop is a second hindrance, named only when the
    // goods themselves would do.
    std::string refusal = quote["error"];
    if (refusal.empty() && cycle.phase == "open") refusal = "关店后再交付这批物资。";
    // One label for both cases: the reason, or what the delivery will use up. With a reason the
    // page ends here, without a button.
    front.label(page, refusal.empty() ? "交付后消耗上述物资，水按毫升扣除，空瓶保留。" : refusal);
    if (!refusal.empty()) return;
    front
        .button(front.popup.fixed_footer(), "确认交付阶段物资", "DeliverRadioStage",
                [&front, quote, back] {
                    // Takes the way chosen above, so after a delivery he is where he came from;
                    // refused, he stays on this page.
                    if (act(front, "radio", quote)) back.go();
                })
        .set_enabled(front.can_act());
}
