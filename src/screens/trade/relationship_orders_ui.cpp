#include "screens/trade/relationship_orders_ui.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "engine/progress_bar.h"
#include "rules/expedition/outing_equipment.h"
#include "rules/expedition/survival.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/trade/counter_actions.h"
#include "rules/trade/customer_visits.h"
#include "rules/trade/relationships.h"
#include "rules/trade/trading.h"
#include "screens/art/approved_art.h"
#include "screens/art/shop_art.h"
#include "screens/business/phone_menu.h"
#include "screens/day/main.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/transaction_feedback.h"

using namespace ShopMenuStyle;

static constexpr Size WANTED{58, 68}, FACE{34, 42};

namespace {

using RelationshipOrdersUi::Page;

// A page as the player sees it. Its buttons hand on to the next one what that needs of it.
struct View {
    ShopFront& front;
    Page page;
    std::function<void()> back;
    bool explains = false;     // how it all works, until the player has read enough
    std::string message = "";  // what came of his last step

    View turned_to(Page other, const std::string& news = "") const {
        return {front, other, back, explains, news};
    }
};

}  // namespace

static void show(const View& view);

// Contacts

static void show_contact(ShopFront& front, Column& page, const std::string& contact) {
    const Relationships& town = front.game.trading.relationships;
    auto& row = card(page, 9).add<Row>(10.f, "RelationshipContact_" + contact);
    ThingTile::cell(row, ApprovedArt::texture("portraits/" + contact), FACE);
    auto& facts = row.add<Column>(6.f);
    facts.fill_row();

    auto& heading = facts.add<Row>(8.f);
    auto& name = front.label(heading, Relationships::get_contact(contact).name, 19);
    name.wrap(1);
    name.across = Fit::expand();
    heading.add<Label>(format_text("%d / 100", town.score(contact)), Font{18}).style->color = GOLD;

    auto& bar = facts.add<ProgressBar>(Relationships::MOST_SCORE);
    bar.set_value(static_cast<double>(town.score(contact)));
    bar.style->thickness = 4;
    bar.style->track = Box::flat(0x17271f);
    bar.style->filled = Box::flat(0xc8ad70);
    if (town.supply_bonus(contact))
        front.label(facts, "额外供货已解锁：卖货时常多带1份", 15).style->color = MUTED;
}

static void show_contacts(const View& view, Column& page) {
    static constexpr const char* FROM_THE_START[] = {"ahe", "laozhou", "linlan", "merchant"};
    ShopFront& front = view.front;
    const Relationships& town = front.game.trading.relationships;
    std::vector<std::string> known;
    for (const Contact& contact : Relationships::all_contacts()) {
        const bool is_old = std::ranges::find(FROM_THE_START, contact.id) != std::end(FROM_THE_START);
        if (is_old || town.score(contact.id) > 0 || town.visits.has(contact.id)) known.push_back(contact.id);
    }
    std::ranges::sort(known, {}, [&](const std::string& id) { return std::pair(-town.score(id), id); });
    front.label(page, format_text("已结识 %d 位 · 按关系排序", std::ssize(known))).style->color = MUTED;
    for (const std::string& contact : known) show_contact(front, page, contact);
}

// Reputation

static void show_reputation(const View& view, Column& page) {
    ShopFront& front = view.front;
    const Relationships& town = front.game.trading.relationships;
    front.label(page, "信誉影响顾客预算；范围 −1000～1000。").style->color = MUTED;
    for (const Relationships::Faction& faction : Relationships::FACTIONS) {
        const Int standing = town.standing(faction.id);
        auto& row = card(page).add<Row>(8.f);
        front.label(row, std::string(faction.name), 19).across = Fit::expand();
        row.add<Label>(format_text("%s · %d", Relationships::rank_name(standing), standing), Font{17})
            .style->color = GOLD;
    }
    front.label(page, std::string("完成所属阵营订单＋5声望；") + Relationships::FRIENDS_ASK_LESS)
        .style->color = MUTED;
}

// Orders

static std::string delivery_error(const Main& game) {
    if (game.save_blocked()) return "当前不能安全保存，请先处理存档提示。";
    if (game.busy()) return "正在处理当前操作，请稍后再交付。";
    if (game.cycle.is_away()) return "回到店里后再交付订单。";
    if (!game.trading.basket.empty()) return "柜台还有选好的货，请先成交或取消，再交付订单。";
    return game.trading.order_preview().error;
}

static std::string what_goes(const Trading& trading) {
    const OrderDelivery delivery = trading.order_preview();
    const bool is_packed = std::ranges::any_of(delivery.lines.list(), [&](const Value& line) {
        return !StorageRules::shop_accessible(trading.state, line["uid"].whole());
    });
    return std::string("货物齐全，确认后交付；留用物品保留。") +
           (is_packed ? "其中有装在背包或载具里的。" : "");
}

static void deliver_order(const View& view, const Value& expected) {
    Main& game = view.front.game;
    if (const std::string problem = delivery_error(game); !problem.empty())
        return show(view.turned_to(Page::orders, problem));
    const Int cash = game.state.cash;
    const std::string refusal =
        game.perform([&] { return CounterActions::deliver_order(game.cycle, game.save_store, expected); });
    view.front.transaction_feedback.show_amount(game.state.cash - cash);
    show(view.turned_to(Page::orders,
                        refusal.empty() ? "订单已交付，现金与熟客奖励已到账。" : "尚未交付：" + refusal));
}

