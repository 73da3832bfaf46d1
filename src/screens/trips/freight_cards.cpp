#include "screens/trips/freight_cards.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/expedition/survival.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/carried.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_demand_limits.h"
#include "rules/trips/freight_departure.h"
#include "rules/trips/freight_sale.h"
#include "rules/trips/freight_suppliers.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"
#include "rules/trips/way.h"
#include "screens/art/approved_art.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/trips/freight_journeys.h"
#include "screens/trips/freight_loading.h"
#include "screens/trips/freight_market.h"
#include "screens/trips/supplier_market.h"
#include "screens/trips/trip_gear.h"
#include "screens/trips/way_frames.h"

using namespace FreightTrade;

static std::string fuel_to_go_on(const ExplorationPanel& panel) {
    return "到站后还想去别处，要烧随身带的燃料：先在店里放进背包，或" + TripGear::where_to_pack(panel.game) +
           "带上。";
}

// A card with much to read, and its buttons always in sight below that. Where the window leaves too little
// room for all of it, a bar says so.
static LocationCard& open_card(ExplorationPanel& panel, const std::string& title, const std::string& name,
                               Column*& rows, std::function<void()> back = nullptr) {
    auto& card =
        panel.open_card({.title = title, .name = name, .width = 456, .height = 836, .back = std::move(back)});
    TripGear::add_cash(card.column(), panel.game.state);
    auto& list = card.column().add<SmoothScroll>("FreightCardScroll");
    list.set_axes(ScrollArea::Axis::bar_when_needed, ScrollArea::Axis::fixed);
    list.set_growing(true);
    rows = &list.add<Column>(9.f);
    return card;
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

// Nobody has called before he first listens.
static bool is_listening(ExplorationPanel& panel) {
    if (!data(panel.game.state).empty()) return true;
    const std::string refusal = panel.game.act("freight_activate");
    if (!refusal.empty()) panel.say(refusal);
    return refusal.empty();
}

static void open_radio_card(ExplorationPanel& panel, const std::string& failure = "") {
    const GameState& state = panel.game.state;
    if (panel.is_playing() || !available(state) || !is_listening(panel)) return;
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
    const std::string complaint = failure.empty() ? search_warning(panel.game.cycle) : failure;
    if (!complaint.empty())
        LocationCard::text(*rows, complaint, 16, "FreightRefusal").style->color = ExpeditionTheme::WARNING;
    LocationCard::action(
        card.column(), "搜寻新广播 · 30分钟 / 8体力", "FreightRadio",
        [&panel] { open_radio_card(panel, panel.game.act("freight_radio")); }, true)
        .set_enabled(refusal.empty() && panel.game.can_act(), refusal);
    LocationCard::action(card.column(), "返回大地图", "FreightRadioBack", [&panel] { panel.close_card(); });
}

void FreightCards::open_radio(ExplorationPanel& panel) { open_radio_card(panel); }

// Packing

static void open_loading(ExplorationPanel& panel, Int id) {
    const GameState& state = panel.game.state;
    const std::vector<std::string> carried =
        Carried::inventories(state, panel.bag_uid, panel.departure_vehicle);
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
    if (vehicle && vehicle->fuel_factor > 0) help += fuel_to_go_on(panel);
    auto& notice = LocationCard::text(rows, help, 15, "FreightPackingNotice");
    notice.set_least_size({0, 44});
    LocationCard::action(rows, "完成配货", "FreightPackingDone", go_back, true);
}

// Ways

static void describe_goods(Column& frame, const Value& call, Int money) {
    LocationCard::text(
        frame, format_text("%s求购 · %s收购 · 剩余/总需求", level_of(call).name, multiplier_label(call)), 17);
    WayFrames::add_wanted(frame, call);
    LocationCard::text(frame,
                       format_text("有效至第%d天结束 · 剩余预算%d\n收满或预算用完后，等待新广播。",
                                   call["expires"], budget_left(call)),
                       15, "FreightCampBudget");
    LocationCard::text(frame, format_text("携带货物参考收入%d", money), 17, "FreightIncome").style->color =
        ExpeditionTheme::GOLD;
}

// What he has loaded may stand in another vehicle than the one he is about to take. Where that can't go, it
// is carried out of it.
static void add_better_vehicle(Column& rows, const ExplorationPanel& panel, const Value& quote, Int money) {
    const GameState& state = panel.game.state;
    const Int bag = quote["bag"].whole();
    std::string best;
    for (const std::string& vehicle : Vehicles::options(state)) {
        const Int more = income(Carried::goods(state, bag, vehicle), quote["demand"]);
        if (more > money) best = vehicle, money = more;
    }
    if (best.empty()) return;
    const Dict by_it = depart_preview(panel.game.cycle, quote["id"].whole(), bag, best);
    const std::string advice =
        by_it["error"] == "" ? format_text("改用%s出行，参考收入%d。", Vehicles::name_of(state, best), money)
                             : TripGear::left_in(panel.game, best).substr(1);
    LocationCard::text(rows, advice, 16, "FreightBetterVehicle").style->color = ExpeditionTheme::GOLD;
}

static void open_next_camp(ExplorationPanel& panel, Int id) {
    const GameState& state = panel.game.state;
    const Dict quote = continue_preview(panel.game.cycle, id);
    const Value& call = quote["demand"];
    if (call.empty()) return panel.say("求购地点已经过期。");
    Column* rows;
    auto& card = open_card(panel, "前往 · " + call["name"].text(), "FreightNextCamp", rows);
    describe_goods(WayFrames::add(*rows, "FreightGoods"), call,
                   income(FreightDelivery::trip_goods(state, trip(state)), call));
    Column& way = WayFrames::add(*rows, "FreightWay");
    LocationCard::text(way, "从当前营地直接出发，到站后自行选择出售。", 15);
    TripGear::add(panel, way, nullptr);
    WayFrames::add_cost(way, panel, quote);
    WayFrames::add_dangers(*rows, panel, call, quote["vehicle"]);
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
    Column &goods = WayFrames::add(*rows, "FreightGoods"), &way = WayFrames::add(*rows, "FreightWay");
    TripGear::add(panel, way, [&panel, pin] { open_camp(panel, pin); });
    const Dict quote = depart_preview(panel.game.cycle, id, panel.bag_uid, panel.departure_vehicle);
    const Int money = income(quote["cargo"].list(), call);
    describe_goods(goods, call, money);
    if (!panel.game.cycle.is_away()) add_better_vehicle(goods, panel, quote, money);
    WayFrames::add_cost(way, panel, quote);
    WayFrames::add_dangers(*rows, panel, call, quote["vehicle"]);
    if (!panel.game.cycle.is_away())
        LocationCard::action(card.column(), "配货 · 背包与载具", "FreightPack", [&panel, id] {
            panel.choose_gear(panel.bag_uid, panel.departure_vehicle);  // he packs these
            open_loading(panel, id);
        });
    add_departure(card, "确认出发 · 前往求购地点", "FreightDepart", quote["error"],
                  [&panel, quote] { FreightJourneys::depart_to_camp(panel, quote); });
}

// What he'd get for one of his goods, from the calmest camp to the most dangerous.
static std::string worth_of(const FreightSuppliers::Supplier& supplier, Int day) {
    const std::string kind(supplier.kind);
    const Dict thing{{"kind", kind},
                     {"quantity", 1},
                     {"state", FreightSuppliers::properties(std::string(supplier.id), day)}};
    const auto paid = [&](Int level) {
        return unit_price(thing, Dict{{"multiplier", level_of(Dict{{"level", level}}).multiplier}});
    };
    const auto* goods = FreightDemandLimits::find(ItemCatalog::get_definition(kind).category);
    return format_text("求购%s的营地，每件出价%d～%d。", goods->name, paid(0), paid(2));
}

static void add_offer(Column& rows, const Main& game, const FreightSuppliers::Supplier& supplier) {
    constexpr Size PICTURE{52, 52};
    const GameState& state = game.state;
    const std::string id(supplier.id), kind(supplier.kind);
    auto& row = WayFrames::add(rows, "SupplyOffer").add<Row>(8.f);
    row.add<PictureView>(ApprovedArt::texture("items/" + kind), PICTURE);
    auto& facts = row.add<Column>(5.f);
    facts.fill_row();
    LocationCard::text(
        facts, format_text("%s · 单价%d", ItemCatalog::name_of(kind), FreightSuppliers::price(id, state.day)),
        17);
    LocationCard::text(facts,
                       format_text("库存%d · 日产%d · 上限%d", FreightSuppliers::stock(state, id),
                                   supplier.daily, supplier.cap),
                       15, "SupplyStock");
    if (game.cycle.is_away())
        LocationCard::text(facts,
                           format_text("从家往返燃料%d份",
                                       way_from({}, FreightSuppliers::site_id(id), "freight_truck").fuel),
                           15);
    LocationCard::text(facts, worth_of(supplier, state.day), 15, "SupplyWorth");
}

void FreightCards::open_supplier(ExplorationPanel& panel, const std::string& pin) {
    const GameState& state = panel.game.state;
    const std::string id = pin.substr(pin.find('_') + 1);
    const FreightSuppliers::Supplier* supplier = FreightSuppliers::find(id);
    if (panel.is_playing() || !supplier || !Vehicles::is_option(state, "freight_truck")) return;
    if (is_at_site(panel, pin)) return open_market(panel);
    if (!is_listening(panel)) return;
    Column* rows;
    auto& card = open_card(panel, std::string(supplier->name), "FreightSupplier", rows);
    add_offer(*rows, panel.game, *supplier);
    Column& way = WayFrames::add(*rows, "FreightWay");
    TripGear::add(panel, way, [&panel, pin] { open_supplier(panel, pin); }, TripGear::Choice::bag);
    const Dict quote = FreightSuppliers::depart_preview(panel.game.cycle, id, panel.bag_uid);
    WayFrames::add_cost(way, panel, quote);
    LocationCard::text(way, "到达后采购，买好可返回地图继续出行；使用本次携带的背包与大货车。", 15);
    if (!panel.game.cycle.is_away()) LocationCard::text(way, fuel_to_go_on(panel), 15);
    WayFrames::add_dangers(*rows, panel, FreightSuppliers::as_call(*supplier), quote["vehicle"]);
    add_departure(card, "前往批发采购", "SupplyDepart", quote["error"],
                  [&panel, quote] { FreightJourneys::depart_to_supplier(panel, quote); });
}

// Where he has arrived

void FreightCards::open_market(ExplorationPanel& panel) {
    const GameState& state = panel.game.state;
    if (!is_at(state, "trade")) return;
    const FreightSuppliers::Supplier* supplier =
        is_purchase(trip(state)) ? FreightSuppliers::find(trip(state)["supplier"]) : nullptr;
    LocationCard& market =
        supplier ? static_cast<LocationCard&>(panel.open_above<SupplierMarket>(panel, *supplier))
                 : panel.open_above<FreightMarket>(panel);
    panel.on(market.closed, [&panel] { panel.close_card(); });
}

void FreightCards::open_after(ExplorationPanel& panel) {
    panel.later([&panel] { open_market(panel); });
}
