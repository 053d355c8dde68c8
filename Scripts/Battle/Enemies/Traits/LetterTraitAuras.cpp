#include "Battle/Enemies/Traits/LetterTraitAuras.h"

#include <algorithm>
#include <utility>

#include "Battle/Enemies/LetterTraitTuning.h"
#include "Battle/Feedback/FloatingDamageNumber.h"
#include "Battle/Feedback/HealAuraVfx.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/CombatMitigation.h"
#include "Battle/Units/LetterAuraStatusPips.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Engine/Base/SharedState.h"

using namespace LetterTraitTuning;

namespace {

constexpr float FarFromPlayer = 48.0f;
constexpr float FarSleepSeconds = 0.35f;
constexpr float SmallestRadius = 0.5f;

constexpr float HealNumberSeconds = 0.45f;
constexpr float SmallestHealNumber = 0.5f;

// The enemies as they stood when the first aura of the step asked. In a crowd dozens of auras look through all of them,
// so what they look at lies close together.
struct Crowd {
    struct Member {
        Vector2 place;
        uint32_t id = 0;  // the unit's
        bool isCharmed = false;
        // What it has had in this step. Only the strongest of each counts.
        float slow = -1.0f, empower = -1.0f, speed = -1.0f, healing = -1.0f;
        Ref<BattleUnit> unit;
    };
    int64_t step = -1;
    std::vector<Member> members;  // the oldest first
};
SceneState<Crowd> s_crowd;

std::vector<Crowd::Member>& CrowdOfThisStep() {
    std::vector<Crowd::Member>& members = s_crowd->members;
    if (std::exchange(s_crowd->step, Clock::StepCount()) == Clock::StepCount()) return members;
    members.clear();
    BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
        if (unit.IsDead()) return;
        members.push_back(
            {.place = unit.Node().Position(), .id = unit.Id(), .isCharmed = unit.IsCharmAlly(), .unit = unit});
    });
    std::ranges::sort(members, {}, &Crowd::Member::id);
    return members;
}

}  // namespace

// --- What they share ---

void LetterTraitAura::Begin(float radius, const LetterAuraRingVfx::AuraColors& colors, bool bossPresentation) {
    _radius = std::max(SmallestRadius, radius);
    _ring = LetterAuraRingVfx::CreateAura(Node(), colors, _radius, bossPresentation);
}

void LetterTraitAura::Rest() { _ring->SetActive(false); }

void LetterTraitAura::Step() {
    _ring->SetActive(true);
    if (DistanceToPlayer() <= FarFromPlayer) {
        _farSleepTimer = 0.0f;
    } else {
        _farSleepTimer -= Clock::FixedDelta;
        if (_farSleepTimer > 0.0f) return;
        _farSleepTimer = FarSleepSeconds;
    }
    Apply();
}

bool LetterTraitAura::IsInside(const BattleUnit& unit) const {
    return SqrDistance(unit.Node().Position(), Node().Position()) <= _radius * _radius;
}

template <class Action>
void LetterTraitAura::ForEachEnemyInside(Action action) const {
    const Vector2 center = Node().Position();
    const float sqrRadius = _radius * _radius;
    for (Crowd::Member& member : CrowdOfThisStep()) {
        if (SqrDistance(member.place, center) <= sqrRadius) action(member);
    }
}

// --- Slow ---

void LetterTraitSlowAura::Init(int qualityTier) {
    InitCustom(SlowAuraRadius(qualityTier), SlowAuraPenalty(qualityTier), false);
}

void LetterTraitSlowAura::InitCustom(float radius, float penalty, bool bossPresentation) {
    _penalty = Math::Clamp01(penalty);
    Begin(radius, LetterAuraRingVfx::Slow, bossPresentation);
}

void LetterTraitSlowAura::Apply() {
    auto* buffs = Player().Get<PlayerCombatBuffs>();
    if (buffs && IsInside(Player())) buffs->ApplyLetterAuraSlowPenalty(_penalty, RefreshSeconds);

    BattlePlayerSideThreatQueries::ForEachRegisteredThreat([&](BattleUnit& summon) {
        if (!summon.IsDead() && IsInside(summon)) summon.ApplyAuraSlow(_penalty, RefreshSeconds);
    });

    const auto* stats = Player().Get<PlayerStats>();
    const float burden = stats ? stats->TotalDebuffBurdenReduction() : 0.0f;
    const float onCharmed = CombatMitigation::MitigateDebuffIntensity(_penalty, burden);
    ForEachEnemyInside([&](Crowd::Member& member) {
        if (!member.isCharmed || member.slow >= onCharmed || !member.unit) return;
        member.slow = onCharmed;
        member.unit->Status()->ApplyPlayerSideAuraSlow(onCharmed, RefreshSeconds);
    });
}

