#include "screens/combat/battle_view.h"

#include <algorithm>
#include <numbers>

#include "base/text.h"
#include "rules/combat/battlefield.h"
#include "rules/combat/combat.h"
#include "rules/combat/combat_items.h"
#include "rules/combat/enemies.h"
#include "rules/items/game_state.h"
#include "rules/items/weapons.h"
#include "screens/art/approved_art.h"
#include "screens/art/approved_art_manifest.h"
#include "screens/art/shop_art.h"
#include "screens/combat/battle_street.h"
#include "screens/combat/combat_pixel_effects.h"
#include "screens/combat/player_combat_sprite.h"

using CombatPixelEffects::block;

namespace {

constexpr float LEFT = 82, EDGES = 120;  // where the way to the player ends; what both edges take
constexpr float FEET = 25;               // below the middle of a figure
constexpr float QUEUE = 16;              // from one who stands before the player to the next
constexpr Int ROWS = 3, MIDDLE_ROW = 1;
constexpr float PLAYER_SCALE = 0.8f;
constexpr Size PLAYER{0, 71};              // from the corner of his cell to the middle of his row
constexpr Point PLAYER_FEET{41, 96};       // from there
constexpr Point THROWERS_HANDS{-20, -30};  // an enemy's, from his middle, when he lets somebody go
constexpr float TAP = 48;
constexpr Size BAR{46, 4};     // of an enemy's life, without its edge
constexpr double TICK = 0.1;   // seconds
constexpr Int BURNS_DOWN = 8;  // ticks at the end of a fire
constexpr float EXPLOSION_LEVEL = -14;
constexpr Font WORDS{15};

constexpr double FALL_SECONDS = 0.3;

constexpr Color DARK = 0x101e19, SPENT = 0x4a5249;  // behind what is left of a life
constexpr Color SWEEP{0.98f, 0.93f, 0.76f, 0.5f}, AIMED{1, 0.7f, 0.3f, 0.23f}, AIM = 0xffdc8b;
constexpr Color PREPARES = 0xf5ac55, PREPARES_TEXT = 0xffe29d;
constexpr Color TARGET = 0xe8b95c, TARGET_EDGE = 0x421818;
constexpr Color HURT{1.5f, 0.9f, 0.8f, 1};
constexpr double HURT_SECONDS = 0.15;

void ring(Canvas& canvas, Point center, float radius, Color color, float width) {
    canvas.arc(center, radius, 0, 2 * std::numbers::pi_v<float>, color, width);
}

// Read against any street: with a dark edge.
void write(Canvas& canvas, const std::string& text, Point corner, Color color) {
    const TextLayout words(text, WORDS);
    canvas.text_outline(words, corner, DARK, 2);
    canvas.text(words, corner, color);
}

float strength_of(const Value& fire) {
    return std::min(1.f, static_cast<float>(fire["remaining"].whole()) / BURNS_DOWN);
}

Int row_of(const Value& enemy) { return modulo(enemy["id"].whole() - 1, ROWS); }

}  // namespace

BattleView::BattleView(std::string name)
    : Control(std::move(name)), _explosion_sound(CombatPixelEffects::explosion_sound()) {
    clips = processing = true;
    set_least_size({0, 210});
    _explosion.level = EXPLOSION_LEVEL;
}

bool BattleView::prepare(const std::string& place, const Value& battle) {
    const bool has_street = BattleStreet::prepare(place);
    std::vector<std::string> pictures;
    for (const Value& enemy : battle["enemies"].list())
        for (const std::string& strip : EnemyFigure::strips(enemy))
            pictures.push_back(ApprovedArtManifest::animation(strip)->path);
    for (const std::string& pose : PlayerCombatSprite::pictures()) pictures.push_back(pose);
    return std::ranges::count_if(pictures, ApprovedArt::prepare) == std::ssize(pictures) && has_street;
}

// Taking in a record.

