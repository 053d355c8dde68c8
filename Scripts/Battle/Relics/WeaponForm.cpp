#include "Battle/Relics/WeaponForm.h"

#include <algorithm>

#include "Audio/GameAudio.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Relics/PlayerAutoAttack.h"

namespace {

using enum RelicDeliveryForm;

constexpr WeaponForm Forms[] = {
    {Missile, WeaponForms::FireMissiles},
    {Barrage, WeaponForms::FireBarrage},
    {RelicDeliveryForm::Slash, WeaponForms::Slash, WeaponForm::Aim::ByHand},
    {Boomerang, WeaponForms::ThrowBoomerangs},
    {Laser, WeaponForms::FireLasers},
    {BlackHole, WeaponForms::OpenBlackHoles},
    {Mine, WeaponForms::LayMines, WeaponForm::Aim::None},
};

constexpr float LeastCooldownCut = 0.0001f;

}  // namespace

const WeaponForm* WeaponForm::Of(RelicDeliveryForm form) {
    const auto found = std::ranges::find(Forms, form, &WeaponForm::Form);
    return found != std::end(Forms) ? found : nullptr;
}

SceneNode& WeaponShot::Player() const { return Attack->Node(); }

float WeaponShot::CoreRange() const { return Attack->CoreAttackRange(IsGunFed); }

float WeaponShot::Reach() const { return RelicProjectileArt::ResolveWeaponAttackRange(CoreRange(), Set->Slug); }

bool WeaponShot::TrimsCooldowns() const {
    const auto* stats = IsGunFed ? Player().Get<PlayerStats>() : nullptr;
    return stats && stats->HitCooldownCutSeconds > LeastCooldownCut;
}

std::vector<Vector2> WeaponShot::Fan(float stepDegrees) const {
    const float first = Math::AngleOf(Direction) - stepDegrees * static_cast<float>(Count - 1) / 2.0f;
    std::vector<Vector2> directions;
    for (int i = 0; i < Count; ++i) {
        directions.push_back(Math::DirectionOf(first + stepDegrees * static_cast<float>(i)));
    }
    return directions;
}

void WeaponShot::PlayFireSound() const {
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayWeaponFire(Set->Slug);
}

void WeaponShot::PlayHitSound() const {
    if (GameAudio* audio = GameAudio::Instance()) audio->PlayWeaponHit(Set->Slug);
}
