/*
 * Leads a new player through the shop step by step: a card tells the step, what it needs glows,
 * and other touches are held back while the step can be done. A beat of the screen watch, a press
 * or refresh() leads to _look(), which moves the record in _front.guidance on, begins a new step
 * if there is one, fetches the hint and places the card. The drawing, covers() and the placing of
 * the card share that _hint, so they agree on what is open to the player. The record in guidance
 * decides the step, and _step follows it.
 */
#include "screens/guide/new_player_guide.h"

#include <numbers>

#include "base/text.h"
#include "engine/scene.h"
#include "rules/facilities/tool_actions.h"
#include "rules/guide/new_player_course.h"
#include "rules/guide/tutorial_progress.h"
#include "rules/items/item_catalog.h"
#include "rules/livestock/animal_products.h"
#include "rules/trade/dialogue_copy.h"
#include "rules/trade/trading.h"
#include "screens/day/main.h"
#include "screens/day/rest_transition.h"
#include "screens/guide/guide_record.h"
#include "screens/guide/places.h"
#include "screens/guide/screen_watch.h"
#include "screens/kit/dialogue_reveal.h"
#include "screens/kit/dialogue_theme.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/livestock/animal_management.h"
#include "screens/shop/container_windows.h"
#include "screens/shop/shop_floor.h"
#include "screens/shop/shop_front.h"
#include "screens/shop/shop_notices.h"
#include "screens/shop/shop_room.h"
#include "screens/shop/shop_stage.h"
#include "screens/trade/counter_trade.h"
#include "screens/trade/customer_speech.h"

using TutorialProgress::record_of;

// Both are compared with _idle. At 6 the hint is fetched again with more help, at 12 the moving
// help is drawn. TRIES refusals in one step bring both without the wait.
static constexpr double SHOWS_HOW = 12, TELLS_AGAIN = 6;  // seconds without a step
static constexpr int TRIES = 2;
static constexpr float BEYOND = 2000;  // the canvas, to the window's edges
static constexpr float CARD_WIDTH = 236, LOWEST = 852;

NewPlayerGuide::NewPlayerGuide(ShopFront& front)
    : Control("NewPlayerGuide"), _front(front), _watch(add<ScreenWatch>()) {
    // Reaching 2000 past its parent on each side, this control has an origin far from the
    // window's. Rects from the window have to go through _own() before they are drawn or compared
    // with the card.
    stretch({0, 0, 1, 1}, {-BEYOND, -BEYOND, BEYOND, BEYOND});
    clips = true;  // what it doesn't cover, its card doesn't either
    looks_first = true;
    set_visible(false);
    join(RestTransition::NOT_AT_NIGHT);
    _build_card();
    on(_watch.beat, [this](bool changed) { _beat(changed); });
    later([this] {
        // The stored record is replaced by its migrated form, if there is one that differs. An
        // empty or equal result writes nothing.
        const Dict now = TutorialProgress::migrated(_front.game.state);
        if (!now.empty() && !(now == _front.guidance.now())) _front.guidance.change(now);
    });
}

void NewPlayerGuide::_build_card() {
    _card = &add<Panel>(DialogueTheme::frame(), "GuideCard");
    auto& column = _card->add<Column>(6.f);
    auto& heading = column.add<Row>(8.f);
    _title = &heading.add<Label>("", Font{15, true}, "GuideTitle");
    _title->fill_row();
    DialogueTheme::text(*_title);
    // finish() is put off with later(), so it doesn't hide the card from within the handler of its
    // own button.
    _skip = &heading.add<TouchActionButton>("暂时跳过", "GuideSkip", [this] { later([this] { finish(); }); });
    ShopMenuStyle::action(*_skip);
    _skip->style->font = Font{15};
    _skip->set_least_size({88, 44});
    _note = &column.add<Label>("", Font{16}, "GuideNote");
    _note->wrap();
    DialogueTheme::text(*_note);
    _reveal_text = &DialogueReveal::attach(*_note, true, _card);
}

bool NewPlayerGuide::active() const { return _front.guidance.now()["active"].flag(); }

