/*
 * Draws a crafting window with recipes on the left and materials on the right, and passes the
 * player's orders to the game rules. Choosing a recipe stores a pointer to it and a batch count,
 * then refreshes. On a refresh show() first gets a plan and the station's stock from the rules;
 * the slots, the status line and the buttons read both, so these two must be renewed before
 * anything is drawn. Producing hands the same plan back to the rules. The sentence on where the
 * goods went then takes over the status line until another action clears it.
 */
#include "screens/facilities/processing_workshop.h"

#include <algorithm>

#include "base/text.h"
#include "engine/picture_view.h"
#include "rules/facilities/blueprints.h"
#include "rules/facilities/output_storage.h"
#include "rules/facilities/production.h"
#include "rules/facilities/station_actions.h"
#include "rules/facilities/stove_cooking.h"
#include "rules/items/facility_upgrade.h"
#include "rules/items/item_catalog.h"
#include "rules/items/proficiency.h"
#include "screens/art/palette.h"
#include "screens/art/shop_art.h"
#include "screens/day/main.h"
#include "screens/guide/contextual_guide.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/trait_badges.h"
#include "screens/kit/turning_row.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_front.h"

using FacilityButtonStyle::Role;

// The picture is centred in its recipe slot: (58 - 50) / 2 leaves 4 on either side. A change to
// one of these sizes moves the caption too, which starts at the picture's height plus 2.
static constexpr Size RECIPE{58, 52}, PICTURE{50, 30}, MADE{110, 110};
static constexpr float CAPTION = 13, LEAST_CAPTION = 10.5f, DIMMED = 0.35f;

using ItemCatalog::name_of;

// Two dishes come out as others do, but aren't made as they are.
static const std::string& listed_name(const StationRecipe& recipe) {
    const bool has_own = is_one_of(recipe.id, {"soybean_stew", "garden_soup"});
    return has_own ? recipe.name : name_of(recipe.output);
}

static Font caption_font(const std::string& name) {
    // Shrinks the font by half steps until the name fits into 56, the slot's width less 1 on
    // either side. From 13 down to 10.5 that is five steps at most; a name still too wide then
    // keeps 10.5.
    Font font{CAPTION};
    while (font.size > LEAST_CAPTION && font.width_of(name) > RECIPE.x - 2) font.size -= 0.5f;
    return font;
}

// The number shown to the player. With a quantity of 3 and 2 batches, the processing bench gives 2
// and another station gives 3.
static Int units_made(const std::string& station, const StationRecipe& recipe, Int batches) {
    return station == "processing_bench" ? batches : recipe.quantity;
}

void ProcessingWorkshop::open(ShopFront& front, Int station) { open_recipe(front, station, ""); }

void ProcessingWorkshop::open_recipe(ShopFront& front, Int station, const std::string& recipe) {
    // The station's number is part of the name, so two stations have two windows. The cast below
    // relies on such a name belonging to a ProcessingWorkshop, which is how the constructor names
    // itself.
    ShopWindow& window = front.windows.open(
        format_text("ProcessingWorkshop_%d", station),
        [&]() -> ShopWindow& { return front.canvas.add<ProcessingWorkshop>(front, station); });
    static_cast<ProcessingWorkshop&>(window).select_recipe(recipe);
    front.lessons.begin("craft", station);
}

ProcessingWorkshop::ProcessingWorkshop(ShopFront& front, Int station)
    : WorkshopWindow(front, format_text("ProcessingWorkshop_%d", station), station) {
    // A virtual show() called from the base constructor would not reach this class, so the first
    // refresh is made here, when the members have their initial values.
    refresh();
}

// Also serves the batch buttons, which pass the present recipe again with another number.
void ProcessingWorkshop::select_recipe(const std::string& id, Int batches) {
    const auto offered = Production::offered(_front.game.state, station()["kind"]);
    // The list holds pointers, and the projection reads the id through them. What is kept in
    // _recipe is the pointer itself, so it stays valid after this local list is gone, as long as
    // the recipe lives.
    const auto chosen = std::ranges::find(offered, id, &StationRecipe::id);
    // An id that the station doesn't offer changes nothing: the old choice, its batches and the
    // delivery text stay.
    if (chosen == offered.end()) return;
    _delivery.clear();
    _recipe = *chosen;
    // Brings the page with the chosen recipe into view, also when it was chosen from outside this
    // window.
    _recipes.turn_to_line(chosen - offered.begin());
    // With a limit of 5, a wish for 9 becomes 5 and a wish for 0 becomes 1. std::clamp needs the
    // limit to be at least 1.
    _batches = std::clamp<Int>(batches, 1, Production::batch_limit(station()));
    refresh();
}

