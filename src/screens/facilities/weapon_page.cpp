#include "screens/facilities/weapon_page.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/guide/item_introductions.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/items/weapons.h"
#include "screens/art/shop_art.h"
#include "screens/combat/player_status_ui.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_panels.h"
#include "screens/facilities/repair_kit_pages.h"
#include "screens/facilities/thing_page.h"
#include "screens/kit/mobile_readability.h"
#include "screens/kit/trait_badges.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_quick_actions_view.h"

static constexpr Size PICTURE{72, 72};

static std::string brief(const Value& weapon) {
    const WeaponProfile profile = Weapons::profile(weapon);
    std::string text = format_text("耐久 %d/100 · 等级 %d", profile.durability,
                                   ItemCatalog::equipment_level(weapon["kind"]));
    if (profile.draw)
        text += format_text("\n使用箭 · 射程 %.1f 米", static_cast<double>(profile.range_cm) / 100);
    else if (profile.is_ranged())
        text += format_text("\n已装 %d 发 / %d · %s", weapon["state"].get("loaded", 0),
                            std::max<Int>(1, profile.magazine), ItemCatalog::name_of(profile.ammo));
    return text + (profile.usable ? "" : "\n已损坏，请先修理。");
}

static void add_overview(ShopFront& front, Column& page, const Value& weapon) {
    auto& overview = page.add<Row>(12.f, "WeaponOverview");
    overview.add<PictureView>(ShopArt::item_texture(weapon), PICTURE, "ItemPicture").down = Fit::center();
    auto& facts = overview.add<Column>(4.f);
    facts.fill_row();
    front.label(facts, Weapons::headline(weapon), 15, "ItemWeaponDamage");
    front.label(facts, brief(weapon), 15, "ItemUseEffects");
    if (StorageRules::is_kept(weapon)) front.label(facts, "已留用 · 不出售，不作材料", 15, "ItemKept");
}

static void add_details(ShopFront& front, Column& page, const Value& weapon, Button& toggle) {
    auto& details = page.add<Column>(8.f, "WeaponDetails");
    details.set_visible(false);
    front.label(details, ItemIntroductions::of(weapon["kind"]), 15, "ItemIntroduction");
    front.label(details, Weapons::description(weapon), 15);
    if (Weapons::profile(weapon).is_ranged())
        front.label(details, "带弹可出售；卸下的弹药自动收纳，空间不足时保留原状。", 15, "WeaponAmmoHint");
    toggle.toggles = true;
    toggle.on(toggle.toggled, [&details](bool on) { details.set_visible(on); });
}

static std::vector<ThingAction> unloading(ShopFront& front, const Value& weapon) {
    const std::string ammo = Weapons::profile(weapon).ammo;
    if (ammo.empty()) return {};
    const Int uid = weapon["uid"].whole(), loaded = weapon["state"].get("loaded", 0);
    const char* word = ammo == "bolt" ? "卸矢" : is_one_of(ammo, {"arrow", "metal_arrow"}) ? "卸箭" : "卸弹";
    const bool is_away = front.game.cycle.is_away();
    return {{.caption = format_text("%s%d", word, loaded),
             .name = "UnloadWeaponAmmo",
             .work =
                 [&front, uid] {
                     if (ShopQuickActionsView::run(front, "unload_weapon", uid))
                         FacilityPanels::open_item(front, uid);
                 },
             .possible = loaded > 0 && !is_away,
             .why_not = is_away ? "回店后可卸下弹药。" : "武器里没有已装填的弹药。",
             .hint = "自动存入店铺或储物箱；空间不足时不操作。"}};
}

void WeaponPage::fill(ShopFront& front, Column& page, const Value& weapon) {
    const Int uid = weapon["uid"].whole();
    add_overview(front, page, weapon);
    if (auto& badges = TraitBadges::attach(page, front, weapon); badges.entries().empty()) badges.free();

    auto& row = page.add<Row>(8.f, "WeaponActionRow");
    auto add = [&](const char* caption, const char* name, const char* hint,
                   std::function<void()> work) -> Button& {
        auto& button = front.button(row, caption, name, std::move(work));
        FacilityButtonStyle::apply(button);
        button.across = Fit::expand();
        button.tooltip = hint;
        return button;
    };
    if (ItemCatalog::equipment_level(weapon["kind"]) > 0)
        add("维修", "RepairEquipment", "选择维修包修理这件武器",
            [&front, uid] { RepairKitPages::choose_kit(front, uid); });
    Button& toggle = add("说明", "WeaponDetailsToggle", "展开或收起武器详细说明", nullptr);
    add("装备", "EquipAtHome", "查看主副手并装备这件武器",
        [&front, uid] { PlayerStatusUi::focus_equipment(front, uid); });
    add_details(front, page, weapon, toggle);
    ThingPage::add_actions(front, weapon, unloading(front, weapon));
    MobileReadability::apply(front.popup);
}
