/*
 * Draws a short text into a picture on the CPU and shows it in a plain SDL window. Draw lays the
 * text out, has the glyph atlas draw what is new and blends each glyph over the background by
 * sampling its distance field. Show chooses between this window and a system message box, then
 * alternates between presenting and waiting until an event closes the window.
 */
#include "Engine/App/MessageWindow.h"

#include <SDL.h>

#include <array>
#include <cstdio>
#include <cstring>

#include "Engine/App/Window.h"
#include "Engine/Graphics/Texture.h"
#include "Engine/Text/Font.h"
#include "Engine/Text/GlyphAtlas.h"
#include "Engine/Text/GlyphField.h"
#include "Engine/Text/TextLayout.h"

namespace {

constexpr int Width = 760, Height = 240;
constexpr float Margin = 40.0f;
constexpr float TextSize = 26.0f;
constexpr Color Background{0.04f, 0.05f, 0.09f};

// The distance field at a point of an atlas page, interpolated between the four nearest pixels.
float FieldAt(const Texture& page, int channel, Vector2 point) {
    const auto at = [&](int x, int y) {
        const Pixel pixel = page.Get(x, y);
        return static_cast<float>(std::array{pixel.r, pixel.g, pixel.b, pixel.a}[static_cast<size_t>(channel)]);
    };
    // Pixel middles lie at .5, hence the shift: for point.x = 10.2, x is 9 and across 0.7, so
    // pixel 10 counts for 70 percent.
    const int x = Math::FloorToInt(point.x - 0.5f), y = Math::FloorToInt(point.y - 0.5f);
    const float across = point.x - 0.5f - static_cast<float>(x), up = point.y - 0.5f - static_cast<float>(y);
    return Math::Lerp(Math::Lerp(at(x, y), at(x + 1, y), across), Math::Lerp(at(x, y + 1), at(x + 1, y + 1), across),
                      up) /
           255.0f;
}

void DrawGlyph(const PlacedGlyph& glyph, Vector2 corner, Texture& picture) {
    const Texture& page = *GlyphAtlas::Page(glyph.page);
    const Vector2 pageSize{static_cast<float>(page.Width()), static_cast<float>(page.Height())};
    const float perPixel = glyph.uv.width * pageSize.x / glyph.rect.width;  // page pixels for each picture pixel
    const Vector2 min = glyph.rect.Min() + corner, max = glyph.rect.Max() + corner;
    // glyph.edge carries two values: 2.5 means channel 2 of the page and an outline at field value
    // 0.5.
    const float channel = std::floor(glyph.edge), edge = glyph.edge - channel;
    for (int y = Math::FloorToInt(min.y); y < Math::CeilToInt(max.y); ++y) {
        for (int x = Math::FloorToInt(min.x); x < Math::CeilToInt(max.x); ++x) {
            const Vector2 middle{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
            const float field =
                FieldAt(page, Math::ToInt(channel), glyph.uv.Min() * pageSize + (middle - min) * perPixel);
            // The divisor is the field's change over one picture pixel, which makes the soft rim
            // about a pixel wide. If it is 0.2, a field 0.1 above the edge gives full cover, one
            // on the edge half, and one 0.1 below none.
            const float cover = Math::Clamp01((field - edge) / (GlyphField::PerPixel * perPixel) + 0.5f);
            if (cover > 0.0f) picture.Set(x, y, Math::Lerp(picture.Get(x, y).ToColor(), Color::White, cover));
        }
    }
}

void Present(SDL_Window* window, const Texture& picture) {
    SDL_Surface* pixels =
        SDL_CreateRGBSurfaceWithFormat(0, picture.Width(), picture.Height(), 32, SDL_PIXELFORMAT_RGBA32);
    SDL_Surface* target = SDL_GetWindowSurface(window);
    if (pixels && target) {
        for (int y = 0; y < picture.Height(); ++y) {
            // Textures begin with the bottom row, SDL surfaces with the top one: for a height of
            // 240, y = 0 copies row 239.
            const auto row = picture.Pixels().subspan(static_cast<size_t>((picture.Height() - 1 - y) * picture.Width()),
                                                      static_cast<size_t>(picture.Width()));
            std::memcpy(static_cast<char*>(pixels->pixels) + static_cast<std::ptrdiff_t>(y) * pixels->pitch, row.data(),
                        row.size_bytes());
        }
        SDL_BlitSurface(pixels, nullptr, target, nullptr);
        SDL_UpdateWindowSurface(window);
    }
    SDL_FreeSurface(pixels);
}

bool IsClosing(const SDL_Event& event) {
    return event.type == SDL_QUIT || event.type == SDL_MOUSEBUTTONUP || event.type == SDL_FINGERUP ||
           event.type == SDL_KEYDOWN;
}

}  // namespace

TexturePtr MessageWindow::Draw(const std::string& text, const FontPtr& font) {
    const TexturePtr picture = Texture::Create(Width, Height);
    picture->Fill(Background);
    TextLayout layout;
    const Vector2 room{static_cast<float>(Width) - 2.0f * Margin, static_cast<float>(Height) - 2.0f * Margin};
    layout.Set(text, {.font = font, .size = TextSize, .alignment = Alignment::MiddleCenter, .lineSpacing = 1.3f}, room);
    // Goes between layout and drawing, because the loop below reads the glyphs from the atlas
    // pages.
    GlyphAtlas::DrawNew();
    for (const PlacedGlyph& glyph : layout.Glyphs()) DrawGlyph(glyph, {Margin, Margin + room.y}, *picture);
    return picture;
}

void MessageWindow::Show(const std::string& title, const std::string& text, const FontPtr& font) {
    std::fprintf(stderr, "%s\n", text.c_str());
    const bool hasLetters = font && font->Has(*Text::Characters(text).begin());
    if (!hasLetters) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
    // OpenDisplay isn't tried after a message box, so the SDL_QuitSubSystem at the end is reached
    // only when OpenDisplay has succeeded.
    if (!hasLetters || !Window::OpenDisplay()) return;

    SDL_Window* window =
        SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, Width, Height, 0);
    if (window) {
        const TexturePtr picture = Draw(text, font);
        SDL_Event event{};
        // Presents before the first wait and again after each event that doesn't close, which
        // restores a picture lost while the window was covered. A failed wait ends the loop, too.
        do {
            Present(window, *picture);
        } while (SDL_WaitEvent(&event) && !IsClosing(event));
        SDL_DestroyWindow(window);
    }
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
