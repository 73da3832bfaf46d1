// One line that the player writes: letter by letter, with an input method, or from the clipboard. It listens
// from a touch on it until Enter, the system's back or a touch elsewhere.
#pragma once

#include "engine/style.h"

class TextField : public Control {
public:
    explicit TextField(std::string hint = "", std::string name = "");
    Property<std::string> hint;  // shown while it is empty
    Int most_characters = 0;     // 0: any number
    Property<Align> align{*this};
    Style<FieldLook> style{*this, &Theme::field};

    const std::string& text() const { return _text; }
    void set_text(std::string text);  // tells nobody
    Signal<> changed;                 // by the player, with every letter
    Signal<> finished;                // he has stopped writing

    // In characters. The caret stands at the second end.
    void select(Int from, Int to);
    void select_all() { select(0, INT64_MAX); }
    std::string selection() const;
    void write(const std::string& text);  // in place of the selection, as the player would

    void pointer(PointerEvent& event) override;
    bool key(const KeyEvent& event) override;
    bool back() override;
    void text_input(const std::string& text) override;
    void text_composing(const std::string& text) override;
    void focus_changed(bool has) override;

protected:
    virtual std::string accepted(const std::string& written) const;  // what may stand in it
    virtual float least_text_width(const Font& font) const { return 3 * font.size; }
    void draw(Canvas& canvas) override;
    float content_width() const override;
    float content_height(float width) const override;

private:
    Int _first() const { return std::min(_fixed_end, _caret); }
    Int _last() const { return std::max(_fixed_end, _caret); }
    void _show_caret();
    void _edit(char letter);

    void _press(const PointerEvent& event);
    Routine _rest();
    void _offer_editing();

    void _draw_writing(Canvas& canvas);
    Routine _blink();
    const Box& _box() const;
    Rect _room() const;  // for the text
    TextLayout _shown() const;
    Point _origin(const TextLayout& text) const;
    Int _character_at(Point place) const;

    std::string _text, _composing;  // what an input method has not settled yet stands at the caret
    Int _fixed_end = 0, _caret = 0;
    float _slid = 0;  // how far a long text is moved to the left
    bool _caret_shown = true;

    enum class Touching { none, begins, selects } _touch = Touching::none;
    Point _pressed_at;
    Int _pressed_character = 0;
    double _tapped_at = -1;
    Running _blinking, _resting;
};
