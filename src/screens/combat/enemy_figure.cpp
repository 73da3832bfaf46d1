/*
 * Turns the successive records of one enemy into movement. update compares each record with the
 * one before and notes when a blow, skill, wound, death or arrival happened; pose and tint work
 * out from those moments how he looks at a given time. His place runs separately, through walk_to
 * and fly_from. All times must come from the same clock, in seconds, and records must arrive in
 * order, since a change that is passed over is never seen.
 */
#include "screens/combat/enemy_figure.h"

#include <numbers>

#include "rules/combat/battlefield.h"
#include "rules/combat/combat.h"
#include "rules/combat/enemies.h"
#include "screens/art/approved_art.h"
#include "screens/art/approved_art_manifest.h"

static constexpr double SKILL_SECONDS = 0.6, BLOW_SECONDS = 0.6;
static constexpr double FLIGHT_SECONDS = 0.5;   // when another enemy throws him
static constexpr double APPEARS_SECONDS = 0.4;  // he comes out of the dark
static constexpr double GONE_AFTER = 0.85;      // he has fallen and faded
static constexpr double BURN_FLASH_SECONDS = 0.18, HIT_FLASH_SECONDS = 0.1;
static constexpr Color BURNING{1, 0.24f, 0.13f, 1}, HIT{1.6f, 1.5f, 1.35f, 1};
static constexpr Int SKILL_PREPARES = 4;  // frames, before it takes effect in the next
static constexpr float PI = std::numbers::pi_v<float>;

// A missing strip counts as one frame, so that _run_frame doesn't take a remainder by 0.
static const ApprovedArtManifest::Animation& strip_of(const std::string& key) {
    static const ApprovedArtManifest::Animation NONE{.frames = 1};
    const auto* strip = ApprovedArtManifest::animation(key);
    return strip ? *strip : NONE;
}

static std::string skill_strip(const Value& enemy) { return enemy["kind"].text() + "_attack"; }
static std::string blow_strip(const Value& enemy) { return ApprovedArt::look(enemy) + "_melee"; }

std::vector<std::string> EnemyFigure::strips(const Value& enemy) {
    std::vector<std::string> all{ApprovedArt::run_key(enemy), blow_strip(enemy), skill_strip(enemy)};
    std::erase_if(all, [](const std::string& key) { return !ApprovedArtManifest::animation(key); });
    return all;
}

static Special skill_of(const Value& enemy) { return Enemies::get(enemy["kind"]).special; }

static Int counted(double age, double fps, Int first, Int last) {
    return std::clamp(first + floored(age * fps), first, last);
}

void EnemyFigure::update(const Value& enemy, double now) {
    const bool is_new = _enemy.is_nothing();
    const auto rose = [&](const KeyView& count) { return enemy[count].whole() > _enemy[count].whole(); };
    const bool used_skill = !is_new && rose("uses");
    if (rose("attack_seq")) _blow_at = now;
    // Hiding has no strip to play here; _alive shows it by opacity.
    if (used_skill && skill_of(enemy) != Special::hide) _skill_at = now;
    const bool was_hurt = !is_new && enemy["health"].whole() < _enemy["health"].whole();
    // A loss of health counts as burning if burn_cooldown rose in the same record, otherwise as a
    // hit.
    if (was_hurt) (rose("burn_cooldown") ? _burn_at : _hit_at) = now;
    if (was_hurt && !Battlefield::is_alive(enemy)) {
        _death_at = now;
        // Still reads the former record, and freezes the step in which he died.
        _death_frame = _run_frame(now);
        // True only if his skill was used in the same record as his death, so a bomber who is shot
        // first just falls.
        _burst = used_skill && skill_of(enemy) == Special::burst;
        if (enemy.has("blast_origin")) {
            const Int beyond = enemy["distance"].whole() - enemy["blast_origin"].whole();
            // At 300 with the blast at 450, beyond is -150 and he flies left, towards the player.
            // Right on the spot, even ids go left and odd ones right.
            const bool goes_left = beyond < 0 || (beyond == 0 && enemy["id"].whole() % 2 == 0);
            _thrown_to = goes_left ? -1 : 1;
        }
    }
    if (_enemy["spawn_in"].whole() > 0 && enemy["spawn_in"].whole() == 0) {
        _came_at = now;
        _called_by = _enemy["owner"].whole();
    }
    // Has to stay last, since the comparisons above need the former record.
    _enemy = enemy;
}

// Neighbours are out of step.
Int EnemyFigure::_run_frame(double now) const {
    const auto& strip = strip_of(ApprovedArt::run_key(_enemy));
    return modulo(floored(now * static_cast<double>(strip.fps)) + 2 * _enemy["id"].whole(), strip.frames);
}

EnemyFigure::Pose EnemyFigure::pose(double now) const {
    return Battlefield::is_alive(_enemy) ? _alive(now) : _dead(now);
}

// Changes the pose only when it returns true. Frames 0 to 3 follow the windup, and 4 to 9 fill the
// 0.6 seconds after the skill was used.
bool EnemyFigure::_shows_skill(Pose& pose, double now) const {
    if (skill_of(_enemy) == Special::none) return false;
    const Int windup = _enemy["windup"].whole();
    if (windup > 0 && Battlefield::is_alive(_enemy) && skill_of(_enemy) != Special::hide) {
        const auto whole = static_cast<double>(std::max<Int>(1, Enemies::get(_enemy["kind"]).windup));
        // With 5 of 20 left, done is 0.75 and the frame 3. The least whole of 1 avoids a division
        // by zero.
        const double done = 1 - static_cast<double>(windup) / whole;
        pose.frame = counted(done, SKILL_PREPARES, 0, SKILL_PREPARES - 1);
    } else if (now - _skill_at < SKILL_SECONDS) {
        pose.frame = counted(now - _skill_at, 10, SKILL_PREPARES, 9);
    } else {
        return false;
    }
    pose.strip = skill_strip(_enemy);
    return true;
}

