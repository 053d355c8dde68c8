// Draws the hero: turned to one of eight directions, walking, attacking, falling; red while being hit, golden after a
// revival. Takes the richest set of pictures it finds.
#pragma once

#include <array>
#include <vector>

#include "Battle/Feedback/FramePlayer.h"
#include "Engine/Resources/Assets.h"
#include "Engine/Scene/Component.h"

class PhysicsBody;
class PlayerAttackRecord;
class PlayerController;
class PlayerHealth;
class SpriteView;

class PlayerBattleVisual : public Component {
public:
    static constexpr int Order = 300;  // after everything that moves, turns or fires in a frame

    enum class VisualMode { Disabled = 0, IdleStripFour = 1, EightWayStatic = 2, PixelPackAnimated = 3 };
    VisualMode Mode() const { return _mode; }

    // --- Tints ---
    void FlashRed(float duration);  // in real time; ignored while the golden tint lasts
    void CancelHitFlash();
    void PlayRevivalInvulnTint(float goldenTintSeconds);  // in game time, as the protection that it shows

    void OnRevivedFromDeath();                // so that the next death plays its animation
    float GetDefeatOutroHoldSeconds() const;  // the length of the death's animation, and a moment more

    void OnCreate() override;
    void OnLateFrame() override;
    void OnDisable() override;

private:
    using Frames = std::vector<SpritePtr>;  // up to the first missing one
    using Rows = std::array<Frames, 8>;     // by octant

    static Rows LoadRows(const char* root, const char* action, int frames);
    bool TrySetupPixelPack();
    bool TrySetupRotations();
    bool TrySetupIdleStrip();
    void FinishSpriteSetup(const SpritePtr& first);

    void AnimateIdleStrip();
    void AnimateRotations();
    void AnimatePixelPack();
    void PlayDefeat(int octant);
    bool PlayAttack(int octant);
    void PlayWalk(int octant);
    void Show(const SpritePtr& sprite);  // without a sprite the last one stays

    int FacingOctant() const;
    bool IsMoving() const;
    const Frames& AttackRow(int octant) const;
    float AttackStepSeconds(size_t frames) const;
    bool IsGolden() const { return Clock::Now() < _revivalUntil; }
    void ApplyBodyOverlayTint();
    void Flash(Color color);
    void EndFlash();

    VisualMode _mode = VisualMode::Disabled;
    Frames _idleFrames;
    Rows _rotations, _walk, _attack, _blade, _defeat;

    Ref<SpriteView> _view;
    Neighbour<PlayerController> _controller{*this};
    Neighbour<PlayerHealth> _health{*this};
    Neighbour<PlayerAttackRecord> _fired{*this};
    Neighbour<PhysicsBody> _body{*this};

    FramePlayer _idlePlayer, _walkPlayer, _attackPlayer, _defeatPlayer;
    bool _isAttacking = false;  // the animation of the last volley plays
    int _defeatOctant = -1;     // locked when the player falls
    double _lastSeenFireTime = -999.0;

    double _hitFlashStart = -1.0, _hitFlashUntil = 0.0;  // real time
    double _revivalUntil = 0.0;                          // game time
};
