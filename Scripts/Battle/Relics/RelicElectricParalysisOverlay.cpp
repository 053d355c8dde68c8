/*
 * Shows crackling frames on a unit and plays a loop for as long as the effect lasts. Apply gets
 * the overlay from UnitEffect and dresses it once; OnBegin starts the sound, and OnTick changes
 * the frame and follows the volume.
 */
#include "Battle/Relics/RelicElectricParalysisOverlay.h"

#include "Audio/GameAudio.h"
#include "Battle/Relics/RelicProjectileArt.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/SpriteView.h"

namespace {

constexpr const char* Set = RelicProjectileArt::BallLightningSlug;
constexpr size_t FrameCount = 2;
constexpr int SortingOrder = 92;

}  // namespace

void RelicElectricParalysisOverlay::Apply(SceneNode* target, int qualityTier, float durationSeconds) {
    auto* overlay = UnitEffect::Apply<RelicElectricParalysisOverlay>(target, "ElectricParalysis_r5", durationSeconds,
                                                                     Renew::Replace);
    // A tier above 0 marks an overlay that is dressed already: renewing it must not add a second
    // view, and it keeps the tier and tint of its first time.
    if (!overlay || overlay->_tier > 0) return;
    overlay->_tier = qualityTier;
    const auto& frames = RelicProjectileArt::TryLoadHitAnimationFrames(Set, qualityTier);
    if (frames.empty()) return;
    auto& view = overlay->Node().Add<SpriteView>();
    view.SetSprite(frames.front());
    view.SetColor(RelicProjectileArt::TierTint(qualityTier));
    view.SetSortingOrder(SortingOrder);
    Pictures::FitWidth(view, RelicProjectileArt::SetOf(Set).HitWorldWidth, Pictures::Fit::LargerSide);
}

// Each enemy has a looping sound of its own.
void RelicElectricParalysisOverlay::OnBegin() {
    const GameAudio* audio = GameAudio::Instance();
    if (!audio) return;
    auto& source = Node().Add<AudioSource>();
    source.SetClip(audio->GetWeaponLoopClip(Set));
    source.SetLoop(true);
    source.SetVolume(audio->EffectiveWeaponLoopVolume());
    source.Play();
}

void RelicElectricParalysisOverlay::OnTick(float delta) {
    const auto& frames = RelicProjectileArt::TryLoadHitAnimationFrames(Set, _tier);
    // At most the first two frames are looped, even if the set holds more.
    const size_t frame = _player.Loop(delta, std::min(frames.size(), FrameCount));
    if (auto* view = Get<SpriteView>()) view->SetSprite(frames[frame]);
    // Read in each tick, so that a change of the volume reaches a loop that is already playing.
    const GameAudio* audio = GameAudio::Instance();
    auto* source = Get<AudioSource>();
    if (audio && source) source->SetVolume(audio->EffectiveWeaponLoopVolume());
}
