// A shot of acid that goes on hurting the enemy that it hits. Every hit adds a dose, and each dose ends by itself.
#include "Audio/GameAudio.h"
#include "Audio/SkillAudio.h"
#include "Battle/Feedback/UnitEffect.h"
#include "Battle/Relics/AttackProjectile.h"
#include "Battle/Relics/RelicProjectileEffects.h"
#include "Battle/Skills/SkillStrikes.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/SpriteView.h"

namespace {

constexpr const char* Set = RelicProjectileArt::AcidVenomSlug;
constexpr float TickInterval = 0.35f;
constexpr float ShortestDose = 0.01f;
constexpr int AdheredOrder = 78;

// One effect on the enemy holds all its doses, and they share one clock. More doses therefore make
// each tick stronger, not more frequent.
class Venom : public UnitEffect {
public:
    void AddDose(float damage, float seconds) { _doses.push_back({damage, std::max(ShortestDose, seconds)}); }

protected:
    void OnBegin() override {
        const SpritePtr drops = RelicProjectileArt::TryLoadAdhereSprite(Set, 1);
        // Without a picture the venom stays invisible but goes on working.
        if (!drops) return;
        auto& view = Node().Add<SpriteView>();
        view.SetSprite(drops);
        view.SetSortingOrder(AdheredOrder);
        Pictures::FitWidth(view, RelicProjectileArt::SetOf(Set).AdhereWorldWidth);
    }
    void OnTick(float delta) override {
        auto* unit = Unit().Get<BattleUnit>();
        // Time is taken off before the damage is summed, so a dose that runs out in this frame no
        // longer counts, even if a tick is due.
        for (Dose& dose : _doses) dose.secondsLeft -= delta;
        std::erase_if(_doses, [](const Dose& dose) { return dose.secondsLeft <= 0.0f; });
        if (!unit || unit->IsDead() || _doses.empty()) return Node().Destroy();

        _untilTick -= delta;
        if (_untilTick > 0.0f) return;
        // Adding the interval instead of setting it keeps the overshoot. If the clock stands at
        // -0.05, the next tick comes after 0.30 seconds, and the average stays at 0.35. There is
        // at most one tick in a frame.
        _untilTick += TickInterval;
        float damage = 0.0f;
        for (const Dose& dose : _doses) damage += dose.damage;
        SkillStrikes::Tick(*unit, damage);
    }

private:
    struct Dose {
        float damage, secondsLeft;
    };
    std::vector<Dose> _doses;
    float _untilTick = TickInterval;
};

void OnHit(const SkillCast& cast, BattleUnit& target, PlayerStats::Roll roll) {
    SkillStrikes::LandRolled(cast, target, roll, CombatImpactSkillKind::AcidHit);
    const float seconds = AcidVenomRules::Duration(cast.Level);
    const float damage = AcidVenomRules::TickDamage(cast.Power, cast.Level);
    // The direct hit has landed by now and may have killed the target, which then needs no venom.
    if (!target.IsDead() && damage > 0.0f) {
        // The dose has to be added right away, because an effect without doses destroys itself
        // when it ticks. KeepLonger is there so that a new hit does not cut short a dose that
        // still has more time left.
        UnitEffect::Apply<Venom>(&target.Node(), "AcidVenomDoT", seconds, UnitEffect::Renew::KeepLonger)
            ->AddDose(damage, seconds);
    }
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayWeaponHit(Set);
}

void OnCast(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::AcidVenom);
    const RelicProjectileSet& set = RelicProjectileArt::SetOf(Set);
    // Rolled at the cast and carried along by the projectile, so changes to the player during the
    // flight don't alter the hit.
    const PlayerStats::Roll roll = SkillStrikes::Roll(cast, AcidVenomRules::HitDamage(cast.Power));
    RelicProjectileCastEffect::Spawn(*cast.Player, cast.Direction, set, 1);
    AttackProjectile::Create({.Shooter = cast.Player,
                              .From = cast.Origin + cast.Direction * set.MuzzleOffsetWorld,
                              .Direction = cast.Direction,
                              .Set = &set,
                              .OnHit = [=](BattleUnit& target, Vector2) { OnHit(cast, target, roll); }});
}

}  // namespace

const ActiveSkill SkillCasts::AcidVenom = {.Cast = OnCast};
