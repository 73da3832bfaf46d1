// What the customer at the counter says, line by line, letter by letter. While he speaks, a tap anywhere is
// for him: the player hears him out before he uses the counter.
//
//     front.speech.say(lines);                        // he has something new to say; it is saved with him
//     co_await front.speech.react("别夹着我。");        // a word in between, until it has been read
#pragma once

#include <string>

#include "engine/control.h"

class ShopFront;

class CustomerSpeech : public Control {
public:
    explicit CustomerSpeech(ShopFront& front) : Control("CustomerSpeechCapture"), _front(front) {}

    void say(const Value& lines);       // a list of texts
    void say_last_line();               // what the last action has left him to say
    Routine react(std::string line);
    void advance();                     // as a tap does
    void sync();                        // shows what is to be said now, or nothing

private:
    ShopFront& _front;
};
