#include "screens/expedition/field_equipment.h"

#include <algorithm>

#include "base/text.h"
#include "rules/combat/hand_equipment.h"
#include "rules/combat/medical.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/field_repair.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting.h"
#include "rules/items/armor.h"
#include "rules/items/food_nutrition.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/items/weapons.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/field_pack.h"
#include "screens/expedition/found_things.h"
#include "screens/fishing/rod_equipment_view.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/map/location_card.h"

void FieldEquipment::_show(const Value& item, const std::vector<Action>& actions, const std::string& remark) {
    if (_panel.is_playing() || !_panel.on_screen() || !_panel.outing.is_on_route()) return;
    close();
    _card = _panel.add<ExplorationItemInfo>(_panel.game.state, item, actions, remark);
}

void FieldEquipment::close() {
    if (_card) _card->free();
}

// Whatever he has open besides tells him what came of it.
void FieldEquipment::_do(const std::string& action, const Value& argument, std::function<void()> then) {
    _panel.dispatch(action, argument, [this, then = std::move(then)](const std::string& refusal) {
        _panel.finds.tell(refusal);
        _panel.pack.tell(refusal);
        if (then && refusal.empty()) later(then);
    });
}

// On the ground

void FieldEquipment::inspect_find(Int index) {
    const Value find = _panel.outing.record["pending"][index];
    if (find["quantity"].whole() <= 0) return;
    // The card is a picture of that moment.
    const auto unless_changed = [this, before = _panel.outing.record](std::function<void()> act) {
        return [this, before, act = std::move(act)] {
            if (_panel.outing.record == before) act();
        };
    };
    std::vector<Action> actions{{"收取", unless_changed([this, index] { _do("collect", index); }), ""}};
    if (ItemCatalog::can_rotate(find))
        actions.push_back({"旋转物品", unless_changed([this, index] {
                               _do("rotate_find", index, [this, index] { inspect_find(index); });
                           }),
                           ""});
    _show(find, actions);
}

// With him

bool FieldEquipment::_has_with_him(const Value& item) const {
    const std::vector<std::string> carried = _panel.outing.carried_grids();
    return StorageRules::is_on_him(item) ||
           std::ranges::find(carried, item["inventory"].text()) != carried.end();
}

bool FieldEquipment::_is_in_cargo(const Value& item) const {
    return !StorageRules::is_on_him(item) && item["inventory"] != _panel.outing.bag_grid();
}

FieldEquipment::Action FieldEquipment::_meal(Int food) {
    const Survival& player = _panel.game.cycle.survival();
    const Int left = std::max<Int>(0, Survival::DAILY_MEAL_LIMIT - player.meals_eaten);
    return {left > 0 ? format_text("食用 · 今日剩余%d份", left) : "今日已吃满3份 · 明天再吃",
            [this, food] { _do("eat", food); },
            player.meal_obstacle(_panel.game.state, food, _panel.outing.carried_grids())};
}

// What lies in the vehicle can only be eaten there.
std::vector<FieldEquipment::Action> FieldEquipment::_uses(const Value& item) {
    const std::string& kind = item["kind"];
    const Int uid = item["uid"].whole();
    const auto use = [this, uid](const char* action) { return [this, uid, action] { _do(action, uid); }; };
    if (!FishingRods::rod_id_for_kind(kind).empty())
        return {{"鱼饵与配件", [this, uid] { _open_rod(uid); }, ""}};
    if (!_is_in_cargo(item)) {
        const DayCycle& cycle = _panel.game.cycle;
        if (Hunting::at_woods(cycle) && Weapons::profile(item).is_ranged())
            return {{"用于狩猎", use("hunting_select"), Hunting::weapon_error(cycle, uid)}};
        if (Weapons::base_profile(kind)) {
            std::vector<Action> actions{{"装备 / 切换", use("field_weapon"), ""}};
            if (Weapons::profile(item).has_magazine())
                actions.push_back({LOAD_ALL, [this] { _do("preload", _panel.bag_uid); }, ""});
            return actions;
        }
        if (Armor::is_armor(kind)) return {{"穿戴 / 脱下", use("armor"), ""}};
        if (Medical::usable(kind)) return {{"使用药品", use("medicine"), ""}};
    }
    if (FoodNutrition::is_meal(kind)) return {_meal(uid)};
    return {};
}

