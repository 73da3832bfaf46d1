/*
 * Builds a forest clearing from a table of plant places and lets one animal walk to and fro in it.
 * Glade's constructor reads the places, derives the shade from the trunks and only then makes the
 * floor and the crowds of plants, since both take their brightness from that shade. GladePage sets
 * the view between a title and rows of buttons: the buttons call show() and show_vitals(), while
 * touches come back through the touched signal and change the title. show() has to run before
 * process(), pointer() or show_vitals(), because these use the figure and its vital surface; the
 * page does so while it is being built.
 */
#include "glade.h"

#include "base/content.h"
#include "base/files.h"
#include "base/text.h"
#include "engine/button.h"
#include "engine/containers.h"
#include "engine/label.h"
#include "engine/models.h"
#include "engine/world_view.h"
#include "screens/hunting/forest_light.h"
#include "screens/hunting/forest_shade.h"
#include "screens/hunting/vital_surface.h"

namespace {

struct Kind {
    std::string id;
    std::vector<mat4> places;
};

// In the order in which they first come.
std::vector<Kind> read_places() {
    const std::string file = "tests/stories/models/glade.tsv";
    std::vector<Kind> kinds;
    for (const Content::Row& row : Content::Table(file, Files::read(Content::folder() + file).value_or(""))) {
        auto kind = std::ranges::find(kinds, row.text("thing"), &Kind::id);
        // A thing not met before is appended, which keeps the order of the table. insert() may
        // move the whole vector, so the iterator is taken anew from its result.
        if (kind == kinds.end()) kind = kinds.insert(kind, {row.text("thing"), {}});
        const vec3 at(row.real("x"), row.real("y"), row.real("z"));
        kind->places.push_back(placed(at, turn_about({0, 1, 0}, static_cast<float>(row.real("turn"))),
                                      static_cast<float>(row.real("size"))));
    }
    return kinds;
}

// Flat where the animal stands, and rising towards the trees.
float floor_height(float x, float z) {
    // The ground is level for z above -1.7 and x within 2 of the middle, which covers the animal's
    // walk. At x 0, z -6.7 it is 5 units behind: 0.0233 * 5 + 0.002645 * 25 makes about 0.18. The
    // height never passes 0.4.
    const float behind = std::max(0.f, -z - 1.7f), aside = std::max(0.f, std::abs(x) - 2);
    return std::min(0.4f, 0.0233f * behind + 0.002645f * behind * behind + 0.00349f * aside * aside);
}

Model make_floor(const ForestShade& shade) {
    // Joins coarse outer steps with whole units in between, so the grid is fine near the animal
    // and wide far off. The values must ascend, because neighbours in the list become neighbours
    // in the mesh.
    const auto steps = [](std::vector<float> before, int from, int to, std::vector<float> behind) {
        for (int at = from; at <= to; ++at) before.push_back(static_cast<float>(at));
        before.insert(before.end(), behind.begin(), behind.end());
        return before;
    };
    const std::vector<float> across = steps({-90, -50, -30, -18}, -13, 13, {18, 30, 50, 90});
    const std::vector<float> along = steps({-110, -70, -45}, -33, 6, {12});
    Mesh mesh;
    for (float z : along)
        for (float x : across) {
            const vec3 at{x, floor_height(x, z), z};
            // The openness is packed into a byte, so it has to lie between 0 and 1: 0.5 becomes
            // 128.
            const auto open = static_cast<std::uint8_t>(std::lround(shade.open(at) * 255));
            mesh.add({.at = at, .picture = {9, 0}, .finish = {open, 0, 0, 0}});  // no trail is near
        }
    const auto row = static_cast<std::uint32_t>(across.size());
    // Starting at the second line and skipping the first column leaves only vertices with
    // neighbours on both sides. With 35 to a line, vertex 36 closes the quad 35, 36, 1, 0.
    for (std::uint32_t at = row; at < mesh.vertices.size(); ++at)
        if (at % row) mesh.quad(at - 1, at, at - row, at - row - 1);
    mesh.find_normals();
    Model floor;
    floor.parts.push_back({"Floor", std::move(mesh), Models::get("plants/forest_floor")->parts[0].material});
    return floor;
}

class Glade : public WorldView {
public:
    Glade() : WorldView(std::make_shared<World>(), "Glade") {
        ForestLight::light_glade(world());
        ForestLight::add_shadow(world());
        const std::vector<Kind> kinds = read_places();
        std::vector<vec3> trunks;
        // Kinds that also have a "_low" model count as trees here. Column 3 of a place matrix is
        // its position, and that is all the shade needs of a trunk.
        for (const Kind& kind : kinds)
            if (Models::get("plants/" + kind.id + "_low"))
                for (const mat4& place : kind.places) trunks.emplace_back(place[3]);
        const ForestShade shade(std::move(trunks));
        world().add(std::make_shared<Model>(make_floor(shade)));
        for (const auto& [id, places] : kinds) {
            const auto model = Models::get("plants/" + id);
            Bounds around;
            std::vector<Crowd::Place> all;
            for (const mat4& place : places) {
                around.add(model->bounds().under(place));
                // Plants under trees are darkened less than the floor: an openness of 0.5 gives
                // 0.65, and from 0.85 on they are fully lit.
                all.emplace_back(place, vec4(0, 0, std::min(1.f, shade.open(vec3(place[3])) + 0.15f), 0));
            }
            _things += std::ssize(all);
            // all.size() is still right here: the object on which fill() is called is evaluated
            // before the arguments of fill(), so the list is moved away afterwards.
            world().add_crowd(model, all.size()).fill(std::move(all), around);
        }
        processing = true;
    }

