#include "screens/fishing/fishing_profession.h"

#include "base/outside.h"
#include "base/text.h"
#include "engine/scene.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/career_state.h"
#include "rules/fishing/casting.h"
#include "rules/fishing/fight_rules.h"
#include "rules/fishing/fishing_chum.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/fishing/tackle_stats.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/outing_clock.h"
#include "screens/fishing/catch_page.h"
#include "screens/fishing/direction_prompt.h"
#include "screens/fishing/fish_expression.h"
#include "screens/fishing/lake_background.h"
#include "screens/fishing/play_view.h"
#include "screens/fishing/reel_button.h"
#include "screens/fishing/refined_hud.h"
#include "screens/fishing/result_panel.h"
#include "screens/fishing/rod.h"
#include "screens/kit/field_ui_style.h"

using Phase = Play::Phase;

static constexpr double CALM_FRAME = 1.0 / 12;
static constexpr Int BEGINNERS_CASTS = 6;

static bool is_free(Phase phase) {
    return phase == Phase::ready || phase == Phase::done || phase == Phase::failed;
}

static std::string place_of(const ExplorationPanel& panel) { return panel.outing.current_place(); }

FishingProfession::FishingProfession(ExplorationPanel& owner)
    : OutingPage(owner, 0, "FishingProfession"),
      _canvas(add<Center>().add<Control>("FishingCanvas")),
      _scene(_canvas.add<FishingMain>(place_of(owner))),
      _hud(_canvas.add<RefinedHud>()),
      _expression(_canvas.add<FishExpression>()),
      _notes(_canvas.add<FishingNotes>(place_of(owner))),
      _prompt(_canvas.add<DirectionPrompt>()),
      _result(_canvas.add<ResultPanel>()),
      _reel(_canvas.add<RefinedReelButton>()) {
    join(SESSIONS);
    _canvas.set_least_size({480, 860});
    _canvas.parent_control()->down = Fit::expand();
    _scene.place({0, 0, 480, 860});
    _prompt.place({60, 450, 360, 160});
    _reel.place({174, 670, 120, 120});
    on(_reel.held_down, [this] { _press(); });
    on(_reel.let_go, [this](bool lifted) { _release(lifted); });
    on(_reel.pulled, [this](Point by) {
        _play.pull(by);
        if (_play.skill().is_asking() || !(by == Point())) _reel.follow(_play.fight() ? by : Point());
    });
    on(_play.cast, [this] { _cast(); });
    on(_play.beaten, [this] { _store(); });
    on(_play.landed, [this] { _notes.say(_told); });
    on(_play.lost, [this] {
        _notes.say(_words_for_loss());
        _lose();
    });
    on(_play.bitten, [this] { ++_fights; });
    _add_buttons();
    _take_rod();
    if (const Value caught = FishingProfile::record(panel.game.state)["pending"]; !caught.empty()) {
        _caught = caught;
        _scene.hook(_caught);
        _result.show(_caught, "");
        _play.show_landed();
        _waits_for_room = true;
        later([this] { _keep_trying(); });
    }
    if (Cast::was_broken_off(panel.game.state)) {
        _notes.say("上一竿没收完就离开了，鱼已脱钩。\n那一竿的消耗已经扣除。");
        later([this] { _lose(); });
    }
    _show_world();
    _show();
    _wake();
}

void FishingProfession::entered() {
    OutingPage::entered();
    _reel.take_focus();
    _show();  // now that it has its place
}

FishingProfession::~FishingProfession() = default;

void FishingProfession::_add_buttons() {
    _chum = &_canvas.add<TouchActionButton>("", "FishingChum");
    _chum->tooltip = "消耗5个鱼饵，优先使用价值最低的鱼饵；增强下一竿的大鱼和稀有鱼概率。";
    _backpack = &_canvas.add<TouchActionButton>("背包", "FishingBackpack");
    FieldUiStyle::action(*_chum, {.font = 16, .height = 44});
    FieldUiStyle::action(*_backpack, {.font = 17, .height = 48});
    _chum->place({164, 618, 140, 44});
    _backpack->place({12, 802, 456, 48});
    on_later(_chum->pressed, [this] { _throw_chum(); });
    on_later(_backpack->pressed, [this] { CatchPage::open(panel); });
}

