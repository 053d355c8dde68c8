// Calling allies: a group of gunners around the player, a turret on the aimed place, a dog at the player's side.
#include <array>

#include "Audio/SkillAudio.h"
#include "Battle/Feedback/SkillPhase.h"
#include "Battle/Feedback/SparkEmitter.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Skills/SkillCast.h"
#include "Battle/Summons/MinionUnit.h"
#include "Battle/Summons/PetUnit.h"
#include "Battle/Summons/SummonTurretUnit.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/RingView.h"
#include "Engine/Scene/Delayed.h"

namespace {

// Calls allies in three ways with one pattern: something is shown first, and the unit is made
// later in a callback that holds a copy of the cast. The player may be gone by then, so each
// callback asks OwnerOf again and makes no unit when it gives null. CallMinions spreads its
// arrivals over time and drops those of an older cast through s_groups. BuildTurret relies on
// FindTurretPlace having already put an accepted place into the cast, and CallPet waits for one
// fixed delay.
PlayerStats* OwnerOf(const SkillCast& cast) { return cast.Player ? cast.Player->Get<PlayerStats>() : nullptr; }

// --- Where a minion will stand ---

constexpr float GroupRingRadius = 1.35f, MinionRingRadius = 0.55f, GroupRadius = 1.15f;
// Three minions arrive 0.18, 0.29 and 0.40 s after the cast.
constexpr float FirstDelay = 0.18f, NextDelay = 0.11f;
constexpr Color RingColor{1.0f, 0.73f, 0.2f, 0.55f}, BeamColor{1.0f, 0.88f, 0.45f, 0.85f};

SceneState<int> s_groups;  // counts the casts: minions of an older cast that haven't arrived yet don't come

class TelegraphRing : public Component {
public:
    // The RingView must be added before Show, which fetches it from the node. Show is called here
    // so that the ring has its size and colour before its first frame.
    static void Spawn(Vector2 place, float radius) {
        SceneNode& node = SceneNode::Create("MinionTelegraphRing");
        node.SetPosition(place);
        auto& line = node.Add<RingView>();
        line.SetWidth(0.06f);
        line.SetSortingOrder(71);
        auto& ring = node.Add<TelegraphRing>();
        ring._radius = radius;
        ring.Show();
    }
    void OnFrame() override {
        // Runs from 0 to 1 in 0.28 s. The clamp keeps a long last frame from pushing the radius
        // past its end or the alpha below 0.
        _t = Math::Clamp01(_t + Clock::Delta() / Seconds);
        Show();
        if (_t >= 1.0f) Node().Destroy();
    }

private:
    static constexpr float Seconds = 0.28f;
    void Show() {
        auto* line = Get<RingView>();
        // The group's ring grows from about 0.47 to 1.35 while it fades from 0.55 to nothing.
        line->SetRadius(_radius * (0.35f + 0.65f * _t));
        line->SetColor(RingColor.WithAlpha(RingColor.a * (1.0f - _t)));
    }
    float _radius = 0.0f, _t = 0.0f;
};

void SpawnDeployBeam(Vector2 place) {
    ParticleSystem& beam = SparkEmitter::Create("MinionDeployBeam", place, 0.32f, 74);
    beam.SetMaterial(CombatSoftParticle::SpriteMaterial());
    beam.lifetime = {0.18f, 0.32f};
    beam.speed = {0.2f, 0.8f};
    beam.size = {0.18f, 0.42f};
    beam.color = BeamColor;
    beam.maxParticles = 36;
    beam.bursts = {{0.0f, 24}};
    beam.shape = {.kind = ParticleShape::Kind::Circle, .radius = 0.12f};
    // The sparks' own speed is at most 0.8, so this upward push is what draws them out into a
    // beam.
    beam.velocity = ParticleVelocity{.x = 0.0f, .y = {2.5f, 5.5f}};
    beam.colorOverLife = Gradient({{0.0f, BeamColor}, {0.35f, Color::White}, {1.0f, BeamColor}},
                                  {{0.0f, 0.0f}, {0.2f, 1.0f}, {1.0f, 0.0f}});
    beam.Play();
}

// --- The dog ---

constexpr Vector2 PetPlace{1.2f, 0.0f};
constexpr float PetDelay = 0.38f;
constexpr Color PetTint{1.0f, 0.82f, 0.55f, 0.94f};
constexpr SkillPhase PetCast{SkillId::SummonPet, "cast", {.tint = PetTint, .order = 70, .slowdown = 1.15f}};
constexpr SkillPhase PetSpawn{SkillId::SummonPet, "spawn", {.tint = PetTint, .order = 76, .slowdown = 1.15f}};

void CallMinions(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::SummonMinion);
    MinionUnit::DismissAll();
    // Dismissing takes away the minions that already stand; the new number stops those still on
    // their way. Both are needed to keep two groups from mixing.
    const int group = ++*s_groups;
    TelegraphRing::Spawn(cast.Origin, GroupRingRadius);
    const int count = SummonRules::ResolveMinionMaxActive(cast.Level);
    for (int i = 0; i < count; ++i) {
        // The first stands right below the player.
        const float degrees = 360.0f * static_cast<float>(i) / static_cast<float>(count) - 90.0f;
        // Four minions stand at -90, 0, 90 and 180 degrees. The places are fixed at the cast and
        // don't follow a player who walks on.
        const Vector2 place = cast.Origin + Math::DirectionOf(degrees) * GroupRadius;
        Delayed::Run(FirstDelay + NextDelay * static_cast<float>(i), [=] {
            // The group is the copy from the cast, the counter is read now; they differ as soon as
            // a newer cast has been made.
            if (group != *s_groups) return;
            TelegraphRing::Spawn(place, MinionRingRadius);
            SpawnDeployBeam(place);
            PlayerStats* owner = OwnerOf(cast);
            if (!owner) return;
            SkillAudio::PlaySummonSpawn(SkillId::SummonMinion);
            MinionUnit::Spawn(place, *owner, SummonRules::ResolveMinionInherit(cast.Level), i, count);
        });
    }
}

