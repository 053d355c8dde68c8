/*
 * Fires the equipped weapons by themselves, volley by volley. OnFrame runs the timer down, then
 * TryFireAtNearestEnemy lists the weapons, drops those that can't fire now, turns the hero and
 * fires the rest in order, each after paying for its extra shots. The weapons share one timer;
 * mines beside other weapons also wait for a clock time of their own. The weapon list is built
 * anew from the equipment on each use, so there is no stored list to update when words change.
 */
#include "Battle/Relics/PlayerAutoAttack.h"

#include <algorithm>

#include "Audio/GameAudio.h"
#include "Battle/Player/ManaInsufficientFeedback.h"
#include "Battle/Player/PlayerAttackRecord.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/RelicEquipment.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameEvents.h"
#include "Core/RelicUpgradeEconomy.h"

namespace {

constexpr int MostFiringWeapons = 2;
constexpr float MineIntervalMul = 2.0f;  // mines are laid half as often as others fire
constexpr float ShortestAim = 0.01f;
constexpr float ManaKeptByIdleMines = 0.5f;  // share of the maximum, while no enemy is near
constexpr double ClockRounding = 0.001;

}  // namespace

void PlayerAutoAttack::OnCreate() {
    GameEvents::OnPlayerDefeatPending.Add(this, &PlayerAutoAttack::SuspendCombat);
    GameEvents::OnRunEnded.Add(this, [this](bool) { SuspendCombat(); });
    if (_equipment) _equipment->OnEquipmentChanged.Add(this, &PlayerAutoAttack::PreloadPictures);
    PreloadPictures();
}

void PlayerAutoAttack::PreloadPictures() {
    for (const Weapon& weapon : FiringWeapons()) RelicProjectileArt::Preload(weapon.set->Slug, weapon.tier);
}

void PlayerAutoAttack::SuspendCombat() {
    // OnFrame returns on this before it touches the timer, so the wait goes on where it stopped
    // once ResumeCombat clears it.
    _isSuspended = true;
    if (GameAudio* audio = GameAudio::Instance()) audio->StopAllCombatAudio();
}

void PlayerAutoAttack::OnFrame() {
    if (_isSuspended || BattleGameplayPause::IsFrozen() || !_stats || (_health && _health->IsDead())) return;
    // If the timer ends at -0.01 and the interval is 0.5, the next wait is 0.49. If nothing could
    // fire, the timer goes to 0 and the next frame tries again.
    if (_attackTimer > 0.0f) _attackTimer -= Clock::Delta();
    if (_attackTimer > 0.0f) return;
    // Keeps the overshoot of the timer: as many volleys at every frame rate.
    _attackTimer = TryFireAtNearestEnemy() ? std::max(_attackTimer + GetAttackIntervalSeconds(), 0.0f) : 0.0f;
}

// --- The player's values ---

float PlayerAutoAttack::CoreAttackRange(bool gunFed) const {
    return _stats ? _stats->AttackRangeForDelivery(gunFed) : PlayerStats::BaseAttackRange;
}

Vector2 PlayerAutoAttack::FacingDirection() const {
    const Vector2 facing = _controller ? _controller->LastFacingDirection : Vector2{};
    return facing.NormalizedOr({1.0f, 0.0f}, ShortestAim);
}

PlayerStats::Roll PlayerAutoAttack::RollDamage() const { return _stats->RollWeaponDamage(); }

float PlayerAutoAttack::GetAttackIntervalSeconds() const {
    const std::vector<Weapon> weapons = FiringWeapons();
    if (!_stats || _stats->Totals().TotalAttackSpeed <= 0.0f || weapons.empty()) return 1.0f;
    float speed = _stats->Totals().TotalAttackSpeed * (1.0f + _stats->Totals().WeaponSpeedBonusPercent);
    if (_buffs) speed *= _buffs->LetterAuraSlowMul();

    // Starts at 1, so a slow weapon doesn't slow the volley, and the quickest sets the pace for
    // all. Speed 2 with a bonus of 0.25 and a multiplier of 1.2 gives 3 volleys a second; mines
    // alone wait twice as long, 0.67 seconds.
    float quickest = 1.0f;
    for (const Weapon& weapon : weapons) quickest = std::max(quickest, weapon.set->AttackSpeedMultiplier);
    const float interval = 1.0f / (speed * quickest);
    return std::ranges::all_of(weapons, &Weapon::IsMine) ? interval * MineIntervalMul : interval;
}

// --- A volley ---

std::vector<PlayerAutoAttack::Weapon> PlayerAutoAttack::FiringWeapons() const {
    std::vector<Weapon> weapons;
    if (!_equipment) return weapons;
    const std::vector<std::string>& englishes = _equipment->Englishes();
    for (int n = 1; n <= MostFiringWeapons; ++n) {
        const int index = RelicDeliveryRules::IndexOfNthDelivery(englishes, n);
        if (index < 0) break;
        const RelicDeliveryForm form = RelicDeliveryRules::FormOf(englishes[static_cast<size_t>(index)]);
        // Such a word still uses up one of the two places: if the first has no form, the second
        // fires alone and keeps slot 2.
        if (!WeaponForm::Of(form)) continue;
        const bool isGunFed =
            RelicGunChannel::IsGunFedIndex(englishes, index, _stats && _stats->Totals().GunFeedsSecondDelivery);
        weapons.push_back({.form = WeaponForm::Of(form),
                           .set = &RelicProjectileArt::SetOf(RelicDeliveryRules::SlugOf(form)),
                           .tier = RelicUpgradeEconomy::ClampTier(_equipment->GetEquipped(index)->QualityTier),
                           .slot = n,
                           .isGunFed = isGunFed,
                           .mods = isGunFed && _stats ? _stats->Totals().EquippedGunMods : RelicGunMods{}});
    }
    return weapons;
}

