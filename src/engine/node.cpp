/*
 * Keeps the tree of nodes: who owns whom, who is in the window's tree, and how a node ends.
 * Children come in through `adopt` and go out through `_take_out`, and both report to
 * `_tell_children_changed`, which drops the scene's list of layers and has the nearest control
 * measured again. Entering runs from parent to children, leaving from children to parent. A freed
 * node first leaves, then ends its listening and routines, and is handed to the scene.
 */
#include "engine/node.h"

#include <numbers>

#include "engine/scene.h"

float curved(Curve curve, float share) {
    if (curve == Curve::sine) return 0.5f - 0.5f * std::cos(share * std::numbers::pi_v<float>);
    if (curve == Curve::back_out) {
        constexpr float OVERSHOOT = 1.70158f;
        float left = share - 1;
        // Shoots past the goal and returns: halfway through it is already at about 1.09, so
        // whoever uses the value must bear more than 1.
        return 1 + left * left * ((OVERSHOOT + 1) * left + OVERSHOOT);
    }
    return share;
}

Node::~Node() { _end(); }

Node& Node::adopt(std::unique_ptr<Node> child, Int at) {
    Node& adopted = *child;
    adopted._parent = this;
    auto before =
        at < 0 || at > static_cast<Int>(_children.size()) ? _children.end() : _children.begin() + at;
    _children.insert(before, std::move(child));
    Control::_forget_sizes(adopted);  // another theme may hold here
    // Only now, with parent and place settled, so that `entered` finds the node where it belongs.
    if (_in_tree) adopted._enter();
    _tell_children_changed();
    return adopted;
}

void Node::_tell_children_changed() {
    if (_in_tree) Scene::get()._layers.reset();
    Node* at = this;
    while (at && !at->as_control()) at = at->_parent;
    if (at) at->as_control()->measure_again();
    notice(Notice::children_changed);
}

// Needs a parent. The caller owns the result; dropping it deletes this node.
std::unique_ptr<Node> Node::_take_out() {
    auto& siblings = _parent->_children;
    auto found = std::ranges::find(siblings, this, [](const auto& child) { return child.get(); });
    std::unique_ptr<Node> self = std::move(*found);
    siblings.erase(found);
    Node* parent = std::exchange(_parent, nullptr);
    parent->_tell_children_changed();
    return self;
}

void Node::move_to(Node& parent, Int at) {
    std::unique_ptr<Node> self = _take_out();
    // Within the tree neither `left` nor `entered` is called. `at` counts without this node: A
    // moved to 1 among A, B, C gives B, A, C.
    if (_in_tree && !parent._in_tree) _leave();
    parent.adopt(std::move(self), at);
}

void Node::raise() {
    auto& siblings = _parent->_children;
    auto found = std::ranges::find(siblings, this, [](const auto& child) { return child.get(); });
    if (found + 1 == siblings.end()) return;
    // Of A, B, C, D, raising B makes A, C, D, B; the others keep their order.
    std::rotate(found, found + 1, siblings.end());
    _parent->_tell_children_changed();
}

bool Node::is_inside(const Node& ancestor) const {
    const Node* at = this;
    while (at && at != &ancestor) at = at->_parent;
    return at != nullptr;
}

Int Node::index() const {
    const auto& siblings = _parent->_children;
    return std::ranges::find(siblings, this, [](const auto& child) { return child.get(); }) -
           siblings.begin();
}

void Node::free() {
    if (!_parent) return;
    std::unique_ptr<Node> self = _take_out();
    // `left` still finds children, listening and routines alive, because `_end` comes after it.
    if (_in_tree) _leave();
    _end();
    if (Scene::exists()) Scene::get()._gone.push_back(std::move(self));
}

void Node::free_later() {
    // A second call adds nothing. The handle is weak because the node may be freed before its turn
    // comes.
    if (!std::exchange(_going, true)) Scene::get()._going.push_back(Weak<Node>(this));
}

void Node::free_children() {
    while (!_children.empty()) _children.back()->free();
}

bool Node::is_going() const { return _going || (_parent && _parent->is_going()); }

static bool fits(std::string_view pattern, std::string_view name) {
    if (pattern.empty()) return name.empty();
    if (pattern[0] == '*') {
        // The star first stands for nothing, then swallows one letter after another: for "b*n" and
        // "button" it ends up taking "utto".
        return fits(pattern.substr(1), name) || (!name.empty() && fits(pattern, name.substr(1)));
    }
    return !name.empty() && pattern[0] == name[0] && fits(pattern.substr(1), name.substr(1));
}

bool Node::is_called(std::string_view pattern) const { return fits(pattern, name); }

Node* Node::_find(std::string_view pattern, bool deep) const {
    for (const auto& child : _children) {
        // What lies below a going child is skipped with it.
        if (child->_going) continue;
        if (child->is_called(pattern)) return child.get();
        if (Node* below = deep ? child->_find(pattern, true) : nullptr) return below;
    }
    return nullptr;
}

bool Node::belongs_to(const std::string& group) const {
    return std::ranges::find(_groups, group) != _groups.end();
}

void Node::later(std::function<void()> work) {
    Scene::get().later([weak = Weak<Node>(this), work = std::move(work)] {
        if (weak) work();
    });
}

static Routine do_after(double duration, std::function<void()> work) {
    if (duration > 0) {
        co_await seconds(duration);
    } else {
        // Even without a delay the work waits for a frame and doesn't run inside the call.
        co_await next_frame();
    }
    work();
}

Running Node::later(double duration, std::function<void()> work) {
    return run(do_after(duration, std::move(work)));
}

Running Node::run(Routine routine) {
    auto run = std::make_shared<detail::Run>(*this, std::move(routine));
    _runs.push_back(run);
    Scene::get()._runs.push_back(run);
    // Runs at once up to the first wait and may free this node, so the run is listed beforehand
    // and no member is touched afterwards.
    run->resume();
    return Running(run);
}

void Node::_end_routines() {
    while (!_runs.empty()) {
        auto run = _runs.back();
        run->end();
        // One that is just running ends when it waits again; by then this node may be gone.
        if (!_runs.empty() && _runs.back() == run) {
            _runs.pop_back();
            run->owner = nullptr;
        }
    }
}

void Node::_enter() {
    if (std::exchange(_in_tree, true)) return;
    if (as_layer()) Scene::get()._layers.reset();
    entered();
    // By index, because `entered` may add children and move the list in memory. Those have entered
    // through `adopt` already, and their second call returns at once.
    for (std::size_t at = 0; at < _children.size(); ++at) _children[at]->_enter();
}

void Node::_leave() {
    for (auto child = _children.rbegin(); child != _children.rend(); ++child) (*child)->_leave();
    left();
    _in_tree = false;
}

// From here on nobody reaches it any more, and it hears nothing.
void Node::_end() {
    // A freed node comes through here again from its destructor, and then finds its lists empty.
    _going = true;
    _listening.clear();
    _once.clear();
    for (const auto& child : _children) child->_end();
    // Weak handles still lead here while the routines end; they turn empty only afterwards.
    _end_routines();
    *_life = false;
}
