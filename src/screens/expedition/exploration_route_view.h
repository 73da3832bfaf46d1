// What the player sees while he stands in a room of a place: the scene with marks on what he can search, how
// he and the place are at the top, and at the foot where he can go from here. It only shows and asks; whoever
// opens it carries out what is pressed, and opens a new one afterwards.
//
//     auto& page = content.add<ExplorationRouteView>({.place = "旧公寓", .area = area, .points = points});
//     page.on(page.search, [&](const Value& point) { … });
//     page.add_action("回家", "RouteReturn", [&] { … });
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/value.h"
#include "engine/button.h"
#include "engine/containers.h"

class PictureView;
class SceneCanvas;

class ExplorationRouteView : public Control {
public:
    struct Room {
        std::string place;  // its name
        Value area;         // {name, scene}
        List points;        // {id, name, category, searched, cost_minutes, cost_stamina}
        Picture picture;    // for an area without a scene
        std::string clock, hint;
        Int health = 100, stamina = 100, progress = 0;
        Int returns_at = 0;  // the minute of the day at which he would be home
        std::function<std::string(const Value& point)> refusal;  // why it can't be searched now
    };
    explicit ExplorationRouteView(const Room& room);

    // The player searches a point or, where that is done, wants to see what lies there.
    Signal<const Value&> search;
    Signal<> hint_dismissed;  // by touching anything
    void dismiss_hint();      // without telling

    // Filled by whoever opens it. What has no use at the moment says why not.
    Row& header_tools() { return *_tools; }  // beside the clock
    Button& add_action(const std::string& caption, const std::string& name, std::function<void()> run);
    Button& add_advance(const std::string& caption, const std::string& detail, const std::string& refusal,
                        std::function<void()> run);
    // Another room: how far it is, and below that what is left there. They are shown when he asks.
    Button& add_area(Int number, const std::string& facts, std::function<void()> run);
    void add_note(const std::string& text, const std::string& name = "");  // goes when he touches anything
    Button& add_decision(const std::string& caption, const std::string& name, std::function<void()> run);

    // A question above the foot, until it is closed: that about a point, or one of the owner's.
    Column& open_selection();
    bool close_selection();  // false: none was open, or the page is locked

    void lock();                   // for a search or a fight that begins: the page won't be used again
    Control* chosen_mark() const;  // of the point that he is asked about

    // While he walks on, only the scene is seen, and it sways.
    void begin_walk();
    void sway(float zoom, Point offset);
    void end_walk();

    void first_look(PointerEvent& event) override;

private:
    void _add_marks();
    void _add_plaque(const Room& room);
    void _add_status(Column& rows, const Room& room);
    void _add_foot(Int returns_at);
    void _add_above_foot();
    void _show_areas(bool shows);
    void _ask_about(std::size_t point);
    void _choose(Int point);

    List _points;
    std::function<std::string(const Value&)> _refusal;
    SceneCanvas* _scene;
    Control* _overlays;                   // everything but the scene
    std::vector<PictureView*> _pictures;  // of the marks
    Row *_tools = nullptr, *_foot = nullptr, *_areas = nullptr, *_decisions = nullptr;
    Row* _ways = nullptr;  // to other rooms and to an end; a card that asks something takes their place
    Control *_hint = nullptr, *_area_list = nullptr;
    Button* _area_button = nullptr;
    Panel *_note_panel = nullptr, *_selection = nullptr;
    Column* _notes = nullptr;
    Int _chosen = -1;  // the point that he is asked about
    bool _is_locked = false;
};
