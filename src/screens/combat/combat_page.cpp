#include "screens/combat/combat_page.h"

#include <utility>

#include "base/text.h"
#include "engine/switch.h"
#include "rules/combat/combat_equipment.h"
#include "rules/combat/enemies.h"
#include "rules/expedition/exploration_locations.h"
#include "rules/items/armor.h"
#include "rules/items/item_catalog.h"
#include "rules/trade/dialogue_copy.h"
#include "screens/art/approved_art.h"
#include "screens/art/shop_art.h"
#include "screens/kit/field_ui_style.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/status_meter.h"
#include "screens/kit/thing_tile.h"

static constexpr float LEAST_STREET = 140;
static constexpr Int APPROACH_TICKS = 10;  // in which the player is told that somebody comes
static constexpr Color HEALED = 0xc4e8a4;

static double seconds_of(const Value& ticks) { return static_cast<double>(ticks.whole()) / 10; }

CombatPage::CombatPage(const Site& site, CombatHost host, Fight fight)
    : Column(10.f, "CombatPage"), _host(std::move(host)), _sounds(&add<CombatActionAudio>()) {
    _sounds->bind(fight->state);
    _add_head(site.title ? site.title : ExplorationLocations::place(site.place).name);
    _add_street(site.place);
    auto& panel = add<Panel>(FieldUiStyle::panel(8));
    _target = &panel.add<Label>("", Font{15}, "TargetLine");
    _target->wrap(1);
    _add_buttons();
    _message = &add<Label>("", Font{15}, "CombatMessage");
    _message->wrap(1);
    _message->set_least_size({0, _message->style[&LabelLook::font].line_height()});
    _add_pack();
    refresh(std::move(fight));
}

CombatPage::Meter CombatPage::_add_meter(Control& row, const char* icon, Color color, const char* name) {
    auto& column = row.add<Column>(3.f);
    column.across = Fit::expand();
    auto& text = column.add<Row>(6.f);
    text.add<PictureView>(ApprovedArt::texture(icon));
    auto& number = text.add<Label>("", Font{15}, name);
    number.style->color = ShopMenuStyle::PAPER;
    auto& bar = column.add<ProgressBar>(100);
    bar.style->thickness = 6;
    bar.style->track = Box::flat(0x17271f);
    bar.style->filled = Box::flat(color);
    return {&number, &bar};
}

void CombatPage::_add_head(const std::string& title) {
    auto& head = add<Panel>(FieldUiStyle::panel(10), "CombatHead").add<Row>(12.f);
    auto& left = head.add<Column>(8.f);
    left.fill_row();
    auto& name = left.add<Label>(title, Font{21}, "CombatTitle");
    name.style->color = ShopMenuStyle::GOLD;
    name.wrap(1);
    auto& meters = left.add<Row>(14.f);
    _health = _add_meter(meters, "condition/heart", HEALTH_COLOR, "CombatHealth");
    _stamina = _add_meter(meters, "condition/stamina", STAMINA_COLOR, "CombatStamina");
    auto& right = head.add<Column>(6.f);
    _pause = &_add_button(right, "暂停", "Pause", nullptr,
                          [this] { dispatch("pause", !_battle()["paused"].flag()); });
    _speed_button =
        &_add_button(right, "1×", "Speed", nullptr, [this] { dispatch("combat_speed", _speed() % 3 + 1); });
    _speed_button->tooltip = "切换战斗速度：1倍 / 2倍 / 3倍";
    for (Button* button : {_pause, _speed_button}) button->set_least_size({66, 44});
}

void CombatPage::_add_street(const std::string& place) {
    _view = &add<BattleView>();
    _view->site = place;
    _view->down = Fit::expand();
    _view->set_least_size({0, LEAST_STREET});
    on(_view->target_selected, [this](Int id) { dispatch("target", id); });
    _throws = &_view->add<CombatThrowControls>(
        *_view, [this](const std::string& action, const Value& argument, CombatHost::Answer answer) {
            dispatch(action, argument, std::move(answer));
        });
    _throws->stretch({0, 0, 1, 0}, {6, 6, -6, 6});
    _treatment = &_view->add<Label>("", Font{20}, "Treatment");
    _treatment->style->color = HEALED;
    _treatment->style->outline = Color::BLACK;
    _treatment->move({12, 120});
    _treatment->set_opacity(0);
}

