// Explains something the first time that the player comes to it: a card with a few steps, which shows as long
// as he is at it, wherever it covers the least. It closes nothing to him. It lies over the shop and over the
// town.
//
//     front.lessons.begin("plant", soil);   // by whoever opens what the lesson is about
#pragma once

#include <string>

#include "engine/containers.h"
#include "engine/label.h"
#include "engine/scene.h"

class DialogueReveal;
class ScreenWatch;
class ShopFront;
class TouchActionButton;
struct Lesson;

class ContextualGuide : public Layer {
public:
    explicit ContextualGuide(ShopFront& front);

    // One that he has had, or has put away, doesn't begin by itself again.
    void begin(const std::string& lesson, Int owner = 0);
    void open_lesson(const std::string& lesson);  // when he asks for it: leads there, too

    void refresh();  // the world has changed

private:
    void _build_card();
    void _look();
    bool _explains_fight() const;
    const Lesson* _given() const;
    Int _place() const;  // of the step, from 0
    void _follow();      // what he has done
    bool _is_there(const Lesson& lesson) const;
    bool _is_at_facility(Int owner) const;
    void _show(const Lesson& lesson);
    void _next();
    void _put_away();
    void _place_card(const List& targets);  // what it keeps clear of, by name

    ShopFront& _front;
    ScreenWatch& _watch;
    Panel* _card;
    Label *_heading, *_note;
    TouchActionButton *_skip, *_next_button;
    bool _looking = false, _sees_finds = false;
    std::string _laid_out;  // for which text and target the card found its place
};