// Shields are never raised, and shooting may be forbidden.
void BattleView::set_player_equipment(const GameState& state, const Value& battle) {
    _weapons.clear();
    for (const Value& slot : battle["slots"].list()) {
        const std::string& kind = state.item(slot["uid"].whole())["kind"];
        const WeaponProfile* weapon = Weapons::base_profile(kind);
        if (!weapon || weapon->is_shield()) continue;
        if (!weapon->is_ranged() || battle.get("remote_enabled", true)) _weapons.push_back(kind);
    }
}

void BattleView::update_battle(const Value& battle) {
    const Int passed = battle["ticks"].whole() - _battle["ticks"].whole();
    const bool is_new = _battle.is_nothing() || passed < 0;
    if (is_new) {  // another fight, or an earlier moment of this one
        _figures.clear();
        _blasts.clear();
    }
    const Value& flash = battle["explosion_flash"];
    if (flash["ticks"].whole() > (is_new ? 0 : _battle["explosion_flash"]["ticks"].whole())) {
        _blasts.push_back({flash["distance"].whole(), _time});
        if (!battle["paused"].flag()) _explosion.play(_explosion_sound);
    }
    if (!is_new && battle["health"].whole() < _battle["health"].whole()) _hurt_at = _time;
    const std::vector<Value>& enemies = battle["enemies"].list();
    _figures.resize(enemies.size());
    for (std::size_t at = 0; at < enemies.size(); ++at) _figures[at].update(enemies[at], _time);
    _battle = battle;
    if (is_new || passed > 0) {
        _updated_at = _time;
        _step = is_new ? 0 : static_cast<double>(passed);
        _line_up(_step * TICK);
    }
    redraw();
}

// Enemies all stop at the same distance. Here those of one row stand behind each other, in the order in which
// they came.
void BattleView::_line_up(double seconds) {
    const float unit = Combat::FARTHEST / std::max(1.f, size().x - EDGES);  // cm in one of the view's
    std::vector<EnemyFigure*> rows[ROWS];
    for (EnemyFigure& figure : _figures) {
        if (!Battlefield::has_arrived(figure.record())) continue;
        rows[row_of(figure.record())].push_back(&figure);
        if (!figure.has_place()) _bring(figure);
    }
    for (auto& row : rows) {
        std::ranges::stable_sort(row, {}, [&](const EnemyFigure* figure) { return figure->place(_time); });
        float free = Combat::MELEE_REACH, last = -Combat::FARTHEST;
        Int level = 0;
        for (EnemyFigure* figure : row) {
            const float place = std::max(static_cast<float>(figure->record()["distance"].whole()), free);
            level = place - last < BAR.x * unit ? level + 1 : 0;
            figure->bar_level = level;
            figure->walk_to(place, _time, seconds);
            free += QUEUE * unit;
            last = place;
        }
    }
}

// To where he is seen first.
void BattleView::_bring(EnemyFigure& figure) const {
    const EnemyFigure* caller = _figure(figure.called_by());
    const bool is_thrown =
        caller && Enemies::get(caller->record()["kind"]).special == Special::throw_follower;
    if (is_thrown) {
        const float rows = _center(*caller).y - _row(row_of(figure.record()));
        return figure.fly_from(caller->place(_time), THROWERS_HANDS + Point{0, rows}, _time);
    }
    figure.walk_to(static_cast<float>(figure.record()["distance"].whole()), _time, 0);
}

void BattleView::show_defeat() {
    _fell_at = _time;
    redraw();
}

void BattleView::process(double seconds) {
    const bool stands_still = _battle.is_nothing() || _battle["paused"].flag();
    _explosion.paused = stands_still;
    if (stands_still) return;
    _time += seconds * playback_rate;
    std::erase_if(_blasts,
                  [&](const Blast& blast) { return _time - blast.born > CombatPixelEffects::BLAST_SECONDS; });
    redraw();
}

