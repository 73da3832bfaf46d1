// The new player's course over his shop: a card tells the next step, and what it needs glows while all else
// lies in the shade and can't be touched. As soon as the step can't be done, because a page lies over it or
// the thing has gone, everything is free. What he has learnt is in the shop's record (rules/guide).
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/containers.h"
#include "engine/label.h"
#include "screens/guide/course_hint.h"

class DialogueReveal;
class ScreenWatch;
class ShopFront;
class ShopWindow;
class TouchActionButton;

class NewPlayerGuide : public Control {
public:
    explicit NewPlayerGuide(ShopFront& front);

    bool active() const;  // the course is given, whether its card shows or not

    // What the player did: "bell", "inspect", "sign", and for the animals' home that he cares for "manage",
    // "feed" and "animal", "feeder", "products" for the grids that he opened.
    void record(const std::string& event, Int owner = 0);
    void opened_inventory(const std::string& inventory);
    void feedback(const std::string& refusal);  // to what he tried; "": it worked

    // A notice for the player. True: it stands on the card, false: the card doesn't show.
    bool notify_message(const std::string& text);

    void resume();
    void finish();       // puts the course away, until he asks for it
    void end_if_over();  // for what he begins before he has read the morning's news
    void restart();
    void restart_animals();
    void navigate();   // opens what the step needs
    bool fold_away();  // for the way back: false, when there is nothing to put away

    void refresh();  // the world has changed

    bool covers(Point place) const override;
    void pointer(PointerEvent& event) override;
    void first_look(PointerEvent& event) override;
    void notice(Notice notice) override;

protected:
    void draw(Canvas& canvas) override;

private:
    void _build_card();
    void _beat(bool changed);
    void _look();  // what is to be done, as the screen is now
    bool _is_shown() const;
    bool _may_go_on() const;
    void _go_on();
    void _begin_step(const std::string& step);
    void _make_way(bool down);
    void _change_window(const std::string& step);
    std::string _text(const std::string& text) const;

    bool _is_guided() const;  // all but what glows is closed to him
    bool _may_touch(Point window) const;
    std::vector<Rect> _free_pages() const;  // those on which nothing glows

    Rect _own(Rect window) const;
    void _place_card();
    void _draw_shade(Canvas& canvas) const;
    void _draw_glow(Canvas& canvas, Rect place) const;
    void _draw_help(Canvas& canvas) const;
    void _draw_arrow(Canvas& canvas) const;

    void _lead_to_sale();
    void _lead_to_animals();
    void _reveal(Int uid);

    ShopFront& _front;
    ScreenWatch& _watch;
    Panel* _card;
    Label *_title, *_note;
    TouchActionButton* _skip;
    DialogueReveal* _reveal_text;

    CourseHint _hint;
    bool _looking = false;  // and so looks through itself
    std::string _step;      // that the card shows
    std::string _message;   // a notice in its place
    bool _told_over_page = false;
    Running _message_read;
    double _idle = 0, _clock = 0;
    bool _has_focus = true;
    int _failures = 0;
    bool _is_helped = false;              // at what he has done before
    std::map<std::string, Point> _homes;  // of windows that made way, by name
};
