// The grid in which the player sees and moves his things: the shop's floor, every box, bag, cage and bed.
// Bound to an inventory, things can be tapped, dragged out and dropped in; otherwise it is a picture.
//
//     grid.open_inventory(state, "shop", this);   // again at every refresh; what is unchanged costs nothing
//
// What is in the air is missing from every grid of the same world.
#pragma once

#include <functional>
#include <optional>

#include "rules/items/game_state.h"
#include "screens/kit/grid_owner.h"
#include "screens/kit/item_sprite.h"
#include "screens/kit/shop_grid.h"
#include "screens/kit/touch_drag_target.h"

class IllustratedGrid : public ShopGrid, public TouchDragTarget {
public:
    using ShopGrid::ShopGrid;

    bool draw_grid_background = true;  // off for a picture on another surface
    bool warm_grid = false;            // brown cells, for what was found, is carried or is on sale elsewhere

    void show_inventory(Cell dimensions, const std::vector<Value>& entries, Int selected_uid,
                        Int day = 1) override;
    void set_item_tint(Int uid, Color tint);  // until the thing changes

    // The world and the owner last as long as the binding. Without a world nothing can be dragged.
    void bind_drag(GameState* state, const std::string& inventory, GridOwner* owner);
    // The same, and all that lies there is shown.
    void open_inventory(GameState& state, const std::string& inventory, GridOwner* owner,
                        Int selected_uid = 0);
    const std::string& drag_inventory() const { return _inventory; }
    Int item_at(Cell cell) const;  // that the player sees there; 0: none

    // Goods that are not in the world yet, a customer's offer or a parcel, are judged and taken by the
    // screen.
    struct ExternalPlan {
        std::string error;
        Cell shape{1, 1};          // the cells that they would take
        bool tells_error = false;  // the player hears it when he drops them all the same
    };
    std::function<ExternalPlan(const Value& payload, const std::string& inventory, Cell cell)> external_plan;
    std::function<void(const Value& payload, const std::string& inventory, Cell cell)> external_drop;

    // A drop is judged once for each cell. Whatever the judgement depends on beside the world and what the
    // owner names has to call this.
    void invalidate_drag_preview() { _judged.reset(); }

    // The payload is {type: "shop_item", uid, source: the inventory, grab: the cell by which it is held, from
    // its corner}. Grids of other screens offer, judge and take payloads of their own.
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
    bool keeps_presses() const override { return _state != nullptr; }

    void pointer(PointerEvent& event) override;
    void notice(Notice notice) override;
    void process(double seconds) override;

protected:
    // What a screen writes on a thing besides, or doesn't want to be written. Asked when the thing's entry
    // changed: what else it tells, as a price, belongs into the entry.
    virtual void dress(ItemSprite& /*sprite*/) const {}

    // What the player sees of a drop before he lets go. A wrong one may still be taken, to tell him why.
    struct Judgement {
        Rect place;
        bool valid = false, taken = false;
    };
    virtual Judgement judge(Cell pointed, const Value& payload) const;

    // What a drop does, and why not, or "".
    virtual std::string carry_out(Cell pointed, const Value& payload);

    // The cell for the thing's corner: that under the finger if something lies there that the drop is aimed
    // at, else so that the thing lies as it is held.
    Cell drop_cell(Cell pointed, const Value& payload) const;
    static Cell landing(Cell pointed, const Value& payload);  // the latter, whatever lies there

    void draw(Canvas& canvas) override;
    void draw_above(Canvas& canvas) override;

private:
    struct Question {
        Cell cell;
        Value payload, item, inventory, context;
        Int day;
        bool operator==(const Question&) const = default;
    };
    struct Judged {
        Question question;
        Judgement judgement;
    };

    bool _is_external(const Value& payload) const;
    Int _carried_uid() const;
    void _tap(Cell cell);
    void _select_later(Cell cell);
    void _drag_ended();
    void _draw_cells(Canvas& canvas) const;

    std::vector<ItemSprite> _sprites;
    Int _art_day = 0;

    GameState* _state = nullptr;
    std::string _inventory;
    GridOwner* _owner = nullptr;
    Listening _state_changed;
    std::vector<Signal<>*> _sources;
    std::vector<Listening> _sources_changed;
    std::optional<Judged> _judged;

    Cell _pressed_cell = GameState::NO_CELL;
    Point _pressed_at;             // in the window
    bool _list_has_touch = false;  // and decides what becomes of it
    Int _lifted_uid = 0;           // out of this grid
    double _lifted_at = 0;
};