Button& CombatPage::_add_button(Control& row, const char* caption, const char* name, const char* icon,
                                std::function<void()> pressed) {
    auto& button = row.add<Button>(caption, name, std::move(pressed));
    ShopMenuStyle::action(button);
    button.across = Fit::expand();
    button.set_least_size({0, 48});
    if (icon) ThingTile::set_icon(button, ShopArt::texture(icon), {20, 28});
    return button;
}

void CombatPage::_add_slot(Control& row, const char* name, const char* empty) {
    Button& button = _add_button(row, empty, name, nullptr, [this] { open_pack(); });
    button.set_least_size({0, 60});
    auto& bar = button.add<ProgressBar>(1);
    bar.stretch({0, 1, 1, 1}, {8, -12, -8, -8});
    bar.style->thickness = 4;
    bar.touch = Touch::ignore;
    _slots.push_back({&button, &bar, empty});
}

void CombatPage::_add_buttons() {
    auto& slots = add<Row>(12.f);
    _add_slot(slots, "LeftHand", "＋ 左手");
    _add_slot(slots, "RightHand", "＋ 右手");
    _add_slot(slots, "ArmorSlot", "＋ 护甲");
    auto& actions = add<Row>(12.f);
    _reload = &_add_button(actions, "换弹", "Reload", "ammo", [this] { dispatch("reload"); });
    _medicine = &_add_button(actions, "药品", "Medicine", "medkit", [this] { open_pack("药品"); });
    _throw = &_add_button(actions, "投掷", "Throw", "grenade", [this] { open_pack("投掷"); });
    auto& ways_out = add<Row>(12.f);
    _add_button(ways_out, "背包", "Backpack", nullptr, [this] { open_pack(); });
    _retreat = &_add_button(ways_out, "撤退", "Retreat", nullptr, [this] { _host.retreat(); });
    _retreat->set_tint({1, 0.82f, 0.76f, 1});
}

void CombatPage::_add_pack() {
    _pack = &add<FieldModal>(
        FieldModal::Shape{.name = "CombatPack", .title = "随身背包", .close_name = "CloseCombatBackpack"});
    _pack_things = &_pack->content().add<CombatBackpack>(CombatBackpack::Moment::fight);
    on(_pack_things->weapon_selected, [this](Int uid) { dispatch("weapon", uid); });
    on(_pack_things->armor_selected, [this](Int uid) { dispatch("armor", uid); });
    on(_pack_things->medicine_selected, [this](Int uid) {
        dispatch("medicine", uid, [this](const std::string& refusal) {
            if (refusal.empty()) _pack->close();
        });
    });
    on(_pack_things->throwable_selected, [this](Int uid) {
        _pack->close();
        _throws->select(uid);
    });
    _remote = &_pack->content().add<Switch>("", "Remote");
    on(_remote->pressed, [this] { dispatch("remote", !_battle().get("remote_enabled", true)); });
    ShopMenuStyle::action(*_remote);
}

void CombatPage::open_pack(const std::string& category) {
    _pack_things->category = category;
    _pack->open();
    _refresh_pack();
}

void CombatPage::_refresh_pack() {
    if (!_pack->visible()) return;
    const Value& battle = _battle();
    const bool shoots = battle.get("remote_enabled", true);
    _remote->set_caption(shoots ? "远程：开启" : "远程：关闭");
    _remote->set_on(shoots);
    _pack->set_status(!_last_error.empty()      ? _last_error
                      : battle["paused"].flag() ? "已暂停 · 点击物品更换装备"
                                                : "战斗继续 · 点击物品操作，换武器需1秒");
    _pack_things->refresh(_fight);
}

void CombatPage::notice(Notice notice) {
    if (notice == Notice::hidden) _pack->close();
}

