/*
 * Opens one rod as a page over the game: facts that are built once, and below them figures, slots
 * and a tray of baits that `refresh` throws away and builds again. Each change of bait or tackle
 * ends in `_do`, which hands a named action to the game, closes the picker, refreshes and reports
 * how it went. The page keeps no rod of its own but reads the chosen one from a fresh CareerState,
 * so `open` has it chosen before the page is built. Bait goes in by drag, tap or picker, tackle by
 * the picker.
 */
#include "screens/fishing/rod_equipment_view.h"

#include "base/text.h"
#include "engine/label.h"
#include "rules/fishing/angling.h"
#include "rules/fishing/bait_stats.h"
#include "rules/fishing/career_state.h"
#include "rules/fishing/fishing_bait.h"
#include "rules/fishing/fishing_chum.h"
#include "rules/fishing/fishing_rods.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/guide/item_effects.h"
#include "rules/guide/item_introductions.h"
#include "rules/items/item_catalog.h"
#include "rules/items/living_resources.h"
#include "screens/art/palette.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/fishing/rod_illustration.h"
#include "screens/kit/drop_slot.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/kit/thing_tile.h"

using namespace ShopMenuStyle;

static constexpr int OVER_THE_LAKE = 175;
static constexpr Size SLOT{56, 56};
static constexpr float EDGE = 24;  // of the window, above and below together

std::string RodEquipmentView::open(Main& game, Int rod) {
    if (!game.can_act()) return game.obstacle();
    // An open page stays as it is, even when another rod is asked for; the empty answer means no
    // refusal.
    if (game.find_below<RodEquipmentView>("RodEquipmentView")) return "";
    const Int chosen = CareerState(game.cycle).rod;
    if (rod == 0) rod = chosen;
    const bool is_old = FishingRods::is_old(game.state) || FishingBait::is_old(game.state);
    // The action is skipped when the rod is already the chosen one and the state isn't old. With
    // no rod given and none chosen, 0 goes to the action too. It has to run before the page is
    // added, since the constructor describes whichever rod is chosen by then.
    if (rod != chosen || rod == 0 || is_old) {
        const std::string refusal = game.act("fishing_open_rod", rod);
        if (!refusal.empty()) return refusal;
    }
    auto& view = game.add<RodEquipmentView>(game, LivingResources::display_name(game.state.item(rod)));
    view.on_later(view.closed, [&view, &game] {
        view.free();
        game.refresh();
    });
    // The base must be named here: the static `open` of this class hides the one that shows the
    // modal.
    view.FieldModal::open();
    return "";
}

// What doesn't change while it is open.
static void describe(Column& page, const Value& rod) {
    constexpr Size ROOM{360, 76};
    page.add<RodIllustration>(rod, ROOM).across = Fit::center();
    const std::string& kind = rod["kind"];
    if (StoryItemRules::special(rod)) {
        add_line(page, "剧情专属 · 不可出售 · 不可丢弃", GOLD);
        add_line(page, StoryItemRules::INTRODUCTION);
        add_line(page, RodStats::summary(kind), MUTED);
        add_line(page, StoryItemRules::ABILITY);
    } else {
        add_line(page, ItemIntroductions::of(kind));
        add_line(page, RodStats::summary(kind), MUTED);
    }
}

// The scroll with the facts takes the room that is left, and `_gear` stands below it. The rod is
// described here and not in `refresh`, so fitting something leaves the facts and their scroll
// position alone.
RodEquipmentView::RodEquipmentView(Main& game, const std::string& title)
    : FieldModal({.name = "RodEquipmentView",
                  .title = title,
                  .close_name = "CloseRod",
                  .layer = OVER_THE_LAKE,
                  .greatest = {400, Scene::get().size().y - EDGE}}),
      _game(game),
      _facts(&content().add<SmoothScroll>("RodFacts")),
      _gear(&content().add<Column>(8.f)) {
    _facts->set_growing(true);
    describe(_facts->add<Column>(6.f), game.state.item(CareerState(game.cycle).rod));
    set_status(" ");  // keeps its room
    refresh();
}

