#include "screens/fishing/fishing_profession.h"

#include <algorithm>

#include "base/outside.h"
#include "base/text.h"
#include "engine/scene.h"
#include "rules/day/explore_action.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/fishing/career_state.h"
#include "rules/fishing/casting.h"
#include "rules/fishing/fight_rules.h"
#include "rules/fishing/fishing_chum.h"
#include "rules/fishing/fishing_profile.h"
#include "rules/fishing/story_item_rules.h"
#include "rules/fishing/tackle_stats.h"
#include "rules/items/item_catalog.h"
#include "screens/day/main.h"
#include "screens/expedition/exploration_panel.h"
#include "screens/expedition/outing_clock.h"
#include "screens/fishing/catch_page.h"
#include "screens/fishing/play_view.h"
#include "screens/fishing/reel_button.h"
#include "screens/fishing/result_panel.h"
#include "screens/fishing/rod.h"
#include "screens/kit/field_ui_style.h"

using Phase = Play::Phase;

static constexpr double CALM_FRAME = 1.0 / 12;

static std::string place_of(const ExplorationPanel& panel) { return panel.outing.current_place(); }

FishingProfession::FishingProfession(ExplorationPanel& owner)
    : OutingPage(owner, 0, "FishingProfession"),
      _view(add<Center>().add<PlayView>(_play, place_of(owner))),
      _chum(_view.add<TouchActionButton>("", "FishingChum")) {
    join(SESSIONS);
    _view.parent_control()->down = Fit::expand();
    _chum.tooltip = "消耗5个鱼饵，优先使用价值最低的鱼饵；增强下一竿的大鱼和稀有鱼概率。";
    FieldUiStyle::action(_chum, {.font = 16, .height = 44});
    _chum.place({206, 618, 80, 44});  // between the tail of a long catch and the cat
    on_later(_chum.pressed, [this] { _throw_chum(); });
    on_later(_view.backpack.pressed, [this] { CatchPage::open(panel); });
    on(_view.reel.held_down, [this] { _press(); });
    on(_view.reel.let_go, [this](bool) { _wake(); });
    on(_play.cast, [this] { _cast(); });
    on(_play.beaten, [this] { _store(); });
    on(_play.landed, [this] { _view.notes.say(_told); });
    on(_play.lost, [this] {
        _view.notes.say(_words_for_loss() + _worn_out);
        _lose();
    });
    _take_rod();
    if (const Value caught = FishingProfile::record(panel.game.state)["pending"]; !caught.empty()) {
        _caught = caught;
        _view.scene.hook(_caught);
        _view.result.show(_caught, "");
        _play.show_landed();
        _waits_for_room = true;
        later([this] { _keep_trying(); });
    }
    if (Cast::was_broken_off(panel.game.state)) {
        _view.notes.say("上一竿没收完你就走了，鱼脱了钩。\n那一竿的体力和鱼饵不退。");
        later([this] { _lose(); });
    }
    _show_world();
    _show();
    _wake();
}

void FishingProfession::ended() {
    if (_is_unsaved) panel.game.queue_save();
}

void FishingProfession::entered() {
    OutingPage::entered();
    _view.reel.take_focus();
    _show();  // now that it has its place
}

FishingProfession::~FishingProfession() = default;

void FishingProfession::_take_rod() {
    const CareerState angler(panel.game.cycle);
    const bool is_his = StoryItemRules::special(panel.game.state.item(angler.rod));
    const std::string rod = is_his ? "guitao" : std::string(angler.rod_info().id);
    if (std::exchange(_rod, rod) != rod) _view.scene.take_rod(rod);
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
    if (_play.phase() == Phase::done) return _play.phase_time() > SETTLES && !_view.scene.is_touched();
    return _play.is_idle() && _play.moment().comes_back >= 1;
}

Routine FishingProfession::_play_on() {
    for (;;) {
        if (_is_calm() || _view.rests())
            co_await seconds(CALM_FRAME);
        else
            co_await next_frame();
        const double now = Scene::get().time();
        _advance(now - std::exchange(_seen_at, now));
    }
}

void FishingProfession::_advance(double seconds) {
    if (_is_unsaved) _save_late(seconds);
    _view.advance(seconds, panel.is_playing() || panel.is_covered());
    if (!_view.rests()) _show();
}

void FishingProfession::_show() {
    const GameState& state = panel.game.state;
    _view.show(FishingProfile::record(state)["next_id"].whole());
    _chum.set_visible(_play.is_idle() && FishingChum::eligible(state));
}

void FishingProfession::_show_world() {
    _view.notes.show_angler(panel.game.cycle);
    const bool is_thrown = FishingChum::is_thrown(FishingProfile::record(panel.game.state));
    _chum.set_caption(is_thrown ? "已打窝" : "打窝 ×5");
    _chum.set_enabled(!is_thrown && !panel.game.save_blocked());
}

bool FishingProfession::refresh() {
    if (_play.phase() != Phase::fighting) _take_rod();
    _show_world();
    if (_waits_for_room) _keep_trying();
    _wake();
    return true;
}

bool FishingProfession::tells_of_save(const std::string& problem) {
    if (_play.is_idle() && !problem.empty()) _view.notes.say(problem);
    return true;
}

// Casting

void FishingProfession::_press() {
    _view.reel.take_focus();
    if (_play.can_cast()) {
        _tried_with = {};
        _keep_trying();
        if (_waits_for_room) return _view.reel.forget_press();
        std::string refusal =
            panel.game.save_blocked() ? panel.game.obstacle() : Cast::error(panel.game.cycle);
        if (!refusal.empty()) {
            _view.notes.say(refusal);
            return _view.reel.forget_press();
        }
        _view.notes.say("");
        _view.notes.tell_of_chum(FishingChum::receipt(FishingProfile::record(panel.game.state)));
        _view.scene.hook({});
    }
    _play.press();
    _wake();
}

