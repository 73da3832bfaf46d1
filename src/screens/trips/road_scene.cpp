#include "screens/trips/road_scene.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "rules/combat/enemies.h"
#include "rules/trips/freight_drive.h"
#include "screens/art/approved_art.h"
#include "screens/art/approved_art_manifest.h"
#include "screens/combat/combat_pixel_effects.h"

using namespace FreightTrade;

static constexpr float LANE = 112, GROUND = 86;  // of the asphalt's picture; where wheels stand in a lane
static constexpr double TICKS_A_SECOND = 10, FLASH_SECONDS = 0.2, IMPACT_SECONDS = 0.9;
static constexpr float LANES_A_SECOND = 9;
static constexpr std::size_t MOST_IMPACTS = 12;
static constexpr Color HIT = 0xffc3a1;

static const char* const LAND[] = {"road/sky",     "road/hills", "road/fields",       "road/verge",
                                   "road/asphalt", "road/near",  "road/shadow_truck", "road/shadow"};

// Old drives don't say who it is.
static Value member(const Value& obstacle, Int number) {
    const std::string who = obstacle.get("enemy", obstacle["kind"] == BRUTE ? "brute" : "walker");
    return Dict{{"kind", who}, {"id", obstacle["wave"].whole() + number + 1}};
}

bool RoadScene::prepare() {
    std::vector<std::string> pictures(std::begin(LAND), std::end(LAND));
    const auto add = [&](const char* kind) {
        for (Int id : {1, 2})
            pictures.push_back(
                ApprovedArtManifest::animation(ApprovedArt::run_key(Dict{{"kind", kind}, {"id", id}}))->path);
    };
    std::ranges::for_each(DRIVE_ZOMBIES, add);
    add("brute");
    return std::ranges::count_if(pictures, ApprovedArt::prepare) == std::ssize(pictures);
}

RoadScene::RoadScene(std::string vehicle, Int length, const Value& drive)
    : Control("FreightRoad"),
      _vehicle("drive/" + vehicle),
      _body(ApprovedArt::texture(_vehicle)),
      _length(length),
      _drive(drive),
      _ticks(static_cast<double>(drive["ticks"].whole())),
      _lane(static_cast<float>(drive["lane"].whole())) {
    clips = handles_pointer_pan = true;
    _crash.level = -10;
    const std::vector<float> wheels = Pictures::numbers(_vehicle, "wheels");
    for (std::size_t at = 0; at + 2 < wheels.size(); at += 3)
        _wheels.push_back({{wheels[at], wheels[at + 1]}, wheels[at + 2]});
}

// What happens

static bool is_same(const Value& a, const Value& b) {
    return a["wave"] == b["wave"] && a["lane"] == b["lane"] && a["kind"] == b["kind"];
}

void RoadScene::update(const Value& drive) {
    const Value before = std::exchange(_drive, drive);
    const auto& known = before["obstacles"].list();
    for (const Value& obstacle : drive["obstacles"].list()) {
        const bool was_hit = std::ranges::any_of(known, [&](const Value& other) {
            return is_same(obstacle, other) && obstacle_hit(before, other);
        });
        if (was_hit || !obstacle_hit(drive, obstacle)) continue;
        _impacts.push_back({obstacle, drive["lane"].whole() - before["lane"].whole()});
        _flash = FLASH_SECONDS;
        _crash.play(Sounds::get(obstacle["kind"] == ROADBLOCK ? "road/barrier_1"
                                : _impacts.size() % 2 == 0    ? "road/bump_1"
                                                              : "road/bump_2"));
    }
    if (_impacts.size() > MOST_IMPACTS) _impacts.erase(_impacts.begin(), _impacts.end() - MOST_IMPACTS);
    redraw();
}

void RoadScene::_age(double seconds) {
    for (Impact& impact : _impacts) impact.age += seconds;
    std::erase_if(_impacts, [](const Impact& impact) { return impact.age >= IMPACT_SECONDS; });
    _flash = std::max(0.0, _flash - seconds);
    redraw();
}

