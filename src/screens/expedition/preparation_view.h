// Right before a fight: who is coming, what the player holds and wears, and his last choices. Time stands
// still.
#pragma once

#include <vector>

#include "engine/button.h"
#include "screens/combat/shown_fight.h"
#include "screens/expedition/outing_page.h"

class ExplorationPanel;
class Label;

class PreparationView : public OutingPage {
public:
    explicit PreparationView(ExplorationPanel& panel);
    bool tells_of_save(const std::string& problem) override;
    void first_look(PointerEvent& event) override;

protected:
    void draw(Canvas& canvas) override;

private:
    void _add_enemies();
    void _add_enemy(Control& column, const Value& enemy, Int count);
    void _turn_to(Int page);
    void _add_hand(Control& row, Int hand);
    std::string _load_of(const Value& item) const;
    void _add_armor();
    void _add_choices();
    void _add_stakes();
    std::string _idle_notice() const;

    const ShownFight _fight;
    Picture _backdrop;
    Column* _rows;
    Control* _roster = nullptr;
    Label* _notice = nullptr;
    Button *_before = nullptr, *_after = nullptr;  // other pages of it
    std::vector<Button*> _enemies;                 // one of each kind
    Int _page = 0;
    std::optional<Point> _pressed;  // in the window: a swipe turns the page
};
