/*
 * Picks one of three sprite sets at creation, from eight-way animations down to a four-frame
 * strip, and switches itself off if none loads. Each late frame then chooses a sprite for that
 * mode and lays the revival or hit tint over it. In the animated mode defeat goes before attack,
 * and attack before walking; a new volley is noticed by its later fire time, not by a call. Calls
 * from outside start a tint by storing its end time, and the frame applies and removes it.
 */
#include "Battle/Player/PlayerBattleVisual.h"

#include <algorithm>

#include <fmt/format.h>

#include "Battle/Feedback/EightWays.h"
#include "Battle/Feedback/SpriteTints.h"
#include "Battle/Player/PlayerAttackRecord.h"
#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerHealth.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr const char* PixelPackRoot = "Art/Characters/Hero/pixelpack_a6/";
constexpr const char* BladeM1Root = "Art/Characters/Hero/blade_m1/";
constexpr Vector2 South{0.0f, -1.0f};
constexpr const char* FlashName = "Flash";
constexpr Color RevivalGoldenTint{1.0f, 0.82f, 0.28f}, HitRed{1.0f, 0.28f, 0.28f};
constexpr float HitBlinkSeconds = 0.12f;

constexpr float IdleFrameSeconds = 0.18f;
constexpr float PixelPackFrameSeconds = 0.1f;
constexpr float AttackFrameMinSeconds = 0.02f;   // very fast attacks stay readable
constexpr float AttackAnimPlaybackSpeed = 2.0f;  // the gesture takes half an attack interval
constexpr float MovingVelocitySqrThreshold = 0.04f;
constexpr float ExtraVisualScale = 2.0f;  // of the whole player, body included
constexpr int BodySortingOrder = 50;
constexpr int MostAttackFrames = 24;
constexpr int BladeFrames = 7, WalkFrames = 5, DefeatFramesSouth = 7, DefeatFrames = 5;

}  // namespace

// --- Set-up ---

PlayerBattleVisual::Rows PlayerBattleVisual::LoadRows(const char* root, const char* action, int frames) {
    Rows rows;
    for (size_t octant = 0; octant < rows.size(); ++octant) {
        for (int i = 0; i < frames; ++i) {
            SpritePtr sprite =
                Resources::LoadSprite(fmt::format("{}{}_{}_{:02}", root, action, EightWays::Names[octant], i));
            // The first missing number ends a row, so `frames` is an upper limit, and rows can
            // differ in length or be empty.
            if (!sprite) break;
            rows[octant].push_back(std::move(sprite));
        }
    }
    return rows;
}

void PlayerBattleVisual::OnCreate() {
    // The order is the preference: the first set that loads ends the search, and the later ones
    // aren't loaded.
    if (TrySetupPixelPack() || TrySetupRotations() || TrySetupIdleStrip()) return;
    SetEnabled(false);
}

bool PlayerBattleVisual::TrySetupPixelPack() {
    _walk = LoadRows(PixelPackRoot, "move", WalkFrames);
    // The walk of octant 0 decides for the whole set. Other rows may still be empty, so walking
    // and defeat check for that before they index.
    if (_walk[0].empty()) return false;
    _attack = LoadRows(PixelPackRoot, "attack", MostAttackFrames);
    _defeat = LoadRows(PixelPackRoot, "gameover", DefeatFramesSouth);
    // Seven frames are asked for in every direction, but only octant 0 keeps more than five.
    for (size_t octant = 1; octant < _defeat.size(); ++octant) {
        if (_defeat[octant].size() > DefeatFrames) _defeat[octant].resize(DefeatFrames);
    }
    _blade = LoadRows(BladeM1Root, "blade", BladeFrames);
    _walkPlayer.SetSecondsPerFrame(PixelPackFrameSeconds);
    _defeatPlayer.SetSecondsPerFrame(PixelPackFrameSeconds);
    _mode = VisualMode::PixelPackAnimated;
    FinishSpriteSetup(_walk[0][0]);
    return true;
}

bool PlayerBattleVisual::TrySetupRotations() {
    for (size_t octant = 0; octant < _rotations.size(); ++octant) {
        const auto sprite =
            Resources::LoadSprite(fmt::format("Art/Characters/Hero/hero_student_rot_{}", EightWays::Names[octant]));
        if (sprite) _rotations[octant] = {sprite};
    }
    if (_rotations[0].empty()) return false;
    _mode = VisualMode::EightWayStatic;
    FinishSpriteSetup(_rotations[0][0]);
    return true;
}

