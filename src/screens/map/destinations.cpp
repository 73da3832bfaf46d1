#include "screens/map/destinations.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "engine/progress_bar.h"
#include "engine/scene.h"
#include "rules/business/world_events.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_equipment.h"
#include "rules/expedition/equipment_insurance.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/expedition/exploration_regions.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/career_state.h"
#include "rules/fishing/fishing_station.h"
#include "rules/hunting/game_animals.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting_trail.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapons.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/trading.h"
#include "rules/trips/field_context.h"
#include "rules/trips/vehicles.h"
#include "screens/art/approved_art.h"
#include "screens/day/main.h"
#include "screens/expedition/departure_setup.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/exploration_scenery.h"
#include "screens/kit/skins.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/trips/freight_cards.h"
#include "screens/trips/merchant_cards.h"
#include "screens/trips/trip_gear.h"

static constexpr Color PLAIN = 0xd8c8a4;
static constexpr float PICTURE_HEIGHT = 140;

static bool serves(const std::string& place, const char* service) {
    return ExplorationLocations::place(place).service == service;
}

static constexpr std::string_view MERCHANT = "merchant_";

// What a pin opens: the first that knows it.
struct Destinations::Card {
    bool (*is_for)(const std::string& pin);
    void (*open)(ExplorationPanel& panel, const std::string& pin);
};
const Destinations::Card Destinations::CARDS[] = {
    {[](const std::string& pin) { return pin == "shop"; },
     [](ExplorationPanel& panel, const std::string&) { panel.close(); }},
    {[](const std::string& pin) { return serves(pin, "hunting"); },
     [](ExplorationPanel& panel, const std::string&) { panel.destinations._open_woods(); }},
    {[](const std::string& pin) { return serves(pin, "fishing"); },
     [](ExplorationPanel& panel, const std::string& pin) { panel.destinations._open_station(pin); }},
    {[](const std::string& pin) { return pin.starts_with(MERCHANT); },
     [](ExplorationPanel& panel, const std::string& pin) {
         MerchantCards::open(panel, pin.substr(MERCHANT.size()));
     }},
    {[](const std::string& pin) { return pin.starts_with("freight_"); }, FreightCards::open_camp},
    {[](const std::string& pin) { return pin.starts_with("supply_"); }, FreightCards::open_supplier},
    {[](const std::string&) { return true; },
     [](ExplorationPanel& panel, const std::string& pin) { panel.destinations._open_place(pin); }},
};

void Destinations::select(const std::string& pin) {
    std::ranges::find_if(CARDS, [&](const Card& card) { return card.is_for(pin); })->open(_panel, pin);
}

// Rooms that were reached before are walked through again.
Destinations::Trip Destinations::_quote(const std::string& place) const {
    const Exploration& outing = _panel.outing;
    const Dict quote = outing.departure_trip(_panel.bag_uid, place, _panel.departure_vehicle);
    const Int there = quote["travel"].whole();
    return {.there = there,
            .back = quote.get("return_minutes", there) + outing.minutes_inside(place),
            .stamina = quote["stamina"].whole(),
            .fuel = quote["fuel"].whole(),
            .missing_fuel =
                quote["error"].text().empty() ? 0 : quote["fuel"].whole() - quote["available"].whole(),
            .vehicle = Vehicles::name_of(_panel.game.state, _panel.departure_vehicle)};
}

std::string Destinations::_refusal(const std::string& place, bool insured) const {
    if (std::string notice = _panel.backpack_notice(); !notice.empty()) return notice;
    const DayCycle& cycle = _panel.game.cycle;
    const std::string refusal =
        _panel.outing.departure_error(_panel.bag_uid, cycle.phase, place, insured, _panel.departure_vehicle);
    if (refusal.empty() || cycle.is_away()) return refusal;
    const std::string at_hand = TripGear::fuel_at_hand(_panel.game, _quote(place).missing_fuel);
    return at_hand.empty() ? refusal : refusal + "\n" + at_hand;
}

// It is burnt as soon as he leaves, for the way home, too.
static std::string fuel_of(Int fuel, const char* before) {
    return fuel > 0 ? format_text("%s燃料%d", before, fuel) : "";
}