// The picker goes whether or not the action was refused, so a refusal is read on the page itself.
// `done` is what to say on success.
void RodEquipmentView::_do(const std::string& action, const Value& argument, const std::string& done) {
    const std::string refusal = _game.act(action, argument);
    _close_picker();
    refresh();
    set_status(refusal.empty() ? done : refusal);
}

void RodEquipmentView::refresh() {
    // Read anew each time, because an action may just have changed the cycle. It is gone when this
    // returns, so callbacks made below copy what they need of it, such as the rod, instead of
    // holding a reference.
    const CareerState angler(_game.cycle);
    _gear->free_children();
    _show_figures(angler);
    _show_slots(angler);
    _show_tray(angler);
}

static std::string name_of_bait(const Value& bait) {
    return bait.is_nothing() ? "裸钩" : ItemCatalog::name_of(bait["kind"]);
}

void RodEquipmentView::_show_figures(const CareerState& angler) {
    // Times 200, not 100: a `window_size` of 0.1 reads as 20.0%.
    add_line(*_gear, format_text("当前绿条总长度 %.1f%%", angler.window_size() * 200), GOLD);
    add_line(*_gear, format_text("捕获效率 %.2f 倍", angler.capture_efficiency()), GOLD);
    add_line(
        *_gear,
        format_text("当前稀有鱼遇见率 %.1f%% · %s", angler.rare_rate() * 100, name_of_bait(angler.bait())),
        GOLD);
}

// Slots

static void dress(Button& slot, bool is_filled) {
    const Box plain = Box::flat(is_filled ? 0x2f3c36 : 0x222c28, Palette::STONE[2], 1, 3);
    const Box held = Box::flat(0x3d4a42, Palette::STONE[4], 1, 3);
    slot.style = {.normal = plain, .hover = plain, .pressed = held, .disabled = plain, .focus = Box::empty()};
}

static Column& add_slot(Row& row, const std::string& name, const std::string& title,
                        std::function<void()> choose, const std::string& kind, Int units = 0) {
    // An empty `kind` means an empty slot, with a plus sign and a hint in place of picture and
    // effects. `units` of 0 shows no count. The column is returned so that the caller can put
    // another line below the title.
    auto& column = row.add<Column>(2.f);
    column.fill_row();
    auto& slot = column.add<DropSlot>(name);
    slot.set_least_size(SLOT);
    slot.across = Fit::center();
    dress(slot, !kind.empty());
    if (kind.empty())
        slot.set_caption("＋");
    else
        slot.add<PictureView>(ShopArt::texture(kind), SLOT - Size{8, 8}).fill({4, 4, 4, 4});
    if (units > 0) {
        auto& count = slot.add<Label>(std::to_string(units), Font{15});
        count.fill({0, 0, 5, 2});
        count.align = count.align_down = Align::end;
    }
    // The name does more than identify the slot: it decides which hint an empty one gives.
    const std::string hint = name == "BaitSlot" ? "选择鱼饵" : "选择配件";
    slot.tooltip = kind.empty() ? hint : ItemEffects::summary(Dict{{"kind", kind}});
    slot.on_later(slot.pressed, std::move(choose));
    auto& label = add_line(column, title);
    label.align = Align::center;
    return column;
}

void RodEquipmentView::_show_slots(const CareerState& angler) {
    auto& row = _gear->add<Row>(8.f);
    const Value& bait = angler.bait();
    Column& first =
        add_slot(row, "BaitSlot", "鱼饵", [this] { _choose_bait(); }, bait["kind"], bait["quantity"].whole());
    // `add_slot` returns the column, so the slot is looked up in it by name. The bait slot is the
    // one that is told here what may be dropped on it.
    _take_bait(*first.find_below<DropSlot>("BaitSlot"));
    add_line(first, " ");  // as high as the others
    for (const Int slot : {0, 1}) {
        // Tackle is fitted under its bare id, while the catalog and the art know it with
        // "fishing_" in front. An empty id must give an empty kind, not the bare prefix, or the
        // slot would pass for filled.
        const std::string id = angler.attachment(slot), kind = id.empty() ? "" : "fishing_" + id;
        Column& column = add_slot(
            row, format_text("TackleSlot_%d", slot + 1),
            id.empty() ? format_text("强化 %d", slot + 1) : ItemCatalog::name_of(kind),
            [this, slot] { _choose_tackle(slot); }, kind);
        // The blank line keeps an empty slot as high as one that shows its remaining uses.
        auto& uses = add_line(column, id.empty() ? " " : format_text("余%d次", angler.uses(slot)), MUTED);
        uses.align = Align::center;
    }
    add_line(*_gear, "每次抛竿消耗 1 个鱼饵 · 空格可裸钩", MUTED);
}