double BattleView::_since_update() const {
    if (_battle["paused"].flag()) return 0;
    return std::clamp((_time - _updated_at) / TICK, 0.0, std::max(_step, 1.0) - 0.001);
}

// Where things are.

float BattleView::_across(float distance) const {
    return LEFT + (size().x - EDGES) * distance / Combat::FARTHEST;
}

float BattleView::_row(Int row) const {
    using namespace BattleStreet;
    return size().y * std::lerp(FAR_ROW, NEAR_ROW, static_cast<float>(row) / (ROWS - 1)) - FEET;
}

Point BattleView::_center(const EnemyFigure& figure) const {
    return {_across(figure.place(_time)), _row(row_of(figure.record()))};
}

Point BattleView::_body(const EnemyFigure& figure) const {
    return _center(figure) + Point{figure.head().x, 0};
}

bool BattleView::_is_present(const EnemyFigure& figure) const {
    return figure.has_place() && Battlefield::has_arrived(figure.record());
}

const EnemyFigure* BattleView::_figure(Int id) const {
    return id >= 1 && id <= std::ssize(_figures) ? &_figures[static_cast<std::size_t>(id - 1)] : nullptr;
}

Rect BattleView::tap_area(Int id) const {
    const EnemyFigure* figure = _figure(id);
    if (!figure || !_is_present(*figure)) return {};
    const Point middle = _body(*figure);  // and all of him, up to his head
    const float top = std::min(middle.y - TAP / 2, middle.y + FEET + figure->head().y);
    return {{middle.x - TAP / 2, top}, {TAP, middle.y + TAP / 2 - top}};
}

// Touch.

void BattleView::aim(const std::string& kind, Int distance) {
    _aim_kind = kind;
    _aim_distance = distance;
    redraw();
}

void BattleView::pointer(PointerEvent& event) {
    if (!event.is_press()) return;
    event.handled = true;
    if (is_aiming()) {
        const double share = (event.at.x - LEFT) / std::max(1.f, size().x - EDGES);
        aim(_aim_kind, std::clamp<Int>(rounded(share * Combat::FARTHEST), 0, Combat::FARTHEST));
        return aim_changed(_aim_distance);
    }
    Int nearest = 0;
    for (Int id = 1; id <= std::ssize(_figures); ++id) {
        const Rect area = tap_area(id);
        if (!area.contains(event.at)) continue;
        if (nearest == 0 ||
            distance(area.center(), event.at) <= distance(tap_area(nearest).center(), event.at))
            nearest = id;
    }
    if (nearest != 0) target_selected(nearest);
}

// Drawing.

void BattleView::draw(Canvas& canvas) {
    canvas.save();
    canvas.clip({{}, size()});
    BattleStreet::draw(canvas, size(), site);
    if (!_battle.is_nothing()) _draw_fight(canvas);
    canvas.restore();
}

void BattleView::_draw_fight(Canvas& canvas) const {
    for (const Value& thrown : _battle["projectiles"].list())
        thrown["kind"] == "grenade" ? _draw_grenade(canvas, thrown) : _draw_fire(canvas, thrown);
    _draw_sweep(canvas);
    if (const Throwable* thrown = CombatItems::find(_aim_kind)) {
        const Rect area = _area(_aim_distance - thrown->radius, _aim_distance + thrown->radius);
        const Color edge{AIMED.r, AIMED.g, AIMED.b, 0.8f};
        canvas.box(area, Box::flat(AIMED, edge, 2, 14));
    }
    _draw_player(canvas);
    for (const EnemyFigure* figure : _back_to_front()) _draw_enemy(canvas, *figure);
    _draw_target(canvas);
    if (is_aiming()) _draw_landing(canvas);
    for (const Blast& blast : _blasts) {
        const auto radius = static_cast<float>(CombatItems::find("grenade")->radius);
        CombatPixelEffects::blast(canvas, {_across(static_cast<float>(blast.distance)), _row(MIDDLE_ROW)},
                                  _across(radius) - _across(0), _time - blast.born);
    }
}

