/*
 * Finds a place for a turret, plays its arrival and runs it until it falls. ResolvePlacementPoint
 * proposes a point and CanPlaceAt judges it; Create then stores the owner and level before Build,
 * which derives the stats from them. From there OnFrame spends the lifetime and fires shells,
 * while OnFixedStep takes damage from enemies that touch it. Running out of time and running out
 * of health both end in Fall, and IsDead keeps the other methods from acting after that.
 */
#include "Battle/Summons/SummonTurretUnit.h"

#include "Audio/SkillAudio.h"
#include "Battle/Feedback/FloatingDamageNumber.h"
#include "Battle/Feedback/MonsterHpBar.h"
#include "Battle/Feedback/SkillVfxArt.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Summons/TurretMortarShell.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/CharacterBlockerIdentity.h"
#include "Battle/Units/CombatMitigation.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Core/RelicDurationRules.h"
#include "Core/SkillRules.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/PhysicsBody.h"
#include "UI/UiPalette.h"

namespace {

constexpr float NearestToPlayer = 0.65f;
constexpr float WaySample = 0.12f;

constexpr float PictureWidth = 2.76f;
constexpr int PictureOrder = 46;
constexpr Vector2 Muzzle{0.0f, 1.23f};  // in the picture's own space
constexpr Vector2 ContactBoxSize{1.58f, 1.58f};
constexpr MonsterHpBar::Look HpBar{
    .width = 1.25f, .height = 0.09f, .offsetY = 1.72f, .fill = Color{0.55f, 0.72f, 0.88f}};

constexpr float ShootRange = 16.0f;
constexpr float ResistShare = 0.65f;
constexpr float ContactCooldown = 0.55f, ContactGap = 0.05f, ContactBoxShare = 0.95f;
constexpr float OutrightKill = 1e9f;
constexpr float FallBurstShare = 0.55f;  // of a shell's blast

constexpr float PopSeconds = 0.38f, PopStartScale = 0.25f;

// The picture hangs under a node of its own, so that the bars keep their size.
SceneNode& AddPicture(SceneNode& unit) {
    SceneNode& node = SceneNode::Create("TurretUnit", &unit);
    if (const SpritePtr picture = SkillVfxArt::LoadSummonTurretUnit()) {
        auto& view = node.Add<SpriteView>();
        view.SetSprite(picture);
        view.SetSortingOrder(PictureOrder);
        Pictures::FitWidth(view, PictureWidth);
    } else {
        Pictures::FlatQuad(node, 0.4f, 0.4f, UiPalette::RelicPressed).SetSortingOrder(PictureOrder);
    }
    return node;
}

// Grows a picture of the turret from a quarter of its size to full size, then removes itself and
// reports back.
class DeployPop : public Component {
public:
    std::function<void()> onComplete;

    void OnCreate() override {
        AddPicture(Node());
        Node().SetLocalScale(PopStartScale);
    }
    void OnFrame() override {
        _elapsed += Clock::Delta();
        const float rest = 1.0f - Math::Clamp01(_elapsed / PopSeconds);
        // The sine term runs a little ahead of the easing and vanishes at both ends, so the growth
        // finishes at full size. Halfway through, rest is 0.5, eased 0.75 and overshoot about
        // 0.81, which gives a scale of about 0.85.
        const float eased = 1.0f - rest * rest;
        const float overshoot = eased + 0.08f * std::sin(eased * Math::Pi);
        Node().SetLocalScale(PopStartScale + (1.0f - PopStartScale) * Math::Clamp01(overshoot));
        if (rest > 0.0f) return;
        Node().Destroy();
        // The callback must be set, since calling an empty std::function throws.
        onComplete();
    }

private:
    float _elapsed = 0.0f;
};

}  // namespace

// --- Placing ---