void RodEquipmentView::_take_bait(DropSlot& slot) {
    // Asked with the payload that a chip of the tray carries. Bait and rod are looked up at that
    // moment, not when the slot was built.
    slot.check_drop = [this](const Value& payload) {
        const Value& bait = _game.state.item(payload["uid"].whole());
        const Value& loaded = FishingBait::item(_game.state, CareerState(_game.cycle).rod);
        // The limit counts for more of the same kind. Another kind passes even when the loaded one
        // is at LIMIT.
        const bool has_room =
            loaded["kind"] != bait["kind"] || loaded["quantity"].whole() < FishingBait::LIMIT;
        return BaitStats::supports(bait["kind"]) && has_room;
    };
    slot.accept_drop = [this](const Value& payload) {
        // Loading ends in `refresh`, which frees this very slot, so it waits until the drop is
        // over. The uid is copied because the payload is a reference that need not last that long.
        later([this, bait = payload["uid"]] {
            _do("fishing_load_bait", Dict{{"rod", CareerState(_game.cycle).rod}, {"bait", bait}});
        });
    };
}

void RodEquipmentView::_show_tray(const CareerState& angler) {
    constexpr std::size_t MOST = 4;
    constexpr Size CHIP{84, 56}, ICON{36, 36};
    std::vector<Value> baits = FishingBait::available(angler.reach);
    // The tray shows the first four; the picker lists all that are available. Taking the smaller
    // number matters, as a plain resize to 4 would fill a shorter list with empty values.
    baits.resize(std::min(baits.size(), MOST));
    // With no bait to show there are two reasons to tell apart: some is there but kept back, or
    // there is none at all.
    add_line(*_gear, !baits.empty()                            ? "背包鱼饵 · 拖入鱼饵格"
                     : angler.reach.keeps(BaitStats::supports) ? "手边的鱼饵已留用，在店里取消留用就能装竿。"
                                                               : "手边没有别的鱼饵，老韩渔具铺有卖。");
    auto& tray = _gear->add<Row>(8.f, "BaitTray");
    tray.set_least_size({0, CHIP.y});  // also when it is empty: the slots stay where they are
    for (const Value& bait : baits) {
        const std::string& kind = bait["kind"];
        auto& chip = tray.add<ItemDropButton>(std::to_string(bait["quantity"].whole()), "Bait_" + kind);
        dress(chip, true);
        chip.set_least_size(CHIP);
        chip.tooltip = ItemCatalog::name_of(kind);
        ThingTile::set_icon(chip, ShopArt::texture(kind), ICON);
        // `_take_bait` reads the uid from this when the chip is dropped on the slot.
        chip.payload = Dict{{"type", "shop_item"},
                            {"uid", bait["uid"]},
                            {"source", bait["inventory"]},
                            {"grab", Cell()},
                            {"kind", kind},
                            {"caption", format_text("%s ×%d", ItemCatalog::name_of(kind), bait["quantity"])}};
        chip.drag_texture = ShopArt::texture(kind);
        // A tap loads the same bait without dragging. Rod and uid are held by value, as `angler`
        // and `baits` are gone by then.
        chip.on_later(chip.pressed, [this, rod = angler.rod, uid = bait["uid"]] {
            _do("fishing_load_bait", Dict{{"rod", rod}, {"bait", uid}});
        });
    }
}

// Choosing

