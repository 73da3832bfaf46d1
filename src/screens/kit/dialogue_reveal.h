// Speech that appears letter by letter, with a breath after each sentence. A tap shows all of it.
//
//     auto& reveal = DialogueReveal::attach(speech);
//     reveal.present("雨这么大，还开着灯？", "S012");
#pragma once

#include "engine/label.h"

class DialogueReveal : public Control {
public:
    static constexpr double LETTER_TIME = 0.035;

    // It belongs to the label. Taps on `capture`, or on the label, finish the line; those on the buttons
    // there don't.
    static DialogueReveal& attach(Label& target, bool clickable = true, Control* capture = nullptr);
    explicit DialogueReveal(Label& label);

    Signal<> completed;  // the whole line can be read; once for each

    // Lines with the same text and key are the same line, which goes on.
    void present(const std::string& value, const std::string& key = "");
    void resume_from(const DialogueReveal& previous);  // in a bubble that was built anew
    bool finish();                                     // false: nothing was left to show
    bool typing() const { return _cursor < _length; }

    const std::string& line() const { return _line; }
    const std::string& context() const { return _context; }

    void process(double seconds) override;
    void first_look(PointerEvent& event) override;
    void notice(Notice notice) override;
    void entered() override;

private:
    void _show();
    bool _is_touched_at(Point window_place) const;

    Label& _label;
    Weak<Control> _capture;
    std::string _line, _context;
    Int _cursor = 0, _length = 0;
    double _remaining = LETTER_TIME;
    bool _pressed = false;
    Point _origin;
};
