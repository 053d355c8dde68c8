// The letters o, q, s and t: each works on everybody in a circle around it, itself included, and shows the circle. An
// effect lasts a moment and is renewed in every step, so it ends by itself when somebody leaves or the letter dies.
#include <algorithm>
#include <utility>
#include <vector>

#include "Battle/Enemies/BossLetterTraitScaled.h"
#include "Battle/Enemies/LetterAuraRingVfx.h"
#include "Battle/Enemies/LetterMonster.h"
#include "Battle/Enemies/LetterTrait.h"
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
// Far from the player an aura sleeps this long between two applications, which saves work where
// nobody is near.
constexpr float FarSleepSeconds = 0.35f;
constexpr float SmallestRadius = 0.5f;

// Healing is gathered for this long and shown as one number, not as one in every step.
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
        float slow = -1.0f, empower = -1.0f, speed = -1.0f;
        // The unit may disappear after the list was made, so every user tests this first.
        Ref<BattleUnit> unit;
    };
    // Matches no real step, so the first aura to ask fills the list.
    int64_t step = -1;
    std::vector<Member> members;  // the oldest first
};
// Shared by all auras of the scene, as are the marks in it. That is how one aura knows what
// another has already given.
SceneState<Crowd> s_crowd;

// Fills the list once a step and hands the same one to every aura after that. Places and charm are
// those of the first call, and a unit that appears later in the step is seen in the next.
std::vector<Crowd::Member>& CrowdOfThisStep() {
    std::vector<Crowd::Member>& members = s_crowd->members;
    // The exchange stores the present step and returns the one before. In step 101 the first aura
    // gets 100 back and refills the list; the second gets 101 and takes the list as it is, with
    // its marks.
    if (std::exchange(s_crowd->step, Clock::StepCount()) == Clock::StepCount()) return members;
    members.clear();
    BattleEnemyRegistry::ForEach([&members = members](BattleUnit& unit) {
        if (unit.IsDead()) return;
        members.push_back(
            {.place = unit.Node().Position(), .id = unit.Id(), .isCharmed = unit.IsCharmAlly(), .unit = unit});
    });
    // The heal aura walks through this list and its own guests side by side, which works only
    // while both are sorted by id.
    std::ranges::sort(members, {}, &Crowd::Member::id);
    return members;
}

class LetterTraitAura : public LetterTrait {
protected:
    // Must be longer than a physics step, or the effect would lapse before it is renewed.
    static constexpr float RefreshSeconds = 0.15f;

    // Once, after which the aura works. Bosses show theirs larger.
    void Begin(float radius, const LetterAuraRingVfx::AuraColors& colors, bool bossPresentation);
    // Final, so that no aura gets around the sleep far from the player. What an aura does belongs
    // in Apply.
    void Step() final;
    void Rest() override;
    virtual void Apply() = 0;

    bool IsInside(const BattleUnit& unit) const;
    template <class Action>
    void ForEachEnemyInside(Action action) const;

private:
    float _radius = 0.0f;
    float _farSleepTimer = 0.0f;
    Ref<SceneNode> _ring;
};

// o: slows the player, the summons, and monsters that fight for the player.
class LetterTraitSlowAura : public LetterTraitAura {
public:
    void Init(float radius, float penalty, bool bossPresentation);

protected:
    void Apply() override;

private:
    float _penalty = 0.0f;
};

// q: makes enemies hit harder.
class LetterTraitEmpowerAura : public LetterTraitAura {
public:
    void Init(float radius, float allyBonus, float selfBonus, bool bossPresentation);

protected:
    void Apply() override;

private:
    float _allyBonus = 0.0f, _selfBonus = 0.0f;
};

// s: makes enemies faster.
class LetterTraitSpeedAura : public LetterTraitAura {
public:
    void Init(float radius, float bonus, bool bossPresentation);

protected:
    void Apply() override;

private:
    float _bonus = 0.0f;
};

// t: heals enemies.
class LetterTraitHealAura : public LetterTraitAura {
public:
    void Init(float radius, float healFracPerSec, float selfHealMul, bool bossPresentation);

