/*
 * Builds the first page of the industrial park and the pieces that its other pages are put
 * together from. home shows either the offer to take over the park or the factories of the chosen
 * group, and its buttons lead on to manage, warehouse and orders. Choosing a tab stores the group
 * in _group and builds the page anew, so the object remembers the tab between visits. page and
 * full_page wait for a background save before they open anything.
 */
#include "screens/industry/industrial_park_ui.h"

#include <algorithm>

#include "base/text.h"
#include "rules/industry/industrial_park.h"
#include "rules/industry/remote_factory.h"
#include "screens/day/main.h"
#include "screens/industry/business_careers_ui.h"
#include "screens/industry/remote_factory_pages.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/skins.h"
#include "screens/shop/shop_front.h"

using namespace ShopMenuStyle;

static constexpr Size CARD_PICTURE{110, 78};

// The first of each pair is matched against a kind's group, the second is the caption of the tab.
// A kind whose group is not listed here would appear under no tab.
static constexpr std::pair<const char*, const char*> GROUPS[] = {
    {"raw", "原料"}, {"food", "加工"}, {"daily", "日用品"}};

// Of its pages

Column& IndustrialParkUi::page(const std::string& caption, PhoneMenu::WayBack back) {
    front.game.background.finish();
    return PhoneMenu::short_page(front, caption, std::move(back));
}

Column& IndustrialParkUi::full_page(const std::string& caption, PhoneMenu::WayBack back) {
    front.game.background.finish();
    return PhoneMenu::full_page(front, caption, std::move(back));
}

// The row that is found is dereferenced at once, so a page with a TOOLS row in its fixed header
// must be open.
Row& IndustrialParkUi::tools() { return *front.popup.fixed_header().find_below<Row>(PhoneMenu::TOOLS); }

bool IndustrialParkUi::run(const std::string& operation, const Value& args) {
    return BusinessCareersUi::run(front, "industry", operation, args);
}

// Each call adds one more row to the foot; it does not replace an earlier one.
std::vector<Button*> IndustrialParkUi::answers(const std::vector<Answer>& answers) {
    return buttons(front.popup.fixed_footer(), answers);
}

std::vector<Button*> IndustrialParkUi::buttons(Control& parent, const std::vector<Answer>& answers) {
    auto& row = parent.add<Row>(8.f);
    row.across = Fit::expand();
    // Kept in the order of the answers, as callers pick a button by its place: FactoryPlan::begin
    // takes the last.
    std::vector<Button*> buttons;
    for (const Answer& answer : answers) {
        buttons.push_back(&add_action(row, answer.caption, answer.name, answer.work, answer.is_primary));
    }
    return buttons;
}

Row& IndustrialParkUi::introduce(Control& page, const FactoryInfo& factory,
                                 const std::vector<std::string>& facts) {
    auto& row = card(page, 6).add<Row>(10.f);
    picture(row, factory.kind.id);
    auto& lines = row.add<Column>(2.f);
    // The words take the width that is left, so what the caller adds to the returned row stands at
    // its right end.
    lines.fill_row();
    front.label(lines, factory.kind.name, 20).style->color = GOLD;
    for (const std::string& fact : facts) front.label(lines, fact);
    return row;
}

PictureView& IndustrialParkUi::picture(Control& parent, const std::string& id, Size room) {
    auto& picture = parent.add<PictureView>(Pictures::get("factories/" + id), room);
    picture.down = Fit::center();
    return picture;
}

// The first page

static std::string status(const FactoryInfo& factory) {
    // For a scrap station the target counts workers, and units turns that into pieces a day.
    // Whether it is owned is asked first, so running matters only for a factory he has.
    if (factory.kind.is_scrap_station())
        return !factory.owned ? "仅付工人工资"
               : factory.running
                   ? format_text("%d人出工 · 每天%d件", factory.target, factory.units(factory.target))
                   : "未出工 · 无费用";
    return !factory.owned ? "未建设"
           : factory.running
               ? format_text("运行中 · 每天%d%s", factory.units(factory.target), factory.kind.unit)
               : "已停机 · 仍收维护费";
}