// Steps

// A question, or the settings, over all of the shop.
static bool is_covered(const Control& shop) {
    // Probes one point just inside the shop's top left corner and climbs from the control there to
    // the nearest layer. The shop itself must not lie within a layer, or it would count as covered
    // all the time.
    const Control* top = Scene::get().control_at(shop.window_rect().position + Point{2, 2});
    while (top && !top->as_layer()) top = top->parent_control();
    return top != nullptr;
}

bool NewPlayerGuide::_is_shown() const {
    return active() && !_front.game.cycle.is_away() && _front.popup.talk() != PopupShape::Talk::hushed &&
           !is_covered(_front);
}

// The watch runs just while the course is active. _look() follows in either case, since it also
// hides the guide once the course has been put away.
void NewPlayerGuide::refresh() {
    _watch.watch(active());
    _look();
}

void NewPlayerGuide::_beat(bool changed) {
    // Idle time counts while the player could really act. Speech, a running scene, a drag, an
    // unsaved record or a lost focus stop the count without setting it back.
    const bool waits = _has_focus && visible() && !_front.speech.visible() && !_front.scene_busy() &&
                       !Scene::get().dragging() && _front.guidance.problem().empty();
    const double before = _idle;
    if (waits) _idle += ScreenWatch::BEAT;
    _clock += ScreenWatch::BEAT;
    // Comparing the time before and after the beat catches the crossing once: from 5.9 to 6.1 it
    // looks again, from 6.1 to 6.3 it doesn't.
    if (changed || (before < TELLS_AGAIN && _idle >= TELLS_AGAIN)) _look();
    if (visible() && !_hint.places.empty()) _watch.pulse();
}

bool NewPlayerGuide::_may_go_on() const {
    return _front.can_act() && _front.guidance.problem().empty() && !_front.speech.visible() &&
           !Scene::get().dragging();
}

// Brings the record to the step that the state of the game calls for. If the change isn't accepted
// the method leaves at once, so the farewell appears only after the end of the course has been
// recorded.
void NewPlayerGuide::_go_on() {
    const GameState& state = _front.game.state;
    const std::string next = NewPlayerCourse::next_step(_front.game.cycle);
    if (next == NewPlayerCourse::step_of(_front.guidance.now())) return;
    // The end waits until the message has been cleared, by its reading time, by a page the player
    // opens, or by end_if_over().
    if (next == "done" && !_message.empty()) return;  // the morning's news come first
    // Read before the change below, which puts another record in place of this one.
    const bool is_basic = _front.guidance.now()["course"] == "basic";
    if (!_front.guidance.change(NewPlayerCourse::at_step(state, next)) || next != "done") return;
    set_visible(false);
    _front.toast(is_basic ? "基础操作学会了，可以自由经营；其他玩法首次使用时再教。"
                          : DialogueCopy::line("S299"));
}

