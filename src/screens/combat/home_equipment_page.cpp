// The page on which the player arms and dresses himself with anything within his reach at home.
#include <algorithm>

#include "base/text.h"
#include "rules/combat/home_equipment.h"
#include "rules/facilities/field_repair.h"
#include "rules/facilities/repair.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/armor.h"
#include "rules/items/item_catalog.h"
#include "rules/items/weapons.h"
#include "screens/business/phone_menu.h"
#include "screens/combat/outfit.h"
#include "screens/combat/player_status_ui.h"
#include "screens/day/main.h"
#include "screens/facilities/repair_kit_pages.h"
#include "screens/guide/contextual_guide.h"
#include "screens/kit/page_turner.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/turning_row.h"
#include "screens/shop/shop_front.h"

static constexpr Int PAGE_SIZE = 6;  // as many as are seen without scrolling

namespace {

enum class Filter { all, weapons, armor };

// What the page shows: for which slot, of what, and which part of the list.
struct View {
    // Views are copied into the callbacks of buttons, and the copies share this reference, so the
    // front has to outlive them.
    ShopFront& front;
    Int slot = 0;
    Filter filter = Filter::all;
    Int page = 0;
    Point scrolled = {};

    // Keeps slot and filter in agreement: the armour slot goes with the armour filter, a hand with
    // the other two. The off hand (1) under `weapons` stays 1; under `armor` it gives way to slot
    // 2. Slot 2 under `all` or `weapons` falls back to the main hand, 0. The list is another one,
    // so page and scrolling start again at 0.
    View filtered(Filter by) const {
        const bool fits = (slot == Outfit::ARMOR) == (by == Filter::armor);
        return {front, fits ? slot : by == Filter::armor ? Outfit::ARMOR : 0, by};
    }
    // From hand to hand the list is the same, so filter and page are kept. Going to the armour or
    // back from it changes the filter and starts on the first page; coming back gives `weapons`,
    // even if `all` was set before.
    View for_slot(Int other) const {
        const bool is_armor = other == Outfit::ARMOR, showed_armor = filter == Filter::armor;
        if (is_armor != showed_armor) return {front, other, is_armor ? Filter::armor : Filter::weapons};
        return {front, other, filter, page};
    }
    // The offset is read from the popup now, because `scrolled` only tells where the page stood
    // when it was drawn.
    View as_it_is() const { return {front, slot, filter, page, front.popup.scroll().offset()}; }
};

}  // namespace

static void show(const View& view);

// Keeps the order of `uids()`. Both the pages and `focus_equipment` count places in this list, so
// they have to get it from here with the same filter.
static std::vector<Value> choices(const GameState& state, Filter filter) {
    std::vector<Value> found;
    for (const Int uid : state.uids()) {
        const Value& item = state.item(uid);
        const bool is_armor = Armor::is_armor(item["kind"]);
        if (!is_armor && !Weapons::base_profile(item["kind"])) continue;
        if (filter != Filter::all && is_armor != (filter == Filter::armor)) continue;
        if (HomeEquipment::accessible(state, uid)) found.push_back(item);
    }
    return found;
}

// The view is taken before the act, while the popup still has the player's scrolling. If `act`
// fails, the page is neither drawn again nor is anything reported as saved.
static void change(const View& view, const std::string& action, const Value& argument) {
    const View after = view.as_it_is();
    if (!view.front.act(action, argument)) return;
    show(after);
    view.front.toast("装备已保存。");
}

// A `uid` of 0 empties the hand.
static void hold(const View& view, Int uid, Int hand) {
    change(view, "home_weapon", Dict{{"uid", uid}, {"slot", hand}});
}

// Armour and hands go by different actions, but in both 0 stands for nothing: as the whole
// argument for armour, as the uid for a hand.
static void take_off(const View& view, Int slot) {
    slot == Outfit::ARMOR ? change(view, "armor", 0) : hold(view, 0, slot);
}