void ProcessingWorkshop::show() {
    const GameState& state = _front.game.state;
    // Without a recipe the plan is just this hint. As its error isn't empty, it keeps the produce
    // button off and gives _status() something to say.
    _plan = Dict{{"error", "想做些什么？点左边的物品看看吧。"}};
    // Emptied first, so that counts made for an earlier recipe can't show up when none is chosen.
    _supplies = {};
    if (_recipe) {
        _plan = Production::preview(state, owner, _recipe->id, _batches);
        _supplies = Production::supplies(state, owner, *_recipe, _batches);
    }
    _show_recipes();
    _show_materials();
    tell(_status());

    // The caption of the produce button by kind of station. A kind that opens this window needs a
    // row here, because the result of the search is used without a test for the end.
    static const std::pair<std::string_view, const char*> WORK[] = {
        {"workbench", "制造"}, {"boiler", "烧水 2 L"}, {"stove", "烹饪"}, {"processing_bench", "加工"}};
    const auto* work =
        std::ranges::find(WORK, station()["kind"].text(), &std::pair<std::string_view, const char*>::first);
    _add_batches();
    add_button(
        work->second, "Produce", [this] { _produce(); }, Role::primary)
        .set_enabled(_plan["error"] == "" && closed().empty());
    add_services();
}

// What can be made

void ProcessingWorkshop::_show_recipes() {
    const auto offered = Production::offered(_front.game.state, station()["kind"]);
    const auto shown = _recipes.page_of(offered);
    const auto turn = [this](Int place) {
        _recipes.turn_to(place);
        refresh();
    };
    const auto dress_leaf = [](Button& leaf) {
        FacilityButtonStyle::apply(leaf, Role::leaf);
        leaf.across = Fit();
    };
    auto& head = left->add<Column>(0.f);
    // The head on the right has the same least size, which keeps the two grids of slots level.
    head.set_least_size(HEAD);
    head.align = Align::center;
    const TurningRow row{{"‹", "RecipesBack", "上一页"},
                         {"›", "RecipesOn", "下一页"},
                         _recipes.place(),
                         _recipes.pages(),
                         turn,
                         "%d/%d"};
    row.add_to(head, dress_leaf).style->color = ShopMenuStyle::GOLD;

    auto& slots = add_slots(*left, "Recipes");
    for (const StationRecipe* recipe : shown) _add_recipe(slots, *recipe);
    // Fills up a short page with empty slots that ignore touch, so the grid keeps its shape. When
    // the page shows two recipes fewer than SLOTS, two are added.
    for (Int at = std::ssize(shown); at < SLOTS; ++at) add_slot(slots, "", RECIPE).touch = Touch::ignore;
}

// "" when nothing but materials can be missing.
std::string ProcessingWorkshop::_obstacle_to(const StationRecipe& recipe) const {
    const bool is_dish = station()["kind"] == "stove";
    // Asked before the level, so a dish that is both unlearned and too high says that it must be
    // learned.
    if (is_dish && !StoveCooking::is_known(_front.game.state, recipe.id)) return "需学习祖传配方";
    // A recipe of level 2 is refused at a station of level 1 and passes at level 2.
    const bool is_too_high = recipe.level > FacilityUpgrade::level(station());
    return is_too_high ? format_text("需要%d级", recipe.level) : "";
}

