#include "Engine/Graphics/MeshView.h"

#include "Engine/Graphics/Painter.h"
#include "Engine/Scene/SceneNode.h"

Mesh Mesh::Quad(float halfWidth, float halfHeight, Color color) {
    Mesh quad;
    for (const Vector2 uv : {Vector2{0.0f, 0.0f}, Vector2{1.0f, 0.0f}, Vector2{1.0f, 1.0f}, Vector2{0.0f, 1.0f}}) {
        const Vector2 corner{(uv.x * 2.0f - 1.0f) * halfWidth, (uv.y * 2.0f - 1.0f) * halfHeight};
        quad.vertices.push_back({corner, uv, color});
    }
    quad.indices = {0, 1, 2, 0, 2, 3};
    return quad;
}

Mesh Mesh::Diamond(float halfWidth, float halfHeight, Color color) {
    Mesh diamond;
    for (const Vector2 uv : {Vector2{0.5f, 0.0f}, Vector2{1.0f, 0.5f}, Vector2{0.5f, 1.0f}, Vector2{0.0f, 0.5f}}) {
        const Vector2 corner{(uv.x * 2.0f - 1.0f) * halfWidth, (uv.y * 2.0f - 1.0f) * halfHeight};
        diamond.vertices.push_back({corner, uv, color});
    }
    diamond.indices = {0, 1, 2, 0, 2, 3};
    return diamond;
}

Mesh Mesh::Disc(float radius, int rimVertices, Color color) {
    Mesh disc;
    disc.vertices.push_back({{}, {0.5f, 0.5f}, color});
    for (int i = 0; i < rimVertices; ++i) {
        const Vector2 direction = Math::DirectionOf(360.0f * static_cast<float>(i) / static_cast<float>(rimVertices));
        disc.vertices.push_back({direction * radius, Vector2{0.5f, 0.5f} + direction * 0.5f, color});
        const int next = (i + 1) % rimVertices;
        disc.indices.insert(disc.indices.end(), {0, static_cast<uint16_t>(i + 1), static_cast<uint16_t>(next + 1)});
    }
    return disc;
}

Bounds MeshView::BoundsUnder(const Affine& pose) const {
    if (_mesh.vertices.empty()) return {pose.offset, pose.offset};
    Bounds bounds{pose.Apply(_mesh.vertices[0].position), pose.Apply(_mesh.vertices[0].position)};
    for (const MeshVertex& vertex : _mesh.vertices) {
        const Vector2 p = pose.Apply(vertex.position);
        bounds.min = {std::min(bounds.min.x, p.x), std::min(bounds.min.y, p.y)};
        bounds.max = {std::max(bounds.max.x, p.x), std::max(bounds.max.y, p.y)};
    }
    return bounds;
}

Bounds MeshView::WorldBounds() const { return BoundsUnder(Node().World()); }
Bounds MeshView::DrawnBounds() const { return _mesh.indices.empty() ? NothingDrawn : BoundsUnder(Node().DrawnWorld()); }

void MeshView::Draw(Painter& painter, const Affine& toScreen) {
    static std::vector<Vertex>& s_vertices = *new std::vector<Vertex>();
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
