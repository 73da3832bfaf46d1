// What the customer at the counter says, line by line, letter by letter. While he speaks, a tap anywhere is
// for him: the player hears him out before he uses the counter.
//
//     front.speech.speak();                           // what the last action has left him to say
//     front.speech.say(lines);                        // something else that comes to his mind; it is saved
//     co_await front.speech.react("别夹着我。");        // a word in between, until it has been read
#pragma once

#include <string>

#include "engine/control.h"

class DialogueReveal;
class Label;
class ShopFront;

class CustomerSpeech : public Control {
public:
    static inline bool goes_on_by_itself = false;  // when a line has been read; the player's choice

    explicit CustomerSpeech(ShopFront& front);

    void speak();
    void say(const Value& lines);  // a list of texts
    Routine react(std::string line);
    void advance();  // as a tap does
    void sync();     // shows what is to be said now, or nothing
    bool is_heard_out() const { return visible() && !_in_passing; }  // nothing else can be touched
    bool waits_for_tap() const { return is_heard_out() && _reaction.empty(); }

    bool covers(Point place) const override;
    void pointer(PointerEvent& event) override;

private:
    struct Line {
        std::string text, key;    // without text: nothing is said
        bool in_passing = false;  // nobody has to hear him out
    };
    Line _line_to_show();
    void _show(const Line& line);
    void _go_on_if_read();
    Line _customer_line();
    Line _merchant_line() const;
    Line _answer() const;

    ShopFront& _front;
    Label& _bubble;
    DialogueReveal& _reveal;
    std::string _reaction;
    Int _said = 0, _reacted = 0;  // how often: the same words said again are typed again
    Running _reading;
    bool _in_passing = false;
    Point _began;
    bool _pressed = false, _only_finishes = false;  // a press made while he was still speaking
};
