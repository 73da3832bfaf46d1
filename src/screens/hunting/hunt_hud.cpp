#include "screens/hunting/hunt_hud.h"

#include <algorithm>

#include "base/text.h"
#include "rules/day/day_cycle.h"
#include "rules/expedition/exploration.h"
#include "rules/expedition/survival.h"
#include "rules/hunting/dead_eye.h"
#include "rules/hunting/game_animals.h"
#include "rules/hunting/hunt_clock.h"
#include "rules/hunting/hunt_weapons.h"
#include "rules/hunting/hunting.h"
#include "rules/hunting/hunting_trail.h"
#include "rules/items/weapons.h"
#include "screens/kit/shop_menu_style.h"
#include "screens/kit/status_meter.h"

static constexpr Font TEXT{15};
static constexpr float SIDE = 98, FIRE = 92;  // the width of what lies above the thumbs, and of the trigger

static Box glass(float darkness, Sides margins = {3, 7}) {
    return Box::flat(Color(0x14211a, darkness), Color(0xc9c39a, 0.35f), 1, 8, margins);
}

// Where it lies is told from the nearest corner: below 0 from the right, or from the bottom.
static void pin(Control& control, Point from, Size size) {
    const float right = from.x < 0 ? 1 : 0, low = from.y < 0 ? 1 : 0;
    const Point at{from.x - size.x * right, from.y - size.y * low};
    control.stretch({right, low, right, low}, {at.x, at.y, at.x + size.x, at.y + size.y});
}

template <class Kind>
Kind& HuntHud::_add(const std::string& name, Rect place, const std::string& caption) {
    auto& button = add<Kind>(caption, name);
    pin(button, place.position, place.size);
    button.wrap(2);
    button.style = {.font = Font{15},
                    .normal = glass(0.62f),
                    .hover = glass(0.72f),
                    .pressed = glass(0.88f),
                    .disabled = glass(0.4f),
                    .color = Color(0xf4ead0),
                    .color_disabled = Color(0xa9a794)};
    return button;
}

HuntHud::HuntHud()
    : Control("HuntHud"),
      stick(add<MovementStick>("HuntingForward")),
      fire(add<FireButton>("HuntingShoot")),
      leave(_add("HuntingRetreat", {14, 14, 104, 46}, "暂时撤离")),
      retreat(_add("HuntingBackOff", {126, 14, SIDE, 46}, "撤开")),
      dead_eye(_add("HuntingDeadEye", {14, -165, SIDE, 52})),
      mark(_add("HuntingCenterMark", {14, -226, SIDE, 52}, "标记 ＋")),
      pack(_add("HuntingBackpack", {-18, -138, SIDE, 54}, "背包")),
      aim(_add("HuntingAim", {-18, -201, SIDE, 52}, "瞄准 · 2×")),
      search(_add("HuntingSearch", {0, 0, 104, 46})) {
    touch = Touch::ignore;
    fill();
    pin(stick, {14, -26}, {MovementStick::WIDTH, MovementStick::WIDTH});
    fire.set_least_size({FIRE, FIRE});
    pin(fire, {-18, -34}, {FIRE, FIRE});
    search.stretch({0.5f, 0.5f, 0.5f, 0.5f}, {-52, 70, 52, 116});
    _add_head();
}

void HuntHud::_add_head() {
    auto& rounds = add<Panel>(glass(0.62f), "HuntingAmmoPlate");
    pin(rounds, {-14, 14}, {128, 46});
    _ammunition = &rounds.add<Label>("", Font{19}, "HuntingAmmo");
    _ammunition->align = Align::center;
    _ammunition->align_down = Align::center;

    auto& head = add<Panel>(glass(0.62f, {10, 7}), "HuntingStatus");
    head.touch = Touch::ignore;
    head.stretch({0, 0, 1, 0}, {14, 70, -14, 132});
    auto& rows = head.add<Column>(6.f);
    auto& figures = rows.add<Row>(10.f);
    _health = &figures.add<ProgressBar>(100, "HuntingPlayerHealth");
    _health->set_least_size({112, 20});
    _health->style->thickness = 20;
    _health->style->track = Box::flat(0x2b1d1a, Color::CLEAR, 0, 4);
    _health->style->filled = Box::flat(HEALTH_COLOR, Color::CLEAR, 0, 4);
    _health_number = &_health->add<Label>("", TEXT, "HuntingPlayerHealthValue");
    _health_number->fill();
    _health_number->align = Align::center;
    _health_number->align_down = Align::center;
    _travel = &figures.add<Label>("", TEXT, "HuntingTravel");
    _travel->fill_row();
    _travel->align = Align::end;
    _status = &rows.add<Label>("", TEXT, "HuntingMessage");
    _status->wrap(1);

    _news_plate = &add<Panel>(glass(0.8f, {10, 7}), "HuntingNews");
    _news_plate->touch = Touch::ignore;
    _news_plate->stretch({0.5f, 0, 0.5f, 0}, {-226, 140, 226, 150});
    _news = &_news_plate->add<Label>("", Font{17});
    _news->wrap(2);
    _news->align = Align::center;
    _news_plate->set_visible(false);

    _target = &add<Label>("", Font{16}, "HuntingTarget");
    _target->style->outline = Color::BLACK;
    for (Label* label : {_ammunition, _health_number, _travel, _status, _news, _target})
        label->style->color = ShopMenuStyle::PAPER;
}

