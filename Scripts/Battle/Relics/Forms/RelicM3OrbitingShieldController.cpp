/*
 * Keeps a ring of shields circling the player. OnFrame reads the equipped words and mods anew,
 * rebuilds the ring when their number or scale has changed, and then turns it and updates the arcs
 * between shields. OnLateFrame adds the pulse of struck shields and hurts units in contact. Shots
 * come in from outside through the static Block, which finds the ring by way of s_shields.
 * Turning, blocking and hurting all share each shield's `place`, which is relative to the player.
 */
#include "Battle/Relics/Forms/RelicM3OrbitingShieldController.h"

#include <algorithm>

#include <fmt/format.h>

#include "Audio/GameAudio.h"
#include "Battle/Feedback/EightWays.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Relics/Forms/RelicM3ShieldBlockEffect.h"
#include "Battle/Relics/RelicProjectileArcLink.h"
#include "Battle/Relics/WeaponForm.h"
#include "Battle/Relics/WeaponHits.h"
#include "Battle/Units/BattleTargets.h"
#include "Battle/Units/CombatKnockback.h"
#include "Battle/Units/ShotShields.h"
#include "Battle/Units/UnitBody.h"
#include "Core/BattleGameplayPause.h"
#include "Core/RelicUpgradeEconomy.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Resources/Resources.h"
#include "Word/RelicDeliveryRules.h"

namespace {

constexpr float OrbitRadius = 3.45125f;  // at the base attack range
constexpr float ShieldWidth = 2.2425f;
constexpr float OrbitSpeedDegPerSec = 144.0f;
constexpr float SlowestSpeedMul = 0.2f, NoAttackSpeed = 0.01f;
constexpr float BlockRadiusOfWidth = 0.72f;
constexpr float BlockSampleSpacing = 0.18f;
constexpr int MostBlockSamples = 48;

constexpr float DamageRadiusOfBlock = 1.15f;
constexpr float DamageAtkCoeff = 2.2f, DamagePerTier = 0.18f;
constexpr float HitCooldownSec = 0.5f;
constexpr float KnockbackDistance = 1.2f;
constexpr size_t ManyHitTimes = 64;

constexpr int OrderBehindPlayer = 48, OrderInFrontOfPlayer = 52;
constexpr const char* FacePath = "Art/VFX/RelicProjectiles/fx_melee_m3_shield_{}_q{}";

constexpr float PulseSeconds = 0.32f, PulseRise = 0.35f;
constexpr float PulseGrowth = 0.85f;
constexpr Color PulseTint{0.55f, 0.95f, 1.0f};

SceneState<Ref<RelicM3OrbitingShieldController>> s_shields;

}  // namespace

const WeaponForm WeaponForms::OrbitShield;  // never fires

// --- How many, how large, how strong ---

int RelicM3OrbitingShieldController::ResolveFaceCount(const Sources& sources, const RelicGunMods& mods) {
    // With one naked and two gun-fed words, one backshot, a conjunction factor of 2 and one extra
    // projectile, the gun-fed part is 1 + 2 * (2 + 1) = 7, cut to 6. The naked one makes 7 again,
    // so the sum is capped once more. The mods do nothing without a gun-fed word.
    int count = sources.naked;
    if (sources.gunFed > 0) {
        count += std::min(MaxShields,
                          std::max(0, mods.BackshotCount) +
                              std::max(1, mods.ConjunctionMul) * (sources.gunFed + std::max(0, mods.ExtraProjectiles)));
    }
    return std::min(count, MaxShields);
}

RelicM3OrbitingShieldController::Sources RelicM3OrbitingShieldController::FindSources() const {
    Sources sources;
    // No equipment means no sources and so no shields, which is why OnFrame may use _equipment
    // once it knows that there are some.
    if (!_equipment) return sources;
    const std::vector<std::string>& words = _equipment->Englishes();
    for (int i = 0; i < static_cast<int>(words.size()); ++i) {
        const bool isShield =
            RelicDeliveryRules::FormOf(words[static_cast<size_t>(i)]) == RelicDeliveryForm::OrbitShield;
        if (!isShield || !RelicDeliveryRules::CanFireAt(i, words)) continue;
        const bool isGunFed =
            RelicGunChannel::IsGunFedIndex(words, i, _stats && _stats->Totals().GunFeedsSecondDelivery);
        ++(isGunFed ? sources.gunFed : sources.naked);
        // Both kinds of words count towards the tier, and the highest one sets the damage of the
        // whole ring.
        sources.tier = std::max(sources.tier, RelicUpgradeEconomy::ClampTier(_equipment->GetEquipped(i)->QualityTier));
    }
    return sources;
}