Vector2 SummonTurretUnit::ResolvePlacementPoint(Vector2 aimPoint, Vector2 playerPos, const BattleMap* map) {
    // Walks from the player towards the aimed place in steps of 0.12 and stops one step before the
    // first blocked sample. If the probe at 1.01 is the first blocked one, the turret goes to
    // 0.89. Without a map nothing counts as blocked.
    const Vector2 way = aimPoint - playerPos;
    const float length = way.Length();
    if (length < 0.001f) return playerPos;
    const Vector2 direction = way / length;
    float free = length;
    for (float probe = NearestToPlayer; map && probe < length; probe += WaySample) {
        if (map->IsWalkableForMovement(playerPos + direction * probe)) continue;
        free = probe - WaySample;
        break;
    }
    // The samples rarely hit the aimed place itself, so it gets a test of its own. An unchanged
    // length means that the loop met no obstacle.
    if (map && free == length && !map->IsWalkableForMovement(aimPoint)) free = length - WaySample;
    // The minimum distance wins over everything else: an aim at 0.3 is pushed out to 0.65. If the
    // very first probe is blocked, the result is that blocked point, so callers still have to ask
    // CanPlaceAt.
    return playerPos + direction * std::max(NearestToPlayer, free);
}

bool SummonTurretUnit::CanPlaceAt(Vector2 point, Vector2 playerPos, const BattleMap* map) {
    if (map && !map->IsWalkableForMovement(point)) return false;
    // The small allowance keeps a point that was put at exactly the minimum distance from failing
    // through rounding.
    return Distance(point, playerPos) >= NearestToPlayer - 0.001f;
}

void SummonTurretUnit::PlayDeployPop(Vector2 place, std::function<void()> onComplete) {
    SceneNode& node = SceneNode::Create("TurretDeployPop");
    node.SetPosition(place);
    node.Add<DeployPop>().onComplete = std::move(onComplete);
}

SummonTurretUnit& SummonTurretUnit::Create(Vector2 place, PlayerStats& owner, int level) {
    SceneNode& node = SceneNode::Create("SummonTurret");
    node.SetPosition(place);
    auto& turret = node.Add<SummonTurretUnit>();
    turret._owner = owner;
    turret._level = level;
    turret.Build();
    return turret;
}

// Defence, resistance, health and lifetime are taken from the owner's stats and the level once,
// here. Only the attack is worked out again later.
void SummonTurretUnit::Build() {
    Node().Add<PhysicsBody>();
    Node().Add<BoxCollider>().SetSize(ContactBoxSize);
    CharacterBlockerIdentity::Ensure(&Node(), CharacterBlockerIdentity::Kind::Turret);
    _hp = _maxHp = SummonRules::ResolveTurretMaxHp(_level);
    _def = _owner->Totals().TotalDef * SummonRules::ResolveTurretDefMultiplier(_level);
    _resist = _owner->Totals().TotalResist * ResistShare;
    _lifeRemaining =
        RelicDurationRules::Scale(SummonRules::ResolveTurretDuration(_level), _owner->Totals().TotalDurationPercent);
    OnOwnerStatsChanged();
    _picture = AddPicture(Node());
    MonsterHpBar::Create(*this, HpBar);
    BattlePlayerSideThreatQueries::RegisterTurret(this);
}

void SummonTurretUnit::OnOwnerStatsChanged() {
    // Without an owner the turret goes on with the last attack it had.
    if (!_owner) return;
    _atk = SummonRules::ResolveSummonAttack(_owner->Totals().TotalAtk, SummonRules::ResolveTurretInherit(_level),
                                            _owner->Totals().SummonDamageBonusPercent);
}

// --- Fighting ---

void SummonTurretUnit::OnFrame() {
    // While the game clock stands still, neither the lifetime nor the wait for the next shot moves
    // on.
    if (IsDead() || Clock::Delta() <= 0.0f) return;
    OnOwnerStatsChanged();  // new equipment changes the attack at once
    _lifeRemaining -= Clock::Delta();
    if (_lifeRemaining <= 0.0f) return Fall();
    _untilShot -= Clock::Delta();
    if (_untilShot > 0.0f) return;
    if (const BattleUnit* target = FindNearestHostile()) {
        // Keeps up to a frame of delay, so that it shoots equally often at every frame rate. Waiting saves up no shots.
        _untilShot = std::max(_untilShot, -Clock::Delta()) + SummonRules::ResolveTurretShootInterval(_level);
        Shoot(*target);
    }
}

