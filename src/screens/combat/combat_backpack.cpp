#include "screens/combat/combat_backpack.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/combat/combat_items.h"
#include "rules/combat/medical.h"
#include "rules/items/armor.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapons.h"
#include "screens/art/shop_art.h"
#include "screens/kit/field_modal.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/status_meter.h"
#include "screens/kit/thing_tile.h"

using namespace ShopMenuStyle;

static constexpr const char *GOODS = "物资", *THROWABLES = "投掷", *MEDICINE = "药品";
static constexpr const char* HAND_NAMES[] = {"左手", "右手"};
static constexpr const char* MARKS[] = {"主", "副"};
static constexpr Size PICTURE{32, 32};
static constexpr Size QUICK{133, 70};  // three in a row
static constexpr float GREATEST_CELL = 64, GRID_WIDTH = 404;
static constexpr float LEAST_LIST = 280, GREATEST_LIST = 384;

CombatBackpack::CombatBackpack(Moment moment)
    : Column(8.f, "CombatBackpack"), _is_planning(moment == Moment::planning) {
    down = Fit::expand();
    _add_hands();
    _armor =
        &add<TouchActionButton>("", "ArmorSlot", [this] { _inspect_equipped(Armor::worn(_fight->state)); });
    action(*_armor);
    _armor->set_least_size({0, 48});
    _add_heading();
    _add_tabs();
    _add_things();
}

// Its parts

void CombatBackpack::_add_hands() {
    auto& row = add<Row>(8.f);
    for (Int index = 0; index < 2; ++index) {
        Hand& hand = _hands[static_cast<std::size_t>(index)];
        hand.button = &row.add<TouchActionButton>("", format_text("PackHand_%d", index),
                                                  [this, index] { _inspect_equipped(_held(index)); });
        action(*hand.button);
        hand.button->across = Fit::expand();
        hand.button->set_least_size({0, 72});
        auto& inside = hand.button->add<Row>(12.f);
        inside.fill({3, 6, 3, 10});
        auto& left = inside.add<Column>(0.f);
        left.set_least_size({40, 0});
        hand.picture = &left.add<PictureView>(Picture(), PICTURE);
        hand.picture->across = Fit::center();
        hand.durability = &left.add<Label>("", Font{15});
        hand.durability->align = Align::center;
        auto& right = inside.add<Column>(2.f);
        right.fill_row();
        hand.name = &right.add<Label>("", Font{15});
        hand.name->wrap(1);
        hand.status = &right.add<Label>("", Font{15});
        hand.status->wrap(1);
        hand.status->style->color = hand.durability->style->color = MUTED;
    }
}

void CombatBackpack::_add_heading() {
    auto& row = add<Row>(8.f);
    row.set_least_size({0, 44});
    _heading = &row.add<Label>("", Font{17});
    _heading->fill_row();
    _health = &row.add<HealthMark>("PackHealth");  // the window hides what else tells it
    _health->down = Fit::center();
    _injury = &row.add<TouchActionButton>(
        "✚ 受伤", "InjuryBadge", [this] { _injury_details->set_visible(!_injury_details->visible()); });
    action(*_injury);
    _injury->style->color = WARNING;
    _injury_details = &add<Label>("受伤：攻击和装填耗时 +15%；点击绷带包扎。", Font{15}, "InjuryDetails");
    _injury_details->wrap();
    _injury_details->set_visible(false);
}

void CombatBackpack::_add_tabs() {
    auto& row = add<Row>(8.f);
    for (const std::string other : {GOODS, THROWABLES, MEDICINE}) {
        auto& tab = row.add<TouchActionButton>(other, "PackTab_" + other, [this, other] { _turn_to(other); });
        tab.across = Fit::expand();
        _tabs.push_back(&tab);
    }
}

void CombatBackpack::_add_things() {
    _scroll = &add<SmoothScroll>("PackScroll");
    _scroll->down = Fit::expand();
    auto& things = _scroll->add<Column>(8.f);
    _grid = &things.add<CombatInventoryGrid>("CombatBackpackGrid");
    _grid->warm_grid = true;
    _grid->across = Fit::center();
    on(_grid->cell_selected, [this](Cell cell) { _select(cell); });
    _empty = &_grid->add<Label>("背包还空着", Font{17});
    _empty->fill();
    _empty->align = _empty->align_down = Align::center;
    _quick = &things.add<Column>(8.f, "PackQuickList");
    _extras = &things.add<Column>(8.f, "PackExtras");
}

// What they show