// Writes the corrected place back into the cast, where BuildTurret reads it. When even that place
// is refused, it tells the player and returns false.
bool FindTurretPlace(SkillCast& cast) {
    const BattleMap* map = BattleMapCache::Current();
    cast.Point = SummonTurretUnit::ResolvePlacementPoint(cast.Point, cast.Origin, map);
    if (SummonTurretUnit::CanPlaceAt(cast.Point, cast.Origin, map)) return true;
    SkillCasts::Tell(cast.Player.Get(), "无法在此放置炮台");
    return false;
}

void BuildTurret(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::SummonTurret);
    // The turret isn't there until this callback runs, so the owner is looked up inside it and not
    // before.
    SummonTurretUnit::PlayDeployPop(cast.Point, [=] {
        PlayerStats* owner = OwnerOf(cast);
        if (!owner) return;
        SkillAudio::PlaySummonSpawn(SkillId::SummonTurret);
        SummonTurretUnit::Create(cast.Point, *owner, cast.Level);
    });
}

void CallPet(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::SummonPet);
    // Always 1.2 to the right of the cast's origin, whichever way the player faces, and kept
    // through the 0.38 s of waiting.
    const Vector2 place = cast.Origin + PetPlace;
    PetCast.Play(place);
    Delayed::Run(PetDelay, [=] {
        PetSpawn.Play(place);
        PlayerStats* owner = OwnerOf(cast);
        if (!owner) return;
        SkillAudio::PlaySummonSpawn(SkillId::SummonPet);
        PetUnit::Spawn(place, *owner, SummonRules::ResolvePetBiteAoERadius(cast.Level),
                       SummonRules::ResolvePetLifestealFraction(cast.Level));
    });
}

}  // namespace

const ActiveSkill SkillCasts::SummonMinion = {.Cast = CallMinions};
const ActiveSkill SkillCasts::SummonTurret = {.Cast = BuildTurret, .Prepare = FindTurretPlace};
const ActiveSkill SkillCasts::SummonPet = {.Cast = CallPet};
