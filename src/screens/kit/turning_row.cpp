/*
 * Adds a row with a button back, the words for the current place and a button on.
 */
#include "screens/kit/turning_row.h"

#include "base/text.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "screens/kit/touch_action_button.h"

Label& TurningRow::add_to(Control& parent, const std::function<void(Button&)>& dress) const {
    auto& row = parent.add<Row>(8.f);
    const auto add_way = [&](const Way& way, Int to) {
        // The button gets a copy of show, so it works after this TurningRow is gone.
        auto& button = row.add<TouchActionButton>(way.caption, way.name, [show = show, to] { show(to); });
        button.style->least = Size{0, 44};
        button.tooltip = way.help;
        button.across = Fit::expand();
        // Of 5 pages, place 0 disables the way to -1 and place 4 the way to 5.
        button.set_enabled(to >= 0 && to < count);
        dress(button);
    };
    add_way(back, place - 1);
    // Places count from 0 and the words from 1, so place 0 of 5 reads 1 / 5.
    auto& middle = row.add<Label>(format_chosen(counted, place + 1, count), Font{16}, "PagePlace");
    middle.align = Align::center;
    middle.across = Fit::expand();
    middle.down = Fit::center();
    add_way(on, place + 1);
    return middle;
}
