// He walks to the nearest place that isn't searched yet, as long as it isn't too dangerous, takes what fits
// and is back before noon. Whoever bars his way he fights, unless it goes badly.
#include <algorithm>

#include "rules/combat/home_equipment.h"
#include "rules/combat/medical.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/exploration_geography.h"
#include "rules/expedition/exploration_stages.h"
#include "rules/expedition/survival.h"
#include "rules/items/weapons.h"
#include "shopkeeper.h"

// For steps that have to succeed: a refusal is passed to _must under the action's name. Where a
// refusal is acceptable, the code calls explore_action itself and drops the answer.
void Shopkeeper::_explore(const char* action, const Value& argument) {
    _must(action, explore_action(_cycle(), _store, action, argument));
}

// Picks the usable melee weapon with the most damage among those within reach. Of two equal ones
// the first found stays, and one without damage is never taken.
void Shopkeeper::_take_a_weapon() {
    const GameState& state = _state();
    Int best = 0, damage = 0;
    for (const auto& [uid, item] : state.items().dict()) {
        const WeaponProfile weapon = Weapons::profile(item);
        if (!weapon.usable || !weapon.is_melee() || !HomeEquipment::accessible(state, uid.whole())) continue;
        if (weapon.damage > damage) best = uid.whole(), damage = weapon.damage;
    }
    // If the best one is already in his hands, no action is needed.
    if (best > 0 && state.item(best)["inventory"] != "hands")
        _explore("home_weapon", Dict{{"uid", best}, {"slot", 0}});
}

// His condition is checked before each item, so he stops using medicine as soon as he is well.
// Uninjured at health 81 he takes nothing, at 80 he still does.
void Shopkeeper::_dress_the_wound() {
    const Survival& player = _cycle().survival();
    for (Int uid : _state().uids()) {
        if (!player.injured && player.health > 80) return;
        if (Medical::usable(_state().item(uid)["kind"])) explore_action(_cycle(), _store, "medicine", uid);
    }
}

// Chooses the goal, departs, and then repeats a fight step or a search step until the expedition
// is over or a fault turns up. Without the bag in the shop he stays at home.
void Shopkeeper::_go_out() {
    const Exploration& town = _cycle().exploration();
    const Int bag = _state().first_of("bag");
    if (_state().item(bag)["inventory"] != "shop") return;
    _dress_the_wound();
    _take_a_weapon();
    std::string nearest;
    for (const std::string& place : town.known_places()) {
        const bool is_worth_it =
            ExplorationStages::supported(place) && !ExplorationStages::finished(town, place);
        if (!is_worth_it || town.danger_for(place, _state().minute) > 3) continue;
        if (!town.departure_error(bag, _cycle().phase, place).empty()) continue;
        if (nearest.empty() ||
            ExplorationGeography::distance_metres(place) < ExplorationGeography::distance_metres(nearest))
            nearest = place;
    }
    if (nearest.empty()) return;
    ++outings;
    // Insurance is an extra: he takes it only if the departure is also allowed with it and he has
    // more than 200, otherwise he goes without.
    const bool insured =
        town.departure_error(bag, _cycle().phase, nearest, true).empty() && _state().cash > 200;
    _explore("depart", Dict{{"bag", bag}, {"place", nearest}, {"insured", insured}});
    while (fault.empty() && town.active()) town.record["status"] == "combat" ? _fight() : _search_and_go_on();
    if (town.record["result"]["outcome"] == "defeated") ++defeats;
}

// Handles one node: searches what his stamina allows, then either moves on or turns back. Stamina
// is read again for each point, because the search before it may have used some.
void Shopkeeper::_search_and_go_on() {
    constexpr Int NOON = 720;
    const Exploration& town = _cycle().exploration();
    const auto has_room = [&] { return explore_action(_cycle(), _store, "collect_all", {}).empty(); };
    bool is_full = false;
    const List points = town.search_points();
    for (const Value& point : points.list()) {
        if (point["searched"].flag() || _cycle().survival().stamina < point["cost_stamina"].whole()) continue;
        _explore("search_point", point["id"]);
        // Finds are counted by how much the loot list grows while collecting, so what is left
        // behind for want of room doesn't count.
        const Int before = town.record["loot_uids"].size();
        is_full = !has_room();
        finds += town.record["loot_uids"].size() - before;
    }
    // The advance is itself an action and therefore stands last: it is carried out only if he has
    // room, it is before minute 660 (11:00) and his stamina is at least 50. If it is refused, he
    // goes home.
    const bool goes_on = !is_full && _state().minute < NOON - 60 && _cycle().survival().stamina >= 50 &&
                         explore_action(_cycle(), _store, "advance", town.current_node()).empty();
    if (!goes_on) _explore("return_to_shop", true);
}

// One step of the fight; _go_out calls it again while the combat lasts. The status is read anew
// after each action, since any of them may have ended the combat, and a tick would then be a
// fault.
void Shopkeeper::_fight() {
    const Value battle = _cycle().exploration().record["battle"];
    if (battle["preparation"].flag()) _explore("pause", false);
    const bool is_in_trouble = battle["health"].whole() < 35 && battle["retreat"].whole() == 0;
    if (_cycle().exploration().record["status"] != "combat") return;
    if (is_in_trouble) explore_action(_cycle(), _store, "retreat", {});  // he may have to wait for his breath
    if (_cycle().exploration().record["status"] == "combat") _explore("tick", 20);
}
