#include "story/story.h"

#include <cstdio>
#include <filesystem>
#include <sstream>

#include "base/files.h"
#include "base/outside.h"
#include "base/temporary_folder.h"
#include "base/text.h"
#include "base/workers.h"
#include "engine/app.h"
#include "screens/combat/battle_view.h"
#include "screens/hunting/wood_page.h"
#include "screens/kit/shop_grid.h"
#include "story/disk_lines.h"
#include "story/fishing_lines.h"
#include "story/world_lines.h"

Rect Stage::part(Control& control, const std::string& part) {
    int column = 0, row = 0;
    if (auto* fight = dynamic_cast<BattleView*>(&control);
        fight && std::sscanf(part.c_str(), "[%d]", &row) == 1) {
        const Rect enemy = fight->tap_area(row);
        return {fight->window_transform() * enemy.position, enemy.size};
    }
    if (auto* wood = dynamic_cast<WoodPage*>(&control); wood && part.size() > 2)
        return wood->organ(part.substr(1, part.size() - 2));
    auto* grid = dynamic_cast<ShopGrid*>(&control);
    if (!grid || std::sscanf(part.c_str(), "[%d,%d]", &column, &row) != 2 || !grid->has_cell({column, row}))
        return {};
    Rect cell = grid->area({column, row});
    Transform way = grid->window_transform();
    return {way * cell.position, cell.size * way.scale().x};
}

Story::Story(Stage& stage, Settings settings) : _stage(stage), _settings(std::move(settings)) {
    if (_settings.data.empty()) {
        _folder = std::make_unique<TemporaryFolder>();
    } else {
        Files::set_data_folder(_settings.data);
    }
    Outside::drive(_settings.seed);
    Job::always_wait(true);
    _ears = Sounds::begun.listen([this](const Sound& sound) { _heard.push_back(sound); });
    _start();
}

Story::~Story() {
    DiskLines::play("free");
    _scene = nullptr;
    Outside::stop_driving();
    Job::always_wait(false);
}

void Story::_start() {
    _scene = nullptr;
    const Size units = App::units(_settings.width, _settings.height);
    _scene = std::make_unique<Scene>(units, static_cast<float>(_settings.width) / units.x);
    _fingers = std::make_unique<Fingers>(*_scene);
    _staying.clear();
    _stage.begin(*_scene);
    _pass(2 * FRAME);
}

void Story::_end_if_closed() {
    if (!_scene || !_scene->closed()) return;
    _scene->tell_everybody(Notice::to_background);
    _scene = nullptr;
}

std::string Story::play(const std::string& script) {
    std::istringstream lines(script);
    _number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++_number;
        std::string wrong = _line(line);
        _end_if_closed();
        if (!wrong.empty()) return format_text("line %d: %s\n    %s", _number, line, wrong);
    }
    return "";
}

std::string Story::_next_what(std::string& rest) {
    std::size_t end = rest.starts_with('"') ? rest.find('"', 1) : rest.find(' ');
    if (rest.starts_with('"') && end != std::string::npos) ++end;
    std::string what = rest.substr(0, end);
    rest = end < rest.size() ? rest.substr(std::min(rest.find_first_not_of(' ', end), rest.size())) : "";
    return what;
}

std::string Story::_misnamed(const std::string& what) {
    if (what.empty()) return "something to touch or to see is missing";
    bool half_quoted = what.starts_with('"') && (what.size() < 3 || !what.ends_with('"'));
    return half_quoted ? "a text stands between two \"" : "";
}

std::string Story::_line(const std::string& line) {
    std::istringstream words(line);
    std::string command, rest;
    words >> command;
    std::getline(words >> std::ws, rest);
    if (command.empty() || command[0] == '#') return "";
    if (!_scene && !is_one_of(command, {"restart", "plain"})) return "the game is closed";
    if (is_one_of(command, {"tap", "hold", "drag", "swipe", "press"})) return _touch(command, rest);
    if (is_one_of(command, {"pull", "lift"})) return _move_staying(command, rest);
    if (is_one_of(command, {"see", "no", "until"})) return _look(command, rest);
    if (command == "find") return _pull_into_view(rest);
    if (command == "hear") return _hear(rest);
    if (WorldLines::is_one(command)) return _world(command, rest);
    return _happen(command, rest);
}

