// Acts on a whole subtree of a canvas.
#pragma once

#include "Engine/Scene/Component.h"

class UiGroup : public Component {
public:
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha) { _alpha = alpha; }
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable);  // false: controls below read as disabled
    bool TakesHits() const { return _takesHits; }
    void SetTakesHits(bool takes) { _takesHits = takes; }  // false: pointers pass through

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void ShowStates();  // of all controls below

    float _alpha = 1.0f;
    bool _interactable = true;
    bool _takesHits = true;
};

// Cuts everything below to its node's rectangle, for the eye and for pointers. The node's own graphic stays whole.
class RectMask : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
};
