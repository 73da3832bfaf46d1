#include "screens/business/phone_menu.h"

#include "base/mistake.h"
#include "base/text.h"
#include "rules/business/business_actions.h"
#include "rules/menu/release_features.h"
#include "rules/trade/trading.h"
#include "rules/trips/vehicles.h"
#include "screens/business/phone_order_pages.h"
#include "screens/business/weekly_business_ui.h"
#include "screens/business/world_events_ui.h"
#include "screens/combat/player_status_ui.h"
#include "screens/day/main.h"
#include "screens/guide/guide_help.h"
#include "screens/industry/industrial_park_ui.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/thing_tile.h"
#include "screens/kit/turning_row.h"
#include "screens/shop/shop_front.h"
#include "screens/trade/relationship_orders_ui.h"
#include "screens/trips/freight_pages.h"

static constexpr PopupShape HOME{.width = 440, .top = 80, .talk = PopupShape::Talk::hushed};
static constexpr PopupShape PAGE{
    .width = 440, .least_height = 560, .greatest_height = 760, .top = 80, .talk = PopupShape::Talk::hushed};
static constexpr PopupShape SHORT_PAGE{
    .width = 440, .greatest_height = 768, .top = 80, .talk = PopupShape::Talk::hushed, .much_to_read = true};
static constexpr PopupShape FULL_PAGE{.width = ShopFront::CANVAS.x,
                                      .greatest_height = ShopFront::CANVAS.y,
                                      .top = 0,
                                      .talk = PopupShape::Talk::hushed,
                                      .factory_fullscreen = true};
static constexpr Size ICON{40, 40};
static constexpr float CASH_WIDTH = 112;  // of seven digits

// The first page

static void save(ShopFront& front) {
    const std::string problem = front.game.save_now();
    front.toast(problem.empty() ? format_text("已保存 · 第 %d 天", front.game.state.day) : problem);
    PhoneMenu::home(front);
}

static void show_contacts(ShopFront& front) {
    RelationshipOrdersUi::open(front, RelationshipOrdersUi::Page::contacts,
                               [&front] { PhoneMenu::home(front); });
}

namespace {
struct Card {
    const char *caption, *name, *picture;  // none: the freight truck as it is now
    void (*open)(ShopFront&);
    bool (*is_shown)(const GameState& state) = [](const GameState&) { return true; };
};
}  // namespace
static constexpr Card CARDS[] = {
    {"工厂管理\n生产、厂库与调度", "PhoneFactory", "phone/factory",
     [](ShopFront& front) { front.park.home(); }},
    {"收音机 / 送货\n求购广播与配货", "PhoneFreight", "phone/radio", FreightPages::open},
    {"订购\n背包、设备与补给", "PhoneOrder", "phone/order",
     [](ShopFront& front) { PhoneOrderPages::catalog(front); }},
    {"货车卸货\n全部存回家", "PhoneUnload", nullptr, FreightPages::unload_truck,
     [](const GameState& state) { return Vehicles::is_option(state, "freight_truck"); }},
    {"更换出行载具\n步行与已购车辆", "PhoneVehicles", "phone/vehicles", WorldEventsUi::vehicles,
     [](const GameState& state) { return Vehicles::options(state).size() > 1; }},
    {ReleaseFeatures::BUSINESS_EXPANSION ? "我的小卖部\n载具、供货与扩建" : "我的小卖部\n供货与扩建",
     "PhoneShop", "phone/shop", [](ShopFront& front) { WorldEventsUi::goals(front); }},
    {"关系 / 声望\n熟客与店铺", "PhoneRelations", "phone/relations", show_contacts},
    {"营地消息\n事件与留言", "PhoneMessages", "phone/messages",
     [](ShopFront& front) { WorldEventsUi::events(front); }},
    {"种植与养殖\n收割、喂养、宰杀", "PhoneGuide", "phone/animals",
     [](ShopFront& front) { PlayerStatusUi::open(front, PlayerStatusUi::Tab::guide); }},
    {"引导帮助\n继续或收起教程", "PhoneGuideHelp", "phone/help", GuideHelp::open},
    {"存档\n保存当前进度", "PhoneSave", "phone/save", save},
};

