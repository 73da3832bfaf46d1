/*
 * Finds models by key in the art folder and makes them ready to be drawn. `get` and `prepare` ask
 * one shared cache under the same path, and that cache is given `read` to load with; `exists` and
 * `keys` go to the files directly. Loaded models pass through `finished`, as do those that code
 * puts together.
 */
#include "engine/models.h"

#include <sstream>

#include "base/content.h"
#include "base/files.h"
#include "engine/file_cache.h"
#include "engine/texture.h"

using ModelHandle = std::shared_ptr<const Model>;

static ModelHandle read(const std::string& file) {
    Model model = Model::from_bytes(Files::read(file).value_or(""));
    // No parts is how `from_bytes` reports a failure; here it becomes null.
    return model.parts.empty() ? nullptr : Models::finished(std::move(model));
}

static FileCache<ModelHandle>& known_models() {
    static FileCache<ModelHandle> cache(read, 64);
    return cache;
}

static std::string folder() { return Content::art_folder() + "models/"; }

ModelHandle Models::get(const std::string& key) { return known_models().get(folder() + key + ".model"); }
bool Models::exists(const std::string& key) { return Files::exists(folder() + key + ".model"); }
bool Models::prepare(const std::string& key) { return known_models().prepare(folder() + key + ".model"); }

std::vector<std::string> Models::keys() {
    std::vector<std::string> keys;
    std::istringstream lines(Files::read(folder() + "models.txt").value_or(""));
    for (std::string key; std::getline(lines, key);) keys.push_back(key);
    return keys;
}

ModelHandle Models::finished(Model model) {
    std::vector<std::shared_ptr<Texture>> textures(model.pictures.size());
    for (Model::Part& part : model.parts) {
        Material& material = part.material;
        if (material.picture < 0) continue;
        const auto picture = static_cast<std::size_t>(material.picture);
        // Parts with the same picture share one texture. The first of them moves the pixels out,
        // and its `crisp` holds for the others too.
        if (!textures[picture])
            textures[picture] = std::make_shared<Texture>(std::move(model.pictures[picture]), material.crisp,
                                                          Texture::Place::skin);
        material.texture = textures[picture];
    }
    model.pictures.clear();
    return std::make_shared<Model>(std::move(model));
}
