#include "screens/trips/freight_cards.h"

#include "base/text.h"
#include "rules/combat/combat_equipment.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/survival.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_demand_limits.h"
#include "rules/trips/freight_departure.h"
#include "rules/trips/freight_sale.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/trips/freight_journeys.h"
#include "screens/trips/freight_loading.h"
#include "screens/trips/freight_market.h"
#include "screens/trips/supplier_market.h"
#include "screens/trips/trip_gear.h"

using namespace FreightTrade;

static constexpr const char* FUEL_TO_GO_ON =
    "继续赶路要烧随身燃料：先在店里放进背包，或点“门口”选“装配”带上。";

// A card with much to read, and its buttons always in sight below that.
static LocationCard& open_card(ExplorationPanel& panel, const std::string& title, const std::string& name,
                               Column*& rows, std::function<void()> back = nullptr) {
    auto& card = panel.open_card({.title = title, .name = name, .height = 780, .back = std::move(back)});
    TripGear::add_cash(card.column(), panel.game.state);
    auto& list = card.column().add<SmoothScroll>("FreightCardScroll");
    list.down = Fit::expand();
    rows = &list.add<Column>(9.f);
    return card;
}

static void warn(Column& rows, const std::string& text) {
    if (!text.empty())
        LocationCard::text(rows, text, 16, "FreightRefusal").style->color = ExpeditionTheme::WARNING;
}

// What he orders comes the next morning, so he hears of it while there is still some left.
static void add_fuel_advice(Column& rows, const Value& quote) {
    if (quote["origin"] != "shop") return;
    const Int taken = way_of(quote).fuel, stock = quote["available"].whole(), left = stock - taken;
    if (quote["error"].text().starts_with("往返燃料不足"))
        LocationCard::text(rows, format_text("家里有%d份，可以电话订购，次日送到。", stock), 16,
                           "FreightFuelAdvice");
    else if (taken > 0 && left >= 0 && left < taken)
        LocationCard::text(rows, format_text("出发后家里只剩%d份燃料，可以电话订购，次日送到。", left), 16,
                           "FreightFuelAdvice");
}

static void add_risk(Column& rows, const Value& call, const char* name) {
    const Level& level = level_of(call);
    const bool is_certain = level.attacks % 100 == 0;
    LocationCard::text(
        rows,
        std::string("危险：") + level.risk + (is_certain ? "" : format_text("（约%d%%）", level.attacks)), 16,
        name);
}

static void add_effort(Column& rows, const GameState& state, Int stamina, Int minutes) {
    LocationCard::text(
        rows,
        format_text("本次赶路消耗%d点体力 · 最早%s到家", stamina, state.time_text(state.minute + minutes)),
        16, "FreightEffort");
}

static void add_cost(Column& rows, const GameState& state, const Way& way) {
    LocationCard::text(
        rows,
        format_text("前往%d分钟 · 回家%d分钟 · 补足燃料%d份", way.minutes, way.return_minutes, way.fuel), 16,
        "FreightTransportCost");
    add_effort(rows, state, way.stamina, way.minutes + way.return_minutes);
}

// A press on a way for which he is too tired tells him what helps.
static void add_departure(LocationCard& card, const std::string& caption, const std::string& name,
                          const std::string& refusal, std::function<void()> go) {
    const bool is_tired = Survival::is_tiredness(refusal);
    LocationCard::action(card.column(), caption, name, std::move(go), true)
        .set_enabled(refusal.empty() || is_tired, refusal);
}

static bool is_at_site(const ExplorationPanel& panel, const std::string& site) {
    return active(panel.game.state) && site_of(trip(panel.game.state)) == site;
}

// The radio

