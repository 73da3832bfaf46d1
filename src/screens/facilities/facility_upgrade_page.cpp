/*
 * Shows what the next level of a thing brings and costs, and carries out the upgrade.
 * open_upgrade() asks for one preview plan and uses it for the sizes, the materials and the
 * obstacle; the confirm button keeps a copy and submits that same plan. Gains are found by raising
 * the level on a copy of the item and asking the rules about both. After success the facility
 * opens again, while a failed attempt rebuilds the page with a new plan.
 */
#include "screens/facilities/facility_upgrade_page.h"

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/business/business_actions.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/livestock.h"
#include "rules/shop/shop_development.h"
#include "rules/trade/dialogue_copy.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/facilities/facility_management.h"
#include "screens/kit/facility_button_style.h"
#include "screens/kit/thing_tile.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

using FacilityButtonStyle::Role;

static constexpr Size PICTURE{96, 96};
static const Color SHORT = 0xe8a08a;

// Nothing for one that is as good as they get.
static Value as_upgraded(const Value& item) {
    if (FacilityUpgrade::level(item) == FacilityUpgrade::TOP_LEVEL) return {};
    // The level is raised on a copy, so pictures and limits can be asked for the next level while
    // the thing in the shop keeps its own.
    Value next = item;
    next.edit()["state"]["facility_level"] = FacilityUpgrade::level(item) + 1;
    return next;
}

static void show_looks(Control& page, const Value& now, const Value& next) {
    auto& row = page.add<Row>(14.f);
    row.across = Fit::center();
    row.add<PictureView>(ShopArt::item_texture(now), PICTURE);
    // At the top level there is no next one, so the present picture stands alone, without an
    // arrow.
    if (next.is_nothing()) return;
    row.add<Label>("→", Font{26}).down = Fit::center();
    row.add<PictureView>(ShopArt::item_texture(next), PICTURE);
}

// What the level brings, a line for each thing.
static Lines gains(const Value& now, const Value& next) {
    // Needs a real next level: describe_upgrade() returns before this call when there is none.
    const std::string& kind = now["kind"];
    const Int level = FacilityUpgrade::level(next);
    // The unit turns a stored limit into the one shown: a soil_water of 6000 with unit 1000 reads
    // as 6 L.
    const auto from = [&](const char* limit, Int unit = 1) {
        return FacilityUpgrade::limit(now, limit) / unit;
    };
    const auto to = [&](const char* limit, Int unit = 1) {
        return FacilityUpgrade::limit(next, limit) / unit;
    };
    // The level of gear it can repair is the level of the bench, so this line needs no limit: an
    // upgrade to level 3 reads 2 → 3.
    if (kind == "repair_bench")
        return {format_text("可修装备 %d → %d 级", level - 1, level),
                format_text("每份材料恢复 %d → %d 耐久", from("repair_points"), to("repair_points"))};
    if (Livestock::houses_animals(kind))
        return {format_text("住户 %d → %d 只", from("population"), to("population")),
                format_text("食槽 %d → %d kcal", from("feed_kcal"), to("feed_kcal"))};
    if (kind == "purifier") return {format_text("每晚净水 %d → %d L", from("batch"), to("batch"))};
    if (kind == "soil")
        return {format_text("灌溉水缸 %d → %d L", from("soil_water", 1000), to("soil_water", 1000))};
    if (kind == "stove")
        return {format_text("燃料仓 %d → %d 份", from("burn_units"), to("burn_units")),
                format_text("解锁 %d 级食谱", level)};
    if (kind == "workbench") return {format_text("解锁 %d 级制造图纸", level)};
    // Kinds without lines of their own get the general text about the next level.
    return {FacilityUpgrade::benefits(next)};
}

// Levels and gains come from the item; the plan is asked just for the inner sizes. At level 2 the
// first line ends in "Lv.2 → Lv.3", and the gains follow below it.
std::string FacilityPanels::describe_upgrade(const Value& now, const Value& plan) {
    const Value next = as_upgraded(now);
    const std::string& name = ItemCatalog::name_of(now["kind"]);
    const Int level = FacilityUpgrade::level(now);
    if (next.is_nothing()) return format_text("%s · Lv.%d · 已满级", name, level);
    std::string text = format_text("%s · Lv.%d → Lv.%d", name, level, level + 1);
    for (const std::string& line : gains(now, next)) text += "\n" + line;
    const Cell before = plan["before_size"].cell(), after = plan["after_size"].cell();
    // The grid is mentioned only when its size changes, so an upgrade that leaves it alone shows
    // no line like 4×4 → 4×4.
    if (after != before)
        text += format_text("\n内部格子 %d×%d → %d×%d", before.x, before.y, after.x, after.y);
    return text;
}

