/*
 * Turns written keys into values for a frame, and poses a drawing by pasting transforms into its
 * text. The constructor walks the tags once and has _enter note each joint with its parent and its
 * place in the text. For a frame, posed asks each Track for its values, fills one Turn for each
 * joint, lets _reach bend the limbs, and then inserts the transforms. Two things hold it together:
 * a parent stands before its children in _joints, and the noted places fit _drawing only as the
 * constructor leaves it.
 */
#include "figure.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>
#include <stdexcept>

static constexpr double SLACK = 2;  // how far a limb may miss its goal
static constexpr double DEGREES = 180 / std::numbers::pi;
static const std::string FREE = "free";

// "5=80,166" is read as frame 5, the sign, and the rest "80,166". The first key with numbers
// settles how many each later one must have. Numbers for a frame that already has some are added
// to them, so the count no longer fits and the track is refused.
Track::Track(const std::string& keys) {
    std::istringstream words(keys);
    for (std::string key; words >> key;) {
        int frame = 0;
        char sign = 0;
        std::string rest;
        std::istringstream text(key);
        if (!(text >> frame >> sign >> rest) || sign != '=')
            throw std::runtime_error("'" + key + "' is no key like 5=-12 or 5=80,166");
        // This makes the entry even for "5=free", whose empty list tells at() that the joint is
        // left alone from there on.
        std::vector<double>& values = _keys[frame];
        if (rest == FREE) continue;
        std::istringstream numbers(rest);
        for (double number; numbers >> number; numbers.ignore()) values.push_back(number);
        if (!_amount) _amount = values.size();
        if (values.empty() || values.size() > 4 || values.size() != _amount)
            throw std::runtime_error("'" + key + "' doesn't go with the other keys");
    }
    if (_keys.empty()) throw std::runtime_error("has no keys");
}

// Before the first key its values hold, and after the last key those of the last.
std::vector<double> Track::at(int frame) const {
    const auto next = _keys.upper_bound(frame);
    if (next == _keys.begin()) return next->second;
    const auto last = std::prev(next);
    // Nothing can be blended with a free key: the values before it hold until its frame, and from
    // there the result is empty until the next key.
    if (next == _keys.end() || last->second.empty() || next->second.empty()) return last->second;
    const double even = double(frame - last->first) / (next->first - last->first);
    // Half a cosine wave, slow at both keys. With "0=0 10=20", frame 2 is 0.2 of the way but
    // swings only 0.095 of it, to about 1.9 instead of 4.
    const double swinging = (1 - std::cos(even * std::numbers::pi)) / 2;
    std::vector<double> values = last->second;
    for (size_t i = 0; i < values.size(); ++i) {
        const bool angle = values.size() == 1 || i == 2;
        values[i] += (next->second[i] - values[i]) * (angle ? swinging : even);
    }
    return values;
}

// The value of an attribute within a tag, or nothing.
static std::string attribute(const std::string& tag, const std::string& name) {
    // The space in front keeps a longer attribute name that ends the same way from matching. The 3
    // below counts that space, the equals sign and the quote.
    const size_t at = tag.find(" " + name + "=\"");
    if (at == std::string::npos) return "";
    const size_t value = at + name.size() + 3;
    return tag.substr(value, tag.find('"', value) - value);
}

Figure::Figure(std::string drawing) : _drawing(std::move(drawing)) {
    static const std::pair<std::string, std::string> SKIPPED[] = {{"<!--", "-->"}, {"<defs", "</defs>"}};
    std::vector<int> open;  // the joint that each open group goes along with
    for (size_t at = _drawing.find('<'); at != std::string::npos; at = _drawing.find('<', at + 1)) {
        for (const auto& [start, end] : SKIPPED)
            if (_drawing.compare(at, start.size(), start) == 0) at = _drawing.find(end, at);
        if (at == std::string::npos) throw std::runtime_error("has a comment or definitions without an end");
        // Each opening tag pushes one entry, with or without a joint, so each closing tag can pop
        // one.
        if (_drawing.compare(at, 4, "</g>") == 0 && !open.empty()) open.pop_back();
        if (_drawing.compare(at, 3, "<g ") == 0 || _drawing.compare(at, 3, "<g>") == 0) _enter(at, open);
    }
    if (_layers.empty()) throw std::runtime_error("has no groups to pose");
}

// Notes one opening group. A group without a joint passes on the joint of the group around it, so
// that joints deeper down still find what carries them.
void Figure::_enter(size_t tag, std::vector<int>& open) {
    if (open.empty()) {
        const std::string name = "layer-" + std::to_string(_layers.size());
        // Goes in before the joint's place is taken. It moves only text behind this tag, so the
        // places of earlier joints stay true.
        _drawing.insert(tag + 2, " id=\"" + name + "\"");
        _layers.push_back(name);
    }
    const int parent = open.empty() ? -1 : open.back();
    const std::string words = _drawing.substr(tag, _drawing.find('>', tag) - tag);
    const std::string end = attribute(words, "data-end"), joint = end + attribute(words, "data-joint");
    open.push_back(parent);
    if (joint.empty()) return;
    Joint found{"", {}, parent, tag + 2, !end.empty()};
    char comma;
    std::istringstream numbers(joint);
    if (!(numbers >> found.name >> found.pivot.x >> comma >> found.pivot.y))
        throw std::runtime_error("'" + joint + "' is no joint like \"near_knee 66,140\"");
    // _reach looks up these two joints without a check of its own.
    if (found.end && (parent < 0 || _joints[size_t(parent)].parent < 0))
        throw std::runtime_error(found.name + " needs two joints that bend for it");
    open.back() = int(_joints.size());
    _joints.push_back(found);
}

