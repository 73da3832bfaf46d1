#include "engine/scene.h"

#include <algorithm>

#include "engine/sound.h"

static constexpr float MOUSE_DRAG_UNITS = 8;

static Scene* current = nullptr;

struct Scene::Drag {
    Weak<Control> source;
    Value payload;
    Control* picture = nullptr;  // on a layer of its own
    Weak<Control> target;
    Point target_place;
    bool fits = false;
};

PauseHold::PauseHold() { ++Scene::get()._pauses; }
PauseHold::~PauseHold() {
    if (_holds && Scene::exists()) --Scene::get()._pauses;
}

Scene::Scene(Size window, float unit_points) : _root(std::make_unique<Control>("root")), _size(window) {
    current = this;
    _root->touch = Touch::ignore;
    _root->_enter();
    resize(window, unit_points);
}

Scene::~Scene() {
    _root->_leave();
    _root = nullptr;
    _gone.clear();
    current = nullptr;
}

Scene& Scene::get() { return *current; }
bool Scene::exists() { return current != nullptr; }

void Scene::resize(Size window, float unit_points) {
    _size = window;
    _unit_points = unit_points;
    for (Control* root : _roots()) root->measure_again();
    _unsettled = true;
    tell_everybody(Notice::window_resized);
}

struct Stacked {
    int number;
    Layer* layer;
};

static void collect_layers(const Node& node, int least, std::vector<Stacked>& found) {
    for (const auto& child : node.children()) {
        Layer* layer = child->as_layer();
        int number = layer ? std::max(least, layer->number) : least;
        if (layer) found.push_back({number, layer});
        collect_layers(*child, number, found);
    }
}

const std::vector<Layer*>& Scene::_stacked() const {
    if (_layers) return *_layers;
    std::vector<Stacked> found;
    collect_layers(*_root, 0, found);
    std::ranges::stable_sort(found, {}, &Stacked::number);
    _layers.emplace();
    for (auto [number, layer] : found) _layers->push_back(layer);
    return *_layers;
}

std::vector<Control*> Scene::_roots() const {
    std::vector<Control*> roots{_root.get()};
    for (Layer* layer : _stacked()) {
        if (layer->on_screen()) roots.push_back(layer);
    }
    return roots;
}

void Scene::settle() {
    if (!_unsettled || _settling) return;
    _settling = true;
    // Notices of the layout may ask for more of it; what still isn't settled after a few rounds waits a
    // frame.
    for (int round = 0; round < 4 && std::exchange(_unsettled, false); ++round) {
        for (Control* root : _roots()) {
            root->_set_rect({{}, _size});
            root->_settle();
        }
    }
    _settling = false;
}

using Who = bool (*)(const Node&);

static void collect_nodes(Node& node, Who who, std::vector<Weak<Node>>& found) {
    if (who(node)) found.emplace_back(node);
    for (const auto& child : node.children()) {
        if (!child->as_layer()) collect_nodes(*child, who, found);
    }
}

std::vector<Weak<Node>> Scene::_everybody(Who who) const {
    std::vector<Weak<Node>> found;
    collect_nodes(*_root, who, found);
    for (Layer* layer : _stacked()) collect_nodes(*layer, who, found);
    return found;
}

static bool anybody(const Node&) { return true; }
static bool processes(const Node& node) { return node.processing; }

void Scene::tell_everybody(Notice notice) {
    Event lasts(*this);
    if (notice == Notice::focus_gained) _window_has_focus = true;
    if (notice == Notice::focus_lost) _window_has_focus = false;
    if (notice == Notice::focus_lost) _end_drag(false);  // its end may never be heard of
    for (const auto& node : _everybody(anybody)) {
        if (node) node->notice(notice);
    }
}

std::vector<Node*> Scene::group(const std::string& name) const {
    std::vector<Node*> members;
    for (const auto& node : _everybody(anybody)) {
        if (node->belongs_to(name) && !node->is_going()) members.push_back(node.get());
    }
    return members;
}

