/*
 * Moves, zooms and shakes the camera. Most calls from outside only store goals and timers;
 * OnLateFrame works through them in a fixed order: take off the last shake, follow the target or a
 * cinematic focus, then add a new shake. _lastShakeApplied carries the offset from one frame to
 * the next and must match what the position contains, or the camera would drift. The release timer
 * runs only from 0 upwards; below 0 nothing is counting down.
 */
#include "Battle/Feedback/CameraFollow.h"

#include <algorithm>
#include <cmath>

#include "Engine/Base/Random.h"
#include "Engine/Graphics/Camera.h"

namespace {

constexpr float SmoothSpeed = 8.0f;  // share of the remaining way per second
constexpr float ZoomSmoothSpeed = 5.5f;
constexpr float RestoreZoomSmoothSpeed = 3.2f;  // when zooming back in
constexpr Vector3 Offset{0.0f, 0.0f, -10.0f};
constexpr float SpellFrameMargin = 2.8f;
constexpr float TraumaDecayPerSec = 0.7f;
constexpr float TraumaMaxOffset = 1.35f;
constexpr float TraumaNoiseHz = 18.0f;

}  // namespace

CameraFollow* CameraFollow::Main() {
    const Camera* camera = Camera::Main();
    return camera ? camera->Get<CameraFollow>() : nullptr;
}

void CameraFollow::OnCreate() {
    _cam = Get<Camera>();
    // Both sizes start at the camera's own, so Zoom changes nothing until someone asks for
    // another.
    if (_cam) _defaultOrthoSize = _targetOrthoSize = _cam->Size();
}

void CameraFollow::SnapToTarget() {
    if (!_target) return;
    Node().SetPosition(_target->Position() + Offset);
    _lastShakeApplied = {};  // none of it is in the new position
}

void CameraFollow::SetDefaultOrthoSize(float size) {
    _defaultOrthoSize = std::max(1.0f, size);
    // During a countdown the spell's framing stays, and Zoom takes up the new default when the
    // time is over.
    if (_releaseFramingTimer < 0.0f) _targetOrthoSize = _defaultOrthoSize;
}

// --- Shaking ---

void CameraFollow::Punch(float magnitude, float duration) {
    // The least duration also keeps PunchOffset from dividing by 0. A new punch restarts the time
    // but keeps the greater magnitude: 0.3 during one of 0.5 shakes with 0.5.
    _shakeDuration = _shakeTimer = std::max(0.05f, duration);
    _shakeMagnitude = std::max(magnitude, _shakeMagnitude);
}

void CameraFollow::AddTrauma(float amount, Vector2 impactDir) {
    if (amount <= 0.0f) return;
    // The stronger one counts, they don't add up: 0.4 on top of 0.6 stays 0.6, so many small hits
    // can't build up a big shake.
    _trauma = std::max(_trauma, std::min(amount, 1.0f));
    // A hit without a direction keeps the last one, or points right if there was none.
    if (impactDir.SqrLength() > 0.0001f) {
        _traumaDir = impactDir / impactDir.Length();
    } else if (_traumaDir.SqrLength() < 0.0001f) {
        _traumaDir = {1.0f, 0.0f};
    }
    // Moves on in the noise, so that the next hit doesn't continue the same wobble.
    _traumaNoiseSeed += 1.7f;
}

float CameraFollow::TraumaWorldOffset(float trauma) { return Math::Clamp01(trauma) * TraumaMaxOffset; }

// Fades linearly from its full magnitude to nothing.
Vector2 CameraFollow::PunchOffset() {
    if (_shakeTimer <= 0.0f) return {};
    _shakeTimer -= Clock::RealDelta();
    const float amplitude = Math::Clamp01(_shakeTimer / _shakeDuration) * _shakeMagnitude;
    // Forgotten at the end, or Punch would lift a later, weaker punch to this magnitude.
    if (_shakeTimer <= 0.0f) _shakeMagnitude = 0.0f;
    const float x = Random::Range(-amplitude, amplitude);
    return {x, Random::Range(-amplitude, amplitude)};
}

Vector2 CameraFollow::TraumaOffset() {
    if (_trauma <= 0.0001f) return {};
    // Starts again at 4096: after hours a growing float would be too coarse for smooth noise.
    const auto s = static_cast<float>(std::fmod(Clock::RealNow() * TraumaNoiseHz, 4096.0)) + _traumaNoiseSeed;
    const Vector2 noise{Math::Noise(s, 0.37f), Math::Noise(0.91f, s)};
    const Vector2 direction = _traumaDir.SqrLength() > 0.0001f ? _traumaDir : Vector2{1.0f, 0.0f};
    const float reach = TraumaWorldOffset(_trauma);
    // Full trauma of 1 dies away in 1 / 0.7, about 1.4 seconds.
    _trauma = Math::MoveTowards(_trauma, 0.0f, TraumaDecayPerSec * Clock::RealDelta());
    // The noise is stretched around 0 and makes up 45 percent, the push along the hit 55. Where
    // the noise is 0.5 only the push is left: at full trauma 0.55 * 1.35, about 0.74 units.
    return ((noise * 2.0f - Vector2{1.0f, 1.0f}) * 0.45f + direction * 0.55f) * reach;
}

void CameraFollow::ApplyShake() {
    const Vector2 punch = PunchOffset();
    _lastShakeApplied = punch + TraumaOffset();
    if (_lastShakeApplied == Vector2{}) return;
    Node().SetPosition(Vector2(Node().Position()) + _lastShakeApplied);
}

// --- Ceremonies ---