    // The guests have heal effects registered on their nodes, which would otherwise outlast the
    // letter.
    void OnDestroy() override { LetEverybodyGo(); }

protected:
    void Apply() override;
    void Rest() override;

private:
    // A unit inside, and how much it was healed since the last number over it.
    struct Guest {
        // Kept beside the reference, so that the order of the list holds even when the unit is
        // gone.
        uint32_t id = 0;  // the unit's
        Ref<BattleUnit> unit;
        float pendingHeal = 0.0f;
        bool isInside = true;
    };
    static void ShowHealed(Guest& guest);
    static void Leave(Guest& guest);
    void LetEverybodyGo();

    float _healFracPerSec = 0.0f, _selfHealMul = 1.0f;
    float _numberTimer = 0.0f;
    std::vector<Guest> _guests;  // the oldest first
};

// --- What they share ---

void LetterTraitAura::Begin(float radius, const LetterAuraRingVfx::AuraColors& colors, bool bossPresentation) {
    // Even a radius of zero or less leaves a small circle. The ring is made from this value too,
    // not from the one asked for.
    _radius = std::max(SmallestRadius, radius);
    _ring = LetterAuraRingVfx::CreateAura(Node(), colors, _radius, bossPresentation);
}

void LetterTraitAura::Rest() { _ring->SetActive(false); }

void LetterTraitAura::Step() {
    // Undoes what Rest did. It comes before the distance check, so the ring also shows in the
    // steps that are slept through.
    _ring->SetActive(true);
    if (DistanceToPlayer() <= FarFromPlayer) {
        // A timer at zero lets the first step after going far apply at once.
        _farSleepTimer = 0.0f;
    } else {
        // With steps of 0.02 s, 17 are skipped after an application and the 18th applies again.
        _farSleepTimer -= Clock::FixedDelta;
        if (_farSleepTimer > 0.0f) return;
        _farSleepTimer = FarSleepSeconds;
    }
    Apply();
}

bool LetterTraitAura::IsInside(const BattleUnit& unit) const {
    // Compares squares and so needs no root; exactly on the edge counts as inside. It takes the
    // unit's present place, whereas enemies are judged by the place noted in the crowd.
    return SqrDistance(unit.Node().Position(), Node().Position()) <= _radius * _radius;
}

template <class Action>
void LetterTraitAura::ForEachEnemyInside(Action action) const {
    const Vector2 center = Node().Position();
    const float sqrRadius = _radius * _radius;
    // Charmed monsters and the letter itself are passed on like all others; each action sorts out
    // whom it wants. Members come by reference, because the actions leave their marks in them.
    for (Crowd::Member& member : CrowdOfThisStep()) {
        if (SqrDistance(member.place, center) <= sqrRadius) action(member);
    }
}

// --- Slow ---

void LetterTraitSlowAura::Init(float radius, float penalty, bool bossPresentation) {
    _penalty = Math::Clamp01(penalty);
    Begin(radius, LetterAuraRingVfx::Slow, bossPresentation);
}

void LetterTraitSlowAura::Apply() {
    auto* buffs = Player().Get<PlayerCombatBuffs>();
    // Without the buffs component the player is left out, and the rest of the aura still works.
    if (buffs && IsInside(Player())) buffs->ApplyLetterAuraSlowPenalty(_penalty, RefreshSeconds);

    BattlePlayerSideThreatQueries::ForEachRegisteredThreat([&](BattleUnit& summon) {
        if (!summon.IsDead() && IsInside(summon)) summon.ApplyAuraSlow(_penalty, RefreshSeconds);
    });

    const auto* stats = Player().Get<PlayerStats>();
    const float burden = stats ? stats->TotalDebuffBurdenReduction() : 0.0f;
    // Worked out once, as it is the same for every charmed monster: the penalty after the player's
    // own burden reduction, which is 0 without stats.
    const float onCharmed = CombatMitigation::MitigateDebuffIntensity(_penalty, burden);
    ForEachEnemyInside([&](Crowd::Member& member) {
        // The marks start at −1, so the first aura passes even with a penalty of 0. After one of
        // 0.2 another of 0.3 still applies, but a second one of 0.3 or less is skipped.
        if (!member.isCharmed || member.slow >= onCharmed || !member.unit) return;
        member.slow = onCharmed;
        member.unit->Status()->ApplyPlayerSideAuraSlow(onCharmed, RefreshSeconds);
    });
}

