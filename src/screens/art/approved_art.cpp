/*
 * Turns items, animals, crops and enemies into picture keys and fetches the pictures. Keys are
 * built from kind and state. Packed pictures come from Pictures; large ones that aren't packed
 * come from a cache of single files, which resource() and prepare() share, so that what one has
 * prepared the other finds.
 */
#include "screens/art/approved_art.h"

#include "base/content.h"
#include "base/text.h"
#include "engine/picture_cache.h"
#include "rules/combat/enemies.h"
#include "rules/livestock/animal_lifecycle.h"
#include "rules/livestock/livestock.h"
#include "screens/art/approved_art_manifest.h"

namespace ApprovedArt {

Picture texture(const std::string& key) { return Pictures::get(key); }
Picture interior(const std::string& kind) { return texture("interiors/" + kind); }

static std::string animal_key(const Value& animal) {
    const std::string& kind = animal["kind"];
    const Value& state = animal["state"];
    const bool young = state.get("growth", AnimalLifecycle::ADULT_GROWTH) < AnimalLifecycle::ADULT_GROWTH;
    // Death comes before age, sex and look: a dead grown rooster, elderly or not, is
    // "animals/chicken_dead".
    if (state["dead"].flag()) return "animals/" + kind + (young ? "_young_dead" : "_dead");
    const std::string age = AnimalLifecycle::elderly(animal) ? "elder" : young ? "young" : "adult";
    // A young male keeps the key of a chicken.
    const bool rooster = kind == "chicken" && age != "young" && state["sex"] == "male";
    // The uid decides the look, so an animal keeps its number as it ages. Were LOOKS 4, uid 6
    // would give 2 + 1, so "_03".
    return format_text("animals/%s_%s_%02d", rooster ? "rooster" : kind, age,
                       modulo(animal["uid"].whole(), Livestock::LOOKS) + 1);
}

static std::string crop_key(const Value& crop) {
    const Value& state = crop["state"];
    const Int progress = state["progress"].whole();
    // With the default of 3, progress 3 is ripe and 1 or 2 is growing. At 0 the harvests tell a
    // plant that has borne before from a new sprout.
    const char* phase = progress >= state.get("required", 3) ? "ripe"
                        : progress > 0                       ? "growing"
                        : state["harvests"].whole() > 0      ? "harvested"
                                                             : "sprout";
    return "crops/" + state.get("species", "leaf") + "_" + phase;
}

std::string item_key(const Value& item) {
    const std::string& kind = item["kind"];
    if (kind == "fresh_fish") return "fishing/" + item["state"].get("species_id", "crucian");
    if (kind == "rat" || kind == "chicken") return animal_key(item);
    if (kind == "crop") return crop_key(item);
    return "items/" + kind;
}

static PictureCache& large_pictures() {
    static PictureCache cache;
    return cache;
}

static std::string file_of(const std::string& path) { return Content::art_folder() + path + ".png"; }

Picture resource(const std::string& path) {
    return Pictures::has(path) ? Pictures::get(path) : large_pictures().get(file_of(path));
}

bool prepare(const std::string& path) {
    return Pictures::has(path) || large_pictures().prepare(file_of(path));
}

std::string look(const Value& enemy) {
    const std::vector<std::string>& looks = Enemies::get(enemy["kind"]).looks;
    if (looks.empty()) return enemy["kind"];
    // Chosen by id, so an enemy keeps its look: with two looks, id 5 gets the second.
    return looks[static_cast<std::size_t>(modulo(enemy["id"].whole(), std::ssize(looks)))];
}
std::string run_key(const Value& enemy) { return look(enemy) + "_run"; }

Picture enemy_preview(const std::string& strip) {
    const auto* animation = ApprovedArtManifest::animation(strip);
    // An unknown strip gives an empty picture.
    return animation ? resource(animation->path).region(animation->preview) : Picture();
}

PictureView& picture(Node& parent, Picture shown, float height) {
    return parent.add<PictureView>(std::move(shown), Size{0, height});
}

}  // namespace ApprovedArt
