/*
 * Draws a bench with the piece to mend on the left and its materials on the right, and starts the
 * timed repair. A refresh first settles which piece is meant and then previews its repair; the
 * slots, the status line, the button and the judgement of dropped things follow that plan. The
 * repair runs as a routine with its own copies of the piece's uid and the plan, so it can finish
 * without the window.
 */
#include "screens/facilities/repair_workshop.h"

#include "base/text.h"
#include "engine/drop_down.h"
#include "engine/painted.h"
#include "rules/facilities/repair.h"
#include "rules/facilities/station_actions.h"
#include "rules/facilities/supplies.h"
#include "rules/items/armor.h"
#include "rules/items/item_catalog.h"
#include "rules/items/storage_rules.h"
#include "rules/items/weapons.h"
#include "rules/trade/dialogue_copy.h"
#include "screens/art/palette.h"
#include "screens/day/main.h"
#include "screens/kit/item_sprite.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

using FacilityButtonStyle::Role;

static constexpr double WORK_SECONDS = 0.7;
static constexpr Int ROWS = 3;
// Shown where they lie, even while nothing needs them.
static constexpr const char* MATERIALS[] = {"scrap", "precision_parts", "wood",
                                            "wire",  "metal_ingot",     "cloth"};

using ItemCatalog::name_of;
static bool is_equipment(const Value& thing) { return ItemCatalog::equipment_level(thing["kind"]) > 0; }

void RepairWorkshop::open(ShopFront& front, Int bench) {
    front.windows.open(format_text("RepairWorkshop_%d", bench),
                       [&]() -> ShopWindow& { return front.canvas.add<RepairWorkshop>(front, bench); });
}

RepairWorkshop::RepairWorkshop(ShopFront& front, Int bench)
    : WorkshopWindow(front, format_text("RepairWorkshop_%d", bench), bench) {
    refresh();
}

void RepairWorkshop::show() {
    // Must come before the preview, because the piece chosen earlier may have been taken out.
    _choose_piece();
    _plan = _piece == 0 ? Dict() : _front.game.cycle.repair().preview(_piece);
    _show_equipment();
    _show_materials();
    tell(_status());
    // Without a piece the plan is an empty Dict and reports no error, so the button asks for the
    // piece as well.
    add_button(
        "维修", "Repair", [this] { _repair(); }, Role::primary)
        .set_enabled(_piece != 0 && _plan["error"] == "" && is_idle());
    add_services();
}

// The piece on the left

void RepairWorkshop::_choose_piece() {
    std::vector<Value> pieces = _front.game.state.contents(grid());
    std::erase_if(pieces, std::not_fn(is_equipment));
    // Keeps the chosen piece while it lies in the bench; otherwise the first one takes its place,
    // or 0 when there is none.
    if (std::ranges::none_of(pieces, [&](const Value& piece) { return piece["uid"] == _piece; }))
        _piece = pieces.empty() ? 0 : pieces.front()["uid"].whole();
    if (pieces.size() < 2) {
        // With one piece or none there is nothing to choose. The heading has the drop-down's least
        // size, so the slots below don't jump.
        add_heading(*left, "装备").set_least_size(HEAD);
        return;
    }
    auto& choice = left->add<DropDown>("RepairPiece");
    for (const Value& piece : pieces) choice.add_choice(piece["uid"].whole(), name_of(piece["kind"]));
    choice.choose(_piece);
    choice.set_least_size(HEAD);
    choice.on(choice.chosen, [this](Int uid) {
        _piece = uid;
        refresh();
    });
}

static std::string described(const Value& piece) {
    const std::string text = Weapons::description(piece);
    return text.empty() ? Armor::description(piece) : text;
}

// How it strikes and how worn it is; the rest would push the buttons away.
static std::string in_short(const std::string& description) {
    // Cuts before the second line break: of "a\nb\nc" it keeps "a\nb". With fewer than two breaks
    // the outer search finds nothing and the whole text stays. With no break at all, npos + 1
    // wraps to 0, and the search from there fails as well.
    return description.substr(0, description.find('\n', description.find('\n') + 1));
}

void RepairWorkshop::_show_equipment() {
    const Judge judge = [](const Value& thing) {
        return is_equipment(thing) ? "" : "左侧只能放武器或护甲。";
    };
    auto& area = add_slot(*left, "RepairEquipment", {COLUMNS * SLOT.x, ROWS * SLOT.y});
    area.across = Fit::center();
    // Paints the cells of the empty area row by row: the cell numbered COLUMNS is the first of the
    // second row.
    area.add<Painted>([](Canvas& canvas, Size) {
            for (Int cell = 0; cell < SLOTS; ++cell)
                canvas.rectangle({Cell(cell % COLUMNS, cell / COLUMNS) * SLOT.x, SLOT}, Palette::STONE[2], 1);
        })
        .fill();
    let_in(area, judge);
    on(area.pressed, [this] { tell("拖入武器后，按武器类型和损坏程度显示耗材。"); });
    if (_piece == 0) return;

    Value piece = _front.game.state.item(_piece);
    // The area is 3 cells high, so a piece 4 cells tall is turned to lie across. The footprint is
    // asked for again below, after the turn.
    if (ItemCatalog::item_footprint(piece).y > ROWS) piece.edit()["rotated"] = !piece["rotated"].flag();
    auto& slot = add_slot(area, "RepairTarget");
    const Int day = _front.game.state.day;
    slot.place({{}, ItemCatalog::item_footprint(piece) * SLOT.x});
    slot.add<Painted>([sprite = ItemSprite(piece, day, day)](Canvas& canvas, Size size) {
            sprite.draw(canvas, {{}, size});
        })
        .fill();
    // This slot covers part of the area, so it needs the same judge for a second piece dropped on
    // top of the first.
    let_in(slot, judge);
    let_out(slot, piece);
    slot.tooltip = described(piece);
    // The tooltip has the full description; a press puts the short one into the status line.
    on(slot.pressed, [this, text = in_short(slot.tooltip)] { tell(text); });
}