    Int things() const { return _things; }

    // The id must be one that Hunting knows, and its model needs at least one clip. The figure is
    // made once and later takes on other models, so the vital surface bound to it is dropped
    // before the change and built again after it. _glows outlives the change, so the glow stays as
    // the button left it.
    void show(const std::string& animal) {
        const GameAnimal& kind = *Hunting::find_animal(animal);
        _scale = kind.scale;
        _away = animal == "rabbit" ? 2.8f : animal == "pheasant" ? 3.f : animal == "roe" ? 4.4f : 4.f;
        const auto model = Models::get("animals/" + animal);
        _vitals = nullptr;
        if (_animal)
            _animal->become(model);
        else
            _animal = &world().add(model);
        _vitals = std::make_unique<VitalSurface>(*_animal, kind);
        _vitals->show(_glows);
        _clips = {};
        _clips.play(&model->clips.front());
        _time = 0;
        _look();
    }

    void show_vitals(bool glow) {
        _glows = glow;
        _vitals->show(glow);
        refresh();
    }

    Signal<std::string> touched;  // "head" and "heart" count, "skull" is a mere hit

    void pointer(PointerEvent& event) override {
        event.handled = true;
        if (!event.is_press()) return;
        // The vital zones are asked first, so a touch that meets the brain is told as "head" and
        // not as "skull". An empty string means that neither was met.
        const auto zone = _vitals->zone_at(event.at, *this);
        touched(zone ? std::string(zone->name) : _vitals->head_hit(event.at, *this) ? "skull" : "");
    }

    // A spot of one unit at the organ's centre, in window coordinates; an unknown organ gives an
    // empty Rect.
    Rect around(const std::string& organ) const {
        const auto zone = _vitals->zone(organ);
        return zone ? Rect(window_transform() * VitalSurface::circle(*zone, *this).center, {1, 1}) : Rect();
    }

    void process(double seconds) override {
        static constexpr double PACE = 0.32, WAY = 0.34;
        _time += seconds;
        const auto aside = static_cast<float>(std::sin(PACE * _time) * WAY);
        // The sine moves the animal and the cosine tells which way it is going. Three times the
        // cosine, cut to -1 and 1, holds the heading steady for most of the way and turns it by
        // half a circle around each end, where the cosine is below a third: about 2.1 seconds.
        const auto turned = static_cast<float>(std::clamp(std::cos(PACE * _time) * 3, -1., 1.));
        _animal->place = placed({aside, 0, 0}, turn_about({0, 1, 0}, PI / 2 * (1 - turned)), _scale);
        _clips.advance(_animal->pose, seconds);
        _vitals->show(_glows);
        refresh();
    }

    void notice(Notice notice) override {
        if (notice == Notice::resized) _look();
        WorldView::notice(notice);
    }

private:
    void _look() {
        // In a tall view the camera steps back so that the sides are not cut off: 400 by 800 gives
        // 1.7 times the distance, 800 by 600 leaves it as it is. The inner max avoids dividing by
        // a width of zero.
        const float taller = std::max(1.f, size().y / std::max(size().x, 1.f) * 0.85f);
        camera() = {.at = {0, 1.05f, _away * taller}, .degrees = 39};
        camera().look_at({0, 0.36f, 0});
        refresh();
    }

    Figure* _animal = nullptr;
    std::unique_ptr<VitalSurface> _vitals;
    bool _glows = false;
    ClipPlayer _clips;
    float _scale = 1, _away = 4;
    double _time = 0;
    Int _things = 0;
};

class GladePage : public Panel {
public:
    GladePage() : Panel(Box::flat(0x1d2c33, Color::CLEAR, 0, 0, 8), "GladePage") {
        fill();
        auto& column = add<Column>(8.f);
        auto& title = column.add<Label>("", "GladeTitle");
        auto& glade = column.add<Glade>();
        glade.down = Fit::expand();
        // The title is added first to stand on top, but its text has to wait until the glade has
        // counted its plants.
        title.set_text(format_text("林间空地 · %d株", glade.things()));
        on(glade.touched, [&title](const std::string& what) {
            title.set_text(what == "head"    ? "命中脑部"
                           : what == "heart" ? "命中心脏"
                           : what == "skull" ? "命中头部"
                                             : "未命中要害");
        });
        auto& animals = column.add<Row>(8.f);
        // The buttons keep references to the entries, so the list of animals has to outlast the
        // page.
        for (const GameAnimal& animal : Hunting::animals())
            animals.add<Button>(animal.id, [&glade, &animal] { glade.show(animal.id); });
        glade.show("roe");
        auto& choices = column.add<Row>(8.f);
        auto& vitals = choices.add<Button>("要害", "Vitals");
        vitals.toggles = true;
        on(vitals.pressed, [&glade, &vitals] { glade.show_vitals(vitals.is_on()); });
        choices.add<Button>("合上", "Close", [this] { free(); });
    }
};

}  // namespace

void open_glade(Control& window) { window.add<GladePage>(); }

// Glade is known only inside this source, so callers hand over a plain Control; one that is no
// Glade gives an empty Rect.
Rect part_of_glade(const Control& glade, const std::string& organ) {
    const auto* view = dynamic_cast<const Glade*>(&glade);
    return view ? view->around(organ) : Rect();
}