// Near rows cover far ones, and whoever stands in front those behind him.
std::vector<const EnemyFigure*> BattleView::_back_to_front() const {
    std::vector<const EnemyFigure*> seen;
    for (const EnemyFigure& figure : _figures)
        if (figure.has_place()) seen.push_back(&figure);
    std::ranges::stable_sort(seen, {}, [&](const EnemyFigure* figure) {
        return std::pair(row_of(figure->record()), -figure->place(_time));
    });
    return seen;
}

// The ground from one distance to another, on all rows.
Rect BattleView::_area(Int from, Int to) const {
    constexpr float AROUND = 14;  // the feet
    const float left = _across(static_cast<float>(std::max<Int>(0, from)));
    const float right = _across(static_cast<float>(std::min(to, Combat::FARTHEST)));
    const float top = _row(0) + FEET - AROUND, bottom = _row(ROWS - 1) + FEET + AROUND;
    return {left, top, std::max(4.f, right - left), bottom - top};
}

// The trace on the ground of a swing that hits everybody in reach: it begins at the player's feet and ends in
// a bow. It fades as fast as it went.
void BattleView::_draw_sweep(Canvas& canvas) const {
    const Value& sweep = _battle["sweep_flash"];
    const double left = static_cast<double>(sweep["ticks"].whole()) - _since_update();
    if (left <= 0) return;
    constexpr int STEPS = 12;
    const Rect ground = _area(0, sweep["range"].whole());
    const Point feet{PLAYER_FEET.x, ground.center().y};
    const Size reach{ground.right() - feet.x, ground.size.y / 2};
    const Color bow = SWEEP.faded(static_cast<float>(left / 4));
    Size before{1, 0};  // from the middle of the bow to its ends, in shares of the reach
    for (int step = 1; step <= STEPS; ++step) {
        // Fuller than an ellipse, since those on the outer rows are hit as far away.
        const float angle = std::numbers::pi_v<float> / 2 * static_cast<float>(step) / STEPS;
        const Size now{std::sqrt(std::max(0.f, std::cos(angle))), std::sqrt(std::sin(angle))};
        const Color outer = bow.faded(before.x * before.x), inner = bow.faded(now.x * now.x);
        const auto at = [&](Size share, float side) {
            return feet + Point{share.x * reach.x, side * share.y * reach.y};
        };
        for (const float side : {-1.f, 1.f}) {
            const Point from = at(before, side), to = at(now, side);
            canvas.triangle({from, to, {from.x, feet.y}}, {outer, inner, outer});
            canvas.triangle({to, {from.x, feet.y}, {to.x, feet.y}}, {inner, outer, inner});
            canvas.line(from, to, outer, 3);
        }
        before = now;
    }
}

Point BattleView::_hand() const {
    return Point{0, _row(MIDDLE_ROW)} - PLAYER + PlayerCombatSprite::hand(_held_weapon()) * PLAYER_SCALE;
}

// It flies out of his hand, and lies there until its fuse has burnt down.
void BattleView::_draw_grenade(Canvas& canvas, const Value& grenade) const {
    constexpr double FLIGHT_TICKS = 4;
    const double passed = static_cast<double>(CombatItems::find("grenade")->fuse - grenade["fuse"].whole());
    const auto way = static_cast<float>(std::min(1.0, (passed + _since_update()) / FLIGHT_TICKS));
    const Point landing{_across(static_cast<float>(grenade["distance"].whole())), _row(MIDDLE_ROW)};
    const Point place =
        between(_hand(), landing, way) - Point{0, 60 * std::sin(way * std::numbers::pi_v<float>)};
    canvas.picture(ShopArt::texture("grenade"), {place + Point{-7, 6}, {14, 18}});
    const bool glows = modulo(floored(_time * 10), 2) == 0;
    block(canvas, place + Point{-2, 4}, {3, 3}, glows ? 0xffae5e : 0x864f34);
}

