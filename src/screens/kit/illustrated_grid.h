// The grid in which the player sees and moves his things: the shop's floor, every box, bag, cage and bed.
// Bound to an inventory, things can be tapped, dragged out and dropped in; otherwise it is a picture.
//
//     grid.bind_drag(&state, "shop", this);   // again at every refresh; what is unchanged costs nothing
//     grid.show_inventory(state.inventories["shop"]["size"].cell(), state.contents("shop"), selected, state.day);
#pragma once

#include <functional>
#include <map>

#include "rules/items/game_state.h"
#include "screens/kit/grid_owner.h"
#include "screens/kit/item_drag.h"
#include "screens/kit/item_sprite.h"
#include "screens/kit/shop_grid.h"
#include "screens/kit/touch_drag_target.h"

class IllustratedGrid : public ShopGrid, public TouchDragTarget {
public:
    explicit IllustratedGrid(std::string name = "");

    bool draw_grid_background = true;  // off for a picture on another surface
    bool warm_grid = false;            // brown cells: what was found, carried or is for sale elsewhere

    void show_inventory(Cell dimensions, const std::vector<Value>& entries, Int selected_uid,
                        Int day = 1) override;
    void set_item_tint(Int uid, Color tint);  // until the thing changes

    // The state and the owner outlive the binding. Without a state nothing can be dragged.
    void bind_drag(GameState* state, const std::string& inventory, GridOwner* owner);
    GameState* drag_state() const { return _state; }
    const std::string& drag_inventory() const { return _inventory; }
    bool has_item_at(Point window) const;

    // Goods that aren't in the world yet: offers of a customer, parcels. Their plan tells the cells that they
    // would take.
    struct ExternalPlan {
        std::string error;
        Cell shape{1, 1};
    };
    std::function<ExternalPlan(const Value& payload, const std::string& inventory, Cell cell)> external_plan;
    std::function<void(const Value& payload, const std::string& inventory, Cell cell)> external_drop;

    void invalidate_drag_preview();  // what a drop would do is judged anew

    // Drags. Grids of other screens change the payload's type, and judge and take drops of their own.
    Value drag_payload(Point from) override;
    std::unique_ptr<Control> drag_picture(const Value& payload) override;
    bool can_drop(Point at, const Value& payload) override;
    void drop(Point at, const Value& payload) override;

    void touch_press(Point window) override;
    bool touch_tap(Point window) override;
    bool can_touch_drag() const override;
    void start_touch_drag() override;
    void cancel_touch_press() override;
    void end_touch_press() override;

    void pointer(PointerEvent& event) override;
    void notice(Notice notice) override;
    void process(double seconds) override;

protected:
    // What a screen adds to a thing's picture, such as its price. Called when the thing has changed.
    virtual void dress(ItemSprite& /*sprite*/) const {}

    // How a drop would go: where it would lie, and whether it is right; and whether it is taken at all, as a
    // wrong one is when its refusal is to be heard.
    struct Judgement {
        Rect rect;
        bool valid = false, allowed = false;
    };
    virtual Judgement judge(Cell pointed, const Value& payload);
    Cell drop_cell(Cell pointed, const Value& payload) const;

    void draw(Canvas& canvas) override;
    void draw_above(Canvas& canvas) override;
};
