#include "screens/expedition/forage_reward_popup.h"

#include <numbers>

#include "base/text.h"
#include "engine/containers.h"
#include "engine/picture_view.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/items/item_catalog.h"
#include "rules/items/item_quality.h"
#include "rules/items/living_resources.h"
#include "rules/items/weapons.h"
#include "screens/art/shop_art.h"
#include "screens/expedition/expedition_theme.h"

static constexpr double SEEN_SECONDS = 0.55;  // before a tap puts it away
static constexpr double GROWING_SECONDS = 0.5, FADES_IN_FROM = 0.2, FADES_IN_TO = 0.38;
static constexpr double LIGHT_SECONDS = 0.5;
static constexpr float SMALL = 0.85f;
static constexpr Size ICON{188, 136};

// Long guns stand upright on a grid, and so do rods.
static bool lies_flat(const std::string& kind) {
    constexpr int LONG_CELLS = 3;
    if (!FishingRods::rod_id_for_kind(kind).empty()) return true;
    const WeaponProfile* weapon = Weapons::base_profile(kind);
    return weapon && weapon->has_magazine() && ItemCatalog::footprint(kind).y >= LONG_CELLS;
}

ForageRewardPopup::ForageRewardPopup(const std::string& kind, Int quantity, const Dict& properties)
    : Layer(110, "ForageRewardPopup"), _light(Color::from_hex(ItemQuality::color_for(kind))) {
    touch = Touch::stop;
    processing = true;
    auto& middle = add<Center>();
    middle.fill();
    auto& column = middle.add<Column>(22.f);
    _heading = &_add_line(column, "恭喜获得", 26, _light);
    auto& card = column.add<Column>(20.f);
    _card = &card;
    const Dict item{{"kind", kind}, {"quantity", quantity}, {"state", properties}};
    auto& icon = card.add<PictureView>(
        properties.empty() ? ShopArt::texture(kind) : ShopArt::item_texture(item), ICON, "RewardIcon");
    icon.across = Fit::center();
    if (lies_flat(kind)) icon.set_turn({.quarters = 1});
    _icon = &icon;
    const std::string name =
        properties.empty() ? ItemCatalog::name_of(kind) : LivingResources::display_name(item);
    _name = &_add_line(card, format_text("%s ×%d", name, quantity), 20, _light);
    _hint = &_add_line(column, "轻触收起", 15, ExpeditionTheme::MUTED);
}

Label& ForageRewardPopup::_add_line(Control& column, const std::string& text, float size, Color color) {
    auto& label = column.add<Label>(text, Font{size});
    label.style->color = color;
    label.align = Align::center;
    return label;
}

void ForageRewardPopup::entered() {
    take_focus();  // the enter key does as a tap
    process(0);
}

void ForageRewardPopup::process(double seconds) {
    _age += seconds;
    const float grown = curved(Curve::back_out, static_cast<float>(std::min(1.0, _age / GROWING_SECONDS)));
    _card->set_transform(between(SMALL, 1, grown), 0, _card->size() / 2);
    const float seen = smooth_step(FADES_IN_FROM, FADES_IN_TO, _age);
    for (Control* part : {static_cast<Control*>(_heading), _icon, static_cast<Control*>(_name)})
        part->set_opacity(seen);
    redraw();
}

void ForageRewardPopup::_dismiss() {
    if (_age < SEEN_SECONDS || !visible()) return;
    set_visible(false);
    free_later();
    dismissed();
}

void ForageRewardPopup::pointer(PointerEvent& event) {
    if (event.is_release()) _dismiss();
}

bool ForageRewardPopup::key(const KeyEvent& event) {
    if (event.pressed && event.key == KeyEvent::Key::enter) _dismiss();
    return true;
}

bool ForageRewardPopup::back() {
    _dismiss();
    return true;
}

// A halo, rays that turn slowly, and sparks that rise.
void ForageRewardPopup::draw(Canvas& canvas) {
    constexpr float TURN = 2 * std::numbers::pi_v<float>;
    constexpr int DISCS = 9, RAYS = 12, SPARKS = 10;
    canvas.rectangle({{}, size()}, {0.03f, 0.04f, 0.02f, 0.88f});
    const Point middle = size() / 2;
    const auto age = static_cast<float>(_age);
    const auto reveal = static_cast<float>(std::min(1.0, _age / LIGHT_SECONDS));
    auto around = [&](float angle, Size radii) {
        return middle + Point{std::cos(angle) * radii.x, std::sin(angle) * radii.y};
    };
    for (int at = DISCS; at > 0; --at)
        canvas.disc(middle, 45 + 17 * static_cast<float>(at), _light.faded(0.022f * reveal));
    for (int at = 0; at < RAYS; ++at) {
        const auto number = static_cast<float>(at);
        const float angle = TURN * number / RAYS + 0.08f * age, end = 145 + 12 * std::sin(2 * age + number);
        canvas.line(around(angle, {115, 115}), around(angle, {end, end}), _light.faded(0.16f * reveal), 2);
    }
    for (int at = 0; at < SPARKS; ++at) {
        const auto number = static_cast<float>(at);
        const Point spark = around(TURN * number / SPARKS + 0.4f, {145, 180}) -
                            Point{0, std::fmod(13 * age + 19 * number, 28.f)};
        canvas.rectangle({std::round(spark.x), std::round(spark.y), 3, 3},
                         _light.faded((0.25f + 0.2f * std::sin(2 * age + number)) * reveal));
    }
}