void ProcessingWorkshop::_add_recipe(Control& slots, const StationRecipe& recipe) {
    const std::string obstacle = _obstacle_to(recipe);
    auto& slot = add_slot(slots, "Recipe_" + recipe.id, RECIPE);
    slot.tooltip = obstacle.empty() ? recipe.name : recipe.name + " · " + obstacle;
    // Connected even when there is an obstacle: a dimmed recipe can still be chosen to see what it
    // takes. _batches is read at the press, so the number carries over to the new recipe, within
    // the limit that select_recipe() sets.
    on(slot.pressed, [this, id = recipe.id] { select_recipe(id, _batches); });

    auto& picture = slot.add<PictureView>(ShopArt::texture(recipe.output), PICTURE);
    picture.place({{(RECIPE.x - PICTURE.x) / 2, 3}, PICTURE});
    if (!obstacle.empty()) picture.set_opacity(DIMMED);
    const std::string& name = listed_name(recipe);
    auto& caption = slot.add<Label>(name, caption_font(name));
    caption.wrap(1);
    caption.place({{1, PICTURE.y + 2}, {RECIPE.x - 2, 0}});
    caption.align = Align::center;
    caption.style->color = obstacle.empty() ? ShopMenuStyle::PAPER : ShopMenuStyle::MUTED;

    // Compared by address, which needs offered() to give pointers to the same recipe objects on
    // each call. A copied recipe would not be marked as chosen.
    if (&recipe != _recipe) return;
    static const Box CHOSEN = Box::flat(0x4a4a30, Palette::FIRE[3], 3, 2);
    // One box for three states, so the mark of the chosen recipe doesn't change under the pointer.
    slot.style = {.normal = CHOSEN, .hover = CHOSEN, .pressed = CHOSEN, .focus = Box::empty()};
}

// What it takes

std::string ProcessingWorkshop::_called(const std::string& material) const {
    // What is weighed in grams is named as a group, fish or meat, by what the recipe accepts.
    // Needs _recipe to be set; both callers see to that.
    if (_unit(material) != "g") return name_of(material);
    return _recipe->fish_only ? "鱼肉" : "肉类";
}

void ProcessingWorkshop::_show_materials() {
    auto& head = right->add<Column>(0.f);
    head.set_least_size(HEAD);
    head.align = Align::center;
    if (_recipe) {
        const Int units = units_made(station()["kind"], *_recipe, _batches);
        auto& name = add_heading(head, format_text("%s ×%d", listed_name(*_recipe), units));
        name.name = "ChosenRecipe";
        name.style->font = Font{18, true};
        name.wrap(1);
    }
    auto& needs = add_heading(head, "所需材料");
    needs.style->font = Font{15};
    needs.style->color = ShopMenuStyle::MUTED;

    auto& slots = add_slots(*right, "Materials");
    if (_recipe) {
        const Dict needed = Production::requirements(*_recipe, _batches);
        for (const auto& [kind, units] : needed.dict())
            _add_material(slots, std::string(kind.text()), units.whole());
    }
    // The remaining slots take drops as well, judged against the chosen recipe's needs as a whole.
    // With two materials shown, SLOTS - 2 of them follow.
    while (std::ssize(slots.children()) < SLOTS)
        let_in_beside(add_slot(slots, "", {SLOT.x, RECIPE.y}),
                      [this](const Value& thing) { return _error_anywhere(thing); });
}

// The stove weighs its meat and measures its water.
std::string ProcessingWorkshop::_unit(const std::string& material) const {
    // An empty unit means that pieces are counted: _missing() then writes ×2 instead of an amount
    // in 克 or 毫升.
    if (station()["kind"] != "stove") return "";
    using StationRecipes::Measure;
    const Measure measure = StationRecipes::measure(material);
    return measure == Measure::grams ? "g" : measure == Measure::millilitres ? "ml" : "";
}

void ProcessingWorkshop::_add_material(Control& slots, const std::string& kind, Int needed) {
    Value first;
    // The loop runs to the end, but the test on first keeps the earliest thing that can supply
    // this kind.
    for (const Value& thing : _front.game.state.contents(grid()))
        if (first.is_nothing() && supply_of(thing, kind, _recipe->fish_only) > 0) first = thing;
    add_material(slots, {kind, _called(kind), _supplies.stock[kind].whole(), needed, _unit(kind), first},
                 [this, kind](const Value& thing) { return _material_error(thing, kind); },
                 {SLOT.x, RECIPE.y});
}

// An empty answer lets the thing in; otherwise the first test that fails gives the reason. A thing
// of the wrong sort must be sorted out before the stock is compared, or it would be told that its
// material is complete.
std::string ProcessingWorkshop::_material_error(const Value& thing, const std::string& kind) const {
    if (_plan["reason"] == "unlearned" && station()["kind"] == "stove") return "先学习蟹堡王祖传配方。";
    if (supply_of(thing, kind, _recipe->fish_only) == 0) {
        // Raw water that supplies nothing gets a reason of its own, so the player learns that the
        // bottle is the problem and not the material.
        const bool is_half_full = kind == "raw_water" && thing["kind"] == "raw_water";
        return is_half_full ? "锅炉需要满装的 1 升原水。" : WRONG_MATERIAL;
    }
    // With 2 needed for a batch and 2 batches, a stock of 3 still lets more in, and a stock of 4
    // refuses it.
    const bool is_missing = _supplies.stock[kind].whole() < _recipe->inputs[kind].whole() * _batches;
    if (!is_missing) return "这类材料已经齐备。";
    const bool fits = kind != "water" || belongs_in(_front.game.state, thing, grid());
    return fits ? "" : StoveCooking::NEEDS_LITRE_BOTTLES;
}

