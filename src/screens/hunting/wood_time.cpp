// What runs in the wood from frame to frame.
#include <numbers>

#include "base/outside.h"
#include "base/text.h"
#include "engine/models.h"
#include "rules/expedition/outing_equipment.h"
#include "rules/hunting/dead_eye.h"
#include "rules/hunting/forest_ground.h"
#include "rules/hunting/game_animals.h"
#include "rules/hunting/hunt_clock.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting.h"
#include "rules/hunting/hunting_awareness.h"
#include "rules/hunting/hunting_trail.h"
#include "rules/items/weapons.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/outing_clock.h"
#include "screens/hunting/wood_page.h"

// Drives the hunt frame by frame: `process` first settles whether time may run, then `_run`
// gathers frame time into steps of a quarter to half a second and sends them off through the
// panel's clock, and `_show` draws what came of it. The saved hunt, read anew through `_hunt()`,
// is the shared state; changes to it go out as named actions, and a refusal of pausing, resuming
// or placing holds further tries back through `_tries_at`. While nothing moves, no animal lives
// and the stick is free, the page stops processing once `_awake` runs out, and `_wake` starts it
// again.
static constexpr double TRY_AGAIN = 0.25;  // seconds
static constexpr double STAYS_AWAKE = 2;   // so that the wood around him is complete
static constexpr double LEAST_STEP = 0.25, MOST_STEP = 0.5;

void WoodPage::_wake() {
    _awake = STAYS_AWAKE;
    processing = true;
}

void WoodPage::_notice_him() {
    _awaits_him = false;
    _wake();
}

void WoodPage::process(double seconds) {
    // After he has left, the page is there until he has heard what became of it all.
    if (!on_screen() || !Hunting::at_woods(panel.game.cycle)) return;
    // Two causes stop the page by intent: the panel's clock stands still, or he hasn't touched
    // anything yet. A `_resume` that is still waiting stops it too, but then no pause is asked
    // for, which would undo the very resuming that is under way.
    const bool stops = panel.clock.stands_still() || _awaits_him;
    if (stops || !_resume()) {
        // The exchange lets the stopping work run once; later frames of the same stop return here
        // until `_is_stopped` is cleared.
        if (std::exchange(_is_stopped, true)) return;
        _hud.stick.cancel();
        _view.rest();
        _show(0);
        _time = 0;
        if (stops) pause();
        return;
    }
    _is_stopped = false;
    _run(seconds);
    if (_show(seconds)) _awake = STAYS_AWAKE;
    _awake -= seconds;
    // A living animal or a held stick keeps frames coming; otherwise they end two seconds after
    // the last one in which `_show` saw movement.
    processing = _awake > 0 || Hunting::is_alive(_hunt()) || _hud.stick.held();
}

// Pauses or resumes at once and tells whether the hunt is now as wanted. Resuming also counts as
// undone while the clock still needs a rebase, even if the hunt isn't paused. No hunt at all
// counts as done.
bool WoodPage::_set_paused(bool value) {
    const Value& hunt = _hunt();
    const bool is_so = Hunting::paused(hunt) == value && (value || !Hunting::clock_needs_rebase(hunt));
    if (hunt.is_nothing() || is_so) return true;
    if (Outside::seconds() < _tries_at) return false;
    panel.clock.finish();
    const std::string refusal = panel.game.act("hunting_pause", value);
    if (refusal.empty()) return true;
    _tries_at = Outside::seconds() + TRY_AGAIN;
    _hud.tell(refusal);
    return false;
}

// Whether time runs. If it doesn't yet, it will, without holding up the picture.
bool WoodPage::_resume() {
    const Value& hunt = _hunt();
    if (hunt.is_nothing() || (!Hunting::paused(hunt) && !Hunting::clock_needs_rebase(hunt))) return true;
    // Only one request at a time: frames may come faster than the answer, and each would otherwise
    // send another.
    if (_resumes || Outside::seconds() < _tries_at) return false;
    _resumes = true;
    panel.clock.follow({"hunting_pause", false, [page = Weak<WoodPage>(this)](const std::string& refusal) {
                            if (!page) return;
                            page->_resumes = page->_is_stopped = false;  // it may have been covered again
                            if (refusal.empty()) return;
                            page->_tries_at = Outside::seconds() + TRY_AGAIN;
                            page->_hud.tell(refusal);
                        }});
    return !_resumes;  // it may be written already
}

// Steps