void CombatBackpack::refresh(Fight fight) {
    _fight = std::move(fight);
    for (const Int hand : {0, 1}) _refresh_hand(hand);
    _refresh_armor();
    const Cell size = _fight->state.inventories[_fight->rules.bag]["size"].cell();
    _heading->set_text(format_text("随身物资 · %d × %d", size.x, size.y));
    _health->show(_fight->battle["health"].whole());
    const bool is_injured = _fight->battle["injured"].flag();
    _injury->set_visible(is_injured);
    if (!is_injured) _injury_details->set_visible(false);
    for (TouchActionButton* tab : _tabs) action(*tab, tab->caption() == category);
    _grid->set_visible(category == GOODS);
    _quick->set_visible(category != GOODS);
    _extras->set_visible(category == GOODS);
    _refresh_grid();
    _refresh_quick_list();
}

static std::string seconds_of(const Value& ticks) {
    return format_text("%.1f 秒", static_cast<double>(ticks.whole()) / 10);
}

std::string CombatBackpack::_status(Int hand) const {
    const Value& slot = _fight->battle["slots"][hand];
    const Int uid = slot["uid"].whole();
    const WeaponProfile weapon = _fight->rules.weapon_profile(uid);
    if (slot["equip"].whole() > 0) return "装备中 " + seconds_of(slot["equip"]);
    if (slot["reload"].whole() > 0) return (weapon.draw ? "拉弓 " : "装填 ") + seconds_of(slot["reload"]);
    const Value& loaded = _fight->state.item(uid)["state"]["loaded"];
    if (weapon.draw) return format_text("箭 ×%d", _fight->rules.ammo_count(weapon.ammo));
    if (_is_planning && weapon.has_magazine())
        return format_text("弹药 %d / %d", loaded.whole(), weapon.magazine);
    if (_is_planning) return format_text("耐久 %d%%", weapon.durability);
    if (weapon.is_shield())
        return format_text("格挡 %d%% · 耐久 %d", rounded(weapon.block * 100), weapon.durability);
    const std::string cooldown = seconds_of(_fight->battle["weapon_cooldowns"][uid]);
    if (!weapon.has_magazine()) return "攻击冷却 " + cooldown;
    return format_text("弹药 %d/%d · %s", loaded.whole(), weapon.magazine, cooldown);
}

void CombatBackpack::_refresh_hand(Int index) {
    const Hand& hand = _hands[static_cast<std::size_t>(index)];
    const Value& item = _fight->state.item(_held(index));
    const bool is_empty = item.is_nothing();
    const std::string name =
        format_text("%s · %s", HAND_NAMES[index], is_empty ? "空位" : ItemCatalog::name_of(item["kind"]));
    const std::string status = is_empty ? "—" : _status(index);
    hand.picture->set_picture(is_empty ? Picture() : ShopArt::item_texture(item));
    hand.durability->set_text(is_empty ? "" : format_text("%d%%", Weapons::profile(item).durability));
    hand.name->set_text(name);
    hand.status->set_text(status);
    hand.button->tooltip = name + "\n" + status;
    hand.button->set_enabled(!is_empty, "点背包里的武器，拿到手里。");
}

void CombatBackpack::_refresh_armor() {
    const Value& armor = _fight->state.item(Armor::worn(_fight->state));
    const bool is_empty = armor.is_nothing();
    _armor->set_caption(is_empty ? "护甲 · 未穿戴" : Armor::description(armor));
    _armor->set_enabled(!is_empty);
    if (is_empty)
        _armor->set_icon({});
    else
        ThingTile::set_icon(*_armor, ShopArt::item_texture(armor), {28, 28});
}

void CombatBackpack::_refresh_grid() {
    const GameState& state = _fight->state;
    const std::string& bag = _fight->rules.bag;
    const Cell cells = state.inventories[bag]["size"].cell();
    const std::vector<Value> things = state.contents(bag);
    if (cells.x <= 0) return;
    const float edge = std::min(GREATEST_CELL, GRID_WIDTH / static_cast<float>(cells.x));
    _grid->set_least_size(cells * edge);
    _scroll->set_least_size({0, std::clamp(static_cast<float>(cells.y) * edge, LEAST_LIST, GREATEST_LIST)});
    _grid->show_inventory(cells, things, 0, state.day);
    _empty->set_visible(things.empty());

    std::vector<CombatInventoryGrid::Held> held;
    for (Int hand = 0; hand < 2; ++hand)
        if (state.item(_held(hand))["inventory"] == bag)
            held.push_back({_held(hand), MARKS[hand], _fight->battle["slots"][hand]["equip"].whole() == 0});
    _grid->mark(std::move(held));
}

// The quick lists

