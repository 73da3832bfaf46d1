/*
 * Shows one model at a time, fitted to the view, and turns, poses or cuts it closer on request.
 * show() clears away the former model with all that hung on it and sets up the new one; the other
 * methods change the angles, the pose or the bounds that it left. Whatever alters angles, bounds
 * or view size ends in _place(), which sets figure and camera anew, and whatever alters the pose
 * calls _place_organs(), so that the balls follow the bones.
 */
#include "turntable.h"

#include "screens/fishing/lighting.h"

static constexpr float WHOLE_TURN = 320;  // units that a finger travels for it
static constexpr float MARGIN = 1.05f, ROOM_TO_LEAP = 1.2f;
static constexpr double EVENLY = 0.9;  // a fish swims, instead of twitching

// As it falls into a wood, from behind whoever looks.
static Light wood_light() {
    Light light;
    light.around = 0xdfe9ee, light.around_strength = 0.6f;
    light.sun = {glm::normalize(vec3(0.45f, -0.75f, -0.5f)), 0xfff4e3, 1.1f};
    light.bounce = {glm::normalize(vec3(-0.52f, -0.42f, 0.74f)), 0xbdcfdc, 0.12f};
    return light;
}

// A ball of radius 1, so a point on it is its own normal and _place_organs() can scale it straight
// to an organ's radii. Each ring repeats its first vertex at the end, 13 for 12 sides; the first
// quad is thus 0, 1, 14, 13.
static Model ball() {
    static constexpr int STEPS = 8, AROUND = 12;
    Model model;
    Mesh mesh;
    for (int step = 0; step <= STEPS; ++step)
        for (int i = 0; i <= AROUND; ++i) {
            const float down = PI * float(step) / STEPS, angle = 2 * PI * float(i) / AROUND;
            const vec3 out{std::sin(down) * std::cos(angle), std::cos(down),
                           std::sin(down) * std::sin(angle)};
            const std::uint32_t at = mesh.add({.at = out, .normal = out});
            if (step && i) mesh.quad(at - AROUND - 2, at - AROUND - 1, at, at - 1);
        }
    Material material;
    material.color = 0xe0301c, material.specular = 0;
    model.parts.push_back({"Ball", std::move(mesh), material});
    return model;
}

Turntable::Turntable(std::string name) : WorldView(std::make_shared<World>(), std::move(name)) {
    handles_pointer_pan = true;
}

void Turntable::show(const std::string& key) {
    _key = key;
    const bool is_rod = key.starts_with("rods/");
    _vitals.reset();
    // A rod owns its figure, so that one goes with _rod.reset(); any other was added to the world
    // and has to be removed there. Both happen before _figure is cleared.
    if (_figure && !_rod) world().remove(*_figure);
    _rod.reset();
    _figure = nullptr;
    for (const Figure* ball : std::exchange(_organs, {})) world().remove(*ball);
    _fish = {};
    if (is_rod || key.starts_with("fish/"))
        Lighting::light_world(world(), true);
    else
        world().light = wood_light();
    world().color = 0x31505e;
    // With an unknown key _figure stays null, and the other methods then do nothing to a model.
    if (auto model = Models::get(key)) {
        _around = model->bounds();
        if (is_rod) {
            _rod.emplace(world(), key.substr(key.find('/') + 1));
            _rod->bend_axis = {1, 0, 0};
        }
        _figure = _rod ? &_rod->figure : &world().add(std::move(model));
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

void Turntable::move_to(double seconds, std::size_t clip) {
    if (!_figure) return;
    // Going back to rest first keeps a former pose from mixing in, and leaves the model at rest
    // when it has no such clip.
    _figure->pose.rest();
    const std::vector<Model::Clip>& clips = _figure->model().clips;
    if (clip < clips.size()) _figure->pose.show(clips[clip], seconds);
    // The bend swings from 0 at the start to 1 after one second and back to 0 after two.
    if (_rod) _rod->pose(0.5 - 0.5 * std::cos(seconds * PI), 0, seconds);
    if (_fish.exists()) SpeciesPose::sample(_fish, seconds, EVENLY);
    _place_organs();
    refresh();
}

// Does nothing for models that are no hunted animal. One ball is added for each zone in the order
// of zones(), and _place_organs() relies on the two lists matching. The skin turns half clear to
// let them be seen.
void Turntable::show_organs() {
    const GameAnimal* animal = Hunting::find_animal(_key.substr(_key.find('/') + 1));
    if (!_figure || !animal) return;
    static const std::shared_ptr<const Model> BALL = Models::finished(ball());
    _vitals.emplace(*_figure, *animal);
    for (std::size_t organ = 0; organ < _vitals->zones().size(); ++organ)
        _organs.push_back(&world().add(BALL));
    _figure->opacity = 0.55f;
    _place_organs();
    refresh();
}

void Turntable::look_closer(float share) {
    // Only the top comes down: a model 2 high with a share of 0.3 is framed up to 0.6 above its
    // lowest point. Further calls shrink what is left; show() brings back the full height.
    _around.high.y = glm::mix(_around.low.y, _around.high.y, share);
    _place();
}

void Turntable::_place_organs() {
    if (!_vitals) return;
    const std::vector<VitalSurface::Zone> zones = _vitals->zones();
    for (std::size_t organ = 0; organ < zones.size(); ++organ)
        _organs[organ]->place = zones[organ].frame * glm::scale(mat4(1), zones[organ].radii);
}

void Turntable::_place() {
    if (!_figure) return refresh();
    const quat turn = turn_about({1, 0, 0}, glm::radians(_pitch)) * turn_about({0, 1, 0}, glm::radians(_yaw));
    // The centre of the bounds is moved to the origin before the turn, so the model spins about
    // its middle and not about its feet.
    _figure->place = placed({}, turn) * placed(-_around.center());
    _place_organs();
    // Always at the same distance, so that it doesn't grow and shrink while it turns.
    const vec3 room = _around.size() * (_figure->model().clips.empty() ? MARGIN : ROOM_TO_LEAP);
    const float across = glm::length(glm::vec2(room.x, room.z)), tall = std::max(room.y, across * 0.5f);
    const float away = 3 * std::max(across, tall / 2), shape = size().x / std::max(size().y, 1.f);
    camera() = {.at = {0, 0, away}, .near = away / 10, .far = away * 2};
    // The angle is opened for the near side of the model, half its breadth closer than its centre.
    // With across 2, tall 1 and away 6, a square view gives 2 * atan(1 / 5), about 23 degrees; one
    // twice as wide as high needs only about 11.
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
    // 80 units to the right turn the model by 90 degrees. Pitch is held between -90 and 90 by
    // turn_to(), yaw may run on.
    turn_to(_yaw + event.movement.x / WHOLE_TURN * 360, _pitch + event.movement.y / WHOLE_TURN * 360);
}
