#include "turntable.h"

#include "screens/fishing/lighting.h"

static constexpr float WHOLE_TURN = 320;  // units that a finger travels for it
static constexpr float MARGIN = 1.05f;
static constexpr double EVENLY = 0.9;  // a fish swims, instead of twitching

Turntable::Turntable(std::string name) : WorldView(std::make_shared<World>(), std::move(name)) {
    handles_pointer_pan = true;
}

void Turntable::show(const std::string& key) {
    _key = key;
    if (_figure) world().remove(*std::exchange(_figure, nullptr));
    _fish = {};
    Lighting::light_world(world(), true);
    world().color = 0x31505e;
    if (auto model = Models::get(key)) {
        _around = model->bounds();
        _figure = &world().add(std::move(model));
        const bool young = key == "fish/cobia_young";  // the only species with two models
        _fish = young ? SpeciesMotion::bind(*_figure, "cobia", 1)
                      : SpeciesMotion::bind(*_figure, key.substr(key.find('/') + 1));
    }
    _place();
}

void Turntable::turn_to(float yaw, float pitch) {
    _yaw = yaw;
    _pitch = std::clamp(pitch, -90.f, 90.f);
    _place();
}

void Turntable::move_to(double seconds) {
    if (!_figure) return;
    _figure->pose.rest();
    const std::vector<Model::Clip>& clips = _figure->model().clips;
    if (!clips.empty()) _figure->pose.show(clips.front(), seconds);
    if (_fish.exists()) SpeciesPose::sample(_fish, seconds, EVENLY);
    refresh();
}

void Turntable::_place() {
    if (!_figure) return refresh();
    const quat turn = turn_about({1, 0, 0}, glm::radians(_pitch)) * turn_about({0, 1, 0}, glm::radians(_yaw));
    _figure->place = placed({}, turn) * placed(-_around.center());
    // Always at the same distance, so that it doesn't grow and shrink while it turns.
    const vec3 room = _around.size() * MARGIN;
    const float across = glm::length(glm::vec2(room.x, room.z)), tall = std::max(room.y, across * 0.5f);
    const float away = 3 * across, shape = size().x / std::max(size().y, 1.f);
    camera() = {.at = {0, 0, away}, .near = away / 10, .far = away * 2};
    camera().degrees = glm::degrees(2 * std::atan(std::max(tall, across / shape) / 2 / (away - across / 2)));
    refresh();
}

void Turntable::notice(Notice notice) {
    if (notice == Notice::resized) _place();
    WorldView::notice(notice);
}

void Turntable::pointer(PointerEvent& event) {
    event.handled = true;
    if (event.phase != PointerPhase::moved || !event.is_first()) return;
    turn_to(_yaw + event.movement.x / WHOLE_TURN * 360, _pitch + event.movement.y / WHOLE_TURN * 360);
}
