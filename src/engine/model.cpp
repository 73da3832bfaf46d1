/*
 * Turns a model into bytes and back. One template, `pass`, walks through the model in a fixed
 * order; with a `Writer` it appends each value, with a `Reader` it fills the same value in, so the
 * two directions can't drift apart. The reader notes a failure and carries on with empty lists
 * instead of stopping, and `from_bytes` looks at the outcome once, at the end. Then `is_sound`
 * checks the numbers by which the parts of a model refer to each other.
 */
#include "engine/model.h"

#include <cstring>

// Reading refuses bytes that begin otherwise. A change to the order or the types in `pass` calls
// for a new beginning, or older files would be taken for valid and read askew.
static constexpr std::string_view BEGINNING = "Kestravin model 1\n";

namespace {

// Both ways through a file, so that what is written is what is read.
class Writer {
public:
    std::string bytes{BEGINNING};

    template <class T>
    void plain(const T& value) {
        // The bytes go out as they lie in memory, so the size, padding and byte order of each type
        // are part of the format. It suits only types without pointers; strings and lists go
        // through `block`.
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    template <class T>
    std::size_t count(const T& list) {
        plain(static_cast<std::uint32_t>(list.size()));
        return list.size();
    }
    template <class T>
    void block(const T& list) {
        count(list);
        bytes.append(reinterpret_cast<const char*>(list.data()), list.size() * sizeof list[0]);
    }
    void picture(const Pixels& pixels) { block(pixels.to_png()); }
};

class Reader {
public:
    // Only a view is kept, so the bytes must outlive the reader.
    explicit Reader(std::string_view bytes) : _rest(bytes) {
        failed = !_rest.starts_with(BEGINNING);
        if (!failed) _rest.remove_prefix(BEGINNING.size());
    }
    bool failed;

    template <class T>
    void plain(T& value) {
        _take(&value, sizeof value);
    }
    template <class T>
    std::size_t count(T& list) {
        // Each element takes at least one byte of the file, so a count larger than the bytes left
        // is refused before memory is set aside for it.
        list.resize(_size(1));
        return list.size();
    }
    template <class T>
    void block(T& list) {
        list.resize(_size(sizeof list[0]));
        _take(list.data(), list.size() * sizeof list[0]);
    }
    void picture(Pixels& pixels) {
        std::string png;
        block(png);
        pixels = Pixels::from_png(png);
        failed = failed || pixels.width == 0;
    }

private:
    // Never more than the file can hold, whatever a damaged one says.
    std::size_t _size(std::size_t of_each) {
        std::uint32_t size = 0;
        plain(size);
        // Dividing avoids a product that could overflow. With 100 bytes left and 30 for each
        // element, 3 are accepted and 4 refused.
        failed = failed || size > _rest.size() / of_each;
        return failed ? 0 : size;
    }
    void _take(void* into, std::size_t size) {
        failed = failed || size > _rest.size();
        // After a failure the target keeps its value. An empty list may have no memory at all, and
        // `memcpy` must not get a null pointer even for zero bytes.
        if (failed || size == 0) return;
        std::memcpy(into, _rest.data(), size);
        _rest.remove_prefix(size);
    }
    std::string_view _rest;
};

// `texture` is left out, since it is made from the picture after loading.
template <class Way, class Thing>
void pass_material(Way& way, Thing& material) {
    way.plain(material.kind);
    way.plain(material.color);
    way.plain(material.picture);
    for (auto* number : {&material.roughness, &material.metallic, &material.specular, &material.cutout})
        way.plain(*number);
    way.plain(material.veil);
    way.plain(material.crisp);
    way.block(material.effect);
    way.block(material.numbers);
}

template <class Way, class Thing>
void pass(Way& way, Thing& model) {
    // When reading, this gives the list its size, and the loop then fills the elements; when
    // writing, it only notes the size.
    way.count(model.parts);
    for (auto& part : model.parts) {
        way.block(part.name);
        way.block(part.mesh.vertices);
        way.block(part.mesh.corners);
        pass_material(way, part.material);
    }
    way.count(model.bones);
    for (auto& bone : model.bones) {
        way.block(bone.name);
        way.plain(bone.parent);
        way.plain(bone.turn);
        way.plain(bone.at);
    }
    way.count(model.markers);
    for (auto& marker : model.markers) {
        way.block(marker.name);
        way.plain(marker.bone);
        way.plain(marker.at);
    }
    way.count(model.clips);
    for (auto& clip : model.clips) {
        way.block(clip.name);
        way.plain(clip.seconds);
        way.plain(clip.loops);
        way.count(clip.frames);
        for (auto& frame : clip.frames) way.block(frame);
    }
    way.count(model.pictures);
    for (auto& picture : model.pictures) way.picture(picture);
}

bool is_sound(const Model& model) {
    const auto is_bone = [&](int bone) { return bone >= -1 && bone < std::ssize(model.bones); };
    if (model.bones.size() > Model::MOST_BONES) return false;
    // A parent stands before its children: bone 3 may name -1, 0, 1 or 2. That rules out circles,
    // and one walk in list order meets each parent first.
    for (std::size_t at = 0; at < model.bones.size(); ++at)
        if (model.bones[at].parent < -1 || model.bones[at].parent >= static_cast<int>(at)) return false;
    for (const Model::Marker& marker : model.markers)
        if (!is_bone(marker.bone)) return false;
    for (const Model::Clip& clip : model.clips)
        for (const auto& frame : clip.frames)
            if (frame.size() != model.bones.size()) return false;
    for (const auto& [name, mesh, material] : model.parts) {
        if (material.picture < -1 || material.picture >= std::ssize(model.pictures)) return false;
        for (std::uint32_t corner : mesh.corners)
            if (corner >= mesh.vertices.size()) return false;
        // A bone's number matters only where its share is above zero; elsewhere it may be
        // anything.
        for (const Vertex& vertex : mesh.vertices)
            for (std::size_t at = 0; at < 4; ++at)
                if (vertex.shares[at] > 0 && vertex.bones[at] >= model.bones.size()) return false;
    }
    return true;
}

// The first of several with the same name wins. The pointer leads into the list and holds only
// until the list changes.
template <class List>
auto* named(List& list, std::string_view name) {
    auto found = std::ranges::find(list, name, [](const auto& one) { return std::string_view(one.name); });
    return found == list.end() ? nullptr : &*found;
}

}  // namespace

std::string Model::to_bytes() const {
    Writer writer;
    pass(writer, *this);
    return writer.bytes;
}

Model Model::from_bytes(std::string_view bytes) {
    Model model;
    Reader reader(bytes);
    pass(reader, model);
    if (reader.failed || !is_sound(model)) return {};
    return model;
}

int Model::bone(std::string_view name) const {
    const Bone* found = named(bones, name);
    return found ? static_cast<int>(found - bones.data()) : -1;
}
const Model::Marker* Model::marker(std::string_view name) const { return named(markers, name); }
const Model::Clip* Model::clip(std::string_view name) const { return named(clips, name); }

Bounds Model::bounds() const {
    Bounds around;
    for (const Part& part : parts) around.add(part.mesh.bounds());
    return around;
}
