/*
 * Keeps a table from item type to a small overlay node that hangs on the player. The component
 * that runs an effect reports its remaining seconds: a positive time creates the marker if need be
 * and sets whether it shows, zero or less destroys it. Nothing counts down here, so a marker stays
 * as it is until the next report.
 */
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
constexpr int MiddlePlace = 4;          // ItemMeta::Item::markerPlace of the one right over the head
constexpr float IconWorldWidth = 0.4f;  // neighbours don't touch
constexpr float HalfSizeWithoutPicture = 0.18f;
constexpr int SortingOrder = 96;

constexpr float BlinkFrom = 2.5f;  // seconds before the end
constexpr float BlinkPeriod = 0.3f, HiddenShare = 0.4f;

}  // namespace

void PlayerDurationBuffIndicators::SetRemaining(ItemType effect, float seconds) {
    Ref<SceneNode>& marker = _markers[effect];
    if (seconds <= 0.0f) {
        // The map entry stays behind. The Ref has to read as empty after this, so that a later
        // effect of the same type gets a new marker.
        if (marker) marker->Destroy();
        return;
    }
    if (!marker) marker = CreateMarker(effect);
    // Time runs down, so the icon is hidden in the last 0.12 of each 0.3 seconds. At 1.1 seconds
    // the remainder is 0.2 and it shows; at 1.0 it is 0.1 and it's hidden.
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
    // Place 4 gives 0, right over the head; place 3 lands 0.42 to the left and place 6 0.84 to the
    // right.
    const int place = ItemMeta::Of(effect).markerPlace - MiddlePlace;
    marker.SetLocalPosition(Vector2{LateralSpacing * static_cast<float>(place), HeadYOffset});
    return &marker;
}

void PlayerDurationBuffIndicators::ClearAll() {
    for (const auto& [effect, marker] : _markers) {
        if (marker) marker->Destroy();
    }
    _markers.clear();
}