void CombatPage::dispatch(const std::string& action, const Value& argument, CombatHost::Answer then) {
    const Int health = _battle()["health"].whole();
    _host.act(action, argument,
              [this, page = Weak<Node>(this), action, health, then](const std::string& refusal) {
                  if (!page) return;
                  _last_error = refusal;
                  refresh(_fight);
                  if (refusal.empty() && action == "medicine")
                      _show_treatment(_battle()["health"].whole() - health);
                  if (then) then(refusal);
              });
}

void CombatPage::_show_treatment(Int gained) {
    _treatment->set_text(gained > 0 ? format_text("+%d", gained) : "已处理伤口");
    _treatment->set_opacity(1);
    _treatment_fades.stop();
    _treatment_fades = _treatment->run([](Label& shown) -> Routine {
        co_await seconds(0.6);
        co_await tween_routine<float>(1, 0, 0.5, Curve::linear, [&](float left) { shown.set_opacity(left); });
    }(*_treatment));
}

void CombatPage::show_defeat() {
    _pack->close();
    _health.number->set_text("0 / 100");
    _health.bar->set_value(0);
    _view->show_defeat();
}

Int CombatPage::_speed() const { return _fight->state.inventories["shop"].get("combat_speed", 1); }

void CombatPage::refresh(Fight fight) {
    _fight = std::move(fight);
    const Value& battle = _battle();
    _speed_button->set_visible(_fight->state.inventories.has("shop"));
    _speed_button->set_caption(format_text("%d×", _speed()));
    _sounds->consume(_fight->state, battle["paused"].flag());

    _view->playback_rate = static_cast<double>(_speed());
    _view->set_player_equipment(_fight->state, battle);
    _view->update_battle(battle);

    const Int health = battle["health"].whole();
    _health.number->set_text(format_text("%d / 100", health));
    _health.bar->set_value(static_cast<double>(health));
    _stamina.number->set_text(format_text("%d", stamina));
    _stamina.bar->set_value(static_cast<double>(stamina));
    _target->set_text(_target_line());
    _target->style->color = _is_dry() || CombatEquipment::holds_fire(_fight->rules) ? ShopMenuStyle::WARNING
                                                                                    : ShopMenuStyle::PAPER;
    _refresh_slots();
    _refresh_buttons();
    _refresh_message();
    _throws->refresh(_fight);
    _refresh_pack();
}

std::string CombatPage::_target_line() const {
    const Value& battle = _battle();
    std::string line =
        battle["ticks"].whole() < APPROACH_TICKS ? DialogueCopy::line("S310") : "点击僵尸锁定目标";
    if (battle["victory_wait"].whole() > 0) line = DialogueCopy::line("S311");
    const Value& target = battle["enemies"][battle["target"].whole() - 1];
    if (target["health"].whole() > 0)
        line = format_text("目标：%s · %.1f米", Enemies::get(target["kind"]).name,
                           static_cast<double>(target["distance"].whole()) / 100);
    std::string ails;
    if (battle["jam"].whole() > 0) ails += " · 枪械受阻";
    if (battle["stun"].whole() > 0) ails += " · 眩晕";
    if (battle["action_lock"].whole() > 0) ails += " · 操作中";
    if (!ails.empty()) return line + ails;  // there is no room for more, and it soon passes
    // He stands still for it, and nobody looks farther down.
    if (CombatEquipment::holds_fire(_fight->rules)) return line + " · 远程关着，到「背包」里开启";
    return line + (_is_dry() ? " · 弹药用尽，换把武器" : "");
}

CombatPage::SlotState CombatPage::_hand_state(const Value& slot) const {
    const Value& item = _fight->state.item(slot["uid"].whole());
    const WeaponProfile weapon = _fight->rules.weapon_profile(slot["uid"].whole());
    if (const Int equip = slot["equip"].whole(); equip > 0)
        return {format_text("换装 %.1fs", seconds_of(slot["equip"])), 1 - static_cast<double>(equip) / 10};
    if (const Int reload = slot["reload"].whole(); reload > 0) {
        const auto whole = static_cast<double>(std::max<Int>(1, ceiled_loosely(weapon.reload * 10)));
        return {format_text("装填 %.1fs", seconds_of(slot["reload"])),
                std::max(0.0, 1 - static_cast<double>(reload) / whole)};
    }
    if (weapon.draw) return {format_text("箭 ×%d", _fight->rules.ammo_count(weapon.ammo))};
    if (weapon.has_magazine())
        return {format_text("%d/%d", item["state"]["loaded"].whole(), weapon.magazine)};
    return {format_text("%d%%", item["state"].get("durability", 100))};
}

