#include "screens/shop/shop_scenes.h"

#include "base/text.h"
#include "rules/business/bulk_orders.h"
#include "rules/business/weekly_business.h"
#include "rules/fishing/fishing_aquarium.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/relationships.h"
#include "rules/trade/trading.h"
#include "screens/business/counter_parcels.h"
#include "screens/business/weekly_business_ui.h"
#include "screens/business/weekly_merchant.h"
#include "screens/day/main.h"
#include "screens/guide/new_player_guide.h"
#include "screens/shop/counter_bell.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_room.h"
#include "screens/shop/shop_stage.h"
#include "screens/shop/shutter_action.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_service_ui.h"
#include "screens/trade/customer_speech.h"

static constexpr double READING_SECONDS = 1;  // a bell is easily struck twice
static constexpr double ANSWER_SECONDS = 10;  // then he has turned to something else, and is asked anew

ShopScenes::ShopScenes(ShopFront& front) : Node("ShopScenes"), _front(front) {}

// The lever

void ShopScenes::hold_lever() {
    const std::string& phase = _front.game.cycle.phase;
    if (_front.scene_busy() || (phase != "morning" && phase != "open")) return;
    _front.room.lever->tooltip.clear();  // who holds it knows
    ShopStage& stage = _front.room.stage;
    _holding.stop();  // the mouse may hold it, too
    _holding = run([this, &stage]() -> Routine {
        for (double held = 0; held < hold_seconds; held += co_await next_frame())
            stage.hold_progress = static_cast<float>(held / hold_seconds);
        stage.hold_progress = -1;
        toggle_shop();
    });
}

void ShopScenes::drop_lever() {
    _holding.stop();
    _front.room.stage.hold_progress = -1;
    _explain_lever();
}

// On a phone nothing else says that a tap or a pull is too little.
void ShopScenes::let_lever_go() {
    if (_holding.active()) _front.toast("长按拉杆");
    drop_lever();
}

void ShopScenes::_explain_lever() {
    _front.room.lever->tooltip = _front.game.cycle.phase == "evening" ? "今天已经开过店了。" : "长按拉杆";
}

std::string ShopScenes::_refusal_to_toggle() const {
    const Main& game = _front.game;
    if (game.save_blocked()) return "存档出了点问题，打开电话看看提示吧。";
    if (game.busy()) return Main::BUSY;
    if (!game.trading.basket.empty()) return Trading::UNSETTLED;
    if (game.cycle.phase == "morning" && game.state.minute >= DayCycle::LAST_OPENING)
        return DayCycle::TOO_LATE;
    return "";
}

void ShopScenes::toggle_shop() {
    if (_front.scene_busy()) return;
    if (_front.merchant.counter_active())
        return void(run(_see_merchant_off("哎哎，货还没收完呢！行，你忙，我先挪开。")));
    if (std::string refusal = _refusal_to_toggle(); !refusal.empty()) return _front.toast(refusal);
    const std::string& phase = _front.game.cycle.phase;
    if (phase == "morning" && !_front.parcels.in_the_way() &&
        !_warns(FishingAquarium::missed_by_opening(_front.game.cycle), "\n再拉一次就开店。"))
        run(_open());
    // A closed shop doesn't open again today.
    if (phase == "open" && !_warns(_missed_by_closing(), "再拉一次就打烊。")) run(_close());
}

static std::string missed_by(const std::string& booked) {
    return booked.empty() ? "" : booked + "还等着约好的货。\n";
}

// The weekly buyer comes after the last customer, and again when he is called: whoever closes before that
// can't sell to him for the rent.
std::string ShopScenes::_missed_by_closing() const {
    const Int waiting = _front.counter.waiting(), rent = _front.game.cycle.weekly().missing_tonight();
    const std::string buyer = _front.merchant.is_expected() ? "罗老板今天还要来收货。\n"
                              : rent > 0                    ? "打电话点「关系」「租约」，还能找罗老板。\n"
                                                            : "";
    return (waiting > 0 ? format_text("还有%d位客人待接待。\n", waiting) : "") +
           missed_by(BulkOrders::waiting(_front.game.trading)) +
           (rent > 0 ? format_text("今晚须结清的租金还差%d。\n", rent) : "") + buyer;
}

