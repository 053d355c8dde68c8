// The base of what is seen in a canvas: images and texts. Children are drawn over parents, later siblings over
// earlier ones.
#pragma once

#include <optional>
#include <vector>

#include "Engine/Graphics/Vertex.h"
#include "Engine/Resources/Assets.h"
#include "Engine/UI/UiRect.h"

// Geometry in the element's local canvas units. Built anew only when the element asks for it; moving, scaling,
// tinting and fading reuse it.
struct UiMesh {
    struct Piece {
        TexturePtr texture;            // none = white
        bool ownColors = false;        // of the element's colour only the alpha counts (tagged words, outlines)
        std::vector<Vertex> vertices;  // colours here are multiplied with the element's
        std::vector<uint16_t> indices;
    };
    std::vector<Piece> pieces;
    std::vector<Piece> spares;  // of the last mesh, to reuse their memory: some texts change in every frame
    // Texts that are sharp to the pixel: drawing moves everything up or down so that this height falls between two
    // rows of pixels.
    std::optional<float> evenHeight;

    void Clear();
    Piece& For(const TexturePtr& texture, bool ownColors = false);  // the last piece if it is like this, else a new one
    void AddQuad(const TexturePtr& texture, const Rect& rect, const Rect& uv, Color color = Color::White);
};

class Graphic : public Component {
public:
    Color GetColor() const { return _color; }  // float tint, may exceed 1
    void SetColor(Color color) { _color = color; }
    // The control multiplies the colour with this, to show whether it is hovered, pressed or disabled.
    Color StateTint() const { return _stateTint; }
    void SetStateTint(Color tint) { _stateTint = tint; }
    bool IsVisible() const { return _visible; }  // a hidden element takes no hits either
    void SetVisible(bool visible) { _visible = visible; }

    // Whether pointers hit it, whatever its alpha. On from the start.
    bool IsHitTarget() const { return _hitTarget; }
    void SetHitTarget(bool hitTarget) { _hitTarget = hitTarget; }

    UiRect& Rect() const { return *Node().Rect(); }

    // The size that the content needs, in canvas units, for layouts; negative = any.
    virtual Vector2 PreferredSize() const { return {-1.0f, -1.0f}; }
    virtual float PreferredHeight(float /*width*/) const { return PreferredSize().y; }
    // The same along one axis (0 = width), remembered until the element changes: layouts ask again and again.
    float Preferred(int axis, float width);
    // How far the mesh may reach beyond the rectangle at most, known before the mesh is built. Elements that are
    // further out of sight than this are never built.
    virtual float Overhang() const { return 0.0f; }
    // One plain colour over the whole rectangle.
    virtual bool IsPlain() const { return false; }

    // Builds the mesh when the element or its size has changed. `pixelsPerUnit`: device pixels per canvas unit when the
    // element is neither turned nor scaled within its canvas; else 0.
    const UiMesh& Mesh(float pixelsPerUnit = 0.0f);
    void MarkChanged();
    ::Rect DrawnRect() const;  // what it covers with its effects, local space

    void OnCreate() override;  // gives the node a rectangle if it has none

protected:
    virtual void Build(UiMesh& mesh) = 0;
    virtual bool DependsOnPixels() const { return false; }  // built anew when that scale changes
    float PixelsPerUnit() const { return _pixelsPerUnit; }  // at the last drawing

private:
    UiMesh _mesh;
    ::Rect _builtFor;  // the local rectangle at the last build
    ::Rect _covered;   // by the mesh
    float _preferredWidth = 0.0f, _preferredHeight = 0.0f, _heightFor = 0.0f;
    bool _widthKnown = false, _heightKnown = false;
    float _pixelsPerUnit = 0.0f;
    Color _color, _stateTint;
    bool _visible = true;
    bool _hitTarget = true;
    bool _changed = true;
};

// Draws a copy of the node's Graphic behind it, in another colour (its alpha × the element's). A node can have several.
class ShadowEffect : public Component {
public:
    Color GetColor() const { return _color; }
    void SetColor(Color color) { _color = color; }
    Vector2 Offset() const { return _offset; }
    void SetOffset(Vector2 offset);
    virtual int Copies() const { return 1; }
    virtual Vector2 CopyOffset(int /*copy*/) const { return _offset; }

    void OnCreate() override;

private:
    Color _color{0.0f, 0.0f, 0.0f, 0.5f};
    Vector2 _offset{1.0f, -1.0f};
};

// Four copies at (±x, ±y).
class OutlineEffect : public ShadowEffect {
public:
    int Copies() const override { return 4; }
    Vector2 CopyOffset(int copy) const override {
        return {copy & 1 ? Offset().x : -Offset().x, copy & 2 ? Offset().y : -Offset().y};
    }
};
