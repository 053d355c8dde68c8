// Chooses a value between two ends, from left to right. In a list, fingers that move up or down scroll the list.
#pragma once

#include "Engine/Base/Event.h"
#include "Engine/UI/Control.h"

class Slider : public Control, public IPointerClick, public IBeginDrag, public IDrag {
public:
    void SetRange(float low, float high, bool wholeNumbers = false);
    float Value() const { return _value; }
    void SetValue(float value);                   // by code: raises nothing
    void SetParts(UiRect* fill, UiRect* handle);  // their anchors follow the value along x
    Event<float>& Changed() { return _changed; }  // by the player

    void OnPointerDown(PointerEvent&) override;
    void OnPointerClick(PointerEvent&) override;
    void OnBeginDrag(PointerEvent&) override;
    void OnDrag(PointerEvent&) override;
    bool DragsAtOnce() const override;

private:
    void Follow(Vector2 pixels);
    float Fitting(float value) const;  // within the range, whole when it has to be
    void ShowValue();

    Ref<UiRect> _fill, _handle;
    Event<float> _changed;
    float _low = 0.0f, _high = 1.0f, _value = 0.0f;
    float _grab = 0.0f;  // from the handle's middle to the pressed point, 0..1 of the track
    bool _whole = false;
};