// Works out the whole display from the state of the screen. Visibility comes first, then progress,
// then the hint, and the card is placed last because its height depends on the text.
void NewPlayerGuide::_look() {
    if (_looking) return;
    set_visible(_is_shown());
    if (!visible()) return;
    if (_may_go_on()) _go_on();
    // _go_on() may just have ended the course.
    if (!active()) return;
    const std::string step = NewPlayerCourse::step_of(_front.guidance.now());
    if (_step != step) _begin_step(step);
    // Keeps the guide the last child of its parent, above its siblings. During a drag the order of
    // the children is left alone.
    if (!Scene::get().dragging() && index() + 1 != std::ssize(parent()->children())) raise();

    // While this is set covers() answers false, so a search for controls on the screen finds what
    // lies under the guide and not the guide. It also stops _look() from entering itself.
    _looking = true;
    // Once given, help stays on even when a success sets _idle back to 0. _begin_step() takes it
    // away again.
    _is_helped |= _idle >= TELLS_AGAIN || _failures >= TRIES;  // to the end of the step
    _hint = CourseHint::now(_front, _is_helped);
    _looking = false;
    // Asked anew after _go_on(), which may have held back the end because of a message. Nothing
    // should glow then, though the record still names the old step.
    const bool is_over = NewPlayerCourse::next_step(_front.game.cycle) == "done";
    const bool is_stuck = !_front.guidance.problem().empty() || _front.game.save_blocked();
    if (_front.scene_busy() || is_over || is_stuck) _hint.places.clear();  // the step may long be done
    // The whole hint is replaced, so the fields not named here return to their defaults and
    // nothing of the step's own hint remains.
    if (_front.speech.waits_for_tap())
        _hint = {.text = "轻点屏幕，听完客人的话。",
                 .places = {Places::shown(_front.speech, "CustomerDialogue")->window_rect()}};
    _card->set_visible(!_front.scene_busy() || !_message.empty());  // he watches, and the step may be over
    _title->set_text(NewPlayerCourse::title_of(_front.guidance.now()));
    _skip->set_enabled(_front.game.can_act());
    // A message that arrived while a page was open stays on the card. One that arrived before is
    // dropped as soon as a page opens.
    if (_front.popup.visible() && !_told_over_page) _message.clear();  // he has gone on to something else
    const std::string text = _text(_hint.text);
    _reveal_text->present(text, _step);
    // Just the step's own text is left to unfold by itself. Notices and warnings about saving are
    // finished at once.
    if (text != _hint.text) _reveal_text->finish();
    _place_card();
}

// What matters more than the step.
std::string NewPlayerGuide::_text(const std::string& text) const {
    // The first that applies wins: a notice, then a blocked save, then a record that couldn't be
    // saved, and last the step.
    if (!_message.empty()) return _message;
    if (_front.game.save_blocked()) return "存档受保护，请先在电话里查看保存提示。";
    if (!_front.guidance.problem().empty()) return "保存未成功，引导暂未推进；到电话里点「引导帮助」重试。";
    return text;
}

void NewPlayerGuide::_begin_step(const std::string& step) {
    // With _step still empty this is the first step since the guide was built, and a notice that
    // came before it is kept.
    if (!_step.empty()) _message.clear();  // it was about the step before
    _step = step;
    // Idle time, refusals and help belong to one step. Carried over, they would show help for a
    // new step before the player has tried it.
    _idle = 0;
    _failures = 0;
    _is_helped = false;
    if (step == "offer") _reveal(TutorialProgress::sale_item(_front.game.trading));
    if (step == "display") _reveal(NewPlayerCourse::display_item(_front.game.state));
    if (step == "sign") _front.close_popup(false);
    _make_way(step == "open" || step == "close" || step == "rest");
    _change_window(step);
}

// Of the animals' windows, if one is open, the one from which the step begins.
void NewPlayerGuide::_change_window(const std::string& step) {
    const Int home = NewPlayerCourse::animals(_front.game.state);
    // An animals' window that is closed stays closed. The step merely brings one that is already
    // open to its management page.
    if ((step == "feeder" || step == "products") && _front.windows.is_open(home))
        AnimalManagement::open(_front, home);
}

// Windows go down while the shutter matters, and come back.
void NewPlayerGuide::_make_way(bool down) {
    static constexpr float BELOW_SHUTTER = 360;
    for (FloatingFrame* window : _front.open_windows()) {
        if (window == &_front.popup) continue;
        const auto home = _homes.find(window->name);
        // The place is noted when a window is first moved, under its name. A window at height 100
        // goes to 360, and if another shutter step follows, the entry already exists and 100 isn't
        // overwritten by 360.
        if (down && home == _homes.end()) {
            _homes[window->name] = window->position();
            window->move({window->position().x, BELOW_SHUTTER});
        } else if (!down && home != _homes.end()) {
            window->move(home->second);
        }
    }
    if (!down) _homes.clear();
}

// What is told

void NewPlayerGuide::record(const std::string& event, Int owner) {
    const GameState& state = _front.game.state;
    const Value before = _front.guidance.now();
    // An event is written once. Later calls, calls without an active course and calls while a save
    // problem is pending leave the record as it is.
    if (!active() || before[event].flag() || !_front.guidance.problem().empty()) return;
    // Owner 0 means that the event has no animals' home. Any other owner has to be the home that
    // the course follows, so caring for a second cage doesn't advance the lesson.
    if (owner != 0 && owner != NewPlayerCourse::animals(state)) return;
    if (event == "sign" && _step != "sign" && _step != "display") return;
    Dict next = before;
    next.set(event, true);
    _front.guidance.change(next);
}

