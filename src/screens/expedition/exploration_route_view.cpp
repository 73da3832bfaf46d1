/*
 * Draws a room as a picture with marks on what can be searched, and lays over it a plaque at the
 * top, a foot with the ways on, and between them notes, decisions and the card of a chosen mark.
 * The constructor builds the frame; add_action, add_advance, add_area, add_note and add_decision
 * then fill it in the order they are called. Pressing a mark opens its card, and the card's button
 * sends search, so this view itself changes nothing in the game. For animations, lock() stops the
 * input, and begin_walk(), sway() and end_walk() move the bare scene.
 */
#include "screens/expedition/exploration_route_view.h"

#include "base/text.h"
#include "engine/label.h"
#include "engine/picture_view.h"
#include "engine/progress_bar.h"
#include "engine/scroll_area.h"
#include "screens/art/approved_art.h"
#include "screens/expedition/expedition_theme.h"
#include "screens/expedition/exploration_scenery.h"
#include "screens/expedition/scene_canvas.h"
#include "screens/kit/field_ui_style.h"

static constexpr float FOOT = SceneCanvas::FOOT, ABOVE_FOOT = FOOT + 6;  // from the lower edge
static constexpr float WIDTH = 460;                                      // in the middle of a wide window
static constexpr Size MARK{48, 48};
static const Color VEIL{0.05f, 0.07f, 0.05f, 0.93f};

using ExpeditionTheme::add_text;

ExplorationRouteView::ExplorationRouteView(const Room& room)
    : Control("ExplorationRouteView"), _points(room.points), _refusal(room.refusal) {
    fill();
    looks_first = true;
    // One position for each point, in the order of _points. _add_marks() adds its buttons to the
    // scene in that same order, so neither loop may skip a point.
    std::vector<Point> places;
    for (const Value& point : _points.list())
        places.push_back(ExplorationScenery::point_position(room.area, point));
    const Picture scene = ExplorationScenery::scene(room.area);
    // An area without a scene of its own shows the picture of the room.
    _scene = &add<SceneCanvas>(scene.empty() ? room.picture : scene, std::move(places));
    _scene->fill();
    // Added after the scene, so it lies above it. As it fills the window, it has to ignore
    // touches, or the marks beneath couldn't be pressed.
    _overlays = &add<Control>();
    _overlays->touch = Touch::ignore;
    _overlays->fill();
    _add_marks();
    _add_plaque(room);
    _add_foot(room.returns_at);
    _add_above_foot();
}

// What can be searched

void ExplorationRouteView::_add_marks() {
    for (std::size_t at = 0; at < _points.list().size(); ++at) {
        const Value& point = _points.list()[at];
        // The mark remembers its index, which is the same in _points and _pictures.
        auto& mark =
            _scene->add<Button>("", "SearchPoint_" + point["id"].text(), [this, at] { _ask_about(at); });
        const Box bare = Box::empty();
        mark.style = {
            .normal = bare, .hover = bare, .pressed = bare, .disabled = bare, .focus = bare, .least = MARK};
        auto& picture = mark.add<PictureView>(ExplorationScenery::icon(point));
        picture.set_scaling(PictureView::Scaling::fitted);
        picture.fill();
        _pictures.push_back(&picture);
        // A searched point gets faded and ticked off but can still be pressed, as its card leads
        // to the things there.
        if (!point["searched"].flag()) continue;
        picture.set_opacity(0.65f);
        auto& done = add_text(mark, "✓", 17);
        done.style->outline = Color::BLACK;
        done.style->outline_width = 2.f;
        done.place({30, 25, 0, 0});
    }
    // Gives the new pictures their first tint; without it searched points would turn grey only
    // after the first choice.
    _choose(-1);
}

// Takes an index into _points, or -1 for none, which equals no index and so puts every mark back
// to its usual tint. The chosen one is brightened even if it has been searched.
void ExplorationRouteView::_choose(Int point) {
    _chosen = point;
    for (std::size_t at = 0; at < _pictures.size(); ++at) {
        const bool is_done = _points.list()[at]["searched"].flag();
        const Color usual = is_done ? Color(0.7f, 0.7f, 0.7f, 1) : Color::WHITE;
        _pictures[at]->set_tint(static_cast<Int>(at) == point ? Color(1.3f, 1.15f, 0.8f, 1) : usual);
    }
}