EnemyFigure::Pose EnemyFigure::_alive(double now) const {
    Pose pose{.strip = ApprovedArt::run_key(_enemy), .frame = _run_frame(now)};
    // Flight comes before all else, so no skill or blow shows in the air. The offset from his
    // hands shrinks to 0 at the landing, with one full turn on the way.
    if (now < _lands_at) {
        const auto way = static_cast<float>(1 - (_lands_at - now) / FLIGHT_SECONDS);
        pose.is_thrown = true;
        pose.thrown = _thrown_from * (1 - way) + Point{0, -40 * std::sin(way * PI)};
        pose.turn = -2 * PI * way;
        return pose;
    }
    pose.opacity = static_cast<float>(std::clamp((now - _came_at) / APPEARS_SECONDS, 0.0, 1.0));
    if (_enemy["hidden"].whole() > 0) pose.opacity = 0.25f;
    bool is_busy = _shows_skill(pose, now);
    // Checked after the skill, so a blow replaces its frame and strip.
    if (_enemy["melee_windup"].whole() > 0 || now - _blow_at < BLOW_SECONDS) {
        const double age = now - _blow_at;
        if (const std::string blow = blow_strip(_enemy); ApprovedArtManifest::animation(blow)) {
            pose.strip = blow;
            pose.frame = counted(age, 10, 0, 5);
            is_busy = true;
        } else if (skill_of(_enemy) != Special::none) {
            // A living bomber must not burst.
            pose.strip = skill_strip(_enemy);
            pose.frame = counted(age, 15, 0, skill_of(_enemy) == Special::burst ? SKILL_PREPARES - 1 : 9);
            is_busy = true;
        }
    }
    const bool stands =
        _enemy["distance"].whole() <= Combat::MELEE_REACH || _enemy["attack_recovery"].whole() > 0;
    if (!is_busy && stands) pose.frame = strip_of(pose.strip).rest;
    return pose;
}

EnemyFigure::Pose EnemyFigure::_dead(double now) const {
    const double age = now - _death_at;
    const auto at = static_cast<float>(age);
    Pose pose{.strip = ApprovedArt::run_key(_enemy), .frame = _death_frame, .opacity = 0};
    // The pose starts with opacity 0, so he stays unseen from here on.
    if (age >= GONE_AFTER) return pose;
    if (_thrown_to != 0) {
        // Lands after 0.55 seconds, 72 to the side and 28 lower, having made three quarters of a
        // turn. Only then does he fade, until GONE_AFTER.
        const float way = std::clamp(at / 0.55f, 0.f, 1.f);
        pose.is_thrown = true;
        pose.thrown = {_thrown_to * 72 * way, 28 * way - 58 * std::sin(way * PI)};
        pose.turn = _thrown_to * 1.5f * PI * way;
        pose.opacity = std::clamp((0.85f - at) / 0.3f, 0.f, 1.f);
    } else if (_burst) {
        // Plays the skill's later frames; once they end, the opacity stays 0.
        if (_shows_skill(pose, now)) pose.opacity = 1;
    } else {
        pose.turn = PI / 2 * std::clamp(at / 0.22f, 0.f, 1.f);  // away from the player, whom he would cover
        pose.opacity = std::clamp((0.85f - at) / 0.4f, 0.f, 1.f);
    }
    return pose;
}

// Taken from the run strip whatever strip is shown, so his size doesn't change with the pose.
float EnemyFigure::scale() const {
    return strip_of(ApprovedArt::run_key(_enemy)).scale * (Enemies::get(_enemy["kind"]).large ? 0.54f : 0.5f);
}

Point EnemyFigure::head() const {
    const Rect body = strip_of(ApprovedArt::run_key(_enemy)).preview;
    return Point{ApprovedArtManifest::ANCHOR.x - body.center().x,
                 body.top() - ApprovedArtManifest::ANCHOR.y} *
           scale();
}

Color EnemyFigure::tint(double now, float fire) const {
    // A hit outshines fire. Otherwise a fresh burn mixes in 0.82 of the red, and steady fire at 1
    // wavers between 0.25 and 0.45.
    if (now - _hit_at < HIT_FLASH_SECONDS) return HIT;
    const float flicker = fire * (0.35f + 0.1f * static_cast<float>(std::sin(9 * now)));
    return Color::WHITE.mixed(BURNING, now - _burn_at < BURN_FLASH_SECONDS ? 0.82f : flicker);
}

void EnemyFigure::fly_from(float place, Point hands, double now) {
    // Must come before _lands_at is set, or walk_to would stretch this jump to the whole flight.
    // He is at his new place at once, and the pose draws him on the way there.
    walk_to(place, now, 0);
    _thrown_from = hands;
    _lands_at = now + FLIGHT_SECONDS;
}

void EnemyFigure::walk_to(float place, double now, double seconds) {
    // A walk ordered in the air lasts at least until he lands: with 0.4 seconds left, 0.2 becomes
    // 0.4.
    seconds = std::max(seconds, _lands_at - now);
    // Starts from where he is now, read before the old walk is overwritten, so a new order midway
    // causes no jump. The first order puts him straight at the goal.
    _from = has_place() ? this->place(now) : place;
    _to = place;
    _leaves_at = now;
    _arrives_at = now + seconds;
}

float EnemyFigure::place(double now) const {
    // Also covers a walk of 0 seconds, which would divide by zero below.
    if (now >= _arrives_at) return _to;
    return std::lerp(_from, _to, static_cast<float>((now - _leaves_at) / (_arrives_at - _leaves_at)));
}
