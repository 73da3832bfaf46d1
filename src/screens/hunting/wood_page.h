// The hunt as it is played: the left thumb walks, the right one looks around and shoots. What lies above the
// wood stops its time.
#pragma once

#include <functional>

#include "screens/combat/combat_action_audio.h"
#include "screens/expedition/outing_page.h"
#include "screens/hunting/aim_overlay.h"
#include "screens/hunting/hunt_aim.h"
#include "screens/hunting/hunt_hud.h"
#include "screens/hunting/hunt_view.h"
#include "screens/hunting/trail_animal.h"
#include "screens/hunting/trail_playback.h"
#include "screens/hunting/trail_woodland.h"

class WoodPage : public OutingPage {
public:
    explicit WoodPage(ExplorationPanel& panel);

    void entered() override;
    bool refresh() override;
    void process(double seconds) override;
    Frame frame() const override { return {.color = 0x1c2a20}; }
    void go_home() override;
    bool pause() override;

    Rect organ(const std::string& zone) const;  // "head" or "heart" of the animal, in the window

protected:
    bool go_back() override;

private:
    const Value& _hunt() const;
    Int _wood_seed() const;
    void _listen();
    void _take_in();

    // What the player does. `then` only hears that it was done.
    void _act(const std::string& action, const Value& argument = {}, std::function<void()> then = nullptr);
    void _choose_weapon();
    void _go_on();
    void _fire();
    std::string _why_missed(bool reaches, std::string_view barred_by) const;
    void _mark();
    void _toggle_aim();
    void _back_off();
    void _open_pack();
    void _search();

    // What runs.
    void _wake();
    void _notice_him();
    bool _set_paused(bool value);
    bool _resume();
    void _run(double seconds);
    void _step();
    Dict _next_step(double seconds) const;
    bool _is_way_blocked() const;
    void _place_animal();
    void _run_off(double seconds);
    Value _hunt_as_seen() const;
    void _fire_marks();
    bool _show(double seconds);
    void _show_aim();
    void _point_at_animal();
    void _fetch_next_animal();

    Control& _stage;  // all of this lies on it, one above the other
    HuntView& _view;
    AimOverlay& _overlay;
    HuntHud& _hud;
    CombatActionAudio& _sounds;
    const Int _seed;
    TrailWoodland _wood;
    TrailAnimal _animal;
    const HuntAim _aim;
    TrailPlayback _playback;

    std::string _message, _phase, _mood, _refused;  // that he has been told of
    Int _impacts = 0;
    double _time = 0;      // not yet part of a step
    double _tries_at = 0;  // when what was refused is tried again
    double _reveals = 0;   // seconds for which a new animal is pointed at
    double _runs_off = 0;  // seconds for which an animal that he let go is still seen
    TrailPoint _runs_at;
    double _awake = 0;         // seconds until the page rests, as nothing happens
    bool _acts = false;        // and hasn't heard yet what came of it
    bool _is_stopped = false;  // something lies above it
    bool _awaits_him = false;  // he has come back into a hunt, and hasn't touched anything yet
    bool _resumes = false;     // as soon as that is written
    bool _volley_waits = false;
    bool _has_next = false;  // the model of the next animal
};
