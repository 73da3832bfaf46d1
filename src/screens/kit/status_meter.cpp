#include "screens/kit/status_meter.h"

#include "base/text.h"
#include "engine/label.h"
#include "engine/progress_bar.h"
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