// The offset is captured here, before the kits are shown, so that the way back leads to the same
// place in the list.
static void mend(const View& view, Int uid) {
    RepairKitPages::choose_kit(view.front, uid, [view = view.as_it_is()] { show(view); });
}

// `why_not` is given only when the thing itself is impossible. A button that is off merely because
// the game can't act just now gets no reason.
static void add_button(const View& view, Control& row, const std::string& caption, const std::string& name,
                       std::function<void()> action, bool possible = true, const char* why_not = "") {
    ShopMenuStyle::add_action(row, caption, name, std::move(action))
        .set_enabled(possible && view.front.game.can_act(), possible ? "" : why_not);
}

// An empty slot and an undamaged piece both turn the button off, but only the undamaged piece has
// a reason to tell.
static void add_mending(const View& view, Control& row, const std::string& caption, const std::string& name,
                        Int uid) {
    const Value& item = view.front.game.state.item(uid);
    const bool is_damaged = !item.is_nothing() && FieldRepair::durability(item) < Repair::AS_NEW;
    add_button(
        view, row, caption, name, [view, uid] { mend(view, uid); }, is_damaged,
        item.is_nothing() ? "" : "装备已经完好。");
}

// For the slot that is chosen. Its buttons stay where they are when there is nothing to take off.
static void show_chosen(const View& view, Column& page) {
    // The slot is used as an index, so it must be 0, 1 or 2; `Outfit::NONE` may not get here.
    const Int uid = Outfit::worn(view.front.game.state)[static_cast<std::size_t>(view.slot)];
    auto& row = page.add<Row>(8.f);
    add_button(view, row, "脱下", "HomeUnequip", [view] { take_off(view, view.slot); }, uid != 0);
    add_mending(view, row, "维修当前装备", "RepairHeld", uid);
}

static void add_filters(const View& view, Column& page) {
    static constexpr struct {
        Filter filter;
        const char *caption, *name;
    } FILTERS[] = {{Filter::all, "全部", "HomeFilter_all"},
                   {Filter::weapons, "武器", "HomeFilter_weapon"},
                   {Filter::armor, "护甲", "HomeFilter_armor"}};
    auto& row = page.add<Row>(8.f);
    for (const auto& [filter, caption, name] : FILTERS) {
        const bool is_chosen = filter == view.filter;
        add_button(view, row, (is_chosen ? "✓ " : "") + std::string(caption), name,
                   [view, by = filter] { show(view.filtered(by)); });
    }
    // The rod is no filter: it stands in the same row but leads to its own choice, and is not
    // among the three slots.
    add_button(view, row, "鱼竿", "HomeFishingRod", [view] { PlayerStatusUi::choose_rod(view.front); });
}

static void add_wearing(const View& view, Control& row, const Value& item) {
    const Int uid = item["uid"].whole();
    const std::string name = format_text("HomeEquip_%d", uid);
    const std::array<Int, Outfit::SLOTS> worn = Outfit::worn(view.front.game.state);
    // `find` gives the end when the piece is not worn, which makes the slot 3, equal to `SLOTS`.
    // With {7, 0, 9} worn, uid 9 gives 2 and is taken off as armour, while uid 5 gives 3 and is
    // offered for wearing.
    const Int slot = std::ranges::find(worn, uid) - worn.begin();
    if (slot < Outfit::SLOTS) {
        add_button(view, row, "脱下", name, [view, slot] { take_off(view, slot); });
    } else if (Armor::is_armor(item["kind"])) {
        add_button(view, row, "穿上", name, [view, uid] { change(view, "armor", uid); });
    } else {
        const bool is_dressing = view.slot == Outfit::ARMOR;
        add_button(
            view, row, is_dressing ? "装主手" : "装备", name,
            [view, uid, hand = is_dressing ? 0 : view.slot] { hold(view, uid, hand); },
            Weapons::profile(item).usable, "已损坏，请先修理。");
    }
}