// A place to search

void Destinations::_open_place(const std::string& place) {
    const Trip trip = _quote(place);
    auto& card = _panel.open_card(
        {.title = ExplorationLocations::place(place).name, .name = "PlaceCard", .height = 836});
    auto& list = card.column().add<SmoothScroll>("LocationInformationScroll");
    list.down = Fit::expand();
    auto& rows = list.add<Column>(6.f, "LocationInformationBody");
    _describe(rows, place, trip);
    _add_progress(rows, place);
    if (ExplorationStages::finished(_panel.outing, place)) {
        LocationCard::text(rows, DialogueCopy::line("S303"), 17);
    } else {
        _add_resources(rows, place);
        _add_departure(card.column(), place, trip);
    }
    _add_hiding(card.column(), place);
}

// From outside or, once he has been there, the room in which he would begin.
static Picture view_of(const Exploration& outing, const std::string& place) {
    const Value journey = ExplorationStages::journal(outing, place);
    if (!journey.empty()) {
        const Dict room = ExplorationRegions::room(place, journey["stage"].whole() - 1);
        if (Picture scene = ExplorationScenery::scene(room); !scene.empty()) return scene;
    }
    return ExplorationScenery::texture(place);
}

static std::string repeated(const char* sign, Int times) {
    std::string all;
    for (Int i = 0; i < times; ++i) all += sign;
    return all;
}

void Destinations::_describe(Column& rows, const std::string& place, const Trip& trip) const {
    constexpr Int MOST_DANGER = 5;
    const Exploration& outing = _panel.outing;
    const GameState& state = _panel.game.state;
    ExplorationScenery::add_to(rows, view_of(outing, place), PICTURE_HEIGHT);
    const bool is_searching = outing.active() && !outing.is_waiting();
    const std::string origin = is_searching ? "探索地点" : Sites::name(field_context(outing).site);
    LocationCard::text(rows,
                       format_text("从%s出发 · %d分钟 · 体力%d%s\n返回家里 %d分钟 · %s", origin, trip.there,
                                   trip.stamina, fuel_of(trip.fuel, " · "), trip.back, trip.vehicle),
                       15, "LocationTravel");
    const Int danger = outing.danger_for(place, state.minute + trip.there);
    const auto [least, most] = Combat::crowd(danger);
    LocationCard::text(rows,
                       format_text("危险 %s%s · 遇敌%d～%d只", repeated("●", danger),
                                   repeated("○", MOST_DANGER - danger), least, most),
                       15, "LocationDanger");
    LocationCard::text(rows, outing.departure_search_status(place)["text"], 15, "LocationSearchStatus");
    if (!WorldEvents::affected(state, place)) return;
    const Value& event = WorldEvents::active(state);
    LocationCard::text(
        rows,
        format_text("%s · 第%d天结束%s", WorldEvents::name(event["kind"]), event["end"].whole(),
                    event["kind"] == "zombies" ? " · 遇见僵尸的机会增加" : ""),
        15, "LocationWorldEvent");
}

void Destinations::_add_progress(Column& rows, const std::string& place) const {
    const Int progress = _panel.outing.progress_of(place);
    auto& line = rows.add<Row>(8.f);
    ExpeditionTheme::add_text(line, "探索进度", 15);
    auto& bar = line.add<ProgressBar>(100);
    bar.set_value(static_cast<double>(progress));
    bar.fill_row();
    ExpeditionTheme::add_text(line, format_text("%d%%", progress), 15);
}

static const char* picture_of(const std::string& resource) {
    static constexpr std::pair<const char*, const char*> PICTURES[] = {{"武器弹药", "ammo"},
                                                                       {"药品", "medkit"},
                                                                       {"食物饮水", "water"},
                                                                       {"种植材料", "seed"},
                                                                       {"燃料零件", "scrap"}};
    for (auto [name, picture] : PICTURES)
        if (resource == name) return picture;
    return "crate";
}