// Where on the drawing the point lies that is seen here once this joint and all that carry it have turned.
Figure::Point Figure::_unturned(const Turns& turns, int joint, Point point) const {
    if (joint < 0) return point;
    // The outermost turn is undone first, as the drawing applies it last. Then this joint's own is
    // undone: shift, size, angle. With the pivot and its goal at 0,0 and an angle of 90, the point
    // 0,10 comes from 10,0.
    point = _unturned(turns, _joints[size_t(joint)].parent, point);
    const auto& [to, angle, size] = turns[size_t(joint)];
    const auto& pivot = _joints[size_t(joint)].pivot;
    if (size == 0) return pivot;  // what has vanished reaches nowhere
    const double x = (point.x - to.x) / size, y = (point.y - to.y) / size;
    const double c = std::cos(angle / DEGREES), s = std::sin(angle / DEGREES);
    return {pivot.x + x * c + y * s, pivot.y - x * s + y * c};
}

double Figure::_direction(const Turns& turns, int joint) const {
    double angle = 0;
    for (; joint >= 0; joint = _joints[size_t(joint)].parent) angle += turns[size_t(joint)].angle;
    return angle;
}

// Bends the two joints before this one, the way they are bent in the drawing, until it is at its goal.
void Figure::_reach(Turns& turns, int end, const std::vector<double>& goal) const {
    // All that follows is reckoned in the drawing's own coordinates, into which _unturned brings
    // the goal. The turns of whatever carries the limb must therefore be settled by now.
    const int middle = _joints[size_t(end)].parent, start = _joints[size_t(middle)].parent;
    const int body = _joints[size_t(start)].parent;
    const Point a = _joints[size_t(start)].pivot, b = _joints[size_t(middle)].pivot,
                c = _joints[size_t(end)].pivot, wanted = _unturned(turns, body, {goal[0], goal[1]});
    const double upper = std::hypot(b.x - a.x, b.y - a.y), lower = std::hypot(c.x - b.x, c.y - b.y);
    const double far = std::hypot(wanted.x - a.x, wanted.y - a.y);
    if (far > upper + lower + SLACK)
        throw std::runtime_error(_joints[size_t(end)].name + " is " + std::to_string(far - upper - lower) +
                                 " too short");
    // Keeps the triangle from falling flat, whether stretched or folded. A goal missed by no more
    // than SLACK ends up here too, with the limb almost straight.
    const double reach = std::clamp(far, std::abs(upper - lower) + 0.01, upper + lower - 0.01);
    // The law of cosines gives the angle at the start: lengths of 30 and 40 with a reach of 50
    // make acos(0.6), about 53 degrees.
    const double bend = std::acos(
        std::clamp((upper * upper + reach * reach - lower * lower) / (2 * upper * reach), -1.0, 1.0));
    // The sign of the cross product tells on which side of the line from start to end the middle
    // joint is drawn.
    const double side = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x) > 0 ? -1 : 1;
    const double first = std::atan2(wanted.y - a.y, wanted.x - a.x) + side * bend;
    const Point knee{a.x + upper * std::cos(first), a.y + upper * std::sin(first)};
    const double second = std::atan2(wanted.y - knee.y, wanted.x - knee.x);
    // A turn is the difference from the drawn direction. The middle joint is carried along by the
    // start, so that turn is taken off its own.
    turns[size_t(start)].angle = (first - std::atan2(b.y - a.y, b.x - a.x)) * DEGREES;
    turns[size_t(middle)].angle =
        (second - std::atan2(c.y - b.y, c.x - b.x)) * DEGREES - turns[size_t(start)].angle;
    // The foot keeps its own direction, whatever the leg does.
    if (goal.size() > 2) turns[size_t(end)].angle = goal[2] - _direction(turns, middle);
}

bool Figure::has(const std::string& joint) const {
    return std::ranges::find(_joints, joint, &Joint::name) != _joints.end();
}

// One number turns a joint in place. Two or more move its pivot to a point, with an angle and a
// size if given. For an end the point is a goal instead, and _reach replaces the angles of the two
// joints before it. An end without a goal leaves them as they are.
std::string Figure::posed(const Motion& motion, int frame) const {
    Turns turns;
    std::vector<std::pair<int, std::vector<double>>> limbs;
    for (size_t i = 0; i < _joints.size(); ++i) {
        Turn& turn = turns.emplace_back(Turn{_joints[i].pivot});
        const auto track = motion.find(_joints[i].name);
        if (track == motion.end()) continue;
        const std::vector<double> values = track->second.at(frame);
        if (values.size() == 1) turn.angle = values[0];
        if (values.size() > 3) turn.size = values[3];
        if (values.size() < 2) continue;
        if (_joints[i].end) {
            limbs.emplace_back(i, values);
        } else {
            turn.to = {values[0], values[1]};
            if (values.size() > 2) turn.angle = values[2];
        }
    }
    for (const auto& [joint, goal] : limbs) try {
            _reach(turns, joint, goal);
        } catch (const std::exception& error) {
            throw std::runtime_error(std::string(error.what()) + " in frame " + std::to_string(frame));
        }

    std::string posed = _drawing;
    for (size_t i = _joints.size(); i-- > 0;) {  // from the back, so that the places before stay true
        const auto& [to, angle, size] = turns[i];
        std::ostringstream change;
        // SVG applies these from right to left: pivot to the origin, size, angle, then out to the
        // goal. A joint without a track has its own pivot as goal and so stays as drawn.
        change << " transform=\"translate(" << to.x << " " << to.y << ") rotate(" << angle << ") scale("
               << size << ") translate(" << -_joints[i].pivot.x << " " << -_joints[i].pivot.y << ")\"";
        posed.insert(_joints[i].at, change.str());
    }
    return posed;
}