void FreightCards::open_radio(ExplorationPanel& panel) {
    const GameState& state = panel.game.state;
    if (panel.is_playing() || !available(state)) return;
    if (data(state).empty() && !panel.perform("freight_activate").empty()) return;
    Column* rows;
    auto& card = open_card(panel, "收音机 · 求购广播", "FreightRadioCard", rows);
    LocationCard::text(*rows, "普通1.5倍 · 危险2倍 · 极危险3倍\n在地图点选求购地点，查看路线后出发。", 17);
    LocationCard::text(*rows, "送货顺序：选地点 → 备货装包或装车 → 出发 → 点选卖货 → 回家或去下一站。", 15,
                       "FreightSteps");
    LocationCard::text(
        *rows,
        "新求购有效两天（含当天）。全部需求收满或预算用完即撤下地图标记；只卖空本车货物，仍可补货再送。", 15,
        "FreightBudgetHelp");
    const Value calls = data(state)["demands"];
    for (const Value& call : calls.list()) {
        if (!demand_open(call, state.day)) continue;
        LocationCard::text(
            *rows,
            format_text("%s · %s · %s收购\n剩余/总需求：%s\n第%d天到期", call["name"], level_of(call).name,
                        multiplier_label(call), demand_label(call), call["expires"]),
            16);
    }
    const Int stamina = panel.game.cycle.survival().stamina;
    LocationCard::text(
        *rows,
        format_text("搜寻一次消耗30分钟、8体力，每天最多一次。\n当前体力%d · %s", stamina, state.time_text()),
        15);
    const std::string refusal = search_refusal(panel.game.cycle);
    warn(*rows, refusal);
    LocationCard::action(
        card.column(), "搜寻新广播 · 30分钟 / 8体力", "FreightRadio",
        [&panel] {
            if (panel.perform("freight_radio").empty()) open_radio(panel);
        },
        true)
        .set_enabled(refusal.empty() && panel.game.can_act(), refusal);
    LocationCard::action(card.column(), "返回大地图", "FreightRadioBack", [&panel] { panel.close_card(); });
}

// Packing

static void open_loading(ExplorationPanel& panel, Int id) {
    const GameState& state = panel.game.state;
    const std::vector<std::string> carried =
        FreightDelivery::inventories(state, panel.bag_uid, panel.departure_vehicle);
    const auto go_back = [&panel, id] { FreightCards::open_camp(panel, FreightDelivery::site_id(id)); };
    auto& card = panel.open_card({.title = "配货 · 仓库与货箱",
                                  .name = "FreightPacking",
                                  .width = 456,
                                  .height = LocationCard::WINDOW,
                                  .back = go_back});
    if (carried.empty()) {
        LocationCard::text(card.column(), "请先在地点页面选择一个随身背包。");
        LocationCard::action(card.column(), "返回地点", "FreightPackingDone", go_back, true);
        return;
    }
    auto& rows = card.column();
    const Load load{carried.back(), panel.bag_uid, panel.departure_vehicle};
    rows.add<FreightLoading>(panel.game, id, load, [&rows](const std::string& text) {
        rows.find<Label>("FreightPackingNotice")->set_text(text);
    });
    const Vehicles::Definition* vehicle = Vehicles::find(panel.departure_vehicle);
    std::string help = "按住货物，拖进背包或货箱。";
    if (vehicle && vehicle->fuel_factor > 0) help += FUEL_TO_GO_ON;
    auto& notice = LocationCard::text(rows, help, 15, "FreightPackingNotice");
    notice.set_least_size({0, 44});
    LocationCard::action(rows, "完成配货", "FreightPackingDone", go_back, true);
}

// Ways

static void describe_camp(Column& rows, const Value& call) {
    LocationCard::text(rows, format_text("%s求购 · %s收购", level_of(call).name, multiplier_label(call)), 20);
    LocationCard::text(rows,
                       format_text("剩余/总需求：%s\n有效至第%d天结束", demand_label(call), call["expires"]),
                       17, "FreightDemandQuantity");
    LocationCard::text(rows, format_text("本期剩余收购预算%d · 售完等待新广播", budget_left(call)), 16,
                       "FreightCampBudget");
    add_risk(rows, call, "FreightMapRisk");
    if (call["level"] == 2)
        LocationCard::text(rows, "围堵密集，非货车司机很容易被迫下车。请带武器和弹药。", 16,
                           "FreightExtremeWarning");
}

// What the road may cost him.
static void add_condition(Column& rows, const GameState& state) {
    LocationCard::text(rows,
                       format_text("货车耐久%d/100 · 撞到东西会降低，回家后可用零件和现金维修。",
                                   data(state).get("condition", 100)),
                       15, "FreightCondition");
}

// Whoever has to fight with his fists mostly loses all that he carries.
static void warn_unarmed(Column& rows, const ExplorationPanel& panel, const Value& call) {
    const GameState& state = panel.game.state;
    if (level_of(call).attacks == 0 || CombatEquipment::is_armed(state, state.inner_id(panel.bag_uid)))
        return;
    std::string text = "⚠ 尚未装备武器，遇敌将空手战斗。";
    if (!panel.game.cycle.is_away()) text += "可在店里点“门口”选“装配”带上。";
    LocationCard::text(rows, text, 16, "FreightUnarmed").style->color = ExpeditionTheme::WARNING;
}

