/*
 * Builds a spring's picture from layers, trying four tiles first, then one whole picture, then a
 * flat quad. Layers that light up are recorded in _glows with an idle and a near colour, and
 * ShowHighlight later blends all of them by one amount; the flat quad has none. Whole pictures can
 * have their edges faded and drawn towards the floor's colour, which is done on a copy that all
 * springs share. Build therefore has to run before ShowHighlight has an effect.
 */
#include "Battle/Features/RuneSpringArt.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "Core/VisualSettings.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Resources/Resources.h"
#include "UI/UiPalette.h"

namespace {

using EdgeBlend = RuneSpringArt::EdgeBlend;

constexpr const char* Folder = "Art/Tiles/Cave/Features/";
constexpr float PixelsPerUnit = 64.0f;

constexpr float TileSize = 4.0f;  // as large as the floor's
constexpr float Depth = 0.47f, HaloDepth = 0.48f;
constexpr int SortingOrder = -9;  // on the floor

constexpr EdgeBlend Blend{.alphaFade = 0.32f, .rgbToFloor = 0.48f, .cornerCut = 0.28f};
// Tiles take 0.2 * 0.45 = 9 per cent of the floor's colour, the single picture 20.
constexpr float FloorBlend = 0.2f, FloorBlendOfTiles = FloorBlend * 0.45f;
constexpr float HaloAlpha = 0.32f, HaloScale = 1.07f;
constexpr float LargestTilt = 1.5f;
constexpr float TileBrightnessBoost = 1.28f;

constexpr float FallbackHalfSize = 1.15f;  // × radius
constexpr float FallbackAlpha = 0.65f;

// A picture whose edges blend into the floor is made once for all springs.
SpritePtr LoadBlended(const std::string& name) {
    static ProcessState<std::map<std::string, SpritePtr>> s_blended;
    const auto known = s_blended->find(name);
    if (known != s_blended->end()) return known->second;

    // The entry exists before loading is tried, so a missing picture is remembered as empty and
    // not looked for again.
    SpritePtr& sprite = (*s_blended)[name];
    if (const TexturePtr source = Resources::LoadTexture(Folder + name)) {
        // The source stays as it is: TryBuildTiles also shows cave_rune_spring_static_128 with its
        // edges unblended.
        const TexturePtr picture = Texture::Create(source->Width(), source->Height(), Texture::Filter::Point);
        std::ranges::copy(source->Pixels(), picture->Write().begin());
        RuneSpringArt::ApplyEdgeHarmonize(*picture, Blend);
        sprite = Sprite::Create(picture, PixelsPerUnit);
    }
    return sprite;
}

struct Layer {
    const char* name;
    SpritePtr sprite;
    float width;  // units
    int order;
    Color color;
    Vector2 place{};
    float depth = 0.0f;  // behind the others
};

SpriteView& AddLayer(SceneNode& root, const Layer& layer) {
    SceneNode& node = SceneNode::Create(layer.name, &root);
    node.SetLocalPosition(Vector3{layer.place, layer.depth});
    auto& view = node.Add<SpriteView>();
    view.SetSprite(layer.sprite);
    view.SetSortingOrder(layer.order);
    view.SetColor(layer.color);
    Pictures::FitWidth(view, layer.width);
    return view;
}

// Order and depth put it right over the floor: at the tiles' own order they would hide it.
void AddHalo(SceneNode& root, const SpritePtr& sprite, float brightness) {
    const Color color = (RuneSpringArt::CaveFloorHarmonyAnchor() * brightness).WithAlpha(HaloAlpha);
    // The root already lies at Depth, so the layer gets just the difference, 0.01. At 8 * 1.07 =
    // 8.56 units wide, the halo shows 0.28 beyond the spring on each side.
    AddLayer(root, {"spring_halo", sprite, 2.0f * TileSize * HaloScale, SortingOrder, color, {}, HaloDepth - Depth});
}

constexpr Color Clamped(Color c) {
    return {Math::Clamp01(c.r), Math::Clamp01(c.g), Math::Clamp01(c.b), Math::Clamp01(c.a)};
}

// A part of the tilt's hash. Far from the middle the product is too large for 32 bits: then it is the nearest number that
// fits.
uint32_t Hashed(float coordinate, float factor) {
    const float product = coordinate * factor;
    // Converting a negative float straight to unsigned is undefined in C++; by way of a signed
    // integer it wraps, so -1 becomes 0xFFFFFFFF.
    if (product < 0.0f) return static_cast<uint32_t>(Math::ToInt(product));
    // Too large a float is undefined here as well. With the factor for x the limit is reached just
    // past 58 units.
    return product >= 4294967296.0f ? 0xFFFFFFFFu : static_cast<uint32_t>(product);
}

}  // namespace

// --- Building it ---

