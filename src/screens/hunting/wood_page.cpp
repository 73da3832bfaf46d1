#include "screens/hunting/wood_page.h"

#include "base/outside.h"
#include "base/text.h"
#include "engine/models.h"
#include "rules/expedition/exploration.h"
#include "rules/hunting/dead_eye.h"
#include "rules/hunting/game_animals.h"
#include "rules/hunting/hunt_clock.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting.h"
#include "rules/hunting/hunting_pelts.h"
#include "rules/hunting/hunting_trail.h"
#include "rules/items/weapons.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/field_pack.h"
#include "screens/expedition/found_things.h"
#include "screens/expedition/outing_clock.h"
#include "screens/hunting/weapon_selection.h"

WoodPage::WoodPage(ExplorationPanel& owner)
    : OutingPage(owner, 0, "HuntingWood"),
      _stage(add<Control>("HuntingView")),
      _view(_stage.add<HuntView>()),
      _overlay(_stage.add<AimOverlay>()),
      _hud(_stage.add<HuntHud>()),
      _sounds(add<CombatActionAudio>()),
      _seed(_wood_seed()),
      _wood(_view.world(), _seed),
      _animal(_view.world()),
      _aim(_view, _animal, _wood.paths()) {
    _stage.down = Fit::expand();
    _stage.clips = true;
    // With one of them there from the start, nothing stops when the first comes near.
    if (const auto animal = Models::get("animals/rabbit")) _view.world().add(animal).visible = false;
    _view.fill();
    _overlay.fill();
    _sounds.bind(panel.game.state);
    _playback.jump(_hunt()["trail"]);
    _message = _hunt()["message"];
    if (_hunt()["trail"]["walked"].real() > 0) _phase = _hunt()["phase"];  // else he reads how to walk
    _take_in();
    _listen();
    _wake();
    _awaits_him = Hunting::is_alive(_hunt());
    if (_awaits_him) _hud.tell("猎物还在，动一动就继续。");
}

const Value& WoodPage::_hunt() const { return Hunting::data(panel.game.cycle); }

// Who has never hunted has no wood yet. Behind the first question he sees another one.
Int WoodPage::_wood_seed() const { return panel.game.state.inventories["shop"].get("hunting_seed", 1); }

void WoodPage::_listen() {
    on(_hud.stick.walking_changed, [this](bool walks) {
        _notice_him();
        if (!walks) return;
        if (_hunt().is_nothing()) return _choose_weapon();
        if (is_one_of(_phase, {"ready", "searched", "escaped"})) _go_on();
    });
    on(_view.turned, [this] { _notice_him(); });
    on(_view.tapped, [this] {
        _notice_him();
        if (Hunting::dead_eye_active(_hunt())) _mark();
    });
    on_later(_hud.fire.pressed, [this] { _fire(); });
    on_later(_hud.leave.pressed, [this] { go_home(); });
    on_later(_hud.retreat.pressed, [this] { _back_off(); });
    on_later(_hud.mark.pressed, [this] { _mark(); });
    on_later(_hud.pack.pressed, [this] { _open_pack(); });
    on_later(_hud.aim.pressed, [this] { _toggle_aim(); });
    on_later(_hud.search.pressed, [this] { _search(); });
    on_later(_hud.dead_eye.pressed, [this] {
        _act("hunting_dead_eye", {}, [this] {
            if (Hunting::dead_eye_active(_hunt()))
                _hud.tell("拖动对准红色弱点 · 点标记\n再点射击，少补射能保皮毛");
        });
    });
}

void WoodPage::entered() {
    if (_hunt().is_nothing()) _choose_weapon();
}

// Ways out

void WoodPage::go_home() {
    if (panel.is_playing()) return;
    pause();
    panel.look_at(ExplorationPanel::View::way_home);
}

bool WoodPage::go_back() {
    go_home();
    return true;
}

// What couldn't be saved can only be tried again while the hunt is on.
bool WoodPage::pause() {
    if (_hunt().is_nothing() || Hunting::paused(_hunt()) || panel.clock.halted()) return false;
    return _set_paused(true);
}