// --- Empower ---

void LetterTraitEmpowerAura::Init(float radius, float allyBonus, float selfBonus, bool bossPresentation) {
    _allyBonus = Math::Clamp01(allyBonus);
    _selfBonus = selfBonus;
    Begin(radius, LetterAuraRingVfx::Empower, bossPresentation);
}

void LetterTraitEmpowerAura::Apply() {
    // Given apart from the others, as a boss has a bonus of its own for itself. The loop therefore
    // leaves this letter out, though another aura of the kind may still reach it.
    Unit().Status()->ApplyLetterEmpowerBonus(_selfBonus, RefreshSeconds);
    ForEachEnemyInside([&](Crowd::Member& member) {
        if (member.empower >= _allyBonus || member.id == Unit().Id() || !member.unit) return;
        // Marked before the status is looked up, so a unit without one isn't tried again by equal
        // or weaker auras.
        member.empower = _allyBonus;
        if (auto* status = member.unit->Status()) status->ApplyLetterEmpowerBonus(_allyBonus, RefreshSeconds);
    });
}

// --- Speed ---

void LetterTraitSpeedAura::Init(float radius, float bonus, bool bossPresentation) {
    _bonus = Math::Clamp(bonus, 0.0f, 1.5f);
    Begin(radius, LetterAuraRingVfx::Speed, bossPresentation);
}

void LetterTraitSpeedAura::Apply() {
    ForEachEnemyInside([&](Crowd::Member& member) {
        // The letter isn't left out here: it stands in its own circle and gets the same bonus as
        // the others.
        if (member.speed >= _bonus || member.isCharmed || !member.unit) return;
        member.speed = _bonus;
        if (auto* status = member.unit->Status()) status->ApplyLetterSpeedBonus(_bonus, RefreshSeconds);
    });
}

// --- Heal ---

void LetterTraitHealAura::Init(float radius, float healFracPerSec, float selfHealMul, bool bossPresentation) {
    // A negative rate becomes none, so the aura can't hurt.
    _healFracPerSec = std::max(0.0f, healFracPerSec);
    _selfHealMul = Math::Clamp01(selfHealMul);
    Begin(radius, LetterAuraRingVfx::Heal, bossPresentation);
}

void LetterTraitHealAura::ShowHealed(Guest& guest) {
    // The sum is emptied whether or not a number appears, so less than 0.5 is dropped and not
    // carried into the next number.
    const float healed = std::exchange(guest.pendingHeal, 0.0f);
    if (guest.unit && healed >= SmallestHealNumber) FloatingDamageNumber::ShowHeal(&guest.unit->Node(), healed);
}

void LetterTraitHealAura::Leave(Guest& guest) {
    // The number goes first, so that healing since the last one still shows when a guest leaves
    // early.
    ShowHealed(guest);
    if (guest.unit) HealAuraVfx::UnregisterOn(&guest.unit->Node());
}

