// The button that hovers over something the player stands before: "打开宝箱". Its owner shows and hides it; it goes with
// what it hangs on.
#pragma once

#include <functional>
#include <string>

#include "Engine/Scene/SceneNode.h"

class UiRect;

class WorldFollowInteractButton : public Component {
public:
    static constexpr int Order = 100;  // after the camera has moved

    // World units above what it belongs to: clear of its picture and its name.
    static constexpr float ChestHeight = 1.35f, AltarHeight = 3.45f, ShopHeight = 3.95f;

    // Hidden at first. None without an anchor.
    static WorldFollowInteractButton* Create(const SceneNode* anchor, const std::string& label, float height,
                                             std::function<void()> onClick);
    void SetVisible(bool visible);
    void Dispose() { Node().Destroy(); }

    void OnLateFrame() override;

private:
    void Follow();

    Ref<const SceneNode> _anchor;
    Ref<UiRect> _button;  // only this is hidden: an inactive canvas gets no OnLateFrame, which shows the button again
    float _height = 0.0f;
    bool _wantVisible = false;
};
