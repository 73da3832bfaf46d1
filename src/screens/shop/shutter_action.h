// The two buttons painted on the closed shutter: to rest, and to go out of the door.
#pragma once

#include "screens/kit/touch_action_button.h"

class ShutterAction : public TouchActionButton {
public:
    enum Action : Int { rest, door };

    explicit ShutterAction(Action action, std::string name = "");

    Property<std::string> caption_override{*this};  // in place of "休息" and "门口"

protected:
    void draw(Canvas& canvas) override;

private:
    Picture _face;
};