void LetterTraitHealAura::Apply() {
    // Everybody counts as gone until found again below; who is still marked so after the loop is
    // let go.
    for (Guest& guest : _guests) guest.isInside = false;
    auto guest = _guests.begin();  // both lists are in the same order
    ForEachEnemyInside([&](Crowd::Member& member) {
        // A guest that has just been charmed is passed over as well, keeps its outside mark and
        // leaves in this step.
        if (member.isCharmed || !member.unit) return;
        while (guest != _guests.end() && guest->id < member.id) ++guest;
        // With guests 3 and 7 and the units 3, 5 and 7 inside, 3 matches, 5 stops at 7 and is put
        // in before it, and 7 then moves past 5 to its own entry. One pass is enough, and the
        // guests stay sorted.
        if (guest == _guests.end() || guest->id != member.id) {
            HealAuraVfx::RegisterOn(&member.unit->Node());
            // Inserting may move the whole vector, so the iterator has to be taken from the
            // result.
            guest = _guests.insert(guest, {.id = member.id, .unit = member.unit});
        }
        guest->isInside = true;

        const float perSecond = _healFracPerSec * (member.id == Unit().Id() ? _selfHealMul : 1.0f);
        // A rate of 0.05 a second gives 0.001 of the maximum in a step of 0.02 s. There is no mark
        // for healing, so several of these auras add up. The number over the unit is built from
        // what the call returns.
        guest->pendingHeal += member.unit->HealByMaxHpFraction(perSecond * Clock::FixedDelta);
        LetterAuraStatusPips::EnsureHeal(&member.unit->Node());
    });
    // Each guest is tested once, so Leave runs once for each that goes, while its entry is still
    // whole.
    std::erase_if(_guests, [](Guest& guest) {
        if (!guest.isInside) Leave(guest);
        return !guest.isInside;
    });

    // One timer serves all guests, so their numbers appear together.
    _numberTimer += Clock::FixedDelta;
    if (_numberTimer < HealNumberSeconds) return;
    _numberTimer = 0.0f;
    for (Guest& guest : _guests) ShowHealed(guest);
}

void LetterTraitHealAura::Rest() {
    LetterTraitAura::Rest();
    // Only Apply would otherwise release guests, so without this their effects would stay on while
    // the letter rests.
    LetEverybodyGo();
}

void LetterTraitHealAura::LetEverybodyGo() {
    for (Guest& guest : _guests) Leave(guest);
    // Emptied so that a later call, such as the one from OnDestroy, doesn't take the same guests
    // off twice.
    _guests.clear();
}

}  // namespace

// --- On monsters and bosses ---

void LetterTraits::SlowAura(LetterMonster& monster) {
    const int tier = monster.QualityTier();
    // Monsters take their numbers from the tier's tuning, bosses from their scaled traits; the
    // last argument selects the boss's look.
    monster.Node().Add<LetterTraitSlowAura>().Init(SlowAuraRadius(tier), SlowAuraPenalty(tier), false);
}
void LetterTraits::SlowAura(BattleUnit& boss, const BossLetterTraitScaled& sig) {
    boss.Node().Add<LetterTraitSlowAura>().Init(sig.SlowAuraRadius, sig.SlowAuraPenalty, true);
}

void LetterTraits::EmpowerAura(LetterMonster& monster) {
    const int tier = monster.QualityTier();
    const float bonus = EmpowerAuraBonus(tier);
    // A monster strengthens itself as much as the others, while a boss has two separate bonuses.
    monster.Node().Add<LetterTraitEmpowerAura>().Init(EmpowerAuraRadius(tier), bonus, bonus, false);
}
void LetterTraits::EmpowerAura(BattleUnit& boss, const BossLetterTraitScaled& sig) {
    boss.Node().Add<LetterTraitEmpowerAura>().Init(sig.EmpowerAuraRadius, sig.EmpowerAuraAllyBonus,
                                                   sig.EmpowerAuraSelfBonus, true);
}

void LetterTraits::SpeedAura(LetterMonster& monster) {
    const int tier = monster.QualityTier();
    monster.Node().Add<LetterTraitSpeedAura>().Init(SpeedAuraRadius(tier), SpeedAuraBonus(tier), false);
}
void LetterTraits::SpeedAura(BattleUnit& boss, const BossLetterTraitScaled& sig) {
    boss.Node().Add<LetterTraitSpeedAura>().Init(sig.SpeedAuraRadius, sig.SpeedAuraBonus, true);
}

void LetterTraits::HealAura(LetterMonster& monster) {
    const int tier = monster.QualityTier();
    // The 1 lets a monster heal itself at the full rate; a boss brings its own factor.
    monster.Node().Add<LetterTraitHealAura>().Init(HealAuraRadius(tier), HealAuraFracPerSec(tier), 1.0f, false);
}
void LetterTraits::HealAura(BattleUnit& boss, const BossLetterTraitScaled& sig) {
    boss.Node().Add<LetterTraitHealAura>().Init(sig.HealAuraRadius, sig.HealAuraFracPerSec, sig.HealAuraSelfMul, true);
}