void NewPlayerGuide::opened_inventory(const std::string& inventory) {
    static const std::pair<std::string_view, const char*> EVENTS[] = {{"cage", "animal"},
                                                                      {"coop", "animal"},
                                                                      {"feeder", "feeder"},
                                                                      {"egg_bin", "products"},
                                                                      {"manure_bin", "products"}};
    const Value grid = _front.game.state.inventories[inventory];
    // Grids without an owner are skipped here, because record() takes owner 0 as "no home to
    // compare" and would accept them.
    for (const auto& [kind, event] : EVENTS)
        if (grid["kind"] == kind && grid["owner"].whole() != 0) record(event, grid["owner"].whole());
}

// A success starts the idle time again but leaves the count of refusals, which lasts until the
// next step begins.
void NewPlayerGuide::feedback(const std::string& refusal) {
    if (refusal.empty())
        _idle = 0;
    else
        ++_failures;
}

bool NewPlayerGuide::notify_message(const std::string& text) {
    if (!active() || !_is_shown()) return false;
    // An empty text counts as taken by the card, yet leaves the message that stands there and its
    // reading time alone.
    if (text.empty()) return true;
    _message = text;
    _told_over_page = _front.popup.visible();
    // Without this the timer of an earlier message would run on and clear the new one too soon.
    _message_read.stop();
    _message_read = later(ShopNotices::reading_seconds(text), [this] {
        _message.clear();
        later([this] { _look(); });
    });
    _look();
    return true;
}

// Control

void NewPlayerGuide::resume() {
    const Value record = _front.guidance.now();
    // A finished course has no step to go back to, so it begins again. Otherwise just the active
    // flag changes and what has been learnt stays.
    if (NewPlayerCourse::step_of(record) == "done") return restart();
    Dict next = record;
    next.set("active", true);
    _front.guidance.change(next);
}

// Nothing is put away if the record can't be changed. Lowered windows have to be sent back here,
// because _look() begins no further step once the course is inactive.
void NewPlayerGuide::finish() {
    Dict next = _front.guidance.now();
    next.set("active", false);
    if (!_front.guidance.change(next)) return;
    _make_way(false);
    refresh();
    _front.toast("引导已收起，到电话里点「引导帮助」继续。");
}

void NewPlayerGuide::end_if_over() {
    if (!active() || NewPlayerCourse::next_step(_front.game.cycle) != "done") return;
    // _go_on() refuses to end the course while a message stands, so it has to go first.
    _message.clear();
    _go_on();
}

void NewPlayerGuide::restart() { _front.guidance.change(NewPlayerCourse::begun_again(_front.game.state)); }

void NewPlayerGuide::restart_animals() {
    const GameState& state = _front.game.state;
    if (TutorialProgress::owner(state) == 0) return _front.toast("先在店内放置鼠笼或鸡笼，再来学习照料。");
    _front.guidance.change(NewPlayerCourse::with_animals(state));
}

bool NewPlayerGuide::fold_away() {
    if (!visible()) return false;
    finish();
    return true;
}

// The way to the step

void NewPlayerGuide::_reveal(Int uid) {
    // Uid 0 stands for no such thing. What lies on the shop floor is shown there, anything else by
    // opening the container it is in.
    if (uid == 0) return;
    const Value& thing = _front.game.state.item(uid);
    if (thing["inventory"] == "shop")
        _front.floor.reveal(uid);
    else
        _front.windows.open_container_window(thing["inventory"]);
}

void NewPlayerGuide::_lead_to_sale() {
    const Trading& trading = _front.game.trading;
    // A sale with goods already in the basket needs no search for them, so the transaction opens
    // directly.
    if (trading.mode == "sell" && !trading.basket.empty()) return _front.counter.open_transaction();
    _front.close_popup(false);
    _front.windows.hide_all();
    // Has to follow hide_all(), which would otherwise hide the container window just opened for
    // the item.
    if (_step == "offer" || _step == "second") _reveal(TutorialProgress::sale_item(trading));
}

