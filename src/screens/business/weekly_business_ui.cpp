#include "screens/business/weekly_business_ui.h"

#include <algorithm>

#include "base/text.h"
#include "rules/business/business_actions.h"
#include "rules/business/phone_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/industry/factory_parcels.h"
#include "rules/industry/remote_factory.h"
#include "rules/trade/trading.h"
#include "screens/business/weekly_merchant.h"
#include "screens/business/world_events_ui.h"
#include "screens/day/main.h"
#include "screens/kit/customer_portrait.h"
#include "screens/kit/dialogue_reveal.h"
#include "screens/kit/dialogue_theme.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_help_sheet.h"

static constexpr PopupShape SHAPE{.width = 416, .top = PopupShape::MIDDLE, .talk = PopupShape::Talk::on_page};

static bool perform(ShopFront& front, const std::string& action, const Value& args) {
    Main& game = front.game;
    return front.perform(
        [&] { return BusinessActions::weekly_action(game.cycle, game.save_store, action, args); });
}

// Visits

void WeeklyVisits::refresh() {
    Main& game = _front.game;
    const WeeklyBusiness& weekly = game.cycle.weekly();
    const Int day = game.state.day;
    const bool quiet = game.cycle.phase == "open" && _front.can_act() && !_front.popup.visible() &&
                       !_front.help_sheet.visible() && game.trading.basket.empty() &&
                       !_front.merchant.counter_active();
    if (!quiet) return;

    const std::string kind = weekly.visit_kind(), visit = format_text("%d:%s", day, kind);
    const bool was_here = weekly.record["seen_day"] == day && weekly.record["seen_kind"] == kind,
               all_served = game.trading.customer().empty();
    if (!kind.empty() && !was_here && _tried != visit && (kind == "landlord" || all_served)) {
        _tried = visit;
        if (!perform(_front, "seen", Dict{{"kind", kind}, {"revision", weekly.record["revision"]}})) return;
        return kind == "landlord" ? WeeklyBusinessUi::show_landlord(_front) : _front.merchant.show_merchant();
    }
    // The landlord was here before the buyer, or the buyer stood here when the player left the game.
    if (all_served && _front.merchant.is_expected()) _front.merchant.show_merchant();
}

// The lease

static std::string greeting(const WeeklyBusiness& weekly) {
    if (weekly.deadline() > 0)
        return format_text("上次已经宽限过了。第%d天结束前把租金全部结清，逾期我就收回铺子。",
                           weekly.deadline());
    if (weekly.overdue()) return "上星期那笔还没清呢。你先跟我说说，现在能拿出多少？";
    if (weekly.owned()) return "店已经是你的了。这里记的是公共维护费，你看一眼账目。";
    if (weekly.landlord_available()) return "忙着呢？我来把这星期的租钱收一下。你现在方便吗？";
    return "没到日子，不急。数目都记在这儿，你看看。";
}

static Column& open_page(ShopFront& front, const std::string& dialogue) {
    Column& page = front.open_popup(SHAPE, "陆掌柜 · 店铺租约");
    front.veil_shop();
    auto& row = page.add<Row>(10.f);
    const std::string today = std::to_string(front.game.state.day);
    CustomerPortrait::add_framed(row, "LandlordPortrait", "weekly_landlord", today).down = Fit::begin();

    auto& speech = front.label(row, "", 16, "LandlordSpeech");
    DialogueTheme::speech(speech);
    speech.fill_row();
    DialogueReveal::attach(speech).present(dialogue);
    return page;
}

static void list_bills(ShopFront& front, Column& page) {
    const WeeklyBusiness& weekly = front.game.cycle.weekly();
    for (const Value& bill : weekly.record["bills"].list()) {
        const Int due = bill["due"].whole();
        std::string text = format_text("第%d天账单：本金%d＋利息%d－已付%d\n", due, bill["amount"],
                                       bill["fee"], bill["paid"]);
        text +=
            bill["deferred"].flag() ? format_text("延期至第%d天", due + WeeklyBusiness::WEEK) : "尚未结清";
        if (bill["security"].whole() > 0) text += format_text(" · 含安保费%d", bill["security"]);
        front.label(ShopMenuStyle::card(page), text);
    }
    auto& sum =
        front.label(page, format_text("待缴 %d  ·  现有现金 %d", weekly.total(), front.game.state.cash), 18,
                    "LeaseTotal");
    sum.style->color = ShopMenuStyle::GOLD;
    if (weekly.total() == 0) front.label(page, "目前没有欠款。提前一天会有收购商来收货。");
}

