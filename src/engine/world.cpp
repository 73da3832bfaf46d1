/*
 * Keeps what a scene consists of: figures with a pose and borrowed materials, and crowds with
 * their places. The world owns them and hands out references. Changes here send no signal by
 * themselves.
 */
#include "engine/world.h"

#include "base/mistake.h"

// The pose reads the model before it is moved away, which holds because pose is declared before
// _model.
Figure::Figure(std::shared_ptr<const Model> model) : pose(*model), _model(std::move(model)) {
    _worn.resize(_model->parts.size());
}

void Figure::become(std::shared_ptr<const Model> model) {
    _model = std::move(model);
    pose = Pose(*_model);
    // Borrowed materials go by part number, and those numbers now mean other parts.
    _worn.assign(_model->parts.size(), std::nullopt);
}

vec3 Figure::marker(const std::string& name) const {
    const Model::Marker* marker = _model->marker(name);
    // An unknown name gives the figure's own origin.
    return place * (marker ? pose.carried(marker->bone, marker->at) : vec3());
}

vec3 Figure::bone(int bone) const { return place * vec3(pose.frame(bone)[3]); }

void Figure::wear(std::size_t part, std::optional<Material> material) {
    // Without a material the part gets its own back; a part that doesn't exist is ignored.
    if (part < _worn.size()) _worn[part] = std::move(material);
}

const Material& Figure::material(std::size_t part) const {
    return _worn[part] ? *_worn[part] : _model->parts[part].material;
}

Crowd::Crowd(std::shared_ptr<const Model> model, std::size_t room) : _model(std::move(model)), _room(room) {}

void Crowd::fill(std::vector<Place> places, Bounds around) {
    if (places.size() > _room) {
        mistake("a crowd has more things than room");
        places.resize(_room);
    }
    _places = std::move(places);
    _around = around;
    // Tells whoever keeps a copy of the places that it is out of date.
    ++_fillings;
}

Figure& World::add(std::shared_ptr<const Model> model) {
    // Held by pointer, so the reference stays good while the list grows, until the figure is
    // removed.
    return *_figures.emplace_back(std::make_unique<Figure>(std::move(model)));
}

Crowd& World::add_crowd(std::shared_ptr<const Model> model, std::size_t room) {
    return *_crowds.emplace_back(std::make_unique<Crowd>(std::move(model), room));
}

void World::remove(const Figure& figure) {
    std::erase_if(_figures, [&](const auto& own) { return own.get() == &figure; });
}
void World::remove(const Crowd& crowd) {
    std::erase_if(_crowds, [&](const auto& own) { return own.get() == &crowd; });
}