Vector2 RelicM3OrbitingShieldController::Center() const { return Node().Position(); }

// A weapon scale of 0.5 makes a shield 3.36 wide instead of 2.24. The radii for blocking and
// hurting grow along with it.
float RelicM3OrbitingShieldController::Width() const { return ShieldWidth * (1.0f + _mods.WeaponScale()); }

float RelicM3OrbitingShieldController::BlockRadius() const { return Width() * BlockRadiusOfWidth; }

float RelicM3OrbitingShieldController::ContactDamage() const {
    if (!_stats) return 0.0f;
    // An attack of 10 at tier 3 gives 10 * 2.2 * 1.36 = 29.9. Tier 1 adds nothing.
    return std::max(0.0f, _stats->WeaponAtk()) * DamageAtkCoeff *
           (1.0f + DamagePerTier * static_cast<float>(_sources.tier - 1));
}

// The player's attack speed turns strengthened shields faster.
float RelicM3OrbitingShieldController::TurningSpeed() const {
    if (!_stats) return 1.0f;
    const float attackSpeed = _stats->Totals().TotalAttackSpeed;
    // An attack speed of 0.01 or less counts as none and becomes 1, while 0.1 is raised to 0.2.
    // The weapon speed bonus applies to naked shields too. At 1.5 without a bonus the ring turns
    // 216 degrees a second.
    return std::max(SlowestSpeedMul, _sources.gunFed > 0 && attackSpeed > NoAttackSpeed ? attackSpeed : 1.0f) *
           (1.0f + _stats->Totals().WeaponSpeedBonusPercent);
}

// --- The ring ---

void RelicM3OrbitingShieldController::OnEnable() {
    *s_shields = *this;
    // Block is static, so it can be stored as a plain function and looks up the current ring at
    // each call.
    ShotShields::Block = &Block;
}

// With the list empty, Block lets shots pass even though it stays registered.
void RelicM3OrbitingShieldController::OnDisable() { Clear(); }

void RelicM3OrbitingShieldController::OnFrame() {
    _sources = FindSources();
    // The mods belong to the ring, not to a shield: one gun-fed word is enough for naked shields
    // to grow and link with the others.
    _mods = _stats && _sources.gunFed > 0 ? _stats->Totals().EquippedGunMods : RelicGunMods{};
    const int count = ResolveFaceCount(_sources, _mods);
    // A new scale needs a rebuild, since Show fits the picture to the width only when it sets a
    // new face. Rebuilding in every frame would cut off running pulses.
    if (count != static_cast<int>(_shields.size()) || std::abs(_mods.ScalePercent - _builtScale) > 0.001f) Build(count);
    if (_shields.empty()) return;
    LoadFaces(RelicUpgradeEconomy::ClampTier(_equipment->GetEquipped(0)->QualityTier));
    Turn(Clock::Delta());
    SyncArcs();
}

void RelicM3OrbitingShieldController::Build(int count) {
    Clear();
    _builtScale = _mods.ScalePercent;
    for (int i = 0; i < count; ++i) {
        SceneNode& node = UnitBody::CreateOverlay("M3OrbitingShield", Node());
        node.Add<SpriteView>();
        // Spread evenly: three shields stand at 0, 120 and 240 degrees.
        _shields.push_back({.node = node, .angle = 360.0f * static_cast<float>(i) / static_cast<float>(count)});
    }
}

void RelicM3OrbitingShieldController::Clear() {
    for (const Shield& shield : _shields) {
        if (shield.node) shield.node->Destroy();
    }
    _shields.clear();
    // Makes SyncArcs see a change after a rebuild, so that linked shields are registered with
    // their new nodes.
    _arcDamage = _arcPercent = 0.0f;
}

// The player's range widens the ring of strengthened shields.
void RelicM3OrbitingShieldController::Turn(float delta) {
    _phase = Math::Repeat(_phase + TurningSpeed() * OrbitSpeedDegPerSec * delta, 360.0f);
    const float range =
        _stats && _sources.gunFed > 0 ? _stats->AttackRangeForDelivery(true) : PlayerStats::BaseAttackRange;
    // A range of 1.5 times the base one widens the ring from 3.45 to 5.18. The lower bound keeps
    // the radius above zero.
    const float radius = std::max(0.01f, range / PlayerStats::BaseAttackRange) * OrbitRadius;
    for (Shield& shield : _shields) {
        shield.place = Math::DirectionOf(_phase + shield.angle) * radius;
        Show(shield);
    }
}