static void list_materials(ShopFront& front, Control& page, const Value& requirements) {
    if (requirements.empty()) return;
    front.label(page, "所需材料");
    for (const auto& [material, needed] : requirements.dict()) {
        const std::string kind(material.text());
        const Int available = FacilityUpgrade::available(front.game.state, kind);
        auto& row = page.add<Row>(8.f);
        ThingTile::add(row, ShopArt::texture(kind), ItemCatalog::name_of(kind));
        auto& count = row.add<Label>(format_text("%d / %d", available, needed), Font{16}, "Material_" + kind);
        count.down = Fit::center();
        // Having 3 of 5 colours the count, having 5 of 5 doesn't. The colour is a hint and blocks
        // nothing: whether the upgrade may go ahead is taken from the plan's error in obstacle().
        if (available < needed.whole()) count.style->color = SHORT;
    }
    front.label(page, "已有 / 所需 · 使用未留用材料", 15);
}

// Why it can't be done now, or "".
static std::string obstacle(const Main& game, const Value& plan) {
    // The first reason that applies is the one told: a protected save, then the wrong time or
    // place, then whatever the plan itself objects to. An empty error leaves the upgrade open.
    if (game.save_blocked()) return "存档受保护，请先处理保存提示。";
    if (game.cycle.phase == "open" || game.cycle.is_away()) return "请在清晨或关店后回到店内升级。";
    return plan["error"];
}

static void confirm_upgrade(ShopFront& front, Int uid, const Value& plan) {
    Main& game = front.game;
    // Asked at the press, because the page may have stood open for a while since obstacle() was
    // consulted.
    if (!front.can_act()) return front.toast("这次升级还没保存好，稍后再试一次吧。");
    // On failure the page is built again, which previews a new plan and shows the present
    // materials and obstacle in place of the old ones.
    if (!front.perform([&] { return BusinessActions::develop_shop(game.cycle, game.save_store, plan); }))
        return FacilityPanels::open_upgrade(front, uid);
    // The upgrade page goes first, since open_facility() may open a page of its own. The toast
    // then reads the level from the state as it is after the upgrade.
    front.close_popup(false);
    FacilityPanels::open_facility(front, uid);
    front.toast(DialogueCopy::line("S323") +
                format_text(" · Lv.%d", FacilityUpgrade::level(game.state.item(uid))));
}

void FacilityPanels::open_upgrade(ShopFront& front, Int uid) {
    const Main& game = front.game;
    const Dict plan = game.cycle.development().preview("upgrade", uid);
    const Value now = game.state.item(uid);
    const Value next = as_upgraded(now);
    const std::string reason = obstacle(game, plan);

    Column& page = front.open_popup({.width = 380}, "设施升级");
    front.windows.make_way(uid);
    show_looks(page, now, next);
    front.label(page, describe_upgrade(now, plan), 17, "UpgradeSummary");
    list_materials(front, page, plan["requirements"]);
    if (!reason.empty()) front.label(page, reason, 15, "UpgradeObstacle");

    auto& answers = front.popup.fixed_footer().add<Row>(10.f);
    auto& cancel = front.button(answers, "暂不升级", "CancelUpgrade", [&front] { front.close_popup(false); });
    // The handler holds its own copy of the plan, because the local one is gone when the button is
    // pressed.
    auto& confirm = front.button(answers, "确认升级", "ConfirmUpgrade",
                                 [&front, uid, plan] { confirm_upgrade(front, uid, plan); });
    FacilityButtonStyle::apply(cancel);
    FacilityButtonStyle::apply(confirm, Role::primary);
    cancel.across = confirm.across = Fit::expand();
    // The reason goes to the button as well as into the page; an empty one enables it.
    confirm.set_enabled(reason.empty(), reason);
}

// The button is put into the footer of the current popup, so the page it belongs to must be opened
// before this is called.
void FacilityPanels::add_upgrade(ShopFront& front, Int uid) {
    auto& button = front.button(front.popup.fixed_footer(), "升级", "ContainerUpgrade",
                                [&front, uid] { open_upgrade(front, uid); });
    FacilityButtonStyle::apply(button, Role::upgrade);
}
