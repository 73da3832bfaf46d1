#include "screens/plain/plain_shop.h"

#include <algorithm>

#include "base/text.h"
#include "engine/scene.h"
#include "rules/business/weekly_business.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/fishing_inventory.h"
#include "rules/items/living_resources.h"
#include "rules/items/storage_rules.h"
#include "rules/menu/new_shop.h"
#include "rules/menu/opening_profiles.h"
#include "rules/trade/trading.h"
#include "rules/trips/carried.h"
#include "screens/day/rent_ending.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/kit/illustrated_grid.h"
#include "screens/kit/smooth_scroll.h"
#include "screens/plain/plain_counter.h"
#include "screens/plain/plain_tables.h"

static constexpr float MARGIN = 16, GAP = 10;
static constexpr double ECHO_SECONDS = 3;
static constexpr int EXIT_LAYER = 170;  // over the end of the lease, too
static constexpr const char* UNSAFE = "当前不能安全保存，请先处理存档提示。";

namespace {

// As wide as fingers need it, and never small.
class GridPlace : public Control {
public:
    GridPlace() : Control("GridPlace"), grid(add<IllustratedGrid>("ShopGrid")) {}
    IllustratedGrid& grid;

protected:
    float content_height(float width) const override { return std::max(280.f, _fitted(width).y); }
    void arrange() override {
        const Cell cells = grid.dimensions();
        const float edge = std::min(size().x / static_cast<float>(std::max<Int>(cells.x, 1)),
                                    size().y / static_cast<float>(std::max<Int>(cells.y, 1)));
        put(grid, {{}, cells * edge});
    }

private:
    Size _fitted(float width) const {
        constexpr float WIDEST = 90;
        const Cell cells = grid.dimensions();
        return cells * std::min(WIDEST, width / static_cast<float>(std::max<Int>(cells.x, 1)));
    }
};

Theme look() {
    Theme theme;
    theme.label.font = theme.button.font = Font{17};
    theme.button.least = Size{48, 48};
    return theme;
}

}  // namespace

PlainShop::PlainShop(SaveStore store) : Main("PlainShop", std::move(store)) {
    // What a new shop would be like: the one that can't be read stays on the disk until he agrees to that.
    if (save_blocked()) cycle.restore(NewShop::plain_first_morning());
    bring_up_to_date();
    _build();
}

PlainShop::PlainShop(SaveStore store, const SaveSnapshot& first_morning)
    : Main("PlainShop", std::move(store), first_morning) {
    _build();
}

// The column

static Label* add_line(Column& parent, const char* name) {
    auto& line = parent.add<Label>("", name);
    line.wrap();
    return &line;
}

void PlainShop::_build() {
    fill();
    looks_first = true;
    _column = &add<SmoothScroll>("PlainColumn");
    _column->fill();
    _column->set_theme(look());
    auto& column = _column->add<Margins>(Sides{MARGIN, MARGIN}).add<Column>(GAP);
    column.add<Label>("Kestravin", Font{28});
    _status = add_line(column, "Status");
    _day = &column.add<PlainPanelView>(*this, "Day");
    _news = add_line(column, "DayMessage");
    _news->set_visible(false);
    _saved = add_line(column, "SaveLine");
    _tabs = &column.add<PlainPanelView>(*this, "Tabs");

    _add_things(column);
    _counter = &column.add<PlainCounter>(*this);
    _counter->set_visible(false);
    auto& above = add<Margins>(Sides{MARGIN, MARGIN});
    above.fill();
    _echo = &above.add<Column>().add<Panel>("Echo");
    _echo->add<Label>().wrap();
    _echo->touch = Touch::ignore;
    _echo->set_visible(false);
    _add_outside();
    on(cycle.proficiency_leveled, [this](const std::string& learnt) { _learnt = "\n" + learnt; });
    show_save_warning();
    begin();
    later([this] {
        if (const std::string lost = defeat_of_today(); !lost.empty()) tell(About::day, lost);
        if (const std::string told = bring_gear_up_to_date(); !told.empty()) tell(About::things, told);
    });
}

