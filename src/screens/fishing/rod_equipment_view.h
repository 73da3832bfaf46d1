// A rod: what it is good for, and what is fitted to it. Bait is dragged or tapped into its slot, tackle is
// chosen for the two others. Looking at a rod chooses it.
//
//     const std::string refusal = RodEquipmentView::open(game, rod);   // above whatever is there
#pragma once

#include <string>

#include "screens/kit/field_modal.h"

class CareerState;
class DropSlot;
class Main;
class SmoothScroll;

class RodEquipmentView : public FieldModal {
public:
    // Why it doesn't open, or "". Without a rod it is the chosen one. There is only one such page.
    static std::string open(Main& game, Int rod = 0);

    RodEquipmentView(Main& game, const std::string& title);
    void refresh();

private:
    void _show_figures(const CareerState& angler);
    void _show_slots(const CareerState& angler);
    void _show_tray(const CareerState& angler);
    void _take_bait(DropSlot& slot);

    void _choose_bait();
    void _choose_tackle(Int slot);
    Column& _open_picker(const std::string& title);
    void _close_picker();
    void _do(const std::string& action, const Value& argument, const std::string& done = "");

    Main& _game;
    SmoothScroll* _facts;
    Column* _gear;
    Weak<FieldModal> _picker;
};
