#include "screens/trade/relationship_orders_ui.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "engine/progress_bar.h"
#include "rules/business/small_orders.h"
#include "rules/expedition/survival.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/relationships.h"
#include "rules/trade/trading.h"
#include "screens/art/approved_art.h"
#include "screens/art/shop_art.h"
#include "screens/business/phone_menu.h"
#include "screens/business/small_orders_ui.h"
#include "screens/day/main.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/transaction_feedback.h"

using namespace ShopMenuStyle;

static constexpr Size WANTED{58, 68}, FACE{34, 42};

// The frame of all three pages

void RelationshipOrdersUi::open(Page which, std::function<void()> back) {
    _back = std::move(back);
    _show(which);
}

void RelationshipOrdersUi::_show(Page which, const std::string& message) {
    _page = which;
    const Main& game = _front.game;
    Column& page = _front.open_popup({.width = 440,
                                      .least_height = 300,
                                      .greatest_height = 700,
                                      .top = 80,
                                      .talk = PopupShape::Talk::hushed},
                                     "熟客与订单");
    _front.popup.back = _back;
    _add_tabs();
    _front
        .label(page, format_text("店铺信誉 %d / 1000", game.trading.relationships.reputation), 20,
               "RelationshipReputation")
        .style->color = GOLD;
    if (game.cycle.survival().injured)
        _front.label(page, "当前受伤：攻击与装填耗时＋15%，可使用绷带包扎。").style->color = GOLD;
    if (_explains) _explain(page);
    if (which == Page::contacts) _show_contacts(page);
    if (which == Page::reputation) _show_reputation(page);
    if (which == Page::orders) _show_order(page);
    if (!message.empty()) _front.label(page, message, 17, "RelationshipNotice").style->color = GOLD;
    _add_ways_out(message);
}

void RelationshipOrdersUi::_add_tabs() {
    static constexpr struct {
        Page page;
        const char *caption, *name;
    } TABS[] = {{Page::contacts, "熟客", "RelationshipTab_contacts"},
                {Page::orders, "订单", "RelationshipTab_orders"},
                {Page::reputation, "声望", "RelationshipTab_reputation"}};
    auto& row = _front.popup.fixed_header().add<Row>(10.f, "RelationshipTabs");
    for (const auto& tab : TABS) {
        auto& button = _front.button(row, tab.caption, tab.name, [this, page = tab.page] { _show(page); });
        action(button, tab.page == _page);
        button.across = Fit::expand();
    }
}

void RelationshipOrdersUi::_add_ways_out(const std::string& message) {
    auto& row = _front.popup.fixed_footer().add<Row>(10.f);
    auto add_way = [&](const char* caption, const char* name, std::function<void()> go) {
        auto& button = _front.button(row, caption, name, std::move(go));
        action(button);
        button.across = Fit::expand();
    };
    add_way("‹ 返回", "RelationshipBack", [this] { _back ? _back() : _front.close_popup(); });
    add_way(_explains ? "收起说明" : "关系说明", "RelationshipRules", [this, message] {
        _explains = !_explains;
        _show(_page, message);
    });
    if (_page != Page::orders) add_way("租约", "RelationshipLease", [this] { PhoneMenu::lease(_front); });
}

void RelationshipOrdersUi::_explain(Column& page) {
    Column& rules = card(page);
    _front.label(rules, "来往与供货", 19, "RelationshipRulesCard").style->color = GOLD;
    for (const char* rule :
         {"每位熟客每天首次供货：关系＋2、信誉＋1。",
          "关系达到4、店铺信誉达到52后，次日起该熟客多带1份基础货。",
          "熟客订单从第6天开放，需要信誉55，阿禾、老周、林岚或行商陈叔中至少一位关系达到4。留用物品不会交出；"
          "过期订单不扣信誉。",
          "关系达到20后，可与来访熟客商量固定采购。"})
        _front.label(rules, rule);
}

// Contacts

void RelationshipOrdersUi::_show_contacts(Column& page) {
    static constexpr const char* FROM_THE_START[] = {"ahe", "laozhou", "linlan", "merchant"};
    const Relationships& town = _front.game.trading.relationships;
    std::vector<std::string> known;
    for (const Contact& contact : Relationships::all_contacts()) {
        const bool is_old = std::ranges::find(FROM_THE_START, contact.id) != std::end(FROM_THE_START);
        if (is_old || town.score(contact.id) > 0 || town.visits.has(contact.id)) known.push_back(contact.id);
    }
    std::ranges::sort(known, {}, [&](const std::string& id) { return std::pair(-town.score(id), id); });
    _front.label(page, format_text("已结识 %d 位 · 按关系排序", std::ssize(known))).style->color = MUTED;
    const Int bookings = SmallOrders::data(_front.game.state)["active"].size();
    _front.answer(format_text("采购预约 · %d", bookings), "BookSmallOrders",
                  [this] { SmallOrdersUi::orders(_front, {"熟客", [this] { _show(Page::contacts); }}); });
    for (const std::string& contact : known) _show_contact(page, contact);
}

