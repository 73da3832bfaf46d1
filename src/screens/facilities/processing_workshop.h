// The workbench, the processing bench, the boiler and the stove: what can be made on the left, what the
// chosen one takes on the right. After the work the window says where the goods went.
#pragma once

#include "rules/facilities/supplies.h"
#include "screens/facilities/workshop_window.h"
#include "screens/kit/page_turner.h"

struct StationRecipe;

class ProcessingWorkshop : public WorkshopWindow {
public:
    static void open(ShopFront& front, Int station);
    static void open_recipe(ShopFront& front, Int station, const std::string& recipe);

    ProcessingWorkshop(ShopFront& front, Int station);

    void select_recipe(const std::string& recipe, Int batches = 1);

    void notice(Notice notice) override;

protected:
    void show() override;
    bool can_quick_add() const override;
    void quick_add() override;
    std::string closed() const override;
    std::string full() const override;
    void came_in(Int uid) override;

private:
    void _show_recipes();
    void _add_recipe(Control& slots, const StationRecipe& recipe);
    std::string _obstacle_to(const StationRecipe& recipe) const;

    void _show_materials();
    void _add_material(Control& slots, const std::string& kind, Int needed);
    std::string _material_error(const Value& thing, const std::string& kind) const;
    std::string _error_anywhere(const Value& thing) const;
    std::string _called(const std::string& material) const;
    std::string _unit(const std::string& material) const;

    bool _rests() const;
    std::string _status() const;
    std::string _missing() const;
    std::string _crowding() const;
    void _add_batches();
    void _produce();
    void _show_weapon(Int uid);

    const StationRecipe* _recipe = nullptr;
    Int _batches = 1;
    PageTurner _recipes{SLOTS};
    Dict _plan;             // as the rules made it
    Supplies _supplies;     // what lies in the station, also where the plan was refused early
    std::string _delivery;  // where the last goods went, until something else is done
};
