/*
 * Joins meshes, smooths their normals and measures their extent, straight on the lists of vertices
 * and corners.
 */
#include "engine/mesh.h"

void Mesh::add(const Mesh& other, const mat4& place) {
    // Taken before anything is copied: the other's corners count from its own first vertex, so
    // with 10 vertices here its corner 2 becomes 12.
    const auto first = static_cast<std::uint32_t>(vertices.size());
    // Keeps normals at right angles to their surface even when `place` stretches unevenly.
    const glm::mat3 turn = glm::inverseTranspose(glm::mat3(place));
    for (Vertex vertex : other.vertices) {
        vertex.at = place * vertex.at;
        vertex.normal = glm::normalize(turn * vertex.normal);
        vertices.push_back(vertex);
    }
    for (std::uint32_t corner : other.corners) corners.push_back(first + corner);
}

void Mesh::find_normals(std::size_t from_corner) {
    for (std::size_t at = from_corner; at < corners.size(); ++at) vertices[corners[at]].normal = {};
    for (std::size_t at = from_corner; at + 2 < corners.size(); at += 3) {
        Vertex &a = vertices[corners[at]], &b = vertices[corners[at + 1]], &c = vertices[corners[at + 2]];
        const vec3 normal = glm::cross(b.at - a.at, c.at - a.at);  // large triangles count for more
        for (Vertex* vertex : {&a, &b, &c}) vertex->normal += normal;
    }
    for (std::size_t at = from_corner; at < corners.size(); ++at) {
        vec3& normal = vertices[corners[at]].normal;
        const float size = glm::length(normal);
        // Triangles without area can leave a sum of zero, which must not be divided by.
        normal = size > 0 ? normal / size : vec3(0, 1, 0);
    }
}

Bounds Mesh::bounds() const {
    Bounds around;
    for (const Vertex& vertex : vertices) around.add(vertex.at);
    return around;
}
