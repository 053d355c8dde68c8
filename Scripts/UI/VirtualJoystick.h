// The on-screen movement stick: its base jumps under the finger, its knob follows within a ring. The player walks where
// Direction points.
#pragma once

#include <optional>

#include "Engine/UI/Pointer.h"
#include "Engine/UI/UiRect.h"

class VirtualJoystick : public Component, public IPointerDown, public IDrag, public IPointerUp {
public:
    // Length 0 (idle or in the dead zone) to 1; x right, y up on the screen. One for the whole game.
    static Vector2 Direction() { return s_direction; }

    void Init(UiRect* touchPad, UiRect* background, UiRect* knob, float radiusFrac, float deadZone);

    void OnDisable() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    bool DragsAtOnce() const override { return true; }

private:
    void RefreshMaxRadius();
    void Follow(Vector2 pixels);
    void Release();

    static inline Vector2 s_direction;

    Ref<UiRect> _touchPad, _background, _knob;
    Vector2 _originLocal;       // the base's place at rest
    float _radiusFrac = 0.42f;  // knob travel, of half the base's size
    float _maxRadius = 80.0f;
    float _deadZone = 0.08f;      // share of the travel that gives no direction
    std::optional<int> _pointer;  // the one that holds the stick; others are ignored
};
