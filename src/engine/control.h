// A node that takes room on the screen: it is drawn, touched, and placed by itself or by the container it is
// in.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "base/value.h"
#include "engine/canvas.h"
#include "engine/input.h"
#include "engine/node.h"
#include "engine/theme.h"

// What a container does with room beyond a control's least size: how the control lies in its place, and
// whether it asks for a share of what is left.
struct Fit {
    enum class How { fill, begin, center, end } how = How::fill;
    float share = 0;  // 0: none; otherwise its part of the spare room
    static Fit begin() { return {How::begin}; }
    static Fit center() { return {How::center}; }
    static Fit end() { return {How::end}; }
    static Fit expand(float share = 1) { return {How::fill, share}; }
    friend bool operator==(const Fit&, const Fit&) = default;
};

// What a control is laid out and drawn by: when it is set to something else, the control sees to the rest.
template <class T>
class Property {
public:
    Property(Control& control, T value = {}) : _control(control), _value(std::move(value)) {}
    Property(const Property&) = delete;
    Property& operator=(T value);
    Property& operator=(const Property& other) { return *this = other._value; }
    operator const T&() const { return _value; }
    const T* operator->() const { return &_value; }

private:
    Control& _control;
    T _value;
};

class Control : public Node {
public:
    explicit Control(std::string name = "") : Node(std::move(name)) {}
    Control* as_control() const override { return const_cast<Control*>(this); }

    // Where it lies in a parent that is no container: its edges by shares of the parent's size, plus units.
    struct Edges {
        float left = 0, top = 0, right = 0, bottom = 0;
    };
    void place(Rect rect) { stretch({0, 0, 0, 0}, {rect.left(), rect.top(), rect.right(), rect.bottom()}); }
    void move(Point position);  // all its edges alike
    void stretch(Edges shares, Edges units);
    void fill(Sides margins = {}) {
        stretch({0, 0, 1, 1}, {margins.left, margins.top, -margins.right, -margins.bottom});
    }

    // In the parent's units, after any layout that is due. Never smaller than its least size.
    Rect rect() const;
    Point position() const { return rect().position; }
    Size size() const { return rect().size; }
    Transform transform() const;         // its units in its parent's
    Transform window_transform() const;  // its units in the window's
    Rect window_rect() const;            // the box around it, in window units
    Point from_window(Point place) const { return window_transform().inverse() * place; }

    // Sizes can be asked at any time. The height may depend on the width, as wrapped text does.
    float least_width() const;
    float least_height(float width) const;
    Size least_size() const;  // its least width and the height at its present width
    void set_least_size(Size least);
    void set_greatest_height(float greatest);  // for a panel that is as high as its content, up to a point
    Property<Fit> across{*this}, down{*this};  // in containers
    // All the room that is left in a row, in the middle of its height.
    void fill_row() {
        across = Fit::expand();
        down = Fit::center();
    }

    void set_scale(float scale) { set_transform(scale, _turn, _pivot); }
    void set_transform(float scale, float turn, Point pivot);  // about a pivot in its own units

    void set_visible(bool visible);
    bool visible() const { return _visible; }
    bool on_screen() const;                        // visible with all its ancestors, and in the tree
    std::vector<Control*> shown_children() const;  // past plain nodes, without layers
    Control* parent_control() const;               // the next one above, past plain nodes; null for a layer
    void set_opacity(float opacity);
    float opacity() const { return _opacity; }
    void set_tint(Color tint);
    bool clips = false;  // its children, at the edges of its view
    virtual Rect view() const { return {{}, size()}; }
    bool crisp_units = false;  // its children lie on whole window pixels

    void set_theme(std::optional<Theme> theme);  // for itself and everything below
    const Theme* theme() const { return _theme.get(); }

    // Touch. `pointer` gets presses on it and everything that follows until the release; setting `handled`
    // ends the event's way up to its parents.
    Touch touch = Touch::stop;
    virtual bool covers(Point place) const;  // its own shape, when it is no rectangle
    virtual void pointer(PointerEvent&) {}
    virtual void hover(bool /*over*/) {}
    bool handles_pointer_pan = false;  // lists around it leave it the touches that begin on it
    std::string tooltip;               // shown to a resting mouse and to a long touch
    virtual std::string explanation() const { return tooltip; }
    enum class Cursor { arrow, hand, move, text } cursor = Cursor::arrow;

    virtual bool usable() const { return true; }    // a disabled button can't be used
    virtual bool is_held() const { return false; }  // a finger does something by just lying on it

    // Keys come to the control that has the focus.
    virtual bool key(const KeyEvent&) { return false; }
    virtual void text_input(const std::string&) {}
    virtual void text_composing(const std::string&) {}  // so far, with an input method
    virtual void focus_changed(bool /*has*/) {}
    void take_focus();
    bool has_focus() const;
    bool wants_keyboard = false;  // the system's, on a phone

    // Drag and drop. A control offers a payload and a picture that follows the pointer; the topmost control
    // under the pointer is asked at every move whether it would take it. The mouse begins by pulling. A
    // finger may want to scroll: for it the control calls `start_drag` when it has been held long enough.
    virtual Value drag_payload(Point /*from*/) { return {}; }  // nothing: no drag starts here
    virtual std::unique_ptr<Control> drag_picture(const Value& /*payload*/) { return nullptr; }
    virtual bool can_drop(Point /*at*/, const Value& /*payload*/) { return false; }
    virtual void drop(Point /*at*/, const Value& /*payload*/) {}
    void start_drag(Value payload);  // while the finger is down

    void redraw() const;
    void measure_again();  // its content changed, and maybe its least size

protected:
    virtual void draw(Canvas&) {}        // beneath its children
    virtual void draw_above(Canvas&) {}  // over them
    virtual float content_width() const { return 0; }
    virtual float content_height(float /*width*/) const { return 0; }
    virtual void arrange();                     // gives every child its place
    void put(Control& child, Rect rect) const;  // for arrange

private:
    friend class Node;
    friend class Scene;
    void _draw(Canvas& canvas, bool aligned = false);
    void _settle();
    void _set_rect(Rect rect);
    void _tell(Notice notice);  // itself and what is below
    void _forget_size();
    static void _forget_sizes(Node& node);  // and of what is below
    Rect _anchored(Size parent) const;

    Edges _shares, _units;
    Rect _rect;
    Size _least;
    float _greatest_height = 1e6f;
    Size _told_least{-1, -1};
    float _scale = 1, _turn = 0, _opacity = 1;
    Point _pivot;
    Color _tint = Color::WHITE;
    std::unique_ptr<const Theme> _theme;
    bool _visible = true;
    mutable bool _arranged = false;       // its children have their places
    mutable bool _settled_below = false;  // and so on, all the way down
    mutable float _known_width = -1;      // -1: measure again
    struct Height {
        float width = -1, height = 0;
    };
    mutable std::array<Height, 2> _known_heights;  // a scrolled page is measured with its bar and without
};

template <class T>
Property<T>& Property<T>::operator=(T value) {
    if (value == _value) return *this;
    _value = std::move(value);
    _control.measure_again();
    return *this;
}
