#include "screens/expedition/location_loadout.h"

#include <algorithm>

#include "base/text.h"
#include "engine/drop_down.h"
#include "engine/picture_view.h"
#include "engine/progress_bar.h"
#include "rules/facilities/field_repair.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/items/armor.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "rules/items/weapons.h"
#include "rules/trips/vehicles.h"
#include "screens/art/shop_art.h"
#include "screens/expedition/departure_supplies.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/fishing/rod_manager.h"
#include "screens/kit/field_modal.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/thing_tile.h"
#include "screens/kit/touch_action_button.h"
#include "screens/trips/trip_gear.h"

using ExpeditionTheme::GOLD, ExpeditionTheme::MUTED;

static constexpr float WIDTH = 456;
static constexpr float HAND_HEIGHT = 112, ARMOR_HEIGHT = 64, NOTICE_HEIGHT = 44;
static constexpr Size PICTURE{40, 40}, THING{67, 60}, ICON{46, 46};
static constexpr int COLUMNS = 6;
static constexpr Int BADLY_WORN = 30;
static constexpr Color WEAR = 0x9fb57a, WEAR_WARNING = 0xd08a5a;
static constexpr const char *HANDS[] = {"左手", "右手"}, *TAKE_IN_HAND[] = {"左手携带", "右手携带"};

LocationLoadout::LocationLoadout(const GameState& shop, Int bag, const std::string& vehicle,
                                 const FieldContext& here)
    : LocationCard({.title = "战前配装", .name = "LocationLoadout", .width = WIDTH, .height = WINDOW}),
      _draft(shop, bag, here),
      _vehicle(vehicle) {
    _add_travel();
    _add_equipment();
    _add_footer();
    _refresh();
}

// Its parts

void LocationLoadout::_add_travel() {
    const GameState& state = _draft.state;
    auto& row = column().add<Row>(8.f);
    DropDown& bags = drop_down(row, "LocationBagChoice");
    for (const Int bag : _draft.bags()) TripGear::offer_bag(bags, state, bag);
    if (_draft.bag_uid == 0) bags.add_choice(0, "暂无背包");
    bags.choose(_draft.bag_uid);
    bags.set_enabled(_draft.bags().size() > 1);
    on_later(bags.chosen, [this](Int bag) { _perform(Dict{{"type", "bag"}, {"uid", bag}}, ""); });

    DropDown& vehicles = drop_down(row, "DepartureVehicleChoice");
    const std::vector<std::string> options = Vehicles::options(state);
    for (std::size_t at = 0; at < options.size(); ++at)
        vehicles.add_choice(static_cast<Int>(at), Vehicles::name_of(state, options[at]));
    const auto mine = std::ranges::find(options, _vehicle);
    if (mine == options.end()) _vehicle = options.front();
    vehicles.choose(mine == options.end() ? 0 : mine - options.begin());
    vehicles.set_enabled(!_draft.is_away() && options.size() > 1);
    on(vehicles.chosen, [this, options](Int at) { _vehicle = options[static_cast<std::size_t>(at)]; });

    action(column(), "准备物资 · 背包 / 载具", "PrepareSupplies", [this] {
        _open_supplies();
    }).set_enabled(_draft.bag_uid != 0);
}

void LocationLoadout::_add_equipment() {
    _hands = &column().add<Row>(8.f);
    _armor = &column().add<Column>(0.f);
    _rod = &action(column(), "", "LocationRod", [this] { _choose_rod(); });
    auto& heading = column().add<Row>(8.f);
    text(heading, _draft.is_away() ? "随身装备" : "店铺装备", 18).fill_row();
    action(heading, "一键装弹", "LocationPreload", [this] {
        if (_perform(Dict{{"type", "preload"}}, "").empty()) say(_draft.preload_message);
    });
    _list = &column().add<SmoothScroll>("LocationWeaponScroll");
    _list->down = Fit::expand();
    auto& rows = _list->add<Column>(0.f);
    _nothing =
        &text(rows, _draft.is_away() ? "本次没有携带可用的武器或护甲。" : "店里没有可用的武器或护甲。", 15);
    _nothing->style->color = MUTED;
    _things = &rows.add<Grid>(COLUMNS, Size{6, 6}, "LocationWeaponCards");
}

