#include "screens/hunting/hunting_pack.h"

#include "base/text.h"
#include "engine/containers.h"
#include "rules/expedition/exploration.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapons.h"
#include "screens/day/main.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/field_equipment.h"
#include "screens/expedition/field_pack.h"
#include "screens/expedition/found_things.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/illustrated_grid.h"

using ExpeditionTheme::add_text, FieldUiStyle::add_action;

HuntingPack::HuntingPack(ExplorationPanel& owner) : SmoothScroll("HuntingPack"), _panel(owner) {
    constexpr float EDGE = 40;
    set_growing(true);  // he may carry many weapons
    auto& rows = add<Column>(8.f);
    _weapons = &rows.add<Column>(8.f);
    const GameState& state = _panel.game.state;
    const Cell cells = state.inventories[_panel.outing.bag_grid()]["size"].cell();
    add_text(rows, format_text("背包 %d × %d · 点击格子查看物品", Int{cells.x}, Int{cells.y}), 15);
    _bag = &rows.add<IllustratedGrid>("HuntingPackGrid");
    _bag->warm_grid = true;
    _bag->across = Fit::center();
    _bag->set_least_size(cells * EDGE);
    on(_bag->cell_selected, [this](Cell cell) {
        _panel.equipment.inspect_item(_panel.game.state.item_at(_panel.outing.bag_grid(), cell));
    });
    refresh();
}

void HuntingPack::refresh() {
    const DayCycle& cycle = _panel.game.cycle;
    const GameState& state = _panel.game.state;
    const Value& weapon = state.item(Hunting::data(cycle)["weapon"].whole());
    _weapons->free_children();
    add_text(
        *_weapons,
        weapon.is_nothing() ? "尚未选择狩猎武器" : "当前狩猎武器：" + ItemCatalog::name_of(weapon["kind"]),
        18)
        .name = "HuntingPackWeapon";
    add_text(*_weapons, "背包已暂停狩猎、技能和武器准备\n换枪至少1秒，保留原有冷却；关闭背包后继续。", 15);
    for (const Value& item : Hunting::candidates(cycle)) _add_weapon(item);

    const WeaponProfile profile = Weapons::profile(weapon);
    auto& load = add_action(*_weapons, "装填", "HuntingPackPreload", [this] { _do("hunting_reload"); });
    load.tooltip = "只装填当前狩猎武器，关闭背包后继续准备";
    load.set_enabled(profile.has_magazine() && !Hunting::data(cycle)["volley"].flag(),
                     profile.draw ? "弓箭直接消耗随身箭矢。" : "先选好武器；正在射击标记时，打完再装填。");
    const std::string bag = _panel.outing.bag_grid();
    _bag->show_inventory(state.inventories[bag]["size"].cell(), state.contents(bag), 0, state.day);
}

void HuntingPack::_add_weapon(const Value& item) {
    const DayCycle& cycle = _panel.game.cycle;
    const Int uid = item["uid"].whole();
    const bool is_chosen = Hunting::data(cycle)["weapon"] == uid;
    std::string refusal = Hunting::weapon_error(cycle, uid);
    std::string text = format_text("%s · %s\n已装%d / 备用%d", is_chosen ? "使用中" : "换用",
                                   ItemCatalog::name_of(item["kind"]), item["state"]["loaded"].whole(),
                                   Hunting::reserve(cycle, Weapons::profile(item).ammo));
    if (!refusal.empty()) text += "\n" + refusal;
    if (refusal.empty() && is_chosen) refusal = "正在使用这件武器。";
    if (refusal.empty() && Hunting::data(cycle)["volley"].flag()) refusal = "正在射击标记，结束后再换武器。";
    auto& button = add_action(*_weapons, text, format_text("HuntingPackSelect_%d", uid),
                              [this, uid] { _do("hunting_select", uid); }, {.height = 52});
    button.wrap();
    button.set_enabled(refusal.empty(), refusal);
}

void HuntingPack::_do(const char* action, const Value& argument) {
    _panel.dispatch(action, argument,
                    [&pack = _panel.pack](const std::string& refusal) { pack.tell(refusal); });
}