void NewPlayerGuide::_lead_to_animals() {
    GameState& state = _front.game.state;
    Int home = NewPlayerCourse::animals(state);
    // The course has no home to follow. Another owner of animals takes its place if there is one,
    // and the call ends there, since the changed record may call for a different step.
    if (home == 0) {
        home = TutorialProgress::owner(state);
        if (home == 0) return _front.toast("店内没有笼舍，可以收起引导，准备好后再来。");
        return void(_front.guidance.change(NewPlayerCourse::with_other_animals(state, home)));
    }
    if (_step == "animal" || _step == "manage")
        return _front.windows.open_container_window(state.inner_id(home));
    // Feeding needs two things in view: the supply is revealed first, then the feeder's window
    // opens.
    if (_step == "load_feed") _reveal(NewPlayerCourse::supply_item(state));
    if (_step == "load_feed" || _step == "feed")
        return _front.windows.open_container_window(ToolActions::ensure_feeder(state, home));
    const std::string bin =
        AnimalProducts::inventory_id(home, NewPlayerCourse::product_bin(state.item(home)));
    if (_step == "collect" && !state.contents(bin).empty()) return _front.windows.open_container_window(bin);
    // The bin is empty, so there is nothing to collect yet. The course goes back to "feeder" with
    // today as the care day, and "products" is erased because record() ignores an event that is
    // already set.
    if (_step == "collect") {
        Dict next = NewPlayerCourse::at_step(state, "feeder");
        next.set("care_day", state.day);
        next.erase("products");
        _front.guidance.change(next);
        _front.toast("先检查食物和动物健康；产物会在夜间结算。");
    }
    AnimalManagement::open(_front, home);
}

// Opens what the step needs, at the player's request. Steps that aren't named below go to the
// animals' branch.
void NewPlayerGuide::navigate() {
    // With a save problem pending, the request is used to try the save again and opens nothing.
    if (!_front.guidance.problem().empty()) return _front.guidance.try_again();
    // The record may have moved on since the last look, and the branches below go by _step.
    if (const std::string step = NewPlayerCourse::step_of(_front.guidance.now()); step != _step)
        _begin_step(step);
    if (is_one_of(_step, {"open", "offer", "bell", "second", "close", "rest"}))
        _lead_to_sale();
    else if (_step == "inspect")
        _front.counter.open_customer();
    else if (_step == "confirm")
        _front.counter.open_transaction();
    else if (_step == "sign" || _step == "display") {
        _front.close_popup(false);
        _front.windows.hide_all();
        if (_step == "display") {
            _front.counter.open_sign();
            _reveal(NewPlayerCourse::display_item(_front.game.state));
        }
    } else {
        _lead_to_animals();
    }
    refresh();
    // Makes the moving help show at once. It comes after refresh(), which may begin a new step and
    // set _idle to 0.
    _idle = SHOWS_HOW;
}

// Touches

bool NewPlayerGuide::_is_guided() const {
    // When any of these fails the shade goes and the shop is open to touch, though places may
    // still glow. The step "second" is left open in this way on purpose of the check on its name.
    return visible() && _step != "second" && _hint.is_possible && !_hint.places.empty() &&
           !_front.speech.visible() && _front.guidance.problem().empty() && !_front.game.save_blocked();
}

std::vector<Rect> NewPlayerGuide::_free_pages() const {
    std::vector<Rect> free, glowing;
    for (const FloatingFrame* window : _front.open_windows()) {
        const Rect page = window->window_rect();
        // A glowing place in the title bar doesn't make the page a glowing one, so the page's
        // contents stay free to touch.
        const bool glows = std::ranges::any_of(_hint.places, [&](const Rect& place) {
            return page.contains(place.center()) && !window->title().contains(place.center());
        });
        (glows ? glowing : free).push_back(page);
    }
    std::erase_if(free, [&](const Rect& page) {  // it lies under one that he is led through
        return std::ranges::any_of(
            glowing, [&](const Rect& other) { return Places::area(page.shared_with(other)) > 0; });
    });
    return free;
}

