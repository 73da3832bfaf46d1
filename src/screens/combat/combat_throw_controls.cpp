/*
 * Turns a chosen item into the action "throw". select starts the aiming in the street, the street
 * reports each new distance, and _confirm sends item and distance to the host, whose answer closes
 * the panel or appears in its title. A _uid of 0 means that nothing is chosen. refresh has to
 * supply a fight before the first select, which reads from it.
 */
#include "screens/combat/combat_throw_controls.h"

#include "base/text.h"
#include "rules/combat/combat_items.h"
#include "rules/items/item_catalog.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/shop_menu_style.h"

CombatThrowControls::CombatThrowControls(BattleView& view, Act act)
    : Panel(FieldUiStyle::panel(8), "ThrowControls"), _view(view), _act(std::move(act)) {
    set_visible(false);
    auto& rows = add<Column>(6.f);
    _title = &rows.add<Label>("", Font{15}, "ThrowTitle");
    _title->wrap();
    auto& answers = rows.add<Row>(8.f);
    _throw = &answers.add<Button>("确认投掷", "ConfirmThrow", [this] { _confirm(); });
    ShopMenuStyle::action(*_throw, true);
    _throw->across = Fit::expand();
    auto& cancel = answers.add<Button>("取消", "CancelThrow", [this] { this->cancel(); });
    ShopMenuStyle::action(cancel);
    cancel.set_least_size({64, 44});
    _cooldown = &rows.add<ProgressBar>(CombatItems::THROW_COOLDOWN);
    _cooldown->style->thickness = 4;
    on(view.aim_changed, [this](Int distance) { _distance = distance; });
}

void CombatThrowControls::select(Int uid) {
    const std::string& kind = _fight->state.item(uid)["kind"];
    // Leaves before anything is changed, so an earlier choice stays as it was.
    if (!CombatItems::find(kind)) return;
    _uid = uid;
    // Targets count from 1, and 0 is none: target 2 is enemies[1]. Without a target the last
    // distance stays.
    if (const Int target = _fight->battle["target"].whole(); target > 0)
        _distance = _fight->battle["enemies"][target - 1]["distance"].whole();
    _view.aim(kind, _distance);
    _title->set_text(ItemCatalog::name_of(kind) + " · 点击战场选落点");
    set_visible(true);
    // Comes after _uid is set, because refresh does nothing while it is 0.
    refresh(_fight);
}

void CombatThrowControls::cancel() {
    _uid = 0;
    _view.stop_aiming();
    set_visible(false);
}

void CombatThrowControls::refresh(std::shared_ptr<const ShownFight> fight) {
    _fight = std::move(fight);
    if (_uid == 0) return;
    if (!_fight->state.has_item(_uid)) return cancel();  // the last one is used up
    const Value& battle = _fight->battle;
    const Int cooldown = battle["throw_cooldown"].whole();
    // A pause is named before a stun. During a cooldown alone the reason is empty and the caption
    // counts down instead: 25 tenths show as 2.5 seconds.
    const char* obstacle = battle["paused"].flag()      ? "请先继续战斗再投掷。"
                           : battle["stun"].whole() > 0 ? "眩晕中无法投掷。"
                                                        : "";
    _throw->set_enabled(cooldown == 0 && !*obstacle, obstacle);
    _throw->set_caption(cooldown > 0 ? format_text("投掷冷却 %.1f 秒", static_cast<double>(cooldown) / 10)
                                     : "确认投掷");
    _cooldown->set_visible(cooldown > 0);
    // Counts upwards, so the bar fills while the cooldown runs out.
    _cooldown->set_value(static_cast<double>(CombatItems::THROW_COOLDOWN - cooldown));
}

void CombatThrowControls::_confirm() {
    _act("throw", Dict{{"uid", _uid}, {"distance", _distance}}, [this](const std::string& refusal) {
        // An empty refusal means that the throw was made. Otherwise the panel stays open with item
        // and aim kept, ready for another try.
        if (refusal.empty()) return cancel();
        _title->set_text(refusal);
    });
}