void RuneSpringArt::Build(SceneNode& spring, float radius) {
    SceneNode& root = SceneNode::Create("RuneSpringVisual", &spring);
    root.SetLocalPosition(Vector3{0.0f, 0.0f, Depth});
    const float brightness = VisualSettings::BrightnessMultiplier();
    // The second way is tried only when the first returns false, and both return false before they
    // add a layer, so the root is still empty for the next.
    if (TryBuildTiles(root, brightness) || TryBuildSinglePicture(root, brightness)) {
        return root.SetLocalRotation(DeterministicTiltDegrees(spring.Position(), LargestTilt));
    }
    const float half = FallbackHalfSize * radius;
    Pictures::FlatQuad(root, half, half, UiPalette::ElementIce.WithAlpha(FallbackAlpha)).SetSortingOrder(SortingOrder);
}

bool RuneSpringArt::TryBuildTiles(SceneNode& root, float brightness) {
    constexpr float Half = TileSize / 2.0f;
    // The index is also the number in the file's name. Centres 2 units from the middle let four
    // tiles of 4 units meet there and cover 8 by 8.
    constexpr Vector2 Places[] = {{-Half, Half}, {Half, Half}, {-Half, -Half}, {Half, -Half}};
    std::array<SpritePtr, std::size(Places)> tiles;
    for (size_t i = 0; i < tiles.size(); ++i) {
        tiles[i] = Resources::LoadSprite(fmt::format("{}cave_rune_spring_static_{:02}", Folder, i));
        // Chosen tile by tile, so one spring may mix both sets.
        if (!tiles[i]) tiles[i] = Resources::LoadSprite(fmt::format("{}cave_rune_spring_mana_{:02}", Folder, i));
        // All four are loaded before the first layer is added; otherwise a missing tile would
        // leave half a spring under the next attempt.
        if (!tiles[i]) return false;
    }

    if (const SpritePtr halo = LoadBlended("cave_rune_spring_mana_128")) AddHalo(root, halo, brightness);
    const float b = brightness * TileBrightnessBoost;
    for (size_t i = 0; i < tiles.size(); ++i) {
        // Layer keeps a bare pointer to the name, so the string has to live until AddLayer
        // returns.
        const std::string name = fmt::format("tile_{:02}", i);
        AddLayer(root, {name.c_str(), tiles[i], TileSize, SortingOrder, SpringTint(b, FloorBlendOfTiles), Places[i]});
    }
    if (const SpritePtr focus = Resources::LoadSprite(std::string(Folder) + "cave_rune_spring_static_128")) {
        const Color color{b * 0.72f, b * 1.03f, b * 0.8f, 0.3f};
        // The alpha of 0.3 rises to 0.3 * 2.55 = 0.765 when the highlight is full.
        AddGlow(AddLayer(root, {"spring_focus_tile", focus, 2.0f * TileSize * 0.74f, SortingOrder + 2, color}),
                {1.72f, 1.9f, 1.72f, 2.55f}, 1.0f);
    }
    return true;
}

bool RuneSpringArt::TryBuildSinglePicture(SceneNode& root, float brightness) {
    SpritePtr sprite = LoadBlended("cave_rune_spring_static_128");
    if (!sprite) sprite = LoadBlended("cave_rune_spring_mana_128");
    if (!sprite) return false;

    constexpr float Width = 2.0f * TileSize;
    const float b = brightness;
    AddHalo(root, sprite, b);
    // The same sprite is stacked three times at orders -9, -8 and -7: the body, a narrower focus
    // and a slightly wider rim.
    AddLayer(root, {"spring_128", sprite, Width, SortingOrder, SpringTint(b, FloorBlend)});
    const Color focus{b * 0.68f, b, b * 0.78f, 0.24f}, rim{b * 0.52f, b * 0.95f, b * 0.62f, 0.11f};
    AddGlow(AddLayer(root, {"spring_focus", sprite, Width * 0.86f, SortingOrder + 1, focus}),
            {1.52f, 1.68f, 1.52f, 2.45f}, 1.0f);
    // The reach of 0.55 stops the rim short of its near colour: its alpha could go from 0.11 to
    // about 0.20, but a full highlight brings it to about 0.16.
    AddGlow(AddLayer(root, {"spring_rim", sprite, Width * 1.03f, SortingOrder + 2, rim}), {1.38f, 1.45f, 1.34f, 1.85f},
            0.55f);
    return true;
}

// --- Its light ---

void RuneSpringArt::AddGlow(SpriteView& view, Color nearFactor, float reach) {
    const Color idle = view.GetColor();
    // The view's present colour becomes the idle one, so it must be set before this call. Near
    // factors above 1 could push channels out of range, hence the clamping.
    _glows.push_back({view, idle, Clamped(idle * nearFactor), reach});
}