// Takes a point in window coordinates. Besides what glows, the free pages, the settings, the
// telephone and the title bars of open windows stay within reach, so the player can always get at
// these.
bool NewPlayerGuide::_may_touch(Point window) const {
    const auto is_there = [&](const Rect& place) { return place.contains(window); };
    if (std::ranges::any_of(_hint.places, is_there) || std::ranges::any_of(_free_pages(), is_there))
        return true;
    for (const char* always : {"ShopSettings", "Telephone"}) {
        const Control* control = Places::shown(_front.canvas, always);
        if (control && control->window_rect().contains(window)) return true;
    }
    return std::ranges::any_of(_front.open_windows(),
                               [&](const FloatingFrame* frame) { return frame->title().contains(window); });
}

// Decides which touches the guide takes for itself; the rest go to what lies beneath. The point is
// in the guide's own coordinates, as is the card, while the hint's places need it converted to the
// window's.
bool NewPlayerGuide::covers(Point place) const {
    // During a drag nothing is held back, so the thing can be dropped wherever the shop takes it.
    if (_looking || !visible() || Scene::get().dragging()) return false;
    if (_front.speech.is_heard_out()) return _skip->window_rect().contains(window_transform() * place);
    if (_card->visible() && _card->rect().contains(place)) return true;
    return _is_guided() && !_may_touch(window_transform() * place);
}

// A press starts the idle time again and brings the hint up to date. The event isn't marked as
// handled, so this look doesn't use it up.
void NewPlayerGuide::first_look(PointerEvent& event) {
    if (event.phase != PointerPhase::pressed || !visible()) return;
    _idle = 0;
    _look();
}

void NewPlayerGuide::pointer(PointerEvent& event) {
    event.handled = true;
    // A press beside the card has hit the closed part of the shop. The player seems lost, so the
    // moving help comes without the 12 seconds.
    if (event.is_press() && !_card->rect().contains(event.at)) _idle = SHOWS_HOW;
}

void NewPlayerGuide::notice(Notice notice) {
    if (notice == Notice::focus_lost) _has_focus = false;
    if (notice == Notice::focus_gained) _has_focus = true;
    Control::notice(notice);
}

// The card keeps clear of what glows and of open windows, as near to it as it can. When nothing glows, the
// player needs his counter and his goods.

Rect NewPlayerGuide::_own(Rect window) const { return {from_window(window.position), window.size}; }

