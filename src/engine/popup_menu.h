// A list of choices above everything else, until one of them is touched, or what lies beside it, or back.
// Its look is that of the control it is added to.
#pragma once

#include "engine/containers.h"
#include "engine/scene.h"
#include "engine/scroll_area.h"

class PopupMenu : public Layer {
public:
    explicit PopupMenu(std::string title = "", std::string name = "");
    struct Choice {
        Int id = 0;
        std::string text;
        bool ticked = false, disabled = false;
    };
    std::string title;
    std::vector<Choice> choices;
    Style<MenuLook> style{*this, &Theme::menu};
    Size greatest{1e6f, 1e6f};  // in any case it fits into the window, and scrolls where it must

    Signal<Int> chosen;  // the id
    Signal<> closed;     // after that, or without a choice

    void open();                    // in the middle
    void open_beside(Rect opener);  // in window units: under it or, if need be, above; at least as wide
    void close();

    void pointer(PointerEvent& event) override;
    bool back() override;
    void notice(Notice notice) override;

protected:
    void draw(Canvas& canvas) override;
    void arrange() override;

private:
    class Entry;
    void _choose(Int id);

    ScrollArea& _list;
    Column& _entries;
    std::optional<Rect> _opener;
    Rect _panel;
};
