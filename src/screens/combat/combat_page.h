// The page of a fight: who and where one is, the street, what the hands do, and everything that the player
// can decide meanwhile. Each button is an action that the host carries out; what came of it is read from the
// record.
//
//     auto& page = room.add<CombatPage>("homes", host, fight);
//     page.stamina = survival.stamina;
//     page.refresh(fight);   // after every tick and every action
#pragma once

#include <memory>
#include <string>

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/progress_bar.h"
#include "screens/combat/battle_view.h"
#include "screens/combat/combat_action_audio.h"
#include "screens/combat/combat_backpack.h"
#include "screens/combat/combat_host.h"
#include "screens/combat/combat_throw_controls.h"
#include "screens/combat/shown_fight.h"
#include "screens/kit/field_modal.h"

class CombatPage : public Column {
public:
    using Fight = std::shared_ptr<const ShownFight>;
    struct Site {
        Site(std::string where, const char* called = nullptr) : place(std::move(where)), title(called) {}
        Site(const char* where) : Site(std::string(where)) {}
        std::string place;
        const char* title;  // null: the name of the place
    };
    CombatPage(const Site& site, CombatHost host, Fight fight);

    Int stamina = 100;
    void refresh(Fight fight);

    // The backpack, opened on "物资", "投掷" or "药品".
    void open_pack(const std::string& category = "物资");
    void dispatch(const std::string& action, const Value& argument = {}, CombatHost::Answer then = nullptr);

    void show_defeat();  // the player falls, with no life left

    BattleView& street() { return *_view; }
    void notice(Notice notice) override;

private:
    struct Meter {
        Label* number;
        ProgressBar* bar;
    };
    struct Slot {
        Button* button;
        ProgressBar* bar;  // how far its weapon is equipped or loaded
        const char* empty;
    };
    // What a slot shows of the thing in it.
    struct SlotState {
        std::string text;
        double done = -1;  // of 1; below 0: it is ready
    };

    void _add_head(const std::string& title);
    static Meter _add_meter(Control& row, const char* icon, Color color, const char* name);
    void _add_street(const std::string& place);
    void _add_buttons();
    void _add_pack();
    Button& _add_button(Control& row, const char* caption, const char* name, const char* icon,
                        std::function<void()> pressed);
    void _add_slot(Control& row, const char* name, const char* empty);

    const Value& _battle() const { return _fight->battle; }
    Int _speed() const;
    std::string _target_line() const;
    SlotState _hand_state(const Value& slot) const;
    bool _is_dry(Int weapon) const;  // nothing is left to shoot with
    bool _is_dry() const;            // one of those in his hands
    void _refresh_slots();
    void _refresh_slot(const Slot& slot, Int uid, const SlotState& state);
    void _refresh_buttons();
    void _refresh_message();
    void _refresh_pack();
    void _show_treatment(Int gained);

    CombatHost _host;
    Fight _fight;
    std::string _last_error;
    bool _retreat_failed = false;
    CombatActionAudio* _sounds;
    Meter _health, _stamina;
    BattleView* _view;
    CombatThrowControls* _throws;
    FieldModal* _pack;
    CombatBackpack* _pack_things;
    Button* _remote;
    Label *_treatment, *_target, *_message;
    Running _treatment_fades;
    std::vector<Slot> _slots;  // both hands and the armour
    Button *_pause, *_speed_button, *_reload, *_medicine, *_throw, *_retreat;
};
