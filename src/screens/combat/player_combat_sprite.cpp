#include "screens/combat/player_combat_sprite.h"

#include <numbers>
#include <set>

#include "base/content.h"
#include "screens/art/approved_art.h"

namespace PlayerCombatSprite {

namespace {

const Content::Once<Dict> POSES([] { return Content::texts("weapons.tsv", "kind", "pose"); });

constexpr Color STRING = 0xc9b999, SHAFT = 0xaa8151, HEAD = 0xd2d4c3;

struct Hold {
    Point grip;      // the place of the hand
    float turn = 0;  // of the weapon, in degrees
    Point other;     // the second hand; 0, 0 when that holds nothing
};

Hold hold_of(const std::string& body, Int frame) {
    const auto grips = Pictures::numbers(body, "grips"), others = Pictures::numbers(body, "others");
    const auto at = static_cast<std::size_t>(frame);
    Hold hold;
    if (grips.size() > at * 3 + 2) {
        hold.grip = {grips[at * 3], grips[at * 3 + 1]};
        hold.turn = grips[at * 3 + 2];
    }
    if (others.size() > at * 2 + 1) hold.other = {others[at * 2], others[at * 2 + 1]};
    return hold;
}

// A weapon in the hand, as its drawing describes it.
struct Held {
    std::string key;
    Picture picture;
    Point grip;      // in its own pixels
    float turn = 0;  // in degrees, with which it points to the right
    float scale = 1;
};

Held held(const std::string& kind) {
    Held weapon;
    weapon.key = Pictures::has("held/" + kind) ? "held/" + kind : "items/" + kind;
    const std::vector<float> hold = Pictures::numbers(weapon.key, "hold");
    if (hold.size() != 4) return weapon;
    weapon.picture = Pictures::get(weapon.key);
    weapon.grip = {hold[0], hold[1]};
    weapon.turn = -hold[2];
    weapon.scale = hold[3] / std::max(1.f, std::max(weapon.picture.size().x, weapon.picture.size().y));
    return weapon;
}

// From the weapon's pixels to the player's cell.
Transform placed(const Held& weapon, const Hold& hold) {
    const float radians = (hold.turn + weapon.turn) * std::numbers::pi_v<float> / 180;
    return Transform::moved(hold.grip) * Transform::turned(radians) *
           Transform::scaled({weapon.scale, weapon.scale}) * Transform::moved(weapon.grip * -1);
}

void draw_weapon(Canvas& canvas, const Held& weapon, const Hold& hold) {
    canvas.save();
    canvas.transform(placed(weapon, hold));
    canvas.picture(weapon.picture, {{}, weapon.picture.size()});
    canvas.restore();
}

void draw_arrow(Canvas& canvas, Point nock, Point bow) {
    const Point tip = bow + Point{14, 0};
    canvas.line(nock, tip, SHAFT, 1);
    canvas.triangle({tip + Point{4, 0}, tip + Point{-2, -2}, tip + Point{-2, 2}}, {HEAD, HEAD, HEAD});
}

void draw_bowstring(Canvas& canvas, const Held& bow, const Hold& hold, Int frame) {
    const std::vector<float> tips = Pictures::numbers(bow.key, "tips");
    if (tips.size() != 4) return;
    const Transform way = placed(bow, hold);
    const Point above = way * Point{tips[0], tips[1]}, below = way * Point{tips[2], tips[3]};
    const bool is_drawn = frame >= 1 && frame <= 3;
    const Point middle = is_drawn ? hold.other : (above + below) / 2;
    canvas.polyline({above, middle, below}, STRING, 1);
    if (is_drawn) draw_arrow(canvas, middle, hold.grip);
}

}  // namespace

std::vector<std::string> pictures() {
    std::set<std::string> all;
    for (const auto& [kind, pose] : POSES->dict())
        if (!pose.text().empty()) all.insert("player/" + pose.text());
    return {all.begin(), all.end()};
}

const std::string& category(const std::string& kind) { return (*POSES)[kind]; }

static std::string body_of(const std::string& kind) {
    const std::string& pose = category(kind);
    return "player/" + (pose.empty() ? "swing" : pose);
}

Point hand(const std::string& kind) { return hold_of(body_of(kind), 0).grip; }

void draw_actor(Canvas& canvas, Point origin, const std::string& kind, Int frame, float scale) {
    frame = std::clamp<Int>(frame, 0, FRAMES - 1);
    const std::string body = body_of(kind);
    const Picture figure =
        ApprovedArt::resource(body).region({{static_cast<float>(frame) * CELL.x, 0}, CELL});
    canvas.save();
    canvas.transform(Transform::moved(origin) * Transform::scaled({scale, scale}));
    canvas.picture(figure, {{}, CELL});
    const Held weapon = held(kind);
    if (!weapon.picture.empty()) {
        const Hold hold = hold_of(body, frame);
        draw_weapon(canvas, weapon, hold);
        if (category(kind) == "bow") draw_bowstring(canvas, weapon, hold, frame);
        // His fingers lie over the handle.
        for (const Point hand : {hold.grip, hold.other}) {
            if (hand == Point()) continue;
            canvas.save();
            canvas.clip({hand - Point{4, 5}, {8, 10}});
            canvas.picture(figure, {{}, CELL});
            canvas.restore();
        }
    }
    canvas.restore();
}

}  // namespace PlayerCombatSprite