Column& RodEquipmentView::_open_picker(const std::string& title) {
    // One picker at a time: an earlier one is closed before the next is added.
    _close_picker();
    auto& picker = add<FieldModal>(FieldModal::Shape{.name = "GearPicker",
                                                     .title = title,
                                                     .close_name = "ClosePicker",
                                                     .layer = OVER_THE_LAKE,
                                                     .greatest = {380, 640}});
    _picker = &picker;
    // Closing it by hand ends in the same place as closing it after an action, so `_picker` is
    // cleared either way.
    picker.on_later(picker.closed, [this] { _close_picker(); });
    auto& list = picker.content().add<SmoothScroll>("GearList");
    list.set_growing(true);
    picker.open();
    return list.add<Column>(8.f);
}

void RodEquipmentView::_close_picker() {
    // May be called with no picker open, as when a bait is tapped in the tray.
    if (_picker) _picker->free();
    _picker = {};
}

static Button& add_choice(Column& list, const std::string& kind, const std::string& text,
                          const std::string& name, std::function<void()> choose) {
    constexpr Size ICON{40, 40};
    auto& button = list.add<TouchActionButton>(text, name);
    action(button);
    button.wrap();
    button.align = Align::begin;
    button.tooltip = ItemIntroductions::of(kind);
    ThingTile::set_icon(button, ShopArt::texture(kind), ICON);
    button.on_later(button.pressed, std::move(choose));
    return button;
}

void RodEquipmentView::_choose_bait() {
    const CareerState angler(_game.cycle);
    Column& list = _open_picker("选择鱼饵");
    const std::vector<Value> baits = FishingBait::available(angler.reach);
    if (baits.empty()) add_line(list, "当前背包没有可装入的鱼饵。");
    for (const Value& bait : baits) {
        const std::string& kind = bait["kind"];
        // The rate each bait would bring if it were loaded, with the present chum counted in, so
        // baits can be compared before one is chosen.
        const double attraction = BaitStats::factor(kind) * FishingChum::attraction(angler.data);
        const std::string text = format_text("%s ×%d\n稀有鱼遇见率 %.1f%%", ItemCatalog::name_of(kind),
                                             bait["quantity"], angler.rare_rate_for(attraction) * 100);
        add_choice(list, kind, text, format_text("Load_%d", bait["uid"]),
                   [this, rod = angler.rod, uid = bait["uid"]] {
                       _do("fishing_load_bait", Dict{{"rod", rod}, {"bait", uid}});
                   });
    }
    // Taking bait back is offered only while some is loaded.
    if (!angler.bait().is_nothing())
        add_action(list, "取回鱼饵", "UnloadBait",
                   [this, rod = angler.rod] { _do("fishing_unload_bait", rod); });
}

void RodEquipmentView::_choose_tackle(Int slot) {
    const CareerState angler(_game.cycle);
    Column& list = _open_picker(format_text("放入强化格 %d", slot + 1));
    // Both slots go into the check below, since what sits in the other one may matter for this
    // one.
    const std::array fitted{angler.attachment(0), angler.attachment(1)};
    // What has been on a rod is no thing any more that lies in the shop.
    const auto take_off = [this, slot] {
        _do("fishing_remove_tackle", slot, "配件已收好，点空强化格可再装上。");
    };
    if (!angler.attachment(slot).empty()) add_action(list, "卸下", "RemoveTackle", take_off, true);
    // All tackle is listed, also what he doesn't have; that shows as ×0 or as kept back, with its
    // button disabled.
    for (const FishingTackle& tackle : TackleStats::all()) {
        const std::string id(tackle.id), kind = "fishing_" + id;
        const Int count = angler.tackle_count(id);
        // Kept back means that none can be counted, yet the reach knows of one of this kind that
        // is being kept. With a count above 0 the search is skipped.
        const bool is_kept =
            count == 0 && angler.reach.keeps([&](const std::string& other) { return other == kind; });
        const std::string text = ItemCatalog::name_of(kind) +
                                 (is_kept ? " · 已留用" : format_text(" ×%d", count)) + "\n" +
                                 std::string(tackle.description);
        // An empty reason enables the button; otherwise the reason is given along with disabling
        // it.
        const std::string why_not = Angling::fitting_error(id, count > 0, fitted, slot);
        add_choice(list, kind, text, "Fit_" + id, [this, id, slot] {
            _do("fishing_fit_tackle", Dict{{"id", id}, {"slot", slot}});
        }).set_enabled(why_not.empty(), why_not);
    }
}