// The limit starts at the squared range, so one comparison tests both the range and whether a unit
// is nearer than the best so far. A unit at exactly 16 is out of range, and of two equally near
// ones the first visited stays. Null means that there is nobody to shoot at.
BattleUnit* SummonTurretUnit::FindNearestHostile() const {
    BattleUnit* nearest = nullptr;
    float best = ShootRange * ShootRange;
    const Vector2 here = Node().Position();
    BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
        const float distance = SqrDistance(unit.Node().Position(), here);
        if (distance >= best || !MonsterCombatState::IsHostileToCharmAllies(&unit)) return;
        best = distance;
        nearest = &unit;
    });
    return nearest;
}

void SummonTurretUnit::Shoot(const BattleUnit& target) {
    // The sprite view exists only if the picture was loaded. Then the muzzle is converted from the
    // picture's space; for the plain square the same offset is added to the turret's position.
    const bool isDrawn = _picture->Get<SpriteView>() != nullptr;
    const Vector2 muzzle = isDrawn ? _picture->ToWorld(Muzzle) : Vector2(Node().Position()) + Muzzle;
    SkillAudio::PlayTurretFire();
    // The shell gets the target's position and the attack as they are now. Later changes to either
    // don't reach it.
    TurretMortarShell::Launch(muzzle, target.Node().Position(), _atk,
                              SummonRules::ResolveTurretExplosionRadius(_level));
}

void SummonTurretUnit::OnFixedStep() {
    if (IsDead()) return;
    _untilContact -= Clock::Delta();
    if (_untilContact > 0.0f) return;
    const float damage = StrongestContact();
    if (damage <= 0.0f) return;
    // The pause starts only after a contact that hurts. Until then, every fixed step looks again,
    // so the first touch counts at once.
    _untilContact = ContactCooldown;
    TakeDamage(damage, DamageType::Physical, false);
}

// Enemies don't add up: if three press against it with 5, 8 and 3, the result is 8. Zero means no
// contact.
float SummonTurretUnit::StrongestContact() const {
    const auto* body = Get<Collider>();
    float strongest = 0.0f;
    // The box asked for is slightly smaller than the collider, about 1.5 to a side, and the query
    // can return the turret's own collider, which is passed over. What remains must also lie
    // within the contact gap.
    for (const Collider* other : Physics::OverlapBox(Node().Position(), ContactBoxSize * ContactBoxShare)) {
        const BattleUnit* unit = other == body ? nullptr : BattleUnits::Of(other);
        if (!unit || unit->IsDead() || unit->IsCharmAlly() || body->DistanceTo(*other) > ContactGap) continue;
        strongest = std::max(strongest, unit->ContactDamage());
    }
    return strongest;
}

void SummonTurretUnit::TakeDamage(float amount, DamageType damageType, bool isCritical) {
    if (IsDead()) return;
    // Such amounts skip mitigation, so no defence can keep the turret standing.
    if (amount >= OutrightKill) return Fall();
    const float mitigated = DamageCalculator::ApplyMitigation(amount, damageType, _def, _resist);
    _hp -= mitigated;
    FloatingDamageNumber::Show(&Node(), mitigated, damageType, isCritical);
    if (IsDead()) Fall();
}

void SummonTurretUnit::Fall() {
    // A turret whose time has run out may still have health. Setting it to zero makes IsDead true
    // at once, so further hits, shots or contacts can't bring it here a second time.
    _hp = 0.0f;
    TurretMortarShell::ShowExplosion(Node().Position(),
                                     FallBurstShare * SummonRules::ResolveTurretExplosionRadius(_level));
    Node().Destroy();
}