static void commit(ShopFront& front, const std::string& action, const Value& args) {
    if (!perform(front, action, args)) return;
    front.toast("");  // what was said of the rent before
    WeeklyBusinessUi::show_landlord(front, front.game.cycle.weekly().record["last_line"]);
}

// What he wants to hear twice

std::string WeeklyBusinessUi::payment_terms(const Main& game, Int amount) {
    return format_text("本次支付 %d\n支付后现金 %d\n剩余待缴 %d", amount, game.state.cash - amount,
                       game.cycle.weekly().total() - amount);
}

static void confirm_payment(ShopFront& front, Int amount, Int revision) {
    Column& page = open_page(front, "好，我给你对一下。数目看清楚，咱们再结。");
    front.label(ShopMenuStyle::card(page), WeeklyBusinessUi::payment_terms(front.game, amount), 18);
    front.answer(
        "确认付款", "ConfirmPayment",
        [=, &front] { commit(front, "pay", Dict{{"amount", amount}, {"revision", revision}}); }, true);
    front.answer("返回账单", "BackToLease", [&front] { WeeklyBusinessUi::show_landlord(front); });
}

std::string WeeklyBusinessUi::deferral_terms(const Main& game) {
    const WeeklyBusiness& weekly = game.cycle.weekly();
    const Value& bill = weekly.record["bills"][0];
    const Int amount = WeeklyBusiness::bill_amount(bill), fee = WeeklyBusiness::deferral_fee(amount);
    return format_text("本期本金 %d\n一次利息 %d（10%%，不计复利）\n延期到第 %d 天\n届时连下期费用合计 %d",
                       amount, fee, bill["due"].whole() + WeeklyBusiness::WEEK,
                       amount + fee + weekly.next_amount());
}

std::string WeeklyBusinessUi::deferral_risk(const Main& game) {
    const WeeklyBusiness& weekly = game.cycle.weekly();
    if (weekly.owned()) return "";
    return format_text("仅允许延期一次。第%d天结束仍未结清全部租金，将终止租约，结束本局经营。",
                       weekly.record["bills"][0]["due"].whole() + WeeklyBusiness::WEEK);
}

static void confirm_deferral(ShopFront& front) {
    const WeeklyBusiness& weekly = front.game.cycle.weekly();
    if (!weekly.can_defer()) return WeeklyBusinessUi::show_landlord(front, "这笔已经记过了，不能再往后挪。");
    const Int revision = weekly.record["revision"].whole();
    Column& page = open_page(front, "手头紧啊……那就下星期一起给。不过得添点利息，数目我给你列清楚。");
    front.label(ShopMenuStyle::card(page), WeeklyBusinessUi::deferral_terms(front.game), 18);
    if (const std::string risk = WeeklyBusinessUi::deferral_risk(front.game); !risk.empty())
        front.label(page, risk).style->color = ShopMenuStyle::WARNING;
    front.answer(
        "同意延期一周", "ConfirmDeferral",
        [=, &front] { commit(front, "defer", Dict{{"revision", revision}}); }, true);
    front.answer("再想想", "BackToLease", [&front] { WeeklyBusinessUi::show_landlord(front); });
}

// His account

static bool sells_today(const DayCycle& day) {
    return day.phase == "open" || (day.phase == "morning" && day.state.minute < DayCycle::LAST_OPENING);
}

// The buyer comes the day before a bill, and again only for a debt that has grown old. A shop that stays
// closed is no place for him.
static bool buyer_can_come(const DayCycle& day) {
    return sells_today(day) && day.weekly().merchant_available();
}