void IndustrialParkUi::_add_factory(Control& page, const FactoryInfo& factory) {
    // Only a reference into factory, which home passes as a temporary. The lambdas below capture
    // it by value and so hold their own copy of the string, which the buttons need later.
    const std::string& id = factory.kind.id;
    auto& row = card(page, 6).add<Row>(10.f);
    auto& look = front.button(row, "", "FactoryPicture_" + id, [this, id] { manage(id); });
    Skins::undress(look);
    look.style->least = CARD_PICTURE;
    look.set_icon(Pictures::get("factories/" + id));
    auto& facts = row.add<Column>(4.f);
    facts.fill_row();
    front.label(facts, factory.kind.name, 19).style->color = GOLD;
    front.label(facts, status(factory), 15).style->color = factory.running ? PAPER : MUTED;
    auto& open = front.button(row, factory.owned ? "管理工厂" : "查看与建设", "Factory_" + id,
                              [this, id] { manage(id); });
    action(open);
    open.set_least_size({104, 48});
    open.down = Fit::center();
}

void IndustrialParkUi::_show_group(const std::string& group) {
    _group = group;
    home();
}

void IndustrialParkUi::_add_tabs(Control& page) {
    auto& tabs = page.add<Row>(8.f, "FactoryGroups");
    // _group is a std::string, so the comparison that marks the current tab goes by the text and
    // not by the pointer.
    for (const auto& [group, caption] : GROUPS)
        add_action(
            tabs, caption, std::string("FactoryGroup_") + group, [this, group] { _show_group(group); },
            group == _group);
}

// From before there was a park. Its orders may still be waiting for the player.
void IndustrialParkUi::_add_older_factory(Control& page) {
    if (!RemoteFactory::own(front.game.state)) return;
    const Value& record = RemoteFactory::data(front.game.state);
    // Stock alone counts as well, because the records page is where it can be moved to the shared
    // warehouse. The way to the old factory itself is added below in either case.
    const bool is_pending = !record["orders"].empty() || !record["raw"].empty() || !record["stock"].empty();
    if (is_pending)
        action(front.button(page, "旧生产订单 · 查看未完成记录", "OldFactoryRecords",
                            [this] { RemoteFactoryPages::records(front); }));
    action(front.button(page, RemoteFactoryPages::TITLE, "OldFactory",
                        [this] { RemoteFactoryPages::home(front); }));
}

void IndustrialParkUi::home() {
    const GameState& state = front.game.state;
    // Opened before the first look at the state: it waits for a save in progress, so the checks
    // and factory figures below include that change.
    Column& page = this->page("工厂管理 · 我的产业园");
    if (!IndustrialPark::own(state)) {
        picture(page, "cannery", {220, 156}).across = Fit::center();
        front.label(page, "接手产业园，拥有罐头厂和共享厂库。", 18);
        front.label(page, "使用电话管理工厂、订购原料和安排次日运输。");
        action(front.button(page, format_text("支付%d，接手产业园", IndustrialPark::PRICE), "BuyPark",
                            [this] {
                                // Once the purchase has gone through, home takes the other branch
                                // and shows the factories. If it fails, the offer stays open.
                                if (run("purchase")) home();
                            }),
               true);
        return;
    }
    Label& hint = front.label(page, "原料共用厂库，各厂可开启「成品自动送店」。今晚生产，次日收货。", 15);
    hint.style->color = MUTED;
    hint.even_lines = true;
    auto& ways = page.add<Row>(8.f);
    add_action(ways, "共享厂库\n存货与调度", "ParkWarehouse", [this] { warehouse(); });
    add_action(ways, "订购物资\n选择送达地点", "ParkOrders", [this] { orders(); });
    _add_tabs(page);
    std::vector<FactoryKind> kinds = IndustrialPark::kinds();
    // The other kinds keep their order: A, cannery, B becomes cannery, A, B. Only this local list
    // is rearranged, and the cannery still shows up only under its own group.
    std::ranges::stable_partition(kinds, [](const FactoryKind& kind) { return kind.id == "cannery"; });
    for (const FactoryKind& kind : kinds)  // the first that he had stands first
        if (kind.group == _group) _add_factory(page, IndustrialPark::factory_info(state, kind.id));
    if (const Int debt = IndustrialPark::debt(state); debt > 0)
        front.label(page, format_text("待付维护费 %d；补足现金后夜间结算。", debt), 16, "MaintenanceDebt")
            .style->color = WARNING;
    _add_older_factory(page);
}
