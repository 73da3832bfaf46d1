/*
 * Measures controls, lays them out when needed and draws them. A change goes through
 * measure_again, which forgets the sizes of the control and the controls above it and marks the
 * scene unsettled; whoever then asks for a rect lets the scene settle first. _settle walks down,
 * where arrange hands out rects through put, and notices go out when a size or least size has
 * changed. _draw follows the same tree, each control drawing in its own units.
 */
#include "engine/control.h"

#include "engine/scene.h"

// The controls directly below a node, past the plain nodes in between.
static void collect(const Node& node, std::vector<Control*>& found, bool layers = false) {
    for (const auto& child : node.children()) {
        if (child->as_layer() && !layers) continue;
        if (Control* control = child->as_control()) {
            found.push_back(control);
        } else {
            collect(*child, found, layers);
        }
    }
}

std::vector<Control*> Control::shown_children() const {
    std::vector<Control*> found;
    collect(*this, found);
    std::erase_if(found, [](Control* child) { return !child->_visible; });
    return found;
}

Control* Control::parent_control() const {
    if (as_layer()) return nullptr;
    const Node* at = parent();
    while (at && !at->as_control()) at = at->parent();
    return at ? at->as_control() : nullptr;
}

void Control::move(Point position) {
    const Control* parent = parent_control();
    Size room = parent ? parent->size() : Size();
    // The shift from where shares and units now put the corner. With a parent 200 wide, a left
    // share of 0.5 and 10 units the edge is at 110; moving to 50 adds -60 to the left and right
    // units alike, so the width stays.
    Point by = position - Point{_shares.left * room.x + _units.left, _shares.top * room.y + _units.top};
    stretch(_shares, {_units.left + by.x, _units.top + by.y, _units.right + by.x, _units.bottom + by.y});
}

void Control::stretch(Edges shares, Edges units) {
    _shares = shares;
    _units = units;
    if (Control* parent = parent_control()) parent->_arranged = false;
    _arranged = false;
    measure_again();
}

Rect Control::_anchored(Size parent) const {
    Rect rect(_shares.left * parent.x + _units.left, _shares.top * parent.y + _units.top, 0, 0);
    // Too small a span grows to the right and downwards, as the left and top edges stay. The width
    // comes first because the height depends on it.
    rect.size.x = std::max(_shares.right * parent.x + _units.right - rect.left(), least_width());
    rect.size.y = std::max(_shares.bottom * parent.y + _units.bottom - rect.top(), least_height(rect.size.x));
    return rect;
}

Rect Control::rect() const {
    if (Scene::exists()) Scene::get().settle();
    return _rect;
}

Transform Control::transform() const {
    Rect at = rect();
    if (_scale == 1 && _turn == 0) return Transform::moved(at.position);
    // Read from the right: pivot to the origin, scale, turn, then out to its place. With position
    // 100, pivot 10 and scale 2, unturned, the point 0 goes to -10, -20 and then 90, while the
    // pivot stays at 110.
    return Transform::moved(at.position + _pivot) * Transform::turned(_turn) *
           Transform::scaled({_scale, _scale}) * Transform::moved(_pivot * -1);
}

Transform Control::window_transform() const {
    Transform whole = transform();
    for (Control* at = parent_control(); at; at = at->parent_control()) whole = at->transform() * whole;
    return whole;
}

Rect Control::window_rect() const {
    Transform way = window_transform();
    Size own = size();
    Point corners[] = {way * Point{0, 0}, way * Point{own.x, 0}, way * Point{0, own.y}, way * own};
    Point least = corners[0], most = corners[0];
    for (Point corner : corners) {
        least = {std::min(least.x, corner.x), std::min(least.y, corner.y)};
        most = {std::max(most.x, corner.x), std::max(most.y, corner.y)};
    }
    return {least, most - least};
}

float Control::least_width() const {
    if (_known_width < 0) _known_width = std::max(_least.x, content_width());
    return _known_width;
}

float Control::least_height(float width) const {
    for (const Height& known : _known_heights) {
        if (known.width == width) return known.height;
    }
    // The greatest height limits only the content; a larger set least height still wins. Content
    // 100, greatest 40 and least 50 give 50.
    float height = std::max(_least.y, std::min(content_height(width), _greatest_height));
    _known_heights = {Height{width, height}, _known_heights[0]};
    return height;
}

Size Control::least_size() const {
    return {least_width(), least_height(std::max(rect().size.x, least_width()))};
}

void Control::set_least_size(Size least) {
    if (least == _least) return;
    _least = least;
    measure_again();
}

void Control::set_greatest_height(float greatest) {
    if (greatest == _greatest_height) return;
    _greatest_height = greatest;
    measure_again();
}

