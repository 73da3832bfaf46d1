/*
 * Plays one fight from a line of words: it sets up a small game state, packs a bag, starts the
 * battle and puts the combat page on top. What the player does and the passing of time both end in
 * _act, which changes _battle, hands the page a new view of it and checks whether the fight is
 * over. Time stands still while the battle is paused or the retreat question is open.
 */
#include "ring.h"

#include <sstream>

#include "base/text.h"
#include "rules/combat/combat.h"
#include "rules/items/weapons.h"
#include "screens/kit/exploration_confirmation.h"

static constexpr double TICK_SECONDS = 0.1;
static const Cell BAG{8, 10};

Ring::Ring(const std::string& encounter) : Control("Ring") {
    fill();
    processing = true;
    _state.individual_items = true;
    const auto add_grid = [this](const std::string& kind, Cell size) {
        _state.inventories.set(kind, Dict{{"size", size}, {"kind", kind}, {"owner", 0}});
    };
    add_grid("shop", {20, 20});
    add_grid("hands", {24, 12});
    add_grid("worn", {2, 2});
    _bag = _state.add_item("bag", "shop", {0, 0});
    _state.inventories.edit(_state.inner_id(_bag))["size"] = BAG;

    std::istringstream words(encounter);
    std::string place = "homes";
    Int threat = 1, seed = 1;
    // Words that are missing leave the defaults: "homes" alone gives threat 1, seed 1 and an empty
    // bag.
    words >> place >> threat >> seed;
    for (std::string thing; words >> thing;) _pack(thing);
    _battle = Combat::new_battle_five(place, 100, threat, seed);
    // Comes after the packing, so that there is something in the bag to choose from.
    Combat(_state, _state.inner_id(_bag), _battle).choose_initial();

    CombatHost host;
    host.act = [this](const std::string& action, const Value& argument, const CombatHost::Answer& answer) {
        answer(_act(action, argument));
    };
    host.retreat = [this] { _ask_to_retreat(); };
    // The host's answers go through _page, so none of them may be called before this assignment is
    // done.
    _page = &add<CombatPage>(place, host, _shown());
    _page->fill(12);
}

void Ring::_pack(const std::string& thing) {
    const std::string kind = thing.substr(0, thing.find(':'));
    Int count = kind == thing ? 1 : std::atoi(thing.c_str() + kind.size() + 1);
    const WeaponProfile* weapon = Weapons::base_profile(kind);
    Dict properties;
    // For a gun with a magazine the number means rounds: "pistol:6" becomes one pistol with 6
    // loaded, and a bare "pistol" has 1.
    if (weapon && weapon->has_magazine()) properties.set("loaded", std::exchange(count, 1));
    const std::string bag = _state.inner_id(_bag);
    // Splits what exceeds a stack: with a limit of 5, 12 would become 5, 5 and 2. The spot is
    // looked up anew each time, as the last stack took the former one.
    for (const Int limit = _state.stack_limit(kind); count > 0; count -= limit) {
        const GameState::Spot spot = _state.first_spot(kind, bag);
        _state.add_item(kind, bag, spot.cell, std::min(count, limit), properties, spot.rotated);
    }
}

CombatPage::Fight Ring::_shown() const {
    return std::make_shared<ShownFight>(_state, _state.inner_id(_bag), _battle);
}

std::string Ring::_act(const std::string& action, const Value& argument) {
    std::string refusal = Combat(_state, _state.inner_id(_bag), _battle).act(action, argument);
    _page->refresh(_shown());
    if (_battle["status"] == "fighting") return refusal;
    processing = false;
    const Value result = _battle;
    // Told later and from a copy, because the listener in window.cpp frees the ring, which is
    // still at work in this call.
    later([this, result] {
        over(format_text("%s：第 %d 刻，生命 %d", result["status"], result["ticks"], result["health"]));
    });
    return refusal;
}

void Ring::process(double seconds) {
    if (_battle["paused"].flag() || _is_asked) return;
    _until_tick -= seconds;
    if (_until_tick > 1e-6) return;
    // Adding instead of resetting keeps the remainder: with frames of 0.04 the first ticks and
    // leaves 0.06, the third reaches -0.02, ticks and leaves 0.08.
    _until_tick += TICK_SECONDS;
    _act("tick", _state.inventories["shop"].get("combat_speed", 1));
}

void Ring::_ask_to_retreat() {
    _is_asked = true;
    auto& question = add<ExplorationConfirmation>();
    question.dialog_text = _shown()->rules.retreat_hint();
    on(question.canceled, [this] { _is_asked = false; });
    on(question.confirmed, [this] {
        _is_asked = false;
        _page->dispatch("retreat");
    });
    question.popup_centered();
}

bool Ring::back() {
    _page->dispatch("pause", true);
    return true;
}