void PlainShop::_add_things(Column& column) {
    _things = &column.add<Column>(GAP, "Things");
    _plans = &_things->add<PlainPanelView>(*this, "Plans");
    _display = add_line(*_things, "Display");
    _ways = &_things->add<PlainPanelView>(*this, "Ways");
    _location = add_line(*_things, "Location");
    _facility = &_things->add<PlainPanelView>(*this, "Facility");
    _grid = &_things->add<GridPlace>().grid;
    on(_grid->cell_selected, [this](Cell cell) { _tap(cell); });
    _thing = &_things->add<PlainPanelView>(*this, "Thing");
    _message = add_line(*_things, "Message");
    _hint("点选设施后打开，或把物品移动到空格。");
}

void PlainShop::_add_outside() {
    _outside = &add<ExplorationPanel>(*this);
    on(_outside->opened, [this] { _column->set_visible(false); });
    on(_outside->closed, [this](const std::string& told) {
        _column->set_visible(true);
        tell(About::day, told);
        look_into("shop");
        serve(false);
    });
    on(_outside->backpack_wanted, [this] { PlainTables::ask_order(*this, "bag"); });
}

bool PlainShop::is_seen() const { return _column->on_screen() || _outside->on_screen(); }
bool PlainShop::occupied() const { return busy() || _outside->is_playing(); }

void PlainShop::draw(Canvas& canvas) {
    static const Color WALL = 0x18211c;
    canvas.rectangle({{}, size()}, WALL);
}

void PlainShop::show_world() {
    if (_rent_ending) return;
    _outside->refresh();  // it opens by itself when he is out in the town
    if (_column->visible()) _show_column();
    if (cycle.weekly().ended()) _rent_ending = &add<RentEnding>(*this, false);
}

void PlainShop::_show_column() {
    Weak<Control> touched = _touched;
    const float before = touched ? touched->window_rect().position.y : 0;

    static const Dict PHASES{{"morning", "清晨"}, {"open", "营业中"}, {"evening", "晚间"}};
    _status->set_text(format_text("第 %d 天 · %s · 现金 %d\n%s", state.day, PHASES[cycle.phase], state.cash,
                                  cycle.weekly().reminder()));
    _day->show(&PlainTables::DAY);
    _tabs->show(&PlainTables::TABS);
    if (_things->visible()) _show_things();
    _counter->refresh();

    if (touched && touched->on_screen())
        _column->set_offset(_column->offset() + Point{0, touched->window_rect().position.y - before});
}

void PlainShop::_forget_what_is_gone() {
    if (!state.inventories.has(inventory)) look_into("shop");
    if (!state.has_item(chosen)) chosen = 0;
    if (!state.has_item(moving)) moving = 0;
}

void PlainShop::_show_things() {
    _forget_what_is_gone();
    const bool is_shop = inventory == "shop";
    const Value& owner = state.owner_of(inventory);
    // The sign that says what the shop buys is hung up in the ordinary game.
    _display->set_text(replaced(trading.display_description(), "、求购招牌", ""));
    _plans->show(_open_plans);
    _ways->show(&PlainTables::WAYS);
    _location->set_text(is_shop ? "店铺" : "店铺  ›  " + grid_name(inventory));
    _facility->show(is_shop ? nullptr : PlainTables::facility(*this, owner), owner);
    const Cell cells = state.inventories[inventory]["size"].cell(), before = _grid->dimensions();
    _grid->show_inventory(cells, state.contents(inventory), chosen, state.day);
    if (cells != before) _grid->measure_again();
    const Value& thing = state.item(moving > 0 ? moving : chosen);
    _thing->show(&PlainTables::thing(*this, thing), thing);
}

// Everything but the finger's own place may move.
void PlainShop::first_look(PointerEvent& event) {
    if (!event.is_press()) return;
    Control* met = Scene::get().control_at(event.window);
    _touched = met && met->is_inside(*_column) && met != _column ? Weak<Control>(*met) : Weak<Control>();
}

// Choosing and moving

void PlainShop::look_into(const std::string& where) {
    inventory = where;
    bed = GameState::NO_CELL;
    chosen = 0;
    _hint(moving > 0 ? "选择目的格放置物品。" : "");
    refresh();
}

void PlainShop::choose(Int uid) {
    chosen = uid;
    refresh();
}

void PlainShop::pick_out(Int uid) {
    choose(uid);
    tell(About::things,
         format_text("选中了%s，能做的事在格子下面。", LivingResources::display_name(state.item(uid))));
}

void PlainShop::begin_move() {
    moving = chosen;
    turned = state.item(chosen)["rotated"].flag();
    refresh();
}

