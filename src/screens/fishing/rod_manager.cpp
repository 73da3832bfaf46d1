/*
 * Offers rods in a modal list and has one equipped or taken off, either in the running game or in
 * a draft of what he packs. Each `open` wraps its source in a Choice, and the window works through
 * those functions without knowing which source it has. A tap goes to `_choose`, which calls
 * `choose`, reports the outcome and lets `_refresh` build the list again from `state`.
 */
#include "screens/fishing/rod_manager.h"

#include <algorithm>

#include "base/text.h"
#include "engine/label.h"
#include "rules/combat/home_equipment.h"
#include "rules/expedition/departure_loadout.h"
#include "rules/expedition/outing_equipment.h"
#include "rules/fishing/fishing_reach.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/items/living_resources.h"
#include "rules/trips/field_context.h"
#include "screens/day/main.h"
#include "screens/fishing/rod_illustration.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/touch_action_button.h"

using namespace ShopMenuStyle;

static constexpr int OVER_THE_STATUS = 176;
static constexpr const char* NAME = "RodManagerView";

void RodManager::_show(Control& page, Choice choice, std::function<void()> closed) {
    // A page holds one manager. If there is one already, the new choice and its `closed` are
    // dropped without being called.
    if (page.find_below<RodManager>(NAME)) return;
    auto& manager = page.add<RodManager>(std::move(choice));
    manager.on_later(manager.closed, [&manager, closed = std::move(closed)] {
        manager.free();
        // `closed` must hold a function, as calling an empty std::function throws.
        closed();
    });
    manager.FieldModal::open();
}

void RodManager::open(Main& game, std::function<void()> closed, Int bag, const std::string& vehicle) {
    if (!game.can_act()) return;
    // Comes before the outing is worked out and the rods are listed, so that both see the gear as
    // it is afterwards.
    const std::string told = game.bring_gear_up_to_date();
    // A bag that was named counts like being away: only what lies in bag and vehicle is offered,
    // not all within reach.
    const bool is_carried_only = bag > 0 || game.cycle.is_away();
    const OutingEquipment::Context outing =
        OutingEquipment::context(game.cycle, bag, vehicle.empty() ? "walk" : vehicle);
    const auto lies_in_bag = [&game, outing](Int rod) {
        return game.state.item(rod)["inventory"] == game.state.inner_id(outing.bag);
    };
    const auto is_offered = [&game, outing, is_carried_only](Int rod) {
        if (!is_carried_only) return FishingRods::accessible(FishingReach(game.cycle), rod);
        return !FishingRods::rod_id_for_kind(game.state.item(rod)["kind"]).empty() &&
               OutingEquipment::accessible(game.cycle, rod, outing.bag, outing.vehicle);
    };
    const auto choose = [&game, outing, is_carried_only](Int rod) {
        const Dict choice{{"rod", rod}, {"bag", outing.bag}, {"keep_carried", is_carried_only}};
        return game.act("fishing_choose_rod", choice);
    };
    _show(game,
          {.state = [&game]() -> const GameState& { return game.state; },
           .is_offered = is_offered,
           .is_ready = [=](Int rod) { return is_carried_only || lies_in_bag(rod); },
           .choose = choose,
           .hint = is_carried_only ? "仅使用本次背包和载具里的鱼竿。" : "选择后装入当前背包。",
           .told = told},
          std::move(closed));
}

void RodManager::open(Control& page, DepartureLoadout& draft, std::function<void()> closed) {
    // The functions hold the draft by reference, so it must outlive the window.
    const auto is_offered = [&draft](Int rod) {
        return !FishingRods::rod_id_for_kind(draft.state.item(rod)["kind"]).empty() &&
               (draft.accessible(rod) || (!draft.is_away() && HomeEquipment::accessible(draft.state, rod)));
    };
    _show(page,
          {.state = [&draft]() -> const GameState& { return draft.state; },
           .is_offered = is_offered,
           .is_ready = [&draft](Int rod) { return draft.state.item(rod)["inventory"] == draft.inventory(); },
           .choose = [&draft](Int rod) { return draft.perform(Dict{{"type", "rod"}, {"uid", rod}}); },
           .hint = "选择后装入当前背包。确定装备后保存。",
           .done = "确定装备后保存。",
           .told = FishingRods::is_old(draft.state) ? FishingRods::WAITING : ""},
          std::move(closed));
}

// The parameter is moved from, so the body reads `_choice`. `_refresh` comes last because it
// writes through `_chosen`, `_take_off` and `_list`.
RodManager::RodManager(Choice choice)
    : FieldModal({.name = NAME,
                  .title = "选择鱼竿",
                  .close_name = "RodManagerClose",
                  .layer = OVER_THE_STATUS,
                  .greatest = {400, 640}}),
      _choice(std::move(choice)),
      _chosen(&add_line(content(), "", GOLD)),
      _list(nullptr) {
    add_line(content(), _choice.hint, MUTED);
    _list = &content().add<SmoothScroll>("RodManagerList");
    _list->set_growing(true);
    _take_off = &add_action(content().add<Row>(8.f), "卸下鱼竿", "RodManagerUnequip", [this] { _choose(0); });
    set_status(_choice.told.empty() ? " " : _choice.told);  // keeps its room
    _refresh();
}

void RodManager::_refresh() {
    // Asked for again each time, so that the list shows what the last choice changed.
    const GameState& state = _choice.state();
    const Int selected = FishingRods::selected(state);
    // Being selected isn't enough: the rod must also be offered and ready. Otherwise the title
    // says that none is equipped and no row is marked.
    const bool is_equipped = _choice.is_offered(selected) && _choice.is_ready(selected);
    _chosen->set_text("鱼竿 · " +
                      (is_equipped ? LivingResources::display_name(state.item(selected)) : "未装备"));
    _take_off->set_enabled(is_equipped, "没有装备鱼竿。");
    _list->free_children();
    auto& rods = _list->add<Column>(10.f);
    for (const Int uid : state.uids())
        if (_choice.is_offered(uid)) _add_rod(rods, state.item(uid), is_equipped && uid == selected);
    if (rods.children().empty()) add_line(rods, "没有可用的鱼竿。可以去老韩渔具铺购买。");
}

void RodManager::_add_rod(Control& list, const Value& rod, bool is_chosen) {
    constexpr Size PICTURE{200, 60};
    const Int uid = rod["uid"].whole();
    Column& row = card(list, 8);
    add_line(row, LivingResources::display_name(rod));
    auto& choice = row.add<Row>(8.f);
    choice.add<RodIllustration>(rod, PICTURE);
    add_action(
        choice, is_chosen ? "已装备" : "装备", format_text("RodManagerEquip_%d", uid),
        [this, uid] { _choose(uid); }, !is_chosen)
        .set_enabled(!is_chosen);
}

void RodManager::_choose(Int rod) {
    // 0 takes the rod off.
    const std::string refusal = _choice.choose(rod);
    // `done` is added to a success, not to a refusal. The list is rebuilt in both cases.
    set_status(!refusal.empty() ? refusal : (rod == 0 ? "已卸下鱼竿。" : "鱼竿已装备。") + _choice.done);
    _refresh();
}
