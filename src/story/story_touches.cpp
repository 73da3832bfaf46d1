// What the fingers of a story do.
#include <sstream>

#include "base/text.h"
#include "engine/scroll_area.h"
#include "story/story.h"

static constexpr double TAP = 0.05, LIFT = 0.2, PULL = 0.3;  // seconds that a tap, a lift and a pull take
static constexpr double LOOK = 0.4;

void Story::_finger(PointerPhase phase, Point at) {
    const Point movement = at - std::exchange(_last, at);
    _move([&] {
        switch (phase) {
            case PointerPhase::pressed:
                return _fingers->press(PLAYS, at);
            case PointerPhase::moved:
                return _fingers->move(PLAYS, at, movement);
            case PointerPhase::released:
                return _fingers->lift(PLAYS, at);
            default:
                return _fingers->forget();
        }
    });
}

void Story::_glide(Point from, Point to, double seconds, const std::function<void(Point)>& step) {
    for (double passed = FRAME; passed < seconds; passed += FRAME) {
        step(between(from, to, static_cast<float>(passed / seconds)));
        _pass(FRAME);
    }
    step(to);
    _pass(FRAME);
}

void Story::_glide(Point from, Point to, double seconds) {
    _glide(from, to, seconds, [this](Point at) { _finger(PointerPhase::moved, at); });
}

// The one that came down last is moved and lifted first.
std::string Story::_move_staying(const std::string& command, const std::string& rest) {
    if (_staying.empty()) return "no finger is down";
    const Fingers::Id finger{1, std::ssize(_staying)};
    const Point from = _staying.back();
    if (command == "lift") {
        _staying.pop_back();
        _fingers->lift(finger, from);
        _pass(2 * FRAME);
        return "";
    }
    Point by;
    double seconds = PULL;
    std::istringstream numbers(rest);
    if (!(numbers >> by.x >> by.y)) return "pull how far?";
    if (!(numbers >> seconds)) seconds = PULL;
    _glide(from, from + by, seconds,
           [&](Point at) { _fingers->move(finger, at, at - std::exchange(_staying.back(), at)); });
    return "";
}

// Whoever wants something else where he has just tapped takes the time to see it. A bare place is tapped in
// haste.
bool Story::_is_new_there(const std::string& what, const std::string& tapped, Point place) const {
    constexpr float AS_NEAR = 44;
    return what != tapped && !std::isdigit(what[0]) && distance(place, _last) < AS_NEAR;
}

std::string Story::_touch(const std::string& command, const std::string& line) {
    std::string rest = line, what = _next_what(rest);
    if (std::string wrong = _misnamed(what); !wrong.empty()) return wrong;
    Found from = _find(what);
    const std::string tapped = std::exchange(_tapped, command == "tap" ? what : "");
    if (from.seen && !tapped.empty() && _is_new_there(what, tapped, from.place)) {
        _pass(LOOK);
        from = _find(what);
    }
    if (!from.seen) return _missing(what);
    _heard.clear();
    if (command == "drag") return _carry(from.place, rest);
    if (command == "press") {
        _staying.push_back(from.place);
        _fingers->press({1, std::ssize(_staying)}, from.place);
        _pass(FRAME);
        return "";
    }
    Point to = from.place;
    double down = TAP, pull = PULL;
    if (command == "hold") down = _seconds_in(rest, 1) + FRAME;  // sums of frames may fall a hair short
    if (command == "swipe") {
        Point by;
        std::istringstream numbers(rest);
        if (!(numbers >> by.x >> by.y)) return "swipe how far?";
        if (!(numbers >> pull)) pull = PULL;
        to = from.place + by;
        down = 0;
    }
    _finger(PointerPhase::pressed, from.place);
    _pass(down);
    if (!(to == from.place)) _glide(from.place, to, pull);
    _finger(PointerPhase::released, to);
    _pass(2 * FRAME);
    return "";
}

std::string Story::_carry(Point from, const std::string& line) {
    std::string rest = line, what = _next_what(rest);
    if (std::string wrong = _misnamed(what); !wrong.empty()) return wrong;
    _finger(PointerPhase::pressed, from);
    _pass(LIFT);
    // Only now: windows make way for what is carried.
    Found to = _find(what);
    std::string wrong = to.seen ? "" : _missing(what);
    if (to.seen) {
        _glide(from, to.place, PULL);
        _pass(_seconds_in(rest, 0));
    }
    _finger(to.seen ? PointerPhase::released : PointerPhase::canceled, _last);
    _pass(2 * FRAME);
    return wrong;
}

static ScrollArea* list_around(const Control& control) {
    for (Control* at = control.parent_control(); at; at = at->parent_control())
        if (auto* list = dynamic_cast<ScrollArea*>(at)) return list;
    return nullptr;
}

// The finger comes to rest before it lets go, so that nothing glides on.
std::string Story::_pull_into_view(const std::string& what) {
    constexpr float LONGEST_PULL = 300;
    const std::size_t bracket = std::min(what.find('['), what.size());
    std::vector<Control*> namesakes;
    _collect_named(_scene->root(), what.substr(0, bracket), namesakes);
    ScrollArea* list = namesakes.empty() ? nullptr : list_around(*namesakes[0]);
    if (!list) return _missing(what);
    for (int pull = 0; pull < 40; ++pull) {
        const Rect wanted = bracket == what.size() ? namesakes[0]->window_rect()
                                                   : _stage.part(*namesakes[0], what.substr(bracket));
        const Rect window = list->window_rect();
        if (wanted.top() >= window.top() && wanted.bottom() <= window.bottom()) break;
        const Point middle = window.center();
        const float most = std::min(LONGEST_PULL, 0.8f * window.size.y);  // it begins on the list
        const float way = std::clamp(middle.y - wanted.center().y, -most, most);
        const Point from = middle - Point{0, way / 2};
        _finger(PointerPhase::pressed, from);
        _glide(from, from + Point{0, way}, PULL);
        _pass(PULL);
        _finger(PointerPhase::released, _last);
        _pass(2 * FRAME);
    }
    return _find(what).seen ? "" : _missing(what);
}
