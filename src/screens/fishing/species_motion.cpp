#include "screens/fishing/species_motion.h"

#include <map>

#include "base/content.h"
#include "engine/models.h"
#include "rules/fishing/fish_stats.h"

namespace SpeciesMotion {

static constexpr const char* FILE_NAME = "species_motion.json";
static constexpr Int ADULT_COBIA_GRAMS = 10000;
static constexpr float SHOWN_LENGTH = 2.65f;  // of every species, before its weight makes it large or small

namespace {

struct Registry {
    std::map<std::string, SpeciesMotionProfile> profiles;
    SpeciesMotionProfile young_cobia;
};

SpeciesMotionProfile read_profile(const Value& row) {
    const auto fault = [&](const std::string& key) {
        return ContentFault(FILE_NAME, "species '" + row["id"].text() + "'",
                            key + " is missing or no number");
    };
    const auto number = [&](const std::string& key) {
        if (!row[key].is_real() && !row[key].is_whole()) throw fault(key);
        return row[key].number();
    };
    SpeciesMotionProfile profile;
    profile.id = row["id"].text();
    profile.model = row.get("model", "fish/" + profile.id);
    const List& mouth = row["mouth"].list();
    if (mouth.size() != 3) throw fault("mouth");
    for (int axis = 0; axis < 3; ++axis)
        profile.mouth[axis] = static_cast<float>(mouth[static_cast<std::size_t>(axis)].number());
    profile.span = number("span");
    if (profile.span <= 0) throw fault("span");
    for (auto [key, into] : {std::pair{"tempo", &profile.tempo},
                             {"recovery", &profile.recovery},
                             {"front", &profile.front},
                             {"lag", &profile.lag},
                             {"bend", &profile.bend},
                             {"roll", &profile.roll},
                             {"turn", &profile.turn},
                             {"glide", &profile.glide},
                             {"kicks", &profile.kicks},
                             {"weight_kg", &profile.weight_kg}})
        *into = number(key);
    profile.style = row["style"].text();
    return profile;
}

}  // namespace

static const Content::Once<Registry> REGISTRY([] {
    const Value file = Content::json(FILE_NAME);
    Registry registry;
    for (const Value& row : file["species"].list()) registry.profiles[row["id"]] = read_profile(row);
    registry.young_cobia = read_profile(file["cobia_young"]);
    return registry;
});

SpeciesMotionProfile profile(const std::string& id, Int grams) {
    if (id == "cobia" && grams > 0 && grams < ADULT_COBIA_GRAMS) return REGISTRY->young_cobia;
    const auto found = REGISTRY->profiles.find(id);
    return found == REGISTRY->profiles.end() ? SpeciesMotionProfile() : found->second;
}

std::string model_key(const std::string& id, Int grams) {
    const SpeciesMotionProfile spec = profile(id, grams);
    return spec.exists() ? spec.model : "fish/" + id;
}

// Without a model the fish couldn't even be landed.
static const Content::Once<bool> ALL_CAN_BE_LANDED([] {
    for (const FishSpecies& fish : FishStats::catalog()) {
        const auto fault = [&](const std::string& what) {
            return ContentFault("fish_catalog.json", "species '" + fish.id + "'", what);
        };
        if (!profile(fish.id).exists()) throw fault(std::string(FILE_NAME) + " doesn't tell how it moves");
        for (const Int grams : {fish.min_weight_g, fish.max_weight_g})
            if (const std::string key = model_key(fish.id, grams); !Models::exists(key))
                throw fault("art/models/models.tsv lists no model " + key);
    }
    return true;
});

std::shared_ptr<const Model> model(const std::string& id, Int grams) {
    return Models::get(model_key(id, grams));
}

SpeciesBinding bind(Figure& fish, const std::string& id, Int grams) {
    SpeciesBinding binding;
    binding.spec = profile(id, grams);
    binding.head_bone = fish.model().bone("BodyHead");
    if (!binding.spec.exists() || binding.head_bone < 0 || fish.model().bone("Spine8") < 0) return {};
    for (std::size_t at = 0; at < binding.bones.size(); ++at)
        binding.bones[at] = fish.model().bone("Spine" + std::to_string(at + 1));
    binding.model = &fish;
    binding.scale = SHOWN_LENGTH / static_cast<float>(binding.spec.span);
    binding.home_motion = SpeciesHomeMotion::bind(fish.model(), binding.spec, binding.scale);
    return binding;
}

vec3 mouth(const SpeciesBinding& binding) {
    return binding.exists() ? binding.model->pose.carried(binding.head_bone, binding.spec.mouth) : vec3();
}

PoseSample apply_landing(const SpeciesBinding& binding, double time, double gain) {
    return binding.exists() ? SpeciesPose::sample(binding, time, -1, gain) : PoseSample();
}

PoseSample apply_hanging(const SpeciesBinding& binding, double time, double gain) {
    if (!binding.exists()) return {};
    return SpeciesPose::sample(binding, time, SpeciesPose::twitches(binding.spec, time) * 0.28, gain);
}

HomeSample sample_home(const SpeciesBinding& binding, double time) {
    return binding.exists() ? SpeciesHomeMotion::sample(binding, time) : HomeSample();
}

}  // namespace SpeciesMotion