void RelationshipOrdersUi::_show_contact(Column& page, const std::string& contact) {
    const Relationships& town = _front.game.trading.relationships;
    auto& row = card(page, 9).add<Row>(10.f, "RelationshipContact_" + contact);
    ThingTile::cell(row, ApprovedArt::texture("portraits/" + contact), FACE);
    auto& facts = row.add<Column>(6.f);
    facts.fill_row();

    auto& heading = facts.add<Row>(8.f);
    auto& name = _front.label(heading, Relationships::get_contact(contact).name, 19);
    name.wrap(1);
    name.across = Fit::expand();
    heading.add<Label>(format_text("%d / 100", town.score(contact)), Font{18}).style->color = GOLD;

    auto& bar = facts.add<ProgressBar>(Relationships::MOST_SCORE);
    bar.set_value(static_cast<double>(town.score(contact)));
    bar.style->thickness = 4;
    bar.style->track = Box::flat(0x17271f);
    bar.style->filled = Box::flat(0xc8ad70);
    if (town.supply_bonus(contact)) _front.label(facts, "额外供货已解锁", 15).style->color = MUTED;
}

// Reputation

void RelationshipOrdersUi::_show_reputation(Column& page) {
    const Relationships& town = _front.game.trading.relationships;
    _front.label(page, "信誉影响顾客预算；范围 −1000～1000。").style->color = MUTED;
    for (const Relationships::Faction& faction : Relationships::FACTIONS) {
        const Int standing = town.standing(faction.id);
        auto& row = card(page).add<Row>(8.f);
        _front.label(row, std::string(faction.name), 19).across = Fit::expand();
        row.add<Label>(format_text("%s · %d", Relationships::rank_name(standing), standing), Font{17})
            .style->color = GOLD;
    }
    _front.label(page, "完成所属阵营订单＋5声望；友好后供货报价优惠3%。").style->color = MUTED;
}

// Orders

void RelationshipOrdersUi::_show_order(Column& page) {
    const Value order = _front.game.trading.relationships.order;
    Column& wanted = card(page, 13);
    wanted.name = "RelationshipOrderCard";
    if (order.empty()) {
        _front.label(wanted, "暂时没有熟客订单", 22).style->color = GOLD;
        _front.label(
            wanted,
            "第 6 天起，店铺信誉达到55，阿禾、老周、林岚或行商陈叔中至少一位关系达到4后，会提出熟客订单。",
            18);
        _front.label(wanted, "可以继续经营和供货，订单出现后在这里查看。").style->color = MUTED;
    } else {
        _show_wanted(wanted, order);
    }
    _show_visits(page);
}

void RelationshipOrdersUi::_show_wanted(Column& wanted, const Value& order) {
    const std::string& kind = order["kind"];
    _front.label(wanted, format_text("%s的订单", Relationships::get_contact(order["contact"]).name), 23)
        .style->color = GOLD;
    _front.label(wanted, format_text("第 %d 天前交付（含当天）", order["due_day"]), 17).style->color = MUTED;
    auto& row = wanted.add<Row>(12.f);
    row.add<PictureView>(ShopArt::texture(kind), WANTED);
    auto& terms = row.add<Column>(6.f);
    terms.fill_row();
    _front.label(terms, format_text("%s × %d", ItemCatalog::get_definition(kind).name, order["quantity"]),
                 21);
    _front.label(terms, format_text("报酬：现金 %d", order["payout"]), 19).style->color = GOLD;
    _front.label(wanted, "关系＋2 · 信誉＋2 · 所属阵营＋5").style->color = MUTED;

    const std::string problem = _delivery_error();
    const std::string status = order["status"] == "delivered" ? "已交付并领取报酬。"
                               : problem.empty()              ? "货物齐全，确认后交付；留用物品保留。"
                                                              : problem;
    _front.label(wanted, status, 18, "RelationshipOrderStatus");
    auto& deliver = _front.button(_front.popup.fixed_footer(), "确认交付", "RelationshipDeliver",
                                  [this, order] { _deliver_order(order); });
    action(deliver, true);
    deliver.set_enabled(problem.empty(), status);
}

void RelationshipOrdersUi::_show_visits(Column& page) {
    const Relationships& town = _front.game.trading.relationships;
    if (town.visits.empty()) return;
    Column& visits = card(page);
    const std::string note = CustomerVisits::note(town);
    const std::size_t heading = note.find('\n');
    _front.label(visits, note.substr(0, heading), 19).style->color = GOLD;
    _front.label(visits, note.substr(heading + 1), 17);
}

std::string RelationshipOrdersUi::_delivery_error() const {
    const Main& game = _front.game;
    if (game.save_blocked()) return "当前不能安全保存，请先处理存档提示。";
    if (game.busy()) return "正在处理当前操作，请稍后再交付。";
    if (game.cycle.is_away()) return "回到店里后再交付订单。";
    if (!game.trading.basket.empty()) return "柜台还有选好的货，请先成交或取消，再交付订单。";
    return game.trading.order_preview().error;
}

void RelationshipOrdersUi::_deliver_order(const Value& expected) {
    if (const std::string problem = _delivery_error(); !problem.empty()) return _show(Page::orders, problem);
    Main& game = _front.game;
    const Int cash = game.state.cash;
    const std::string refusal =
        game.perform([&] { return CounterActions::deliver_order(game.cycle, game.save_store, expected); });
    _front.transaction_feedback.show_amount(game.state.cash - cash);
    _show(Page::orders, refusal.empty() ? "订单已交付，现金与熟客奖励已到账。" : "尚未交付：" + refusal);
}
