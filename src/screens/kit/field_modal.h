// What the player looks into while he is out: above the page, a panel with a title, "×", a line that tells
// what came of his last step, and whatever it is filled with. What may get long brings its own list.
//
//     auto& pack = page.add<FieldModal>(FieldModal::Shape{.name = "Pack", .title = "随身背包"});
//     pack.content().add<…>();
//     pack.open();
//
// Closed, it keeps all that until it is opened again or freed.
#pragma once

#include <string>

#include "engine/scene.h"
#include "screens/kit/menu_board.h"

class FieldModal : public Layer {
public:
    struct Shape {
        std::string name, title;
        const char* close_name = "CloseModal";
        int layer = 20;
        Size greatest{440, 760};         // as high as its content, up to that
        bool closes_from_beside = true;  // by a tap next to it
    };
    explicit FieldModal(const Shape& shape);

    void open();
    void close();
    Signal<> closed;

    Column& content() { return *_content; }
    void set_title(const std::string& title);
    void set_status(
        const std::string& text);  // from then on it has its room, so that nothing moves under the finger

    void pointer(PointerEvent& event) override;
    bool back() override;

protected:
    void draw(Canvas& canvas) override;

private:
    bool _closes_from_beside;
    Label *_title, *_status;
    Column* _content;
};
