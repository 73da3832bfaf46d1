#include "screens/menu/shop_archive_card.h"

#include "base/text.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "rules/menu/opening_profiles.h"
#include "rules/menu/saved_shops.h"
#include "screens/art/approved_art.h"
#include "screens/art/shop_art.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/shop_menu_style.h"

using namespace ShopMenuStyle;

static constexpr Size PICTURE{60, 60};

ShopArchiveCard::ShopArchiveCard(const ShopArchiveEntry& shop, std::function<void()> action)
    : TouchActionButton("", format_text("ShopArchive_%d", shop.number)), _active(shop.active) {
    using FacilityButtonStyle::Role;
    on_later(pressed, std::move(action));
    FacilityButtonStyle::apply(*this, _active ? Role::primary : Role::secondary);
    set_least_size({0, HEIGHT});
    tooltip = format_text("查看店铺 %02d", shop.number);

    auto& lines = add<Column>(6.f);
    lines.fill({34, 10, 16, 14});
    auto& tags = lines.add<Row>(8.f);
    tags.add<Label>(format_text("店铺 %02d", shop.number), Font{14}).across = Fit::expand();
    if (_active) tags.add<Label>("上次经营", Font{14}).style->color = GOLD;
    auto& row = lines.add<Row>(12.f);
    row.down = Fit::expand();
    if (!shop.data.is_nothing()) {
        _describe(row, shop.data);
        return;
    }
    row.add<Label>("档案暂时无法读取\n原文件已保留", Font{16}).fill_row();
}

static Picture picture_of(const Value& save) {
    const Picture own =
        ApprovedArt::texture("openings/" + save["inventories"]["shop"]["opening"]["id"].text());
    return own.empty() ? ShopArt::texture("sign") : own;
}

void ShopArchiveCard::_describe(Control& parent, const Value& save) {
    parent.add<PictureView>(picture_of(save), PICTURE).down = Fit::center();
    auto& words = parent.add<Column>(4.f);
    words.fill_row();
    words.add<Label>(OpeningProfiles::name_in(save), Font{20});
    words.add<Label>(format_text("%s · 现金 %d", SavedShops::standing(save), save["cash"]), Font{15}).wrap();
}

// At its left edge runs a ruler, as along a page of the shop's books.
void ShopArchiveCard::draw(Canvas& canvas) {
    TouchActionButton::draw(canvas);
    static constexpr float RULER = 17, TICKS = 12;
    const Color ink = (_active ? GOLD : MUTED).faded(0.5f);
    const float end = size().y - 18;
    canvas.line({RULER, 14}, {RULER, end}, ink);
    for (float y = 22; y < end; y += TICKS) canvas.line({RULER - 3, y}, {RULER + 3, y}, ink);
}
