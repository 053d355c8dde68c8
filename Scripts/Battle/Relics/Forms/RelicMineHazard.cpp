/*
 * Lays a mine beside those already there, then waits until an enemy comes close or its time runs
 * out. Bury finds a free place, creates the node, stores the order and only then shows the
 * picture, which depends on the order's tier and scale. OnFrame fades the mine and ends it in one
 * of two ways: it is removed quietly when its life is over, or Detonate strikes the units in the
 * blast circle and then removes it.
 */
#include "Battle/Relics/Forms/RelicMineHazard.h"

#include <algorithm>
#include <vector>

#include "Audio/GameAudio.h"
#include "Battle/Feedback/CombatImpactFeedback.h"
#include "Battle/Relics/Forms/RelicMineExplosionVfx.h"
#include "Battle/Relics/RelicProjectileArt.h"
#include "Battle/Relics/WeaponHits.h"
#include "Battle/Units/BattleTargets.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/SpriteView.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr const char* Set = "d";
constexpr float BaseRadius = 1.98f;          // of the blast
constexpr float TriggerShareOfWidth = 0.5f;  // it goes off when an enemy touches its picture
// Delays the fading only; the mine can go off before that as well.
constexpr float ArmStealthDelaySec = 0.35f;
constexpr float HiddenAlpha = 0.38f;
constexpr int SortingOrder = 45;
constexpr float CriticalBlastScale = 1.25f;

constexpr float SpacingShareOfWidth = 0.3f;
constexpr int BuryOffsetRings = 6, BuryOffsetSpokes = 12;
constexpr float SpokeDegrees = 360.0f / BuryOffsetSpokes;

float DiameterOf(float scale) { return (1.0f + scale) * RelicProjectileArt::SetOf(Set).TravelWorldWidth; }

}  // namespace

// --- Laying ---

RelicMineHazard& RelicMineHazard::Bury(const MineOrder& order) {
    std::vector<Vector2> occupied;
    // Gathered before the new node exists, so that the mine doesn't find itself in its own way.
    for (const RelicMineHazard* mine : Scene::FindAll<RelicMineHazard>()) occupied.push_back(mine->Node().Position());
    SceneNode& node = SceneNode::Create("RelicMine");
    node.SetPosition(ResolveBuryPosition(order.Place, DiameterOf(order.Scale), occupied, order.AsideTo));
    auto& mine = node.Add<RelicMineHazard>();
    mine._order = order;
    mine.Show();
    return mine;
}

Vector2 RelicMineHazard::ResolveBuryPosition(Vector2 desired, float visualDiameter, std::span<const Vector2> occupied,
                                             Vector2 preferDir) {
    // Pictures may overlap: for one 2 wide, 0.6 between the centres is enough, and the six rings
    // search up to 3.6 away.
    const float spacing = visualDiameter * SpacingShareOfWidth;
    const auto isFree = [&](Vector2 place) {
        // The small allowance accepts a place exactly one spacing away, which ring 1 yields and
        // rounding could otherwise reject.
        return std::ranges::all_of(
            occupied, [&](Vector2 other) { return SqrDistance(place, other) + 0.00001f >= spacing * spacing; });
    };
    if (isFree(desired)) return desired;

    const Vector2 aside = preferDir.NormalizedOr({1.0f, 0.0f}, 0.001f);
    for (int ring = 1; ring <= BuryOffsetRings; ++ring) {
        // Even rings are turned by half a spoke, 15 degrees, so that their places lie between the
        // directions of the odd ones.
        const float stagger = ring % 2 == 0 ? SpokeDegrees * 0.5f : 0.0f;
        for (int spoke = 0; spoke < BuryOffsetSpokes; ++spoke) {
            const Vector2 way = Math::Rotate(aside, stagger + SpokeDegrees * static_cast<float>(spoke));
            const Vector2 place = desired + way * (spacing * static_cast<float>(ring));
            if (isFree(place)) return place;
        }
    }
    // With all 72 places taken the mine is laid anyway, even if it comes closer to another than
    // the spacing.
    return desired + aside * spacing;
}

void RelicMineHazard::Show() {
    const SpritePtr picture = RelicProjectileArt::TryLoadTravelSprite(Set, _order.Tier);
    if (!picture) return;
    auto& view = Node().Add<SpriteView>();
    view.SetSprite(picture);
    view.SetColor(RelicProjectileArt::TierTint(_order.Tier));
    view.SetSortingOrder(SortingOrder);
    Pictures::FitWidth(view, DiameterOf(_order.Scale));
}

// --- Waiting ---

void RelicMineHazard::OnFrame() {
    if (Clock::Delta() <= 0.0f) return;  // nothing goes off in a pause
    _age += Clock::Delta();
    auto* view = Get<SpriteView>();
    if (view && _age >= ArmStealthDelaySec) view->SetColor(view->GetColor().WithAlpha(HiddenAlpha));
    // Checked before the trigger: an enemy that arrives in the very frame in which the life ends
    // sets nothing off.
    if (_age >= _order.LifeSeconds) return Node().Destroy();
    const float reach = DiameterOf(_order.Scale) * TriggerShareOfWidth;
    if (!BattleTargets::InCircle(Node().Position(), reach, Spare::Summons).empty()) Detonate();
}

void RelicMineHazard::Detonate() {
    const Vector2 center = Node().Position();
    // A Scale of 0.2 gives 1.98 × 1.2 = 2.376. A critical hit enlarges only the effect below, not
    // this circle.
    const float radius = BaseRadius * (1.0f + _order.Scale);
    const std::vector<BattleUnit*> hit = BattleTargets::InCircle(center, radius, Spare::Summons);
    for (BattleUnit* unit : hit) {
        if (unit->IsDead()) continue;
        CombatImpact::Strike(*unit, _order.Damage, DamageType::Physical, _order.IsCritical,
                             {.Form = RelicDeliveryForm::Mine,
                              .Contact = CombatImpactContactKind::Explosion,
                              .ImpactDir = CombatImpactFeedback::ExplosionRadialDir(center, unit->Node().Position())});
        // The unit was alive just before the strike, so this blast killed it; a blast that kills
        // three calls this three times.
        if (unit->IsDead() && _order.Player) WeaponHits::HealOnKill(*_order.Player);
    }
    RelicMineExplosionVfx::Play(center, radius, _order.IsCritical ? CriticalBlastScale : 1.0f);
    if (GameAudio* audio = GameAudio::Instance()) {
        audio->PlayWeaponExplode(Set);
        if (!hit.empty()) audio->PlayWeaponHit(Set);
    }
    CombatImpactFeedback::NotifyExplosionImpulse(RelicDeliveryForm::Mine, _order.IsCritical, {0.0f, 1.0f});
    Node().Destroy();
}
