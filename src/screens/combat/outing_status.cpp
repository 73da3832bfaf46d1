/*
 * Shows the player's condition and equipment on an outing in a modal of two tabs, and lets him
 * change what he wears. Each refresh builds tabs and page anew from the game state, after settling
 * which bag and vehicle count; the checks of what is within reach then use those two. A change
 * goes to the game as an action, its answer is kept as a notice, and another refresh shows both
 * the notice and the new state.
 */
#include "screens/combat/outing_status.h"

#include <algorithm>

#include "base/text.h"
#include "rules/expedition/outing_equipment.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/items/armor.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/items/weapons.h"
#include "rules/trips/carried.h"
#include "screens/combat/outfit.h"
#include "screens/day/main.h"
#include "screens/fishing/rod_illustration.h"
#include "screens/fishing/rod_manager.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/touch_action_button.h"

using namespace ShopMenuStyle;

static constexpr int LAYER = 170;  // over the town and its questions
static constexpr float LIST_HEIGHT = 560;

void OutingStatus::open(Main& game, Int bag, const std::string& vehicle, std::function<void()> closed) {
    if (!game.can_act() || game.find_below<OutingStatus>("PlayerOuting")) return;
    auto& modal = game.add<OutingStatus>(game, bag, vehicle);
    modal.on_later(modal.closed, [&modal, closed = std::move(closed)] {
        // The modal goes before `closed` is called: while it is still there, `open` would refuse
        // another one.
        modal.free();
        if (closed) closed();
    });
    // Fills the page before it is seen, and settles the bag and vehicle that were passed in.
    modal.refresh();
    modal.FieldModal::open();
}

// `_page` is made inside `*_list`, so `_list` must stay declared before it in the class: members
// are initialised in the order of their declaration, not of this list.
OutingStatus::OutingStatus(Main& game, Int bag, std::string vehicle)
    : FieldModal(
          {.name = "PlayerOuting", .title = "状态与装备", .layer = LAYER, .closes_from_beside = false}),
      _game(game),
      _bag(bag),
      _vehicle(std::move(vehicle)),
      _tabs(&content().add<Row>(8.f)),
      _list(&content().add<SmoothScroll>("OutingStatusScroll")),
      _page(&_list->add<Column>(10.f)) {
    _list->set_least_size({0, LIST_HEIGHT});
    set_status(" ");  // keeps its room
}

// The motion is stopped first, or a scroll still running could carry the new tab away from its
// top.
void OutingStatus::_turn_to(Tab tab) {
    _tab = tab;
    _list->stop_motion();
    _list->set_offset({});
    refresh();
}

void OutingStatus::refresh() {
    // What was passed to `open` is only a proposal. The context answers with the bag and vehicle
    // that count, and they are written back before anything below asks what is accessible.
    const OutingEquipment::Context outing = OutingEquipment::context(_game.cycle, _bag, _vehicle);
    _bag = outing.bag;
    _vehicle = outing.vehicle;
    const std::string blocked = OutingEquipment::blocked(_game.cycle);
    // A reason why nothing can be changed goes before the last notice. The notice is kept and
    // shows again once the reason is gone.
    set_status(blocked.empty() ? _notice : blocked);

    _tabs->free_children();
    for (const auto& [tab, caption] : {std::pair(Tab::status, "状态"), std::pair(Tab::equipment, "装备")}) {
        const bool is_open = tab == _tab;
        add_action(
            *_tabs, (is_open ? "✓ " : "") + std::string(caption), "", [this, tab] { _turn_to(tab); },
            is_open);
    }
    _page->free_children();
    if (_tab == Tab::status)
        Outfit::show_condition(*_page, _game.cycle, "留意体力，及时休整与治疗。",
                               [this](Int bandage) { _act("medicine", bandage, "伤口已包扎。"); });
    add_line(*_page, "当前装备 · 点击槽位调整", GOLD);
    // On the status tab no slot is marked. A tap there chooses the slot and turns to the
    // equipment, starting at its top; on the equipment tab a refresh is enough and the list isn't
    // sent back to its top.
    Outfit::show_slots(*_page, _game.state, _tab == Tab::equipment ? _slot : Outfit::NONE, [this](Int slot) {
        _slot = slot;
        _tab == Tab::equipment ? refresh() : _turn_to(Tab::equipment);
    });
    _show_luggage(*_page);
    _show_rod(*_page);
    // Slots, luggage and rod stand on both tabs; what follows belongs to the equipment alone.
    if (_tab == Tab::status) return;
    add_line(*_page, "武器与护甲", GOLD);
    _show_hands(*_page);
    _show_choices(*_page);
}

void OutingStatus::_show_luggage(Column& page) const {
    std::vector<std::string> names;
    for (const std::string& grid : OutingEquipment::inventories(_game.cycle, _bag, _vehicle))
        names.push_back(Carried::inventory_name(_game.state, grid));
    Column& luggage = card(page);
    luggage.tooltip = "仅查看本次背包、载具与已穿戴装备。";
    add_line(luggage, "检索范围 · 本次背包与载具", MUTED);
    add_line(luggage, joined(names, "、"));
}

