/*
 * Opens a chest after one spelling challenge and drops its loot. Configure builds picture, light,
 * collider and prompt, OnAccepted shows the overlay, OnAnswered takes its result, and Open pays
 * out. The gate carries the state between them: its session is open while the challenge is up, is
 * closed after a failure or dismissal so that the player can try again, and is consumed by Open.
 */
#include "Battle/Features/TreasureChest.h"

#include "Audio/GameAudio.h"
#include "Battle/Features/FeatureLight.h"
#include "Battle/Features/WorldFollowInteractButton.h"
#include "Battle/Loot/ChestLootTable.h"
#include "Battle/Loot/WorldDropSpriteHelper.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Map/MapLandmark.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Spelling/TaskChallenge.h"
#include "Battle/Units/BattleUnit.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Physics/Collider.h"
#include "UI/ItemWorldSpriteArt.h"
#include "UI/UiPalette.h"

namespace {

constexpr int SortingOrder = 10;
constexpr float HalfSizeWithoutPicture = 0.5f;
constexpr float LightDiameter = 4.5f;
constexpr Color LightTint{1.0f, 0.42f, 0.12f, 0.4f};
constexpr Color OpenedTint{0.55f, 0.55f, 0.55f, 0.45f};

// Where the picture is missing.
constexpr Color FallbackColors[] = {
    UiPalette::RelicPressed, {0.55f, 0.58f, 0.62f}, UiPalette::Relic, UiPalette::ElementIce};

}  // namespace

// Has to run before the chest can open, because Open uses the light and the collider made here
// without a check.
void TreasureChest::Configure(ChestTier tier) {
    _tier = tier;
    // The tier is the index into FallbackColors, so a new tier needs a colour at its place there.
    auto* picture = WorldDropSpriteHelper::Apply(
        Node(), {ItemWorldSpriteArt::GetChestSprite(tier), ItemWorldSpriteArt::GetChestWorldScale(tier),
                 FallbackColors[static_cast<size_t>(tier)], HalfSizeWithoutPicture});
    if (picture) picture->SetSortingOrder(SortingOrder);
    _light = FeatureLight::Add(Node(), "ChestLight", {.diameter = LightDiameter, .tint = LightTint});
    Node().Add<BoxCollider>().SetTrigger(true);
    OfferTo("打开宝箱", WorldFollowInteractButton::ChestHeight);
}

// Notices that the challenge was dismissed, or that another one took its place: OnAnswered never runs then.
void TreasureChest::OnFrame() {
    if (!_gate.SessionOpen || _challenge) return;
    _gate.CloseSession();
    SyncPrompt();
}

void TreasureChest::OnAccepted() {
    const WordEntry* word = TaskChallenge::CurrentWord();
    SceneNode* canvas = TaskChallenge::Canvas();
    // Without a word or a canvas there is nothing to ask, so the chest opens at once. The gold
    // bonus is left out then, as only OnAnswered grants it.
    if (!word || !canvas) return Open();
    const auto onDone = [self = Ref(this)](SpellingChallengeOverlay::Outcome outcome) {
        if (self) self->OnAnswered(outcome);
    };
    _challenge =
        SpellingChallengeOverlay::Show(canvas, word, word->VocabId, onDone, "拼写正确！宝箱已打开，奖励已掉落。",
                                       "挑战失败：宝箱仍未打开，可再次点击开启。");
}

void TreasureChest::OnAnswered(SpellingChallengeOverlay::Outcome outcome) {
    // Closed before the outcome is looked at, so that a failed attempt leaves the chest ready for
    // the next one.
    _gate.CloseSession();
    SyncPrompt();
    if (outcome != SpellingChallengeOverlay::Outcome::Success) return;
    TaskChallenge::GrantGoldBonus();
    Open();
}

void TreasureChest::Open() {
    // IsOpened is true from here on, and the prompt is synced only after that.
    _gate.Consume();
    SyncPrompt();
    Get<BoxCollider>()->SetEnabled(false);
    _light->SetVisible(false);
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayChestOpen();
    if (auto* picture = Get<SpriteView>()) picture->SetColor(OpenedTint);
    // The chest may be drawn as a sprite or as a mesh, so each is greyed if it is there.
    if (auto* square = Get<MeshView>()) square->SetColor(OpenedTint);

    const Vector2 place = Node().Position();
    if (BattleMap* map = BattleMapCache::Current()) map->MarkChestEmptied(place);
    // Not every chest needs a landmark, so a missing one is passed over.
    if (auto* landmark = Get<MapLandmark>()) landmark->Destroy();
    const BattleUnit* player = BattleUnits::Player();
    const auto* stats = player ? player->Get<PlayerStats>() : nullptr;
    // Without a player or their stats the loot is rolled with a bonus of 0 percent.
    ChestLootTable::Open(_tier, place, stats ? stats->Totals().DropRateBonusPercent : 0.0f);
}