bool CombatPage::_is_dry(Int uid) const {
    const WeaponProfile weapon = _fight->rules.weapon_profile(uid);
    return weapon.is_ranged() && _fight->state.item(uid)["state"]["loaded"].whole() == 0 &&
           _fight->rules.ammo_count(weapon.ammo) == 0;
}

bool CombatPage::_is_dry() const {
    const List& slots = _battle()["slots"];
    return std::ranges::any_of(slots.list(),
                               [this](const Value& slot) { return _is_dry(slot["uid"].whole()); });
}

void CombatPage::_refresh_slot(const Slot& slot, Int uid, const SlotState& state) {
    const Value& item = _fight->state.item(uid);
    const bool is_empty = item.is_nothing();
    slot.button->set_caption(is_empty ? slot.empty : state.text);
    slot.button->tooltip = is_empty ? "打开背包换装" : ItemCatalog::name_of(item["kind"]);
    slot.button->style->color = _is_dry(uid) ? ShopMenuStyle::WARNING : ShopMenuStyle::PAPER;
    if (is_empty)
        slot.button->set_icon({});
    else
        ThingTile::set_icon(*slot.button, ShopArt::item_texture(item), {28, 40});
    slot.bar->set_visible(!is_empty && state.done >= 0);
    slot.bar->set_value(state.done);
}

void CombatPage::_refresh_slots() {
    for (Int hand = 0; hand < 2; ++hand) {
        const Value& slot = _battle()["slots"][hand];
        _refresh_slot(_slots[static_cast<std::size_t>(hand)], slot["uid"].whole(), _hand_state(slot));
    }
    const Int armor = Armor::worn(_fight->state);
    _refresh_slot(_slots[2], armor,
                  {format_text("%d%%", _fight->state.item(armor)["state"].get("durability", 100))});
}

void CombatPage::_refresh_buttons() {
    const Value& battle = _battle();
    const auto counting = [](const char* caption, const Value& ticks) {
        return ticks.whole() > 0 ? format_text("%s %.1fs", caption, seconds_of(ticks)) : caption;
    };
    _pause->set_caption(battle["paused"].flag() ? "继续" : "暂停");
    _reload->set_enabled(battle["jam"].whole() == 0 && battle["stun"].whole() == 0,
                         "受控制中，暂时无法换弹。");
    _medicine->set_caption(counting("药品", battle["medical_cooldown"]));
    _throw->set_caption(counting("投掷", battle["throw_cooldown"]));
    const Value &retreat = battle["retreat"], &cooldown = battle["retreat_cooldown"];
    _retreat->set_enabled(retreat.whole() == 0 && cooldown.whole() == 0);
    _retreat->set_caption(cooldown.whole() > 0           ? counting("撤退冷却", cooldown)
                          : retreat.whole() > 0          ? counting("撤退", retreat)
                          : _fight->rules.is_scavenger() ? "撤退回家 · 必定成功"
                                                         : "撤退回家 · 有风险");
}

// What was refused last, else what he has to know.
void CombatPage::_refresh_message() {
    const Value& battle = _battle();
    const bool failed = battle["retreat_failed"].flag();
    if (failed && !std::exchange(_retreat_failed, failed)) _last_error.clear();  // that is news
    _retreat_failed = failed;
    std::string message = _last_error;
    if (message.empty() && battle["retreat_failed"].flag())
        message = battle["retreat_cooldown"].whole() > 0 ? "撤退失败，冷却结束后可再试。"
                                                         : "撤退冷却结束，可以再次尝试。";
    if (message.empty() && battle["paused"].flag() && battle["retreat"].whole() > 0)
        message = "战斗暂停中，点「继续」才会撤退。";
    if (message.empty() && battle["injured"].flag()) message = "受伤了：攻击和装填变慢，可用绷带包扎。";
    _message->set_text(message);
}
