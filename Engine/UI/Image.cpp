/*
 * Builds the meshes of Image and TextureImage from their rectangle and the part of the texture
 * they show. The setters mark the element as changed only when a value really differs, and the
 * next call of Mesh then leads to Build. Image::Build picks the way by type, while TextureImage
 * always cuts its rectangle into patches. Sliced images and TextureImage share AddPatches, which
 * leaves out patches without an area.
 */
#include "Engine/UI/Image.h"

#include <array>

namespace {

constexpr float MostTiles = 10000.0f;  // of one element; if it needed more, each is drawn larger

// Lays a grid of patches: between x[i] and x[i + 1] lies what the texture shows between u[i] and u[i + 1].
template <size_t N>
void AddPatches(UiMesh& mesh, const TexturePtr& texture, const std::array<float, N>& x, const std::array<float, N>& y,
                const std::array<float, N>& u, const std::array<float, N>& v) {
    for (size_t row = 0; row + 1 < N; ++row) {
        // Places may coincide, as with a border of 0 or a texture that ends at the rectangle's
        // edge; such rows and columns add no quads.
        if (y[row + 1] <= y[row]) continue;
        for (size_t column = 0; column + 1 < N; ++column) {
            if (x[column + 1] <= x[column]) continue;
            mesh.AddQuad(texture, Rect::FromMinMax({x[column], y[row]}, {x[column + 1], y[row + 1]}),
                         Rect::FromMinMax({u[column], v[row]}, {u[column + 1], v[row + 1]}));
        }
    }
}

// Two borders share a length that is too short for both in proportion.
void Shrink(float& first, float& second, float length) {
    // Borders of 30 and 10 on a length of 20 become 15 and 5. The second gets the remainder rather
    // than a product of its own, so that both together fill the length.
    const float together = first + second;
    if (together <= length || together <= 0.0f) return;
    first *= length / together;
    second = length - first;
}

}  // namespace

void Image::SetSprite(SpritePtr sprite) {
    if (sprite == _sprite) return;
    _sprite = std::move(sprite);
    MarkChanged();
}
void Image::SetType(Type type) {
    if (type == _type) return;
    _type = type;
    MarkChanged();
}
void Image::SetFillAmount(float amount) {
    // Clamped before the comparison, so that 1.5 on a full image counts as no change.
    amount = Math::Clamp01(amount);
    if (amount == _fillAmount) return;
    _fillAmount = amount;
    // The other types don't use the amount. It is still stored, and SetType marks the change if
    // the image becomes radial later.
    if (_type == Type::Radial) MarkChanged();
}
void Image::SetKeepAspect(bool keep) {
    if (keep == _keepAspect) return;
    _keepAspect = keep;
    MarkChanged();
}

void Image::Build(UiMesh& mesh) {
    ::Rect rect = Rect().LocalRect();
    if (rect.width <= 0.0f || rect.height <= 0.0f) return;
    // Comes before the test for a sprite, because a radial image works without one, as a white
    // shape.
    if (_type == Type::Radial) return BuildRadial(mesh);
    if (!_sprite) return mesh.AddQuad(nullptr, rect, {0.0f, 0.0f, 1.0f, 1.0f});
    if (_type == Type::Sliced) return BuildSliced(mesh);
    if (_type == Type::Tiled) return BuildTiled(mesh);

    const Vector2 size = _sprite->Pixels().Size();
    if (_keepAspect && size.x > 0.0f && size.y > 0.0f) {
        // The smaller ratio makes both sides fit: a sprite of 200×100 in a square of 100 gets
        // min(0.5, 1) = 0.5, so 100×50 with 25 free above and below.
        const float scale = std::min(rect.width / size.x, rect.height / size.y);
        const Vector2 fitted = size * scale, corner = rect.Center() - fitted * 0.5f;
        rect = {corner.x, corner.y, fitted.x, fitted.y};
    }
    mesh.AddQuad(_sprite->GetTexture(), rect, _sprite->Uv());
}

void Image::BuildSliced(UiMesh& mesh) const {
    const ::Rect rect = Rect().LocalRect(), uv = _sprite->Uv();
    const Vector2 pixels = _sprite->Pixels().Size();
    const Border& border = _sprite->GetBorder();
    // Canvas units per sprite pixel. At 50 pixels per unit this is 2, and a border of 8 pixels
    // becomes 16 units wide.
    const float unit = UnitsPerPixel / _sprite->PixelsPerUnit();
    float left = border.left * unit, right = border.right * unit;
    float bottom = border.bottom * unit, top = border.top * unit;
    Shrink(left, right, rect.width);
    Shrink(bottom, top, rect.height);

    // The texture coordinates use the borders as they are in the sprite, not the shrunk ones: a
    // border that lacks room is squeezed, not cut off.
    const float perX = uv.width / pixels.x, perY = uv.height / pixels.y;
    AddPatches<4>(mesh, _sprite->GetTexture(), {rect.x, rect.x + left, rect.Max().x - right, rect.Max().x},
                  {rect.y, rect.y + bottom, rect.Max().y - top, rect.Max().y},
                  {uv.x, uv.x + border.left * perX, uv.Max().x - border.right * perX, uv.Max().x},
                  {uv.y, uv.y + border.bottom * perY, uv.Max().y - border.top * perY, uv.Max().y});
}

