// "我的小卖部": what the shop has come to, and what it takes to go on.
#include "base/text.h"
#include "rules/business/business_goal.h"
#include "rules/business/weekly_business.h"
#include "rules/items/game_state.h"
#include "rules/trade/trading.h"
#include "screens/business/phone_menu.h"
#include "screens/business/small_orders_ui.h"
#include "screens/business/world_events_ui.h"
#include "screens/day/main.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/turning_row.h"
#include "screens/shop/shop_front.h"

using namespace ShopMenuStyle;
using PhoneMenu::WayBack;

static constexpr Color REACHED = 0xa9c98b;
static constexpr Int STAGES = 4;
static constexpr float CONTENT_HEIGHT = 272;  // of the longest, so that nothing moves when they are turned

namespace {

// What can be signed at a stage. Without an `action` there is nothing to sign; a day above zero
// under `day` means that it has been done.
struct Plan {
    const char* action = nullptr;
    KeyView day = "";  // under which it is noted
    const char *button = "", *title = "";
};
// The place in this list is the number of the stage, and `DESCRIPTIONS` in `goals` follows the
// same order. A stage moved in one must be moved in the other.
constexpr Plan PLANS[STAGES] = {{},
                                {"license", "license_day", "取得供货资格", "取得营地供货资格"},
                                {"buy_shop", "owned_day", "签购店合同", "向陆掌柜买下店铺"},
                                {"expand", "expanded_day", "扩建后院", "扩建后院，增加8行空间"}};

// One stage of the way, as it stands today.
class Stage {
public:
    // The card is added to the page at once. Lines go into the card and notes to the page itself,
    // so the notes stand below it whatever the order of the calls.
    Stage(ShopFront& front, Column& page)
        : _front(front), _cycle(front.game.cycle), _page(page), _card(card(page)) {}

    void stand_firm();
    void win_license();
    void buy_shop();
    void open_backyard();

private:
    // The steps are noted by the day on which they were taken, so zero stands for "not yet".
    bool _has(const KeyView& step) const { return BusinessGoal::data(_cycle.state)[step].whole() > 0; }
    Int _reputation() const { return _cycle.trading.relationships.reputation; }
    Int _production() const { return BusinessGoal::production(_cycle.state); }

    void _heading(const char* text) { _front.label(_card, text, 20).style->color = GOLD; }
    void _line(const std::string& text, bool reached) {
        if (auto& label = _front.label(_card, text, 17); reached) label.style->color = REACHED;
    }
    // Turns green as soon as the need is met: 1 / 2 stays plain, 2 / 2 is coloured.
    void _count(const char* what, Int have, Int needed) {
        _line(format_text("%s  %d / %d", what, have, needed), have >= needed);
    }
    void _note(const char* text) { _front.label(_page, text, 15).style->color = MUTED; }

    ShopFront& _front;
    const DayCycle& _cycle;
    Column &_page, &_card;
};

void Stage::stand_firm() {
    _heading("站稳脚跟");
    _front.label(_card, "把这家小店经营起来。");
    // Capped at what is needed, so five paid bills still read "2 / 2".
    _count("结清账单", std::min<Int>(2, _cycle.weekly().record["paid_bills"].whole()), 2);
    _count("生产设备", std::min<Int>(1, _production()), 1);
    if (!_has("owned_day"))  // he pays no rent any more
        _note("本期按账单缴费，七天一期。\n第7、14天500；第21、28天650；\n第35、42天850；之后1100。");
    _note("先完成无线电联络，可以接到更多营地采购。");
}

// The counts are today's even after the licence is won. If reputation has fallen since, its line
// is plain again while the heading still says that the licence is held.
void Stage::win_license() {
    _heading(_has("license_day") ? "营地供货资格 · 已取得" : "营地供货资格");
    _count("经营天数", std::min(BusinessGoal::LICENSE_DAY, _cycle.state.day), BusinessGoal::LICENSE_DAY);
    _count("店铺信誉", _reputation(), BusinessGoal::LICENSE_REPUTATION);
    _count("完成采购约定", _cycle.state.inventories["shop"]["small_orders"]["completed"].whole(),
           BusinessGoal::LICENSE_BOOKINGS);
    _count("生产设备", std::min<Int>(1, _production()), 1);
    _note("取得资格后，营地采购更常见，同时可保留3笔采购约定。");
}

void Stage::buy_shop() {
    const bool licensed = _has("license_day");
    _heading(_has("owned_day") ? "小卖部已经属于你" : "买下小卖部");
    _line(format_text("供货资格  %s", licensed ? "已取得" : "未取得"), licensed);
    _count("经营天数", std::min(BusinessGoal::OWNER_DAY, _cycle.state.day), BusinessGoal::OWNER_DAY);
    _count("店铺信誉", _reputation(), BusinessGoal::OWNER_REPUTATION);
    // The cash isn't capped, and it is what he has now: after the purchase this line can fall
    // short although the shop is his.
    _count("购店款", _cycle.state.cash, BusinessGoal::BUY_PRICE);
    _note("结清欠款后签合同。买下后免房租，\n每七天支付200维护费。");
}

void Stage::open_backyard() {
    const bool owned = _has("owned_day"), expanded = _has("expanded_day");
    _heading(expanded ? "后院已扩建" : "扩建后院");
    _line(format_text("店铺产权  %s", owned ? "自己的店" : "尚未买下"), owned);
    // Here two are needed and the number isn't capped, so three read "3 / 2".
    _count("生产设备种类", _production(), 2);
    _count("扩建款", _cycle.state.cash, BusinessGoal::EXPAND_PRICE);
    _note("店铺增加8行空间，已有物资保留位置。\n留出地方扩建生产和仓储。");
    if (expanded) _note("经营目标已完成，可自行安排营地采购和生产。");
}

}  // namespace

