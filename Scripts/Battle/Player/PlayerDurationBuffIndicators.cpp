#include "Battle/Player/PlayerDurationBuffIndicators.h"

#include <algorithm>
#include <cmath>

#include "Engine/Base/EnumNames.h"
#include "Engine/Graphics/Pictures.h"
#include "UI/ItemUiIcon.h"
#include "UI/ItemWorldSpriteArt.h"

namespace {

constexpr float HeadYOffset = 1.75f;
constexpr float LateralSpacing = 0.42f;
constexpr float IconWorldWidth = 0.4f;  // neighbours don't touch
constexpr float HalfSizeWithoutPicture = 0.18f;
constexpr int SortingOrder = 96;

constexpr float BlinkFrom = 2.5f;  // seconds before the end
constexpr float BlinkPeriod = 0.3f, HiddenShare = 0.4f;

// From left to right.
constexpr ItemType Places[] = {ItemType::SmallHpPotion, ItemType::AttackSpeedPotion, ItemType::AttackPotion,
                               ItemType::RevivalPotion, ItemType::SpeedPotion,       ItemType::DefensivePotion};
constexpr int MiddlePlace = 3;

}  // namespace

void PlayerDurationBuffIndicators::SetRemaining(ItemType effect, float seconds) {
    Ref<SceneNode>& marker = _markers[effect];
    if (seconds <= 0.0f) {
        if (marker) marker->Destroy();
        return;
    }
    if (!marker) marker = CreateMarker(effect);
    const bool isHidden = seconds < BlinkFrom && std::fmod(seconds, BlinkPeriod) < BlinkPeriod * HiddenShare;
    marker->Get<WorldView>()->SetVisible(!isHidden);
}

SceneNode* PlayerDurationBuffIndicators::CreateMarker(ItemType effect) {
    const auto place = static_cast<int>(std::ranges::find(Places, effect) - Places);
    SceneNode& marker = SceneNode::Create("BuffIndicator_" + EnumNames::Of(effect), &Node());
    marker.SetLocalPosition(Vector2{static_cast<float>(place - MiddlePlace) * LateralSpacing, HeadYOffset});
    if (const SpritePtr sprite = ItemWorldSpriteArt::GetItemDropSprite(effect)) {
        auto& icon = marker.Add<SpriteView>();
        icon.SetSprite(sprite);
        Pictures::FitWidth(icon, IconWorldWidth);
    } else {
        Pictures::FlatQuad(marker, HalfSizeWithoutPicture, HalfSizeWithoutPicture, ItemMeta::GetColor(effect));
    }
    marker.Get<WorldView>()->SetSortingOrder(SortingOrder);
    return &marker;
}

void PlayerDurationBuffIndicators::ClearAll() {
    for (const auto& [effect, marker] : _markers) {
        if (marker) marker->Destroy();
    }
    _markers.clear();
}
