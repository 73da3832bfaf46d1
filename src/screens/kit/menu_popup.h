// A framed page over the whole window: a title, "×", and a list to be filled. What lies behind is dark. It
// doesn't close itself: whoever opened it hears `dismissed`, after the touch is over.
#pragma once

#include <functional>
#include <string>

#include "engine/scene.h"
#include "screens/kit/menu_board.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/touch_action_button.h"

class Label;

class MenuPopup : public Layer {
public:
    static constexpr int LAYER = 110;  // over a shop that is being played

    explicit MenuPopup(const std::string& title, int layer = LAYER);

    Signal<> dismissed;

    Column& body() { return *_body; }
    Column& footer() { return *_footer; }  // stays in sight below the list
    SmoothScroll& scroll() { return *_scroll; }
    Label& title() { return _board->title(); }
    Button& close_button() { return _board->way_out(); }

    Label& add_text(const std::string& text, float font_size = 17, const std::string& name = "");

    void entered() override;
    void notice(Notice notice) override;
    void pointer(PointerEvent& event) override;
    bool back() override;

protected:
    void draw(Canvas& canvas) override;

private:
    void _fit();

    MenuBoard* _board;
    SmoothScroll* _scroll;
    Column *_body, *_footer;
};

// A wooden button, as the menu has them.
TouchActionButton& wood_button(Control& parent, const std::string& caption, const std::string& name,
                               std::function<void()> action, bool primary = false);