// What there is to read

static std::string behaviour(const Value& hunt) {
    const Value& trail = hunt["trail"];
    const std::string& mood = trail["mood"];
    if (mood == "flee" && trail["impacts"].whole() > 0) return "冲撞后逃跑";
    if (mood == "flee") return hunt["wounds"]["hits"].whole() > 0 ? "受伤逃跑" : "受惊逃跑";
    if (mood == "pass") return "冲过你身边";
    if (mood == "charge") return "正在冲来";
    if (mood == "observe" && trail["alert_floor"].real() > 0) return "停步警戒";
    return trail["looking"].flag() ? "正在看你" : "林间活动";
}

static std::string status(const DayCycle& cycle, const Value& hunt) {
    if (hunt.is_nothing()) return "选择武器，寻找猎物。";
    if (!Hunting::is_alive(hunt)) {
        const std::string refusal = HuntingTrail::walk_error(cycle);
        if (!refusal.empty()) return refusal;
        if (hunt["phase"] != "dead" || HuntingTrail::distance(hunt) <= HuntingTrail::IN_REACH)
            return hunt["message"];
        return format_text("%s倒在%d米外 · 先走到它身边，再点「搜索」",
                           Hunting::find_animal(hunt["animal"])->name, rounded(HuntingTrail::distance(hunt)));
    }
    return format_text("%s %d米 · 警惕 %d%% · %s", Hunting::find_animal(hunt["animal"])->name,
                       rounded(HuntingTrail::distance(hunt)), to_whole(hunt["trail"]["alertness"].real()),
                       behaviour(hunt));
}

static std::string rounds(const DayCycle& cycle, const Value& hunt) {
    const Value& weapon = cycle.state.item(hunt["weapon"].whole());
    if (weapon.is_nothing()) return "—";
    const std::string ammo = Weapons::profile(weapon).ammo;
    const char* const name = ammo == "arrow" ? "箭矢" : ammo == "bolt" ? "弩箭" : "子弹";
    return format_text("%s %d", name, Hunting::shot_ammunition(cycle, hunt));
}

void HuntHud::show(const DayCycle& cycle) {
    const Value& hunt = Hunting::data(cycle);
    const Value& trail = hunt["trail"];
    const Survival& player = cycle.survival();
    const bool lives = Hunting::is_alive(hunt), runs = hunt["volley"].flag();
    const bool lies_there = is_one_of(hunt["phase"], {"dead", "searched"});
    _ammunition->set_text(rounds(cycle, hunt));
    _health->set_value(static_cast<double>(player.health));
    _health_number->set_text(format_text("生命 %d / 100", player.health));
    _travel->set_text(format_text("体力 %d · 行走 %d米 · 返程%d分 · %s", player.stamina,
                                  to_whole(trail.get("walked", trail["s"].real())),
                                  cycle.exploration().return_minutes(), cycle.state.time_text()));
    _status->set_text(status(cycle, hunt));

    stick.set_enabled(!runs);
    retreat.set_visible(lives);
    aim.set_visible(hunt["phase"] != "escaped");
    aim.set_enabled(!runs);
    search.set_visible(lies_there && HuntingTrail::distance(hunt) <= HuntingTrail::IN_REACH);
    search.set_caption(hunt["phase"] == "searched" ? "查看物资" : "搜索");
    dead_eye.set_visible(Hunting::is_hunter(cycle));
    mark.set_visible(lives && Hunting::dead_eye_active(hunt));
    _weapon_rests = _show_weapon(cycle);
    _eye_rests = _show_eye(cycle);
}