static bool stands_still(const Node& node) {
    if (!Scene::get().paused()) return false;
    for (const Node* at = &node; at; at = at->parent()) {
        if (at->runs_while_paused) return false;
    }
    return true;
}

bool Scene::_runs_on(const detail::Run& run) {
    return run.active && run.wakes_in >= 0 && run.owner && !stands_still(*run.owner);
}

void Scene::_wake_routines(double seconds) {
    std::erase_if(_runs, [](const auto& run) { return run.expired(); });
    const auto runs = _runs;  // new ones begin with the next frame
    for (const auto& weak : runs) {
        auto run = weak.lock();
        if (!run || !_runs_on(*run)) continue;
        run->wakes_in -= seconds;
        if (run->wakes_in > 0) continue;
        run->frame = seconds;
        run->resume();
    }
}

void Scene::frame(double seconds) {
    if (!paused()) _time += seconds;
    {
        Event lasts(*this);
        _wake_routines(seconds);
        for (const auto& node : _everybody(processes)) {
            if (node && node->processing && !stands_still(*node)) node->process(seconds);
        }
    }
    settle();
    Sounds::frame(seconds);
}

Scene::Event::~Event() {
    if (_scene._events == 1) _scene._finish_event();
    --_scene._events;
}

void Scene::_finish_event() {
    // What is done later may ask for more to be done later; that belongs to the same event.
    for (int round = 0; round < 100 && !_later.empty(); ++round) {
        for (auto& work : std::exchange(_later, {})) work();
    }
    for (const auto& node : std::exchange(_going, {})) {
        if (node) node->free();
    }
    std::exchange(_gone, {}).clear();
}

double Scene::rests() const {
    if (_redraw || !_later.empty() || !_everybody(processes).empty()) return 0;
    double least = std::numeric_limits<double>::infinity();
    for (const auto& weak : _runs) {
        if (auto run = weak.lock(); run && _runs_on(*run)) least = std::min(least, run->wakes_in);
    }
    return least;
}

void Scene::draw(Canvas& canvas) {
    settle();
    _redraw = false;
    for (Control* root : _roots()) root->_draw(canvas);
}

using Wanted = bool (*)(const Control&);
static bool takes_touches(const Control& control) { return control.touch != Touch::ignore; }
static bool can_be_read(const Control& control) {
    return takes_touches(control) || !control.explanation().empty();
}

static Control* topmost(Control& control, Point place_in_parent, Wanted wanted) {
    Point place = control.transform().inverse() * place_in_parent;
    bool covered = control.covers(place);
    if (control.clips && !covered) return nullptr;
    auto children = control.shown_children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (control.clips && !control.view().contains(place)) break;
        if (Control* found = topmost(**child, place, wanted)) return found;
    }
    return covered && wanted(control) ? &control : nullptr;
}

static Control* topmost(const std::vector<Control*>& roots, Point window_place, Wanted wanted) {
    for (auto root = roots.rbegin(); root != roots.rend(); ++root) {
        if (Control* found = topmost(**root, window_place, wanted)) return found;
    }
    return nullptr;
}

Control* Scene::control_at(Point window_place) const {
    const_cast<Scene*>(this)->settle();
    return topmost(_roots(), window_place, takes_touches);
}

Rect Scene::seen_part(const Control& control, Rect part) const {
    for (const Control* at = &control; at; at = at->parent_control()) {
        if (at == &control || at->clips) part = part.shared_with(at->window_rect());
    }
    return part.shared_with({{}, size()});
}

// Air for touches is reached where it lies in what gets them.
bool Scene::is_reached(const Control& control, Point window_place) const {
    const Control* top = control_at(window_place);
    return !top || top->is_inside(control) || (control.touch != Touch::stop && control.is_inside(*top));
}

