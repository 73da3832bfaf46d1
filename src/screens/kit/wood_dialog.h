// A dialog on a wooden board in the middle of the window. What lies behind is dark and can't be touched.
#pragma once

#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/scene.h"

class WoodDialog : public Layer {
public:
    void entered() override;
    void notice(Notice notice) override;

protected:
    WoodDialog(std::string name, int layer, float greatest_width);

    Panel& board() { return *_board; }
    Column& rows() { return *_rows; }

    // The one at hand has the lighter wood.
    enum class Wood { at_hand, other };
    static Label& add_text(Control& parent, float size, std::string text = "", std::string name = "");
    static Button& add_button(Control& parent, Wood wood, Size least, std::string caption = "",
                              std::string name = "");
    static void dress(Button& button, Wood wood);

    Property<Color> shade{*this, Color{0.02f, 0.015f, 0.01f, 0.65f}};
    void draw(Canvas& canvas) override;

private:
    void _fit();

    float _greatest_width;
    Panel* _board;
    Column* _rows;
};
