#include "screens/business/weekly_business_ui.h"

#include "base/text.h"
#include "rules/business/business_actions.h"
#include "rules/business/weekly_business.h"
#include "rules/trade/trading.h"
#include "screens/day/main.h"
#include "screens/kit/customer_portrait.h"
#include "screens/kit/dialogue_reveal.h"
#include "screens/kit/dialogue_theme.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_help_sheet.h"

static constexpr Color WARNING = 0xe89a78;

// Visits

void WeeklyBusinessUi::maybe_visit() {
    Main& game = _front.game;
    const WeeklyBusiness& weekly = game.cycle.weekly();
    const Int day = game.state.day;
    const bool was_here = weekly.record["seen_day"] == day && weekly.record["seen_kind"] == "landlord";
    const bool quiet = game.cycle.phase == "open" && _front.can_act() && !_front.popup.visible() &&
                       !_front.help_sheet.visible() && game.trading.basket.empty();
    if (!quiet || was_here || _came_on == day || !weekly.landlord_available()) return;
    _came_on = day;
    const Dict visit{{"kind", "landlord"}, {"revision", weekly.record["revision"]}};
    if (_perform("seen", visit)) show_landlord();
}

// The lease

std::string WeeklyBusinessUi::_greeting() const {
    const WeeklyBusiness& weekly = _front.game.cycle.weekly();
    if (weekly.deadline() > 0)
        return format_text("上次已经宽限过了。第%d天结束前把租金全部结清，逾期我就收回铺子。",
                           weekly.deadline());
    if (weekly.overdue()) return "上星期那笔还没清呢。你先跟我说说，现在能拿出多少？";
    if (weekly.owned()) return "店已经是你的了。这里记的是公共维护费，你看一眼账目。";
    if (weekly.landlord_available()) return "忙着呢？我来把这星期的租钱收一下。你现在方便吗？";
    return "没到日子，不急。数目都记在这儿，你看看。";
}

Column& WeeklyBusinessUi::_open_page(const std::string& dialogue) {
    Column& page = _front.open_popup(PopupMode::weekly, "陆掌柜 · 店铺租约");
    _front.veil_shop();
    auto& row = page.add<Row>(10.f);
    const std::string today = std::to_string(_front.game.state.day);
    CustomerPortrait::add_framed(row, "LandlordPortrait", "weekly_landlord", today).down = Fit::begin();

    auto& speech = _front.label(row, "", 16, "LandlordSpeech");
    DialogueTheme::speech(speech);
    speech.fill_row();
    DialogueReveal::attach(speech).present(dialogue);
    return page;
}

void WeeklyBusinessUi::show_landlord(const std::string& dialogue) {
    const WeeklyBusiness& weekly = _front.game.cycle.weekly();
    Column& page = _open_page(dialogue.empty() ? _greeting() : dialogue);
    if (weekly.deadline() > 0) _front.label(page, weekly.warning()).style->color = WARNING;
    _list_bills(page);
    _front
        .label(page,
               format_text("%s %d · 延期利息10%%\n下期到期：第 %d 天",
                           weekly.owned() ? "每周维护费" : "下期租金", weekly.next_amount(),
                           weekly.record["next_due"]),
               15)
        .style->color = ShopMenuStyle::MUTED;
    if (weekly.deadline() > 0)
        _front.label(page, "不重复加息。可继续经营、探索和卖货筹钱；须在期限内结清全部欠款。", 15);
    else if (weekly.overdue())
        _front.label(page, "维护欠款不重复加息，可继续经营、探索和卖货还款。", 15);
    if (weekly.total() > 0) _offer_payment();
    _answer("先回店里", "LeaveLandlord", [this] { _front.close_popup(false); });
}

void WeeklyBusinessUi::_list_bills(Column& page) {
    const WeeklyBusiness& weekly = _front.game.cycle.weekly();
    for (const Value& bill : weekly.record["bills"].list()) {
        const Int due = bill["due"].whole();
        std::string text = format_text("第%d天账单：本金%d＋利息%d－已付%d\n", due, bill["amount"],
                                       bill["fee"], bill["paid"]);
        text +=
            bill["deferred"].flag() ? format_text("延期至第%d天", due + WeeklyBusiness::WEEK) : "尚未结清";
        if (bill["security"].whole() > 0) text += format_text(" · 含安保费%d", bill["security"]);
        _front.label(ShopMenuStyle::card(page), text);
    }
    auto& sum =
        _front.label(page, format_text("待缴 %d  ·  现有现金 %d", weekly.total(), _front.game.state.cash), 18,
                     "LeaseTotal");
    sum.style->color = ShopMenuStyle::GOLD;
    if (weekly.total() == 0) _front.label(page, "目前没有欠款。");
}

