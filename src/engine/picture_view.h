// Shows a picture. Touches fall through it; its tint is that of every control.
#pragma once

#include "engine/control.h"

class PictureView : public Control {
public:
    explicit PictureView(Picture picture = {}, std::string name = "");
    PictureView(Picture picture, Size room, std::string name = "");  // fitted into it
    void set_picture(Picture picture);
    const Picture& picture() const { return _picture; }

    // At its own size it takes the room that it needs, one unit a pixel. Otherwise it is as large as its
    // place: stretched to it, as a whole inside it, or covering it with what sticks out cut off.
    enum class Scaling { none, stretched, fitted, covering };
    void set_scaling(Scaling scaling);
    void set_turn(Canvas::Turn turn);

protected:
    float content_width() const override;
    float content_height(float width) const override;
    void draw(Canvas& canvas) override;

private:
    Size _own_size() const;  // as it is turned

    Picture _picture;
    Scaling _scaling = Scaling::none;
    Canvas::Turn _turn;
};