void FishingProfession::_take_rod() {
    const CareerState angler(panel.game.cycle);
    const bool is_his = StoryItemRules::special(panel.game.state.item(angler.rod));
    const std::string rod = is_his ? "guitao" : std::string(angler.rod_info().id);
    if (std::exchange(_rod, rod) != rod) _scene.take_rod(rod);
}

// Time

void FishingProfession::_wake() {
    _seen_at = Scene::get().time();
    _playing.stop();
    _playing = run(_play_on());
}

// He only stands there, or looks at a fish that has long been hanging.
bool FishingProfession::_is_calm() const {
    constexpr double SETTLES = 8;
    if (_play.phase() == Phase::done) return _play.phase_time() > SETTLES && !_scene.is_touched();
    return is_free(_play.phase()) && _play.moment().comes_back >= 1;
}

Routine FishingProfession::_play_on() {
    for (;;) {
        if (_is_calm() || _was_covered)
            co_await seconds(CALM_FRAME);
        else
            co_await next_frame();
        const double now = Scene::get().time();
        _advance(now - std::exchange(_seen_at, now));
    }
}

bool FishingProfession::_is_covered() const {
    if (panel.is_playing() || panel.is_covered() || !Scene::get().window_has_focus()) return true;
    return !on_screen() || !Scene::get().is_reached(_reel, _reel.window_rect().center());
}

void FishingProfession::_advance(double seconds) {
    const bool is_covered = _is_covered();
    if (is_covered && !_was_covered) {
        _reel.forget_press();
        _play.forget_press();
    }
    _was_covered = is_covered;
    if (is_covered) return;
    _hint_seconds = std::max(0.0, _hint_seconds - seconds);
    _notes.advance(seconds);
    _play.advance(seconds);
    if (CaughtFish* fish = _scene.fish()) fish->advance(seconds);
    _scene.rod().drive_reel(_play.reel_speed(), seconds);
    _spread_rings(seconds);
    _prompt.show(_play.skill(), seconds);
    _show();
}

// Where the float falls, and as long as a fish pulls at it.
void FishingProfession::_spread_rings(double seconds) {
    constexpr double EVERY = 0.65;
    const FishingMain::Moment moment = _play.moment();
    const bool falls = moment.at >= CastTimeline::SPLASH && _shown_at < CastTimeline::SPLASH &&
                       _play.phase() == Phase::casting;
    const bool pulls = moment.at > CastTimeline::BITE && moment.at < 7.3;
    const bool is_out = moment.at >= CastTimeline::SURFACES;
    _since_ring += seconds;
    _shown_at = moment.at;
    if (!falls && (!pulls || _since_ring < EVERY)) return;
    _since_ring = 0;
    _scene.background().splash(falls    ? CastTimeline::LANDING
                               : is_out ? CastTimeline::STRUGGLE
                                        : _scene.line_end());
}

void FishingProfession::_show() {
    PlayView{_scene, _hud, _expression, _notes, _result, _reel}.show(_play);
    _backpack->set_visible(is_free(_play.phase()));
    _chum->set_visible(is_free(_play.phase()) && FishingChum::eligible(panel.game.state));
    _notes.hint(_hint());
}

bool FishingProfession::_is_beginner() const {
    return FishingProfile::record(panel.game.state)["next_id"].whole() <= BEGINNERS_CASTS;
}

// How to hold a fish comes before the first cast, and again when there is a green bar.
FishingNotes::Hint FishingProfession::_hint() const {
    using Hint = FishingNotes::Hint;
    if (!_is_beginner()) return Hint::none;
    if (_play.phase() == Phase::ready) return _hint_seconds > 0 ? Hint::holding : Hint::casting;
    return _play.phase() == Phase::fighting && _fights == 1 ? Hint::fighting : Hint::none;
}

void FishingProfession::_show_world() {
    const GameState& state = panel.game.state;
    _notes.show_angler(panel.game.cycle);
    const bool is_thrown = FishingChum::is_thrown(FishingProfile::record(state));
    _chum->set_caption(is_thrown ? "已打窝" : "打窝 ×5");
    _chum->set_enabled(!is_thrown && !panel.game.save_blocked());
}

bool FishingProfession::refresh() {
    if (_play.phase() != Phase::fighting) _take_rod();
    _show_world();
    if (_waits_for_room) _keep_trying();
    _wake();
    return true;
}

void FishingProfession::notice(Notice notice) {
    if (notice == Notice::focus_lost || notice == Notice::to_background) {
        _reel.forget_press();
        _play.forget_press();
    }
    OutingPage::notice(notice);
}

// Casting

