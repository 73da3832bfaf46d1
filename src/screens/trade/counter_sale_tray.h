// What the player has laid out for the customer: up to six piles on the counter, to be moved about, and taken
// back with a tap.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/control.h"

class CounterGoodsPiece;
class ShopFront;

class CounterSaleTray : public Control {
public:
    explicit CounterSaleTray(ShopFront& front);

    std::string identity() const;  // of who stands there today: a drag that outlasts him is void

    static constexpr Point NO_POINT{-1, -1};
    void stage(Int uid, Point at = NO_POINT);  // lays out one unit of a thing
    void negotiate();                          // the button beside it
    void refresh();

    // A bare counter leaves touches to the customer behind it, but takes what is carried to it.
    bool covers(Point at) const override;
    bool can_drop(Point at, const Value& payload) override;
    void drop(Point at, const Value& payload) override;

protected:
    void draw(Canvas& canvas) override;

private:
    // Stacks that are sold as one lie on one pile, under the name of one of them.
    struct Pile {
        Int uid;
        Point middle;
        CounterGoodsPiece* piece;
    };
    Pile* _pile_of(Int uid);  // null: none of its like lies there
    void _lay(Int uid, Point at);
    void _move(Pile& pile, Point at);
    Point _free_place(Point wanted) const;
    void _show(Pile& pile, Int units);
    void _take_back(const CounterGoodsPiece& piece);
    bool _is_own(const Value& payload) const;

    ShopFront& _front;
    std::array<CounterGoodsPiece*, 6> _pieces;
    std::vector<Pile> _piles;  // in the order of laying out
    std::string _laid_for;     // an identity
};
