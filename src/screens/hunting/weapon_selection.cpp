#include "screens/hunting/weapon_selection.h"

#include <algorithm>

#include "base/text.h"
#include "engine/label.h"
#include "rules/day/explore_action.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapons.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/outing_clock.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/smooth_scroll.h"

using ExpeditionTheme::add_text, FieldUiStyle::add_action;

WeaponSelection::WeaponSelection(ExplorationPanel& owner)
    : FieldModal({.name = "HuntingWeaponSelection",
                  .title = "选择狩猎武器",
                  .greatest = {426, 640},
                  .closes_from_beside = false}),
      _panel(owner) {
    add_text(content(), "使用本次携带的武器和对应弹药。", 16);
    _add_choices();
    const bool is_first = Hunting::data(_panel.game.cycle).is_nothing();
    _accept = &add_action(content(), is_first ? "开始狩猎" : "使用这件武器", "HuntingBegin",
                          [this] { _begin(); }, {.primary = true, .font = 18, .height = 54});
    _accept->set_enabled(_chosen != 0);
    add_action(content(), "返回猎场", "HuntingSelectionBack", [this] { close(); });
    on(closed, [this] { _panel.close_card(); });
}

static std::string describe(const DayCycle& cycle, const Value& item) {
    const WeaponProfile weapon = Weapons::profile(item);
    std::string text = format_text("%s · 耐久%d\n%s · 已装%d / 备用%d", ItemCatalog::name_of(item["kind"]),
                                   weapon.durability, ItemCatalog::name_of(weapon.ammo),
                                   item["state"]["loaded"].whole(), Hunting::reserve(cycle, weapon.ammo));
    if (weapon.ammo == "shell") text += "\n霰弹会损坏皮毛";
    return text;
}

void WeaponSelection::_add_choices() {
    const DayCycle& cycle = _panel.game.cycle;
    const std::vector<Value> weapons = Hunting::candidates(cycle);
    if (weapons.empty()) {
        add_text(content(), "没有携带远程武器。\n先回店准备弓、弩或枪械，以及对应弹药。", 17);
        return;
    }
    auto& list = content().add<SmoothScroll>("HuntingWeapons");
    list.set_growing(true);
    auto& choices = list.add<Column>(8.f);
    for (const Value& item : weapons) {
        const Int uid = item["uid"].whole();
        const std::string refusal = Hunting::weapon_error(cycle, uid);
        std::string text = describe(cycle, item);
        if (!refusal.empty()) text += "\n" + refusal;
        auto& choice = choices.add<Button>(text, format_text("HuntingWeapon_%d", uid));
        choice.set_least_size({0, 75});
        choice.wrap();
        _choices.emplace_back(uid, &choice);
        choice.set_enabled(refusal.empty(), refusal);
        on(choice.pressed, [this, uid] { _choose(uid); });
        if (refusal.empty() && _chosen == 0) _chosen = uid;
    }
    _choose(_chosen);
}

void WeaponSelection::_choose(Int uid) {
    _chosen = uid;
    for (const auto& [weapon, button] : _choices) ExpeditionTheme::tile(*button, weapon == uid);
}

// One step, so that he doesn't wait until the device has the first.
void WeaponSelection::_begin() {
    _panel.clock.finish();
    Main& game = _panel.game;
    const auto choose = [weapon = _chosen](DayCycle& copy) {
        Dict told;
        const std::string refusal = try_explore_action(copy, "hunting_select", weapon, told);
        const bool begins = refusal.empty() && Hunting::data(copy)["phase"] == "ready";
        return begins ? try_explore_action(copy, "hunting_next", false, told) : refusal;
    };
    const std::string refusal =
        game.perform([&] { return game.cycle.act(game.save_store, choose, DayCycle::Levels::silent); });
    refusal.empty() ? close() : set_status(refusal);
}
