// Sets alpha, interactability and hit testing for a node and everything below it.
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

// Clips all descendants to its node's rectangle, for drawing and for hits. The node's own graphic isn't clipped.
class RectMask : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
};