void WoodPage::_run(double seconds) {
    constexpr double SLOWEST_FRAME = 0.1;
    const Value& hunt = _hunt();
    if (hunt.is_nothing()) return;
    const bool lives = Hunting::is_alive(hunt);
    if (Hunting::dead_eye_active(hunt)) return _hud.stick.cancel();
    const bool runs = lives || _hud.stick.held();
    // A slow frame counts for at most 0.1 s. With frames of 0.1 s the sum reaches 0.3 on the
    // third, and a step of 0.3 s goes out. While nothing runs the sum stops at 0.25, so that a
    // push of the stick is answered at once but brings no more idle time with it.
    _time = std::min(_time + std::min(seconds, SLOWEST_FRAME), runs ? MOST_STEP : LEAST_STEP);
    if (panel.game.busy() || !panel.game.is_shown() || Outside::seconds() < _tries_at) return;
    if (lives && !hunt["trail"].get("placed", true)) return _place_animal();
    if (hunt["volley"].flag()) _fire_marks();
    // Firing a mark may have made the game busy, so that is asked again before the step.
    if (runs && _time >= LEAST_STEP && !panel.game.busy()) _step();
}

void WoodPage::_step() {
    const Dict step = _next_step(std::exchange(_time, 0));
    const bool walks = step["walk"].flag();
    if (_hud.stick.held() && !walks) _hud.tell("前方有障碍，推动摇杆换个方向。");
    panel.clock.run("hunting_step", step, [page = Weak<WoodPage>(this), walks](const std::string& refusal) {
        if (!page) return true;
        page->_hud.stick.cancel();
        if (walks) page->_hud.tell(refusal);
        return walks;  // he may be tired; who only stands there can't be saved, and reads so above the wood
    });
}

// Turns the stick into a step: the push, capped at 1, scales how far `way_from` may go. A half
// push over 0.3 s asks for 0.15 times `SPEED`. An empty `way` means that he stands or finds no way
// through; the step still carries its time, only without a direction.
Dict WoodPage::_next_step(double seconds) const {
    const TrailPoint at = HuntingAwareness::observer(_hunt()["trail"]);
    const Point push = _hud.stick.vector();
    const double strength = std::min(1.0, static_cast<double>(length(push)));
    Point way;
    if (_hud.stick.held())
        way = _wood.paths().way_from(ForestGround::ground_point(at.x, at.s), _view.ahead(push).unit().saved(),
                                     static_cast<float>(HuntingTrail::SPEED * seconds * strength));
    const bool walks = way != Point();
    Dict step{{"dt", seconds},
              {"walk", walks},
              {"strength", strength},
              {"visible", _aim.sees_head()},
              {"blocked", _is_way_blocked()}};
    if (walks) step.set("direction", way);
    return step;
}

// Whether something stands where the animal is about to go.
bool WoodPage::_is_way_blocked() const {
    const Value& trail = _hunt()["trail"];
    const GameAnimal* animal = Hunting::find_animal(_hunt()["animal"]);
    if (!animal || !Hunting::is_alive(_hunt())) return false;
    const TrailPoint at = HuntingAwareness::position(trail),
                     away = (at - HuntingAwareness::observer(trail)).unit();
    // Looks along the heading by default; fleeing looks away from the player, charging toward him.
    // With him at (0, 0) and the animal at (0, 10), fleeing tests (0, 10.8) and charging (0, 9.2).
    const std::string& mood = trail["mood"];
    TrailPoint ahead = TrailPoint::heading(trail["heading"].real()) * 0.4;
    if (mood == "flee") ahead = away * 0.8;
    if (mood == "charge") ahead = away * -0.8;
    if (mood == "pass") ahead = TrailPoint{trail["pass_x"].real(), trail["pass_s"].real()} * 0.8;
    const TrailPoint next = at + ahead;
    return !_wood.paths().animal_clear(ForestGround::ground_point(next.x, next.s),
                                       static_cast<float>(animal->girth));
}

