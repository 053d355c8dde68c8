#include "Battle/Player/PlayerDurationBuffIndicators.h"

#include <cmath>

#include "Battle/Units/UnitBody.h"
#include "Core/ItemMeta.h"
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

}  // namespace

void PlayerDurationBuffIndicators::SetRemaining(ItemType effect, float seconds) {
    Ref<SceneNode>& marker = _markers[effect];
    if (seconds <= 0.0f) {
        if (!marker) return;
        marker->Destroy();
        return Arrange();
    }
    if (!marker) {
        marker = CreateMarker(effect);
        Arrange();
    }
    const bool isHidden = seconds < BlinkFrom && std::fmod(seconds, BlinkPeriod) < BlinkPeriod * HiddenShare;
    marker->Get<WorldView>()->SetVisible(!isHidden);
}

SceneNode* PlayerDurationBuffIndicators::CreateMarker(ItemType effect) {
    SceneNode& marker = UnitBody::CreateOverlay("BuffIndicator_" + EnumNames::Of(effect), Node());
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

// Centres the icons over the head: a single icon beside it would look like an item on the ground.
void PlayerDurationBuffIndicators::Arrange() {
    std::multimap<int, SceneNode*> row;
    for (const auto& [effect, marker] : _markers) {
        if (marker) row.emplace(ItemMeta::Of(effect).markerPlace, marker.Get());
    }
    float x = 0.5f * LateralSpacing * (1.0f - static_cast<float>(row.size()));
    for (const auto& [place, marker] : row) {
        marker->SetLocalPosition(Vector2{x, HeadYOffset});
        x += LateralSpacing;
    }
}

void PlayerDurationBuffIndicators::ClearAll() {
    for (const auto& [effect, marker] : _markers) {
        if (marker) marker->Destroy();
    }
    _markers.clear();
}
