#include "screens/shop/shop_quick_actions_view.h"

#include "rules/items/game_state.h"
#include "screens/day/main.h"
#include "screens/shop/shop_front.h"

using FacilityButtonStyle::Role;

namespace ShopQuickActionsView {

bool run(ShopFront& front, const std::string& action, const Value& argument) {
    const bool done = front.act(action, argument);
    if (done) front.toast(front.game.state.side_values["quick_action_message"]);
    return done;
}

TouchActionButton& button(ShopFront& front, Control& parent, const std::string& caption,
                          const std::string& name, std::function<void()> action, Role role) {
    auto& added = front.button(parent, caption, name, std::move(action));
    FacilityButtonStyle::apply(added, role);
    added.across = Fit::expand();
    added.set_enabled(front.game.can_act() && !front.game.cycle.is_away());
    return added;
}

void forbid(TouchActionButton& button, const std::string& why) {
    if (!why.empty()) button.set_enabled(false, why);
}

Row& action_row(ShopFront& front, const std::string& hint) {
    Column& footer = front.popup.fixed_footer();
    if (!hint.empty()) front.label(footer, hint, 15, "ProductionActionHint");
    return footer.add<Row>(10.f, "ProductionActions");
}

}  // namespace ShopQuickActionsView
