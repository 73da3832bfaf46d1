// The one window in which the shop shows whatever the player looks into: a customer, an invoice, a box's
// buttons. Opening it forgets what it showed before; there is no way back but to open the former page again.
//
//     Column& page = front.open_popup({.width = 356}, "整理店铺");
//     front.label(page, "选择这次怎样整理。", 18);
//     front.button(page, "多选转移物资", [&] { … });
//
// Buttons that have to stay in sight go to its `fixed_footer`. A page that shows what changes, or that leaves
// something half done, says what to do then.
#pragma once

#include <functional>
#include <string>

#include "engine/label.h"
#include "screens/kit/customer_goods_scroll.h"
#include "screens/kit/floating_frame.h"
#include "screens/kit/touch_action_button.h"

// How a page lies on the screen. It is as high as its content, within these heights.
struct PopupShape {
    static constexpr float ANYWHERE = -1;  // where the player has moved the last of these
    static constexpr float MIDDLE = -2;
    static constexpr float BOTTOM = -3;  // whoever stands in the doorway is still seen, unless it is long

    // What the customer at the counter says meanwhile.
    enum class Talk {
        goes_on,  // in his bubble, beside the page
        answers,  // in his bubble, to what is proposed on the page; nobody has to hear him out
        on_page,  // the page shows it
        hushed,   // nothing: the player has turned away from the counter
    };

    float width = 356;
    float least_height = 0, greatest_height = 788;
    float top = ANYWHERE;
    Talk talk = Talk::goes_on;
    bool of_wood = false;   // and brass, as all that is dealt with at the counter; the rest is green
    bool of_paper = false;  // the handbook, which keeps its place
    bool factory_fullscreen = false;  // over the whole canvas, however little it has to say
    bool much_to_read = false;        // in a small window its texts grow, not only its buttons
};

class ObjectPopup : public FloatingFrame {
public:
    ObjectPopup();

    // For ShopFront, which tells the rest of the screen, too.
    void open(const PopupShape& shape, const std::string& caption);
    void hide();

    // For the page that is open, which forgets them with all else when it closes.
    std::function<void()> refresh;   // the world has changed
    std::function<void()> back;      // to the page that led here; there is none on which he began
    std::function<void()> given_up;  // the player has closed it, and nothing came of what it was about

    Int page() const { return _page; }  // its number, 0 while it is closed: no two have the same
    bool shows(Int page) const { return visible() && _page == page; }
    PopupShape::Talk talk() const { return _page ? _shape.talk : PopupShape::Talk::goes_on; }

    // Where the page is built. What is in the header or the footer stays in sight while the rest is scrolled.
    Column& fixed_header();
    Column& custom() { return *_custom; }
    Column& fixed_footer() { return *_footer; }
    Control& edge() { return *_edge; }  // for what hangs out of the page, by places within its margins
    CustomerGoodsScroll& scroll() { return *_scroll; }
    Label& title() { return *_title; }

    Signal<> close_pressed;

    void notice(Notice notice) override;

private:
    void _dress();
    void _bind();
    void _suit_window();
    void _place();
    void _cover_canvas();
    void _remember_place();

    PopupShape _shape;
    Int _page = 0, _opened = 0;
    Label* _title;
    TouchActionButton* _close;
    CustomerGoodsScroll* _scroll;
    Column *_header, *_custom, *_footer;
    Control* _edge;
    bool _placing = false;
    Point _upper_middle{240, 120};  // of pages without a place of their own, where the player wants them
};
