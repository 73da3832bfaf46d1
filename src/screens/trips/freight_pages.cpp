#include "screens/trips/freight_pages.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/expedition/survival.h"
#include "rules/trips/freight_packing.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"
#include "screens/business/phone_menu.h"
#include "screens/business/world_events_ui.h"
#include "screens/day/main.h"
#include "screens/day/shop_main.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/shop/shop_front.h"
#include "screens/trips/freight_loading.h"

using namespace FreightTrade;
using namespace ShopMenuStyle;

static constexpr const char* TRUCK = "freight_truck";
static constexpr Size PICTURE{84, 56};

static const PhoneMenu::WayBack TO_RADIO(ShopFront& front) {
    return {"收音机", [&front] { FreightPages::open(front); }};
}

// What it costs is said before.
static std::string repair_caption(const GameState& state) {
    const Int steps = repair_steps(state);
    return steps == 0 ? "货车完好" : format_text("维修货车 · %d零件＋%d现金", steps, steps * CASH_A_STEP);
}

// The radio

static void offer_radio(ShopFront& front) {
    const Dict quote = radio_preview(front.game.state);
    Column& page = PhoneMenu::short_page(front, "收音机 · 求购广播");
    front.label(page, "购买收音机后收听求购，背包或任意载具都能送货。", 20);
    front.label(page, quote["error"], 16).style->color = WARNING;
    front
        .answer(
            format_text("购买收音机 · %d", quote["price"]), "BuyFreightRadio",
            [&front, quote] {
                PhoneMenu::commit(front, "radio_purchase", quote, [&front] { FreightPages::open(front); });
            },
            true)
        .set_enabled(front.can_act() && quote["error"] == "", quote["error"]);
}

static void add_ways(ShopFront& front, Column& page) {
    const GameState& state = front.game.state;
    const auto add = [&](Control& row, const char* caption, const char* name,
                         std::function<void()> go) -> Button& {
        Button& button = front.button(row, caption, name, std::move(go));
        action(button);
        button.across = Fit::expand();
        return button;
    };
    add(page, "更换出行载具", "FreightChangeVehicle", [&front] { WorldEventsUi::vehicles(front); });
    if (Vehicles::is_option(state, TRUCK)) {
        auto& row = page.add<Row>(8.f);
        add(row, "货车卸货", "FreightUnloadHome", [&front] { FreightPages::unload_truck(front); });
        add(row, "配货与维修", "FreightCargo", [&front] { FreightPages::load_truck(front); });
        add(row, "切换车型", "FreightUpgrade", [&front] { FreightPages::truck_models(front); });
        return;
    }
    front.label(page, "在大地图选择背包和运输方式，再配货出发。");
    if (!Vehicles::is_option(state, "truck")) return;
    add(page, repair_caption(state).c_str(), "FreightRepair", [&front] {
        if (front.act("freight_repair")) FreightPages::open(front);
    });
}

static void add_calls(ShopFront& front, Column& page) {
    const GameState& state = front.game.state;
    front.label(page, "普通1.5倍 · 危险2倍 · 极危险3倍\n新求购有效两天（含当天），收满即撤下。", 18)
        .style->color = GOLD;
    const Value calls = data(state)["demands"];
    for (const Value& call : calls.list())
        if (demand_open(call, state.day))
            front.label(card(page),
                        format_text("%s · %s求购 · %s · 第%d天到期\n%s", call["name"], level_of(call).name,
                                    multiplier_label(call), call["expires"], demand_label(call)));
    front.label(page, format_text("收音机下次自动广播：第%d天", data(state)["radio_day"].whole() + 3), 15)
        .style->color = MUTED;
    const std::string refusal = search_refusal(front.game.cycle);
    Button& search = front.button(page, "搜寻新广播 · 30分钟 / 8体力", "FreightRadio", [&front] {
        if (front.act("freight_radio")) FreightPages::open(front);
    });
    action(search);
    search.set_enabled(front.can_act() && refusal.empty(), refusal);
    const std::string warning = search_warning(front.game.cycle);
    front.label(page, warning.empty() ? " " : warning, 15).style->color = WARNING;
}

