/*
 * Turns the joints of a model's bones into matrices and moves places and vertices with them.
 * Changing a joint only marks the pose as unsettled; the next question about a frame or motion
 * computes all bones again. The clip player keeps the times of the current and the previous clip
 * and writes both into a pose while one blends into the other.
 */
#include "engine/pose.h"

Pose::Pose(const Model& model) : _model(&model) {
    rest();
    // Settles the rest pose before the loop takes its frames. Motions need these inverses, so the
    // pose is marked unsettled again afterwards.
    for (const mat4& frame : (_settle(), _frames)) _to_bones.push_back(glm::inverse(frame));
    _settled = false;
}

void Pose::rest() {
    _joints.clear();
    for (const Model::Bone& bone : _model->bones) _joints.push_back({bone.turn, bone.at});
    _settled = false;
}

void Pose::turn(int bone, quat turn) {
    _joints[index(bone)].turn = turn;
    _settled = false;
}

void Pose::move(int bone, vec3 at) {
    _joints[index(bone)].at = at;
    _settled = false;
}

void Pose::show(const Model::Clip& clip, double seconds, float share) {
    const auto count = static_cast<double>(clip.frames.size());
    // A clip for another number of bones, or without frames, changes nothing.
    if (clip.frames.empty() || clip.frames[0].size() != _joints.size()) return;
    // A loop has one more space, from its last frame back to the first.
    const double spaces = clip.loops ? count : std::max(count - 1, 1.0);
    double at = seconds / clip.seconds * spaces;
    // A loop of 4 frames in 2 seconds stands at 5 after 2.5 seconds, which wraps to 1. Without a
    // loop it stops at the last frame.
    at = clip.loops ? at - std::floor(at / count) * count : std::clamp(at, 0.0, count - 1);
    // The remainder catches a wrapped time that rounding has put at the count itself.
    const auto first = static_cast<std::size_t>(at) % clip.frames.size();
    const std::size_t next =
        clip.loops ? (first + 1) % clip.frames.size() : std::min(first + 1, clip.frames.size() - 1);
    const auto between = static_cast<float>(at - std::floor(at));
    for (std::size_t bone = 0; bone < _joints.size(); ++bone) {
        const auto &a = clip.frames[first][bone], &b = clip.frames[next][bone];
        auto& joint = _joints[bone];
        joint.turn = glm::slerp(joint.turn, glm::slerp(a.turn, b.turn, between), share);
        joint.at = glm::mix(joint.at, glm::mix(a.at, b.at, between), share);
    }
    _settled = false;
}

void Pose::_settle() const {
    if (std::exchange(_settled, true)) return;
    _frames.resize(_joints.size());
    _motions.resize(_joints.size());
    for (std::size_t bone = 0; bone < _joints.size(); ++bone) {
        const int parent = _model->bones[bone].parent;
        const mat4 own = placed(_joints[bone].at, _joints[bone].turn);
        // Reads the parent's frame from this same pass, so parents must come before their children
        // in the model.
        _frames[bone] = parent < 0 ? own : _frames[index(parent)] * own;
        if (bone < _to_bones.size()) _motions[bone] = _frames[bone] * _to_bones[bone];
    }
}

const mat4& Pose::frame(int bone) const {
    _settle();
    return _frames[index(bone)];
}

const std::vector<mat4>& Pose::motions() const {
    _settle();
    return _motions;
}

vec3 Pose::carried(int bone, vec3 at_rest) const {
    return bone < 0 ? at_rest : motions()[index(bone)] * at_rest;
}

vec3 Pose::carried(const Vertex& vertex) const {
    vec3 sum;
    float shares = 0;
    for (std::size_t at = 0; at < 4; ++at) {
        const float share = static_cast<float>(vertex.shares[at]) / 255;
        if (share > 0) sum += carried(vertex.bones[at], vertex.at) * share;
        shares += share;
    }
    // Divides by the sum, so shares that don't add up to 255 still give a true average. A vertex
    // without shares stays where it is.
    return shares > 0 ? sum / shares : vertex.at;
}

void ClipPlayer::play(const Model::Clip* clip, double blend_seconds) {
    // Asking again for the clip that is playing doesn't restart it.
    if (clip == _clip) return;
    _before = std::exchange(_clip, clip);
    _time_before = std::exchange(_time, 0);
    // With no clip before, there is nothing to blend from and the new one shows at once.
    _blend = _before ? blend_seconds : 0;
    _blended = 0;
}

void ClipPlayer::advance(Pose& pose, double seconds) {
    if (!_clip) return;
    _time += seconds * speed;
    _time_before += seconds * speed;
    // Blending runs in real seconds, whatever the speed.
    _blended += seconds;
    if (_blended < _blend) pose.show(*_before, _time_before);
    // Laid over the previous clip, which was shown in full: 0.06 seconds into a blend of 0.15, the
    // new one has a share of 0.4.
    pose.show(*_clip, _time, _blended < _blend ? static_cast<float>(_blended / _blend) : 1);
}