void RuneSpringArt::ShowHighlight(float amount01) {
    for (const Glow& glow : _glows) {
        // Blends from the stored idle colour and not from the current one, so repeated calls don't
        // add up and 0 restores the start. A view that is gone is skipped.
        if (glow.view) glow.view->SetColor(Math::Lerp(glow.idle, glow.near, amount01 * glow.reach));
    }
}

// --- Colours and edges ---

Color RuneSpringArt::CaveFloorHarmonyAnchor() {
    // Worked out, the mix is 45 per cent P02, about 30 per cent P03 and 25 per cent P11.
    return Math::Lerp(UiPalette::P02, Math::Lerp(UiPalette::P03, UiPalette::P11, 0.45f), 0.55f);
}

Color RuneSpringArt::SpringTint(float brightness, float floorBlend) {
    const Color grey{brightness, brightness, brightness, brightness};
    return Math::Lerp(grey, CaveFloorHarmonyAnchor() * brightness, floorBlend);
}

float RuneSpringArt::DeterministicTiltDegrees(Vector3 worldPos, float maxDegrees) {
    if (maxDegrees <= 1e-4f) return 0.0f;
    const uint32_t hash =
        Hashed(worldPos.x, 73856093.0f) ^ Hashed(worldPos.y, 19349663.0f) ^ Hashed(worldPos.z, 83492791.0f);
    // Maps the low 16 bits onto the range from -maxDegrees to maxDegrees. The same position always
    // gives the same tilt: at the origin the hash is 0, which with a maximum of 1.5 means -1.5
    // degrees.
    return (static_cast<float>(hash & 0xFFFFu) / 65535.0f * 2.0f - 1.0f) * maxDegrees;
}

void RuneSpringArt::ApplyEdgeHarmonize(Texture& picture, const EdgeBlend& blend) {
    constexpr float Nothing = 1e-4f;
    const bool fades = blend.alphaFade > Nothing, cutsCorners = blend.cornerCut > Nothing;
    const float toFloor = blend.rgbToFloor > Nothing ? blend.rgbToFloor : 0.0f;
    if (!fades && !cutsCorners && toFloor == 0.0f) return;

    // How many pixels the edge and the corners take up.
    float band = std::max(blend.alphaFade, toFloor * 0.55f);
    if (band < Nothing) band = blend.cornerCut * 0.35f;
    const float width = static_cast<float>(picture.Width()), height = static_cast<float>(picture.Height());
    const float side = std::min(width, height);
    // At least 2 pixels, which also rules out dividing by zero, and at most 0.49 of the shorter
    // side, so that the bands of opposite edges don't meet. With Blend a side of 128 gives 0.32 *
    // 0.72 * 128, about 29 pixels.
    const float edgePixels = band * 0.72f * side < 2.0f ? 2.0f : std::min(band * 0.72f * side, 0.49f * side);
    const float cornerPixels = blend.cornerCut * side < 3.0f ? 3.0f : std::min(blend.cornerCut * side, 0.45f * side);

    const Vector2 last{width - 1.0f, height - 1.0f}, centre = last / 2.0f;
    // A picture of a single pixel has its centre at distance 0, and the ring below divides by
    // this.
    const float farthest = std::max(0.001f, centre.Length());
    const Color floor = CaveFloorHarmonyAnchor();
    const auto smooth = [](float t) { return Math::SmoothStep(0.0f, 1.0f, t); };

    const std::span<Pixel> pixels = picture.Write();
    for (int y = 0; y < picture.Height(); ++y) {
        for (int x = 0; x < picture.Width(); ++x) {
            const Vector2 at{static_cast<float>(x), static_cast<float>(y)};
            // 0 on the outermost pixels, 0.5 halfway through the band and 1 from edgePixels
            // inwards.
            const float inwards = smooth(std::min({at.x, last.x - at.x, at.y, last.y - at.y}) / edgePixels);
            Pixel& pixel = pixels[static_cast<size_t>(y * picture.Width() + x)];
            const Color own = pixel.ToColor();

            float alpha = own.a;
            if (fades) {
                // A round fade on top of the straight one: it sets in at 0.58 of the way from the
                // centre to a corner and would be complete at 1.02, so it takes away a little less
                // than 48 per cent at most.
                const float ring = (Distance(at, centre) / farthest - 0.58f) / 0.44f;
                alpha *= inwards * (1.0f - 0.48f * smooth(ring));
            }
            if (cutsCorners) {
                // The distances to the nearest upright and level edge together give the way to the
                // nearest corner. The corner pixel itself becomes fully transparent.
                const Vector2 corner{std::min(at.x, last.x - at.x), std::min(at.y, last.y - at.y)};
                alpha *= smooth(corner.Length() / cornerPixels);
            }
            // The floor's share is toFloor at the very edge and 0 inside the band. The blend mixes
            // alpha too, so the alpha worked out above is put in afterwards.
            pixel = Pixel::From(Math::Lerp(own, floor, toFloor * (1.0f - inwards)).WithAlpha(alpha));
        }
    }
}
