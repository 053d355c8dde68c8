// Casts a skill from its button: at once when it needs no aim, at the nearest enemy on a tap, and where the finger steers
// when it is held or moved. Let go in the zone that appears meanwhile, nothing is cast.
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
    bool DropWhenOver();  // true when the game doesn't take this finger's cast any more
    bool IsOfThisPress(const PointerEvent& event) const { return _state != State::Idle && event.pointer == _finger; }
    void EnterAim();
    SkillController* Skills() const;

    Ref<SceneNode> _player;
    int _slot = 0;
    enum class State { Idle, PendingTap, Aiming } _state = State::Idle;
    int _finger = 0;           // that does it; others on the same button are passed over
    double _pressedAt = 0.0;   // real time
    Vector2 _press, _current;  // of the finger, device pixels
};
