// The window of a bench, a stove or a boiler. What is worked with is carried into its slots, or fetched from
// the shop's stock with one tap; then the work is done. It stands above the floor, from where things come.
//
// A window is filled anew whenever the world has changed: `show` builds the two halves and the buttons.
#pragma once

#include <functional>

#include "screens/kit/drop_slot.h"
#include "screens/kit/facility_button_style.h"
#include "screens/shop/shop_window.h"

class WorkshopWindow : public ShopWindow {
public:
    void refresh() final;

protected:
    static constexpr int COLUMNS = 4, SLOTS = 12;
    static constexpr Size SLOT{48, 48}, HEAD{0, 44};
    static constexpr const char* WRONG_MATERIAL = "请放入对应的未留用材料。";

    WorkshopWindow(ShopFront& front, std::string name, Int station);
    virtual void show() = 0;
    virtual bool can_quick_add() const = 0;
    virtual void quick_add() = 0;

    const Value& station() const;
    std::string grid() const;        // inside the station
    std::string place_name() const;  // as the title says it, without its level
    bool is_idle() const;            // the player is at home, and something can be changed

    // Parts of the two halves.
    Label& add_heading(Control& half, const std::string& text);
    Grid& add_slots(Control& half, const std::string& name);
    DropSlot& add_slot(Control& parent, const std::string& name = "", Size size = SLOT);
    void let_out(DropSlot& slot, const Value& thing);  // it can be carried out again

    // What goes into a slot. The judge says why it has no use for a thing, or "".
    using Judge = std::function<std::string(const Value& thing)>;
    void let_in(DropSlot& slot, Judge judge);
    void let_in_beside(DropSlot& slot, Judge judge);  // an empty slot, where another is lit for the thing

    // One that the work takes, and how much of it there is. A tap tells its name.
    struct Material {
        std::string kind, name;
        Int there = 0, needed = 0;
        std::string unit;  // "g", "ml", or none for pieces
        Value first;       // of the things that count
    };
    void add_material(Control& slots, const Material& material, Judge judge, Size size = SLOT);
    virtual std::string closed() const = 0;  // why nothing can be put in now, or ""
    virtual std::string full() const = 0;    // what is said when there is no room inside
    virtual void came_in(Int /*uid*/) {}     // or lay there already

    void tell(const std::string& text);  // in the line under the halves
    TouchActionButton& add_button(const std::string& caption, const std::string& name,
                                  std::function<void()> action,
                                  FacilityButtonStyle::Role role = FacilityButtonStyle::Role::secondary);
    void add_services();  // "快速添加", and "管理", which offers it too

    Column *left = nullptr, *right = nullptr;
    Row* buttons = nullptr;

private:
    std::string _drop_error(const Value& payload, const Judge& judge) const;
    std::string _bring_in(Int uid);

    Row* _bar;
    Label* _status;
};
