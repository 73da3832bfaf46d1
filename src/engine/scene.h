// The one tree of nodes, and the time, touches and drags that run through it.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/value.h"
#include "engine/control.h"
#include "engine/input.h"
#include "engine/node.h"

// Held by whoever needs the game to stand still. It goes on when the last one is dropped.
class PauseHold {
public:
    PauseHold();
    PauseHold(PauseHold&& other) noexcept : _holds(std::exchange(other._holds, false)) {}
    PauseHold& operator=(PauseHold&& other) noexcept {
        std::swap(_holds, other._holds);
        return *this;
    }
    ~PauseHold();

private:
    bool _holds = true;
};

// Fills the window above the ordinary tree; a higher number covers and is touched first. One that belongs to
// another layer lies above that one whatever its number, as a question does above its dialog. It lets touches
// through unless its `touch` is set to stop them.
class Layer : public Control {
public:
    explicit Layer(int number, std::string name = "") : Control(std::move(name)), number(number) {
        touch = Touch::ignore;
    }
    Layer* as_layer() const override { return const_cast<Layer*>(this); }
    const int number;
};

class Scene {
public:
    explicit Scene(Size window, float unit_points = 1);
    ~Scene();
    static Scene& get();  // there is one at a time
    static bool exists();

    Control& root() { return *_root; }
    Size size() const { return _size; }  // the window in units
    void resize(Size window, float unit_points = 1);
    float unit_points() const { return _unit_points; }  // a unit on the screen, in the system's own measure

    // Driven by the app, or by a story.
    void frame(double seconds);
    void draw(Canvas& canvas);
    void pointer(PointerEvent event);  // `window` filled in
    void key(const KeyEvent& event);
    void text_input(const std::string& text);
    void text_composing(const std::string& text);
    bool back();                      // whether anybody had a use for it
    bool may_close();                 // whether nobody objects; everybody is asked
    void close() { _closed = true; }  // ends the game, without asking
    bool closed() const { return _closed; }
    void tell_everybody(Notice notice);
    bool window_has_focus() const { return _window_has_focus; }  // whether the player looks on
    double rests() const;  // seconds until it needs a frame: 0 while something moves, infinite while idle

    // For nodes.
    double time() const { return _time; }  // seconds of frames, not of pauses
    void redraw() {
        _redraw = true;
        ++_changes;
    }
    bool needs_drawing() const { return _redraw; }
    Int changes() const { return _changes; }  // so far, of what can be seen: whoever watches counts them
    std::vector<Node*> group(const std::string& name) const;
    bool paused() const { return _pauses > 0; }
    void later(std::function<void()> work) { _later.push_back(std::move(work)); }
    void settle();  // the layout, as far as something changed

    Control* control_at(Point window_place) const;  // the topmost that lies in the pointer's way
    // What the player sees of a control, or of a part of it given in window units: the rest is cut off by
    // what holds it. And whether he can touch it there, or something else lies on top.
    Rect seen_part(const Control& control, Rect part) const;
    bool is_reached(const Control& control, Point window_place) const;
    Control* explained_at(Point window_place) const;  // the topmost, if it has something to say about itself
    Control* hovered() const { return _hovered.get(); }
    Point pointer_place() const { return _pointer; }  // where the first finger or the mouse was last
    bool is_holding(int finger) const;                // a button, or a thing that it carries
    // Sends the rest of a press elsewhere, or nowhere: the control that had it hears it as canceled.
    void capture(int finger, Control* control);

    // Focus: who gets keys and text.
    Control* focus() const { return _focus.get(); }
    void set_focus(Control* control);

    // A drag runs from its start through the drop; then everybody hears Notice::drag_ended.
    void start_drag(Control& source, Value payload, std::unique_ptr<Control> picture);
    bool dragging() const { return _drag != nullptr; }
    const Value& drag_payload() const;
    Control* drag_source() const;
    Control* drop_target() const;                    // who was asked last, and would take it or not
    bool drag_taken() const { return _drag_taken; }  // whether the last one was
    void ask_drop_again();                           // when something moved under a resting finger

private:
    friend class Node;
    friend class Control;
    friend class PauseHold;
    struct Drag;

    // An event, or a frame. What comes within one belongs to it: the memory of what has gone lasts until the
    // outermost is over, so that everybody who is just telling or doing something can finish.
    class Event {
    public:
        explicit Event(Scene& scene) : _scene(scene) { ++scene._events; }
        ~Event();

    private:
        Scene& _scene;
    };
    void _finish_event();  // what was to be done later, and the memory of what has gone
    void _wake_routines(double seconds);
    static bool _runs_on(const detail::Run& run);
    void _end_writing(Point touched);
    void _look(PointerEvent& event, bool first);
    void _touch(PointerEvent& event);
    void _press(PointerEvent& event);
    void _cancel_presses();
    void _hover(Point window);
    void _drag_along(PointerEvent& event);
    void _end_drag(bool drop);
    std::vector<Weak<Node>> _everybody(bool (*who)(const Node&)) const;  // parents first, higher layers last
    const std::vector<Layer*>& _stacked() const;                         // the lowest first
    std::vector<Control*> _roots() const;  // the ordinary tree, then the layers that are shown

    std::unique_ptr<Control> _root;
    mutable std::optional<std::vector<Layer*>> _layers;  // forgotten when nodes come, go or change places
    Size _size;
    float _unit_points = 1;
    double _time = 0;
    Int _changes = 0;
    bool _redraw = true, _unsettled = true, _settling = false, _closed = false;
    bool _window_has_focus = true;
    int _pauses = 0, _events = 0;
    std::vector<std::function<void()>> _later;
    std::vector<std::unique_ptr<Node>> _gone;  // out of the tree, not yet out of memory
    std::vector<Weak<Node>> _going;
    std::vector<std::weak_ptr<detail::Run>> _runs;

    struct Press {
        int finger;
        Weak<Control> control;
        Point began;
    };
    std::vector<Press> _presses;
    Weak<Control> _hovered, _focus;
    Point _pointer;
    std::unique_ptr<Drag> _drag;
    bool _drag_taken = false;
};
