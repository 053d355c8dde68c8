/*
 * Finds the WeaponForm that carries out a kind of delivery, and works out for a WeaponShot what
 * forms share: its range, the directions of its projectiles and its sounds.
 */
#include "Battle/Relics/WeaponForm.h"

#include "Audio/GameAudio.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Relics/PlayerAutoAttack.h"

namespace {

// Indexed by the value of RelicDeliveryForm, so the rows of the .def file must keep the order of
// that enum, after the single entry for parts.
constexpr const WeaponForm* Forms[] = {
    nullptr,  // parts
#define WEAPON_FORM(name, ...) &WeaponForms::name,
#include "Word/RelicDeliveryForms.def"
};

constexpr float LeastCooldownCut = 0.0001f;

}  // namespace

const WeaponForm* WeaponForm::Of(RelicDeliveryForm form) {
    const WeaponForm* found = Forms[static_cast<size_t>(form)];
    return found && found->Fire ? found : nullptr;
}

SceneNode& WeaponShot::Player() const { return Attack->Node(); }

float WeaponShot::CoreRange() const { return Attack->CoreAttackRange(IsGunFed); }

float WeaponShot::Reach() const { return RelicProjectileArt::ResolveWeaponAttackRange(CoreRange(), Set->Slug); }

bool WeaponShot::TrimsCooldowns() const {
    const auto* stats = IsGunFed ? Player().Get<PlayerStats>() : nullptr;
    return stats && stats->Totals().HitCooldownCutSeconds > LeastCooldownCut;
}

std::vector<Vector2> WeaponShot::Fan(float stepDegrees) const {
    // Three shots 10 degrees apart around 90 go to 80, 90 and 100. Four go to 75, 85, 95 and 105,
    // so none flies exactly along Direction.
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
