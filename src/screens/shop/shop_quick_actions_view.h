// What the player does at home with one tap, as the dialogs of the shop offer it: the buttons and how they do
// their work. What they do lies with its subject.
#pragma once

#include <functional>
#include <string>

#include "base/value.h"
#include "engine/containers.h"
#include "screens/kit/facility_button_style.h"
#include "screens/shop/object_popup.h"

class ShopFront;
class TouchActionButton;

namespace ShopQuickActionsView {

inline constexpr PopupShape CARE{.least_height = 220,
                                 .talk = PopupShape::Talk::hushed};  // pages about a whole trough or box

// Does one of explore_action's actions and tells the player what came of it. False: nothing happened.
bool run(ShopFront& front, const std::string& action, const Value& argument);

// A button for that, which can't be pressed while nothing can be done at home.
TouchActionButton& button(ShopFront& front, Control& parent, const std::string& caption,
                          const std::string& name, std::function<void()> action,
                          FacilityButtonStyle::Role role = FacilityButtonStyle::Role::secondary);
void forbid(TouchActionButton& button, const std::string& why);  // unless `why` is empty
Row& action_row(ShopFront& front, const std::string& hint);      // at the foot of the popup

}  // namespace ShopQuickActionsView
