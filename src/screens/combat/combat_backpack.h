// What the player holds, wears and carries, in a fight and right before it: both hands, the armour, the bag,
// and quickly at hand whatever is thrown or heals. It changes nothing itself, but tells what he has chosen.
//
//     auto& pack = modal.content().add<CombatBackpack>(CombatBackpack::Moment::fight);
//     page.on(pack.weapon_selected, [&](Int uid) { … });
//     pack.refresh(fight);   // before it is seen and after every change; a held button stays held
//
// Between fights the record is that of CombatEquipment::at_peace.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/containers.h"
#include "engine/label.h"
#include "screens/combat/combat_inventory_grid.h"
#include "screens/combat/shown_fight.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/touch_action_button.h"

class HealthMark;
class PictureView;

class CombatBackpack : public Column {
public:
    using Fight = std::shared_ptr<const ShownFight>;
    enum class Moment { fight, planning };  // before a fight nothing can be thrown yet
    explicit CombatBackpack(Moment moment);

    Signal<Int> weapon_selected;  // to be taken into a free hand, or out of the one that holds it
    Signal<Int> armor_selected;   // to be put on, or off
    Signal<Int> medicine_selected, throwable_selected;
    // Out in the town things have a card of their own, which opens for all but the quick lists.
    std::function<void(Int uid)> item_inspector;

    std::string category = "物资";         // or "投掷", "药品"
    Column& extras() { return *_extras; }  // below the things: what else can be done with them
    void refresh(Fight fight);

private:
    struct Hand {
        TouchActionButton* button;
        PictureView* picture;
        Label *durability, *name, *status;
    };
    void _add_hands();
    void _add_heading();
    void _add_tabs();
    void _add_things();

    Int _held(Int hand) const { return _fight->battle["slots"][hand]["uid"].whole(); }
    std::string _status(Int hand) const;
    void _refresh_hand(Int hand);
    void _refresh_armor();
    void _refresh_grid();
    void _refresh_quick_list();
    void _add_quick(Control& list, const Value& item);
    void _turn_to(const std::string& other);
    void _select(Cell cell);
    void _choose(const Value& item);
    void _inspect_equipped(Int uid);

    const bool _is_planning;
    Fight _fight;
    std::array<Hand, 2> _hands{};
    TouchActionButton *_armor = nullptr, *_injury = nullptr;
    HealthMark* _health = nullptr;
    Label *_heading = nullptr, *_injury_details = nullptr, *_empty = nullptr;
    std::vector<TouchActionButton*> _tabs;
    SmoothScroll* _scroll = nullptr;
    CombatInventoryGrid* _grid = nullptr;
    Column *_quick = nullptr, *_extras = nullptr;
    Value _listed;  // what the quick list was built for
};