void PhoneMenu::home(ShopFront& front) {
    const Main& game = front.game;
    if (game.save_blocked()) return front.game.ask_to_leave();
    Column& page = front.open_popup(HOME, "电话");
    front.label(page, format_text("现金 %d", game.state.cash), 18, "PhoneBalance").style->color =
        ShopMenuStyle::GOLD;
    if (!game.last_save_error().empty()) front.label(page, "保存失败：" + game.last_save_error());
    auto& cards = page.add<Grid>(2, Size{8, 8}, "PhoneCards");
    for (const Card& card : CARDS) {
        const bool is_career = &card == &CARDS[0] || &card == &CARDS[1];
        if ((!ReleaseFeatures::BUSINESS_EXPANSION && is_career) || !card.is_shown(game.state)) continue;
        auto& button =
            front.button(cards, card.caption, card.name, [&front, open = card.open] { open(front); });
        ShopMenuStyle::action(button);
        const std::string truck = "vehicles/" + Vehicles::body_of(game.state, "freight_truck") + "_small";
        ThingTile::set_icon(button, Pictures::get(card.picture ? card.picture : truck), ICON);
        button.align = Align::begin;
        button.style->least = Size{0, 72};
        button.across = Fit::expand();
    }
}

void PhoneMenu::lease(ShopFront& front) {
    if (!front.can_act() || front.game.cycle.is_away()) return;
    if (!front.game.trading.basket.empty()) return front.toast(Trading::UNSETTLED);
    WeeklyBusinessUi::show_landlord(front);
}

// Those behind it

static Column& open_page(ShopFront& front, const PopupShape& shape, const std::string& caption,
                         PhoneMenu::WayBack back) {
    if (!back.go) back.go = [&front] { PhoneMenu::home(front); };
    Column& page = front.open_popup(shape, caption);
    auto& row = front.popup.fixed_header().add<Row>(10.f);
    const bool has_back = !back.caption.empty();
    if (has_back)
        ShopMenuStyle::action(front.button(row, "‹ " + back.caption, "PhoneBack", back.go));
    else
        row.add<Row>(8.f, PhoneMenu::TOOLS).fill_row();
    auto& cash = front.label(row, "", 18, "PhoneBalance");
    cash.fill_row();
    if (!has_back) {
        cash.across = Fit();
        cash.set_least_size({CASH_WIDTH, 0});
    }
    cash.align = Align::end;
    cash.style->color = ShopMenuStyle::GOLD;
    front.popup.back = back.go;
    front.popup.refresh = [&front, &cash] { cash.set_text(format_text("现金 %d", front.game.state.cash)); };
    front.popup.refresh();
    return page;
}

Column& PhoneMenu::page(ShopFront& front, const std::string& caption, WayBack back) {
    return open_page(front, PAGE, caption, std::move(back));
}

Column& PhoneMenu::short_page(ShopFront& front, const std::string& caption, WayBack back) {
    return open_page(front, SHORT_PAGE, caption, std::move(back));
}

Column& PhoneMenu::full_page(ShopFront& front, const std::string& caption, WayBack back) {
    return open_page(front, FULL_PAGE, caption, std::move(back));
}

static std::string success(const GameState& state, const std::string& step, const Value& quote) {
    const std::string& vehicle = quote["vehicle"];
    if (step == "intel") return "情报已记在电话里。";
    if (step == "goal")
        return quote["action"] == "buy_shop" ? "小卖部现在属于你了！以后每周只需200维护费。"
                                             : "经营计划已完成。";
    if (step == "radio_purchase") return "收音机已买下，已收到求购广播。";
    if (step == "vehicle") return Vehicles::name_of(state, vehicle) + "已买下，点「装备」即可使用。";
    if (step == "vehicle_upgrade") return "换车完成，原车货物已保留。";
    if (step == "vehicle_equip")
        return vehicle == "walk" ? "已卸下载具，当前步行。"
                                 : "已装备" + Vehicles::name_of(state, vehicle) + "。";
    if (step != "vehicle_unload") {
        mistake("phone_menu.cpp has no words for the success of " + step);
        return "";
    }
    const Value& report = state.side_values["vehicle_unload_report"];
    const Int left = report["remaining"].whole();
    return format_text("已入库%d件", report["moved"]) +
           (left > 0 ? format_text("，剩余%d件留在车里。", left) : "，货箱已卸空。");
}

void PhoneMenu::add_turning(ShopFront& front, const TurningRow& row) {
    row.add_to(front.popup.fixed_footer(), [](Button& way) { ShopMenuStyle::action(way); });
}

void PhoneMenu::commit(ShopFront& front, const std::string& step, const Value& quote,
                       const std::function<void()>& next, const std::string& customer) {
    Main& game = front.game;
    if (!front.perform([&] {
            return BusinessActions::business_action(game.cycle, game.save_store, step, quote, customer);
        }))
        return;
    next();
    front.toast(success(game.state, step, quote));
}