void Destinations::_add_resources(Column& rows, const std::string& place) const {
    constexpr Size ICON{30, 30};
    constexpr double MOST = 3;
    LocationCard::text(rows, "可能找到", 17);
    auto& tiles = rows.add<Grid>(2, Size{6, 6}, "LocationResources");
    Int number = 0;
    for (const auto& [name, rating] : ExplorationLocations::place(place).resources.dict()) {
        auto& tile =
            tiles.add<Panel>(ExpeditionTheme::resource(5), format_text("LocationResource%d", number++));
        tile.across = Fit::expand();
        auto& row = tile.add<Row>(6.f);
        row.add<PictureView>(
            ApprovedArt::texture(std::string("items/") + picture_of(std::string(name.text()))), ICON);
        auto& facts = row.add<Column>(4.f);
        facts.fill_row();
        LocationCard::text(facts, std::string(name.text()), 15);
        auto& bar = facts.add<ProgressBar>(MOST);
        bar.style->thickness = 5.f;
        bar.set_value(static_cast<double>(rating.whole()));
    }
}

// To be ticked. What he has chosen is remembered for the place.
Button& Destinations::_add_insurance(Column& rows, const std::string& place) {
    const Int cash = _panel.game.state.cash,
              premium = EquipmentInsurance::insurance_quote(_panel.game.state, _panel.bag_uid).premium;
    const bool is_insured = _panel.outing.active() && !_panel.outing.record["insurance"].empty();
    auto& row = rows.add<Row>(6.f);
    auto& choice = ExpeditionTheme::choice(
        row, is_insured ? "沿用原装备保险" : format_text("投保 · %d 现金", premium), "LocationInsurance");
    choice.set_enabled(!is_insured && cash >= premium, is_insured ? "" : "现金不足，无法支付本次保费。");
    bool& is_wanted = insurance_choices[place];
    is_wanted = is_insured || (is_wanted && choice.enabled());
    choice.set_on(is_wanted);
    LocationCard::action(row, "?", "LocationInsuranceHelp", [this] {
        _panel.explain("LocationInsuranceExplanation", "保险说明", DialogueCopy::line("S306"));
    }).tooltip = "保险说明";
    return choice;
}

// Always in sight below that.
void Destinations::_add_departure(Column& rows, const std::string& place, const Trip& trip) {
    const GameState& state = _panel.game.state;
    const Exploration& outing = _panel.outing;
    const Int bag = _panel.bag_uid;
    std::string gear = state.has_item(bag) ? "行装：" + TripGear::bag_name(state, bag) : "未选择背包";
    const bool pays_for_nothing = EquipmentInsurance::insurance_items(state, bag).size() == 1;
    if (pays_for_nothing) gear += " · 包里的装备不赔";  // an empty bag comes back anyway
    LocationCard::text(rows, gear, 15);

    auto& insurance = _add_insurance(rows, place);
    auto& ready = LocationCard::text(rows, "", 15, "DepartureReadiness");
    const std::string readiness = _refusal(place).empty() ? _readiness(place, trip) : "";
    auto tell = [this, &ready, place, readiness](bool insured) {
        const std::string refusal = _refusal(place, insured);
        ready.set_text(refusal.empty() ? readiness : refusal);
        ready.style->color = refusal.empty() ? PLAIN : ExpeditionTheme::WARNING;
    };
    tell(insurance_choices[place]);
    _panel.on(insurance.toggled, [this, tell, place](bool on) {
        insurance_choices[place] = on;
        tell(on);
    });

    _add_remedy(rows);
    const Dict status = outing.departure_search_status(place);
    std::string caption = "出发 →";
    if (status["entrance_searched"].flag()) caption = "仍然前往 →";
    if (!ExplorationStages::journal(outing, place).empty()) caption = "继续探索 →";
    if (trip.missing_fuel > 0) caption = _panel.game.cycle.is_away() ? "随身燃料不足" : "燃料不足 · 改为步行";
    auto& go = LocationCard::action(
        rows, caption, "DepartSelected",
        [this, place] { _panel.departure.attempt(place, insurance_choices[place]); }, true);
    go.set_enabled(_panel.can_depart());
}

