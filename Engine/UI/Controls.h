// Buttons, sliders, text fields, scroll views: what a player operates.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Engine/Base/Event.h"
#include "Engine/UI/Graphic.h"
#include "Engine/UI/Pointer.h"

class Image;
class UiText;

// What buttons, sliders and fields share: being switched off, and showing their state by a tint.
class Control : public Component, public IPointerDown, public IPointerUp, public IPointerEnter, public IPointerExit {
public:
    struct Tints {
        Color normal{1.0f, 1.0f, 1.0f};
        Color highlighted{1.1f, 1.1f, 1.1f};
        Color pressed{0.82f, 0.82f, 0.82f};
        Color selected{1.0f, 1.0f, 1.0f};
        Color disabled{0.6f, 0.6f, 0.6f, 0.85f};
        float fadeSeconds = 0.1f;
    };

    bool IsInteractable() const;                       // its own flag and all groups above
    void SetInteractable(bool interactable);           // a disabled control still blocks hits
    void SetTarget(Graphic* target) { _target = target; }   // the graphic that is tinted; from the start: the node's own
    Graphic* Target() const { return _target.Get(); }
    const Tints& GetTints() const { return _tints; }
    void SetTints(const Tints& tints) { _tints = tints, _hasTints = true; }
    void SetNoTints() { _hasTints = false; }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnPointerDown(PointerEvent&) override;
    void OnPointerUp(PointerEvent&) override;
    void OnPointerEnter(PointerEvent&) override;
    void OnPointerExit(PointerEvent&) override;

private:
    Ref<Graphic> _target;
    Tints _tints;
    Color _shown;                 // the tint between two states
    bool _hasTints = true;
    bool _interactable = true;
    bool _hovered = false, _held = false;
};

class Button : public Control, public IPointerClick {
public:
    Event<>& Clicked() { return _clicked; }
    void Click();                                      // from code; only when interactable

    void OnPointerClick(PointerEvent&) override;

private:
    Event<> _clicked;
};

class Slider : public Control, public IDrag {
public:
    void SetRange(float low, float high, bool wholeNumbers = false);
    float Value() const { return _value; }
    void SetValue(float value);                        // by code: raises nothing
    void SetParts(UiRect* fill, UiRect* handle);       // their anchors follow the value along x
    Event<float>& Changed() { return _changed; }

    void OnPointerDown(PointerEvent&) override;
    void OnDrag(PointerEvent&) override;
    bool DragsAtOnce() const override { return true; }

private:
    void Follow(Vector2 pixels);
    void ShowValue();

    Ref<UiRect> _fill, _handle;
    Event<float> _changed;
    float _low = 0.0f, _high = 1.0f, _value = 0.0f;
    bool _whole = false;
};

// One line of typed text: input methods and paste included.
class TextField : public Control, public IPointerClick, public IDrag {
public:
    // Returns the character to take instead, or 0 for none.
    using Filter = std::function<char32_t(const std::string& text, int index, char32_t typed)>;

    const std::string& Text() const { return _text; }
    void SetText(std::string text);                    // raises Changed when it differs
    void SetParts(UiText* text, Graphic* placeholder); // the placeholder shows while the text is empty
    void SetLimit(int utf16Units) { _limit = utf16Units; }   // 0 = none
    void SetFilter(Filter filter) { _filter = std::move(filter); }
    Event<const std::string&>& Changed() { return _changed; }
    Event<const std::string&>& Submitted() { return _submitted; }   // Enter

    void Activate();                                   // selects it and opens the keyboard
    void Deactivate();
    bool IsActivated() const { return _activated; }

    void OnDisable() override;
    void OnFrame() override;
    void OnPointerClick(PointerEvent&) override;
    void OnDrag(PointerEvent&) override;

private:
    void Type(char32_t character);
    void Show();

    Ref<UiText> _shownText;
    Ref<Graphic> _placeholder;
    Ref<Image> _caretImage;
    std::string _text;
    std::string _composition;                          // what an input method is still working on
    Filter _filter;
    Event<const std::string&> _changed, _submitted;
    int _limit = 0;
    int _caret = 0;                                    // UTF-16 units before it
    bool _activated = false;
};

class ScrollBar;

// A window onto content that is taller than it; vertical only.
class ScrollView : public Component, public IBeginDrag, public IDrag, public IEndDrag, public IWheel {
public:
    void SetParts(UiRect* viewport, UiRect* content, ScrollBar* bar = nullptr);
    UiRect* Viewport() const { return _viewport.Get(); }
    UiRect* Content() const { return _content.Get(); }
    void SetElastic(bool elastic) { _elastic = elastic; }    // springs back within 0.2 s; else it stops at the ends
    void SetInertia(bool inertia) { _inertia = inertia; }
    void SetWheelStep(float canvasUnits) { _wheelStep = canvasUnits; }

    float Position() const;                            // 1 = top, 0 = bottom; 1 when everything fits
    void SetPosition(float position);
    void StopMovement() { _speed = 0.0f; }

    void OnDisable() override;
    void OnLateFrame() override;
    void OnBeginDrag(PointerEvent&) override;
    void OnDrag(PointerEvent&) override;
    void OnEndDrag(PointerEvent&) override;
    void OnWheel(PointerEvent&) override;

private:
    float Overflow() const;                            // how much of the content doesn't fit
    float Offset() const;                              // how far it is scrolled, 0 = top
    void SetOffset(float offset);

    Ref<UiRect> _viewport, _content;
    Ref<ScrollBar> _bar;
    float _wheelStep = 28.0f;
    float _speed = 0.0f;                               // canvas units a second, after a drag
    float _dragStartOffset = 0.0f;
    Vector2 _dragStart;
    bool _elastic = false, _inertia = true, _dragging = false;
};

// Shows how much of a scroll view is seen, and where; can be dragged. Bottom to top, always visible.
class ScrollBar : public Control, public IDrag {
public:
    void SetHandle(UiRect* handle) { _handle = handle; }
    void Show(float position, float visibleShare);     // by its scroll view
    Event<float>& Moved() { return _moved; }

    void OnPointerDown(PointerEvent&) override;
    void OnDrag(PointerEvent&) override;
    bool DragsAtOnce() const override { return true; }

private:
    Ref<UiRect> _handle;
    Event<float> _moved;
    float _share = 1.0f, _position = 1.0f, _grab = 0.0f;
};
