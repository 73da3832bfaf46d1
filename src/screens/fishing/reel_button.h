// The one thing to hold while one fishes: a reel, whose crank turns with that of the rod. Whoever holds it
// swings back, lets go and casts, and then keeps the fish with it.
#pragma once

#include "screens/kit/thumb_plate.h"

class RefinedReelButton : public ThumbPlate {
public:
    RefinedReelButton();

    void turn(double angle);          // of the crank, in radians
    void show_charge(double charge);  // 0 to 1, as a ring; below 0: none
    void show_use(bool is_used);      // a thumb that has been lying there since before the bite holds nothing
    void follow(Point thumb);         // as far as it can, while the fisherman's rod asks for a movement

    // Away while the line is out. Its place stays the reel's, or whoever taps as he waits would be taken for
    // hasty when a fish bites.
    void set_away(bool away);

protected:
    bool looks_pressed() const override { return _is_used; }
    void draw_face(Canvas& canvas) override;
    void draw_ring(Canvas& canvas) override;
    void draw(Canvas& canvas) override;

private:
    float _angle = 0, _charge = -1;
    Point _followed;
    bool _is_used = false, _is_away = false;
};