void RelicM3OrbitingShieldController::Show(Shield& shield) {
    shield.node->SetPosition(Vector3{Center() + shield.place});
    const int side = EightWays::Of(shield.place);
    auto* view = shield.node->Get<SpriteView>();
    view->SetSortingOrder(side >= 3 && side <= 5 ? OrderBehindPlayer : OrderInFrontOfPlayer);
    const SpritePtr& face = _faces[static_cast<size_t>(side)];
    // The picture changes only when the shield passes into another of the eight directions.
    // Without a face for it, the previous one stays.
    if (!face || face == view->GetSprite()) return;
    view->SetSprite(face);
    Pictures::FitWorldWidth(*view, Width());
    // Pulse multiplies this fitted scale, so swelling doesn't add up from frame to frame.
    shield.scale = shield.node->LocalScale().x;
}

void RelicM3OrbitingShieldController::LoadFaces(int tier) {
    // Stores the new tier and compares the old one in a single step, so the sprites are loaded
    // only when the tier changes.
    if (std::exchange(_facesTier, tier) == tier) return;
    for (size_t side = 0; side < _faces.size(); ++side) {
        _faces[side] = Resources::LoadSprite(fmt::format(fmt::runtime(FacePath), EightWays::Names[side], tier));
        // A direction without a picture at this tier borrows the one of tier 1.
        if (!_faces[side])
            _faces[side] = Resources::LoadSprite(fmt::format(fmt::runtime(FacePath), EightWays::Names[side], 1));
    }
}

void RelicM3OrbitingShieldController::SyncArcs() {
    const int count = static_cast<int>(_shields.size());
    const bool areLinked = RelicProjectileArcRules::CanLinkOrbitShields(count, _mods.ProjectileArcDpsPercent);
    const float damage = areLinked ? ContactDamage() : 0.0f;
    const float percent = areLinked ? _mods.ProjectileArcDpsPercent : 0.0f;
    // Tiny changes aren't worth registering all shields again. When the link falls away both
    // values drop to 0, and the shields are registered once more with nothing to deal.
    if (std::abs(damage - _arcDamage) < 0.05f && std::abs(percent - _arcPercent) < 0.00001f) return;
    _arcDamage = damage;
    _arcPercent = percent;
    // One volley for the whole ring, with the index giving the order of the shields in it.
    const int volley = RelicProjectileArcHub::AllocPersistentVolley();
    for (int i = 0; i < count; ++i) {
        SceneNode& node = *_shields[static_cast<size_t>(i)].node;
        RelicProjectileArcLink::Unregister(node);
        RelicProjectileArcLink::Register({.Node = node,
                                          .VolleyId = volley,
                                          .SpawnIndex = i,
                                          .WeaponDamage = damage,
                                          .DpsPercent = percent,
                                          .ClosedRing = count > 2});
    }
}

// --- Stopping shots ---

bool RelicM3OrbitingShieldController::Block(Vector2 from, Vector2 to, bool isHit) {
    RelicM3OrbitingShieldController* ring = s_shields->Get();
    Shield* shield = ring ? ring->FindOnWay(from, to) : nullptr;
    if (!shield) return false;
    // A caller that passes false only learns whether a shield is in the way, without pulse, flash
    // or sound.
    if (!isHit) return true;
    shield->pulseLeft = PulseSeconds;
    RelicM3ShieldBlockEffect::Spawn(*shield->node);
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayWeaponM3Block();
    return true;
}

RelicM3OrbitingShieldController::Shield* RelicM3OrbitingShieldController::FindOnWay(Vector2 from, Vector2 to) {
    if (_shields.empty()) return nullptr;
    const float radius = BlockRadius();
    // A way of 1 gives six steps and so seven points. The lower bound of 1 prevents a division by
    // zero when both ends are the same; beyond 8.64 the 48 steps simply get longer.
    const int steps = Math::Clamp(Math::CeilToInt(Distance(from, to) / BlockSampleSpacing), 1, MostBlockSamples);
    for (int i = 0; i <= steps; ++i) {
        const Vector2 point = from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)) - Center();
        for (Shield& shield : _shields) {
            // The points run from `from` onwards, so the first match is a shield that the shot
            // meets early on its way.
            if (SqrDistance(point, shield.place) <= radius * radius) return &shield;
        }
    }
    return nullptr;
}