static void describe_dangers(Column& rows, const Value& quote) {
    const std::string& vehicle = quote["vehicle"];
    if (level_of(quote["demand"]).attacks == 0)
        LocationCard::text(rows, "这条路不会遇袭，以下规则只在危险路上有用。", 15, "FreightSafeRoad");
    LocationCard::text(rows,
                       FreightDelivery::driving(vehicle) ? "遇袭可驾车突围，车况耗尽后下车战斗。"
                                                         : "遇袭直接战斗，武器和弹药放在随身背包。",
                       15);
    if (is_one_of(vehicle, {"bicycle", "tricycle"}))
        LocationCard::text(rows, "本次载具没有封闭驾驶室，遇袭后下车战斗，不进入撞击小游戏。", 15,
                           "FreightOpenVehicleRule");
    LocationCard::text(rows,
                       "战败损失随身装备和包内物资，空背包带回；载具货物随机损失约10%～30%，留用物品保留。",
                       15, "FreightFailureRule");
}

static Int income(const std::vector<Value>& goods, const Value& call) {
    return cargo_quote(goods, call)["total"].whole();
}

static void add_income(Column& rows, Int money) {
    LocationCard::text(rows, format_text("携带货物参考收入%d", money), 18, "FreightIncome");
}

// What he has loaded may stand in another vehicle than the one he is about to take.
static void add_better_vehicle(Column& rows, const GameState& state, const Value& quote, Int money) {
    std::string best;
    for (const std::string& vehicle : Vehicles::options(state)) {
        const Int more =
            income(FreightDelivery::goods(state, quote["bag"].whole(), vehicle), quote["demand"]);
        if (more > money) best = vehicle, money = more;
    }
    if (!best.empty())
        LocationCard::text(rows, format_text("改用%s出行，参考收入%d。", Vehicles::name_of(best), money), 16,
                           "FreightBetterVehicle")
            .style->color = ExpeditionTheme::GOLD;
}

static void open_next_camp(ExplorationPanel& panel, Int id) {
    const Dict quote = continue_preview(panel.game.cycle, id);
    const Value& call = quote["demand"];
    if (call.empty()) return panel.say("求购地点已经过期。");
    Column* rows;
    auto& card = open_card(panel, "前往 · " + call["name"].text(), "FreightNextCamp", rows);
    LocationCard::text(*rows, "从当前营地直接出发，到站后自行选择出售。", 16);
    LocationCard::text(*rows, "剩余/总需求：" + demand_label(call), 17, "FreightDemandQuantity");
    add_risk(*rows, call, "FreightMapRisk");
    add_income(*rows, income(FreightDelivery::trip_goods(panel.game.state, trip(panel.game.state)), call));
    add_cost(*rows, panel.game.state, way_of(quote));
    warn(*rows, quote["error"]);
    warn_unarmed(*rows, panel, call);
    describe_dangers(*rows, quote);
    if (FreightDelivery::driving(quote["vehicle"])) add_condition(*rows, panel.game.state);
    add_departure(card, "前往营地", "FreightContinue", quote["error"],
                  [&panel, quote] { FreightJourneys::drive_on(panel, quote); });
}

void FreightCards::open_camp(ExplorationPanel& panel, const std::string& pin) {
    const GameState& state = panel.game.state;
    const Int id = std::atoll(pin.substr(pin.find('_') + 1).c_str());
    if (panel.is_playing()) return;
    if (is_at_site(panel, pin)) return open_market(panel);
    if (active(state) && !is_purchase(trip(state))) return open_next_camp(panel, id);
    const Value call = demand(state, id);
    if (call.empty()) {
        panel.close_card();
        return panel.say("求购消息已经过期。");
    }
    Column* rows;
    auto& card = open_card(panel, call["name"], "FreightCamp", rows);
    describe_camp(*rows, call);
    TripGear::add(panel, *rows, [&panel, pin] { open_camp(panel, pin); });
    const Dict quote = depart_preview(panel.game.cycle, id, panel.bag_uid, panel.departure_vehicle);
    const Int money = income(quote["cargo"].list(), call);
    add_income(*rows, money);
    if (!panel.game.cycle.is_away()) add_better_vehicle(*rows, state, quote, money);
    add_cost(*rows, state, way_of(quote));
    warn(*rows, quote["error"]);
    add_fuel_advice(*rows, quote);
    warn_unarmed(*rows, panel, call);
    describe_dangers(*rows, quote);
    if (FreightDelivery::driving(quote["vehicle"])) add_condition(*rows, state);
    if (!panel.game.cycle.is_away())
        LocationCard::action(card.column(), "配货 · 背包与载具", "FreightPack",
                             [&panel, id] { open_loading(panel, id); });
    add_departure(card, "确认出发 · 前往求购地点", "FreightDepart", quote["error"],
                  [&panel, quote] { FreightJourneys::depart_to_camp(panel, quote); });
}

