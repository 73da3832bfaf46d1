/*
 * Reads from the game state what the player holds and wears, and draws it together with his
 * condition. The uids come in one fixed order of slots, which the slot buttons, their names and
 * the callers' indices share. Nothing here changes the game or is remembered between calls: taps
 * go to the callbacks that are passed in, and the card of a piece is handed back so that the
 * caller can add its buttons.
 */
#include "screens/combat/outfit.h"

#include "base/text.h"
#include "engine/label.h"
#include "engine/picture_view.h"
#include "rules/combat/hand_equipment.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/outing_equipment.h"
#include "rules/expedition/survival.h"
#include "rules/facilities/field_repair.h"
#include "rules/items/armor.h"
#include "rules/items/game_state.h"
#include "rules/items/item_catalog.h"
#include "screens/art/shop_art.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/status_meter.h"
#include "screens/kit/thing_tile.h"
#include "screens/kit/touch_action_button.h"

using ShopMenuStyle::add_line;

static constexpr float SLOT_HEIGHT = 92;
static constexpr Size PICTURE{32, 32};

// The order must match `NAMES`, `SIDES` and `ARMOR`: index 2 is the armour.
std::array<Int, Outfit::SLOTS> Outfit::worn(const GameState& state) {
    const auto [main_hand, off_hand] = HandEquipment::slots(state);
    return {main_hand, off_hand, Armor::worn(state)};
}

std::string Outfit::broken(const GameState& state) {
    std::string told;
    for (const Int uid : worn(state)) {
        const Value& item = state.item(uid);
        // Only a durability of exactly 0 counts; a piece with 1 left is not told of. Empty slots
        // are skipped, and with several broken pieces the sentences follow one another in the
        // order of the slots.
        if (!item.is_nothing() && FieldRepair::durability(item) == 0)
            told += ItemCatalog::name_of(item["kind"]) + "用坏了。";
    }
    return told;
}

void Outfit::show_condition(Control& page, const DayCycle& shop, const char* advice,
                            std::function<void(Int bandage)> dress_wound) {
    const Survival& player = shop.survival();
    auto& meters = page.add<Row>(8.f);
    make_status_meter(meters, "生命", player.health, HEALTH_COLOR);
    make_status_meter(meters, "体力", player.stamina, STAMINA_COLOR);
    Column& card = ShopMenuStyle::card(page);
    if (player.injured)
        add_line(card, "受伤中 · 可用绷带处理", ShopMenuStyle::WARNING);
    else
        add_line(card, "身体状况良好");
    if (player.antiseptic) add_line(card, "已有消毒保护", ShopMenuStyle::MUTED);
    add_line(card, player.meal_hint());
    add_line(card, advice, ShopMenuStyle::MUTED);
    // 0 means that there is no bandage, and then there is no button. The one found now is fixed in
    // the button, so the page should be drawn again once it is used.
    if (const Int bandage = OutingEquipment::bandage_at_hand(shop))
        ShopMenuStyle::add_action(
            card, "使用绷带", "DressWound", [dress_wound, bandage] { dress_wound(bandage); }, true);
}

static void show_slot(Control& button, const std::string& title, const Value& item) {
    auto& inside = button.add<Column>(2.f);
    inside.fill({6, 4, 6, 10});
    auto& heading = inside.add<Label>(title, Font{15});
    heading.align = Align::center;
    heading.style->color = ShopMenuStyle::GOLD;
    auto& picture =
        inside.add<PictureView>(item.is_nothing() ? Picture() : ShopArt::item_texture(item), PICTURE);
    // The picture takes the spare height, which keeps the title at the top and the name at the
    // bottom of the button.
    picture.down = Fit::expand();
    picture.across = Fit::center();
    auto& name =
        inside.add<Label>(item.is_nothing() ? "未装备" : ItemCatalog::name_of(item["kind"]), Font{15});
    name.wrap(1);
    name.align = Align::center;
}

void Outfit::show_slots(Control& page, const GameState& state, Int selected,
                        std::function<void(Int slot)> choose) {
    auto& row = page.add<Row>(8.f, "OutfitSlots");
    const std::array<Int, SLOTS> uids = worn(state);
    for (Int slot = 0; slot < SLOTS; ++slot) {
        const auto at = static_cast<std::size_t>(slot);
        const Value& item = state.item(uids[at]);
        auto& button = row.add<TouchActionButton>("", format_text("HomeSlot_%d", slot),
                                                  [choose, slot] { choose(slot); });
        // With `NONE`, -1, no slot matches and none is marked.
        ShopMenuStyle::action(button, slot == selected);
        button.set_least_size({0, SLOT_HEIGHT});
        button.across = Fit::expand();
        if (!item.is_nothing()) button.tooltip = ItemCatalog::name_of(item["kind"]);
        // The mark takes the place of the side: the main hand reads "主手 · 当前" when chosen, else
        // "主手 · 左手". Armour has no side and is then plain "护甲".
        show_slot(button, NAMES[at] + std::string(slot == selected ? " · 当前" : SIDES[at]), item);
    }
}

// Without a `place` the second line ends after the durability. What the caller adds to the
// returned card comes below the heading.
Column& Outfit::add_piece(Control& page, const Value& item, const std::string& place) {
    const std::string& kind = item["kind"];
    const Int uid = item["uid"].whole();
    Column& card = ShopMenuStyle::card(page, 8);
    card.name = format_text("HomeEquipmentCard_%d", uid);
    auto& heading = card.add<Row>(6.f);
    ThingTile::cell(heading, ShopArt::item_texture(item), PICTURE);
    auto& facts = heading.add<Column>(0.f);
    facts.fill_row();
    auto& name = facts.add<Label>(ItemCatalog::name_of(kind), Font{15});
    name.wrap(1);
    name.tooltip = name.text();
    auto& state = facts.add<Label>(
        format_text("耐久 %d", FieldRepair::durability(item)) + (place.empty() ? "" : " · " + place),
        Font{15});
    state.wrap(1);
    state.style->color = ShopMenuStyle::MUTED;
    return card;
}