void PlainShop::turn() {
    turned = !turned;
    tell(About::things, format_text("放置方向：%s", turned ? "横向" : "默认"));
}

void PlainShop::cancel_move() {
    moving = 0;
    tell(About::things, "已取消，物品仍在原处。");
    refresh();
}

void PlainShop::_tap(Cell cell) {
    bed = state.inventory_kind(inventory) == "soil" ? cell : GameState::NO_CELL;
    if (moving > 0) return _put_down(cell);
    choose(state.item_at(inventory, cell));
    _hint(StorageRules::is_kept(state.item(chosen)) ? "这件物品已留用，不会误售。" : "");
}

void PlainShop::_put_down(Cell cell) {
    const Int there = state.item_at(inventory, cell, moving);
    const bool done = change("已放好。", [&](DayCycle& copy) {
        return there > 0 ? copy.state.merge_items(moving, there)
                         : copy.state.move_item(moving, inventory, cell, turned);
    });
    if (!done) return;
    choose(state.has_item(moving) ? moving : there);
    moving = 0;
}

std::string PlainShop::place_name(const std::string& where) const {
    if (where == "shop") return "店铺";
    const Value& owner = state.owner_of(where);
    if (owner.is_nothing()) return grid_name(where);
    const std::string name = state.inventory_name(owner["inner"]);
    const auto is_alike = [&](const Value& other) { return other["kind"] == owner["kind"]; };
    const bool is_the_only_one = std::ranges::count_if(state.contents("shop"), is_alike) <= 1;
    return is_the_only_one ? name : format_text("%s #%d", name, owner["uid"]);
}

std::string PlainShop::grid_name(const std::string& where) const {
    const bool is_on_him = is_one_of(where, {"hands", "worn"});
    return is_on_him ? "身上" : Carried::inventory_name(state, where);
}

List PlainShop::places(std::initializer_list<std::string_view> kinds) const {
    List places;
    for (const Value& item : state.contents("shop")) {
        const std::string& inner = item["inner"];
        if (!inner.empty() && is_one_of(state.inventory_kind(inner), kinds)) places.push(inner);
    }
    return places;
}

bool PlainShop::is_serving() const { return _counter->visible(); }

void PlainShop::serve(bool at_counter) {
    if (at_counter && moving > 0) cancel_move();
    _things->set_visible(!at_counter);
    _counter->set_visible(at_counter);
    refresh();
}

void PlainShop::open_plans(const PlainPanel* panel) {
    _open_plans = panel;
    serve(false);
}

// Steps

void PlainShop::_hint(const std::string& text) {
    _message->set_text(text);
    _message->set_visible(!text.empty());
}

Label& PlainShop::_line(About about) const {
    if (about == About::counter) return _counter->message();
    return about == About::day ? *_news : *_message;
}

// The line may lie far from the button that was pressed. Then it is read at the head of the window, too.
void PlainShop::tell(About about, const std::string& text) {
    Label& line = _line(about);
    line.set_text(text);
    line.set_visible(!text.empty());
    _echo->set_visible(false);
    _echoing.stop();
    if (!text.empty()) _echoing = run(_repeat_out_of_sight(line));
}

Routine PlainShop::_repeat_out_of_sight(Label& line) {
    co_await next_frame();  // everything has its place again
    const Rect window = _column->window_rect(), place = line.window_rect();
    const bool is_read = place.top() >= window.top() && place.bottom() <= window.bottom();
    if (is_read || !line.on_screen()) co_return;
    static_cast<Label&>(*_echo->children()[0]).set_text(line.text());
    _echo->set_visible(true);
    co_await seconds(ECHO_SECONDS);
    _echo->set_visible(false);
}

bool PlainShop::take(About about, const Words& words, const std::function<std::string()>& step) {
    _learnt.clear();
    const std::string refusal = save_blocked() ? UNSAFE : perform(step);
    tell(about, refusal.empty() ? words.done + _learnt : words.refused + refusal);
    if (refusal.empty())
        _show_saved(words.saved);
    else if (!words.unsaved.empty())
        _saved->set_text(words.unsaved + refusal);
    return refusal.empty();
}

bool PlainShop::change(About about, const std::string& done, const DayCycle::Operation& rule) {
    return take(about, {.done = done}, [&] { return cycle.act(save_store, rule); });
}

