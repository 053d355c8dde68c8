/*
 * Makes a crystal that is mined by hitting it and drops diamonds when it breaks. The static
 * functions serve the map, which can ask for a zone's diamond range, a tier's share of the budget
 * and a random tier. Configure then sets hits, drop and picture from the tier table. During its
 * life TakeDamage counts hits up to Break, while OnFrame colours it from the same count.
 */
#include "Battle/Features/CrystalNode.h"

#include <algorithm>
#include <cmath>

#include <fmt/format.h>

#include "Battle/Feedback/FloatingDamageNumber.h"
#include "Battle/Loot/CurrencyPickup.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Resources/Resources.h"
#include "UI/UiPalette.h"

namespace {

constexpr float ZoneMinDiamonds = 40.0f, ZoneMaxDiamonds = 120.0f;  // for the first vocabulary level
constexpr float ZoneGrowthPerLevel = 1.3f;

constexpr float BoxSize = 1.35f;
constexpr float VisualScale = 1.2f;
constexpr float HalfSizeWithoutPicture = 0.72f;
constexpr int SortingOrder = -7;

constexpr float ShimmerSpeed = 2.4f, ShimmerAmp = 0.12f;
constexpr float HitFlashDuration = 0.14f;
constexpr float RestSeconds = 0.03f;  // for which a broken crystal stays visible

struct Tier {
    int hits;
    int budgetWeight;
    int picture;
    float easyBooks, hardBooks;  // how often it is found there
};
// The value of a CrystalTier is the index here, so the rows must keep the order of that enum. Each
// of the two columns of chances adds up to 1.
constexpr Tier Tiers[] = {
    {22, 1, 2, 0.62f, 0.12f},
    {30, 2, 1, 0.28f, 0.28f},
    {45, 4, 0, 0.09f, 0.35f},
    {60, 7, 3, 0.01f, 0.25f},
};
constexpr float HardestLevel = 10.0f;

const Tier& Of(CrystalNode::CrystalTier tier) { return Tiers[static_cast<size_t>(tier)]; }

}  // namespace

// --- For the map ---

CrystalNode::DiamondRange CrystalNode::GetMiningZoneDiamondRange(int vocabLevel) {
    // Level 1 and anything below it give a growth of 1. Level 3 gives 1.69, so 68 to 203 diamonds.
    const float growth = std::pow(ZoneGrowthPerLevel, static_cast<float>(std::max(0, vocabLevel - 1)));
    return {Math::RoundToInt(ZoneMinDiamonds * growth), Math::RoundToInt(ZoneMaxDiamonds * growth)};
}

int CrystalNode::GetMiningBudgetWeight(CrystalTier tier) { return Of(tier).budgetWeight; }

CrystalNode::CrystalTier CrystalNode::RollTierForVocabLevel(int vocabLevel) {
    const float hardness = Math::InverseLerp(1.0f, HardestLevel, static_cast<float>(vocabLevel));
    float rest = Random::Value();
    for (size_t tier = 0; tier < std::size(Tiers); ++tier) {
        // Takes each tier's chance off the roll until nothing is left. At level 5.5 the hardness
        // is 0.5 and the chances are 0.37, 0.28, 0.22 and 0.13; a roll of 0.7 leaves 0.33, then
        // 0.05, and ends at the third tier.
        rest -= Math::Lerp(Tiers[tier].easyBooks, Tiers[tier].hardBooks, hardness);
        if (rest <= 0.0f) return static_cast<CrystalTier>(tier);
    }
    // Reached only when rounding leaves a tiny rest after the last tier.
    return CrystalTier::Flawless;
}

void CrystalNode::Configure(CrystalTier tier, int diamondDrop) {
    _hitsRequired = Of(tier).hits;
    _diamonds = std::max(1, diamondDrop);
    const SpritePtr sprite = Resources::LoadSprite(
        fmt::format("Art/Tiles/Cave/Features/cave_prop_crystal_cluster_anim_{:02}", Of(tier).picture));
    if (!sprite) {
        Pictures::FlatQuad(Node(), HalfSizeWithoutPicture, HalfSizeWithoutPicture, UiPalette::ElementIce)
            .SetSortingOrder(SortingOrder);
        return;
    }
    auto& view = Node().GetOrAdd<SpriteView>();
    view.SetSprite(sprite);
    view.SetSortingOrder(SortingOrder);
    Node().SetLocalScale(VisualScale);
}

// --- A life ---

void CrystalNode::OnCreate() {
    Node().Add<BoxCollider>().SetSize({BoxSize, BoxSize});
    Node().Add<PhysicsBody>();  // black holes drag it and shields push it, as any other unit
    BattleEnemyRegistry::Register(this);
}

void CrystalNode::TakeDamage(float amount, DamageType damageType, bool isCritical) {
    // A broken crystal stays for a moment, and without the check for _dead a further hit in that
    // time would drop the diamonds again.
    if (amount <= 0.0f || _dead) return;
    FloatingDamageNumber::Show(&Node(), amount, damageType, isCritical);
    _hitFlashRemaining = HitFlashDuration;
    // The amount only shows in the number: a hit of 1 and a hit of 500 both count as one.
    if (++_hitsTaken >= _hitsRequired) Break();
}

void CrystalNode::Break() {
    _dead = true;
    // This colour lasts, since OnFrame leaves a dead crystal alone.
    Tint(UiPalette::TextDisabled);
    CurrencyPickup::SpawnDiamond(_diamonds, Node().Position());
    Node().DestroyAfter(RestSeconds);
}

// It sparkles, and each hit makes it redder.
void CrystalNode::OnFrame() {
    if (_dead) return;
    if (_hitFlashRemaining > 0.0f) {
        _hitFlashRemaining -= Clock::Delta();
        // After 11 of 22 hits left is 0.5, so the flash is halfway between white and red.
        const float left = 1.0f - static_cast<float>(_hitsTaken) / static_cast<float>(_hitsRequired);
        return Tint(Math::Lerp(UiPalette::Danger, Color::White, left));
    }
    _shimmerPhase += Clock::Delta() * ShimmerSpeed;
    const float light = 1.0f + ShimmerAmp * std::sin(_shimmerPhase);
    Tint({light, light, light});
}

void CrystalNode::Tint(Color color) {
    if (auto* view = Get<SpriteView>()) return view->SetColor(color);
    // The square standing in for a missing picture has a colour of its own, so the tint is
    // multiplied into it; white leaves it as it was.
    if (auto* square = Get<MeshView>()) square->SetColor(UiPalette::ElementIce * color);
}
