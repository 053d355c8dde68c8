// Draws canvases: visits the elements from back to front, skips those that can't be seen, and gives the rest to the
// painter with as few changes of the clip as possible.
#include <algorithm>
#include <vector>

#include "Engine/App/Screen.h"
#include "Engine/Graphics/Painter.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/Graphic.h"
#include "Engine/UI/UiGroup.h"
#include "Engine/UI/UiRibbon.h"

namespace {

bool Covers(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.Max().x <= outer.Max().x && inner.Max().y <= outer.Max().y;
}

bool IsUpright(const Affine& toPixels) { return toPixels.xAxis.y == 0.0f && toPixels.yAxis.x == 0.0f; }

// To whole pixels, so that thin lines neither vanish nor change their width from place to place.
Rect Snap(const Rect& box) {
    const float x = std::round(box.x), y = std::round(box.y);
    return {x, y, std::max(std::round(box.Max().x) - x, 1.0f), std::max(std::round(box.Max().y) - y, 1.0f)};
}

// How far a shadow's copy lies from its original, in pixels: at least one, or thin outlines would vanish.
Vector2 Displacement(const Affine& toPixels, Vector2 offset, bool whole) {
    const Vector2 pixels = toPixels.ApplyDirection(offset);
    const auto seen = [whole](float length) {
        if (std::fabs(length) < 0.01f) return 0.0f;
        const float wanted = whole ? std::round(std::fabs(length)) : std::fabs(length);
        return std::copysign(std::max(wanted, 1.0f), length);
    };
    return {seen(pixels.x), seen(pixels.y)};
}

class CanvasPainter {
public:
    explicit CanvasPainter(Painter& painter) : _painter(painter) { _painter.ClearClip(); }
    ~CanvasPainter() { _painter.ClearClip(); }

    void DrawCanvas(const Canvas& canvas) {
        _canvasScale = canvas.ScaleFactor();
        Scope scope{Affine{}, _screen, 1.0f};
        if (!canvas.IsRoot()) scope = Above(*canvas.Node().Rect());
        if (scope.alpha > Painter::FaintestAlpha) DrawElement(*canvas.Node().Rect(), scope);
    }

private:
    // What an element inherits from its ancestors.
    struct Scope {
        Affine toPixels;  // from the parent's local space
        Rect clip;
        float alpha;
    };

    Scope Above(const UiRect& rect) const {
        Scope scope{rect.Node().Parent()->World(), _screen, 1.0f};
        for (const UiRect* above = rect.ParentRect(); above; above = above->ParentRect()) {
            const auto& parts = above->Parts();
            if (parts.group && parts.group->IsActive()) scope.alpha *= parts.group->Alpha();
            if (parts.mask && parts.mask->IsActive()) scope.clip = scope.clip.CutTo(above->ScreenRect());
        }
        return scope;
    }

    void DrawElement(const UiRect& rect, Scope scope) {
        scope.toPixels = scope.toPixels * rect.LocalPose();
        const Rect reach = scope.toPixels.BoxAround(rect.Reach());
        if (!reach.Overlaps(scope.clip)) return;

        const auto& parts = rect.Parts();
        if (parts.group && parts.group->IsActive()) scope.alpha *= parts.group->Alpha();
        if (scope.alpha <= Painter::FaintestAlpha) return;
        if (parts.ribbon && parts.ribbon->IsActive()) DrawRibbon(*parts.ribbon, scope);
        if (parts.graphic && parts.graphic->IsActive() && parts.graphic->IsVisible())
            DrawGraphic(*parts.graphic, scope);

        if (parts.mask && parts.mask->IsActive()) {
            scope.clip = scope.clip.CutTo(scope.toPixels.BoxAround(rect.LocalRect()));
            if (scope.clip.width <= 0.0f || scope.clip.height <= 0.0f) return;
        }
        for (const SceneNode* child : rect.Node().Children()) {
            const UiRect* below = child->Rect();
            // Nested canvases are drawn by their own DrawCanvas, in their own order.
            if (below && child->IsActiveSelf() && !below->Parts().canvas) DrawElement(*below, scope);
        }
    }

    // The canvas scale if the element isn't turned or scaled itself, else 0: texts that are being scaled would have to
    // be built for a new size in every frame.
    float SharpScale(const Affine& toPixels) const {
        constexpr float Tolerance = 0.0005f;
        const Vector2 off = toPixels.xAxis - Vector2{_canvasScale, 0.0f},
                      offUp = toPixels.yAxis - Vector2{0.0f, _canvasScale};
        return off.SqrLength() + offUp.SqrLength() < Tolerance * Tolerance ? _canvasScale : 0.0f;
    }