void Story::_move(const std::function<void()>& event) {
    _settings.is_measured ? _times.spend(event) : event();
}

void Story::_pass(double seconds) {
    for (double passed = 0; passed < seconds - 1e-9; passed += FRAME) {
        Outside::pass_time(FRAME);
        _move([&] { _scene->frame(FRAME); });
        if (_settings.is_measured) _times.end_frame(_number, *_scene);
    }
}

bool Story::_until(double seconds, const std::function<bool()>& reached) {
    for (double passed = 0; !reached(); passed += FRAME) {
        if (passed >= seconds) return false;
        _pass(FRAME);
    }
    return true;
}

double Story::_seconds_in(const std::string& rest, double otherwise) {
    double seconds = otherwise;
    std::istringstream(rest) >> seconds;
    return seconds;
}

// Where the shop's canvas lies in the window: places in stories are on it, whatever the window's size.
static Point canvas_corner() { return (Scene::get().size() - Size{480, 860}) / 2; }

Story::Found Story::_find_text(const std::string& text) {
    ReadingCanvas canvas(_scene->size());
    _scene->draw(canvas);
    std::optional<Point> place = canvas.find(text);
    return {place.has_value(), place.value_or(Point())};
}

void Story::_collect_named(const Node& node, const std::string& name, std::vector<Control*>& found) {
    Control* control = node.as_control();
    if (control && control->name == name && control->on_screen()) found.push_back(control);
    for (const auto& child : node.children()) _collect_named(*child, name, found);
}

Story::Found Story::_find(const std::string& what) {
    if (what.starts_with('"')) return _find_text(what.substr(1, what.size() - 2));
    Point place;
    if (std::sscanf(what.c_str(), "%f,%f", &place.x, &place.y) == 2) return {true, canvas_corner() + place};

    std::size_t bracket = std::min(what.find('['), what.size());
    std::vector<Control*> namesakes;  // pages and dialogs each have their own "Close"
    _collect_named(_scene->root(), what.substr(0, bracket), namesakes);
    for (Control* control : namesakes) {
        if (Found found = _find_control(*control, what.substr(bracket)); found.seen) return found;
    }
    return {};
}

Story::Found Story::_find_control(Control& control, const std::string& part) {
    const Rect whole = part.empty() ? control.window_rect() : _stage.part(control, part);
    const Rect visible = _scene->seen_part(control, whole);
    if (visible.size.x <= 0 || visible.size.y <= 0) return {};
    return {_scene->is_reached(control, visible.center()), visible.center()};
}

std::string Story::_missing(const std::string& what) {
    return format_text("expected to see %s; there is:\n%s", what, _tree());
}

// A control that can be seen, and the texts on it.
struct TreeLine {
    const Control* control;
    Rect visible;
    std::string indent, texts;
    float area() const { return visible.size.x * visible.size.y; }
};

static void collect_lines(const Node& node, std::string indent, std::vector<TreeLine>& lines) {
    const Control* control = node.as_control();
    if (control && !control->on_screen()) return;
    if (control && !control->name.empty()) {
        lines.push_back({control, Scene::get().seen_part(*control, control->window_rect()), indent, ""});
        indent += "  ";
    }
    for (const auto& child : node.children()) collect_lines(*child, indent, lines);
}

// The smallest control around a place, unless another one covers it there.
static TreeLine& line_at(Point place, const Control* top, std::vector<TreeLine>& lines) {
    if (top && top->as_layer()) top = nullptr;  // a veil
    TreeLine* holds = &lines.front();
    for (TreeLine& line : lines) {
        bool covered = top && !top->is_inside(*line.control) && !line.control->is_inside(*top);
        bool nearer = line.area() < holds->area() || line.control->is_inside(*holds->control);
        if (nearer && !covered && line.visible.contains(place)) holds = &line;
    }
    return *holds;
}