TouchActionButton& WeeklyBusinessUi::_answer(const std::string& caption, const std::string& name,
                                             std::function<void()> action, bool primary) {
    auto& button = _front.button(_front.popup.fixed_footer(), caption, name, std::move(action));
    ShopMenuStyle::action(button, primary);
    return button;
}

void WeeklyBusinessUi::_offer_payment() {
    const Main& game = _front.game;
    const WeeklyBusiness& weekly = game.cycle.weekly();
    const Int total = weekly.total(), cash = game.state.cash, revision = weekly.record["revision"].whole();
    const bool can_act = game.can_act();
    const std::string missing = cash < total ? format_text("还差 %d。", total - cash) : "";
    if (!missing.empty()) _front.label(_front.popup.fixed_footer(), missing, 16, "LeaseShortfall");
    _answer(
        format_text("支付全部 %d", total), "PayAll", [=, this] { _confirm_payment(total, revision); }, true)
        .set_enabled(can_act && missing.empty(), missing);
    if (weekly.overdue() && cash > 0 && cash < total)
        _answer(
            format_text("先还旧欠 %d", cash), "PayPart", [=, this] { _confirm_payment(cash, revision); },
            true)
            .set_enabled(can_act);
    if (weekly.can_defer())
        _answer("宽限一次 · 查看期限", "DeferRent", [this] { _confirm_deferral(); }).set_enabled(can_act);
}

// What he wants to hear twice

void WeeklyBusinessUi::_confirm_payment(Int amount, Int revision) {
    const Int owed = _front.game.cycle.weekly().total();
    Column& page = _open_page("好，我给你对一下。数目看清楚，咱们再结。");
    _front.label(ShopMenuStyle::card(page),
                 format_text("本次支付 %d\n支付后现金 %d\n剩余待缴 %d", amount,
                             _front.game.state.cash - amount, owed - amount),
                 18);
    _answer(
        "确认付款", "ConfirmPayment",
        [=, this] { _commit("pay", Dict{{"amount", amount}, {"revision", revision}}); }, true);
    _answer("返回账单", "BackToLease", [this] { show_landlord(); });
}

void WeeklyBusinessUi::_confirm_deferral() {
    const WeeklyBusiness& weekly = _front.game.cycle.weekly();
    if (!weekly.can_defer()) return show_landlord("这笔已经记过了，不能再往后挪。");
    const Value& bill = weekly.record["bills"][0];
    const Int amount = WeeklyBusiness::bill_amount(bill), fee = WeeklyBusiness::deferral_fee(amount),
              until = bill["due"].whole() + WeeklyBusiness::WEEK,
              revision = weekly.record["revision"].whole();
    Column& page = _open_page("手头紧啊……那就下星期一起给。不过得添点利息，数目我给你列清楚。");
    _front.label(
        ShopMenuStyle::card(page),
        format_text("本期本金 %d\n一次利息 %d（10%%，不计复利）\n延期到第 %d 天\n届时连下期费用合计 %d",
                    amount, fee, until, amount + fee + weekly.next_amount()),
        18);
    if (!weekly.owned())
        _front
            .label(page, format_text("仅允许延期一次。第%d天结束仍未结清全部租金，将终止租约，结束本局经营。",
                                     until))
            .style->color = WARNING;
    _answer(
        "同意延期一周", "ConfirmDeferral", [=, this] { _commit("defer", Dict{{"revision", revision}}); },
        true);
    _answer("再想想", "BackToLease", [this] { show_landlord(); });
}

bool WeeklyBusinessUi::_perform(const std::string& action, const Value& args) {
    Main& game = _front.game;
    return _front.perform(
        [&] { return BusinessActions::weekly_action(game.cycle, game.save_store, action, args); });
}

void WeeklyBusinessUi::_commit(const std::string& action, const Value& args) {
    if (!_perform(action, args)) return;
    _front.toast("");  // what was said of the rent before
    show_landlord(_front.game.cycle.weekly().record["last_line"]);
}
