// Leads the battle's camera: glides after the player, zooms, shakes, and turns to what a ceremony wants to show.
#pragma once

#include "Engine/Scene/SceneNode.h"

class Camera;

class CameraFollow : public Component {
public:
    static constexpr float UsualOrthoSize = 14.0f;  // half the height of what is seen of the cave, in units

    static CameraFollow* Main();  // the main camera's; none in scenes without
    void SetTarget(SceneNode* target) { _target = target; }
    void SnapToTarget();
    float DefaultOrthoSize() const { return _defaultOrthoSize; }
    void SetDefaultOrthoSize(float size);

    // --- Shaking, on real time ---
    void Punch(float magnitude, float duration);
    void AddTrauma(float amount, Vector2 impactDir);  // mostly along the impact
    static float TraumaWorldOffset(float trauma);

    // --- Ceremonies: the camera moves on real time until the focus ends ---
    void BeginCinematicFocus(float orthoSize, float lerpSpeed);  // on the target
    void BeginCinematicFocusAtWorld(Vector3 worldPos, float orthoSize, float lerpSpeed);
    void EndCinematicFocus();
    bool IsCinematicFocusActive() const { return _cinematicActive; }

    // --- Zooming out so that a long spell fits on the screen ---
    static constexpr float HoldUntilReleased = -1.0f;
    float ComputeOrthoForDirectionalRange(Vector2 dir, float range, float minOrthoMul) const;
    void HoldDirectionalSpellFraming(Vector2 dir, float range, float autoReleaseAfter, float minOrthoMul);
    void FrameDirectionalSpellCast(Vector2 dir, float range, float holdSeconds, float minOrthoMul);
    void ReleaseSpellFraming(float restoreDelay);

    void OnCreate() override;
    void OnLateFrame() override;

private:
    Vector3 TargetPosition() const;
    void FollowCinematically();
    void FollowTarget();
    void Zoom();
    void ApplyShake();
    Vector2 PunchOffset();
    Vector2 TraumaOffset();

    Ref<Camera> _cam;
    Ref<SceneNode> _target;
    float _defaultOrthoSize = UsualOrthoSize, _targetOrthoSize = UsualOrthoSize;
    float _releaseFramingTimer = HoldUntilReleased;  // game seconds until the zoom returns

    bool _cinematicActive = false;
    bool _cinematicAtPoint = false;
    Vector3 _cinematicPoint;
    float _cinematicOrthoSize = UsualOrthoSize, _cinematicLerpSpeed = 4.5f;

    float _shakeTimer = 0.0f, _shakeDuration = 0.0f, _shakeMagnitude = 0.0f;
    float _trauma = 0.0f, _traumaNoiseSeed = 0.0f;
    Vector2 _traumaDir;
    Vector2 _lastShakeApplied;
};