// --- Empower ---

void LetterTraitEmpowerAura::Init(int qualityTier) {
    const float bonus = EmpowerAuraBonus(qualityTier);
    InitCustom(EmpowerAuraRadius(qualityTier), bonus, bonus, false);
}

void LetterTraitEmpowerAura::InitCustom(float radius, float allyBonus, float selfBonus, bool bossPresentation) {
    _allyBonus = Math::Clamp01(allyBonus);
    _selfBonus = selfBonus;
    Begin(radius, LetterAuraRingVfx::Empower, bossPresentation);
}

void LetterTraitEmpowerAura::Apply() {
    Unit().Status()->ApplyLetterEmpowerBonus(_selfBonus, RefreshSeconds);
    ForEachEnemyInside([&](Crowd::Member& member) {
        if (member.empower >= _allyBonus || member.id == Unit().Id() || !member.unit) return;
        member.empower = _allyBonus;
        if (auto* status = member.unit->Status()) status->ApplyLetterEmpowerBonus(_allyBonus, RefreshSeconds);
    });
}

// --- Speed ---

void LetterTraitSpeedAura::Init(int qualityTier) {
    InitCustom(SpeedAuraRadius(qualityTier), SpeedAuraBonus(qualityTier), false);
}

void LetterTraitSpeedAura::InitCustom(float radius, float bonus, bool bossPresentation) {
    _bonus = Math::Clamp(bonus, 0.0f, 1.5f);
    Begin(radius, LetterAuraRingVfx::Speed, bossPresentation);
}

void LetterTraitSpeedAura::Apply() {
    ForEachEnemyInside([&](Crowd::Member& member) {
        if (member.speed >= _bonus || member.isCharmed || !member.unit) return;
        member.speed = _bonus;
        if (auto* status = member.unit->Status()) status->ApplyLetterSpeedBonus(_bonus, RefreshSeconds);
    });
}

// --- Heal ---

void LetterTraitHealAura::Init(int qualityTier) {
    InitCustom(HealAuraRadius(qualityTier), HealAuraFracPerSec(qualityTier), 1.0f, false);
}

void LetterTraitHealAura::InitCustom(float radius, float healFracPerSec, float selfHealMul, bool bossPresentation) {
    _healFracPerSec = std::max(0.0f, healFracPerSec);
    _selfHealMul = Math::Clamp01(selfHealMul);
    Begin(radius, LetterAuraRingVfx::Heal, bossPresentation);
}

void LetterTraitHealAura::ShowHealed(Guest& guest) {
    const float healed = std::exchange(guest.pendingHeal, 0.0f);
    if (guest.unit && healed >= SmallestHealNumber) FloatingDamageNumber::ShowHeal(&guest.unit->Node(), healed);
}

void LetterTraitHealAura::Leave(Guest& guest) {
    ShowHealed(guest);
    if (guest.unit) HealAuraVfx::UnregisterOn(&guest.unit->Node());
}

void LetterTraitHealAura::Apply() {
    for (Guest& guest : _guests) guest.isInside = false;
    auto guest = _guests.begin();  // both lists are in the same order
    ForEachEnemyInside([&](Crowd::Member& member) {
        if (member.isCharmed) return;
        while (guest != _guests.end() && guest->id < member.id) ++guest;
        if (guest == _guests.end() || guest->id != member.id) {
            if (!member.unit) return;
            HealAuraVfx::RegisterOn(&member.unit->Node());
            guest = _guests.insert(guest, {.id = member.id, .unit = member.unit});
        }
        guest->isInside = true;

        const float perSecond = _healFracPerSec * (member.id == Unit().Id() ? _selfHealMul : 1.0f);
        if (member.healing >= perSecond || !member.unit) return;
        BattleUnit& unit = *member.unit;
        if (unit.Status() && !unit.Status()->AcceptsHealer(*this, perSecond, RefreshSeconds)) return;
        member.healing = perSecond;
        guest->pendingHeal += unit.HealByMaxHpFraction(perSecond * Clock::FixedDelta);
        LetterAuraStatusPips::EnsureHeal(&unit.Node());
    });
    std::erase_if(_guests, [](Guest& guest) {
        if (!guest.isInside) Leave(guest);
        return !guest.isInside;
    });

    _numberTimer += Clock::FixedDelta;
    if (_numberTimer < HealNumberSeconds) return;
    _numberTimer = 0.0f;
    for (Guest& guest : _guests) ShowHealed(guest);
}

void LetterTraitHealAura::Rest() {
    LetterTraitAura::Rest();
    LetEverybodyGo();
}

void LetterTraitHealAura::LetEverybodyGo() {
    for (Guest& guest : _guests) Leave(guest);
    _guests.clear();
}