void LocationLoadout::_add_footer() {
    _notice = &text(column(), "点击图标查看详情并安排携带。", 15, "LocationNotice");
    _notice->wrap(2);
    _notice->set_least_size({0, NOTICE_HEIGHT});
    _notice->style->color = MUTED;
    auto& row = column().add<Row>(8.f);
    action(row, "取消", "DiscardLocationLoadout", [this] { closed(); }).across = Fit::expand();
    auto& accept = action(row, "确定装备", "ConfirmLocationLoadout", [this] { accepted(); }, true);
    accept.across = Fit::expand(2);
    accept.set_enabled(_draft.bag_uid != 0);
}

void LocationLoadout::say(const std::string& text) { _notice->set_text(text); }

// What they show

void LocationLoadout::_refresh() {
    _hands->free_children();
    for (const Int hand : {0, 1}) _show_hand(hand);
    _show_armor();
    const Value& rod = _draft.state.item(FishingRods::selected(_draft.state));
    const bool comes_along = !rod.is_nothing() && rod["inventory"] == _draft.inventory();
    _rod->set_caption("鱼竿 · " + (comes_along ? LivingResources::display_name(rod) : "未装备"));
    _rod->set_enabled(_draft.bag_uid != 0);
    _show_things();
}

void LocationLoadout::_choose_rod() {
    RodManager::open(*this, _draft, [this] { _refresh(); });
}

static Label& add_word(Control& row, const std::string& text, Color color) {
    auto& word = row.add<Label>(text, Font{15});
    word.style->color = color;
    return word;
}

static Label& add_line(Control& parent, const std::string& text, Color color, const std::string& name) {
    auto& line = LocationCard::text(parent, text, 15, name);
    line.wrap(1);
    line.style->color = color;
    return line;
}

static Button& add_tile(Control& parent, const std::string& name, bool is_chosen, float height,
                        std::function<void()> pressed) {
    auto& tile = parent.add<TouchActionButton>("", name);
    tile.on_later(tile.pressed, std::move(pressed));
    ExpeditionTheme::tile(tile, is_chosen);
    tile.set_least_size({0, height});
    tile.across = Fit::expand();
    return tile;
}

static void add_picture(Control& parent, const Value& item) {
    if (!item.is_nothing()) {
        parent.add<PictureView>(ShopArt::item_texture(item), PICTURE).down = Fit::center();
        return;
    }
    auto& plus = parent.add<Label>("＋", Font{28});
    plus.style->color = MUTED;
    plus.align = plus.align_down = Align::center;
    plus.set_least_size(PICTURE);
    plus.down = Fit::center();
}

static std::string weapon_status(const Value& item) {
    const WeaponProfile weapon = Weapons::profile(item);
    if (weapon.is_shield())
        return format_text("格挡 %d%% · 耐久 %d%%", rounded(weapon.block * 100), weapon.durability);
    if (weapon.has_magazine())
        return format_text("伤害 %d · 弹匣 %d / %d", weapon.damage, item["state"]["loaded"].whole(),
                           weapon.magazine);
    return format_text("伤害 %d · 耐久 %d%%", weapon.damage, weapon.durability);
}

