// What lies between the player and the customer until the deal is done: goods laid out to be sold, or chosen
// to be bought. Up to six piles on the counter; a tap gives one back to whom it belongs, and what is to be
// sold can be moved about.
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
    // A line of the basket: its key, the thing, and how many. Stacks that are sold as one are one line, under
    // the key of one of them.
    struct Line {
        Value key, item;
        Int units;
    };
    std::vector<Line> _lines() const;

    struct Pile {
        Value key;
        Point middle;
        CounterGoodsPiece* piece;
    };
    bool _are_alike(const Value& key, const Value& other) const;
    Pile* _pile_of(const Value& key);  // null: none of its like lies there
    void _lay(const Value& key, Point at);
    void _move(Pile& pile, Point at);
    Point _free_place(Point wanted) const;
    void _line_up();
    void _show(Pile& pile, const Line& line);
    void _stage_for_merchant(Int uid, Point at);
    void _give_back(const CounterGoodsPiece& piece);
    bool _is_own(const Value& payload) const;

    ShopFront& _front;
    std::array<CounterGoodsPiece*, 6> _pieces;
    std::vector<Pile> _piles;  // in the order of laying out
    std::string _laid_for;     // an identity
};
