/*
 * Shows the reason in a dialog and closes the scene at the button or after 15 seconds, whichever
 * comes first.
 */
#include "screens/menu/closed_door.h"

static constexpr float WIDTH = 416;
static constexpr double READING_SECONDS = 15;

ClosedDoor::ClosedDoor(const std::string& reason) : WoodDialog("ClosedDoor", 100, WIDTH) {
    add_text(rows(), 22, "这里开不了店");
    add_text(rows(), 17, reason);
    Button& leave = add_button(rows(), Wood::at_hand, {52, 52}, "知道了", "LeaveClosedDoor");
    on(leave.pressed, [] { Scene::get().close(); });
    later(READING_SECONDS, [] { Scene::get().close(); });
}