bool PlayerBattleVisual::TrySetupIdleStrip() {
    for (int i = 1; i <= 4; ++i) {
        // A missing picture stays in the list as null: the strip keeps its four steps, and Show
        // leaves the previous sprite up during that one.
        _idleFrames.push_back(Resources::LoadSprite(fmt::format("Art/Characters/Hero/hero_student_idle_{:02}", i)));
    }
    if (!_idleFrames[0]) return false;
    _idlePlayer.SetSecondsPerFrame(IdleFrameSeconds);
    _mode = VisualMode::IdleStripFour;
    FinishSpriteSetup(_idleFrames[0]);
    return true;
}

// Removes the placeholders and shows the hero instead.
void PlayerBattleVisual::FinishSpriteSetup(const SpritePtr& first) {
    for (MeshView* placeholder : Node().GetAllInChildren<MeshView>(true)) placeholder->Destroy();
    // Fetched before the loop, which has to know the view to keep.
    SpriteView& view = Node().GetOrAdd<SpriteView>();
    for (SpriteView* other : Node().GetAllInChildren<SpriteView>(true)) {
        if (other != &view) other->Destroy();
    }
    view.SetSprite(first);
    view.SetSortingOrder(BodySortingOrder);
    view.SetColor(Color::White);
    _view = view;
    Node().SetLocalScale(ExtraVisualScale);
}

// --- Every frame ---

void PlayerBattleVisual::OnLateFrame() {
    if (!_view) return;
    switch (_mode) {
        case VisualMode::IdleStripFour: AnimateIdleStrip(); break;
        case VisualMode::EightWayStatic: AnimateRotations(); break;
        case VisualMode::PixelPackAnimated: AnimatePixelPack(); break;
        case VisualMode::Disabled: break;
    }
    ApplyBodyOverlayTint();
}

void PlayerBattleVisual::Show(const SpritePtr& sprite) {
    if (sprite) _view->SetSprite(sprite);
}

void PlayerBattleVisual::AnimateIdleStrip() { Show(_idleFrames[_idlePlayer.Loop(Clock::Delta(), _idleFrames.size())]); }

void PlayerBattleVisual::AnimateRotations() {
    const Frames& row = _rotations[static_cast<size_t>(FacingOctant())];
    if (!row.empty()) Show(row.front());
}

void PlayerBattleVisual::AnimatePixelPack() {
    // Has to come before FacingOctant, which turns to the shot's direction as soon as _isAttacking
    // is set. A volley fired during the last gesture starts the gesture anew.
    if (_fired && _fired->LastFireGameTime > _lastSeenFireTime + 0.00001) {
        _lastSeenFireTime = _fired->LastFireGameTime;
        _attackPlayer.Restart();
        _isAttacking = true;
    }
    const int octant = FacingOctant();
    if (_health && _health->IsDead()) return PlayDefeat(octant);
    // Runs in each frame in which the hero is alive, so the locked direction of a fall is released
    // even without a call from outside.
    OnRevivedFromDeath();
    if (!PlayAttack(octant)) PlayWalk(octant);
}

// Where the player faces, or where the last shot went while its animation plays.
int PlayerBattleVisual::FacingOctant() const {
    if (_isAttacking) return EightWays::Of(_fired->LastFireAimDirection);
    return EightWays::Of(_controller ? _controller->LastFacingDirection : South);
}

void PlayerBattleVisual::PlayDefeat(int octant) {
    // A negative octant means that the fall hasn't begun. The direction is taken once, so a later
    // turn doesn't change the row in the middle of the fall.
    if (_defeatOctant < 0) {
        _defeatOctant = octant;
        _defeatPlayer.Restart();
        _isAttacking = false;  // or the old attack would go on after a revival
    }
    const Frames& row = _defeat[static_cast<size_t>(_defeatOctant)];
    // Defeat and revival wait for it in real time, also while a boss's ceremony pauses the game.
    const size_t frame = _defeatPlayer.Once(Clock::RealDelta(), row.size());
    if (!row.empty()) Show(row[std::min(frame, row.size() - 1)]);  // the last one stays
}

bool PlayerBattleVisual::PlayAttack(int octant) {
    if (!_isAttacking) return false;
    const Frames& row = AttackRow(octant);
    // Set in each frame, because the interval can change during a gesture and the blade's row may
    // be longer or shorter than the other.
    _attackPlayer.SetSecondsPerFrame(AttackStepSeconds(row.size()));
    const size_t frame = _attackPlayer.Once(Clock::Delta(), row.size());
    // At the end this returns false, and AnimatePixelPack shows the walk in the same frame.
    _isAttacking = frame != FramePlayer::Ended;
    if (_isAttacking) Show(row[frame]);
    return _isAttacking;
}

