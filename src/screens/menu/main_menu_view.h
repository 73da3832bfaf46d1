// Home: the street before the shop, and what can be done there.
#pragma once

#include <functional>
#include <string>

#include "engine/containers.h"
#include "screens/kit/touch_action_button.h"

class OpeningMenu;

class MainMenuView : public Control {
public:
    explicit MainMenuView(OpeningMenu& menu);

private:
    void _add_actions();
    void _add_last_row();
    float _place_actions();

    OpeningMenu& _menu;
    Column* _actions;
};

// A button that is a line of text over a stroke, with a smaller line below when it has more to say.
class TextAction : public TouchActionButton {
public:
    enum class Weight { main, plain, small };
    TextAction(const std::string& caption, const std::string& name, std::function<void()> action,
               Weight weight = Weight::plain, std::string subtitle = "");

protected:
    void draw(Canvas& canvas) override;

private:
    void _underline(Canvas& canvas, bool lit) const;

    Weight _weight;
    std::string _subtitle;
};
