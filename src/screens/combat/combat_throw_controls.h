// What the player has chosen to throw, over the street of a fight: he taps where it shall land, and confirms.
#pragma once

#include <memory>

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/progress_bar.h"
#include "screens/combat/battle_view.h"
#include "screens/combat/combat_host.h"
#include "screens/combat/shown_fight.h"

class CombatThrowControls : public Panel {
public:
    using Act = std::function<void(const std::string& action, const Value& argument, CombatHost::Answer)>;
    CombatThrowControls(BattleView& view, Act act);

    void select(Int uid);  // nothing for what can't be thrown
    void cancel();
    void refresh(std::shared_ptr<const ShownFight> fight);

private:
    void _confirm();

    BattleView& _view;
    Act _act;
    std::shared_ptr<const ShownFight> _fight;
    Int _uid = 0, _distance = 900;  // cm; the next throw begins where the last one ended
    Label* _title;
    Button* _throw;
    ProgressBar* _cooldown;
};