// Keeps the weapons that can fire: those with an enemy in their own reach, and a mine that is due.
bool PlayerAutoAttack::Aim(std::vector<Weapon>& weapons) const {
    // Mines alone are always due, as GetAttackIntervalSeconds has doubled their wait already.
    // Beside others they sit out volleys; the rounding lets a volley that falls on the very moment
    // count.
    const bool isMineDue =
        std::ranges::all_of(weapons, &Weapon::IsMine) || Clock::Now() + ClockRounding >= _mineReadyAt;

    for (Weapon& weapon : weapons) {
        const float range = CoreAttackRange(weapon.isGunFed);
        weapon.reach = {.Range = RelicProjectileArt::ResolveWeaponAttackRange(range, weapon.set->Slug),
                        .IsMelee = weapon.IsBlade()};
        // Looked up for mines too: it gives their direction and decides how much mana they must
        // leave.
        weapon.target = AttackTargets::FindNearest(Node(), weapon.reach);
    }
    std::erase_if(weapons, [isMineDue](const Weapon& weapon) { return weapon.IsMine() ? !isMineDue : !weapon.target; });
    return !weapons.empty();
}

bool PlayerAutoAttack::TryFireAtNearestEnemy() {
    std::vector<Weapon> weapons = FiringWeapons();
    if (!Aim(weapons)) return false;
    TurnTo(weapons);
    for (Weapon& weapon : weapons) {
        if (!StillAims(weapon) || !TryFire(weapon)) continue;
        // The timer is 0 or less here, so this counts from when the volley was due. At 10.00 with
        // -0.01 and an interval of 0.5 the mine is ready at 10.99, just when the volley after next
        // is due.
        if (weapon.IsMine()) _mineReadyAt = Clock::Now() + _attackTimer + MineIntervalMul * GetAttackIntervalSeconds();
    }
    // True even if no weapon could pay, so the full interval passes before the next try.
    return true;
}

// The weapon before it in this volley may have killed its target: then it takes the next nearest.
bool PlayerAutoAttack::StillAims(Weapon& weapon) const {
    if (weapon.IsMine() || (weapon.target && !weapon.target->IsDead())) return true;
    weapon.target = AttackTargets::FindNearest(Node(), weapon.reach);
    return bool(weapon.target);
}

// The hero shows where it fires; a swung blade turns it there. A mine may be laid without any enemy in its reach.
void PlayerAutoAttack::TurnTo(const std::vector<Weapon>& weapons) {
    auto shown = std::ranges::find_if(weapons, &Weapon::IsBlade);
    const bool swingsBlade = shown != weapons.end();
    if (!swingsBlade) shown = std::ranges::find_if(weapons, [](const Weapon& weapon) { return bool(weapon.target); });
    const Vector2 aim = DirectionTo(shown != weapons.end() ? shown->target.Get() : nullptr);
    if (swingsBlade && _controller) _controller->FaceToward(aim);
    if (!_record) return;
    _record->LastFireGameTime = Clock::Now();
    _record->LastFireAimDirection = aim;
    _record->IntervalSeconds = GetAttackIntervalSeconds();
    _record->SwingsBlade = swingsBlade;
}

Vector2 PlayerAutoAttack::DirectionTo(const BattleUnit* target) const {
    if (!target) return FacingDirection();
    return (AttackTargets::AimPoint(*target) - Node().Position()).NormalizedOr({1.0f, 0.0f}, ShortestAim);
}

bool PlayerAutoAttack::TryFire(const Weapon& weapon) {
    // Paid before the roll: without the mana the weapon holds back its ordinary shot too.
    if (!TryPayForExtraShots(weapon)) return false;
    WeaponShot shot{.Attack = *this,
                    .Set = weapon.set,
                    .Tier = weapon.tier,
                    .Slot = weapon.slot,
                    .Target = weapon.target,
                    .Direction = DirectionTo(weapon.target.Get()),
                    .Count = weapon.mods.ResolveProjectileCount(),
                    .Mods = weapon.mods,
                    .IsGunFed = weapon.isGunFed};
    // One roll serves both calls of Fire below: 20 with a multiplier of 1.5 sets a damage of 30
    // for the front shots and the backshots alike.
    const PlayerStats::Roll roll = RollDamage();
    shot.Damage = roll.damage * weapon.set->AttackDamageMultiplier;
    shot.IsCritical = roll.isCritical;
    weapon.form->Fire(shot);

    // Shots to the back are free.
    shot.Count = shot.Mods.ResolveBackshotProjectileCount();
    // Away from where the hero faces, which may differ from the line of the front shots, as TurnTo
    // turns it only for a blade.
    shot.Direction = -FacingDirection();
    shot.IsBackshot = true;
    if (shot.Count > 0) weapon.form->Fire(shot);
    return true;
}

bool PlayerAutoAttack::TryPayForExtraShots(const Weapon& weapon) const {
    const auto cost = static_cast<float>(weapon.mods.ExtraShotMpCost());
    if (cost <= 0.0f) return true;
    // With a maximum of 100, a cost of 10 needs 60 mana in hand while there is no target, but just
    // 10 with one.
    const float kept = weapon.target ? 0.0f : ManaKeptByIdleMines;
    if (_mana && _mana->Mana() - kept * _mana->MaxMana() >= cost && _mana->TryConsume(cost)) return true;
    // Idle mines stay silent, or they would complain at each volley they can't pay for.
    if (weapon.target) ManaInsufficientFeedback::Notify();
    return false;
}