void HuntHud::tell(const std::string& news) {
    constexpr double SECONDS = 2.4, A_LINE_MORE = 1.2;
    if (news.empty()) return;
    _news->set_text(news);
    const bool is_long = news.find('\n') != std::string::npos;
    _news_left = SECONDS + (is_long ? A_LINE_MORE : 0);
    _news_plate->set_visible(true);
}

void HuntHud::point_at(const std::string& target, Point place) {
    constexpr float ABOVE = 26, TOP = 200, LOW = 260, EDGE = 8;
    constexpr float BUTTONS = 314 + ABOVE, BESIDE_BUTTONS = SIDE + 26;
    _target->set_visible(!target.empty());
    _target->set_text(target);
    constexpr float AIM = 22;  // around the middle; what he aims at stays free
    const float width = _target->least_width(), height = _target->least_size().y;
    const Point middle = size() / 2;
    float y = std::clamp(place.y - ABOVE, TOP, std::max(TOP, size().y - LOW));
    if (std::abs(place.x - middle.x) < width / 2 + AIM &&
        std::abs(y + height / 2 - middle.y) < height / 2 + AIM)
        y = middle.y - AIM - height;
    const float edge = y > size().y - BUTTONS ? BESIDE_BUTTONS : EDGE;
    _target->move({std::clamp(place.x - width / 2, edge, std::max(edge, size().x - width - edge)), y});
}

// What runs

bool HuntHud::advance(const DayCycle& cycle, double seconds) {
    _news_left = std::max(0.0, _news_left - seconds);
    if (_news_left == 0) _news_plate->set_visible(false);
    if (_weapon_rests) _weapon_rests = _show_weapon(cycle);
    if (_eye_rests) _eye_rests = _show_eye(cycle);
    return _weapon_rests || _eye_rests || _news_left > 0;
}

bool HuntHud::_show_weapon(const DayCycle& cycle) {
    const Value& hunt = Hunting::data(cycle);
    if (hunt.is_nothing()) {
        fire.set_state("开始狩猎", true, 0);
        return false;
    }
    const Value& item = cycle.state.item(hunt["weapon"].whole());
    const WeaponProfile weapon = Weapons::profile(item);
    const Int marks = hunt["marks"].size(), ready_at = hunt["ready_at"].whole();
    const double left = static_cast<double>(std::max<Int>(0, ready_at - Hunting::clock(hunt))) / 1000;
    if (std::exchange(_ready_at, ready_at) != ready_at) _wait = std::max(0.1, left);
    const bool was_loaded = weapon.has_magazine() && !item["state"].get("first_spent", true);

    std::string caption = "射击";
    bool enabled = left == 0 || marks > 0;
    if (item.is_nothing() || !weapon.usable || Hunting::shot_ammunition(cycle, hunt) == 0) {
        caption = item.is_nothing() ? "选择武器" : !weapon.usable ? "已损坏" : "无弹药";
        enabled = false;
    } else if (left > 0) {
        caption = was_loaded ? "装填中" : "冷却";
    } else if (weapon.has_magazine() && item["state"]["loaded"].whole() == 0) {
        caption = "装填";
    }
    if (marks > 0) caption = format_text("射击 · %d", marks);
    fire.set_state(caption, enabled,
                   left > 0 ? static_cast<float>(std::clamp(1 - left / _wait, 0.0, 1.0)) : 0);
    return left > 0;
}

bool HuntHud::_show_eye(const DayCycle& cycle) {
    if (!dead_eye.visible()) return false;
    const Value& hunt = Hunting::data(cycle);
    const bool active = Hunting::dead_eye_active(hunt);
    const Int left = std::max<Int>(0, hunt["dead_eye"]["ready_at"].whole() - Hunting::wall_time(hunt));
    dead_eye.set_caption(active     ? "结束\n死神之眼"
                         : left > 0 ? format_text("死神之眼 ·\n%d秒", (left + 999) / 1000)
                                    : "死神之眼");
    const std::string refusal = hunt["volley"].flag() ? "正在射击标记。" : Hunting::dead_eye_error(cycle);
    dead_eye.set_enabled(refusal.empty(), refusal);
    return left > 0;
}