// Whoever would leave with nothing is spoken of first, and then the player may go on.
bool ShopScenes::_warns(const std::string& missed, const char* how_to_go_on) {
    const std::string warning = missed + how_to_go_on;
    const bool has_answered = std::exchange(_warning, warning) == warning && _asked.active();
    if (missed.empty() || has_answered) return false;
    _asked = later(ANSWER_SECONDS, [] {});
    _front.toast(warning);
    return true;
}

// Scenes. Each holds the screen until it is over, however it ends; then everything is drawn anew.

Holds::Hold ShopScenes::_begin() {
    auto playing = _front.playing.hold();
    if (_front.popup.visible()) _front.close_popup();  // it may show who is about to go
    _front.game.refresh();
    return playing;
}

Routine ShopScenes::_open() {
    const auto playing = _begin();
    _warning.clear();
    co_await _pull(1);
    co_await _move_shutter(1);
    const std::string refusal = _front.game.cycle.open_shop();
    if (refusal.empty())
        co_await _arrive();
    else
        co_await _move_shutter(0);
    co_await _pull(0);
    if (!refusal.empty()) _front.toast(refusal);
}

Routine ShopScenes::_close() {
    const auto playing = _begin();
    co_await _pull(1);
    if (_front.room.stage.actor_visible) co_await _front.speech.react(_shutter_reaction());
    co_await _leave();
    co_await _move_shutter(0);
    const std::string refusal = _front.game.cycle.close_shop();
    if (!refusal.empty()) {
        co_await _move_shutter(1);
        co_await _arrive();
    }
    co_await _pull(0);
    const Trading& trading = _front.game.trading;
    const std::string news =
        refusal.empty() ? CustomerVisits::next_visit(trading, trading.customer()) : refusal;
    if (!news.empty()) _front.toast(news);
}

Routine ShopScenes::_change_customers() {
    const auto playing = _begin();
    Trading& trading = _front.game.trading;
    const Value leaving = trading.customer();
    if (!leaving.empty() && !leaving["social"]["departed"].flag())
        co_await _front.speech.react(DialogueCopy::fresh_line(trading, "S069"));
    co_await _leave();
    trading.next_customer();
    _front.guide.record("bell");
    co_await _arrive();
    const std::string visit = CustomerVisits::next_visit(trading, leaving);
    const bool is_more_to_come = !trading.customer().empty() || _front.merchant.is_expected();
    _front.toast(!visit.empty() || is_more_to_come ? visit : "今天的客人都招呼完了，辛苦啦。");
}

Running ShopScenes::_pull(float handle) {
    ShopStage& stage = _front.room.stage;
    return stage.animate(stage.handle_amount, handle, handle > 0 ? 0.28 : 0.18);
}

Running ShopScenes::_move_shutter(float opening) {
    ShopStage& stage = _front.room.stage;
    return stage.animate(stage.opening, opening, 0.8);
}

Routine ShopScenes::_arrive() {
    const Visitor visitor = _visitor();
    if (visitor.contact.empty()) co_return;
    ShopStage& stage = _front.room.stage;
    stage.set_contact(visitor.contact, visitor.identity);
    stage.actor_visible = true;
    co_await stage.walk(ShopStage::OUTSIDE, ShopStage::AT_COUNTER, 1.45);
}

Routine ShopScenes::_leave() {
    ShopStage& stage = _front.room.stage;
    if (!stage.actor_visible) co_return;
    co_await stage.walk(stage.actor_x, ShopStage::GONE, 1.15);
    stage.actor_visible = false;
}

ShopScenes::Visitor ShopScenes::_visitor() const {
    const Trading& trading = _front.game.trading;
    if (_front.merchant.counter_active())
        return {WeeklyMerchant::CONTACT, format_text("%d", _front.game.state.day)};
    if (trading.customer().empty()) return {};
    return {trading.contact_id(), trading.customer_id()};
}

