// A gust that pushes enemies away, and wind under the player's feet for a while.
#include "Audio/SkillAudio.h"
#include "Battle/Feedback/SkillPhase.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Skills/CycloneWind.h"
#include "Battle/Skills/SkillStrikes.h"
#include "Battle/Units/CombatKnockback.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Engine/Graphics/Pictures.h"

namespace {

constexpr float ProtectSeconds = 0.2f;
constexpr float StunSeconds = 0.38f;
constexpr float RecoilPerUnit = 24.0f;
constexpr float ProbeStep = 0.12f;

constexpr size_t MostDust = 8;
constexpr Color WindTint{0.78f, 0.92f, 1.0f, 0.9f}, WindCore{1.0f, 1.0f, 1.0f, 0.82f};
constexpr SkillPhase Cast{SkillId::CycloneBurst, "cast", {.tint = WindTint, .order = 70, .mostFrames = 8}};
constexpr SkillPhase Ring{SkillId::CycloneBurst, "burst", {.tint = WindTint, .order = 68, .mostFrames = 8}};
constexpr SkillPhase Dust{SkillId::CycloneBurst, "dust", {.tint = WindCore, .order = 65}};

// --- Pushing ---

std::vector<Vector2> PushAway(Vector2 center, float radius, float distance) {
    std::vector<Vector2> places;
    for (BattleUnit* unit : BattleTargets::InCircle(center, radius, SkillStrikes::Friends | Spare::Crystals)) {
        // Copied before the unit moves, so that the dust later rises where it stood and not where
        // it landed.
        const Vector2 from = unit->Node().Position();
        // A unit exactly in the centre has no direction away from it and is pushed to the right.
        const Vector2 away = (from - center).NormalizedOr({1.0f, 0.0f}, 0.001f);
        // A unit that could not be displaced gets no recoil, stun or dust.
        if (!CombatKnockback::ApplyDisplacement(&unit->Node(), away, distance, ProbeStep)) continue;
        places.push_back(from);
        // Grows with the push: a distance of 1.5 gives a recoil of 36.
        unit->ApplyRecoil(away, RecoilPerUnit * distance);
        if (MonsterCombatState* status = unit->Status()) status->SetStunned(StunSeconds);
    }
    return places;
}

// --- The spiral of wind ---

class Spiral : public Component {
public:
    static void Spawn(Vector2 center, float radius) {
        SceneNode& node = SceneNode::Create("CycloneSpiralFx");
        node.SetPosition(Vector3{center, -0.02f});
        auto& spiral = node.Add<Spiral>();
        spiral.AddRing("SpiralA", 10, 0.44f * radius, WindTint);
        spiral.AddRing("SpiralB", 12, 0.62f * radius, WindTint);
        spiral.AddRing("Core", 5, 0.16f * radius, WindCore);
        // Runs one frame at once, so that the spiral appears small instead of showing its full
        // size first.
        spiral.OnFrame();
    }
    void OnFrame() override {
        _elapsed += Clock::Delta();
        const float rest = 1.0f - Math::Clamp01(_elapsed / Seconds);
        // Grows fast and then slows down, from 0.15 to 1.12. Halfway through, rest is 0.5 and the
        // scale is already about 0.88.
        Node().SetLocalScale(0.15f + 0.97f * (1.0f - rest * rest));
        for (int ring = 0; ring < Node().ChildCount(); ++ring) {
            // Rings find their speed by their place among the children. The order of the AddRing
            // calls in Spawn therefore matters, and another ring or any other child needs its own
            // entry in DegreesPerSecond. The negative speed turns the second ring against the
            // others.
            Node().Child(ring).Turn(DegreesPerSecond[ring] * Clock::Delta());
        }
        if (rest <= 0.0f) Node().Destroy();
    }

private:
    static constexpr float Seconds = 0.62f;
    static constexpr float DegreesPerSecond[] = {480.0f, -340.0f, 620.0f};

    void AddRing(const char* name, int dots, float radius, Color color) {
        SceneNode& ring = SceneNode::Create(name, &Node());
        for (int i = 0; i < dots; ++i) {
            SceneNode& dot = SceneNode::Create("Dot", &ring);
            // Spreads the dots evenly over the circle; ten of them stand 36 degrees apart.
            dot.SetLocalPosition(Math::DirectionOf(360.0f * static_cast<float>(i) / static_cast<float>(dots)) * radius);
            dot.SetLocalScale(i % 2 == 0 ? 0.22f : 0.16f);
            auto& view = dot.Add<SpriteView>();
            view.SetSprite(Pictures::SoftDot(32));
            view.SetColor(color);
            view.SetSortingOrder(69);
        }
    }
    float _elapsed = 0.0f;
};

void OnCast(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::CycloneBurst);
    const float radius = CycloneBurstRules::ResolveBurstRadius(cast.Level, cast.Power.range);
    const float distance = CycloneBurstRules::ResolveKnockbackDistance(cast.Level, cast.Power.range);
    // The units are pushed before any effect plays, because the places returned decide on the dust
    // and the hit sound.
    const std::vector<Vector2> pushed = PushAway(cast.Origin, radius, distance);

    const float seconds = CycloneBurstRules::GetBuffDurationForLevel(cast.Level);
    // A player without this component still pushes and shows the gust, but gets no speed,
    // protection or wind.
    if (auto* buffs = cast.Player->Get<PlayerCombatBuffs>()) {
        buffs->SetBurstMoveSpeed(CycloneBurstRules::GetSpeedMulForLevel(cast.Level), seconds);
        buffs->ExtendInvulnerable(ProtectSeconds);
        // GetOrAdd keeps a second cast from adding another wind while one is still there.
        cast.Player->GetOrAdd<CycloneWind>();
    }
    // The spiral keeps a visible size even if the burst's radius is below 0.5.
    Spiral::Spawn(cast.Origin, std::max(0.5f, radius));
    Cast.Play(cast.Origin);
    Ring.Play(cast.Origin, {.width = 2.1f * radius});
    // However many units were pushed, at most eight puffs of dust appear, all turned along the
    // cast's direction and not along each push.
    for (size_t i = 0; i < std::min(pushed.size(), MostDust); ++i) {
        Dust.Play(pushed[i], {.degrees = Math::AngleOf(cast.Direction)});
    }
    if (!pushed.empty()) SkillAudio::PlayCycloneBurstHit();
}

}  // namespace

const ActiveSkill SkillCasts::CycloneBurst = {.Cast = OnCast};
