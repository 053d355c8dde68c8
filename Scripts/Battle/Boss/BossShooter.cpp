/*
 * Decides when a boss shoots and turns each attack into projectiles. Tick runs the cooldown and
 * calls Fire, which picks a single shot, a fan or a volley according to the kit's traits. A volley
 * is a routine that spreads its shots over time. Each of these ways ends in ShootOne, which
 * settles direction, starting place, damage and homing. ShowAttack stands apart and makes only a
 * picture for the melee attack.
 */
#include "Battle/Boss/BossShooter.h"

#include <algorithm>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Enemies/MonsterProjectile.h"
#include "Battle/Enemies/MonsterProjectileArt.h"
#include "Battle/Map/BattleMap.h"

namespace {

constexpr float ProjectileSpeed = 17.0f;
constexpr float DamageMul = 0.88f;  // of every shot
constexpr float FanInBurstMul = 0.42f;
// With the default cooldown of 0.95 seconds, a shot is due every 0.4 seconds at close quarters and
// every 0.74 otherwise.
constexpr float CloseCooldownMul = 0.42f, FarCooldownMul = 0.78f;

// A letter that flies to the unit that the boss has bitten.
class BossAttackVisual : public Component {
public:
    void Init(Vector2 target) { _target = target; }
    void OnFrame() override {
        constexpr float Speed = 12.0f, Arrived = 0.3f;
        _lifetime -= Clock::Delta();
        const Vector2 way = _target - Node().Position();
        // The lifetime ends a flight that hasn't arrived after 2 seconds.
        if (_lifetime <= 0.0f || way.Length() < Arrived) return Node().Destroy();
        Node().SetPosition(Vector2(Node().Position()) +
                           way.Normalized() * std::min(Speed * Clock::Delta(), way.Length()));
    }

private:
    Vector2 _target;
    float _lifetime = 2.0f;
};

}  // namespace

// The timer also runs down while the target is out of range, so a boss that has waited long enough
// shoots as soon as the target comes within it.
void BossShooter::Tick(BattleUnit& target, float distance, bool closeQuarters) {
    _timer -= Clock::FixedDelta;
    if (_timer > 0.0f || distance > _range) return;
    _timer = _cooldown * (closeQuarters ? CloseCooldownMul : FarCooldownMul);
    // The cooldown has started again even if a volley is still running. That shot is left out, not
    // made up for later.
    if (!_volley.IsRunning()) Fire(target);
}

void BossShooter::Fire(BattleUnit& target) {
    _boss.Reveal();
    const BossLetterTraitScaled& sig = _boss.Signature();
    const bool fans = _boss.Kit().Has(LetterTraitId::FanShot), bursts = _boss.Kit().Has(LetterTraitId::BurstFire);
    if (bursts) {
        // Fans in a burst mean many pellets, so each is weakened twice: 0.42 * 0.88 gives about
        // 0.37 of the fan's own multiplier.
        const float damageMul = fans ? sig.FanPelletDamageMul * FanInBurstMul : sig.BurstPelletDamageMul;
        _volley = _boss.Start(Volley(target, fans, damageMul * DamageMul));
    } else if (fans) {
        ShootFan(target, sig.FanPelletDamageMul * DamageMul);
    } else {
        ShootAt(target, DamageMul);
    }
}

// Takes a Ref, not a plain reference, because the target can be destroyed during the waits. Target
// and boss are checked anew before each shot, and the volley ends when either is gone.
Routine BossShooter::Volley(Ref<BattleUnit> target, bool inFans, float damageMul) {
    for (int shot = 0; shot < BossLetterTraitTuning::BurstCount; ++shot) {
        if (shot > 0) co_await Seconds(BossLetterTraitTuning::BurstGapSec);
        if (!target || _boss.IsDead()) co_return;
        if (inFans) {
            ShootFan(*target, damageMul);
        } else {
            ShootAt(*target, damageMul);
        }
    }
}

void BossShooter::ShootAt(BattleUnit& target, float damageMul) {
    ShootOne(target, Vector2(Followed(target).Node().Position()) - _boss.Place(), damageMul);
}

void BossShooter::ShootFan(BattleUnit& target, float damageMul) {
    constexpr int Count = BossLetterTraitTuning::FanCount;
    const Vector2 middle = (Vector2(target.Node().Position()) - _boss.Place()).NormalizedOr({1.0f, 0.0f});
    for (int i = 0; i < Count; ++i) {
        // Spreads the shots evenly around the middle: three shots over 40 degrees would turn by
        // -20, 0 and 20. FanCount has to be at least 2, since Count - 1 is the divisor.
        const float turn = BossLetterTraitTuning::FanSpreadDeg * (static_cast<float>(i) / float{Count - 1} - 0.5f);
        ShootOne(target, Math::Rotate(middle, turn), damageMul);
    }
}

bool BossShooter::Homes() const { return _boss.Kit().Has(LetterTraitId::HomingOrDeflect); }

BattleUnit& BossShooter::Followed(BattleUnit& target) const {
    // Without a player, homing shots fall back to the given target.
    BattleUnit* player = Homes() ? BattleUnits::Player() : nullptr;
    return player ? *player : target;
}

void BossShooter::ShootOne(BattleUnit& target, Vector2 direction, float damageMul) {
    // A target on the boss's own place gives no direction; the shot then goes up. Muzzle
    // multiplies by this vector, so it needs length 1.
    direction = direction.NormalizedOr({0.0f, 1.0f}, 0.01f);
    const std::string& word = _boss.Entry().English;
    SceneNode& shot = SceneNode::Create("BossProjectile_" + word);
    shot.SetPosition(Muzzle(direction));
    MonsterProjectileArt::ApplyBossVisual(shot, MonsterProjectileArt::ResolveFirstLetter(word), direction, word);
    shot.Add<MonsterProjectile>().Init({.target = &Followed(target),
                                        .direction = direction,
                                        .speed = ProjectileSpeed,
                                        .damage = _boss.OutgoingDamage(_boss.ContactDamage() * damageMul),
                                        .homingDegPerSec = Homes() ? _boss.Signature().HomingDegPerSec : 0.0f,
                                        .stunOnHitSec = _boss.TakeStunSeconds()});
}

// Before the boss's letters, or closer when there is rock.
Vector2 BossShooter::Muzzle(Vector2 direction) const {
    const float edge = _boss.ExtentTowards(direction);
    const BattleMap* map = _boss.Map();
    // For an edge of 2 the places tried are 2.45 and 1.1 away. Without a map the first is taken;
    // if neither is walkable, 0.4 is used unchecked.
    for (const float offset : {Math::Clamp(edge + 0.45f, 0.7f, 6.5f), std::max(0.55f, edge * 0.55f)}) {
        const Vector2 place = _boss.Place() + direction * offset;
        if (!map || map->IsWalkableForMovement(place)) return place;
    }
    return _boss.Place() + direction * 0.4f;
}

void BossShooter::ShowAttack(Vector2 targetPlace) const {
    SceneNode& node = SceneNode::Create("BossAttackVisual");
    node.SetPosition(_boss.Place());
    const std::string& word = _boss.Entry().English;
    MonsterProjectileArt::ApplyBossVisual(node, MonsterProjectileArt::ResolveFirstLetter(word),
                                          targetPlace - _boss.Place(), word);
    node.Add<BossAttackVisual>().Init(targetPlace);
}
