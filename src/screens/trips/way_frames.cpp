#include "screens/trips/way_frames.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/business/world_events.h"
#include "rules/combat/combat_equipment.h"
#include "rules/expedition/exploration.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_demand_limits.h"
#include "rules/trips/freight_departure.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/way.h"
#include "screens/art/approved_art.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/trips/trip_gear.h"

using namespace FreightTrade;

static constexpr float TEXT = 15;

static Label& tell(Column& rows, const std::string& text, const char* name,
                   Color color = ExpeditionTheme::INK) {
    Label& line = LocationCard::text(rows, text, TEXT, name);
    line.style->color = color;
    return line;
}

Column& WayFrames::add(Column& rows, const std::string& name) {
    constexpr float MARGIN = 8, GAP = 5;
    return rows.add<Panel>(ExpeditionTheme::resource(MARGIN), name).add<Column>(GAP);
}

// The goods

static const char* picture_of(const std::string& category) {
    static constexpr std::pair<const char*, const char*> PICTURES[] = {
        {"food", "biscuit"}, {"water", "water"}, {"medical", "medkit"}, {"weapon", "pistol"}};
    const auto found = std::ranges::find(PICTURES, category, &std::pair<const char*, const char*>::first);
    return found == std::end(PICTURES) ? "crate" : found->second;
}

void WayFrames::add_wanted(Column& frame, const Value& call) {
    constexpr Size PICTURE{40, 40};
    const Dict limits = FreightDemandLimits::limits(call);
    auto& row = frame.add<Row>(8.f, "FreightDemandQuantity");
    for (const Value& category : call["categories"].list()) {
        auto& goods = row.add<Row>(6.f);
        goods.fill_row();
        goods.add<PictureView>(ApprovedArt::texture(std::string("items/") + picture_of(category)), PICTURE);
        LocationCard::text(goods,
                           format_text("%s\n%d/%d份", FreightDemandLimits::find(category)->name,
                                       FreightDemandLimits::remaining(call, category), limits[category]),
                           TEXT)
            .fill_row();
    }
}

// The way

// What he orders comes the next morning at the earliest, which is too late for a call that ends before.
static std::string fuel_on_sale(const Main& game, const Value& call) {
    const Int delay = WorldEvents::delivery_delay(game.state), arrival = game.state.day + 1 + delay;
    if (!TripGear::has_telephone(game) || call.get("expires", arrival) < arrival) return "燃油补给站有卖。";
    return delay > 0 ? "打电话订购，后天送到。" : "打电话订购，次日送到。";
}

// He hears of it while there is still some left.
static std::string fuel_advice(const Main& game, const Value& quote) {
    const Int needed = way_of(quote).fuel, stock = quote["available"].whole(), left = stock - needed;
    if (quote["origin"] != "shop" || needed == 0 || left >= needed) return "";
    const std::string at_hand = TripGear::fuel_at_hand(game, left < 0 ? -left : needed - left);
    if (!at_hand.empty()) return left < 0 ? at_hand : "";
    const std::string more = fuel_on_sale(game, left < 0 ? quote["demand"] : Value());
    if (left > 0) return format_text("出发后家里只剩%d份燃料，", left) + more;
    if (left == 0) return "这趟会用完家里的燃料，" + more;
    return (stock > 0 ? format_text("家里能用的燃料剩%d份，", stock) : "家里没有能用的燃料，") + more;
}

// Whoever would be home in time, but not with what a camp takes, is refused: then he reads why.
static std::string time_at_home(const GameState& state, const Value& quote, const Way& way) {
    const Int home = state.minute + way.minutes + way.return_minutes;
    const bool only_lacks_time_to_sell =
        !quote["demand"].empty() && home <= LATEST_AT_HOME && home + TIME_TO_SELL > LATEST_AT_HOME;
    return only_lacks_time_to_sell ? format_text("卖货另留%d分钟", TIME_TO_SELL)
                                   : format_text("最早%s到家", state.time_text(home));
}

void WayFrames::add_cost(Column& frame, const ExplorationPanel& panel, const Value& quote) {
    const GameState& state = panel.game.state;
    const Way way = way_of(quote);
    tell(frame,
         format_text("前往%d分钟 · 回家%d分钟 · 补足燃料%d份", way.minutes, way.return_minutes, way.fuel),
         "FreightTransportCost");
    tell(frame, format_text("本次赶路消耗%d点体力 · ", way.stamina) + time_at_home(state, quote, way),
         "FreightEffort");
    if (const std::string& refusal = quote["error"]; !refusal.empty())
        tell(frame, refusal, "FreightRefusal", ExpeditionTheme::WARNING);
    if (const std::string advice = fuel_advice(panel.game, quote); !advice.empty())
        tell(frame, advice, "FreightFuelAdvice", ExpeditionTheme::GOLD);
}

// Its dangers

static std::string risk_of(const Level& level) {
    const bool is_certain = level.attacks % 100 == 0;
    return std::string("路况：") + level.risk + (is_certain ? "" : format_text("（约%d%%）", level.attacks));
}

// Whoever has to fight with his fists mostly loses all that he carries.
static void warn_unarmed(Column& frame, const ExplorationPanel& panel) {
    const GameState& state = panel.game.state;
    if (CombatEquipment::is_armed(state, state.inner_id(panel.bag_uid))) return;
    std::string text = "⚠ 尚未装备武器，遇敌将空手战斗。";
    if (!panel.game.cycle.is_away()) text += "可在店里" + TripGear::where_to_pack(panel.game) + "带上。";
    tell(frame, text, "FreightUnarmed", ExpeditionTheme::WARNING);
}

static const char* in_an_ambush(const std::string& vehicle, Int condition) {
    if (vehicle == "walk") return "遇袭直接战斗，武器和弹药放在随身背包。";
    if (!FreightDelivery::driving(vehicle)) return "没有封闭驾驶室，遇袭就下车战斗，武器和弹药放在随身背包。";
    return condition > 0 ? "遇袭可驾车突围，耐久耗尽后下车战斗。" : "货车耐久已耗尽，遇袭只能下车战斗。";
}

void WayFrames::add_dangers(Column& rows, const ExplorationPanel& panel, const Value& call,
                            const std::string& vehicle) {
    const Level& level = level_of(call);
    const Int condition = data(panel.game.state).get("condition", 100);
    const bool drives = FreightDelivery::driving(vehicle);
    Column& frame = add(rows, "FreightDangers");
    tell(frame, risk_of(level), "FreightMapRisk");
    if (level.attacks == 100)
        tell(frame,
             drives ? "围堵密集，非货车司机容易被迫下车，请带武器弹药。" : "路上僵尸很密。请带武器和弹药。",
             "FreightExtremeWarning");
    if (level.attacks > 0)
        warn_unarmed(frame, panel);
    else
        tell(frame, "这条路不会遇袭。下面几条，走危险的路时才用得上。", "FreightSafeRoad");
    tell(frame, in_an_ambush(vehicle, condition), "FreightAmbush");
    tell(frame,
         "战败被迫回家：丢随身装备和包内物资，空背包带回；载具货物随机丢约10%～30%，至少1件，留用的不丢。",
         "FreightFailureRule");
    if (drives)
        tell(frame,
             format_text(
                 "货车耐久%d/100 · 撞一次掉一截，%s。", condition,
                 TripGear::has_telephone(panel.game) ? "回家后用零件和现金能修" : TripGear::MENDED_ELSEWHERE),
             "FreightCondition");
    if (panel.outing.active() && !panel.outing.record["insurance"].empty())
        tell(frame, "装备保险只赔探索地点的战败，这条路上不赔。", "FreightInsurance");
}