void RoadScene::show(double ticks, double seconds) {
    _ticks = ticks;
    const auto wanted = static_cast<float>(_drive["lane"].whole());
    const float step = LANES_A_SECOND * static_cast<float>(seconds);
    _lane += std::clamp(wanted - _lane, -step, step);
    _age(seconds);
}

void RoadScene::crash_on(double seconds) { _age(seconds); }

// A finger that moves up or down changes the lane at once, wherever on the road it does so.
void RoadScene::pointer(PointerEvent& event) {
    constexpr float FAR_ENOUGH = 28;
    if (!event.is_first()) return;
    event.handled = true;
    if (event.is_press()) _pressed = event.at;
    const float moved = _pressed ? event.at.y - _pressed->y : 0;
    if (std::abs(moved) >= FAR_ENOUGH) swiped(moved < 0 ? -1 : 1);
    if (std::abs(moved) >= FAR_ENOUGH || event.phase != PointerPhase::moved) _pressed = {};
    if (event.is_press()) _pressed = event.at;
}

// Where things are

float RoadScene::_kerb() const {
    constexpr float AT = 396, OF_HEIGHT = 860, SHARE = 0.62f;  // a higher window shows more sky than grass
    return std::round(AT + SHARE * (size().y - OF_HEIGHT));
}
float RoadScene::_ground(float lane) const { return _kerb() + LANE * lane + GROUND; }

// Ahead the road is as long as half of the window; beside the truck, as the truck.
float RoadScene::_across(double x) const {
    const float nose = std::round(size().x / 2);
    const double ahead = static_cast<double>(size().x) / 2 / (DRIVE_START - DRIVE_NOSE);
    const double beside = static_cast<double>(_body.size().x) / static_cast<double>(_length);
    return nose + static_cast<float>((x - DRIVE_NOSE) * (x >= DRIVE_NOSE ? ahead : beside));
}

// What stands on it comes nearer as fast as the road.
float RoadScene::_distance() const {
    return static_cast<float>(_ticks * DRIVE_SPEED) * size().x / 2 / (DRIVE_START - DRIVE_NOSE);
}

// Until the rules say that he has hit it, it doesn't come through the truck.
double RoadScene::_place(const Value& obstacle) const {
    const Int at = obstacle["x"].whole();
    const double now =
        static_cast<double>(at) - (_ticks - static_cast<double>(_drive["ticks"].whole())) * DRIVE_SPEED;
    const bool will_hit = at > DRIVE_NOSE && obstacle["lane"] == _drive["lane"];
    return will_hit ? std::max<double>(now, DRIVE_NOSE) : now;
}

// Drawing

void RoadScene::_pass_by(Canvas& canvas, const char* picture, float top, float share) const {
    const Picture strip = ApprovedArt::resource(picture);
    if (strip.empty()) return;
    const float begins = std::round(std::fmod(_distance() * share, strip.size().x));
    for (float left = -begins; left < size().x; left += strip.size().x)
        canvas.picture(strip, {{left, top}, strip.size()});
}

void RoadScene::_draw_land(Canvas& canvas) const {
    constexpr Color ABOVE = 0x4f8290, LIT = 0xf6cf8f;
    const float kerb = _kerb();
    canvas.rectangle({{}, size()}, ABOVE);
    if (const Picture sky = ApprovedArt::resource("road/sky"); !sky.empty()) {
        const Size wide{std::max(size().x, sky.size().x), sky.size().y};
        canvas.picture(sky, {{std::round((size().x - wide.x) / 2), kerb - 696}, wide});
    }
    _pass_by(canvas, "road/hills", kerb - 294, 0.05f);
    _pass_by(canvas, "road/fields", kerb - 268, 1 / 3.f);
    _pass_by(canvas, "road/verge", kerb - 380, 1);
    _pass_by(canvas, "road/asphalt", kerb, 1);
    const auto chosen = static_cast<float>(_drive["lane"].whole());
    canvas.rectangle({{0, kerb + LANE * chosen}, {size().x, LANE}}, LIT.faded(0.1f));
}