void CameraFollow::BeginCinematicFocus(float orthoSize, float lerpSpeed) {
    _cinematicActive = true;
    _cinematicAtPoint = false;
    _cinematicOrthoSize = std::max(1.0f, orthoSize);
    _cinematicLerpSpeed = std::max(0.5f, lerpSpeed);
    // Drops a pending spell release, since EndCinematicFocus goes back to the default size anyway.
    _releaseFramingTimer = HoldUntilReleased;
}

void CameraFollow::BeginCinematicFocusAtWorld(Vector3 worldPos, float orthoSize, float lerpSpeed) {
    BeginCinematicFocus(orthoSize, lerpSpeed);
    // Has to come after BeginCinematicFocus, which clears this flag.
    _cinematicAtPoint = true;
    _cinematicPoint = worldPos;
}

void CameraFollow::EndCinematicFocus() {
    _cinematicActive = _cinematicAtPoint = false;
    _releaseFramingTimer = HoldUntilReleased;
    // Only the goal changes here, so Zoom eases back from the cinematic size without a jump.
    _targetOrthoSize = _defaultOrthoSize;
}

// --- Spells ---

float CameraFollow::ComputeOrthoForDirectionalRange(Vector2 dir, float range, float minOrthoMul) const {
    if (!_cam) return _defaultOrthoSize;
    const Vector2 d = dir.SqrLength() < 0.000001f ? Vector2{1.0f, 0.0f} : dir / dir.Length();
    const float upright = std::fabs(d.y) * range + SpellFrameMargin;
    // The size measures upright, so the sideways reach is divided by the aspect. At 16:9 a range
    // of 12 needs about 9.6 sideways but 14.8 upwards, margin included.
    const float across = std::fabs(d.x) * range / std::max(0.01f, _cam->Aspect()) + SpellFrameMargin;
    const float size = std::max({_defaultOrthoSize, upright, across});
    return minOrthoMul > 1.0f ? std::max(size, _defaultOrthoSize * minOrthoMul) : size;
}

void CameraFollow::HoldDirectionalSpellFraming(Vector2 dir, float range, float autoReleaseAfter, float minOrthoMul) {
    _targetOrthoSize = ComputeOrthoForDirectionalRange(dir, range, minOrthoMul);
    // A negative time holds the framing until another call ends it, such as ReleaseSpellFraming.
    _releaseFramingTimer = autoReleaseAfter >= 0.0f ? autoReleaseAfter : HoldUntilReleased;
}

void CameraFollow::FrameDirectionalSpellCast(Vector2 dir, float range, float holdSeconds, float minOrthoMul) {
    // The lower limit also keeps a negative time from turning into an endless hold.
    HoldDirectionalSpellFraming(dir, range, std::max(0.15f, holdSeconds), minOrthoMul);
}

void CameraFollow::ReleaseSpellFraming(float restoreDelay) {
    _releaseFramingTimer = std::max(0.0f, restoreDelay);
    // Without a delay the way back starts now; otherwise Zoom starts it when the countdown ends.
    if (_releaseFramingTimer == 0.0f) _targetOrthoSize = _defaultOrthoSize;
}

// --- Every frame ---

void CameraFollow::OnLateFrame() {
    // Takes the last shake back, so that following works on the unshaken position.
    if (!(_lastShakeApplied == Vector2{})) {
        Node().SetPosition(Vector2(Node().Position()) - _lastShakeApplied);
        _lastShakeApplied = {};
    }
    if (_cinematicActive) {
        FollowCinematically();
    } else {
        FollowTarget();
        Zoom();
    }
    ApplyShake();
}

// The drawn position moves smoothly between two steps. Following the steps themselves would make the target tremble.
Vector3 CameraFollow::TargetPosition() const { return _target->DrawnPosition(); }

void CameraFollow::FollowCinematically() {
    // Ceremonies run on real time, while FollowTarget and Zoom use the game clock.
    const float t = Math::Clamp01(Clock::RealDelta() * _cinematicLerpSpeed);
    // With neither a point nor a target the camera stays where it is and only zooms.
    if (_cinematicAtPoint || _target) {
        const Vector3 focus = _cinematicAtPoint ? _cinematicPoint : TargetPosition();
        Node().SetPosition(Math::Lerp(Node().Position(), focus + Offset, t));
    }
    if (_cam) _cam->SetSize(Math::Lerp(_cam->Size(), _cinematicOrthoSize, t));
}

void CameraFollow::FollowTarget() {
    if (!_target) return;
    // At 60 frames a second this is about 0.13 of the remaining way. The clamp keeps frames longer
    // than 0.125 seconds from overshooting.
    const float t = Math::Clamp01(SmoothSpeed * Clock::Delta());
    Node().SetPosition(Math::Lerp(Node().Position(), TargetPosition() + Offset, t));
}

void CameraFollow::Zoom() {
    if (!_cam) return;
    if (_releaseFramingTimer >= 0.0f) {
        _releaseFramingTimer -= Clock::Delta();
        if (_releaseFramingTimer <= 0.0f) {
            _releaseFramingTimer = HoldUntilReleased;
            _targetOrthoSize = _defaultOrthoSize;
        }
    }
    // Zooming in is slower than zooming out. From 14.8 to 10 it runs at 3.2 until 10.05, and the
    // small rest at 5.5.
    const float speed = _cam->Size() > _targetOrthoSize + 0.05f ? RestoreZoomSmoothSpeed : ZoomSmoothSpeed;
    _cam->SetSize(Math::Lerp(_cam->Size(), _targetOrthoSize, Math::Clamp01(speed * Clock::Delta())));
}