// Dropped beside the slots it finds its own.
std::string ProcessingWorkshop::_error_anywhere(const Value& thing) const {
    if (!_recipe) return "先点左边，选好想做的东西吧。";
    std::string refusal = WRONG_MATERIAL;
    for (const auto& [kind, units] : _recipe->inputs.dict()) {
        const std::string error = _material_error(thing, std::string(kind.text()));
        if (error.empty()) return "";
        // A more exact refusal replaces the general one. If the first need calls the thing wrong
        // and the second calls its kind complete, the player reads the second. One need that
        // accepts it ends the search at once.
        if (error != WRONG_MATERIAL) refusal = error;
    }
    return refusal;
}

// It stands still while customers are served.
bool ProcessingWorkshop::_rests() const {
    return station()["kind"] == "processing_bench" && _front.game.cycle.phase == "open";
}

// Empty means that work is allowed. The produce button, quick_add() and _produce() depend on it.
// The bench's rest is told first, because it says when work can go on.
std::string ProcessingWorkshop::closed() const {
    if (_rests()) return "清晨或关店后可加工。";
    return is_idle() ? "" : "当前不能操作加工台。";
}

std::string ProcessingWorkshop::full() const {
    return StoveCooking::why_full(_front.game.state, grid(),
                                  "台内空间不足，把成品或多余物品拖出来，就有地方了。");
}

// Something put in is a new action, so the text about the last goods gives way to the present
// plan.
void ProcessingWorkshop::came_in(Int) { _delivery.clear(); }

void ProcessingWorkshop::notice(Notice notice) {
    WorkshopWindow::notice(notice);
    // A window that was hidden doesn't greet the player with old news when it is shown again.
    if (notice == Notice::hidden) _delivery.clear();
}

// The line below

std::string ProcessingWorkshop::_missing() const {
    // With a reason in the plan its error stands alone, and no list of materials is added.
    if (!_recipe || _supplies.enough || _plan["reason"] != "") return "";
    std::vector<std::string> parts;
    const Dict needed = Production::requirements(*_recipe, _batches);
    for (const auto& [kind, units] : needed.dict()) {
        const std::string material(kind.text());
        // A need of 300 with 120 in stock reports 180; a need that is met is left out.
        const Int missing = units.whole() - _supplies.stock[kind].whole();
        if (missing <= 0) continue;
        const std::string unit = _unit(material);
        const std::string amount = unit == "g"    ? format_text("%d 克", missing)
                                   : unit == "ml" ? format_text("%d 毫升", missing)
                                                  : format_text("×%d", missing);
        parts.push_back(_called(material) + " " + amount);
    }
    return "\n还缺：" + joined(parts, "、");
}

// When bottles that the stove has emptied leave no room for what it still needs.
std::string ProcessingWorkshop::_crowding() const {
    if (!_recipe || _supplies.enough) return "";
    const GameState& state = _front.game.state;
    const Dict needed = Production::requirements(*_recipe, _batches);
    // A need passes when its stock suffices or when a free spot for its kind is left. One need
    // that has neither is enough to call the station crowded.
    const bool has_room = std::ranges::all_of(needed.dict(), [&](const auto& need) {
        return _supplies.stock[need.key].whole() >= need.value.whole() ||
               state.first_spot(std::string(need.key.text()), grid()).cell != GameState::NO_CELL;
    });
    // No text of its own is offered here, unlike in full(). _status() skips an empty result and
    // goes on to its next question.
    return has_room ? "" : StoveCooking::why_full(state, grid(), "");
}

