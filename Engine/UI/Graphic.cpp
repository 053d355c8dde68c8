/*
 * Caches what a graphic draws and how large it would like to be. Mesh rebuilds only when the
 * content, the rectangle or, for graphics that depend on it, the pixel scale has changed;
 * MarkChanged makes the preferred sizes stale along with the mesh. DrawnRect goes by the built
 * mesh's extent while that is up to date, and by an estimate otherwise.
 */
#include "Engine/UI/Graphic.h"

#include <algorithm>
#include <utility>

// --- UiMesh ---

void UiMesh::Clear() {
    // The last build's pieces become spares, whose vectors keep their capacity for the next build.
    pieces.swap(spares);
    pieces.clear();
    for (Piece& piece : spares) piece.texture = nullptr;
    evenHeight.reset();
}

UiMesh::Piece& UiMesh::For(const TexturePtr& texture, bool ownColors) {
    constexpr size_t MostVertices = 65000;  // what 16-bit indices reach, less one element
    // Only the last piece is extended, because pieces are drawn in order: a quad added to an
    // earlier one would slip beneath those that follow.
    if (pieces.empty() || pieces.back().texture != texture || pieces.back().ownColors != ownColors ||
        pieces.back().vertices.size() > MostVertices) {
        Piece& piece = pieces.emplace_back();
        if (!spares.empty()) {
            piece = std::move(spares.back());
            spares.pop_back();
            piece.vertices.clear();
            piece.indices.clear();
        }
        piece.texture = texture;
        piece.ownColors = ownColors;
    }
    return pieces.back();
}

void UiMesh::AddQuad(const TexturePtr& texture, const Rect& rect, const Rect& uv, Color color) {
    Piece& piece = For(texture);
    AppendQuad({{rect.Min(), uv.Min(), color},
                {{rect.Max().x, rect.y}, {uv.Max().x, uv.y}, color},
                {rect.Max(), uv.Max(), color},
                {{rect.x, rect.Max().y}, {uv.x, uv.Max().y}, color}},
               piece.vertices, piece.indices);
}

// --- Graphic ---

void Graphic::OnCreate() { Node().GetOrAdd<UiRect>(); }

const UiMesh& Graphic::Mesh(float pixelsPerUnit) {
    const ::Rect rect = Rect().LocalRect();
    const bool isOtherScale = DependsOnPixels() && pixelsPerUnit != _pixelsPerUnit;
    if (!_changed && !isOtherScale && rect == _builtFor) return _mesh;
    _pixelsPerUnit = pixelsPerUnit;
    // Reset before Build, so that a MarkChanged from within it leads to another build next time.
    _changed = false;
    _builtFor = rect;
    _mesh.Clear();
    Build(_mesh);

    Bounds covered{rect.Min(), rect.Max()};
    for (const auto& piece : _mesh.pieces) {
        for (const Vertex& vertex : piece.vertices) covered = covered.Including(vertex.position);
    }
    _covered = ::Rect::FromMinMax(covered.min, covered.max);
    Rect().ForgetReach();
    return _mesh;
}

void Graphic::MarkChanged() {
    _changed = true;
    _widthKnown = _heightKnown = false;
    Rect().ForgetReach();
}

float Graphic::Preferred(int axis, float width) {
    if (axis == 0) {
        if (!std::exchange(_widthKnown, true)) _preferredWidth = PreferredSize().x;
        return _preferredWidth;
    }
    // Only the height for the last width is kept: asking for 200, 300 and 200 again computes it
    // three times.
    if (!std::exchange(_heightKnown, true) || width != _heightFor) _preferredHeight = PreferredHeight(width);
    _heightFor = width;
    return _preferredHeight;
}

::Rect Graphic::DrawnRect() const {
    const ::Rect rect = Rect().LocalRect();
    const bool isBuilt = !_changed && rect == _builtFor;
    ::Rect drawn = isBuilt ? _covered : rect;
    float margin = isBuilt ? 0.0f : Overhang();
    for (const ShadowEffect* effect : Rect().Parts().effects) {
        // The larger component counts for all four sides: with no other margin, an offset of (3,
        // -5) adds 5 all round.
        margin = std::max({margin, std::fabs(effect->Offset().x), std::fabs(effect->Offset().y)});
    }
    return drawn.GrownBy({margin, margin});
}

// --- Effects ---

void ShadowEffect::OnCreate() { Node().GetOrAdd<UiRect>().ForgetReach(); }

void ShadowEffect::SetOffset(Vector2 offset) {
    if (offset == _offset) return;
    _offset = offset;
    // DrawnRect includes the offset, so a reach worked out before is out of date.
    Node().Rect()->ForgetReach();
}
