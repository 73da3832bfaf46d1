// The tank at home: the player watches his fish swim, puts fresh ones in and takes others out.
//
//     AquariumView::open(front, tank);   // from a tap on it; says why if it can't be looked after now
#pragma once

#include "screens/aquarium/aquarium_tank.h"
#include "screens/kit/field_modal.h"

struct Camera;
class Main;
class ShopFront;
class SmoothScroll;

class AquariumView : public FieldModal {
public:
    static void open(ShopFront& front, Int tank);
    AquariumView(ShopFront& front, Int tank);

    static constexpr int LAYER = 170;                // above the lake, below a rod
    static void look_into(Camera& camera, float x);  // a little from above, at its middle or beside it

    void process(double seconds) override;

private:
    void _follow_world();
    void _refresh();
    void _add_fish(Control& list, const Value& fish, bool is_inside, bool has_room);
    void _transfer(Int fish, bool is_inside);
    void _manage();
    void _watch_closely();

    ShopFront& _front;
    Main& _game;
    const Int _uid;
    AquariumTank _tank;
    FieldModal* _keeping;
    SmoothScroll* _list;
};