Control* ExplorationRouteView::chosen_mark() const {
    return _chosen < 0 ? nullptr : _pictures[static_cast<std::size_t>(_chosen)];
}

void ExplorationRouteView::_ask_about(std::size_t at) {
    const Value& point = _points.list()[at];
    const bool is_done = point["searched"].flag();
    // Only a point that is still to be searched can be refused. Without a _refusal function
    // nothing is.
    const std::string refusal = is_done || !_refusal ? "" : _refusal(point);
    auto& card = open_selection();
    // Has to follow open_selection(), which takes back any choice.
    _choose(static_cast<Int>(at));

    auto& row = card.add<Row>(8.f);
    row.add<PictureView>(ExplorationScenery::icon(point), Size{32, 32}).down = Fit::center();
    auto& words = row.add<Column>(0.f);
    words.fill_row();
    add_text(words, point["name"], 18).wrap();
    // A point that names no cost of its own is shown with 15 minutes and 5 stamina.
    const std::string cost =
        format_text("%d分钟 · %d体力", point.get("cost_minutes", 15), point.get("cost_stamina", 5));
    add_text(words, is_done ? "已搜索" : refusal.empty() ? cost : refusal, 15).wrap();
    // Sends search for searched points as well, so the listener has to tell the two cases apart.
    // The lambda holds its own Value instead of the reference.
    auto& confirm = FieldUiStyle::add_action<Button>(row, is_done ? "物资" : "搜索", "SearchPointConfirm",
                                                     [this, point] { search(point); }, {.primary = true});
    confirm.set_least_size({96, 48});
    confirm.across = Fit();
    confirm.down = Fit::center();
    confirm.set_enabled(refusal.empty(), refusal);
    auto& close = row.add<Button>("×", "SearchPointClose", [this] { close_selection(); });
    ExpeditionTheme::action(close);
    close.down = Fit::center();
}

// At the top

void ExplorationRouteView::_add_plaque(const Room& room) {
    auto& top = _overlays->add<Column>(5.f);
    // Both sides are measured from the middle of the window, which gives a column of WIDTH, 12
    // below the upper edge.
    top.stretch({0.5f, 0, 0.5f, 0}, {-WIDTH / 2, 12, WIDTH / 2, 12});
    auto& plaque = top.add<Panel>(FieldUiStyle::panel(10), "StatusPlaque");
    auto& rows = plaque.add<Column>(6.f);
    auto& heading = rows.add<Row>(10.f);
    auto& names = heading.add<Column>(0.f);
    names.fill_row();
    add_text(names, room.place, 18).wrap(1);
    // The area gets a line only if it says more than the place above it.
    if (const std::string& area = room.area["name"]; !area.empty() && area != room.place)
        add_text(names, area, 15, ExpeditionTheme::MUTED).wrap(1);
    add_text(heading, room.clock, 18).down = Fit::center();
    _tools = &heading.add<Row>(6.f);
    _tools->down = Fit::center();
    _add_status(rows, room);

    // _hint is set only in a room with a hint, so its users check it first. Whatever every room
    // needs must be added above this line.
    if (room.hint.empty()) return;
    auto& hint = top.add<Panel>(Box::flat(VEIL.faded(0.8f), Color::CLEAR, 0, 3, {10, 5}), "PlaceHint");
    hint.touch = Touch::ignore;
    auto& text = add_text(hint, room.hint, 15);
    text.align = Align::center;
    text.wrap();
    _hint = &hint;
}

void ExplorationRouteView::_add_status(Column& rows, const Room& room) {
    constexpr Int LOW = 30;
    auto& row = rows.add<Row>(6.f);
    auto tell = [&](const char* icon, Int amount, const char* name) {
        row.add<PictureView>(ApprovedArt::texture(icon), Size{20, 20}).down = Fit::center();
        auto& number = row.add<Label>(format_text("%d", amount), Font{16}, name);
        // The warning colour begins below LOW: 29 has it, 30 doesn't.
        number.style->color = amount < LOW ? Color(0xe08a6d) : ExpeditionTheme::INK;
        number.set_least_size({30, 0});
        number.down = Fit::center();
    };
    tell("condition/heart", room.health, "PlaceHealth");
    tell("condition/stamina", room.stamina, "PlaceStamina");
    auto& bar = row.add<ProgressBar>(100, "PlaceProgress");
    bar.set_value(static_cast<double>(room.progress));
    bar.style->thickness = 10.f;
    bar.fill_row();
    add_text(row, format_text("%d%%", room.progress), 15).down = Fit::center();
}

