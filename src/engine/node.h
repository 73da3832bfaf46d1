// Everything on the screen, and whatever works beside it, is a node in one tree. Parents own their children.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/signal.h"
#include "engine/geometry.h"
#include "engine/routine.h"

class Node;
class Control;
class Layer;
class Scene;
struct PointerEvent;

// A handle that turns empty when its node goes. Whoever keeps a node that he doesn't own keeps one of these.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(T* node) : _life(node ? node->life() : nullptr), _node(node) {}
    Weak(T& node) : Weak(&node) {}
    T* get() const { return _life && *_life ? _node : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }
    friend bool operator==(const Weak& a, const T* b) { return a.get() == b; }

private:
    std::shared_ptr<const bool> _life;
    T* _node = nullptr;
};

enum class Notice {
    shown,  // itself or an ancestor
    hidden,
    resized,
    least_size_changed,
    children_changed,
    window_resized,
    focus_lost,  // of the window
    focus_gained,
    to_background,  // the app may never come back: save before returning
    drag_ended,
};

enum class Curve { linear, sine, back_out };
float curved(Curve curve, float share);
// From 0 to 1 while `at` goes from one moment to another, gently at both ends.
inline float smooth_step(double from, double to, double at) {
    const double share = std::clamp((at - from) / (to - from), 0.0, 1.0);
    return static_cast<float>(share * share * (3 - 2 * share));
}

class Node {
public:
    explicit Node(std::string name = "") : name(std::move(name)) {}
    virtual ~Node();
    Node(const Node&) = delete;

    std::string name;

    // Null for what is none. Layout and drawing ask this too often for a dynamic_cast.
    virtual Control* as_control() const { return nullptr; }
    virtual Layer* as_layer() const { return nullptr; }

    // The family. New children come last, and what comes last is drawn on top and touched first.
    template <std::derived_from<Node> T, class... Args>
    T& add(Args&&... args) {
        auto child = std::make_unique<T>(std::forward<Args>(args)...);
        T& added = *child;
        adopt(std::move(child));
        return added;
    }
    Node& adopt(std::unique_ptr<Node> child, Int at = -1);  // -1: last
    void move_to(Node& parent, Int at = -1);
    void raise();  // to the end of its parent's children
    Node* parent() const { return _parent; }
    const std::vector<std::unique_ptr<Node>>& children() const { return _children; }
    bool in_tree() const { return _in_tree; }        // of the window
    bool is_inside(const Node& ancestor) const;      // or the ancestor itself
    bool is_called(std::string_view pattern) const;  // as in `find`
    Int index() const;                               // among its siblings

    // Going. `free` takes it out of the tree at once; the memory lasts until the current event or frame is
    // over, so a button may free the page it sits on. `free_later` leaves it visible until then.
    void free();
    void free_later();
    void free_children();
    bool is_going() const;  // itself or an ancestor

    // Among the children, or anywhere below. A * stands for any letters. What is about to go is not found.
    template <class T = Node>
    T* find(std::string_view pattern) const {
        return dynamic_cast<T*>(_find(pattern, false));
    }
    template <class T = Node>
    T* find_below(std::string_view pattern) const {
        return dynamic_cast<T*>(_find(pattern, true));
    }

    // Groups, to be called together: Scene::group.
    void join(const std::string& group) { _groups.push_back(group); }
    void quit(const std::string& group) { std::erase(_groups, group); }
    bool belongs_to(const std::string& group) const;

    // Hooks.
    virtual void entered() {}
    virtual void left() {}
    virtual void notice(Notice) {}
    virtual void process(double /*seconds*/) {}  // while `processing`: every frame, hidden or not
    virtual void first_look(PointerEvent&) {}  // while `looks_first`: pointer events before any control does
    virtual void last_look(PointerEvent&) {}   // while `looks_last`: those that nobody took
    virtual bool back() { return false; }      // escape and the system's back; true: done
    virtual bool may_close() { return true; }  // the window is to be closed; false: it stays open
    bool processing = false;
    bool looks_first = false, looks_last = false;
    bool runs_while_paused = false;  // and everything below

    // Listening ends with this node.
    template <class... Args, class Tell>
    void on(Signal<Args...>& signal, Tell tell) {
        // A page that fills itself anew again and again would gather what it heard from buttons long gone.
        if (_listening.size() == _listening.capacity())
            std::erase_if(_listening, std::mem_fn(&Listening::over));
        _listening.push_back(signal.listen(std::move(tell)));
    }
    template <class... Args, class Tell>
    void on_later(Signal<Args...>& signal, Tell tell) {
        on(signal, [this, tell](Args... args) { later([tell, args...] { tell(args...); }); });
    }
    template <class... Args, class Tell>
    void once(Signal<Args...>& signal, Tell tell) {
        auto listening = std::make_shared<Listening>();
        *listening = signal.listen([tell, weak = std::weak_ptr(listening)](Args... args) {
            if (auto alive = weak.lock()) alive->stop();
            tell(args...);
        });
        _once.push_back(listening);
    }

    // When the current event is over, or after some seconds. It falls away when this node goes.
    void later(std::function<void()> work);
    Running later(double seconds, std::function<void()> work);

    // A lambda is handed over, not called, so that what it captured lasts as long as its routine:
    //     run([this, &bell]() -> Routine { co_await heard(bell.rung); … });
    Running run(Routine routine);
    template <std::invocable Begin>
    Running run(Begin begin) {
        return run(_with(std::move(begin)));
    }
    // From one number, point or colour to another. Stopping it leaves the value where it stands.
    template <class T>
    Running tween(T from, T to, double seconds, Curve curve, std::function<void(T)> set);

    std::shared_ptr<const bool> life() const { return _life; }

private:
    friend class Scene;
    friend struct detail::Run;
    std::unique_ptr<Node> _take_out();
    void _tell_children_changed();
    void _enter();
    void _leave();
    void _end();
    Node* _find(std::string_view pattern, bool deep) const;
    void _end_routines();
    template <class Begin>
    static Routine _with(Begin begin) {
        co_await begin();
    }

    Node* _parent = nullptr;
    std::vector<std::unique_ptr<Node>> _children;
    std::shared_ptr<bool> _life = std::make_shared<bool>(true);
    std::vector<std::string> _groups;
    std::vector<Listening> _listening;
    std::vector<std::shared_ptr<Listening>> _once;
    std::vector<std::shared_ptr<detail::Run>> _runs;
    bool _in_tree = false, _going = false;
};

inline float between(float a, float b, float share) { return a + (b - a) * share; }
inline Point between(Point a, Point b, float share) { return a + (b - a) * share; }
inline Color between(Color a, Color b, float share) { return a.toward(b, share); }

template <class T>
Routine tween_routine(T from, T to, double duration, Curve curve, std::function<void(T)> set) {
    for (double passed = 0; passed < duration;) {
        passed += co_await next_frame();
        set(between(from, to, curved(curve, static_cast<float>(std::min(1.0, passed / duration)))));
    }
    set(to);
}

template <class T>
Running Node::tween(T from, T to, double duration, Curve curve, std::function<void(T)> set) {
    return run(tween_routine<T>(from, to, duration, curve, std::move(set)));
}