void BattleView::_draw_fire(Canvas& canvas, const Value& fire) const {
    const Throwable& molotov = *CombatItems::find("molotov");
    const Int distance = fire["distance"].whole(), remaining = fire["remaining"].whole();
    const Rect area = _area(distance - molotov.radius, distance + molotov.radius);
    constexpr Int FLAMES = 4;
    for (Int row = 0; row < ROWS; ++row) {
        for (Int flame = 0; flame < FLAMES; ++flame) {
            const float share = (static_cast<float>(flame) + 0.5f) / FLAMES;
            CombatPixelEffects::flame(canvas, {std::lerp(area.left(), area.right(), share), _row(row) + FEET},
                                      _time, strength_of(fire), flame + FLAMES * row + distance);
        }
    }
    const double age = (static_cast<double>(molotov.duration - remaining) + _since_update()) * TICK;
    CombatPixelEffects::shatter(canvas, {_across(static_cast<float>(distance)), _row(MIDDLE_ROW)}, age);
}

void BattleView::_draw_landing(Canvas& canvas) const {
    const Point mark{_across(static_cast<float>(_aim_distance)), _row(MIDDLE_ROW)};
    ring(canvas, mark, 12, AIM, 2);
    canvas.line(mark - Point{18, 0}, mark + Point{18, 0}, AIM, 2);
    canvas.line(mark - Point{0, 18}, mark + Point{0, 18}, AIM, 2);
    const std::string words = format_text("落点 %.1f米", static_cast<double>(_aim_distance) / 100);
    const float width = WORDS.width_of(words);
    write(canvas, words, {std::clamp(mark.x - width / 2, 4.f, size().x - width - 4), mark.y + 22}, AIM);
}

// What he strikes with, or has just struck with.
std::string BattleView::_held_weapon() const {
    for (const std::string& kind :
         {_battle["player_attack"]["kind"].text(), _battle["player_attack_weapon"].text()})
        if (std::ranges::find(_weapons, kind) != _weapons.end()) return kind;
    return _weapons.empty() ? "" : _weapons[0];
}

Int BattleView::_player_frame() const {
    const Value& attack = _battle["player_attack"];
    if (attack.empty() || _battle["action_lock"].whole() > 0) return 0;
    const auto total = static_cast<double>(std::max<Int>(1, attack["total"].whole()));
    const double passed = total - static_cast<double>(attack["remaining"].whole()) + _since_update();
    if (PlayerCombatSprite::category(attack["kind"]) != "bow")
        return std::clamp<Int>(floored(passed / total * PlayerCombatSprite::FRAMES), 0, 5);
    const double drawn = std::max(1.0, total - 2);  // then he lets go
    if (passed < drawn) return std::clamp<Int>(1 + floored(passed / drawn * 3), 1, 3);
    return std::clamp<Int>(4 + floored(passed - drawn), 4, 5);
}

void BattleView::_draw_player(Canvas& canvas) const {
    const Point corner = Point{0, _row(MIDDLE_ROW)} - PLAYER, feet = corner + PLAYER_FEET;
    BattleStreet::draw_shadow(canvas, feet);
    canvas.save();
    if (_time - _hurt_at < HURT_SECONDS) canvas.tint(HURT);
    if (_fell_at > 0) {  // onto his face: behind him the view ends
        const double way = std::min(1.0, (_time - _fell_at) / FALL_SECONDS);
        canvas.transform(Transform::moved(feet) *
                         Transform::turned(static_cast<float>(way * way) * std::numbers::pi_v<float> / 2) *
                         Transform::moved(feet * -1));
    }
    PlayerCombatSprite::draw_actor(canvas, corner, _held_weapon(), _player_frame(), PLAYER_SCALE);
    canvas.restore();
    if (_fell_at > 0) return;
    write(canvas, "你", corner + Point{24, 4}, 0xeadfc6);
}

