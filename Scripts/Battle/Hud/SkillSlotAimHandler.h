// Casts a skill from its button: at once when it needs no aim, at the nearest enemy on a tap, and where the pointer is
// dragged to when it is held or moved. Released in the SkillAimCancelZone, it casts nothing.
#pragma once

#include "Engine/Scene/SceneNode.h"
#include "Engine/UI/Pointer.h"

class SkillController;

class SkillSlotAimHandler : public Component, public IPointerDown, public IPointerUp, public IDrag {
public:
    void Init(SceneNode& player, int slot);

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    bool DragsAtOnce() const override { return true; }
    void OnPointerUp(PointerEvent& event) override;
    void OnFrame() override;
    void OnDisable() override;

private:
    bool DropWhenOver();  // true when this press can't cast any more
    bool IsOfThisPress(const PointerEvent& event) const { return _state != State::Idle && event.pointer == _finger; }
    void EnterAim();
    SkillController* Skills() const;

    Ref<SceneNode> _player;
    int _slot = 0;
    enum class State { Idle, PendingTap, Aiming } _state = State::Idle;
    int _finger = 0;           // the pointer that presses the button; others on it are ignored
    double _pressedAt = 0.0;   // real time
    Vector2 _press, _current;  // of the finger, device pixels
};
