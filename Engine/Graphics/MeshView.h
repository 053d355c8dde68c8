// Shows triangles in the world, in its node's own space. May be refilled every frame.
#pragma once

#include <vector>

#include "Engine/Graphics/WorldView.h"

struct MeshVertex {
    Vector3 position;
    Vector2 uv;
    Color color;
};

struct Mesh {
    std::vector<MeshVertex> vertices;
    std::vector<uint16_t> indices;  // in threes, any winding

    void Clear() { vertices.clear(), indices.clear(); }
    static Mesh Quad(float halfWidth, float halfHeight, Color color = Color::White);  // texture over the whole of it
    static Mesh Disc(float radius, int rimVertices, Color color = Color::White);
};

class MeshView : public WorldView {
public:
    Mesh& Edit() { return _mesh; }
    void SetMesh(Mesh mesh) { _mesh = std::move(mesh); }
    Color GetColor() const { return _color; }
    void SetColor(Color color) { _color = color; }  // multiplied with the vertices' colours

    Bounds WorldBounds() const override;
    Bounds DrawnBounds() const override;
    void Draw(Painter& painter, const Affine& toScreen) override;

private:
    Bounds BoundsUnder(const Affine& pose) const;

    Mesh _mesh;
    Color _color;
};