void FishingProfession::_press() {
    _reel.take_focus();
    if (_play.can_cast()) {
        _tried_with = {};
        _keep_trying();
        if (_waits_for_room) return _reel.forget_press();
        std::string refusal =
            panel.game.save_blocked() ? panel.game.obstacle() : Cast::error(panel.game.cycle);
        if (!refusal.empty()) {
            _notes.say(refusal);
            return _reel.forget_press();
        }
        _notes.say("");
        _notes.tell_of_chum(FishingChum::receipt(FishingProfile::record(panel.game.state)));
        _scene.hook({});
    }
    _play.press();
    _wake();
}

void FishingProfession::_release(bool lifted) {
    _reel.follow({});
    lifted ? _play.release() : _play.forget_press();
    _wake();
}

void FishingProfession::_cast() {
    Dict order = std::exchange(bites_next, {});
    order.set("seed", Outside::chance().bits());
    panel.game.background.finish();  // nothing is before it
    panel.clock.follow({"fishing_cast", order, [page = Weak(this)](const std::string& refusal) {
                            if (!page) return;
                            if (refusal.empty()) return page->_hook();
                            page->_notes.say(refusal);
                            page->_play.call_back();
                        }});
}

void FishingProfession::_hook() {
    const GameState& state = panel.game.state;
    const Cast cast = Cast::last(state);
    const std::string place = place_of(panel);
    const bool is_skilled = _rod == "guitao";
    _caught = cast.caught;
    _scene.hook(_caught);
    _play.hook(FightRules::for_cast(state, cast.caught, cast.tackle, place), cast.window,
               is_skilled ? std::optional(place) : std::nullopt);
}

// Landing

void FishingProfession::_store() {
    panel.game.background.finish();
    panel.clock.follow({"fishing_land", _caught, [page = Weak(this)](const std::string& refusal) {
                            if (page) page->_hear_of_landing(refusal);
                        }});
}

void FishingProfession::_hear_of_landing(const std::string& refusal) {
    const Landing landing = refusal.empty() ? Landing::last(panel.game.state) : Landing{.obstacle = refusal};
    _waits_for_room = !landing.is_stored;
    _result.show(_caught, landing.is_personal_best ? "刷新体重纪录！"
                          : landing.is_stored      ? "鱼获自动暂存"
                                                   : "");
    _told = landing.obstacle;
    if (!landing.is_stored) return;
    _told = landing.has_risen ? format_text("钓鱼升至%d级", landing.level)
                              : format_text("钓鱼%d级", landing.level);
    _told += landing.earned > 0 ? format_text(" · 经验 +%d", landing.earned) : " · 已满级";
    _told += "\n已入鱼获格，可继续钓。";
}

// Why, what it was, and what he could do about it.
std::string FishingProfession::_words_for_loss() const {
    static const double LONGEST = TackleStats::window_bonus({"long_float"});
    const DayCycle& shop = panel.game.cycle;
    const double kilograms = static_cast<double>(FishStats::weight_g(_caught)) / 1000;
    std::string told = format_text("离开控制区过久，鱼挣脱了\n跑掉的是%s · %.1f kg",
                                   FishStats::name(FishStats::species_id(_caught)), kilograms);
    if (shop.survival().stamina < CareerState::CAST_STAMINA_COST) return told + "\n体力不足，先补充体力";
    const bool could_see_more = TackleStats::window_bonus(CareerState(shop).active_tackle()) < LONGEST;
    return could_see_more && !_is_beginner() ? told + "\n浮漂越好，绿条越长" : told;
}

void FishingProfession::_lose() { panel.clock.follow({"fishing_lose", {}, nullptr}); }

// As soon as he has made room for it.
void FishingProfession::_keep_trying() {
    const Value things = panel.game.state.items();
    if (!_waits_for_room || !is_free(_play.phase()) || things == _tried_with || !panel.game.can_act()) return;
    _tried_with = things;
    const bool is_pending = !FishingProfile::record(panel.game.state)["pending"].empty();
    _hear_of_landing(is_pending ? panel.perform("fishing_queue") : panel.perform("fishing_land", _caught));
    _notes.say(_told);
}

void FishingProfession::_throw_chum() {
    const std::string refusal = panel.perform("fishing_chum");
    if (!refusal.empty()) return _notes.tell_of_chum(refusal);
    _notes.say("打窝完成 · 下一竿更容易遇到大鱼和稀有鱼");
}