void Image::BuildTiled(UiMesh& mesh) const {
    const ::Rect rect = Rect().LocalRect(), uv = _sprite->Uv();
    Vector2 tile = _sprite->Pixels().Size() * (UnitsPerPixel / _sprite->PixelsPerUnit());
    const float tiles = rect.width / tile.x * (rect.height / tile.y);
    // Both sides grow by the root of the excess: 40000 tiles give √4 = 2, and tiles twice as wide
    // and high need only 10000. The negated test also catches NaN.
    if (!(tiles < MostTiles)) tile = tile * std::sqrt(tiles / MostTiles);
    for (float y = rect.y; y < rect.Max().y; y += tile.y) {
        // The last row and column are cut at the edge, and their texture part by the same share.
        // With tiles of 100, a width of 250 takes 100, 100 and 50, the last showing the left half.
        const float high = std::min(tile.y, rect.Max().y - y);
        for (float x = rect.x; x < rect.Max().x; x += tile.x) {
            const float wide = std::min(tile.x, rect.Max().x - x);
            mesh.AddQuad(_sprite->GetTexture(), {x, y, wide, high},
                         {uv.x, uv.y, uv.width * wide / tile.x, uv.height * high / tile.y});
        }
    }
}

// Makes a fan of triangles around the centre: from the middle of the top edge clockwise over the
// corners already passed to the point where the fill ends.
void Image::BuildRadial(UiMesh& mesh) const {
    if (_fillAmount <= 0.0f) return;
    const ::Rect rect = Rect().LocalRect();
    const ::Rect uv = _sprite ? _sprite->Uv() : ::Rect{0.0f, 0.0f, 1.0f, 1.0f};
    auto& piece = mesh.For(_sprite ? _sprite->GetTexture() : nullptr);
    // Points of the square from −1 to 1, so that the corners lie at 45° whatever the rectangle's shape.
    const auto add = [&](Vector2 point) {
        const Vector2 share = (point + Vector2{1.0f, 1.0f}) * 0.5f;
        piece.vertices.push_back({rect.Min() + share * rect.Size(), uv.Min() + share * uv.Size(), Color::White});
    };
    add({0.0f, 0.0f});
    add({0.0f, 1.0f});
    const float end = _fillAmount * 360.0f;
    constexpr Vector2 Corners[] = {{1.0f, 1.0f}, {1.0f, -1.0f}, {-1.0f, -1.0f}, {-1.0f, 1.0f}};
    // The corners lie at 45°, 135°, 225° and 315°. An amount of 0.5 ends at 180° and so takes the
    // first two. At exactly 45° the corner isn't added here, since the end point below falls on
    // it.
    for (int i = 0; i < 4 && static_cast<float>(i) * 90.0f + 45.0f < end; ++i) add(Corners[i]);
    const Vector2 direction = Math::DirectionOf(90.0f - end);
    // Dividing by the larger component moves the point from the circle out to the edge of the
    // square: (0.71, 0.71) becomes (1, 1).
    add(direction / std::max(std::fabs(direction.x), std::fabs(direction.y)));
    // Half a fill has 5 points, the centre, the top, two corners and the end, which make 3
    // triangles. The indices count from 0, so the piece must have been empty at the start.
    for (uint16_t i = 1; i + 1u < piece.vertices.size(); ++i) {
        for (const int corner : {0, static_cast<int>(i), i + 1}) piece.indices.push_back(static_cast<uint16_t>(corner));
    }
}

// --- TextureImage ---

void TextureImage::SetTexture(TexturePtr texture) {
    if (texture == _texture) return;
    _texture = std::move(texture);
    MarkChanged();
}

void TextureImage::SetUv(const ::Rect& uv) {
    if (uv == _uv) return;
    _uv = uv;
    MarkChanged();
}

void TextureImage::Build(UiMesh& mesh) {
    const ::Rect rect = Rect().LocalRect();
    if (rect.width <= 0.0f || rect.height <= 0.0f) return;
    // The parts outside of the texture become patches of their own that repeat its edge pixels. Texture wrapping can't
    // do that for textures that share a page with others.
    const auto split = [](float from, float length, float start, float size, std::array<float, 4>& place,
                          std::array<float, 4>& shown) {
        // Where the texture coordinate `u` falls in the rectangle, held within its edges. With a
        // length of 0 all inner places fall on the start, and the last patch alone covers
        // everything with one coordinate.
        const auto at = [&](float u) {
            return length == 0.0f ? start : start + Math::Clamp01((u - from) / length) * size;
        };
        // For from = −0.5 and length = 2 on a size of 100, the texture's edges fall on 25 and 75.
        // The places are 0, 25, 75, 100 and show 0, 0, 1, 1, so the outer patches repeat the edge
        // pixels.
        place = {start, std::min(at(0.0f), at(1.0f)), std::max(at(0.0f), at(1.0f)), start + size};
        const float end = from + length;
        // A negative length mirrors the picture. From 1.5 with length −2 the places are the same
        // 25 and 75, but they show 1, 1, 0, 0.
        shown = {Math::Clamp01(from), length < 0.0f ? std::min(from, 1.0f) : std::max(from, 0.0f),
                 length < 0.0f ? std::max(end, 0.0f) : std::min(end, 1.0f), Math::Clamp01(end)};
        // Matters when the part lies wholly outside: from = 2 with length 1 would otherwise show
        // the coordinate 2.
        for (float& u : shown) u = Math::Clamp01(u);
    };
    std::array<float, 4> x, y, u, v;
    split(_uv.x, _uv.width, rect.x, rect.width, x, u);
    split(_uv.y, _uv.height, rect.y, rect.height, y, v);
    AddPatches<4>(mesh, _texture, x, y, u, v);
}
