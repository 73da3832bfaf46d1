// The two plates on the closed shutter: to rest, and to go out of the door.
#pragma once

#include "screens/kit/touch_action_button.h"

class ShutterAction : public TouchActionButton {
public:
    enum class Face { rest, door };

    explicit ShutterAction(Face face, std::string name = "", std::function<void()> action = nullptr);

protected:
    void draw(Canvas& canvas) override;
};