void RepairWorkshop::came_in(Int uid) {
    // A piece just put in becomes the chosen one even if another lies there; _choose_piece() then
    // keeps it.
    if (is_equipment(_front.game.state.item(uid))) _piece = uid;
}

// The materials on the right

void RepairWorkshop::_show_materials() {
    add_heading(*right, "材料").set_least_size(HEAD);
    auto& slots = add_slots(*right, "RepairMaterials");
    // What the repair needs comes first, so leftovers can't push it out of the front slots.
    for (const auto& [kind, units] : _plan["requirements"].dict())
        if (units.whole() > 0) _add_material(slots, std::string(kind.text()));
    for (const Value& thing : _front.game.state.contents(grid())) {
        const std::string& kind = thing["kind"];
        // Looks for a slot by name, so two stacks of scrap share one. Needed kinds are passed over
        // here because the loop above has placed them.
        const bool is_shown = slots.find("Material_" + kind) || _plan["requirements"][kind].whole() > 0;
        if (!is_shown && std::ranges::find(MATERIALS, kind) != std::end(MATERIALS) &&
            supply_of(thing, kind) > 0)
            _add_material(slots, kind);
    }
    while (std::ssize(slots.children()) < SLOTS) {
        // Whatever is missing may be dropped beside its own slot.
        let_in_beside(add_slot(slots),
                      [this](const Value& thing) { return _material_error(thing, thing["kind"]); });
    }
}

void RepairWorkshop::_add_material(Control& slots, const std::string& kind) {
    Material material{.kind = kind, .name = name_of(kind), .needed = _plan["requirements"][kind].whole()};
    for (const Value& thing : _front.game.state.contents(grid())) {
        const Int there = supply_of(thing, kind);
        // Remembers the first thing that supplies this kind while the sum goes on: stacks of 3 and
        // 5 give 8, with the stack of 3 as first.
        if (there > 0 && material.there == 0) material.first = thing;
        material.there += there;
    }
    add_material(slots, material, [this, kind](const Value& thing) { return _material_error(thing, kind); });
}

std::string RepairWorkshop::_material_error(const Value& thing, const std::string& kind) const {
    if (_piece == 0) return "请先放入需要维修的装备。";
    // A kind that the plan doesn't ask for must be refused here. Below, 0 in stock against 0
    // needed would pass as complete.
    if (supply_of(thing, kind) == 0 || !_plan["requirements"].has(kind)) return WRONG_MATERIAL;
    // With 5 needed and 2 in stock more is let in; at 5 it is refused.
    const bool is_missing = _plan["stock"][kind].whole() < _plan["requirements"][kind].whole();
    return is_missing ? "" : "这类材料已经齐备。";
}

std::string RepairWorkshop::closed() const { return is_idle() ? "" : "当前不能操作维修台。"; }
std::string RepairWorkshop::full() const { return "台内空间不足，取回些多余物品，再放进来吧。"; }

// The work

std::string RepairWorkshop::_status() const {
    if (_front.game.save_blocked()) return "存档需要处理，打开电话查看保存提示后再维修吧。";
    if (_front.game.cycle.is_away()) return "回到店里，再把装备修好吧。";
    if (_piece == 0) return "拖入武器，点击材料查看名称。";
    const std::string& error = _plan["error"];
    const std::string now =
        error.empty() ? format_text("材料齐备 · 耐久 %d → 100", _plan["before"].whole()) : error;
    if (!StorageRules::is_customers_own(_front.game.state.item(_piece))) return now;
    // A customer's piece that is as new gets the request to hand it back instead of the plan's
    // message.
    return "客人委托 · " + (_plan["before"] == Repair::AS_NEW ? "已修好，拖回柜台交还。" : now);
}

// The window may be closed meanwhile, and even forgotten: the work goes on.
static Routine mend(ShopFront& front, Int piece, Dict plan) {
    // The uid and the plan come by value and live in the coroutine, as the window's own members
    // may be gone after the wait. The reference to front must stay valid throughout.
    Main& game = front.game;
    auto hold = game.actions.hold();
    co_await seconds(WORK_SECONDS);
    // The hold covers the wait alone. It is let go before the order, which would otherwise be
    // given under this routine's own hold.
    hold.reset();
    game.refresh();  // also where the work is refused
    const bool done = front.perform(
        [&] { return StationActions::repair_weapon(game.cycle, game.save_store, piece, plan); });
    if (done) front.toast(DialogueCopy::line("S322"));
}

void RepairWorkshop::_repair() {
    if (!is_idle() || _piece == 0) return;
    _front.run(mend(_front, _piece, _plan));
    // Changes the present button without a refresh, since a refresh would build it anew with its
    // usual caption. The lookup has no test for failure: it relies on show() adding a button of
    // this name.
    auto* button = buttons->find<Button>("Repair");
    button->set_caption("维修中…");
    button->set_enabled(false);
}

bool RepairWorkshop::can_quick_add() const {
    // Without requirements, or with a piece as good as new, there is nothing to fetch.
    return is_idle() && _piece != 0 && !_plan["requirements"].empty() && _plan["before"] != Repair::AS_NEW;
}

void RepairWorkshop::quick_add() {
    Main& game = _front.game;
    if (_piece == 0) return;
    // The toast follows a success only; on a failure nothing is claimed here.
    if (_front.perform(
            [&] { return StationActions::quick_add_repair_materials(game.cycle, game.save_store, _piece); }))
        _front.toast("已添加店内可用材料。");
}