void OutingStatus::_show_rod(Column& page) {
    constexpr Size PICTURE{120, 36};
    const Value& chosen = _game.state.item(FishingRods::selected(_game.state));
    // The selected rod counts only if it is within reach on this outing. One that was left behind
    // is shown as "未装备", with the picture of `fishing_rod_riverwatch`, just as if none were
    // selected.
    const bool is_here = !chosen.is_nothing() &&
                         OutingEquipment::accessible(_game.cycle, chosen["uid"].whole(), _bag, _vehicle);
    Column& rod = card(page);
    auto& row = rod.add<Row>(8.f);
    row.add<RodIllustration>(is_here ? chosen : Value(Dict{{"kind", "fishing_rod_riverwatch"}}), PICTURE);
    add_line(row, "鱼竿：" + (is_here ? LivingResources::display_name(chosen) : "未装备")).fill_row();
    add_action(rod, "鱼竿 · 选择与装备", "OutingRod", [this] {
        RodManager::open(_game, [this] { refresh(); }, _bag, _vehicle);
    }).set_enabled(_game.can_act() && OutingEquipment::blocked(_game.cycle).empty());
}

// Changing

void OutingStatus::_change(const char* kind, Int uid, Int slot) {
    // Bag and vehicle go along because what is within reach depends on them. For a weapon, uid 0
    // empties the hand named by `slot`; armour is sent with slot 0.
    const Dict request{{"kind", kind}, {"uid", uid}, {"slot", slot}, {"bag", _bag}, {"vehicle", _vehicle}};
    _act("outing_equip", request, "随身装备已保存。");
}

// `act` returns an empty text when it has worked, else the reason for refusing. Either way there
// is a notice and a refresh. While the game can't act nothing happens, and the earlier notice
// stays.
void OutingStatus::_act(const char* action, const Value& argument, const char* done) {
    if (!_game.can_act()) return;
    const std::string refusal = _game.act(action, argument);
    _notice = refusal.empty() ? done : refusal;
    refresh();
}

// `kind` is kept in the callback as a bare pointer, so pass a literal or something else that
// outlives the button.
void OutingStatus::_add_action(Control& row, const std::string& caption, const std::string& name,
                               bool possible, const char* kind, Int uid, Int slot) {
    add_action(row, caption, name, [this, kind, uid, slot] {
        _change(kind, uid, slot);
    }).set_enabled(possible && _game.can_act() && OutingEquipment::blocked(_game.cycle).empty());
}

void OutingStatus::_show_hands(Column& page) {
    const auto worn = Outfit::worn(_game.state);
    // `ARMOR` is 2, so this covers the hands 0 and 1. Armour is taken off at its own card further
    // down.
    for (Int hand = 0; hand < Outfit::ARMOR; ++hand) {
        const auto at = static_cast<std::size_t>(hand);
        const Value& weapon = _game.state.item(worn[at]);
        auto& row = page.add<Row>(8.f);
        row.set_least_size({0, 44});
        add_line(row, format_text("%s：%s", Outfit::NAMES[at],
                                  weapon.is_nothing() ? "未装备" : ItemCatalog::name_of(weapon["kind"])))
            .fill_row();
        if (!weapon.is_nothing())
            _add_action(row, "卸下", format_text("EmptyHand_%d", hand), true, "weapon", 0, hand);
    }
}

void OutingStatus::_add_actions(Control& row, const Value& item) {
    const Int uid = item["uid"].whole();
    const auto worn = Outfit::worn(_game.state);
    // Both captions send the same request, with the uid of this armour. Whether it is put on or
    // taken off is left to the action, which finds it worn or not.
    if (Armor::is_armor(item["kind"]))
        return _add_action(row, worn[Outfit::ARMOR] == uid ? "脱下护甲" : "穿上护甲",
                           format_text("Wear_%d", uid), true, "armor", uid, 0);
    const bool is_usable = Weapons::profile(item).usable;
    for (Int hand = 0; hand < Outfit::ARMOR; ++hand) {
        // Each hand is judged by itself. If the main hand holds uid 7, its button reads "已装备" and
        // is off, while "装副手" stays open for the same weapon as long as it is usable.
        const bool is_held = worn[static_cast<std::size_t>(hand)] == uid;
        _add_action(row,
                    is_held     ? "已装备"
                    : hand == 0 ? "装主手"
                                : "装副手",
                    format_text("Hold_%d_%d", uid, hand), is_usable && !is_held, "weapon", uid, hand);
    }
}

// The chosen slot doesn't narrow this list: weapons and armour within reach are shown together,
// worn ones included, in the order of the items.
void OutingStatus::_show_choices(Column& page) {
    const GameState& state = _game.state;
    bool is_any = false;
    for (const auto& [uid, item] : state.items().dict()) {
        const std::string& kind = item["kind"];
        if (!Armor::is_armor(kind) && !Weapons::base_profile(kind)) continue;
        if (!OutingEquipment::accessible(_game.cycle, uid.whole(), _bag, _vehicle)) continue;
        is_any = true;
        // What he has on him is marked "已穿戴" instead of being given the name of an inventory.
        Column& piece = Outfit::add_piece(
            page, item,
            StorageRules::is_on_him(item) ? "已穿戴" : Carried::inventory_name(state, item["inventory"]));
        _add_actions(piece.add<Row>(6.f), item);
    }
    if (!is_any) add_line(page, "本次没有携带可用的武器或护甲。");
}