// Nobody has seen it yet: it stands free, and where it can be seen.
void WoodPage::_place_animal() {
    constexpr double FARTHEST = 8, STEP = 2;
    constexpr int WAYS = 16;
    const Value& hunt = _hunt();
    const float girth = static_cast<float>(Hunting::find_animal(hunt["animal"])->girth);
    const TrailPoint start = HuntingAwareness::position(hunt["trail"]);
    // The heart's offset from where the animal stands; added to a candidate's ground it gives the
    // point that the eye must see.
    const vec3 to_heart = _animal.heart() - _animal.place(), eye = _view.camera().at;
    const auto find = [&]() -> TrailPoint {
        // Rings of 0, 2, 4, 6 and 8 metres around the start are tried from the inside out, each in
        // 16 directions 22.5° apart, so the nearest ring with a fit spot wins. If none fits, the
        // animal keeps its start.
        for (double metres = 0; metres <= FARTHEST; metres += STEP)
            for (int i = 0; i < WAYS; ++i) {
                const TrailPoint at = start + TrailPoint::heading(i * 2 * std::numbers::pi / WAYS) * metres;
                const vec3 ground = ForestGround::ground_point(at.x, at.s);
                if (at.s >= 0 && _wood.paths().animal_clear(ground, girth) &&
                    _wood.paths().line_clear(eye, ground + to_heart))
                    return at;
            }
        return start;
    };
    // Set before asking, so that the next frames don't ask again while the answer is out. Success
    // clears it; after a refusal it simply runs out.
    _tries_at = Outside::seconds() + TRY_AGAIN;
    panel.clock.follow({"hunting_place", Dict{{"seq", hunt["seq"]}, {"at", find().saved()}},
                        [page = Weak<WoodPage>(this)](const std::string& refusal) {
                            if (!page || !refusal.empty()) return;
                            page->_tries_at = 0;
                            page->_playback.put_animal(page->_hunt()["trail"]);
                        }});
}

// Fires the first mark of a volley; `_run` calls it again for the next, one act at a time. A mark
// out of sight or a weapon that can't shoot cancels the marks, an unready weapon waits and an
// empty magazine is reloaded first.
void WoodPage::_fire_marks() {
    const DayCycle& cycle = panel.game.cycle;
    const Value& hunt = _hunt();
    if (_acts || _volley_waits) return;
    const Value mark = hunt["marks"][0];
    const Int uid = hunt["weapon"].whole();
    const Value& item = cycle.state.item(uid);
    const WeaponProfile weapon = Weapons::profile(item);
    const auto tell = [this] { _hud.tell(_hunt()["message"]); };
    if (!_aim.sees(mark["zone"].text())) return _act("hunting_cancel_marks", {}, tell);
    if (!weapon.usable || !OutingEquipment::accessible(cycle, uid) ||
        Hunting::shot_ammunition(cycle, hunt) <= 0)
        return _act("hunting_cancel_marks", "weapon", tell);
    if (Hunting::clock(hunt) < hunt["ready_at"].whole()) return;
    if (weapon.has_magazine() && item["state"]["loaded"].whole() == 0) return _act("hunting_reload");
    // Where the mark is seen and how many shots were fired are kept from before the act, since the
    // hunt may have changed by the time the answer comes. Only a risen count lets the overlay show
    // a shot.
    const Point place = _aim.place_of(mark).value_or(_view.middle());
    _act("hunting_mark_shoot", {},
         [this, place, arrow = Hunting::flies_slowly(weapon.ammo), shots = hunt["shots"].whole()] {
             if (_hunt()["shots"].whole() > shots) _overlay.shoot(place, arrow);
             if (_phase != "dead") _hud.tell(_hunt()["message"]);
         });
}

// The picture

bool WoodPage::_show(double seconds) {
    const Value& hunt = _hunt();
    const bool is_still = Hunting::dead_eye_active(hunt);
    // Dead eye freezes the animal, its flight and the playback with a time of zero, while the
    // view, the overlay and the display go on in real time.
    const double passed = is_still ? 0 : seconds;
    _reveals = std::max(0.0, _reveals - seconds);
    const bool plays = _playback.advance(passed);
    const bool walks = _view.advance(_playback.player(), _hud.stick.held(), seconds);
    if (_runs_off > 0) _run_off(passed);
    const bool moves =
        _animal.advance(_hunt_as_seen(), _runs_off > 0 ? _runs_at : _playback.animal(), passed);
    _animal.show_vitals(is_still);
    _wood.update(_view);
    _wood.follow_shadow(_animal.place(), _animal.is_shown());
    if (moves) _view.refresh();
    _fetch_next_animal();
    _show_aim();
    _point_at_animal();
    // Each part is advanced into its own variable first; joined directly in the `||` below, a true
    // one would keep those after it from being advanced.
    const bool shoots = _overlay.advance(seconds), waits = _hud.advance(panel.game.cycle, seconds);
    return plays || walks || moves || shoots || waits || is_still;
}

