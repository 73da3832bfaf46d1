/*
 * Builds the row below a paged list. Both buttons get a copy of the turner moved by one page, and
 * a press hands that copy to `show`.
 */
#include "screens/menu/turning_buttons.h"

#include "base/text.h"
#include "engine/label.h"
#include "screens/kit/menu_popup.h"

void add_turning_buttons(Control& parent, const PageTurner& turner, const TurningButton& back,
                         const TurningButton& on, const std::function<void(const PageTurner&)>& show) {
    auto& row = parent.add<Row>(10.f);
    const auto add_button = [&](const TurningButton& button, Int by) {
        // The shared turner stays as it is: the label and the other button still read it.
        PageTurner turned = turner;
        turned.turn(by);
        wood_button(row, button.caption, button.name, [turned, show] {
            show(turned);
        }).set_enabled(turner.can_turn(by));
    };
    add_button(back, -1);
    auto& place = row.add<Label>(format_text("%d / %d", turner.number(), turner.pages()), Font{17});
    place.set_least_size({64, 0});
    place.align = Align::center;
    place.down = Fit::center();
    add_button(on, 1);
}
