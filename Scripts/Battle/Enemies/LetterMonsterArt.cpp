/*
 * Finds a letter's picture and tint, and lines letters up into a boss's word. BuildWordComposite
 * and EstimateBossWordWidth share one rule for which characters take room, so the estimate matches
 * the row that is built. Changing the spacing in one of them alone would break that.
 */
#include "Battle/Enemies/LetterMonsterArt.h"

#include <fmt/format.h>

#include <algorithm>

#include "Battle/Units/UnitBody.h"
#include "Core/Letters.h"
#include "Engine/Base/Colors.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/SceneNode.h"
#include "UI/UiPalette.h"

namespace {

constexpr float RangedTintLighten = 0.22f;
constexpr float BossLetterWorldWidth = 1.2f;
constexpr float BossLetterSpacing = 0.88f;  // letters overlap a little
constexpr int DefaultLetterSortingOrder = 1;
constexpr int BossLetterSortingOrder = 100;  // over all that flies and burns: the word has to be read

// Keeps a letter apart from bright things behind it. It disappears with its letter.
constexpr Color HaloColor{0.03f, 0.03f, 0.08f, 2.4f};  // dark right around the letter, then fading
constexpr float HaloWidth = 2.4f;
constexpr int HaloPixels = 64;

void AddHalo(SceneNode& letter) {
    auto& halo = UnitBody::CreateOverlay(UnitBody::LetterHaloName, letter).Add<SpriteView>();
    halo.SetSprite(Pictures::SoftDot(HaloPixels));
    halo.SetColor(HaloColor);
    // One below the letters, so a halo doesn't darken the neighbours. It would otherwise reach
    // them, being 2.4 wide with letters 0.88 apart.
    halo.SetSortingOrder(BossLetterSortingOrder - 1);
    Pictures::FitWorldWidth(halo, HaloWidth);
}

bool TakesRoom(char character) { return character == ' ' || Letters::Contains(character); }

// From the middle of the first letter to that of the last.
float LetterRowLength(std::string_view word) {
    const auto places = std::ranges::count_if(word, TakesRoom);
    // Gaps lie between places, hence one fewer. "ab c" has four places and a length of 2.64. The
    // maximum keeps an empty word at 0 instead of a negative length.
    return BossLetterSpacing * static_cast<float>(std::max<int64_t>(places - 1, 0));
}

}  // namespace

namespace LetterMonsterArt {

SceneNode& CreateBodyVisual(SceneNode& parent) { return SceneNode::Create(UnitBody::GaitVisualName, &parent); }

SpritePtr LoadLetterSprite(char letter, bool useUppercaseSprite) {
    // Keeps spaces and signs from being looked up as pictures.
    if (!Letters::Contains(letter)) return nullptr;
    return Resources::LoadSprite(useUppercaseSprite
                                     ? fmt::format("Art/Monster/upercase_letter/{}", Letters::Upper(letter))
                                     : fmt::format("Art/Monster/lowercase_letter/{}", Letters::Lower(letter)));
}

Color GetQualityTint(int tier, bool isRanged) {
    constexpr Color Tints[] = {UiPalette::Success, UiPalette::Cta, UiPalette::Warning};
    // White leaves the picture's own colours. The check also guards the index into the three tints
    // below.
    if (tier < 1 || tier > 3) return Color::White;
    return isRanged ? Colors::Brighten(Tints[tier - 1], RangedTintLighten) : Tints[tier - 1];
}

Color GetQualityTintMesh(int tier, bool isRanged) { return tier < 1 ? UiPalette::P24 : GetQualityTint(tier, isRanged); }

void ApplyBodyRendererSorting(WorldView& body) { body.SetSortingOrder(DefaultLetterSortingOrder); }

SceneNode* BuildWordComposite(SceneNode& parent, std::string_view word, Color tint, bool useLowercaseSprites) {
    SceneNode& letters = SceneNode::Create(UnitBody::BossLettersName, &parent);
    float next = 0.0f;
    for (const char character : word) {
        const float x = next;
        // Room is taken whether or not a picture follows, so a space leaves its gap, while a
        // hyphen moves nothing and is skipped.
        if (TakesRoom(character)) next += BossLetterSpacing;
        const SpritePtr sprite = LoadLetterSprite(character, !useLowercaseSprites);
        if (!sprite) continue;
        SceneNode& letter = SceneNode::Create(fmt::format("Letter_{}", Letters::Lower(character)), &letters);
        letter.SetLocalPosition(Vector2{x, 0.0f});
        auto& view = letter.Add<SpriteView>();
        view.SetSprite(sprite);
        view.SetColor(tint);
        view.SetSortingOrder(BossLetterSortingOrder);
        Pictures::FitWidth(view, BossLetterWorldWidth);
        AddHalo(letter);
    }
    if (letters.ChildCount() == 0) {
        letters.Destroy();
        return nullptr;
    }
    // Letters are placed from x = 0 rightwards, so half the row's length shifts the middle onto
    // the parent: -1.32 for "ab c".
    letters.SetLocalPosition(Vector2{-0.5f * LetterRowLength(word), 0.0f});
    return &letters;
}

float EstimateBossWordWidth(std::string_view word) { return BossLetterWorldWidth + LetterRowLength(word); }

}  // namespace LetterMonsterArt