void FishingProfession::_cast() {
    Dict order = std::exchange(bites_next, {});
    order.set("seed", Outside::chance().bits());
    panel.game.background.finish();  // nothing is before it
    panel.clock.follow({"fishing_cast", order, [page = Weak(this)](const std::string& refusal) {
                            if (!page) return;
                            if (refusal.empty()) return page->_hook();
                            page->_view.notes.say(refusal);
                            page->_play.call_back();
                        }});
}

// The pieces of tackle that a cast was the last for, as a line of their own.
static std::string worn_out(const DayCycle& shop, const Cast& cast) {
    const std::vector<std::string> left = CareerState(shop).active_tackle();
    std::vector<std::string> names;
    for (const std::string& id : cast.tackle)
        if (std::ranges::count(left, id) == 0) names.push_back(ItemCatalog::name_of("fishing_" + id));
    return names.empty() ? "" : "\n" + joined(names, "、") + "用完了";
}

void FishingProfession::_hook() {
    const GameState& state = panel.game.state;
    const Cast cast = Cast::last(state);
    _worn_out = worn_out(panel.game.cycle, cast);
    const std::string place = place_of(panel);
    const bool is_skilled = _rod == "guitao";
    _caught = cast.caught;
    _is_unsaved = false;  // the last one was saved with this cast
    _view.scene.hook(_caught);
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

// It hangs there and is his, also when the disk is full.
bool FishingProfession::_land_unsaved() {
    Main& game = panel.game;
    if (!game.can_act()) return false;
    Dict told;
    const auto land = [&](DayCycle& copy) { return try_explore_action(copy, "fishing_land", _caught, told); };
    const Trial trial = try_out(game.cycle.snapshot(), land);
    if (!trial.error.empty() || !game.cycle.commit(trial, levels_of("fishing_land")).empty()) return false;
    tell_explore_action(game.state, told);
    return true;
}

// As soon as the disk has room again.
void FishingProfession::_save_late(double seconds) {
    constexpr double TRIES_EVERY = 1;
    _since_try += seconds;
    if (_since_try < TRIES_EVERY) return;
    _since_try = 0;
    const auto save = [](DayCycle&) { return std::string(); };
    panel.game.background.start(save, [page = Weak(this)](const std::string& refusal) {
        if (!page || !refusal.empty() || !page->_is_unsaved) return;
        page->_hear_of_landing("");
        if (page->_play.phase() == Phase::done) page->_view.notes.say(page->_told);
    });
}

void FishingProfession::_hear_of_landing(const std::string& refusal) {
    _is_unsaved = !refusal.empty() && (_is_unsaved || _land_unsaved());
    const bool has_landed = refusal.empty() || _is_unsaved;
    const Landing landing = has_landed ? Landing::last(panel.game.state) : Landing();
    const bool is_safe = landing.is_stored && refusal.empty();
    _waits_for_room = !landing.is_stored;
    _view.result.show(_caught, landing.is_personal_best ? "刷新体重纪录！" : is_safe ? "鱼获自动暂存" : "");
    _told = refusal.empty() ? landing.obstacle : refusal;
    if (!is_safe) return;
    _told = landing.has_risen ? format_text("钓鱼升至%d级", landing.level)
                              : format_text("钓鱼%d级", landing.level);
    _told += landing.earned > 0 ? format_text(" · 经验 +%d", landing.earned) : " · 已满级";
    if (!landing.learnt.empty()) _told += "\n" + landing.learnt;
    _told += "\n已入鱼获格，可继续钓。" + _worn_out;
}

// Why, what it was, and what he could do about it.
std::string FishingProfession::_words_for_loss() const {
    static const double LONGEST = TackleStats::window_bonus({"long_float"});
    const DayCycle& shop = panel.game.cycle;
    const double kilograms = static_cast<double>(FishStats::weight_g(_caught)) / 1000;
    std::string told = format_text("离开绿条太久，鱼挣脱了\n跑掉的是%s · %.1f kg",
                                   FishStats::name(FishStats::species_id(_caught)), kilograms);
    if (shop.survival().stamina < CareerState::CAST_STAMINA_COST) return told + "\n体力不足，先补充体力";
    const CareerState angler(shop);
    const bool is_beginner = angler.data["next_id"].whole() <= PlayView::BEGINNERS_CASTS;
    const bool could_see_more = TackleStats::window_bonus(angler.active_tackle()) < LONGEST;
    return could_see_more && !is_beginner ? told + "\n浮漂越好，绿条越长" : told;
}

void FishingProfession::_lose() { panel.clock.follow({"fishing_lose", {}, nullptr}); }

// As soon as he has made room for it.
void FishingProfession::_keep_trying() {
    const Value things = panel.game.state.items();
    if (!_waits_for_room || !_play.is_idle() || things == _tried_with || !panel.game.can_act()) return;
    _tried_with = things;
    const bool is_pending = !FishingProfile::record(panel.game.state)["pending"].empty();
    _hear_of_landing(is_pending ? panel.game.act("fishing_queue") : panel.game.act("fishing_land", _caught));
    _view.notes.say(_told);
}

void FishingProfession::_throw_chum() {
    const std::string refusal = panel.game.act("fishing_chum");
    _view.notes.tell_of_chum(refusal);
    if (refusal.empty()) _view.notes.say("打窝完成 · 下一竿更容易遇到大鱼和稀有鱼");
}
