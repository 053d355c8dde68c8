#include "Battle/Feedback/UnitEffect.h"

void UnitEffect::Remove(SceneNode* unit, const char* name) {
    if (SceneNode* effect = unit ? unit->FindChild(name) : nullptr) effect->Destroy();
}

// The last tick of a damaging effect falls into the frame of its end.
void UnitEffect::OnLateFrame() {
    const float delta = Clock::Delta();
    OnTick(delta);
    _remaining -= delta;
    if (_remaining <= 0.0f) Node().Destroy();
}