// What the record says

bool WoodPage::refresh() {
    if (_wood_seed() != _seed) return false;
    _take_in();
    _wake();
    return true;
}

void WoodPage::_take_in() {
    constexpr double REVEALED = 3.5;
    const Value& hunt = _hunt();
    const Value& trail = hunt["trail"];
    _playback.take(trail);
    if (hunt["phase"] == "escaped" && is_one_of(_phase, {"alive", "alert"}) && _animal.is_shown()) {
        _runs_off = Hunting::find_animal(hunt["animal"])->flight;
        _runs_at = _playback.animal();
        if (_view.zoomed()) _toggle_aim();  // its button goes, too
    } else if (hunt["phase"] != "escaped") {
        _runs_off = 0;
    }
    if (_animal.follow(_hunt_as_seen())) {
        _playback.put_animal(trail);
        _reveals = REVEALED;
        _impacts = trail["impacts"].whole();
        _volley_waits = _has_next = false;
    }
    _hud.show(panel.game.cycle);
    _sounds.consume(panel.game.state, false);

    const std::string message = hunt["message"], phase = hunt["phase"];
    const bool is_news = std::exchange(_message, message) != message,
               was_hit = trail["impacts"].whole() > _impacts;
    const bool begins = _phase.empty() && !phase.empty(), falls = phase == "dead" && _phase != "dead",
               comes = phase == "alive" && !is_one_of(_phase, {"alive", "alert"});
    _phase = phase;
    _impacts = trail["impacts"].whole();
    if (was_hit) _view.shake();
    const std::string mood = trail["mood"];
    const bool is_angry = mood == "warn" && _mood != "warn";
    _mood = mood;
    if (begins)
        _hud.tell("左侧摇杆移动 · 右侧滑动转向\n松手停步，右下角射击");
    else if (falls)
        _hud.tell(HuntingPelts::label(HuntingPelts::quality(hunt)) + "皮毛 · 搜索猎物收取");
    else if (is_angry)
        _hud.tell(
            format_text("%s被惊动，就要冲过来了 · 射击或撤开", Hunting::find_animal(hunt["animal"])->name));
    else if (!panel.said().empty() && panel.said() != _refused && !panel.clock.halted())
        _hud.tell(panel.said());  // of what he decided above the wood
    else if (is_news && comes && hunt["kills"] == 0)
        _hud.tell(message + "\n准星变成金色，就能射中。");
    else if (was_hit || (is_news && is_one_of(phase, {"alive", "escaped"})))
        _hud.tell(message);
    _refused = panel.said();
}

// What the player does

void WoodPage::_act(const std::string& action, const Value& argument, std::function<void()> then) {
    if (_acts) return;
    _notice_him();
    if (!_set_paused(false)) return;  // his first touch after a pause may be a shot
    _acts = true;
    if (is_one_of(action, {"hunting_dead_eye", "hunting_volley"})) _hud.stick.cancel();
    panel.clock.follow({action, argument, [page = Weak<WoodPage>(this), then](const std::string& refusal) {
                            if (!page) return;
                            page->_acts = false;
                            if (!refusal.empty()) {
                                page->_volley_waits = true;
                                page->_hud.tell(refusal);
                            } else if (then) {
                                then();
                            }
                        }});
}

Rect WoodPage::organ(const std::string& zone) const {
    const auto place = _aim.place_of(Dict{{"zone", zone}, {"offset", Point()}});
    constexpr float SIDE = 2;
    return place ? Rect(_view.window_transform() * *place - Point{SIDE / 2, SIDE / 2}, {SIDE, SIDE}) : Rect();
}

void WoodPage::_choose_weapon() {
    _hud.stick.cancel();
    later([this] { panel.open_above<WeaponSelection>(panel).open(); });
}

// The first push after a pause in the hunt.
void WoodPage::_go_on() {
    if (panel.outing.units_on_ground() == 0) return _act("hunting_next", false);
    _hud.stick.cancel();
    pause();
    panel.request("hunting_next", true, "还有未收物资。继续狩猎将留下它们，确认继续？");
}