void ExplorationRouteView::dismiss_hint() {
    if (_hint) _hint->set_visible(false);
}

// Any press within the window hides the notes and the hint, wherever it lands. hint_dismissed is
// sent only while the hint is still visible, so once for each time it is shown; dismiss_hint()
// called from elsewhere sends nothing.
void ExplorationRouteView::first_look(PointerEvent& event) {
    if (!event.is_press() || !window_rect().contains(event.window)) return;
    _note_panel->set_visible(false);
    if (!_hint || !_hint->visible()) return;
    dismiss_hint();
    hint_dismissed();
}

// At the foot

void ExplorationRouteView::_add_foot(Int returns_at) {
    auto& foot = _overlays->add<Panel>(Box::flat(VEIL), "PlaceFoot");
    foot.stretch({0, 1, 1, 1}, {0, -FOOT, 0, 0});
    auto& rows = _overlays->add<Column>(4.f);
    // Leaves 10 free at the top and the bottom of the foot, which is FOOT high.
    rows.stretch({0.5f, 1, 0.5f, 1}, {-WIDTH / 2, 10 - FOOT, WIDTH / 2, -10});
    // returns_at counts minutes: 605 is shown as 10:05. It isn't wrapped at midnight, so 1450
    // would read 24:10.
    auto& arrival = add_text(rows, format_text("预计返店 %02d:%02d", returns_at / 60, returns_at % 60), 15,
                             ExpeditionTheme::MUTED);
    arrival.align = Align::center;
    _foot = &rows.add<Row>(8.f);
    _foot->down = Fit::expand();
}

Button& ExplorationRouteView::add_action(const std::string& caption, const std::string& name,
                                         std::function<void()> run) {
    Button& button = FieldUiStyle::add_action<Button>(*_foot, caption, name, std::move(run));
    button.down = Fit::center();
    return button;
}

// The main way on, wider than its neighbours and with two lines. A refusal that isn't empty
// disables it and is handed on as the reason.
Button& ExplorationRouteView::add_advance(const std::string& caption, const std::string& detail,
                                          const std::string& refusal, std::function<void()> run) {
    Button& button =
        FieldUiStyle::add_action<Button>(*_foot, "", "RouteAdvance", std::move(run), {.primary = true});
    button.across = Fit::expand(1.65f);
    button.set_enabled(refusal.empty(), refusal);
    auto& face = button.add<Column>(0.f);
    face.fill({4, 6, 4, 10});
    face.align = Align::center;
    // The button has no caption of its own, so its disabled look has to be given to both labels by
    // hand. The braces guarantee that the caption is added before the detail.
    for (Label* line : {&add_text(face, caption, 20), &add_text(face, detail, 15)}) {
        line->align = Align::center;
        if (!refusal.empty()) line->set_tint({0.65f, 0.65f, 0.65f, 1});
    }
    // Measured only now that both labels are in. The 8 are the face's margins, 4 on either side.
    button.set_least_size({face.least_width() + 8, 68});
    return button;
}