void RelicM3OrbitingShieldController::OnLateFrame() {
    // Has to follow OnFrame, where Show puts the shield back in its plain place and would wipe out
    // the tremble.
    for (Shield& shield : _shields) Pulse(shield, Clock::Delta());
    HurtWhoTouches();
}

// Swells, lights up and trembles for a moment.
void RelicM3OrbitingShieldController::Pulse(Shield& shield, float delta) const {
    if (shield.pulseLeft <= 0.0f) return;
    shield.pulseLeft -= delta;
    const float age = 1.0f - Math::Clamp01(shield.pulseLeft / PulseSeconds);
    // Rises over the first 35 % of the pulse, about 0.11 s, and falls over the rest. At the very
    // end the level is 0, which gives the shield back its own scale, place and color.
    const float level = age < PulseRise ? Math::SmoothStep(0.0f, 1.0f, age / PulseRise)
                                        : Math::SmoothStep(1.0f, 0.0f, (age - PulseRise) / (1.0f - PulseRise));
    // Wrapped at 60 s so that the float stays precise enough for the fast sines.
    const auto time = static_cast<float>(std::fmod(Clock::RealNow(), 60.0));
    const Vector2 tremble{std::sin(70.0f * time) * 0.08f, std::cos(90.0f * time) * 0.07f};
    shield.node->SetPosition(Vector3{Center() + shield.place + tremble * level});
    shield.node->SetLocalScale(shield.scale * (1.0f + PulseGrowth * level));
    shield.node->Get<SpriteView>()->SetColor(Math::Lerp(Color::White, PulseTint, PulseGrowth * level));
}

// --- Hurting ---

void RelicM3OrbitingShieldController::HurtWhoTouches() {
    const float damage = ContactDamage();
    // Without stats the damage is 0, so Hurt is reached only when _stats exists.
    if (BattleGameplayPause::IsFrozen() || damage <= 0.01f) return;
    const float radius = BlockRadius() * DamageRadiusOfBlock;
    for (const Shield& shield : _shields) {
        // Uses the plain place on the ring, so the tremble of a pulse doesn't shift where the
        // shield hurts.
        const Vector2 place = Center() + shield.place;
        for (BattleUnit* unit : BattleTargets::InCircle(place, radius, Spare::Charmed | Spare::Summons)) {
            // The wait belongs to the unit and not to the shield: a unit that two shields touch at
            // once is hurt by one of them, then by none for 0.5 s.
            const auto known = _nextHitAt.find(unit->Id());
            const bool isReady = known == _nextHitAt.end() || Clock::Now() >= known->second;
            if (isReady && !unit->IsDead()) Hurt(*unit, place, damage);
        }
    }
    if (_nextHitAt.size() <= ManyHitTimes) return;
    // An entry whose time has passed means the same as none, so removing it changes nothing but
    // the size of the map.
    std::erase_if(_nextHitAt, [](const auto& entry) { return entry.second <= Clock::Now(); });
}

void RelicM3OrbitingShieldController::Hurt(BattleUnit& unit, Vector2 shield, float damage) {
    _nextHitAt[unit.Id()] = Clock::Now() + HitCooldownSec;
    const PlayerStats::Roll roll = _stats->RollOutgoingDamage(damage);
    const Vector2 place = unit.Node().Position();
    WeaponHits::Strike(
        Node(), unit, {.Damage = roll.damage, .IsCritical = roll.isCritical},
        {.Form = RelicDeliveryForm::OrbitShield, .ImpactDir = (place - shield).NormalizedOr({1.0f, 0.0f}, 0.003f)});
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayWeaponHit("m3");
    if (unit.IsDead()) return;
    // The push goes away from the player, whereas the impact direction above goes away from the
    // shield. A bonus of 0.5 pushes 1.8 far, and a negative one doesn't shorten the 1.2.
    CombatKnockback::ApplyDisplacement(&unit.Node(), (place - Center()).NormalizedOr({1.0f, 0.0f}, 0.01f),
                                       KnockbackDistance * (1.0f + std::max(0.0f, _stats->Totals().KnockbackBonus)));
}