void Control::_forget_size() {
    _known_width = -1;
    _known_heights = {};
    _arranged = _settled_below = false;
}

void Control::_forget_sizes(Node& node) {
    if (Control* control = node.as_control()) control->_forget_size();
    for (const auto& child : node.children()) _forget_sizes(*child);
}

void Control::measure_again() {
    // The sizes above may follow from this one, and clearing _settled_below on the way up lets
    // _settle find its way back down here.
    for (Control* at = this; at; at = at->parent_control()) at->_forget_size();
    redraw();
    if (Scene::exists()) Scene::get()._unsettled = true;
}

void Control::set_theme(std::optional<Theme> theme) {
    _theme = theme ? std::make_unique<Theme>(std::move(*theme)) : nullptr;
    // measure_again only goes up, but the theme also counts for the sizes below.
    _forget_sizes(*this);
    measure_again();
}

void Control::set_transform(float scale, float turn, Point pivot) {
    _scale = scale;
    _turn = turn;
    _pivot = pivot;
    redraw();
}

void Control::set_visible(bool visible) {
    if (_visible == visible) return;
    // Taken before the flag changes, because a control being hidden is on screen only now, and one
    // being shown only afterwards. If neither holds, nothing changed on the screen and no notice
    // goes out.
    bool was_shown = on_screen();
    _visible = visible;
    measure_again();
    if (!was_shown && !on_screen()) return;
    if (!visible && Scene::get().focus() && Scene::get().focus()->is_inside(*this))
        Scene::get().set_focus(nullptr);
    _tell(visible ? Notice::shown : Notice::hidden);
}

bool Control::on_screen() const {
    if (!in_tree()) return false;
    for (const Node* at = this; at; at = at->parent()) {
        const Control* control = at->as_control();
        if (control && !control->_visible) return false;
        if (!at->parent()) return at == &Scene::get().root();
    }
    return false;
}

void Control::_tell(Notice notice) {
    this->notice(notice);
    std::vector<Control*> below;
    // Layers are included here although layout skips them, because on_screen counts hidden
    // controls above a layer too.
    collect(*this, below, true);
    for (Control* child : below) {
        if (child->_visible) child->_tell(notice);
    }
}

void Control::set_opacity(float opacity) {
    _opacity = opacity;
    redraw();
}

void Control::set_tint(Color tint) {
    _tint = tint;
    redraw();
}

bool Control::covers(Point place) const { return Rect({}, size()).contains(place); }

void Control::take_focus() { Scene::get().set_focus(this); }
bool Control::has_focus() const { return Scene::get().focus() == this; }

void Control::start_drag(Value payload) {
    // Made in a statement of its own, before the payload is moved away in the next.
    auto picture = drag_picture(payload);
    Scene::get().start_drag(*this, std::move(payload), std::move(picture));
}

void Control::redraw() const {
    if (Scene::exists()) Scene::get().redraw();
}

// Hidden ones too: a window that is about to be shown knows where it will lie.
void Control::arrange() {
    std::vector<Control*> all;
    collect(*this, all);
    // Uses _rect directly, since size() would ask the scene to settle in the middle of settling.
    for (Control* child : all) put(*child, child->_anchored(_rect.size));
}

void Control::put(Control& child, Rect rect) const { child._set_rect(rect); }

void Control::_set_rect(Rect rect) {
    bool resized = !(rect.size == _rect.size);
    if (rect == _rect && _arranged) return;
    _rect = rect;
    // The children's rects count from this corner, so a mere move leaves them valid.
    if (!resized) return;
    _arranged = _settled_below = false;
    notice(Notice::resized);
}

// Only the branches in which something changed are walked.
void Control::_settle() {
    if (_settled_below) return;
    _settled_below = true;  // unless somebody who hears of the layout changes it again
    if (!_arranged) {
        _arranged = true;
        arrange();
    }
    for (Control* child : shown_children()) child->_settle();
    Size least{least_width(), least_height(_rect.size.x)};
    if (!(least == _told_least)) {
        _told_least = least;
        notice(Notice::least_size_changed);
    }
}

void Control::_draw(Canvas& canvas, bool aligned) {
    canvas.save();
    canvas.transform(transform());
    if (aligned) canvas.align();
    if (_opacity != 1) canvas.fade(_opacity);
    if (!(_tint == Color::WHITE)) canvas.tint(_tint);
    draw(canvas);
    if (clips) {
        canvas.save();
        canvas.clip(view());
    }
    for (Control* child : shown_children()) child->_draw(canvas, crisp_units);
    // Ends the clip alone, so that draw_above may reach past the view while keeping transform,
    // fade and tint.
    if (clips) canvas.restore();
    draw_above(canvas);
    canvas.restore();
}