void PlayerBattleVisual::PlayWalk(int octant) {
    const Frames& row = _walk[static_cast<size_t>(octant)];
    size_t frame = 0;
    if (IsMoving()) {
        frame = _walkPlayer.Loop(Clock::Delta(), row.size());
    } else {
        // Standing shows the first walking frame, and the restart lets the next walk begin from
        // there.
        _walkPlayer.Restart();
    }
    if (!row.empty()) Show(row[frame]);
}

bool PlayerBattleVisual::IsMoving() const {
    // Input counts even when something blocks the way, and velocity counts without input. The
    // threshold is squared: 0.04 means a speed of 0.2.
    return (_controller && _controller->HasMoveInput()) ||
           (_body && _body->Velocity().SqrLength() > MovingVelocitySqrThreshold);
}

const PlayerBattleVisual::Frames& PlayerBattleVisual::AttackRow(int octant) const {
    const auto index = static_cast<size_t>(octant);
    // A blade without pictures in this direction falls back to the ordinary attack row.
    return _fired->SwingsBlade && !_blade[index].empty() ? _blade[index] : _attack[index];
}

float PlayerBattleVisual::AttackStepSeconds(size_t frames) const {
    const float cycle = std::max(0.05f, _fired->IntervalSeconds);
    const float step = cycle / static_cast<float>(std::max<size_t>(frames, 1));
    // An interval of 1 s over 7 frames gives 0.143 s, halved to 0.071 s. The minimum applies
    // before the halving, so no step is shorter than 0.01 s.
    return std::max(AttackFrameMinSeconds, step) / AttackAnimPlaybackSpeed;
}

// --- Falling and rising ---

void PlayerBattleVisual::OnRevivedFromDeath() { _defeatOctant = -1; }

float PlayerBattleVisual::GetDefeatOutroHoldSeconds() const {
    size_t longest = 0;
    // The direction of the fall isn't considered, so the longest row counts: 7 frames give 0.7 +
    // 0.28 = 0.98 s.
    for (const Frames& row : _defeat) longest = std::max(longest, row.size());
    return longest == 0 ? 0.7f : PixelPackFrameSeconds * static_cast<float>(longest) + 0.28f;
}

// --- Tints ---

void PlayerBattleVisual::FlashRed(float duration) {
    if (IsGolden()) return;
    const double now = Clock::RealNow();
    // A new hit doesn't start the blinking anew, or the hero would stay red under steady hits.
    if (now >= _hitFlashUntil) _hitFlashStart = now;
    // A short hit never cuts a longer flash that is still running.
    _hitFlashUntil = std::max(_hitFlashUntil, now + std::max(0.02f, duration));
}

void PlayerBattleVisual::CancelHitFlash() {
    _hitFlashUntil = 0.0;
    // Both tints share one name, so clearing it here would also take away the gold.
    if (!IsGolden()) EndFlash();
}

void PlayerBattleVisual::PlayRevivalInvulnTint(float goldenTintSeconds) {
    // Otherwise the red could come back once the gold is over.
    _hitFlashUntil = 0.0;
    _revivalUntil = Clock::Now() + std::max(0.02f, goldenTintSeconds);
}

void PlayerBattleVisual::ApplyBodyOverlayTint() {
    if (IsGolden()) return Flash(RevivalGoldenTint);
    const double now = Clock::RealNow();
    // This is also how the gold disappears: the first frame after its end lands here and clears
    // the shared tint.
    if (now >= _hitFlashUntil) return EndFlash();
    // Red first, then the usual colours, in turn.
    const int blinks = Math::FloorToInt(static_cast<float>(now - _hitFlashStart) / HitBlinkSeconds);
    // 0.15 s after the start the count is 1, so white; at 0.25 s it is 2, so red again.
    Flash(blinks % 2 == 0 ? HitRed : Color::White);
}

// Lies over the hero's other tints, which are seen again afterwards.
void PlayerBattleVisual::Flash(Color color) {
    SpriteTints::Of(*_view).Set(FlashName, {.towards = color, .share = 1.0f});
}

void PlayerBattleVisual::EndFlash() {
    // CancelHitFlash and OnDisable can come here without a view, as when no pictures were found.
    if (_view) SpriteTints::Of(*_view).Clear(FlashName);
}

void PlayerBattleVisual::OnDisable() {
    // The end times go too, or an unfinished tint would return when the component is enabled
    // again.
    _hitFlashUntil = _revivalUntil = 0.0;
    EndFlash();
}