// The weekly buyer, who is no customer: the shop stays open, and nobody comes after him.
void ShopScenes::receive_merchant() {
    run([this]() -> Routine {
        const auto playing = _begin();
        co_await _arrive();
    });
}

Routine ShopScenes::_see_merchant_off(std::string last_words) {
    const auto playing = _begin();
    const bool is_by_lever = !last_words.empty();
    if (is_by_lever) co_await _front.speech.react(std::move(last_words));
    _front.merchant.leave_counter();
    co_await _leave();
    if (is_by_lever) _front.toast("罗老板走了。\n再拉一次就打烊。");
}

void ShopScenes::refresh() {
    _explain_lever();
    if (_front.scene_busy()) return;
    const Main& game = _front.game;
    const bool open = game.cycle.phase == "open" && !game.cycle.weekly().ended();
    ShopStage& stage = _front.room.stage;
    const Visitor visitor = _visitor();
    stage.set_contact(visitor.contact, visitor.identity);
    stage.opening = open;
    stage.actor_visible = open && !visitor.contact.empty();
    stage.actor_x = ShopStage::AT_COUNTER;
    _front.room.bell->tooltip = _front.merchant.counter_active() ? "送走收购商，继续接待" : "下一位顾客";
}

// What a customer says when the shutter comes down on him.
std::string ShopScenes::_shutter_reaction() const {
    static constexpr const char* IN_A_HURRY[] = {"哎哎哎，我还在这儿呢！等我出去再拉呀。",
                                                 "这么快就打烊啦？行，我这就走，别夹着我。",
                                                 "等等，我先出去！这门可别碰着我的头。"};
    const Trading& trading = _front.game.trading;
    const Value& request = trading.customer()["request"];
    if (trading.relationships.score(trading.contact_id()) >= Relationships::HIGH_AFFINITY)
        return "哎，等我出去再拉呀！今天辛苦了，早点歇着。";
    if (request["type"] == "repair" && !request["done"].flag())
        return "哎，我还在这儿呢！修枪的事回头说，先让我出去。";
    return IN_A_HURRY[modulo(sum(_front.game.state.day, trading.customer_index), 3)];
}

// The bell

void ShopScenes::ring_counter_bell() {
    _front.room.bell_visual.ring();
    if (!_front.merchant.counter_active()) return _next_customer();
    if (!_front.scene_busy()) run(_see_merchant_off(""));
}

std::string ShopScenes::_refusal_of_next() const {
    const Main& game = _front.game;
    if (game.cycle.phase != "open") return "没开张可没有客人，拉一下右边的把手吧。";
    if (!game.trading.basket.empty()) return "这笔交易还没结束，成交或取消后再招呼下一位吧。";
    return game.can_act() ? "" : Main::BUSY;
}

void ShopScenes::_next_customer() {
    if (_front.scene_busy()) return;
    if (_front.game.trading.customer()["request"]["item_uid"].whole() > 0)
        return CustomerServiceUi::complaint(_front, "哎，我的装备还没拿回来呢，别急着叫下一位呀。");
    if (std::string refusal = _refusal_of_next(); !refusal.empty()) return _front.toast(refusal);
    if (_reading.active()) return;
    if (_warns(missed_by(BulkOrders::waiting_at_counter(_front.game.trading)), "再按一次铃，就请下一位。"))
        _reading = later(READING_SECONDS, [] {});
    else
        run(_change_customers());
}

void ShopScenes::finish_departure(const std::string& customer) {
    const Trading& trading = _front.game.trading;
    if (trading.customer_id() == customer && trading.customer()["social"]["departed"].flag())
        _next_customer();
}

// Rest

void ShopScenes::sleep_now() {
    if (rest_blocked()) return;
    if (_front.game.cycle.weekly().wants_answer()) {
        WeeklyBusinessUi::show_landlord(_front);
    } else {
        _front.rest_wanted();
    }
}

void ShopScenes::protect_rest_after_close() {
    _front.room.sleep_button->cancel_touch_activation();
    _rest_protection.stop();
    _rest_protection = later(0.45, [] {});
}