static bool factories_await_orders(const GameState& state) {
    const auto is_order = [](const Value& parcel) { return parcel["kind"] == "order"; };
    return std::ranges::any_of(FactoryParcels::all(state).list(), is_order) ||
           std::ranges::any_of(RemoteFactory::data(state)["orders"].list(), RemoteFactory::can_cancel);
}

// What was ordered and hasn't come is paid back in full.
static std::string ways_behind_closed_doors(const DayCycle& day) {
    Lines ways;
    if (!day.phone_orders().pending().empty()) ways.push_back("打电话取消订单");
    if (factories_await_orders(day.state)) ways.push_back("取消工厂订的货");
    ways.push_back("回收闲置设施");
    return "今天不再开门，可以" + joined(ways, "，或") + "凑钱。";
}

static std::string way_to_money(const DayCycle& day) {
    const WeeklyBusiness& weekly = day.weekly();
    if (buyer_can_come(day)) return "可以整理物资后找收购商筹钱。";
    if (weekly.failure_due()) return ways_behind_closed_doors(day);
    if (!weekly.can_defer()) return "多卖点货给客人，凑齐再付。";
    return sells_today(day) ? "今天多卖点货给客人，还不够就宽限一次。" : "今天不再开门，可以宽限一次。";
}

static void offer_payment(ShopFront& front) {
    const Main& game = front.game;
    const WeeklyBusiness& weekly = game.cycle.weekly();
    const Int total = weekly.total(), cash = game.state.cash, revision = weekly.record["revision"].whole();
    const bool can_act = game.can_act();
    const std::string missing =
        cash < total ? format_text("还差 %d。%s", total - cash, way_to_money(game.cycle)) : "";
    if (!missing.empty()) front.label(front.popup.fixed_footer(), missing, 16, "LeaseShortfall");
    front
        .answer(
            format_text("支付全部 %d", total), "PayAll",
            [=, &front] { confirm_payment(front, total, revision); }, true)
        .set_enabled(can_act && missing.empty(), missing);
    if (weekly.overdue() && cash > 0 && cash < total)
        front
            .answer(
                format_text("先还旧欠 %d", cash), "PayPart",
                [=, &front] { confirm_payment(front, cash, revision); }, true)
            .set_enabled(can_act);
    if (weekly.can_defer())
        front.answer("宽限一次 · 查看期限", "DeferRent", [&front] { confirm_deferral(front); })
            .set_enabled(can_act);
}

void WeeklyBusinessUi::show_landlord(ShopFront& front, const std::string& dialogue) {
    const WeeklyBusiness& weekly = front.game.cycle.weekly();
    front.merchant.leave_counter();
    Column& page = open_page(front, dialogue.empty() ? greeting(weekly) : dialogue);
    if (weekly.deadline() > 0) front.label(page, weekly.warning()).style->color = ShopMenuStyle::WARNING;
    list_bills(front, page);
    front
        .label(page,
               format_text("%s %d · 延期利息10%%\n下期到期：第 %d 天",
                           weekly.owned() ? "每周维护费" : "下期租金", weekly.next_amount(),
                           weekly.record["next_due"]),
               15)
        .style->color = ShopMenuStyle::MUTED;
    const bool is_too_late = weekly.failure_due() && !buyer_can_come(front.game.cycle);
    if (weekly.deadline() > 0 && !is_too_late)
        front.label(page, "不重复加息。可继续经营、探索和卖货筹钱；须在期限内结清全部欠款。", 15);
    if (weekly.deadline() == 0 && weekly.overdue())
        front.label(page, "维护欠款不重复加息，可继续经营、探索和卖货还款。", 15);
    if (weekly.total() > 0) offer_payment(front);
    if (buyer_can_come(front.game.cycle))
        front.answer("找罗老板卖货", "CallMerchant", [&front] { front.merchant.show_merchant(); })
            .set_enabled(front.game.can_act());
    front.answer("购店与经营目标", "LeaseGoals", [&front] {
        WorldEventsUi::goals(front, WorldEventsUi::PURCHASE, {"账单", [&front] { show_landlord(front); }});
    });
    front.answer("先回店里", "LeaveLandlord", [&front] { front.close_popup(false); });
}