void RoadScene::draw(Canvas& canvas) {
    canvas.save();
    canvas.clip({{}, size()});  // above it may stand why the drive can't be saved
    _draw_land(canvas);
    for (Int lane : {0, 1, 2}) {
        if (std::lround(_lane) == lane) _draw_truck(canvas);
        _draw_lane(canvas, lane);
    }
    _pass_by(canvas, "road/near", _kerb() + 288, 1);
    for (const Impact& impact : _impacts) _draw_impact(canvas, impact);
    canvas.restore();
}

void RoadScene::_draw_truck(Canvas& canvas) const {
    constexpr float SHADOW_ABOVE = 16, SHADOW_LENGTH = 1.25f;
    const auto flash = static_cast<float>(_flash / FLASH_SECONDS);
    const float pushed = std::round(-4 * std::sin(std::numbers::pi_v<float> * flash));
    const float ground = _ground(_lane), left = _across(DRIVE_NOSE) - _body.size().x + pushed;
    const Picture shadow = ApprovedArt::resource("road/shadow_truck"),
                  wheel = ApprovedArt::texture("drive/wheel");
    canvas.picture(shadow, {{left, ground - SHADOW_ABOVE}, {_body.size().x * SHADOW_LENGTH, shadow.size().y}},
                   Color::WHITE.faded(0.5f), {});
    if (_wheels.empty()) return;
    const float top = ground - _wheels[0].center.y - _wheels[0].radius;
    const Color tint = _flash > 0 ? HIT : Color::WHITE;
    const bool is_up = std::fmod(_distance(), 96) < 10 && _ticks > 0;  // a joint in the road
    canvas.picture(_body, {{left, top - (is_up ? 1 : 0)}, _body.size()}, tint, {});
    for (const Wheel& turning : _wheels) {
        canvas.save();
        canvas.transform(Transform::moved(Point{left, top} + turning.center) *
                         Transform::turned(_distance() / turning.radius));
        canvas.picture(wheel, {wheel.size() / -2, wheel.size()}, tint, {});
        canvas.restore();
    }
}

void RoadScene::_draw_lane(Canvas& canvas, Int lane) const {
    for (const Value& obstacle : _drive["obstacles"].list())
        if (obstacle["lane"] == lane && !obstacle_hit(_drive, obstacle)) _draw_obstacle(canvas, obstacle);
}

namespace {

constexpr Point STANDS_ON{14, 66};  // of the roadblock's picture, where he meets it

struct Runner {
    Picture strip;
    const ApprovedArtManifest::Animation* film;
    float scale;
};
Runner runner(const Value& enemy) {
    const auto* film = ApprovedArtManifest::animation(ApprovedArt::run_key(enemy));
    const bool is_large = Enemies::get(enemy["kind"]).large;
    return {ApprovedArt::resource(film->path), film, film->scale * (is_large ? 0.54f : 0.5f)};
}

Picture frame_of(const Runner& runner, Int frame) {
    using ApprovedArtManifest::CELL;
    return runner.strip.region({{static_cast<float>(frame) * CELL.x, 0}, CELL});
}

void draw_shadow(Canvas& canvas, Point feet) {
    const Picture shadow = ApprovedArt::resource("road/shadow");
    canvas.picture(shadow, {feet - Point{18, 7}, shadow.size()}, Color::WHITE.faded(0.5f), {});
}

Int members_of(const Value& obstacle) { return obstacle["kind"] == GROUP ? GROUP_SIZE : 1; }

}  // namespace