static void show_choice(const View& view, Control& grid, const Value& item) {
    const Int uid = item["uid"].whole();
    auto& buttons = Outfit::add_piece(grid, item).add<Row>(6.f);
    add_wearing(view, buttons, item);
    add_mending(view, buttons, "维修", format_text("HomeRepair_%d", uid), uid);
}

static void show_choices(const View& view, Column& page, const std::vector<Value>& all) {
    PageTurner turner(PAGE_SIZE);
    turner.turn_to(view.page);
    const std::span<const Value> shown = turner.page_of(all);
    view.front.label(page,
                     format_text("为%s选装备 · 共%d件", Outfit::NAMES[static_cast<std::size_t>(view.slot)],
                                 std::ssize(all)),
                     16, "HomeEquipmentCount");
    auto& grid = page.add<Grid>(2, Size{8, 8}, "HomeEquipmentGrid");
    for (const Value& item : shown) show_choice(view, grid, item);
    if (shown.size() == 1) grid.add<Control>().across = Fit::expand();  // it keeps to its half
    if (all.empty()) view.front.label(page, "没有可用的这类装备，试试其他分类。");
    // A turned page keeps slot and filter, but leaves `scrolled` out and so starts at the top.
    const auto turn = [view](Int place) { show({view.front, view.slot, view.filter, place}); };
    PhoneMenu::add_turning(
        view.front,
        {{"上一页", "PageBefore"}, {"下一页", "PageAfter"}, turner.place(), turner.pages(), turn});
}

static void show(const View& view) {
    ShopFront& front = view.front;
    const GameState& state = front.game.state;
    // The list comes before the page, which has to be told whether there is more than one page of
    // it: 6 pieces fit, 7 don't.
    const std::vector<Value> all = choices(state, view.filter);
    Column& page = PlayerStatusUi::page(front, PlayerStatusUi::Tab::equipment, std::ssize(all) > PAGE_SIZE);
    // On an outing only the rod can be chosen here. The return skips the slots, the list, the
    // refresh and the lesson.
    if (front.game.cycle.is_away()) {
        front.label(page, "外出时请在探索背包里调整装备。");
        front.answer("鱼竿", "HomeFishingRod", [&front] { PlayerStatusUi::choose_rod(front); });
        return;
    }
    Outfit::show_slots(page, state, view.slot, [view](Int slot) { show(view.for_slot(slot)); });
    show_chosen(view, page);
    add_filters(view, page);
    show_choices(view, page, all);
    // Set after the content has been added, as an offset needs something to scroll over.
    front.popup.scroll().set_offset(view.scrolled);
    // Remembers the items and inventories that were drawn and draws again only when they differ,
    // so a refresh without changes leaves the page alone. The tutorial's record is left out on
    // both sides; otherwise a step in it would redraw the page too.
    front.popup.refresh = [view, items = state.items(),
                           grids = TutorialProgress::without_record(state.inventories)] {
        const GameState& now = view.front.game.state;
        if (!(now.items() == items && TutorialProgress::without_record(now.inventories) == grids))
            show(view.as_it_is());
    };
    front.lessons.begin("equipment");
}

// A hand opens with the filter `all`, the armour slot with `armor`, both on the first page.
void PlayerStatusUi::select_slot(ShopFront& front, Int slot) {
    const View all{front};
    show(slot == Outfit::ARMOR ? all.for_slot(slot) : View{front, slot});
}

void PlayerStatusUi::focus_equipment(ShopFront& front, Int uid) {
    const GameState& state = front.game.state;
    if (front.scene_busy() || !state.has_item(uid)) return;
    View view =
        View{front}.filtered(Armor::is_armor(state.item(uid)["kind"]) ? Filter::armor : Filter::weapons);
    const std::vector<Value> all = choices(state, view.filter);
    // Place 8 lies on page 8 / 6 = 1, the second one. A piece that is not in the list, being out
    // of reach, leaves the first page showing.
    const Int place = std::ranges::find(all, state.item(uid)) - all.begin();
    if (place < std::ssize(all)) view.page = place / PAGE_SIZE;
    show(view);
}
