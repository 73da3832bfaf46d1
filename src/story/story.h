// Plays the game by script, with the touches of a finger, and says whether a player saw what was promised.
// docs/stories.md lists the lines a story is made of.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "base/value.h"
#include "engine/fingers.h"
#include "engine/reading_canvas.h"
#include "engine/scene.h"
#include "engine/sound.h"
#include "story/frame_times.h"

class DayCycle;
class TemporaryFolder;

// What a story plays: the game, or a page of a test.
class Stage {
public:
    virtual ~Stage() = default;
    virtual void begin(Scene& scene) = 0;  // on the data folder as it is
    bool is_plain = false;                 // begins as `./play --plain` does

    // The running shop, for the lines that look into its world; null while there is none.
    virtual DayCycle* shop() { return nullptr; }
    // For `shop PROFESSION`: a new one, on its first morning. Why there is none, or "".
    virtual std::string open_shop(const std::string& /*profession*/) { return "no shop can be opened here"; }
    // A step of explore_action as the player takes it, paid for and saved. Its refusal, or "".
    virtual std::string perform(const std::string& /*action*/, const Value& /*argument*/) {
        return "there is nobody here who could do that";
    }
    // The place in the window of something inside a control; empty when there is none. Every grid has cells:
    // "[3,0]".
    virtual Rect part(Control& control, const std::string& part);
};

class Story {
public:
    struct Settings {
        std::string data;               // the folder; empty: a new one for each story
        int width = 480, height = 860;  // of the window, in pixels
        Int seed = 1;
        std::string shots = ".";  // the folder; empty: no pictures are taken
        bool is_measured = false;
    };
    Story(Stage& stage, Settings settings);
    ~Story();

    // Plays a whole script. "" when everything was as promised, else the number of the line that wasn't, what
    // was expected and what was there.
    std::string play(const std::string& script);
    const FrameTimes& times() const { return _times; }  // if it is measured

private:
    static constexpr double FRAME = 1.0 / 60;

    // What a line says: its next word or text in quotes, split off; why that names nothing, or ""; a number.
    static std::string _next_what(std::string& rest);
    static std::string _misnamed(const std::string& what);
    static double _seconds_in(const std::string& rest, double otherwise);
    std::string _line(const std::string& line);
    void _start();
    void _move(const std::function<void()>& event);  // something reaches the game
    void _end_if_closed();
    void _pass(double seconds);
    bool _until(double seconds, const std::function<bool()>& reached);

    // Where a finger would touch what is named: a control, a text in quotes, a place. No place: it can't be
    // seen.
    struct Found {
        bool seen = false;
        Point place;
    };
    Found _find(const std::string& what);
    Found _find_text(const std::string& text);
    Found _find_control(Control& control, const std::string& part);
    static void _collect_named(const Node& node, const std::string& name, std::vector<Control*>& found);
    std::string _missing(const std::string& what);
    std::string _tree();

    // The finger that plays; others may stay down meanwhile.
    static constexpr Fingers::Id PLAYS{0, 0};
    void _finger(PointerPhase phase, Point at);
    void _glide(Point from, Point to, double seconds);
    void _glide(Point from, Point to, double seconds, const std::function<void(Point)>& step);
    std::string _move_staying(const std::string& command, const std::string& rest);
    bool _is_new_there(const std::string& what, const std::string& tapped, Point place) const;
    std::string _touch(const std::string& command, const std::string& rest);
    std::string _carry(Point from, const std::string& rest);
    std::string _look(const std::string& command, const std::string& rest);
    std::string _hear(const std::string& sound) const;
    std::string _pull_into_view(const std::string& what);
    static std::string _choose_bite(const std::string& fish);
    std::string _reel();
    std::string _world(const std::string& command, const std::string& rest);
    std::string _tell_window(const std::string& command, const std::string& rest);
    std::string _happen(const std::string& command, const std::string& rest);
    std::string _take_picture(const std::string& name);

    Stage& _stage;
    Settings _settings;
    std::unique_ptr<TemporaryFolder> _folder;  // unless it was given one
    std::unique_ptr<Scene> _scene;
    std::unique_ptr<Fingers> _fingers;
    std::vector<Point> _staying;  // where they are
    Point _last;
    std::string _tapped;        // what the line before named, if it was a tap
    std::vector<Sound> _heard;  // since the last touch began
    Listening _ears;
    FrameTimes _times;
    Int _number = 0;  // of the line
};
