// The base of buttons, sliders, text fields and scroll bars: can be disabled, and shows its state by tinting a graphic.
#pragma once

#include "Engine/UI/Graphic.h"
#include "Engine/UI/Pointer.h"

class Control : public Component, public IPointerDown, public IPointerUp, public IPointerEnter, public IPointerExit {
public:
    struct Tints {
        Color normal{1.0f, 1.0f, 1.0f};
        Color highlighted{1.1f, 1.1f, 1.1f};
        Color pressed{0.82f, 0.82f, 0.82f};
        Color selected{1.0f, 1.0f, 1.0f};
        Color disabled{0.6f, 0.6f, 0.6f, 0.85f};
        float fadeSeconds = 0.1f;  // real time
    };

    bool IsInteractable() const;              // its own flag and all groups above
    void SetInteractable(bool interactable);  // a disabled control still blocks hits
    void SetTarget(Graphic* target);          // the graphic that is tinted; from the start: the node's own
    Graphic* Target() const { return _target.Get(); }
    void SetTints(const Tints& tints);
    void SetNoTints();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnPointerDown(PointerEvent&) override;
    void OnPointerUp(PointerEvent&) override;
    void OnPointerEnter(PointerEvent&) override;
    void OnPointerExit(PointerEvent&) override;

    // --- For the interface's own classes ---
    void ShowState();       // its state may have changed: fades to the tint for it
    void Hold();            // shows it as pressed
    void LetGo();           // shows it as not pressed: also when the press became a drag of another node
    static void FadeAll();  // once per frame

private:
    Color Wanted() const;

    Ref<Graphic> _target;
    Tints _tints;
    Color _from, _to;    // of the running fade
    float _fade = 1.0f;  // how far it is
    bool _hasTints = true;
    bool _interactable = true;
    bool _hovered = false, _held = false;
};