void LocationLoadout::_show_hand(Int hand) {
    const Int uid = _draft.slots()[static_cast<std::size_t>(hand)];
    const Value& item = _draft.state.item(uid);
    const bool is_empty = item.is_nothing();
    auto& card = add_tile(
        *_hands, format_text("LocationLoadoutHand%d", hand), !is_empty, HAND_HEIGHT,
        [this, hand, uid] { uid == 0 ? _open_empty(std::string(HANDS[hand]) + "空位") : _open_detail(uid); });
    auto& rows = card.add<Column>(3.f);
    rows.fill({8, 6, 8, 8});
    auto& heading = rows.add<Row>(4.f);
    add_word(heading, HANDS[hand], GOLD).fill_row();
    add_word(heading, "点击查看", MUTED);
    auto& middle = rows.add<Row>(6.f);
    add_picture(middle, item);
    add_line(middle, is_empty ? "空手" : ItemCatalog::name_of(item["kind"]), ExpeditionTheme::INK,
             format_text("LocationLoadoutHandName%d", hand))
        .fill_row();
    const char* hint = _draft.is_away() ? "点击随身装备安排携带" : "点击店铺装备安排携带";
    add_line(rows, is_empty ? hint : weapon_status(item), MUTED,
             format_text("LocationLoadoutHandStatus%d", hand));
    if (is_empty) return;
    const Int durability = FieldRepair::durability(item);
    auto& wear = rows.add<ProgressBar>(100);
    wear.style->thickness = 5.f;
    wear.style->filled = Box::flat(durability < BADLY_WORN ? WEAR_WARNING : WEAR);
    wear.set_value(static_cast<double>(durability));
}

void LocationLoadout::_show_armor() {
    _armor->free_children();
    const Int uid = Armor::worn(_draft.state);
    const Value& item = _draft.state.item(uid);
    const bool is_empty = item.is_nothing();
    auto& card = add_tile(*_armor, "LocationLoadoutArmor", !is_empty, ARMOR_HEIGHT,
                          [this, uid] { uid == 0 ? _open_empty("穿戴装备") : _open_detail(uid); });
    auto& row = card.add<Row>(8.f);
    row.fill({8, 6, 8, 6});
    add_picture(row, item);
    auto& facts = row.add<Column>(2.f);
    facts.fill_row();
    auto& heading = facts.add<Row>(8.f);
    add_word(heading, "穿戴装备", GOLD);
    add_line(heading, is_empty ? "未穿戴护甲" : ItemCatalog::name_of(item["kind"]), ExpeditionTheme::INK,
             "LocationLoadoutArmorName")
        .fill_row();
    const char* hint = _draft.is_away() ? "点击随身护甲安排穿戴" : "点击店铺护甲安排穿戴";
    add_line(facts,
             is_empty
                 ? hint
                 : format_text("减伤 %d · 耐久 %d%%", Armor::reduction(item), FieldRepair::durability(item)),
             MUTED, "LocationLoadoutArmorStatus");
}

bool LocationLoadout::_is_listed(const Value& item) const {
    const Int uid = item["uid"].whole();
    if (Armor::is_armor(item["kind"]))
        return item["inventory"] == "worn" || (FieldRepair::durability(item) > 0 && _draft.accessible(uid));
    return Weapons::base_profile(item["kind"]) && Weapons::profile(item).usable && _draft.portable(uid);
}

void LocationLoadout::_show_things() {
    _things->free_children();
    const std::vector<Int> held = _draft.slots();
    for (const auto& [key, item] : _draft.state.items().dict()) {
        if (!_is_listed(item)) continue;
        const Int uid = key.whole();
        const bool is_used = item["inventory"] == "worn" || std::ranges::find(held, uid) != held.end();
        auto& button = add_tile(*_things, format_text("LocationLoadoutItem%d", uid), is_used, THING.y,
                                [this, uid] { _open_detail(uid); });
        button.across = Fit::begin();
        button.set_least_size(THING);
        ThingTile::set_icon(button, ShopArt::item_texture(item), ICON);
        button.tooltip = ItemCatalog::name_of(item["kind"]);
    }
    _nothing->set_visible(_things->children().empty());
}

// What he does

std::string LocationLoadout::_perform(const Value& operation, const std::string& success) {
    std::string refusal = _draft.perform(operation);
    say(refusal.empty() ? success : refusal);
    _refresh();
    return refusal;
}

void LocationLoadout::_open_supplies() {
    auto& page = add<DepartureSupplies>(_draft, _vehicle);
    on(page.closed, [this, &page] {
        page.free();
        say("物资安排已保留，点击确定装备后保存。");
        _refresh();
    });
}

