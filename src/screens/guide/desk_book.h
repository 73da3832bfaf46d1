// The notebook that hangs beside the doorway. It leads to the handbook.
#pragma once

#include "screens/kit/touch_action_button.h"

class DeskBook : public TouchActionButton {
public:
    explicit DeskBook(std::function<void()> action);

protected:
    void draw(Canvas& canvas) override;
};
