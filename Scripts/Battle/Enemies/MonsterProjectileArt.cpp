/*
 * Gives a shot's node its picture. Load finds the sprite of a lower-case letter and returns none
 * for other characters; Show then adds the sprite, fitted to a width, or a plain square. Bosses
 * try their own set of pictures first and fall back on the small letters', with the width taken
 * from the word and the tint from the letter.
 */
#include "Battle/Enemies/MonsterProjectileArt.h"

#include <fmt/format.h>

#include <algorithm>

#include "Engine/Base/Colors.h"
#include "Engine/Base/Text.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/SceneNode.h"
#include "UI/UiPalette.h"

namespace {

constexpr int SortingOrder = 70;
constexpr float BossWidthMin = 1.8252f, BossWidthMax = 3.861f;  // of one letter, and of ten and more
constexpr float SquareWithoutPicture = 0.36f;

SpritePtr Load(const char* prefix, char letter) {
    if (letter < 'a' || letter > 'z') return nullptr;
    return Resources::LoadSprite(fmt::format("Art/Monster/projectile/{}{}", prefix, letter));
}

void Show(SceneNode& shot, const SpritePtr& sprite, float worldWidth, Color tint) {
    // The square keeps its own size and colour, whatever width and tint were asked for.
    if (!sprite) {
        auto& square = shot.Add<MeshView>();
        square.SetMesh(Mesh::Quad(SquareWithoutPicture / 2.0f, SquareWithoutPicture / 2.0f, UiPalette::ElementFire));
        square.SetSortingOrder(SortingOrder);
        return;
    }
    auto& view = shot.Add<SpriteView>();
    view.SetSprite(sprite);
    view.SetColor(tint);
    view.SetSortingOrder(SortingOrder);
    Pictures::FitWidth(view, worldWidth);
}

// The cases lie 32 apart in ASCII: A is 65, a is 97. Other characters pass unchanged.
char LowerLetter(char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter; }

int CountWordLetters(std::string_view word) {
    int letters = 0;
    // Goes by characters, not bytes, and leaves out spaces and hyphens.
    for (const char32_t character : Text::Characters(word)) letters += Text::IsLetter(character);
    // At least 1, so a word without letters gets the smallest width and not less.
    return std::max(1, letters);
}

}  // namespace

void MonsterProjectileArt::ApplyVisual(SceneNode& shot, char letter, float worldWidth) {
    Show(shot, Load("project_", LowerLetter(letter)), worldWidth, Color::White);
}

void MonsterProjectileArt::ApplyBossVisual(SceneNode& shot, char letter, Vector2 flightDir, std::string_view bossWord) {
    const SpritePtr own = Load("project_boss_", LowerLetter(letter));
    Show(shot, own ? own : Load("project_", LowerLetter(letter)), ResolveBossProjectileWidth(bossWord),
         ResolveBossProjectileTint(letter));
    // Without a direction there is no angle, and the node keeps its rotation.
    if (flightDir.Length() > 0.01f) shot.SetRotation(Math::AngleOf(flightDir));
}

char MonsterProjectileArt::ResolveFirstLetter(std::string_view word) {
    for (const char c : word) {
        const char letter = LowerLetter(c);
        if (letter >= 'a' && letter <= 'z') return letter;
    }
    return 'a';
}

float MonsterProjectileArt::ResolveBossProjectileWidth(std::string_view word) {
    // Four letters give 3/9 of the way: 1.8252 + 0.6786 = 2.5038.
    return Math::Lerp(BossWidthMin, BossWidthMax, static_cast<float>(CountWordLetters(word) - 1) / 9.0f);
}

Color MonsterProjectileArt::ResolveBossProjectileTint(char letter) {
    const int i = LowerLetter(letter) - 'a';
    if (i < 0 || i > 25) return Color::White;
    // The letters stand 1/26 of the colour circle apart: c gets 2/26 + 0.02, about 0.097.
    const float hue = Math::Repeat(static_cast<float>(i) / 26.0f + 0.02f, 1.0f);
    // Saturation runs through five steps and brightness through three, which sets letters with
    // neighbouring hues further apart.
    return Colors::FromHsv(hue, Math::Clamp01(0.62f + 0.06f * static_cast<float>(i % 5)),
                           Math::Clamp01(0.92f + 0.04f * static_cast<float>(i % 3)));
}