// Other rooms, and above them what there is to read and to decide.
void ExplorationRouteView::_add_above_foot() {
    auto& above = _overlays->add<Column>(8.f);
    // Reaches from the upper edge to just above the foot, with its content gathered at the lower
    // end, so notes and card grow upwards.
    above.stretch({0.5f, 0, 0.5f, 1}, {-WIDTH / 2, 0, WIDTH / 2, -ABOVE_FOOT});
    above.align = Align::end;
    for (Panel** panel : {&_note_panel, &_selection}) {
        *panel = &above.add<Panel>(FieldUiStyle::panel(10));
        (*panel)->set_visible(false);
    }
    _note_panel->touch = Touch::ignore;  // what it covers can be touched
    _notes = &_note_panel->add<Column>(4.f);

    auto& row = above.add<Row>(6.f);
    _ways = &row;
    row.align = Align::end;
    _decisions = &row.add<Row>(6.f);
    _decisions->across = Fit::expand();
    _area_list = &row.add<ScrollArea>(ScrollArea::Axis::fixed, ScrollArea::Axis::no_bar, "AreaNumbers");
    _area_list->across = Fit::expand();
    _areas = &_area_list->add<Row>(6.f);
    _areas->align = Align::end;
    _area_button = &FieldUiStyle::add_action<Button>(row, "区域", "ShowAreas",
                                                     [this] { _show_areas(!_area_list->visible()); });
    _area_button->set_least_size({64, 44});
    _area_button->across = Fit::end();
    // Hidden until add_area() brings the first area to go to.
    _area_button->set_visible(false);
    _show_areas(false);
}

// The areas and the decisions share one row, so only one of them shows. Without decisions the row
// stays empty while the areas are closed.
void ExplorationRouteView::_show_areas(bool shows) {
    _area_list->set_visible(shows);
    _decisions->set_visible(!shows && !_decisions->children().empty());
}

Button& ExplorationRouteView::add_area(Int number, const std::string& facts, std::function<void()> run) {
    _area_button->set_visible(true);
    Button& button = FieldUiStyle::add_action<Button>(*_areas, format_text("%d · ", number) + facts,
                                                      format_text("RevisitArea_%d", number), std::move(run));
    button.across = Fit();
    return button;
}

// Notes add up below each other. After a press has hidden them, a new one brings the panel back
// with the older ones still in it.
void ExplorationRouteView::add_note(const std::string& text, const std::string& name) {
    auto& note = add_text(*_notes, text, 15);
    note.name = name;
    note.wrap();
    _note_panel->set_visible(true);
}

Button& ExplorationRouteView::add_decision(const std::string& caption, const std::string& name,
                                           std::function<void()> run) {
    Button& button = FieldUiStyle::add_action<Button>(*_decisions, caption, name, std::move(run));
    button.set_least_size({0, 44});
    // Closes the list of areas and shows the decisions, which were hidden as long as there were
    // none.
    _show_areas(false);
    return button;
}

// Empties the card for new content and hides the row with areas and decisions meanwhile.
// References into the former content are dead after this call.
Column& ExplorationRouteView::open_selection() {
    _choose(-1);
    _selection->free_children();
    _selection->set_visible(true);
    _ways->set_visible(false);
    return _selection->add<Column>(8.f);
}

// Returns whether there was a card to close. While locked it refuses, so the chosen mark stays
// chosen.
bool ExplorationRouteView::close_selection() {
    if (_is_locked || !_selection->visible()) return false;
    _choose(-1);
    _selection->set_visible(false);
    _ways->set_visible(true);
    return true;
}

// Animations

static void disable_buttons(Node& below) {
    for (const auto& child : below.children()) {
        if (auto* button = dynamic_cast<Button*>(child.get()); button && button->name != "RouteBackpack")
            button->set_enabled(false);
        disable_buttons(*child);
    }
}

void ExplorationRouteView::lock() {
    _is_locked = true;
    // Hidden directly and not by close_selection(), which would clear the choice: chosen_mark()
    // still has to give the mark afterwards.
    _selection->set_visible(false);
    dismiss_hint();
    disable_buttons(*this);
}

// Hides the overlays as a whole, so the notes, card and hint inside keep their own visibility for
// end_walk(). Every child of the scene must be a control here.
void ExplorationRouteView::begin_walk() {
    _overlays->set_visible(false);
    for (const auto& mark : _scene->children()) mark->as_control()->set_visible(false);
}

void ExplorationRouteView::sway(float zoom, Point offset) { _scene->sway(zoom, offset); }

// Puts zoom and offset back before marks and overlays reappear. It doesn't lift lock(): buttons
// disabled there stay so.
void ExplorationRouteView::end_walk() {
    _scene->sway(1, {});
    _overlays->set_visible(true);
    for (const auto& mark : _scene->children()) mark->as_control()->set_visible(true);
}
