// Every species moves in its own manner. A binding ties the model of one fish to the profile of its species
// (content/species_motion.json); with it the fish beats on the line, hangs from it, or swims at home. Whoever
// shows the fish keeps the binding with it; an empty one is accepted everywhere and does nothing.
#pragma once

#include "engine/world.h"
#include "screens/fishing/species_home_motion.h"
#include "screens/fishing/species_pose.h"

// How a species moves. Angles are in radians, times in seconds, lengths in the model's units.
struct SpeciesMotionProfile {
    std::string id, model;       // the model's key
    vec3 mouth;                  // in the model at rest
    double span = 1;             // from its mouth to the end of its tail
    double tempo = 1;            // beats of the tail a second
    double recovery = 1;         // between two packets of twitches
    double front = 0;            // how much of the body takes part in the wave: 1 nearly all of it
    double lag = 0;              // of the wave, from one bone to the next
    double bend = 0, roll = 0;   // of the wave, to the sides and up and down
    double turn = 0, glide = 0;  // of its way through the tank
    std::string style;
    double kicks = 0;  // to the side, in the first four seconds out of the water
    double weight_kg = 0;

    bool exists() const { return !id.empty(); }
};

struct SpeciesBinding {
    Figure* model = nullptr;
    mat4 parent{1};  // what the model's place is told against, when it swims at home
    int head_bone = -1;
    std::array<int, 8> bones{};  // of the spine, from the head on
    SpeciesMotionProfile spec;
    float scale = 1;  // that makes all species equally long
    HomeRoute home_motion;

    bool exists() const { return model != nullptr; }
};

namespace SpeciesMotion {

// An empty one when there is none. A cobia that hasn't grown up moves and looks otherwise.
SpeciesMotionProfile profile(const std::string& id, Int grams = 0);
std::shared_ptr<const Model> model(const std::string& id, Int grams = 0);  // null when there is none
std::string model_key(const std::string& id, Int grams = 0);               // to prepare it

SpeciesBinding bind(Figure& fish, const std::string& id, Int grams = 0);  // empty without bones for it

// Where the mouth is now, in the model's own coordinates.
vec3 mouth(const SpeciesBinding& binding);

// These bend the fish and leave it where it is. The times are seconds since it left the water.
PoseSample apply_landing(const SpeciesBinding& binding, double time, double gain = 1);
PoseSample apply_hanging(const SpeciesBinding& binding, double time, double gain = 1);
// This one also puts it onto its way.
HomeSample sample_home(const SpeciesBinding& binding, double time);

}  // namespace SpeciesMotion