// An animal that he let go flees between the trees, until it is lost to sight.
void WoodPage::_run_off(double seconds) {
    constexpr double AROUND = 1.15, AHEAD = 0.8;
    const GameAnimal& animal = *Hunting::find_animal(_hunt()["animal"]);
    TrailPoint way = (_runs_at - HuntingAwareness::observer(_hunt()["trail"])).unit();
    const TrailPoint next = _runs_at + way * AHEAD;
    if (!_wood.paths().animal_clear(ForestGround::ground_point(next.x, next.s),
                                    static_cast<float>(animal.girth)))
        way = way.turned(AROUND);
    _runs_at = _runs_at + way * (animal.fleeing * seconds);
    _runs_off = std::max(0.0, _runs_off - seconds);
    if (_runs_off > 0) return;
    _animal.follow(_hunt());
    _view.refresh();
}

Value WoodPage::_hunt_as_seen() const {
    if (_runs_off <= 0) return _hunt();
    Dict hunt(_hunt());
    hunt.set("phase", "alive");
    hunt.edit("trail")["mood"] = "flee";
    return hunt;
}

// While he walks, so that nothing stops when they meet.
void WoodPage::_fetch_next_animal() {
    const Value& day = panel.game.state.inventories["shop"]["hunting_day"];
    // `used` serves as the index of the next one: with 2 used, `slots[2]` is prepared. Asked each
    // frame until `prepare` says yes.
    const Value& next = day["slots"][day["used"].whole()];
    if (!_has_next && next.is_dict()) _has_next = Models::prepare("animals/" + next["animal"].text());
}

void WoodPage::_show_aim() {
    constexpr double OPENS = 140;  // milliseconds
    const Value& hunt = _hunt();
    const bool lives = Hunting::is_alive(hunt), sees = Hunting::dead_eye_active(hunt);
    const Int since = Hunting::wall_time(hunt) - hunt["dead_eye"]["start"].whole();
    _overlay.see(sees ? smooth_step(0, OPENS, static_cast<double>(since)) : 0);
    const bool reaches = lives && HuntingTrail::range_error(panel.game.cycle, hunt).empty();
    const HuntAim::Hit found = reaches ? _aim.under_reticle() : HuntAim::Hit();
    _overlay.aim(sees ? found.weak : found.hit);  // only weak points can be marked
    std::vector<Point> marks;
    for (const Value& mark : hunt["marks"].list())
        if (const auto place = _aim.place_of(mark)) marks.push_back(*place);
    _overlay.mark(std::move(marks));
    _overlay.point_out(sees ? _aim.tiny_organs() : std::vector<Point>());
    _hud.mark.set_visible(lives && sees);
    if (sees) _hud.mark.set_enabled(_aim.mark_under_reticle().has_value(), "对准红色弱点后再标记。");
}

// By name when it is new, has run or lies there; else only by a mark, so that it isn't lost among the leaves.
void WoodPage::_point_at_animal() {
    const Value& hunt = _hunt();
    if (!_animal.is_shown() || _phase == "searched") return _hud.point_at("", {});
    const bool is_calm = is_one_of(hunt["trail"]["mood"], {"forage", "observe"});
    const bool leaves = _runs_off > 0;
    const bool is_named =
        _reveals > 0 || _phase == "dead" || !is_calm || hunt["trail"]["flights"].whole() > 0;
    const vec3 head = _animal.bone("Head", 0.5f) + vec3(0, 0.25f, 0);
    const Camera& eye = _view.camera();
    const std::string name = format_text("%s · %d米", Hunting::find_animal(hunt["animal"])->name,
                                         rounded(HuntingTrail::distance(hunt)));
    const Point seen = _view.project(head);
    if (eye.depth(head) > 0 && seen.x >= 0 && seen.x <= _view.size().x)
        return _hud.point_at(is_named && !leaves ? name : "▾", seen);
    if (leaves) return _hud.point_at("", {});
    // Out of the picture, the sign along the camera's right axis picks the edge: -3 puts the name
    // at the left with its arrow, 3 at the right. This holds behind him too.
    const bool is_left = glm::dot(head - eye.at, eye.turn * vec3(1, 0, 0)) < 0;
    _hud.point_at(is_left ? "← " + name : name + " →", {is_left ? 0 : _view.size().x, _view.middle().y});
}
