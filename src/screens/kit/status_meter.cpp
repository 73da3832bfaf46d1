/*
 * Builds two readouts of a value out of 100. One is a card with a caption, the numbers and a bar,
 * filled once and not touched again. The other is a line with a heart whose label starts empty, so
 * it says nothing until show is called.
 */
#include "screens/kit/status_meter.h"

#include "base/text.h"
#include "engine/label.h"
#include "engine/picture_view.h"
#include "engine/progress_bar.h"
#include "screens/art/approved_art.h"
#include "screens/kit/shop_menu_style.h"

static constexpr Int MOST = 100;

void make_status_meter(Control& parent, const std::string& caption, Int amount, Color color) {
    Column& card = ShopMenuStyle::card(parent);
    card.add<Label>(caption, Font{15}).style->color = ShopMenuStyle::MUTED;
    card.add<Label>(format_text("%d / %d", amount, MOST), Font{22}).style->color = ShopMenuStyle::PAPER;
    auto& bar = card.add<ProgressBar>(MOST);
    bar.set_value(static_cast<double>(amount));
    bar.style->thickness = 8;
    bar.style->track = Box::flat(0x17271f);
    bar.style->filled = Box::flat(color);
}

HealthMark::HealthMark(std::string name) : Row(6.f, std::move(name)) {
    add<PictureView>(ApprovedArt::texture("condition/heart"), Size{20, 20}).down = Fit::center();
    _number = &add<Label>("", Font{16});
    _number->down = Fit::center();
}

void HealthMark::show(Int health) {
    _number->set_text(format_text("%d / %d", health, MOST));
    // Half already counts as low: 50 has the warning color, 51 doesn't.
    _number->style->color = health <= MOST / 2 ? ShopMenuStyle::WARNING : ShopMenuStyle::PAPER;
}