// Gathers possible corners, moves each into the canvas and takes the cheapest. Distance to the
// anchor costs 1 per unit and hidden area 100, so a free place 300 away costs 300 and beats one 50
// away that hides 4 square units, at 450.
void NewPlayerGuide::_place_card() {
    if (Scene::get().dragging()) return;
    const Rect canvas = _front.canvas.window_rect();
    const Size card{CARD_WIDTH, std::max(72.f, _card->least_height(CARD_WIDTH))};
    const Rect out_of_the_way{canvas.position + Point{200, 650}, {80, 60}};
    const bool is_free = _hint.places.empty();
    const Rect anchor = is_free ? out_of_the_way : _hint.places.front();
    std::vector<Rect> avoided = _hint.places;
    if (_front.game.cycle.phase == "open")
        avoided.push_back(_front.room.stage.window_rect());  // one sees who stands there, and his goods
    if (!_is_guided()) {                                     // he may want any of his own
        const ShopGrid& floor = _front.floor.grid();
        for (const Value& thing : floor.entries())
            avoided.push_back(Scene::get().seen_part(
                floor, Places::on_grid(floor, cell_of(thing), ItemCatalog::item_footprint(thing))));
        for (const char* name : {"ShutterRest", "ShutterExplore"})
            if (const Control* button = Places::shown(_front.canvas, name))
                avoided.push_back(button->window_rect());
    }
    const Control* speech = Places::shown(_front.speech, "CustomerDialogue");
    const Rect words = speech ? speech->window_rect() : Rect();
    std::vector<Point> corners{{anchor.left() - card.x - 16, anchor.center().y - card.y / 2},
                               {anchor.right() + 16, anchor.center().y - card.y / 2},
                               {anchor.center().x - card.x / 2, anchor.top() - card.y - 16},
                               {anchor.center().x - card.x / 2, anchor.bottom() + 16}};
    // Ten heights in two columns give 20 places to fall back on when those next to the anchor are
    // taken. The second column, at 236, is as far right as a card of that width may go.
    for (float y = 40; y <= 760; y += 80)
        for (const float x : {8.f, CARD_WIDTH}) corners.push_back(canvas.position + Point{x, y});
    for (const FloatingFrame* window : _front.open_windows()) {
        const Rect page = window->window_rect();
        avoided.push_back(page);
        corners.insert(corners.end(), {{page.left(), page.top() - card.y - 12},
                                       {page.left(), page.bottom() + 12},
                                       {page.right() + 12, page.top()},
                                       {page.left() - card.x - 12, page.top()}});
    }
    // Clamped before the costs are compared, so each cost is that of the place the card would
    // really take. The card may be at most 816 high, or the upper bound would fall below 36 and
    // std::clamp would have no valid range.
    for (Point& corner : corners) {
        const Point within = corner - canvas.position;
        corner = canvas.position +
                 Point{std::clamp(within.x, 8.f, 472 - card.x), std::clamp(within.y, 36.f, LOWEST - card.y)};
    }
    const auto cost = [&](Point corner) {
        const Rect place{corner, card};
        float sum = distance(place.center(), anchor.center());
        if (is_free) sum += 10 * Places::area(place.shared_with(_front.room.window_rect()));
        // Overlaps are added up, so covering two avoided areas at once costs twice. Each is grown
        // by 8, which keeps a small gap around it.
        for (const Rect& other : avoided) sum += 100 * Places::area(place.shared_with(other.grown(8)));
        sum += 1000 * Places::area(place.shared_with(words));  // he has to read them, whatever else it hides
        return sum;
    };
    // Of equal costs the first corner wins, which favours the four sides of the anchor, listed
    // first.
    _card->place(_own({*std::ranges::min_element(corners, {}, cost), card}));
}

// The shade and the glow

void NewPlayerGuide::_draw_shade(Canvas& canvas) const {
    static constexpr Color SHADE{0.02f, 0.03f, 0.02f, 0.4f};
    // Starts with one rectangle over the whole control and cuts the holes out one by one, so the
    // parts never overlap and the shade is equally dark throughout.
    std::vector<Rect> holes = _free_pages(), shaded{{{}, size()}};
    for (const Rect& place : _hint.places) holes.push_back(place.grown(7));
    for (const Rect& window_hole : holes) {
        std::vector<Rect> left;
        for (const Rect& part : shaded) {
            const Rect hole = _own(window_hole).shared_with(part);
            if (Places::area(hole) <= 0) {
                left.push_back(part);
                continue;
            }
            // Up to four strips remain around a hole. A hole of 20 by 20 in the middle of a part
            // of 100 by 100 leaves two of 100 by 40 above and below and two of 40 by 20 beside it;
            // strips without area are dropped.
            const Rect around[] = {{part.left(), part.top(), part.size.x, hole.top() - part.top()},
                                   {part.left(), hole.bottom(), part.size.x, part.bottom() - hole.bottom()},
                                   {part.left(), hole.top(), hole.left() - part.left(), hole.size.y},
                                   {hole.right(), hole.top(), part.right() - hole.right(), hole.size.y}};
            std::ranges::copy_if(around, std::back_inserter(left),
                                 [](const Rect& rect) { return Places::area(rect) > 0; });
        }
        shaded = std::move(left);
    }
    for (const Rect& part : shaded) canvas.rectangle(part, SHADE);
}

