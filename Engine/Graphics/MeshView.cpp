/*
 * Builds simple meshes and draws a node's mesh with its texture and colour. Draw poses the
 * vertices into a static buffer shared by all views, which must not be used by two threads at
 * once, and passes the mesh's indices on unchanged. They therefore have to fit the vertices as
 * they stand. The bounds pose the same vertices but look at neither indices nor colours.
 */
#include "Engine/Graphics/MeshView.h"

#include "Engine/Graphics/Painter.h"
#include "Engine/Scene/SceneNode.h"

namespace {

// A mesh of four corners whose texture coordinates also tell where they lie, from 0 to 1 over the whole of it.
Mesh FourCorners(const Vector2 (&uvs)[4], Vector2 half, Color color) {
    Mesh mesh;
    // Moves 0..1 to -1..1 and then to the half size: uv (1, 0) with half (2, 3) lies at (2, -3).
    for (const Vector2 uv : uvs) mesh.vertices.push_back({(uv * 2.0f - Vector2{1.0f, 1.0f}) * half, uv, color});
    mesh.indices.assign(std::begin(QuadIndices), std::end(QuadIndices));
    return mesh;
}

}  // namespace

Mesh Mesh::Quad(float halfWidth, float halfHeight, Color color) {
    return FourCorners({{0.0f, 0.0f}, {1.0f, 0.0f}, {1.0f, 1.0f}, {0.0f, 1.0f}}, {halfWidth, halfHeight}, color);
}

Mesh Mesh::Disc(float radius, int rimVertices, Color color) {
    Mesh disc;
    disc.vertices.push_back({{}, {0.5f, 0.5f}, color});
    for (int i = 0; i < rimVertices; ++i) {
        const Vector2 direction = Math::DirectionOf(360.0f * static_cast<float>(i) / static_cast<float>(rimVertices));
        disc.vertices.push_back({direction * radius, Vector2{0.5f, 0.5f} + direction * 0.5f, color});
        // The last triangle returns to the first rim vertex: with four of them, i = 3 gives the
        // indices 0, 4, 1. The centre is vertex 0, hence the + 1.
        const int next = (i + 1) % rimVertices;
        disc.indices.insert(disc.indices.end(), {0, static_cast<uint16_t>(i + 1), static_cast<uint16_t>(next + 1)});
    }
    return disc;
}

Bounds MeshView::BoundsUnder(const Affine& pose) const {
    if (_mesh.vertices.empty()) return {pose.offset, pose.offset};
    const Vector2 first = pose.Apply(_mesh.vertices[0].position);
    Bounds bounds{first, first};
    for (const MeshVertex& vertex : _mesh.vertices) bounds = bounds.Including(pose.Apply(vertex.position));
    return bounds;
}

Bounds MeshView::WorldBounds() const { return BoundsUnder(Node().World()); }
// Vertices without indices show nothing, though WorldBounds still spans them.
Bounds MeshView::DrawnBounds() const { return _mesh.indices.empty() ? NothingDrawn : BoundsUnder(Node().DrawnWorld()); }

void MeshView::Draw(Painter& painter, const Affine& toScreen) {
    static std::vector<Vertex> s_vertices;
    s_vertices.clear();

    const Affine pose = toScreen * Node().DrawnWorld();
    const Look look = LookOf(nullptr, _color);
    for (const MeshVertex& vertex : _mesh.vertices) {
        s_vertices.push_back({.position = pose.Apply(vertex.position),
                              .uv = vertex.uv,
                              .color = vertex.color * look.color,
                              .additive = look.additive});
    }
    painter.Triangles(s_vertices, _mesh.indices, look.texture);
}