// What he lacks against whoever may wait there, a line each.
std::string Destinations::_worries(const std::string& place, const Trip& trip) const {
    constexpr Int FULL_HEALTH = 100;
    const GameState& state = _panel.game.state;
    const std::string bag = state.inner_id(_panel.bag_uid);
    const bool is_armed = CombatEquipment::is_armed(state, bag);
    std::string worries = is_armed ? "" : "\n⚠ 尚未装备武器，遇敌将空手战斗；仍可出发。";
    if (const Value& weapon = state.item(CombatEquipment::empty_weapon(state, bag)); !weapon.is_nothing())
        worries += format_text("\n⚠ %s没有%s可用。", ItemCatalog::name_of(weapon["kind"]),
                               ItemCatalog::name_of(Weapons::profile(weapon).ammo));
    const Int health = _panel.outing.player_health(),
              danger = _panel.outing.danger_for(place, state.minute + trip.there);
    if (CombatEquipment::would_win(state, bag, health, danger)) return worries;
    const bool healthy_wins =
        health < FULL_HEALTH && CombatEquipment::would_win(state, bag, FULL_HEALTH, danger);
    if (healthy_wins || health <= FULL_HEALTH / 2)
        worries += format_text("\n⚠ 生命%d / 100，遇敌多半打不过，先养好伤再去。", health);
    if (!is_armed || healthy_wins) return worries;
    const std::string rounds = CombatEquipment::scarce_rounds(state, bag, FULL_HEALTH, danger);
    return worries + "\n⚠ 这里的敌人多半打不过，先" +
           (rounds.empty() ? "换更强的武器。" : "带足" + rounds + "。");
}

std::string Destinations::_readiness(const std::string& place, const Trip& trip) const {
    const std::string worries = _worries(place, trip);
    return (worries.empty() ? "行装就绪 · " : "") +
           format_text("体力%d / 需%d · 路程共%d分钟", _panel.game.cycle.survival().stamina, trip.stamina,
                       trip.there + trip.back) +
           worries;
}

void Destinations::_add_remedy(Column& rows) {
    const std::string notice = _panel.backpack_notice();
    if (notice.empty()) return;
    const bool has_none = notice == ExplorationPanel::NO_BACKPACK;
    const char* home = _panel.game.trading.has_backpack() ? "返回店内取出背包" : "返回店内";
    LocationCard::action(rows, has_none ? "去订购背包" : home, "LocationBackpackRemedy",
                         [this, has_none] { has_none ? _panel.order_backpack() : _panel.close(); });
}

void Destinations::_add_hiding(Column& rows, const std::string& place) {
    auto& hide = rows.add<Button>("隐藏地点", "RemoveLocation", [this, place] {
        _panel.close_card();
        _panel.request("delete_place", place,
                       "要暂时隐藏这个地点吗？探索进度与物资保持原样。想恢复，点地图下面的「隐藏地点」。");
    });
    Skins::undress(hide);
    hide.style->font = Font{15};
    hide.style->color = 0xb98578;
    hide.style->color_disabled = 0x6d645c;
    hide.style->least = Size{0, 44};
    hide.set_enabled(!_panel.game.cycle.is_away(), "请先回到店铺。");
}

// Fishing and hunting

void Destinations::_open_station(const std::string& place) {
    const std::string& title = ExplorationLocations::place(place).name;
    const Trip trip = _quote(place);
    auto& card = _panel.open_card({.title = title, .name = "StationCard", .height = 420});
    Column& rows = card.column();
    LocationCard::text(rows, FishingStation::description(place), 17);
    LocationCard::text(rows, place == "fishing_station"
                                 ? "到站能做：码头钓鱼 · 向老韩请教\n这里不能搜索物资，也不会触发搜索战斗。"
                                 : "到站能做：入海口垂钓\n这里不能搜索物资，不会触发搜索战斗。");
    LocationCard::text(
        rows,
        format_text("%s · 去程%d分钟 · 回家%d分钟\n本次出行需要%d体力%s；回家不另扣体力。", trip.vehicle,
                    trip.there, trip.back, trip.stamina, fuel_of(trip.fuel, "、")),
        16, "StationTravelQuote");
    const std::string refusal = _refusal(place);
    if (!refusal.empty()) LocationCard::text(rows, refusal, 15, "StationDepartureReason");
    if (const Int left = _panel.game.cycle.survival().stamina - trip.stamina;
        refusal.empty() && left < CareerState::CAST_STAMINA_COST)
        LocationCard::text(rows,
                           format_text("到了只剩%d体力，抛一竿要%d。带上口粮才能钓鱼。", left,
                                       CareerState::CAST_STAMINA_COST),
                           15, "FishingReach");
    if (!_panel.game.cycle.is_away())
        LocationCard::action(rows, "准备行装", "StationPrepareLoadout", [this] { _panel.departure.open(); });
    LocationCard::action(
        rows, "前往" + title + " →", "DepartFishingStation",
        [this, place] { _panel.departure.attempt(place, false); }, true)
        .set_enabled(refusal.empty());
}