void RoadScene::_draw_obstacle(Canvas& canvas, const Value& obstacle) const {
    using ApprovedArtManifest::CELL, ApprovedArtManifest::ANCHOR;
    constexpr Point IN_A_GROUP[] = {{10, -16}, {-16, -6}, {14, 4}};  // the farthest first
    const Point place{_across(_place(obstacle)), _ground(static_cast<float>(obstacle["lane"].whole()))};
    if (obstacle["kind"] == ROADBLOCK) {
        const Picture block = ApprovedArt::texture("drive/roadblock");
        draw_shadow(canvas, place + Point{12, 0});
        canvas.picture(block, {place - STANDS_ON, block.size()});
        return;
    }
    const Int members = members_of(obstacle);
    for (Int number = 0; number < members; ++number) {
        const Runner enemy = runner(member(obstacle, number));
        const Point feet = members == 1 ? place : place + IN_A_GROUP[number];
        const Int frame = floored(_ticks / TICKS_A_SECOND * static_cast<double>(enemy.film->fps)) +
                          3 * number + obstacle["wave"].whole();
        draw_shadow(canvas, feet);
        canvas.save();
        canvas.transform(Transform::moved(feet) * Transform::scaled({enemy.scale, enemy.scale}));
        canvas.picture(frame_of(enemy, modulo(frame, enemy.film->frames)),
                       {{ANCHOR.x - CELL.x, -ANCHOR.y}, CELL}, Color::WHITE, {.mirrored = true});
        canvas.restore();
    }
}

// They are thrown aside, and a roadblock falls into pieces.
void RoadScene::_draw_impact(Canvas& canvas, const Impact& impact) const {
    const auto age = static_cast<float>(impact.age);
    const Value& obstacle = impact.obstacle;
    const Int lane = obstacle["lane"].whole();
    const bool is_beside = impact.swerved != 0;
    const Point origin{_across(is_beside ? static_cast<double>(obstacle["x"].whole()) : DRIVE_NOSE),
                       _ground(static_cast<float>(lane))};
    const float way = is_beside && impact.swerved > 0 && lane < 2 ? 1 : -1;  // up, unless he came from above
    const float opacity = std::clamp((static_cast<float>(IMPACT_SECONDS) - age) / 0.25f, 0.f, 1.f);

    constexpr Color DUST = 0xc8b07a;
    for (Int puff = 0; puff < 5; ++puff) {
        const float angle = 0.65f * static_cast<float>(puff) - 1.4f, radius = 4 + 12 * age;
        const Point at = origin + Point{std::cos(angle), std::sin(angle)} * (70 * age);
        CombatPixelEffects::puff(canvas, at, {radius, radius * 0.8f},
                                 DUST.faded(opacity * (1 - age / static_cast<float>(IMPACT_SECONDS)) * 0.65f),
                                 puff);
    }
    const auto throw_piece = [&](const Picture& piece, Size whole, Point flown, float turn, bool mirrored) {
        canvas.save();
        canvas.transform(Transform::moved(origin + flown) * Transform::turned(turn));
        canvas.picture(piece, {whole / -2, whole}, Color::WHITE.faded(opacity), {.mirrored = mirrored});
        canvas.restore();
    };
    if (obstacle["kind"] == ROADBLOCK) {
        constexpr Int PIECES = 4;
        const Picture block = ApprovedArt::texture("drive/roadblock");
        const Size piece{block.size().x, block.size().y / PIECES};
        for (Int number = 0; number < PIECES; ++number) {
            const auto at = static_cast<float>(number);
            throw_piece(block.region({{0, at * piece.y}, piece}), piece,
                        {age * (90 + 27 * at), way * (age * (150 + 22 * at) - 230 * age * age)},
                        (number % 2 == 0 ? 1.f : -1.f) * age * (3 + at), false);
        }
        return;
    }
    for (Int number = 0; number < members_of(obstacle); ++number) {
        const auto at = static_cast<float>(number);
        const Runner enemy = runner(member(obstacle, number));
        throw_piece(frame_of(enemy, 0), ApprovedArtManifest::CELL * enemy.scale,
                    {age * (0.52f * std::min(size().x, 480.f) + 35 * at),
                     way * (age * (230 + 45 * at) - 260 * age * age) - 30},
                    age * (7 + 2 * at), true);
    }
}
