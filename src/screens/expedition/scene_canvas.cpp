#include "screens/expedition/scene_canvas.h"

SceneCanvas::SceneCanvas(Picture picture, std::vector<Point> places)
    : Control("SceneCanvas"), _picture(std::move(picture)), _places(std::move(places)) {
    touch = Touch::ignore;
    clips = true;
}

// Room around the middle of a mark: for the status at the top, and at the foot for the card that asks about
// it.
static const Sides WRITTEN_ON{24, 130, 24, 236};

// Where a picture begins along one axis: in the middle, moved as far as it has to for all places to be clear,
// but never so far that a gap could be seen.
static float beginning(float room, float hidden, float length, float clear_from, float clear_to,
                       const std::vector<float>& at) {
    float least = room - hidden - length, most = 0;
    for (const float place : at) {
        least = std::max(least, clear_from - place * length);
        most = std::min(most, clear_to - place * length);
    }
    const float middle = (room - length) / 2;
    return least <= most ? std::clamp(middle, least, most) : middle;
}

Rect SceneCanvas::_shown() const {
    const Size room = size(), own = _picture.size();
    if (_picture.empty()) return {{}, room};
    const float scale = std::max(room.x / own.x, (room.y - FOOT) / own.y);  // on tall phones all counts
    const Size shown{std::ceil(own.x * scale), std::ceil(own.y * scale)};
    std::vector<float> across, down;
    for (const Point place : _places) {
        across.push_back(place.x);
        down.push_back(place.y);
    }
    const Rect clear = WRITTEN_ON.inside({{}, room});
    return {{beginning(room.x, 0, shown.x, clear.left(), clear.right(), across),
             beginning(room.y, FOOT, shown.y, clear.top(), clear.bottom(), down)},
            shown};
}

// Where the picture can't be shifted far enough, a mark is pulled away from what would cover it.
Point SceneCanvas::_clear_place(Point place) const {
    const Rect shown = _shown(), clear = WRITTEN_ON.inside({{}, size()});
    const Point at = shown.position + Point{shown.size.x * place.x, shown.size.y * place.y};
    return {std::clamp(at.x, clear.left(), clear.right()), std::clamp(at.y, clear.top(), clear.bottom())};
}

void SceneCanvas::arrange() {
    std::size_t at = 0;
    for (const auto& mark : children()) {
        const Size size = mark->as_control()->least_size();
        put(*mark->as_control(), {_clear_place(_places[at++]) - size / 2, size});
    }
}

void SceneCanvas::sway(float zoom, Point offset) {
    _zoom = zoom;
    _offset = offset;
    redraw();
}

void SceneCanvas::draw(Canvas& canvas) {
    if (_picture.empty()) return;
    const Point middle = size() / 2;
    canvas.save();
    canvas.clip({{}, size()});
    canvas.transform(Transform::moved(middle + _offset) * Transform::scaled({_zoom, _zoom}) *
                     Transform::moved(middle * -1));
    canvas.picture(_picture, _shown());
    canvas.restore();
}