static void show_wanted(const View& view, Column& wanted, const Value& order) {
    ShopFront& front = view.front;
    const std::string& kind = order["kind"];
    front.label(wanted, format_text("%s的订单", Relationships::get_contact(order["contact"]).name), 23)
        .style->color = GOLD;
    front.label(wanted, format_text("第 %d 天前交付（含当天）", order["due_day"]), 17).style->color = MUTED;
    auto& row = wanted.add<Row>(12.f);
    row.add<PictureView>(ShopArt::texture(kind), WANTED);
    auto& terms = row.add<Column>(6.f);
    terms.fill_row();
    front.label(terms, format_text("%s × %d", ItemCatalog::name_of(kind), order["quantity"]), 21);
    front.label(terms, format_text("报酬：现金 %d", order["payout"]), 19).style->color = GOLD;
    front.label(wanted, "关系＋2 · 信誉＋2 · 所属阵营＋5").style->color = MUTED;

    const std::string problem = delivery_error(front.game);
    const std::string status = order["status"] == "delivered" ? "已交付并领取报酬。"
                               : problem.empty()              ? what_goes(front.game.trading)
                                                              : problem;
    front.label(wanted, status, 18, "RelationshipOrderStatus");
    auto& deliver = front.button(front.popup.fixed_footer(), "确认交付", "RelationshipDeliver",
                                 [view, order] { deliver_order(view, order); });
    action(deliver, true);
    deliver.set_enabled(problem.empty(), status);
}

static void show_visits(ShopFront& front, Column& page) {
    const Relationships& town = front.game.trading.relationships;
    if (town.visits.empty()) return;
    Column& visits = card(page);
    const std::string note = CustomerVisits::note(town);
    const std::size_t heading = note.find('\n');
    front.label(visits, note.substr(0, heading), 19).style->color = GOLD;
    front.label(visits, note.substr(heading + 1), 17);
}

static void show_order(const View& view, Column& page) {
    ShopFront& front = view.front;
    const Value order = front.game.trading.relationships.order;
    Column& wanted = card(page, 13);
    wanted.name = "RelationshipOrderCard";
    if (order.empty()) {
        front.label(wanted, "暂时没有熟客订单", 22).style->color = GOLD;
        front.label(
            wanted,
            "第 6 天起，店铺信誉达到55，阿禾、老周、林岚或行商陈叔中至少一位关系达到4后，会提出熟客订单。",
            18);
        front.label(wanted, "可以继续经营和供货，订单出现后在这里查看。").style->color = MUTED;
    } else {
        show_wanted(view, wanted, order);
    }
    show_visits(front, page);
}

// The frame of all three

static void add_tabs(const View& view) {
    static constexpr struct {
        Page page;
        const char *caption, *name;
    } TABS[] = {{Page::contacts, "熟客", "RelationshipTab_contacts"},
                {Page::orders, "订单", "RelationshipTab_orders"},
                {Page::reputation, "声望", "RelationshipTab_reputation"}};
    auto& row = view.front.popup.fixed_header().add<Row>(10.f, "RelationshipTabs");
    for (const auto& [page, caption, name] : TABS)
        add_action(row, caption, name, [view, page] { show(view.turned_to(page)); }, page == view.page);
}

static void explain(ShopFront& front, Column& page) {
    Column& rules = card(page);
    front.label(rules, "来往与供货", 19, "RelationshipRulesCard").style->color = GOLD;
    for (const char* rule :
         {"每位熟客每天首次供货：关系＋2、信誉＋1。",
          "关系达到4、店铺信誉达到52后，次日起带货来卖的熟客常会多带1份基础货。",
          "熟客订单从第6天开放，需要信誉55，阿禾、老周、林岚或行商陈叔中至少一位关系达到4。留用物品不会交出；"
          "过期订单不扣信誉。",
          "关系达到20后，可与来访熟客商量固定采购。"})
        front.label(rules, rule);
}

static void add_ways_out(const View& view) {
    ShopFront& front = view.front;
    auto& row = front.popup.fixed_footer().add<Row>(10.f);
    add_action(row, "‹ 返回", "RelationshipBack",
               [view] { view.back ? view.back() : view.front.close_popup(); });
    add_action(row, view.explains ? "收起说明" : "关系说明", "RelationshipRules", [next = view]() mutable {
        next.explains = !next.explains;
        show(next);
    });
    if (view.page != Page::orders)
        add_action(row, "租约", "RelationshipLease", [&front] { PhoneMenu::lease(front); });
}

static void show(const View& view) {
    ShopFront& front = view.front;
    const Main& game = front.game;
    constexpr PopupShape SHAPE{.width = 440,
                               .least_height = 300,
                               .greatest_height = 700,
                               .top = 80,
                               .talk = PopupShape::Talk::hushed,
                               .much_to_read = true};
    Column& page = front.open_popup(SHAPE, "熟客与订单");
    front.popup.back = view.back;
    add_tabs(view);
    front
        .label(page, format_text("店铺信誉 %d / 1000", game.trading.relationships.reputation), 20,
               "RelationshipReputation")
        .style->color = GOLD;
    if (game.cycle.survival().injured)
        front.label(page, "当前受伤：攻击与装填耗时＋15%，可使用绷带包扎。").style->color = GOLD;
    if (const Int bandage = OutingEquipment::bandage_at_hand(game.cycle))
        add_action(page, "使用绷带", "DressWound", [view, bandage] {
            if (view.front.act("medicine", bandage)) show(view.turned_to(view.page, "伤口已包扎。"));
        });
    if (view.explains) explain(front, page);
    if (view.page == Page::contacts) show_contacts(view, page);
    if (view.page == Page::reputation) show_reputation(view, page);
    if (view.page == Page::orders) show_order(view, page);
    if (!view.message.empty()) front.label(page, view.message, 17, "RelationshipNotice").style->color = GOLD;
    add_ways_out(view);
}

void RelationshipOrdersUi::open(ShopFront& front, Page page, std::function<void()> back) {
    show({front, page, std::move(back)});
}