    void DrawGraphic(Graphic& graphic, Scope scope) {
        Color color = graphic.GetColor() * graphic.StateTint();
        color.a *= scope.alpha;
        if (color.a <= Painter::FaintestAlpha) return;
        const UiRect& rect = graphic.Rect();
        if (!scope.toPixels.BoxAround(graphic.DrawnRect()).Overlaps(scope.clip)) return;

        const UiMesh& mesh = graphic.Mesh(SharpScale(scope.toPixels));
        if (mesh.evenHeight) {
            const float height = scope.toPixels.Apply({0.0f, *mesh.evenHeight}).y;
            scope.toPixels.offset.y += std::round(height) - height;
        }
        if (mesh.pieces.empty()) return;
        const auto& effects = rect.Parts().effects;
        if (!ClipTo(scope.clip, scope.toPixels.BoxAround(graphic.DrawnRect()))) return;
        const bool isPlain = graphic.IsPlain() && IsUpright(scope.toPixels);
        const Rect box = Snap(scope.toPixels.BoxAround(rect.LocalRect()));
        // An opaque plain rectangle hides its shadow's copy but for the rim. Only the rim is drawn, so that nothing of
        // the copy shows through while a group or a state fades the rectangle.
        const bool hidesCopies = isPlain && graphic.GetColor().a >= 1.0f;
        for (auto effect = effects.rbegin(); effect != effects.rend(); ++effect) {
            if (!(*effect)->IsActive()) continue;
            Color tint = (*effect)->GetColor();
            tint.a *= color.a;
            for (int copy = 0; copy < (*effect)->Copies(); ++copy) {
                const Vector2 moved = Displacement(scope.toPixels, (*effect)->CopyOffset(copy), isPlain);
                const Rect movedBox{box.x + moved.x, box.y + moved.y, box.width, box.height};
                if (hidesCopies) {
                    DrawRim(box, movedBox, tint);
                } else if (isPlain) {
                    DrawBox(movedBox, tint);
                } else {
                    Affine toCopy = scope.toPixels;
                    toCopy.offset += moved;
                    DrawMesh(mesh, toCopy, tint, true);
                }
            }
        }
        if (isPlain) {
            DrawBox(box, color);
        } else {
            DrawMesh(mesh, scope.toPixels, color, false);
        }
    }

    // `isCopy`: an outline's or shadow's copy, which has `color` in place of the mesh's own colours.
    void DrawMesh(const UiMesh& mesh, const Affine& toPixels, Color color, bool isCopy) {
        for (const auto& piece : mesh.pieces) {
            _vertices.assign(piece.vertices.begin(), piece.vertices.end());
            for (Vertex& vertex : _vertices) {
                vertex.position = toPixels.Apply(vertex.position);
                if (isCopy) {
                    vertex.color = color.WithAlpha(color.a * vertex.color.a);
                } else if (piece.ownColors) {
                    vertex.color.a *= color.a;
                } else {
                    vertex.color = vertex.color * color;
                }
            }
            _painter.Triangles(_vertices, piece.indices, piece.texture.get());
        }
    }

    // The part of a displaced copy of a box that lies outside of the box: an upright and a level strip.
    void DrawRim(const Rect& box, const Rect& copy, Color color) {
        const Rect shared = copy.CutTo(box);
        if (shared.width <= 0.0f || shared.height <= 0.0f) return DrawBox(copy, color);
        const float besides = copy.x < box.x ? copy.x : shared.Max().x;
        const float above = copy.y < box.y ? copy.y : shared.Max().y;
        DrawBox({besides, copy.y, copy.width - shared.width, copy.height}, color);
        DrawBox({shared.x, above, shared.width, copy.height - shared.height}, color);
    }

    void DrawBox(const Rect& box, Color color) {
        if (box.width <= 0.0f || box.height <= 0.0f) return;
        _painter.Quad({{box.Min(), {0.0f, 0.0f}, color},
                       {{box.Max().x, box.y}, {1.0f, 0.0f}, color},
                       {box.Max(), {1.0f, 1.0f}, color},
                       {{box.x, box.Max().y}, {0.0f, 1.0f}, color}},
                      nullptr);
    }

    void DrawRibbon(const UiRibbon& ribbon, const Scope& scope) {
        if (!ClipTo(scope.clip, {-1e6f, -1e6f, 2e6f, 2e6f})) return;
        ribbon.Draw(_painter, scope.alpha);
    }

    // Makes sure that a box is cut to a clip. A change of the painter's clip ends a batch, so it stays as it is when
    // the picture comes out the same. False when nothing is left.
    bool ClipTo(const Rect& clip, const Rect& box) {
        if (!box.Overlaps(clip)) return false;
        const Rect* current = _painter.Clip();
        if (Covers(clip, box) || clip == _screen) {
            if (current && !Covers(*current, box.CutTo(_screen))) _painter.ClearClip();
        } else if (!current || !(*current == clip)) {
            _painter.SetClip(clip);
        }
        return true;
    }

    Painter& _painter;
    const Rect _screen{0.0f, 0.0f, Screen::Size().x, Screen::Size().y};
    std::vector<Vertex> _vertices;
    float _canvasScale = 1.0f;
};

}  // namespace

void Canvas::DrawAll(Painter& painter) {
    CanvasPainter canvasPainter(painter);
    for (const Canvas* canvas : InOrder()) canvasPainter.DrawCanvas(*canvas);
}
