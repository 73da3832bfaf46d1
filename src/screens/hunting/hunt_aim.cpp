#include "screens/hunting/hunt_aim.h"

#include <algorithm>

static constexpr float WAIST = 0.4f;  // above the ground, of an animal without bones

HuntAim::Hit HuntAim::under_reticle() const {
    if (!_animal.is_shown()) return {};
    const Point aim = _view.middle();
    const auto zone = _animal.vitals()->zone_at(aim, _view);
    Hit found{.head = zone && zone->name == "head", .weak = zone.has_value()};
    found.hit = found.weak || _body_under(aim) || _animal.vitals()->head_hit(aim, _view);
    if (!found.hit) return found;
    const std::string_view barred_by = _what_bars();
    return barred_by.empty() ? found : Hit{.barred_by = barred_by};
}

std::string_view HuntAim::side_of_animal() const {
    const vec3 chest = _animal.bone("Chest", WAIST);
    const Point seen = _view.project(chest), off = _view.middle() - seen;
    if (_view.camera().depth(chest) <= 0 || !Rect({}, _view.size()).contains(seen)) return "";
    if (std::abs(off.x) >= std::abs(off.y)) return off.x < 0 ? "左边" : "右边";
    return off.y < 0 ? "上方" : "下方";
}

// Within the width of its body from the line between hip and chest.
bool HuntAim::_body_under(Point at) const {
    const vec3 hip = _animal.bone("Pelvis", WAIST), chest = _animal.bone("Chest", WAIST);
    if (_view.camera().depth(hip) <= 0) return false;
    const vec3 up = _view.camera().turn * vec3(0, 1, 0);
    const Point a = _view.project(hip), b = _view.project(chest), way = b - a;
    const float metre = distance(a, _view.project(hip + up)), long_by = way.x * way.x + way.y * way.y;
    const Point from = at - a;
    const float share = long_by > 0 ? std::clamp((from.x * way.x + from.y * way.y) / long_by, 0.f, 1.f) : 0;
    return distance(at, a + way * share) < _animal.thickness() * metre;
}

std::string_view HuntAim::_what_bars() const {
    const Camera::Ray ray = _view.ray(_view.middle());
    const float far = std::max(0.1f, glm::dot(_animal.bone("Chest", WAIST) - ray.from, ray.way));
    return _wood.what_bars(ray.from, ray.at(far));
}

std::optional<HuntAim::Mark> HuntAim::mark_under_reticle() const {
    if (!_animal.is_shown()) return std::nullopt;
    const auto zone = _animal.vitals()->zone_at(_view.middle(), _view);
    if (!zone) return std::nullopt;
    const VitalSurface::Circle circle = VitalSurface::circle(*zone, _view);
    return Mark{zone->name, (_view.middle() - circle.center) / circle.radius};
}

std::optional<Point> HuntAim::place_of(const Value& mark) const {
    const auto zone = _animal.is_shown() ? _animal.vitals()->zone(mark["zone"].text()) : std::nullopt;
    if (!zone || _view.camera().depth(zone->center()) <= 0) return std::nullopt;
    const VitalSurface::Circle circle = VitalSurface::circle(*zone, _view);
    return circle.center + mark["offset"].point() * circle.radius;
}

std::vector<Point> HuntAim::tiny_organs() const {
    constexpr float TINY = 3;
    std::vector<Point> found;
    if (!_animal.is_shown()) return found;
    for (const VitalSurface::Zone& zone : _animal.vitals()->zones()) {
        const Point middle = _view.project(zone.center());
        const float radius = distance(middle, _view.project(vec3(zone.frame * vec4(0, zone.radii.y, 0, 1))));
        if (_view.camera().depth(zone.center()) > 0 && radius < TINY && sees(zone.name))
            found.push_back(middle);
    }
    return found;
}

bool HuntAim::sees(std::string_view zone) const {
    const auto organ = _animal.is_shown() ? _animal.vitals()->zone(zone) : std::nullopt;
    return organ && _wood.line_clear(_view.camera().at, organ->center());
}

bool HuntAim::sees_head() const {
    return _wood.line_clear(_view.camera().at, _animal.bone("Head", WAIST + 0.1f));
}