Control* Scene::explained_at(Point window_place) const {
    const_cast<Scene*>(this)->settle();
    Control* at = topmost(_roots(), window_place, can_be_read);
    while (at && at->explanation().empty() && at->touch != Touch::stop) at = at->parent_control();
    return at && !at->explanation().empty() ? at : nullptr;
}

void Scene::pointer(PointerEvent event) {
    Event lasts(*this);
    settle();
    if (event.index == 0) _pointer = event.window;
    event.at = event.window;
    if (event.phase == PointerPhase::pressed) _end_writing(event.window);
    _look(event, true);
    if (_drag && event.index == 0) {
        _drag_along(event);
    } else {
        _touch(event);
    }
    if (!event.handled) _look(event, false);
}

// Who touches something else has finished writing. His text counts before the touch does.
void Scene::_end_writing(Point touched) {
    if (!_focus || !_focus->wants_keyboard) return;
    Control* at = control_at(touched);
    if (!at || !at->is_inside(*_focus)) set_focus(nullptr);
}

// Children before their parents, the topmost first.
void Scene::_look(PointerEvent& event, bool first) {
    auto nodes = _everybody(first ? Who([](const Node& node) { return node.looks_first; })
                                  : Who([](const Node& node) { return node.looks_last; }));
    for (auto node = nodes.rbegin(); node != nodes.rend() && !event.handled; ++node) {
        if (!*node) continue;
        first ? (*node)->first_look(event) : (*node)->last_look(event);
    }
}

static void send(Control& control, PointerEvent& event) {
    event.at = control.from_window(event.window);
    control.pointer(event);
}

void Scene::_touch(PointerEvent& event) {
    if (event.kind == PointerKind::mouse) _hover(event.window);
    auto press = std::ranges::find(_presses, event.index, &Press::finger);
    if (event.phase == PointerPhase::pressed || event.phase == PointerPhase::wheel ||
        press == _presses.end()) {
        if (!event.handled) _press(event);
        return;
    }
    // Somebody who looked first may have kept the event: the control then has to forget its press.
    Weak<Control> control = press->control;
    bool over = event.phase == PointerPhase::released || event.phase == PointerPhase::canceled;
    Point began = press->began;
    if (over) _presses.erase(press);
    if (event.handled && over) event.phase = PointerPhase::canceled;
    if (event.handled && !over) return;
    if (control) send(*control, event);
    event.handled = true;
    bool pulls = !over && event.kind == PointerKind::mouse && event.button == 0 && !_drag;
    if (!pulls || !control || distance(began, event.window) < MOUSE_DRAG_UNITS) return;
    if (Value payload = control->drag_payload(control->from_window(began)); !payload.is_nothing()) {
        control->start_drag(std::move(payload));
    }
}

void Scene::_press(PointerEvent& event) {
    Weak<Control> at = control_at(event.window);
    while (at) {
        Weak<Control> above = at->parent_control();
        bool stops = at->touch == Touch::stop && event.phase != PointerPhase::wheel;
        if (at->touch != Touch::ignore) send(*at, event);
        if (event.handled || stops) break;
        at = above;
    }
    if (!at) return;
    event.handled = true;
    if (event.phase != PointerPhase::pressed) return;
    _presses.push_back({event.index, at, event.window});
    if (_drag && event.index == 0) _cancel_presses();  // it was lifted at once
}

void Scene::_cancel_presses() {
    for (const Press& press : std::exchange(_presses, {})) {
        PointerEvent canceled;
        canceled.phase = PointerPhase::canceled;
        canceled.index = press.finger;
        canceled.window = _pointer;
        if (press.control) send(*press.control, canceled);
    }
}

bool Scene::is_holding(int finger) const {
    auto press = std::ranges::find(_presses, finger, &Press::finger);
    bool on_something = press != _presses.end() && press->control && press->control->is_held();
    return on_something || (_drag && finger == 0);
}