// What he would find out only there, after he has paid for the way.
static std::string tell_reach(const DayCycle& cycle, Int by_strength, Int by_clock) {
    if (HuntingTrail::is_hunted_out(cycle)) return "今天的猎物都遇过了，明天再来。";
    if (cycle.survival().health <= HuntingTrail::TOO_HURT) return "伤势过重，到了林中也走不动，先回店休息。";
    if (by_clock == 0) return "今天太晚了，到了林中就得往回走。";
    if (by_strength == 0) return "体力只够走到猎场，带上口粮才能打猎。";
    if (by_clock < by_strength) return format_text("今天的时间还够在林中走%d米。", by_clock);
    return format_text("体力还够在林中走%d米，带上口粮能走得更远。", by_strength);
}

void Destinations::_open_woods() {
    static const std::string WOODS = "hunting_woods";
    const Trip trip = _quote(WOODS);
    auto& card =
        _panel.open_card({.title = ExplorationLocations::place(WOODS).name, .name = "HuntingDestination"});
    Column& rows = card.column();
    ExplorationScenery::add_to(rows, ExplorationScenery::texture(WOODS), PICTURE_HEIGHT);
    LocationCard::text(rows, "林间空地与灌木掩体", 20);
    std::vector<std::string> names;
    for (const GameAnimal& animal : Hunting::animals()) names.push_back(animal.name);
    LocationCard::text(
        rows,
        "抵达后选择随身弓、弩或枪械。\n左侧摇杆自由移动，松手停步，右侧滑动转向，右下角射击。\n"
        "击倒后走近搜索，收取物资。");
    LocationCard::text(
        rows,
        "可遇见：" + joined(names, "、") + "。\n行走与采集消耗体力；靠得越近、走动越明显，越容易惊动动物。",
        15);
    LocationCard::text(rows, format_text("前往 %d分钟 · 体力%d%s\n返回 %d分钟 · %s", trip.there, trip.stamina,
                                         fuel_of(trip.fuel, " · "), trip.back, trip.vehicle));
    LocationCard::text(rows,
                       format_text("在林中每走1米花1分钟；每走%d米，回家再多花1分钟。",
                                   HuntingTrail::METRES_FOR_MINUTE_BACK),
                       15);
    const DayCycle& cycle = _panel.game.cycle;
    const Int by_strength = HuntingTrail::metres_for(cycle.survival().stamina - trip.stamina),
              by_clock = HuntingTrail::metres_within(GameState::MIDNIGHT - 1 - cycle.state.minute -
                                                     trip.there - trip.back);
    LocationCard::text(rows, tell_reach(cycle, by_strength, by_clock), 15, "HuntingReach");
    const std::string refusal = _refusal(WOODS);
    if (!refusal.empty()) LocationCard::text(rows, refusal, 15);
    if (!Hunting::is_armed(_panel.game.cycle)) {  // he would walk there for nothing
        LocationCard::text(rows, "打猎要带弓、弩或枪，还要有配套的箭或子弹。现在还没带齐。", 15,
                           "HuntingUnarmed");
        if (!_panel.game.cycle.is_away())
            LocationCard::action(rows, "准备行装", "HuntingPrepareLoadout",
                                 [this] { _panel.departure.open(); });
    }
    LocationCard::action(
        rows, "进入猎场 →", "DepartHuntingWoods", [this] { _panel.departure.attempt(WOODS, false); }, true)
        .set_enabled(refusal.empty());
}