std::string LocationLoadout::_source_of(const Value& item) const {
    const std::string& inventory = item["inventory"];
    const std::string& kind = _draft.state.inventory_kind(inventory);
    if (inventory == "hands") return "手持";
    if (inventory == "worn") return "身上穿戴";
    if (inventory == _draft.inventory()) return "背包";
    if (kind == "vehicle") return "载具";
    if (kind == "showcase") return "陈列架";
    return kind == "crate" ? "储物箱" : "店内";
}

static FieldModal& open_card(Control& page, const std::string& title) {
    auto& card = page.add<FieldModal>(FieldModal::Shape{.name = "EquipmentDetail",
                                                        .title = title,
                                                        .close_name = "CloseEquipmentDetail",
                                                        .greatest = {360, 560}});
    card.on_later(card.closed, [&card] { card.free(); });
    card.open();
    return card;
}

void LocationLoadout::_open_empty(const std::string& title) {
    FieldModal& card = open_card(*this, title);
    text(card.content(),
         _draft.is_away() ? "点击随身装备图标，在详情中安排携带。" : "点击店铺装备图标，在详情中安排携带。");
    action(card.content(), "选择装备", "LocationLoadoutEmpty", [&card] { card.close(); }, true);
}

void LocationLoadout::_open_detail(Int uid) {
    const Value item = _draft.state.item(uid);
    if (item.is_nothing()) return;
    FieldModal& card = open_card(*this, ItemCatalog::name_of(item["kind"]));
    _describe(card, item);
    _add_wearing(card, item);
}

void LocationLoadout::_describe(FieldModal& card, const Value& item) const {
    const std::vector<Int> held = _draft.slots();
    std::string source = "来源 · " + _source_of(item);
    for (std::size_t hand = 0; hand < held.size(); ++hand)
        if (item["uid"] == held[hand]) source += std::string(" · ") + TAKE_IN_HAND[hand];
    auto& heading = card.content().add<Row>(8.f);
    add_picture(heading, item);
    text(heading, source, 15, "EquipmentDetailSource").fill_row();

    auto& list = card.content().add<SmoothScroll>("EquipmentDetailScroll");
    list.set_growing(true);
    text(list,
         Armor::is_armor(item["kind"]) ? format_text("减伤 %d · 耐久 %d / 100\n等级 %d · 需要同级维修台\n"
                                                     "穿戴后受到伤害会消耗耐久，破损后减伤失效。",
                                                     Armor::reduction(item), FieldRepair::durability(item),
                                                     ItemCatalog::equipment_level(item["kind"]))
                                       : Weapons::description(item),
         16, "EquipmentDetailStats");
}

void LocationLoadout::_add_wearing(FieldModal& card, const Value& item) {
    const Int uid = item["uid"].whole();
    auto& row = card.content().add<Row>(8.f);
    auto offer = [&](Control& parent, const char* caption, const std::string& name, Dict operation,
                     const std::string& success) {
        action(parent, caption, name, [this, &card, operation, success] {
            const std::string refusal = _perform(operation, success);
            refusal.empty() ? card.close() : card.set_status(refusal);
        }).across = Fit::expand();
    };
    if (Armor::is_armor(item["kind"])) {
        offer(row, item["inventory"] == "worn" ? "脱下护甲" : "穿戴护甲", "EquipmentDetailWear",
              {{"type", "armor"}, {"uid", uid}}, "穿戴装备已安排，确认出发后携带。");
        return;
    }
    const std::vector<Int> held = _draft.slots();
    for (const Int hand : {0, 1}) {
        const Int before = held[static_cast<std::size_t>(hand)];
        const auto arranged = [&](Int taken) -> std::string {
            if (before == 0 || before == taken) return "装备已安排，确认出发后携带。";
            return format_text("装备已安排。换下的%s放进背包，随身带着。",
                               ItemCatalog::name_of(_draft.state.item(before)["kind"]));
        };
        offer(row, TAKE_IN_HAND[hand], format_text("EquipmentDetailHand%d", hand),
              {{"type", "slot"}, {"index", hand}, {"uid", uid}}, arranged(uid));
        if (uid == before)
            offer(card.content(), "卸下装备", "LocationLoadoutEmpty",
                  {{"type", "slot"}, {"index", hand}, {"uid", 0}}, arranged(0));
    }
}
