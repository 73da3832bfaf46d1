#include "screens/expedition/scene_canvas.h"

SceneCanvas::SceneCanvas(Picture picture, std::vector<Point> places)
    : Control("SceneCanvas"), _picture(std::move(picture)), _places(std::move(places)) {
    touch = Touch::ignore;
    clips = true;
}

// Where a picture begins along one axis: in the middle, moved as far as it has to for all places to be clear,
// but never so far that it leaves a gap.
static float beginning(float room, float length, float clear_from, float clear_to,
                       const std::vector<float>& at) {
    float least = room - length, most = 0;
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
    const float scale = std::max(room.x / own.x, room.y / own.y);
    const Size shown{std::ceil(own.x * scale), std::ceil(own.y * scale)};
    std::vector<float> across, down;
    for (const Point place : _places) {
        across.push_back(place.x);
        down.push_back(place.y);
    }
    const Rect clear = _written_on.inside({{}, room});
    return {{beginning(room.x, shown.x, clear.left(), clear.right(), across),
             beginning(room.y, shown.y, clear.top(), clear.bottom(), down)},
            shown};
}

// The button that lists other rooms: from the middle of the lower edge. A mark on it is pulled above it.
static constexpr Point BUTTON{198, 192};
static constexpr float BUTTON_REACH = 60;

// Where the picture can't be shifted far enough, a mark is pulled away from what would cover it.
Point SceneCanvas::_clear_place(Point place) const {
    const Size room = size();
    const Rect shown = _shown(), clear = _written_on.inside({{}, room});
    const Point at = shown.position + Point{shown.size.x * place.x, shown.size.y * place.y};
    const float x = std::clamp(at.x, clear.left(), clear.right());
    const bool meets_button = std::abs(x - room.x / 2 - BUTTON.x) < BUTTON_REACH;
    const float lowest = meets_button ? std::min(clear.bottom(), room.y - BUTTON.y) : clear.bottom();
    return {x, std::clamp(at.y, clear.top(), lowest)};
}

void SceneCanvas::arrange() {
    std::size_t at = 0;
    for (const auto& mark : children()) {
        const Size size = mark->as_control()->least_size();
        put(*mark->as_control(), {_clear_place(_places[at++]) - size / 2, size});
    }
}

void SceneCanvas::keep_clear_of(float foot) {
    constexpr float HALF_MARK = 24;
    _written_on.bottom = foot + HALF_MARK;
    measure_again();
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