// What he'd get for one of his goods, from the calmest camp to the most dangerous.
static void add_worth(Column& rows, const FreightSuppliers::Supplier& supplier, Int day) {
    const std::string kind(supplier.kind);
    const Dict thing{{"kind", kind},
                     {"quantity", 1},
                     {"state", FreightSuppliers::properties(std::string(supplier.id), day)}};
    const auto paid = [&](Int level) {
        return unit_price(thing, Dict{{"multiplier", level_of(Dict{{"level", level}}).multiplier}});
    };
    const auto* goods = FreightDemandLimits::find(ItemCatalog::get_definition(kind).category);
    LocationCard::text(rows, format_text("求购%s的营地每件收%d～%d。", goods->name, paid(0), paid(2)), 16,
                       "SupplyWorth");
}

void FreightCards::open_supplier(ExplorationPanel& panel, const std::string& pin) {
    const GameState& state = panel.game.state;
    const std::string id = pin.substr(pin.find('_') + 1);
    const FreightSuppliers::Supplier* supplier = FreightSuppliers::find(id);
    if (panel.is_playing() || !supplier || !Vehicles::is_option(state, "freight_truck")) return;
    if (is_at_site(panel, pin)) return open_market(panel);
    if (data(state).empty() && !panel.perform("freight_activate").empty()) return;
    const Int fuel = way_from({}, pin, "freight_truck").fuel;
    Column* rows;
    auto& card = open_card(panel, std::string(supplier->name), "FreightSupplier", rows);
    LocationCard::text(*rows, ItemCatalog::name_of(std::string(supplier->kind)), 20);
    add_risk(*rows, FreightSuppliers::as_call(*supplier), "SupplyRisk");
    LocationCard::text(
        *rows,
        format_text("库存%d · 日产%d · 上限%d\n单价%d · %s往返燃料%d份", FreightSuppliers::stock(state, id),
                    supplier->daily, supplier->cap, FreightSuppliers::price(id, state.day),
                    panel.game.cycle.is_away() ? "从家" : "", fuel),
        17, "SupplyStock");
    add_worth(*rows, *supplier, state.day);
    LocationCard::text(*rows, "到达后采购，买好可返回地图继续出行；使用本次携带的背包与大货车。", 15);
    if (!panel.game.cycle.is_away()) LocationCard::text(*rows, FUEL_TO_GO_ON, 15);
    LocationCard::text(*rows, "战败强制回家，随机损失部分车厢货物，剩余货物保留。", 15);
    add_condition(*rows, state);
    TripGear::add(panel, *rows, [&panel, pin] { open_supplier(panel, pin); }, TripGear::Choice::bag);
    const Dict quote = FreightSuppliers::depart_preview(panel.game.cycle, id, panel.bag_uid);
    add_cost(*rows, state, way_of(quote));
    warn(*rows, quote["error"]);
    add_fuel_advice(*rows, quote);
    warn_unarmed(*rows, panel, FreightSuppliers::as_call(*supplier));
    add_departure(card, "前往批发采购", "SupplyDepart", quote["error"],
                  [&panel, quote] { FreightJourneys::depart_to_supplier(panel, quote); });
}

// Where he has arrived

void FreightCards::open_market(ExplorationPanel& panel) {
    const GameState& state = panel.game.state;
    if (!is_at(state, "trade")) return;
    LocationCard& market = is_purchase(trip(state))
                               ? static_cast<LocationCard&>(panel.open_above<SupplierMarket>(panel))
                               : panel.open_above<FreightMarket>(panel);
    panel.on(market.closed, [&panel] { panel.close_card(); });
}

void FreightCards::open_after(ExplorationPanel& panel) {
    panel.later([&panel] { open_market(panel); });
}