void FieldEquipment::_open_rod(Int uid) {
    if (const std::string refusal = RodEquipmentView::open(_panel.game, uid); !refusal.empty())
        _panel.pack.tell(refusal);
}

void FieldEquipment::inspect_item(Int uid) {
    const Value item = _panel.game.state.item(uid);
    if (item.is_nothing() || !_has_with_him(item)) return;
    std::vector<Action> actions = _uses(item);
    if (ItemCatalog::equipment_level(item["kind"]) > 0 && !_is_in_cargo(item))
        actions.push_back({"使用维修包", [this, uid] { _choose_kit(uid); }, ""});
    if (!StorageRules::is_on_him(item) && ItemCatalog::can_rotate(item))
        actions.push_back({"旋转物品",
                           [this, uid] { _do("rotate_carried", uid, [this, uid] { inspect_item(uid); }); },
                           ""});
    for (Action& action : actions)
        action.run = [this, uid, run = action.run] {
            if (_has_with_him(_panel.game.state.item(uid))) run();
        };
    const std::string refusal = actions.empty() ? "" : actions.front().refusal;
    _show(item, actions,
          !refusal.empty()            ? refusal
          : Survival::can_drink(item) ? "水要回店再喝，在外面靠口粮补体力。"
                                      : _panel.game.cycle.survival().wound_hint(item["kind"]));
}

void FieldEquipment::add_actions(Column& list) {
    const GameState& state = _panel.game.state;
    const auto add = [&](const std::string& caption, const std::string& name, std::function<void()> pressed) {
        LocationCard::action(list, caption, name, std::move(pressed));
    };
    for (const Int uid : HandEquipment::slots(state))
        if (uid != 0)
            add("查看装备 · " + ItemCatalog::name_of(state.item(uid)["kind"]),
                format_text("InspectHeld_%d", uid), [this, uid] { _inspect_held(uid); });
    for (const Value& item : state.contents(_panel.outing.bag_grid()))
        if (FieldRepair::find_kit(item["kind"]))
            add("使用 " + ItemCatalog::name_of(item["kind"]), format_text("UseKit_%d", item["uid"].whole()),
                [this, kit = item["uid"].whole()] { _choose_target(kit); });
}

void FieldEquipment::_inspect_held(Int uid) {
    const Value item = _panel.game.state.item(uid);
    if (item.is_nothing()) return;
    _show(item, {{"卸下", [this, uid] { _do("field_weapon", uid); }, ""},
                 {"使用维修包", [this, uid] { _choose_kit(uid); }, ""}});
}

// Repairs

void FieldEquipment::_choose_kit(Int target) {
    const GameState& state = _panel.game.state;
    const Value item = state.item(target);
    if (item.is_nothing()) return;
    std::vector<Action> actions;
    for (const auto& [kit, count] : FieldRepair::supplies(state, target, _panel.outing.bag_grid()))
        actions.push_back({format_text("%s ×%d · 恢复%d耐久", ItemCatalog::name_of(kit["kind"]), count,
                                       FieldRepair::find_kit(kit["kind"])->restore),
                           [this, target, uid = kit["uid"].whole()] {
                               _do("field_repair", Dict{{"kit", uid}, {"target", target}});
                           },
                           ""});
    _show(item, actions, actions.empty() ? "没有可用的对应维修包，或装备已经完好。" : "");
}

void FieldEquipment::_choose_target(Int kit) {
    const GameState& state = _panel.game.state;
    auto& card = _panel.open_card({.title = "选择维修装备", .name = "RepairTargets", .width = 380});
    auto& list = card.column().add<SmoothScroll>();
    list.set_growing(true);
    auto& targets = list.add<Column>(8.f);
    for (const auto& [uid, item] : state.items().dict()) {
        if (!FieldRepair::preview(state, kit, uid.whole(), _panel.outing.bag_grid(), false).empty()) continue;
        const std::string text =
            format_text("%s · 耐久 %d", ItemCatalog::name_of(item["kind"]), FieldRepair::durability(item));
        LocationCard::action(targets, text, "", [this, kit, target = uid.whole()] {
            _do("field_repair", Dict{{"kit", kit}, {"target", target}});
        });
    }
    if (targets.children().empty()) LocationCard::text(targets, "没有对应的随身装备");
}