static void add_suppliers(ShopFront& front, Column& page) {
    const GameState& state = front.game.state;
    if (!Vehicles::is_option(state, TRUCK)) return;
    front.label(page, "固定批发采购点 · 按天补货\n到站采购后可继续出行，选择回家才结束行程。", 18);
    for (const FreightSuppliers::Supplier& supplier : FreightSuppliers::DEFINITIONS)
        front.label(page,
                    format_text("%s · 9折 · 库存%d / 日产%d", supplier.name,
                                FreightSuppliers::stock(state, std::string(supplier.id)), supplier.daily),
                    15);
}

void FreightPages::open(ShopFront& front) {
    const GameState& state = front.game.state;
    if (!available(state)) return offer_radio(front);
    if (data(state).empty() && !front.act("freight_activate")) return;
    Column& page = PhoneMenu::page(
        front, Vehicles::is_option(state, TRUCK) ? "收音机 · 货车管理" : "收音机 · 求购与送货");
    front.label(page, "送货、采购请在大地图点选地点。", 16, "FreightMapRule");
    add_ways(front, page);
    add_calls(front, page);
    add_suppliers(front, page);
    front.answer(
        "打开大地图 · 选择地点", "FreightOpenMap",
        [&front] {
            front.close_popup();
            front.map_wanted();
        },
        true);
}

// The truck

void FreightPages::load_truck(ShopFront& front) {
    if (data(front.game.state).empty() && !front.act("freight_activate")) return;
    Column& page = PhoneMenu::full_page(front, "配货 · 仓库与货箱", TO_RADIO(front));
    auto& loading = page.add<FreightLoading>(front.game, 0, Load(),
                                             [&front](const std::string& text) { front.toast(text); });
    front.popup.refresh = [&loading] { loading.refresh(); };
    front.answer("卸货 · 存回家", "FreightUnload", [&front] { unload_truck(front); });
    front
        .answer(repair_caption(front.game.state), "FreightRepair",
                [&front] {
                    if (front.act("freight_repair")) load_truck(front);
                })
        .set_enabled(repair_steps(front.game.state) > 0, "货车完好，不用维修。");
}

void FreightPages::truck_models(ShopFront& front) {
    const GameState& state = front.game.state;
    Column& page = PhoneMenu::page(front, "货车车型 · 切换与扩容", TO_RADIO(front));
    const std::string current = Vehicles::freight_model(state);
    front.label(page, format_text("当前：%s · 现金%d", Vehicles::name_of(state, TRUCK), state.cash), 18);
    front.label(page, "已解锁车型免费切换，升级只补差价。换小车前请先整理货箱，原有货物保留。", 15)
        .style->color = MUTED;
    for (const Vehicles::FreightModel& model : Vehicles::FREIGHT_MODELS) {
        const std::string id(model.id);
        const Dict quote = Vehicles::upgrade_preview(state, id);
        const bool is_current = id == current;
        Column& rows = card(page);
        auto& look = rows.add<Row>(10.f);
        look.add<PictureView>(Pictures::get("vehicles/" + id), PICTURE).down = Fit::center();
        auto& facts = look.add<Column>(2.f);
        facts.fill_row();
        facts.down = Fit::center();
        front.label(facts, format_text("%s · %d×%d货箱", model.name, model.size.x, model.size.y), 18)
            .style->color = GOLD;
        front.label(facts, format_text("载货空间%d格", Int{model.size.x} * model.size.y));
        Button& button = front.button(rows,
                                      is_current                   ? "当前车型"
                                      : quote["price"].whole() > 0 ? format_text("补%d升级", quote["price"])
                                                                   : "免费切换",
                                      "TruckModel_" + id, [&front, quote] {
                                          PhoneMenu::commit(front, "vehicle_upgrade", quote,
                                                            [&front] { truck_models(front); });
                                      });
        action(button);
        button.set_enabled(front.can_act() && quote["error"] == "", quote["error"]);
        if (!is_current && quote["error"] != "") front.label(rows, quote["error"], 15).style->color = WARNING;
    }
}
