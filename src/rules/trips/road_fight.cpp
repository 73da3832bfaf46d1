#include "rules/trips/road_fight.h"

#include <algorithm>

#include "base/chance.h"
#include "base/text.h"
#include "rules/combat/combat.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/equipment_insurance.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/survival.h"
#include "rules/shop/shop_quick_actions.h"
#include "rules/trips/carried.h"
#include "rules/trips/freight_delivery.h"
#include "rules/trips/freight_departure.h"
#include "rules/trips/freight_trade.h"
#include "rules/trips/vehicles.h"

namespace FreightTrade {

static std::string bag_grid(const GameState& state) { return state.inner_id(trip(state)["bag"].whole()); }

void begin_battle(DayCycle& cycle, const std::string& where) {
    GameState& state = cycle.state;
    Survival& player = cycle.survival();
    const Value call = trip(state)["demand"];
    const Int seed = sum(call["seed"].whole(), where == "gate" ? 1 : 0);
    Dict battle = Combat::new_battle_five("freight_" + where, player.health, call["threat"].whole(), seed);
    battle.set("paused", true);
    battle.set("injured", player.injured);
    battle.set("protected_wounds", std::exchange(player.antiseptic, false));
    const Edit trip = edit_data(state)["trip"];
    trip["status"] = "battle";
    trip["battle_where"] = where;
    trip["battle"] = battle;
    Combat(state, bag_grid(state), trip["battle"]).choose_initial();
}

std::string fight(DayCycle& cycle, const Value& step) {
    constexpr Int TICKS_A_MINUTE = 20, LATEST = 1740;
    GameState& state = cycle.state;
    if (!is_at(state, "battle")) return "当前没有货运战斗。";
    const Edit trip = edit_data(state)["trip"], battle = trip["battle"];
    const Int minutes_before = battle["ticks"].whole() / TICKS_A_MINUTE;
    if (std::string refusal = Combat(state, bag_grid(state), battle).act(step["action"], step["argument"]);
        !refusal.empty())
        return refusal;
    state.minute = std::min(LATEST, state.minute + battle["ticks"].whole() / TICKS_A_MINUTE - minutes_before);
    cycle.survival().health = std::max<Int>(1, battle["health"].whole());
    cycle.survival().injured = battle["injured"].flag();

    const std::string status = battle["status"];
    if (status == "won") {
        if (trip["battle_where"] == "gate") trip["gate"] = false;
        arrive(cycle);
    }
    if (is_one_of(status, {"lost", "escaped"})) return_home(cycle, status);
    return "";
}

// Coming home.

Int lose_cargo(GameState& state) {
    const Value trip = FreightTrade::trip(state), &call = trip["demand"];
    std::vector<Int> stacks;
    Int total = 0;
    for (const Value& item : state.contents(Vehicles::cargo_id(FreightDelivery::trip_vehicle(trip)))) {
        if (!item["inner"].text().empty() || ShopQuickActions::is_protected(item)) continue;
        stacks.push_back(item["uid"].whole());
        total += item["quantity"].whole();
    }
    if (total == 0) return 0;
    std::ranges::sort(stacks);
    Random random(text_hash(format_text("freight-loss:%d:%d:%d:%s", call["seed"], call["day"], call["id"],
                                        trip.get("supplier", "delivery"))));
    const Int percent = random.whole(10, 30);
    const Int lost = std::min((total * percent + 99) / 100, std::max<Int>(1, total - 1));
    for (Int gone = 0; gone < lost; ++gone) {
        Int pick = random.whole(0, total - gone - 1);
        for (Int uid : stacks) {
            pick -= state.item(uid)["quantity"].whole();
            if (pick >= 0) continue;
            ShopQuickActions::take(state, uid, 1);
            break;
        }
    }
    return lost;
}

static Int cargo_units(const GameState& state) {
    const Value trip = FreightTrade::trip(state);
    Int units = 0;
    for (const std::string& grid :
         Carried::inventories(state, trip["bag"].whole(), FreightDelivery::trip_vehicle(trip)))
        for (const Value& item : state.contents(grid)) units += item["quantity"].whole();
    return units;
}

static constexpr std::string_view DEFEAT = "战败，被迫回家。";
bool was_defeated(const GameState& state) {
    return data(state)["last_result"].text().find(DEFEAT) != std::string::npos;
}

std::string defeat_of_today(const GameState& state) {
    const bool is_fresh = was_defeated(state) && data(state)["lost_day"] == state.day;
    return is_fresh ? data(state)["last_result"].text() : "";
}

static std::string closing_line(const GameState& state, const std::string& outcome, Int lost) {
    const Value trip = FreightTrade::trip(state);
    const bool buys = is_purchase(trip);
    if (outcome == "home" && buys)
        return trip["spent"].whole() > 0 ? format_text("采购结束，已支付%d，货物保留在货箱。", trip["spent"])
                                         : "采购结束，这趟什么也没买。";
    if (outcome == "home") return format_text("送货结束，收入%d，剩余货物原样带回。", trip["earned"]);
    if (outcome == "escaped")
        return buys ? "采购中止。已撤退回家，货箱里的货物保留。" : "已撤退回家，本次交货中止，携带货物保留。";
    const bool has_cargo = FreightDelivery::trip_vehicle(trip) != "walk";
    return (buys ? "采购中止。" : "") + std::string(DEFEAT) +
           (has_cargo ? format_text("随机损失%d件货物，剩余%d件。", lost, cargo_units(state)) : "") +
           "随身装备和包内物资已丢失，空背包已带回。";
}

// An outing that waited for him ends, too. What lies in the vehicle stays there.
static void end_outing(DayCycle& cycle, const std::string& outcome, Int lost) {
    Exploration& outing = cycle.exploration();
    if (!outing.active()) return;
    ExplorationStages::finish_return(outing, outcome);
    outing.settle_return_loot(outcome);
    outing.end({{"outcome", outcome}, {"health", cycle.survival().health}, {"lost", lost}, {"ticks", 0}});
}

void return_home(DayCycle& cycle, const std::string& outcome) {
    GameState& state = cycle.state;
    const bool is_lost = outcome == "lost";
    Int lost = 0;
    if (is_lost) {
        lost = lose_cargo(state);
        EquipmentInsurance::lose_belongings(state, trip(state)["bag"].whole(), {});
        cycle.survival().health = Survival::AFTER_A_DEFEAT;
        edit_data(state)["lost_day"] = state.day;
    }
    state.minute =
        std::min(GameState::LAST_MINUTE, state.minute + FreightDelivery::trip_minutes(trip(state)));
    edit_data(state)["last_result"] = closing_line(state, outcome, lost);
    end_outing(cycle, is_lost ? "defeated" : "returned", lost);
    edit_data(state)["trip"] = Dict();
}

std::string drive_home(DayCycle& cycle, const Value& /*nothing*/) {
    if (!is_at(cycle.state, "trade")) return "请先处理道路/入口威胁；战斗中可尝试撤退。";
    return_home(cycle, "home");
    return "";
}

}  // namespace FreightTrade
