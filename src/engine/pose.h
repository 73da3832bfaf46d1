// How the bones of a model stand at this moment. Everything is computed when it is asked, so places on the
// body are right in the very frame in which it bends.
#pragma once

#include "engine/model.h"

class Pose {
public:
    explicit Pose(const Model& model);  // at rest; the model outlives it

    void rest();
    // Against its parent, in place of how it is turned or lies at rest.
    void turn(int bone, quat turn);
    void move(int bone, vec3 at);
    quat turn(int bone) const { return _joints[index(bone)].turn; }

    // A clip at a time of its own; a share below 1 leaves the rest to what was there.
    void show(const Model::Clip& clip, double seconds, float share = 1);

    const mat4& frame(int bone) const;           // its own axes and place, in the model
    const std::vector<mat4>& motions() const;    // what each bone does to what it carries, from rest to now
    vec3 carried(int bone, vec3 at_rest) const;  // a place in the model that goes with a bone; -1: with none
    vec3 carried(const Vertex& vertex) const;

private:
    static std::size_t index(int bone) { return static_cast<std::size_t>(bone); }
    void _settle() const;

    const Model* _model;
    std::vector<Model::Clip::Joint> _joints;
    std::vector<mat4> _to_bones;  // from the model at rest
    mutable std::vector<mat4> _frames, _motions;
    mutable bool _settled = false;
};

// Lets a model move: goes from one clip to the next without a jerk.
class ClipPlayer {
public:
    void play(const Model::Clip* clip, double blend_seconds = 0.15);  // null: it stays as it is
    void advance(Pose& pose, double seconds);
    const Model::Clip* playing() const { return _clip; }
    float speed = 1;

private:
    const Model::Clip *_clip = nullptr, *_before = nullptr;
    double _time = 0, _time_before = 0, _blend = 0, _blended = 0;
};