void Scene::capture(int finger, Control* control) {
    auto press = std::ranges::find(_presses, finger, &Press::finger);
    if (press == _presses.end() || press->control == control) return;
    Weak<Control> before = std::exchange(press->control, Weak<Control>(control));
    if (!before) return;
    PointerEvent canceled;
    canceled.phase = PointerPhase::canceled;
    canceled.index = finger;
    canceled.window = _pointer;
    send(*before, canceled);
}

void Scene::_hover(Point window) {
    Control* now = control_at(window);
    if (_hovered == now) return;
    Weak<Control> before = std::exchange(_hovered, Weak<Control>(now));
    if (before) before->hover(false);
    if (now) now->hover(true);
    redraw();
}

void Scene::start_drag(Control& source, Value payload, std::unique_ptr<Control> picture) {
    if (_drag) return;
    _drag = std::make_unique<Drag>();
    _drag->source = source;
    _drag->payload = std::move(payload);
    _drag_taken = false;
    _cancel_presses();
    if (picture) {
        picture->touch = Touch::ignore;
        Layer& layer = _root->add<Layer>(1000, "DragPicture");
        _drag->picture = static_cast<Control*>(&layer.adopt(std::move(picture)));
        _drag->picture->move(_pointer);
    }
    ask_drop_again();
}

const Value& Scene::drag_payload() const {
    static const Value NONE;
    return _drag ? _drag->payload : NONE;
}

Control* Scene::drag_source() const { return _drag ? _drag->source.get() : nullptr; }
Control* Scene::drop_target() const { return _drag ? _drag->target.get() : nullptr; }

void Scene::ask_drop_again() {
    if (!_drag) return;
    _drag->fits = false;
    _drag->target = {};
    for (Weak<Control> at = control_at(_pointer); at; at = at->parent_control()) {
        if (at->touch == Touch::ignore) continue;
        _drag->target_place = at->from_window(_pointer);
        _drag->fits = at->can_drop(_drag->target_place, _drag->payload);
        _drag->target = at;
        if (_drag->fits || at->touch == Touch::stop) return;
    }
}

void Scene::_drag_along(PointerEvent& event) {
    event.handled = true;
    if (_drag->picture) _drag->picture->move(event.window);
    if (event.phase == PointerPhase::canceled) return _end_drag(false);
    ask_drop_again();
    if (event.phase == PointerPhase::released) _end_drag(true);
}

void Scene::_end_drag(bool drop) {
    if (!_drag) return;
    if (drop && _drag->fits && _drag->target) {
        _drag_taken = true;
        _drag->target->drop(_drag->target_place, _drag->payload);
    }
    if (_drag->picture) _drag->picture->parent()->free();
    _drag = nullptr;
    tell_everybody(Notice::drag_ended);
}

void Scene::set_focus(Control* control) {
    if (_focus == control) return;
    Weak<Control> before = std::exchange(_focus, Weak<Control>(control));
    if (before) before->focus_changed(false);
    if (control) control->focus_changed(true);
    redraw();
}

void Scene::key(const KeyEvent& event) {
    Event lasts(*this);
    for (Weak<Control> at = _focus; at; at = at->parent_control()) {
        if (at->key(event)) break;
    }
}

void Scene::text_input(const std::string& text) {
    Event lasts(*this);
    if (_focus) _focus->text_input(text);
}

void Scene::text_composing(const std::string& text) {
    Event lasts(*this);
    if (_focus) _focus->text_composing(text);
}

bool Scene::back() {
    Event lasts(*this);
    bool done = false;
    auto nodes = _everybody(anybody);
    for (auto node = nodes.rbegin(); node != nodes.rend() && !done; ++node) {
        Control* control = *node ? (*node)->as_control() : nullptr;
        if (*node && (!control || control->on_screen())) done = (*node)->back();
    }
    return done;
}

bool Scene::may_close() {
    bool agreed = true;
    for (const auto& node : _everybody(anybody)) agreed &= !node || node->may_close();
    _finish_event();
    return agreed;
}
