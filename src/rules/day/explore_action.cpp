/*
 * Carries out what the player asks for by name, and passes on what came of it. explore_action has
 * the cycle try the action on a copy, where try_explore_action looks for the name in the tables,
 * then among the battle commands, then among the hunting ones. Messages and reports travel beside
 * the saved world in a Dict, and reach the live state only when the action was not refused.
 */
#include "rules/day/explore_action.h"

#include <algorithm>

#include "base/text.h"
#include "rules/business/weekly_business.h"
#include "rules/combat/combat_audio_events.h"
#include "rules/day/explore_tables.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/hunting/hunting.h"
#include "rules/trade/trading.h"
#include "rules/trips/field_context.h"
#include "rules/trips/freight_trade.h"

namespace {

// Commands that a fight understands by itself.
constexpr std::string_view BATTLE_COMMANDS[] = {"tick",   "pause",   "target", "weapon",
                                                "reload", "retreat", "remote", "throw"};

const ExploreAction* find_action(const std::string& name) {
    // The first match wins: a name in two tables would run the one from the earlier table.
    for (const auto& table : {BOX_ACTIONS, FARM_ACTIONS, FACILITY_ACTIONS, PERSONAL_ACTIONS, OUTING_ACTIONS,
                              MERCHANT_ACTIONS, FREIGHT_ACTIONS, FISHING_ACTIONS}) {
        const auto found = std::ranges::find(table, name, &ExploreAction::name);
        if (found != table.end()) return &*found;
    }
    return nullptr;
}

std::string carry_out(DayCycle& shop, const std::string& action, const Value& argument) {
    if (const ExploreAction* found = find_action(action)) return found->run(shop, argument);
    if (std::ranges::find(BATTLE_COMMANDS, action) != std::end(BATTLE_COMMANDS))
        return shop.exploration().battle_action(action, argument);
    // Tried last, so a table can take over a single hunting_ name.
    if (action.starts_with("hunting_")) return Hunting::apply(shop, action, argument);
    return "未知探索操作。";
}

}  // namespace

bool is_fighting(const DayCycle& shop) {
    // Either the outing itself is in combat, or a freight trip has come to its battle.
    return shop.exploration().record["status"] == "combat" || FreightTrade::is_at(shop.state, "battle");
}
bool is_on_route(const DayCycle& shop) { return shop.exploration().record["status"] == "route"; }
bool is_trading(const DayCycle& shop) { return !shop.trading.basket.empty(); }
std::string carried_bag(const DayCycle& shop) {
    return shop.state.inner_id(field_context(shop.exploration()).bag);
}

DayCycle::Levels levels_of(const std::string& action) {
    const ExploreAction* found = find_action(action);
    // Battle and hunting commands that stand in no table are silent.
    return found ? found->levels : DayCycle::Levels::silent;
}

std::string try_explore_action(DayCycle& copy, const std::string& action, const Value& argument, Dict& told) {
    if (std::string refusal = field_refusal(copy.exploration(), action); !refusal.empty()) return refusal;
    std::string refusal = carry_out(copy, action, argument);
    // Done after a refusal too, as the action may have changed the copy halfway.
    ExplorationStages::sync(copy.exploration());
    // Taken out here, because the copy does not outlast the trial.
    told = copy.state.side_values;
    return refusal;
}

void tell_explore_action(GameState& state, const Dict& told) {
    // Set even when there is nothing to say, so that the message of an earlier action does not
    // linger.
    state.side_values.set("quick_action_message", told.get("quick_action_message", ""));
    // Unlike the message, an older report stays when there is no new one.
    for (const KeyView& report : {KeyView("fishing_cast"), KeyView("fishing_landing")})
        if (told.has(report)) state.side_values.set(report, told[report]);
    for (const Value& event : told["combat_audio_events"].list())
        CombatAudioEvents::emit(state, event["action"], event["kind"]);
}

std::string explore_action(DayCycle& cycle, SaveStore& store, const std::string& action,
                           const Value& argument) {
    if (cycle.weekly().ended()) return DayCycle::LEASE_ENDED;
    Dict told;
    std::string refusal = cycle.act(
        store, [&](DayCycle& copy) { return try_explore_action(copy, action, argument, told); },
        levels_of(action));
    // After a refusal told may be filled, but is dropped.
    if (refusal.empty()) tell_explore_action(cycle.state, told);
    return refusal;
}
