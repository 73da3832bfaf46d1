// The repair bench: a weapon or armour on the left, what it is mended with on the right.
#pragma once

#include "screens/facilities/workshop_window.h"

class RepairWorkshop : public WorkshopWindow {
public:
    static void open(ShopFront& front, Int bench);

    RepairWorkshop(ShopFront& front, Int bench);

protected:
    void show() override;
    bool can_quick_add() const override;
    void quick_add() override;
    std::string closed() const override;
    std::string full() const override;
    void came_in(Int uid) override;

private:
    void _choose_piece();
    void _show_equipment();
    void _show_materials();
    void _add_material(Control& slots, const std::string& kind);
    std::string _material_error(const Value& thing, const std::string& kind) const;
    std::string _status() const;
    void _repair();

    Int _piece = 0;  // that is worked on; 0 for none
    Dict _plan;      // as the rules made it
};
