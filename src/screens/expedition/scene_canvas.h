// A room as a picture that fills the screen, with a mark on each thing that can be searched: its children, in
// the order of their places. It is shifted so that they lie clear of what is written at the top and the foot.
#pragma once

#include <vector>

#include "engine/control.h"

class SceneCanvas : public Control {
public:
    static constexpr float FOOT = 116;  // of the page, which hides what lies behind it

    // The places to search, in shares of the picture.
    SceneCanvas(Picture picture, std::vector<Point> places);

    void sway(float zoom, Point offset);  // the picture, about its middle

protected:
    void draw(Canvas& canvas) override;
    void arrange() override;

private:
    Rect _shown() const;
    Point _clear_place(Point place) const;

    Picture _picture;
    std::vector<Point> _places;
    float _zoom = 1;
    Point _offset;
};