float BattleView::_fire_on(const Value& enemy) const {
    const Int radius = CombatItems::find("molotov")->radius;
    for (const Value& fire : _battle["projectiles"].list())
        if (fire["remaining"].whole() > 0 && CombatItems::in_area(enemy, fire["distance"].whole(), radius))
            return strength_of(fire);
    return 0;
}

void BattleView::_draw_enemy(Canvas& canvas, const EnemyFigure& figure) const {
    const float fire = _fire_on(figure.record());
    _draw_body(canvas, figure, fire);
    if (fire > 0)
        CombatPixelEffects::flame(canvas, _center(figure) + Point{0, FEET}, _time, 0.7f * fire,
                                  figure.record()["id"].whole());
    if (Battlefield::is_alive(figure.record()) && !figure.pose(_time).is_thrown) _draw_state(canvas, figure);
}

void BattleView::_draw_body(Canvas& canvas, const EnemyFigure& figure, float fire) const {
    using namespace ApprovedArtManifest;
    const EnemyFigure::Pose pose = figure.pose(_time);
    const Animation* strip = animation(pose.strip);
    if (pose.opacity <= 0 || !strip) return;
    const Picture frame =
        ApprovedArt::resource(strip->path).region({{static_cast<float>(pose.frame) * CELL.x, 0}, CELL});
    const Point center = _center(figure);
    // Mirrored, since he looks at the player. Thrown by a blast he turns about his middle, else on his feet.
    const Point held = pose.is_thrown ? CELL / 2 : Point{CELL.x - ANCHOR.x, ANCHOR.y};
    const Point place = pose.is_thrown ? center + pose.thrown - Point{0, 18} : center + Point{0, FEET};
    const float scale = figure.scale();
    if (!pose.is_thrown) BattleStreet::draw_shadow(canvas, place, pose.opacity);
    canvas.save();
    canvas.transform(Transform::moved(place) * Transform::turned(pose.turn) *
                     Transform::scaled({scale, scale}));
    canvas.picture(frame, {held * -1, CELL}, figure.tint(_time, fire).faded(pose.opacity),
                   {.mirrored = true});
    canvas.restore();
}

void BattleView::_draw_state(Canvas& canvas, const EnemyFigure& figure) const {
    const Value& enemy = figure.record();
    const EnemyKind& kind = Enemies::get(enemy["kind"]);
    const Point head = _center(figure) + Point{0, FEET} + figure.head();
    const Point corner = head - Point{BAR.x / 2, BAR.y + 3 + static_cast<float>(figure.bar_level) * 7};
    const auto health = static_cast<float>(enemy["health"].whole());
    const auto most = static_cast<float>(std::max<Int>(1, Combat::max_health(_battle, enemy["kind"])));
    canvas.rectangle({corner - Point{1, 1}, BAR + Size{2, 2}}, DARK);
    canvas.rectangle({corner, BAR}, SPENT);
    canvas.rectangle({corner, {BAR.x * std::min(1.f, health / most), BAR.y}}, Color::from_hex(kind.color));
    if (enemy["windup"].whole() == 0) return;
    ring(canvas, _body(figure), kind.large ? 23 : 19, PREPARES, 3);
    write(canvas, "准备技能", corner - Point{7, 24}, PREPARES_TEXT);
}

void BattleView::_draw_target(Canvas& canvas) const {
    const EnemyFigure* target = _figure(_battle["target"].whole());
    if (!target || !_is_present(*target)) return;
    const Point middle = _body(*target) + Point{0, 5};
    ring(canvas, middle, 25, TARGET_EDGE, 6);
    ring(canvas, middle, 25, TARGET, 3);
    for (const Point way : {Point{-1, 0}, Point{1, 0}, Point{0, -1}, Point{0, 1}})
        canvas.line(middle + way * 21, middle + way * 30, TARGET, 3);
}
