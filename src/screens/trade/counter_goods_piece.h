// Goods as they lie on the counter: one of them on its shadow, and how many there are. What is new hops onto
// it.
#pragma once

#include "screens/kit/item_drop_button.h"

class CounterGoodsPiece : public ItemDropButton {
public:
    explicit CounterGoodsPiece(std::string name);

    void present(const Value& item, Int amount);
    void clear();  // nothing lies here
    Int units() const { return _units; }

    bool one_by_one = false;  // only one of them is carried away, and the others stay
    std::unique_ptr<Control> drag_picture(const Value& payload) override;
    void notice(Notice notice) override;
    bool covers(Point at) const override;  // what is carried to the customer passes his own goods

protected:
    void draw(Canvas& canvas) override;

private:
    void _draw_shadow(Canvas& canvas, float width) const;
    void _draw_tag(Canvas& canvas, Size shown) const;  // at the picture's right edge

    Int _uid = 0, _units = 0;
    Picture _artwork;
    float _turn = 0, _lift = 0;  // how askew it lies, and how high above the counter
    bool _one_is_away = false;
    Running _motion;
};
