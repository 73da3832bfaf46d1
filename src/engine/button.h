// What a player presses, with a finger, the mouse or the enter key. It does one thing, or stays on until it
// is pressed again.
#pragma once

#include "engine/style.h"

class Button : public Control {
public:
    explicit Button(std::string caption = "", std::string name = "", std::function<void()> action = nullptr);
    Button(std::string caption, std::function<void()> action)
        : Button(std::move(caption), "", std::move(action)) {}

    Signal<> pressed;
    Signal<> held_down, let_go;  // the second follows every first, whether it became a press or not
    Signal<bool> toggled;        // by the player, not from code

    void set_caption(std::string caption);
    const std::string& caption() const { return _caption; }
    void wrap(Int most_lines = 0);  // the caption, as that of a label
    void set_icon(Picture icon, float greatest_width = 0);
    Property<Align> align{*this, Align::center};  // of icon and caption
    Style<ButtonLook> style{*this, &Theme::button};

    // What can't be done now says why, instead of what it would do.
    void set_enabled(bool enabled, std::string why_not = "");
    bool enabled() const { return _enabled; }
    bool usable() const override { return _enabled; }
    std::string explanation() const override;

    bool toggles = false;    // it stays on
    bool exclusive = false;  // and is the only one among its neighbours: switching it on lets them go
    void set_on(bool on);
    bool is_on() const { return _on; }

    void press();         // as a tap does
    void forget_press();  // the finger on it will do nothing more
    bool is_held() const override { return _held; }
    bool is_hovered() const { return _hovered; }  // by the mouse

    void pointer(PointerEvent& event) override;
    void hover(bool over) override;
    bool key(const KeyEvent& event) override;
    void notice(Notice notice) override;

protected:
    Font font() const;
    // What stands beside the caption: the icon, or whatever else a special button has there.
    virtual Size mark_size() const;
    virtual void draw_mark(Canvas& canvas, Rect place);
    bool mark_is_last = false;  // at the right edge

    float content_width() const override;
    float content_height(float width) const override;
    void draw(Canvas& canvas) override;

private:
    bool _reached_at(Point window_place) const;
    TextLayout _layout(float width) const;
    float _mark_room() const;  // with its gap

    std::string _caption, _why_not;
    Picture _icon;
    float _greatest_icon_width = 0;
    bool _wraps = false;
    Int _most_lines = 0;
    bool _enabled = true, _on = false;
    bool _held = false, _over = false, _hovered = false;
};
