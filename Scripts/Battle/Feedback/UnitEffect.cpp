#include "Battle/Feedback/UnitEffect.h"

void UnitEffect::Remove(SceneNode* unit, const char* name) {
    if (SceneNode* effect = unit ? unit->FindChild(name) : nullptr) effect->Destroy();
}

// Ticks before it counts down, so that a damaging effect still ticks in its last frame.
void UnitEffect::OnLateFrame() {
    const float delta = Clock::Delta();
    OnTick(delta);
    _remaining -= delta;
    if (_remaining <= 0.0f) Node().Destroy();
}