bool PlainShop::explore(About about, const Words& words, const std::string& action, const Value& argument) {
    return take(about, words, [&] { return explore_action(cycle, save_store, action, argument); });
}

void PlainShop::_show_saved(const std::string& how) {
    _saved->set_text(format_text("%s · 第 %d 天", how, state.day));
}

void PlainShop::show_save_warning() {
    if (last_save_error().empty())
        _show_saved("已保存");
    else
        _saved->set_text(last_save_error());
    _outside->show_save_warning();
}

// Questions

ExplorationConfirmation& PlainShop::ask(Question question, const std::string& obstacle,
                                        std::function<void()> accepted) {
    if (!obstacle.empty()) question.text += "\n" + obstacle;
    auto& dialog = ExplorationConfirmation::ask(*this, question, std::move(accepted));
    dialog.accept_button().set_enabled(obstacle.empty() && can_act());
    return dialog;
}

void PlainShop::inform(const std::string& title, const std::string& text) {
    ask({.name = "Notice", .title = title, .text = text, .cancel = "知道了"}, "", [] {})
        .accept_button()
        .set_visible(false);
}

void PlainShop::preview_day() {
    if (save_blocked()) return tell(About::day, "原存档无法读取，请先处理存档或确认重新开始。");
    const Settlement night = cycle.night_preview();
    if (!night.error.empty()) return tell(About::day, night.error);
    const bool lease_ends = cycle.weekly().missing_tonight() > 0;
    std::string text;  // what he can still prevent comes first: the list may be long
    if (!lease_ends)
        for (const std::string& warning :
             {cycle.survival().rest_hint(), FishingInventory::lost_tonight(state)})
            if (!warning.empty()) text += warning + "\n\n";
    text += "预计清晨结果（按当前物资安排）：\n\n" + joined(night.news.lines(), "\n\n") +
            (lease_ends ? "" : "\n\n确认休息后进入下一天；缺少供给的生产会暂停。");
    ask({.name = "Rest", .title = "结束一天", .text = text, .accept = "确认休息", .cancel = "继续整理"}, "",
        [this] { _finish_day(); });
}

void PlainShop::_finish_day() {
    if (!take(About::day, {.done = "新的一天开始了。"}, [this] { return cycle.finish_day(save_store); }))
        return;
    moving = 0;
    serve(false);
    if (!cycle.weekly().ended()) return show_report();
    _rent_ending = &add<RentEnding>(*this, true);
}

void PlainShop::show_report() {
    std::string text = format_text("第 %d 天\n", state.day);
    for (const Value& line : cycle.morning_report.list()) text += "\n" + line.text();
    inform("清晨记录", text);
}

void PlainShop::restart() {
    std::string text = "确认后会用第 1 天的新店铺替换当前进度。";
    if (!save_blocked())
        text = format_text(
            "这家店铺（%s · 第 %d 天 · 现金 %d）会被第 1 天的新店铺替换，"
            "从「我的店铺」里消失，无法找回。",
            OpeningProfiles::name_in(Dict{{"inventories", state.inventories}}), state.day, state.cash);
    ask({.name = "Restart", .title = "重新开始", .text = text}, "",
        [this] {
            if (std::string refusal = start_over(NewShop::plain_first_morning()); !refusal.empty())
                return tell(About::day, refusal);
            moving = 0;
            _open_plans = nullptr;
            _counter->destination = "shop";
            look_into("shop");
            serve(false);
            tell(About::day, "新店铺准备好了。");
            show_save_warning();
        })
        .accept_button()
        .set_enabled(!busy());  // also where nothing can be read
}

// Leaving

bool PlainShop::back() {
    const bool was_moving = moving > 0;
    if (was_moving) cancel_move();
    return busy() || was_moving;
}

// Who closes the window while he is asked has answered.
bool PlainShop::may_close() {
    const std::string refusal = save_before_leaving();
    if (refusal.empty() || find<Control>("ExitUnsaved")) return true;
    ExplorationConfirmation::ask(*this,
                                 {.name = "ExitUnsaved",
                                  .title = "没能保存",
                                  .text = refusal + "\n也可以直接退出，下次从上一份存档继续。",
                                  .accept = "不再保存，直接退出",
                                  .cancel = "继续游玩",
                                  .layer = EXIT_LAYER},
                                 [] { Scene::get().close(); });
    return false;
}