static std::string effect(const GameState& state, const std::string& kind) {
    if (const Int healed = Medical::heal_amount(kind, &state); healed > 0)
        return format_text("生命 +%d", healed);
    return kind == "bandage" ? "清除受伤" : "战前消毒";
}

void CombatBackpack::_refresh_quick_list() {
    if (category == GOODS) return;
    const bool is_medicine = category == MEDICINE;
    List shown{category};
    std::vector<Value> items;
    for (const Value& item : _fight->state.contents(_fight->rules.bag)) {
        const std::string& kind = item["kind"];
        if (is_medicine ? !Medical::usable(kind) : !CombatItems::find(kind)) continue;
        items.push_back(item);
        shown.push(List{item["uid"], item["kind"], item["quantity"]});
    }
    if (_listed == shown) return;
    _listed = shown;
    _quick->free_children();
    const char* hint = items.empty()  ? (is_medicine ? "没带药品" : "没带投掷物")
                       : is_medicine  ? "点击药品使用 · 每次消耗1份"
                       : _is_planning ? "开战后选择落点投掷"
                                      : "选择后，在战场确认落点";
    _quick->add<Label>(hint, Font{15}).style->color = MUTED;
    auto& list = _quick->add<Flow>(Size{8, 8});
    for (const Value& item : items) _add_quick(list, item);
}

void CombatBackpack::_add_quick(Control& list, const Value& item) {
    const std::string& kind = item["kind"];
    const Int uid = item["uid"].whole();
    const bool heals = Medical::usable(kind);
    const std::string count = format_text("×%d", item["quantity"].whole());
    auto& button = list.add<TouchActionButton>(heals ? effect(_fight->state, kind) + "\n" + count : count,
                                               format_text("Quick_%d", uid), [this, uid, heals] {
                                                   if (_fight->state.has_item(uid))
                                                       (heals ? medicine_selected : throwable_selected)(uid);
                                               });
    action(button);
    ThingTile::set_icon(button, ShopArt::item_texture(item), PICTURE);
    button.set_least_size(QUICK);
    button.tooltip = ItemCatalog::name_of(kind);
    if (heals) button.tooltip += "\n" + Medical::description(kind, &_fight->state);
    button.set_enabled(heals || !_is_planning);
}

// What the player taps

void CombatBackpack::_turn_to(const std::string& other) {
    category = other;
    _scroll->stop_motion();
    _scroll->set_offset({});
    refresh(_fight);
}

void CombatBackpack::_select(Cell cell) {
    const Value& item = _fight->state.item(_fight->state.item_at(_fight->rules.bag, cell));
    if (item.is_nothing()) return;
    item_inspector ? item_inspector(item["uid"].whole()) : _choose(item);
}

void CombatBackpack::_choose(const Value& item) {
    const std::string& kind = item["kind"];
    const Int uid = item["uid"].whole();
    if (Armor::is_armor(kind)) return armor_selected(uid);
    if (Medical::usable(kind)) return medicine_selected(uid);
    if (Weapons::base_profile(kind)) return weapon_selected(uid);
    if (CombatItems::find(kind) && !_is_planning) throwable_selected(uid);
}

// What he holds or wears
void CombatBackpack::_inspect_equipped(Int uid) {
    const Value item = _fight->state.item(uid);
    if (item.is_nothing()) return;
    if (item_inspector) return item_inspector(uid);
    const bool is_armor = Armor::is_armor(item["kind"]);
    auto& card = add<FieldModal>(FieldModal::Shape{.name = "EquippedCard",
                                                   .title = ItemCatalog::name_of(item["kind"]),
                                                   .layer = 21,
                                                   .greatest = {360, 500}});
    card.on_later(card.closed, [&card] { card.free(); });
    auto& text = card.content().add<Label>(
        format_text("%s\n装备等级 %d · 维修需要独立维修台",
                    is_armor ? Armor::description(item) : Weapons::description(item),
                    ItemCatalog::equipment_level(item["kind"])),
        Font{16}, "EquippedDescription");
    text.wrap();
    auto& row = card.content().add<Row>(8.f);
    add_action(row, "关闭", "CloseEquipped", [&card] { card.close(); });
    add_action(row, "卸下", "UnequipEquipment", [this, &card, uid, is_armor] {
        card.close();
        (is_armor ? armor_selected : weapon_selected)(uid);
    });
    add_action(row, "使用维修包", "RepairEquipped", [&text] {
        text.set_least_size(text.size());  // the answers stay in place
        text.set_text("战斗中无法维修，请在探索路线或出发前使用随身维修包。");
    });
    card.open();
}