// The first case that applies is told, so the order is one of urgency: fresh goods, a blocked
// save, closed hours, lack of room, then the plan.
std::string ProcessingWorkshop::_status() const {
    const Main& game = _front.game;
    if (!_delivery.empty()) return _delivery;
    if (game.save_blocked()) return "存档需要处理，打开电话查看保存提示后再加工吧。";
    if (_rests() || game.cycle.is_away()) return "清晨或关店后可加工。";
    if (const std::string crowding = _crowding(); !crowding.empty())
        return crowding + "\n点「管理」，再点「物品」。";
    if (!_recipe && !game.state.contents(grid()).empty())  // since he closed the game, say
        return _plan["error"].text() + "\n里面还放着东西：点「管理」，再点「物品」。";
    // Past this line _recipe is set: without one, show() has put its hint into the error. The
    // lines below may therefore use the pointer.
    if (const std::string& error = _plan["error"]; !error.empty()) return error + _missing();
    return format_text("材料齐备 · %s ×%d", name_of(_recipe->output),
                       units_made(station()["kind"], *_recipe, _batches));
}

// Work

void ProcessingWorkshop::_add_batches() {
    const Int most = Production::batch_limit(station());
    _batches = std::min(_batches, most);
    // A station limited to one batch gets no step buttons, as there is nothing to choose.
    if (most == 1) return;
    auto add_step = [&](const char* caption, const char* name, Int next) {
        auto& step = add_button(caption, name, [this, next] { select_recipe(_recipe->id, next); });
        step.across = Fit();
        // Being off without a recipe is also what guards _recipe in the handler. With a limit of
        // 5, minus is off at 1 and plus is off at 5.
        step.set_enabled(_recipe && next >= 1 && next <= most);
    };
    add_step("−", "BatchMinus", _batches - 1);
    auto& amount = buttons->add<Label>(format_text("%d", _batches), Font{20}, "BatchAmount");
    amount.set_least_size({24, 0});
    amount.align = amount.align_down = Align::center;
    add_step("＋", "BatchPlus", _batches + 1);
}

bool ProcessingWorkshop::can_quick_add() const {
    // The plan's error is not asked about, since missing materials are what this action is meant
    // to cure; a reason does stop it.
    return _recipe && closed().empty() && _plan["reason"] == "";
}

void ProcessingWorkshop::quick_add() {
    if (!can_quick_add()) return;
    _delivery.clear();
    Main& game = _front.game;
    const bool done = _front.perform(
        [&] { return StationActions::quick_add(game.cycle, game.save_store, owner, _recipe->id, _batches); });
    if (done) _front.toast("已添加店内可用材料。");
}

void ProcessingWorkshop::_produce() {
    // The plan's own error isn't tested again here; the button is off while there is one.
    if (!_recipe || !closed().empty()) return;
    _delivery.clear();
    Main& game = _front.game;
    const GameState& state = game.state;
    // Taken before the work, because state is a live reference. If next_uid goes from 40 to 42,
    // the new things are 40 and 41.
    const Int first_new = state.next_uid;
    // The amounts before the work, for describe() to compare with those after it; read later, they
    // would already include the goods.
    const Dict before = OutputStorage::quantities(state);
    if (!_front.perform([&] { return StationActions::produce(game.cycle, game.save_store, _plan); })) return;
    _delivery = OutputStorage::describe(state, first_new, before);
    // Stops at the first new thing with weapon traits and shows that one; other goods are covered
    // by the delivery text alone.
    for (Int uid = first_new; uid < state.next_uid; ++uid)
        if (state.item(uid)["state"].has("weapon_traits")) return _show_weapon(uid);
}

// A new weapon is looked at: no two are alike.
void ProcessingWorkshop::_show_weapon(Int uid) {
    const GameState& state = _front.game.state;
    const Value weapon = state.item(uid);
    Column& page = _front.open_popup({.width = 320, .top = PopupShape::MIDDLE}, "制造完成");
    // The popup takes the player's eye off the workshop's status line, so the delivery is told
    // here too.
    _front.toast(_delivery);
    _front.windows.make_way(owner);
    page.add<PictureView>(ShopArt::item_texture(weapon), MADE).across = Fit::center();
    _front.label(page, name_of(weapon["kind"]), 22, "CraftedWeapon").align = Align::center;
    TraitBadges::attach(page, _front, weapon);
    _front.label(page, format_text("制造经验 +%d · 制造 %d级", Blueprints::experience(weapon["kind"]),
                                   Proficiency::level(state, "craft")));
    // The handler holds front and not this, so it doesn't need the workshop window to exist when
    // it is pressed.
    FacilityButtonStyle::apply(_front.button(_front.popup.fixed_footer(), "收好", "KeepCrafted",
                                             [&front = _front] { front.close_popup(false); }),
                               Role::primary);
}
