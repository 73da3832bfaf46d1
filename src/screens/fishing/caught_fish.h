// The fish on the hook, as large as it is. It hangs from its mouth, however it beats, grows or turns, and
// whoever has landed it can poke it and turn it around.
#pragma once

#include "screens/fishing/species_motion.h"

class CaughtFish {
public:
    // {id, weight_g} of a catch.
    static bool prepare(const Value& caught);  // true as soon as there is nothing to wait for
    CaughtFish(World& world, const Value& caught);
    ~CaughtFish();
    CaughtFish(const CaughtFish&) = delete;

    Figure& figure;

    // It beats wildly at first and settles in the air. In seconds since it was lifted out; the strength is
    // that of its fight.
    void beat(double since, double strength, bool is_landed);

    // Its mouth comes to lie at a place in the world, and its nose points to where the line comes from.
    struct Hook {
        vec3 mouth, line_from, up_hint;
        float roll = 0;
    };
    void hang(const Hook& hook);

    void poke() { _reaction = REACTION_SECONDS; }
    void turn(float radians);  // about the line; it is poked no more
    void advance(double seconds) { _reaction = std::max(0.0, _reaction - seconds); }
    bool is_poked() const { return _reaction > 0; }

    vec3 mouth() const;  // in the world
    float span() const;  // from mouth to tail, in the world

private:
    static constexpr double REACTION_SECONDS = 0.85;
    float _beat_poked();  // and how far it rolls
    vec3 _mouth() const;  // in the model's own coordinates

    World& _world;
    const std::string _id;
    const float _size;
    SpeciesBinding _binding;
    float _turned = 0;
    double _reaction = 0;
};