// What the camp books comes by way of the radio.
static void lead_to_radio(ShopFront& front, Control& parent, const char* caption, const WayBack& back) {
    // `back` is copied into the button. As its `go` is set, the radio page returns here and not to
    // the notebook's bookings.
    add_action(parent, caption, "GoalRadio", [&front, back] { SmallOrdersUi::radio(front, back); });
}

// The first two tabs lead to the same function: one opens the stage that the shop has come to, the
// other always the backyard. The vehicles get a tab once there is one to show.
void WorldEventsUi::navigation(ShopFront& front, Tab current) {
    auto& row = front.popup.fixed_header().add<Row>(10.f);
    add_action(row, "经营目标", "ShopGoals", [&front] { goals(front); }, current == Tab::goals);
    add_action(
        row, "店铺扩建", "ShopExpansion", [&front] { goals(front, BACKYARD); }, current == Tab::expansion);
    if (!vehicles_shown(front.game.state).empty())
        add_action(row, "载具", "ShopVehicles", [&front] { vehicles(front); }, current == Tab::vehicles);
}

static void confirm(ShopFront& front, Int stage, const WayBack& back) {
    // Comes from `offer_plan`, which is called just for stages with an `action`; the preview needs
    // one.
    const Plan& plan = PLANS[stage];
    // One quote serves for the page and for `commit`, so that he pays what he has read. Its cash
    // is that before paying: 1500 with a price of 1200 leaves 300.
    const Dict quote = BusinessGoal::preview(front.game.cycle, plan.action);
    Column& page = PhoneMenu::page(front, "确认经营计划", back);
    front.label(page, plan.title, 20).style->color = GOLD;
    front.label(
        card(page),
        format_text("支付%d · 完成后现金%d", quote["price"], quote["cash"].whole() - quote["price"].whole()),
        18);
    if (const std::string& error = quote["error"]; !error.empty())
        front.label(page, error).style->color = WARNING;
    front
        .answer(
            "确认", "ConfirmGoal",
            [&front, quote, back] { PhoneMenu::commit(front, "goal", quote, back.go); }, true)
        .set_enabled(front.can_act());
    // The same way is taken after a successful commit: both lead to the stage from which he came.
    front.answer("返回", "BackToGoals", back.go);
}

static void offer_plan(ShopFront& front, Column& page, Int stage, const WayBack& back) {
    const Plan& plan = PLANS[stage];
    const std::string error = BusinessGoal::preview(front.game.cycle, plan.action)["error"];
    // A step already taken can come back from the preview with an error too. Its text is then good
    // news and gets the colour of what is reached, not that of a warning.
    const bool is_done = BusinessGoal::data(front.game.state)[plan.day].whole() > 0;
    if (!error.empty()) front.label(page, error).style->color = is_done ? REACHED : WARNING;
    front.answer(
             plan.button, "TakeGoal", [&front, stage, back] { confirm(front, stage, back); }, true)
        .set_enabled(error.empty() && front.can_act(), error);
}

// `stage` is `CURRENT` or 0 to 3; it is used as an index without a check.
void WorldEventsUi::goals(ShopFront& front, Int stage, const WayBack& from) {
    constexpr void (Stage::* DESCRIPTIONS[STAGES])() = {&Stage::stand_firm, &Stage::win_license,
                                                        &Stage::buy_shop, &Stage::open_backyard};
    // Settled before `here` is made, so that the way back holds a fixed number. After a purchase
    // he sees the stage he has just completed, even if the current one has moved on.
    if (stage == CURRENT) stage = BusinessGoal::current_stage(front.game.cycle);
    const WayBack here{"我的小卖部", [&front, stage, from] { goals(front, stage, from); }};
    Column& page = PhoneMenu::page(front, "我的小卖部", from);
    page.set_least_size({0, CONTENT_HEIGHT});
    navigation(front, stage == BACKYARD ? Tab::expansion : Tab::goals);
    Stage description(front, page);
    (description.*DESCRIPTIONS[stage])();
    if (PLANS[stage].action) offer_plan(front, page, stage, here);
    if (stage == 0) lead_to_radio(front, front.popup.fixed_footer(), "无线电与商队", here);
    // Hands `from` on, so that turning the pages doesn't lose the way out.
    const auto show_other = [&front, from](Int other) { goals(front, other, from); };
    PhoneMenu::add_turning(
        front, {{"‹", "PageBefore"}, {"›", "PageAfter"}, stage, STAGES, show_other, "目标 %d / %d"});
    auto& ways = front.popup.fixed_footer().add<Row>(10.f);
    add_action(ways, "店铺租约", "ShopLease", [&front] { PhoneMenu::lease(front); });
    // The first stage has its own button to the radio above; the last gets one when the expansion
    // is done and camp orders are what remains.
    if (stage == BACKYARD && BusinessGoal::data(front.game.state)["expanded_day"].whole() > 0)
        lead_to_radio(front, ways, "查看营地采购约定", here);
}
