/*
 * Measures and draws one picture in a control. Scaling and turn decide both how much room it asks
 * for and the rectangle it is drawn into, which is centred in the control.
 */
#include "engine/picture_view.h"

PictureView::PictureView(Picture picture, std::string name)
    : Control(std::move(name)), _picture(std::move(picture)) {
    touch = Touch::ignore;
}

PictureView::PictureView(Picture picture, Size room, std::string name)
    : PictureView(std::move(picture), std::move(name)) {
    set_scaling(Scaling::fitted);
    set_least_size(room);
}

void PictureView::set_picture(Picture picture) {
    if (picture == _picture) return;
    // The picture's size matters to the layout only at Scaling::none; otherwise a redraw is
    // enough.
    bool other_size = !(picture.size() == _picture.size()) && _scaling == Scaling::none;
    _picture = std::move(picture);
    other_size ? measure_again() : redraw();
}

void PictureView::set_scaling(Scaling scaling) {
    _scaling = scaling;
    measure_again();
}

void PictureView::set_turn(Canvas::Turn turn) {
    _turn = turn;
    measure_again();
}

Size PictureView::_own_size() const {
    Size size = _picture.size();
    // An odd number of quarter turns swaps the sides: 30 x 20 is shown as 20 x 30.
    return _turn.quarters % 2 == 0 ? size : Size{size.y, size.x};
}

float PictureView::content_width() const { return _scaling == Scaling::none ? _own_size().x : 0; }
float PictureView::content_height(float) const { return _scaling == Scaling::none ? _own_size().y : 0; }

void PictureView::draw(Canvas& canvas) {
    if (_picture.empty()) return;
    Size room = size(), shown = _own_size();
    if (_scaling == Scaling::stretched) shown = room;
    if (_scaling == Scaling::fitted) shown = fitted(shown, room);
    // The larger ratio leaves no gap: 100 x 50 in a room of 100 x 100 grows to 200 x 100, and the
    // clip cuts 50 off at the left and right.
    if (_scaling == Scaling::covering) shown = shown * std::max(room.x / shown.x, room.y / shown.y);
    canvas.save();
    if (_scaling == Scaling::covering) canvas.clip({{}, room});
    canvas.picture(_picture, {(room - shown) / 2, shown}, Color::WHITE, _turn);
    canvas.restore();
}