// Every visible control with a name, below the one it is in, and with the texts that no smaller one holds.
std::string Story::_tree() {
    std::vector<TreeLine> lines;
    collect_lines(_scene->root(), "    ", lines);
    ReadingCanvas canvas(_scene->size());
    _scene->draw(canvas);
    for (const ReadingCanvas::Text& text : canvas.texts) {
        std::string words = text.words();
        std::ranges::replace(words, '\n', ' ');
        const Point place = text.middle();
        line_at(place, _scene->control_at(place), lines).texts += format_text("  \"%s\"", words);
    }
    std::string out;
    for (const TreeLine& line : lines) {
        Rect place = line.control->window_rect();
        Point at = place.position - canvas_corner();
        out +=
            format_text("%s%s  %.0f,%.0f %.0fx%.0f%s%s\n", line.indent, line.control->name, at.x, at.y,
                        place.size.x, place.size.y, line.control->usable() ? "" : "  disabled", line.texts);
    }
    return out;
}

std::string Story::_look(const std::string& command, const std::string& line) {
    std::string rest = line, what = _next_what(rest);
    if (std::string wrong = _misnamed(what); !wrong.empty()) return wrong;
    if (command == "see") return _find(what).seen ? "" : _missing(what);
    if (command == "no") return _find(what).seen ? "expected not to see " + what : "";
    double seconds = _seconds_in(rest, 10);
    return _until(seconds, [&] { return _find(what).seen; }) ? "" : _missing(what);
}

std::string Story::_hear(const std::string& name) const {
    const Sound sound = Sounds::get(name);
    if (sound.empty()) return "no such sound: " + name;
    const Int times = std::ranges::count(_heard, sound);
    return times == 1
               ? ""
               : format_text("expected to hear %s once since the last touch, not %d times", name, times);
}

std::string Story::_take_picture(const std::string& name) {
    if (_settings.shots.empty()) return "";
    Pixels picture = App::take_picture(*_scene, _settings.width, _settings.height);
    if (picture.width == 0) return "no picture can be drawn here";
    std::error_code refused;  // then writing fails, too
    std::filesystem::create_directories(_settings.shots, refused);
    std::string path = _settings.shots + "/" + name + ".png";
    const std::string disk = DiskLines::state();
    DiskLines::play("free");  // for its pictures
    const Files::Written written = Files::write(path, picture.to_png());
    DiskLines::play(disk);
    return written == Files::Written::done ? "" : "can't write " + path;
}

std::string Story::_world(const std::string& command, const std::string& rest) {
    DayCycle* shop = _stage.shop();
    if (!shop) return "no shop is running";
    std::string wrong = WorldLines::play(*shop, command, rest);
    _scene->frame(0);  // screens follow a change at once
    return wrong;
}

// What reaches the window from outside: keys, and what the system says of it.
std::string Story::_tell_window(const std::string& command, const std::string& rest) {
    static constexpr std::pair<std::string_view, Notice> NOTICES[] = {
        {"blur", Notice::focus_lost}, {"focus", Notice::focus_gained}, {"sleep", Notice::to_background}};
    const auto* notice = std::ranges::find(NOTICES, command, [](const auto& row) { return row.first; });
    if (notice != std::end(NOTICES)) {
        _scene->tell_everybody(notice->second);
    } else if (command == "type") {
        if (!_scene->focus()) return "nothing here listens to keys";
        _scene->text_input(rest);
    } else if (command == "enter") {
        KeyEvent event;
        event.key = KeyEvent::Key::enter;
        _scene->key(event);
    } else if (command == "back" || command == "escape") {
        _scene->back();
    } else if (command == "close") {
        if (_scene->may_close()) _scene->close();
    } else {
        return "no such command: " + command;
    }
    return "";
}

std::string Story::_happen(const std::string& command, const std::string& rest) {
    std::string wrong;
    if (command == "tree") {
        std::printf("%s", _tree().c_str());
        return "";
    } else if (command == "shot") {
        return _take_picture(rest);
    } else if (command == "shop") {
        wrong = _stage.open_shop(rest);
    } else if (command == "catch") {
        wrong = FishingLines::play(_stage, rest);
    } else if (command == "disk") {
        wrong = DiskLines::play(rest);
    } else if (command == "bite") {
        wrong = _choose_bite(rest);
    } else if (command == "reel") {
        wrong = _reel();
    } else if (command == "wait") {
        _pass(_seconds_in(rest, 1));
    } else if (command == "restart" || command == "plain") {
        if (command == "plain") _stage.is_plain = rest != "off";
        if (_scene) _scene->close();
        _end_if_closed();
        _start();
    } else {
        _move([&] { wrong = _tell_window(command, rest); });
    }
    if (wrong.empty()) _pass(2 * FRAME);
    return wrong;
}