void NewPlayerGuide::_draw_glow(Canvas& canvas, Rect place) const {
    const auto swell = static_cast<float>(std::sin(4 * _clock));
    const float fill = place.size.y > 150 ? 0.25f : 1;  // whoever stands in the doorway keeps his colours
    // Painted from the outside in, grown by 12, 9, 6 and 3. The border's opacity rises from 0.055
    // to 0.1 on the way, so the glow fades outwards.
    for (int layer = 4; layer >= 1; --layer) {
        const float by = 3 * static_cast<float>(layer);
        canvas.box(place.grown(by),
                   Box::flat({1, 0.79f, 0.08f, fill * (0.025f + 0.008f * swell)},
                             {1, 0.83f, 0.12f, 0.04f + 0.015f * static_cast<float>(5 - layer)}, 4, 12 + by));
    }
    canvas.box(place,
               Box::flat({1, 0.84f, 0.16f, fill * 0.13f}, {1, 0.88f, 0.2f, 0.85f + 0.15f * swell}, 3, 12));
}

// How it is done, for who hesitates: the way of a thing that is carried, or a ring that closes.
void NewPlayerGuide::_draw_help(Canvas& canvas) const {
    static constexpr Color GOLD = 0xf3cd75;
    // Needs at least one place, which draw() has checked. For a thing that is carried, the first
    // place is where it lies and the last where it goes.
    const Point from = _own(_hint.places.front()).center(), to = _own(_hint.places.back()).center();
    if (_hint.is_carried && _hint.places.size() > 1) {
        canvas.dashed(from, to, GOLD.faded(0.5f), 2, 8, 8);
        // One round takes 2.4 seconds. The disc arrives after 0.8 of it, at 1.92 seconds, and
        // rests at the goal for the remainder.
        const Point at = between(from, to, smooth_step(0, 0.8, std::fmod(_clock, 2.4) / 2.4));
        canvas.disc(at, 14, GOLD.faded(0.67f));
        canvas.arc(at, 19, 0, 2 * std::numbers::pi_v<float>, Color::WHITE, 2);
        return;
    }
    constexpr float TOP = -std::numbers::pi_v<float> / 2;
    // The ring closes once in 1.5 seconds, starting at the top; after 0.75 seconds half of it is
    // drawn.
    const auto turn = static_cast<float>(std::fmod(_clock, 1.5) / 1.5) * 2 * std::numbers::pi_v<float>;
    canvas.arc(from, 23, TOP, TOP + turn, GOLD, 4);
}

// From the card to what glows. With a window in between it would seem to point at that.
void NewPlayerGuide::_draw_arrow(Canvas& canvas) const {
    static constexpr float STEP = 8;
    const Rect card = _card->rect();
    const Point target = _own(_hint.places.front()).center();
    // Clamping the target to the card gives the card's nearest point to it. If the target lies
    // under the card both are the same, and the return below also avoids dividing by zero.
    const Point base{std::clamp(target.x, card.left(), card.right()),
                     std::clamp(target.y, card.top(), card.bottom())};
    const float way = distance(base, target);
    if (way <= 1) return;
    const Point ahead = (target - base) / way, aside{-ahead.y * 7, ahead.x * 7};
    for (const FloatingFrame* window : _front.open_windows()) {
        const Rect page = _own(window->window_rect());
        // Walks the line in steps of 8 and gives up the arrow if it meets a window. A window that
        // holds the target itself isn't in the way, so it is passed over.
        for (float gone = 0; gone < way && !page.contains(target); gone += STEP)
            if (page.contains(base + ahead * gone)) return;
    }
    canvas.polygon({base + aside, base + ahead * 14, base - aside}, DialogueTheme::EDGE);
}

// The shade is laid first, so that glow, arrow and help lie on top of it. Places can glow without
// any shade, when the player isn't being guided.
void NewPlayerGuide::draw(Canvas& canvas) {
    if (_is_guided()) _draw_shade(canvas);
    if (_hint.places.empty()) return;
    for (const Rect& place : _hint.places) _draw_glow(canvas, _own(place));
    _draw_arrow(canvas);
    const bool hesitates = _idle >= SHOWS_HOW || _failures >= TRIES;
    if (hesitates && !Scene::get().dragging()) _draw_help(canvas);
}
