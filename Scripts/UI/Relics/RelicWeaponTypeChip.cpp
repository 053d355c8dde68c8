/*
 * Puts a coloured badge at the left of a stats text and indents that text to make room. BindBeside
 * looks under the text's parent for the badge, builds it if it is missing, then passes the word to
 * Apply, which sets visibility, label, colour and place anew on every call. The text's own left
 * inset is stored when the badge is built, so binding again doesn't push the text further right.
 */
#include "UI/Relics/RelicWeaponTypeChip.h"

#include "Engine/Base/Text.h"
#include "Engine/UI/Ui.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/UiPalette.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr float ChipHeight = 26.0f, PadX = 10.0f, Gap = 8.0f, FontSize = 16.0f;
constexpr float MinWidth = 52.0f, MaxWidth = 116.0f;

}  // namespace

std::string RelicWeaponTypeChip::LabelOf(std::string_view english) {
    return RelicDeliveryRules::DisplayName(RelicDeliveryRules::FormOf(english));
}

// Allows one full font size per UTF-16 unit. Two units give 16 * 2 + 20 = 52, the minimum, and six
// give 116, the maximum; a longer label gets no wider badge.
float RelicWeaponTypeChip::WidthOfLabel(std::string_view label) {
    return Math::Clamp(FontSize * static_cast<float>(Text::Length16(label)) + 2.0f * PadX, MinWidth, MaxWidth);
}

Color RelicWeaponTypeChip::FillOf(std::string_view english) {
    using enum RelicDeliveryForm;
    switch (RelicDeliveryRules::FormOf(english)) {
        case Missile: return UiPalette::ElementFire;
        case Barrage: return UiPalette::CtaPressed;
        case Boomerang: return UiPalette::ElementIcePressed;
        case Laser: return UiPalette::Mystic;
        case BlackHole: return UiPalette::ArcanePressed;
        case Mine: return UiPalette::ElementToxicPressed;
        case OrbitShield: return UiPalette::SuccessPressed;
        case Slash: return UiPalette::Danger;
        case None: break;
    }
    return UiPalette::P05;
}

void RelicWeaponTypeChip::BindBeside(UiRect* stats, std::string_view english) {
    SceneNode* parent = stats ? stats->Node().Parent() : nullptr;
    if (!parent || !parent->Rect()) return;
    SceneNode* node = parent->FindChild(ObjectName);
    auto* chip = node ? node->Get<RelicWeaponTypeChip>() : nullptr;
    if (!chip) {
        Image& fill =
            Ui::Panel(ObjectName, *parent, {}, UiPalette::P05, GameButtonSprite::CreateBadge(UiPalette::White));
        // Not nine-sliced: at this height the borders alone would fill the badge.
        fill.SetType(Image::Type::Simple);
        fill.SetHitTarget(false);
        fill.Node().MoveBehind(stats->Node());
        chip = &fill.Node().Add<RelicWeaponTypeChip>();
        chip->_stats = *stats;
        // Must be read before Apply first moves the text. Read afterwards, the inset would already
        // contain the badge's width.
        chip->_statsLeftPad = stats->OffsetMin().x;
        chip->_fill = fill;
        chip->_label = Ui::Label("T", fill, {}, "", {.size = FontSize, .bold = true, .wrap = false});
    }
    chip->Apply(english);
}

void RelicWeaponTypeChip::Apply(std::string_view english) {
    if (!_stats) return;
    const bool shown = !english.empty() && english != "?";
    const std::string label = LabelOf(english);
    const float width = WidthOfLabel(label);
    const Vector2 statsMin = _stats->OffsetMin();
    // Runs for a hidden badge too, so that the text returns to its own inset. With a label of two
    // characters the inset grows by 52 + 8 = 60.
    _stats->SetOffsets({_statsLeftPad + (shown ? width + Gap : 0.0f), statsMin.y}, _stats->OffsetMax());
    Node().SetActive(shown);
    if (!shown) return;

    const Color fill = FillOf(english);
    _fill->SetColor(fill);
    _label->SetText(label);
    _label->SetColor(GameButton::ContrastingLabelOn(fill));
    // In the stats text's upper left corner.
    Node().Rect()->Place({_stats->AnchorMin().x, _stats->AnchorMax().y}, {0.0f, 1.0f},
                         {_statsLeftPad, _stats->OffsetMax().y}, {width, ChipHeight});
}