void WoodPage::_fire() {
    const Value& hunt = _hunt();
    const GameState& state = panel.game.state;
    _volley_waits = false;
    if (hunt.is_nothing()) return _choose_weapon();
    if (hunt["volley"].flag()) return _notice_him();  // it has waited for him, if he has just come back
    if (!hunt["marks"].empty()) return _act("hunting_volley");
    const Value& item = state.item(hunt["weapon"].whole());
    const WeaponProfile weapon = Weapons::profile(item);
    if (weapon.has_magazine() && item["state"]["loaded"].whole() == 0) return _act("hunting_reload");

    const bool aims = Hunting::is_alive(hunt),
               reaches = HuntingTrail::range_error(panel.game.cycle, hunt).empty();
    const HuntAim::Hit found = aims && reaches ? _aim.under_reticle() : HuntAim::Hit();
    const std::string missed = !aims || found.hit ? "" : _why_missed(reaches, found.barred_by);
    const Dict shot{{"hit", found.hit}, {"head", found.head}, {"weak", found.weak}, {"seq", hunt["seq"]}};
    _act("hunting_shoot", shot, [this, aims, missed, arrow = Hunting::flies_slowly(weapon.ammo)] {
        _overlay.shoot(_view.middle(), arrow);
        if (aims && _hunt()["phase"] != "dead")
            _hud.tell(missed.empty() ? _hunt()["message"].text() : missed);
    });
}

std::string WoodPage::_why_missed(bool reaches, std::string_view barred_by) const {
    if (!reaches) return "超出射程，没有射中。猎物受到惊吓。";
    if (!barred_by.empty()) return format_text("%s挡住了这一发，猎物受到惊吓。", barred_by);
    const std::string_view side = _aim.side_of_animal();
    if (side.empty()) return "没有对准，猎物受到惊吓。";
    return format_text("没射中，从%s%s飞过，猎物受到惊吓。", Hunting::find_animal(_hunt()["animal"])->name,
                       side);
}

void WoodPage::_mark() {
    const auto mark = _aim.mark_under_reticle();
    if (!mark) return;
    if (!_aim.sees(mark->zone)) return _hud.tell("树干挡住视线，先换个观察位置。");
    _act("hunting_mark", Dict{{"zone", mark->zone}, {"offset", mark->offset}, {"seq", _hunt()["seq"]}});
}

void WoodPage::_toggle_aim() {
    _hud.stick.cancel();
    _view.set_zoomed(!_view.zoomed());
    _hud.aim.set_caption(_view.zoomed() ? "退出瞄准" : "瞄准 · 2×");
    _wake();
}

// There may be no other one today.
void WoodPage::_back_off() {
    if (!Hunting::is_alive(_hunt())) return;
    const std::string& animal = _hunt()["animal"];
    const std::string question = "撤开后" + Hunting::find_animal(animal)->name + "会跑掉。";
    _hud.stick.cancel();
    pause();
    const char* const others =
        HuntingTrail::has_tracks(panel.game.cycle) ? "前方还有别的踪迹。" : "今天不会再遇到别的猎物。";
    panel.ask(question + others + "确认撤开？", [page = Weak<WoodPage>(this)] {
        if (page && page->_set_paused(false)) page->_act("hunting_retreat");
    });
}

// As soon as it is written that time stands still; the picture doesn't wait for that.
void WoodPage::_open_pack() {
    _hud.stick.cancel();
    _wake();
    if (Hunting::paused(_hunt())) return panel.pack.open();
    panel.clock.follow({"hunting_pause", true, [page = Weak<WoodPage>(this)](const std::string& refusal) {
                            if (!page) return;
                            refusal.empty() ? page->panel.pack.open() : page->_hud.tell(refusal);
                        }});
}

void WoodPage::_search() {
    _hud.stick.cancel();
    panel.dispatch("hunting_search", {}, [page = Weak<WoodPage>(this)](const std::string& refusal) {
        if (page) page->_hud.tell(refusal);
    });
}
