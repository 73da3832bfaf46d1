#include "screens/expedition/field_pack.h"

#include "base/text.h"
#include "engine/scroll_area.h"
#include "rules/combat/combat_equipment.h"
#include "rules/expedition/exploration.h"
#include "rules/hunting/hunting.h"
#include "rules/items/item_catalog.h"
#include "rules/trips/carried.h"
#include "screens/combat/combat_backpack.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/field_equipment.h"
#include "screens/expedition/found_things.h"
#include "screens/expedition/rations.h"
#include "screens/hunting/hunting_pack.h"
#include "screens/kit/field_modal.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/kit/touch_action_button.h"

static Button& add_button(Control& parent, const std::string& caption, const std::string& name,
                          std::function<void()> pressed, bool primary = false) {
    return FieldUiStyle::add_action(parent, caption, name, std::move(pressed),
                                    {.primary = primary, .font = 15});
}

void FieldPack::open(bool cargo) {
    if (_panel.is_playing()) return;
    close();
    auto& pack = _panel.add<FieldModal>(FieldModal::Shape{.name = "RoutePack", .title = "随身背包"});
    _pack = pack;
    pack.on(pack.closed, [this] { close(); });
    const bool shows_cargo = cargo && _panel.outing.carried_grids().size() > 1;
    _add_tabs(pack.content(), shows_cargo);
    const bool hunts = Hunting::at_woods(_panel.game.cycle);
    _add_supplies(pack.content(), hunts);
    if (shows_cargo)
        _add_cargo(pack.content());
    else if (hunts)
        _hunt = pack.content().add<HuntingPack>(_panel);
    else
        _add_bag(pack.content());
    refresh();
    pack.open();
}

void FieldPack::close() {
    if (_pack) _pack->free();
}

void FieldPack::_add_tabs(Column& rows, bool cargo) {
    auto& tabs = rows.add<Row>(8.f);
    add_button(tabs, "随身背包", "RoutePackBag", [this] { open(); }, !cargo);
    const bool has_cargo = _panel.outing.carried_grids().size() > 1;
    add_button(
        tabs, "载具物资", "RoutePackVehicle", [this] { open(true); }, cargo)
        .set_enabled(has_cargo, "这次没有带载具。");
}

void FieldPack::_add_supplies(Column& rows, bool hunts) {
    auto& supplies = rows.add<Row>(8.f, "RoutePackSupplyActions");
    add_button(supplies, "口粮", "RoutePackFood", [this] {
        close();
        Rations::open(_panel);
    }).tooltip = "选择背包或载具中的口粮食用";
    add_button(supplies, hunts ? "猎物" : "查看物资与背包", "RoutePackFinds", [this] {
        close();
        _panel.finds.open();
    }).tooltip = hunts ? "查看与整理猎物" : "";
    if (!hunts) return;
    add_button(supplies, "地图", "RoutePackMap", [this] {  // nothing else leads there from the wood
        _panel.look_at(ExplorationPanel::View::map);
    });
}

// The bag

void FieldPack::_add_bag(Column& rows) {
    auto& bag = rows.add<CombatBackpack>(CombatBackpack::Moment::planning);
    _bag = bag;
    bag.item_inspector = [this](Int uid) { _panel.equipment.inspect_item(uid); };
    bag.on(bag.medicine_selected, [this](Int uid) { _do("medicine", uid); });
}

void FieldPack::refresh() {
    if (!_pack) return;
    const GameState& state = _panel.game.state;
    if (_cargo) {
        const std::string cargo = _panel.outing.carried_grids().back();
        _cargo->show_inventory(state.inventories[cargo]["size"].cell(), state.contents(cargo), 0, state.day);
    }
    if (_hunt) _hunt->refresh();
    if (!_bag) return;
    const Dict hands = CombatEquipment::at_peace(state, _panel.outing.player_health());
    _bag->refresh(std::make_shared<ShownFight>(state, _panel.outing.bag_grid(), hands));
    _show_extras();
}

// Below his things: what else can be done with them.
void FieldPack::_show_extras() {
    Column& list = _bag->extras();
    list.free_children();
    add_button(list, FieldEquipment::LOAD_ALL, "RoutePackPreload",
               [this] { _do("preload", _panel.bag_uid); });
    _panel.equipment.add_actions(list);
    for (const Value& item : _panel.game.state.contents(_panel.outing.bag_grid())) {
        const Int uid = item["uid"].whole();
        if (!_panel.outing.record["loot_uids"].contains(uid)) continue;
        auto& discard = add_button(list, "放弃 " + ItemCatalog::name_of(item["kind"]),
                                   format_text("DiscardLoot_%d", uid), [this, uid] {
                                       close();
                                       _panel.request("discard_loot", uid, "放弃这件战利品？无法撤回。");
                                   });
        discard.set_enabled(!item["state"]["locked"].flag(), "已留用，不能放弃。");
    }
}

void FieldPack::_do(const char* action, const Value& argument) {
    _panel.dispatch(action, argument, [this](const std::string& refusal) { tell(refusal); });
}

void FieldPack::tell(const std::string& refusal) {
    if (_pack) _pack->set_status(refusal);
}

// The vehicle

void FieldPack::_add_cargo(Column& rows) {
    constexpr float GREATEST_CELL = 44, WIDTH = 400, GREATEST = 420;
    const GameState& state = _panel.game.state;
    const std::string cargo = _panel.outing.carried_grids().back();
    LocationCard::text(rows, Carried::inventory_name(state, cargo), 18);
    LocationCard::text(rows, "点击查看物品；食物可直接食用，装备仍需放入随身背包。", 15);
    const Cell cells = state.inventories[cargo]["size"].cell();
    const float edge = std::min(GREATEST_CELL, WIDTH / static_cast<float>(cells.x));
    auto& list = rows.add<SmoothScroll>();
    list.set_least_size({0, std::min(GREATEST, edge * static_cast<float>(cells.y))});
    auto& grid = list.add<Column>(0.f).add<IllustratedGrid>("RouteCargoGrid");
    _cargo = grid;
    grid.warm_grid = true;
    grid.across = Fit::center();
    grid.set_least_size(cells * edge);
    grid.on(grid.cell_selected, [this, cargo](Cell cell) {
        _panel.equipment.inspect_item(_panel.game.state.item_at(cargo, cell));
    });
}
