// What the player looks at above the map: a framed card with a title, "×", and rows of his choosing. One is
// open at a time; ExplorationPanel::open_card opens it.
#pragma once

#include <functional>
#include <string>

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/scene.h"

class DropDown;

class LocationCard : public Layer {
public:
    static constexpr float WINDOW = 1e4f;  // all of its width or height
    struct Shape {
        std::string title, name = "LocationCard";
        float width = 420;
        float height = 0;            // at least, as far as the window allows; 0: that of its rows
        std::function<void()> back;  // where "×" and back lead; nothing: the card closes
        int layer = 20;
    };
    explicit LocationCard(const Shape& shape);

    Signal<> closed;  // by the player
    Column& column() { return *_column; }

    static Label& text(Control& parent, const std::string& text, float size = 16,
                       const std::string& name = "");
    static Button& action(Control& parent, const std::string& caption, const std::string& name,
                          std::function<void()> pressed, bool primary = false);
    static DropDown& drop_down(Control& row, const std::string& name);  // as wide as the row lets it

    bool back() override;
    void notice(Notice notice) override;

protected:
    void draw(Canvas& canvas) override;

private:
    void _fit();

    std::function<void()> _back;
    Size _least;
    Panel* _frame;
    Column* _column;
};
